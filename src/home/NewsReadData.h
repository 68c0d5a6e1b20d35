// Which news the user has read.
#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace tovrik {

class NewsReadData {
 public:
  // From "news_read_file.dat"; a missing or damaged file starts anew.
  void Load();

  std::string last_time;  // of the newest list that was fetched
  std::vector<int> read_id_list;
  bool is_exist_unread = false;
  BOOST_DESCRIBE_CLASS(NewsReadData, (), (last_time, read_id_list, is_exist_unread), (), ())
};

}  // namespace tovrik
