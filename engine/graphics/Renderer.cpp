/*
 * Draws the cameras of a frame and then the overlays into a screen target, which a window shows if
 * there is one. DrawDueFrame decides whether a frame is due. DrawFrame lets ChangedPixels compare
 * what would be seen with the last frame, and DrawParts draws just the parts that differ. The
 * comparison also fills each camera's StillPicture, which DrawPassing reads to show a kept picture
 * again, so it has to run first. World and layers are drawn through function pointers set from
 * outside, and the shared state lives in Its() until Stop empties it.
 */
#include "engine/graphics/Renderer.h"

#include "engine/base/Log.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Backdrop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/Context.h"
#include "engine/graphics/DrawingRate.h"
#include "engine/graphics/DynamicResolution.h"
#include "engine/graphics/FilmedPicture.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Rest.h"
#include "engine/graphics/Window.h"
#include "engine/graphics/WorldDrawing.h"

#include <GLES3/gl3.h>
#include <malloc.h>

#include <chrono>

namespace engine {

ENGINE_COMPONENT(Backdrop)

namespace {

// Drawing takes and frees megabytes for each picture. Given back to the system every time they'd come again
// as new pages, which costs more than the drawing itself.
void KeepFreedMemory() {
  // Blocks below 32 MiB come from the heap, and the heap shrinks only when more than 64 MiB lie
  // free at its end. Setting these also stops glibc from adjusting the limits by itself.
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
}

constexpr Vec2 LAYOUT_SIZE{720, 1280};
constexpr float OVERLAY_DEPTH = 100'000;  // room for things that are turned
constexpr int64_t REST = 8;               // frames without a change
// Stands for the whole screen whatever its size, and is compared by value to tell a full drawing
// from parts.
constexpr Box2 ALL_PIXELS{0, 0, Texture::LARGEST_SIDE, Texture::LARGEST_SIDE};

// Vertices and indices of flat things go through two large ring buffers, written from front to back; one that
// is full starts anew, with fresh memory, so that nothing waits for what is still being drawn.
struct Stream {
  GLenum target;
  GpuObject buffer{};
  size_t size = 0;
  size_t used = 0;

