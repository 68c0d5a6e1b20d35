// What becomes of a photo: decorated, kept as a template, saved.
#include "engine/graphics/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "platform/Permissions.h"
#include "src/content/ItemTables.h"
#include "src/core/VekPath.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/figure/Screenshot.h"
#include "src/figure/ZRPhotoDecorationModel.h"
#include "src/photo/PhotoEffectManager.h"
#include "src/photo/PhotoFillter.h"
#include "src/photo/Stamp2EditManager.h"
#include "tests/app/InEditor.h"

#include <filesystem>

namespace tovrik {
namespace {

// Owns every effect and the stamps 1 to 3 from the start, so a test that needs one to be gone
// takes it away again with a last argument of 0.
class Photo : public Editor {
 protected:
  Photo() {
    for (const auto& row : Effects()) Own(ItemType::PhotoEffect, row->photo_effect_id, 0, 1);
    for (int i = 1; i <= 3; ++i) Own(ItemType::Stamp, i, 0, 1);
  }
  static const MPhotoEffectModelMgr::List& Effects() {
    return MDataMgr::Instance().GetMPhotoEffectModelMgr().GetList();
  }
  // Expects the photo view to be open. The wait gives the decoration panel time to appear, as the
  // tests use it right afterwards.
  void Shoot() {
    Page().MainCamera()._stage = nullptr;
    app.Tap("TakePhoto/Bottom/Shutter");
    app.Wait(0.7f);
  }
  PhotoDecorationPanel& Panel() const { return *Page()._photo_decoration_panel; }
  // The id is -1 while no effect is chosen.
  int Effect() const { return Panel()._photo_effect_manager->GetSelectPhotoEffectId(); }
  // The place counts from 1 within the tab and isn't the effect's id: place 2 under Filters is
  // effect 6. The list stays open, so the next back key closes the list and not the panel.
  void ChooseEffect(const char* tab, int place) {
    Tap("Top/FilterBtn");
    Tap(std::string("PhotoEffectManager/List/") + tab);
    Tap("PhotoEffectManager/List/Grid/Viewport/Content/Effect[" + std::to_string(place) + "]");
  }
  // One album entry adds three files, so the tests expect 3 after one save and 6 after two.
  static size_t CountFiles() {
    return VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, ".*").size();
  }
  // Waits for the message to be gone as well, since the next tap would otherwise meet a window
  // that is still closing.
  void CloseMessage(const std::string& text) {
    WaitToSee("DoneDialog/Window");
    EXPECT_EQ(app.TextOf("DoneDialog/Window/Text"), text);
    app.Tap("DoneDialog/Window/Close");
    app.Wait(0.5f);
  }
};

TEST_F(Photo, IsDecoratedKeptAsATemplateAndSaved) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Photo");
  Shoot();
  app.TakePicture("Photo.taken");

  // Guide targets are looked up by number; a pose that doesn't exist gives null and no error.
  EXPECT_EQ(Page().FindTutorialGuidTargetObj(16, {})->Name(), "OkBtn");
  EXPECT_EQ(Page().FindTutorialGuidTargetObj(12, {"no such pose"}), nullptr);
  ChooseEffect("Effects", 2);
  EXPECT_EQ(Effect(), 2);
  app.Wait(0.5f);
  app.TakePicture("Photo.effect");
  // Effects and filters share one choice, so this replaces effect 2 instead of adding to it.
  Tap("PhotoEffectManager/List/Filters");
  Tap("PhotoEffectManager/List/Grid/Viewport/Content/Effect[2]");
  EXPECT_EQ(Effect(), 6);
  app.TakePicture("Photo.filter");
  app.Back();
  EXPECT_FALSE(Panel().IsEnd()) << "back was for the list of effects";

  // The history is now none, 2, 6. Two steps back give 2 and then -1, and two steps forward return
  // to 6.
  Tap("HeaderButtons/UndoButton");
  EXPECT_EQ(Effect(), 2);
  Tap("HeaderButtons/UndoButton");
  EXPECT_EQ(Effect(), -1);
  for (int i = 0; i < 2; ++i) Tap("HeaderButtons/RedoButton");
  EXPECT_EQ(Effect(), 6);

