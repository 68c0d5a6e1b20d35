/*
 * Shapes are functions that give a point's distance to an outline, below zero inside; the
 * operators join them, and Fill turns the distance at each pixel's middle into cover and blends a
 * colour by it. Each shape holds copies of its points, so it may outlive the call that made it.
 * Later paint covers earlier paint, so the order of calls decides what is seen.
 */
#include "content/sculptor/Canvas.h"

#include <algorithm>
#include <cmath>

namespace sculptor {

// The distance is exact for circles and an estimate for other ovals: with radii 2 and a point 3
// away, near is 1.5 and slope 0.75, which gives 1. At the centre slope is 0, so the smaller radius
// is the answer there.
Area Oval(Vec2 center, Vec2 radii) {
  return [=](Vec2 p) {
    const Vec2 q = p - center;
    const float near = glm::length(q / radii);
    const float slope = glm::length(q / (radii * radii));
    return slope > 0 ? near * (near - 1) / slope : -std::min(radii.x, radii.y);
  };
}

// The rounding is taken off the box before it is added back, so size stays the full outer size.
// Polygon's rounding makes its shape larger instead.
Area RoundedBox(Vec2 center, Vec2 size, float rounding) {
  return [=](Vec2 p) {
    const Vec2 out = glm::abs(p - center) - size / 2.0f + rounding;
    return glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.0f) - rounding;
  };
}

Area Polygon(std::vector<Vec2> corners, float rounding) {
  return [=, corners = std::move(corners)](Vec2 p) {
    float nearest = 1e9f;
    bool is_inside = false;
    for (size_t i = 0; i < corners.size(); ++i) {
      const Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
      const Vec2 way = b - a;
      nearest = std::min(
          nearest,
          glm::length(p - a - way * std::clamp(glm::dot(p - a, way) / glm::dot(way, way), 0.0f, 1.0f)));
      // Each edge crossed on the way to the right flips the answer. The first test leaves out
      // level edges, so way.y isn't 0 in the division.
      if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + way.x * (p.y - a.y) / way.y) is_inside = !is_inside;
    }
    return (is_inside ? -nearest : nearest) - rounding;
  };
}

Area Stroke(std::vector<Vec2> points, float width) {
  return Stroke(std::move(points), width, width);
}

// The curve is cut into straight pieces, eight for each gap: 3 points give 16. There must be at
// least one point; with just one, line has no piece and nothing is painted.
Area Stroke(std::vector<Vec2> points, float from, float to) {
  std::vector<Vec2> line;
  constexpr int STEPS = 8;
  const auto at = [&](std::ptrdiff_t i) {
    return points[static_cast<size_t>(std::clamp<std::ptrdiff_t>(i, 0, std::ssize(points) - 1))];
  };
  for (std::ptrdiff_t i = 0; i + 1 < std::ssize(points); ++i)
    for (int k = 0; k < STEPS; ++k) {
      const float t = static_cast<float>(k) / STEPS;
      const Vec2 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
      line.push_back(0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * (t * t) +
                             (3.0f * b - a - 3.0f * c + d) * (t * t * t)));
    }
  line.push_back(points.back());
  return [=, line = std::move(line)](Vec2 p) {
    float nearest = 1e9f;
    for (size_t i = 0; i + 1 < line.size(); ++i) {
      const Vec2 way = line[i + 1] - line[i];
      const float part =
          std::clamp(glm::dot(p - line[i], way) / std::max(glm::dot(way, way), 1e-12f), 0.0f, 1.0f);
      const float along = (static_cast<float>(i) + part) / static_cast<float>(line.size() - 1);
      // Half the width is taken off before the least is picked, as a wide piece farther away can
      // cover p when a thin one nearby doesn't.
      nearest = std::min(nearest, glm::length(p - line[i] - way * part) - glm::mix(from, to, along) / 2);
    }
    return nearest;
  };
}

Area operator&&(Area a, Area b) {
  return [=](Vec2 p) { return std::max(a(p), b(p)); };
}
Area operator||(Area a, Area b) {
  return [=](Vec2 p) { return std::min(a(p), b(p)); };
}
Area operator!(Area area) {
  return [=](Vec2 p) { return -area(p); };
}

Canvas::Canvas(int width, int height, Color ground)
    : _picture(std::make_shared<Texture>(width, height, engine::ToPixel(ground))) {}

void Canvas::Fill(const Area& area, Color color, float softness) {
  Fill(
      area, [=](Vec2) { return color; }, softness);
}

void Canvas::Fill(const Area& area, const std::function<Color(Vec2)>& color, float softness) {
  const auto pixels = _picture->EditPixels();
  const float unit = 1 / static_cast<float>(_picture->Height());
  const float edge = std::max(softness, unit);
  for (int y = 0; y < _picture->Height(); ++y)
    for (int x = 0; x < _picture->Width(); ++x) {
      const Vec2 point = (Vec2(x, y) + 0.5f) * unit;
      // The soft edge is centred on the outline, where cover is 0.5; with edge 0.02, a point 0.005
      // outside gets 0.25.
      const float cover = std::clamp(0.5f - area(point) / edge, 0.0f, 1.0f);
      if (cover <= 0) continue;
      const Color over = color(point);
      Pixel& pixel = pixels[static_cast<size_t>(y * _picture->Width() + x)];
      const float part = cover * over.a, below = static_cast<float>(pixel.a) / 255 * (1 - part);
      // Stored colours aren't multiplied by alpha, so each is weighed by its part of the whole.
      // Clear paint on a clear pixel is skipped below, as whole would be 0.
      const float whole = part + below;
      const auto mix = [=](uint8_t& channel, float value) {
        channel = static_cast<uint8_t>(
            std::lround((static_cast<float>(channel) * below + value * 255 * part) / whole));
      };
      if (whole <= 0) continue;
      mix(pixel.r, over.r);
      mix(pixel.g, over.g);
      mix(pixel.b, over.b);
      pixel.a = static_cast<uint8_t>(std::lround(whole * 255));
    }
}

void Canvas::Lay(const Texture& picture, int left, int bottom) {
  const auto pixels = _picture->EditPixels();
  for (int y = std::max(0, -bottom); y < std::min(picture.Height(), _picture->Height() - bottom); ++y)
    for (int x = std::max(0, -left); x < std::min(picture.Width(), _picture->Width() - left); ++x) {
      const Pixel over = picture.At(x, y);
      Pixel& pixel = pixels[static_cast<size_t>((y + bottom) * _picture->Width() + x + left)];
      // Alpha in steps of 1/65025: alpha 128 over an opaque pixel gives 32640 + 32385 = 65025,
      // which turns back into 255.
      const int part = over.a * 255, below = pixel.a * (255 - over.a), whole = part + below;
      if (whole == 0) continue;
      const auto mix = [=](uint8_t& channel, int value) {
        channel = static_cast<uint8_t>((channel * below + value * part + whole / 2) / whole);
      };
      mix(pixel.r, over.r);
      mix(pixel.g, over.g);
      mix(pixel.b, over.b);
      pixel.a = static_cast<uint8_t>((whole + 127) / 255);
    }
}

}  // namespace sculptor
