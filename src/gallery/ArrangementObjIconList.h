// The strip of what is placed in the room: tapping an icon selects its thing, its cross takes it away.
#pragma once

#include "src/gallery/GalleryData.h"
#include "src/gallery/IGallery.h"

namespace engine {
class Image;
}  // namespace engine

namespace tovrik {

// On each icon.
class ArrangementObjIconData : public Component {
 public:
  int index = -1;
  int unique_id = -1;  // of its thing, which the room may have to make anew

  ENGINE_DESCRIBE(ArrangementObjIconData, Component)
};

class ArrangementObjIconList : public Component {
 public:
  // An icon for each thing in the room. After undo and redo: RemoveAll, and this again.
  void Startup(Host<IGallery> page, Ref<GalleryData> room);
  void AddIcon(GalleryItem& item, bool is_select);
  void Remove(int index);  // with its thing
  void RemoveAll();        // the things stay

  void SetActiveSelectIcon(int index, bool is_active);
  void SetActiveSelectIcon(Ref<GalleryItem> item, bool is_active);
  void CanselSelectIcon();
  Ref<ArrangementObjIconData> GetIconData(int index) const;

  Ref<SceneObject> _icon_obj_parent;
  Ref<SceneObject> _icon_obj;  // the pattern, with "Cost/Text", "DelButton", "Selected" and "Mask/Image"

 private:
  static Task StartLoadDioramaIcon(Ref<Image> image, std::string file_path);
  Ref<GalleryItem> FindItem(const ArrangementObjIconData& icon) const {
    return _gallery_data->GetFindGalleryItem(icon.unique_id);
  }
  void OnSelect(int index);
  void OnDelete(int index);

  std::vector<Ref<ArrangementObjIconData>> _icon_data_list;
  Host<IGallery> _gallery;
  Ref<GalleryData> _gallery_data;
  int _icon_data_index = 0;  // of the next icon

  ENGINE_DESCRIBE(ArrangementObjIconList, Component, _icon_obj_parent, _icon_obj)
};

}  // namespace tovrik
