/*
 * Follows a photo from its size and hidden data, through the logo window and the text page, to
 * Instagram, Twitter or Facebook. The first tests call the picture, signature and text functions
 * directly; those on the Sharing fixture drive the running app against a server that also plays
 * the part of Twitter. Such a test usually calls OpenDialog, taps a network, then TakeLogo and
 * PostAndWait, and looks at what arrived on the server, in the outbox folder or on the clipboard.
 * Answer plays the user in the browser when an account is linked.
 */
#include "engine/graphics/Photo.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "platform/ActivityBridge.h"
#include "platform/Desktop.h"
#include "platform/FacebookKit.h"
#include "platform/Permissions.h"
#include "src/app/UserLogin.h"
#include "src/core/CoroutineHandler.h"
#include "src/net/AnalysisLogData.h"
#include "src/net/UserData.h"
#include "src/sharing/LogoAndCopyrightWindowView.h"
#include "src/sharing/SNSPostDialogView.h"
#include "src/sharing/SNSUtil.h"
#include "src/sharing/SharePicture.h"
#include "tests/Client.h"
#include "tests/app/BrowserPage.h"
#include "tests/app/Journey.h"

namespace tovrik {
namespace {

using SNSUtil::Picture;
using SNSUtil::TwitterLib;

// Blue above, white below, with a grid: what was cut, scaled or turned shows.
std::shared_ptr<Texture> Photo(int width, int height) {
  const auto photo = std::make_shared<Texture>(width, height);
  const auto pixels = photo->EditPixels();
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      Pixel& pixel = pixels[static_cast<size_t>(y * width + x)];
      // Rows count from the bottom, so this is the upper half; the lower keeps the colour of a new
      // Texture. The grid comes after it and so crosses both halves.
      if (y > height / 2) pixel = {90, 150, 220, 255};
      if (x % 64 == 0 || y % 64 == 0) pixel = {200, 60, 60, 255};
    }
  return photo;
}

// ---- Pictures ---------------------------------------------------------------------------------

TEST(SharePicture, HasTheSizeThatTheNetworkTakes) {
  struct Case {
    Vec2 size, on_twitter, elsewhere;
  };
  // On Twitter both sides are held to 900: 901 x 900 gives 900 x 899. Elsewhere the width is held
  // to 1080 and the shape is limited too. 300 x 1200 is too tall and becomes 4:5, 300 x 375. 2000
  // x 800 is too wide: 1.9 times its height is 1520, and 1520 x 800 shrunk to 1080 gives 568. 1910
  // x 1000 still passes as it is and is only shrunk, to 565. Fractions are dropped.
  const Case cases[] = {{{900, 900}, {900, 900}, {900, 900}},     {{901, 900}, {900, 899}, {901, 900}},
                        {{1080, 1350}, {720, 900}, {1080, 1350}}, {{1920, 1080}, {900, 506}, {1080, 607}},
                        {{2000, 800}, {900, 360}, {1080, 568}},   {{300, 1200}, {300, 533}, {300, 375}},
                        {{1000, 1300}, {692, 900}, {1000, 1250}}, {{1910, 1000}, {900, 471}, {1080, 565}},
                        {{1000, 90}, {900, 81}, {171, 90}}};
  const auto size = [](const std::shared_ptr<Texture>& picture) {
    return Vec2(picture->Width(), picture->Height());
  };
  for (const Case& each : cases) {
    const Texture photo(static_cast<int>(each.size.x), static_cast<int>(each.size.y));
    EXPECT_EQ(size(Picture::ResizeTexture(photo, true)), each.on_twitter)
        << each.size.x << " x " << each.size.y;
    EXPECT_EQ(size(Picture::ResizeTexture(photo, false)), each.elsewhere)
        << each.size.x << " x " << each.size.y;
  }
}

TEST(SharePicture, CarriesItsDataInTheFirstPixels) {
  const std::string block = Picture::CreateDataBlock("Tovrik");
  // The length is given because the zero byte in the middle would otherwise end the string.
  EXPECT_EQ(block, std::string("Tovrik\x00\x0c\x21\x63\x95\xe0", 12));
  const Texture photo(9, 2, {1, 2, 3, 255});
  // Sent through PNG and back, as the bytes must survive the encoding unchanged.
  const auto sent = Texture::Decode(Picture::EembedData(photo, block + "!")->EncodePng());
  EXPECT_EQ(sent->At(0, 0), (Pixel{'T', 'o', 'v', 255}));
  // Each pixel takes three bytes as red, green and blue, with alpha left at 255, so the 12 bytes
  // of the block fill pixels 0 to 3 and this one holds bytes 9 to 11.
  EXPECT_EQ(sent->At(3, 0), (Pixel{0x63, 0x95, 0xe0, 255}));
  // The "!" is byte 12; line breaks fill up a pixel that the data doesn't.
  EXPECT_EQ(sent->At(4, 0), (Pixel{'!', '\n', '\n', 255}));
  // What is left of the row is changed as well, while the next row stays as it was.
  EXPECT_NE(sent->At(8, 0), photo.At(8, 0)) << "noise";
  EXPECT_EQ(sent->At(0, 1), photo.At(0, 1));
}

TEST(SharePicture, IsSavedWithTheAppsBand) {
  const std::string path = "build/pictures/Sharing.band.png";
  ASSERT_TRUE(Picture::SavePicture(path, *Photo(1080, 1350), "Tovrik", true));
  const auto saved = Texture::FromFile(path);
  // 1350 rows come down to 900, so the last argument of SavePicture picks the limits of Twitter.
  EXPECT_EQ(saved->Height(), 900);
  EXPECT_EQ(saved->At(0, 0), (Pixel{'T', 'o', 'v', 255}));
  // The band covers this pixel near the lower left corner, yet the corner itself carries the data.
  EXPECT_EQ(saved->At(5, 5), Resources::Load<Texture>("Images/photoLogo")->At(5, 5));
}

// The example that the signature's makers give.
TEST(OAuth, SignsAsOthersDo) {
  const OAuth::Parameters parameters{{"file", "vacation.jpg"},
                                     {"size", "original"},
                                     {"oauth_consumer_key", "dpf43f3p2l4k3l03"},
                                     {"oauth_token", "nnpp935s01sl7vtp"},
                                     {"oauth_signature_method", "HMAC-SHA1"},
                                     {"oauth_timestamp", "137131202"},
                                     {"oauth_nonce", "chapoH"}};
  // The four strings are key, secret, token and token secret, in the order that Authorize takes
  // too. Key and token are empty here as the parameters already name them; only the two secrets go
  // into the signing key.
  EXPECT_EQ(OAuth::Sign("GET", "http://photos.example.net/photos", parameters,
                        {"", "kd94hf93k423kf44", "", "pfkkdhi9sl3r4s00"}),
            "MdpQcU8iPSUjWoN/UDMsK2sui9I=");
  // Characters that mean something in a form, a line break, text beyond ASCII and an empty value
  // must all come back unchanged.
  const OAuth::Parameters odd{{"a", "1 + 1 = 2 & 50 %"}, {"b", "トヴリク\n"}, {"c", ""}};
  EXPECT_EQ(OAuth::ReadForm(OAuth::WriteForm(odd)), odd);
}

// ---- Logo and share dialog --------------------------------------------------------------------

class Sharing : public Journey {
 protected:
  static constexpr const char* COPYRIGHT =
      "『月夜の社』 Tovrikサンプルワールド（CC0）\n『鋼の誓い』 Tovrikサンプルワールド（CC0）\n";

