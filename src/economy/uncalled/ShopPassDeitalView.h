// Offers a pass that is paid with items. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/economy/ExchangeApi.h"
#include "src/ui/ClosableWindow.h"

namespace engine {
class RichText;
}

namespace tovrik {

// Init and SetData may come in either order, since the host is looked up when OK is tapped.
class ShopPassDeitalView : public ClosableWindow {
 public:
  // For the one who opens the window: it gets the offer back on OK and decides what follows. The
  // window neither exchanges anything nor closes itself here.
  struct IShopPassDeitalView {
    virtual ~IShopPassDeitalView() = default;
    virtual void OnOKButtonDown(const std::shared_ptr<ApiExchangeShopMgr::ShopDataModel>& offer) = 0;
  };
  void Init(Host<IShopPassDeitalView> host) { _interfaceObject = host; }
  void SetData(const std::shared_ptr<ApiExchangeShopMgr::ShopDataModel>& offer);

  Ref<RichText> _name_text;
  Ref<RichText> _description_text;
  Ref<Button> _ok_button;

 private:
  Host<IShopPassDeitalView> _interfaceObject;

  ENGINE_DESCRIBE(ShopPassDeitalView, ClosableWindow, _name_text, _description_text, _ok_button)
};

}  // namespace tovrik
