// The movie that was just filmed: the user looks at it, keeps it, shares it or leaves.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class Texture;
}  // namespace engine

namespace tovrik {

class MoviePlayerManager;

// Its own back button does what the back key does. Either way of saving works once for
// each movie; one that failed can be tried again.
class SaveMovieManager : public AnimEndBehaviour {
 public:
  // Calls back with whether the movie is saved.
  using Saving = std::function<void(std::function<void(bool is_saved)> on_end)>;

  // The buttons wait for the movie's first picture.
  void OpenDialog(const std::string& movie_path, Saving save_to_device, Saving save_to_album,
                  Action share_action, Action cancel_action);
  std::shared_ptr<Texture> CopyThumbnailTexture()
      const;  // what the preview shows; none if it can't be played
  bool IsUnsaved() const;  // there is a movie, and leaving loses it
  void ButtonReset();
  void OnHideCallback() override { ButtonReset(); }
  void OnBackKey() override;

  Ref<MoviePlayerManager> _movie_player_manager;
  Ref<Button> _save_device_button;
  Ref<SceneObject> _save_device_disable_button;
  Ref<Button> _save_app_button;
  Ref<SceneObject> _save_app_disable_button;
  Ref<Button> _sns_share_button;
  Ref<Button> _cancel_button;

 private:
  static void ShowUsed(Ref<Button> button, Ref<SceneObject> used, bool is_used);
  static void SetSaving(Ref<Button> button, Ref<SceneObject> used, Saving saving);
  void SetUsable(bool is_usable);
  Task BecomeUsable();

  Action _cancel_action;

  ENGINE_DESCRIBE(SaveMovieManager, AnimEndBehaviour, _movie_player_manager, _save_device_button,
                  _save_device_disable_button, _save_app_button, _save_app_disable_button, _sns_share_button,
                  _cancel_button)
};

}  // namespace tovrik
