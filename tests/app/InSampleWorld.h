// A page alone, in the sample world.
#pragma once

#include "content/builder/Builder.h"
#include "src/startup/DirectStartPage.h"
#include "tests/app/Journey.h"

#include <boost/interprocess/sync/file_lock.hpp>

#include <fstream>

namespace tovrik {

// The data server hands out what the builder makes of the sample world. Open logs a new user in and shows the
// page, as `./run --scene NAME` does.
//
//   using Shop = InSampleWorld;
//   TEST_F(Shop, SellsTickets) {
//     Open("shop", "TAB=2");
//     app.Tap("Tickets/Buy");
//   }
class InSampleWorld : public Journey {
 protected:
  InSampleWorld() {
    namespace fs = std::filesystem;
    const fs::path sample = fs::absolute("content/world");
    fs::create_directories(world);
    fs::copy(sample / "tables", world / "tables");
    fs::create_directory_symlink(sample / "bundles", world / "bundles");
    // Taking the icons' pictures lasts some seconds; what hasn't changed is kept for the other tests.
    const fs::path built = "build/sample-world";
    const std::string lock_file = built.string() + ".lock";
    std::ofstream(lock_file, std::ios::app).close();
    boost::interprocess::file_lock lock(lock_file.c_str());
    const std::scoped_lock turn(lock);
    Build(built);
    fs::remove_all(content.Path());
    fs::copy(built, content.Path(), fs::copy_options::recursive);
  }

  void Build(const std::filesystem::path& out) const {
    builder::Builder({world, out, server::Settings().content_key}).Build();
    Util::Md5AddKeyword.clear();  // the app learns it with the login
  }
  void Open(const std::string& scene, const std::string& params = "") {
    DirectStartPage::LeadTo(scene, params);
    app.LoadScene(DirectStartPage::SCENE);
    WaitForPage(scene);
  }

  const std::filesystem::path world = device.folder / "world";
};

}  // namespace tovrik
