// The tutorial on one page.
#pragma once

#include "src/app/tutorial/TutorialManager.h"
#include "src/app/tutorial/UnMaskManager.h"

namespace engine {
class Button;
class GroupAlpha;
class UiLayer;
}  // namespace engine

namespace tovrik::Tutorial {

class CharaMessageManager;
class TutorialPartialEndDialog;
class TutorialSkipDialog;
class TutorialTipsManager;

// Runs rows one after another until one waits for the user, and tells the server about that one. It lies in
// front of the page and its footer.
class TutorialView : public Component {
 public:
  void Startup(Ref<Camera> camera, std::shared_ptr<TutorialManager> tutorial_manager);
  void EntryFindObjPageFunc(FindObjPageFunc func) { _findObjPageFunc = std::move(func); }
  void ExeTutorialScript();
  // The user has done what he was left free to do: pages say so.
  void EndUserOperation();
  void SetActiveUnMask(bool is_active);
  // What can't be seen isn't touched either.
  void SetCanvasAlpha(float alpha);
  // For pages with buttons where it usually stands, in the upper right corner.
  void MoveSkipButton(Vec2 way);
  // For developers: it is over at once. Its button is hidden.
  void OnDebugTutorialEnd();

  void OnDestroyed() override;

 private:
  using Row = TutorialManager::Row;

  bool IsPlaying() const;
  bool IsSceneToChange(const MTutorialModel& row, bool is_skipping);
  static bool IsAutoNextExeScript(const MTutorialModel& row);
  void UpdateTutorialScript(const Row& row);
  void ShowGuide(const Row& row, bool is_one_shot);
  void ShowSkipButton(const MTutorialModel& row);
  void OnTutorialSkipButton();
  void EntryButtonOneShot();
  void RemoveButtonOneShot();
  Task EntryOneShotInNextFrame();
  Task GoOnAfter(float seconds, bool is_one_shot);

  void TutorialEnd(const Row& row, bool is_skip);
  void SendApiTutorialSave(const Row& row, bool is_skip);
  void EndApiTutorialSave(const std::vector<ITutorial::TargetLockParam>& locks_before);

  Ref<UiLayer> _canvas;
  Ref<GroupAlpha> _canvas_group;
  Ref<UnMaskManager> _un_mask_manager;
  Ref<CharaMessageManager> _chara_message_manager;
  Ref<TutorialTipsManager> _tutorial_tips_manager;
  Ref<TutorialSkipDialog> _tutorial_skip_dialog;
  Ref<TutorialPartialEndDialog> _tutorial_partial_end_dialog;
  Ref<Button> _skip_button;
  Ref<Button> _debug_tutorial_end_button;
  Vec2 _skip_button_way{0};
  Ref<Image> _mask;       // keeps touches from the page
  Ref<Image> _skip_mask;  // and from everything
  std::shared_ptr<TutorialManager> _tutorial_manager;
  std::shared_ptr<TutorialPartialManager> _tutorial_partial_manager;  // the same; none for the main tutorial
  FindObjPageFunc _findObjPageFunc;
  bool _is_script_running = false;
  bool _is_user_free = false;  // until the page says that he's done
  bool _is_tutorial_end_go_home = false;
  TaskHandle _one_shot_entry;
  TaskHandle _wait;

  ENGINE_DESCRIBE(TutorialView, Component, _canvas, _canvas_group, _un_mask_manager, _chara_message_manager,
                  _tutorial_tips_manager, _tutorial_skip_dialog, _tutorial_partial_end_dialog, _skip_button,
                  _debug_tutorial_end_button, _mask, _skip_mask)
};

}  // namespace tovrik::Tutorial
