// What a user, or something that a user has made, may be called.
#pragma once

#include <cstddef>
#include <functional>
#include <string>

namespace engine {
class InputField;
class RichText;
}  // namespace engine

namespace tovrik {

// Keeps the field to what may stand in a name, and to its length. Each change tells whether there is a name,
// and shows the problem with one of blanks or a longer one.
void SetupNameField(engine::InputField& field, engine::RichText& problem,
                    std::function<void(bool is_name)> on_change);
// For names of works: of that length in UTF-16 units.
void SetupNameField(engine::InputField& field, engine::RichText& problem, size_t max_length,
                    std::function<void(bool is_name)> on_change);

}  // namespace tovrik
