/*
 * Builds a jointed figure as a tree of nodes with JSON components, and poses it. Figure keeps
 * bones, joints, sections, swaps, points, parts and arrangements in tables beside the tree; Pose
 * reads these tables and holds only its own changes to them. Things are looked up by name when
 * they are used, so a parent comes before its child, a bone before its section and a point before
 * the part that lists it. A Pose takes the first choice of each group when it is made, so the
 * figure should be complete by then. Both end in a Write that turns the collected state into
 * files.
 */
#include "content/sculptor/Figure.h"

#include "content/sculptor/Reduce.h"
#include "content/sculptor/World.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace json = boost::json;

namespace sculptor {

namespace {

json::object Keys(Vec3 vector) {
  return {{"x", vector.x}, {"y", vector.y}, {"z", vector.z}};
}
json::object Keys(Quat turn) {
  return {{"x", turn.x}, {"y", turn.y}, {"z", turn.z}, {"w", turn.w}};
}

// How far along a line of points, counted in points, its nearest place lies.
float AlongLine(const std::vector<Vec3>& line, Vec3 place) {
  // For points at heights 0, 1 and 3, a place at height 2 gives 1.5: the first stretch ends one
  // away, the second is met halfway. Neighbouring points must differ, as their squared distance is
  // a divisor. Fewer than two points give 0.
  float result = 0, nearest = 1e9f;
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    const Vec3 way = line[i + 1] - line[i];
    const float part = std::clamp(glm::dot(place - line[i], way) / glm::dot(way, way), 0.0f, 1.0f);
    const float distance = glm::length(place - line[i] - way * part);
    // On a tie the earlier stretch stays.
    if (distance >= nearest) continue;
    nearest = distance;
    result = static_cast<float>(i) + part;
  }
  return result;
}

// More triangles than this in one figure are seen by nobody, but drawn and downloaded by all.
constexpr size_t MOST_TRIANGLES = 52'000;

// Layers that are seen through each other keep their form.
void Thin(Node& top) {
  // Splits the triangles into those that may be reduced, in count, and those of PaintedLight
  // nodes, in kept. Only the first kind is handed on, and all of it shares one ratio.
  std::vector<Shape*> shapes;
  size_t count = 0, kept = 0;
  const std::function<void(Node&)> collect = [&](Node& node) {
    const size_t own = node.Shown().triangles.size();
    (node.Has("PaintedLight") ? kept : count) += own;
    if (own > 0 && !node.Has("PaintedLight")) shapes.push_back(&node.Shown());
    for (const auto& child : node.Children()) collect(*child);
  };
  collect(top);
  // With 80,000 to thin and 2,000 kept, the share is 50,000 / 80,000 = 0.625. If the kept ones
  // fill half the budget or more, nothing is thinned, as the rest would have to pay too much. The
  // two conditions together also keep count above zero.
  if (count + kept > MOST_TRIANGLES && kept < MOST_TRIANGLES / 2)
    Reduce(shapes, static_cast<float>(MOST_TRIANGLES - kept) / static_cast<float>(count));
}

}  // namespace

// A lean of 0 means no limit at all: Figure::Write then sets no AngleLimit and CheckLimits passes
// over the joint, whatever its twist.
Joint BallJoint(std::string area, std::string control, float lean, float twist, int level) {
  Joint joint{std::move(area), std::move(control), level};
  joint.lean = lean;
  joint.twist = twist;
  return joint;
}

Joint Top(Joint joint) {
  joint.is_top = true;
  return joint;
}

// The axis is a small letter, as Mirrored compares it with 'y' and 'z'; Bone makes it a capital
// for the output. The limits are in degrees.
Joint HingeJoint(std::string area, char axis, float min, float max, int level) {
  Joint joint{std::move(area), "ROT", level};
  joint.hinge = axis;
  joint.min = min;
  joint.max = max;
  return joint;
}

// Flips the flag rather than setting it, so reversing twice gives the first hinge back.
Joint Reversed(Joint hinge) {
  hinge.is_reversed = !hinge.is_reversed;
  return hinge;
}

// Mirroring in x changes the sense of turns about y and z but not about x. So only those two
// hinges are reversed, and the same limits then bend both sides alike. Ball joints pass through
// unchanged.
Joint Mirrored(Joint joint) {
  return joint.hinge == 'y' || joint.hinge == 'z' ? Reversed(std::move(joint)) : joint;
}

