/*
 * Ties a player to an image and stops it as soon as its first picture is ready, which also ends
 * the wait.
 */
#include "src/debug/menu/DebugCreateThumbnailCreate.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "src/core/VekDbg.h"

namespace tovrik {

ENGINE_COMPONENT(DebugCreateThumbnailCreate)

void DebugCreateThumbnailCreate::Init(Ref<RawImage> image, Ref<VideoPlayer> player) {
  _appSNSResourceManager.Setup(*this);
  player->_screen = image;
  // The picture may come after this component is gone, so the flag is reached through a Ref that
  // is tested first.
  player->FirstPictureReady.Set([self = Ref(*this), player] {
    player->Stop();
    if (self) self->_isWait = false;
  });
  for (Event<>* event : {&player->PictureChanged, &player->Finished})
    event->Set([] { VekDbg::Log("OnFrameReady"); });
}

}  // namespace tovrik
