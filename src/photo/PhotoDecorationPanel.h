// The photo that was just taken: the user keeps it or not.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class Image;
class Texture;
}  // namespace engine

namespace tovrik {

class EditPage_Sub_DioramaEdit;

// "EditPage/PhotoDecorationPanel" in a scene, hidden. Photos are 4 wide and 5 high.
class PhotoDecorationPanel : public AnimEndBehaviour {
 public:
  void StartPanel(EditPage_Sub_DioramaEdit& sub, std::shared_ptr<Texture> photo);
  bool IsEnd() const { return !IsActive(); }
  void OnBackKey() override;

  Ref<Image> _photo_img;
  Ref<Button> _album_button;
  Ref<Button> _cancel_button;

 private:
  Task SaveToAlbum();
  TaskOf<bool> WriteAlbumEntry();

  EditPage_Sub_DioramaEdit* _sub = nullptr;  // the page's, as long as the panel is open
  std::shared_ptr<Texture> _photo;

  ENGINE_DESCRIBE(PhotoDecorationPanel, AnimEndBehaviour, _photo_img, _album_button, _cancel_button)
};

}  // namespace tovrik
