/*
 * Runs single checks from the debug menu: switches, a purchase, a logout, a figure in the room and
 * a picture for the device's gallery. Initialize binds them. The figure part keeps its tables in
 * the same order as its dropdowns, so a chosen row leads back to the figure or pose whose name the
 * next scene gets. The purchase is a static task that can outlive the page, and it reports only
 * while the page is there.
 */
#include "src/debug/menu/DebugPage2.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/app/VekApp.h"
#include "src/browse/AR_FigurePage.h"
#include "src/content/MDataMgr.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/DebugData.h"
#include "src/core/DeviceGalleryWrapper.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/figure/Screenshot.h"
#include "src/net/IDataMgr.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/WebApi_Shop.h"
#include "src/sharing/SNSUtil.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DebugPage2)

void DebugPage2::Initialize() {
  BindSwitches();
  Util::SetButtonAct(_IAPTestButton, [this] {
    // It outlasts the page: what was paid for must reach the game server. One that still runs has failed.
    _purchase.Stop();
    _purchase = CoroutineHandler::StartStaticCoroutine(TestPurchase(this));
  });
  Util::SetButtonAct(_twitterLogoutButton, [this] { TwitterLogout(); });
  Util::SetButtonAct(_release_item_check_button,
                     [this] { ShowResult("確認ページは「--scene release_item_checker」で開きます。"); });
  // The permission can change while the app runs, so the button reads it anew.
  Util::SetButtonAct(_photoPermissionButton, [this] { SetPhotoPermissionText(); });
  Util::SetButtonAct(_photoWriteButton, [this] { StartTask(WritePtoho()); });
  SetData_AR_Test();
  SetPhotoPermissionText();
}

// ---- Switches ---------------------------------------------------------------------------------

void DebugPage2::BindSwitches() {
  // Set quietly, so that filling in the start value doesn't count as a switch by the developer.
  _fps_disp_change_toggle->SetValueQuietly(false);
  Util::SetToggleAct(_fps_disp_change_toggle,
                     [](bool is_on) { VekApp::Instance().ProfileObj()->SetActive(is_on); });
  // flag is a pointer to a member, so one lambda serves both model switches: .*flag picks the
  // field that is read here and written at each change.
  const auto bind = [](Ref<Toggle> toggle, bool DebugDataModel::*flag) {
    toggle->SetValueQuietly(DebugData::Instance().Data().*flag);
    Util::SetToggleAct(toggle, [flag](bool is_on) {
      DebugData::Instance().Data().*flag = is_on;
      // Each change is saved at once, not when the menu closes.
      DebugData::Instance().Save();
    });
  };
  bind(_toggle_force_hi_model, &DebugDataModel::_is_force_hi_model);
  bind(_toggle_force_lite_model, &DebugDataModel::_is_force_lite_model);
}

bool DebugPage2::IsFpsDispMode() const {
  return _fps_disp_change_toggle->Value();
}

bool DebugPage2::IsFigureAdditionalUnlimitedMode() const {
  // This switch and the next have no handler here: the toggle itself holds the state and is read
  // when somebody asks. Unlike the model switches, they don't go into DebugData.
  return _figure_additional_unlimited_toggle->Value();
}

bool DebugPage2::IsGalleryAdditionalUnlimitedMode() const {
  return _gallery_additional_unlimited_toggle->Value();
}

// The game server isn't told: the account stays linked there.
void DebugPage2::TwitterLogout() const {
  UserData& user = UserData::Instance();
  user._user_data.TwitterAccessToken.clear();
  user._user_data.TwitterAccessTokenSecret.clear();
  // Must follow the clearing, or the old tokens would be saved again.
  user.SaveUserData();
  SNSUtil::TwitterLib::Logout();
  ShowResult("Twitterからログアウトしました。");
}

// ---- A purchase -------------------------------------------------------------------------------

