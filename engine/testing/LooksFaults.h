// What a person sees at once and no test asks for.
#pragma once

#include <string>
#include <vector>

namespace engine {

// Of the UI as the last frame shows it, each with its object: texts that are cut, that have no room in their
// rectangle or break a word, and pictures that are stretched out of their shape. A text in a mask of its
// own may be longer: it runs or scrolls.
std::vector<std::string> FindLooksFaults();

}  // namespace engine
