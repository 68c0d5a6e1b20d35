// Asks for the word by which posts are searched.
#pragma once

#include "src/net/AppSNS.h"
#include "src/social/FrontWindow.h"
#include "src/ui/CustomScroll.h"

namespace engine {
class InputField;
class Toggle;
}  // namespace engine

namespace tovrik::AppSNS {

// The user types it, or takes one of those that are in fashion.
//
//   auto& search = SearchConditionView::Create([...](const std::string& keyword) { ... });
//   search.SetTrendDataList(TrendDataUtil::GetTrendDataList());
//   search.Show();
class SearchConditionView : public FrontWindow, public CustomScroll::ICustomScroll {
 public:
  // Gets it as it was typed, also when that is nothing.
  using DecideCallback = std::function<void(const std::string& keyword)>;
  static SearchConditionView& Create(DecideCallback on_decide);

  void SetTrendDataList(const std::vector<TrendData>& trends);
  void Show() override;
  void OnBackKey() override;  // from the list of words back to the field

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

  Ref<SceneObject> _keywordWindowObject;
  Ref<SceneObject> _trendWindowObject;
  Ref<Button> _searchButton;
  Ref<Button> _showTrendButton;
  Ref<Button> _closeTrendButton;
  Ref<InputField> _input_field;
  Ref<SceneObject> _listElementObject;  // a row
  Ref<CustomScroll> _customScroll;
  Ref<Toggle> _toggleSeries;
  Ref<Toggle> _toggleTitle;
  Ref<Toggle> _togglePackage;

  // ---- No screen calls these ----
  void SetDefaultText(const std::string& text);

 private:
  struct TrendListData;
  class TrendListElement;
  void ShowKeywordWindow();
  void ShowTrendWindow();
  void SetTrendList(TrendData::Category category);
  void OnListTrendButtonDown(const std::string& text);
  void OnSearchButtonDown();

  DecideCallback _onDecideKeyword;
  std::vector<TrendData> _trendDataList;  // the most frequent first

  ENGINE_DESCRIBE(SearchConditionView, FrontWindow, _keywordWindowObject, _trendWindowObject, _searchButton,
                  _showTrendButton, _closeTrendButton, _input_field, _listElementObject, _customScroll,
                  _toggleSeries, _toggleTitle, _togglePackage)
};

}  // namespace tovrik::AppSNS
