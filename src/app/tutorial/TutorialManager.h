// How far the user is in the tutorials, and which of them comes next.
#pragma once

#include "src/content/MissionTables.h"
#include "src/core/Common.h"
#include "src/net/IDataMgr.h"

namespace engine {
class Camera;
}

namespace tovrik {

class PageBase;

namespace Tutorial {

class TutorialPartialManager;
class TutorialView;

// The main tutorial leads a new user through the app; its rows may belong to several scenes. Once it's over,
// there is a TutorialPartialManager for each feature that the user hasn't been shown yet. The rows are run by
// the TutorialView that a page has.
class TutorialManager : public std::enable_shared_from_this<TutorialManager> {
 public:
  using SceneNo = ProjectDefine::TutorialSceneNo;
  using Row = std::shared_ptr<const MTutorialModel>;

  virtual ~TutorialManager() = default;

  // Both as the server says; -1 when the main tutorial is finished.
  void Startup(int tutorial_id, const std::vector<TutorialPartial>& tutorial_partial_list);
  // Leads to where a main tutorial that was left goes on. False when it begins at home, as all else.
  bool GoOn();

  virtual bool IsTutorialPlaying() const { return IsTutorialMainPlaying() || IsTutorialPartialPlaying(); }
  virtual bool IsTutorialMainPlaying() const { return _is_tutorial_playing; }
  virtual bool IsTutorialPartialPlaying() const { return GetPlayingTutorialPartialManager() != nullptr; }
  // The one that begins or goes on in the scene; none also when it leads to another scene first.
  std::shared_ptr<TutorialPartialManager> GetStartTutorialPartialManager(SceneNo scene_no);
  std::shared_ptr<TutorialPartialManager> GetPlayingTutorialPartialManager() const;
  // Whether the page is about to be left for another one of the tutorial.
  bool IsTutorialSkipSceneLoad() const;
  void TutorialSceneLoad(SceneNo scene_no);
  virtual Ref<TutorialView> CreateTutorialView(PageBase& page, Ref<Camera> camera);

  // ---- Rows; an index of -1 means none ----
  int GetIndex(int tutorial_id) const;
  int GetSceneFirstIndex(SceneNo scene_no) const;
  const Row& GetNextRow() const { return _m_tutorial_model_list.at(static_cast<size_t>(_tutorial_index)); }
  // Hands it out; after the last one the tutorial no longer plays.
  Row NextTutorial();
  Row LastTutorial();  // in place of all that were to come
  virtual void TutorialEnd() {}
  void TutorialPartialEnd(const TutorialPartialManager& partial);

  // What the rows named last: the figure and the pose that the editor is opened with.
  void SetGuidPackageName(const std::string& name) { _guid_package_name = name; }
  void SetGuidPoseName(const std::string& name) { _guid_pose_name = name; }
  void SetNextSkipTutorialId(int tutorial_id) { next_skip_tutorial_id = tutorial_id; }
  void SetSkipState(bool is_skipping) { is_skip = is_skipping; }
  void SetPreSceneNo(SceneNo scene_no) { pre_scene_no = scene_no; }

  int next_skip_tutorial_id = -1;     // where a skip that the user wants ends
  int restart_skip_tutorial_id = -1;  // where rows that were shown before end
  bool is_skip = false;               // rows are run without waiting for the user
  bool is_scene_load = false;
  SceneNo pre_scene_no = SceneNo::None;  // of the row that ran last

 protected:
  // The names that the rows up to the present one would have set.
  void SetRestartInfo();
  virtual void OnLastTutorial();

  std::vector<Row> _m_tutorial_model_list;
  int _tutorial_index = -1;  // of the next row
  bool _is_tutorial_playing = false;

 private:
  void SetupTutorialMain(int tutorial_id);
  void SetupTutorialPartial();

  std::vector<TutorialPartial> _tutorial_partial_list;
  std::vector<std::shared_ptr<TutorialPartialManager>> _tutorial_partial_manager_list;
  std::string _guid_package_name;
  std::string _guid_pose_name;
};

// Shows one feature, when the user first comes to it.
class TutorialPartialManager : public TutorialManager {
 public:
  // False without rows for it.
  bool Startup(const MTutorialPartialModelMgr& table, const TutorialPartial& partial);
  bool IsTutorialPlaying() const override { return _is_tutorial_playing; }
  bool IsTutorialPartialPlaying() const override { return _is_tutorial_playing; }
  bool IsExistStartTutorialPartial(SceneNo scene_no);
  Ref<TutorialView> CreateTutorialView(PageBase& page, Ref<Camera> camera) override;
  void TutorialEnd() override;
  // The world that it leads to; that of everything when it names none.
  int GetTutorialSelectWorldId() const;

 protected:
  void OnLastTutorial() override { _is_tutorial_playing = false; }
};

}  // namespace Tutorial

}  // namespace tovrik