  Sharing() {
    app.LoadScene("RecordingA");
    LogIn();
  }
  // These three are static, so what one test sets would otherwise act on the next.
  ~Sharing() override {
    platform::Desktop::SetOpener(nullptr);
    platform::Permissions::SetNextAnswer(std::nullopt);
    platform::FacebookKit::SetInstance(nullptr);
  }
  // Starts the login as a coroutine and steps the app until it ends. Tests call it again after
  // Logout().
  void LogIn() {
    const TaskHandle login = CoroutineHandler::StartStaticCoroutine(ConnectAndLogIn());
    WaitFor("the login", [&] { return !login.IsRunning(); });
  }
  // The first connection has to be through before the login starts.
  static Task ConnectAndLogIn() {
    co_await VekApp::Instance().StartApplicationFirstConnection_Enumerator();
    co_await UserLogin::Instance().Login();
  }

  void OpenDialog() {
    SNSPostDialogView::SNSPostDialogViewClass::ShowDialogForPhoto(Photo(1080, 1350), {"#one", "#two"},
                                                                  COPYRIGHT, [this] { ++closed; });
    // Switched on by hand so that tests can tap them whatever the dialog shows by itself.
    for (const char* button : {"TwitterButton", "FacebookButton"}) app.Object(button).SetActive(true);
    app.Wait(0.4f);
  }
  // From the chosen network to the text.
  void TakeLogo() {
    WaitToSee("LogoAndCopyrightUI/Decide");
    app.Tap("LogoAndCopyrightUI/Decide");
    app.Step();
  }
  // Returns once the loading panel is gone, which happens after a refusal as well as a success, so
  // the caller must check which it was.
  void PostAndWait() {
    app.Tap("TextInput/TweetButton");
    WaitFor("the end", [&] { return !VekApp::Instance().IsDisplayingLightLoadingPanel(); });
    app.Wait(0.3f);
  }
  // The user's part in the browser.
  void Answer(const std::string& account, const std::function<void()>& open) {
    std::string page;
    // Set before open(), since the app asks for the browser only once and the page would be
    // missed. The app hands over a file here, and PageBehind finds the address that it leads to.
    platform::Desktop::SetOpener([&](const std::string& file) {
      page = PageBehind(file);
      return true;
    });
    open();
    WaitFor("the page", [&] { return !page.empty(); });
    Client network(server.Address());
    httplib::MultipartFormDataItems form{{"account", account, "", ""}};
    if (account.empty()) form.push_back({"refuse", "", "", ""});
    const auto reply = network.Post(page.substr(server.Address().size()), form);
    const std::string back = reply->get_header_value("Location");
    const size_t path = back.find('/', 7);
    // Needs a thread of its own, as Get() blocks until it is answered while WaitFor goes on
    // stepping the app on this one.
    std::thread browser([&] {
      Client client(back.substr(0, path));
      // Comes ahead of the real answer on purpose: if the app took the first call for the right
      // one, the link would fail.
      client.Get("/?oauth_token=forged&oauth_verifier=stolen");  // another page's try
      client.Get(back.substr(path));
    });
    // The dialog that goes away here is the one shown while the browser is open. After a yes, one
    // of the same name comes up and asks whether this is the right account.
    WaitFor("the way back", [&] { return !app.IsShown("SimpleDialogWithCanvas"); });
    browser.join();
    if (!account.empty()) {
      WaitToSee("SimpleDialogWithCanvas");
      EXPECT_NE(app.TextOf("SimpleDialogWithCanvas").find(account), std::string::npos);
      // Being let in by the network isn't enough; the link counts only after the OK below.
      EXPECT_FALSE(TwitterLib::IsAuthed());
      app.Tap("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/OK");
    }
    app.Wait(0.5f);
  }
  std::string Timeline() { return Client(server.Address()).Get("/twitter/")->body; }

