// Limbs that follow the finger: ten thousand places for each, at random within reach and limits. Beside the
// figures stand what they may be; one that is beyond ends in an error. A frame of a drag solves once.
#include "engine/anim/LimbSolver.h"
#include "engine/core/Scene.h"
#include "engine/graphics/ModelFile.h"
#include "src/figure/ZRBoneObj.h"

#include <benchmark/benchmark.h>

#include <fstream>
#include <random>
#include <sstream>

namespace tovrik {
namespace {

// Times the limb solver on places that the limb is known to reach, and checks its accuracy along
// the way. RandomPoses turns the joints within their limits, and where the bone ends up becomes a
// target, so each target has a solution. ReachForPlaces then solves for them, checking the first
// round with the timer paused and leaving the second to timing alone. A static initializer
// registers one benchmark per model and bone. A file that can't be opened gives an empty optional
// here.
std::optional<std::string> FileText(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return std::nullopt;
  std::ostringstream text;
  text << file.rdbuf();
  return text.str();
}

// Models with their components, but without pictures.
class ModelFolder : public AssetSource {
  // Each asset the model asks for comes back null; only plain files such as the components are
  // served.
  std::shared_ptr<Asset> Load(std::string_view, const AssetType&) override { return nullptr; }
  std::optional<std::string> ReadFile(const std::string& path) override { return FileText(path); }
};

float DegreesBetween(Quat a, Quat b) {
  // The absolute value is needed because q and -q are the same rotation, and the minimum keeps
  // rounding from pushing acos out of its range. A dot product of 0.7071 gives 2 * 45 = 90
  // degrees.
  return glm::degrees(2 * std::acos(std::min(std::abs(glm::dot(a, b)), 1.0f)));
}

class RandomPoses {
 public:
  void Turn(SceneObject& joint) {
    constexpr float SHARE = 0.95f;  // of the limits
    Quat turn = NO_ROTATION;
    if (const auto hinge = joint.Get<HingeLimit>()) {
      // Limits of -20 and 100 give middle 40 and half 60, so angles run from -17 to 97.
      const float middle = (hinge->_min + hinge->_max) / 2, half = (hinge->_max - hinge->_min) / 2;
      turn = AngleAxis(middle + half * SHARE * Number(), hinge->_axis);
    } else if (const auto ball = joint.Get<AngleLimit>()) {
      // The cross product is perpendicular to the joint's axis, so the first turn tilts that axis.
      // The twist about the axis itself is the right factor and applies first.
      const Vec3 across = glm::cross(ball->_axis, Vec3(Number(), Number(), Number()));
      turn = AngleAxis(ball->_limit * SHARE * Number(), glm::normalize(across)) *
             AngleAxis(ball->_twist_limit * SHARE * Number(), ball->_axis);
    }
    joint.SetLocalRotation(turn);
  }

 private:
  float Number() { return std::uniform_real_distribution<float>(-1, 1)(_engine); }
  // A fixed seed: each benchmark gets the same sequence of numbers in every run.
  std::mt19937 _engine{1};
};

void ReachForPlaces(benchmark::State& state, const std::string& package, const std::string& bone_name) {
  constexpr int COUNT = 10000;
  const std::string folder = TOVRIK_ASSET_FOLDER "/../content/world/bundles/ZR_Data/" + package + "/";
  std::string lower = package;
  std::ranges::transform(lower, lower.begin(),
                         [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  const std::string path = folder + lower + "/" + package + ".glb";
  Engine engine;
  ModelFolder files;
  // The model file has to exist, as the optional is dereferenced unchecked.
  const std::unique_ptr<SceneObject> model = ReadModel({path, *FileText(path), files});
  SceneObject& figure = model->Copy();
  Ref<ZRBoneObj> bone;
  // The name must occur in the model, since the bone is used right after; of several matches the
  // last one stays.
  for (ZRBoneObj* found : figure.GetAllBelow<ZRBoneObj>(true))
    if (found->Owner().Name() == bone_name) bone = found;
  const std::vector<Ref<SceneObject>> joints = bone->GetLimbJointList();

  LimbSolver limb(joints, bone->Owner());
  const float reach = 0.95f * limb.Length();
  RandomPoses poses;
  std::vector<Vec3> places;
  while (places.size() < COUNT) {
    // Limbs that hardly bend are always stretched.
    for (int attempt = 0; attempt < 20; ++attempt) {
      for (const Ref<SceneObject>& joint : joints) poses.Turn(*joint);
      // Takes the first pose whose bone is nearer than 95 % of the limb's length. After 20 failed
      // attempts the last pose is used all the same.
      if (glm::distance(joints.front()->Position(), bone->Owner().Position()) < reach) break;
    }
    places.push_back(bone->Owner().Position());
  }

  int met = 0, solved = 0;
  float beyond = 0;
  for (auto _ : state) {
    const Vec3 place = places[static_cast<size_t>(solved++ % COUNT)];
    limb.Solve(place);
    // With 20000 iterations each place is solved twice; checks run while solved is 1 to 10000.
    if (solved > COUNT) continue;
    state.PauseTiming();
    // A hit is an end within one percent of the limb's length; the comparison adds 1 or 0.
    met += glm::distance(limb.End(), place) < 0.01f * limb.Length();
    // Must come before the loop, which reads the rotations from the joints themselves.
    limb.Show();
    for (const Ref<SceneObject>& joint : joints)
      beyond = std::max(beyond, DegreesBetween(joint->LocalRotation(),
                                               joint->Get<RotationLimit>()->Apply(joint->LocalRotation())));
    state.ResumeTiming();
  }
  // Divides by the checked solutions only: 9950 hits in 20000 iterations are 99.5 %.
  const double share = 100.0 * met / std::min(solved, COUNT);
  state.counters["joints"] = static_cast<double>(joints.size());
  state.counters["met_%(min_99)"] = share;
  state.counters["beyond_limit_deg(max_0.1)"] = beyond;
  if (share < 99 || beyond > 0.1f) state.SkipWithError("misses its figures");
}

// A solution may take 20 microseconds.
const bool ARE_REGISTERED = [] {
  const std::pair<const char*, std::vector<const char*>> figures[] = {
      {"Mano_tan", {"R_Hand", "L_Hand", "R_Foot", "L_Foot", "Head"}},
      {"Gran_dol", {"R_Hand", "L_Hand", "R_Foot", "L_Foot", "Head"}},
      {"Kit_sune", {"R_Forepaw", "L_Forepaw", "R_Hindpaw", "L_Hindpaw", "Head", "Tail6"}},
      {"Robo_pup", {"R_Forepaw", "L_Forepaw", "R_Hindpaw", "L_Hindpaw", "Head", "TailTip"}}};
  // The lambda outlives this table, but it copies pointers to string literals, which last as long
  // as the program.
  for (const auto& [package, bones] : figures)
    for (const char* bone : bones)
      benchmark::RegisterBenchmark((std::string(package) + "/" + bone).c_str(), [package = package, bone](
                                                                                    benchmark::State& state) {
        ReachForPlaces(state, package, bone);
      })->Iterations(2 * 10000);
  return true;
}();

}  // namespace
}  // namespace tovrik
