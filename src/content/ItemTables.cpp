/*
 * Answers look-ups on stamps, tickets, sounds, unlockable items and product links, largely by
 * filtering a table's rows. For unlocking, a release item yields a list of ids, which the manager
 * of the release item data turns into rows. For links, an item's key leads to its package, the
 * package to a link row, and that row's JSON text to the address in the present language. Where
 * this last path finds nothing, it ends in an empty string.
 */
#include "src/content/ItemTables.h"

#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/MTableRows.h"
#include "src/content/UtilLoader.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilJson.h"
#include "src/core/util/UtilText.h"

namespace tovrik {

TABLE_ROWS(MStampModel)
TABLE_ROWS(MSetItemModel)
TABLE_ROWS(MTicketModel)
TABLE_ROWS(MPointModel)
TABLE_ROWS(MSoundModel)
TABLE_ROWS(MPhotoEffectModel)
TABLE_ROWS(MStoneModel)
TABLE_ROWS(MPassModel)
TABLE_ROWS(MReleaseItemModel)
TABLE_ROWS(MReleaseItemDataModel)
TABLE_ROWS(MProductLinkModel)

std::string MStampModel::GetImagePath() const {
  return VekPath::GetABResourcesPath("stamp/" + Util::Digits(stamp_id, 6) + ".png");
}

MTicketModelMgr::List MTicketModelMgr::GetList_byItemType(int item_type) const {
  // Other item types get an empty list. Without this test they would fall on the false side of the
  // comparison below and get the ordinary tickets.
  if (item_type != ItemType::ReleaseKey && item_type != ItemType::Ticket) return {};
  return FindAllWhere([&](const Row& row) {
    // Whatever isn't a release key counts as a ticket, a row of type None included.
    const bool is_key = row.ticket_type == ProjectDefine::TicketType::ReleaseKey;
    return is_key == (item_type == ItemType::ReleaseKey);
  });
}

// ---- Sounds -----------------------------------------------------------------------------------

// None for items that are no sounds.
static ProjectDefine::SoundType SoundTypeOf(int item_type) {
  switch (item_type) {
    case ItemType::Bgm:
      return ProjectDefine::SoundType::Bgm;
    case ItemType::Se:
      return ProjectDefine::SoundType::Se;
    case ItemType::Voice:
      return ProjectDefine::SoundType::Voice;
    default:
      return ProjectDefine::SoundType::None;
  }
}

MSoundModelMgr::RowPtr MSoundModelMgr::Find(int item_type, int sound_id) const {
  // The id alone is ambiguous, so the kind must agree too: with a music 5 and a voice 5 in the
  // table, Bgm picks the music. An item type that is no sound becomes None and can match only rows
  // marked None.
  return MTable::Find(sound_id, [&](const Row& row) { return row.sound_type == SoundTypeOf(item_type); });
}

MSoundModelMgr::List MSoundModelMgr::FindList(int item_type) const {
  return FindAllWhere([&](const Row& row) { return row.sound_type == SoundTypeOf(item_type); });
}

// ---- Unlocking --------------------------------------------------------------------------------

std::vector<int> MReleaseItemModel::GetAttachmentReleaseItemDataIdList() const {
  VekDbg::Log("GetReleaseItemDataIdList() ----- ");
  std::vector<int> ids = SplitIds(attachment_release_item_data);
  // Dropped here so that no -1 goes on to a look-up by id.
  std::erase(ids, -1);
  for (const int id : ids) VekDbg::Log("GetReleaseItemDataIdList : " + std::to_string(id));
  return ids;
}

std::vector<int> MReleaseItemModel::GetReleaseItemDataIdList() const {
  std::vector<int> ids = GetAttachmentReleaseItemDataIdList();
  // The -1 filter covers only the attachments; the main id goes in front as it is. Main id 5 with
  // attachments 7, -1, 8 gives 5, 7, 8.
  ids.insert(ids.begin(), release_item_data_id);
  return ids;
}

void MReleaseItemModelMgr::Load() {
  // The rows have to be read before the log can count them.
  MTable::Load();
  VekDbg::Log("MReleaseItemModelMgr() Load : " + std::to_string(GetList().size()));
}

std::string MReleaseItemDataModel::GetReleaseItemIconName() const {
  return Util::CreateItemIconName(item_type, item_id, item_id_param1, item_id_param2);
}

std::string MReleaseItemDataModel::GetReleaseKeyItemIconName() const {
  return Util::CreateItemIconName(ItemType::ReleaseKey, release_key_item_id);
}

MReleaseItemDataModelMgr::List MReleaseItemDataModelMgr::GetFindDataList(const std::vector<int>& ids) const {
  // Walks the table and not the ids, so an id given twice doesn't repeat its row, and an id
  // without a row is passed over.
  return FindAllWhere([&](const Row& row) { return std::ranges::count(ids, row.release_item_data_id) > 0; });
}

MReleaseItemDataModelMgr::List MReleaseItemDataModelMgr::GetFindDataList_byItemType(
    int item_type, const std::vector<int>& ids) const {
  VekDbg::Log("GetFindDataList_byItemType() ----- " + ItemParam::GetItemTypeName(item_type));
  List found = GetFindDataList(ids);
  std::erase_if(found, [&](const RowPtr& row) { return row->item_type != item_type; });
  return found;
}

MReleaseItemDataModelMgr::RowPtr MReleaseItemDataModelMgr::GetFindData_byItemId(int item_type, int item_id,
                                                                                int param1,
                                                                                int param2) const {
  return FindWhere([&](const Row& row) {
    // The whole key must agree, so a caller has to pass both parameters just as the table holds
    // them.
    return row.item_type == item_type && row.item_id == item_id && row.item_id_param1 == param1 &&
           row.item_id_param2 == param2;
  });
}

MReleaseItemDataModelMgr::List MReleaseItemDataModelMgr::GetFindDataList_byZRPackageId(int package_id) const {
  return FindAllWhere([&](const Row& row) { return row.item_id == package_id; });
}

// ---- Links ------------------------------------------------------------------------------------

std::string MProductLinkModel::GetLinkURL() const {
  using Links = ProductLinkData;
  // In the order of LocalizationType, whose None is Japanese.
  static constexpr std::string Links::*LANGUAGES[] = {&Links::jp, &Links::jp, &Links::en,    &Links::fr,
                                                      &Links::de, &Links::ko, &Links::zh_TW, &Links::es};
  // A negative value turns into a huge one in this cast, so the one bound check below covers both
  // ends. Value 3 gives the French address.
  const auto language = static_cast<size_t>(CurrentLanguage());
  if (link_data.empty() || language >= std::size(LANGUAGES)) return "";
  try {
    const std::string url = engine::FromJson<Links>(link_data).*LANGUAGES[language];
    if (LANGUAGES[language] == &Links::jp) VekDbg::LogFormat("jp : {0}", {url});
    return url;
  } catch (const engine::JsonError& error) {
    // Broken JSON costs this one link: the caller sees the same empty string as for a row without
    // link data.
    VekDbg::LogError("product link " + std::to_string(product_link_id) + ": " + error.what());
    return "";
  }
}

void MProductLinkModelMgr::Load() {
  MTable::Load();
  VekDbg::Log("_data_list : " + std::to_string(GetList().size()));
  for (const RowPtr& row : GetList()) {
    VekDbg::Log(" ----- ");
    VekDbg::Log("id : " + std::to_string(row->product_link_id));
    VekDbg::Log("link_data : " + row->link_data);
  }
}

std::string MProductLinkModelMgr::GetProductLinkURL(int product_link_id) const {
  const RowPtr row = Find(product_link_id);
  return row ? row->GetLinkURL() : "";
}

std::string MProductLinkModelMgr::GetProductLinkURL_byItemData(int item_type, int item_id, int, int) const {
  switch (item_type) {
    case ItemType::Figure:
    case ItemType::FigurePose:
    case ItemType::FigureParts:
    case ItemType::Diorama:
    case ItemType::DioramaParts:
      // For these types item_id is the package's id, poses and parts included, so both parameters
      // can be left aside.
      if (const auto package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData(item_id))
        return GetProductLinkURL(package->product_link_id);
      return "";
    default:
      return "";
  }
}

}  // namespace tovrik