// ---- Figure ---------------------------------------------------------------------------------

Figure::Figure(const std::string& name) : _model(name) {
  _model.Top().Set("ZRObj", {});
}

// The place is given in the figure's space and stored relative to the parent, which must already
// exist unless its name is empty. The tables keep pointers to the node, so a bone must stay where
// it is in memory once it is added.
Node& Figure::Bone(std::string name, const std::string& parent, Vec3 place, Joint joint) {
  Node& above = parent.empty() ? _model.Top() : At(parent);
  Node& bone = above.Add(name, place - above.Position());
  _bones[name] = &bone;
  _joints[&bone] = joint;
  json::object fields{
      {"_view_category", joint.area}, {"_view_lv", joint.level}, {"_ctrl_point_type", joint.control}};
  if (joint.is_top) fields["_is_ctrl_point_top"] = true;
  if (joint.hinge != 0) {
    bone.Set("HingeLimit", {{"_axis", Numbers(joint.Axis())}, {"_min", joint.min}, {"_max", joint.max}});
    // A reversed 'y' becomes "RevY", a plain one "Y".
    fields["_multi_hinge2_axis_type"] =
        (joint.is_reversed ? "Rev" : "") + std::string(1, static_cast<char>(std::toupper(joint.hinge)));
    fields["_multi_hinge2_limit"] = {{"min", joint.min}, {"max", joint.max}};
  }
  bone.Set("ZRBoneObj", fields);
  return bone;
}

// Everything is given for the right side; the left gets the negated x and the mirrored joint.
// Areas of limbs take the side as a prefix, so "ARM" becomes "R_ARM", while other areas stay
// common to both.
void Figure::BonePair(const std::string& name, const std::string& parent, Vec3 place, const Joint& joint) {
  static const std::set<std::string> LIMBS{"ARM", "HAND", "LEG", "FOOT"};
  for (const std::string side : {"R_", "L_"}) {
    const bool is_right = side == "R_";
    Joint own = is_right ? joint : Mirrored(joint);
    if (LIMBS.contains(own.area)) own.area = side + own.area;
    // A parent that exists with this side's prefix is preferred. Otherwise the plain name is used,
    // which lets both arms hang from one bone in the middle.
    Bone(side + name, _bones.contains(side + parent) ? side + parent : parent,
         is_right ? place : place * Vec3(-1, 1, 1), own);
  }
}

// Throws on an unknown name, so callers can use the reference without a check.
Node& Figure::At(const std::string& bone) const {
  const auto found = _bones.find(bone);
  if (found == _bones.end()) throw std::runtime_error("there is no bone " + bone);
  return *found->second;
}

// The direction a bone points in, from which the limits of ball joints and the zero angle of
// hinges are measured. The first child bone decides; without one it is the middle of the last
// section added to the bone, and without either it is up. Points under a bone don't count, as they
// have no joint.
Vec3 Figure::WayOf(const Node& bone) const {
  Vec3 way(0);
  for (const auto& [moving, shape] : _solids)
    if (moving == &bone) way = (shape.Min() + shape.Max()) / 2.0f - bone.Position();
  for (const auto& child : bone.Children())
    if (_joints.contains(child.get())) {
      way = child->Position() - bone.Position();
      break;
    }
  way = engine::Normalized(way);
  return way == Vec3(0) ? Vec3(0, 1, 0) : way;
}

// Each triangle must have its finish by now, since the pointer is followed here. One see-through
// triangle marks the whole node, which also keeps it out of Thin.
Node& Figure::SectionNode(Node& parent, const std::string& name, const Node& bone, const Shape& shape) {
  Node& node = parent.Add(name).ShowOn(bone, shape);
  // What can be seen through throws no shadow.
  if (std::ranges::any_of(shape.triangles, [](const auto& triangle) { return triangle.finish->opacity < 1; }))
    node.Set("PaintedLight", {});
  return node;
}

// The shape is noted in _solids as well, where WayOf and Pose::Lowest look it up. Swaps and parts
// don't go through here and so have no influence on either. A second section on Head is named
// "Head_Mesh2".
Node& Figure::Section(const std::string& bone, const Shape& shape) {
  _solids.emplace_back(&At(bone), shape);
  Node& main = _model.Top().Child("Main");
  std::string name = bone + "_Mesh";  // what else moves with it is numbered
  for (int i = 2;
       std::ranges::any_of(main.Children(), [&](const auto& known) { return known->Name() == name; }); ++i)
    name = bone + "_Mesh" + std::to_string(i);
  return SectionNode(main, name, At(bone), shape);
}

