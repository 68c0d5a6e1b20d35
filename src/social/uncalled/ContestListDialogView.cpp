/*
 * Shows the open contests as rows of a scroll list and hands the chosen one to the host. The first
 * Show makes a data record for each contest, and the row objects from CreateListElementClass are
 * filled from those records. A press on a row and the button for the default contest both end in
 * OnSelectContest, which closes the window and then tells the host. Init must come before Show.
 */
#include "src/social/uncalled/ContestListDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/util/TimeUtil.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::Contest {

ENGINE_COMPONENT(ContestListDialogView)

struct ContestListDialogView::ContestListData : CustomScroll::ScrollData {
  float GetHeight() const override { return _aspect; }

  MContestPtr _mContest;
  float _aspect = 0;
};

class ContestListDialogView::ListElement : public CustomScroll::ListElementObject {
 public:
  explicit ListElement(ContestListDialogView& list) : _listDialog(list) {}
  void InitListSceneObject(SceneObject& element) override {
    _checkObject = element.Find("check");
    _text = element.Find("Label")->Get<Text>();
    Util::SetButtonAct(element, "Button",
                       [this] { _listDialog.OnSelectContest(_contestListData->_mContest); });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    // The list passes rows as their base type. The cast is unchecked and holds because SetupList
    // puts in nothing but ContestListData.
    _contestListData = std::static_pointer_cast<ContestListData>(data);
    const MContest& contest = *_contestListData->_mContest;
    _text->SetText(MDataMgr::Instance().GetTextString(contest.title_id));
    _checkObject->SetActive(contest.contest_id == _listDialog.GetSelectContestId());
  }

 private:
  ContestListDialogView& _listDialog;
  Ref<SceneObject> _checkObject;
  Ref<Text> _text;
  std::shared_ptr<ContestListData> _contestListData;
};

void ContestListDialogView::Init(Host<IContestListDialogView> host) {
  _interfaceObject = host;
  // The field is read at the press, so SetDefaultContest may come after Init.
  Util::SetButtonAct(_selectButton, [this] { OnSelectContest(_defaultContest); });
  _listObject->SetActive(false);
  _customScroll->Init(*this);
  Owner().SetActive(false);
}

void ContestListDialogView::Show() {
  ClosableWindow::Show();
  SetupList();
}

void ContestListDialogView::SetupList() {
  constexpr int ELEMENTS = 8;
  // The flag is read and set in one step: the first call finds false and builds the rows, later
  // ones only refresh them.
  if (std::exchange(_isSetList, true)) return _customScroll->UpdateList();
  const auto rows = std::make_shared<CustomScroll::Rows::element_type>();
  const Vec2 size = _listObject->Rect().Size();
  for (const auto& contest :
       MDataMgr::Instance().GetMContestHolder().GetOpenContestList(TimeUtil::GetNowInJapan())) {
    const auto row = std::make_shared<ContestListData>();
    row->_mContest = contest;
    // The height as a share of the width: a row 600 wide and 120 high gives 0.2. The row must have
    // a width by the first Show.
    row->_aspect = size.y / size.x;
    rows->push_back(row);
  }
  _customScroll->AddElemObject(*_listObject, ELEMENTS);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
}

std::unique_ptr<CustomScroll::ListElementObject> ContestListDialogView::CreateListElementClass() {
  return std::make_unique<ListElement>(*this);
}

void ContestListDialogView::OnSelectContest(const MContestPtr& contest) {
  Close();
  _interfaceObject->OnSelect(contest);
}

}  // namespace tovrik::Contest
