// The forms in which texts travel between the app and its servers.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace server {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

std::string Gzip(std::string_view bytes);
// None when it isn't gzip, is cut short, or would unpack to more than `limit` bytes.
std::optional<std::string> Gunzip(std::string_view bytes, size_t limit = 64 << 20);

std::string Sha256(std::string_view bytes);
std::string Md5(std::string_view bytes);  // by which the app knows documents
// For passwords: who has the hashes can't try many. It takes as long for us, so nobody may wait for it.
std::string SlowHash(const std::string& text, const std::string& salt);
std::string ToHex(std::string_view bytes);
std::string RandomBytes(size_t count);

// `key` is repeated as often as needed.
std::string Xor(std::string text, std::string_view key);

// AES-256, CBC, PKCS#7 padding; a key of 32 bytes and a vector of 16.
std::string EncryptAes256(std::string_view text, const std::string& key, const std::string& vector);

// The wrapping that the app's text files have: a checksum in front, covered by the password, as Base64.
std::string WrapText(const std::string& text, const std::string& password);

// The same text with U+FFFD in place of each byte that is no part of a character.
std::string MendUtf8(std::string_view text);

// How many characters it has, damaged bytes among them. A new line is one, as for the browser that sends it.
size_t LetterCount(std::string_view text);

// Without the blanks around it, wide ones too: keyboards leave them behind a word.
std::string Trimmed(const std::string& text);

// "image/jpeg" or "image/png" when the bytes begin like one, else "application/octet-stream".
std::string MediaType(std::string_view bytes);

}  // namespace server
