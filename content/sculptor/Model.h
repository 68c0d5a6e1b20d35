// A tree of objects with their shapes and components, and the files that the app loads it from.
//
//   Model bench("Park_bench");
//   Node& main = bench.Top().Add("Main");
//   main.Add("Seat", {0, 0.45f, 0}).Show(Box({1.5f, 0.05f, 0.4f}).Colored(OAK));
//   bench.Top().Set("ZRObj", {});
//   bench.Shade();
//   bench.Write(folder);  // Park_bench.glb and Park_bench.components.json
#pragma once

#include "content/sculptor/Shape.h"

#include <boost/json.hpp>

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace sculptor {

class Node {
 public:
  explicit Node(std::string name) : _name(std::move(name)) {}

  // A child; its place is seen from here.
  Node& Add(std::string name, Vec3 position = Vec3(0), Vec3 degrees = Vec3(0));
  Node& Child(const std::string& name);  // made when there is none
  // Adds a component, or sets more of its fields. Fields that refer to objects take their Path().
  Node& Set(std::string_view component, const boost::json::object& fields);
  // Any key that templates know: "layer", or a component with a list of several.
  Node& SetKey(std::string_view key, boost::json::value value);
  Node& Hide();  // not active until the app shows it

  // The shape as seen from here.
  Node& Show(const Shape& shape);
  // The same for figures, with the shape as seen from the model's top while all stands as it was made: it
  // moves with the bone.
  Node& ShowOn(const Node& bone, const Shape& shape);
  // Its light is baked, so that it takes no painted shade.
  Node& Map();
  bool IsMapped() const { return _is_mapped; }
  Shape& Shown() { return _shape; }
  // What is soft follows other bones too: `share` tells how much, from 0 to 1, at a place of the shape.
  using Share = std::function<float(Vec3 place)>;
  Node& Follow(const Node& bone, Share share);

  const std::string& Name() const { return _name; }
  bool Has(std::string_view component) const { return _components.contains(component); }
  std::string Path() const;  // from the top; "" for the top
  Vec3 Position() const { return Vec3(Place()[3]); }
  Mat4 Place() const;
  Node* Parent() const { return _parent; }
  const std::vector<std::unique_ptr<Node>>& Children() const { return _children; }

 private:
  friend class Model;

  std::string _name;
  Node* _parent = nullptr;
  std::vector<std::unique_ptr<Node>> _children;
  Vec3 _position{0};
  Quat _rotation = engine::NO_ROTATION;
  Shape _shape;
  const Node* _bone = nullptr;
  bool _is_mapped = false;
  std::vector<std::pair<const Node*, Share>> _followed;
  boost::json::object _components;
};

// A file beside the model; components refer to it by its name.
void WriteMaterial(const std::filesystem::path& folder, const std::string& name, const std::string& shader,
                   const boost::json::object& properties);

// A JSON array of three numbers, or a colour's four.
boost::json::array Numbers(Vec3 vector);
boost::json::array Numbers(Color color);

class Model {
 public:
  explicit Model(std::string name) : _top(std::move(name)) {}
  Node& Top() { return _top; }

  // Darkens what lies close to other surfaces. Triangles are split where the shade needs it.
  void Shade(float reach = 0.15f, float strength = 0.5f, float darkest = 1);
  // With the light form that packages also have, for where many are seen at once.
  void Write(const std::filesystem::path& folder);

 private:
  static bool IsHidden(const Node& node);
  void WriteLight(const std::filesystem::path& folder);
  template <class Visit>
  static void ForEach(Node& node, Visit&& visit);

  Node _top;
};

}  // namespace sculptor
