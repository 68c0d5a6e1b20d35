// Assets: pictures, sounds, fonts, templates and whatever else is loaded by name.
#pragma once

#include "engine/data/Json.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

// Held by std::shared_ptr wherever it is used: it goes when the last user lets go.
class Asset {
 public:
  virtual ~Asset() = default;
  Asset() = default;
  Asset(const Asset&) = delete;
  Asset& operator=(const Asset&) = delete;

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }

 private:
  std::string _name;  // the file's, without folder and ending
};

class AssetSource;

// A file that an asset is read from.
struct AssetFile {
  std::string path;  // with its ending, from the top of the source
  std::string bytes;
  AssetSource& source;
  // Another file of the same source, by its whole path; none when there is none.
  std::optional<std::string> ReadOther(const std::string& other_path) const;
  // The same file as an asset of another class, shared with all who load it so. None when it is damaged.
  template <class T>
  std::shared_ptr<T> As() const;
};

// How a class of assets is read. Endings are lower case, with the dot.
struct AssetType {
  std::string name;
  std::vector<std::string> endings;
  std::shared_ptr<Asset> (*read)(const AssetFile& file);  // throws on damaged files
  bool is_plain_data = false;                             // read from the bytes alone, on any thread

  static const AssetType& Of(const std::type_info& type);
  // The class of plain data that such files hold; none for others.
  static const AssetType* OfData(std::string_view path);
};

void AddAssetType(const std::type_info& type, AssetType description);

// Makes the class loadable by name; needs `static std::shared_ptr<Class> Class::Read(const AssetFile&)`.
#define ENGINE_ASSET(Class, ...) ENGINE_ASSET_OF(Class, false, __VA_ARGS__)
// The same where Read needs nothing but the file's bytes and works on any thread: bundles decode it ahead.
#define ENGINE_DATA_ASSET(Class, ...) ENGINE_ASSET_OF(Class, true, __VA_ARGS__)
#define ENGINE_ASSET_OF(Class, is_plain_data, ...)                                                       \
  static const bool Class##_is_asset =                                                                   \
      (::engine::AddAssetType(typeid(Class),                                                             \
                              {#Class,                                                                   \
                               {__VA_ARGS__},                                                            \
                               [](const ::engine::AssetFile& file) -> std::shared_ptr<::engine::Asset> { \
                                 return Class::Read(file);                                               \
                               },                                                                        \
                               is_plain_data}),                                                          \
       true);

// Where assets come from: the built-in resources, or one bundle. A missing or damaged asset is none and a log
// line, never a failure.
class AssetSource {
 public:
  virtual ~AssetSource() = default;

  template <class T>
  std::shared_ptr<T> Load(std::string_view name) {
    return std::static_pointer_cast<T>(Load(name, AssetType::Of(typeid(T))));
  }
  virtual std::shared_ptr<Asset> Load(std::string_view name, const AssetType& type) = 0;
  virtual std::optional<std::string> ReadFile(const std::string& path) = 0;
  // For AssetFile::As.
  virtual std::shared_ptr<Asset> LoadAs(const AssetFile& file, const AssetType& type) {
    return ReadAsset(file, type);
  }

 protected:
  // Throws on damaged files.
  static std::shared_ptr<Asset> ReadNamed(const AssetFile& file, const AssetType& type);
  // Reads and names the asset; none and a log line when the file is damaged.
  static std::shared_ptr<Asset> ReadAsset(const AssetFile& file, const AssetType& type);
};

template <class T>
std::shared_ptr<T> AssetFile::As() const {
  return std::static_pointer_cast<T>(source.LoadAs(*this, AssetType::Of(typeid(T))));
}

// A text file of any kind.
class TextFile : public Asset {
 public:
  static std::shared_ptr<TextFile> Read(const AssetFile& file);
  std::string text;
};

// Fields that hold an asset name it in documents.
template <std::derived_from<Asset> T>
struct JsonFormat<std::shared_ptr<T>> {
  static void Read(std::shared_ptr<T>& field, const boost::json::value& value, const JsonContext& context) {
    if (value.is_null()) return field.reset();
    std::string name;
    ReadValue(name, value);
    if (context.assets == nullptr) throw JsonError("an asset can't be named here");
    field = name.empty() ? nullptr : context.assets->Load<T>(name);
  }
};

}  // namespace engine
