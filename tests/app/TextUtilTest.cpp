/*
 * Holds the helpers for texts to fixed results: checksums, grouped numbers, hashed paths, Base64,
 * encryption, files and formatting. The wrapped texts build on several of these. A checksum and
 * eight more characters go before the text, the whole is encrypted with a password, and Base64
 * makes it printable. Reading undoes this step by step and reports the first step that fails as a
 * number. The language and the keyword for hashed paths are global settings, so the order of lines
 * matters where they are changed.
 */
#include "src/core/util/TextUtil.h"

#include "engine/text/StyledText.h"
#include "platform/Storage.h"
#include "src/core/AppSettingData.h"
#include "src/core/util/CRC32.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilText.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// The two functions agree on ASCII and part on everything else. One replaces a character outside
// ASCII by a question mark before it sums, the other sums the bytes as they are.
TEST(Checksum, SumsTextsAsAsciiOrAsBytes) {
  for (const auto& [text, sum] :
       {std::pair("123456789", "cbf43926"), {"abc", "352441c2"}, {"", "00000000"}}) {
    EXPECT_EQ(CRC32::CreateStr_fromString(text), sum);
    EXPECT_EQ(TextUtil::GetCalcCRC32(text), sum);
  }
  EXPECT_EQ(CRC32::CreateStr_fromString("aéb"), CRC32::CreateStr_fromString("a?b"));
  EXPECT_NE(TextUtil::GetCalcCRC32("aéb"), TextUtil::GetCalcCRC32("a?b"));
  EXPECT_EQ(CRC32::Compute(u"aŢ"), CRC32::Compute("ab"));  // U+0162 ends in the letter b

  CRC32 sum;
  // Begin starts afresh, so "old" doesn't count. The rest may come in pieces: "a" and "bc" give
  // the sum of "abc".
  sum.InputData("old").Begin().InputData(uint8_t{'a'}).InputData("bc").End();
  EXPECT_EQ(sum.Value(), 0x352441c2u);
  // Leading zeros are kept, so a checksum always takes eight characters. The head of a wrapped
  // text relies on this width.
  EXPECT_EQ(CRC32::ToText(0xabc), "00000abc");
}

// Spanish groups only from five digits on, so 1234 stays as it is and 12345 is split. The sign
// isn't counted as a digit. French and Spanish use a space that doesn't break the line.
TEST(Numbers, AreGroupedAsTheLanguageDoes) {
  using enum LocalizationType;
  const std::tuple<LocalizationType, int64_t, const char*> cases[] = {
      {Jp, 999, "999"},         {Jp, -1000, "-1,000"}, {Jp, 1234567, "1,234,567"},  {De, 12345, "12.345"},
      {Fr, 1234, "1\u00a0234"}, {Es, 1234, "1234"},    {Es, -12345, "-12\u00a0345"}};
  for (const auto& [language, number, text] : cases) {
    AppSettingData::Instance().localization_type = static_cast<int>(language);
    EXPECT_EQ(Util::WithSeparators(number), text);
  }
  AppSettingData::Instance().localization_type = static_cast<int>(De);
  // Only the sign is exchanged in a text that is already formatted. Its digits and what follows
  // them stay.
  EXPECT_EQ(Util::WithDecimalSign("1.500%"), "1,500%");
}

