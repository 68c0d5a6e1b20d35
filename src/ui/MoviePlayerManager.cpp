/*
 * Puts a movie preview into a dialog: checks the file, has the player open it and keeps the group
 * invisible until the first picture is there. The error flag is set before the caller's action
 * runs, so the action is the place to read it. Two error messages offer the caller's action or the
 * way back to the title.
 */
#include "src/ui/MoviePlayerManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiDrawing.h"
#include "engine/video/VideoPlayer.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/ui/MovieControls.h"
#include "src/ui/SimpleDialog.h"

#include <filesystem>

namespace tovrik {

ENGINE_COMPONENT(MoviePlayerManager)

namespace {

void OpenErrorDialog(const std::string& text_key, Action close_action) {
  SimpleDialog& dialog = *AppRoot::Get().GetSimpleDialog();
  dialog.OpenDialog(GetTextData("error"), GetTextData(text_key), std::move(close_action),
                    [] { AppRoot::Get().LoadScene("Title"); });
  // The labels belong to the actions above: cancel closes with close_action, ok loads the title
  // scene.
  dialog.ChangeCancelButtonText(GetTextData("閉じる"));
  dialog.ChangeOkButtonText(GetTextData("タイトルへ戻る"));
}

}  // namespace

void MoviePlayerManager::SetData(const std::string& movie_path, Action end_action) {
  // Also hides what is left of an earlier movie while the next one loads.
  _group->_alpha = 0;
  std::error_code error;
  // With the error code a path that can't be looked up counts as no file instead of throwing.
  IsFileEerror = !std::filesystem::is_regular_file(movie_path, error);
  Owner().SetActive(!IsFileEerror);
  // No task is started without a file. The action is run from here, so be ready for it before
  // SetData returns.
  if (IsFileEerror) return Run(std::move(end_action));
  CoroutineHandler::StartStaticCoroutine(
      _kit_video_player->SetData(movie_path, [this, end_action = std::move(end_action)] {
        IsFileEerror = _kit_video_player->IsFileEerror;
        if (!IsFileEerror) _group->_alpha = 1;
        Run(end_action);
      }));
}

void MoviePlayerManager::Pause() {
  _kit_video_player->PauseMovie(false);
}

Vec2 MoviePlayerManager::GetMovieSizeVector() const {
  return _kit_video_player->_media_player->Size();
}

std::shared_ptr<Texture> MoviePlayerManager::CopyThumbnailTexture() const {
  return _kit_video_player->CopyThumbnailTexture();
}

void MoviePlayerManager::OpenCaptureErrorDialog(Action close_action) {
  OpenErrorDialog("capture_error_text", std::move(close_action));
}

void MoviePlayerManager::OpenFileErrorDialog(Action close_action) {
  OpenErrorDialog("movie_file_load_error_text", std::move(close_action));
}

}  // namespace tovrik
