/*
 * Fills the panel that describes one item, and the rarity picture beside such panels. The page
 * calls a setter for each fact; a setter writes its text and then shows or hides the text or its
 * row, so a panel can be reused for the next item. The web and world buttons are set up per item
 * too, and the dialog of worlds is made on first need and kept. SetupWorldButton builds on the
 * description, so SetDescription has to come before it.
 */
#include "src/browse/ItemDetailInfoView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/browse/WorldAvailableDialog.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/missions/MissionService.h"
#include "src/ui/BrowserDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ItemDetailInfoView)
ENGINE_COMPONENT(ItemRarityView)

static void ShowRow(Ref<RichText> text, bool is_shown) {
  // The parent is switched rather than the text, so whatever else stands in the row goes with it.
  text->Owner().Parent()->SetActive(is_shown);
}

void ItemDetailInfoView::SetItemName(int disp_name_id) {
  MDataMgr::Instance().SetText(_item_name_text, disp_name_id);
  // An id of 0 hides the text, so an older name can't stay in view.
  _item_name_text->Owner().SetActive(disp_name_id > 0);
}

void ItemDetailInfoView::SetCodeName(const ItemCommonData& item, bool is_enpty_hide) {
  MDataMgr::Instance().SetTextItemCodeName(_item_code_name_text, item, is_enpty_hide);
  ShowCodeNameRow();
}

void ItemDetailInfoView::SetCodeName(int item_type, int item_id, int item_id_param1, int item_id_param2,
                                     bool is_enpty_hide) {
  MDataMgr::Instance().SetTextItemCodeName(_item_code_name_text, item_type, item_id, item_id_param1,
                                           item_id_param2, is_enpty_hide);
  ShowCodeNameRow();
}

void ItemDetailInfoView::ShowCodeNameRow() {
  // Runs after SetTextItemCodeName and reads what that left behind: the text's own active flag and
  // its content. The parent's state isn't asked, so a row hidden for one item can come back for
  // the next.
  ShowRow(_item_code_name_text,
          _item_code_name_text->Owner().IsActiveSelf() && !_item_code_name_text->GetText().empty());
}

void ItemDetailInfoView::SetBarand(int brand_id) {
  MDataMgr::Instance().SetBrandName(_bland_text, brand_id);
  ShowRow(_bland_text, brand_id > 0);
}

void ItemDetailInfoView::SetTitle(int title_id) {
  MDataMgr::Instance().SetTitleName(_series_text, title_id);
  ShowRow(_series_text, title_id > 0);
}

void ItemDetailInfoView::SetDescription(int description_id) {
  MDataMgr::Instance().SetText(_description_text, description_id);
  _description_text->Owner().SetActive(description_id > 0);
}

void ItemDetailInfoView::SetupWebButton(int item_type, int item_id, bool is_hide) {
  _web_button->Owner().SetActive(!is_hide);
  // Hidden before the early returns, so that an icon from the previous item doesn't remain when no
  // link is looked up.
  _tovrik_original_icon_obj->SetActive(false);
  if (is_hide) return;
  _web_button->SetInteractable(false);
  // During the tutorial the button stays visible but can't be pressed, and no link is fetched.
  if (VekApp::Instance().IsTutorialPlaying()) return;
  const std::string link =
      MDataMgr::Instance().GetMProductLinkModelMgr().GetProductLinkURL_byItemData(item_type, item_id, 0, 0);
  _web_button->SetInteractable(!link.empty());
  // From here on exactly one of the two is shown: the button with a link, the icon without.
  _web_button->Owner().SetActive(!link.empty());
  _tovrik_original_icon_obj->SetActive(link.empty());
  Util::SetButtonAct(_web_button, [link] {
    BrowserDialog::OpenWebPage(link);
    MissionService::Instance().AddMissionCnt("VELMOR_WEB_ACCESS_CNT_DAILY", 1);
  });
}

namespace {

// Things of exhibition rooms fit one kind of them.
std::string RoomFor(int gallery_obj_id) {
  const MDataMgr& master = MDataMgr::Instance();
  const auto thing = master.GetMGalleryObjModelMgr().Find(gallery_obj_id);
  // An unknown object or an unknown room both end in an empty string.
  const auto room = thing ? master.GetMGalleryBaseModelMgr().Find(thing->gallery_base_id) : nullptr;
  if (!room) return "";
  // Anything but an Item counts as interior; an Item goes to the wall if it has the WALL
  // parameter, else to the floor.
  const char* const place = thing->gallery_obj_type != GalleryParam::GalleryObjType::Item
                                ? "gallery_obj_place_interior"
                            : thing->IsInfoParam({"WALL"}) ? "gallery_obj_place_wall"
                                                           : "gallery_obj_place_floor";
  return FilledText(place, {{"{0}", master.GetTextData(room->disp_name_id)->text}})->text;
}

}  // namespace

void ItemDetailInfoView::SetupWorldButton(int title_id, int item_type, int item_id, bool is_hide) {
  // Appends to the text on display, so each call needs a fresh SetDescription first, or the room
  // line is added twice. A description hidden for want of an id gets no room line.
  if (item_type == ItemType::GalleryObj && _description_text && _description_text->Owner().IsActiveSelf())
    _description_text->SetText(_description_text->GetText() + "\n" + RoomFor(item_id));
  const bool is_shown = !is_hide && _dialog_parent;
  _world_button->Owner().SetActive(is_shown);
  if (!is_shown) return;
  // Made once under _dialog_parent and hidden until the button is pressed; later items reuse it
  // through SetData.
  if (!_world_available_dialog) {
    _world_available_dialog = Resources::Load<Template>("Prefabs/WorldAvailableDialog")
                                  ->Instantiate<WorldAvailableDialog>(_dialog_parent);
    _world_available_dialog->Hide();
  }
  // The ids are copied into the action, so a press shows the item of this call.
  Util::SetButtonAct(_world_button, [dialog = _world_available_dialog, title_id, item_type, item_id] {
    if (dialog) dialog->SetData(title_id, item_type, item_id);
  });
}

void ItemRarityView::LoadRarityImage(int rarity) {
  if (!_rarity_image) return;
  // For rarity 0 the old sprite stays loaded but its object is hidden.
  if (rarity > 0) _rarity_image->SetSprite(Util::LoadRankIcon(rarity));
  _rarity_image->Owner().SetActive(rarity > 0);
}

}  // namespace tovrik
