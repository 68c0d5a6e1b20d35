/*
 * Lets the user move and zoom a photo under a fixed square and hands over the part below the
 * square as shares of the photo's size. IconClip holds the geometry: each change goes through
 * Adjust, which keeps the square on the photo, and Apply and Clip read the same state, one for
 * drawing and one for the result. The dialog needs SetData before Show; each frame it then reads
 * the input and passes the geometry to the material. Closing runs the cancel callback unless
 * Decide has dropped it.
 */
#include "src/photo/ClipIconDialogWithCanvas.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Material.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiLayer.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ClipIconDialogWithCanvas)

// ---- The part of the photo --------------------------------------------------------------------

void IconClip::Init(Vec2 picture_size, Vec2 frame_size) {
  const float frame = frame_size.x / frame_size.y;
  const float picture = picture_size.x / picture_size.y;
  // Compared with 1 and not with the frame, because only the square has to be covered. A photo of
  // 2000 by 1000 in a square frame gives (2, 1): two frames wide, one high.
  MaxTexRatio = picture >= 1 ? Vec2(picture / frame, 1) : Vec2(1, frame / picture);
  ClipTexRatio = frame >= 1 ? Vec2(1 / frame, 1) : Vec2(1, frame);
  // Needs both ratios set. This offset puts the photo's middle in the frame's middle; in the
  // example above it is (0.25, 0).
  Adjust(2, (1.0f - 1.0f / MaxTexRatio) / 2.0f);
}

void IconClip::Adjust(float scale, Vec2 offset) {
  // Below 1 the square could be larger than the photo, and the limits below would cross.
  _scale = std::clamp(scale, 1.0f, 3.0f);
  const Vec2 half = ClipTexRatio / (2 * _scale);
  // Solves PictureAt for the offsets at which the square's edges touch 0 and 1. With a photo of
  // (2, 1), a square of (1, 1) and scale 2, half is 0.25 and x may run from -0.125 to 0.625.
  const Vec2 low = (half - 0.5f) / MaxTexRatio;
  const Vec2 high = 1.0f - (half + 0.5f) / MaxTexRatio;
  _MainTexOffset = glm::max(low, glm::min(offset, high));
}

// To the side it follows the finger faster the wider the photo is.
void IconClip::Pan(Vec2 frames) {
  // Subtracted, because the photo follows the finger while the part under the square moves the
  // other way.
  Adjust(_scale, _MainTexOffset - frames / (_scale * Vec2(1, MaxTexRatio.y)));
}

// Maps two opposite corners of the square to the photo. The 2000 by 1000 photo starts with (0.375,
// 0.25) and a size of (0.25, 0.5), which is 500 by 500 pixels.
IconClip::ClipInfo IconClip::Clip() const {
  const Vec2 start = PictureAt(0.5f - ClipTexRatio / 2.0f);
  const Vec2 size = PictureAt(0.5f + ClipTexRatio / 2.0f) - start;
  return {start.x, start.y, size.x, size.y};
}

void IconClip::Apply(Material& material) const {
  material.Set("_MaxTexRatioX", MaxTexRatio.x);
  material.Set("_MaxTexRatioY", MaxTexRatio.y);
  material.Set("_MainTexInvScale", 1 / _scale);
  material.Set("_ClipTexRatioX", 2 * ClipTexRatio.x);
  material.Set("_ClipTexRatioY", 2 * ClipTexRatio.y);
  material.Set("_MainTexOffsetX", _MainTexOffset.x);
  material.Set("_MainTexOffsetY", _MainTexOffset.y);
}

// ---- The dialog -------------------------------------------------------------------------------

ClipIconDialogWithCanvas& ClipIconDialogWithCanvas::CreateClipIconDialogWithCanvas() {
  auto& dialog =
      Resources::Load<Template>("Prefabs/ClipIconDialogWithCanvas")->Instantiate<ClipIconDialogWithCanvas>();
  Util::PutInFront(*dialog.Get<UiLayer>());
  return dialog;
}

void ClipIconDialogWithCanvas::SetData(std::shared_ptr<Texture> photo, DecideCallback on_decide,
                                       Action on_cancel) {
  _onDecideCallback = std::move(on_decide);
  _onCancelCallback = std::move(on_cancel);
  const auto& frame = _image2->Owner().Rect();
  // The frame is measured once, here, so it must already have its size. The photo is moved away
  // only after its own size has been read.
  _mode.Init(Vec2(photo->Width(), photo->Height()), Vec2(frame.Width(), frame.Height()));
  _image2->SetTexture(std::move(photo));
}

void ClipIconDialogWithCanvas::Show() {
  Util::SetButtonAct(_okButton, [this] { Decide(); });
  // Makes a handler that weights its input: a wheel amount of 1 takes the scale from 2 to 2.1, the
  // same pinch amount to 2.02.
  const auto scale = [this](float step) {
    return [this, step](float amount) {
      VekDbg::LogFormat("pinch  deltaScale:{0}", {std::to_string(amount * step)});
      _mode.Scaling(amount * step);
    };
  };
  _tapAction.SetAction_Pinch(scale(0.02f));
  _tapAction.SetAction_Wheel(scale(0.1f));
  // Runs however the dialog is closed; the exchange lets the callback run once at most.
  SetHideAnimFunc([this] { Run(std::exchange(_onCancelCallback, nullptr)); });
  ClosableWindow::Show();
}

void ClipIconDialogWithCanvas::Decide() {
  // Dropped before Close, as hiding would otherwise report a cancel as well.
  _onCancelCallback = nullptr;
  // Taken out of the member, so a second press finds nothing to call, and the call after Close
  // uses only locals.
  const DecideCallback decide = std::exchange(_onDecideCallback, nullptr);
  const IconClip::ClipInfo part = _mode.Clip();
  VekDbg::LogFormat("param  LeftTexCoord:{0} BottomTexCoord:{1} TexCoordWidth:{2}  TexCoordHeight:{3}",
                    {std::to_string(part.LeftTexCoord), std::to_string(part.BottomTexCoord),
                     std::to_string(part.TexCoordWidth), std::to_string(part.TexCoordHeight)});
  Close();
  if (decide) decide(part);
}

void ClipIconDialogWithCanvas::OnFrame() {
  if (IsClosing()) return;
  _tapAction.Update();
  FollowFingers();
  _mode.Apply(_image2->OwnMaterial());
}

void ClipIconDialogWithCanvas::FollowFingers() {
  const std::vector<Touch>& touches = Input::Touches();
  Vec2 position(0);
  for (const Touch& touch : touches) position += touch.position / static_cast<float>(touches.size());
  // One more or less moves their middle, not the photo.
  if (std::exchange(_fingers, touches.size()) == touches.size() && !touches.empty()) {
    // Opposite corners give the frame's size on the screen, so 50 pixels across a frame of 500 pan
    // by 0.1.
    const auto corners = _image2->Owner().Rect().WorldCorners();
    const Ref<UiLayer> layer = Get<UiLayer>();
    _mode.Pan((position - _prevPosition) /
              (layer->WorldToScreen(corners[2]) - layer->WorldToScreen(corners[0])));
  }
  // Stored even when nothing was panned, so that the next frame measures from the new middle.
  _prevPosition = position;
}

}  // namespace tovrik
