// What developers set for a run in the built-in "SettingData/DebugSetting", which may be absent. Only
// `export_folder` does something so far: nothing goes by the others yet.
#pragma once

#include "src/core/ProjectDefine.h"

#include <string>
#include <vector>

namespace tovrik {

struct DebugSetting {
  bool IsUseTutorialDebugSetting = false;
  bool IsUseTutorialLocalJsonData = true;
  bool IsPlayingTutorial = true;
  int StartTutorialId = 1;
  bool IsUseTutorialPartialDebugSetting = false;
  bool IsUseTutorialPartialLocalJsonData = true;
  bool IsPlayingTutorialPartial = true;
  int StartTutorialPartialCategory = 1;
  int StartTutorialPartialId = 1;
  bool IsForceReleaseLock = true;
  std::vector<ProjectDefine::ReleaseFunctionLockTarget> ReleaseLockTarget;
  bool IsUseLoginBonusDebugSetting = false;
  float complete_rate = 50;
  bool IsUseAutoCameraDebugSetting = false;
  bool IsUseAutoCameraAnimationNo = true;
  std::string DefaultAutoCameraAnimationNo = "1,2,3,4,5";
  bool IsAutoCameraAnimationShuffle = true;
  std::string path;  // where a captured movie goes
  bool IsCaptureFreeze = false;
  std::string export_folder = "Export";  // in the app's own folder: what checks of the content found
  BOOST_DESCRIBE_CLASS(DebugSetting, (),
                       (IsUseTutorialDebugSetting, IsUseTutorialLocalJsonData, IsPlayingTutorial,
                        StartTutorialId, IsUseTutorialPartialDebugSetting, IsUseTutorialPartialLocalJsonData,
                        IsPlayingTutorialPartial, StartTutorialPartialCategory, StartTutorialPartialId,
                        IsForceReleaseLock, ReleaseLockTarget, IsUseLoginBonusDebugSetting, complete_rate,
                        IsUseAutoCameraDebugSetting, IsUseAutoCameraAnimationNo, DefaultAutoCameraAnimationNo,
                        IsAutoCameraAnimationShuffle, path, IsCaptureFreeze, export_folder),
                       (), ())
};

}  // namespace tovrik
