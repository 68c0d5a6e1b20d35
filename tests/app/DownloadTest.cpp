/*
 * Runs the bulk download and the download of single files against a server within the test, and
 * checks what is requested, what lands on the device and what the user is asked. Files are put
 * into a content folder and become known with Publish, which writes the lists under a version.
 * Faults added to the server delay, cut or replace replies, and its counts tell which addresses
 * were asked for. The lists are loaded before the files, and the local list is written after them.
 * Both kinds of download share the installed files and the record of them.
 */
#include "content/builder/BundleFile.h"
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/content/DLFileMgr.h"
#include "src/content/DownloadDialog_Lite.h"
#include "src/content/DownloadManager.h"
#include "src/core/AppSettingData.h"
#include "src/core/BootSetting.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"
#include "src/net/VekHttp.h"
#include "src/net/curl/CurlConnection.h"
#include "tests/app/ContentFolder.h"
#include "tests/app/FreshDevice.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using Names = std::vector<std::string>;

// A device that has logged in, and a data server.
class DownloadTest : public testing::Test {
 protected:
  // The app is started before its settings are touched. The keyword goes into the hashed names, so
  // it must be set before Address is used, and the server's address must be known before the
  // setup.
  DownloadTest() {
    VekApp::Instance().Startup();
    Util::Md5AddKeyword = "key";
    BootSetting::Data().SetDataServerUrl(_server.Address() + "/data");
    _bulk.Setup_AfterLogin();
  }

  // Gives "-" for a file that isn't there, so that the state of several files can be compared in
  // one string, such as "firstsecond-".
  static std::string File(const std::string& path) {
    return platform::Storage::ReadFile(VekPath::GetInstallDataPath(path)).value_or("-");
  }
  // Of the last argument, those that were asked for since the last call.
  Names Asked(const Names& paths) {
    // The counts are cleared at each call, so a call with no paths serves to forget what came
    // before. The result follows the order of the argument, not that of the requests.
    const auto counts = _server.GetFaults().Counts();
    _server.GetFaults().Forget();
    Names asked;
    for (const std::string& path : paths)
      if (counts.contains(Address(path))) asked.push_back(path);
    return asked;
  }
  // The download list has a hashed name in the folder of its language; the other names are those
  // the content folder gives them.
  static std::string Address(const std::string& path) {
    return "/data/hash/" + (path == "list" ? "ja/" + Util::ConvertMd5Path("web_download_list_android")
                                           : ContentFolder::Name(path));
  }
  // Tests rely on a fault without "times" striking once and on "times" 0 striking at every
  // attempt.
  void Fail(const std::string& path, boost::json::object fault) {
    fault["path"] = Address(path);
    _server.GetFaults().Add(fault);
  }
  void WaitFor(const std::string& what, const std::function<bool()>& holds) {
    WaitForServer(_app, what, holds);
  }
  // In the dialogs for failed downloads, 2 tries again and 1 gives up. The half second lies
  // between the dialog's appearance and the tap.
  void Press(int button) {
    const std::string dialog = "ErrorDialogCanvas/Window/Buttons/Button" + std::to_string(button);
    WaitFor("the dialog", [&] { return _app.IsShown(dialog); });
    _app.Wait(0.5f);
    _app.Tap(dialog);
  }

  // Waits for the lists, then returns with the files still on their way, so that a test can step
  // in while they load. The error flag of an earlier run is cleared first.
  TaskHandle StartBulk() {
    _bulk.SetErrorFlg(false);
    const TaskHandle lists = CoroutineHandler::StartStaticCoroutine(_bulk.LoadDownloadList());
    WaitFor("the lists", [&] { return !lists.IsRunning(); });
    return CoroutineHandler::StartStaticCoroutine(_bulk.StartDownloadData());
  }
  void RunBulk() {
    const TaskHandle run = StartBulk();
    WaitFor("the files", [&] { return !run.IsRunning(); });
    // Records the state of the whole run once the files have ended. Without an error this makes
    // the local version equal to the server's.
    _bulk.WriteLocalListFromWebList();
  }
  // The app is started anew, after it was ended by force.
  void Restart() {
    // Puts the bulk download back to its beginning and connects the single one anew. The counts
    // are cleared last, so that the requests made by connecting don't show up in the next call of
    // Asked.
    _bulk.Reset();
    _bulk.Setup_AfterLogin();
    Connect();
    _server.GetFaults().Forget();
  }
  void Connect() {
    _single.StartupFirstConection();
    WaitFor("the list", [&] { return _single.IsCmp_StartupConection(); });
  }

