// Where the user chooses the world that a new diorama is made in.
#pragma once

#include "src/app/PageBase.h"
#include "src/browse/WorldSelectListView.h"

namespace tovrik {

class WorldInfoView;

// TRANSITION_PARAM is the parameter text for the editor, with "#" for "=" and "/" for ",".
class WorldSelectPage : public PageBase {
 public:
  void StartFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

  Ref<WorldSelectListView> _world_select_list_view;
  Ref<WorldInfoView> _world_info_view;
  Ref<Button> _filter_button;
  Ref<Button> _sort_button;
  Ref<WorldFilterDialog> _world_filter_dialog;
  Ref<Sort::SortDialog> _sort_dialog;

 private:
  void OnSelectWorld(const WorldSelectListView::Row& row);
  void OnCloseInfo();
  void Play(int world_id) const;

  ENGINE_DESCRIBE(WorldSelectPage, PageBase, _world_select_list_view, _world_info_view, _filter_button,
                  _sort_button, _world_filter_dialog, _sort_dialog)
};

}  // namespace tovrik
