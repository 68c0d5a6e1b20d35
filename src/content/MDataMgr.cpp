/*
 * Loads the master tables at the start and answers look-ups that cross them. Names go in two
 * steps, from the id of a brand, series, title or world to a text id, and from there to the text.
 * Unlocking goes from a release item to its data rows, the main one and the attachments by
 * separate ways. The methods that fill labels pass the work on to the text table.
 */
#include "src/content/MDataMgr.h"

#include "engine/ui/Text.h"
#include "src/content/ItemTables.h"
#include "src/content/TextTables.h"
#include "src/core/VekDbg.h"

namespace tovrik {

MDataMgr::MDataMgr() = default;
MDataMgr::~MDataMgr() = default;

void MDataMgr::StartupLoad() {
  // Keeps the first failure until the loop is over, so one damaged table doesn't stop the others
  // from loading. If the second and the fifth fail, the second's exception is thrown at the end
  // and the fifth's is dropped.
  std::exception_ptr failure;
  for (MAnyTable* table : _tables.Startup()) {
    try {
      table->Load();
    } catch (const std::exception&) {
      if (!failure) failure = std::current_exception();
    }
  }
  if (failure) std::rethrow_exception(failure);
}

// ---- Texts ------------------------------------------------------------------------------------

MDataMgr::TextData MDataMgr::GetTextData(int text_id) const {
  return GetMTextModelMgr().FindTextData(text_id);
}

std::string MDataMgr::GetTextString(int text_id) const {
  // Tests for a missing row, not for an empty text: a row with an empty text gives "" without the
  // error.
  if (const TextData text = GetTextData(text_id)) return text->text;
  VekDbg::LogErrorFormat("指定文字なし GetTextString({0})", {std::to_string(text_id)});
  return "";
}

void MDataMgr::SetText(Ref<RichText> label, int text_id) const {
  GetMTextModelMgr().SetText(text_id, label);
}
void MDataMgr::SetText(Ref<RichText> label, const TextData& text) const {
  GetMTextModelMgr().SetText(text, label);
}
void MDataMgr::SetTextReplace(Ref<RichText> label, int text_id,
                              const MTextModelMgr::ReplaceTextDelegate& replace) const {
  GetMTextModelMgr().SetText(text_id, label, replace);
}
void MDataMgr::SetText_TimeWordRep(Ref<RichText> label, int text_id, const std::string& time_stamp) const {
  GetMTextModelMgr().SetText_TimeWordRep(text_id, label, time_stamp);
}

// ---- Names ------------------------------------------------------------------------------------

int MDataMgr::GetDispNameId_byBrandId(int brand_id) const {
  return GetMBrandModelMgr().FindDispNameId(brand_id);
}
int MDataMgr::GetDispNameId_bySeriesId(int series_id) const {
  return GetMSeriesModelMgr().FindDispNameId(series_id);
}
int MDataMgr::GetDispNameId_byTitleId(int title_id) const {
  return GetMTitleModelMgr().FindDispNameId(title_id);
}

// Unlike GetTextString, turns a missing text into "" without logging it.
static std::string TextOf(const MDataMgr::TextData& text) {
  return text ? text->text : "";
}

std::string MDataMgr::GetBrandName(int brand_id) const {
  return TextOf(GetTextData(GetDispNameId_byBrandId(brand_id)));
}
std::string MDataMgr::GetSeriesName(int series_id) const {
  return TextOf(GetTextData(GetDispNameId_bySeriesId(series_id)));
}
std::string MDataMgr::GetTitleName(int title_id) const {
  return TextOf(GetTitleData(title_id));
}
MDataMgr::TextData MDataMgr::GetTitleData(int title_id) const {
  return GetTextData(GetDispNameId_byTitleId(title_id));
}

void MDataMgr::SetBrandName(Ref<RichText> label, int brand_id) const {
  SetText(label, GetDispNameId_byBrandId(brand_id));
}
void MDataMgr::SetSeriesName(Ref<RichText> label, int series_id) const {
  SetText(label, GetDispNameId_bySeriesId(series_id));
}
void MDataMgr::SetTitleName(Ref<RichText> label, int title_id) const {
  SetText(label, GetDispNameId_byTitleId(title_id));
}

std::string MDataMgr::GetWorldName(int world_id) const {
  const auto world = GetMWorldModelMgr().Find(world_id);
  return world ? TextOf(GetTextData(world->disp_name_id)) : "";
}

void MDataMgr::SetWorldName(Ref<RichText> label, int world_id) const {
  // SetText leaves a label as it is when there is no text, so for an unknown world it is cleared
  // by hand; a label used again would otherwise go on showing the former world's name.
  if (const auto world = GetMWorldModelMgr().Find(world_id))
    SetText(label, world->disp_name_id);
  else if (label)
    label->SetText("");
}

// ---- Unlocking --------------------------------------------------------------------------------

MReleaseItemDataModelMgr::RowPtr MDataMgr::FindReleaseItemDataByReleaseItemId(int release_item_id) const {
  const auto release = GetMReleaseItemModelMgr().GetFindData(release_item_id);
  // The id of the main entry leads on to its data row. Null comes back if either row is missing,
  // and the caller can't tell which.
  return release ? GetMReleaseItemDataModelMgr().GetFindData(release->release_item_data_id) : nullptr;
}

int MDataMgr::GetReleaseKeyItemIdByReleaseItemId(int release_item_id) const {
  const auto data = FindReleaseItemDataByReleaseItemId(release_item_id);
  return data ? data->release_key_item_id : -1;
}

MReleaseItemDataModelMgr::List MDataMgr::GetAttachmentReleaseItemDataIdList(int item_type,
                                                                            int release_item_id) const {
  const auto release = GetMReleaseItemModelMgr().GetFindData(release_item_id);
  if (!release) return {};
  // Gives rows, not ids, in the order of the data table. The main entry isn't among them, even if
  // its type fits, unless it is listed as an attachment too.
  return GetMReleaseItemDataModelMgr().GetFindDataList_byItemType(
      item_type, release->GetAttachmentReleaseItemDataIdList());
}

}  // namespace tovrik
