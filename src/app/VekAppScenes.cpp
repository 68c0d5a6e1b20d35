// The app root's part that changes screens.
#include "src/app/Footer.h"
#include "src/app/PageBase.h"
#include "src/app/PrevScene.h"
#include "src/app/UserLogin.h"
#include "src/app/VekApp.h"
#include "src/app/VekAppSysObj.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/FadeManager.h"

#include "engine/assets/Resources.h"

#include <boost/algorithm/string/predicate.hpp>

namespace tovrik {

namespace {

void DestroyPage(Ref<PageBase> page) {
  if (page) Guard("the end of a page", [&] { page->DestroyFrame(); });
}

}  // namespace

void VekApp::LoadScene(const std::string& scene_name, const std::string& params) {
  BeginSceneChange();
  _scene_fade_index =
      FadeOut(_scene_fade_index, [this, scene_name, params] { StartSceneChange(scene_name, params); });
}

void VekApp::LoadPrevScene(const std::string& params) {
  BeginSceneChange();
  if (_footer) _footer->SetBackBtnEnabled(false);
  _scene_fade_index = FadeOut(_scene_fade_index, [this, params] {
    const PrevSceneData target = _prev_scene->GetPrevSceneData();
    _prev_scene->RemovePrevSceneData();
    StartSceneChange(target.scene_name, params.empty() ? target.params_str : params);
  });
}

// Until the next page starts, nothing that the present one still does uncovers the screen.
void VekApp::BeginSceneChange() {
  AndroidBackBtnMgr().SetEnable(false);
  _is_leaving_scene = true;
}

// A change that another one overtakes, such as one whose new page is still starting, ends where it stands.
void VekApp::StartSceneChange(const std::string& scene_name, const std::string& params) {
  _scene_change.Stop();
  _page_end.Stop();
  _scene_change = GetVekSystemBehaviour().StartTask(ChangeScene(scene_name, params));
}

// On its own: a step that fails is in the log and must not keep the user on the page.
Task VekApp::EndPage(Task step) {
  _page_end = GetVekSystemBehaviour().StartTask(std::move(step));
  co_await Until{[this] { return !_page_end.IsRunning(); }};
}

Task VekApp::ChangeScene(std::string scene_name, std::string params) {
  UserLogin::Instance().LogoutChangeScene(scene_name);
  _prev_scene->AddPrevSceneData(scene_name, params);
  SetActiveFooterBtn(scene_name, params);

  const bool is_reload = boost::iequals(scene_name, GetActiveScene());
  const Ref<PageBase> old_page = PageBase::GetActivePageBase();
  if (old_page) {
    if (is_reload) old_page->SetEnabled(false);  // the object stays active, for the tasks of its last steps
    co_await EndPage(old_page->PreEndFrame());
    co_await EndPage(PageBase::EndFrame_Base());
    if (old_page) co_await EndPage(old_page->EndFrame());
    if (is_reload) DestroyPage(old_page);
  }
  // The new scene is drawn before its page starts. Without a camera, what covers the screen lies over all.
  SetupFooterCamera(nullptr);
  co_await Scenes::Load(scene_name, is_reload ? SceneMode::Single : SceneMode::Additive);
  if (!is_reload) {
    Scene& scene = *Scenes::Find(scene_name);
    Scenes::SetActive(scene);
    DestroyPage(old_page);
    // Not just the old one: a change that was overtaken may have left another.
    for (const auto& other : Scenes::All())
      if (other.get() != &scene) Scenes::Unload(*other);
  }

  HideDarkLoadingPanel();  // of a page that was left while it loaded, as after a failed download
  if (boost::iequals(scene_name, "Title")) ErrorDialog::CloseAll();
  _is_leaving_scene = false;
  if (const Ref<PageBase> page = PageBase::GetActivePageBase()) {
    page->Begin(params);
    // At least a frame: a page that leaves at once has then stopped this change.
    co_await NextFrame{};
    co_await Until{[&page] { return !page || page->IsStartFrameCmp(); }};
    if (!page) co_return;
    // The page may have loaded others beside its own.
    if (const Ref<Scene> scene = Scenes::Find(scene_name)) Scenes::SetActive(*scene);
  }
  Resources::ReleaseUnused();
  AndroidBackBtnMgr().SetEnable(true);
}

std::string VekApp::GetActiveScene() {
  return Scenes::Active().Name();
}

Ref<PageBase> VekApp::GetFindPageBase(const Scene& scene) {
  return PageBase::Find(scene);
}

void VekApp::SetActiveFooterBtn(const std::string& scene_name, const std::string& params) {
  if (_footer) _footer->SetActiveFooterMenuBtn(scene_name, params);
}

void VekApp::CrearPrevSceneData() {
  _prev_scene->Clear();
}

void VekApp::ResetFooter() {
  if (!_footer_obj) return;
  _footer->Reset();
  _footer_obj->SetActive(true);
}

void VekApp::OnShowFooterMenu() {
  if (const Ref<PageBase> page = PageBase::GetActivePageBase()) page->OnShowFooterMenu();
}

void VekApp::OnCloseFooterMenu() {
  if (const Ref<PageBase> page = PageBase::GetActivePageBase()) page->OnCloseFooterMenu();
}

}  // namespace tovrik
