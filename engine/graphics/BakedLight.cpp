/*
 * Reads a set of light probes from a JSON document and blends them into one soft light for a
 * place. Reading refuses an empty set, which At relies on: without a probe it would divide zero by
 * zero.
 */
#include "engine/graphics/BakedLight.h"

namespace engine {

ENGINE_ASSET(LightProbes, ".probes.json")

template <>
struct JsonFormat<LightProbe> : StrictFormat<LightProbe> {};

std::shared_ptr<LightProbes> LightProbes::Read(const AssetFile& file) {
  auto all = std::make_shared<LightProbes>();
  ReadFields(*all, detail::ObjectIn(ParseJson(file.bytes)), {});
  if (all->probes.empty()) throw std::runtime_error("there are no probes in it");
  return all;
}

SoftLight LightProbes::At(Vec3 place) const {
  constexpr float NEAR = 0.01f;
  SoftLight sum;
  float weights = 0;
  for (const LightProbe& probe : probes) {
    const Vec3 way = probe.place - place;
    // NEAR keeps the weight finite on a probe itself: there it is 1 / 0.01² = 10000, against about
    // 0.98 one unit away.
    const float square = glm::dot(way, way) + NEAR;
    const float weight = 1 / (square * square);
    sum.light += probe.light * weight;
    sum.right += probe.right * weight;
    sum.up += probe.up * weight;
    sum.forward += probe.forward * weight;
    weights += weight;
  }
  return {sum.light / weights, sum.right / weights, sum.up / weights, sum.forward / weights};
}

}  // namespace engine
