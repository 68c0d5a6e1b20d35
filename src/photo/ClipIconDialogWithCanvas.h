// Lets the user choose the part of a photo that becomes their icon.
#pragma once

#include "src/ui/ClosableWindow.h"
#include "src/ui/TapAction.h"

namespace engine {
class Material;
class RawImage;
class Texture;
}  // namespace engine

namespace tovrik {

// How a photo lies in the frame, and which part of it is under the square in the frame's middle. The square
// never leaves the photo.
class IconClip {
 public:
  // The part, from the photo's lower left, as shares of its size.
  struct ClipInfo {
    float LeftTexCoord = 0;
    float BottomTexCoord = 0;
    float TexCoordWidth = 1;
    float TexCoordHeight = 1;
  };

  void Init(Vec2 picture_size, Vec2 frame_size);
  void Scaling(float delta) { Adjust(_scale + delta, _MainTexOffset); }
  void Pan(Vec2 frames);  // by shares of the frame's size
  ClipInfo Clip() const;
  void Apply(Material& material) const;

 private:
  void Adjust(float scale, Vec2 offset);
  // From the frame to the photo, both 0 to 1.
  Vec2 PictureAt(Vec2 frame) const { return ((frame - 0.5f) / _scale + 0.5f) / MaxTexRatio + _MainTexOffset; }

  float _scale = 2;  // 1: the photo's shorter side fills the frame
  Vec2 _MainTexOffset{0};
  Vec2 MaxTexRatio{1};   // the photo's size at scale 1, in frames
  Vec2 ClipTexRatio{1};  // the square's
};

// In front of everything; gone when it has closed. Calls one of the two.
class ClipIconDialogWithCanvas : public ClosableWindow {
 public:
  using DecideCallback = std::function<void(const IconClip::ClipInfo& part)>;

  static ClipIconDialogWithCanvas& CreateClipIconDialogWithCanvas();
  void SetData(std::shared_ptr<Texture> photo, DecideCallback on_decide, Action on_cancel);
  void Show() override;
  void OnHideCallback() override { Owner().Destroy(); }
  void OnFrame() override;

  Ref<RawImage> _image2;
  Ref<Button> _okButton;

 private:
  void Decide();
  void FollowFingers();

  IconClip _mode;
  TapAction _tapAction;
  DecideCallback _onDecideCallback;
  Action _onCancelCallback;
  size_t _fingers = 0;  // that are down
  Vec2 _prevPosition{0};

  ENGINE_DESCRIBE(ClipIconDialogWithCanvas, ClosableWindow, _image2, _okButton)
};

}  // namespace tovrik
