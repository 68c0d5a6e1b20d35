#include "engine/graphics/Rest.h"

#include <algorithm>

namespace engine {

namespace {

bool IsSame(const ShownPiece& a, const ShownPiece& b) {
  return a.pixels == b.pixels && a.looks.IsSameAs(b.looks);
}

Box2 Around(const Box2& a, const Box2& b) {
  const float left = std::min(a.x, b.x), bottom = std::min(a.y, b.y);
  return {left, bottom, std::max(a.x + a.width, b.x + b.width) - left,
          std::max(a.y + a.height, b.y + b.height) - bottom};
}

// Each box is drawn by itself, with some work that doesn't depend on its size.
void Add(std::vector<Box2>& boxes, Box2 box) {
  constexpr float PIXELS_A_BOX = 100'000;  // that could be drawn instead
  const auto area = [](const Box2& each) { return each.width * each.height; };
  for (size_t i = 0; i < boxes.size();) {
    const Box2 both = Around(boxes[i], box);
    if (area(both) > area(boxes[i]) + area(box) + PIXELS_A_BOX) {
      ++i;
      continue;
    }
    box = both;
    boxes.erase(boxes.begin() + static_cast<ptrdiff_t>(i));
    i = 0;  // it may reach others now
  }
  boxes.push_back(box);
}

}  // namespace

std::vector<Box2> ChangedPixels(const ShownPieces& before, const ShownPieces& now) {
  // Where pieces have come or gone, the same ones stand before and after them.
  const auto [first, first_now] = std::ranges::mismatch(before, now, IsSame);
  auto last = before.end();
  auto last_now = now.end();
  while (last != first && last_now != first_now && IsSame(*std::prev(last), *std::prev(last_now))) {
    --last;
    --last_now;
  }

  std::vector<Box2> boxes;
  const auto add = [&](const ShownPiece& piece) {
    const Vec2 corner(piece.pixels.x, piece.pixels.y);
    const Vec2 whole = glm::floor(corner);
    const Vec2 size = glm::ceil(corner + Vec2(piece.pixels.width, piece.pixels.height)) - whole;
    Add(boxes, {whole.x, whole.y, size.x, size.y});
  };
  const bool are_pairs = last - first == last_now - first_now;
  for (auto old = first, other = first_now; are_pairs && old != last; ++old, ++other) {
    if (IsSame(*old, *other)) continue;
    add(*old);
    add(*other);
  }
  if (!are_pairs) {
    std::for_each(first, last, add);
    std::for_each(first_now, last_now, add);
  }
  return boxes;
}

}  // namespace engine