  Tap("Top/SaveBtn");
  app.Wait(0.5f);
  app.TakePicture("Photo.name");
  const std::string name = app.Get<InputField>("Dialog-SavePhotoDecoration/Window/InputField").GetText();
  // A name that leads out of the template folder must switch the button off. The proposed name is
  // put back afterwards, so that the save below can go on.
  app.Get<InputField>("Dialog-SavePhotoDecoration/Window/InputField").SetText("../AppSetting");
  EXPECT_FALSE(app.Get<Button>("Dialog-SavePhotoDecoration/Window/ButtonNew").IsInteractable());
  app.Get<InputField>("Dialog-SavePhotoDecoration/Window/InputField").SetText(name);
  Tap("Dialog-SavePhotoDecoration/Window/ButtonNew");
  CloseMessage("保存しました。");
  Tap("Top/SaveBtn");
  // Saving the same look this way adds a second template, which is why one file is left after the
  // deletion below.
  Tap("Dialog-SavePhotoDecoration/Window/ButtonAs");
  CloseMessage("保存しました。");
  // The look is cleared first, so that effect 6 can come from nowhere but the loaded template.
  Tap("Top/ClearBtn");
  EXPECT_EQ(Effect(), -1);

  Tap("Top/LoadBtn");
  app.Wait(0.7f);
  Tap("Dialog-SelectPhotoDecoration/Panel/Scroll View/Viewport/Content/BaseObj[1]");
  EXPECT_EQ(Effect(), 6);
  app.TakePicture("Photo.templates");
  Tap("Dialog-SelectPhotoDecoration/Panel/Scroll View/Viewport/Content/BaseObj[1]/DeleteBtn");
  app.Wait(0.5f);
  app.TakePicture("Photo.delete");
  app.Tap("Dialog-DeletePhotoDecolation/Window/Buttons/OK");
  CloseMessage("削除しました。");
  EXPECT_EQ(Effect(), 6) << "the photo stays as it is";
  EXPECT_EQ(
      VekPath::GetFindFileList(ZRPhotoDecorationModel::GetZRPhotoDecorationDirPath(), true, ".*").size(), 1u);
  app.Back();
  app.Wait(1);

  Tap("Top/StampBtn");
  Tap("Catalogue/List/Viewport/Content/Stamp[1]");
  app.Wait(0.5f);
  app.TakePicture("Photo.stamp");
  app.Back();
  Tap("Top/OkBtn");
  app.TakePicture("Photo.saving");
  app.Tap("layout/Save/AlbumButton");
  CloseMessage("アルバムに保存しました。");
  EXPECT_EQ(CountFiles(), 3u);
  app.Tap("layout/Save/AlbumButton");
  CloseMessage("アルバムに保存しました。");
  EXPECT_EQ(CountFiles(), 6u) << "another entry";
  app.TakePicture("Photo.saved");
  // The data files are picked out by pattern. Their name without the extension is what
  // ReadPhotographingData takes, and the data in turn names the picture.
  const auto entries =
      VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, "^Tov.*json$");
  const auto data = Screenshot::ReadPhotographingData(VekPath::GetFileNameWithoutExtension(entries.front()));
  EXPECT_EQ(data->decoration_data.filter_id, 6);
  EXPECT_EQ(data->decoration_data.stamp_id_list.size(), 1u);
  const auto saved = Texture::FromFile(Screenshot::GetFilePath(data->GetFileName()));
  // The picture keeps the shape 4 to 5: 1080 * 5 / 4 = 1350.
  EXPECT_EQ(Vec2(saved->Width(), saved->Height()), Vec2(1080, 1350)) << "as large as in a large window";
  app.Back();
  app.Wait(0.3f);

  // The next photo begins with the same look.
  app.Back();
  app.Wait(0.3f);
  ASSERT_TRUE(Panel().IsEnd());
  Shoot();
  EXPECT_EQ(Effect(), 6);
  EXPECT_TRUE(Panel()._photo_img->GetMaterial());
  // The stamps and the effect are taken away while the look still uses them. Undo and redo then
  // build the look anew from the history, and what is no longer owned has to drop out.
  for (int i = 1; i <= 3; ++i) Own(ItemType::Stamp, i, 0, 0);
  Own(ItemType::PhotoEffect, 6, 0, 0);
  Tap("HeaderButtons/UndoButton");
  Tap("HeaderButtons/RedoButton");
  EXPECT_EQ(Effect(), -1) << "it has gone, as the stamps have";
  Tap("Top/OkBtn");
  // The data is stored beside the picture under the same name, so "again.png" is read back as
  // "again".
  ASSERT_TRUE(Panel().CreateAndSavePhotoDataFile(Screenshot::GetFilePath("again.png")));
  EXPECT_TRUE(Screenshot::ReadPhotographingData("again")->decoration_data.stamp_id_list.empty())
      << "nothing is told of a stamp that has gone";
  Panel().ClearBackupZRPhotoDecorationLog();
  EXPECT_FALSE(Panel()._undo_btn->IsInteractable());
}

