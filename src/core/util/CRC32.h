// The checksum of zlib and PNG.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace tovrik {

//   uint32_t sum = CRC32().InputData(head).InputData(body).End().Value();
class CRC32 {
 public:
  CRC32& InputData(std::string_view bytes);
  CRC32& End();
  uint32_t Value() const { return crc_; }  // once it has ended

  static uint32_t Compute(std::string_view bytes);

  // Eight lower-case hexadecimal digits.
  static std::string ToText(uint32_t sum);
  // Of a text as ASCII: all else counts as "?".
  static std::string CreateStr_fromString(std::string_view text);

  // ---- No screen calls these ----
  CRC32& Begin();
  CRC32& InputData(uint8_t byte);
  CRC32& InputData(std::u16string_view characters);  // the low 8 bits of each
  static uint32_t Compute(std::u16string_view characters);

 private:
  static constexpr uint32_t CRC32_MASK = 0xFFFFFFFF;
  uint32_t crc_ = CRC32_MASK;
};

}  // namespace tovrik
