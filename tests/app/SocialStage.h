// A page of the social network, with a server that tells of as many posts as a test wants.
#pragma once

#include "src/app/PageBase.h"
#include "src/core/BootSetting.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/social/AppSNSCache.h"
#include "src/social/AppSNSDialogView2.h"
#include "src/social/AppSNSView.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/ScriptedServer.h"

#include <atomic>

namespace tovrik {

// Stands in for the home page: opens what is tapped.
class AppSnsPage : public PageBase,
                   public AppSNS::AppSNSView::IAppSNSView,
                   public AppSNS::AppSNSDialogView2::IAppSNSDialogView,
                   public AppSNS::AppSNSResourceManager::IAppSNSResourceManager {
 public:
  using Post = std::shared_ptr<AppSNS::AppSNSData>;

  void StartFrame() override {
    PageBase::StartFrame();
    // The resource manager is set up before the feed receives it.
    _media.Setup(*this);
    _feed->Init(*this, _media);
    _dialog->Init(*this);
    VekApp::Instance().FadeInScene();
  }
  void OnFrame() override {
    PageBase::OnFrame();
    _media.Update();
    // A chosen post waits here until all requested media have arrived, over as many frames as that
    // takes.
    if (!_opening || !_media.IsEndLoadResource()) return;
    // Emptied as it is taken, so the dialog opens once and not again on the next frame.
    const Post post = std::exchange(_opening, nullptr);
    _dialog->SetUserIcon(_media.GetUserIconSpriteAndRequestLoad(post->user_id));
    if (post->is_movie)
      _dialog->SetMovie(post,
                        AppSNS::AppSNSCache::GetCacheFilePath(post->man_id, post->MovieLocalFilePath()));
    else
      _dialog->SetImage(post, _media.GetImageSpriteAndRequestLoad(*post));
    _dialog->Show();
  }
  // Cells that were drawn without their pictures get them now.
  void OnCallbackLoadEndResource() override { _feed->UpdateList(); }

  void OnCallbackRevoke() override { _log += "revoke "; }
  void OnCallbackGetData(AppSNS::SearchType, const AppSNS::AppSNSView::Reply&) override {}
  void OnCallbackSelectAppSNSData(bool is_revoke_mode, const AppSNS::AppSNSView::Work& work) override {
    // In revoke mode a tap only selects. Otherwise the cast gives null for an entry that isn't a
    // post, and nothing opens.
    _opening = is_revoke_mode ? nullptr : std::dynamic_pointer_cast<AppSNS::AppSNSData>(work);
    if (!_opening) return;
    // Called for the request alone. OnFrame asks again for the sprite once loading has ended.
    _media.GetUserIconSpriteAndRequestLoad(work->user_id);
    if (_opening->is_movie)
      _media.AddAppSNSMovieRequest(*work);
    else
      _media.AddAppSNSImageSpriteRequest(*work);
  }
  void OnCallbackSelectUser(int, const std::string& user_name) override { _log += "user " + user_name + " "; }
  // Counts finished requests of the feed since the page began, which WaitForPages compares.
  void OnCallbackEndGetSNSData() override { ++_pages; }
  void OnCallbackAction(const Post&) override { _log += "nice "; }

  void OnTouchUser(const AppSNS::AppSNSUser& user) override {
    _log += "user " + user.name + " ";
    _dialog->Hide();
  }
  void OnClose(const Post&) override { _log += "close "; }
  void Action(const Post&) override { _log += "nice "; }
  void Block(const AppSNS::AppSNSUser&) override { _feed->BlockRefresh(); }

  Ref<AppSNS::AppSNSView> _feed;
  Ref<AppSNS::AppSNSDialogView2> _dialog;
  AppSNS::AppSNSResourceManager _media;
  // The post that waits for its media, or null. A later choice replaces it.
  Post _opening;
  int _pages = 0;
  std::string _log;

  ENGINE_DESCRIBE(AppSnsPage, PageBase, _feed, _dialog)
};

class SocialStage : public InSampleWorld {
 protected:
  SocialStage();
  ~SocialStage() override;

  // From here on the game server answers as the test says.
  void OpenStage(const std::string& scene = "app_sns");
  AppSnsPage& Page() const { return app.Get<AppSnsPage>("Page"); }
  static int OwnId() { return UserData::Instance().IDataMgr().IUser().user_id; }

  // The number shapes the other fields: 9 gives "TVK-9", the action count 9 and the path prefix
  // "9/m", which the media server matches once one more character follows.
  static boost::json::object Post(int64_t man_id, int user_id = 1000) {
    return {{"man_id", man_id},
            {"unique_id", "TVK-" + std::to_string(man_id)},
            {"user_id", user_id},
            {"user_name", "こはる"},
            {"user_lv", 12},
            {"is_report", false},
            {"is_mute", false},
            {"icon_set_date", "2025/01/01 00:00:00"},
            {"is_movie", false},
            {"created_at", "2025/06/17 21:04:09"},
            {"action_num", man_id},
            {"file_path_prefix", std::to_string(man_id) + "/m"},
            {"action", 0},
            {"reaction_num", 3},
            {"reaction_text_id", -1},
            {"reaction_icon_id", -1}};
  }
  // Works on its own copy, so one record can serve as the base for several variants. A field that
  // isn't there yet is added.
  static boost::json::object With(boost::json::object record, const char* field,
                                  const boost::json::value& value) {
    record[field] = value;
    return record;
  }
  static boost::json::object PageOf(boost::json::array posts, bool is_end = false) {
    return {{"sns_data_list", std::move(posts)}, {"is_list_end", is_end}, {"search_param", "next"}};
  }
  void Answer(const std::string& end_point, const boost::json::object& reply) {
    game.Answer("app_sns/" + end_point, {.res = serialize(reply)});
  }
  // The last request, as the app sent it.
  boost::json::object Asked(const std::string& end_point) const {
    // Requests are walked from first to last and each match overwrites the one before, so the
    // latest remains. With no match the result is an empty object.
    std::string body = "{}";
    for (const auto& request : game.Requests())
      if (request.end_point == "app_sns/" + end_point) body = request.body;
    return boost::json::parse(body).as_object();
  }
  void WaitForPages(int count) {
    // Asks for at least that many, as the counter never goes back. Waiting for the media too means
    // that the cells have their pictures when a test goes on.
    WaitFor("the posts", [&] { return Page()._pages >= count && Page()._media.IsEndLoadResource(); });
  }

  ScriptedServer game;
  // Atomic, because the media server counts on its own thread while the test reads.
  std::atomic<int> downloads = 0;
  std::string movie = "no movie";
  // Filled by the media server's constructor and read by its thread.
  std::vector<std::string> _thumbnails;

 private:
  class MediaServer;
  // Declared last on purpose: it is built after the members that its constructor and thread use,
  // and destroyed before them, which stops the thread while they still exist.
  std::unique_ptr<MediaServer> _media;
};

}  // namespace tovrik