  // Members are made in this order and destroyed in reverse: the content folder lies in the
  // device's folder, and the server serves the content folder. Port 0 lets the system choose a
  // free port.
  FreshDevice _device;
  ContentFolder _content{_device.folder / "content"};
  server::Server _server{{.port = 0, .content = _content.Path()}};
  TestDriver _app;
  DownloadManager& _bulk = DownloadManager::Instance();
  DLFileMgr& _single = DLFileMgr::Instance();
};

TEST_F(DownloadTest, ReadsTheListWholeOrNotAtAll) {
  // Windows line ends and surplus columns are accepted. A blank last line, an empty text, a
  // missing column or a size that isn't a plain number makes the whole list fail. In the last case
  // just one row of six, "a/b", has a path that is taken; the other five are left out without
  // failing the list.
  const struct {
    const char* text;
    int rows;  // -1: it throws
  } CASES[] = {{"common/abc,h,5,1,7", 1},
               {"a,h,5,1,7\r\nb,h,5,0,7\r", 2},
               {"a,h,5,1,7,more", 1},
               {"a,h,5,1,7\n", -1},
               {"", -1},
               {"a,h,5,1", -1},
               {"a,h,five,1,7", -1},
               {"a,h,5,1,-7", -1},
               {"../a,h,5,1,7\na/./b,h,5,1,7\n/a,h,5,1,7\na\\b,h,5,1,7\n,h,5,1,7\na/b,h,5,1,7", 1}};
  _app.ExpectError("outside the install folder");
  for (const auto& [text, rows] : CASES) {
    // Stays -1 when the reader throws, which is how the table marks such a text.
    int read = -1;
    try {
      read = static_cast<int>(DLFileListModel::ReadCSVFileList(text).size());
    } catch (const std::invalid_argument&) {
    }
    EXPECT_EQ(read, rows) << text;
  }
  // The letters count as bytes, the lowest first: 97 + 98 * 256 + 99 * 65536 = 6513249. In the
  // next text two equal groups of four cancel each other out to 0.
  EXPECT_EQ(DLFileInfoList::CalcHash("abc"), 6513249);
  EXPECT_EQ(DLFileInfoList::CalcHash("abcdabcd"), 0);
  EXPECT_EQ(DLFileInfoList::CalcHash("common/7e6094b97e88273fd7c7d9cab4f3e3f3/"
                                     "268d4284dee83f32fdc55a6955a83708/f775dfe56426336d56cad8a92c2b552e/"
                                     "0d67237aec1cca318d54d4aeafb0f7ba/6148a9afb43869b5a993fec9751be5a5"),
            1314990638);
}

