/*
 * Checks that the sample figures and their poses hold together: bones, skinned parts, extra parts,
 * joints and the paths by which poses name them. The fixture loads the template named by its
 * parameter and makes a figure of it, which the parameterised tests then search. Poses are read as
 * plain JSON and never applied; each path in them is only looked up in the figure or in one of its
 * parts. The test of hinges stands apart, because it gathers its findings over two figures before
 * it judges them.
 */
#include "engine/anim/RotationLimits.h"
#include "engine/assets/Resources.h"
#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/graphics/ModelRenderer.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/ZRObj.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

using namespace tovrik;
namespace json = boost::json;

namespace {

// Relative to the folder the tests are started in.
const std::filesystem::path PACKAGES = "content/world/bundles/ZR_Data";

// A file that can't be opened gives empty text here and no error, so the trouble shows up later,
// in the parsing or at the first key looked for.
json::value ReadDocument(const std::filesystem::path& path) {
  std::ostringstream text;
  text << std::ifstream(path).rdbuf();
  return ParseJson(text.str());
}

// A missing key throws, which fails the test that asked, so a record can't lack a field unnoticed.
std::string Text(const json::value& record, const char* key) {
  return std::string(record.at(key).as_string());
}

}  // namespace

// What the app takes for granted of a figure's template and its poses.
class SampleFigureTest : public testing::TestWithParam<const char*> {
 protected:
  // Assets lie in a folder named like the package but in small letters, such as Gran_dol/gran_dol.
  // If the template doesn't load, the figure stays empty, which is why the tests assert it before
  // they use it.
  SampleFigureTest() {
    std::string folder = GetParam();
    std::transform(folder.begin(), folder.end(), folder.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    Resources::AddFolder(PACKAGES / GetParam() / folder);
    if (const auto loaded = Resources::Load<Template>(GetParam())) figure = loaded->Instantiate();
  }
  // By a path as poses have them.
  static Ref<SceneObject> At(const SceneObject& top, const std::string& path) {
    // The leading slash stands for the top object itself: "/Root/A" is looked up as "Root/A" below
    // it. A path without the slash finds nothing, and the check of the caller fails.
    return path.starts_with('/') ? top.Find(path.substr(1)) : nullptr;
  }

  // Declared before the figure, so that it exists when the constructor loads the template and is
  // destroyed last.
  Engine engine;
  Ref<SceneObject> figure;
};
// The parameter ends the name of the test, as in All/SampleFigureTest.HasPosesThatFit/Kit_sune, so
// one figure can be picked by a filter. Such names may hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(All, SampleFigureTest, testing::Values("Mano_tan", "Gran_dol", "Kit_sune"),
                         [](const auto& test) { return std::string(test.param); });

TEST_P(SampleFigureTest, HasBonesAndParts) {
  ASSERT_TRUE(figure);
  const auto bones = figure->Find("Root")->GetAllBelow<ZRBoneObj>(true);
  EXPECT_GE(bones.size(), 30u);
  EXPECT_TRUE(figure->Find("Root")->GetBelow<HingeLimit>(true));
  EXPECT_TRUE(figure->Find("Root")->GetBelow<AngleLimit>(true));

  // A set, because many renderers may share a root bone. At least 25 different ones show that the
  // body is made of parts that hang on their own bones.
  std::set<const SceneObject*> root_bones;
  for (const auto* renderer : figure->GetAllBelow<ModelRenderer>(true)) {
    const auto* skin = dynamic_cast<const SkinnedMeshRenderer*>(renderer);
    ASSERT_TRUE(skin) << renderer->Owner().Path();
    EXPECT_TRUE(skin->_root_bone->Get<ZRBoneObj>()) << renderer->Owner().Path();
    root_bones.insert(skin->_root_bone.Get());
  }
  EXPECT_GE(root_bones.size(), 25u);

  const Ref<ZRObj> lists = figure->Get<ZRObj>();
  ASSERT_TRUE(lists);
  EXPECT_GE(lists->_zr_change_parts_list.size(), 2u);
  EXPECT_GE(lists->_zr_transform_parts.size(), 2u);
  // The list of joints must cover every extra part of the figure, one entry for each.
  EXPECT_EQ(lists->_zr_parts_joint_list.size(), figure->GetAllBelow<ZRParts>(true).size());
  for (const auto& group : lists->_zr_parts_group_list)
    for (const auto& part : group->_zr_parts_list) {
      EXPECT_TRUE(part->Find("Root")) << part->Owner().Path();
      // Extra parts start switched off. Each needs a point where it may be joined, unless it
      // carries a ZRFunnelFloat.
      EXPECT_FALSE(part->Owner().IsActive());
      EXPECT_TRUE(!part->_can_zr_parts_joint_point_list.empty() || part->Get<ZRFunnelFloat>());
    }
  for (const auto& parts : lists->_zr_transform_parts)
    for (const auto& element : parts->_element_list) EXPECT_TRUE(element._obj);
}