void Figure::SectionPair(const std::string& bone, const Shape& shape) {
  Section("R_" + bone, shape);
  Section("L_" + bone, shape.Mirrored());
}

// Covers a chain of bones with one shape that bends softly. The shape is cut into a section for
// each bone, and near a joint each section also follows the neighbour across it. The bones must
// come in order along the chain, at different places, and the reach must be above zero.
void Figure::SoftSections(const std::vector<std::string>& bones, const Shape& shape, float reach) {
  std::vector<Vec3> joints;
  for (const std::string& bone : bones) joints.push_back(At(bone).Position());
  // From 0 before the joint at a bone to 1 behind it. Chains may curl, so only what is near counts.
  const auto beyond = [&](size_t index) -> Node::Share {
    // The index must be at least 1, as the joint before it is read. The first bone has no cut
    // before it, so this is never asked for.
    const Vec3 joint = joints[index];
    const Vec3 before = glm::normalize(joint - joints[index - 1]);
    const Vec3 behind = index + 1 < joints.size() ? glm::normalize(joints[index + 1] - joint) : before;
    // The cut plane halves the bend, so both sides meet it at the same angle. The joints are
    // copied into the function, which can therefore outlive this call.
    return [=, way = glm::normalize(before + behind)](Vec3 place) {
      const float along = AlongLine(joints, place) - static_cast<float>(index);
      // More than 0.7 of a stretch away from the joint the answer is fixed. Otherwise a curled
      // chain could come back through the plane and be pulled along by the wrong joint.
      if (std::abs(along) > 0.7f) return along > 0 ? 1.0f : 0.0f;
      // On the plane this is 0.5. With a reach of 0.04, a place 0.02 behind it gets 0.84, and from
      // 0.04 on it is 1.
      return glm::smoothstep(-reach, reach, glm::dot(place - joint, way));
    };
  };
  for (size_t i = 0; i < bones.size(); ++i) {
    Shape section = shape;
    // Keeps what lies behind the own joint, and the next cut keeps what lies before the following
    // one. Both use the 0.5 plane, so neighbouring sections meet there without gap or overlap.
    if (i > 0) section = section.Without([cut = beyond(i)](Vec3 p) { return cut(p) - 0.5f; });
    if (i + 1 < bones.size())
      section = section.Without([cut = beyond(i + 1)](Vec3 p) { return 0.5f - cut(p); });
    Node& node = Section(bones[i], section);
    // On the seam this section gives the previous bone 1 - 0.5, and the previous section gives
    // this bone 0.5. Both edges are therefore moved by the same mixture and stay together when the
    // joint bends. Changing one share without the other would open the seam.
    if (i > 0) node.Follow(At(bones[i - 1]), [cut = beyond(i)](Vec3 place) { return 1 - cut(place); });
    if (i + 1 < bones.size()) node.Follow(At(bones[i + 1]), beyond(i + 1));
  }
}

// The names come without a side, and the shape is the right one.
void Figure::SoftPair(const std::vector<std::string>& bones, const Shape& shape, float reach) {
  for (const std::string side : {"R_", "L_"}) {
    std::vector<std::string> own;
    for (const std::string& bone : bones) own.push_back(side + bone);
    SoftSections(own, side == "R_" ? shape : shape.Mirrored(), reach);
  }
}

// The first bone carries the settings for the whole chain, so the list must not be empty. A limit
// of 20 allows -20 to 20 on each axis.
void Figure::Chain(const std::vector<std::string>& bones, float limit) {
  json::array targets;
  for (const std::string& bone : bones) targets.emplace_back(At(bone).Path());
  At(bones.front())
      .Set("ZRBoneObj", {{"_multi_hinge_target_bone_list", targets},
                         {"_is_multi_hinge_limit", true},
                         {"_multi_hinge_limit_min", Numbers(Vec3(-limit))},
                         {"_multi_hinge_limit_max", Numbers(Vec3(limit))}});
}

