/*
 * Fills the window that lists a lotra's possible items with their chances. The manager groups the
 * rows of the reply by rank, highest first, and lays them out in one run of views in which a
 * heading precedes each group. A row stands for one item or for a set: a tap opens the item's
 * details or folds the set. The views stay in member lists from one filling to the next, so both
 * forms of SetData switch the heading and the item part explicitly.
 */
#include "src/economy/lotra/LotraItemCheckManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"

#include <map>

namespace tovrik {

ENGINE_COMPONENT(LotraItemDetailWindow)
ENGINE_COMPONENT(LotraItemCheckDetaliItemView)
ENGINE_COMPONENT(LotraItemCheckView)
ENGINE_COMPONENT(LotraItemCheckManager)

namespace {

ItemCommonData CommonData(const ResponseLotraItem& item) {
  return MDataMgr::Instance().GetItemCommonData(item.item_type, item.item_id, item.item_id_param1,
                                                item.item_id_param2);
}

void ShowName(Ref<RichText> label, const ResponseLotraItem& item) {
  MDataMgr::Instance().SetTextItemName(label, item.item_type, item.item_id, item.item_id_param1,
                                       item.item_id_param2);
}

// A percent of -1 means that counts are shown instead, such as "3/10". Otherwise the value is in
// thousandths of a percent: 12345 splits into 12 and 345 and reads 12.345%. The rest needs its
// three digits, or 12045 would read 12.45%.
std::string ChanceText(const ResponseLotraCheckData& data) {
  if (data.percent == -1) return std::to_string(data.item_num) + "/" + std::to_string(data.item_max_num);
  return Util::WithDecimalSign(std::to_string(data.percent / 1000) + "." +
                               Util::Digits(data.percent % 1000, 3) + "%");
}

}  // namespace

// ---- One item ---------------------------------------------------------------------------------

void LotraItemDetailWindow::OpenDetail(const ResponseLotraItem& item) {
  const ItemCommonData data = CommonData(item);
  Show();
  // The picture is loaded by a task and may come later; until then the previous item's picture
  // would be seen.
  _item_icon->SetSprite(Util::NullSprite());
  StartTask(Util::SetItemIconImageAssetBundle(_item_icon, item.item_type, item.item_id, item.item_id_param1,
                                              item.item_id_param2));
  _item_rarity_view->LoadRarityImage(data.rank);
  _item_detail_info_view->SetItemName(data.disp_name_id);
  _item_detail_info_view->SetCodeName(data, true);
  _item_detail_info_view->SetBarand(data.brand_id);
  _item_detail_info_view->SetTitle(data.title_id);
  _item_detail_info_view->SetupWorldButton(data.title_id, item.item_type, item.item_id, false);
  _cost_text->SetText(std::to_string(data.cost));
}

// ---- Rows -------------------------------------------------------------------------------------

void LotraItemCheckDetaliItemView::SetData(const ResponseLotraItem& item, Action on_detail) {
  _type_icon_image->SetSprite(Util::LoadItemTypeIcon(item.item_type));
  ShowName(_item_name_text, item);
  _num_text->SetText("x" + std::to_string(item.num));
  Util::SetButtonAct(_button, std::move(on_detail));
}

void LotraItemCheckView::SetData(int rank) {
  _rank_title_obj->SetActive(true);
  _item_data_obj->SetActive(false);
  // A rank of 0 or less has no icon to load and shows the other object instead.
  _rank_icon->Owner().SetActive(rank > 0);
  _no_rank_obj->SetActive(rank <= 0);
  if (rank > 0) _rank_icon->SetSprite(Util::LoadRankIcon(rank));
}

void LotraItemCheckView::SetData(const ResponseLotraCheckData& data) {
  _rank_title_obj->SetActive(false);
  _item_data_obj->SetActive(true);
  // The list must not be empty; the manager leaves out such rows before it gets here.
  const ResponseLotraItem& first = data.item.front();
  ShowName(_name_text, first);
  _value_text->SetText(ChanceText(data));
  const bool is_set = data.item.size() > 1;
  _type_icon_image->SetSprite(is_set ? Resources::Load<Sprite>(Util::GetResourcesPath_ItemType("ItemSet"))
                                     : Util::LoadItemTypeIcon(first.item_type));
  // A single item asks for 0 member views, so none remain from a set that this row showed before.
  const size_t set_size = is_set ? data.item.size() : 0;
  ShowViews(_set_item_list, set_size, _set_item_base->Owner());
  // Each handler keeps a copy of its item, because data is only borrowed for this call.
  for (size_t i = 0; i < set_size; ++i)
    _set_item_list[i]->SetData(data.item[i], [this, item = data.item[i]] { OpenDetail(item); });
  ShowSet(is_set);
  // ShowSet(false) has just switched the icon on, so this must come after it. Sets start unfolded.
  if (!is_set) _set_item_open_icon->SetActive(false);
  Util::SetButtonAct(_detail_button, [this, first, is_set] {
    is_set ? ShowSet(!_set_item_object->IsActiveSelf()) : OpenDetail(first);
  });
}

void LotraItemCheckView::ShowSet(bool is_open) {
  _set_item_object->SetActive(is_open);
  _set_item_open_icon->SetActive(!is_open);
}

// ---- The window -------------------------------------------------------------------------------

void LotraItemCheckManager::SetData(int lotra_id, int note_text_id, const ResponseLotraCheckModel& reply) {
  _lotra_id = lotra_id;
  MDataMgr::Instance().SetText(_note_text, note_text_id);
  // The pointers lead into reply and are used only within this call.
  std::map<int, std::vector<const ResponseLotraCheckData*>, std::greater<>> rows_by_rank;
  size_t count = 0;
  for (const ResponseLotraCheckData& row : reply.result_data) {
    if (row.item.empty()) continue;
    rows_by_rank[CommonData(row.item.front()).rank].push_back(&row);
    ++count;
  }
  // One view per heading and one per row: two ranks with 2 and 4 rows take 2 + 6 = 8. The loops
  // below advance exactly that often, so skipped rows must not be counted.
  ShowViews(_item_list, rows_by_rank.size() + count, _item_base->Owner());
  auto view = _item_list.begin();
  for (const auto& [rank, rows] : rows_by_rank) {
    (*view++)->SetData(rank);
    for (const ResponseLotraCheckData* row : rows) (*view++)->SetData(*row);
  }
  // A refilled list starts from a fixed position and not from where the last one was left.
  _scroll_rect->SetNormalizedPosition({0, 1});
}

}  // namespace tovrik
