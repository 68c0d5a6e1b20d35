// Small text files, and texts wrapped against a casual look and damage.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace tovrik {

// A wrapped text is the Base64 of a message XORed with a repeating password. The message is the checksum of
// the text in eight digits, "00000000" and the text. Passwords are never empty.
class TextUtil {
 public:
  enum class FileMode { REPLACE, APPEND };
  // Throws std::runtime_error when it can't be written; the file is then as it was.
  static void SaveTextFile(const std::string& path, std::string_view text, FileMode mode = FileMode::REPLACE);
  // Empty when there is none. Tries three times where there is one, for whoever is just writing it.
  static std::string LoadTextFile(const std::string& path);

  // Eight lower-case hexadecimal digits.
  static std::string GetCalcCRC32(std::string_view bytes);
  static std::string CreateDES(std::string_view bytes, std::string_view password);  // the XOR

  static std::string EncryptText(std::string_view text, std::string_view password);
  static std::string EncryptTextReturnByteAry(std::string_view text,
                                              std::string_view password);  // before the Base64
  static void SaveTextFile_Cryptography(const std::string& path, std::string_view text,
                                        std::string_view password);

  // What `result` tells of unwrapping; all but SUCCESS give an empty text, or none, and a log line.
  enum Result { SUCCESS = 0, CHECKSUM_ERROR = 1, LENGTH_ERROR = 2, BASE64_ERROR = 3 };
  static std::string DecryptText(std::string_view wrapped, std::string_view password, int& result);
  static std::string LoadTextFile_Cryptography(const std::string& path, std::string_view password,
                                               int& result);

  // ---- No screen calls these ----
  // For bytes that are out of their Base64 already.
  static std::optional<std::string> DecryptServerRes(std::string_view bytes, std::string_view password,
                                                     int& result);
  // How texts were wrapped at first: the message's head stands in clear. DecryptText doesn't read that.
  static std::string EncryptText_old(std::string_view text, std::string_view password);
};

}  // namespace tovrik
