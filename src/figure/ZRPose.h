// How a figure looks apart from where it stands: its bones, and the parts that it uses.
#pragma once

#include "src/content/ABMgr.h"
#include "src/figure/ZRChangeParts.h"
#include "src/figure/ZRPartsJoint.h"
#include "src/figure/ZRTransformParts.h"

namespace engine {
class Texture;
}

namespace tovrik {

// What a pose says of the figure's parts.
struct PartsOfPose {
  // By name, as often as they are used: swapped parts, the groups of those that are put on, arrangements.
  std::vector<std::string> GetUseAllPartsNameList() const;
  std::vector<std::string> GetUseChangePartsNameList() const;
  std::vector<std::string> GetUseExPartsGroupNameList() const;
  std::vector<std::string> GetUseTranseformPartsNameList() const;

  // Of the package and all used parts. What has no row costs nothing.
  int GetCost(int package_id) const;
  std::vector<MissingZRObjData> CheckMissingParts(int package_id) const;  // what the user doesn't own
  std::vector<int> GetZRpartsIdList(int package_id) const;                // ascending
  bool IsValEqual(const PartsOfPose& other) const;

  std::vector<ZRPartsJoint::MODEL> zr_parts_joint_list;
  std::vector<ZRChangeParts::MODEL> zr_change_parts_list;
  std::vector<ZRTransformParts::SNAPSHOT_MODEL> zr_transform_parts_sp_model_list;
  BOOST_DESCRIBE_CLASS(PartsOfPose, (),
                       (zr_parts_joint_list, zr_change_parts_list, zr_transform_parts_sp_model_list), (), ())
};

class ZRPose {
 public:
  struct MODEL;
  using ModelPtr = std::shared_ptr<MODEL>;
  using Ptr = std::shared_ptr<ZRPose>;

  virtual ~ZRPose() = default;

  static Ptr CreatePose_fromZRObj(ZRObj& figure, const std::string& name, int slot_num);
  // The bones alone: ZRObj::SetZRPose does all that belongs to a pose.
  void ApplyPose(const ZRObj& figure) const;
  // Puts the bones between two poses: 0 is the first, 1 the second. Parts stay as they are.
  static void MotionPose(const ZRObj& figure, const ZRPose& from, const ZRPose& to, float amount);

  // False and a log line when the file can't be written; the one of before stays then.
  bool Save(const std::string& file_path);
  MODEL CreateModel() const&;
  MODEL CreateModel() &&;
  // None for what is missing or damaged.
  static Ptr CreateLoad_fromFile(const std::string& file_path);
  static Ptr CreateLoad_fromJson(const std::string& text);
  // The picture of a preset pose.
  void LoadImage(ABMgr::Handle& handle);

  // Poses and dioramas are told apart by this.
  static std::string s_GetUniqueName(bool is_preset, const std::string& name, int slot_num);
  std::string GetUniqueName() const { return s_GetUniqueName(_is_preset_pose, _name, _slot_num); }
  // `order` is where to look first.
  const ZRPoseElement* GetFindPoseElement(std::string_view path, size_t order = 0) const;
  int GetCost(int package_id) const { return _parts.GetCost(package_id); }

  std::string _name;
  bool _is_preset_pose = false;
  std::vector<ZRPoseElement> _zr_pose_element_list;
  PartsOfPose _parts;
  std::optional<std::string> _img_file;  // beside the document
  std::shared_ptr<Texture> _img;         // of preset poses
  int _slot_num = -1;                    // 1 to 6; -1: in none

  // ---- No screen calls these ----
  const ZRPartsJoint::MODEL* GetZRPartsJoint(const ZRParts& part) const;
  // For whoever makes presets: also takes bones that only parts have.
  static Ptr CreatePose_fromZRObj_Editor(ZRObj& figure);
  // Bones and parts that are put on or swapped; arrangements don't count here.
  bool IsValEqual(const ZRPose& other) const;
};

// Where the floating parts stand; says nothing of bones.
class ZRPose_Funnel : public ZRPose {
 public:
  static std::shared_ptr<ZRPose_Funnel> CreateLoadFunnel_fromJson(const std::string& text);

  // ---- No screen calls these ----
  // For whoever makes them: of the parts of these groups.
  static std::shared_ptr<ZRPose_Funnel> CreatePoseFunnel_fromZRObj_Editor(
      ZRObj& figure, const std::vector<std::string>& group_names);
};

// The document.
struct ZRPose::MODEL : PartsOfPose {
  // None for a damaged text.
  static ModelPtr Create_fromJsonStr(const std::string& text);
  Ptr toZRPose() const;
  std::shared_ptr<ZRPose_Funnel> toZRPose_Funnel() const;
  // Whether a figure would look the same. Names, slots and pictures don't count.
  bool IsValEqual(const MODEL& other) const;

  std::string name;
  std::vector<ZRPoseElement::MODEL> zr_pose_element_list;
  std::optional<std::string> img_file;
  bool is_preset_pose = false;
  int slot_num = -1;

  // ---- No screen calls these ----
  std::string GetUniqueName() const { return s_GetUniqueName(is_preset_pose, name, slot_num); }

  BOOST_DESCRIBE_CLASS(MODEL, (),
                       (name, zr_pose_element_list, zr_parts_joint_list, zr_change_parts_list,
                        zr_transform_parts_sp_model_list, img_file, is_preset_pose, slot_num),
                       (), ())
};

}  // namespace tovrik
