// Sends a photo or movie to an outside social network, step by step.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Texture;
}

namespace tovrik {

class SNSPostDialogView : public AnimEndBehaviour {
 public:
  class SNSPostDialogViewClass {
   public:
    static void ShowDialogForPhoto(std::shared_ptr<Texture> photo, std::vector<std::string> hashtags,
                                   std::string copyright, Action on_close = {});
    static void ShowDialogForVideo(std::string movie_path, std::vector<std::string> hashtags,
                                   std::string copyright, Action on_close = {});
  };
};

}  // namespace tovrik
