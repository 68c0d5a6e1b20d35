// The page of a scene: what every screen of the app derives from.
#pragma once

#include "src/core/Common.h"
#include "src/core/ParamsStr.h"
#include "src/core/ProjectDefine.h"

namespace engine {
class Camera;
}

namespace tovrik {

namespace Tutorial {
class TutorialView;
}

// One stands on a root object of each scene. The first one of the process starts the app.
//
// A page gets its parameters before StartFrame; OnPreStartFrame runs twice, the first time without them. The
// frame hooks run once the start is complete.
class PageBase : public Component {
 public:
  virtual void OnPreStartFrame();
  virtual void OnPlayBgm();
  virtual void StartFrame();
  // Run to their ends before the scene is replaced.
  virtual Task PreEndFrame() { co_return; }
  virtual Task EndFrame() { co_return; }
  // The next scene is active, this one about to go.
  virtual void DestroyFrame() {}
  // True for pages that call SetStartFrameCmp themselves when their start is done.
  virtual bool IsStartFrameCmpCustom() { return false; }
  virtual void FixedUpdateFrame() {}
  virtual void UpdateFrame() {}
  virtual void LateUpdateFrame() {}
  virtual void OnShowFooterMenu() {}
  virtual void OnCloseFooterMenu() {}
  virtual bool IsAfterDownloadPage() { return true; }
  virtual bool IsAfterUserAuthPage() { return true; }

  void SetStartFrameCmp(bool is_complete = true) { _is_start_frame_cmp = is_complete; }
  bool IsStartFrameCmp() const { return _is_start_frame_cmp; }

  void Init_SetParamsStr(const std::string& params) { _params_str = ParamsStr(params); }
  // As the record that the page has for them; to be read as it starts, for then wrong keys are told.
  template <class Record>
  Record GetParams() const {
    return _params_str.Read<Record>();
  }

  // What the tutorial points at with a script; none when the page hasn't got it.
  virtual Ref<SceneObject> FindTutorialGuidTargetObj(int /*script_no*/,
                                                     const std::vector<std::string>& /*params*/) {
    return nullptr;
  }
  // None when the scene has no page.
  static Ref<PageBase> GetActivePageBase();
  static Ref<PageBase> Find(const Scene& scene);

  // The parts of a page change that the scene loader runs: parameters and start, and the end that all pages
  // share.
  void Begin(const std::string& params);
  static Task EndFrame_Base();

  void OnStart() override;
  void OnFixedStep() override;
  void OnFrame() override;
  void OnLateFrame() override;

  // ---- No screen calls these ----
  // Parameters one by one.
  std::string GetParam_String(const std::string& key, const std::string& missing = "") const {
    return _params_str.GetParamString(key, missing);
  }
  // 0 for a value that is no number.
  int GetParam_Int(const std::string& key, int missing = 0) const {
    return _params_str.GetParamInt(key, missing);
  }
  // By name or number, for enumerations that are described; the zero value for a name that there isn't.
  template <class Enum>
  Enum GetParam_Enum(const std::string& key, Enum missing) const;
  bool IsParamKey(const std::string& key) const { return _params_str.ContainsKey(key); }

 protected:
  // For pages that the tutorial comes to, just before they fade in: shows its present step, if there is one.
  // It may lead to another page at once; this one then stays dark. Drawn with the main camera unless told.
  void StartTutorial(ProjectDefine::TutorialSceneNo scene_no, Ref<Camera> camera = nullptr);

  ParamsStr _params_str;
  Ref<Tutorial::TutorialView> _tutorial_view;  // none while no tutorial plays here

 private:
  void OnStartFrameBase();
  void tmp_StartFrame();

  bool _is_start_frame_cmp = false;

  ENGINE_DESCRIBE(PageBase, Component)
};

template <class Enum>
Enum PageBase::GetParam_Enum(const std::string& key, Enum missing) const {
  const std::string name = GetParam_String(key);
  if (name.empty()) return missing;
  Enum value{};
  if (boost::describe::enum_from_string(name.c_str(), value)) return value;
  return static_cast<Enum>(GetParam_Int(key));
}

}  // namespace tovrik
