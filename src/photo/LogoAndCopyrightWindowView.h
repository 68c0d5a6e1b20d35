// The window in which a photo gets its logo and copyright lines before it leaves the app.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Texture;
}

namespace tovrik::LogoAndCopyright {

class LogoAndCopyrightWindowView : public AnimEndBehaviour {
 public:
  // Opens the window, and tells what the user decided.
  class LogoAndCopyrightWindowViewClass {
   public:
    using OnDecideCallback = std::function<bool(std::shared_ptr<Texture>)>;
    // Over everything, on the footer's layer. The decide action gets the stamped photo. The force action runs
    // whenever the window is done; after a decision twice.
    static void Show(std::shared_ptr<Texture> photo, const std::string& copyright, const std::string& title,
                     OnDecideCallback on_decide, Action on_force = {});
  };
};

}  // namespace tovrik::LogoAndCopyright
