// Items that are no figures, what unlocks them, and links to products.
#pragma once

#include "src/content/MTable.h"
#include "src/core/ItemParam.h"
#include "src/core/ProjectDefine.h"

namespace tovrik {

// What the rows of most items have.
struct MItemModel : MModelBase {
  // MDataMgr::GetItemCommonData copies these by name. It tests for brand_id at compile time, so
  // renaming that field here would drop brand, series, title and description from the result
  // without a compile error.
  int description_id = 0;
  int brand_id = 0;
  int series_id = 0;
  int title_id = 0;
  std::string code_name;
  int max_num = 0;
  int rank = 0;
  int change_gold = 0;
  MODEL_FIELDS(MItemModel, description_id, brand_id, series_id, title_id, code_name, max_num, rank,
               change_gold)
};
// Names MItemModel as a base in the Boost.Describe data, which lets code that walks the members
// ask for the inherited ones too. A field missing from the list stays unknown to such code, so a
// new field has to be added in both places.
#define ITEM_FIELDS(Row, ...) BOOST_DESCRIBE_CLASS(Row, (::tovrik::MItemModel), (__VA_ARGS__), (), ())

struct MStampModel : MItemModel {
  enum class DISP_TYPE : int32_t { NORMAL = 0, ADD = 1 };
  BOOST_DESCRIBE_NESTED_ENUM(DISP_TYPE, NORMAL, ADD)

  int stamp_id = 0;
  int stamp_type = 0;
  int stamp_name_id = 0;
  float def_scale = 0;  // percent
  DISP_TYPE disp_type = DISP_TYPE::NORMAL;
  // The description takes over this spelling as the field's name, so respelling it changes what
  // code going by the description sees.
  std::string crerate_date;
  std::string hash_tag_ids;
  std::string copyright_ids;
  int sort_order = 0;
  std::string release_date;
  ITEM_FIELDS(MStampModel, stamp_id, stamp_type, stamp_name_id, def_scale, disp_type, crerate_date,
              hash_tag_ids, copyright_ids, sort_order, release_date)

  std::string GetImagePath() const;  // inside its bundle
};

class MStampModelMgr : public MTable<MStampModel, "m_stamp", &MStampModel::stamp_id> {
 public:
  // ---- No screen calls these ----
  int GetStampNum() const { return static_cast<int>(GetList().size()); }
  const List& GetMStampList() const { return GetList(); }
};

// Has nothing but a name to show: TakeRow copies nothing from it, and MDataMgr::IsDataExistMTable
// answers false for sets.
struct MSetItemModel : MModelBase {
  int set_item_id = 0;
  int item_set_name_id = 0;
  MODEL_FIELDS(MSetItemModel, set_item_id, item_set_name_id)
};

class MSetItemModelMgr : public MTable<MSetItemModel, "m_set_item", &MSetItemModel::set_item_id> {
 public:
  // ---- No screen calls these ----
  const List& GetMSetItemList() const { return GetList(); }
};

// Release keys are tickets too.
struct MTicketModel : MItemModel {
  int ticket_id = 0;
  // Splits the table in two: ReleaseKey rows are the keys, and GetList_byItemType counts the
  // others as tickets.
  ProjectDefine::TicketType ticket_type = ProjectDefine::TicketType::None;
  int ticket_name_id = 0;
  ITEM_FIELDS(MTicketModel, ticket_id, ticket_type, ticket_name_id)
};

class MTicketModelMgr : public MTable<MTicketModel, "m_ticket", &MTicketModel::ticket_id> {
 public:
  // ---- No screen calls these ----
  // For ItemType::ReleaseKey and ItemType::Ticket.
  List GetList_byItemType(int item_type) const;
};

struct MPointModel : MItemModel {
  // Doubles as the place in lists, since the row has no sort_order.
  int point_id = 0;
  ProjectDefine::PointType point_type = ProjectDefine::PointType::None;
  int point_name_id = 0;
  ITEM_FIELDS(MPointModel, point_id, point_type, point_name_id)
};

class MPointModelMgr : public MTable<MPointModel, "m_point", &MPointModel::point_id> {};

// Music, effects and voices count their ids each for themselves.
struct MSoundModel : MItemModel {
  int sound_id = 0;
  // Second half of the key: the same sound_id may stand for a piece of music and for a voice.
  ProjectDefine::SoundType sound_type = ProjectDefine::SoundType::None;
  int sound_name_id = 0;
  std::string release_date;
  // VisitRow passes sound_id as the order, so this value doesn't get into ItemCommonData.
  int sort_order = 0;
  ITEM_FIELDS(MSoundModel, sound_id, sound_type, sound_name_id, release_date, sort_order)
};

class MSoundModelMgr : public MTable<MSoundModel, "m_sound", &MSoundModel::sound_id> {
 public:
  // Hides the Find of MTable, so a plain call through this class can't look up a sound by its id
  // alone; the definition has to write MTable::Find to reach it.
  RowPtr Find(int item_type, int sound_id) const;

