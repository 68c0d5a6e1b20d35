/*
 * Draws the UI layers, finds what a touch hits and records how each graphic looks, all by the same
 * walk down the tree. Walk hands an Around from parent to child with the opacity, touch rules and
 * clip gathered so far. Gather turns the graphics it visits into Batches::Seen values, which Draw
 * merges into few calls and AddAppearance keeps apart. Hits takes the same walk and turns its
 * result around. The renderer and the pointer events get these functions from a static
 * initializer.
 */
#include "engine/ui/UiDrawing.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Rest.h"
#include "engine/input/Input.h"
#include "engine/ui/Drawn.h"
#include "engine/ui/UiLayer.h"

#include <algorithm>

namespace engine {

ENGINE_COMPONENT(GroupAlpha)
ENGINE_COMPONENT(Mask)

namespace {

constexpr float LEAST_ALPHA = 0.002f;  // that can be seen

std::shared_ptr<Material> usual_material;

// Lets the material go at the Shutdown step instead of leaving it to the destruction of statics.
const FrameHook DROP_MATERIAL(FrameStep::Shutdown, [] { usual_material = nullptr; });
// The value itself says nothing; its initializer hands over the entry points as the program's
// statics are set up.
const bool IS_JOINED = [] {
  Renderer::SetLayerDrawing(&UiDrawing::Draw);
  SetLayerAppearance(&UiDrawing::AddAppearance);
  PointerEvents::ui_hits = &UiDrawing::Hits;
  return true;
}();

// Boxes that don't meet give a size of 0, not a negative one: 0 to 10 and 20 to 30 give left 20
// and width max(10 - 20, 0) = 0.
Box2 Common(const Box2& a, const Box2& b) {
  const float left = std::max(a.x, b.x), bottom = std::max(a.y, b.y);
  return {left, bottom, std::max(std::min(a.x + a.width, b.x + b.width) - left, 0.0f),
          std::max(std::min(a.y + a.height, b.y + b.height) - bottom, 0.0f)};
}

// Boxes that only share an edge don't overlap: 0 to 10 and 10 to 20 fail at 10 < 10.
bool Overlap(const Box2& a, const Box2& b) {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

// The pixels around a flat rectangle. One that reaches behind the eye may be anywhere.
Box2 PixelBounds(const Mat4& to_pixels, const Box2& box) {
  Vec2 min(1e9f), max(-1e9f);
  for (const Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
    const Vec4 seen = to_pixels * Vec4(box.x + corner.x * box.width, box.y + corner.y * box.height, 0, 1);
    // Dividing by such a w would mirror the corner or fail. The huge box instead meets whatever it
    // is tested against, so the graphic is kept, and a mask like this cuts nothing.
    if (seen.w <= 0) return {-1e9f, -1e9f, 2e9f, 2e9f};
    min = glm::min(min, Vec2(seen) / seen.w);
    max = glm::max(max, Vec2(seen) / seen.w);
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// Measured at the pivot as the longer of one unit along x and one along y, so turning the object
// doesn't matter: a scale of 2 by 3 gives 3.
float PixelsPerUnit(const Mat4& to_pixels) {
  const auto seen = [&](Vec2 point) {
    const Vec4 place = to_pixels * Vec4(point, 0, 1);
    return Vec2(place) / (place.w != 0 ? place.w : 1);
  };
  const Vec2 pivot = seen({0, 0});
  return std::max(glm::distance(pivot, seen({1, 0})), glm::distance(pivot, seen({0, 1})));
}

}  // namespace

void GroupAlpha::OnFrame() {
  constexpr float MOST = 0.1f;  // in a frame: one that takes longer shows nothing meanwhile
  // Once the time is full, later taps don't start it again; OnEnabled does.
  if (_rested >= _rest) return;
  const bool is_tapped = std::ranges::any_of(
      Input::Touches(), [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
  // A frame of half a second adds only 0.1, so a rest of 0.3 takes at least three frames. A touch
  // that begins puts it back to 0.
  _rested = is_tapped ? 0 : _rested + std::min(Time::UnscaledDelta(), MOST);
}

// What an object has from those above it.
struct UiDrawing::Around {
  float alpha = 1;
  bool catches_touches = true;
  bool lets_through = true;
  std::optional<Box2> clip;  // pixels

  // Layers tell it only here.
  static Mat4 ToPixels(const UiLayer& layer) { return layer.WorldToPixels(); }

  void Enter(const SceneObject& object) {
    const Ref<GroupAlpha> group = object.Get<GroupAlpha>();
    if (!group || !group->IsEnabled()) return;
    // The clip is left alone: masks further up still cut a group that ignores its parents.
    if (group->_ignores_parents) {
      alpha = 1;
      catches_touches = lets_through = true;
    }
    // Opacities multiply on the way down: 0.5 within 0.5 shows at 0.25.
    alpha *= std::clamp(group->_alpha, 0.0f, 1.0f);
    catches_touches &= group->CatchesTouches();
    // Goes false at a group that neither catches touches nor lets them through, such as a panel in
    // its first moment. It stays so further down unless a group ignores its parents.
    lets_through &= group->CatchesTouches() || group->_lets_through;
  }

  void GoBelow(const SceneObject& object, const Mat4& to_pixels) {
    const Ref<Mask> mask = object.Get<Mask>();
    if (!mask || !mask->IsEnabled() || !object.HasRect()) return;
    Box2 opening = object.Rect().Box();
    const Vec4 beyond = mask->_beyond;
    // Left and bottom move the corner and also add to the size: beyond (1, 2, 3, 4) turns a box at
    // 0, 0 of 100 by 50 into one at -1, -2 of 104 by 56.
    opening = {opening.x - beyond.x, opening.y - beyond.y, opening.width + beyond.x + beyond.z,
               opening.height + beyond.y + beyond.w};
    // The clip is an upright box in pixels, so a turned mask cuts along the box around it. Masks
    // within masks leave what they have in common.
    const Box2 inside = PixelBounds(to_pixels * object.LocalToWorld(), opening);
    clip = clip ? Common(*clip, inside) : inside;
  }
};

// Calls `visit` for the graphics of a layer, in the order in which they are drawn. Layers on it have their
// own turn.
template <class Visit>
void UiDrawing::Walk(const SceneObject& object, Around around, const Mat4& to_pixels, const Visit& visit) {
  // `around` is a copy, so what this object adds reaches its children but not its siblings.
  around.Enter(object);
  for (const auto& component : object.Components())
    if (component->IsActiveAndEnabled())
      if (auto* graphic = dynamic_cast<Graphic*>(component.get())) visit(*graphic, around);
  // Comes after the object's own graphics: a mask cuts what is below it, not itself.
  around.GoBelow(object, to_pixels);
  for (const SceneObject& child : object.Children()) {
    if (!child.IsActive()) continue;
    const Ref<UiLayer> layer = child.Get<UiLayer>();
    // A child whose layer is disabled is walked as part of this one.
    if (!layer || !layer->IsEnabled()) Walk(child, around, to_pixels, visit);
  }
}

UiDrawing::Around UiDrawing::Above(const SceneObject& object, const Mat4& to_pixels) {
  const Ref<SceneObject> parent = object.Parent();
  if (!parent) return {};
  // Starts from the top, since a group that ignores its parents must reset what was gathered
  // before it. The object itself is left out because Walk enters it.
  Around around = Above(*parent, to_pixels);
  around.Enter(*parent);
  around.GoBelow(*parent, to_pixels);
  return around;
}

std::vector<PointerHit> UiDrawing::Hits(Vec2 pixels) {
  std::vector<PointerHit> hits;
  for (const UiLayer* layer : UiLayer::All()) {
    const Ref<Camera> camera = layer->ActiveCamera();
    // Layers whose camera draws into a target, or doesn't see them, are not on the screen to be
    // touched.
    if (!layer->_catches_touches || (camera && (camera->_target || !camera->Sees(layer->Owner())))) continue;
    const Mat4 to_pixels = layer->WorldToPixels();
    Walk(layer->Owner(), Above(layer->Owner(), to_pixels), to_pixels,
         [&](Graphic& graphic, const Around& around) {
           // Passed over only if the touch may go on to what lies behind. If it may not, the
           // graphic stays in the list with no object and the touch ends there.
           if (!graphic.CatchesTouches() || (!around.catches_touches && around.lets_through)) return;
           if (around.clip && !around.clip->Contains(pixels)) return;
           // Several graphics of one object in a row count as one hit.
           if (!hits.empty() && hits.back().object == &graphic.Owner()) return;
           if (graphic.IsHit(ScreenToLocal(to_pixels * graphic.Owner().LocalToWorld(), pixels)))
             hits.push_back({around.catches_touches ? Ref(graphic.Owner()) : nullptr, camera});
         });
  }
  // The walk goes in drawing order, from back to front.
  std::ranges::reverse(hits);
  return hits;
}

const Material& UiDrawing::UsualMaterial() {
  if (!usual_material) usual_material = std::make_shared<Material>(Shader::Find("UI"));
  return *usual_material;
}

// ---- Drawing --------------------------------------------------------------------------------

// Neighbours that look alike are drawn in one call. A graphic may also join an earlier batch if nothing that
// was drawn since lies below it: a list of icons and texts comes to two batches.
class Batches {
 public:
  struct Look {
    const Material* material;
    const Texture* texture;
    std::optional<Box2> clip;
    bool operator==(const Look&) const = default;
  };
  // What a picture shows of a graphic.
  struct Seen {
    Look look;
    Box2 pixels;
    // Belongs to the graphic, so a Seen is good only until that mesh changes.
    const FlatMesh* mesh;
    Mat4 place;
    // From the groups around it; the graphic's own Alpha is not in it.
    float alpha;
  };

  // Within the picture's pixels `drawn`.
  static std::optional<Seen> See(Graphic& graphic, const UiDrawing::Around& around,
                                 const Mat4& world_to_pixels, const Box2& drawn) {
    if (around.alpha * graphic.Alpha() < LEAST_ALPHA) return std::nullopt;
    Mat4 place = graphic.Owner().LocalToWorld();
    Mat4 to_pixels = world_to_pixels * place;
    const float scale = PixelsPerUnit(to_pixels);
    if (scale <= 0) return std::nullopt;
    // Comes before the texture is asked for: a TextGraphic has none to name until its text is
    // shaped.
    const FlatMesh& mesh = graphic.UpToDateMesh(scale);
    if (mesh.indices.empty()) return std::nullopt;
    if (const Vec2 way = graphic.WayToPixels(to_pixels, scale); way != Vec2(0)) {
      // The shift is in the object's own units, as it is applied before its place. The matrix is
      // made anew so that the bounds below are those of the shifted graphic.
      place = glm::translate(place, Vec3(way, 0));
      to_pixels = world_to_pixels * place;
    }
    const Box2 bounds = PixelBounds(to_pixels, graphic._mesh_box);
    const Box2 visible = Common(around.clip ? Common(*around.clip, drawn) : drawn, bounds);
    if (visible.width <= 0 || visible.height <= 0) return std::nullopt;
    // A clip that takes nothing away is dropped from the look. A graphic at 10 to 20 within a clip
    // of 0 to 100 can then share a batch with unclipped ones.
    const bool is_cut = around.clip && Common(*around.clip, bounds) != bounds;
    const Material& material = graphic._material ? *graphic._material : UiDrawing::UsualMaterial();
    return Seen{{&material, graphic.MainTexture(), is_cut ? around.clip : std::nullopt},
                visible,
                &mesh,
                place,
                around.alpha};
  }

  void Add(const Seen& seen) {
    Batch& batch = Find(seen.look, seen.pixels, seen.mesh->vertices.size());
    // Indices count from the mesh's own first vertex: after 4 vertices already in the batch, index
    // 2 becomes 6.
    const size_t first = batch.vertices.size();
    for (FlatVertex vertex : seen.mesh->vertices) {
      // A batch mixes objects that stand in different places, so its vertices are put in world
      // space.
      vertex.position = Vec3(seen.place * Vec4(vertex.position, 1));
      // Rounded, not cut off: 255 at 0.5 is 127.5 and becomes 128.
      vertex.color.a = static_cast<uint8_t>(std::lround(static_cast<float>(vertex.color.a) * seen.alpha));
      batch.vertices.push_back(vertex);
    }
    for (const uint16_t index : seen.mesh->indices)
      batch.indices.push_back(static_cast<uint16_t>(first + index));
  }

  template <class See>
  static void Visit(const See& see) {
    const Vec2 screen = Renderer::ScreenSize();
    for (const UiLayer* layer : UiLayer::All()) {
      const Ref<Camera> camera = layer->ActiveCamera();
      if (camera && (camera->_target || !camera->Sees(layer->Owner()))) continue;
      const Mat4 to_pixels = UiDrawing::Around::ToPixels(*layer);
      // Takes meshes as they were last built; unlike See, it brings none up to date.
      const auto visit = [&](const Graphic& graphic, const UiDrawing::Around& around) {
        if (around.alpha * graphic.Alpha() < LEAST_ALPHA) return;
        const Box2 bounds = PixelBounds(to_pixels * graphic.Owner().LocalToWorld(), graphic._mesh_box);
        if (Overlap({0, 0, screen.x, screen.y}, bounds) && (!around.clip || Overlap(*around.clip, bounds)))
          see(graphic, graphic._mesh, graphic.MainTexture());
      };
      UiDrawing::Walk(layer->Owner(), UiDrawing::Above(layer->Owner(), to_pixels), to_pixels, visit);
    }
  }

  void Draw(const View& view, const Box2& drawn) const {
    for (const Batch& batch : _batches) {
      const Box2 clip = Common(batch.look.clip.value_or(drawn), drawn);
      Renderer::SetClip(batch.look.clip ? &clip : nullptr);
      Renderer::DrawFlat(view, batch.vertices, batch.indices, *batch.look.material, batch.look.texture);
    }
    // Otherwise the last batch's clip would hold for what is drawn next.
    Renderer::SetClip(nullptr);
  }

  // Must take in whatever of a Seen changes the picture. What is left out here can change without
  // the looks differing.
  static Appearance LooksOf(const Seen& seen) {
    Appearance looks;
    looks.Add(seen.look.clip.value_or(Box2()));
    looks.Add(seen.look.material);
    looks.Add(seen.look.texture);
    looks.Add(seen.place);
    looks.Add(seen.alpha);
    for (const FlatVertex& vertex : seen.mesh->vertices) looks.Add(vertex);
    for (const uint32_t index : seen.mesh->indices) looks.Add(index);
    return looks;
  }

 private:
  struct Batch {
    Look look;
    Box2 bounds;  // pixels
    std::vector<FlatVertex> vertices;
    std::vector<uint16_t> indices;
  };

  Batch& Find(const Look& look, const Box2& bounds, size_t vertices) {
    for (auto batch = _batches.rbegin(); batch != _batches.rend(); ++batch) {
      // Looked at before the overlap: a batch of the same look may lie below, as the new vertices
      // go after its own. The limit keeps the sum of indices in Add within bounds.
      if (batch->look == look && batch->vertices.size() + vertices <= FlatMesh::LARGEST) {
        const float left = std::min(batch->bounds.x, bounds.x), bottom = std::min(batch->bounds.y, bounds.y);
        batch->bounds = {left, bottom,
                         std::max(batch->bounds.x + batch->bounds.width, bounds.x + bounds.width) - left,
                         std::max(batch->bounds.y + batch->bounds.height, bounds.y + bounds.height) - bottom};
        return *batch;
      }
      // Going further back would put the graphic under this batch. An icon that lies over an
      // earlier text stops here and starts a new batch.
      if (Overlap(batch->bounds, bounds)) break;
    }
    // The reference holds only until another batch is added.
    return _batches.emplace_back(look, bounds);
  }

  std::vector<Batch> _batches;
};

template <class Use>
void UiDrawing::Gather(const View& view, const Box2& drawn, const Use& use) {
  for (const UiLayer* layer : UiLayer::All()) {
    const Ref<Camera> camera = layer->ActiveCamera();
    // Layers without a camera match the view that has none.
    if (camera != view.camera || (camera && !camera->Sees(layer->Owner()))) continue;
    // The camera may just now draw into something that has another size than its usual screen.
    const bool has_passing_size = layer->Update();
    const Mat4 to_pixels = layer->WorldToPixels();
    std::vector<Batches::Seen> graphics;
    Walk(layer->Owner(), Above(layer->Owner(), to_pixels), to_pixels,
         [&](Graphic& graphic, const Around& around) {
           if (const auto seen = Batches::See(graphic, around, to_pixels, drawn)) graphics.push_back(*seen);
         });
    use(graphics);
    // The next Update then takes the size as new and lays out again for the usual screen.
    if (has_passing_size) layer->ForgetSize();
  }
}

void VisitDrawn(const std::function<void(const Graphic&, const FlatMesh&, const Texture*)>& see) {
  Batches::Visit(see);
}

void UiDrawing::Draw(const View& view) {
  const Box2 drawn = DrawnPixels().value_or(Box2{0, 0, view.pixel_size.x, view.pixel_size.y});
  Gather(view, drawn, [&](const std::vector<Batches::Seen>& graphics) {
    // New for each layer, so that graphics of different layers don't share a batch.
    Batches batches;
    for (const Batches::Seen& seen : graphics) batches.Add(seen);
    batches.Draw(view, drawn);
  });
}

void UiDrawing::AddAppearance(const View& view, ShownPieces& all) {
  // Goes by the whole picture even when Draw is held to a part of it.
  Gather(view, {0, 0, view.pixel_size.x, view.pixel_size.y}, [&](const auto& graphics) {
    for (const Batches::Seen& seen : graphics) all.push_back({seen.pixels, Batches::LooksOf(seen)});
  });
}

}  // namespace engine
