// Offers to unlock the parts that a pose uses and the user lacks.
#pragma once

#include "src/content/FigureTables.h"
#include "src/economy/ReleaseKeys.h"
#include "src/ui/CostQuestion.h"

namespace engine {
class Toggle;
}

namespace tovrik {

class CmnButton;
class Scroller;

// Placed in a page and used again and again. Whoever goes back gives no answer.
class ReleaseMissingItmeDialog : public CostQuestion {
 public:
  enum class DIALOG_TYPE { POSE_RELEASE, POSE_SELECT };
  using SelectAction = std::function<void(const std::vector<ResponseItemData>& items, bool should_execute)>;

  // Before a pose is unlocked. The action gets what was unlocked now, which may be nothing.
  void ShowPartsReleaseDialogAtPoseRelease(const std::vector<MissingZRObjData>& missing,
                                           ReleaseAction end_action);
  // The same with the parts that belong to a release item.
  void ShowPartsReleaseDialogAtPoseRelease(int release_item_id, ReleaseAction end_action);
  // Before a pose is taken. Runs at once when the user wants to see no more of this today.
  void ShowPartsReleaseDialogAtPoseSelection(const std::vector<MissingZRObjData>& missing,
                                             SelectAction end_action);
  // Of the button that leaves the parts as they are, before a pose is unlocked.
  void ChangeReleasePoseOnlyButtonTextByKey(const std::string& key) { _pose_only_text_key = key; }
  void OnHideCallback() override;

  Ref<SceneObject> _warning_description_obj;  // before a pose is unlocked
  Ref<SceneObject> _dialog_disp_limit_obj;    // before one is taken
  Ref<Toggle> _dialog_disp_limit_tgl;         // not again today
  Ref<Scroller> _scroller;
  Ref<UseItemInfoView> _use_item_info_view;
  Ref<RichText> _release_key_missing_text;
  Ref<CmnButton> _parts_release_button;
  Ref<CmnButton> _pose_only_button;

 private:
  using ClosableWindow::Show;
  void Show(DIALOG_TYPE type, const ReleaseKeys::ReleaseItems& parts, const SelectAction& end_action);
  void ShowList(const ReleaseKeys::ReleaseItems& parts);
  void KeepChoiceOfToday();

  std::string _pose_only_text_key = "ポーズだけ解放する";

  ENGINE_DESCRIBE(ReleaseMissingItmeDialog, CostQuestion, _warning_description_obj, _dialog_disp_limit_obj,
                  _dialog_disp_limit_tgl, _scroller, _use_item_info_view, _release_key_missing_text,
                  _parts_release_button, _pose_only_button)
};

}  // namespace tovrik
