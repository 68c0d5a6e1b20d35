/*
 * Keeps the ids of read news in a small JSON file. Load fills the object from it, AddReadId and
 * IsRead work in memory alone, and a new id reaches the file only with the next Save.
 */
#include "src/home/NewsReadData.h"

#include "platform/Storage.h"
#include "src/core/VekPath.h"
#include "src/core/util/TimeUtil.h"

namespace tovrik {

std::string NewsReadData::FilePath() {
  return VekPath::GetDataPath("news_read_file.dat");
}

void NewsReadData::Load() {
  *this = {};
  if (const auto text = platform::Storage::ReadFile(FilePath())) try {
      *this = engine::FromJson<NewsReadData>(*text);
      unread_news_exists = false;
      return;
    } catch (const engine::JsonError&) {
    }
  // Reached when there is no file or its text doesn't parse. A parse that throws never gets to the
  // assignment, so what is written here is the emptied object.
  Save(false);
}

void NewsReadData::Save(bool is_update_time) {
  if (is_update_time)
    last_news_acquisition_time_str = TimeUtil::GetNowDateTime().Format("yyyy-MM-dd HH:mm:ss");
  platform::Storage::WriteFile(FilePath(), engine::ToJson(*this));
}

void NewsReadData::AddReadId(int id) {
  if (!IsRead(id)) read_id_list.push_back(id);
}

bool NewsReadData::IsRead(int id) const {
  return std::ranges::find(read_id_list, id) != read_id_list.end();
}

}  // namespace tovrik
