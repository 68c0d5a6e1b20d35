#include "src/home/NewsReadData.h"

#include "platform/Storage.h"
#include "src/core/VekPath.h"

namespace tovrik {

void NewsReadData::Load() {
  const std::string path = VekPath::GetDataPath("news_read_file.dat");
  *this = {};
  if (const auto text = platform::Storage::ReadFile(path)) try {
      *this = engine::FromJson<NewsReadData>(*text);
      return;
    } catch (const engine::JsonError&) {
    }
  platform::Storage::WriteFile(path, engine::ToJson(*this));
}

}  // namespace tovrik
