// Free texts in the parameters of a scene.
#pragma once

#include <string>
#include <string_view>

namespace tovrik::Util {

// Parameters are "KEY=value,KEY=value"; in parameters for a later scene "#" and "/" stand for "=" and ",". A
// value that people typed, or a parameter text inside another one, must be escaped: its signs become "%2C"
// and the like. ParamsStr undoes it for each key and value.
std::string EscapeParam(std::string_view value);
// Once, whatever comes out. A "%" that starts none of the codes stays.
std::string UnescapeParam(std::string_view text);

}  // namespace tovrik::Util
