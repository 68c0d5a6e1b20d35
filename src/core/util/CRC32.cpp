/*
 * Computes CRC-32 sums through zlib, in one go or piece by piece. Between calls crc_ holds the
 * inverted running sum; End inverts it once, and only then is Value the finished sum.
 */
#include "src/core/util/CRC32.h"

#include "engine/text/Unicode.h"

#include <zlib.h>

#include <cstdio>

namespace tovrik {

namespace {

// Each unit is narrowed to its low byte: 0x3042 counts as 0x42.
std::string LowBytes(std::u16string_view characters) {
  return {characters.begin(), characters.end()};
}

}  // namespace

CRC32& CRC32::Begin() {
  crc_ = CRC32_MASK;
  return *this;
}

CRC32& CRC32::InputData(uint8_t byte) {
  const char data = static_cast<char>(byte);
  return InputData(std::string_view(&data, 1));
}

// The starting mask inverts to 0, zlib's sum of no data.
CRC32& CRC32::InputData(std::string_view bytes) {
  // zlib takes and gives finished sums.
  crc_ = ~static_cast<uint32_t>(crc32_z(~crc_, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
  return *this;
}

CRC32& CRC32::InputData(std::u16string_view characters) {
  return InputData(LowBytes(characters));
}

CRC32& CRC32::End() {
  crc_ = ~crc_;
  return *this;
}

uint32_t CRC32::Compute(std::string_view bytes) {
  return CRC32().InputData(bytes).End().Value();
}
uint32_t CRC32::Compute(std::u16string_view characters) {
  return Compute(LowBytes(characters));
}

std::string CRC32::ToText(uint32_t sum) {
  // Eight digits and the closing zero.
  char digits[9];
  std::snprintf(digits, sizeof(digits), "%08x", static_cast<unsigned>(sum));
  return digits;
}

std::string CRC32::CreateStr_fromString(std::string_view text) {
  std::string ascii;
  // Goes by UTF-16 unit, so a character outside the basic plane gives two "?".
  for (const char16_t unit : engine::ToUtf16(text)) ascii += unit > 0x7F ? '?' : static_cast<char>(unit);
  return ToText(Compute(ascii));
}

}  // namespace tovrik
