/*
 * Fetches the data of the home page's top, builds its tiles and opens the notices that came along.
 * Show and Refresh both start FetchAndBuild, which takes a new reply or reuses a recent one,
 * requests the pictures and then replaces all tiles. The reply stays in _response, from which
 * pictures, tiles and notices are taken. Init has to come before that, as the host receives each
 * reply and the media manager loads the pictures. Tiles and notice buttons lead back to the page
 * through this view.
 */
#include "src/home/HomeTopView.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/core/ComponentType.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/core/ParamsStr.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/home/HomeMode.h"
#include "src/home/HomeTopObject.h"
#include "src/net/IDataMgr.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/social/PostRecords.h"
#include "src/social/TrendDataUtil.h"
#include "src/ui/IndividualNoticeDialogView.h"

namespace tovrik {

ENGINE_COMPONENT(HomeTopView)

using IndividualNotice::IndividualNoticeData;
using IndividualNotice::IndividualNoticeDialogViewWithCanvas;

void HomeTopView::Init(Host<IHomeTopView> host, AppSNS::AppSNSResourceManager& media) {
  _interfaceObject = host;
  _appSNSResourceManager = &media;
}

void HomeTopView::Show() {
  Owner().SetActive(true);
  StartGetHomeData();
}

void HomeTopView::Refresh() {
  SetUpdateFlag();
  StartGetHomeData();
}

// ---- Fetching and building --------------------------------------------------------------------

// While the view is hidden nothing is fetched: its next show does that.
void HomeTopView::StartGetHomeData() {
  if (!Owner().IsActive()) return;
  // An earlier run is stopped first, or two of them could clear and fill the same list of tiles.
  // If it was still waiting for the server, the time and IsUpdateData are unchanged, so the new
  // run fetches again.
  _getting.Stop();
  _getting = StartTask(FetchAndBuild());
}

Task HomeTopView::FetchAndBuild() {
  _loadingObject->SetActive(true);
  const auto age = TimeUtil::GetNowInJapan() - _lastDataRequestDateTime;
  // A reply of 40 seconds ago is used again, one of 61 seconds is not, and IsUpdateData forces a
  // fetch at any age. The tiles are rebuilt in either case.
  if (IsUpdateData || age > std::chrono::minutes(1)) co_await FetchData();
  RequestPictures();
  // The first tiles are there at once, and their pictures come later. After that new ones replace the old as
  // a whole.
  if (IsSetupEnd) {
    // The wait has a limit, so that a slow picture can't hold back the new tiles for good.
    const double deadline = Time::Now() + AppSNS::AppSNSResourceManager::PATIENCE;
    co_await Until{[this, &deadline] { return Media().IsEndLoadResource() || Time::Now() >= deadline; }};
  }
  ResetObject();
  AddTiles();
  // Makes up for a ShowIndivisualNotice that came before there was a reply. The flag is cleared in
  // the same step, so the next rebuild doesn't open another notice.
  if (std::exchange(_isShowIndividualNotice, false)) ShowIndivisualNotice();
  // Set after the tiles are there, which is why the first run skips the wait for pictures above.
  IsSetupEnd = true;
  _loadingObject->SetActive(false);
}

Task HomeTopView::FetchData() {
  WebApi_HomeTop2::Request body;
  body.is_request_trend = AppSNS::TrendDataUtil::IsRequestTrendData();
  const auto reply = std::make_shared<Reply>(
      co_await SendMessage<WebApi_HomeTop2>(body, VekHttp::LoadingPanelMode::MODE_NONE));
  // Has to happen before the tiles copy the lists: a theme tile finds a post after an action by
  // comparing pointers, and the same post may come in several of these lists.
  for (auto* posts : {&reply->sns_data_list_new, &reply->sns_follow_data_list, &reply->sns_pickup_data_list,
                      &reply->sns_action_ranking_type1_data_list})
    AppSNS::ShareRecords(*posts);
  _response = reply;
  // An empty list leaves the trend data as they were.
  if (!_response->trend_data_list.empty())
    AppSNS::TrendDataUtil::SetTrendData(_response->trend_data_list, _response->trend_limit_date);
  _interfaceObject->OnCallbackGetData(*_response);
  // Both lines come after the reply, so the minute counts from its arrival, and a fetch stopped on
  // the way leaves the request for new data standing.
  _lastDataRequestDateTime = TimeUtil::GetNowInJapan();
  IsUpdateData = false;
}

void HomeTopView::RequestPictures() {
  bool is_first = true;
  for (const auto& contest : _response->contest_result_data_list) {
    for (const Entry& entry : contest.contest_data_list) {
      Media().AddAppSNSThumbnailSpriteRequest(*entry);
      if (is_first) Media().GetUserIconSpriteAndRequestLoad(entry->user_id);
    }
    is_first = false;
  }
  for (const auto* posts : {&_response->sns_data_list_new, &_response->sns_follow_data_list,
                            &_response->sns_pickup_data_list, &_response->sns_action_ranking_type1_data_list})
    for (const Post& post : *posts) Media().AddAppSNSThumbnailSpriteRequest(*post);
  Media().StartLoadResource();
}

void HomeTopView::ResetObject() {
  for (const Ref<HomeTopObject>& tile : _homeTopObjectList) tile->Owner().Destroy();
  _homeTopObjectList.clear();
  // It refers into a tile that has just been destroyed; AddTiles sets it again if there are
  // banners.
  _banners = nullptr;
}

template <class Tile>
Tile& HomeTopView::AddTile(const char* template_path) {
  Tile& tile = Resources::Load<Template>(template_path)->Instantiate<Tile>(_contentObject);
  // Before the caller's SetData, which reaches the page and the pictures through it.
  tile._homeTopView = *this;
  _homeTopObjectList.push_back(tile);
  return tile;
}

void HomeTopView::AddTiles() {
  if (!_response->home_banner_data.empty()) {
    auto& tile = AddTile<HomeTopViewInformationBannerObject>("HomeWithSNS/HomeTopViewBannerObject");
    tile.SetData(_response->home_banner_data);
    _banners = tile._homeBannerView;
  }
  for (const auto& contest : _response->contest_result_data_list)
    AddTile<HomeTopViewContestObject>("HomeWithSNS/HomeTopViewContestObject").SetData(contest);
  // A theme without posts gets no tile. The category tells the two themes of HomeMode::New apart,
  // 0 for all and 1 for followed users; the others pass -1.
  const auto add_theme = [this](HomeMode mode, int category, const std::vector<Post>& posts) {
    if (!posts.empty())
      AddTile<HomeTopViewAppSNSThemeObject>("HomeWithSNS/HomeTopViewAppSNSThemeObject")
          .SetData(static_cast<int>(mode), category, posts);
  };
  add_theme(HomeMode::New, 0, _response->sns_data_list_new);
  add_theme(HomeMode::New, 1, _response->sns_follow_data_list);
  add_theme(HomeMode::Pickup, -1, _response->sns_pickup_data_list);
  add_theme(HomeMode::ActionRanking, -1, _response->sns_action_ranking_type1_data_list);
}

void HomeTopView::UpdateObject() {
  for (const Ref<HomeTopObject>& tile : _homeTopObjectList) tile->UpdateObject();
}

void HomeTopView::UpdateAfterAction(const Post& post) const {
  for (const Ref<HomeTopObject>& tile : _homeTopObjectList) tile->UpdateAfterAction(post);
}

Ref<SceneObject> HomeTopView::GetSnsTabBannerObj() const {
  // Null as long as no banner tile stands, so callers have to check.
  return _banners ? Ref(_banners->Owner()) : nullptr;
}

// ---- Notices ----------------------------------------------------------------------------------

namespace {

// What the server may say of a notice that no table knows.
struct FlexibleNotice {
  std::string title;
  std::string desc;
  std::string button;
  int button_color = 0;
  // With -1 FillFlexible sets title and desc; any other value sets the image in their place.
  int image_id = -1;
  // Without a value the type of the table's row counts, and 0 if there is no row either.
  std::optional<int> displayed_type;
  BOOST_DESCRIBE_CLASS(FlexibleNotice, (), (title, desc, button, button_color, image_id, displayed_type), (),
                       ())
};

// None when the server's text is damaged.
std::shared_ptr<FlexibleNotice> ParseFlexible(const IndividualNoticeData& notice) {
  // An empty param is read as an empty object, so it isn't taken for damaged text.
  return ParseSavedRecord<FlexibleNotice>(notice.param.empty() ? "{}" : notice.param,
                                          "The text of notice " + std::to_string(notice.notice_id));
}

void FillFlexible(IndividualNoticeDialogViewWithCanvas& dialog, const IndividualNoticeData& notice,
                  const FlexibleNotice& content, const MIndividualNotice* row) {
  if (content.image_id == -1)
    dialog.SetNoticeText(content.title, content.desc);
  else
    dialog.SetImageId(content.image_id);
  dialog.SetNoticeTypeId(notice.notice_type_id);
  dialog.SetNoticeButton(content.button, content.button_color);
  dialog.SetParamJsonString(notice.param);
  dialog.SetDisplayedType(content.displayed_type.value_or(row ? row->displayed_type : 0));
}

int IntOf(const Util::JsonDict& dict, const char* key, int missing) {
  const auto* value = dict.if_contains(key);
  if (!value) return missing;
  // The value may come as 12 or as "12". A string that isn't a number gives 0 and not the missing
  // value, for that is what atoi returns.
  if (value->is_string()) return std::atoi(value->get_string().c_str());
  boost::system::error_code error;
  // Fails for whatever doesn't fit an int exactly, such as 1.5 or true; the missing value is
  // returned then.
  const int number = value->to_number<int>(error);
  return error ? missing : number;
}

}  // namespace

void HomeTopView::ShowIndivisualNotice() {
  // Before the first reply the wish is just noted; FetchAndBuild fulfils it once the tiles stand.
  if (!_response) {
    _isShowIndividualNotice = true;
    return;
  }
  for (const IndividualNoticeData& notice : _response->notice_list) {
    if (std::ranges::find(AlreadyShowNoticeIdList, notice.notice_id) != AlreadyShowNoticeIdList.end())
      continue;
    // Noted before the attempt, so a notice that can't be shown isn't tried again. One dialog
    // opens per call: of the new notices 5, 7 and 9, with 5 unshowable, 7 opens and 9 waits for
    // the next call.
    AlreadyShowNoticeIdList.push_back(notice.notice_id);
    if (OpenNotice(notice)) return;
  }
}

// False for one that there is nothing to show of.
bool HomeTopView::OpenNotice(const IndividualNoticeData& notice) {
  const auto row =
      MDataMgr::Instance().GetMIndividualNoticeHolder().GetMIndividualNotice(notice.notice_type_id);
  const bool is_flexible = notice.notice_type_id == MIndividualNotice::FlexibleNoticeTypeId;
  const auto content = is_flexible ? ParseFlexible(notice) : nullptr;
  // A flexible notice needs readable text and can do without a row; the other types need their row
  // in the table.
  if (is_flexible ? !content : !row) return false;
  auto& dialog = IndividualNoticeDialogViewWithCanvas::Create(
      [view = Ref(*this), is_flexible](const std::string& json) {
        if (view) view->OnNoticeAction(json, is_flexible);
      },
      notice.param);
  if (is_flexible)
    FillFlexible(dialog, notice, *content, row.get());
  else
    dialog.SetNoticeData(*row);
  dialog.Show();
  return true;
}

// A scene with its parameters, a user, or a tab of this page.
void HomeTopView::OnNoticeAction(const std::string& json, bool is_flexible) {
  // Text that can't be read becomes an empty object, which matches no case below, so the button
  // leads nowhere. If several keys are present, scene goes before SHOW_USER, and that before the
  // tab.
  const Util::JsonDict action = Util::JsonDeserializeToDict(json).value_or(Util::JsonDict());
  if (const auto* scene = action.if_contains("scene"); scene && scene->is_string()) {
    const std::string name(scene->get_string());
    if (!Scenes::Exists(name)) return Log::Warning("a notice leads to a page of a newer time: " + name);
    std::string params;
    for (const auto& [key, value] : action) {
      // These keys describe the dialog itself and aren't passed to the scene. From scene, title
      // and id 3 a flexible notice makes "id=3"; for other types the title is a parameter as well.
      static constexpr std::string_view SHOWN[] = {"title",        "desc",     "button",
                                                   "button_color", "image_id", "displayed_type"};
      if (key == "scene" ||
          (is_flexible && std::ranges::find(SHOWN, std::string_view(key)) != std::end(SHOWN)))
        continue;
      const std::string text = value.is_string() ? std::string(value.get_string()) : serialize(value);
      params += (params.empty() ? "" : ",") + std::string(key) + "=" + ParamsStr::Escape(text);
    }
    return VekApp::Instance().LoadScene(name, params);
  }
  if (action.contains("SHOW_USER")) {
    const IUser& own = UserData::Instance().IDataMgr().IUser();
    const int user_id = IntOf(action, "SHOW_USER", -1);
    // The name is known here for the own user alone; for others it is left empty.
    return _interfaceObject->ShowUserPage(user_id, user_id == own.user_id ? own.name : "");
  }
  if (action.contains("DEFUALT_MODE1"))
    _interfaceObject->ChangeMode(IntOf(action, "DEFUALT_MODE1", 0), IntOf(action, "DEFUALT_MODE2", -1));
}

}  // namespace tovrik
