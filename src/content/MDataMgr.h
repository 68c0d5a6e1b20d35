// The master tables that all screens need, and look-ups over them. The others are loaded by those who use
// them: MLotraModelMgr, MShopModelMgr, MExchangeModelMgr, MExchangeShopModelMgr, MLoginBonusModelMgr,
// MHomeBannerModelMgr, MTutorialModelMgr, MTutorialPartialModelMgr and MAutoCameraModelMgr.
#pragma once

#include "src/content/EconomyTables.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MissionTables.h"
#include "src/content/SocialTables.h"
#include "src/content/TextTables.h"
#include "src/core/Singleton.h"

#include <tuple>

namespace tovrik {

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

  template <class Manager>
  const Manager& GetModelMgr() const {
    return std::get<Manager>(_tables);
  }
  auto& GetMStampModelMgr() const { return GetModelMgr<MStampModelMgr>(); }
  auto& GetMSetItemModelMgr() const { return GetModelMgr<MSetItemModelMgr>(); }
  auto& GetMTicketModelMgr() const { return GetModelMgr<MTicketModelMgr>(); }
  auto& GetMPointModelMgr() const { return GetModelMgr<MPointModelMgr>(); }
  auto& GetMSoundModelMgr() const { return GetModelMgr<MSoundModelMgr>(); }
  auto& GetMTextModelMgr() const { return GetModelMgr<MTextModelMgr>(); }
  auto& GetMBrandModelMgr() const { return GetModelMgr<MBrandModelMgr>(); }
  auto& GetMSeriesModelMgr() const { return GetModelMgr<MSeriesModelMgr>(); }
  auto& GetMZRBgLightModelMgr() const { return GetModelMgr<MZRBgLightModelMgr>(); }
  auto& GetMTitleModelMgr() const { return GetModelMgr<MTitleModelMgr>(); }
  auto& GetMPhotoEffectModelMgr() const { return GetModelMgr<MPhotoEffectModelMgr>(); }
  auto& GetMStoneModelMgr() const { return GetModelMgr<MStoneModelMgr>(); }
  auto& GetMReleaseItemModelMgr() const { return GetModelMgr<MReleaseItemModelMgr>(); }
  auto& GetMReleaseItemDataModelMgr() const { return GetModelMgr<MReleaseItemDataModelMgr>(); }
  auto& GetMProductLinkModelMgr() const { return GetModelMgr<MProductLinkModelMgr>(); }
  auto& GetMLotraDiscountModelMgr() const { return GetModelMgr<MLotraDiscountModelMgr>(); }
  auto& GetMWorldModelMgr() const { return GetModelMgr<MWorldModelMgr>(); }
  auto& GetMWorldExclusionModelMgr() const { return GetModelMgr<MWorldExclusionModelMgr>(); }
  auto& GetMZRPackageModelMgr() const { return GetModelMgr<MZRPackageModelMgr>(); }
  auto& GetMZRPoseModelMgr() const { return GetModelMgr<MZRPoseModelMgr>(); }
  auto& GetMZRPartsModelMgr() const { return GetModelMgr<MZRPartsModelMgr>(); }
  auto& GetMGalleryObjModelMgr() const { return GetModelMgr<MGalleryObjModelMgr>(); }
  auto& GetMGalleryBaseModelMgr() const { return GetModelMgr<MGalleryBaseModelMgr>(); }
  auto& GetMHonorHolder() const { return GetModelMgr<MHonorHolder>(); }
  auto& GetMIndividualNoticeHolder() const { return GetModelMgr<MIndividualNoticeHolder>(); }
  auto& GetMUserLvExpHolder() const { return GetModelMgr<MUserLvExpHolder>(); }
  auto& GetMContestHolder() const { return GetModelMgr<MContestHolder>(); }
  auto& GetMAppSNSReactionTextHolder() const { return GetModelMgr<MAppSNSReactionTextHolder>(); }
  auto& GetMAppSNSReactionIconHolder() const { return GetModelMgr<MAppSNSReactionIconHolder>(); }

  // ---- Texts, in the present language. A label keeps what it shows when there is none. ----
  using TextData = MTextModelMgr::TextData;
  TextData GetTextData(int text_id) const;
  std::string GetTextString(int text_id) const;
  void SetText(Ref<RichText> label, int text_id) const;
  void SetText(Ref<RichText> label, const TextData& text) const;
  void SetTextReplace(Ref<RichText> label, int text_id,
                      const MTextModelMgr::ReplaceTextDelegate& replace) const;
  void SetText_TimeWordRep(Ref<RichText> label, int text_id, const std::string& time_stamp) const;

