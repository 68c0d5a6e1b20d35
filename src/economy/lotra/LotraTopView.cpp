/*
 * Keeps the large carousel and the strip of small banners on the same lotra. A change in the
 * carousel arrives through OnChangeLotra; a tap on the strip moves the carousel first and then
 * goes the same way. SetData and UpdateData give both the same list and begin again at index 0.
 * The view also opens the window with a lotra's contents, while draws and box resets go to the
 * callbacks it was given.
 */
#include "src/economy/lotra/LotraTopView.h"

#include "engine/core/ComponentType.h"
#include "src/economy/lotra/LotraBannerItemView.h"
#include "src/economy/lotra/LotraItemCheckManager.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/widgets/ScrollSnap.h"

namespace tovrik {

ENGINE_COMPONENT(LotraTopView)

void LotraTopView::SetData(const LotraList& lotras,
                           std::function<void(const LotraPage::OnLotraData&)> on_draw,
                           std::function<void(const LotraPage::LotraData&)> on_box_reset) {
  // Kept as a member because UpdateData hands the same actions to the carousel again.
  _actions = {.draw = std::move(on_draw),
              .check = [this](const LotraPage::LotraData& lotra) { OnLotraCheckButton(lotra); },
              .reset = std::move(on_box_reset)};
  _banner_view->Startup(lotras, _actions, [this](int index) { OnChangeLotra(index); });
  ShowSmallBanners(lotras);
}

void LotraTopView::UpdateData(const LotraList& lotras) {
  _banner_view->UpdateData(lotras, _actions);
  _banner_view->_scroll_snap->SnapToCellIndex(0, true);
  ShowSmallBanners(lotras);
}

void LotraTopView::ShowSmallBanners(const LotraList& lotras) {
  _lotra_small_banner_manager->SetData(lotras, [this](int index) { OnLotraSmallBanner(index); });
  // The strip has just been given new data, so the old index is dropped and not deselected; it
  // might lie beyond a shorter list.
  _select_lotra_index = 0;
  if (!lotras.empty()) _lotra_small_banner_manager->SetActiveSelect(0, true);
}

void LotraTopView::OnChangeLotra(int index) {
  // Deselecting comes first so that a change to the same index still ends with it selected.
  _lotra_small_banner_manager->SetActiveSelect(_select_lotra_index, false);
  _select_lotra_index = index;
  _lotra_small_banner_manager->SetActiveSelect(index, true);
}

void LotraTopView::OnLotraSmallBanner(int index) {
  // The carousel takes a distance, not a position: from 1 to 4 it moves by 3. So this has to run
  // before OnChangeLotra overwrites the old index.
  _banner_view->ChangeIndex(index - _select_lotra_index, true);
  OnChangeLotra(index);
}

int LotraTopView::GetSelectLotraId() const {
  return _lotra_small_banner_manager->GetLotraId(_select_lotra_index);
}

void LotraTopView::OnLotraCheckButton(const LotraPage::LotraData& lotra) {
  const int lotra_id = lotra->model->lotra_id;
  // What is left in a box changes with each draw.
  if (_lotra_item_check_manager->LotraId() == lotra_id && !lotra->IsBox())
    return _lotra_item_check_manager->Show();
  RequestLotraResultModel request;
  request.discount_id = -1;
  request.lotra_data = RequestLotraData{.lotra_id = lotra_id};
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiLotraCheckMgr>(request);
  // Captures the window and the lotra instead of this view, as the answer comes later; if the
  // window is gone by then, it is dropped.
  api.SendApi<ApiLotraCheckMgr>([window = _lotra_item_check_manager, lotra] {
    if (!window) return;
    window->SetData(lotra->model->lotra_id, lotra->model->note_text_id,
                    *ApiManager::Instance().GetResponse<ApiLotraCheckMgr, ResponseLotraCheckModel>());
    window->Show();
  });
}

Ref<SceneObject> LotraTopView::FindDetailButtonObj() const {
  return _banner_view->Page(0)->FindDetailButtonObj();
}

Ref<SceneObject> LotraTopView::FindPointObj() const {
  return _banner_view->Page(0)->FindPointObj();
}

Ref<SceneObject> LotraTopView::FindLotraButtonObj(int lotra_button_type) const {
  return _banner_view->Page(0)->FindLotraButtonObj(lotra_button_type);
}

}  // namespace tovrik
