// Scale factors that bring a picture to one of a few fixed sizes.
#pragma once

namespace tovrik {

class RatioCalculation {
 public:
  enum class DefaultType { W390H844, W84H84, W256H256, W512H512 };
  struct DefaultSize {
    DefaultType type;
    int width;
    int hight;
  };

  // A divisor of 0 is the caller's business. Whole numbers are divided as floats.
  static float Calculate(float val1, float val2) { return val1 / val2; }
  // The width or height of that size, divided by the value.
  static float CalculateInDefaultValue(DefaultType type, bool is_height, float val);
  static float LimitedCalculateInDefaultValue(DefaultType type, bool is_height, float val, float limit_val);

  // ---- No screen calls these ----
  static float LimitedCalculate(float val1, float val2, float limit_val);  // within 0 and the limit
};

}  // namespace tovrik
