/*
 * Waits as a task on the page, for about a second at most, then fades the scene in.
 */
#include "src/app/FadeInWithPictures.h"

#include "engine/core/Engine.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"

namespace tovrik {

static Task WaitAndFadeIn() {
  constexpr float LONGEST = 1;  // seconds
  // With nothing left to load, the loop ends before its first wait.
  for (float waited = 0; waited < LONGEST && !ABMgr::Instance().IsLoadEnd_All(); waited += Time::Delta())
    co_await NextFrame{};
  co_await NextFrame{};  // now they are taken over
  VekApp::Instance().FadeInScene();
}

void FadeInWithPictures(Component& page) {
  page.StartTask(WaitAndFadeIn());
}

}  // namespace tovrik
