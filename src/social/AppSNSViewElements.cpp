/*
 * Binds the scroll's elements to rows of the feed. InitListSceneObject sets up an element's
 * buttons once, and SetListElemData then fills it for whichever row it is to show, the base class
 * doing the common part first. As elements are reused, the buttons look up _scrollData when
 * tapped, and what differs between rows must be set again at each binding.
 */
#include "src/social/AppSNSViewElements.h"

#include "engine/ui/Image.h"
#include "src/core/FilledText.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/social/WorkCell.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

namespace {

// "{0}位" or "{0}票" in the user's language.
std::string Counted(const char* pattern, int number) {
  return FilledText(pattern, {{"{0}", Util::WithSeparators(number)}})->text;
}

}  // namespace

// ---- In common --------------------------------------------------------------------------------

void AppSNSView::ListElement::InitWork(Ref<SceneObject> work) {
  // Has to be called from InitListSceneObject, as SetListElemData uses _work without a test.
  _work = work;
  Util::SetButtonAct(work, "", [this] { _view.OnClick(*_scrollData); });
}

void AppSNSView::ListElement::SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) {
  // The cast is unchecked; it holds because SetScrollList fills the list with SNSScrollData alone.
  _scrollData = std::static_pointer_cast<SNSScrollData>(data);
  const AppSNSDataSuperClass& work = *_scrollData->_appSNSDataBaseClass;
  ShowWork(*_work, work, *_view._appSNSResourceManager);
  // Set in both directions, or an element that showed a marked row would keep the mark for the
  // next one.
  Util::SetActive_ObjPath(_work, "_deleteMarkObject", _view._isRemoveMode && _scrollData->_isWillRevoke);
}

// ---- A cell -----------------------------------------------------------------------------------

void AppSNSView::AppSNSListElement::InitListSceneObject(SceneObject& element) {
  InitWork(element);
  Util::SetButtonAct(element, "action", [this] { _view.OnAction(*_scrollData); });
}

void AppSNSView::AppSNSListElement::SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) {
  // First, because it sets the _scrollData that is read below.
  ListElement::SetListElemData(data);
  const AppSNSDataSuperClass& work = *_scrollData->_appSNSDataBaseClass;
  ShowNices(*_work, work);
  const auto* entry = dynamic_cast<const ContestData*>(&work);
  // Posts stop here; only entries of a contest have votes to show. In a cell their rank stays
  // hidden, while the row of a result shows it.
  if (!entry) return;
  Util::SetActive_ObjPath(_work, "Contest/_rankText", false);
  Util::SetUIText(_work, "Contest/_rankingPointText/Text", Counted("{0}票", entry->ranking_point));
}

// ---- A row of a contest's results ----------------------------------------------------------------

void AppSNSView::ContestResultListElement::InitListSceneObject(SceneObject& element) {
  // Here the picture is a child, so _work is "Image", and the user's name and icon are reached
  // from the whole element instead.
  InitWork(element.Find("Image"));
  // This kind of row takes no likes, and ShowNices is not called for it, so both objects are
  // hidden once for good.
  for (const char* count : {"action", "actionInvalid"}) Util::SetActive_ObjPath(_work, count, false);
  Util::SetButtonAct(element, "userInfo/_userIcon",
                     [this] { _view.OnSelectUserIcon(*_scrollData->_appSNSDataBaseClass); });
}

void AppSNSView::ContestResultListElement::SetListElemData(
    const std::shared_ptr<CustomScroll::ScrollData>& data) {
  ListElement::SetListElemData(data);
  // Unchecked as well: this class is made only for the two result rankings, whose rows are contest
  // entries.
  const auto& entry = static_cast<const ContestData&>(*_scrollData->_appSNSDataBaseClass);
  Util::SetUIText(_work, "Contest/_rankText", Counted("{0}位", entry.rank));
  Util::SetUIText(_work, "rankingPoint/_rankingPointText/Text", Counted("{0}票", entry.ranking_point));
  Util::SetUIText(_mainObject, "userInfo/_nameText", entry.user_name);
  // Asked for at each binding, so an icon that loads later appears with the next UpdateList.
  _mainObject->Find("userInfo/_userIcon")
      ->Get<Image>()
      ->SetSprite(_view._appSNSResourceManager->GetShownUserIcon(entry.user_id));
}

}  // namespace tovrik::AppSNS
