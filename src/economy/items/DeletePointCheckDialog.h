// Warns the user of what he can keep only until a certain day, points above all.
#pragma once

#include "src/net/apimgr/ItemApi.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/CustomScrollView.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class CmnButton;

class LimitPointView : public CustomScrollView::ITEM {
 public:
  // The first of those that end on the same day has the date.
  void SetData(const ResponseItemData& item, const std::string& limit_at);

  Ref<SceneObject> _limit_time_view_obj;
  Ref<RichText> _end_time_text;
  Ref<RichText> _point_name_text;
  Ref<Image> _point_icon_image;
  Ref<RichText> _delete_point_value_text;

 private:
  ENGINE_DESCRIBE(LimitPointView, ITEM, _limit_time_view_obj, _end_time_text, _point_name_text,
                  _point_icon_image, _delete_point_value_text)
};

class DeletePointCheckDialog : public ClosableWindow {
 public:
  // Opens once the server has told what it is.
  void Show() override;
  void CreateList(const std::vector<ItemLimitData>& groups);

  Ref<CustomScrollView> _list;
  Ref<CmnButton> _ok_button;  // leads to where points can be spent
  Ref<SceneObject> _none_obj;

 private:
  ENGINE_DESCRIBE(DeletePointCheckDialog, ClosableWindow, _list, _ok_button, _none_obj)
};

}  // namespace tovrik
