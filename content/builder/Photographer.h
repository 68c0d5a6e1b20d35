// Takes the pictures by which the app's lists show figures, poses, parts, props and backgrounds.
#pragma once

#include "content/sculptor/Podium.h"
#include "engine/data/Template.h"

#include <memory>
#include <string>

namespace builder {

class Photographer {
 public:
  static constexpr int SIZE = 512;

  Photographer();

  struct Subject {
    std::shared_ptr<engine::Template> model;
    std::string pose;  // a pose document; empty: as it stands
    std::string part;  // shows only what hangs on that object; empty: all
  };
  // Square, on a transparent ground.
  std::shared_ptr<engine::Texture> Take(const Subject& subject);

 private:
  sculptor::Podium _podium;
};

// Hides all of a model but what hangs on the object of that name. Throws when there is none.
void ShowOnly(engine::SceneObject& model, const std::string& part);

}  // namespace builder