// What posing tools know: chains that bend as a whole, and hinges that turn either way.
TEST(SampleHingesTest, AreOfAllKinds) {
  // Filled by both figures together: neither has to show every kind of axis on its own.
  std::set<AXIS_TYPE> axes;
  size_t longest = 0;
  Engine engine;
  for (const char* name : {"Gran_dol", "Kit_sune"}) {
    std::string folder = name;
    for (char& letter : folder) letter = static_cast<char>(std::tolower(letter));
    Resources::AddFolder(PACKAGES / name / folder);
    for (const auto* bone : Resources::Load<Template>(name)->Instantiate().GetAllBelow<ZRBoneObj>(true)) {
      axes.insert(bone->_multi_hinge2_axis_type);
      EXPECT_LE(bone->_multi_hinge2_limit.min, bone->_multi_hinge2_limit.max);
      // Only bones whose limit is in force count towards the longest chain.
      if (bone->_is_multi_hinge_limit)
        longest = std::max(longest, bone->_multi_hinge_target_bone_list.size());
    }
  }
  EXPECT_GT(longest, 2u);
  // An exact comparison: an axis type that disappears from the samples fails it, and so does one
  // that is new to them.
  EXPECT_EQ(axes, (std::set{AXIS_TYPE::NONE, AXIS_TYPE::X, AXIS_TYPE::Y, AXIS_TYPE::Z, AXIS_TYPE::RevX,
                            AXIS_TYPE::RevZ}));
}

TEST_P(SampleFigureTest, HasPosesThatFit) {
  ASSERT_TRUE(figure);
  // The elements of each pose as text. A second pose with the same text can't be inserted, so
  // copies under another name are found.
  std::set<std::string> seen;
  for (int i = 0; i < 7; ++i) {
    const std::string name = "Pose" + std::to_string(i);
    const json::value pose = ReadDocument(PACKAGES / GetParam() / "pose" / (name + ".json"));
    EXPECT_EQ(Text(pose, "name"), name);
    const json::array& elements = pose.at("zr_pose_element_list").as_array();
    // A pose has as many elements as the figure has bones. Together with the lookup below, a bone
    // that was renamed, added or removed without new poses is noticed.
    EXPECT_EQ(elements.size(), figure->Find("Root")->GetAllBelow<ZRBoneObj>(true).size());
    for (const json::value& element : elements)
      EXPECT_TRUE(At(*figure, Text(element, "obj_path"))) << Text(element, "obj_path");
    EXPECT_TRUE(seen.insert(json::serialize(elements)).second) << name << " is like another";
    for (const json::value& joint : pose.at("zr_parts_joint_list").as_array()) {
      // The keys are spelled as the documents have them. The path is built as group and then part,
      // both below Ex_PartsGroups.
      const Ref<SceneObject> part = figure->Find("Ex_PartsGroups/" + Text(joint, "zr_ex_parts_gorup_name") +
                                                 "/" + Text(joint, "parts_name"));
      ASSERT_TRUE(part) << Text(joint, "parts_name");
      // These paths begin at the part, not at the figure: the same "/Root" means another object
      // here.
      for (const json::value& element : joint.at("zr_pose_element_list").as_array())
        EXPECT_TRUE(At(*part, Text(element, "obj_path"))) << Text(element, "obj_path");
      // A part without a parent is joined to nothing, so there is no point to check.
      if (joint.at("parent_component_model").is_null()) continue;
      const Ref<SceneObject> point = At(*figure, Text(joint.at("parent_component_model"), "parent_obj_path"));
      ASSERT_TRUE(point);
      // It isn't enough that the point exists; the part itself has to list it among those it can
      // be joined to.
      const auto& allowed = part->Get<ZRParts>()->_can_zr_parts_joint_point_list;
      EXPECT_NE(std::find(allowed.begin(), allowed.end(), point->Get<ZRPartsJointPoint>()), allowed.end());
    }
  }
}