TEST_F(DownloadTest, InstallsWhatIsMissingOrHasChanged) {
  const Names all = {"list", "a", "sub/b", "later"};
  _content.Put("a", "first");
  _content.Put("sub/b", "second");
  // The last argument keeps the file out of the normal bulk download; only the FULL mode below
  // fetches it.
  _content.Put("later", "third", false);
  _content.Publish("1");
  RunBulk();
  EXPECT_EQ(Asked(all), Names({"list", "a", "sub/b"}));
  EXPECT_EQ(File("a") + File("sub/b") + File("later"), "firstsecond-");
  // "first" and "second" have 5 + 6 bytes.
  EXPECT_EQ(_bulk.GetTotalDownloadedSize(), 11);
  EXPECT_TRUE(_bulk.EqualVer());

  // The version is unchanged, yet a file is gone. The list is read again and that one file
  // fetched.
  std::filesystem::remove(VekPath::GetInstallDataPath("a"));
  Restart();
  RunBulk();
  EXPECT_EQ(Asked(all), Names({"list", "a"}));

  _content.Put("sub/b", "new");
  _content.Publish("2");
  Restart();
  RunBulk();
  EXPECT_EQ(Asked(all), Names({"list", "sub/b"}));
  EXPECT_EQ(File("sub/b"), "new");

  VekApp::Instance().GetAppSettingData().data_download_mode = AppSettingData::DATA_DOWNLOAD_MODE::FULL;
  Restart();
  RunBulk();
  EXPECT_EQ(Asked(all), Names({"list", "later"}));
  Restart();
  RunBulk();
  // With nothing changed and nothing missing, not even the list is requested.
  EXPECT_EQ(Asked(all), Names());
  EXPECT_FALSE(_bulk.IsUpdateFile());

  // Each kind of download knows what the other has installed.
  Connect();
  for (const char* path : {"a", "later"}) EXPECT_FALSE(_single.IsDownloadRequest(ContentFolder::Name(path)));

  // Clearing removes the files and their rows, so the single download wants them again, but the
  // install folder itself stays.
  _bulk.DownloadDataClear();
  EXPECT_EQ(File("a"), "-");
  EXPECT_TRUE(_single.IsDownloadRequest(ContentFolder::Name("a")));
  EXPECT_TRUE(std::filesystem::exists(VekPath::GetInstallDataPath_SimpleNoHash("")));
}

TEST_F(DownloadTest, FetchesNothingTwiceHoweverTheAppEnded) {
  for (const char* path : {"mdata/a", "b", "c"}) _content.Put(path, path);
  _content.Publish("1");
  // "c" breaks off at each attempt, so the run can't end, while the two others arrive.
  Fail("c", {{"cut", -1}, {"times", 0}});
  StartBulk();
  Press(2);  // the app is ended while it asks for the second time
  WaitFor("the question", [&] { return _app.IsShown("ErrorDialogCanvas"); });
  // From here on the server answers properly, so the next run can finish what the first one left.
  _server.GetFaults().Clear();
  Restart();
  RunBulk();
  // The first run never wrote its whole list, and still the two files that had arrived are known
  // and not fetched again.
  EXPECT_EQ(Asked({"mdata/a", "b", "c"}), Names({"c"}));

  // The list of what is installed is lost or damaged.
  const std::string list = VekPath::GetInstallDataPath_Simple("local_download_list.json");
  // Three ways to lose the record. The files themselves are still there, so one run asks for the
  // list alone and restores the record, and the run after it asks for nothing.
  for (const char* text : {R"({"element_list":[null]})", "{", ""}) {
    platform::Storage::WriteFile(list, text);
    Restart();
    RunBulk();
    EXPECT_EQ(Asked({"list", "mdata/a", "b", "c"}), Names({"list"}));
    Restart();
    RunBulk();
    EXPECT_EQ(Asked({"list", "mdata/a", "b", "c"}), Names());
  }

  // Removes only what lies under mdata.
  _bulk.DownloadTableDataClear();
  Restart();
  RunBulk();
  EXPECT_EQ(Asked({"mdata/a", "b", "c"}), Names({"mdata/a"}));
}

TEST_F(DownloadTest, StartsWithTheLargestFileAndTheSmallestOnes) {
  Names all;
  // Thirty files of 10 to 39 bytes, each named after its size, so the order of the requests can be
  // read from the names.
  for (int size = 10; size < 40; ++size) {
    all.push_back(std::to_string(size));
    _content.Put(all.back(), std::string(size, 'x'));
  }
  _content.Publish("1");
  // Holds back the first five files for a second, so that they can be counted before the next ones
  // start.
  _server.GetFaults().Add({{"path", "/data/hash/common"}, {"delay_ms", 1000}, {"times", 5}});
  const TaskHandle run = StartBulk();
  WaitFor("five requests", [&] { return _server.GetFaults().Counts().size() == 7; });  // and two lists
  EXPECT_EQ(VekApp::Instance().GetCurlConnection().GetLeft(), 10);
  // The four smallest and the largest are under way together. Asked returns them in the order of
  // the sizes.
  EXPECT_EQ(Asked(all), Names({"10", "11", "12", "13", "39"}));
  WaitFor("the files", [&] { return !run.IsRunning(); });
  // The other 25 of 30, as the first five were forgotten with the call before.
  EXPECT_EQ(Asked(all).size(), 25);
}

