/*
 * Lets the user pick a reaction, either a text from a scrolling list or an icon from a grid, and
 * hands the chosen table row to a callback. Create makes the window, stores the callback and then
 * fills the window from its table; showing it is left to the caller. A tap reports the row first
 * and closes the window after, and taps during the closing are dropped.
 */
#include "src/social/AppSNSReactionPickers.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/social/ReactionPictures.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(AppSNSReactionTextView)
ENGINE_COMPONENT(AppSNSReactionIconView)

namespace {

constexpr int ELEMENTS = 12;

}  // namespace

// ---- Texts ------------------------------------------------------------------------------------

struct AppSNSReactionTextView::ReactionTextScrollData : CustomScroll::ScrollData {
  float GetHeight() const override { return _aspect; }
  std::shared_ptr<const MReactionText> _mReactionText;
  // Height over width of the row, not pixels: a row 600 wide and 90 high gives 0.15. The 1 holds
  // only until Setup has measured.
  float _aspect = 1;
};

class AppSNSReactionTextView::ListElement : public CustomScroll::ListElementObject {
 public:
  explicit ListElement(AppSNSReactionTextView& view) : _view(view) {}

  void InitListSceneObject(SceneObject& element) override {
    // _row is read at the tap, not here, so the handler reports the row last given to
    // SetListElemData, which must have come before.
    Util::SetButtonAct(element, "_button", [this] { _view.OnSelect(*_row); });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    // The cast needs no check, since Setup puts nothing but ReactionTextScrollData into the rows.
    _row = static_cast<const ReactionTextScrollData&>(*data)._mReactionText;
    Util::SetUIText(_mainObject, "_text", ReactionText(_row->reaction_text_id));
  }

 private:
  AppSNSReactionTextView& _view;
  std::shared_ptr<const MReactionText> _row;
};

AppSNSReactionTextView& AppSNSReactionTextView::Create(SelectCallback on_select) {
  auto& view = FrontWindow::Create<AppSNSReactionTextView>("AppSNS/AppSNSReactionTextViewWithCanvas");
  view._onSelectCallback = std::move(on_select);
  view.Setup();
  return view;
}

void AppSNSReactionTextView::Setup() {
  _listObject->SetActive(false);
  const Vec2 size = _listObject->Rect().Size();
  const auto rows = std::make_shared<CustomScroll::Rows::element_type>();
  for (const auto& reaction : MDataMgr::Instance().GetMAppSNSReactionTextHolder().GetAllDataList()) {
    const auto row = std::make_shared<ReactionTextScrollData>();
    row->_mReactionText = reaction;
    row->_aspect = size.y / size.x;
    rows->push_back(row);
  }
  _customScroll->Init(*this);
  _customScroll->AddElemObject(*_listObject, ELEMENTS);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
}

std::unique_ptr<CustomScroll::ListElementObject> AppSNSReactionTextView::CreateListElementClass() {
  return std::make_unique<ListElement>(*this);
}

// The row is reported before Close, so the callback still runs with an open window.
void AppSNSReactionTextView::OnSelect(const MReactionText& row) {
  if (IsClosing()) return;
  _onSelectCallback(row);
  Close();
}

// ---- Icons ------------------------------------------------------------------------------------

AppSNSReactionIconView& AppSNSReactionIconView::Create(SelectCallback on_select) {
  auto& view = FrontWindow::Create<AppSNSReactionIconView>("AppSNS/AppSNSReactionIconViewWithCanvas");
  view._onSelectCallback = std::move(on_select);
  view.Setup();
  return view;
}

void AppSNSReactionIconView::Setup() {
  _noneIconObject->SetActive(false);
  _iconButtonObject->SetActive(false);
  for (const auto& row : MDataMgr::Instance().GetMAppSNSReactionIconHolder().GetAllDataList()) {
    const bool is_none = row->reaction_icon_id == MReactionIcon::InvalidIconId;
    // The row for no icon takes the button that is in the window already, the others a copy of the
    // template, which itself stays hidden.
    SceneObject& button = is_none ? *_noneIconObject : _iconButtonObject->Copy(_gridObject);
    if (!is_none) button.Find("Icon")->Get<Image>()->SetSprite(ReactionIcon(row->reaction_icon_id));
    button.SetActive(true);
    // The handler keeps its own copy of row, because the loop's variable is gone by the time of a
    // tap.
    Util::SetButtonAct(button, "", [this, row] {
      if (IsClosing()) return;
      _onSelectCallback(*row);
      Close();
    });
  }
}

}  // namespace tovrik::AppSNS
