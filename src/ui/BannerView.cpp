/*
 * Copies a template page for each banner id, lets a ScrollSnap turn the pages, and keeps dots,
 * arrows and callbacks in step with it. Startup builds the pages at once, while each picture
 * arrives later from a coroutine of its own. Page changes come back through onRelease into
 * UpdateBannerNumIcon, the one place that calls on_change. It shares _snap_timer with OnFrame, so
 * a release also puts off the next automatic turn.
 */
#include "src/ui/BannerView.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/content/ABMgr.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/ScrollSnap.h"

namespace tovrik {

ENGINE_COMPONENT(BannerItemView)
ENGINE_COMPONENT(BannerView)

void BannerItemView::SetClickCallback(Action action) {
  Util::SetButtonAct(Get<Button>(), std::move(action));
}

void BannerItemView::SetSprite(const std::shared_ptr<Sprite>& sprite) {
  _image->SetSprite(sprite);
}

// ---- Filling it -------------------------------------------------------------------------------

void BannerView::Startup(const std::vector<int>& banner_ids, IndexAction on_change, IndexAction on_tap) {
  // Both are stored before the pages are made: LoadBannerImage gives pages no tap action while
  // _onTapBannerFunc is empty.
  _onChangeBannerFunc = std::move(on_change);
  _onTapBannerFunc = std::move(on_tap);
  _scroll_snap->Initilize(true);
  _scroll_snap->ReleaseAllLayoutElement();
  // Otherwise a second Startup would count the earlier pages too, in the dots, the arrows and the
  // wrapping of the index.
  _banner_item_list.clear();
  _snap_timer = 0;
  LoadBannerImage(banner_ids);
  _scroll_snap->SetupEnd();
  // Marks the first page without calling on_change.
  ShowDots(0);
  _scroll_snap->onRelease.Set([this](int actual_index, int) { UpdateBannerNumIcon(actual_index); });

  for (const Ref<Button>& button : {_next_button, _back_button})
    button->Owner().SetActive(_banner_item_list.size() > 1);
  Util::SetButtonAct(_next_button, [this] { _scroll_snap->SnapToNext(true); });
  Util::SetButtonAct(_back_button, [this] { _scroll_snap->SnapToPrev(true); });
  // Has to follow the loop above, which shows both arrows; this hides the one that leads nowhere.
  UpdateButton();
}

void BannerView::LoadBannerImage(const std::vector<int>& banner_ids) {
  for (int i = 0; i < static_cast<int>(banner_ids.size()); ++i) {
    const Ref<BannerItemView> item = AddPage();
    // The callback gets the position in banner_ids, not the id.
    if (_onTapBannerFunc) item->SetClickCallback([this, i] { _onTapBannerFunc(i); });
    LoadPicture(item, banner_ids[i]);
  }
}

Ref<BannerItemView> BannerView::AddPage() {
  _base_banner_obj->Owner().SetActive(false);
  SceneObject& page = _base_banner_obj->Owner().Copy(_content);
  page.SetActive(true);
  const Ref<BannerItemView> item = page.Get<BannerItemView>();
  // Stays blank until the picture arrives, or for good if there is none.
  item->SetSprite(Util::NullSprite());
  _scroll_snap->PushLayoutElement(page);
  _banner_item_list.push_back(item);
  return item;
}

void BannerView::LoadPicture(Ref<BannerItemView> item, int banner_id) {
  CoroutineHandler::StartStaticCoroutine(
      LoadBannerImageAssetBundle(item, _aseet_bundle_path, Util::Digits(banner_id, 6)));
}

Task BannerView::LoadBannerImageAssetBundle(Ref<BannerItemView> item, std::string folder,
                                            std::string id_text) {
  // Bundle and sprite share this name: id 42 gives "shop_banner_000042".
  const std::string name = "shop_banner_" + id_text;
  const ABMgr::Claim bundle(VekPath::GetABDataPath(folder + "/" + name));
  co_await bundle->WaitLoad();
  const auto picture = bundle->LoadAsset<Sprite>(name);
  // The page may have gone during the wait.
  if (item && picture) item->SetSprite(picture);
}

// ---- Turning the pages ------------------------------------------------------------------------

void BannerView::OnFrame() {
  if (!AUTO_SNAP_FLG) return;
  _snap_timer += Time::Delta();
  if (_snap_timer < AUTO_SNAP_TIME) return;
  // The surplus is dropped, so even a very long frame turns one page at most.
  _snap_timer = 0;
  _scroll_snap->SnapToNext();
}

void BannerView::ChangeIndex(int dif, bool is_force) {
  if (dif != 0) _scroll_snap->SnapBy(dif, true, is_force);
}

bool BannerView::IsLastIndex() const {
  return _scroll_snap->is_last_index();
}

void BannerView::UpdateBannerNumIcon(int actual_index) {
  const int count = static_cast<int>(_banner_item_list.size());
  // The index may lie outside the pages: with 5 of them, -1 becomes 4 and 7 becomes 2. Without
  // pages it is passed on as it is, since % 0 is undefined.
  const int page = count == 0 ? actual_index : (actual_index % count + count) % count;
  ShowDots(page);
  _snap_timer = 0;
  if (_onChangeBannerFunc) _onChangeBannerFunc(page);
  UpdateButton();
}

void BannerView::ShowDots(int page) {
  auto& dots = _banner_num_icon_image_list;
  ShowViews(dots, _banner_item_list.size(), _base_banner_num_icon->Owner(), _icon_parent);
  _icon_parent->SetActive(dots.size() > 1);  // a single one would tell nothing
  for (int i = 0; i < static_cast<int>(dots.size()); ++i)
    dots[i]->SetColor(i == page ? BANNER_ICON_DISPLAY_COLOR : BANNER_ICON_DEFAULT_COLOR);
}

// Without an end there is always a next page.
void BannerView::UpdateButton() {
  const int count = static_cast<int>(_banner_item_list.size());
  // With fewer than two pages Startup has hidden both arrows, and they stay hidden.
  if (_scroll_snap->wrapAround || count < 2) return;
  const int page = _scroll_snap->GetActualIndex();
  _back_button->Owner().SetActive(page > 0);
  _next_button->Owner().SetActive(page < count - 1);
}

}  // namespace tovrik
