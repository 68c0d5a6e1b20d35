// The list of the user's exhibition rooms.
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/core/AppSettingData.h"
#include "src/core/Localization.h"
#include "src/core/util/SavedRecord.h"
#include "src/gallery/GallerySelectPage.h"
#include "src/works/GalleryService.h"
#include "src/works/ZRDataServerService.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Opens the list of rooms on files that each test writes itself, and checks where a tap leads. The
// scene behind the list is replaced by a bare page, so that a test can read the parameters handed
// over without building a room.
class GallerySelect : public InSampleWorld {
 protected:
  GallerySelect() {
    // What the page leads to is not the matter here.
    platform::Storage::WriteFile(
        device.folder / "next/Scenes/gallery.json",
        R"({ "name": "Next", "children": [{ "name": "Page", "RecordingPage": {} }] })");
    // The folder must be known before a tap opens the scene named gallery, so that the bare page
    // written above is found for it.
    Resources::AddFolder(device.folder / "next");
    Open("Home");
  }
  void OpenPage() {
    VekApp::Instance().LoadScene("gallery_select");
    WaitForPage("gallery_select");
    app.Wait(0.5f);
  }
  static std::string PathOf(int slot_id) { return GalleryService::GetGalleryDataPath(slot_id); }
  // Writes a room as the app would have saved it, with a picture beside it. The id of the wall is
  // the slot id, so the rooms in slots 1 and 2 look different in the list.
  static void Save(int slot_id, const std::string& name) {
    GalleryDataModel room;
    room.slot_id = slot_id;
    room.gallery_name = name;
    room.cost = 120;
    room.max_cost = 475;
    room.edit_date = "2026/01/07 12:34";
    room.interior_save_data = std::make_shared<InteriorSaveData>();
    room.interior_save_data->gallery_base_id = 1;
    room.interior_save_data->interior_obj_list = {{GalleryParam::GalleryObjType::Wall, slot_id}};
    WriteDocument(room, PathOf(slot_id));
    // These bytes are no real image. The tests only ask whether the file is still there.
    platform::Storage::WriteFile(PictureOf(slot_id), "picture");
  }
  static std::string PictureOf(int slot_id) {
    return GalleryService::GetExhibitionImgPath(slot_id, "photo.jpg");
  }
  // Slot ids begin with 1 and the list with 0: slot 3 is Slot(Clone)[2].
  static std::string Slot(int slot_id) { return "List/Slot(Clone)[" + std::to_string(slot_id - 1) + "]"; }
  // Reads from the page that is active now, so it tells something about the next scene only after
  // WaitForPage.
  static std::string Param(const std::string& key) {
    return PageBase::GetActivePageBase()->GetParam_String(key);
  }
  void Tap(const std::string& path) {
    app.Tap(path);
    app.Wait(0.5f);
  }
};

TEST_F(GallerySelect, ANewRoomBeginsWithOneOfTheUsersShells) {
  OpenPage();
  for (const int slot_id : {1, 2, 3}) {
    const std::string text = app.TextOf(Slot(slot_id));
    for (const std::string& part :
         {"No." + std::to_string(slot_id), std::string("-/-"), std::string("----/--/-- --:--")})
      EXPECT_NE(text.find(part), std::string::npos) << text;
    // Without a room there is no name to change.
    EXPECT_FALSE(app.IsShown(Slot(slot_id) + "/NameChange"));
  }
  app.Wait(4);  // a notice goes
  app.TakePicture("gallery-select-empty");

  Tap(Slot(2));
  app.TakePicture("gallery-select-bases");
  Tap("Bases/List/Viewport/Content/BaseObj[2]");
  EXPECT_EQ(VekApp::GetActiveScene(), "gallery_select") << "the user hasn't got it";
  Tap("Footer/Back");
  EXPECT_TRUE(app.IsShown("Slots"));

  Tap(Slot(3));
  // Taps through app directly, since the scene changes and WaitForPage does the waiting.
  app.Tap("Bases/List/Viewport/Content/BaseObj[1]");
  WaitForPage("gallery");
  // A new room has no file yet. The next page gets the slot and the shell instead, and -1 says
  // that no room is published.
  EXPECT_FALSE(PageBase::GetActivePageBase()->IsParamKey("GALLERY_JSON_PATH"));
  EXPECT_EQ(Param("GALLERY_SLOT_ID"), "3");
  EXPECT_EQ(Param("GALLERY_BASE_ID"), "1");
  EXPECT_EQ(Param("PUBLISHED_SLOT_ID"), "-1");
}

