// Shows the first picture of a film, for the thumbnail of a made-up post. Nothing brings it a film yet.
#pragma once

#include "src/core/Common.h"
#include "src/social/AppSNSResourceManager.h"

namespace engine {
class RawImage;
class VideoPlayer;
}  // namespace engine

namespace tovrik {

class DebugCreateThumbnailCreate : public Component,
                                   public AppSNS::AppSNSResourceManager::IAppSNSResourceManager {
 public:
  // Whatever the player opens from now on stands still at its beginning.
  void Init(Ref<RawImage> image, Ref<VideoPlayer> player);

  void OnFrame() override { _appSNSResourceManager.Update(); }
  void OnCallbackLoadEndResource() override {}

  AppSNS::AppSNSResourceManager _appSNSResourceManager;  // fetches the films of posts
  bool _isWait = true;                                   // for the picture

  // ---- No screen calls these ----
  static Task DebugCreateThumbnail() { co_await NextFrame{}; }

 private:
  ENGINE_DESCRIBE(DebugCreateThumbnailCreate, Component)
};

}  // namespace tovrik
