#include "src/photo/SaveMovieManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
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

void SaveMovieManager::OpenDialog(const std::string& movie_path, Action device_action, Action app_action,
                                  Action share_action, Action cancel_action) {
  Util::SetButtonAct(_save_device_button, [this, device_action = std::move(device_action)] {
    ShowUsed(_save_device_button, _save_device_disable_button, true);
    Run(device_action);
  });
  Util::SetButtonAct(_save_app_button, [this, app_action = std::move(app_action)] {
    ShowUsed(_save_app_button, _save_app_disable_button, true);
    Run(app_action);
  });
  Util::SetButtonAct(_sns_share_button, std::move(share_action));
  Util::SetButtonAct(
      _cancel_button, [this] { OnBackKey(); }, DEFAULT_SE::CANCEL);
  VekApp::Instance().Footer()->_back_btn_act = cancel_action;
  ButtonReset();
  Show();
  _movie_player_manager->SetData(movie_path, [this, cancel_action = std::move(cancel_action)] {
    if (_movie_player_manager->IsFileEerror) _movie_player_manager->OpenCaptureErrorDialog(cancel_action);
  });
}

std::shared_ptr<Texture> SaveMovieManager::CopyThumbnailTexture() const {
  return _movie_player_manager->IsFileEerror ? nullptr : _movie_player_manager->CopyThumbnailTexture();
}

void SaveMovieManager::OnBackKey() {
  Run(VekApp::Instance().Footer()->_back_btn_act);
}

}  // namespace tovrik
