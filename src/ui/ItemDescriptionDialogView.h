// What an item is, in a small window.
#pragma once

#include "src/core/Host.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class Image;
class RichText;
class UiLayer;
}  // namespace engine

namespace tovrik {

struct ResponseItemData;

class ItemDescriptionDialogView : public AnimEndBehaviour {
 public:
  // For whoever owns the view and wants to hear that it is hidden. The view itself destroys
  // nothing.
  struct IItemDescriptionDialogView {
    virtual ~IItemDescriptionDialogView() = default;
    virtual void OnClose() = 0;
  };

  // Comes first: binds the ok button and the mask to Close and keeps the host for OnHideCallback.
  void Init(Host<IItemDescriptionDialogView> host);
  // Call it before Show, as it stores the ids from which LoadIcon makes the icon's name.
  void SetData(int item_type, int item_id, int item_id_param1, int item_id_param2);
  void Show() override;
  void OnHideCallback() override;
  void OnBackKey() override { Close(); }

  Ref<RichText> _name_text_ui;
  Ref<RichText> _info_text_ui;
  Ref<RichText> _brand_text_ui;
  Ref<SceneObject> _brand_ui_obj;  // the row of the brand
  Ref<Image> _icon_ui;
  Ref<Button> _ok_btn;
  Ref<Button> _mask;

 private:
  void Close();
  Task LoadIcon();

  // May be empty; closing then just ends with the hidden view.
  Host<IItemDescriptionDialogView> _interfaceObject;
  int _item_type = 0;
  int _item_id = 0;
  int _item_id_param1 = 0;
  int _item_id_param2 = 0;

  ENGINE_DESCRIBE(ItemDescriptionDialogView, AnimEndBehaviour, _name_text_ui, _info_text_ui, _brand_text_ui,
                  _brand_ui_obj, _icon_ui, _ok_btn, _mask)
};

// In front of everything; gone when it has closed.
class ItemDescriptionDialogViewWithCanvas : public Component,
                                            public ItemDescriptionDialogView::IItemDescriptionDialogView {
 public:
  // Makes a new dialog for each call. It returns nothing, since the dialog cleans up after itself.
  static void ShowItem(const ResponseItemData& item);
  // For callers that fill it themselves, with SetData and then Show. Don't keep the reference
  // beyond the closing, because OnClose destroys the object.
  static ItemDescriptionDialogViewWithCanvas& Create();
  void SetData(int item_type, int item_id, int item_id_param1, int item_id_param2) {
    _itemDescriptionDialogView->SetData(item_type, item_id, item_id_param1, item_id_param2);
  }
  void Show() { _itemDescriptionDialogView->Show(); }
  // The view calls this when it is hidden, not when the button is pressed, so the closing
  // animation isn't cut off.
  void OnClose() override { Owner().Destroy(); }

  Ref<UiLayer> _canvas;
  Ref<ItemDescriptionDialogView> _itemDescriptionDialogView;

 private:
  ENGINE_DESCRIBE(ItemDescriptionDialogViewWithCanvas, Component, _canvas, _itemDescriptionDialogView)
};

}  // namespace tovrik
