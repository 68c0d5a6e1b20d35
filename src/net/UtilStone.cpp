/*
 * Splits a price between the user's free and paid stones.
 */
#include "src/net/UtilStone.h"

#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"

namespace tovrik::Util {

StoneNum GetUseStoneNum(int needed) {
  const IUserCurrency& owned = UserData::Instance().IDataMgr().IUserCurrency();
  // Added in 64 bits, since two large balances could overflow an int.
  if (int64_t{owned.free_currency} + owned.paid_currency < needed) return {};
  const int free = std::min(owned.free_currency, needed);
  // With 30 free, 100 paid and 50 needed, this gives 30 and 20.
  return {free, needed - free};
}

}  // namespace tovrik::Util
