// The tabs of the home page; banners, notices and other pages name them by number.
#pragma once

namespace tovrik {

enum class HomeMode { Top = 0, Contest = 1, Pickup = 2, New = 3, ActionRanking = 4 };
enum class NewCategory { NoFilter = 0, Follower = 1 };

}  // namespace tovrik
