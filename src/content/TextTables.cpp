#include "src/content/TextTables.h"

#include "src/content/MTableRows.h"

#include "engine/ui/Text.h"

namespace tovrik {

TABLE_ROWS(MBrandModel)
TABLE_ROWS(MSeriesModel)
TABLE_ROWS(MTitleModel)
TABLE_ROWS(MTextModel)
TABLE_ROWS(MWorldModel)
TABLE_ROWS(MWorldExclusionModel)
TABLE_ROWS(MCopyright)

MTextModelMgr::TextData MTextModelMgr::FindTextData(int text_id) const {
  const RowPtr row = Find(text_id);
  return row ? row->InCurrentLanguage() : nullptr;
}

void MTextModelMgr::SetText(int text_id, Ref<RichText> label, const ReplaceTextDelegate& replace) const {
  SetText(FindTextData(text_id), label, replace);
}

void MTextModelMgr::SetText(const TextData& text, Ref<RichText> label,
                            const ReplaceTextDelegate& replace) const {
  if (!text) return;
  // A second call for the same record hands the function its own earlier result, so a placeholder
  // it filled is no longer there to fill.
  if (replace) text->text = replace(text->text);
  text->Apply_ToUI(label);
}

void MTextModelMgr::SetText_TimeWordRep(int text_id, Ref<RichText> label,
                                        const std::string& time_stamp) const {
  if (const TextData text = FindTextData(text_id)) text->Apply_ToUI_TimeWordRep(label, time_stamp);
}

// ---- Worlds -----------------------------------------------------------------------------------

void MWorldModel::Setup() {
  _entry_title_id_list = SplitIds(entry_title_id_param);
  _is_all_title = std::ranges::count(_entry_title_id_list, -1) > 0;
}

bool MWorldModel::Contains(int title_id, bool should_activate_debug_world) const {
  // Titles named beside the -1 match even without the flag: a list of -1 and 5 has title 5 either
  // way, but title 7 only with it.
  return (_is_all_title && should_activate_debug_world) ||
         std::ranges::count(_entry_title_id_list, title_id) > 0;
}

MWorldModelMgr::List MWorldModelMgr::FindFromTitleId(int title_id, bool should_activate_debug_world) const {
  return FindAllWhere([&](const Row& row) { return row.Contains(title_id, should_activate_debug_world); });
}

MWorldExclusionModelMgr::RowPtr MWorldExclusionModelMgr::Find(int item_type, int item_id) const {
  // The table's key is the item id alone, so the condition picks the row of the right type among
  // those that share it.
  return MTable::Find(item_id, [&](const Row& row) { return row.item_type == item_type; });
}

MWorldExclusionModelMgr::List MWorldExclusionModelMgr::FindFromWorldId(int world_id) const {
  // A negative id finds the rows that list the all-worlds id itself, not the rows of every world.
  const int id = MWorldModel::IdOrAll(world_id);
  return FindAllWhere([&](const Row& row) { return std::ranges::count(row.GetWorldIdList(), id) > 0; });
}

// ---- Copyrights -------------------------------------------------------------------------------

std::string CopyrightBuilder::GetCopyrightText() {
  // Sorts the collected list itself. Equal lines all stay, and the last line ends in a newline
  // too.
  std::ranges::sort(_list, {}, TextOrder());
  std::string text;
  for (const std::string& line : _list) text += line + "\n";
  return text;
}

}  // namespace tovrik
