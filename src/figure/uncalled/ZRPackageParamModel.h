// What a package said of itself in a file of its own, "ZR_Package.json". Today the master tables do.
// No screen calls this.
#pragma once

#include "src/core/ItemParam.h"

#include <memory>
#include <string>

namespace tovrik {

struct ZRPackageParamModel {
  // None for a missing or damaged file.
  static std::shared_ptr<ZRPackageParamModel> CreateLoad_fromFile(const std::string& file_path);
  bool SaveFile(const std::string& file_path) const;  // false when it can't be written

  ZR_TYPE _zr_type = ZR_TYPE::ZR;
  ZR_TYPE_SUB _zr_type_sub = ZR_TYPE_SUB::NONE;
  int _id = 0;
  std::string _name;
  std::string _disp_name;
  std::string _brand;
  std::string _series;
  std::string _title;
  std::string _description;
  BOOST_DESCRIBE_CLASS(ZRPackageParamModel, (),
                       (_zr_type, _zr_type_sub, _id, _name, _disp_name, _brand, _series, _title,
                        _description),
                       (), ())
};

}  // namespace tovrik