TEST_F(DownloadTest, AsksOnceForAllThatFailedAndGoesOnLater) {
  for (const char* path : {"a", "b", "c", "d"}) _content.Put(path, path);
  _content.Publish("1");
  // Four kinds of trouble: "a" fails once, "b" twice, "c" is merely slow, and "d" arrives with
  // content that isn't the file's. Only "c" needs no second attempt.
  Fail("a", {{"status", 404}});
  Fail("b", {{"status", 500}, {"times", 2}});
  Fail("c", {{"delay_ms", 500}});
  Fail("d", {{"text", "<html>Log in to the network"}});
  TaskHandle run = StartBulk();
  WaitFor("the question", [&] { return _app.IsShown("ErrorDialogCanvas"); });
  // The question waits until the slow file has arrived as well, so that it can stand for all that
  // failed.
  EXPECT_EQ(File("a") + File("b") + File("c"), "--c");
  Press(2);
  WaitFor("a and d", [&] { return File("a") + File("d") == "ad"; });
  // "b" has now failed for the second time and the user gives up. The run ends with the error flag
  // set.
  Press(1);
  WaitFor("the end", [&] { return !run.IsRunning(); });
  EXPECT_TRUE(_bulk.GetErrorFlg());
  _bulk.WriteLocalListFromWebList();  // does nothing now

  Restart();
  Asked({});
  RunBulk();
  // The three files that arrived before giving up were recorded, so just "b" is left.
  EXPECT_EQ(Asked({"a", "b", "c", "d"}), Names({"b"}));
  EXPECT_TRUE(_bulk.EqualVer());
}

TEST_F(DownloadTest, GoesOnWithWhatIsNewOnTheServer) {
  for (const char* path : {"a", "b"}) _content.Put(path, path);
  _content.Publish("1");
  Fail("b", {{"status", 404}});
  const TaskHandle run = StartBulk();
  WaitFor("the question", [&] { return _app.IsShown("ErrorDialogCanvas"); });
  // The server gets a new version while the question is open. Trying again must read the new
  // lists, or the run would go on asking for content that has been replaced.
  _content.Put("b", "new");
  _content.Put("c", "third");
  _content.Publish("2");
  Asked({});
  Press(2);
  WaitFor("the files", [&] { return !run.IsRunning(); });
  _bulk.WriteLocalListFromWebList();
  EXPECT_EQ(Asked({"a", "b", "c"}), Names({"b", "c"}));
  // "a" was kept, "b" came in its new form, and "c" wasn't known when the run began.
  EXPECT_EQ(File("a") + File("b") + File("c"), "anewthird");
  EXPECT_TRUE(_bulk.EqualVer());

  // The same for a single file.
  _content.Put("later", "fourth", false);
  _content.Publish("3");
  Connect();
  // Changed after connecting, so the rows in memory describe the content before. Both texts have
  // six bytes; only the hash tells them apart.
  _content.Put("later", "newest", false);
  _content.Publish("4");
  const auto later = _single.AddReqDLFile(ContentFolder::Name("later"));
  Press(2);
  WaitFor("the file", [&] { return later->GetStatus() == DLFileMgr::DATA::STATUS::CMP; });
  EXPECT_EQ(File("later"), "newest");
}

