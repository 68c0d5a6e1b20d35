/*
 * Prepares the sample content and opens pages on it. PublishSample builds the content and links it
 * to where the server's content folder is expected. The first Open of a test goes through the
 * start page with its login, later ones load the scene directly. Own changes the inventory in the
 * app's memory.
 */
#include "tests/app/InSampleWorld.h"

#include "content/builder/Builder.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/startup/DirectStartPage.h"

namespace tovrik {

// Static like PublishSample, which fills it, so it outlasts the single test.
std::vector<std::string> InSampleWorld::_faults;

InSampleWorld::InSampleWorld(bool has_tutorial) : Journey(&PublishSample, has_tutorial) {}

std::vector<std::string> InSampleWorld::Build(const std::filesystem::path& world,
                                              const std::filesystem::path& out) {
  std::vector<std::string> faults = builder::Builder({world, out, server::Settings().content_key}).Build();
  Util::Md5AddKeyword.clear();  // the app learns it with the login
  return faults;
}

void InSampleWorld::PublishSample(ContentFolder& content) {
  // Absolute, because a relative link target would be resolved from the folder of the link and not
  // from the working directory.
  const std::filesystem::path built = std::filesystem::absolute("build/sample-world");
  _faults = Build(SAMPLE, built);
  std::filesystem::create_directory_symlink(built, content.Path());
}

void InSampleWorld::Open(const std::string& scene, const std::string& params) {
  // exchange sets the flag and returns its old value, so the first call takes the branch with the
  // login.
  if (std::exchange(_is_logged_in, true)) {
    const Ref<PageBase> last_page = PageBase::GetActivePageBase();
    VekApp::Instance().LoadScene(scene, params);
    // When the same scene is opened again, WaitForPage could otherwise be content with the old
    // page. The Ref turns empty once that page is destroyed.
    WaitFor("the last page to go", [&] { return !last_page; });
  } else {
    // The target is set before the start scene loads, since that scene leads on to it.
    DirectStartPage::LeadTo(scene, params);
    app.LoadScene(DirectStartPage::SCENE);
  }
  WaitForPage(scene);
}

void InSampleWorld::Own(int item_type, int item_id, int param1, int count) {
  UserData::Instance().IDataMgr().IItemMgr().inventory_item.UpdateInventoryItem(
      std::make_shared<ResponseItemData>(ResponseItemData{
          .item_type = item_type, .item_id = item_id, .item_id_param1 = param1, .num = count}),
      false, false);
}

}  // namespace tovrik
