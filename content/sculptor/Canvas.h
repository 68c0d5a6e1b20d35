// A picture that is painted with soft-edged shapes: eyes, signs, labels.
#pragma once

#include "content/sculptor/Shape.h"

namespace sculptor {

// Below zero inside, in units of the canvas.
using Area = std::function<float(Vec2)>;

Area Oval(Vec2 center, Vec2 radii);
Area RoundedBox(Vec2 center, Vec2 size, float rounding);
Area Polygon(std::vector<Vec2> corners, float rounding = 0);
Area Stroke(std::vector<Vec2> points, float width);           // through the points, smoothly
Area Stroke(std::vector<Vec2> points, float from, float to);  // its width changes on the way
Area operator&&(Area a, Area b);
Area operator||(Area a, Area b);
Area operator!(Area area);

// From (0, 0) at the lower left to (width / height, 1) at the upper right.
class Canvas {
 public:
  Canvas(int width, int height, Color ground);

  void Fill(const Area& area, Color color, float softness = 0);
  void Fill(const Area& area, const std::function<Color(Vec2)>& color, float softness = 0);

  // Puts a picture on, with its lower left corner at that pixel.
  void Lay(const Texture& picture, int left, int bottom);

  std::shared_ptr<Texture> Picture() const { return _picture; }

 private:
  std::shared_ptr<Texture> _picture;
};

}  // namespace sculptor
