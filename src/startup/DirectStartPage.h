// The way to one page alone, for developers and tests.
#pragma once

#include "src/startup/DownloadPage.h"

namespace tovrik {

// Connects, logs in and gets the content as every start does, but answers all questions itself.
//
//   DirectStartPage::LeadTo("shop", "SELECT_SHOP_ITEM_ID=3001");
//   Scenes::LoadNow(DirectStartPage::SCENE);
class DirectStartPage : public DownloadPage {
 public:
  static constexpr const char* SCENE = "direct_start";
  // Throws when there is no such scene.
  static void LeadTo(const std::string& scene, const std::string& params = "");

 protected:
  TaskOf<bool> Login() override;
  TaskOf<bool> AskForTerms() override { co_return true; }
  Task AskForName() override;
  TaskOf<bool> AskForDownload() override { co_return true; }
  void GoOn() override;

 private:
  inline static std::string _scene;
  inline static std::string _params;

  ENGINE_DESCRIBE(DirectStartPage, DownloadPage)
};

}  // namespace tovrik
