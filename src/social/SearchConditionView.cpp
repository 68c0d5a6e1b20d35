/*
 * Lets the user type a search word or pick one from a list of trends, and hands the result to a
 * callback. Two panels take turns: picking a trend only fills the field and returns to it, and the
 * search button alone decides. The trend rows are built from a sorted copy of the data whenever a
 * category is chosen, so the data has to be set before the window is shown.
 */
#include "src/social/SearchConditionView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "src/content/MDataMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(SearchConditionView)

namespace {

constexpr int ELEMENTS = 12;

}  // namespace

struct SearchConditionView::TrendListData : CustomScroll::ScrollData {
  // Height as a share of the width, not in pixels.
  float GetHeight() const override { return _aspect; }
  TrendData _trendData;
  float _aspect = 1;
};

class SearchConditionView::TrendListElement : public CustomScroll::ListElementObject {
 public:
  explicit TrendListElement(SearchConditionView& view) : _view(view) {}

  void InitListSceneObject(SceneObject& element) override {
    // Bound once for an element that shows many rows in turn, so the handler reads the text held
    // at the moment of the tap.
    Util::SetButtonAct(element, "button", [this] { _view.OnListTrendButtonDown(_trendString); });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    // The cast holds because SetTrendList puts no other kind of row into this scroll.
    const int text_id = static_cast<const TrendListData&>(*data)._trendData.text_id;
    _trendString = MDataMgr::Instance().GetTextString(text_id);
    Util::SetUIText(_mainObject, "text", _trendString);
  }

 private:
  SearchConditionView& _view;
  std::string _trendString;
};

SearchConditionView& SearchConditionView::Create(DecideCallback on_decide) {
  auto& view = FrontWindow::Create<SearchConditionView>("AppSNS/SearchConditionViewWithCanvas");
  view._onDecideKeyword = std::move(on_decide);
  // Hidden, as it serves only as the pattern for the rows and for their size.
  view._listElementObject->SetActive(false);
  view._customScroll->Init(view);
  Util::SetButtonAct(view._searchButton, [&view] { view.OnSearchButtonDown(); });
  Util::SetButtonAct(view._showTrendButton, [&view] { view.ShowTrendWindow(); });
  Util::SetButtonAct(view._closeTrendButton, [&view] { view.ShowKeywordWindow(); });
  for (const auto& [tab, category] :
       {std::pair(view._toggleSeries, TrendData::Series), std::pair(view._toggleTitle, TrendData::Title),
        std::pair(view._togglePackage, TrendData::Package)})
    Util::SetToggleAct(tab, [&view, category](bool is_on) {
      // Changing tabs also turns one off; only the one turned on may fill the list.
      if (is_on) view.SetTrendList(category);
    });
  return view;
}

void SearchConditionView::SetTrendDataList(const std::vector<TrendData>& trends) {
  _trendDataList = trends;
  // Stable, so equal counts keep the order they came in: 5, 9, 5 becomes 9, then the first 5, then
  // the second.
  std::ranges::stable_sort(_trendDataList, std::greater(), &TrendData::count);
}

void SearchConditionView::SetDefaultText(const std::string& text) {
  _input_field->SetText(text);
}

void SearchConditionView::Show() {
  FrontWindow::Show();
  ShowKeywordWindow();
  // Fills the list up front, so that it has rows when the trend panel is opened without a tap on a
  // tab.
  SetTrendList(TrendData::Series);
}

void SearchConditionView::OnBackKey() {
  if (_trendWindowObject->IsActive())
    ShowKeywordWindow();
  else
    Close();
}

void SearchConditionView::ShowKeywordWindow() {
  _keywordWindowObject->SetActive(true);
  _trendWindowObject->SetActive(false);
}

void SearchConditionView::ShowTrendWindow() {
  _keywordWindowObject->SetActive(false);
  _trendWindowObject->SetActive(true);
}

// Filtering keeps the order by count, so each category also starts with its most frequent word.
void SearchConditionView::SetTrendList(TrendData::Category category) {
  const Vec2 size = _listElementObject->Rect().Size();
  const auto rows = std::make_shared<CustomScroll::Rows::element_type>();
  for (const TrendData& trend : _trendDataList) {
    if (trend.category != category) continue;
    const auto row = std::make_shared<TrendListData>();
    row->_trendData = trend;
    // A pattern 600 wide and 90 high gives 0.15.
    row->_aspect = size.y / size.x;
    rows->push_back(row);
  }
  // The old rows are cleared first; then come the pattern, the data and the final setup, in this
  // order.
  _customScroll->Reset();
  _customScroll->AddElemObject(*_listElementObject, ELEMENTS);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
}

std::unique_ptr<CustomScroll::ListElementObject> SearchConditionView::CreateListElementClass() {
  return std::make_unique<TrendListElement>(*this);
}

// Doesn't search yet, so the user can still change the word.
void SearchConditionView::OnListTrendButtonDown(const std::string& text) {
  _input_field->SetText(text);
  ShowKeywordWindow();
}

void SearchConditionView::OnSearchButtonDown() {
  // Copied out before hiding, so the callback's argument no longer depends on the field.
  const std::string keyword = _input_field->GetText();
  Hide();
  _onDecideKeyword(keyword);
}

}  // namespace tovrik::AppSNS
