// The list of saved dioramas, and the dialogs that save, name and leave one.
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "src/app/PageBase.h"
#include "src/editor/DioramaSelectPage.h"
#include "src/editor/tools/DioramaSaveCheckDialog.h"
#include "src/editor/tools/DioramaSaveSlotDialog.h"
#include "src/net/AnalysisLogData.h"
#include "src/net/UserData.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/ZRDataServerService.h"
#include "src/works/ZRDioramaService.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/SlotFile.h"

namespace tovrik {
namespace {

// Fixture for the select page and the editor's dialogs. Tests write slot files straight to the
// device with Save, open the page on top of them, then tap through it and look at cells, page
// parameters and files.
class DioramaSelect : public InSampleWorld {
 protected:
  // The scenes go into a folder of the device that is added to Resources before Home opens, so a
  // jump to the editor or to the world choice lands on a tiny page, and Param can read what was
  // handed over.
  DioramaSelect() {
    // What the page leads to is not the matter here.
    for (const char* scene : {"zr_edit", "world_select"}) {
      const auto path = device.folder / "next/Scenes" / (std::string(scene) + ".json");
      platform::Storage::WriteFile(
          path, R"({ "name": "Next", "children": [{ "name": "Page", "RecordingPage": {} }] })");
    }
    Resources::AddFolder(device.folder / "next");
    Open("Home");
  }
  // Files saved before this call are what the list shows at first. The extra half second passes
  // before a test taps or takes a picture.
  void OpenPage() {
    VekApp::Instance().LoadScene("diorama_select");
    WaitForPage("diorama_select");
    app.Wait(0.5f);
  }
  static std::string PathOf(int slot_num) { return DioramaSlotService::GetZRDioramaDataPath(slot_num); }
  // Writes the slot file directly, without the slot service. The day in the edit date rises with
  // the slot number (slot 2 gets 12, slot 7 gets 17), so of two saved dioramas the one in the
  // higher slot counts as edited later and stands higher in the list.
  static void Save(int slot_num, const std::string& name, std::vector<std::string> objects = {}) {
    ZRDiorama::MODEL diorama;
    diorama.name = name;
    diorama.slot_num = slot_num;
    diorama.world_id = 1;
    diorama.last_edit_date = "2026/01/" + std::to_string(10 + slot_num) + " 12:00:00";
    for (const std::string& object : objects)
      diorama._zr_obj_snapshot_model_list.push_back({.zr_package_name = object});
    // Gives each slot a colour of its own for the screenshots: slot 4 has red 80 and blue 175. The
    // sum fits into a byte up to slot 39.
    const auto shade = static_cast<uint8_t>(60 + 5 * slot_num);
    WriteSlotFile(diorama, PathOf(slot_num),
                  Texture(64, 64, Pixel{shade, 120, static_cast<uint8_t>(255 - shade), 255}).EncodeJpeg());
  }
  // Takes an index from 0, while the path counts the cells from 1: the topmost entry, Cell(0), is
  // BaseObj[1].
  static std::string Cell(int index) {
    return "List/Viewport/Content/BaseObj[" + std::to_string(index + 1) + "]";
  }
  // Reads from whichever page is active at the moment, so wait for the new page first.
  static std::string Param(const std::string& key) {
    return PageBase::GetActivePageBase()->GetParam_String(key);
  }
  static std::vector<std::string> Log() {
    std::vector<std::string> names;
    for (const auto& entry : AnalysisLogData::Instance().List()) names.push_back(entry.log_name);
    return names;
  }
  // Puts a dialog from its template under the page's Layer. The scene owns it; the reference is
  // good only as long as the object lives.
  template <class T>
  T& Place(const std::string& path) {
    return Resources::Load<Template>(path)->Instantiate<T>(app.Object("Layer"));
  }
  // Runs a dialog's task on the active page. It advances with the app's frames, so a test has to
  // step or wait before it reads the result.
  template <class T>
  auto Start(TaskOf<T> task) {
    return PageBase::GetActivePageBase()->StartTask(std::move(task));
  }
};

TEST_F(DioramaSelect, BeginsWithTheFirstDiorama) {
  OpenPage();
  EXPECT_TRUE(app.IsShown("NoDiorama"));
  app.TakePicture("diorama-select-empty");

  // No device has this much room, so Create must answer with the message about free space. The
  // value is static and is put back below, or the next tap would fail the same way.
  DioramaSelectPage::NeededSpaceMB = std::numeric_limits<int64_t>::max();
  app.Tap("Content/Create");
  app.Wait(0.5f);
  EXPECT_NE(app.TextOf("SimpleDialog").find("空き容量"), std::string::npos);
  app.Back();
  app.Wait(0.5f);
  DioramaSelectPage::NeededSpaceMB = 50;

  app.Tap("Content/Create");
  // Raises the click directly, past the input handling, while the first tap is already leading
  // away. The log must still hold one entry, which shows that the second click was dropped.
  app.Get<Button>("Content/Create").Clicked().Raise();  // quicker than the screen goes dark
  EXPECT_EQ(std::ranges::count(Log(), "c_diorama_new"), 1);
  WaitForPage("world_select");
  // Slot -1 marks a diorama that has no slot yet.
  EXPECT_EQ(Param("TRANSITION_PARAM"),
            "EDIT_MODE#ZR_DIORAMA_EDIT/ZR_DIORAMA_NAME#/ZR_DIORAMA_BG_NAME#/SLOT_NUM#-1/IS_DIORAMA_PRESET#0");
}

// Slots 7, 4 and 1 fill the first three cells in this order. The damaged file of slot 2 gets no
// cell, hence nothing at Cell(3).
TEST_F(DioramaSelect, OpensWhatTheUserHasSaved) {
  Save(1, "夜の街", {"Crate_box"});
  // The name holds markup and something like a parameter. It must appear letter for letter, and
  // further down SLOT_NUM must still be 4 and not 9.
  Save(4, "<b>,SLOT_NUM=9", {"Gran_dol", "Gran_dol", "Gran_dol"});
  Save(7, "gone");
  platform::Storage::WriteFile(PathOf(2), "{ damaged");
  OpenPage();
  // The name has 14 characters, so with the line break after it the first 15 are compared.
  EXPECT_EQ(app.TextOf(Cell(1)).substr(0, 15), "<b>,SLOT_NUM=9\n") << "the last edited comes first";
  EXPECT_FALSE(app.IsShown(Cell(3)));
  app.TakePicture("diorama-select");

  // The file disappears while the page still lists it. Tapping the entry brings a message and
  // drops it, so three cells become two and slot 4 moves up to Cell(0).
  std::filesystem::remove(PathOf(7));
  app.Tap(Cell(0));
  app.Wait(0.5f);
  app.Back();  // the message
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown(Cell(2)));

