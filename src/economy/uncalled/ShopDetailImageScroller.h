// Small pictures in a row, of which one is shown large. No screen calls this.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class Sprite;
}  // namespace engine

namespace tovrik {

// Its picture is a built-in one, "Shop/ShopDetail/1", and there are none today: ShopPictures.h loads those of
// the shop.
class ShopDetailImage : public Component {
 public:
  void SetData(int image_id, Action on_tap);
  void SetSelect(bool is_selected) { _select_object->SetActive(is_selected); }
  const std::shared_ptr<Sprite>& GetSprite() const;

  Ref<Image> _image;
  Ref<SceneObject> _select_object;
  Ref<Button> _button;

 private:
  ENGINE_DESCRIBE(ShopDetailImage, Component, _image, _select_object, _button)
};

class ShopDetailImageScroller : public Component {
 public:
  using SelectFunc = std::function<void(const std::shared_ptr<Sprite>&)>;

  // Selects the first one, if there is any.
  void SetData(const std::vector<int>& image_ids, SelectFunc on_select);
  void OnCreated() override;

  Ref<SceneObject> _content;
  Ref<ShopDetailImage> _image_base;
  Ref<Button> _next_button;
  Ref<Button> _back_button;

 private:
  void OnSelect(int index);
  void Step(int images);

  std::vector<Ref<ShopDetailImage>> _image_list;  // reused by the next pictures
  int _image_num = 0;
  int _select_index = 0;
  int _first_index = 0;  // of those that are in sight
  SelectFunc _onSelectFunc;

  ENGINE_DESCRIBE(ShopDetailImageScroller, Component, _content, _image_base, _next_button, _back_button)
};

}  // namespace tovrik