TEST_F(Photo, IsNotLeftUnsavedWithoutAQuestion) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Photo");
  Shoot();
  app.Back();
  app.Wait(0.3f);
  ASSERT_TRUE(Panel().IsEnd()) << "nothing was put on it";

  Shoot();
  ChooseEffect("Effects", 2);
  // This back key closes the list of effects; the one inside leave is the first that the panel
  // gets.
  app.Back();
  const std::string question = "LeaveDialog/Window/";
  const auto leave = [&](const char* answer) {
    app.Back();
    app.Wait(0.5f);
    app.Tap(question + answer);
  };
  // The first back key brings up the question and the second one closes it without an answer.
  app.Back();
  app.Wait(0.5f);
  app.TakePicture("Photo.leaving");
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown(question + "Save"));
  EXPECT_FALSE(Panel().IsEnd()) << "the back key answers nothing";
  // Expected errors are announced before the save that causes them, one call for each.
  app.ExpectError("can't be written");
  app.ExpectError("can't be written");
  {
    // The disk is full until the end of this block, so the failure message has to be awaited
    // inside it. The retry below then finds room again.
    const FullDisk full;
    leave("Save");
    WaitToSee("DoneDialog/Window");
  }
  CloseMessage("保存できませんでした。");
  ASSERT_FALSE(Panel().IsEnd()) << "it can be tried again";
  leave("Save");
  CloseMessage("アルバムに保存しました。");
  EXPECT_TRUE(Panel().IsEnd());
  EXPECT_EQ(CountFiles(), 3u);

  // The look is there for the next photo; another one is a change.
  Shoot();
  // The saved look with effect 2 counts as unchanged, so effect 1 is needed to bring the question
  // up. Leaving without saving must keep the count at 3.
  ChooseEffect("Effects", 1);
  app.Back();
  leave("NotSave");
  app.Wait(0.5f);
  EXPECT_TRUE(Panel().IsEnd());
  EXPECT_EQ(CountFiles(), 3u);
}

TEST_F(Photo, IsSavedOnceByWhoeverTapsAgainAndAgain) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Photo");
  Shoot();
  // Taps four times without a pause and then waits for loading to end. The further 0.6 s give a
  // second window or a second save, if one was started, time to show up.
  const auto hit = [&](const Spot& spot) {
    app.TapAtOnce(spot, 4);
    WaitFor("rest", [] { return !VekApp::Instance().IsLoading(); });
    app.Wait(0.6f);
  };
  hit("Top/OkBtn");
  hit("layout/Save/AlbumButton");
  CloseMessage("アルバムに保存しました。");
  // Four taps must give one entry of three files, not twelve files.
  EXPECT_EQ(CountFiles(), 3u);
  EXPECT_FALSE(app.IsShown("DoneDialog"));
  Tap("layout/Save/SaveButton");
  hit("LogoAndCopyrightUI/Decide");
  CloseMessage("端末に保存しました。");
  EXPECT_FALSE(app.IsShown("LogoAndCopyrightWindow"));
  EXPECT_EQ(VekPath::GetFindFileList(device.folder / "Pictures/Tovrik", true, "png$").size(), 1u);
}

TEST_F(Photo, StaysAsItIsWhenTheDeviceIsTurned) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Photo");
  Shoot();
  Tap("Top/StampBtn");
  Tap("Catalogue/List/Viewport/Content/Stamp[1]");
  app.Wait(0.5f);
  // The stamp is moved away from where it first appears, so that a position lost in turning the
  // device changes the picture.
  app.Drag("StampLayer/Stamp[1]", {200, 250});
  app.Back();
  // Returns a small copy of the picture that would be saved and goes back to the panel, so it can
  // be called again. 72 by 90 has the photo's own shape of 4 to 5, and pictures from both screen
  // sizes become comparable.
  const auto photo = [&](const char* name) {
    Tap("Top/OkBtn");
    app.TakePicture(name);
    const auto saved = Panel()._save_photo_img->GetSprite()->texture->Scaled(72, 90);
    app.Back();
    app.Wait(0.3f);
    return saved;
  };
  const auto upright = photo("Photo.upright");
  Renderer::SetScreenSize(1280, 720);
  app.Wait(0.3f);
  app.TakePicture("Photo.turned");
  // The mean difference in green per pixel. With 72 * 90 = 6480 pixels, the limit of 2 stands for
  // a sum of 12960, which leaves room for small differences from drawing at another size.
  const auto compare = [&](const Texture& turned) {
    double difference = 0;
    for (int y = 0; y < 90; ++y)
      for (int x = 0; x < 72; ++x) difference += std::abs(upright->At(x, y).g - turned.At(x, y).g);
    return difference / (72 * 90);
  };
  EXPECT_LT(compare(*photo("Photo.turned-saving")), 2);
  // Shows that the measure reacts to the missing stamp; without this the checks for likeness could
  // pass while seeing nothing.
  Tap("Top/ClearBtn");
  EXPECT_GT(compare(*photo("Photo.turned-bare")), 2) << "a stamp more or less is seen";
  Tap("HeaderButtons/UndoButton");
  app.Wait(0.5f);
  EXPECT_LT(compare(*photo("Photo.turned-undone")), 2);
}