  app.Tap(Cell(0));
  app.Wait(0.5f);
  app.TakePicture("diorama-select-missing");
  // Three of this figure are in the diorama and the dialog names two as missing. Back stays on the
  // page; OK opens the editor all the same.
  EXPECT_NE(app.TextOf("ConfirmDialog").find("グランドール ×2"), std::string::npos);
  app.Back();
  app.Wait(0.5f);
  EXPECT_EQ(VekApp::GetActiveScene(), "diorama_select");
  app.Tap(Cell(0));
  app.Wait(0.5f);
  app.Tap("Layer/ConfirmDialog/Window/Buttons/OK");
  WaitForPage("zr_edit");
  EXPECT_EQ(Param("ZR_DIORAMA_NAME"), "<b>,SLOT_NUM=9");
  EXPECT_EQ(Param("SLOT_NUM"), "4");
  EXPECT_TRUE(ZRDiorama::MODEL::CreateLoad(Param("ZR_DIORAMA_JSON_PATH")));
  // World 1 is what Save wrote into the model, so opening a diorama also selects its world.
  EXPECT_EQ(UserData::Instance()._select_world_id, 1);
}

TEST_F(DioramaSelect, RenamesAndDeletesHereAndOnTheServer) {
  for (const int slot_num : {1, 2}) Save(slot_num, "diorama " + std::to_string(slot_num));
  OpenPage();
  // Leaves the name dialog open with the text typed, so that each caller can press Change under
  // its own conditions. Change must be disabled as long as the name is unaltered.
  const auto rename = [&](const std::string& typed) {
    app.Tap(Cell(0) + "/More");
    app.Wait(0.5f);
    app.TakePicture("diorama-select-menu");
    app.Tap("Menu/Window/Rename");
    app.Wait(0.5f);
    EXPECT_FALSE(app.Get<Button>("NameChange/Window/Change").IsInteractable());
    app.Tap("NameChange/Window/Field");
    app.Type(typed);
    app.TakePicture("diorama-select-rename");
  };
  rename("!");
  app.ExpectError("can't be written");
  {
    // The disk is full only within this block. The write fails, and the cell must go on showing
    // the name that is still in the file.
    const FullDisk full;
    app.Tap("NameChange/Window/Change");
    app.Wait(0.5f);
  }
  app.TakePicture("diorama-select-rename-failed");
  EXPECT_NE(app.TextOf("DoneDialog").find("できません"), std::string::npos);
  app.Back();
  app.Wait(0.5f);
  EXPECT_EQ(app.TextOf(Cell(0) + "/Name/Text"), "diorama 2");

  // Typing adds to the present name: "diorama 2" becomes "diorama 2 b".
  rename(" b");
  app.Tap("NameChange/Window/Change");
  app.Wait(0.5f);
  app.Tap("DoneDialog/Window/Close");
  // A reference to the hash, which changes once the server has taken the new state. The value to
  // compare with has to be a copy, or the wait below would never end.
  auto& server_copy = ZRDataServerService::Instance()._user_edit_data_check_hash_data.diorama_hash_val;
  const std::string before = server_copy;
  WaitFor("the upload", [&] { return server_copy != before; });
  EXPECT_EQ(app.TextOf(Cell(0) + "/Name/Text"), "diorama 2 b");
  EXPECT_EQ(ZRDiorama::MODEL::CreateLoad(PathOf(2))->name, "diorama 2 b");

  app.Wait(0.5f);
  const std::string renamed = server_copy;
  const auto delete_first = [&] {
    app.Tap(Cell(0) + "/More");
    app.Wait(0.5f);
    app.Tap("Menu/Window/Delete");
    app.Wait(0.5f);
    app.TakePicture("diorama-select-delete");
    app.Tap("Layer/DeleteDialog/Window/Buttons/OK");
  };
  std::filesystem::rename(PathOf(2), PathOf(2) + "-aside");
  // A folder with a file in it now lies where the slot file was, so the deletion fails. The entry
  // must stay in the list; afterwards the real file is put back for the deletion that succeeds.
  platform::Storage::WriteFile(PathOf(2) + "/in the way", "");
  delete_first();
  app.Wait(0.5f);
  EXPECT_NE(app.TextOf("DoneDialog").find("できません"), std::string::npos);
  app.Back();
  app.Wait(0.5f);
  EXPECT_EQ(app.TextOf(Cell(0) + "/Name/Text"), "diorama 2 b");
  std::filesystem::remove_all(PathOf(2));
  std::filesystem::rename(PathOf(2) + "-aside", PathOf(2));

  delete_first();
  WaitFor("the deletion", [&] { return server_copy != renamed; });
  EXPECT_FALSE(VekPath::FileExists(PathOf(2)));
  EXPECT_EQ(app.TextOf(Cell(0) + "/Name/Text"), "diorama 1");
  EXPECT_FALSE(app.IsShown(Cell(1)));
}

TEST_F(DioramaSelect, KeepsItsMarginOnAWideScreen) {
  // Set before the page is opened, so that the list is laid out for this width from the start.
  Renderer::SetScreenSize(1600, 900);
  for (int slot_num = 1; slot_num <= 9; ++slot_num) Save(slot_num, "diorama " + std::to_string(slot_num));
  OpenPage();
  app.TakePicture("diorama-select-wide");
  const SceneObject& first = app.Object(Cell(0));
  // The left edge is the position less the pivot's share of the width: at x 124 with pivot 0.5 and
  // width 200 it would be 24, just enough.
  EXPECT_GE(first.LocalPosition().x - first.Rect().Pivot().x * first.Rect().Width(), 24);
}

// ---- The editor's dialogs ---------------------------------------------------------------------

TEST_F(DioramaSelect, SavesWhereTheUserWantsIt) {
  Save(3, "夜の街");
  Save(29, "とても長い名前のジオラマでも最後まで読めるとはかぎらない");
  OpenPage();
  auto& dialog = Place<DioramaSaveSlotDialog>("EditPage/DioramaSaveSlotDialog");
  const auto& save = app.Get<Button>("DioramaSaveSlotDialog/Window/Save");
  // Damaged after the page has opened. The slot still counts as taken, so the dialog proposes 2
  // and does not overwrite the file.
  platform::Storage::WriteFile(PathOf(1), "{ damaged");
  // With -1 the dialog picks a slot itself; a number, as further down, preselects that slot.
  auto answer = Start(dialog.StartSaveDialog(-1));
  app.Wait(0.5f);
  app.TakePicture("save-slot-first");
  app.Tap("DioramaSaveSlotDialog/Window/Save");
  app.Step(2);
  EXPECT_EQ(*answer.Result(), 2) << "the first free one";

  answer = Start(dialog.StartSaveDialog(-1));
  app.Wait(0.5f);
  const std::string cells = "Slots/Viewport/Content/BaseObj";
  // In this list the index equals the slot number. Slot 3 is in use and brings the warning, slot 4
  // is free and takes it away again.
  app.Tap(cells + "[3]");
  EXPECT_TRUE(app.IsShown("Window/Warning"));
  app.Step();
  app.TakePicture("save-slot-used");
  app.Tap(cells + "[4]");
  EXPECT_FALSE(app.IsShown("Window/Warning"));
  app.Tap("DioramaSaveSlotDialog/Window/Save");
  app.Step(2);
  EXPECT_EQ(*answer.Result(), 4);

  // The closing of the last run must not disable the buttons of this one. Slot 29 lies far down,
  // so the list has to scroll to it by itself.
  answer = Start(dialog.StartSaveDialog(29));  // while it still closes
  app.Wait(0.5f);
  app.TakePicture("save-slot-last");
  EXPECT_TRUE(save.IsInteractable());
  EXPECT_NE(app.TextOf("Slots").find("とても長い"), std::string::npos) << "the slot is in sight";
  app.Back();
  app.Step(2);
  // Back answers -1 and closes just the dialog; the page below stays.
  EXPECT_EQ(*answer.Result(), -1);
  EXPECT_EQ(VekApp::GetActiveScene(), "diorama_select");
}

TEST_F(DioramaSelect, AsksWhetherToSave) {
  OpenPage();
  using ANSWER = DioramaSaveCheckDialog::ANSWER;
  auto& dialog = Place<DioramaSaveCheckDialog>("EditPage/DioramaSaveCheckDialog");
  // The same dialog object is asked three times, so it must be ready again after each answer.
  for (const auto& [button, expected] :
       {std::pair("Save", ANSWER::SAVE), {"NotSave", ANSWER::NOT_SAVE}, {"Close", ANSWER::CANCEL}}) {
    const auto answer = Start(dialog.StartDialog());
    app.Wait(0.5f);
    app.TakePicture("save-check");
    app.Tap(std::string("DioramaSaveCheckDialog/Window/") + button);
    app.Step(2);
    EXPECT_EQ(*answer.Result(), expected) << button;
  }
}

}  // namespace
}  // namespace tovrik
