/*
 * Keeps the trail of visited screens as a stack with the current one at the end. Adding a screen
 * may extend the trail, shorten it or just renew the parameters of its last entry, so neighbours
 * differ in name.
 */
#include "src/app/PrevScene.h"

#include <boost/algorithm/string/predicate.hpp>

#include <algorithm>

namespace tovrik {

void PrevScene::AddPrevSceneData(const std::string& scene_name, const std::string& params_str) {
  static constexpr const char* IGNORED[] = {"Splash",  "title",   "download",
                                            "zr_edit", "gallery", "release_item_checker"};
  if (std::ranges::any_of(IGNORED, [&](const char* name) { return boost::iequals(scene_name, name); }))
    return;

  // With Home and A in the list, adding B gives Home, A, B. Adding Home instead drops A and renews
  // Home's parameters, and adding A again only replaces A's.
  auto& list = _prev_scene_data_list;
  // Walking forward to the screen before the current one is a step back.
  if (list.size() > 1 && list.back().scene_name != scene_name &&
      list[list.size() - 2].scene_name == scene_name)
    list.pop_back();
  if (!list.empty() && list.back().scene_name == scene_name)
    list.back().params_str = params_str;
  else
    list.push_back({scene_name, params_str});
}

PrevSceneData PrevScene::GetPrevSceneData() const {
  const size_t count = _prev_scene_data_list.size();
  return count > 1 ? _prev_scene_data_list[count - 2] : PrevSceneData{"Home", ""};
}

void PrevScene::RemovePrevSceneData() {
  if (!_prev_scene_data_list.empty()) _prev_scene_data_list.pop_back();
}

std::string PrevScene::GetHeadSceneParam() const {
  return _prev_scene_data_list.size() > 1 ? _prev_scene_data_list.back().params_str : "";
}

}  // namespace tovrik
