// Models made in modelling programs.
#pragma once

#include "engine/core/Template.h"

#include <functional>
#include <memory>

namespace engine {

// Reads glTF 2.0 in its binary form, with everything inside the one file. The top is named after the file;
// below it stand the objects of the file's scene, with their renderers, shapes and lights. One warning names
// what the app doesn't show, such as animations.
//
// The object that modelling programs put around bones is left out, so that the bones' paths begin with the
// first bone; its place and size go into them. It is told by the name "Armature..." or, at the top of the
// scene, by what it holds.
//
// "x.components.json" beside "x.glb" adds what modelling programs know nothing of, by path below the top:
//
//   { "": { "Figure": { "_joints": ["Root/Arm"] } },
//     "Root/Arm": { "Joint": { "_free": true } },
//     "Root/Hand_001": { "name": "Hand" } }
//
// Keys and fields are as in templates. All paths hold the names as in the model; "name" then gives the final
// one, as modelling programs make names unique. Throws on damaged files.
std::unique_ptr<SceneObject> ReadModel(const AssetFile& file);

// What workers make of such a file: its meshes and pictures. The objects are still to be built.
class Model : public TemplateData {
 public:
  static std::shared_ptr<Model> Read(const AssetFile& file);
  std::unique_ptr<SceneObject> Build() const override { return _build(); }

 private:
  std::function<std::unique_ptr<SceneObject>()> _build;
};

}  // namespace engine
