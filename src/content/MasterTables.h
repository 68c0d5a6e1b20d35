// The list of all master tables. A new one stands by its subject in "*Tables.h" and is named here: whatever
// goes over the tables or hands one out reads this list.
#pragma once

#include <memory>
#include <span>
#include <vector>

namespace tovrik {

class MAnyTable;

// clang-format off
// What all screens need, by the managers' classes and in the order in which it is loaded.
#define STARTUP_TABLES(TABLE) \
  TABLE(MStampModelMgr) \
  TABLE(MSetItemModelMgr) \
  TABLE(MTicketModelMgr) \
  TABLE(MPointModelMgr) \
  TABLE(MSoundModelMgr) \
  TABLE(MTextModelMgr) \
  TABLE(MBrandModelMgr) \
  TABLE(MSeriesModelMgr) \
  TABLE(MZRBgLightModelMgr) \
  TABLE(MTitleModelMgr) \
  TABLE(MPhotoEffectModelMgr) \
  TABLE(MStoneModelMgr) \
  TABLE(MReleaseItemModelMgr) \
  TABLE(MReleaseItemDataModelMgr) \
  TABLE(MProductLinkModelMgr) \
  TABLE(MLotraDiscountModelMgr) \
  TABLE(MWorldModelMgr) \
  TABLE(MWorldExclusionModelMgr) \
  TABLE(MMissionModelMgr) \
  TABLE(MMissionCntModelMgr) \
  TABLE(MMissionPointRewardModelMgr) \
  TABLE(MUserLvRewardModelMgr) \
  TABLE(MCopyrightModelMgr) \
  TABLE(MZRPackageModelMgr) \
  TABLE(MZRPoseModelMgr) \
  TABLE(MZRPartsModelMgr) \
  TABLE(MPassModelMgr) \
  TABLE(MZRPoseFunnelModelMgr) \
  TABLE(MGalleryObjModelMgr) \
  TABLE(MGalleryBaseModelMgr) \
  TABLE(MGalleryViewCameraModelMgr) \
  TABLE(MHonorHolder) \
  TABLE(MIndividualNoticeHolder) \
  TABLE(MUserLvExpHolder) \
  TABLE(MContestHolder) \
  TABLE(MAppSNSReactionTextHolder) \
  TABLE(MAppSNSReactionIconHolder)

// What those load who use it.
#define LATER_TABLES(TABLE) \
  TABLE(MLotraModelMgr) \
  TABLE(MShopModelMgr) \
  TABLE(MShopBannerModelMgr) \
  TABLE(MExchangeModelMgr) \
  TABLE(MExchangeShopModelMgr) \
  TABLE(MLoginBonusModelMgr) \
  TABLE(MHomeBannerModelMgr) \
  TABLE(MTutorialModelMgr) \
  TABLE(MTutorialPartialModelMgr) \
  TABLE(MAutoCameraModelMgr)
// clang-format on

#define DECLARE_TABLE(Manager) class Manager;
STARTUP_TABLES(DECLARE_TABLE)
LATER_TABLES(DECLARE_TABLE)

// One manager of each table, empty until it is loaded.
class MasterTables {
 public:
  MasterTables();
  ~MasterTables();

  template <class Manager>
  const Manager& Get() const;
  std::span<MAnyTable* const> Startup() const;
  std::span<MAnyTable* const> All() const { return _all; }

 private:
  struct Managers;
  std::unique_ptr<Managers> _managers;
  std::vector<MAnyTable*> _all;
};

#define DECLARE_GETTER(Manager) \
  template <>                   \
  const Manager& MasterTables::Get<Manager>() const;
STARTUP_TABLES(DECLARE_GETTER)
LATER_TABLES(DECLARE_GETTER)

#undef DECLARE_TABLE
#undef DECLARE_GETTER

}  // namespace tovrik
