/*
 * Works out scale factors by dividing one length by another, where the first may be a side of a
 * fixed size from a table. The limited forms then bring the factor between 0 and a limit.
 */
#include "src/core/SizeFitting.h"

#include "src/core/util/UtilGeometry.h"

namespace tovrik {

namespace {

constexpr RatioCalculation::DefaultSize DEFAULT_SIZES[] = {
    {RatioCalculation::DefaultType::W390H844, 390, 844},
    {RatioCalculation::DefaultType::W84H84, 84, 84},
    {RatioCalculation::DefaultType::W256H256, 256, 256},
    {RatioCalculation::DefaultType::W512H512, 512, 512}};

}  // namespace

float RatioCalculation::LimitedCalculate(float val1, float val2, float limit_val) {
  float ratio = Calculate(val1, val2);
  Util::Clamp(ratio, 0.0f, limit_val);
  return ratio;
}

float RatioCalculation::CalculateInDefaultValue(DefaultType type, bool is_height, float val) {
  const DefaultSize* size = std::find_if(std::begin(DEFAULT_SIZES), std::end(DEFAULT_SIZES),
                                         [&](const DefaultSize& known) { return known.type == type; });
  // A type that isn't in the table gets the first entry, so the order there matters.
  if (size == std::end(DEFAULT_SIZES)) size = DEFAULT_SIZES;
  // The width of W256H256 with a value of 512 gives 256 / 512 = 0.5.
  return Calculate(static_cast<float>(is_height ? size->hight : size->width), val);
}

float RatioCalculation::LimitedCalculateInDefaultValue(DefaultType type, bool is_height, float val,
                                                       float limit_val) {
  float ratio = CalculateInDefaultValue(type, is_height, val);
  // A factor of 3.9 with a limit of 1 becomes 1.
  Util::Clamp(ratio, 0.0f, limit_val);
  return ratio;
}

}  // namespace tovrik