TEST_F(GallerySelect, OpensWhatIsThereAndKeepsWhatCantBeRead) {
  Save(1, "夏の思い出");
  Save(2, "とても長い名前のギャラリーでも最後まで読めるはず");
  // A file that is there but isn't valid JSON. The slot must be neither offered as empty nor
  // overwritten.
  platform::Storage::WriteFile(PathOf(3), "{ damaged");
  GalleryService::Instance().UpdateSlotIdPublishedGallery(2);
  OpenPage();
  app.TakePicture("gallery-select");
  EXPECT_FALSE(app.IsShown(Slot(1) + "/Public"));
  EXPECT_TRUE(app.IsShown(Slot(2) + "/Public"));
  EXPECT_TRUE(app.IsShown(Slot(2) + "/Cost"));
  EXPECT_FALSE(app.IsShown(Slot(3) + "/Cost")) << "nobody knows it";
  // Takes the pixel in the middle of the room's picture, which is enough to tell two kinds of wall
  // apart.
  const auto wall_of = [&](int slot_id) {
    const auto& picture = app.Get<Image>(Slot(slot_id) + "/Room").GetSprite()->texture;
    return picture->At(picture->Width() / 2, picture->Height() / 2);
  };
  EXPECT_NE(wall_of(1), wall_of(2)) << "one has walls of bricks";

  // The damaged room answers with a dialog, not with the choice of shells that an empty slot would
  // open.
  Tap(Slot(3));
  EXPECT_TRUE(app.IsShown("SimpleDialog"));
  app.Back();
  app.Wait(0.5f);
  app.Tap(Slot(1));
  WaitForPage("gallery");
  EXPECT_EQ(Param("GALLERY_JSON_PATH"), PathOf(1));
  EXPECT_EQ(Param("GALLERY_SLOT_ID"), "1");
  EXPECT_EQ(Param("GALLERY_BASE_ID"), "1");
  // The published slot is handed over even when another room is opened.
  EXPECT_EQ(Param("PUBLISHED_SLOT_ID"), "2");
}

TEST_F(GallerySelect, ShowsWhatCameWithARoomFromAnotherDevice) {
  Save(1, "夏の思い出");
  // Loads the saved room, adds a diorama and writes it back, so everything else in the file stays
  // as Save made it.
  const auto room = GalleryDataModel::CreateLoad(PathOf(1));
  const auto diorama = std::make_shared<ZRDiorama::MODEL>();
  diorama->img_file = "diorama_slot_4.jpg";
  room->gallery_item_list = {{.item_type = GalleryParam::ITEM_TYPE::ZR_DIORAMA, .zr_diorama_model = diorama}};
  WriteDocument(*room, PathOf(1));
  // The thumbnail lies with the gallery and no diorama is saved in the user's own slots, as on a
  // device that only received the room.
  platform::Storage::WriteFile(GalleryService::GetDioramaThumbnailPathForGallery(1, diorama->img_file),
                               Texture(200, 200, Pixel{200, 150, 90, 255}).EncodeJpeg());
  OpenPage();
  // The width of 200 is that of the thumbnail written above, so the list shows it and not a
  // picture of the walls.
  EXPECT_EQ(app.Get<Image>(Slot(1) + "/Room").GetSprite()->texture->Width(), 200) << "its walls say less";
}

