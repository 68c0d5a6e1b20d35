// The sheet with what the user can place in an exhibition room: dioramas, and things to furnish it with.
#pragma once

#include "src/gallery/GalleryData.h"
#include "src/gallery/ItemArrangementSelectScroller.h"
#include "src/ui/HalfSheet.h"

namespace engine {
class RichText;
}

namespace tovrik {

class ShopTagButton;
class TabRow;

// "UI/Gallery/ItemArrangementManager" on a layer of the page, which hosts the task.
//
//   const auto choice = co_await manager->Choose(room);
//   if (choice.gallery_obj) ...
class ItemArrangementManager : public HalfSheet {
 public:
  // The kinds of things. Those on walls have the names of their like on the floor.
  enum class ElementTab {
    Diorama = 11,
    Base = 12,
    PlaneDecoration = 13,
    PlaneFrameForExhibition = 14,
    WallDecoration = 20,
    InstallationPlate = 21,
    WallFrameForExhibition = 23
  };
  // Nothing when the user has closed the sheet.
  struct Choice {
    GalleryItem::Row gallery_obj;
    std::string diorama_json_path;  // the slot's file
  };

  TaskOf<Choice> Choose(Ref<GalleryData> room);

  void OnDisabled() override;

  Ref<ShopTagButton> _plane_tab;
  Ref<ShopTagButton> _wall_tab;
  Ref<TabRow> _element_tabs;
  Ref<ItemArrangementSelectScroller> _item_arrangement_scroller;
  Ref<SceneObject> _none_obj;
  Ref<RichText> _cost_text;

 private:
  void OnValueChangeByBaseTab(bool is_wall);
  void ShowKinds(bool is_wall, ElementTab chosen);
  void ShowList(bool is_wall);
  void OnSelect(const ItemArrangementSelectScrollerData& row);
  Scroller::Rows CreateScrollerDataByDiorama() const;
  Scroller::Rows CreateScrollerDataByGalleryObj(const std::vector<std::string>& params) const;

  Ref<GalleryData> _gallery_data;
  Choice _choice;

  ENGINE_DESCRIBE(ItemArrangementManager, HalfSheet, _plane_tab, _wall_tab, _element_tabs,
                  _item_arrangement_scroller, _none_obj, _cost_text)
};

}  // namespace tovrik
