// Works that this device, the server and other devices have changed on their own.
#include "src/core/util/SavedRecord.h"
#include "src/net/AnalysisLogData.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/WebApi_UserContent.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkOwner.h"
#include "src/works/WorkingDataService.h"
#include "src/works/ZRDioramaService.h"
#include "tests/app/FreshDevice.h"
#include "tests/app/InEditor.h"
#include "tests/app/SlotFile.h"

namespace tovrik {
namespace {

// Sets the state of this device's slots, of the server and of the records in the ledger against
// each other, then checks which version of a work ends up in which slot. The helpers write slot
// files directly, upload them through the service, or change the server's copy with plain messages
// as another device would. Check then runs the comparison of the next start, and Names shows what
// the slots hold afterwards; LogIn does the same for a change of account. Storage, server and
// singletons keep their state through a test, so the order of the steps is part of each case.
class WorkSyncTest : public Editor {
 protected:
  static constexpr const char* DIALOG = "SimpleDialogWithCanvas/SimpleDialog/Window";

  static ZRDiorama::ModelPtr Diorama(int slot_num, const std::string& name) {
    const auto diorama = std::make_shared<ZRDiorama::MODEL>();
    diorama->name = name;
    diorama->slot_num = slot_num;
    return diorama;
  }
  static std::string PathOf(int slot_num) { return DioramaSlotService::GetZRDioramaDataPath(slot_num); }
  // Only writes the file and its picture and sends nothing, so a call on its own leaves the slot
  // as an app does that was killed before the upload.
  static ZRDiorama::ModelPtr Save(int slot_num, const std::string& name) {
    const auto diorama = Diorama(slot_num, name);
    WriteSlotFile(*diorama, PathOf(slot_num), Texture(8, 8).EncodeJpeg());
    return diorama;
  }
  void SaveAndSend(int slot_num, const std::string& name) {
    Await(ZRDioramaService::Instance().Upload(Save(slot_num, name)));
  }
  // The message goes out without ZRDioramaService, so no slot file is written here and the device
  // learns of the change only by a later check. The empty last argument sends no picture along,
  // which GetsLostPicturesBack relies on.
  void SaveElsewhere(int slot_num, const std::string& name) {
    WebApi_ZRDioramaSave::ZRDioramaServerSaveData data;
    data.SetData(slot_num, Util::JsonSerializeObject(*Diorama(slot_num, name)), {});
    WebApi_ZRDioramaSave::Request body;
    body.diorama_data_list.push_back(std::move(data));
    Await(SendMessage<WebApi_ZRDioramaSave>(body));
  }
  void DeleteElsewhere(int slot_num) {
    WebApi_ZRDioramaDelete::Request body;
    body.SetData(slot_num);
    Await(SendMessage<WebApi_ZRDioramaDelete>(body));
  }
  // As the next start does it. Gives what the user is told.
  std::string Check(const std::string& picture = "") {
    // Started as a task and not awaited, because the check may stop at a dialog that has to be
    // closed from here.
    const auto check =
        app.Get<PageBase>("Page").StartTask(ZRDataServerService::Instance().DifferencialCheckAndDownload());
    // Waits for whichever comes first. A check that ends without a dialog gives an empty text,
    // which the tests use to say that the user was told nothing.
    WaitFor("the check", [&] { return !check.IsRunning() || app.IsShown(DIALOG); });
    if (!check.IsRunning()) return "";
    app.Wait(0.5f);
    if (!picture.empty()) app.TakePicture(picture);
    const std::string told = app.TextOf(DIALOG);
    app.Tap(std::string(DIALOG) + "/Buttons/Close");
    // The check goes on after the dialog closes, and callers read the slots right after this
    // returns, so it has to have ended.
    WaitFor("the end", [&] { return !check.IsRunning(); });
    return told;
  }
  // With an answer to whether the works come along, if there are any.
  void LogIn(int user_id, const std::string& button) {
    // Only the number changes here. Tests that need another account under the same number change
    // user_hash themselves before they call this.
    UserData::Instance()._user_data.user_id = user_id;
    const auto settling = app.Get<PageBase>("Page").StartTask(WorkOwner::Settle());
    // Button1 takes the works along and Button2 leaves them with their account. An empty button
    // says that no question may come up: nothing waits in that case, so the expectation below
    // holds only if Settle has ended at once.
    if (!button.empty()) {
      app.Wait(0.5f);
      app.TakePicture("works-of-another-account");
      app.Tap("ErrorDialogCanvas/Window/Buttons/" + button);
      app.Wait(0.5f);
    }
    EXPECT_FALSE(settling.IsRunning());
  }
  // The names in the first slots.
  static std::string Names(int count = 4) {
    std::string names;
    for (int slot_num = 1; slot_num <= count; ++slot_num) {
      const auto diorama = DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(slot_num);
      // A bar ends each slot, an empty one too, so "|newer|" means that slot 1 is empty and slot 2
      // holds "newer".
      names += (diorama ? diorama->name : "") + "|";
    }
    return names;
  }
};

TEST_F(WorkSyncTest, KeepsWhatBothSidesHaveChanged) {
  // Gives both sides the same starting point, so that what follows counts as a change by one side
  // or the other.
  Await(
      ZRDioramaService::Instance().Upload({Save(1, "old"), Save(2, "old"), Save(3, "old"), Save(4, "old")}));
  // Each slot gets its own case: 1 is changed on both sides, 2 only on the server, 3 is unreadable
  // here, and 4 is changed only here.
  Save(1, "mine");  // the app was killed before it could send it
  SaveElsewhere(1, "theirs");
  SaveElsewhere(2, "theirs");
  platform::Storage::WriteFile(PathOf(3), "{ damaged");
  Save(4, "mine");
  EXPECT_NE(Check("works-moved").find("mine (別の版)"), std::string::npos);
  // The server's version wins slot 1, and this device's moves to slot 5, the first free one, with
  // a suffix to its name. The damaged file in slot 3 is replaced by the server's copy and isn't
  // taken for a change.
  EXPECT_EQ(Names(5), "theirs|theirs|old|mine|mine (別の版)|");
  EXPECT_TRUE(VekPath::FileExists(DioramaSlotService::GetThumbnailPath(5)));

  // The server has all of it now.
  std::filesystem::remove_all(DioramaSlotService::GetZRDioramaDataFolderPath());
  // Files that vanish without DeleteLocal count as lost, not as deleted, so the check fetches them
  // all. That slots 4 and 5 come back too proves that the check before had sent them.
  EXPECT_EQ(Check(), "");
  EXPECT_EQ(Names(5), "theirs|theirs|old|mine|mine (別の版)|");

  ZRDioramaService::Instance().DeleteLocal(1);  // killed before the server knew
  ZRDioramaService::Instance().DeleteLocal(2);
  // Slot 2 has changed on the server since the version that was deleted here, so the newer work
  // comes back. The deletion of slot 1 meets no such change and stands.
  SaveElsewhere(2, "newer");
  Check();
  EXPECT_EQ(Names(2), "|newer|");
}

TEST_F(WorkSyncTest, WritesOverNothingThatItDoesNotKnow) {
  for (const int slot_num : {1, 2, 3}) SaveAndSend(slot_num, "old");
  for (const int slot_num : {1, 2}) SaveElsewhere(slot_num, "theirs");
  // The device still builds on "old" while the server holds "theirs". Sending must not replace
  // that, so "mine" ends up in slot 4, the first free one after the three in use.
  SaveAndSend(1, "mine");
  // This deletion was also meant for "old", so "theirs" survives it and is back in slot 2 after
  // the check.
  Await(ZRDioramaService::Instance().Delete(2));
  SaveAndSend(3, "mine too");  // its reply stands for all that the server has
  Check();
  EXPECT_EQ(Names(), "theirs|theirs|mine too|mine (別の版)|");

  // Nor what it has no room to keep: both stay where they are until it has.
  const std::string aside = VekPath::GetDataPath(WorkSync::ASIDE_FOLDER);
  std::filesystem::remove_all(aside);
  // A plain file where the folder belongs keeps anything from being put aside. Slot 1 must then
  // keep "mine again", because fetching "newer" would destroy the only copy.
  platform::Storage::WriteFile(aside, "in the way");
  Save(1, "mine again");
  Save(2, "mine as well");
  SaveElsewhere(1, "newer");
  Check();
  EXPECT_EQ(Names(2), "mine again|mine as well|");
  std::filesystem::remove_all(aside);
  Check();
  // With the folder possible again, slot 1 takes "newer" and its former content goes to slot 5, as
  // slot 4 is still in use. Slot 2 was changed only here and keeps its place.
  EXPECT_EQ(Names(5), "newer|mine as well|mine too|mine (別の版)|mine again (別の版)|");

  // What came elsewhere isn't missed because this device has saved something since.
  SaveElsewhere(6, "beside");
  SaveAndSend(3, "mine now");
  Check();
  EXPECT_EQ(Names(6), "newer|mine as well|mine now|mine (別の版)|mine again (別の版)|beside|");
}

TEST_F(WorkSyncTest, GoesOnWithCutOffWorkBesideWhatCameMeanwhile) {
  WorkingDataService& unsaved = WorkingDataService::Instance();
  // The first round resumes work on a slot that is still as it was; the second resumes after the
  // slot has received another device's version.
  for (const bool is_changed_elsewhere : {false, true}) {
    SaveAndSend(1, "old");
    // The parameters are separated by commas, so the path is escaped before it becomes one of
    // them.
    Edit("EDIT_MODE=ZR_DIORAMA_EDIT,SLOT_NUM=1,ZR_DIORAMA_JSON_PATH=" + ParamsStr::Escape(PathOf(1)));
    Sub().ChangeDioramaStep(STEP_ITEMS::DIORAMA_FIGURE_SELECT);
    Add("Mano_tan");
    VekApp::Instance().LoadScene("figure_stage");  // as an error leads away
    WaitForPage("figure_stage");
    if (is_changed_elsewhere) SaveElsewhere(1, "theirs");
    Check();
    // Reads the unsaved work from storage again, as a new start would. The check has run by then,
    // so in the second round slot 1 already holds "theirs".
    unsaved.Init();
    // Twice: the second time it is cut off at once.
    for (int start = 1; start <= 2; ++start) {
      unsaved.RestartWork();
      WaitForPage("zr_edit");
      WaitForEditor();
      EXPECT_EQ(Objects().size(), 1u);
      // With -1 the resumed work belongs to no slot, so saving it can't replace "theirs". The
      // second pass shows that this is remembered even if the app leaves again before anything is
      // saved.
      EXPECT_EQ(Sub()._diorama_slot_num, is_changed_elsewhere ? -1 : 1) << start;
      VekApp::Instance().LoadScene("figure_stage");
      WaitForPage("figure_stage");
    }
    // Without this the next round would begin with the unsaved work of this one.
    unsaved.Clear();
  }
  EXPECT_EQ(Names(2), "theirs||");
}

TEST_F(WorkSyncTest, GetsLostPicturesBack) {
  const auto has_picture = [](int slot_num) {
    return SlotFiles::HasPicture(SlotFiles::GetImagePath(PathOf(slot_num)));
  };
  const auto lose_picture = [](int slot_num) {
    std::filesystem::remove(DioramaSlotService::GetThumbnailPath(slot_num));
  };
  SaveAndSend(1, "mine");
  SaveElsewhere(2, "without");
  Check();
  lose_picture(1);
  Check();
  EXPECT_TRUE(has_picture(1)) << "the server has it";
  // A picture that can't be read has to count as lost just like a missing one. While the server
  // answers 404 for it the slot stays without, and the following check asks again.
  platform::Storage::WriteFile(DioramaSlotService::GetThumbnailPath(1), "damaged");
  server.GetFaults().Add({{"path", "/media/"}, {"status", 404}});
  Check();
  EXPECT_FALSE(has_picture(1));
  Check();
  EXPECT_TRUE(has_picture(1)) << "it is asked for at each start";

  EXPECT_FALSE(has_picture(2)) << "nobody has it";
  // Opening the editor on a work without a picture makes one here. The next check has to send it,
  // which shows when the local file is removed and comes back.
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT,SLOT_NUM=2,ZR_DIORAMA_JSON_PATH=" + ParamsStr::Escape(PathOf(2)));
  ASSERT_TRUE(has_picture(2)) << "it is made anew";
  VekApp::Instance().LoadScene("figure_stage");
  WaitForPage("figure_stage");
  Check();
  lose_picture(2);
  Check();
  EXPECT_TRUE(has_picture(2)) << "the server has got it";
}

TEST_F(WorkSyncTest, SendsAgainWhatTheServerHasLost) {
  SaveAndSend(2, "old");
  SaveAndSend(3, "deleted");
  // These were confirmed too, before the server was started from an older copy.
  for (const auto& [slot_num, name] : {std::pair(1, "first"), std::pair(2, "new")}) {
    // Makes the ledger claim that the server has confirmed content it never got. For slot 2 the
    // hash of "old" moves to former_hashes, so when the server still shows "old" the device can
    // tell an outdated state from a change made elsewhere, and sends "new" again.
    WorkRecord record = WorkLedger::Instance().Find("diorama", {.slot_num = slot_num});
    record.former_hashes = {record.server_hash};
    record.server_hash = Util::ConvertMd5(Util::JsonSerializeObject(*Save(slot_num, name)));
    WorkLedger::Instance().Put(record);
  }
  // Slots 1 and 3 are now both missing on the server, but the outcome differs: slot 3, whose
  // record was left as the upload wrote it, counts as deleted and is emptied, while slot 1 is sent
  // again.
  DeleteElsewhere(3);
  EXPECT_EQ(Check(), "");
  EXPECT_EQ(Names(3), "first|new||");

  std::filesystem::remove_all(DioramaSlotService::GetZRDioramaDataFolderPath());
  EXPECT_EQ(Check(), "");
  EXPECT_EQ(Names(3), "first|new||") << "the server has them again";

  // While it can't be reached, each try would keep the user waiting.
  for (const int slot_num : {4, 5}) Save(slot_num, "mine");
  server.GetFaults().Add(
      {{"path", std::string("/api/") + WebApi_ZRDioramaSave::END_POINT}, {"cut", -1}, {"times", 0}});
  Check();
  const auto is_tried = [](int slot_num) {
    // A hash in sent_hashes tells that sending was begun, whether or not a reply came.
    return !WorkLedger::Instance().Find("diorama", {.slot_num = slot_num}).sent_hashes.empty();
  };
  EXPECT_TRUE(is_tried(4));
  // The check gives up sending after slot 4 has failed, so the user waits for one failure and not
  // for one per work.
  EXPECT_FALSE(is_tried(5));
}

TEST_F(WorkSyncTest, KeepsWhatFindsNoSlot) {
  // Fills every slot, so a version that has to make way finds no free one.
  for (int slot_num = 1; slot_num <= DioramaSlotService::SLOT_NUM; ++slot_num) Save(slot_num, "old");
  Check();
  Save(1, "mine");
  SaveElsewhere(1, "theirs");
  // The user is told of the work although it is in no slot yet. It waits outside the slots until
  // slot 2 is deleted, and the next check puts it there.
  EXPECT_NE(Check("works-waiting").find("mine"), std::string::npos);
  EXPECT_EQ(Names(2), "theirs|old|");
  Await(ZRDioramaService::Instance().Delete(2));
  Check();
  EXPECT_EQ(Names(2), "theirs|mine (別の版)|");
}

TEST_F(WorkSyncTest, BelongToTheirAccount) {
  SaveAndSend(1, "first");
  Check();
  const int first = UserData::Instance()._user_data.user_id;
  const auto missions = [] { return platform::Storage::ReadFile(VekPath::GetDataPath("mission_work.dat")); };
  // A reference, so each later comparison sees the service's present value, while first_change
  // below keeps a copy of the first account's.
  const std::string& hash = ZRDataServerService::Instance()._user_edit_data_check_hash_data.diorama_hash_val;
  const std::string first_change = hash;
  platform::Storage::WriteFile(VekPath::GetDataPath("mission_work.dat"), "the first one's");
  WorkingDataService& unsaved = WorkingDataService::Instance();
  platform::Storage::WriteFile(VekPath::GetDataPath("WorkData/WorkingData.dat"), R"({"data_type":0})");
  platform::Storage::WriteFile(WorkingDataService::GetDioramaWorkDataPath(), "{}");
  unsaved.Init();
  LogIn(first + 1, "Button2");
  EXPECT_EQ(Names(2), "||");
  // The mission data and the unsaved work go away with the account that made them, and so does the
  // hash below, which would otherwise describe another account's server state.
  EXPECT_FALSE(missions() || unsaved.ExistsWorkData());
  EXPECT_EQ(hash, "");
  const std::string others = VekPath::GetDataPath("OtherAccounts");
  // Taken while the first account's folder is the only one there; at(0) throws if nothing was put
  // away.
  const std::string put_away = others + "/" + VekPath::GetFindDirectoryList(others, true).at(0);
  Save(2, "second");
  LogIn(first, "Button2");
  EXPECT_EQ(missions(), "the first one's");
  EXPECT_TRUE(unsaved.ExistsWorkData());
  EXPECT_EQ(hash, first_change);
  EXPECT_EQ(Names(2), "first||");
  std::filesystem::create_directory(put_away);  // killed before all had come back
  // Only this file is still in the folder of the account, as if the move back had stopped before
  // it. Settle has to finish the move although the account is the same as before, and without a
  // question.
  std::filesystem::rename(VekPath::GetDataPath(ZRDataServerService::FILE_NAME),
                          put_away + "/" + ZRDataServerService::FILE_NAME);
  ZRDataServerService::Instance().Load();
  LogIn(first, "");
  EXPECT_EQ(hash, first_change);
  EXPECT_FALSE(std::filesystem::exists(put_away));
  EXPECT_EQ(Check(), "");
  LogIn(first + 1, "Button1");  // both, from here on
  EXPECT_FALSE(missions() || unsaved.ExistsWorkData()) << "these never come along";
  LogIn(first, "Button1");
  EXPECT_EQ(Check(), "");
  EXPECT_EQ(Names(2), "first|second|");

  // A server that was set up anew has given the same number.
  std::string& user_hash = UserData::Instance()._userRegisterResponse->user_hash;
  // The number stays the same and only the hash differs, which must be enough to count as another
  // account. The old hash is kept to go back to it.
  const std::string first_hash = std::exchange(user_hash, "another");
  LogIn(first, "Button2");
  EXPECT_EQ(Names(2), "||");
  user_hash = first_hash;
  LogIn(first, "");
  EXPECT_EQ(Names(2), "first|second|");
}

TEST_F(WorkSyncTest, OfAnotherAccountAreNeverLost) {
  Check();
  const int first = UserData::Instance()._user_data.user_id;
  Save(1, "first");
  LogIn(first + 1, "Button2");
  EXPECT_EQ(Names(1), "|");
  Save(1, "second");

  // It can't be put aside.
  const std::string aside = VekPath::GetDataPath(WorkSync::ASIDE_FOLDER);
  platform::Storage::WriteFile(aside, "in the way");
  LogIn(first, "Button1");
  // Both accounts use slot 1, so the second one's work would have to be put aside to come along.
  // As that fails, it stays with its account, and IsAnythingLeft reports it until it can be taken.
  EXPECT_EQ(Names(2), "first||");
  std::filesystem::remove(aside);

  EXPECT_TRUE(WorkOwner::IsAnythingLeft());
  WorkOwner::TakeAlongWhatWasLeft();
  EXPECT_FALSE(WorkOwner::IsAnythingLeft());
  EXPECT_EQ(Check(), "") << "no other device has changed them";
  EXPECT_EQ(Names(2), "first|second|");
}

TEST_F(WorkSyncTest, AreNotTakenForTheNextAccountsWhereNothingCanBeWritten) {
  app.ExpectError("can't be written");
  const int user = UserData::Instance()._user_data.user_id;
  // Both accounts share one number here, so user_hash alone tells them apart.
  const auto log_in = [&](const char* hash, const std::string& button) {
    UserData::Instance()._userRegisterResponse->user_hash = hash;
    LogIn(user, button);
  };
  const auto list = [](const char* server_hash) {
    // The hash is just a marker to recognise the entry by. Put changes the list in memory, and
    // only Save writes it, so the two can differ when the storage is full.
    WorkLedger::Instance().Put({.kind = "diorama", .slot_num = 5, .server_hash = server_hash});
    WorkLedger::Instance().Save();
  };
  const auto listed = [] { return WorkLedger::Instance().Find("diorama", {.slot_num = 5}).server_hash; };
  const std::string filter = VekPath::GetDataPath("filter_data_item_saleFigure");
  GalleryService& rooms = GalleryService::Instance();
  log_in("first", "");
  SaveAndSend(1, "first");
  list("written");
  {
    const FullDisk full;
    list("unwritten");
    rooms.UpdateSlotIdPublishedGallery(2);
    SavedText::Write(filter, "{}");
    log_in("second", "Button2");
    // What could not be written exists in memory only. It must be dropped at the switch, or the
    // next account would take over the first one's list, published room and filter.
    EXPECT_TRUE(WorkLedger::Instance()._model.work_list.empty());
    EXPECT_EQ(rooms.GetSlotIdPublishedGallery(), -1);
    EXPECT_FALSE(SavedText::Read(filter));
  }
  log_in("first", "");
  EXPECT_EQ(listed(), "written");
  {
    const FullDisk full;
    // Here the storage has room again before the account changes, so the failed write is made up
    // for and the entry returns with its account. "unwritten" above had no such chance.
    list("written late");
  }
  log_in("second", "Button2");
  log_in("first", "");
  EXPECT_EQ(listed(), "written late");

  // Where they can't be put away, the next account's server has none of them.
  const std::string others = VekPath::GetDataPath("OtherAccounts");
  std::filesystem::remove_all(others);
  platform::Storage::WriteFile(others, "in the way");
  // Makes the server look like that of an account which never had this work. Since the files could
  // not be put away, its absence there must not be read as a deletion, or slot 1 would be emptied.
  DeleteElsewhere(1);
  rooms.UpdateSlotIdPublishedGallery(2);
  log_in("second", "Button2");
  EXPECT_EQ(rooms.GetSlotIdPublishedGallery(), -1);
  Check();
  EXPECT_EQ(Names(1), "first|");
}

TEST_F(WorkSyncTest, RoomsKeepTheirPhotosWhereStorageIsShort) {
  constexpr rlim_t NO_PHOTOS = 4000;
  const std::string path = GalleryService::GetGalleryDataPath(1);
  // The JPEG is followed by 4000 spaces, so the photo is larger than the limit given to FullDisk,
  // while the room's small document can still be written.
  const std::string photo = Texture(8, 8).EncodeJpeg() + std::string(NO_PHOTOS, ' ');
  const auto is_whole = [&] {
    return VekPath::FileExists(path) &&
           platform::Storage::ReadFile(GalleryService::GetExhibitionImgPath(1, "photo.jpg")) == photo;
  };
  const int user = UserData::Instance()._user_data.user_id;
  std::string& account = UserData::Instance()._userRegisterResponse->user_hash;
  const auto log_in = [&](const std::string& hash, const std::string& button) {
    account = hash;
    LogIn(user, button);
  };
  log_in("first", "");
  GalleryDataModel room;
  room.slot_id = 1;
  room.gallery_item_list = {
      {.item_type = GalleryParam::ITEM_TYPE::OBJ, .rot = NO_ROTATION, .picture_local_path = "photo.jpg"}};
  WriteDocument(room, path);
  platform::Storage::WriteFile(GalleryService::GetExhibitionImgPath(1, "photo.jpg"), photo);

  {
    const FullDisk full(NO_PHOTOS);
    log_in("second", "Button1");
  }
  log_in("first", "");
  EXPECT_TRUE(is_whole()) << "it couldn't come along";
  log_in("second", "Button1");
  log_in("first", "Button2");
  log_in("second", "");
  {
    const FullDisk full(NO_PHOTOS);
    Check();
    // The document alone would fit, but a room without its photo would look complete. So neither
    // is there until a check can write both.
    EXPECT_FALSE(VekPath::FileExists(path)) << "it comes with its photo";
  }
  Check();
  EXPECT_TRUE(is_whole());

  // The server hears late of a deletion: the slot may have unsaved work by then.
  const std::string unsaved = GalleryService::GetExhibitionImgPath(1, "unsaved.jpg");
  GalleryService::Instance().DeleteLocal(1);
  platform::Storage::WriteFile(unsaved, photo);
  Check();
  // The empty hash shows that the deletion reached the server. Passing it on must not clear the
  // slot's folder again, because new pictures may have been put there since.
  EXPECT_TRUE(WorkLedger::Instance().Find("gallery", {.slot_num = 1}).server_hash.empty());
  EXPECT_TRUE(VekPath::FileExists(unsaved));
}

TEST_F(WorkSyncTest, ComeWithoutWhatIsTheFormerUsersOwn) {
  Check();
  const int first = UserData::Instance()._user_data.user_id;
  const char* const OWN[] = {"filter_data_item_saleFigure", "sort_data_item_saleStamp", "news_read_file.dat",
                             "ZR_Photo_Decoration/custom1.json"};
  for (const char* const name : OWN) platform::Storage::WriteFile(VekPath::GetDataPath(name), "{}");
  AnalysisLogData& log = AnalysisLogData::Instance();
  log.AddLog("c_diorama_edit", {{"name", "secret"}});
  const auto entries = log.List();
  // No question is expected: these files aren't works, so they change with the account without an
  // answer from the user.
  LogIn(first + 1, "");
  for (const char* const name : OWN) EXPECT_FALSE(VekPath::FileExists(VekPath::GetDataPath(name))) << name;
  EXPECT_TRUE(log.List().empty());
  LogIn(first, "");
  for (const char* const name : OWN) EXPECT_TRUE(VekPath::FileExists(VekPath::GetDataPath(name))) << name;
  EXPECT_EQ(log.List(), entries);
}

TEST_F(WorkSyncTest, AreNotSavedOverWhenSomethingCouldNotBeLoaded) {
  const auto open = [&](const std::vector<std::string>& packages) {
    const auto model = Diorama(3, "saved");
    for (const std::string& package : packages)
      model->_zr_obj_snapshot_model_list.push_back(
          {.zr_package_name = package, .scale = Vec3(1), .rot = NO_ROTATION});
    WriteSlotFile(*model, PathOf(3), "");
    Edit("EDIT_MODE=ZR_DIORAMA_EDIT,SLOT_NUM=3,ZR_DIORAMA_JSON_PATH=" + ParamsStr::Escape(PathOf(3)));
  };
  open({"Crate_box"});
  EXPECT_EQ(Sub()._diorama_slot_num, 3);
  VekApp::Instance().LoadScene("figure_stage");
  WaitForPage("figure_stage");

  const std::string bundle =
      VekPath::GetInstallDataPath_SimpleNoHash(VekPath::toProjFilePath(VekPath::GetABPath_Obj("Crate_box")));
  std::string bytes = *platform::Storage::ReadFile(bundle);
  // Inverts each 97th byte, so the file keeps its length and only its content is wrong.
  for (size_t i = 0; i < bytes.size(); i += 97) bytes[i] = static_cast<char>(~bytes[i]);
  platform::Storage::WriteFile(bundle, bytes);
  app.ExpectError("");
  open({"Crate_box"});
  EXPECT_EQ(Objects().size(), 1u) << "fetched anew";
  EXPECT_EQ(Sub()._diorama_slot_num, 3);
  VekApp::Instance().LoadScene("figure_stage");
  WaitForPage("figure_stage");

  open({"Crate_box", "Gone_since"});
  TakePicture("diorama-incomplete");
  EXPECT_TRUE(app.IsShown("DoneDialog"));
  // An object is missing from the opened diorama, so the work is cut loose from slot 3. Saving it
  // there would replace the complete version by one without that object.
  EXPECT_EQ(Sub()._diorama_slot_num, -1);
  EXPECT_EQ(Now()->slot_num, -1);
}

}  // namespace
}  // namespace tovrik
