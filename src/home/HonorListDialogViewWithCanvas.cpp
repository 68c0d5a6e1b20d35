/*
 * Builds a scrolling list of the honours that the user owns and reports the one that is tapped.
 * The creator makes the dialog and stores the callback; SetHonorId should come before Show,
 * because Show fills the list and the rows read the marked id as they are bound. A small set of
 * row objects is reused for all entries, each taking its content from an HonorScrollData. A tap
 * goes from the row to OnSelectHonor, which closes the dialog and then runs the callback.
 */
#include "src/home/HonorListDialogViewWithCanvas.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilPicture.h"
#include "src/net/InventoryItem.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(HonorListDialogViewWithCanvas)

struct HonorListDialogViewWithCanvas::HonorScrollData : CustomScroll::ScrollData {
  HonorScrollData(MHonorHolder::RowPtr honor, float aspect) : _mHonor(std::move(honor)), _aspect(aspect) {}
  // A ratio of height to width, not a length: a template 200 high and 800 wide gives 0.25.
  float GetHeight() const override { return _aspect; }
  MHonorHolder::RowPtr _mHonor;
  float _aspect;
};

struct HonorListDialogViewWithCanvas::ListElementOwn : CustomScroll::ListElementObject {
  explicit ListElementOwn(HonorListDialogViewWithCanvas& dialog) : _listDialog(dialog) {}
  void InitListSceneObject(SceneObject& element) override {
    // Bound once per row object. The lambda reads _honor_id when tapped, so it reports the honour
    // that the row shows at that moment.
    Util::SetButtonAct(element, "", [this] { _listDialog.OnSelectHonor(_honor_id); });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    const MHonor& honor = *static_cast<const HonorScrollData&>(*data)._mHonor;
    // Set before the early return below, so the mark is refreshed even when the row keeps its
    // honour.
    _mainObject->Find("Selected")->SetActive(honor.honor_id == _listDialog._oldHonorId);
    // Rows are bound anew with each scroll.
    if (std::exchange(_honor_id, honor.honor_id) == honor.honor_id) return;
    // Only a row that changes its honour gets here. The exchange above has already stored the new
    // id, which the loading below uses.
    const Ref<Image> image = _mainObject->Find("_imageIcon")->Get<Image>();
    // Empties the picture first, or the former badge would stay under the new name until loading
    // ends.
    image->SetSprite(Util::NullSprite());
    _loading.Stop();  // of the badge that it showed before
    _loading = _listDialog.StartTask(Util::SetHonorImage(image, _honor_id));
    const MDataMgr& texts = MDataMgr::Instance();
    texts.SetText(_mainObject->Find("_imageIcon/Name")->Get<RichText>(), honor.honor_text_id);
    texts.SetText(_mainObject->Find("Description")->Get<RichText>(), honor.description_text_id);
  }

  HonorListDialogViewWithCanvas& _listDialog;
  TaskHandle _loading;
  int _honor_id = -1;  // none yet
};

HonorListDialogViewWithCanvas& HonorListDialogViewWithCanvas::CreateHonorListDialogView(
    SelectCallback on_select) {
  auto& dialog = Resources::Load<Template>("Prefabs/HonorListDialogViewWithCanvas")
                     ->Instantiate<HonorListDialogViewWithCanvas>();
  Util::PutInFront(*dialog.Get<UiLayer>());
  dialog._onSelectCallback = std::move(on_select);
  return dialog;
}

std::unique_ptr<CustomScroll::ListElementObject> HonorListDialogViewWithCanvas::CreateListElementClass() {
  return std::make_unique<ListElementOwn>(*this);
}

void HonorListDialogViewWithCanvas::Show() {
  ClosableWindow::Show();
  _customScroll->Init(*this);
  SetupList();
}

void HonorListDialogViewWithCanvas::SetupList() {
  constexpr int ELEMENTS = 10;
  const float aspect = _listObject->Rect().Height() / _listObject->Rect().Width();
  const auto rows = std::make_shared<std::vector<std::shared_ptr<CustomScroll::ScrollData>>>();
  // Rows keep the order of the master list; honours of which the user has none are left out.
  for (const auto& honor : MDataMgr::Instance().GetMHonorHolder().GetList())
    if (InventoryItem::OfUser().GetHaveItemNum(ItemType::Honor, honor->honor_id, 0, 0) > 0)
      rows->push_back(std::make_shared<HonorScrollData>(honor, aspect));
  _customScroll->Reset();
  _customScroll->AddElemObject(*_listObject, ELEMENTS);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
}

void HonorListDialogViewWithCanvas::OnSelectHonor(int honor_id) {
  // A second tap while the dialog closes must not report another choice.
  if (IsClosing()) return;
  // Copied because Hide leads to OnHideCallback, which destroys the dialog and the member with it.
  // The callback must not be empty, as it is called without a test.
  const SelectCallback select = _onSelectCallback;
  Hide();
  select(honor_id);
}

}  // namespace tovrik
