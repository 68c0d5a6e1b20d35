// The languages that the app speaks: the server answers in them, and the world's tables have a text for each.
#pragma once

namespace tovrik {

struct SpokenLanguage {
  const char* code;
  const char* text_column;
};
// In the order of the app's setting, whose first is 1.
constexpr SpokenLanguage LANGUAGES[] = {{"ja", "jp_text"}, {"en", "en_text"}, {"fr", "fr_text"},
                                        {"de", "de_text"}, {"ko", "ko_text"}, {"zh-TW", "zh_TW_text"},
                                        {"es", "es_text"}};

}  // namespace tovrik
