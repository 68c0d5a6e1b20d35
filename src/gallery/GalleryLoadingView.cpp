/*
 * Covers the wait for a room with its title, picture and a bar, and fades itself in and out. Show
 * resets the state and switches the object on; the base and the room can follow once they are
 * known. From then on each frame moves the alpha and the bar, until Hide has let the alpha run
 * down and the object is switched off.
 */
#include "src/gallery/GalleryLoadingView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiLayer.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/gallery/GalleryData.h"

namespace tovrik {

ENGINE_COMPONENT(GalleryLoadingView)

static constexpr int SHOWN_ORDER = 6100;  // before what covers the screen while the page loads

void GalleryLoadingView::Show(const std::string& title) {
  _title_text->SetText(title);
  _bar->SetFillAmount(0);
  _group->_alpha = _waited = 0;
  _is_ending = false;
  Owner().Get<UiLayer>()->_order = SHOWN_ORDER;
  Owner().SetActive(true);
}

void GalleryLoadingView::SetBase(int gallery_base_id) {
  const MDataMgr& master = MDataMgr::Instance();
  const auto base = master.GetMGalleryBaseModelMgr().Find(gallery_base_id);
  if (!base) return;
  // Looks at what Show has set, so it has to come after it.
  if (_title_text->GetText().empty()) _title_text->SetText(master.GetTextString(base->disp_name_id));
  const Action show = [picture = _picture] {
    if (picture) picture->Owner().SetActive(true);
  };
  StartTask(Util::SetItemIconImageAssetBundle(_picture, ItemType::GalleryBase, gallery_base_id, 0, 0, show));
}

void GalleryLoadingView::Hide() {
  // Only a mark: OnFrame does the fading and switches the object off.
  _is_ending = true;
}

void GalleryLoadingView::OnFrame() {
  // In seconds. At 0.1 s a frame, the alpha rises by 0.5, so two frames show it fully. Hidden
  // before DELAY has passed, the alpha is still 0 and the view goes without having been seen.
  constexpr float DELAY = 0.3f, FADE = 0.2f;
  const float passed = Time::UnscaledDelta();
  _waited += passed;
  if (_is_ending)
    _group->_alpha -= passed / FADE;
  else if (_waited > DELAY)
    _group->_alpha = std::min(_group->_alpha + passed / FADE, 1.0f);
  if (_is_ending && _group->_alpha <= 0) {
    Owner().Get<UiLayer>()->_order = 0;  // new dialogs stand before all layers, also hidden ones
    return Owner().SetActive(false);
  }
  // What fails is taken away and loaded anew: the bar doesn't go back for that.
  if (_gallery_data) _bar->SetFillAmount(std::max(_bar->FillAmount(), _gallery_data->GetLoadedPart()));
}

}  // namespace tovrik
