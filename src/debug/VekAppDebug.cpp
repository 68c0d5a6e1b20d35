// The app root's part for developers. It stands here because the rooms below know nothing of the debug menu.
#include "engine/assets/Resources.h"
#include "src/app/VekApp.h"
#include "src/core/DebugData.h"
#include "src/core/DebugSetting.h"
#include "src/core/util/UtilJson.h"
#include "src/debug/menu/DebugMenu.h"
#include "src/debug/menu/DebugPage2.h"

namespace tovrik {

// Only once somebody asks for it: most runs never do.
void VekApp::CreateDebugMenu() {
  // A second call keeps the menu that exists. Without HAS_DEBUG_TOOLS the reference stays empty,
  // which the methods below take as having no menu.
  if (HAS_DEBUG_TOOLS && !_debug_menu) _debug_menu = CreateSysObj("Debug/DebugMenu").Get<DebugMenu>();
}

void VekApp::ShowDebugMenu(int page_index) {
  CreateDebugMenu();
  if (_debug_menu) _debug_menu->ShowDebugMenu(page_index);
}

void VekApp::HideDebugMenu() {
  if (_debug_menu) _debug_menu->HideDebugMenu();
}

Ref<DebugPageView> VekApp::GetDebugPage(int index) const {
  // Asking for a page doesn't create the menu, so the answer is null until ShowDebugMenu or
  // CreateDebugMenu has run.
  return _debug_menu ? _debug_menu->GetDebugPage(index) : nullptr;
}

// ---- Switches of the menu's second page -------------------------------------------------------

static Ref<DebugPage2> SwitchPage(const VekApp& app) {
  // Pages count from 0, so 1 is the second page. Without a menu there is no page, and each switch
  // below then reads as off.
  const Ref<DebugPageView> page = app.GetDebugPage(1);
  return page ? page->Get<DebugPage2>() : nullptr;
}

bool VekApp::dbg_IsFigureAdditionalUnlimitedMode() const {
  const Ref<DebugPage2> page = SwitchPage(*this);
  return page && page->IsFigureAdditionalUnlimitedMode();
}

bool VekApp::dbg_IsGalleryAdditionalUnlimitedMode() const {
  const Ref<DebugPage2> page = SwitchPage(*this);
  return page && page->IsGalleryAdditionalUnlimitedMode();
}

bool VekApp::dbg_IsFpsDispMode() const {
  const Ref<DebugPage2> page = SwitchPage(*this);
  return page && page->IsFpsDispMode();
}

// ---- Settings of a run ------------------------------------------------------------------------

std::shared_ptr<const DebugSetting> VekApp::debugTutorialSetting() {
  // Loaded at the first call and kept for the whole run, null included: a file that couldn't be
  // loaded then isn't tried again.
  static const std::shared_ptr<const DebugSetting> setting = []() -> std::shared_ptr<const DebugSetting> {
    // Without the tools the file isn't even looked for, and both questions below answer false.
    const auto file = HAS_DEBUG_TOOLS ? Resources::Load<TextFile>("SettingData/DebugSetting") : nullptr;
    return file ? Util::JsonDeserialize<DebugSetting>(file->text) : nullptr;
  }();
  return setting;
}

bool VekApp::IsUseTutorialDebugSetting() {
  const auto setting = debugTutorialSetting();
  return setting && setting->IsUseTutorialDebugSetting;
}

bool VekApp::IsUseTutorialPartialDebugSetting() {
  const auto setting = debugTutorialSetting();
  return setting && setting->IsUseTutorialPartialDebugSetting;
}

}  // namespace tovrik