TEST_F(GallerySelect, DeletesHereAndOnTheServerButNeverThePublishedRoom) {
  Save(1, "夏の思い出");
  Save(2, "みんなの部屋");
  GalleryService::Instance().UpdateSlotIdPublishedGallery(2);
  OpenPage();
  Tap("TitleBar/Delete");
  app.TakePicture("gallery-select-delete-mode");
  Tap(Slot(2));
  // In this mode neither the published room nor an empty slot reacts. The empty one must not even
  // offer the shells, as it would otherwise.
  Tap(Slot(3));
  EXPECT_FALSE(app.IsShown("DeleteDialog"));
  EXPECT_FALSE(app.IsShown("Bases"));
  EXPECT_TRUE(app.Get<Button>(Slot(2) + "/NameChange").IsInteractable());

  // It can't be deleted.
  std::filesystem::remove(PathOf(1));
  // A directory with something in it takes the place of the file. Removing that one path fails,
  // and so does the deletion.
  std::filesystem::create_directories(PathOf(1) + "/in the way");
  Tap(Slot(1));
  app.TakePicture("gallery-select-delete");
  Tap("DeleteDialog/Window/OK");
  EXPECT_NE(app.TextOf("DoneDialog").find("できません"), std::string::npos);
  app.Back();
  app.Wait(0.5f);
  EXPECT_TRUE(app.IsShown(Slot(1) + "/Room"));
  // After a failure the room must be whole, so its pictures may not go before its data has gone.
  EXPECT_TRUE(VekPath::FileExists(PictureOf(1)));
  // The directory has to go first, or Save couldn't write a file under the same path.
  std::filesystem::remove_all(PathOf(1));
  Save(1, "夏の思い出");

  auto& server_copy = ZRDataServerService::Instance()._user_edit_data_check_hash_data.gallery_hash_val;
  // A copy, while server_copy is a reference that follows the service. The difference between the
  // two shows that the server's side has changed.
  const std::string before = server_copy;
  Tap(Slot(1));
  Tap("DeleteDialog/Window/OK");
  Tap("DoneDialog/Window/Close");
  // The dialog can be closed before the value changes, so the files are checked only after this
  // wait.
  WaitFor("the deletion", [&] { return server_copy != before; });
  EXPECT_FALSE(VekPath::FileExists(PathOf(1)));
  EXPECT_FALSE(VekPath::FileExists(PictureOf(1)));
  EXPECT_TRUE(app.IsShown(Slot(1) + "/New"));

  // Back leaves the delete mode first and stays on the page. After that the emptied slot takes a
  // new room again.
  app.Back();
  EXPECT_FALSE(app.IsShown("DeleteMode"));
  EXPECT_EQ(VekApp::GetActiveScene(), "gallery_select");
  Tap(Slot(1));
  EXPECT_TRUE(app.IsShown("Bases"));
}

TEST_F(GallerySelect, RenamesOnceTheServerHasTakenIt) {
  Save(1, "room");
  OpenPage();
  const auto rename = [&](const std::string& typed) {
    Tap(Slot(1) + "/NameChange");
    Tap("NameChange/Window/Field");
    // The typed text is added to the name in the field: "room" and " b" become "room b".
    app.Type(typed);
    app.TakePicture("gallery-select-rename");
    app.Tap("NameChange/Window/Change");
    WaitFor("the result", [&] { return app.IsShown("DoneDialog"); });
    app.Wait(0.5f);
  };
  app.ExpectError("can't be written");
  {
    // Writing fails as long as this object lives. As rename waits for the result, the whole
    // attempt falls into this block.
    const FullDisk full;
    rename(" a");
  }
  EXPECT_NE(app.TextOf("DoneDialog").find("できません"), std::string::npos);
  Tap("DoneDialog/Window/Close");
  EXPECT_EQ(app.TextOf(Slot(1) + "/Name/Text"), "room");

  // Starts from "room" again. Had the failed name stayed in memory, this would give "room a b".
  rename(" b");
  Tap("DoneDialog/Window/Close");
  EXPECT_EQ(app.TextOf(Slot(1) + "/Name/Text"), "room b");
  // The name is read from the file as well, since the list alone could show a name that was never
  // saved.
  EXPECT_EQ(GalleryDataModel::CreateLoad(PathOf(1))->gallery_name, "room b");
}

TEST_F(GallerySelect, FitsOtherLanguagesAndScreens) {
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  Renderer::SetScreenSize(1200, 1600);
  Save(2, "Sommer");
  GalleryService::Instance().UpdateSlotIdPublishedGallery(2);
  OpenPage();
  Tap("TitleBar/Delete");
  app.TakePicture("gallery-select-tablet");
  // Leaves the delete mode, in which the empty slot 1 would not open the shells.
  app.Back();
  Tap(Slot(1));
  app.TakePicture("gallery-select-bases-tablet");
}

}  // namespace
}  // namespace tovrik
