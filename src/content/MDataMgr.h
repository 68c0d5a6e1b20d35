// The master tables that all screens need, and look-ups over them. Whoever reads rows includes the header of
// the table's subject as well ("*Tables.h").
#pragma once

#include "src/content/MasterTables.h"
#include "src/core/Basics.h"
#include "src/core/Singleton.h"

namespace engine {
class RichText;
}

namespace tovrik {

struct LocalizationTextData;
struct MReleaseItemDataModel;
struct MZRPackageModel;
struct ResponseItemData;

// What every kind of item has in its own table. All zero and empty for an item without a row.
struct ItemCommonData {
  int brand_id = 0;
  int series_id = 0;
  int title_id = 0;
  int max_num = 0;
  int rank = 0;
  int change_gold = 0;
  int disp_name_id = 0;
  std::string disp_name;  // in the present language
  int description_id = 0;
  int cost = 0;
  std::string code_name;
  int sort_order = 0;
  std::string release_date;
};

// Look-ups find nothing before the tables are loaded.
class MDataMgr : public Singleton<MDataMgr> {
 public:
  MDataMgr();
  ~MDataMgr();

  // Loads all tables, also once more. Throws in the end when one was damaged, or is missing though the app
  // can't do without. Damaged ones are deleted: once they have been fetched anew, it can be called again.
  void StartupLoad();

#define TABLE_GETTER(Manager)           \
  const Manager& Get##Manager() const { \
    return _tables.Get<Manager>();      \
  }
  STARTUP_TABLES(TABLE_GETTER)
#undef TABLE_GETTER

  // ---- Texts, in the present language. A label keeps what it shows when there is none. ----
  using TextData = std::shared_ptr<LocalizationTextData>;
  TextData GetTextData(int text_id) const;
  std::string GetTextString(int text_id) const;
  void SetText(Ref<RichText> label, int text_id) const;
  void SetText(Ref<RichText> label, const TextData& text) const;
  void SetTextReplace(Ref<RichText> label, int text_id,
                      const std::function<std::string(const std::string&)>& replace) const;

  // ---- Names ----
  int GetDispNameId_byBrandId(int brand_id) const;
  int GetDispNameId_bySeriesId(int series_id) const;
  int GetDispNameId_byTitleId(int title_id) const;
  std::string GetBrandName(int brand_id) const;
  std::string GetSeriesName(int series_id) const;
  std::string GetTitleName(int title_id) const;
  TextData GetTitleData(int title_id) const;
  void SetBrandName(Ref<RichText> label, int brand_id) const;
  void SetTitleName(Ref<RichText> label, int title_id) const;
  // A negative id stands for the world of everything.
  std::string GetWorldName(int world_id) const;
  void SetWorldName(Ref<RichText> label, int world_id) const;

  // ---- Items, by their key ----
  std::string GetItemName(int item_type, int item_id, int param1, int param2) const;
  TextData GetItemNameTextData(int item_type, int item_id, int param1, int param2) const;
  void SetTextItemName(Ref<RichText> label, int item_type, int item_id, int param1, int param2) const;
  void SetTextItemCodeName(Ref<RichText> label, const ItemCommonData& item, bool is_enpty_hide) const;
  void SetTextItemCodeName(Ref<RichText> label, int item_type, int item_id, int param1, int param2,
                           bool is_enpty_hide) const;
  // Poses and parts have one only while their package is released.
  ItemCommonData GetItemCommonData(int item_type, int item_id, int param1, int param2) const;
  bool IsDataExistMTable(int item_type, int item_id, int param1, int param2) const;
  static int GetItemTypeForZRType(int package_type);

  // ---- What belongs to a world; nothing belongs to one that isn't there ----
  using ItemList = std::vector<std::shared_ptr<ResponseItemData>>;
  using PackageList = std::vector<std::shared_ptr<const MZRPackageModel>>;
  PackageList FilterPackageList_ForWorldId(int world_id, const PackageList& packages) const;
  ItemList FilterItemDataList_ForWorldId(int world_id, const ItemList& items) const;
  // Each once. The items are of one type.
  ItemList FilterItemDataList_ForWorldIdList(const std::vector<int>& world_ids, const ItemList& items) const;

  // ---- What a release item unlocks ----
  using ReleaseItemData = std::shared_ptr<const MReleaseItemDataModel>;
  ReleaseItemData FindReleaseItemDataByReleaseItemId(int release_item_id) const;
  std::vector<ReleaseItemData> GetAttachmentReleaseItemDataIdList(int item_type, int release_item_id) const;

  // ---- No screen calls these ----
  template <class Manager>
  const Manager& GetModelMgr() const {
    return _tables.Get<Manager>();
  }
  void SetText_TimeWordRep(Ref<RichText> label, int text_id, const std::string& time_stamp) const;
  void SetSeriesName(Ref<RichText> label, int series_id) const;
  std::string GetItemCodeName(int item_type, int item_id, int param1, int param2) const;
  int GetReleaseKeyItemIdByReleaseItemId(int release_item_id) const;  // -1: none

 private:
  MasterTables _tables;
};

}  // namespace tovrik
