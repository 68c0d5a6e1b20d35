// A page alone, in the sample world.
#pragma once

#include "content/builder/Builder.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/startup/DirectStartPage.h"
#include "tests/app/Journey.h"

#include <boost/interprocess/sync/file_lock.hpp>

#include <fstream>

namespace tovrik {

// The data server hands out what the builder makes of the sample world. Open shows a page, the first time to
// a new user who logs in, as `./run --scene NAME` does.
//
//   using Shop = InSampleWorld;
//   TEST_F(Shop, SellsTickets) {
//     Open("shop", "SELECT_SHOP_ITEM_ID=3001");
//     app.Tap("Item/Bar/Buy");
//   }
class InSampleWorld : public Journey {
 protected:
  explicit InSampleWorld(bool has_tutorial = false) : Journey(&PublishSample, has_tutorial) {}

  static constexpr const char* SAMPLE = "content/world";
  // Gives its faults.
  static std::vector<std::string> Build(const std::filesystem::path& world,
                                        const std::filesystem::path& out) {
    std::vector<std::string> faults = builder::Builder({world, out, server::Settings().content_key}).Build();
    Util::Md5AddKeyword.clear();  // the app learns it with the login
    return faults;
  }
  // Built once for all tests, who only read it.
  static void PublishSample(ContentFolder& content) {
    const std::filesystem::path built = std::filesystem::absolute("build/sample-world");
    const std::string lock_file = built.string() + ".lock";
    std::ofstream(lock_file, std::ios::app).close();
    boost::interprocess::file_lock lock(lock_file.c_str());
    const std::scoped_lock turn(lock);
    _faults = Build(SAMPLE, built);
    std::filesystem::create_directory_symlink(built, content.Path());
  }
  void Open(const std::string& scene, const std::string& params = "") {
    if (std::exchange(_is_logged_in, true)) {
      const Ref<PageBase> last_page = PageBase::GetActivePageBase();
      VekApp::Instance().LoadScene(scene, params);
      WaitFor("the last page to go", [&] { return !last_page; });
    } else {
      DirectStartPage::LeadTo(scene, params);
      app.LoadScene(DirectStartPage::SCENE);
    }
    WaitForPage(scene);
  }
  // As far as the app knows.
  static void Own(int item_type, int item_id, int param1, int count) {
    UserData::Instance().IDataMgr().IItemMgr().inventory_item.UpdateInventoryItem(
        std::make_shared<ResponseItemData>(ResponseItemData{
            .item_type = item_type, .item_id = item_id, .item_id_param1 = param1, .num = count}),
        false, false);
  }

  inline static std::vector<std::string> _faults;  // of the sample world
  bool _is_logged_in = false;
};

}  // namespace tovrik
