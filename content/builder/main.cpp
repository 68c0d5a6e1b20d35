// Makes what the data server hands out of the open files of a world.
//
//   content_builder WORLD OUT --key KEY [--lang ja,en,...] [--plain]
//
// With --plain names and bundles stay in clear, beside the usual ones. The app takes these when a developer
// has told it to; only builds with tools for developers can do either.
//
// Says what it does, then what is missing or wrong, a line each, and ends with 1 then; all the rest is made.
#include "content/builder/Builder.h"
#include "src/content/MTable.h"
#include "src/core/DebugData.h"

#include <iostream>

int main(int count, char** arguments) try {
  builder::Order order;
  std::vector<std::string> folders;
  for (int i = 1; i < count; ++i) {
    const std::string word = arguments[i];
    if (word == "--key" && i + 1 < count)
      order.key = arguments[++i];
    else if (word == "--lang" && i + 1 < count)
      order.languages = tovrik::SplitNames(arguments[++i]);
    else if (word == "--plain" && tovrik::HAS_DEBUG_TOOLS)
      tovrik::DebugData::Instance().Data()._is_disable_hash_data = true;
    else
      folders.push_back(word);
  }
  if (folders.size() != 2 || order.key.empty()) {
    std::cerr << "usage: content_builder WORLD OUT --key KEY [--lang ja,en,...] [--plain]\n";
    return 2;
  }
  order.world = folders[0];
  order.out = folders[1];
  order.tell = [](const std::string& line) { std::cout << line << std::endl; };
  const engine::Engine engine;
  const std::vector<std::string> faults = builder::Builder(order).Build();
  for (const std::string& fault : faults) std::cerr << fault << "\n";
  return faults.empty() ? 0 : 1;
} catch (const std::exception& error) {
  std::cerr << "content_builder: " << error.what() << "\n";
  return 2;
}
