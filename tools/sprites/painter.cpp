// Shapes are distances: how far a pixel lies outside of an edge tells how much of it is covered.
#include "painter.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <glm/vec4.hpp>

using engine::Color;
using engine::Rect;

namespace {

// Paints one layer onto a canvas, pixel by pixel. Paint asks AreaOf which pixels to visit, ColorAt
// for the layer's colour at the middle of each, and Blend to put it over what is there. For boxes,
// ellipses and polygons the colour comes from FillAt and its alpha from a distance, negative
// inside, that Coverage turns into a fading edge; pictures and noise skip that step. The canvas is
// changed in place, so the order of calls decides what lies on top.
float DistanceToBox(glm::vec2 point, const Rect& box, float radius) {
  const glm::vec2 half = box.Size() * 0.5f;
  radius = std::min({radius, half.x, half.y});
  const glm::vec2 outside = glm::abs(point - box.Center()) - half + radius;
  return glm::length(glm::max(outside, glm::vec2(0))) + std::min(std::max(outside.x, outside.y), 0.f) -
         radius;
}

// Divides how far the scaled point is from the unit circle by how steeply that changes there. With
// halves of 10, a point 15 to the right has length 1.5 and slope 0.15, which gives 5. In the
// centre the slope is 0, so the shorter half is taken instead.
float DistanceToEllipse(glm::vec2 point, const Rect& box) {
  const glm::vec2 half = box.Size() * 0.5f;
  const glm::vec2 scaled = (point - box.Center()) / half;
  const float length = glm::length(scaled);
  const float slope = glm::length(scaled / half);
  return slope > 0 ? length * (length - 1) / slope : -std::min(half.x, half.y);
}

// The nearest edge gives the size, and the number of edges that a ray to the right crosses gives
// the sign. All outlines count together: from within a hole the ray crosses the hole's edge and
// the outer one, which makes the point lie outside.
float DistanceToPolygon(glm::vec2 point, const std::vector<std::vector<glm::vec2>>& outlines) {
  float nearest = 1e9f;
  bool isInside = false;
  for (const std::vector<glm::vec2>& points : outlines) {
    for (size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
      const glm::vec2 edge = points[j] - points[i];
      const glm::vec2 from = point - points[i];
      const float share = std::clamp(glm::dot(from, edge) / std::max(glm::dot(edge, edge), 1e-9f), 0.f, 1.f);
      nearest = std::min(nearest, glm::length(from - edge * share));
      // Comparing both ends in the same way keeps a corner from counting twice where the outline
      // passes through the ray. Level edges never cross, so edge.y isn't 0 in the division below.
      const bool crosses = (points[i].y > point.y) != (points[j].y > point.y);
      if (crosses && point.x < edge.x * (point.y - points[i].y) / edge.y + points[i].x) {
        isInside = !isInside;
      }
    }
  }
  return isInside ? -nearest : nearest;
}

/// How much of a pixel is covered, from its distance to the edge.
float Coverage(float distance, float soft) {
  return 1 - glm::smoothstep(-soft / 2, soft / 2, distance);
}

Color FillAt(const Layer& layer, glm::vec2 point) {
  if (layer.fill.size() < 2) {
    return layer.fill.empty() ? Color::White() : layer.fill.front();
  }
  const glm::vec2 inside = (point - layer.box.Min()) / layer.box.Size();
  const float share = std::clamp(layer.isRadial ? glm::length(inside * 2.f - 1.f) : 1 - inside.y, 0.f, 1.f);
  const float place = share * static_cast<float>(layer.fill.size() - 1);
  // The limit keeps first + 1 within the list. With three colours, a share of 0.75 gives place
  // 1.5, halfway from the second to the third; a share of 1 gives place 2 and still uses that
  // pair.
  const size_t first = std::min(static_cast<size_t>(place), layer.fill.size() - 2);
  return Lerp(layer.fill[first], layer.fill[first + 1], place - static_cast<float>(first));
}

float Hash(int x, int y, int salt) {
  uint32_t value = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u +
                   static_cast<uint32_t>(salt) * 2246822519u;
  value = (value ^ (value >> 13)) * 1274126177u;
  return static_cast<float>((value ^ (value >> 16)) & 0xFFFF) / 65535.f;
}

/// Smooth noise of one grain size, the same at opposite edges.
float NoiseAt(glm::vec2 place, int cells, int salt) {
  const glm::vec2 scaled = place * static_cast<float>(cells);
  const int x = static_cast<int>(std::floor(scaled.x));
  const int y = static_cast<int>(std::floor(scaled.y));
  const glm::vec2 share = glm::smoothstep(glm::vec2(0), glm::vec2(1), scaled - glm::floor(scaled));
  // The remainder joins the last cell to the first: with 8 cells, the right neighbour of column 7
  // is column 0.
  const auto at = [&](int dx, int dy) { return Hash((x + dx) % cells, (y + dy) % cells, salt); };
  return glm::mix(glm::mix(at(0, 0), at(1, 0), share.x), glm::mix(at(0, 1), at(1, 1), share.x), share.y);
}

/// Three grain sizes, each half as strong as the one before.
float Noise(glm::vec2 place, int cells) {
  return (NoiseAt(place, cells, 1) * 4 + NoiseAt(place, cells * 2, 2) * 2 + NoiseAt(place, cells * 4, 3)) / 7;
}

/// The average of the picture's pixels that fall into one pixel of the sprite.
Color PictureAt(const Layer& layer, glm::vec2 point) {
  constexpr int Samples = 4;
  const float turn = glm::radians(layer.angle);
  const glm::vec2 along(std::cos(turn), std::sin(turn));
  glm::vec4 sum(0);
  for (int i = 0; i < Samples * Samples; ++i) {
    const glm::vec2 sample = point - 0.5f + (glm::vec2(i % Samples, i / Samples) + 0.5f) / float{Samples};
    const glm::vec2 from = sample - layer.box.Center();
    // The sample is turned back instead of the picture being turned. At 90 degrees along is (0,
    // 1), so a sample above the centre reads from the picture's right half.
    glm::vec2 uv =
        glm::vec2(glm::dot(from, along), glm::dot(from, {-along.y, along.x})) / layer.box.Size() + 0.5f;
    uv.x = layer.flips ? 1 - uv.x : uv.x;
    if (uv.x >= 0 && uv.x <= 1 && uv.y >= 0 && uv.y <= 1) {
      const glm::vec2 pixel = uv * glm::vec2(layer.picture->Width(), layer.picture->Height());
      const Color color = layer.picture->Pixel(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
      // Weighed by alpha, so that the hidden colour of clear pixels doesn't stain the average:
      // opaque red and clear black give red of half alpha.
      sum += glm::vec4(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    }
  }
  if (sum.a <= 0) {
    return Color::Clear();
  }
  // Samples outside the picture added nothing but still count among the 16, which smooths its
  // border.
  const Color color(sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / (Samples * Samples));
  return layer.tint ? layer.tint->WithAlpha(layer.tint->a * color.a) : color;
}

Color ColorAt(const Layer& layer, glm::vec2 point, const Picture& canvas) {
  if (layer.shape == Layer::Shape::Picture) {
    return PictureAt(layer, point);
  }
  if (layer.shape == Layer::Shape::Noise) {
    const glm::vec2 place = point / glm::vec2(canvas.Width(), canvas.Height());
    const float strength = glm::smoothstep(0.25f, 0.75f, Noise(place, static_cast<int>(layer.grain)));
    return Lerp(layer.fill.front(), layer.fill.back(), strength);
  }
  float distance = layer.shape == Layer::Shape::Box ? DistanceToBox(point, layer.box, layer.radius)
                   : layer.shape == Layer::Shape::Ellipse
                       ? DistanceToEllipse(point, layer.box)
                       : DistanceToPolygon(point, layer.outlines) - layer.radius;
  if (layer.stroke > 0) {
    // A stroke of 4 turns the distances 0, -2 and -4 into 0, -2 and 0, so only a band just inside
    // the edge stays covered.
    distance = std::abs(distance + layer.stroke / 2) - layer.stroke / 2;
  }
  const Color color = FillAt(layer, point);
  return color.WithAlpha(color.a * Coverage(distance, layer.soft));
}

struct Area {
  int xMin, yMin, xMax, yMax;
};

/// The pixels that a layer can touch.
Area AreaOf(const Layer& layer, const Picture& canvas) {
  const bool isBounded = layer.shape != Layer::Shape::Polygon && layer.shape != Layer::Shape::Noise;
  // The box doesn't bound a polygon's points, and the corners of a turned picture reach out of it.
  if (!isBounded || layer.angle != 0) {
    return {0, 0, canvas.Width(), canvas.Height()};
  }
  const float edge = layer.soft + 1;
  const auto pixel = [](float place, int most) { return std::clamp(static_cast<int>(place), 0, most); };
  // The far ends are exclusive, hence the extra 1: a box from 10 to 20 with a soft of 1 gives 8 to
  // 23.
  return {pixel(layer.box.XMin() - edge, canvas.Width()), pixel(layer.box.YMin() - edge, canvas.Height()),
          pixel(layer.box.XMax() + edge + 1, canvas.Width()),
          pixel(layer.box.YMax() + edge + 1, canvas.Height())};
}

/// Puts a colour over what is there.
void Blend(Picture& canvas, int x, int y, Color color) {
  const Color below = canvas.Pixel(x, y);
  const float alpha = color.a + below.a * (1 - color.a);
  if (alpha > 0) {
    // Divided by the new alpha because the canvas keeps colours unmultiplied; over a clear pixel
    // the colour itself comes out.
    const Color mixed = (color * color.a + below * (below.a * (1 - color.a))) * (1 / alpha);
    canvas.SetPixel(x, y, mixed.WithAlpha(alpha));
  }
}

}  // namespace

void Paint(Picture& canvas, const Layer& layer) {
  const Area area = AreaOf(layer, canvas);
  for (int y = area.yMin; y < area.yMax; ++y) {
    for (int x = area.xMin; x < area.xMax; ++x) {
      const glm::vec2 point(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
      const Color color = ColorAt(layer, point, canvas);
      const float below = layer.isInside ? static_cast<float>(canvas.Pixel(x, y).a) / 255 : 1;
      if (const float alpha = color.a * layer.alpha * below; alpha > 0.002f) {
        Blend(canvas, x, y, color.WithAlpha(alpha));
      }
    }
  }
}
