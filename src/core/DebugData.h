// Switches for developers.
#pragma once

#include "src/core/Singleton.h"

#include <boost/describe/class.hpp>

namespace tovrik {

// Whether this build has its tools for developers, such as the debug menu. Those for users have none.
#ifdef NDEBUG
inline constexpr bool HAS_DEBUG_TOOLS = false;
#else
inline constexpr bool HAS_DEBUG_TOOLS = true;
#endif

struct DebugDataModel {
  bool _is_force_lite_model = false;
  bool _is_force_hi_model = false;
  bool _is_disable_hash_data = false;
  BOOST_DESCRIBE_CLASS(DebugDataModel, (), (_is_force_lite_model, _is_force_hi_model, _is_disable_hash_data),
                       (), ())
};

// Where content is found and how it is loaded; see VekPath. They last until they are switched back.
class DebugData : public Singleton<DebugData> {
 public:
  static constexpr const char* FILE_PATH = "DebugData.json";

  DebugData() { Load(); }
  // Without it the switches have no effect, and are neither loaded nor saved.
  static constexpr bool IsUseDebugData() { return HAS_DEBUG_TOOLS; }
  static bool IsOn(bool DebugDataModel::*flag) { return IsUseDebugData() && Instance()._data.*flag; }
  DebugDataModel& Data() { return _data; }
  void Load();
  void Save() const;

 private:
  DebugDataModel _data;
};

}  // namespace tovrik