TEST_F(DownloadTest, SaysThatTheDeviceIsFull) {
  _content.Put("a", "first");
  _content.Publish("1");
  Connect();
  // Waits for the dialog and tells whether it shows the message about storage and not the one
  // about the connection.
  const auto full = [&] {
    WaitFor("the dialog", [&] { return _app.IsShown("ErrorDialogCanvas/Window"); });
    return _app.TextOf("ErrorDialogCanvas/Window/Text") == "ストレージの空き容量が不足しています。";
  };
  {
    const FullDisk disk;
    StartBulk();
    EXPECT_TRUE(full());
  }
  // There is room again at this point, so trying again has to succeed without a restart.
  Press(2);
  WaitFor("the file", [&] { return File("a") == "first"; });
  _content.Put("later", "second", false);
  _content.Publish("2");
  Connect();
  // Full until the end of the test, now for a single file.
  const FullDisk disk;
  ASSERT_TRUE(_single.AddReqDLFile(ContentFolder::Name("later")));
  EXPECT_TRUE(full());
}

TEST_F(DownloadTest, TellsThePageOfUnusableLists) {
  _content.Put("a", "a");
  // First a version file that can't be parsed, then a good version with a list whose row has too
  // few columns. Each logs its own pair of errors.
  const struct {
    const char* version;
    const char* list;
    Names errors;
  } CASES[] = {{"{", "", {"WebVerDataFile Exception Error", "WebVerData解析エラー"}},
               {"{\"data_ver\":\"2\"}", "a,b", {"WebDownloadFile Exception Error", "Webリスト解析エラー"}}};
  for (const auto& [version, list, errors] : CASES) {
    _content.Publish("1");
    Restart();
    _server.GetFaults().Add(
        {{"path", "/data/hash/ja/" + Util::ConvertMd5Path("ver_data_android.json")}, {"text", version}});
    Fail("list", {{"text", list}});
    for (const std::string& error : errors) _app.ExpectError(error);
    StartBulk();
    // The run returns to the page with the flag set and reports no update, so the page must look
    // at the flag and not take this for "nothing new".
    EXPECT_TRUE(_bulk.GetErrorFlg());
    EXPECT_FALSE(_bulk.IsUpdateFile());
  }
}

TEST_F(DownloadTest, AHalfListIsFoundOut) {
  for (const char* path : {"a", "b", "c", "d"}) _content.Put(path, path);
  _content.Publish("1");
  const auto files = [] { return File("a") + File("b") + File("c") + File("d"); };
  // Half of a list can still consist of proper rows, so reading it doesn't fail. The first run
  // accepts it and misses some files although the versions are equal.
  Fail("list", {{"broken", "half"}});
  RunBulk();  // with no other to compare it with
  EXPECT_TRUE(_bulk.EqualVer());
  EXPECT_NE(files(), "abcd");

  Restart();
  // Added after Restart has connected, so the list has come whole once by now. Against that the
  // half one is recognised, and the run stops with an error.
  Fail("list", {{"broken", "half"}});
  _app.ExpectError("WebDownloadFile Exception Error");
  _app.ExpectError("Webリスト解析エラー");
  StartBulk();
  EXPECT_TRUE(_bulk.GetErrorFlg());
  EXPECT_FALSE(_bulk.IsUpdateFile());
  // The fault is used up; the whole list arrives and the missing files follow.
  RunBulk();
  EXPECT_EQ(files(), "abcd");
}

TEST_F(DownloadTest, FetchesADamagedBundleAnew) {
  // The bundle below is enciphered with the same key and with the file's name, so both must match
  // what the manager uses to read it.
  ABMgr::AssetBundlePassword = "key";
  const std::string path = VekPath::GetInstallDataPath("lamp");
  const std::string asset = VekPath::GetABResourcesPath("lamp.txt");
  const std::string bytes =
      builder::Encipher(builder::PackBundle({{asset, "lamp"}}), "key", VekPath::GetFileName(path));
  _content.Put("lamp", bytes, false);
  _content.Publish("1");
  Connect();
  // Holds the bundle only while its text is read. The claim ends with the call, so the next one
  // reads the file from the device again.
  const auto open = [&] {
    const ABMgr::Claim bundle(path);
    WaitFor("the bundle", [&] { return bundle->IsLoadEnd(); });
    const auto text = bundle->LoadAsset<TextFile>("lamp.txt");
    return text ? text->text : "-";
  };
  EXPECT_EQ(open(), "lamp");
  using Mode = AppSettingData::DATA_DOWNLOAD_MODE;
  // The file isn't part of the normal bulk download, and both modes must repair it.
  for (const Mode mode : {Mode::SPLIT, Mode::FULL}) {
    VekApp::Instance().GetAppSettingData().data_download_mode = mode;
    std::string flipped = bytes;
    // Flips one bit and leaves the size as it was, so comparing sizes can't find the damage.
    // Reading fails, the file is fetched again and must equal the bytes that were put there.
    flipped[30 + asset.size()] ^= 1;  // in the text, behind its name
    platform::Storage::WriteFile(path, flipped);
    _app.ExpectError("can't be read");
    EXPECT_EQ(open(), "lamp");
    EXPECT_EQ(platform::Storage::ReadFile(path), bytes);
  }
}