  size_t Write(const void* data, size_t length) {
    // With 1048576 bytes and 1048000 used, a piece of 1000 doesn't fit and starts again at 0 in
    // new memory. A piece longer than the buffer makes the buffer larger; it never shrinks.
    if (!buffer || used + length > size) {
      if (!buffer) buffer = GpuObject(GpuObject::Kind::Buffer);
      size = std::max(size, std::max<size_t>(length, 1 << 20));
      used = 0;
      glBindBuffer(target, buffer.Name());
      glBufferData(target, static_cast<GLsizeiptr>(size), nullptr, GL_STREAM_DRAW);
    }
    glBindBuffer(target, buffer.Name());
    // Mapping without synchronization is right only because `used` never goes back within the same
    // memory: nothing drawn earlier reads this range. A length of 0 can't be mapped, so DrawFlat
    // turns empty input away.
    void* memory =
        glMapBufferRange(target, static_cast<GLintptr>(used), static_cast<GLsizeiptr>(length),
                         GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT);
    if (memory != nullptr) std::memcpy(memory, data, length);
    glUnmapBuffer(target);
    // Gives the offset where the data begins. The next one starts at a multiple of 4, as the
    // attributes' floats need: 6 bytes move it on by 8.
    return std::exchange(used, used + (length + 3) / 4 * 4);
  }
};

// A camera's last picture of the world. Once nothing changes from one frame to the next it's kept and shown
// again: then UI moves over a world that costs nothing.
struct StillPicture {
  // What the last comparison saw of the camera and its effects; the world is told apart from it,
  // because asking it costs more.
  Appearance view;
  Appearance world;
  bool is_empty = false;   // nothing stands there: it's drawn sooner than a kept picture is copied
  bool is_same = false;    // as in the frame before
  int64_t changed_in = 0;  // the frame
  std::shared_ptr<RenderTarget> kept;
  // `kept` holds the world as it looks now. It's made in the second of two equal frames at the
  // earliest, so a moving world never pays for the copy.
  bool is_valid = false;
  bool is_smooth = false;
  bool wants_smooth = false;
  DynamicResolution resolution;
  std::optional<float> share;           // of the picture's size to draw with, where that may change
  std::shared_ptr<RenderTarget> small;  // what is drawn with fewer pixels
  bool is_small = false;                // the last frame showed that
  // The frame in which HasToDraw last saw this camera. Entries with an older one are dropped.
  int64_t used_in = 0;
};

struct State {
  int width = RendererOptions().width;
  int height = RendererOptions().height;
  int frames_a_drawing = 1;
  // Rises with each frame that isn't drawn. Above 0 the screen may be out of date, and
  // CaptureScreen draws first.
  int undrawn_frames = 0;
  int64_t drawn_frames = 0;
  bool checks_rest = false;
  bool is_hidden = false;
  ShownPieces frame;                     // what the last one showed, but for the cameras' worlds
  std::optional<Box2> drawn_pixels;      // while only a part of the screen is drawn
  std::shared_ptr<RenderTarget> screen;  // also with a window: what was drawn can always be read back
  const Camera* drawn_camera = nullptr;
  const RenderTarget* given_target = nullptr;
  // What effects start from. For two sizes: a camera may be filmed while it draws the screen.
  std::array<std::array<std::unique_ptr<RenderTarget>, 2>, 2> worlds;
  bool has_dynamic_resolution = false;
  bool smooths_edges = false;
  std::array<std::unique_ptr<RenderTarget>, 2> smooth_worlds;
  std::map<const Camera*, StillPicture> still_pictures;
  std::shared_ptr<Material> sky;
  Stream vertices{GL_ARRAY_BUFFER};
  Stream indices{GL_ELEMENT_ARRAY_BUFFER};
  GpuObject flat_layout;
};
State& Its() {
  // Never destroyed, so the GPU objects in it go when Stop empties it and not at the program's
  // end.
  static auto& state = *new State;
  return state;
}

// A null drawing function draws nothing. A null function for looks makes its part count as changed
// in each frame, except for the looks of a world where nothing stands.
void (*draw_world)(const View& view) = nullptr;
void (*add_world_appearance)(const View& view, Appearance& all) = nullptr;
void (*draw_layers)(const View& view) = nullptr;
void (*add_layer_pieces)(const View& view, ShownPieces& all) = nullptr;

RenderTarget& Screen() {
  State& its = Its();
  return Resize(its.screen, its.width, its.height);
}

void DrawSky(const View& view, const Material& sky) {
  const Camera& camera = *view.camera;
  // Just before the far plane, where rounding can't cut it off.
  const float distance = camera._far * 0.99f;
  std::array<FlatVertex, 4> corners;
  for (size_t i = 0; i < corners.size(); ++i) {
    // The corners are (0,0), (1,0), (1,1) and (0,1); the two triangles share the diagonal from the
    // first to the third.
    const Vec2 at(i == 1 || i == 2, i >= 2);
    corners[i] = {camera.ViewportToWorld({at, distance}), at, Pixel(), at};
  }
  constexpr std::array<uint16_t, 6> INDICES{0, 2, 1, 0, 3, 2};
  Renderer::DrawFlat(view, corners, INDICES, sky, nullptr);
}

void Draw(void (*draw)(const View& view), const View& view) {
  if (draw != nullptr) Guard("drawing", [&] { draw(view); });
  // Whatever was drawn may have left its own clip behind, also when it failed half way.
  Renderer::SetClip(nullptr);
}

// It begins a picture, and doesn't add to what others have drawn.
bool IsWhole(const Camera& camera) {
  return camera._clear == Clear::Sky || camera._clear == Clear::Color;
}

// None: the background's colour.
const Material* BehindWorld(const Camera& camera) {
  if (!IsWhole(camera)) return nullptr;
  const Ref<Backdrop> backdrop = camera.Get<Backdrop>();
  // An active backdrop with a material wins, even over a plain background colour.
  if (backdrop && backdrop->IsActiveAndEnabled() && backdrop->_material) return backdrop->_material.get();
  if (camera._clear != Clear::Sky) return nullptr;
  const Ref<Surroundings> own = camera.Get<Surroundings>();
  // A camera with its own surroundings never falls back to the common sky: if theirs is empty, the
  // background's colour stays.
  return (own ? own->_sky : Its().sky).get();
}

void DrawWorldOf(const View& view) {
  const Camera& camera = *view.camera;
  if (camera._clear != Clear::Nothing) {
    const bool clear_color = camera._clear != Clear::Depth;
    Gpu::Clear(clear_color ? std::optional(camera._background) : std::nullopt, true, true);
  }
  if (const Material* behind = BehindWorld(camera)) DrawSky(view, *behind);
  Draw(draw_world, view);
}

// Keeps targets for two sizes and puts the one just asked for in front. Sizes A, B, A make two
// targets and then swap; a third size replaces the one that was unused for longer. The kind isn't
// compared, so each pair must always be asked for the same kind.
RenderTarget& OfSize(std::array<std::unique_ptr<RenderTarget>, 2>& kept, const RenderTarget& picture,
                     RenderTarget::Kind kind = RenderTarget::Kind::Deep) {
  auto& [latest, other] = kept;
  const auto fits = [&](const auto& world) {
    return world && world->Width() == picture.Width() && world->Height() == picture.Height();
  };
  if (!fits(latest)) {
    std::swap(latest, other);
    if (!fits(latest)) latest = std::make_unique<RenderTarget>(picture.Width(), picture.Height(), kind);
  }
  return *latest;
}

void DrawWorldInto(const RenderTarget& picture, const View& view) {
  // A multisampled target can't take over an earlier picture, so cameras that add to one draw
  // directly into it.
  const bool is_smooth = view.is_smooth && IsWhole(*view.camera);
  const RenderTarget& drawn =
      is_smooth ? OfSize(Its().smooth_worlds, picture, RenderTarget::Kind::Smooth) : picture;
  {
    const Gpu::FramebufferScope scope(drawn.GpuFramebuffer(), drawn.Width(), drawn.Height());
    DrawWorldOf(view);
  }
  if (is_smooth) picture.CopyFrom(drawn);
}

using Effects = std::vector<CameraEffect*>;

void DrawWithEffects(const RenderTarget& picture, const View& view, const Effects& effects) {
  if (effects.empty()) return DrawWorldInto(picture, view);
  const RenderTarget* world = &OfSize(Its().worlds[0], picture);
  // It may add to what others have drawn.
  if (!IsWhole(*view.camera)) world->CopyFrom(picture);
  DrawWorldInto(*world, view);
  for (size_t i = 0; i < effects.size(); ++i) {
    const bool is_last = i + 1 == effects.size();
    // Source and destination change places, since an effect can't read what it writes. With three
    // effects the picture goes from worlds[0] to worlds[1], back to worlds[0] and then into
    // `picture`.
    const RenderTarget& changed = is_last ? picture : OfSize(Its().worlds[(i + 1) % 2], picture);
    changed.CopyFrom(*world);  // for its depths, and for an effect that fails
    const Gpu::FramebufferScope scope(changed.GpuFramebuffer(), changed.Width(), changed.Height());
    Guard("drawing", [&] { effects[i]->Draw(view, *world); });
    world = &changed;
  }
}

Appearance LooksOf(const View& view, const Effects& effects) {
  Appearance all;
  all.Add(view.view);
  all.Add(view.projection);
  all.Add(view.eye);
  all.Add(view.pixel_size);
  all.Add(Vec2(view.camera->_near, view.camera->_far));
  all.Add(view.camera->_clear);
  all.Add(view.camera->_background);
  all.Add(BehindWorld(*view.camera));
  for (const CameraEffect* effect : effects) {
    // The type counts too: another effect with equal values must not pass for this one.
    all.Add(typeid(*effect).hash_code());
    effect->AddAppearance(all);
  }
  return all;
}

Effects EffectsOf(const Camera& camera) {
  Effects effects = camera.Owner().GetAll<CameraEffect>();
  std::erase_if(effects, [](const CameraEffect* effect) { return !effect->IsActiveAndEnabled(); });
  return effects;
}

View ViewOf(const Camera& camera, bool is_passing) {
  const Vec3 eye = camera.Owner().Position();
  return {&camera, camera.View(), camera.Projection(), eye, camera.PixelSize(), is_passing};
}

// The world is only asked where the view, which is quickly told, was the same.
void Compare(const View& view, StillPicture& last) {
  Appearance seen = LooksOf(view, EffectsOf(*view.camera)), world;
  const bool is_same_view = seen.IsSameAs(last.view);
  last.is_empty = !HasWorld(*view.camera);
  if (is_same_view && !last.is_empty && add_world_appearance != nullptr) add_world_appearance(view, world);
  // When the view has changed the world wasn't asked, so an unknown is stored, which equals
  // nothing. The next frame with the same view therefore still counts as changed, and the one
  // after it is the first that can be the same.
  if (!is_same_view || (!last.is_empty && add_world_appearance == nullptr)) world.AddUnknown();
  last.is_same = is_same_view && world.IsSameAs(last.world);
  last.view = std::move(seen);
  last.world = std::move(world);
  if (!last.is_same) last.changed_in = Time::Frame();
}

bool IsFilmed(const Camera& camera) {
  const Ref<FilmedPicture> film = camera.Get<FilmedPicture>();
  return film && film->_picture;
}

// A film keeps its size, and an enlarged picture has no depths for another camera to go on with.
bool HasDynamicResolution(const Camera& camera) {
  const auto goes_on = [](const Camera* other) { return other->_clear == Clear::Nothing; };
  return Its().has_dynamic_resolution && !IsFilmed(camera) && std::ranges::none_of(Camera::All(), goes_on);
}

void DrawTimed(const RenderTarget& picture, View view, const Effects& effects, StillPicture& still,
               float share) {
  const auto start = std::chrono::steady_clock::now();
  if (share < 1) {
    // Never below one pixel a side. At a share of 0.5, 1280 x 720 becomes 640 x 360, and the copy
    // then enlarges it with smoothing.
    view.pixel_size = glm::max(glm::round(view.pixel_size * share), Vec2(1));
    const glm::ivec2 size(view.pixel_size);
    DrawWithEffects(Resize(still.small, size.x, size.y), view, effects);
    picture.CopyFrom(*still.small);
  } else {
    DrawWithEffects(picture, view, effects);
  }
  // Without it the clock would measure how long it takes to queue the commands and not to draw.
  glFinish();
  still.resolution.Took(
      std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
}

// Before the frame is drawn. False where a picture of the world would look as the last one.
bool HasToDraw(const View& view) {
  // Runs for each camera in each frame that is drawn, before DrawPassing, which goes by the wishes
  // stored here. The first call makes the entry.
  StillPicture& still = Its().still_pictures[view.camera];
  still.used_in = Time::Frame();
  Compare(view, still);
  // Kept pictures are for cameras that begin a picture; DrawCamera sends the others past
  // DrawPassing, so the rest doesn't concern them.
  if (!IsWhole(*view.camera)) return !still.is_same;
  // Where a processor draws, a world gets its smooth edges once it rests.
  const bool rests = Time::Frame() - still.changed_in >= REST;
  still.wants_smooth = !still.is_empty && (Its().smooths_edges || rests);
  still.share.reset();
  if (!still.is_empty && HasDynamicResolution(*view.camera))
    still.share = still.resolution.NextShare(!still.is_same);
  // Also true for an unchanged world whose picture can still improve: one enlarged from fewer
  // pixels, or one that may have smooth edges now.
  return !still.is_same || still.is_small || (still.wants_smooth && !still.is_smooth);
}

void DrawPassing(const RenderTarget& picture, View view, const Effects& effects) {
  StillPicture& still = Its().still_pictures[view.camera];
  const bool is_still = still.is_same && !still.is_empty;
  view.is_smooth = still.wants_smooth;
  const float share = still.share.value_or(1);
  // A kept picture without smooth edges no longer does once they are wanted; then it's drawn again
  // and replaces the kept one.
  if (is_still && still.is_valid && (still.is_smooth || !view.is_smooth))
    return picture.CopyFrom(*still.kept);
  // The picture in few pixels is still right as long as fewer are allowed; enlarging it again is
  // cheaper than drawing.
  if (is_still && still.is_small && share < 1) return picture.CopyFrom(*still.small);
  if (still.share)
    DrawTimed(picture, view, effects, still, share);
  else
    DrawWithEffects(picture, view, effects);
  still.is_small = share < 1;
  // An enlarged picture is never kept, else a resting world would stay blurred.
  still.is_valid = is_still && !still.is_small;
  still.is_smooth = view.is_smooth;
  if (still.is_valid) Resize(still.kept, picture.Width(), picture.Height()).CopyFrom(picture);
}

void DrawCamera(const Camera& camera, const RenderTarget& picture, bool is_passing) {
  const View view = ViewOf(camera, is_passing);
  const Effects effects = EffectsOf(camera);
  // Drawings asked for through Renderer::Draw don't pass, so they neither use nor disturb what is
  // kept for the frame.
  if (is_passing && IsWhole(camera))
    DrawPassing(picture, view, effects);
  else
    DrawWithEffects(picture, view, effects);
  // Layers come after the effects and after the copy into `kept`, so the kept world holds none of
  // them and they can move over it.
  Draw(draw_layers, view);
}

View ViewOfOverlays() {
  View view;
  view.pixel_size = Renderer::ScreenSize();
  const Vec2 scale = view.pixel_size / LAYOUT_SIZE;
  // Dividing by the smaller scale keeps the whole layout visible and gives the spare room to the
  // other side: 1080 x 1920 shows 720 x 1280, while 1440 x 1280 shows 1440 x 1280.
  const Vec2 size = view.pixel_size / std::min(scale.x, scale.y);
  view.projection = glm::orthoLH_NO(0.0f, size.x, 0.0f, size.y, -OVERLAY_DEPTH, OVERLAY_DEPTH);
  return view;
}

// What the camera draws into as long as this lives: its own target unless another is given.
class TargetScope {
 public:
  // The former values are put back at the end, because one camera may be drawn in the middle of
  // another's drawing.
  TargetScope(const Camera& camera, const RenderTarget* target)
      : _former(Its().drawn_camera, Its().given_target) {
    Its().drawn_camera = &camera;
    Its().given_target = target != nullptr ? target : camera._target.get();
  }
  ~TargetScope() { std::tie(Its().drawn_camera, Its().given_target) = _former; }
  TargetScope(const TargetScope&) = delete;
  TargetScope& operator=(const TargetScope&) = delete;

 private:
  std::pair<const Camera*, const RenderTarget*> _former;
};

void DrawAny(Camera& camera, const RenderTarget* target, bool is_passing) {
  const TargetScope target_scope(camera, target);
  const RenderTarget* given = Its().given_target;
  // No target of its own and none given means the screen.
  const RenderTarget& picture = given != nullptr ? *given : Screen();
  const Gpu::FramebufferScope scope(picture.GpuFramebuffer(), picture.Width(), picture.Height());
  DrawCamera(camera, picture, is_passing);
}

const RenderTarget* FilmOf(const Camera& camera) {
  // A camera with its own target keeps to it, whether it is filmed or not.
  return !camera._target && IsFilmed(camera) ? camera.Get<FilmedPicture>()->_picture.get() : nullptr;
}

void DrawInFrame(Camera& camera) {
  const RenderTarget* film = FilmOf(camera);
  DrawAny(camera, film, true);
  if (film == nullptr) return;
  const Vec2 size = Renderer::ScreenSize();
  // The camera has drawn into its film and not onto the screen, so the screen gets its share from
  // there, in its own proportions.
  FilmedPicture::CopyMiddle(*film, size.x / size.y, Screen());
}

// Whether a part of its picture can be drawn without the rest: effects look beyond it.
bool HasParts(const Camera& camera) {
  const StillPicture& still = Its().still_pictures[&camera];
  // A kept picture is copied, and the clip cuts the copy too. An empty world is cheap enough to
  // draw for each part, provided that no effect looks past the edge.
  return still.is_valid || (still.is_empty && EffectsOf(camera).empty());
}

// Where the frame would look otherwise than the last one. What can't tell its looks counts as changed.
std::vector<Box2> ChangedPixels(const std::vector<Camera*>& cameras) {
  ShownPieces frame;
  const auto add_layers = [&](const View& view) {
    if (add_layer_pieces == nullptr || !Guard("drawing", [&] { add_layer_pieces(view, frame); }))
      frame.emplace_back(ALL_PIXELS).looks.AddUnknown();
  };
  bool has_to_draw = false, has_parts = true;
  for (const Camera* camera : cameras) {
    const RenderTarget* film = FilmOf(*camera);
    // While this lives Renderer::TargetOf answers for this camera as it will when the camera is
    // drawn, so both see the same target.
    const TargetScope scope(*camera, film);
    const View view = ViewOf(*camera, true);
    if (camera->_target) camera->_target->MarkChanged();  // before others that show it are drawn
    // No short circuit here: HasToDraw must run for each camera, even after the answer is known,
    // or its StillPicture would keep the state of an earlier frame.
    has_to_draw |= HasToDraw(view);
    // Comes after HasToDraw, which has just found out whether the world is empty.
    has_parts &= HasParts(*camera);
    Appearance& picture = frame.emplace_back(ALL_PIXELS).looks;
    // The address tells cameras apart: one that is added, removed or exchanged changes the frame.
    picture.Add(reinterpret_cast<uintptr_t>(camera));
    if (film != nullptr || camera->_target) picture.AddUnknown();  // others wait for each one
    add_layers(view);
  }
  // HasToDraw has marked the cameras of this frame above; the others no longer exist or don't
  // draw, and their kept pictures go.
  const auto is_gone = [](const auto& each) { return each.second.used_in != Time::Frame(); };
  // These are large, and what comes next may not need them.
  if (std::erase_if(Its().still_pictures, is_gone) > 0) {
    Its().worlds = {};
    Its().smooth_worlds = {};
  }
  const View overlays = ViewOfOverlays();
  // A screen of another size looks different everywhere.
  frame.emplace_back(ALL_PIXELS).looks.Add(overlays.pixel_size);
  add_layers(overlays);
  std::vector<Box2> changed = ChangedPixels(Its().frame, frame);
  // One camera that must draw its world, or one that can't draw a part alone, turns the small
  // parts into the whole screen. With nothing changed the list stays empty and no drawing happens.
  if (has_to_draw || (!changed.empty() && !has_parts)) changed = {ALL_PIXELS};
  Its().frame = std::move(frame);
  return changed;
}

// Only these pixels of the screen are drawn as long as this lives.
class PartScope {
 public:
  explicit PartScope(const Box2& pixels) {
    // For the whole screen `drawn_pixels` stays empty, and the clip is switched off instead of set
    // to a huge box.
    if (pixels != ALL_PIXELS) Its().drawn_pixels = pixels;
    Renderer::SetClip(nullptr);
  }
  ~PartScope() {
    // Has to come before SetClip, which takes a null for the drawn part as long as there is one.
    Its().drawn_pixels.reset();
    Renderer::SetClip(nullptr);
  }
  PartScope(const PartScope&) = delete;
  PartScope& operator=(const PartScope&) = delete;
};

void DrawParts(const std::vector<Camera*>& cameras, const std::vector<Box2>& parts) {
  // No window holds frames back here, and the driver would keep memory for each one that it is behind.
  if (!Window::IsOpen()) glFinish();
  ++Its().drawn_frames;
  // Cameras with their own target leave the screen alone, so the first one without decides whether
  // old pixels get covered.
  const auto first =
      std::find_if(cameras.begin(), cameras.end(), [](const Camera* camera) { return !camera->_target; });
  const bool covers = first != cameras.end() && IsWhole(**first);
  {
    const Gpu::FramebufferScope scope(Screen().GpuFramebuffer(), Its().width, Its().height);
    for (const Box2& pixels : parts) {
      const PartScope part(pixels);
      // Otherwise the last frame would shine through, as the screen target keeps its content.
      if (!covers) Gpu::Clear(Color{0, 0, 0, 1}, true, true);
      // All cameras are gone through again for each part, each time with the clip on that part.
      for (Camera* camera : cameras) DrawInFrame(*camera);
      Draw(draw_layers, ViewOfOverlays());
    }
  }
  if (Window::IsOpen())
    Window::Show(Screen());
  else
    glFlush();
}

// One number for each pixel, its four bytes together, so that whole pictures can be compared at
// once.
std::vector<uint32_t> ShownPixels() {
  const RenderTarget& screen = Screen();
  const Gpu::FramebufferScope scope(screen.GpuFramebuffer(), screen.Width(), screen.Height());
  std::vector<uint32_t> pixels(static_cast<size_t>(screen.Width()) * static_cast<size_t>(screen.Height()));
  glReadPixels(0, 0, screen.Width(), screen.Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}

// Draws what was left out, to see whether that was right.
void CheckRest(const std::vector<Camera*>& cameras) {
  const std::vector<uint32_t> before = ShownPixels();
  // Else the kept pictures would be copied again, and a world that changed without telling would
  // go unnoticed.
  for (auto& [camera, still] : Its().still_pictures) still.is_valid = false;
  DrawParts(cameras, {ALL_PIXELS});
  const std::vector<uint32_t> now = ShownPixels();
  if (now == before) return;
  const auto first = std::ranges::mismatch(before, now).in1 - before.begin();
  // At a width of 720, pixel 1450 is at 10, 2, with rows counted from the bottom.
  Log::Error("the screen has changed without telling, first at " + std::to_string(first % Its().width) +
             ", " + std::to_string(first / Its().width));
}

void DrawFrame() {
  if (!Gpu::IsRunning()) return;
  Its().undrawn_frames = 0;
  const std::vector<Camera*> cameras = Camera::All();
  const std::vector<Box2> changed = ChangedPixels(cameras);
  if (!changed.empty()) DrawParts(cameras, changed);
  // After a full drawing there is nothing left out that could be checked.
  if (Its().checks_rest && changed != std::vector{ALL_PIXELS}) CheckRest(cameras);
  // The window can ask for the picture although nothing was drawn; the screen target still has it.
  if (Window::WantsPicture()) Window::Show(Screen());
}

void DrawDueFrame() {
  State& its = Its();
  // Counts first, so that hidden frames are counted as well. With 2 frames a drawing, the first
  // gets to 1 and is skipped, the second gets to 2 and is drawn, and DrawFrame sets it back to 0.
  const bool is_due = ++its.undrawn_frames >= its.frames_a_drawing && !its.is_hidden;
  const auto is_filmed = [](const Camera* camera) { return IsFilmed(*camera); };
  // A film needs each frame, even if the screen is hidden or not yet due.
  if (is_due || std::ranges::any_of(Camera::All(), is_filmed)) DrawFrame();
}

void Stop() {
  // The GPU objects in the state are let go while the context still exists, so this comes before
  // Gpu::Stop and before the window or context closes. Size and settings return to their defaults
  // too.
  Its() = {};
  if (!Gpu::IsRunning()) return;
  Gpu::Stop();
  Window::IsOpen() ? Window::Close() : Context::Close();
}

const FrameHook DRAW(FrameStep::Draw, &DrawDueFrame);
const FrameHook SHUTDOWN(FrameStep::Shutdown, &Stop);

}  // namespace

void Renderer::Start(const RendererOptions& options) {
  if (Gpu::IsRunning()) throw std::logic_error("the renderer runs already");
  KeepFreedMemory();
  // Limits the size first, since the window is opened with the limited one. Gpu::Start comes later
  // because it needs the context that the window or Context::Open makes.
  SetScreenSize(options.width, options.height);
  Its().frames_a_drawing = options.frames_a_drawing;
  if (options.window)
    Window::Open(options.title, Its().width, Its().height);
  else
    Context::Open();
  Gpu::Start();
  // Where a processor draws to a window, the resolution may drop to save time. Smooth edges are
  // the other way round: unless the options say so, a processor adds them only once a world rests.
  Its().has_dynamic_resolution = options.window && Gpu::IsSoftware();
  Its().smooths_edges = options.smooths_edges.value_or(!Gpu::IsSoftware());
}

int SetFramesADrawing(int frames) {
  // Hands back the former number, so that the caller can restore it.
  return std::exchange(Its().frames_a_drawing, frames);
}

void SetHidden(bool is_hidden) {
  Its().is_hidden = is_hidden;
}

int64_t DrawnFrames() {
  return Its().drawn_frames;
}

void SetChecksRest(bool is_on) {
  Its().checks_rest = is_on;
}

void SetDynamicResolution(bool is_on) {
  Its().has_dynamic_resolution = is_on;
}

bool SetSmoothEdges(bool is_on) {
  return std::exchange(Its().smooths_edges, is_on);
}

bool Renderer::IsRunning() {
  return Gpu::IsRunning();
}

Vec2 Renderer::ScreenSize() {
  return {static_cast<float>(Its().width), static_cast<float>(Its().height)};
}

void Renderer::SetScreenSize(int width, int height) {
  Its().width = std::clamp(width, 1, Texture::LARGEST_SIDE);
  Its().height = std::clamp(height, 1, Texture::LARGEST_SIDE);
}

void Renderer::Draw(Camera& camera, RenderTarget* target) {
  if (!Gpu::IsRunning()) return;
  DrawAny(camera, target, false);
}

const RenderTarget* Renderer::TargetOf(const Camera& camera) {
  // While a camera is being drawn the given target counts, even over its own; null stands for the
  // screen.
  return Its().drawn_camera == &camera ? Its().given_target : camera._target.get();
}

std::shared_ptr<Texture> Renderer::CaptureScreen() {
  if (!Gpu::IsRunning()) return std::make_shared<Texture>(Its().width, Its().height, Pixel{0, 0, 0, 255});
  // Also draws when the screen is hidden or the frame wasn't due, so the capture isn't older than
  // the last step.
  if (Its().undrawn_frames > 0) DrawFrame();
  auto picture = Screen().ReadPixels();
  // What cameras leave in alpha means nothing on a screen, so the capture is opaque.
  for (Pixel& pixel : picture->EditPixels()) pixel.a = 255;
  return picture;
}

void Renderer::DrawFlat(const View& view, std::span<const FlatVertex> vertices,
                        std::span<const uint16_t> indices, const Material& material,
                        const Texture* main_texture) {
  if (!Gpu::IsRunning() || indices.empty() || vertices.empty()) return;
  State& its = Its();
  Gpu::Use(material, view, Mat4(1), std::array{Gpu::Given{Material::MAIN_TEXTURE, main_texture}});
  const bool is_new = !its.flat_layout;
  if (is_new) its.flat_layout = GpuObject(GpuObject::Kind::VertexArray);
  // Bound before the indices are written, as the vertex array remembers the index buffer that is
  // bound with it.
  Gpu::BindVertexArray(its.flat_layout.Name());
  const size_t first_vertex = its.vertices.Write(vertices.data(), vertices.size_bytes());
  const size_t first_index = its.indices.Write(indices.data(), indices.size_bytes());
  const auto attribute = [&](GLuint place, GLint count, GLenum type, GLboolean normalized, size_t offset) {
    // The layout remembers which attributes are on, so that happens once. Their offsets move with
    // each piece in the ring buffer and are set every time, which lets the indices of each call
    // start at 0.
    if (is_new) glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, normalized, sizeof(FlatVertex),
                          reinterpret_cast<const void*>(first_vertex + offset));
  };
  attribute(Gpu::POSITION, 3, GL_FLOAT, GL_FALSE, offsetof(FlatVertex, position));
  attribute(Gpu::UV, 2, GL_FLOAT, GL_FALSE, offsetof(FlatVertex, uv));
  attribute(Gpu::COLOR, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(FlatVertex, color));
  attribute(Gpu::INSIDE, 2, GL_FLOAT, GL_FALSE, offsetof(FlatVertex, inside));
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices.size()), GL_UNSIGNED_SHORT,
                 reinterpret_cast<const void*>(first_index));
}