  // ---- No screen calls these ----
  List FindList(int item_type) const;
};

struct MPhotoEffectModel : MItemModel {
  int photo_effect_id = 0;
  ProjectDefine::PhotoEffectType photo_effect_type{};
  std::string shader_name;
  std::string shader_param_color;
  int disp_name_id = 0;
  std::string release_date;
  int sort_order = 0;
  ITEM_FIELDS(MPhotoEffectModel, photo_effect_id, photo_effect_type, shader_name, shader_param_color,
              disp_name_id, release_date, sort_order)
};

class MPhotoEffectModelMgr
    : public MTable<MPhotoEffectModel, "m_photo_effect", &MPhotoEffectModel::photo_effect_id> {};

struct MStoneModel : MItemModel {
  int stone_id = 0;
  int stone_type = 0;
  int stone_name_id = 0;
  ITEM_FIELDS(MStoneModel, stone_id, stone_type, stone_name_id)
};

class MStoneModelMgr : public MTable<MStoneModel, "m_stone", &MStoneModel::stone_id> {};

// Stands outside MItemModel, with a name and a description only; VisitRow has no case that reads
// passes.
struct MPassModel : MModelBase {
  static constexpr bool HAS_UNIQUE_KEY = true;
  int pass_id = 0;
  int name_id = 0;
  int description_id = 0;
  MODEL_FIELDS(MPassModel, pass_id, name_id, description_id)
};

class MPassModelMgr : public MTable<MPassModel, "m_pass", &MPassModel::pass_id> {};

// What is unlocked together.
struct MReleaseItemModel : MModelBase {
  int release_item_id = 0;
  // The main entry. MDataMgr::GetReleaseKeyItemIdByReleaseItemId follows this one and not the
  // attachments.
  int release_item_data_id = 0;
  // Several ids in one text, split anew on each call; entries of -1 are skipped.
  std::string attachment_release_item_data;
  MODEL_FIELDS(MReleaseItemModel, release_item_id, release_item_data_id, attachment_release_item_data)

  std::vector<int> GetAttachmentReleaseItemDataIdList() const;
  std::vector<int> GetReleaseItemDataIdList() const;  // the main one first
};

class MReleaseItemModelMgr
    : public MTable<MReleaseItemModel, "m_release_item", &MReleaseItemModel::release_item_id> {
 public:
  // MDataMgr::StartupLoad calls this through MAnyTable, so it must stay an override for the count
  // to be logged.
  void Load() override;
  RowPtr GetFindData(int release_item_id) const { return Find(release_item_id); }
};

// An item that can be unlocked, and how many of which key that takes.
struct MReleaseItemDataModel : MModelBase {
  int release_item_data_id = 0;
  int item_type = 0;
  // For poses and parts this is the package's id, and item_id_param1 picks the one within it:
  // FigurePose, 12, 3 means pose 3 of package 12.
  int item_id = 0;
  int item_id_param1 = 0;
  // Part of the key in GetFindData_byItemId, though MDataMgr's look-ups of names and common data
  // take no account of it.
  int item_id_param2 = 0;
  // A ticket_id, as keys are rows of the ticket table.
  int release_key_item_id = 0;
  int needs_release_key_num = 0;
  MODEL_FIELDS(MReleaseItemDataModel, release_item_data_id, item_type, item_id, item_id_param1,
               item_id_param2, release_key_item_id, needs_release_key_num)

  // ---- No screen calls these ----
  int GetItemType() const { return item_type; }
  std::string GetReleaseItemIconName() const;
  std::string GetReleaseKeyItemIconName() const;
};

class MReleaseItemDataModelMgr : public MTable<MReleaseItemDataModel, "m_release_item_data",
                                               &MReleaseItemDataModel::release_item_data_id> {
 public:
  RowPtr GetFindData(int release_item_data_id) const { return Find(release_item_data_id); }
  // In the order of the table.
  List GetFindDataList(const std::vector<int>& ids) const;
  List GetFindDataList_byItemType(int item_type, const std::vector<int>& ids) const;
  RowPtr GetFindData_byItemId(int item_type, int item_id, int param1, int param2) const;

  // ---- No screen calls these ----
  List GetFindDataList_byZRPackageId(int package_id) const;
};

struct MProductLinkModel : MModelBase {
  int product_link_id = 0;
  std::string link_data;  // a ProductLinkData
  MODEL_FIELDS(MProductLinkModel, product_link_id, link_data)

  std::string GetLinkURL() const;  // in the present language; may be empty
};

struct ProductLinkData {
  // GetLinkURL picks one of these by pointer to member, in the order of its own LANGUAGES array,
  // so their order here is free for it. A new language needs a field, an entry in the description
  // below and one in LANGUAGES.
  std::string jp, en, fr, de, ko, zh_TW, es;
  BOOST_DESCRIBE_CLASS(ProductLinkData, (), (jp, en, fr, de, ko, zh_TW, es), (), ())
};

class MProductLinkModelMgr
    : public MTable<MProductLinkModel, "m_product_link", &MProductLinkModel::product_link_id> {
 public:
  void Load() override;
  // The address of the product page; empty when there is none.
  std::string GetProductLinkURL(int product_link_id) const;
  std::string GetProductLinkURL_byItemData(int item_type, int item_id, int param1, int param2) const;
};

}  // namespace tovrik