TEST_F(DownloadTest, NobodyHasToWaitForASilentServer) {
  _content.Put("a", "first");
  _content.Publish("1");
  // With no patience the question appears at once, though the reply is merely late by two seconds.
  // The request goes on behind the dialog, which closes by itself when the reply comes.
  VekHttp::_patience = std::chrono::seconds(0);
  Fail("list", {{"delay_ms", 2000}});
  _single.StartupFirstConection();
  WaitFor("the question", [&] { return _app.IsShown("ErrorDialogCanvas/Window/Buttons/Button2"); });
  WaitFor("the list", [&] { return _single.IsCmp_StartupConection(); });
  EXPECT_FALSE(_app.IsShown("ErrorDialogCanvas/Window")) << "the reply has come";
}

TEST_F(DownloadTest, FetchesSingleFilesWhenTheyAreNeeded) {
  const std::string a = ContentFolder::Name("a");
  const std::string b = ContentFolder::Name("b");
  // An end may also be a failure; callers check the status afterwards.
  const auto end_all = [&](const auto&... downloads) {
    WaitFor("the download", [&] { return (downloads->IsEnd() && ...); });
  };
  const std::string megabyte(1 << 20, 'a');
  _content.Put("a", megabyte);
  _content.Put("b", "second");
  _content.Publish("1");
  // Two failures in a row, first an error status and then a page of another kind in place of the
  // list. So the dialog has to be answered twice.
  Fail("list", {{"status", 500}});
  Fail("list", {{"text", "<html>Log in to the network"}});
  _app.ExpectError("The download list can't be read");
  _single.StartupFirstConection();
  Press(2);
  Press(2);
  WaitFor("the list", [&] { return _single.IsCmp_StartupConection(); });

  _app.ExpectError("NotFound ProjectZR Download Data common/x");
  // A name that isn't in the server's list gives null and logs the error.
  EXPECT_FALSE(_single.AddReqDLFile("common/x"));
  EXPECT_TRUE(_single.ExistFile_Srv(a));

  // The connection breaks twice, as often as a transfer is tried, and bits are flipped on the way.
  Fail("a", {{"cut", 2}, {"times", 2}});
  // The altered text has the same six bytes in length, so only the hash shows that it is wrong.
  Fail("b", {{"text", "secund"}, {"times", 2}});
  const auto first = _single.AddReqDLFile(a);
  const auto second = _single.AddReqDLFile(b);
  ASSERT_TRUE(first && second);
  // Asking again for a file that is on its way returns the same request and starts no second one.
  EXPECT_EQ(_single.AddReqDLFile(a), first);
  end_all(first, second);
  EXPECT_TRUE(first->IsError());
  EXPECT_TRUE(second->IsError());
  _app.Wait(1.2f);  // the bar has left
  // One answer covers both files that failed.
  Press(2);
  WaitFor("the second attempt", [&] {
    return first->GetStatus() == DLFileMgr::DATA::STATUS::CMP &&
           second->GetStatus() == DLFileMgr::DATA::STATUS::CMP;
  });
  EXPECT_TRUE(File("a") == megabyte);
  EXPECT_EQ(File("b"), "second");
  EXPECT_FALSE(std::filesystem::exists(DLFileInfoList::FilePath())) << "written whole for each file";
  _app.Step(2);
  // 1048576 + 6 bytes, which rounds to 1.00MB.
  EXPECT_EQ(_app.TextOf("DownloadDialog/Card/Size"), "1.00MB / 1.00MB");
  _app.Wait(1.2f);
  EXPECT_FALSE(_app.IsShown("DownloadDialog"));
  // Null means here that there is nothing to do, since the file is installed.
  EXPECT_FALSE(_single.AddReqDLFile(a));

  // What has the wrong size on the device is fetched anew.
  platform::Storage::WriteFile(VekPath::GetInstallDataPath("b"), "sec");
  Connect();
  EXPECT_FALSE(_single.AddReqDLFile(a));
  // Three bytes in place of six are noticed by the size. The forced request next to it fetches "a"
  // although it is installed and correct.
  const auto again = _single.AddReqDLFile(b);
  const auto anyway = _single.AddReqDLFile_force(a);
  ASSERT_TRUE(again && anyway);
  end_all(again, anyway);
  EXPECT_EQ(File("b"), "second");
}

