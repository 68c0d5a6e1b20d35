/*
 * Hands one package's description to the shared helpers for saved records, with nothing checked or
 * changed on the way.
 */
#include "src/figure/uncalled/ZRPackageParamModel.h"

#include "src/core/util/SavedRecord.h"

namespace tovrik {

std::shared_ptr<ZRPackageParamModel> ZRPackageParamModel::CreateLoad_fromFile(const std::string& file_path) {
  return ReadSavedRecord<ZRPackageParamModel>(file_path);
}

bool ZRPackageParamModel::SaveFile(const std::string& file_path) const {
  return WriteDocument(*this, file_path);
}

}  // namespace tovrik
