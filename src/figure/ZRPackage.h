// A package of the catalogue: a figure, a prop or a background, with what is loaded of it.
#pragma once

#include "src/content/ABMgr.h"
#include "src/core/ItemParam.h"

#include <memory>

namespace engine {
class SceneObject;
class Template;
}  // namespace engine

namespace tovrik {

struct MZRPackageModel;
struct MZRPoseModel;
class ZRObj;
class ZRPose;

class ZRPackage : public std::enable_shared_from_this<ZRPackage> {
 public:
  using ZR_TYPE = tovrik::ZR_TYPE;
  using ZR_TYPE_SUB = tovrik::ZR_TYPE_SUB;

  using Ptr = std::shared_ptr<ZRPackage>;

  ~ZRPackage() { Unload(); }

  // These load nothing yet. The second gives none without a released row of that name.
  static Ptr Create(std::shared_ptr<const MZRPackageModel> row,
                    std::vector<std::shared_ptr<const MZRPoseModel>> pose_rows);
  static Ptr CreateLoad_formName(const std::string& name);
  // None without a row. Its live object may be missing; the caller gives it its place with ZRObj::Startup.
  static TaskOf<Ptr> CreateLoadAndSetup_Corutine(std::string name, bool is_lite);
  // Makes the live object and reads the preset poses, once the bundles are there.
  Task SetupLoadRelationData_Coroutine();
  // Claims the bundles that a package of its type has.
  void LoadBundles(bool is_lite);
  bool IsLoadEnd() const;  // of those that it has claimed

  // The live object goes with the first, the bundles with the second.
  void Delete();
  void Unload();

  int GetId() const;
  std::string GetName() const;

  std::shared_ptr<const MZRPackageModel> _m_zr_package_model;
  std::vector<std::shared_ptr<const MZRPoseModel>> _m_zr_pose_model_list;
  ABMgr::HandlePtr _ab_handle_obj;
  ABMgr::HandlePtr _ab_handle_pose;
  ABMgr::HandlePtr _ab_handle_pose_funnel;
  Ref<ZRObj> _zr_obj;
  std::vector<std::shared_ptr<ZRPose>> _zr_pose_list;  // the presets

  // ---- No screen calls these ----
  static std::string GetPresetZRDioramaPath(const std::string& package_name, const std::string& diorama_name);
  static std::string GetAssetBundlePath(const std::string& package_name);
  static std::string GetZRPackageJsonPath(const std::string& package_name);  // of a ZRPackageParamModel

 private:
  std::shared_ptr<const Template> _template;  // kept, as the next of this package would have to read it anew
};

namespace UtilZR {

// The whole way for one figure, whose bundles are claimed under the category too. None without a row.
TaskOf<ZRPackage::Ptr> LoadZRPackage_Croutine(std::string package_name, Ref<SceneObject> parent,
                                              std::string category);

}  // namespace UtilZR

}  // namespace tovrik
