/*
 * Measures a label each frame against the room it has and, when it is too wide, starts an endless
 * task that slides its letters. The task only picks offsets; DrawAt turns each into vertex
 * positions and opacities, working from the copy that KeepLetters took of the laid-out mesh. A
 * change of text or width stops the task and measures anew, while a mesh rebuilt in between is
 * copied and shifted again at the current offset.
 */
#include "src/ui/widgets/TextScroll.h"

#include "engine/core/ComponentType.h"

#include <algorithm>
#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(TextScroll)

namespace {

constexpr float LEAST = 0.5f;  // layout units; nobody sees less

// What this frame moves, in frames of an app that draws 30 a second: speeds are meant for those.
float Steps() {
  // At 60 frames a second this is 0.5, so a scroll speed of 5 moves 2.5 units a frame.
  return Time::Delta() * 30;
}

// How much of what is left a slide covers in this frame.
float SlideShare(float total_time, float seconds) {
  const float t = seconds > 0 ? std::clamp(total_time / seconds, 0.0f, 1.0f) : 1;
  // The power makes the slide independent of the frame rate. Halfway through, one step covers 1 -
  // 0.25 = 0.75 of the rest; two half steps cover 0.5 each and also leave 0.25.
  return 1 - std::pow((1 - t) * (1 - t), Steps());
}

// As it is drawn: a label that may shrink does so before it runs.
float DrawnWidth(const RichText& text) {
  const TextFormat format = text.Format();
  // Arranged at 30 with a max_size of 40, a preferred width of 200 counts as 150.
  const float share = format.best_fit ? text.Arranged().Size() / format.max_size : 1;
  return text.PreferredWidth() * share;
}

TextAlignment LeftInRow(TextAlignment alignment) {
  // Relies on the enum's values running in threes with the left one first: 3, 4 and 5 all become
  // 3.
  return static_cast<TextAlignment>(static_cast<int>(alignment) / 3 * 3);
}

}  // namespace

void TextScroll::OnFrame() {
  if (!_text) return;
  const Ref<SceneObject> parent = _text->Owner().Parent();
  const float area_width = _text->Owner().Rect().Width();
  const float parent_width = parent && parent->HasRect() ? parent->Rect().Width() : area_width;
  Measured now{_text->GetText(), area_width, parent_width, DrawnWidth(*_text)};
  // Nothing is measured yet in the first frame, so it always comes here. So does a label whose
  // slide was stopped while it is too wide.
  if (_measured != now || (_moving_distance > 0 && !_coroutine.IsRunning())) return Measure(std::move(now));
  if (_moving_distance <= 0 || Ends() == _ends) return;
  KeepLetters();  // another colour or scale has laid them out anew
  DrawAt(_offset);
}

void TextScroll::Measure(Measured measured) {
  _coroutine.Stop();
  // A text of 300 in a label of 250 under a parent of 200 has 100 to go.
  _moving_distance = measured.text_width - std::min(measured.parent_width, measured.area_width);
  if (_moving_distance < LEAST) _moving_distance = 0;
  // Taken only once, before the next line overwrites it; a later text that fits gets it back.
  if (!_alignment) _alignment = _text->Alignment();
  _text->SetAlignment(_moving_distance > 0 ? LeftInRow(*_alignment) : *_alignment);
  _text->RebuildMesh();
  KeepLetters();
  if (_text->Letters().empty()) _moving_distance = 0;
  // Has to be stored before DrawAt and Scroll, which both read the widths from it.
  _measured = std::move(measured);
  if (_moving_distance <= 0) return;
  DrawAt(0);
  _coroutine = StartTask(Scroll());
}

void TextScroll::KeepLetters() {
  _base_vertices.clear();
  for (int mesh = 0; mesh < _text->MeshCount(); ++mesh) {
    const std::span<FlatVertex> vertices = _text->Vertices(mesh);
    _base_vertices.emplace_back(vertices.begin(), vertices.end());
  }
}

