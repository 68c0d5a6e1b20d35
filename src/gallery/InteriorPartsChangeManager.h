// Changes the parts of an exhibition room itself: walls, floor, ceiling, and what is set into them.
#pragma once

#include "src/browse/ItemSelectScroller.h"
#include "src/gallery/GalleryData.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/HalfSheet.h"

namespace engine {
class RichText;
}

namespace tovrik {

class TabRow;

struct InteriorPartsScrollItemModel : ItemSelectScrollerData {
  GalleryItem::Row gallery_obj;
  bool is_cost_over = false;  // with it the room would cost too much; it can be tried all the same
};

// A cell also has "CostOver". "Selected" marks the part that the room has.
class InteriorPartsScroller : public ItemSelectScroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;
  void OnItemObjClicked(SceneObject& view, const std::string& key) override;

 private:
  ENGINE_DESCRIBE(InteriorPartsScroller, ItemSelectScroller)
};

// The sheet with the parts that fit the room, place by place.
class InteriorPartsItemView : public HalfSheet {
 public:
  // None when the user has closed the sheet.
  TaskOf<GalleryItem::Row> Choose(Ref<GalleryData> room);

  void OnDisabled() override;

  Ref<TabRow> _tabs;
  Ref<InteriorPartsScroller> _scroller;
  Ref<RichText> _cost_text;

 private:
  void CreateTabs();
  void CreateList();

  int _gallery_base_id = -1;  // whose places the tabs show
  Ref<GalleryData> _gallery_data;
  GalleryItem::Row _choice;

  ENGINE_DESCRIBE(InteriorPartsItemView, HalfSheet, _tabs, _scroller, _cost_text)
};

// Asks about the part that the room shows. What isn't agreed to is refused.
class InteriorPartsCheckView : public ClosableWindow {
 public:
  TaskOf<bool> Ask();

  Ref<Button> _ok_button;

 private:
  bool _is_ok = false;

  ENGINE_DESCRIBE(InteriorPartsCheckView, ClosableWindow, _ok_button)
};

// "UI/Gallery/InteriorPartsChangeManager" on a layer of the page, which hosts the task.
class InteriorPartsChangeManager : public Component {
 public:
  // Until the user has changed a part, or has closed the sheet. Parts are tried in the room itself.
  Task Change(Ref<GalleryData> room);

  Ref<InteriorPartsItemView> _interior_parts_item_view;
  Ref<InteriorPartsCheckView> _interior_parts_check_view;

 private:
  ENGINE_DESCRIBE(InteriorPartsChangeManager, Component, _interior_parts_item_view,
                  _interior_parts_check_view)
};

}  // namespace tovrik
