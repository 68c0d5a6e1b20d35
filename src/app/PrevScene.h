// The visited screens, for going back.
#pragma once

#include <string>
#include <vector>

namespace tovrik {

struct PrevSceneData {
  std::string scene_name;
  std::string params_str;
};

// The current screen is the last entry. Start-up screens and those that are left by a way of their own, such
// as the editor, are never recorded.
class PrevScene {
 public:
  void AddPrevSceneData(const std::string& scene_name, const std::string& params_str);
  // Where a step back leads; "Home" when there is nothing before.
  PrevSceneData GetPrevSceneData() const;
  void RemovePrevSceneData();
  void Clear() { _prev_scene_data_list.clear(); }
  const std::vector<PrevSceneData>& List() const { return _prev_scene_data_list; }

  // ---- No screen calls these ----
  // The current screen's parameters; empty for the first one.
  std::string GetHeadSceneParam() const;

 private:
  std::vector<PrevSceneData> _prev_scene_data_list;  // oldest first
};

}  // namespace tovrik
