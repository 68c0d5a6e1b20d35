/*
 * Loads and saves text files, and wraps texts with a checksum and a password. Wrapping puts the
 * head before the text, XORs both and encodes them as Base64. Unwrapping goes the other way: Open
 * undoes the XOR and splits the message, then IsWhole compares the checksum. Each step that can
 * fail sets `result` itself, so callers should look there and not at the text.
 */
#include "src/core/util/TextUtil.h"

#include "engine/text/Unicode.h"
#include "platform/Storage.h"
#include "src/core/VekDbg.h"
#include "src/core/util/CRC32.h"
#include "src/core/util/UtilHash.h"

#include <random>
#include <stdexcept>
#include <thread>

namespace tovrik {

namespace {

// Eight digits of checksum and eight zeros. Reading takes the first eight characters and skips the
// zeros without looking at them.
constexpr size_t HEADER_LENGTH = 16;
constexpr size_t CHECKSUM_LENGTH = 8;

std::string Head(std::string_view text) {
  return TextUtil::GetCalcCRC32(text) + "00000000";
}

struct Message {
  std::string checksum;
  std::string body;
};

// None when it is too short.
std::optional<Message> Open(std::string_view bytes, std::string_view password, int& result) {
  // XOR undoes itself, so the same call with the same password wraps and unwraps.
  std::string plain = TextUtil::CreateDES(bytes, password);
  // A wrapped empty text has exactly 16 bytes, so it passes and gives an empty body.
  if (plain.size() < HEADER_LENGTH) {
    VekDbg::Log("DATA LEN CHECK ERROR");
    result = TextUtil::LENGTH_ERROR;
    return std::nullopt;
  }
  return Message{plain.substr(0, CHECKSUM_LENGTH), plain.substr(HEADER_LENGTH)};
}

// The only place that reports SUCCESS. The sums are compared as text, so the digits must have the
// same case on both sides.
bool IsWhole(const Message& message, int& result) {
  const bool is_whole = TextUtil::GetCalcCRC32(message.body) == message.checksum;
  if (!is_whole) VekDbg::Log("CRC32 CHECK ERROR");
  result = is_whole ? TextUtil::SUCCESS : TextUtil::CHECKSUM_ERROR;
  return is_whole;
}

}  // namespace

void TextUtil::SaveTextFile(const std::string& path, std::string_view text, FileMode mode) {
  std::string whole(text);
  std::error_code error;
  if (mode == FileMode::APPEND && std::filesystem::exists(path, error)) {
    const auto before = platform::Storage::ReadFile(path);
    // Going on without the old content would replace the file by the new text alone.
    if (!before) throw std::runtime_error(path + " can't be read");
    whole.insert(0, *before);
  }
  if (!platform::Storage::WriteFile(path, whole)) throw std::runtime_error(path + " can't be written");
}

std::string TextUtil::LoadTextFile(const std::string& path) {
  std::error_code error;
  if (!std::filesystem::exists(path, error)) return "";
  static std::minstd_rand random(std::random_device{}());
  for (int attempt = 0; attempt < 3; ++attempt) {
    // An empty file counts as one that is still being written. If it stays empty, the caller gets
    // an empty text after three short waits.
    if (auto text = platform::Storage::ReadFile(path); text && !text->empty()) return *std::move(text);
    std::this_thread::sleep_for(std::chrono::milliseconds(std::uniform_int_distribution(1, 3)(random)));
  }
  return "";
}

std::string TextUtil::GetCalcCRC32(std::string_view bytes) {
  return CRC32::ToText(CRC32::Compute(bytes));
}

std::string TextUtil::CreateDES(std::string_view bytes, std::string_view password) {
  // The index below is taken modulo the password's length, which would divide by zero.
  if (password.empty()) throw std::invalid_argument("a password may not be empty");
  std::string mixed(bytes);
  for (size_t i = 0; i < mixed.size(); ++i)
    mixed[i] = static_cast<char>(mixed[i] ^ password[i % password.size()]);
  return mixed;
}

std::string TextUtil::EncryptTextReturnByteAry(std::string_view text, std::string_view password) {
  // Head and text are XORed in one run, so the text doesn't begin at the password's start: with
  // three letters, 16 % 3 = 1, and its first byte meets the second letter.
  return CreateDES(Head(text) + std::string(text), password);
}

std::string TextUtil::EncryptText_old(std::string_view text, std::string_view password) {
  // Only the text is XORed here, and it begins at the password's first letter.
  return Util::ToBase64(Head(text) + CreateDES(text, password));
}

std::string TextUtil::EncryptText(std::string_view text, std::string_view password) {
  return Util::ToBase64(EncryptTextReturnByteAry(text, password));
}

void TextUtil::SaveTextFile_Cryptography(const std::string& path, std::string_view text,
                                         std::string_view password) {
  SaveTextFile(path, EncryptText(text, password));
}

std::string TextUtil::DecryptText(std::string_view wrapped, std::string_view password, int& result) {
  std::string bytes;
  try {
    bytes = Util::FromBase64(wrapped);
  } catch (const std::runtime_error& error) {
    VekDbg::Log(std::string("DATA ERROR:") + error.what());
    result = BASE64_ERROR;
    return "";
  }
  auto message = Open(bytes, password, result);
  if (!message) return "";
  // What is no text fails the check, whatever its sum.
  message->body = engine::ToUtf8(engine::ToUtf16(message->body));
  // A failure and a wrapped empty text both give ""; only `result` tells them apart.
  return IsWhole(*message, result) ? message->body : "";
}

std::string TextUtil::LoadTextFile_Cryptography(const std::string& path, std::string_view password,
                                                int& result) {
  return DecryptText(LoadTextFile(path), password, result);
}

std::optional<std::string> TextUtil::DecryptServerRes(std::string_view bytes, std::string_view password,
                                                      int& result) {
  const auto message = Open(bytes, password, result);
  // A message that is too short never reaches IsWhole, so LENGTH_ERROR stays in `result`.
  if (!message || !IsWhole(*message, result)) return std::nullopt;
  // Unlike in DecryptText the body isn't passed through UTF-16, so bytes that are no valid text
  // come out unchanged if their sum fits.
  return message->body;
}

}  // namespace tovrik
