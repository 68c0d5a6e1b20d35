// The user's own icon, a file, and the default that stands in for it.
#pragma once

#include "engine/graphics/Texture.h"

#include <memory>
#include <string>

namespace tovrik {

class UserIcon {
 public:
  static constexpr const char* IconFileName = "icon.png";
  static constexpr const char* DefualtIconFileName = "defalut_icon.png";

  inline static std::string IconURLPrefix;  // without a slash at its end; from the first connection

  static std::string GetUserIconURL(int user_id);
  static std::string GetUserIconPath();
  static std::string GetDefaultUserIconPath();

  // Kept until it is released. None when the file is missing.
  static std::shared_ptr<engine::Sprite> GetDefaultUserIconSprite();
  static void ReleaseDefaultUserIconSprite();
  static void CreateDefaultUserIcon();

  // Cuts the block out of a photo, (l, t) being its lower left corner in pixels, and rounds it off.
  static void SaveUserIconImage(const engine::Texture& texture, int l, int t, int w, int h);
  static void SaveUserIcon(const std::string& bytes);
  static void ResetUserIcon();

 private:
  inline static std::shared_ptr<engine::Sprite> _defaultIconSprite;
};

}  // namespace tovrik
