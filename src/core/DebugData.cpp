/*
 * Moves the developers' switches between memory and their file; when reading yields no record,
 * those in memory stay as they are.
 */
#include "src/core/DebugData.h"

#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"

namespace tovrik {

void DebugData::Load() {
  if (!IsUseDebugData()) return;
  if (const auto saved = ReadSavedRecord<DebugDataModel>(VekPath::GetDataPath(FILE_PATH))) _data = *saved;
}

void DebugData::Save() const {
  if (IsUseDebugData()) WriteSavedRecord(_data, VekPath::GetDataPath(FILE_PATH), FILE_PATH);
}

}  // namespace tovrik
