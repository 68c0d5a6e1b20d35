// Where the user chooses the world that something new is made in.
#pragma once

#include "src/app/PageBase.h"
#include "src/browse/WorldSelectListView.h"

namespace tovrik {

class WorldInfoView;

// Of a diorama. TRANSITION_PARAM is the parameter text for the editor, with "#" for "=" and "/" for ",".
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

 protected:
  virtual void Play(int world_id) const;
  // Of the tutorial that may begin here.
  virtual ProjectDefine::TutorialSceneNo GetTutorialSceneNo() const;

 private:
  void OnSelectWorld(const WorldSelectListView::Row& row);
  void OnCloseInfo();

  ENGINE_DESCRIBE(WorldSelectPage, PageBase, _world_select_list_view, _world_info_view, _filter_button,
                  _sort_button, _world_filter_dialog, _sort_dialog)
};

// Of an exhibition room.
class WorldSelectGalleryPage : public WorldSelectPage {
 protected:
  void Play(int world_id) const override;
  ProjectDefine::TutorialSceneNo GetTutorialSceneNo() const override;

  ENGINE_DESCRIBE(WorldSelectGalleryPage, WorldSelectPage)
};

}  // namespace tovrik
