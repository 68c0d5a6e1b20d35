/*
 * Fills the notice for one completed mission and switches its object on; Hide switches it off and
 * runs the registered callback. IsCanDispNotice reads that same active flag, so the object itself
 * records whether a notice is on show.
 */
#include "src/missions/MissionNoticeView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/MissionTables.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"

namespace tovrik {

ENGINE_COMPONENT(MissionNoticeView)

namespace {

const char* CategoryName(MMissionModel::MISSION_CATEGORY category) {
  using Category = MMissionModel::MISSION_CATEGORY;
  switch (category) {
    case Category::GLOBAL:
      return "トータル";
    case Category::DAILY:
      return "デイリー";
    case Category::WEEKLY:
      return "ウィークリー";
    case Category::EVENT:
      return "イベント";
  }
  return "";
}

}  // namespace

void MissionNoticeView::Show(const MMissionModel& mission) {
  GetTextData(CategoryName(mission.mission_category))->Apply_ToUI(_mission_category_name_text);
  MDataMgr::Instance().SetTextReplace(_mission_info_text, mission.name_text_id,
                                      [cnt = std::to_string(mission.cmp_cnt)](const std::string& text) {
                                        return FillText(text, {{"#CMP_CNT#", cnt}});
                                      });
  Owner().SetActive(true);
}

void MissionNoticeView::Hide() {
  // The object goes inactive before the callback runs, so a callback that asks IsCanDispNotice
  // gets true and can show the next notice at once.
  Owner().SetActive(false);
  Run(_hide_callback);
}

}  // namespace tovrik
