// The exhibition room's page, as its panels and lists know it.
#pragma once

#include "src/core/Host.h"

namespace tovrik {

class GalleryData;
class GalleryItem;

// Whoever asks the page holds a Host<IGallery>.
class IGallery {
 public:
  virtual Ref<GalleryData> GetGalleryData() const = 0;
  // Nothing in it can be changed: it is somebody else's room.
  virtual bool IsViewMode() const = 0;

  virtual Ref<GalleryItem> GetSelectItem() const = 0;  // the one that is being moved; may be none
  // Nothing happens for none.
  virtual void SetSelectItem(Ref<GalleryItem> item) = 0;
  virtual void CancelSelectItem() = 0;
  virtual void UpdateCostDisplay(int cost) = 0;

 protected:
  ~IGallery() = default;
};

}  // namespace tovrik
