// What a user, or something that a user has made, may be called.
#pragma once

#include <cstddef>
#include <functional>
#include <string>

namespace engine {
class InputField;
}

namespace tovrik {

bool IsBlankName(const std::string& name);
// Keeps the field to what may stand in a name, and to its length. Each change tells whether there is a name.
void SetupNameField(engine::InputField& field, std::function<void(bool is_name)> on_change);
// For names of works: of that length in UTF-16 units.
void SetupNameField(engine::InputField& field, size_t max_length,
                    std::function<void(bool is_name)> on_change);

}  // namespace tovrik
