// How documents below assets/ are written, so that they read like the tree that one sees on the screen:
//
//   { "name": "Window", "use": "Style/Window",
//     "rect": { "anchor": "center", "size": [624, 560] },
//     "children": [
//       { "name": "Title", "use": "Style/TextTitle" },
//       { "name": "List", "use": "Style/ListView", "rect": { "anchor": "fill" } }
//     ] }
//
// What fits and isn't too much for one line stands on one, and a component's fields fill theirs. An object's
// name comes first, then what it uses; all else stays in its order, and numbers and texts stay as they were
// typed. Tables ("record_data") have a line for each row, and rows that begin with their "key" are sorted by
// it.
#pragma once

#include <string>
#include <string_view>

// Throws std::runtime_error for what is no JSON, and where a key stands twice.
std::string FormatDocument(std::string_view text);
