// The preview of a movie in a dialog: picture, play, pause, slider and time.
#pragma once

#include "src/core/Common.h"

namespace engine {
class GroupAlpha;
class Texture;
}  // namespace engine

namespace tovrik {

class KitVideoPlayer;

// "Photo/MoviePlayer" in a dialog.
class MoviePlayerManager : public Component {
 public:
  // Invisible until the first picture is there. The action runs once, also when the movie can't be played:
  // look at IsFileEerror.
  void SetData(const std::string& movie_path, Action end_action);
  void Pause();                     // as for a dialog that has a movie of its own
  Vec2 GetMovieSizeVector() const;  // in pixels; none without a movie
  // What is shown at the moment.
  std::shared_ptr<Texture> CopyThumbnailTexture() const;
  // Messages with two ways on: the action, or back to the title.
  void OpenCaptureErrorDialog(Action close_action);
  void OpenFileErrorDialog(Action close_action);

  Ref<KitVideoPlayer> _kit_video_player;
  Ref<GroupAlpha> _group;
  bool IsFileEerror = false;

  ENGINE_DESCRIBE(MoviePlayerManager, Component, _kit_video_player, _group)
};

}  // namespace tovrik
