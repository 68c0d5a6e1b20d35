#include "src/startup/DirectStartPage.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/core/DebugData.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/startup/NameEntryView.h"
#include "src/startup/TermsView.h"
#include "src/ui/SimpleDialog.h"

namespace tovrik {

ENGINE_COMPONENT(DirectStartPage)

void DirectStartPage::LeadTo(const std::string& scene, const std::string& params) {
  // The scenes of developers' tools aren't to be found without this.
  if (HAS_DEBUG_TOOLS) Resources::AddInnerFolder("Debug");
  if (!Resources::Exists("Scenes/" + scene, AssetType::Of(typeid(Template))))
    throw std::runtime_error("there is no scene \"" + scene + "\"");
  _scene = scene;
  _params = params;
}

// A page alone is for users who know the way: no tutorial, and nothing that one would have to open.
TaskOf<bool> DirectStartPage::Login() {
  if (!co_await DownloadPage::Login()) co_return false;
  ITutorial over;
  over.is_tutorial_end = true;
  UserData::Instance().IDataMgr().ITutorial() = over;
  co_return true;
}

Task DirectStartPage::AskForName() {
  const std::string problem = co_await NameEntryView::SendName("Tovrik");
  if (!problem.empty()) throw std::runtime_error("the new user gets no name: " + problem);
}

void DirectStartPage::GoOn() {
  VekApp& app = VekApp::Instance();
  MissionNoticeManager::EnableNotices(true);  // as from home
  app.LoadScene(_scene, _params);
}

}  // namespace tovrik