// The first of a group is shown and active, later ones start hidden, so the order of calls sets
// the default. Pose::Show searches by name alone over all groups, so a name should not be used
// twice.
void Figure::Swap(const std::string& group, const std::string& name, const std::string& bone,
                  const Shape& shape) {
  const bool is_first =
      std::none_of(_swaps.begin(), _swaps.end(), [&](const auto& known) { return known.first == group; });
  Node& node = SectionNode(_model.Top().Child("Main"), name, At(bone), shape);
  if (!is_first) node.Hide();
  node.Set("ZRChangeParts", {{"_group_name", group}, {"_is_active", is_first}, {"_disp_name", name}});
  _swaps.emplace_back(group, &node);
}

// The place is in the figure's space. The kind is also the key under which Part and Pose::Put find
// the point, so a second point of the same kind replaces the first in the table.
void Figure::Point(const std::string& kind, const std::string& bone, Vec3 place, Vec3 degrees) {
  Node& node = At(bone).Add(kind + "_Point", place - At(bone).Position(), degrees);
  node.Set("ZRPartsJointPoint", {{"_kind_name", kind}, {"_point_name", kind}});
  _points[kind] = &node;
}

Node& Figure::GroupOf(const std::string& group) {
  return _model.Top().Child("Ex_PartsGroups").Child(group);
}

// Makes a hidden object with a bone named Root, on which the shape moves. The points must exist
// already, as at throws for an unknown one. The returned Root is the parent to give to PartBone.
Node& Figure::Part(const std::string& group, const std::string& name, const std::vector<std::string>& points,
                   const Shape& shape) {
  Node& object = GroupOf(group).Add(name).Hide();
  json::array places;
  for (const std::string& point : points) places.emplace_back(_points.at(point)->Path());
  object.Set("ZRParts", {{"_disp_name", name}, {"_can_zr_parts_joint_point_list", places}});
  object.Set("ZRPartsJoint", {});
  Node& root = object.Add("Root");
  root.Set("ZRBoneObj",
           {{"_view_category", "ETC"}, {"_ctrl_point_type", "ANY"}, {"_is_ctrl_point_top", true}});
  SectionNode(object, name + "_Mesh", root, shape);
  // _parts is sorted by name, so _part_order keeps the order of making for the output.
  _parts[name] = {group, &object, &root};
  _part_order.push_back(name);
  return root;
}

// The parent must be a part's Root or a bone below it.
Node& Figure::PartBone(Node& parent, const std::string& name, Vec3 place, const Shape& shape) {
  Node& bone = parent.Add(name, place - parent.Position());
  bone.Set("ZRBoneObj", {{"_view_category", "ETC"}, {"_ctrl_point_type", "ANY"}});
  // Climbs to the Root, whose parent is the part's object; the mesh goes there, beside the other
  // meshes of the part and not under the bone.
  Node* object = &parent;
  while (object->Name() != "Root") object = object->Parent();
  SectionNode(*object->Parent(), name + "_Mesh", bone, shape);
  return bone;
}

void Figure::Float(const std::string& part) {
  _parts.at(part).object->Set("ZRFunnelFloat", {});
}

// Gives an arrangement of turned bones. The first of a group is the default, as with swaps. The
// turns are also kept by name, so that Pose::Use can apply the same ones to its own bones.
void Figure::Arrange(const std::string& group, const std::string& name,
                     const std::map<std::string, Vec3>& bones) {
  const bool is_first = std::none_of(_transforms.begin(), _transforms.end(),
                                     [&](const auto& known) { return known.first == group; });
  Node& node = _model.Top().Child("Transform_Parts").Add(name);
  if (!is_first) node.Hide();
  json::array elements;
  for (const auto& [bone, degrees] : bones) {
    const Node& target = At(bone);
    // Only the turn differs from rest; the position is the bone's usual offset from its parent.
    elements.push_back({{"_obj", target.Path()},
                        {"_rot", Keys(engine::FromEuler(degrees))},
                        {"_pos", Numbers(target.Position() - target.Parent()->Position())}});
  }
  node.Set("ZRTransformParts", {{"_group_name", group}, {"_element_list", elements}});
  _transforms.emplace_back(group, &node);
  _arrangements[name] = bones;
}

