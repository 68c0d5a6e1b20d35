#include "src/figure/PhotographingData.h"

#include "src/content/FigureTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/core/util/UtilFile.h"
#include "src/core/util/UtilText.h"

namespace tovrik {

namespace {

void AddIds(std::vector<int>& ids, const std::string& list) {
  for (const int id : SplitIds(list)) Util::AddList_NoDuplication(ids, id);
}

void AddText(std::vector<std::string>& texts, const std::string& text) {
  if (!text.empty()) Util::AddList_NoDuplication(texts, text);
}

// The row may be empty when the table doesn't have the package, so each visitor must test it.
template <class Visit>
void ForEachObject(const PhotographingData& photo, Visit&& visit) {
  const auto& packages = MDataMgr::Instance().GetMZRPackageModelMgr();
  for (const PhotographingFilterData& group : photo.photographing_filter_data_list)
    for (const PhotographingZRData& object : group.zr_data_list)
      visit(object, packages.GetFindData(object.zr_package_id));
}

}  // namespace

bool PhotographingData::IsPhotoData() const {
  return Util::IsContainsStrAry(extension, {"png", "jpg"});
}

bool PhotographingData::IsMovie() const {
  return Util::IsContainsStrAry(extension, {"mp4", "mov"});
}

void PhotographingData::PickupTextDataFormPhoto(const PhotographingData& photo,
                                                std::vector<std::string>& hashtags,
                                                CopyrightBuilder& copyrights) {
  const MDataMgr& master = MDataMgr::Instance();
  std::vector<int> hashtag_ids;
  std::vector<int> copyright_ids;
  // Generic because package and stamp rows are different types that share these two id lists. A
  // missing row adds nothing.
  const auto add = [&](const auto& row) {
    if (!row) return;
    AddIds(hashtag_ids, row->hash_tag_ids);
    AddIds(copyright_ids, row->copyright_ids);
  };
  ForEachObject(photo, [&](const PhotographingZRData& object, const auto& package) {
    add(package);
    for (const int parts_id : object.zr_parts_id_list)
      if (const auto parts = master.GetMZRPartsModelMgr().GetFindData(object.zr_package_id, parts_id))
        AddIds(hashtag_ids, parts->hash_tag_ids);
  });
  for (const int stamp_id : photo.decoration_data.stamp_id_list)
    add(master.GetMStampModelMgr().Find(stamp_id));

  // Different ids can have the same text, so duplicates are dropped once more here, also against
  // what the caller's list already holds.
  for (const int id : hashtag_ids) AddText(hashtags, master.GetTextString(id));
  // Sorts the whole list, including what the caller had put in before.
  std::ranges::sort(hashtags);
  for (const int id : copyright_ids)
    if (const auto copyright = master.GetMCopyrightModelMgr().Find(id))
      copyrights.AddCopyright(master.GetTextString(copyright->copyright_text_id));
}

PhotographingData::TextDataForAppSNS PhotographingData::PickupTextDataForAppSNS(
    const PhotographingData& photo) {
  const MDataMgr& master = MDataMgr::Instance();
  TextDataForAppSNS texts;
  // Only packages count here, not parts or stamps. Each list drops its own duplicates, so equal
  // positions in the three lists need not belong to the same object: two figures of one series
  // give one series text but two names.
  ForEachObject(photo, [&](const PhotographingZRData&, const auto& package) {
    if (!package) return;
    AddText(texts._seriesTextList, master.GetSeriesName(package->series_id));
    AddText(texts._titleTextList, master.GetTitleName(package->title_id));
    AddText(texts._nameTextList, master.GetTextString(package->disp_name_id));
  });
  return texts;
}

}  // namespace tovrik
