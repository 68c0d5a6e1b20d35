// Tells taps and flicks on an object apart. No screen calls this.
#pragma once

#include "engine/ui/PointerEvents.h"
#include "src/core/Common.h"

#include <map>

namespace tovrik {

// Down opens a touch, and OnFrame closes it at the release or at the first flick. The start and
// release callbacks come straight from the pointer events, whatever the touch turns out to be.
class FlickObject : public Component, public PointerHandler {
 public:
  using Callback = Action;
  enum class FlickDirectionType { UpAndDown, LeftAndRight };
  struct FlickCallback {
    enum class Direction { Plus, Minus };  // upwards or to the right, and back
    std::vector<Callback> _callbackList;
  };

  // Adds to the callbacks of that direction, while the three setters below replace theirs.
  void AddFlickCallback(Callback callback, FlickCallback::Direction direction);
  void ClearFlickCallback() { _flickCallbackDic.clear(); }
  void SetClickCallback(Callback callback) { _clickCallback = std::move(callback); }
  void SetTouchStartCallBack(Callback callback) { _touchStartCallback = std::move(callback); }
  void SetTouchReleaseCallBack(Callback callback) { _touchReleaseCallback = std::move(callback); }
  void SetDirectionType(FlickDirectionType type) { _flickDirectionType = type; }
  float ValidityFlickOverDistance() const { return _validityFlickOverDistance; }
  // Turns false once a flick is recognised, even if the pointer is still down.
  bool IsTouch() const { return _isTouch; }
  // Stays true after the release, until the next Down on this object.
  bool IsFlick() const { return _isFlick; }
  // Asks Input for the pointer itself, not whether this object was touched.
  bool IsTouchUp() const;
  // Whether a touch was short and still enough for a tap.
  bool ValidateTouch(float delta_time, float distance) const;

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  void OnFrame() override;

  // Counts along the chosen axis only, and has to be exceeded.
  float _validityFlickOverDistance = 50;  // pixels
  FlickDirectionType _flickDirectionType = FlickDirectionType::LeftAndRight;
  // In the unit of Time::Now; a touch of exactly this length still counts.
  float _validityTouchTime = 0.5f;
  // Straight distance between the points of touch and release, not the length of the path.
  float _validityTouchDistance = 20;

 private:
  // Stays a double; only the difference of two readings is narrowed to float.
  double _touchTime = 0;
  bool _isTouch = false;
  bool _isFlick = false;
  Vec2 _touchPosition{0};
  Callback _clickCallback;
  std::map<FlickCallback::Direction, FlickCallback> _flickCallbackDic;
  Callback _touchStartCallback;
  Callback _touchReleaseCallback;

  ENGINE_DESCRIBE(FlickObject, Component, _validityFlickOverDistance, _flickDirectionType, _validityTouchTime,
                  _validityTouchDistance)
};
BOOST_DESCRIBE_ENUM(FlickObject::FlickDirectionType, UpAndDown, LeftAndRight)

}  // namespace tovrik