void Renderer::SetClip(const Box2* pixels) {
  if (!Gpu::IsRunning()) return;
  // During a partial drawing null means that part and not the whole screen. A box that is given
  // isn't cut to the part here; DrawnPixels tells the part to whoever needs it.
  if (pixels == nullptr && Its().drawn_pixels) pixels = &*Its().drawn_pixels;
  if (pixels == nullptr) return glDisable(GL_SCISSOR_TEST);
  const int left = static_cast<int>(std::lround(pixels->x)),
            bottom = static_cast<int>(std::lround(pixels->y));
  // Edges are rounded and not the width, so neighbours neither overlap nor leave a gap: a box at
  // 0.4 with width 1.2 covers pixels 0 and 1, and one that begins at 1.6 starts at pixel 2.
  const int right = static_cast<int>(std::lround(pixels->x + pixels->width));
  const int top = static_cast<int>(std::lround(pixels->y + pixels->height));
  glEnable(GL_SCISSOR_TEST);
  // OpenGL refuses a negative size, and a size of 0 lets nothing through.
  glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
}

void Renderer::SetSky(std::shared_ptr<Material> sky) {
  Its().sky = std::move(sky);
}
const std::shared_ptr<Material>& Renderer::Sky() {
  return Its().sky;
}
void Renderer::SetWorldDrawing(void (*draw)(const View& view),
                               void (*add_appearance)(const View& view, Appearance& all)) {
  draw_world = draw;
  add_world_appearance = add_appearance;
}
void Renderer::SetLayerDrawing(void (*draw)(const View& view)) {
  draw_layers = draw;
  // Looks belong to the drawing that they describe, so SetLayerAppearance has to be called after
  // this. Until then the layers count as changed in each frame.
  add_layer_pieces = nullptr;
}
void SetLayerAppearance(void (*add_pieces)(const View& view, ShownPieces& all)) {
  add_layer_pieces = add_pieces;
}
const std::optional<Box2>& DrawnPixels() {
  // Empty while the whole screen is drawn, and outside of DrawParts.
  return Its().drawn_pixels;
}

}  // namespace engine
