// Where the user chooses the world that something new is made in.
#pragma once

#include "src/app/PageBase.h"
#include "src/browse/WorldSelectListView.h"

namespace tovrik {

class WorldInfoView;

// Of a diorama.
class WorldSelectPage : public PageBase {
 public:
  struct Params {
    // The text for the editor, with "#" for "=" and "/" for ",".
    std::optional<std::string> TRANSITION_PARAM;
    BOOST_DESCRIBE_CLASS(Params, (), (TRANSITION_PARAM), (), ())
  };
  void StartFrame() override;
  void OnPlayBgm() override;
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

  Params _params;

  ENGINE_DESCRIBE(WorldSelectPage, PageBase, _world_select_list_view, _world_info_view, _filter_button,
                  _sort_button, _world_filter_dialog, _sort_dialog)
};

// Of an exhibition room.
class WorldSelectGalleryPage : public WorldSelectPage {
 public:
  void OnPlayBgm() override { PageBase::OnPlayBgm(); }

 protected:
  void Play(int world_id) const override;
  ProjectDefine::TutorialSceneNo GetTutorialSceneNo() const override;

  ENGINE_DESCRIBE(WorldSelectGalleryPage, WorldSelectPage)
};

}  // namespace tovrik
