// Pictures that social screens have in memory.
#pragma once

#include "src/core/Basics.h"
#include "src/social/LastRecentUseDict.h"

#include <memory>
#include <string>

namespace engine {
class Texture;
}

namespace tovrik {

// What is made of a picture that was loaded.
class IImageData {
 public:
  virtual ~IImageData() = default;
  virtual void Init(std::shared_ptr<Texture> texture) = 0;
  virtual void Release() = 0;
};

// Keeps the 70 that were used last. One that leaves it lives on while a screen shows it.
template <std::derived_from<IImageData> T>
class SNSSpriteHolder {
 public:
  SNSSpriteHolder() { _dict.SetDataMaxNum(MAX_NUM); }

  void SetImage(const std::string& key, std::shared_ptr<Texture> texture) {
    const auto image = std::make_shared<T>();
    image->Init(std::move(texture));
    _dict.SetData(key, image);
  }
  std::shared_ptr<T> GetImage(const std::string& key) { return _dict.GetData(key); }  // may be none
  void RemoveImage(const std::string& key) {
    if (const std::shared_ptr<T> image = _dict.GetData(key)) {
      _dict.RemoveData(key);
      image->Release();
    }
  }
  void Release() {
    for (const auto& node : _dict.Values()) node._data->Release();
    _dict.Clear();
  }

 private:
  static constexpr int MAX_NUM = 70;
  LastRecentUseDict<std::string, std::shared_ptr<T>> _dict;
};

}  // namespace tovrik