// The page that comes has a sign of its own.
TEST_F(DownloadTest, ItsBarLiesOverACoveredScreenOnlyAfterAWhile) {
  DownloadDialog_Lite& bar = DownloadDialog_Lite::Create();
  // Keeps the number of this fade, since uncovering the screen further down needs it.
  const int fade = VekApp::Instance().FadeOut(nullptr);
  _app.Wait(0.5f);
  bar.StartDlg();
  // While the screen is covered the bar holds back: not yet there after two seconds, there after
  // four.
  _app.Wait(2);
  EXPECT_FALSE(DownloadDialog_Lite::IsShown());
  _app.Wait(2);
  EXPECT_TRUE(DownloadDialog_Lite::IsShown());
  bar.EndDlg(true);
  _app.Wait(1.2f);
  // A new start waits anew. It is the uncovering, not the passing of time, that lets the bar
  // appear within half a second.
  bar.StartDlg();
  _app.Step();
  EXPECT_FALSE(DownloadDialog_Lite::IsShown());
  VekApp::Instance().FadeIn(fade, nullptr);
  _app.Wait(0.5f);
  EXPECT_TRUE(DownloadDialog_Lite::IsShown());
}

TEST_F(DownloadTest, AFailedFileLeadsToTheTitleWithoutAskingTwice) {
  _content.Put("a", "first");
  _content.Publish("1");
  Connect();
  // Fails at every attempt, so a further request after giving up would bring the question back. A
  // second after the title has come there must be none.
  Fail("a", {{"status", 404}, {"times", 0}});
  ASSERT_TRUE(_single.AddReqDLFile(ContentFolder::Name("a")));
  Press(1);
  WaitFor("the title", [] { return VekApp::GetActiveScene() == "Title"; });
  _app.Wait(1);
  EXPECT_FALSE(_app.IsShown("ErrorDialogCanvas"));
}