  // How often the share dialog has reported its end.
  int closed = 0;
};

TEST(SharedText, CountsAsTheNetworkDoes) {
  // Text, its weighted length and whether it may be sent. An accent written as a sign of its own
  // joins its letter and counts 1; each kana counts 2, and so does a whole emoji, however many
  // code points it has. A link counts 23 whatever its length, so with " see" it makes 27. Empty
  // text, 281 characters and a forbidden character make a text invalid; the last still gets its
  // length of 3.
  const std::tuple<std::string, int, bool> cases[] = {
      {"", 0, false},
      {"abc é", 5, true},
      {"e\u0301", 1, true},
      {"トヴリク", 8, true},
      {"👨‍👩‍👧 ❤️", 5, true},
      {"https://a.example/a/very/long/path?with=values see", 27, true},
      {std::string(280, 'x'), 280, true},
      {std::string(281, 'x'), 281, false},
      {"a\uFEFF", 3, false},
  };
  for (const auto& [text, length, is_valid] : cases) {
    const TwitterLib::TextAnalyzer result = TwitterLib::AnalyzeText(text);
    EXPECT_EQ(result._weightedLength, length) << text;
    EXPECT_EQ(result._isValid, is_valid) << text;
  }
}

TEST_F(Sharing, StampsPhotosOfAnyShape) {
  const std::pair<int, int> sizes[] = {{1080, 1350}, {300, 533}, {1920, 1080}, {720, 900}};
  for (const auto& [width, height] : sizes)
    for (int logo = 0; logo < LogoAndCopyright::LOGO_COUNT; ++logo) {
      const auto photo = Photo(width, height);
      const auto stamped = LogoAndCopyright::AddLogoAndCopyright(
          photo, *Resources::Load<Texture>(LogoAndCopyright::GetLogoTexureName(logo)), COPYRIGHT);
      ASSERT_EQ(stamped->Width(), width);
      ASSERT_EQ(stamped->Height(), height);
      EXPECT_EQ(stamped->At(width / 2 + 1, height - 2), photo->At(width / 2 + 1, height - 2));
      platform::Storage::WriteFile(
          "build/pictures/Sharing.stamped-" + std::to_string(width) + "-" + std::to_string(logo + 1) + ".png",
          stamped->EncodePng());
    }
  const auto bare = LogoAndCopyright::AddLogoAndCopyright(
      Photo(720, 900), *Resources::Load<Texture>(LogoAndCopyright::GetLogoTexureName(0)), COPYRIGHT, true);
  // The last argument leaves out the plate behind the logo, so a pixel near the lower left corner
  // keeps the photo's colour.
  EXPECT_EQ(bare->At(30, 30), Photo(720, 900)->At(30, 30)) << "no plate";
  platform::Storage::WriteFile("build/pictures/Sharing.stamped-debug.png", bare->EncodePng());
}

TEST_F(Sharing, LogoWindowHandsOverWhatTheUserSees) {
  std::shared_ptr<Texture> taken;
  int forced = 0;
  const auto open = [&] {
    LogoAndCopyright::LogoAndCopyrightWindowView::LogoAndCopyrightWindowViewClass::Show(
        Photo(1080, 1350), COPYRIGHT, "端末に出力",
        [&](std::shared_ptr<Texture> photo) {
          taken = photo;
          return true;
        },
        [&] { ++forced; });
    app.Wait(0.4f);
  };
  // Looks the texture up anew at each call, since a tap on Change replaces it.
  const auto shown = [&] { return app.Get<Image>("LogoAndCopyrightUI/Photo").GetSprite()->texture; };
  open();
  app.TakePicture("Sharing.logo-window");
  // Kept as PNG bytes, so that the round of logos is compared by content and not by object.
  const std::string first = shown()->EncodePng();
  // Only the first pass sees the first picture; after LOGO_COUNT taps the round is complete and it
  // must be back.
  for (int i = 0; i < LogoAndCopyright::LOGO_COUNT; ++i) {
    EXPECT_EQ(shown()->EncodePng() == first, i == 0);
    app.Tap("LogoAndCopyrightUI/Change");
  }
  EXPECT_EQ(shown()->EncodePng(), first);
  app.Back();
  app.Wait(0.4f);
  EXPECT_FALSE(app.IsShown("LogoAndCopyrightWindow"));
  // Back reports the closing once and hands over no photo.
  EXPECT_EQ(forced, 1);
  EXPECT_EQ(taken, nullptr);

  open();
  const auto seen = shown();
  app.Tap("LogoAndCopyrightUI/Decide");
  app.Step();
  // Compares pointers: the photo handed over is the very texture on show, not one stamped again.
  EXPECT_EQ(taken, seen);
  // The count goes from 1 to 3, as deciding reports twice where Back reports once. Whoever opens
  // the window must bear more than one call.
  EXPECT_EQ(forced, 3);
}

TEST_F(Sharing, GivesPictureAndTextToInstagram) {
  OpenDialog();
  app.TakePicture("Sharing.networks");
  app.Tap("InstagramButton");
  app.Step();
  app.TakePicture("Sharing.logo");
  // Moves on from the first logo, so that the comparison with the outbox below would notice if the
  // choice got lost.
  app.Tap("LogoAndCopyrightUI/Change");
  const auto chosen = app.Get<Image>("LogoAndCopyrightUI/Photo").GetSprite()->texture;
  TakeLogo();
  app.TakePicture("Sharing.text");

  InputField& field = app.Get<InputField>("TextInput/InputField");
  EXPECT_EQ(field.GetText(), "#トヴリク");
  std::string text;
  // Each of these emoji counts 2 here, so 1100 of them fill the limit of 2200 exactly, and the "a"
  // goes one over it.
  for (int i = 0; i < 1100; ++i) text += "😀";
  field.SetText(text + "a");
  app.Step();
  app.TakePicture("Sharing.too-long");
  EXPECT_EQ(app.TextOf("InputLimit"), "2201\n/2200");
  EXPECT_FALSE(app.Get<Button>("TweetButton").IsInteractable());
  field.SetText(text);
  // Leads back to the logo window. Going forward again must keep both the logo and the text, which
  // the clipboard and the outbox prove below.
  app.Tap("TextInput/CancelButton");
  TakeLogo();
  PostAndWait();
  app.Wait(0.5f);
  app.TakePicture("Sharing.handed-over");
  EXPECT_EQ(Clipboard::Text(), text);
  EXPECT_EQ(AnalysisLogData::Instance().List().back().other_data,
            (boost::json::object{{"sns", "instagram"}}));
  const std::string outbox = platform::ProjectZRActivity::OutboxFolder();
  // The outbox gets the picture unchanged, with neither the data nor the band that SavePicture
  // adds.
  EXPECT_EQ(Texture::FromFile(outbox + "/instagram-1.png")->EncodePng(), chosen->EncodePng());

  EXPECT_TRUE(app.IsShown("TextInput")) << "it can be sent once more";
  EXPECT_EQ(closed, 0);
  std::string shown;
  // Catches what the OK button opens, which should be the folder with the picture.
  platform::Desktop::SetOpener([&](const std::string& path) {
    shown = path;
    return true;
  });
  app.Tap("SimpleDialog/Window/Buttons/OK");
  EXPECT_EQ(shown, outbox);
}

TEST_F(Sharing, KeepsItsListOfHashtagsHidden) {
  OpenDialog();
  const std::string list = "SelectSNS/Scroll View";
  EXPECT_FALSE(app.IsShown(list));
  // Switched on by hand, to show that the hidden list is still filled with the hashtags given to
  // OpenDialog, one to a line.
  app.Object(list).SetActive(true);
  app.Step(2);
  EXPECT_EQ(app.TextOf(list), "#one\n#two");
}

TEST_F(Sharing, LinksTwitterAndPostsThere) {
  OpenDialog();
  // A refusal must lead back to the choice of networks, from where the second try starts.
  Answer("", [&] { app.Tap("TwitterButton"); });
  EXPECT_TRUE(app.IsShown("SelectSNS")) << "the user has refused";
  Answer("midori", [&] { app.Tap("TwitterButton"); });
  TakeLogo();
  app.TakePicture("Sharing.twitter-text");
  EXPECT_FALSE(app.IsShown("InputLimit"));
  // Markup, a percent sign and "&" are there to show that signing and sending keep the text whole;
  // the page looked at below has the tags escaped.
  app.Get<InputField>("TextInput/InputField").SetText("できた！ <b>100 %</b> & more #トヴリク");

  // Makes one post fail with 403. The fault is used up by it, so the second PostAndWait goes
  // through with nothing changed.
  server.GetFaults().Add({{"path", "/twitter/statuses"}, {"status", 403}});
  PostAndWait();
  app.TakePicture("Sharing.refused");
  app.Tap("DoneDialog/Window/Close");
  app.Wait(0.5f);
  EXPECT_TRUE(app.IsShown("TextInput")) << "it can be sent again";
  PostAndWait();
  app.TakePicture("Sharing.posted");
  const std::string page = Timeline();
  EXPECT_NE(page.find("midori</h2><p>できた！ &#60;b&#62;100 %"), std::string::npos) << page;
  // Cuts the picture's address out of the page, from "/twitter/media/" up to the closing quote.
  const size_t media = page.find("/twitter/media/");
  const auto picture = Client(server.Address()).Get(page.substr(media, page.find('"', media) - media));
  const auto sent = Texture::Decode(picture->body);
  // The photo had 1350 rows, so the one that arrived was shrunk for Twitter, and its first pixel
  // carries the data.
  EXPECT_EQ(sent->Height(), 900);
  EXPECT_EQ(sent->At(0, 0), (Pixel{'T', 'o', 'v', 255}));
  app.Tap("PostComplete/OKButton");
  app.Wait(0.4f);
  // Unlike the hand-over to Instagram, a finished post closes the dialog.
  EXPECT_EQ(closed, 1);
}

TEST_F(Sharing, GivesPicturesToFacebookOnceLoggedIn) {
  // Stands for a user who isn't logged in and whose login fails with a message.
  struct Kit : platform::FacebookKit {
    bool IsLoggedIn() override { return false; }
    std::string LogIn() override { return "no network"; }
  };
  const std::string sent = platform::ProjectZRActivity::OutboxFolder() + "/facebook-1.png";
  OpenDialog();
  app.Tap("FacebookButton");
  TakeLogo();
  app.TakePicture("Sharing.facebook-text");
  // Put in place only now, since the login is asked for when the post is sent and not when the
  // network is chosen.
  platform::FacebookKit::SetInstance(std::make_unique<Kit>());
  PostAndWait();
  app.TakePicture("Sharing.facebook-refused");
  EXPECT_FALSE(std::filesystem::exists(sent));
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  app.Wait(1);  // the page stays
  app.Tap("DoneDialog/Window/Close");
  app.Wait(0.5f);
  // With the failing kit gone, the same page must send the picture without being filled in again.
  platform::FacebookKit::SetInstance(nullptr);
  PostAndWait();
  EXPECT_TRUE(std::filesystem::exists(sent));
}

TEST_F(Sharing, FacebookHearsOfEveryStart) {
  struct Kit : platform::FacebookKit {
    explicit Kit(int& starts) : starts(starts) {}
    void ActivateApp() override { ++starts; }
    // A reference to the test's own counter, as SetInstance takes the kit over and the test can't
    // ask it any more.
    int& starts;
  };
  int starts = 0;
  platform::FacebookKit::SetInstance(std::make_unique<Kit>(starts));
  SNSUtil::FacebookLib::Initialize();
  EXPECT_EQ(starts, 1);
  SNSUtil::FacebookLib::Initialize();
  EXPECT_EQ(starts, 2);
}

TEST_F(Sharing, NeedsThePermissionForPictures) {
  // Denied before the dialog opens, yet logo and text can still be chosen: the permission matters
  // only when the picture is to be written. Not even the folder may be made then.
  platform::Permissions::Set(platform::Permissions::WRITE_GALLERY, platform::Permission::Denied);
  OpenDialog();
  app.Tap("InstagramButton");
  TakeLogo();
  app.Tap("TextInput/TweetButton");
  app.Wait(0.4f);
  EXPECT_TRUE(app.IsShown("GotoSettingViewWindow"));
  EXPECT_FALSE(std::filesystem::exists(platform::ProjectZRActivity::OutboxFolder()));
}

TEST_F(Sharing, AccountIsLinkedAndUnlinkedInTheSettings) {
  // Loads the user data from storage again, so that the checks see what was written and not only
  // what is in memory.
  const auto saved = [] {
    UserData::LoadUserData();
    return UserData::Instance()._user_data.TwitterAccessToken;
  };
  app.Tap("Footer/MenuOpen");
  app.Tap("sub_buttons/Settings");
  app.Step();
  const std::string row = "Menu3/Rows/Twitter";
  Answer("midori", [&] { app.Tap(row); });
  app.TakePicture("Sharing.settings-linked");
  EXPECT_EQ(app.TextOf(row), "Twitterとの連携を解除");
  EXPECT_EQ(saved(), TwitterLib::GetAccessToken());
  EXPECT_FALSE(saved().empty());

  // Logging out drops the link from TwitterLib but not from the stored user data, from which the
  // next login restores it.
  UserLogin::Instance().Logout();
  EXPECT_FALSE(TwitterLib::IsAuthed());
  LogIn();
  EXPECT_TRUE(TwitterLib::IsAuthed()) << "the login brings it back";

  app.Tap(row);
  app.Wait(0.4f);
  app.TakePicture("Sharing.unlink");
  // Cancel must leave the link as it is; the same way is then gone again with OK.
  app.Tap("TwitterUnauthDialog/Window/Buttons/Cancel");
  app.Wait(0.4f);
  EXPECT_TRUE(TwitterLib::IsAuthed());
  app.Tap(row);
  app.Wait(0.4f);
  app.Tap("TwitterUnauthDialog/Window/Buttons/OK");
  WaitFor("the end of the link", [&] { return !TwitterLib::IsAuthed(); });
  app.Wait(0.4f);
  EXPECT_EQ(app.TextOf(row), "Twitterとの連携");
  EXPECT_EQ(saved(), "");

  // The right key with a wrong secret: the server can't match the signature, so the link fails
  // before a page is opened.
  TwitterLib::SetAPIKey(server::Settings().twitter_key, "wrong");
  app.Tap(row);
  WaitToSee("ErrorDialogCanvas/Window");
  app.TakePicture("Sharing.no-link");
}

// The opener claims success but nobody answers, so the link would wait without end. Loading
// another scene has to finish its coroutine too.
TEST_F(Sharing, LinkEndsWithItsPage) {
  platform::Desktop::SetOpener([](const std::string&) { return true; });
  const TaskHandle link = CoroutineHandler::StartStaticCoroutine(SNSUtil::TwitterAuthenticationCoroutinue());
  WaitToSee("SimpleDialogWithCanvas");
  VekApp::Instance().LoadScene("RecordingB");
  WaitFor("its end", [&] { return !link.IsRunning(); });
}

TEST_F(Sharing, NetworkTakesRequestsOnceAndLeadsToAppsOnly) {
  const std::string path = "/twitter/oauth/request_token";
  const server::Settings settings;
  const auto ask = [&](const std::string& header) {
    return Client(server.Address())
        .Post(path, httplib::Headers{{"Authorization", header}}, "", "text/plain")
        ->status;
  };
  // Signs a request for a token with the app's real key; there is no token yet, so its two strings
  // are empty.
  const auto sign = [&](const std::string& callback) {
    return OAuth::Authorize(server.Address() + path, {settings.twitter_key, settings.twitter_secret, "", ""},
                            {{"oauth_callback", callback}}, {});
  };
  // Kept so that the very same signature goes out twice. The first gets its 200, and the repeat is
  // turned down with 401.
  const std::string recorded = sign("http://127.0.0.1:1234/");
  EXPECT_EQ(ask(recorded), 200);
  EXPECT_EQ(ask(recorded), 401);
  // Properly signed, but the way back leads to another host than the local machine, which the
  // server refuses with 403.
  EXPECT_EQ(ask(sign("http://stranger.example/")), 403);
}

TEST_F(Sharing, AnAccountBelongsToOneUser) {
  // Lives outside the lambda, so that the test can wait for the coroutine after Answer has
  // returned.
  TaskHandle linking;
  const auto link = [&] {
    linking = CoroutineHandler::StartStaticCoroutine(SNSUtil::TwitterAuthenticationCoroutinue());
  };
  Answer("midori", link);
  WaitFor("the link", [&] { return !linking.IsRunning(); });
  EXPECT_TRUE(TwitterLib::IsAuthed());
  // Empty folders make the app a new device. VekPath::Init() must follow so that paths point
  // there, and only then does the login get a second user, while the server still has the first
  // one's link.
  platform::Storage::SetFolders(device.folder / "second", device.folder / "cache");
  VekPath::Init();
  UserLogin::Instance().Logout();
  LogIn();
  // The user says yes and confirms as before; the error comes only afterwards, when the account
  // turns out to belong to the first user. Neither TwitterLib nor the user data may keep the
  // token.
  Answer("midori", link);
  WaitToSee("ErrorDialogCanvas/Window");
  EXPECT_FALSE(TwitterLib::IsAuthed());
  EXPECT_EQ(UserData::Instance()._user_data.TwitterAccessToken, "");
}

TEST_F(Sharing, NumberFromTheBrowserLinksToo) {
  std::string page;
  platform::Desktop::SetOpener([&](const std::string& address) {
    // Here the opener is given the address itself and not a file as in Answer.
    page = address;
    return true;
  });
  const TaskHandle link = CoroutineHandler::StartStaticCoroutine(TwitterLib::StartPinAuthentication());
  WaitToSee("TwitterPinCodeDialog");
  const auto reply = Client(server.Address())
                         .Post(page.substr(server.Address().size()),
                               httplib::MultipartFormDataItems{{"account", "midori", "", ""}});
  app.Tap("TwitterPinCodeDialog/Window/Field");
  // The page shows the number as a heading: 4 skips "<h2>" itself, and the 7 characters behind it
  // are typed. The field was tapped first so that it takes the keys.
  app.Type(reply->body.substr(reply->body.find("<h2>") + 4, 7));
  app.TakePicture("Sharing.pin");
  app.Tap("TwitterPinCodeDialog/Window/OK");
  // This way also ends with the question whether the account is the right one.
  TapWhenSeen("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/OK");
  WaitFor("the link", [&] { return !link.IsRunning(); });
  EXPECT_TRUE(TwitterLib::IsAuthed());
}

}  // namespace
}  // namespace tovrik
