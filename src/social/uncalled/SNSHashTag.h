// Hashtags in texts that people write. No screen calls this.
#pragma once

#include <string>
#include <string_view>

namespace tovrik::SNSHashTag {

// The text with its tags as coloured links, whose ids are the tags without their sign. A tag ends with any
// space or line break of the world's scripts; both the usual and the full-width sign begin one.
std::string MakeTweetLinkText(std::string_view text);
// What is searched for: without spaces around it and without the sign.
std::string Bare(std::string_view tag);

}  // namespace tovrik::SNSHashTag
