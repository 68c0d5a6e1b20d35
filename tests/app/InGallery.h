// The page of an exhibition room, and fingers on it.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/gallery/Gallery.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {

// Works the page as a finger would and looks up page, room and selection anew at each call, so
// nothing is kept that a change of page could leave stale. ShowThings opens the list of one kind,
// and Add goes on from there to place something.
class InGallery : public InSampleWorld {
 protected:
  // The room isn't drawn meanwhile: that takes long here.
  static void Blind(bool is_blind) { Page()._cam->_stage = is_blind ? Ref(Page().Owner()) : nullptr; }
  // Leaves the room blind afterwards, even if it was drawn before.
  void Look(const std::string& name) {
    Blind(false);
    app.TakePicture(name);
    Blind(true);
  }
  // Throws std::bad_cast if the active page is not a Gallery.
  static Gallery& Page() { return dynamic_cast<Gallery&>(*PageBase::GetActivePageBase()); }
  static GalleryData& Room() { return *Page().GetGalleryData(); }
  // Something has to be selected, as it is after Add.
  static SceneObject& Selected() { return Page().GetSelectItem()->Owner(); }
  void ShowThings(int kind, bool is_wall = false) {
    app.Tap("Tools/Add");
    WaitToSee("ItemArrangementManager/Panel");
    app.Wait(0.5f);
    app.Tap(std::string("ItemArrangementManager/Panel/Places/") + (is_wall ? "Wall" : "Floor"));
    app.Wait(0.5f);
    app.Tap("Panel/Kinds/Viewport/Content/Tag(Clone)[" + std::to_string(kind) + "]");
    app.Wait(0.5f);
  }
  // The first thing of that tab.
  void Add(int kind, bool is_wall = false) {
    // Taken before the tap, so that the wait below can tell the new thing from those already
    // there.
    const size_t before = Room().GetGalleryItemList().size();
    ShowThings(kind, is_wall);
    app.Tap("Panel/List/Viewport/Content/BaseObj[1]");
    WaitFor("the new thing",
            [&] { return Room().GetGalleryItemList().size() > before && Page().GetSelectItem(); });
    WaitToSee("ObjCtrlPanelUI");
  }
  void Step(const std::string& button) {
    TapWhenSeen(button);
    app.Wait(0.5f);
  }
};

}  // namespace tovrik