// Comes last: the ways of the bones depend on their children and sections, and the lists at the
// top on all parts, swaps and arrangements. None of this is known yet when a single bone is added.
void Figure::Write(const std::filesystem::path& package) {
  for (const auto& [name, bone] : _bones) {
    const Joint& joint = _joints.at(bone);
    const Vec3 way = WayOf(*bone);
    if (joint.lean > 0)
      bone->Set("AngleLimit",
                {{"_axis", Numbers(way)}, {"_limit", joint.lean}, {"_twist_limit", joint.twist}});
    // The zero direction must stand square to the axis, so the share along it is taken out. With
    // axis x, a way of (0.6, -0.8, 0) leaves (0, -0.8, 0), which becomes (0, -1, 0).
    if (joint.hinge != 0)
      bone->Set("ZRBoneObj",
                {{"_multi_hinge2_zero_angle_dir",
                  Numbers(engine::Normalized(way - joint.Axis() * glm::dot(way, joint.Axis())))}});
  }
  const auto paths = [](const auto& nodes) {
    json::array list;
    for (const auto& [group, node] : nodes) list.emplace_back(node->Path());
    return list;
  };
  json::array joints, groups;
  std::map<std::string, json::array> parts_of;
  for (const std::string& name : _part_order) {
    const PartEntry& part = _parts.at(name);
    joints.emplace_back(part.object->Path());
    // An empty list means this is the group's first part, so each group is listed once, in the
    // order of first use. The test must come before the part is added below.
    if (parts_of[part.group].empty()) groups.emplace_back(part.object->Parent()->Path());
    parts_of[part.group].emplace_back(part.object->Path());
  }
  for (const auto& [group, parts] : parts_of)
    GroupOf(group).Set("ZRExPartsGroup", {{"_zr_parts_list", parts}});
  _model.Top().Set("ZRObj", {{"_zr_parts_group_list", groups},
                             {"_zr_change_parts_list", paths(_swaps)},
                             {"_zr_transform_parts", paths(_transforms)},
                             {"_zr_parts_joint_list", joints}});
  _model.Shade();
  Thin(_model.Top());
  _model.Write(ModelFolder(package));
}

// ---- Pose -----------------------------------------------------------------------------------

Pose::Pose(const Figure& figure, std::string name) : _figure(figure), _name(std::move(name)) {
  // try_emplace keeps the first entry of each group, which is the one the figure leaves visible.
  const auto set_first = [](auto& chosen, const auto& known) {
    for (const auto& [group, node] : known) chosen.try_emplace(group, node->Name());
  };
  set_first(_shown, figure._swaps);
  set_first(_used, figure._transforms);
  // Goes over a copy, as Use writes to _used. From here on the default arrangements count as turns
  // of the pose, which later calls may replace.
  for (const auto& [group, used] : std::map(_used)) Use(used);
}

// The rotation relative to the parent. One set by the pose replaces the one at rest and isn't
// added to it.
Quat Pose::Rotation(const Node& node) const {
  const auto found = _spots.find(&node);
  if (found != _spots.end()) return found->second.rotation;
  return node.Parent() == nullptr
             ? engine::NO_ROTATION
             : glm::normalize(glm::quat_cast(glm::mat3(glm::inverse(node.Parent()->Place()) * node.Place())));
}

// Goes up to the top and multiplies back down, so a change to one bone carries everything below
// it. Unlike rotations, the pose's positions are added to the offset at rest.
Mat4 Pose::Place(const Node& node) const {
  if (node.Parent() == nullptr) return Mat4(1);
  const auto found = _spots.find(&node);
  const Vec3 moved = found == _spots.end() ? Vec3(0) : found->second.position;
  const Vec3 position = Vec3(glm::inverse(node.Parent()->Place()) * node.Place()[3]) + moved;
  return Place(*node.Parent()) * glm::translate(Mat4(1), position) * glm::mat4_cast(Rotation(node));
}

// Sets the rotation anew, so a second Turn of the same bone doesn't add up; a shift by Move stays.
Pose& Pose::Turn(const std::string& bone, Vec3 degrees) {
  _spots.try_emplace(&_figure.At(bone), Spot{Vec3(0), engine::NO_ROTATION}).first->second.rotation =
      engine::FromEuler(degrees);
  return *this;
}

// The degrees are for the right side. The left is its mirror image in x, which keeps turns about x
// and negates the other two.
Pose& Pose::TurnBoth(const std::string& bone, Vec3 degrees) {
  return Turn("R_" + bone, degrees).Turn("L_" + bone, {degrees.x, -degrees.y, -degrees.z});
}

