// The exchanges to choose from.
#pragma once

#include "src/core/Common.h"
#include "src/economy/ExchangeApi.h"

namespace engine {
class Button;
class Image;
class RichText;
class ScrollView;
}  // namespace engine

namespace tovrik {

using OnSelectExchangeFunc = std::function<void(int exchange_id)>;

class ExchangeTopItem : public Component {
 public:
  // One for which the user has nothing to pay with may be left out.
  void SetData(const ResponseExchangeData& response_data, const MExchangeModel& m_exchange_model,
               OnSelectExchangeFunc on_select);
  void Hide() { Owner().SetActive(false); }

  Ref<Button> _button;
  Ref<Image> _image;
  Ref<RichText> _name_text;
  Ref<RichText> _description_text;
  Ref<RichText> _time_limit_text;  // goes with the row that it stands in
  Ref<Image> _use_item_icon;
  Ref<RichText> _use_item_num_text;
  Ref<SceneObject> _pickup_obj;
  Ref<SceneObject> _end_mask_obj;
  int _exchange_id = -1;  // -1: it isn't listed

 private:
  void LoadPictures(const ResponseItemData& money, int image_id);

  std::array<TaskHandle, 2> _loading;

  ENGINE_DESCRIBE(ExchangeTopItem, Component, _button, _image, _name_text, _description_text,
                  _time_limit_text, _use_item_icon, _use_item_num_text, _pickup_obj, _end_mask_obj)
};

class ExchangeTopManager : public Component {
 public:
  void Startup(const MExchangeModelMgr& m_exchange_model_manager, const ResponseExchangeModel& response,
               const OnSelectExchangeFunc& on_select);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  void EnableScroll(bool is_enabled);
  // For the tutorial, which keeps the list where it is. None for an exchange that isn't listed.
  Ref<SceneObject> FindExchangeTopItemObj(int exchange_id);
  // As the item shows it; empty without a limit.
  std::string GetTimeLimitText(int exchange_id) const;

  Ref<ScrollView> _scroll_rect;
  Ref<SceneObject> _content_parent;
  Ref<ExchangeTopItem> _top_item_base;

 private:
  Ref<ExchangeTopItem> Find(int exchange_id) const;

  std::vector<Ref<ExchangeTopItem>> _top_item_list;

  ENGINE_DESCRIBE(ExchangeTopManager, Component, _scroll_rect, _content_parent, _top_item_base)
};

}  // namespace tovrik