TEST_F(DownloadTest, SomethingNewIsFoundWithoutTheDownloadPage) {
  _content.Put("a", "first");
  _content.Publish("1");
  RunBulk();
  std::string found;
  // The actions write to a local string, so each check has to be awaited before the next one
  // starts or the test ends.
  const auto check = [&] {
    found.clear();
    CoroutineHandler::StartStaticCoroutine(
        _bulk.CheckUpdateAndAction([&found] { found = "new"; }, [&found] { found = "same"; }));
  };
  check();
  WaitFor("an answer", [&] { return !found.empty(); });
  EXPECT_EQ(found, "same");

  _content.Put("b", "second");
  _content.Publish("2");
  _server.GetFaults().Add({{"path", "/data/hash/ja/" + Util::ConvertMd5Path("ver_data_android.json")},
                           {"text", "{"},
                           {"times", 2}});
  _app.ExpectError("WebVerDataFile Exception Error");
  _app.ExpectError("WebVerData解析エラー");
  check();
  Press(2);
  WaitFor("an answer", [&] { return !found.empty(); });
  EXPECT_EQ(found, "new");
  EXPECT_EQ(_bulk.GetUpdateFileCount(), 1);
  // One new file, "second", with 6 bytes.
  EXPECT_EQ(_bulk.GetUpdateSize(), 6);
  // Sizes come from what is installed: 5 bytes for "a", and -1 for "b", which is known to the
  // server alone.
  EXPECT_EQ(_bulk.GetFileSize(ContentFolder::Name("a")), 5);
  EXPECT_EQ(_bulk.GetFileSize(ContentFolder::Name("b")), -1);

  // Developers may fetch it at once.
  Fail("b", {{"status", 404}});
  const TaskHandle run = CoroutineHandler::StartStaticCoroutine(_bulk.DebugDataDownload());
  Press(1);  // ends the download
  // The developers' download asks a question of its own after the first was declined. Accepting it
  // starts over, and the fault has been used up by then.
  WaitFor("the question", [&] {
    return _app.IsShown("ErrorDialogCanvas/Window") &&
           _app.TextOf("ErrorDialogCanvas/Window").find("DebugDataDownload") != std::string::npos;
  });
  Press(2);
  WaitFor("the end", [&] { return !run.IsRunning(); });
  EXPECT_EQ(File("b"), "second");

  _content.Put("c", "third");
  _content.Publish("3");
  // A new version is offered by dialog, and its first button leads to the title.
  CoroutineHandler::StartStaticCoroutine(_bulk.CheckUpdateAndTitleDialog());
  Press(1);
  WaitFor("the title", [] { return VekApp::GetActiveScene() == "Title"; });
}

TEST_F(DownloadTest, KnowsTheRowsOfSingleFiles) {
  _content.Put("a", "first");
  _content.Publish("1");
  Connect();
  const std::string path = ContentFolder::Name("a");
  std::string upper = path;
  for (char& letter : upper) letter = static_cast<char>(std::toupper(letter));
  // The plain lookup distinguishes upper and lower case. The loose one finds the same row, as
  // comparing the pointers shows.
  EXPECT_EQ(_single.GetFileInfo_Svr(upper), nullptr);
  ASSERT_NE(_single.GetFileInfo_Svr(path), nullptr);
  EXPECT_EQ(_single.GetFileInfo_Svr_LowerUpperLoose(upper), _single.GetFileInfo_Svr(path));
  EXPECT_EQ(_single.GetFileInfo_Local(path), nullptr);

  ASSERT_TRUE(_single.AddReqDLFile(path));
  EXPECT_FALSE(_single.IsEndAll());
  // Counts what is still requested: 5 bytes for "first", and 0 once all has ended.
  EXPECT_EQ(_single.GetTotalRequestFileSize(), 5);
  WaitFor("the download", [&] { return _single.IsEndAll(); });
  EXPECT_EQ(_single.GetTotalRequestFileSize(), 0);
  // The local row exists only after the file has been installed.
  ASSERT_NE(_single.GetFileInfo_Local(path), nullptr);

  DLFileInfoList list;
  list.ApplyDLFileInfo(path, "old", 1);
  // A second entry for the same path replaces the first, and the size 2 survives saving and
  // reading.
  list.ApplyDLFileInfo(path, "new", 2);
  EXPECT_EQ(list.GetDLFileInfo(path)->hash, "new");
  ASSERT_TRUE(list.Save((_device.folder / "copy.json").string()));
  const std::string copy = platform::Storage::ReadFile(_device.folder / "copy.json").value_or("");
  EXPECT_EQ(FromJson<DLFileInfoList>(copy).GetDLFileInfo(path)->size, 2);
}

TEST_F(DownloadTest, ReadsALocalFolderInPlaceOfTheServer) {
  _content.Put("a", "first");
  _content.Publish("1");
  // Replaces the settings as a whole, including the server address from the constructor, so both
  // kinds of download have to find lists and files in the folder.
  BootSetting::Data() =
      FromJson<BootSettingData>(R"({"_use_local_data_path":")" + _content.Path().string() + "\"}");
  RunBulk();
  EXPECT_EQ(File("a"), "first");
  Connect();
  EXPECT_TRUE(_single.ExistFile_Srv(ContentFolder::Name("a")));
}

}  // namespace
}  // namespace tovrik
