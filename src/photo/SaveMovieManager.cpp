/*
 * Shows a movie and lets the user save, share or leave it. OpenDialog wires the buttons, switches
 * three of them off and starts the player; when that calls back, they come on after a short wait,
 * or an error dialog leads to the cancel action. A save that worked swaps its button for the
 * "used" object. IsUnsaved reads those objects, so they are also the record of what was saved.
 */
#include "src/photo/SaveMovieManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/ui/MoviePlayerManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(SaveMovieManager)

void SaveMovieManager::ShowUsed(Ref<Button> button, Ref<SceneObject> used, bool is_used) {
  button->Owner().SetActive(!is_used);
  used->SetActive(is_used);
}

void SaveMovieManager::ButtonReset() {
  ShowUsed(_save_device_button, _save_device_disable_button, false);
  ShowUsed(_save_app_button, _save_app_disable_button, false);
}

void SaveMovieManager::SetSaving(Ref<Button> button, Ref<SceneObject> used, Saving saving) {
  Util::SetButtonAct(button, [button, used, saving = std::move(saving)] {
    // Off until the save answers, so that a second tap can't start another one.
    button->SetInteractable(false);
    saving([button, used](bool is_saved) {
      // The answer may come when the button is already gone.
      if (!button) return;
      button->SetInteractable(true);
      ShowUsed(button, used, is_saved);
    });
  });
}

void SaveMovieManager::SetUsable(bool is_usable) {
  // The cancel button is left out: the user can leave while the movie still loads.
  for (const Ref<Button>& button : {_save_device_button, _save_app_button, _sns_share_button})
    button->SetInteractable(is_usable);
}

// Who taps Stop just as the movie ends by itself doesn't mean what has come there.
Task SaveMovieManager::BecomeUsable() {
  co_await Seconds{0.5f};
  SetUsable(true);
}

void SaveMovieManager::OpenDialog(const std::string& movie_path, Saving save_to_device, Saving save_to_album,
                                  Action share_action, Action cancel_action) {
  SetSaving(_save_device_button, _save_device_disable_button, std::move(save_to_device));
  SetSaving(_save_app_button, _save_app_disable_button, std::move(save_to_album));
  Util::SetButtonAct(_sns_share_button, [this, share_action = std::move(share_action)] {
    _movie_player_manager->Pause();
    Run(share_action);
  });
  Util::SetButtonAct(
      _cancel_button, [this] { OnBackKey(); }, DEFAULT_SE::CANCEL);
  // A copy, since the function below takes the original: this one serves the back key, the other
  // the error dialog.
  _cancel_action = cancel_action;
  ButtonReset();
  SetUsable(false);
  Show();
  _movie_player_manager->SetData(movie_path, [this, cancel_action = std::move(cancel_action)] {
    if (_movie_player_manager->IsFileEerror)
      _movie_player_manager->OpenCaptureErrorDialog([self = Ref(*this), cancel_action] {
        if (self) Run(cancel_action);  // the dialog is the app's: another failure may have led away
      });
    else
      StartTask(BecomeUsable());
  });
}

bool SaveMovieManager::IsUnsaved() const {
  // One way of saving is enough: a single active "used" object makes this false.
  return !_movie_player_manager->IsFileEerror && !_save_device_disable_button->IsActiveSelf() &&
         !_save_app_disable_button->IsActiveSelf();
}

std::shared_ptr<Texture> SaveMovieManager::CopyThumbnailTexture() const {
  return _movie_player_manager->IsFileEerror ? nullptr : _movie_player_manager->CopyThumbnailTexture();
}

void SaveMovieManager::OnBackKey() {
  Run(_cancel_action);
}

}  // namespace tovrik