// Bends a limb of two bones so that its end comes to the place, with the middle joint towards the
// given direction. First the hinge angle is found from the distance alone, then the ball turns the
// bent limb into line. It starts from the pose so far, so bones above must be set before. The end
// bone keeps its own rotation; Level can set it afterwards.
Pose& Pose::Reach(const std::string& ball, const std::string& hinge, const std::string& end, Vec3 place,
                  Vec3 towards) {
  const Node &top = _figure.At(ball), &middle = _figure.At(hinge), &last = _figure.At(end);
  const Joint& joint = _figure._joints.at(&middle);
  const Vec3 axis = joint.Axis();
  const Vec3 start = Vec3(Place(top)[3]);
  const float distance = glm::length(place - start);

  // How the limb lies in the upper bone for an angle of the hinge.
  const Vec3 to_middle = middle.Position() - top.Position();
  const Vec3 to_last = last.Position() - middle.Position();
  const auto end_at = [&](float degrees) { return to_middle + engine::AngleAxis(degrees, axis) * to_last; };
  // The larger limit tells which way the hinge folds: -5 to 140 is forward, searched from -5 as
  // straight to 140 as bent.
  const bool is_forward = joint.max > -joint.min;
  float straight = is_forward ? joint.min : joint.max;
  float bent = is_forward ? joint.max : joint.min;
  // Halves the range until the end is as far from the ball as the place is. This relies on the
  // limb getting shorter from straight to bent. A place too far away leaves it at the straight
  // limit, one too near at the bent limit, so the limits of the hinge hold either way.
  for (int i = 0; i < 24; ++i) {
    const float half = (straight + bent) / 2;
    (glm::length(end_at(half)) > distance ? straight : bent) = half;
  }
  const Vec3 reach = end_at(straight);

  // The hinge's back leads sideways from the line to the end; that side goes towards the wanted one.
  const auto frame = [](Vec3 way, Vec3 side) {
    // Makes three directions square to each other, with the side kept as near as possible to the
    // wanted one. The way must not be zero, nor may the side run along it.
    way = glm::normalize(way);
    side = glm::normalize(side - way * glm::dot(side, way));
    return glm::mat3(way, side, glm::cross(way, side));
  };
  const Vec3 bulge = glm::cross(reach, axis) * (is_forward ? 1.0f : -1.0f);
  // Transposing undoes the limb's own frame, as its columns are square and of length one; the
  // other frame then sets it along the wanted line.
  const glm::mat3 turn = frame(place - start, towards) * glm::transpose(frame(reach, bulge));
  const Quat above = glm::normalize(glm::quat_cast(glm::mat3(Place(*top.Parent()))));
  // The turn was found in the figure's space, while spots are relative to the parent, so the
  // parent's rotation is taken off first.
  _spots[&top] = {Vec3(0), glm::normalize(glm::inverse(above) * glm::quat_cast(turn))};
  _spots[&middle] = {Vec3(0), engine::AngleAxis(straight, axis)};
  return *this;
}

// Sets the rotation against the figure's space and not the parent's: if the bones above lean by 30
// degrees about x, zero degrees here gives the bone -30. It holds only for the pose at this
// moment, so call it after turning or reaching with the bones above.
Pose& Pose::Level(const std::string& bone, Vec3 degrees) {
  const Node& node = _figure.At(bone);
  const Quat above = glm::normalize(glm::quat_cast(glm::mat3(Place(*node.Parent()))));
  Spot& spot = _spots.try_emplace(&node, Spot{Vec3(0), engine::NO_ROTATION}).first->second;
  spot.rotation = glm::normalize(glm::inverse(above) * engine::FromEuler(degrees));
  return *this;
}

// Adds to earlier moves, which Stand needs to correct a pose that was already shifted.
Pose& Pose::Move(Vec3 way) {
  const Node& root = _figure.At("Root");
  _spots.try_emplace(&root, Spot{Vec3(0), engine::NO_ROTATION}).first->second.position += way;
  return *this;
}

// Measures the corners of all sections in the pose. Each moves stiffly with its own bone, so soft
// shares near joints are left out. Without sections the result is 1e9.
float Pose::Lowest() const {
  float lowest = 1e9f;
  for (const auto& [bone, shape] : _figure._solids) {
    // Corners are in the figure's space at rest, so the bone's place at rest is undone before the
    // posed one is applied.
    const Mat4 place = Place(*bone) * glm::inverse(bone->Place());
    for (const Corner& corner : shape.corners)
      lowest = std::min(lowest, (place * Vec4(corner.position, 1)).y);
  }
  return lowest;
}

