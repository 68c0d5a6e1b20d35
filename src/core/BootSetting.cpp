/*
 * Reads the built-in record of server addresses and keeps it as the app's own copy. A missing file
 * gives null without a log line, a malformed one logs the parser's message first; in both cases
 * the copy keeps its initial values.
 */
#include "src/core/BootSetting.h"

#include "engine/assets/Resources.h"
#include "src/core/DebugData.h"
#include "src/core/VekDbg.h"

namespace tovrik {

std::unique_ptr<BootSettingData> BootSettingData::Load() {
  const auto file = engine::Resources::Load<engine::TextFile>("SettingData/BootSettingData");
  if (!file) return nullptr;
  try {
    return std::make_unique<BootSettingData>(engine::FromJson<BootSettingData>(file->text));
  } catch (const engine::JsonError& error) {
    VekDbg::LogError(std::string("SettingData/BootSettingData: ") + error.what());
    return nullptr;
  }
}

// Builds without debug tools get "hash" whatever the switch says, as IsOn is false there.
std::string BootSettingData::GetHash_or_Normal_Folder() {
  return DebugData::IsOn(&DebugDataModel::_is_disable_hash_data) ? "normal" : "hash";
}

BootSetting::BootSetting() {
  if (const auto built_in = BootSettingData::Load())
    _data = *built_in;
  else
    VekDbg::LogError("接続設定がありません VeduziZidizerで作成してください");
}

}  // namespace tovrik
