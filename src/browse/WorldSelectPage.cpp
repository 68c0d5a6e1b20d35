/*
 * Joins the world list, its filter and sort dialogs and the info view, and opens the next scene
 * when the user plays a world. A chosen row shows the info view, whose buttons lead to Play and
 * OnCloseInfo; a null row hides it. Both cases go through OnSelectWorld, which also fits the
 * list's lower edge to the info view. The gallery page shares all this and replaces the scene, the
 * music and the tutorial.
 */
#include "src/browse/WorldSelectPage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/browse/WorldInfoView.h"
#include "src/core/ProjectDefine.h"
#include "src/core/VekDbg.h"
#include "src/net/UserData.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(WorldSelectPage)
ENGINE_COMPONENT(WorldSelectGalleryPage)

static constexpr const char* SAVE_NAME = "WorldSelectGalleryFilter";  // of what is left out, and of the order

// On the way from one page with this music to the next.
void WorldSelectPage::OnPlayBgm() {
  SoundManager::PlayEditBGM();
}

void WorldSelectPage::StartFrame() {
  PageBase::StartFrame();
  _params = GetParams<Params>();
  using Sort::SortDialog;
  using Sort::SortType;
  // WorldSelectGalleryPage runs this too, so both pages share one saved filter and order. The
  // dialogs below have to be given the same SAVE_NAME.
  _world_select_list_view->SetData(
      WorldFilterDialog::LoadFilterData(SAVE_NAME),
      SortDialog::LoadSortData(SAVE_NAME, Sort::SortOrder::Up, SortType::ReleaseDate),
      [this](const WorldSelectListView::Row& row) { OnSelectWorld(row); });
  Util::SetButtonAct(_filter_button, [this] {
    _world_filter_dialog->OpneDialog(
        [this](const FigureFilter::FigureFilterData& filter) {
          _world_select_list_view->SetFigureFilterData(filter);
          // The list has dropped its choice without calling back, so the info view would go on
          // showing a world that is no longer chosen.
          OnSelectWorld(nullptr);
        },
        SAVE_NAME);
  });
  Util::SetButtonAct(_sort_button, [this] {
    _sort_dialog->OpneDialog(
        {SortType::ReleaseDate, SortType::HaveItemNum, SortType::CreateDioramaNum},
        [this](const Sort::SortData& sort) {
          _world_select_list_view->SetSortData(sort);
          OnSelectWorld(nullptr);
        },
        SAVE_NAME);
  });
  StartTutorial(GetTutorialSceneNo());
  VekApp::Instance().FadeInScene();
}

void WorldSelectPage::OnSelectWorld(const WorldSelectListView::Row& row) {
  if (row) {
    // The id is copied for the callback: `row` refers to the list's present choice, which the next
    // tap changes.
    const int world_id = row->_model->world_id;
    _world_info_view->SetData(
        *row->_model, [this, world_id] { Play(world_id); }, [this] { OnCloseInfo(); });
  } else {
    _world_info_view->Hide();
  }
  // With no row the list gets its full height back.
  _world_select_list_view->SetBottom(row ? _world_info_view->Owner().Rect().Height() : 0);
}

void WorldSelectPage::OnCloseInfo() {
  // This doesn't call back either, so the info view is hidden by the next line.
  _world_select_list_view->SetDisableSelect();
  OnSelectWorld(nullptr);
}

void WorldSelectPage::Play(int world_id) const {
  // The chosen world reaches the editor through UserData, not through the parameters, so it is set
  // before the scene is loaded.
  UserData::Instance()._select_world_id = world_id;
  std::string params = _params.TRANSITION_PARAM.value_or("");
  // "a#1/b#2" becomes "a=1,b=2". Without a TRANSITION_PARAM the text stays empty.
  std::ranges::replace(params, '#', '=');
  std::ranges::replace(params, '/', ',');
  VekDbg::LogFormat("ABC TRANSITION_PARAM aaa : {0}", {params});
  VekApp::Instance().LoadScene("zr_edit", params);
}

void WorldSelectGalleryPage::Play(int world_id) const {
  // Kept apart from the editor's choice, which this leaves as it was.
  UserData::Instance()._select_gallery_world_id = world_id;
  VekApp::Instance().LoadScene("gallery");
}

// ---- Tutorials --------------------------------------------------------------------------------

ProjectDefine::TutorialSceneNo WorldSelectPage::GetTutorialSceneNo() const {
  return ProjectDefine::TutorialSceneNo::WorldSelect;
}

ProjectDefine::TutorialSceneNo WorldSelectGalleryPage::GetTutorialSceneNo() const {
  return ProjectDefine::TutorialSceneNo::None;
}

Ref<SceneObject> WorldSelectPage::FindTutorialGuidTargetObj(int script_no,
                                                            const std::vector<std::string>& params) {
  using enum ProjectDefine::TutorialScriptNo;
  switch (static_cast<ProjectDefine::TutorialScriptNo>(script_no)) {
    case WorldSelectListGuid:
      return _world_select_list_view->FindWorldSelectListItemObj(params.empty() ? "" : params.front());
    case WorldSelectPlayButtonGuid:
      return _world_info_view->GetPlayButtonObj();
    default:
      return nullptr;
  }
}

}  // namespace tovrik
