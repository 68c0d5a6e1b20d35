/*
 * Builds the two rows of banners for the lotras and loads their pictures. The carousel makes one
 * page per lotra at Startup, and UpdateData later refills those pages by id without adding or
 * removing any, noting when the set no longer matches. The strip of small banners can be filled
 * anew with any number and reports a press by its index. Both get their pictures through
 * LoadLotraPicture, which runs as a coroutine and so finishes after the fill.
 */
#include "src/economy/lotra/LotraBanners.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "src/content/ABMgr.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/economy/lotra/LotraBannerItemView.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LotraBannerView)
ENGINE_COMPONENT(LotraSmallBannerView)
ENGINE_COMPONENT(LotraSmallBannerManager)

Task LoadLotraPicture(Ref<Image> image, std::string bundle, std::string picture) {
  // An image without a picture gets the null sprite for the time of loading; one that has a
  // picture keeps it until the new one arrives.
  if (!image->GetSprite()) image->SetSprite(Util::NullSprite());
  // A local of the coroutine, so the claim on the bundle lasts through the wait and until the
  // sprite has been set.
  const ABMgr::Claim claim(VekPath::GetABDataPath(bundle));
  co_await claim->WaitLoad();
  const auto sprite = claim->LoadAsset<Sprite>(VekPath::GetABResourcesPath(picture + ".png"));
  // The image is tested again because it may have been destroyed during the wait. A missing sprite
  // leaves what was there.
  if (image && sprite) image->SetSprite(sprite);
}

// ---- Carousel ---------------------------------------------------------------------------------

void LotraBannerView::Startup(const LotraList& lotras, const LotraActions& actions, IndexAction on_change) {
  std::vector<int> pictures;
  // Keeps the order of the lotras, which is what lets page i below be filled from lotras[i].
  for (const auto& lotra : lotras) pictures.push_back(lotra->model->bg_image_id);
  _aseet_bundle_path = "lotra_bg";
  BannerView::Startup(pictures, std::move(on_change), nullptr);
  for (size_t i = 0; i < lotras.size(); ++i) Page(static_cast<int>(i))->SetData(lotras[i], actions);
}

void LotraBannerView::UpdateData(const LotraList& lotras, const LotraActions& actions) {
  // More lotras than pages means that one has none. The loop catches the other case: with pages
  // for 1, 2, 3 and lotras 1, 2, 4 the sizes agree, but 3 isn't found. The flag is worked out anew
  // at each update.
  _is_out_of_date = lotras.size() > banner_item_list().size();
  for (const Ref<BannerItemView>& item : banner_item_list()) {
    const Ref<LotraBannerItemView> page = item.As<LotraBannerItemView>();
    // Matched by id, since a lotra may have moved in the list while its page kept its place.
    const auto found = std::ranges::find(lotras, page->GetLotraData()->model->lotra_id,
                                         [](const auto& lotra) { return lotra->model->lotra_id; });
    if (found == lotras.end())
      _is_out_of_date = true;
    else
      page->SetData(*found, actions);
  }
}

Ref<LotraBannerItemView> LotraBannerView::Page(int index) const {
  return banner_item_list().at(static_cast<size_t>(index)).As<LotraBannerItemView>();
}

Task LotraBannerView::LoadBannerImageAssetBundle(Ref<BannerItemView> item, std::string folder,
                                                 std::string id_text) {
  // Bundle and picture share one name: folder "lotra_bg" and id "7" give "lotra_bg/lotra_bg_7".
  const std::string name = folder + "/lotra_bg_" + id_text;
  return LoadLotraPicture(item->_image, name, name);
}

// ---- Strip ------------------------------------------------------------------------------------

void LotraSmallBannerView::SetData(const ApiLotraMgr::LotraDataModel& lotra, Action action) {
  _lotra_id = lotra.model->lotra_id;
  const std::string name = "s_" + Util::Digits(lotra.model->banner_id, 6);
  // A banner is reused for another lotra, so the loading for the former one must not finish later
  // and win.
  _loading.Stop();
  _loading = CoroutineHandler::StartStaticCoroutine(
      LoadLotraPicture(_image, "lotra_banner2/" + name, "lotra_banner/common/" + name));
  Util::SetButtonAct(_button, std::move(action));
  _select_obj->SetActive(false);
}

void LotraSmallBannerManager::SetData(const LotraList& lotras, const std::function<void(int)>& action) {
  // Has to come before PlaceInTheMiddle, which counts the banners that are active.
  ShowViews(_small_banner_view_list, lotras.size(), _small_banner_view_base->Owner(), _content);
  PlaceInTheMiddle();
  for (size_t i = 0; i < lotras.size(); ++i)
    _small_banner_view_list[i]->SetData(*lotras[i], [action, i] { action(static_cast<int>(i)); });
}

void LotraSmallBannerManager::OnRectChanged() {
  // The size may change before the first SetData, when there is no row to place yet.
  if (!_small_banner_view_list.empty()) PlaceInTheMiddle();
}

void LotraSmallBannerManager::PlaceInTheMiddle() {
  const auto banners = static_cast<float>(std::ranges::count_if(
      _small_banner_view_list, [](const auto& view) { return view->Owner().IsActiveSelf(); }));
  const Vec4 padding = _layout_group->Padding();
  // Half of the free width, less the padding and half of the gaps. For a strip of 1000, three
  // banners of 200, padding 10 + 10 and spacing 20: 200 - 20 - 20 = 160. Five such banners give 0
  // - 20 - 40 = -60, so the spacer is switched off and the row starts without it.
  const float width =
      (_scroll_rect->Owner().Rect().Width() - _small_banner_view_base->Owner().Rect().Width() * banners) / 2 -
      (padding.x + padding.z) - _layout_group->Spacing().x * (banners - 1) / 2;
  _space_obj->SetActive(width > 0);
  if (width > 0) _space_obj->Rect().SetSize(Axis::Horizontal, width);
}

int LotraSmallBannerManager::FindLotraIndex(int lotra_id) const {
  // The 0 for an unknown id looks the same as the first banner. An empty strip gives 0 too, though
  // at() in SetActiveSelect and GetLotraId throws for it.
  const auto found = std::ranges::find(_small_banner_view_list, lotra_id,
                                       [](const auto& view) { return view->GetLotraId(); });
  return found == _small_banner_view_list.end() ? 0
                                                : static_cast<int>(found - _small_banner_view_list.begin());
}

void LotraSmallBannerManager::SetActiveSelect(int index, bool is_active) {
  // Touches this banner alone, so whoever moves the mark has to clear the old one too.
  _small_banner_view_list.at(static_cast<size_t>(index))->_select_obj->SetActive(is_active);
}

Ref<SceneObject> LotraSmallBannerManager::FindSmallBannerObj() const {
  // Two levels above the content, so this depends on how the scroll view is nested in the scene.
  return _content->Parent()->Parent();
}

}  // namespace tovrik
