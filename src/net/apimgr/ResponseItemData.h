// The app's general record of an item: in replies, in the store of owned items, and in lists of rewards.
#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace tovrik {

// The first four fields are the item's key.
struct ResponseItemData {
  int item_type = 0;
  int item_id = 0;
  int item_id_param1 = 0;
  int item_id_param2 = 0;
  int num = 0;
  int item_lock = 0;
  std::string get_time;
  std::string limit_time;
  int is_limit_time_over = 0;
  BOOST_DESCRIBE_CLASS(ResponseItemData, (),
                       (item_type, item_id, item_id_param1, item_id_param2, num, item_lock, get_time,
                        limit_time, is_limit_time_over),
                       (), ())
};

// For any two records with an item's key.
template <class A, class B>
bool IsSameItem(const A& a, const B& b) {
  return a.item_type == b.item_type && a.item_id == b.item_id && a.item_id_param1 == b.item_id_param1 &&
         a.item_id_param2 == b.item_id_param2;
}

struct RewardItemData : ResponseItemData {
  // From the text of a reward in master rows and replies. An empty text is an empty list; throws JsonError
  // for a damaged one.
  static std::vector<RewardItemData> CreateRewardItemDataList(std::string_view text);
  BOOST_DESCRIBE_CLASS(RewardItemData, (ResponseItemData), (), (), ())
};

}  // namespace tovrik
