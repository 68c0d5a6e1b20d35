// Bundles: archives of assets that are fetched while the program runs.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/ReadStream.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct zip;

namespace engine {

class Bundle;

// A bundle being opened. The outcome is known from the next frame on, at the earliest.
class BundleRequest {
 public:
  bool IsDone() const;
  // None until done, and for good when it was no bundle.
  std::shared_ptr<Bundle> Result() const;

 private:
  friend class Bundle;
  std::shared_ptr<struct BundleOpening> _opening;
};

// A ZIP archive whose entries are named by the assets' keys, in folders. An asset is found by its whole key,
// by the end of it from any folder on ("window.png"), or by that without the ending ("window"); the first
// that fits and is of the class, without regard to case. "Figure.prefab" is the template "Figure", however it
// is stored.
//
// While somebody uses an asset, loading it again gives the same.
class Bundle : public AssetSource {
 public:
  // `name` is for messages. Damaged archives give none and a log line; so does a missing stream.
  static std::shared_ptr<Bundle> Open(std::unique_ptr<ReadStream> stream, const std::string& name);
  // Works elsewhere, and also decodes the pictures, sounds and models there, so that loading them is quick.
  // Of large collections it leaves most as they are. A request that is dropped before its turn costs nothing.
  static BundleRequest OpenAsync(std::unique_ptr<ReadStream> stream, const std::string& name);

  using AssetSource::Load;
  std::shared_ptr<Asset> Load(std::string_view name, const AssetType& type) override;
  // All of that class, in the archive's order; damaged ones are left out.
  template <class T>
  std::vector<std::shared_ptr<T>> LoadAll() {
    std::vector<std::shared_ptr<T>> all;
    for (const auto& asset : LoadAll(AssetType::Of(typeid(T))))
      all.push_back(std::static_pointer_cast<T>(asset));
    return all;
  }
  std::vector<std::shared_ptr<Asset>> LoadAll(const AssetType& type);
  std::optional<std::string> ReadFile(const std::string& path) override;
  std::shared_ptr<Asset> LoadAs(const AssetFile& file, const AssetType& type) override;
  std::vector<std::string> Names() const;

  // Closes the archive: nothing more is found in it. Assets live on while they are used.
  void Unload();

 private:
  struct Entry {
    std::string key;
    std::string folded;  // the key in lower case
    uint64_t index;
    std::map<std::string, std::weak_ptr<Asset>> loaded{};  // by the class's name
    // Decoded ahead, for the first who loads it. Classes made of it need no bytes.
    std::shared_ptr<Asset> data{};
    const AssetType* data_type = nullptr;
  };

  struct CloseArchive {
    void operator()(zip* archive) const;
  };

  static std::shared_ptr<Bundle> Read(std::unique_ptr<ReadStream> stream, const std::string& name);
  size_t DecodeAhead();
  Entry* Find(std::string_view name, const AssetType& type);
  std::shared_ptr<Asset> LoadEntry(Entry& entry, const AssetType& type);
  std::shared_ptr<Asset> LoadEntryAs(Entry& entry, const AssetFile& file, const AssetType& type);
  std::string ReadEntry(const Entry& entry);  // throws
  std::optional<std::string> TryReadEntry(const Entry& entry);

  std::string _name;
  std::unique_ptr<zip, CloseArchive> _archive;  // none after Unload
  std::vector<Entry> _entries;
};

}  // namespace engine