  // ---- Names ----
  int GetDispNameId_byBrandId(int brand_id) const { return GetMBrandModelMgr().FindDispNameId(brand_id); }
  int GetDispNameId_bySeriesId(int series_id) const { return GetMSeriesModelMgr().FindDispNameId(series_id); }
  int GetDispNameId_byTitleId(int title_id) const { return GetMTitleModelMgr().FindDispNameId(title_id); }
  std::string GetBrandName(int brand_id) const;
  std::string GetSeriesName(int series_id) const;
  std::string GetTitleName(int title_id) const;
  TextData GetTitleData(int title_id) const;
  void SetBrandName(Ref<RichText> label, int brand_id) const;
  void SetSeriesName(Ref<RichText> label, int series_id) const;
  void SetTitleName(Ref<RichText> label, int title_id) const;
  // A negative id stands for the world of everything.
  std::string GetWorldName(int world_id) const;
  void SetWorldName(Ref<RichText> label, int world_id) const;

  // ---- Items, by their key ----
  std::string GetItemName(int item_type, int item_id, int param1, int param2) const;
  TextData GetItemNameTextData(int item_type, int item_id, int param1, int param2) const;
  void SetTextItemName(Ref<RichText> label, int item_type, int item_id, int param1, int param2) const;
  std::string GetItemCodeName(int item_type, int item_id, int param1, int param2) const;
  void SetTextItemCodeName(Ref<RichText> label, const ItemCommonData& item, bool is_enpty_hide) const;
  void SetTextItemCodeName(Ref<RichText> label, int item_type, int item_id, int param1, int param2,
                           bool is_enpty_hide) const;
  // Poses and parts have one only while their package is released.
  ItemCommonData GetItemCommonData(int item_type, int item_id, int param1, int param2) const;
  bool IsDataExistMTable(int item_type, int item_id, int param1, int param2) const;
  static int GetItemTypeForZRType(int package_type);

  // ---- What belongs to a world; nothing belongs to one that isn't there ----
  using ItemList = std::vector<std::shared_ptr<ResponseItemData>>;
  MZRPackageModelMgr::List FilterPackageList_ForWorldId(int world_id,
                                                        const MZRPackageModelMgr::List& packages) const;
  ItemList FilterItemDataList_ForWorldId(int world_id, const ItemList& items) const;
  // Each once. The items are of one type.
  ItemList FilterItemDataList_ForWorldIdList(const std::vector<int>& world_ids, const ItemList& items) const;

  // ---- What a release item unlocks ----
  MReleaseItemDataModelMgr::RowPtr FindReleaseItemDataByReleaseItemId(int release_item_id) const;
  int GetReleaseKeyItemIdByReleaseItemId(int release_item_id) const;  // -1: none
  MReleaseItemDataModelMgr::List GetAttachmentReleaseItemDataIdList(int item_type, int release_item_id) const;

 private:
  // In the order in which they are loaded.
  std::tuple<MStampModelMgr, MSetItemModelMgr, MTicketModelMgr, MPointModelMgr, MSoundModelMgr, MTextModelMgr,
             MBrandModelMgr, MSeriesModelMgr, MZRBgLightModelMgr, MTitleModelMgr, MPhotoEffectModelMgr,
             MStoneModelMgr, MReleaseItemModelMgr, MReleaseItemDataModelMgr, MProductLinkModelMgr,
             MLotraDiscountModelMgr, MWorldModelMgr, MWorldExclusionModelMgr, MMissionModelMgr,
             MMissionCntModelMgr, MMissionPointRewardModelMgr, MUserLvRewardModelMgr, MCopyrightModelMgr,
             MZRPackageModelMgr, MZRPoseModelMgr, MZRPartsModelMgr, MPassModelMgr, MZRPoseFunnelModelMgr,
             MGalleryObjModelMgr, MGalleryBaseModelMgr, MGalleryViewCameraModelMgr, MHonorHolder,
             MIndividualNoticeHolder, MUserLvExpHolder, MContestHolder, MAppSNSReactionTextHolder,
             MAppSNSReactionIconHolder>
      _tables;
};

}  // namespace tovrik