namespace {

// The id of an item in the game's shop. The store's product id is another one, which the server
// names in its reply.
constexpr const char* TEST_SHOP_ITEM = "20002";

// Returns while the store may still be starting. The caller has to wait for IsEndInit before it
// buys.
std::shared_ptr<InAppPurchase> StartStore(const std::string& product_id) {
  InAppPurchase::InitHelper helper;
  // A consumable can be bought again once it is used up, so the test can be repeated.
  helper.AddItem(platform::ProductType::Consumable, product_id);
  helper._obfuscatedProfileId = std::to_string(UserData::Instance().IDataMgr().IUser().user_id);
  auto purchase = std::make_shared<InAppPurchase>();
  purchase->InitializePurchasing(helper);
  return purchase;
}

// Tells whether the server has given what was paid for.
TaskOf<bool> Register(platform::StoreProduct product) {
  WebApi_ApiInAppPurchase::Request body;
  body.receipt = InAppPurchase::PurchaseToken(product.receipt);
  body.product_id = product.id;
  const auto reply = co_await SendMessage<WebApi_ApiInAppPurchase>(body);
  VekDbg::Log(reply.is_accept ? "accept:True" : "accept:False");
  // Confirmed only after the server has accepted. The other way round, a purchase could be used up
  // without the user getting anything for it; a refused one stays pending.
  if (reply.is_accept) InAppPurchase::ConfirmComsumpPendingPurchase(product);
  co_return reply.is_accept;
}

}  // namespace

Task DebugPage2::TestPurchase(Ref<DebugPage2> page) {
  // The page may be gone when an answer comes. Then the result is dropped and the purchase goes
  // on. Capturing page by reference holds, because the parameter lives in the coroutine's frame as
  // long as this lambda does.
  const auto tell = [&page](const std::string& result) {
    if (page) page->ShowResult(result);
  };
  WebApi_ApiInAppPurchaseStart::Request body;
  body.shop_item_id = TEST_SHOP_ITEM;
  body.birthday = UserData::Instance().IDataMgr().IUser().birthday;
  const auto start = co_await SendMessage<WebApi_ApiInAppPurchaseStart>(body);
  VekDbg::Log(" product_id:" + start.product_id);
  // Without a product id there is nothing to buy: the server's message is shown, and the store
  // isn't started.
  if (start.product_id.empty()) {
    tell(start.msg);
    co_return;
  }

  const std::shared_ptr<InAppPurchase> purchase = StartStore(start.product_id);
  VekDbg::Log("inAppPurchase IsInitialized wait");
  // The store answers in its own time, so buying waits until it has finished starting.
  co_await Until{[&purchase] { return purchase->IsEndInit(); }};
  purchase->BuyProduct(start.product_id);
  VekDbg::Log("inAppPurchase IsStorePurchaseProcess wait");
  // The list of paid products is read only after this turns true; before that the purchase may be
  // missing from it.
  co_await Until{[&purchase] { return purchase->IsStorePurchaseProcess(); }};

  // Everything on this list is registered, not just the product bought now.
  const InAppPurchase::ProductList paid = purchase->GetConsumpPendingProductList();
  VekDbg::Log("pendingList count:" + std::to_string(paid.size()));
  int accepted = 0;
  // One after another: the next product is sent when the reply for the last one is in. Two paid
  // products with one refused are told as 2 bought and 1 given.
  for (const platform::StoreProduct& product : paid)
    if (co_await Register(product)) ++accepted;
  tell(Util::Format("購入 {0}件、付与 {1}件", paid.size(), accepted));
  // The shop's own listener takes its place again.
  co_await InAppPurchaseController::Setup();
}

// ---- A figure in the room ---------------------------------------------------------------------