// If the lowest corner is at -0.12 and above is 0, the root rises by 0.12. Turns made later can
// spoil the contact, so this comes after them.
Pose& Pose::Stand(float above) {
  return Move({0, above - Lowest(), 0});
}

Pose& Pose::Show(const std::string& swap) {
  for (const auto& [group, node] : _figure._swaps)
    if (node->Name() == swap) {
      _shown[group] = swap;
      return *this;
    }
  throw std::runtime_error("there is nothing to swap named " + swap);
}

// Both names are checked here, so that Parts can look them up later. The degrees are relative to
// the point.
Pose& Pose::Put(const std::string& part, const std::string& point, Vec3 degrees) {
  if (!_figure._parts.contains(part) || !_figure._points.contains(point))
    throw std::runtime_error("there is no part " + part + " or no point " + point);
  _put[part] = {point, engine::FromEuler(degrees)};
  return *this;
}

// The empty point name marks a part that stands freely, which Parts writes as "WORLD". The given
// bones are matched by name among the direct children of Root only, and names that aren't found
// are passed over.
Pose& Pose::PutFree(const std::string& part, Vec3 place, Vec3 degrees,
                    const std::map<std::string, std::pair<Vec3, Vec3>>& bones) {
  const Node& root = *_figure._parts.at(part).root;
  _put[part] = {"", engine::NO_ROTATION};
  _spots[&root] = {place, engine::FromEuler(degrees)};
  for (const auto& child : root.Children()) {
    const auto found = bones.find(child->Name());
    // Place adds the offset at rest, so it is taken off here: a child wanted at height 0.5 that
    // rests at 0.2 above the root gets 0.3.
    if (found != bones.end())
      _spots[child.get()] = {found->second.first - child->Position() + root.Position(),
                             engine::FromEuler(found->second.second)};
  }
  return *this;
}

// Turns the bones at once, replacing what was set for them, so own changes to these bones belong
// after it.
Pose& Pose::Use(const std::string& arrangement) {
  for (const auto& [group, node] : _figure._transforms)
    if (node->Name() == arrangement) {
      _used[group] = arrangement;
      for (const auto& [bone, degrees] : _figure._arrangements.at(arrangement)) Turn(bone, degrees);
      return *this;
    }
  throw std::runtime_error("there is no arrangement " + arrangement);
}

// Paths start below the base: with base "A/B", the node "A/B/Root" becomes "/Root". An empty base
// path has no slash to skip.
json::object Pose::Element(const Node& node, const Node& base) const {
  const Mat4 local = glm::inverse(Place(*node.Parent())) * Place(node);
  const std::string start = base.Path();
  return {{"obj_path", "/" + node.Path().substr(start.empty() ? 0 : start.size() + 1)},
          {"rot", Keys(Rotation(node))},
          {"pos", Keys(Vec3(local[3]))},
          {"attr_str", ""}};
}

// Looks only at bones the pose has changed; bones of parts have no joint and are passed over. All
// faults are gathered before it throws, so one run shows every joint to correct.
void Pose::CheckLimits() const {
  std::string faults;
  for (const auto& [node, spot] : _spots) {
    const auto found = _figure._joints.find(node);
    if (found == _figure._joints.end()) continue;
    const Joint& joint = found->second;
    const bool is_hinge = joint.hinge != 0;
    if (!is_hinge && joint.lean == 0) continue;
    const Vec3 axis = is_hinge ? joint.Axis() : _figure.WayOf(*node);
    const Quat turn = spot.rotation;
    // How far the axis itself is tipped. Rounding can bring the product just above 1, where acos
    // has no answer, hence the clamp.
    const float lean = glm::degrees(std::acos(std::clamp(glm::dot(turn * axis, axis), -1.0f, 1.0f)));
    // The turn about the axis alone. The same rotation can come out as 240 or as -120 degrees, and
    // the remainder picks the one between -180 and 180, so that it can be compared with the
    // limits.
    const float twist = std::remainder(
        glm::degrees(2 * std::atan2(glm::dot(Vec3(turn.x, turn.y, turn.z), axis), turn.w)), 360.0f);
    // A hinge may twist within its limits but not lean, a ball joint has a bound for both. The
    // half degree lets through rounding, such as that of Reach ending right at a limit.
    const bool fits = is_hinge ? lean < 0.5f && twist > joint.min - 0.5f && twist < joint.max + 0.5f
                               : lean < joint.lean + 0.5f && std::abs(twist) < joint.twist + 0.5f;
    if (!fits)
      faults += "\n  " + node->Name() + " leans " + std::to_string(std::lround(lean)) + " and twists " +
                std::to_string(std::lround(twist));
  }
  if (!faults.empty()) throw std::runtime_error(_name + " bends joints too far:" + faults);
  // The ground is at height 0, and sinking in by up to 0.015 is accepted.
  if (const float lowest = Lowest(); lowest < -0.015f)
    throw std::runtime_error(_name + " sinks into the ground: " + std::to_string(lowest));
}

