// Which news the user has read.
#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace tovrik {

// Kept as "news_read_file.dat".
class NewsReadData {
 public:
  // A missing or damaged file starts anew. Whether there is unread news stays as it was last fetched.
  void Load();
  // With the time when news was fetched.
  void Save(bool is_update_time);
  void AddReadId(int id);
  bool IsRead(int id) const;

  bool unread_news_exists = false;
  std::string last_news_acquisition_time_str;  // "yyyy-MM-dd HH:mm:ss"; empty before the first
  std::vector<int> read_id_list;
  BOOST_DESCRIBE_CLASS(NewsReadData, (), (unread_news_exists, last_news_acquisition_time_str, read_id_list),
                       (), ())

 private:
  static std::string FilePath();
};

}  // namespace tovrik