Task TextScroll::Scroll() {
  const float area_width = _measured->area_width;
  const float text_width = _measured->text_width;
  while (true) {
    co_await Seconds{_head_stop_time};
    // The last step is cut to the distance: with 12 to go and steps of 5 the text stands at 5, 10
    // and 12.
    for (float way = 0; way <= _moving_distance; co_await NextFrame{}) {
      way += _scroll_speed * Steps();
      DrawAt(-std::min(way, _moving_distance));
    }
    co_await Seconds{_terminal_stop_time};

    float distance = 0;
    float total_time = 0;
    for (bool is_out = false; !is_out; co_await NextFrame{}) {
      total_time += Time::Delta();
      const float share = SlideShare(total_time, _fade_out_speed);
      // Nears -area_width, which puts the offset at or beyond -text_width, where the whole text
      // has left on the left side.
      distance -= (distance + area_width) * share;
      const float offset = distance - _moving_distance;
      // Rounding may keep it a hair's breadth short of its goal.
      is_out = share >= 1 || std::abs(offset) >= text_width - _offset_val;
      DrawAt(is_out ? -text_width : offset);
    }

    distance = total_time = 0;
    for (bool is_in = false; !is_in; co_await NextFrame{}) {
      total_time += Time::Delta();
      // Grows from 0 towards area_width, so the text comes in from the right edge and settles at
      // 0.
      distance -= (distance - area_width) * SlideShare(total_time, _fade_in_speed);
      is_in = area_width - distance < LEAST;
      DrawAt(is_in ? 0 : area_width - distance);
    }
  }
}

float TextScroll::Opacity(float x, float offset) const {
  const float left = _text->Owner().Rect().Box().x;
  const float right = left + std::min(_measured->parent_width, _measured->area_width);
  const float soft = _text->Format().size;  // as wide as a letter
  const auto beside = [&](float inside, float hidden) {
    return hidden <= 0 ? 1 : std::clamp(inside / std::min(soft, hidden), 0.0f, 1.0f);
  };
  // Each side fades only as far as text is hidden there. With a size of 20 and an offset of -5 the
  // left fade is 5 wide, and a corner 2 inside it gets 0.4. At offset 0 the left side is fully
  // opaque.
  return beside(x - left, -offset) * beside(right - x, _moving_distance + offset);
}

void TextScroll::DrawAt(float offset) {
  if (!_text) return;
  _offset = offset;
  for (const TextGraphic::Letter& letter : _text->Letters()) {
    if (letter.is_white_space) continue;
    const auto mesh = static_cast<size_t>(letter.mesh);
    const auto first = static_cast<size_t>(letter.first_vertex);
    const std::span<FlatVertex> vertices = _text->Vertices(letter.mesh);
    // It has been laid out anew since: the next measuring sees to it.
    if (mesh >= _base_vertices.size() || first + 4 > std::min(_base_vertices[mesh].size(), vertices.size()))
      return;
    for (size_t i = first; i < first + 4; ++i) {
      // Starting from the kept vertices stops shifts and fades from adding up over the frames.
      const FlatVertex& base = _base_vertices[mesh][i];
      const float x = vertices[i].position.x = base.position.x + offset;
      vertices[i].color.a = static_cast<uint8_t>(static_cast<float>(base.color.a) * Opacity(x, offset));
    }
  }
  // Read back after the letters are written, so that OnFrame can tell its own fading from a fresh
  // mesh.
  _ends = Ends();
  _text->UpdateGeometry();
}

// One of them is always hidden while the text is too long.
std::pair<int, int> TextScroll::Ends() {
  const auto& letters = _text->Letters();
  const auto is_drawn = [](const TextGraphic::Letter& letter) { return !letter.is_white_space; };
  const auto first = std::ranges::find_if(letters, is_drawn);
  if (first == letters.end()) return {};
  const auto last = std::find_if(letters.rbegin(), letters.rend(), is_drawn);
  const auto least = [this](const TextGraphic::Letter& letter) {
    const auto corners = _text->Vertices(letter.mesh).subspan(static_cast<size_t>(letter.first_vertex), 4);
    // The least of the four corners counts, since a letter on the edge may be faded on one side
    // only.
    return std::ranges::min(corners, {}, [](const FlatVertex& corner) { return corner.color.a; }).color.a;
  };
  return {least(*first), least(*last)};
}

}  // namespace tovrik
