/*
 * Fills a small dialog with an item's name, description, brand and icon. ShowItem instantiates the
 * wrapper, which makes itself the host of the view, and then calls SetData before Show, because
 * Show starts the icon's loading from the stored ids. Closing hides the view first; its callback
 * tells the host, and the wrapper then destroys its object.
 */
#include "src/ui/ItemDescriptionDialogView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/content/ABMgr.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilPicture.h"
#include "src/net/apimgr/ResponseItemData.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ItemDescriptionDialogView)
ENGINE_COMPONENT(ItemDescriptionDialogViewWithCanvas)

void ItemDescriptionDialogView::Init(Host<IItemDescriptionDialogView> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_ok_btn, [this] { Close(); });
  Util::SetButtonAct(_mask, [this] { Close(); });
}

void ItemDescriptionDialogView::SetData(int item_type, int item_id, int item_id_param1, int item_id_param2) {
  _item_type = item_type;
  _item_id = item_id;
  _item_id_param1 = item_id_param1;
  _item_id_param2 = item_id_param2;
  // Emptied first, so that nothing of the item before stays where a setter below writes no text.
  for (const Ref<RichText>& text : {_name_text_ui, _info_text_ui, _brand_text_ui}) text->SetText("");
  const MDataMgr& master = MDataMgr::Instance();
  const ItemCommonData item = master.GetItemCommonData(item_type, item_id, item_id_param1, item_id_param2);
  master.SetText(_name_text_ui, item.disp_name_id);
  master.SetText(_info_text_ui, item.description_id);
  master.SetBrandName(_brand_text_ui, item.brand_id);
  _brand_ui_obj->SetActive(item_type == ItemType::Figure);
  // The old icon goes at once. LoadIcon sets the new one later, and if the sprite isn't found this
  // one stays.
  _icon_ui->SetSprite(Util::NullSprite());
}

void ItemDescriptionDialogView::Show() {
  AnimEndBehaviour::Show();
  StartTask(LoadIcon());
}

void ItemDescriptionDialogView::Close() {
  // The ok button, the mask and the back key all end here, so a second press must not start the
  // hiding again.
  if (!IsClosing()) HideAnim();
}

void ItemDescriptionDialogView::OnHideCallback() {
  if (_interfaceObject) _interfaceObject->OnClose();
}

Task ItemDescriptionDialogView::LoadIcon() {
  const std::string name = Util::CreateItemIconName(_item_type, _item_id, _item_id_param1, _item_id_param2);
  // A local of the coroutine, so the claim on the bundle lasts over the wait and until the sprite
  // is set.
  const ABMgr::Claim bundle(VekPath::GetABPath_ItemIcon(name));
  co_await bundle->WaitLoad();
  if (const auto icon = bundle->LoadAsset<Sprite>(VekPath::GetABResourcesPath("item_icon/" + name + ".png")))
    _icon_ui->SetSprite(icon);
}

void ItemDescriptionDialogViewWithCanvas::ShowItem(const ResponseItemData& item) {
  auto& view = Create();
  view.SetData(item.item_type, item.item_id, item.item_id_param1, item.item_id_param2);
  view.Show();
}

ItemDescriptionDialogViewWithCanvas& ItemDescriptionDialogViewWithCanvas::Create() {
  auto& wrapper = Resources::Load<Template>("Prefabs/ItemDescriptionDialogViewWithCanvas")
                      ->Instantiate<ItemDescriptionDialogViewWithCanvas>();
  Util::PutInFront(*wrapper._canvas);
  // Has to come before the view can close: without a host OnHideCallback tells nobody, and the
  // wrapper would stay.
  wrapper._itemDescriptionDialogView->Init(wrapper);
  return wrapper;
}

}  // namespace tovrik
