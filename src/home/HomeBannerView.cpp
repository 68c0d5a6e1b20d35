/*
 * Turns the home banners of a response into pages of a BannerView and opens what a tapped page
 * stands for. Startup joins each row with its master record, sorts them, and hands the pictures to
 * the base class; the pages then get their end times and places by index. A tap goes to
 * OnHomeBanner, which reads the record's comma-separated parameters and loads a scene, changes the
 * host's mode or opens a web page.
 */
#include "src/home/HomeBannerView.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/content/EconomyTables.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilText.h"
#include "src/economy/exchange/ExchangePage.h"
#include "src/economy/lotra/LotraPage.h"
#include "src/economy/shop/ShopPage.h"
#include "src/missions/MissionService.h"
#include "src/ui/BrowserDialog.h"

#include <boost/algorithm/string.hpp>

namespace tovrik {

ENGINE_COMPONENT(HomeBannerItemView)
ENGINE_COMPONENT(HomeBannerView)

void HomeBannerItemView::SetEndTime(const std::string& end_time) {
  const bool is_written = LocalizationTableStringManager::Instance().SetDateTextFromDateString(
      _end_time_text, end_time, false, false);
  // The label's parent is switched, so its surroundings vanish with the text when no date could be
  // written.
  _end_time_text->Owner().Parent()->SetActive(is_written);
}

void HomeBannerItemView::SetPlace(ProjectDefine::HomeBannerType type) {
  using enum ProjectDefine::HomeBannerType;
  // Types that aren't listed, such as OutsideSite, have their place label hidden.
  static const std::map<ProjectDefine::HomeBannerType, const char*> PLACES = {
      {ShopDetail, "ショップ"}, {ShopCategoly, "ショップ"}, {Lotra, "ロトラ"},
      {Event, "コンテスト"},    {Exchange, "交換所"},       {ExchangeTop, "交換所"}};
  const auto place = PLACES.find(type);
  _place_text->Owner().Parent()->SetActive(place != PLACES.end());
  if (place != PLACES.end()) GetTextData(place->second)->Apply_ToUI(_place_text);
}

void HomeBannerView::Startup(const std::vector<ResponseHomeBannerData>& rows, Host<IHomeBannerView> host) {
  _interfaceObject = host;
  MHomeBannerModelMgr master;
  master.Load();
  struct HomeBannerScrollData {
    std::string end_time;
    std::shared_ptr<const MHomeBannerModel> model;
  };
  std::vector<HomeBannerScrollData> banners;
  // Rows whose id has no master record are left out, so each banner kept has a model and later
  // code needn't test it.
  for (const ResponseHomeBannerData& row : rows)
    if (const auto model = master.Find(row.home_banner_id)) banners.push_back({row.end_time, model});
  // Highest priority first; the stable sort keeps equal ones in the order of the response.
  // Priorities 1, 5, 5 become 5, 5, 1 with the two fives as they came.
  std::ranges::stable_sort(banners, std::greater(),
                           [](const auto& banner) { return banner.model->priority; });

  std::vector<int> pictures;
  for (const auto& banner : banners) pictures.push_back(banner.model->banner_image_id);
  // The callback holds a copy of the sorted list, which keeps the models alive after Startup and
  // makes the page number a valid index into it.
  BannerView::Startup(pictures, nullptr, [this, banners](int page) { OnHomeBanner(*banners[page].model); });
  // Runs after the base Startup, which was given the pictures in this same order, so page i
  // belongs to banner i.
  for (size_t i = 0; i < banners.size(); ++i) {
    const Ref<HomeBannerItemView> page = banner_item_list()[i].As<HomeBannerItemView>();
    page->SetEndTime(banners[i].end_time);
    page->SetPlace(banners[i].model->banner_type);
  }
}

// Folder and id are taken by value because the task goes on after the wait, when a caller's
// strings may be gone. An id_text of "12" gives the name "home_banner_12".
Task HomeBannerView::LoadBannerImageAssetBundle(Ref<BannerItemView> item, std::string folder,
                                                std::string id_text) {
  const std::string name = "home_banner_" + id_text;
  const ABMgr::Claim bundle(VekPath::GetABDataPath(folder + "/" + name));
  co_await bundle->WaitLoad();
  const auto picture =
      bundle->LoadAsset<Sprite>(VekPath::GetABResourcesPath("home_banner/common/" + name + ".png"));
  // The page can be gone after the wait. Without a picture the page is left as it is.
  if (item && picture) item->SetSprite(picture);
}

void HomeBannerView::OnHomeBanner(const MHomeBannerModel& banner) {
  VekDbg::Log("model.banner_type_param = " + banner.banner_type_param);
  std::vector<std::string> params;
  boost::split(params, banner.banner_type_param, boost::is_any_of(","));
  // Splitting an empty text yields one empty part; erasing it makes params.empty() mean that there
  // is no parameter. It also closes gaps: "3,,7" becomes 3 and 7, so number(1) is 7.
  std::erase(params, "");
  // A missing parameter counts as 0, so "4" for ShopCategoly gives type 4 and kind 0.
  const auto number = [&](size_t i) { return i < params.size() ? std::atoi(params[i].c_str()) : 0; };
  const auto open = [](const char* scene, const auto& page_params) {
    VekApp::Instance().LoadScene(scene, ParamsStr::Write(page_params));
  };
  // A banner without the id of what it shows leads nowhere.
  using enum ProjectDefine::HomeBannerType;
  // ExchangeTop opens the exchange without a choice and so needs no parameter. For the others this
  // makes params[0] valid below.
  if (params.empty() && banner.banner_type != ExchangeTop) return;
  switch (banner.banner_type) {
    case ShopDetail:
      VekDbg::Log(Util::Format("shop_item_id = {0}", number(0)));
      return open("shop", ShopPage::Params{.SELECT_SHOP_ITEM_ID = number(0)});
    case ShopCategoly:
      VekDbg::Log(Util::Format("shop_type = {0}", number(0)));
      VekDbg::Log(Util::Format("shop_kind = {0}", number(1)));
      return open("shop", ShopPage::Params{.SELECT_SHOP_TYPE = static_cast<ShopPage::SHOP_TYPE>(number(0)),
                                           .SELECT_SHOP_KIND = static_cast<ShopPage::SHOP_KIND>(number(1))});
    case Lotra:
      return open("lotra", LotraPage::Params{.SELECT_LOTRA_ID = number(0)});
    case Exchange:
      return open("exchange", ExchangePage::Params{.SELECT_EXCHANGE_ID = number(0)});
    case ExchangeTop:
      return open("exchange", ExchangePage::Params{});
    case Event:
      // The first parameter is the kind of event and the second goes to the host. Other kinds, or
      // a view without a host, do nothing.
      if (number(0) == static_cast<int>(ProjectDefine::EventType::Contest) && _interfaceObject)
        _interfaceObject->ChangeMode(1, number(1));
      return;
    case OutsideSite:
      BrowserDialog::OpenWebPage(params[0]);
      // Addresses that match the list in IsAccessVelmorWeb add one to the daily mission count;
      // others just open.
      if (IsAccessVelmorWeb(params[0]))
        MissionService::Instance().AddMissionCnt("VELMOR_WEB_ACCESS_CNT_DAILY", 1);
      return;
    case None:
      return;
  }
}

bool HomeBannerView::IsAccessVelmorWeb(const std::string& address) {
  return Util::IsContainsStrAry(address, {"tovrik.example", "velmor.example", "velmor"});
}

}  // namespace tovrik
