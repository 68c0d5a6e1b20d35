// A page alone, in the sample world.
#pragma once

#include "src/app/PageBase.h"
#include "tests/app/Journey.h"

#include <filesystem>
#include <vector>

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
  explicit InSampleWorld(bool has_tutorial = false);

  static constexpr const char* SAMPLE = "content/world";
  // Gives its faults.
  static std::vector<std::string> Build(const std::filesystem::path& world, const std::filesystem::path& out);
  // Built once for all tests, who only read it.
  static void PublishSample(ContentFolder& content);
  void Open(const std::string& scene, const std::string& params = "");
  // As far as the app knows.
  static void Own(int item_type, int item_id, int param1, int count);

  static std::vector<std::string> _faults;  // of the sample world
  bool _is_logged_in = false;
};

}  // namespace tovrik
