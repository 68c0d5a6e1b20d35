// Bundles as the app opens them.
#pragma once

#include <map>
#include <string>

namespace builder {

enum class Packing { Small, Quick };

// The same assets, by their keys, always give the same bytes.
std::string PackBundle(const std::map<std::string, std::string>& assets, Packing packing = Packing::Small);

// `file_name` is the hashed one that the bundle has on the data server.
std::string Encipher(std::string bytes, const std::string& key, const std::string& file_name);

}  // namespace builder
