/*
 * Finds or loads the bundle of a picture under the shop's category and puts its sprite into an
 * image once it is there. The Show functions differ only in folder and name, and share one
 * coroutine for the waiting.
 */
#include "src/economy/shop/ShopPictures.h"

#include "engine/ui/Image.h"
#include "src/content/ABMgr.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"

namespace tovrik::ShopPictures {

namespace {

using SpriteTask = TaskOf<std::shared_ptr<Sprite>>;

SpriteTask Load(std::string folder, std::string name) {
  const std::string path = VekPath::GetABDataPath(folder + "/" + name);
  // A bundle already asked for in this category is reused. It may still be loading, so both ways
  // wait below.
  ABMgr::HandlePtr bundle = ABMgr::Instance().GetFindHandle(path, CATEGORY);
  if (!bundle) bundle = ABMgr::Instance().LoadABFile_Async(path, CATEGORY);
  co_await bundle->WaitLoad();
  co_return bundle->LoadAsset<Sprite>(name);
}

SpriteTask LoadThumbnail(int image_id) {
  return Load("shop/ShopItem", "shop_item_" + Util::Digits(image_id, 9));
}

Task Show(Ref<Image> image, SpriteTask loading) {
  // Emptied before the wait, or a reused list row would show the former item's picture meanwhile.
  image->SetSprite(Util::NullSprite());
  const auto picture = co_await std::move(loading);
  // The image can be destroyed during the wait. Without a picture it stays empty.
  if (image && picture) image->SetSprite(picture);
}

}  // namespace

SpriteTask LoadDetail(int image_id) {
  return Load("shop/ShopDetail", "shop_detail_" + Util::Digits(image_id, 9));
}

Task ShowThumbnail(Ref<Image> image, int image_id) {
  return Show(image, LoadThumbnail(image_id));
}

Task ShowDetail(Ref<Image> image, int image_id) {
  return Show(image, LoadDetail(image_id));
}

Task ShowExchange(Ref<Image> image, int image_id) {
  return Show(image, Load("exchange", "exchange_" + Util::Digits(image_id, 6)));
}

}  // namespace tovrik::ShopPictures