void DebugPage2::SetData_AR_Test() {
  const MDataMgr& master = MDataMgr::Instance();
  // Names are appended below, so an earlier Initialize must leave none behind. Row i of this list
  // and of _ar_zr_package_list is the same figure.
  _figure_name_list.clear();
  _ar_zr_package_list = master.GetMZRPackageModelMgr().GetFindDataList_byZRType(ZR_TYPE::ZR);
  for (const auto& package : _ar_zr_package_list)
    _figure_name_list.push_back(master.GetTextString(package->disp_name_id));
  _figure_name_dropdown->SetOptions(_figure_name_list);
  _figure_name_dropdown->Changed().Set([this](int row) { OnAR_FigureNameValueChange(row); });
  // Chosen by hand, so that the name and the poses are filled in before anybody touches the
  // dropdown.
  OnAR_FigureNameValueChange(0);
  Util::SetButtonAct(_ar_test_button, [this] { OpenArTest(); });
}

void DebugPage2::OnAR_FigureNameValueChange(int row) {
  _select_ar_figure_index = row;
  // Poses belong to a figure, so a new figure drops the chosen pose.
  _select_ar_pose_index = -1;
  _ar_zr_pose_list.clear();
  std::vector<std::string> pose_names;
  // With no figures even row 0 fails this test, and the pose list stays empty. A negative row
  // turns into a huge size_t and fails as well.
  if (static_cast<size_t>(row) < _figure_name_list.size()) {
    const MDataMgr& master = MDataMgr::Instance();
    _figure_name_text->SetText(_figure_name_list[static_cast<size_t>(row)]);
    const int package_id = _ar_zr_package_list[static_cast<size_t>(row)]->id;
    _ar_zr_pose_list = master.GetMZRPoseModelMgr().GetFindDataList(package_id);
    for (const auto& pose : _ar_zr_pose_list) pose_names.push_back(master.GetTextString(pose->disp_name_id));
  }
  // The handler comes off before the options change and goes on again last, so that refilling the
  // list can't choose a pose.
  _figure_pose_name_dropdown->Changed().RemoveAll();
  _figure_pose_name_dropdown->SetOptions(pose_names);
  _figure_pose_name_dropdown->SetValueQuietly(0);
  _figure_pose_name_dropdown->Changed().Set([this](int pose) { OnAR_FigurePoseNameValueChange(pose); });
}

void DebugPage2::OpenArTest() const {
  const auto name = [](const auto& rows, int index) {
    // An index of -1 becomes the largest size_t and fails the test, which gives an empty name.
    // Opening the scene right after choosing a figure thus sends ZR_NAME filled and POSE_NAME
    // empty.
    return static_cast<size_t>(index) < rows.size() ? rows[static_cast<size_t>(index)]->name : "";
  };
  VekApp::Instance().LoadScene("AR_figure", ParamsStr::Write(AR_Figure::AR_FigurePage::Params{
                                                .ZR_NAME = name(_ar_zr_package_list, _select_ar_figure_index),
                                                .POSE_NAME = name(_ar_zr_pose_list, _select_ar_pose_index)}));
  VekApp::Instance().HideDebugMenu();
}

// ---- The device's own gallery -----------------------------------------------------------------

void DebugPage2::SetPhotoPermissionText() {
  // ShouldAsk is told as unknown, apart from a plain no.
  switch (DeviceGalleryWrapper::CheckPermission()) {
    case platform::Permission::Denied:
      return _photoPermissionText->SetText("写真 書き込み許可 なし");
    case platform::Permission::Granted:
      return _photoPermissionText->SetText("写真 書き込み許可 あり");
    case platform::Permission::ShouldAsk:
      return _photoPermissionText->SetText("写真 書き込み許可 不明");
  }
}

Task DebugPage2::WritePtoho() {
  // The picture isn't there until the screenshot task has ended, so saving waits for it.
  const std::shared_ptr<Texture> screen = co_await Screenshot::StartScreenshotCoroutine();
  DeviceGalleryWrapper::SaveImageToGallery(
      screen, "Tovrik_test.png", [text = _writeResultText](bool is_success, const std::string& path) {
        // Saving may end after the page is gone. The handler therefore holds its own Ref to the
        // text, tests it, and doesn't touch the page.
        if (text) text->SetText(is_success ? "書き込み成功 :" + path : "書き込み失敗");
      });
}

}  // namespace tovrik