TEST_F(Photo, IsNotLostWhereItCantBeSaved) {
  // The size is set before the editor opens, so the page is laid out for it from the start. The
  // photo follows the width: 1536 * 5 / 4 = 1920.
  Renderer::SetScreenSize(1536, 2048);
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Photo");
  Shoot();
  app.TakePicture("Photo.tablet");
  Tap("Top/OkBtn");
  app.TakePicture("Photo.tablet-saving");
  const auto photo = Panel()._save_photo_img->GetSprite()->texture;
  EXPECT_EQ(Vec2(photo->Width(), photo->Height()), Vec2(1536, 1920));
  // Without the permission the save must lead to the window about the settings, which the back key
  // then closes.
  platform::Permissions::Set(platform::Permissions::WRITE_GALLERY, platform::Permission::Denied);
  Tap("layout/Save/SaveButton");
  WaitToSee("GotoSettingViewWindow/Window");
  app.Back();
  app.Wait(0.5f);

  // As on a full disk: the folder takes no files.
  const std::string folder = Screenshot::GetPhotographingFolderPath();
  // A file under the folder's name makes all three files of the entry fail, hence three expected
  // errors. Once it is removed, the same button must work without a new photo.
  std::filesystem::remove_all(folder);
  std::ofstream(folder) << "in the way";
  for (int i = 0; i < 3; ++i) app.ExpectError("can't be written");
  app.Tap("layout/Save/AlbumButton");
  CloseMessage("保存できませんでした。");
  std::filesystem::remove(folder);
  app.Tap("layout/Save/AlbumButton");
  CloseMessage("アルバムに保存しました。");
  EXPECT_EQ(CountFiles(), 3u);
}

// Each look of the sample world differs from the photo and from the others.
TEST_F(Photo, LooksDifferentWithEachEffect) {
  const Ref<Image> image =
      app.LoadDocument(R"({ "name": "Layer", "rect": {}, "UiLayer": { "_order": 90 }, "children": [
      { "name": "Photo", "rect": { "anchor": "center", "size": [960, 1280] },
        "Image": { "_sprite": "UI/Startup/cover" } }] })")
          .Find("Photo")
          ->Get<Image>();
  // The null row makes a filter without an effect, shown as id 0. As it comes first, every real
  // effect is also compared with the plain photo.
  std::vector<PhotoEffectRow> rows{nullptr};  // the photo as it is
  rows.insert(rows.end(), Effects().begin(), Effects().end());
  std::vector<std::shared_ptr<Texture>> pictures;
  for (const PhotoEffectRow& row : rows) {
    const int id = row ? row->photo_effect_id : 0;
    const auto filter = PhotoFillter::Create(row);
    // The filter has to be attached before the step that draws the frame, and detached before the
    // next row, or the looks would pile up.
    filter->Attach(image);
    app.Step();
    app.TakePicture("Photo.effect-" + std::to_string(id));
    const auto picture = Renderer::CaptureScreen()->Scaled(72, 128);
    // Comparing with the earlier pictures covers each pair once: the third picture is held against
    // the first and the second. Red and blue differences are added up per pixel, so over 72 * 128
    // = 9216 pixels the sum must exceed 27648.
    for (const auto& other : pictures) {
      double difference = 0;
      for (int y = 0; y < 128; ++y)
        for (int x = 0; x < 72; ++x)
          difference += std::abs(picture->At(x, y).r - other->At(x, y).r) +
                        std::abs(picture->At(x, y).b - other->At(x, y).b);
      EXPECT_GT(difference / (72 * 128), 3) << "effect " << id;
    }
    pictures.push_back(picture);
    filter->Detach();
  }
}

}  // namespace
}  // namespace tovrik
