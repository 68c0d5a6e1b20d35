// A package of the catalogue: a figure, a prop or a background.
#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <memory>

namespace tovrik {

struct MZRPackageModel;

class ZRPackage {
 public:
  enum class ZR_TYPE : int32_t { NONE = -1, ZR = 0, OBJ = 1, BG = 2 };
  BOOST_DESCRIBE_NESTED_ENUM(ZR_TYPE, NONE, ZR, OBJ, BG)
  // Of props only: one with a light that can be edited, and one with poses.
  enum class ZR_TYPE_SUB : int32_t { NONE = 0, OBJ_LIGHT = 1, OBJ_POSE = 2 };
  BOOST_DESCRIBE_NESTED_ENUM(ZR_TYPE_SUB, NONE, OBJ_LIGHT, OBJ_POSE)

  ZRPackage() = default;
  explicit ZRPackage(std::shared_ptr<const MZRPackageModel> row) : _m_zr_package_model(std::move(row)) {}

  std::shared_ptr<const MZRPackageModel> _m_zr_package_model;
};

}  // namespace tovrik
