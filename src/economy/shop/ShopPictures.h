// The pictures of what is sold.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

namespace tovrik::ShopPictures {

// They stay for who scrolls back. The page releases this category of bundles at its end.
constexpr const char* CATEGORY = "shop";

// None for one that isn't there, which the user has been told.
TaskOf<std::shared_ptr<Sprite>> LoadDetail(int image_id);
// For lists. They clear the old picture at once.
Task ShowThumbnail(Ref<Image> image, int image_id);
Task ShowDetail(Ref<Image> image, int image_id);
Task ShowExchange(Ref<Image> image, int image_id);

}  // namespace tovrik::ShopPictures
