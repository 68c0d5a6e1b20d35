// What one sees until an exhibition room is there: which one comes, and how much of it is loaded.
#pragma once

#include "src/core/Common.h"

namespace engine {
class GroupAlpha;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class GalleryData;

class GalleryLoadingView : public Component {
 public:
  // It comes only when the wait lasts.
  void Show(const std::string& title);
  void SetBase(int gallery_base_id);  // its picture; without a title, its name as well
  void SetRoom(Ref<GalleryData> room) { _gallery_data = room; }
  void Hide();

  void OnFrame() override;

  Ref<GroupAlpha> _group;
  Ref<RichText> _title_text;
  Ref<Image> _picture;
  Ref<Image> _bar;

 private:
  Ref<GalleryData> _gallery_data;  // none until there is something to load
  float _waited = 0;
  bool _is_ending = false;

  ENGINE_DESCRIBE(GalleryLoadingView, Component, _group, _title_text, _picture, _bar)
};

}  // namespace tovrik
