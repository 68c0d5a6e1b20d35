/*
 * Runs the news dialog from fetching to closing. Startup is a coroutine that spans the dialog's
 * life: it fetches the news if it was given none, shows the list, waits for an end and then runs
 * the close actions. The list and the page share one NewsData. A tapped row goes back to
 * NewsDialog through a callback, which starts ShowDetailMode as the single task in _detail. What
 * has been read lives in the app's NewsReadData, so the marks in the list are refreshed on the way
 * back from a page.
 */
#include "src/app/NewsDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/app/NewsReadData.h"
#include "src/app/VekApp.h"
#include "src/content/UtilLoader.h"
#include "src/core/ShownDate.h"
#include "src/core/VekDbg.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/VekWebView.h"
#include "src/ui/widgets/HomeTopViewToggleText.h"

namespace tovrik {

ENGINE_COMPONENT(NewsHead)
ENGINE_COMPONENT(NewsTitlePrefab)
ENGINE_COMPONENT(NewsDialogTitleMode)
ENGINE_COMPONENT(NewsDialogDetailMode)
ENGINE_COMPONENT(NewsDialog)

// ---- A notice in the list ---------------------------------------------------------------------

void NewsHead::SetData(const NewsDataModel& notice) {
  using Type = NewsData::TypeList;
  // Each label is set on every call, so a former one goes out. A type without a label here, such
  // as TYPE_OTHER, leaves them all hidden.
  for (const auto& [type, label] :
       {std::pair(Type::TYPE_IMPORTANT, _type_base_important_obj),
        std::pair(Type::TYPE_EVENT, _type_base_event_obj), std::pair(Type::TYPE_BUG, _type_base_bug_obj),
        std::pair(Type::TYPE_LOTRA, _type_base_lotra_obj), std::pair(Type::TYPE_SHOP, _type_base_shop_obj)})
    label->SetActive(notice.type == static_cast<int>(type));
  _news_time->SetText(ShownDate(notice.release_at));
}

void NewsTitlePrefab::Init(const NewsDataModel& notice,
                           std::function<void(const NewsDataModel&)> push_action) {
  _news_data_model = notice;
  _head->SetData(notice);
  _title->SetText(notice.title_text);
  // The banner's frame shows as soon as there is an address, before the picture has come.
  // ShowBanner takes it away again if there turns out to be none.
  _banner_obj->SetActive(!notice.title_banner.empty());
  UpdateNew();
  // The tap hands over the row's own copy, so the list that Init was called with may be gone by
  // then.
  Util::SetButtonAct(_button,
                     [this, push_action = std::move(push_action)] { push_action(_news_data_model); });
}

void NewsTitlePrefab::UpdateNew() {
  _new->SetActive(!VekApp::Instance().GetNewsReadData().IsRead(_news_data_model.id));
}

void NewsTitlePrefab::ShowBanner(const std::shared_ptr<Texture>& picture) {
  _banner_obj->SetActive(picture != nullptr);
  if (!picture) return;
  _banner_img_obj->SetSprite(Sprite::Of(picture));
  _banner_img_obj->Owner().SetActive(true);
}

// ---- The list ---------------------------------------------------------------------------------

void NewsDialogTitleMode::Init(std::shared_ptr<NewsData> news,
                               std::function<void(const NewsDataModel&)> push_action) {
  _news_data = std::move(news);
  _news_push_action = std::move(push_action);
  const auto toggles = Toggles();
  // A toggle's place in Toggles() is taken as the number of its tab, so that order has to match
  // NewsTabType.
  for (size_t i = 0; i < toggles.size(); ++i)
    toggles[i]->SetValueChangedFunc([this, tab = static_cast<Tab>(i)](bool is_on) {
      // The toggle that goes off reports too; only the one that goes on changes the list.
      if (is_on) ChangeTab(tab);
    });
  // Selecting may call ChangeTab, which stops because the tab is already _select_type. The list is
  // therefore filled by the call further down, which the first showing needs.
  toggles[static_cast<size_t>(_select_type)]->Select();
  Util::SetButtonAct(_all_read_button, [this] {
    _news_data->MakeReadAll();
    UpdateUnreadBage();
  });
  SetNewsFromType(_select_type);
  UpdateUnreadBage();
}

void NewsDialogTitleMode::ChangeTab(Tab tab) {
  // Stores the new tab and compares the old one. From tab 0 to 2 it goes on; a second call with 2
  // gets 2 back and leaves list and scroll position alone.
  if (std::exchange(_select_type, tab) == tab) return;
  SetNewsFromType(tab);
  _scroll_view->_content->SetLocalPosition(Vec3(0));
}

void NewsDialogTitleMode::SetNewsFromType(Tab tab) {
  _scroll_view->ClearAll();
  const NewsData::List notices = _news_data->GetNewsDataModelList_byType(tab, _max_news_disp_num);
  _none_obj->SetActive(notices.empty());
  for (const NewsDataModel& notice : notices) {
    const Ref<NewsTitlePrefab> row = _scroll_view->AddItem<NewsTitlePrefab>();
    row->Init(notice, _news_push_action);
    if (notice.title_banner.empty()) continue;
    // An address has three states. A new one is entered without a value and starts the download.
    // One without a value is under way, and LoadBannerImage will serve this row too. One with a
    // value is shown at once. Two notices with the same address thus cause one download.
    const auto [banner, is_first] = _banners.try_emplace(notice.title_banner);
    if (banner->second)
      row->ShowBanner(*banner->second);
    else if (is_first)
      StartTask(LoadBannerImage(notice.title_banner));
  }
}

// The list may show others by then.
Task NewsDialogTitleMode::LoadBannerImage(std::string address) {
  const std::shared_ptr<Texture> picture = co_await Util::DownloadPicture(address);
  // A null picture is stored as a value as well, so a failed address counts as done: its rows hide
  // their banner and it isn't asked for again.
  _banners[address] = picture;
  for (const Ref<CustomScrollView::ITEM>& item : _scroll_view->GetItemList())
    if (const auto row = item.As<NewsTitlePrefab>(); row->BannerAddress() == address)
      row->ShowBanner(picture);
}

void NewsDialogTitleMode::UpdateUnreadBage() {
  const auto toggles = Toggles();
  // The badges use the same limit as the list, so that they speak of the notices a tab can show.
  // The button below asks without tab or limit.
  for (size_t i = 0; i < toggles.size(); ++i)
    toggles[i]->SetActiveBageIcon(
        _news_data->UnreadNewsExists_byType(static_cast<Tab>(i), _max_news_disp_num));
  for (const Ref<CustomScrollView::ITEM>& item : _scroll_view->GetItemList())
    item.As<NewsTitlePrefab>()->UpdateNew();
  _all_read_button->SetInteractable(_news_data->UnreadNewsExists());
}

// ---- A notice's page --------------------------------------------------------------------------

void NewsDialogDetailMode::SetupHeader(const NewsDataModel& notice) {
  _head->SetData(notice);
  _title->SetText(notice.title_text);
  Owner().SetActive(true);
}

void NewsDialogDetailMode::SetWebHtml(const std::string& html) {
  _web_view->Init();
  _web_view->LoadHTML(html, "");
  _web_view->Show();
}

void NewsDialogDetailMode::Hide() {
  _web_view->Hide();
  Owner().SetActive(false);
}

// ---- The dialog -------------------------------------------------------------------------------

Task NewsDialog::Startup(Action close_action, std::shared_ptr<NewsData> news_data) {
  // The dialog may be destroyed during a wait, so from here on it is reached through this
  // reference, not through its members directly.
  const Ref<NewsDialog> dialog = *this;
  // A failed request may lead to the title.
  const auto is_over = [&dialog] {
    // The reference is tested first, for _is_end can't be read once the dialog is gone.
    return !dialog || dialog->_is_end || VekApp::Instance().IsLeavingScene();
  };
  if (!news_data) {
    news_data = std::make_shared<NewsData>();
    // The callback shares ownership of the news, so an answer that comes after the dialog's end
    // still has a place to go. The unread flag is set before Save, which writes the whole record.
    NewsDataLoadingMgr::RequestNewsList([news_data](const NewsData::List& notices) {
      news_data->SetNewsDataModelList(notices);
      NewsReadData& read = VekApp::Instance().GetNewsReadData();
      read.unread_news_exists = news_data->UnreadNewsExists();
      read.Save(true);
    });
    co_await Until{[&is_over] { return is_over() || NewsDataLoadingMgr::HasCmpNewsListRequest(); }};
  }
  if (!is_over()) dialog->Show(std::move(news_data));
  co_await Until{[&is_over] { return is_over(); }};
  if (!dialog) co_return;
  // Copied first, because the close action destroys the dialog that holds the list.
  const std::vector<Action> others = dialog->_other_close_actions;
  Run(close_action);
  for (const Action& action : others) Run(action);
}

void NewsDialog::Show(std::shared_ptr<NewsData> news_data) {
  _news_data = std::move(news_data);
  // This button ends the dialog from the page as well as from the list. The mask, the back button
  // and Android's back key go one step at a time through GoBack.
  Util::SetButtonAct(_close_button, [this] { _is_end = true; });
  for (const Ref<Button>& button : {_mask, _back_button}) Util::SetButtonAct(button, [this] { GoBack(); });
  Owner().SetActive(true);
  _title_mode->Init(_news_data, [this](const NewsDataModel& notice) {
    // Otherwise an earlier notice that loads slowly could put its page under the header of a later
    // one.
    _detail.Stop();
    _detail = StartTask(ShowDetailMode(notice));
  });
  VekApp::AndroidBackBtnMgr().AddBackBtnAct([this] { GoBack(); }, Owner());
}

void NewsDialog::GoBack() {
  if (_detail_mode->Owner().IsActive())
    ShowTitleMode();
  else
    _is_end = true;
}

void NewsDialog::ShowTitleMode() {
  // Stopped before hiding, or a load that finishes later would bring the web view up over the
  // list.
  _detail.Stop();
  _detail_mode->Hide();
  _title_mode->UpdateUnreadBage();
}

// The notice is taken by value, since the coroutine goes on after the caller's reference may have
// ended. Its header shows at once, and the page follows.
Task NewsDialog::ShowDetailMode(NewsDataModel notice) {
  _detail_mode->SetupHeader(notice);
  if (_news_data->ExistDetailHtml(notice.id))
    co_await Seconds{0.3f};
  else
    co_await _news_data->LoadDetailHtml(notice.id);
  try {
    ShowPage(notice.id);
  } catch (const std::exception& error) {
    VekDbg::LogErrorFormat("NewsDialog : ShowDetailMode : 詳細表示時に問題が発生 [ {0} ]", {error.what()});
  }
}

void NewsDialog::ShowPage(int id) {
  _detail_mode->SetWebHtml(_news_data->GetDetailHtml(id));
  NewsReadData& read = VekApp::Instance().GetNewsReadData();
  // A notice that was read before causes no further write of the file. For a new one the id goes
  // in before the unread flag is worked out, and the time of the last fetch stays untouched.
  if (read.IsRead(id)) return;
  read.AddReadId(id);
  read.unread_news_exists = _news_data->UnreadNewsExists();
  read.Save(false);
}

}  // namespace tovrik
