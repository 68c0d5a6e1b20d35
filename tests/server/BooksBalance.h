// For tests of whatever changes what users own.
#pragma once

#include <gtest/gtest.h>

#include <boost/json.hpp>
#include <string>

#include "server/Database.h"

namespace server {

// Whether each user has of everything the sum of its bookings. For a server that keeps its data in this
// folder
// (`Settings::data`); it may be running.
//
//   EXPECT_TRUE(server::BooksBalance(folder));
inline testing::AssertionResult BooksBalance(const std::string& folder) {
  const json::array differences = Database(folder + "/game.sqlite").Run(R"(
    SELECT user_id, item_type, item_id, item_id_param1, item_id_param2, sum(num) AS too_many FROM (
      SELECT user_id, item_type, item_id, item_id_param1, item_id_param2, num FROM items
      UNION ALL SELECT user_id, 900, 1, 0, 0, free_currency FROM users
      UNION ALL SELECT user_id, 900, 1, 1, 0, paid_currency FROM users
      UNION ALL SELECT user_id, item_type, item_id, item_id_param1, item_id_param2, -change FROM bookings)
    GROUP BY 1, 2, 3, 4, 5 HAVING sum(num) <> 0)");
  if (differences.empty()) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "not as booked: " << json::serialize(differences);
}

}  // namespace server
