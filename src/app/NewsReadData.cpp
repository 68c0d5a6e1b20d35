/*
 * Keeps the ids of read notices, the unread flag and the time of the last fetch in one JSON file,
 * loaded and written as a whole.
 */
#include "src/app/NewsReadData.h"

#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"

namespace tovrik {

std::string NewsReadData::FilePath() {
  return VekPath::GetDataPath("news_read_file.dat");
}

void NewsReadData::Load() {
  const auto saved = ReadSavedRecord<NewsReadData>(FilePath(), "お知らせの既読を読み込みました");
  // The flag in memory wins over the file's: false in memory stays false though true was saved.
  // Without a usable file it becomes false.
  const bool unread = saved && unread_news_exists;
  *this = saved ? *saved : NewsReadData();
  unread_news_exists = unread;
  if (!saved) Save(false);
}

void NewsReadData::Save(bool is_update_time) {
  if (is_update_time)
    last_news_acquisition_time_str = TimeUtil::GetNowInJapan().InJapan().Format("yyyy-MM-dd HH:mm:ss");
  SavedText::Write(FilePath(), Util::JsonSerializeObject(*this));
}

void NewsReadData::AddReadId(int id) {
  if (!IsRead(id)) read_id_list.push_back(id);
}

bool NewsReadData::IsRead(int id) const {
  return std::ranges::find(read_id_list, id) != read_id_list.end();
}

}  // namespace tovrik
