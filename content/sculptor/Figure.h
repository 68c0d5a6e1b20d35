// A posable figure: bones with control points, stiff sections, parts, and poses.
//
// Everything is made in the figure's own space, as it stands before any pose: facing forward (z), so that its
// right side is at x > 0. All bones then have no rotation of their own.
#pragma once

#include "content/sculptor/Model.h"

#include <map>
#include <string>
#include <vector>

namespace sculptor {

// What a bone offers to whoever poses the figure.
struct Joint {
  std::string area = "NONE";  // names as in ZRBoneObj
  std::string control = "ROT";
  int level = 10;
  bool is_top = false;  // inverse kinematics goes no further up
  // A hinge about one axis, or else a ball that leans and twists as far as this.
  char hinge = 0;            // 'x', 'y' or 'z'
  bool is_reversed = false;  // the hinge turns the other way
  float min = 0;
  float max = 0;
  float lean = 0;
  float twist = 0;

  Vec3 Axis() const {  // of the hinge
    return Vec3(hinge == 'x', hinge == 'y', hinge == 'z') * (is_reversed ? -1.0f : 1.0f);
  }
};
Joint BallJoint(std::string area, std::string control, float lean, float twist, int level = 10);
Joint Top(Joint joint);  // where inverse kinematics ends
Joint HingeJoint(std::string area, char axis, float min, float max, int level = 10);
// Turns about the axis the other way.
Joint Reversed(Joint hinge);
// The same on the other side of the body.
Joint Mirrored(Joint joint);

class Figure {
 public:
  explicit Figure(const std::string& name);

  // `place` is seen from the figure. The first bone is "Root" and has no parent.
  Node& Bone(std::string name, const std::string& parent, Vec3 place, Joint joint);
  // "R_" and "L_" + name, given for the right; below a parent that is itself a pair, or a single one. Limbs'
  // areas
  // ("ARM", "HAND", "LEG", "FOOT") are those of their side.
  void BonePair(const std::string& name, const std::string& parent, Vec3 place, const Joint& joint);
  Node& At(const std::string& bone) const;
  // One renderer that moves with a bone.
  Node& Section(const std::string& bone, const Shape& shape);
  void SectionPair(const std::string& bone, const Shape& shape);
  // Cuts a shape at the joints between the bones of a chain: one section for each, which bend over into each
  // other within `reach`.
  void SoftSections(const std::vector<std::string>& bones, const Shape& shape, float reach);
  void SoftPair(const std::vector<std::string>& bones, const Shape& shape, float reach);
  // The first bends all of them at once.
  void Chain(const std::vector<std::string>& bones, float limit);

  // A shape that can be swapped for the others of its group. The first one is shown.
  void Swap(const std::string& group, const std::string& name, const std::string& bone, const Shape& shape);

  // A place for parts on a bone; `kind` is also its name.
  void Point(const std::string& kind, const std::string& bone, Vec3 place, Vec3 degrees = Vec3(0));
  // A part that is put on at one of these points, made around the origin. Gives its bone "Root".
  Node& Part(const std::string& group, const std::string& name, const std::vector<std::string>& points,
             const Shape& shape);
  // More bones of a part that have a shape of their own.
  Node& PartBone(Node& parent, const std::string& name, Vec3 place, const Shape& shape);
  // Marks the part that floats freely.
  void Float(const std::string& part);

  // An arrangement of bones, by angles; the first of a group is in use.
  void Arrange(const std::string& group, const std::string& name, const std::map<std::string, Vec3>& bones);

  void Write(const std::filesystem::path& package);

 private:
  friend class Pose;

  struct PartEntry {
    std::string group;
    Node* object;
    Node* root;
  };
  // Where a bone leads: angles are measured from there.
  Vec3 WayOf(const Node& bone) const;
  Node& SectionNode(Node& parent, const std::string& name, const Node& bone, const Shape& shape);
  Node& GroupOf(const std::string& group);

  Model _model;
  std::map<std::string, Node*> _bones;
  std::map<const Node*, Joint> _joints;
  std::vector<std::pair<std::string, Node*>> _swaps;       // by group
  std::vector<std::pair<std::string, Node*>> _transforms;  // by group
  std::map<std::string, std::map<std::string, Vec3>> _arrangements;
  std::map<std::string, Node*> _points;
  std::map<std::string, PartEntry> _parts;
  std::vector<std::string> _part_order;
  std::vector<std::pair<const Node*, Shape>> _solids;  // what may touch the ground
};

// A pose of a figure, as its document. Angles are degrees, seen from the parent bone.
class Pose {
 public:
  Pose(const Figure& figure, std::string name);

  Pose& Turn(const std::string& bone, Vec3 degrees);
  Pose& TurnBoth(const std::string& bone,
                 Vec3 degrees);  // "L_" and "R_" + bone, mirrored; given for the right
  // Brings the end of a limb to a place, by a ball joint and the hinge below it, which points `towards`.
  Pose& Reach(const std::string& ball, const std::string& hinge, const std::string& end, Vec3 place,
              Vec3 towards);
  // Turns a bone as seen from the figure, however the limb above it lies: feet stand flat with no angles.
  Pose& Level(const std::string& bone, Vec3 degrees = Vec3(0));
  Pose& Move(Vec3 way);          // the whole figure; set it before reaching for places
  Pose& Stand(float above = 0);  // moves the figure up or down until its lowest point touches the ground
  Pose& Show(const std::string& swap);
  Pose& Put(const std::string& part, const std::string& point, Vec3 degrees = Vec3(0));
  // Lets it float, with places of its bones as seen from its root.
  Pose& PutFree(const std::string& part, Vec3 place, Vec3 degrees,
                const std::map<std::string, std::pair<Vec3, Vec3>>& bones = {});
  Pose& Use(const std::string& arrangement);

  // Throws when a joint is bent further than it goes, or something sinks into the ground.
  void Write(const std::filesystem::path& package) const;
  // Only where the parts that can float are: the figure itself keeps the pose that it has.
  void WriteFloating(const std::filesystem::path& package) const;

 private:
  boost::json::array Parts(bool is_floating_only) const;
  void Save(const std::filesystem::path& folder, const boost::json::array& bones,
            const boost::json::array& parts, const boost::json::array& swaps,
            const boost::json::array& arrangements) const;
  void CheckLimits() const;
  float Lowest() const;

  struct Spot {
    Vec3 position;
    Quat rotation;
  };
  Mat4 Place(const Node& node) const;
  Quat Rotation(const Node& node) const;
  boost::json::object Element(const Node& node, const Node& base) const;

  const Figure& _figure;
  std::string _name;
  std::map<const Node*, Spot> _spots;         // of bones
  std::map<std::string, std::string> _shown;  // by group
  std::map<std::string, std::string> _used;
  std::map<std::string, std::pair<std::string, Quat>> _put;  // part to point; "" is free
};

}  // namespace sculptor
