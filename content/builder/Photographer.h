// Takes the pictures by which the app's lists show figures, poses, parts, props and backgrounds.
#pragma once

#include "content/sculptor/Podium.h"
#include "engine/core/Template.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace builder {

class Photographer {
 public:
  static constexpr int SIZE = 512;

  Photographer();

  struct Subject {
    std::shared_ptr<engine::Template> model;
    std::vector<std::string> poses;  // pose documents, put on in this order; none: as it stands
    std::string part;                // see ShowOnly; empty: all
    bool faces_back = false;         // as furniture does
  };
  // On a transparent ground.
  std::shared_ptr<engine::Texture> Take(const Subject& subject);
  // The square around what is seen, in the same size. On any thread.
  static std::shared_ptr<engine::Texture> Trim(const engine::Texture& photo);

 private:
  std::optional<sculptor::Podium> _podium;
  std::shared_ptr<engine::RenderTarget> _photo, _large;  // making them anew takes longer than drawing
};

// Hides all of a model but the part of that name. Of what is swapped or arranged, what it belongs to stays: a
// face has its hair. Throws when there is none.
void ShowOnly(engine::SceneObject& model, const std::string& part);

}  // namespace builder
