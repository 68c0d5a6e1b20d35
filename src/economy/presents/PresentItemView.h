// A present as a row of a list.
#pragma once

#include "src/net/apimgr/PresentApi.h"
#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

struct PresentScrollDataModel : Vek::VekScrollDataBase {
  using Rows = std::vector<Vek::VekVerticalScrollView::Data>;
  // Each of them just to look at, unless there is an action to receive it.
  static Rows CreateRows(const std::vector<ResponsePresentData>& presents,
                         const std::function<void(const PresentScrollDataModel&)>& on_get_func = {});

  ResponsePresentData user_data_model;
  std::function<void(const PresentScrollDataModel&)> on_get_func;
};

// All but the name may be missing.
class PresentItemView : public Vek::VekScrollItem {
 public:
  void OnCreated() override;
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;

  Ref<Image> _item_image;
  Ref<Button> _icon_button;  // tells more of the item
  Ref<Button> _get_button;
  Ref<RichText> _name_text;
  Ref<RichText> _detail_text;
  Ref<RichText> _num_text;
  Ref<RichText> _time_limit_text;  // goes with the row that it stands in
  Ref<SceneObject> _sale_obj;      // it can be sold

  // ---- No screen calls these ----
  const std::shared_ptr<PresentScrollDataModel>& GetData() const { return _data; }

 private:
  void LoadIcon();

  std::shared_ptr<PresentScrollDataModel> _data;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(PresentItemView, VekScrollItem, _item_image, _icon_button, _get_button, _name_text,
                  _detail_text, _num_text, _time_limit_text, _sale_obj)
};

}  // namespace tovrik