// The path is split and each part is hashed by itself. A backslash separates too and comes out as
// a slash. An empty part is hashed like any other, so "/a/" gives three hashes, but an empty path
// stays empty.
TEST(HashedPaths, HashEachSegmentWithTheKeyword) {
  const std::string a = "0cc175b9c0f1b6a831c399e269772661";
  const std::string b = "92eb5ffee6ae2fec3ad71c777531578f";
  const std::string nothing = "d41d8cd98f00b204e9800998ecf8427e";
  EXPECT_EQ(Util::ConvertMd5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(Util::ConvertMd5Path("a/b"), a + "/" + b);
  EXPECT_EQ(Util::ConvertMd5Path("a\\b"), a + "/" + b);
  EXPECT_EQ(Util::ConvertMd5Path("/a/"), nothing + "/" + a + "/" + nothing);
  EXPECT_EQ(Util::ConvertMd5Path(""), "");
  // The keyword goes after each part before it is hashed: "a" is hashed as "ab". It is global, and
  // the lines above hold only while it is empty.
  Util::Md5AddKeyword = "b";
  EXPECT_EQ(Util::ConvertMd5Path("a"), Util::ConvertMd5("ab"));
}

TEST(Decryption, GivesTheFirstLine) {
  const std::string key(32, 'k');
  const std::string iv(16, 'i');
  const std::string two_lines = "IWXxUry+EI+a06HiN1LGOw==";
  EXPECT_EQ(Util::DecryptAES256(two_lines, iv, key), "line1");
  // A missing value is an answer and not an error. A wrong key, a key of the wrong length and a
  // text that isn't Base64 throw instead.
  EXPECT_EQ(Util::DecryptAES256("XRHEmvGLSz5IJQg2K9LIVw==", iv, key), std::nullopt);
  EXPECT_THROW(Util::DecryptAES256(two_lines, iv, std::string(32, 'x')), std::runtime_error);
  EXPECT_THROW(Util::DecryptAES256(two_lines, iv, "short"), std::runtime_error);
  EXPECT_THROW(Util::DecryptAES256("no base64", iv, key), std::runtime_error);
}

TEST(Base64, RefusesWhatIsNone) {
  // Lengths from 0 to 4 go through each amount of padding: none, two signs, one, none and two
  // again.
  for (const char* bytes : {"", "a", "ab", "abc", "abcd"})
    EXPECT_EQ(Util::FromBase64(Util::ToBase64(bytes)), bytes);
  EXPECT_EQ(Util::FromBase64("YW\r\nJj"), "abc");
  // In turn: signs outside the alphabet, a length that is no multiple of four, a letter after the
  // padding, too much padding, more text after the end, and the dash of the alphabet for
  // addresses.
  for (const char* text : {"%%%", "YWJ", "YW=j", "Y===", "YQ==YQ==", "YWJ-"})
    EXPECT_THROW(Util::FromBase64(text), std::runtime_error) << text;
}

// Adds the outer layers without a head, so that a test can write a right or a wrong head itself.
std::string Wrap(const std::string& message, const std::string& password) {
  return Util::ToBase64(TextUtil::CreateDES(message, password));
}

// A password is repeated until it fills the key, so "pass" and "passpass" open the same text.
// Capitals count. A failure also gives an empty text, so only the result tells it from a text that
// was empty.
TEST(WrappedText, ComesBackWithItsPasswordOnly) {
  int result = -1;
  for (const std::string text : {"", "abc", "名前 \"x\"\n"}) {
    const std::string wrapped = TextUtil::EncryptText(text, "pass");
    EXPECT_EQ(TextUtil::DecryptText(wrapped, "passpass", result), text);
    EXPECT_EQ(result, 0);
    EXPECT_EQ(TextUtil::DecryptText(wrapped, "Pass", result), "");
    EXPECT_EQ(result, 1);
  }
  EXPECT_EQ(TextUtil::EncryptText("abc", "pw"), Wrap("352441c200000000abc", "pw"));
  // The head alone has 16 bytes, two full DES blocks, and no further block is added for padding.
  // 16 bytes make 24 characters of Base64.
  EXPECT_EQ(TextUtil::EncryptText("", "pw").size(), 24u);

  const std::string older = TextUtil::EncryptText_old("abc", "pw");
  // The older form has its head outside the encryption. The reader looks for the head inside and
  // finds no match.
  EXPECT_EQ(Util::FromBase64(older), "352441c200000000" + TextUtil::CreateDES("abc", "pw"));
  EXPECT_EQ(TextUtil::DecryptText(older, "pw", result), "");
}

// 3 means no Base64, and 2 means too short for the head of 16 characters: the third case has 15. 1
// means that the checksum doesn't match or that the content is no valid UTF-8, as in the last
// case, whose checksum is right.
TEST(WrappedText, SaysWhatIsWrong) {
  const struct {
    std::string wrapped;
    int result;
  } cases[] = {{"%%%", 3},
               {"", 2},
               {Wrap("352441c20000000", "pw"), 2},
               {Wrap("352441C200000000abc", "pw"), 1},  // capitals
               {Wrap("352441c2########abc", "pw"), 0},  // the second half doesn't count
               {Wrap(TextUtil::GetCalcCRC32("\xFF") + "00000000\xFF", "pw"), 1}};
  for (const auto& wrong : cases) {
    int result = -1;
    TextUtil::DecryptText(wrong.wrapped, "pw", result);
    EXPECT_EQ(result, wrong.result) << wrong.wrapped;
  }
  // Bytes are no text: anything goes.
  int result = -1;
  const std::string bytes = TextUtil::CreateDES(TextUtil::GetCalcCRC32("\xFF") + "00000000\xFF", "pw");
  // This one takes the encrypted bytes themselves, without Base64, and doesn't ask for valid
  // UTF-8. A failure gives no value at all, so an empty reply can be told from a broken one.
  EXPECT_EQ(TextUtil::DecryptServerRes(bytes, "pw", result), "\xFF");
  EXPECT_EQ(TextUtil::DecryptServerRes(TextUtil::CreateDES("0000000000000000", "pw"), "pw", result), "");
  EXPECT_EQ(result, 0);
  EXPECT_EQ(TextUtil::DecryptServerRes("short", "pw", result), std::nullopt);
  EXPECT_EQ(result, 2);
  EXPECT_THROW(TextUtil::EncryptText("abc", ""), std::invalid_argument);
}

TEST(TextFiles, AreEmptyWhenMissing) {
  const std::string folder = testing::TempDir() + "tovrik_text_files/";
  std::filesystem::remove_all(folder);
  EXPECT_EQ(TextUtil::LoadTextFile(folder + "a"), "");
  TextUtil::SaveTextFile_Cryptography(folder + "a", "long text", "pw");
  // The second text is shorter than the first, so leftovers of the first would show when it is
  // read back.
  TextUtil::SaveTextFile_Cryptography(folder + "a", "text", "pw");
  int result = -1;
  EXPECT_EQ(TextUtil::LoadTextFile_Cryptography(folder + "a", "pw", result), "text");
  EXPECT_EQ(TextUtil::LoadTextFile_Cryptography(folder + "b", "pw", result), "");
  // A missing file is read as an empty text, and that is too short for a head.
  EXPECT_EQ(result, 2);
  for (const char* line : {"one\n", "two\n"})
    TextUtil::SaveTextFile(folder + "lines", line, TextUtil::FileMode::APPEND);
  EXPECT_EQ(TextUtil::LoadTextFile(folder + "lines"), "one\ntwo\n");
  TextUtil::SaveTextFile(folder + "a", "");
  EXPECT_EQ(TextUtil::LoadTextFile(folder + "a"), "");
  // "a" is a file by now, so no folder of that name can be made. Writing throws, while reading a
  // missing file doesn't.
  EXPECT_THROW(TextUtil::SaveTextFile(folder + "a/below", "text"), std::runtime_error);
}

TEST(Texts, OfUsersHaveNoTags) {
  const auto shown =
      engine::StyledText::FromTags("<b>" + Util::PlainText("<size=99>A</b><<br>") + "!</b>", 20);
  // The user's tags come out as plain characters. Their </b> doesn't end the bold type that was
  // opened around them, so the whole text is one part.
  EXPECT_EQ(shown.text, u"<size=99>A</b><<br>!");
  EXPECT_EQ(shown.parts.size(), 1u);
}

TEST(Texts, ArePutTogether) {
  EXPECT_EQ(Util::Digits(42, 6), "000042");
  // The sign doesn't count towards the width, and a number that is too long isn't cut.
  EXPECT_EQ(Util::Digits(-42, 3), "-042");
  EXPECT_EQ(Util::Digits(1234, 2), "1234");
  // What is put in isn't searched again, so the argument "{0}" stays as it is. Double braces give
  // single ones. A place without an argument, a name and a lone brace are left alone.
  EXPECT_EQ(Util::Format("{1}: {0} {{0}} {2} {x} {", 7, std::string("{0}")), "{0}: 7 {0} {2} {x} {");
  EXPECT_TRUE(Util::IsContainsStrAry("a red hat", {"blue", "red"}));
  EXPECT_FALSE(Util::IsContainsStrAry("a red hat", {"Red"}));
}

}  // namespace
}  // namespace tovrik
