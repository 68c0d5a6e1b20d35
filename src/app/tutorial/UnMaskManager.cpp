/*
 * Covers the screen with a dark layer that leaves a window over one object, with an arrow beside
 * it. The SetData methods turn a script row into a target and its margins, then start a task, held
 * in _guide, that follows the target frame by frame. Place measures the target and moves the
 * window image; ShowWindow then copies that image's rectangle into the dark layer, so Place has to
 * run first. HideGuid stops the task, closes the window and lets touches pass.
 */
#include "src/app/tutorial/UnMaskManager.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Material.h"
#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiLayer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialParams.h"
#include "src/core/VekDbg.h"
#include "src/ui/widgets/ButtonToggle.h"

#include <limits>

namespace tovrik::Tutorial {

ENGINE_COMPONENT(CutOutImage)
ENGINE_COMPONENT(UnMaskManager)

// ---- The dark layer ---------------------------------------------------------------------------

void CutOutImage::SetWindow(Box2 window) {
  _window = window;
  const Box2 box = Owner().Rect().Box();
  Material& material = OwnMaterial();
  material.Set("_size", Vec4(box.width, box.height, 0, 0));
  // The material counts from the box's corner, not from the pivot: with a box starting at (-400,
  // -300), a window at (-50, -20) is passed on as (350, 280).
  material.Set("_window", Vec4(window.x - box.x, window.y - box.y, window.width, window.height));
}

// True means that the layer takes the touch itself; inside the window, or while it isn't blocking,
// the touch goes on to what lies behind.
bool CutOutImage::IsHit(Vec2 local_point) const {
  return _is_blocking && !_window.Contains(local_point);
}

// ---- What it points at ------------------------------------------------------------------------

UnMaskManager::Window UnMaskManager::ReadWindow(const std::vector<std::string>& params, size_t first) {
  // With first = 1 at least five parameters are needed; with fewer, the window fits the target
  // exactly, without margin or shift.
  if (params.size() < first + 4) return {};
  const auto number = [&](size_t place) { return ToNumber<float>(params[first + place]); };
  return {.addition = {number(0), number(1)}, .offset = {number(2), number(3)}};
}

void UnMaskManager::SetData_HomeFooterGuid(const MTutorialModel& row) {
  const std::vector<std::string> params = Params(row);
  const Footer& footer = *VekApp::Instance().Footer();
  const std::array<Ref<SceneObject>, 7> targets = {footer.home_menu_obj(),
                                                   footer.home_menu_home_btn_obj(),
                                                   footer.home_menu_figure_btn_obj(),
                                                   footer.home_menu_diorama_btn_obj(),
                                                   footer.home_menu_shop_btn_obj(),
                                                   footer.home_menu_lotra_btn_obj(),
                                                   footer.home_menu_menu_open_btn_obj()};
  const auto target = ToNumber<size_t>(params.front());
  // Only number 6, the button that opens the menu, lets the script go on by a press.
  is_exe_next_script = target == targets.size() - 1;  // the others lead to another page
  if (target < targets.size()) Point(targets[target], ReadWindow(params, 1));
}

void UnMaskManager::SetData_FooterMenuGuid(const MTutorialModel& row) {
  const std::vector<std::string> params = Params(row);
  const Footer& footer = *VekApp::Instance().Footer();
  const auto object_of = [](const Ref<ButtonToggle>& button) { return Ref<SceneObject>(button->Owner()); };
  const std::array<Ref<SceneObject>, 13> targets = {footer.FooterWindowObj(),
                                                    object_of(footer.main_menu_home_btn()),
                                                    object_of(footer.main_menu_figure_btn()),
                                                    object_of(footer.main_menu_diorama_btn()),
                                                    object_of(footer.main_menu_shop_btn()),
                                                    object_of(footer.main_menu_lotra_btn()),
                                                    object_of(footer.main_album_btn()),
                                                    object_of(footer.main_profile_btn()),
                                                    nullptr,
                                                    object_of(footer.main_items_btn()),
                                                    object_of(footer.main_exchange_btn()),
                                                    object_of(footer.main_mission_btn()),
                                                    object_of(footer.main_gallery_btn())};
  is_exe_next_script = true;
  const auto target = ToNumber<size_t>(params.front());
  // Place 8 is kept empty so that the later buttons keep their numbers; it is passed over like a
  // number past the end, and the guide stays as it was.
  if (target < targets.size() && targets[target]) Point(targets[target], ReadWindow(params, 1));
}

void UnMaskManager::SetData_FindObjGuid(const MTutorialModel& row, const FindObjPageFunc& find) {
  is_exe_next_script = true;
  _guide.Stop();
  // The row is copied because the task still reads it in later frames, when the caller's row may
  // be gone.
  _guide = StartTask(FindAndFollow(find, std::make_shared<MTutorialModel>(row)));
}

// What a press has just opened may need a moment to be there.
Task UnMaskManager::FindAndFollow(FindObjPageFunc find, std::shared_ptr<const MTutorialModel> row) {
  constexpr int TRIES = 4;
  const std::vector<std::string> params = Params(*row);
  // With four values there is nothing to choose by.
  const Window window = ReadWindow(params, params.size() == 4 ? 0 : 1);
  // Four tries with a frame between them, so the object has three frames to turn up before the
  // guide is given up. Without a find function each try counts as a miss.
  for (int attempt = 1;; ++attempt) {
    const Ref<SceneObject> target =
        find ? find(static_cast<int>(row->tutorial_script_no), params) : Ref<SceneObject>();
    if (target) {
      // Awaited inside the same task, so IsGuiding stays true from the search through to the end
      // of the following.
      co_await ForcusUnMaskObj(target, window);
      co_return;
    }
    const std::string id = std::to_string(row->tutorial_id);
    if (attempt == TRIES) {
      VekDbg::LogError("tutorial_id  : " + id + "\n指定された名前が存在しません。 name = " + params.front());
      co_return HideGuid();
    }
    VekDbg::Log("tutorial_id  : " + id + "\n【" + std::to_string(attempt) +
                "回目】指定された名前が見つかりませんでした。 name = " + params.front());
    co_await NextFrame{};
  }
}

void UnMaskManager::Point(Ref<SceneObject> target, Window window) {
  _guide.Stop();
  _guide = StartTask(ForcusUnMaskObj(target, window));
}

// It takes some frames until all that moves with a new target is where it belongs.
Task UnMaskManager::ForcusUnMaskObj(Ref<SceneObject> target, Window window) {
  constexpr int FRAMES_TO_WAIT = 4;
  SetBalckBackAlpha(1);
  _is_arrow_shown = true;
  // A new target closes the window at once, so that it isn't seen sliding over from the old one.
  // The same target again leaves it open.
  if (target != _before_target_obj) ShowWindow(false);
  _before_target_obj = target;
  _black_image->SetBlocking(true);
  // Runs until the target is gone. Frames 0 to 3 only place the window image, and from frame 4 on
  // it is shown as well. The count goes on while the target is inactive, so one that turns active
  // at frame 10 gets its window immediately.
  for (int frame = 0; target; ++frame) {
    const bool is_seen = target->IsActive();
    if (is_seen) Place(*target, window);
    if (!is_seen || frame >= FRAMES_TO_WAIT) ShowWindow(is_seen);
    // While the target is inactive the layer takes no touches, or the user would be stuck with no
    // window to press through.
    _black_image->SetBlocking(is_seen);
    co_await NextFrame{};
  }
  HideGuid();
}

// Goes through screen coordinates, as target and window may belong to different layers. The window
// becomes the upright box around the four converted corners, even if the target is turned.
void UnMaskManager::Place(const SceneObject& target, Window window) {
  const Ref<UiLayer> own_layer = UiLayer::Of(Owner());
  const Ref<UiLayer> layer = UiLayer::Of(target);
  if (!layer) return;
  Vec2 low(std::numeric_limits<float>::max());
  Vec2 high(std::numeric_limits<float>::lowest());
  for (const Vec3 corner : target.Rect().WorldCorners()) {
    const Vec2 point = own_layer->ScreenToLocal(Owner(), layer->WorldToScreen(corner));
    low = glm::min(low, point);
    high = glm::max(high, point);
  }
  // Corners from (100, 40) to (180, 100) with offset (0, 5) and addition (10, 10) give the centre
  // (140, 75) and the size (90, 70). The addition is shared by both sides, so each edge moves out
  // by 5.
  _un_mask_image->SetLocalPosition(Vec3((low + high) * 0.5f + window.offset, 0));
  _un_mask_image->Rect().SetSize(high - low + window.addition);
  UpdateArrow();
}

void UnMaskManager::ShowWindow(bool is_shown) {
  _un_mask_image->SetActive(is_shown);
  _guid_arrow_obj->SetActive(is_shown && _is_arrow_shown);
  // Closing passes on a window of size zero. The image's position is taken as its centre: (140,
  // 75) with size (90, 70) gives the corner (95, 40).
  const Vec2 size = is_shown ? _un_mask_image->Rect().Size() : Vec2(0);
  const Vec2 corner = Vec2(_un_mask_image->LocalPosition()) - size * 0.5f;
  _black_image->SetWindow({corner.x, corner.y, size.x, size.y});
}

void UnMaskManager::HideGuid() {
  // Comes first, or the task would open the window again in its next frame. Forgetting the target
  // afterwards makes even the same one start with a closed window.
  _guide.Stop();
  _before_target_obj = nullptr;
  ShowWindow(false);
  _black_image->SetBlocking(false);
}

void UnMaskManager::SetBalckBackAlpha(float alpha) {
  _black_back->_alpha = alpha;
}

// ---- The arrow --------------------------------------------------------------------------------

void UnMaskManager::SetGuidArrowPositionType(const MTutorialModel& row) {
  is_exe_next_script = true;
  // Takes 0 to 3 in the order of ARROW. The value is kept for later targets until another row
  // changes it.
  _guid_arrow_position_type = ToNumber<int>(Params(row).front());
  UpdateArrow();
}

void UnMaskManager::HideArrow() {
  // The flag keeps ShowWindow from bringing the arrow back while the task runs on; the next target
  // sets it again.
  _is_arrow_shown = false;
  _guid_arrow_obj->SetActive(false);
}

void UnMaskManager::UpdateArrow() {
  // Half of both sizes together, so that the arrow's edge meets the window's: 90 by 70 and an
  // arrow of 40 by 40 give (65, 55). The turns below keep the same side of the arrow towards the
  // window.
  const Vec2 away = (_un_mask_image->Rect().Size() + _guid_arrow_obj->Rect().Size()) * 0.5f;
  Vec2 place(_un_mask_image->LocalPosition());
  Vec3 turn = _guid_arrow_obj->LocalEuler();
  switch (_guid_arrow_position_type) {
    case ABOVE:
      place.y += away.y;
      turn.z = 0;
      break;
    case BELOW:
      place.y -= away.y;
      turn.z = 180;
      break;
    case LEFT:
      place.x -= away.x;
      turn.z = 90;
      break;
    case RIGHT:
      place.x += away.x;
      turn.z = -90;
      break;
    default:
      break;
  }
  _guid_arrow_obj->SetLocalPosition(Vec3(place, 0));
  _guid_arrow_obj->SetLocalEuler(turn);
}

}  // namespace tovrik::Tutorial
