// The keywords that are in fashion, as the server last told them in this run.
#pragma once

#include "src/core/util/TimeUtil.h"
#include "src/net/AppSNS.h"

namespace tovrik::AppSNS {

class TrendDataUtil {
 public:
  static bool IsRequestTrendData() { return TimeUtil::GetNowInJapan() > TrendDataLimitDateTime; }
  static void SetTrendData(std::vector<TrendData> trends, const JapanTime& limit) {
    TrendDataList = std::move(trends);
    TrendDataLimitDateTime = limit;
  }
  static const std::vector<TrendData>& GetTrendDataList() { return TrendDataList; }

 private:
  inline static JapanTime TrendDataLimitDateTime;
  inline static std::vector<TrendData> TrendDataList;
};

}  // namespace tovrik::AppSNS