namespace {

// Goes parents first, and also through nodes that aren't bones, as bones may lie below them.
template <class Visit>
void ForEachBone(const Node& top, const Visit& visit) {
  if (top.Has("ZRBoneObj")) visit(top);
  for (const auto& child : top.Children()) ForEachBone(*child, visit);
}

}  // namespace

// Lists the parts in the order they were made. With is_floating_only, one floating part brings in
// its whole group, not just itself.
json::array Pose::Parts(bool is_floating_only) const {
  std::set<std::string> floating;  // groups
  for (const auto& [name, part] : _figure._parts)
    if (part.object->Has("ZRFunnelFloat")) floating.insert(part.group);
  json::array joints;
  for (const std::string& name : _figure._part_order) {
    const Figure::PartEntry& part = _figure._parts.at(name);
    if (is_floating_only && !floating.contains(part.group)) continue;
    json::array bones;
    ForEachBone(*part.root, [&](const Node& bone) { bones.push_back(Element(bone, *part.object)); });
    const auto put = _put.find(name);
    json::value link;
    if (put != _put.end() && !put->second.first.empty())
      link = {{"parent_obj_path", "/" + _figure._points.at(put->second.first)->Path()},
              {"offset_pos", Keys(Vec3(0))},
              {"offset_rot", Keys(put->second.second)}};
    // A part never put isn't used, one with an empty point stands in the world, and one with a
    // point follows it. The link stays null in the first two cases.
    joints.push_back({{"parts_name", name},
                      {"joint_type", put == _put.end() ? "NOT_USE"
                                     : link.is_null()  ? "WORLD"
                                                       : "PARENT_CONSTRAINT"},
                      {"zr_ex_parts_gorup_name", part.group},
                      {"zr_pose_element_list", bones},
                      {"parent_component_model", link}});
  }
  return joints;
}

// Both kinds of pose file share these fields, and the pose's name is also the file's name.
void Pose::Save(const std::filesystem::path& folder, const json::array& bones, const json::array& parts,
                const json::array& swaps, const json::array& arrangements) const {
  const json::object document{{"name", _name},
                              {"zr_pose_element_list", bones},
                              {"zr_parts_joint_list", parts},
                              {"zr_change_parts_list", swaps},
                              {"zr_transform_parts_sp_model_list", arrangements},
                              {"img_file", nullptr},
                              {"is_preset_pose", true},
                              {"slot_num", -1}};
  SaveFile(folder / (_name + ".json"), json::serialize(document) + "\n");
}

// Checks first, so a pose that breaks a limit throws before its file is saved.
void Pose::Write(const std::filesystem::path& package) const {
  CheckLimits();
  const Node& root = _figure.At("Root");
  json::array bones, swaps, arrangements;
  ForEachBone(root, [&](const Node& bone) { bones.push_back(Element(bone, *root.Parent())); });
  for (const auto& [group, node] : _figure._swaps)
    swaps.push_back({{"group_name", group},
                     {"name", node->Name()},
                     {"disp_name", node->Name()},
                     {"is_active", _shown.at(group) == node->Name()}});
  // _shown and _used hold one choice per group since the constructor, so a group of swaps added to
  // the figure after that would make the lookup above throw.
  for (const auto& [group, name] : _used)
    arrangements.push_back({{"group_name", group}, {"active_obj_name", name}});
  Save(package / "pose", bones, Parts(false), swaps, arrangements);
}

// Holds only parts from floating groups; bones, swaps and arrangements stay empty. It goes to a
// folder of its own, so it doesn't replace the full pose of the same name.
void Pose::WriteFloating(const std::filesystem::path& package) const {
  Save(package / "posefunnel", {}, Parts(true), {}, {});
}

}  // namespace sculptor
