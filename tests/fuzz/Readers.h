// The engine's readers of files that come from outside, as the fuzzer and the tests of damaged files call
// them.
#pragma once

#include "engine/assets/Bundle.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/core/Template.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Text.h"

#include <map>
#include <string>

namespace fuzz {

// Holds nothing but the file that is tried.
class OneFile : public engine::AssetSource {
 public:
  OneFile(std::string path, std::string bytes) : _path(std::move(path)), _bytes(std::move(bytes)) {}

  using AssetSource::Load;
  std::shared_ptr<engine::Asset> Load(std::string_view name, const engine::AssetType& type) override {
    // Any name but the path gives null, so what a reader asks of this source by way of `*this`,
    // such as a file that its own file names, isn't found.
    return name == _path ? ReadAsset({_path, _bytes, *this}, type) : nullptr;
  }
  // Even the path itself can't be read this way; its bytes are given out by `Load` alone.
  std::optional<std::string> ReadFile(const std::string&) override { return std::nullopt; }

 private:
  std::string _path;
  std::string _bytes;
};

template <class T>
std::shared_ptr<T> Read(const std::string& path, const std::string& bytes) {
  // The source is a temporary that ends with this statement, so an asset mustn't go back to it
  // once `Read` has returned.
  return OneFile(path, bytes).Load<T>(path);
}

inline void ReadTemplate(const std::string& path, const std::string& bytes) {
  // A template that can be read is also built, as damage may show only then. The object is
  // destroyed at once, so that nothing piles up over many inputs.
  if (const auto read = Read<engine::Template>(path, bytes)) read->Instantiate().Destroy();
}

inline void ReadArchive(const std::string& bytes) {
  const auto bundle = engine::Bundle::Open(std::make_unique<engine::MemoryStream>(bytes), "archive");
  if (!bundle) return;
  bundle->LoadAll<engine::TextFile>();
  // Each entry is tried as a template whatever its name says, after all have been asked for as
  // text. The results are dropped, since only the reading matters.
  for (const std::string& name : bundle->Names()) bundle->Load<engine::Template>(name);
}

// A field of each kind that the app's records have.
struct Record {
  enum class Kind { None, Small, Large };
  BOOST_DESCRIBE_NESTED_ENUM(Kind, None, Small, Large)
  bool flag = false;
  int number = 0;
  int64_t large = 0;
  float real = 0;
  Kind kind = Kind::None;
  std::string text;
  std::optional<std::string> maybe;
  engine::Vec3 place{0};
  engine::Quat turn = engine::NO_ROTATION;
  engine::Color color;
  // Records within records let the input nest, so the conversion calls itself in both directions.
  std::vector<Record> inner;
  std::map<int, std::string> names;
  // Boost.Describe knows only the members named here, so a new field has to be added to this list
  // as well.
  BOOST_DESCRIBE_CLASS(Record, (),
                       (flag, number, large, real, kind, text, maybe, place, turn, color, inner, names), (),
                       ())
};

inline void ReadRecord(const std::string& bytes) {
  try {
    // The way back to JSON is tried too, on whatever values the input has brought. A `JsonError`
    // is a proper answer to damaged text; any other exception passes on to the caller.
    engine::ToJson(engine::FromJson<Record>(engine::ParseJson(bytes)));
  } catch (const engine::JsonError&) {
  }
}

inline void ReadTags(const std::string& bytes) {
  // One label serves all calls, and it's made again only when the reference is empty. It still has
  // the text of the input before when the next one comes.
  static engine::Ref<engine::RichText> label;
  if (!label) {
    engine::SceneObject& object = engine::SceneObject::Create("Label");
    object.AddRect().SetSizeDelta({300, 100});
    label = object.Add<engine::RichText>();
  }
  label->SetText(bytes);
  label->Arranged();
}

// By the folder below tests/data/damaged that holds the reader's cases.
using ReaderMap = std::map<std::string, void (*)(const std::string& bytes)>;
// The readers of assets get a made-up path with the ending of their kind, and two entries share
// `ReadTemplate` with nothing but that ending to tell them apart.
inline const ReaderMap READERS = {
    {"archives", &ReadArchive},
    {"models", [](const std::string& bytes) { ReadTemplate("file.glb", bytes); }},
    {"pictures", [](const std::string& bytes) { Read<engine::Texture>("file.png", bytes); }},
    {"records", &ReadRecord},
    {"sounds", [](const std::string& bytes) { Read<engine::AudioClip>("file.wav", bytes); }},
    {"tags", &ReadTags},
    {"templates", [](const std::string& bytes) { ReadTemplate("file.json", bytes); }},
};

}  // namespace fuzz
