// Master tables as a device has them after its first download.
#pragma once

#include "platform/Storage.h"
#include "src/content/MDataMgr.h"
#include "tests/app/FreshDevice.h"

#include <iterator>
#include <map>
#include <sstream>
#include <vector>

namespace tovrik {

class Master : FreshDevice {
 public:
  // Rows by the name of their table, as JSON without the brackets around them. The other tables are empty.
  using Rows = std::initializer_list<std::pair<const std::string, std::string>>;

  Master(Rows rows = {}) { Load(rows); }
  ~Master() { MDataMgr::DropForTest(); }

  void Load(Rows rows) {
    std::map<std::string, std::string> tables(rows);
    for (const std::string& name : Names()) Write(name, R"({"record_data":[)" + tables[name] + "]}");
    MDataMgr::Instance().StartupLoad();
  }
  static std::vector<std::string> Names() {
    std::istringstream names(NAMES);
    return {std::istream_iterator<std::string>(names), {}};
  }
  static std::string PathOf(const std::string& name) {
    return VekPath::GetInstallDataPath("mdata/" + name + ".json");
  }
  static void Write(const std::string& name, const std::string& text) {
    platform::Storage::WriteFile(PathOf(name), text);
  }
  const MDataMgr* operator->() const { return &MDataMgr::Instance(); }

 private:
  static constexpr const char* NAMES =
      "m_stamp m_set_item m_ticket m_point m_sound m_text m_brand m_series m_zr_bg_light "
      "m_title m_photo_effect m_stone m_release_item m_release_item_data m_product_link "
      "m_lotra_discount m_world m_world_exclusion m_mission m_mission_cnt "
      "m_mission_point_reward m_user_lv_reward m_copyright m_zr_package m_zr_pose m_zr_parts "
      "m_pass m_zr_pose_funnel m_gallery_obj m_gallery_base m_gallery_view_camera m_honor "
      "m_individual_notice m_user_lv_exp m_contest m_app_sns_reaction_text "
      "m_app_sns_reaction_icon";
};

// The values of a field of several rows, each followed by a blank.
template <class List, class Row, class Field>
std::string Values(const List& rows, Field Row::*field) {
  std::string values;
  for (const auto& row : rows) values += std::to_string((*row).*field) + " ";
  return values;
}

}  // namespace tovrik
