// Shows the news: a list in tabs, and the page of each notice.
#pragma once

#include "src/app/NewsData.h"
#include "src/ui/CustomScrollView.h"

#include <array>
#include <map>
#include <optional>

namespace engine {
class Button;
class Image;
class RichText;
class Texture;
}  // namespace engine

namespace tovrik {

class HomeTopViewToggleText;
class VekWebView;

// What kind of notice it is, and when it came out. "UI/News/Head".
class NewsHead : public Component {
 public:
  void SetData(const NewsDataModel& notice);

  Ref<RichText> _news_time;
  Ref<SceneObject> _type_base_important_obj;
  Ref<SceneObject> _type_base_event_obj;
  Ref<SceneObject> _type_base_bug_obj;
  Ref<SceneObject> _type_base_lotra_obj;
  Ref<SceneObject> _type_base_shop_obj;

 private:
  ENGINE_DESCRIBE(NewsHead, Component, _news_time, _type_base_important_obj, _type_base_event_obj,
                  _type_base_bug_obj, _type_base_lotra_obj, _type_base_shop_obj)
};

// A notice in the list.
class NewsTitlePrefab : public CustomScrollView::ITEM {
 public:
  void Init(const NewsDataModel& notice, std::function<void(const NewsDataModel&)> push_action);
  void UpdateNew();  // marks what the user hasn't read
  const std::string& BannerAddress() const { return _news_data_model.title_banner; }
  void ShowBanner(const std::shared_ptr<Texture>& picture);  // none: there is none to be had

  Ref<Button> _button;
  Ref<NewsHead> _head;
  Ref<RichText> _title;
  Ref<SceneObject> _new;
  Ref<SceneObject> _banner_obj;
  Ref<Image> _banner_img_obj;

 private:
  NewsDataModel _news_data_model;

  ENGINE_DESCRIBE(NewsTitlePrefab, ITEM, _button, _head, _title, _new, _banner_obj, _banner_img_obj)
};

class NewsDialogTitleMode : public Component {
 public:
  void Init(std::shared_ptr<NewsData> news, std::function<void(const NewsDataModel&)> push_action);
  void UpdateUnreadBage();

  Ref<HomeTopViewToggleText> _toggle1;  // all
  Ref<HomeTopViewToggleText> _toggle2;  // important
  Ref<HomeTopViewToggleText> _toggle3;  // events
  Ref<HomeTopViewToggleText> _toggle4;  // what is new in shop and lotra
  Ref<CustomScrollView> _scroll_view;
  Ref<SceneObject> _none_obj;
  Ref<Button> _all_read_button;
  int _max_news_disp_num = 100;  // of each tab

 private:
  using Tab = NewsData::NewsTabType;
  std::array<Ref<HomeTopViewToggleText>, 4> Toggles() const {
    return {_toggle1, _toggle2, _toggle3, _toggle4};
  }
  void ChangeTab(Tab tab);
  void SetNewsFromType(Tab tab);
  Task LoadBannerImage(std::string address);

  std::shared_ptr<NewsData> _news_data;
  std::function<void(const NewsDataModel&)> _news_push_action;
  // By address, so that changing the tab loads nothing anew. Without a value: under way.
  std::map<std::string, std::optional<std::shared_ptr<Texture>>> _banners;
  Tab _select_type = Tab::TAB_TYPE_ALL;

  ENGINE_DESCRIBE(NewsDialogTitleMode, Component, _toggle1, _toggle2, _toggle3, _toggle4, _scroll_view,
                  _none_obj, _all_read_button, _max_news_disp_num)
};

class NewsDialogDetailMode : public Component {
 public:
  void SetupHeader(const NewsDataModel& notice);
  void SetWebHtml(const std::string& html);
  void Hide();

  Ref<NewsHead> _head;
  Ref<RichText> _title;
  Ref<VekWebView> _web_view;

 private:
  ENGINE_DESCRIBE(NewsDialogDetailMode, Component, _head, _title, _web_view)
};

// VekApp::ShowNewsDialog opens it.
class NewsDialog : public Component {
 public:
  // Its whole life, up to the user's closing it or going elsewhere. Then the action runs, which destroys it.
  // Without news it fetches them first.
  Task Startup(Action close_action, std::shared_ptr<NewsData> news_data);
  // For who would have opened it too. Runs after the other one.
  void AddCloseAction(Action action) { _other_close_actions.push_back(std::move(action)); }

  Ref<NewsDialogTitleMode> _title_mode;
  Ref<NewsDialogDetailMode> _detail_mode;
  Ref<Button> _mask;
  Ref<Button> _close_button;
  Ref<Button> _back_button;  // from a notice to the list

 private:
  void Show(std::shared_ptr<NewsData> news_data);
  void ShowTitleMode();
  Task ShowDetailMode(NewsDataModel notice);
  void ShowPage(int id);
  void GoBack();

  std::shared_ptr<NewsData> _news_data;
  TaskHandle _detail;
  std::vector<Action> _other_close_actions;
  bool _is_end = false;

  ENGINE_DESCRIBE(NewsDialog, Component, _title_mode, _detail_mode, _mask, _close_button, _back_button)
};

}  // namespace tovrik
