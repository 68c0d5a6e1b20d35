// Trying out downloads and what comes in them.
#pragma once

#include "src/debug/scenes/TestScenePage.h"

namespace tovrik {

// Keeps downloads going, besides the app's own steps.
class DLFileMgrTest : public Component {
 public:
  void OnFrame() override;

 private:
  ENGINE_DESCRIBE(DLFileMgrTest, Component)
};

// Puts a model out of a bundle into the scene.
class AssetBundleTest : public Component {
 public:
  void OnStart() override { StartTask(Load()); }

 private:
  static Task Load();

  ENGINE_DESCRIBE(AssetBundleTest, Component)
};

// Shows a picture out of a bundle, until it is closed.
class StampAB_TestScene : public TestScenePage {
 public:
  void StartFrame() override;
  void DestroyFrame() override;

  // ---- No screen calls these ----
  // Whether bundles stay as long as anybody claims them, and no longer.
  Task TestUnload();
  Task TestUnloadForced();

 private:
  Task ShowBanner();

  ENGINE_DESCRIBE(StampAB_TestScene, TestScenePage)
};

}  // namespace tovrik
