/*
 * Renders a posed mesh in software to an RGBA picture. Draw first rasterizes the mesh into two
 * depth maps, one from the camera at twice the resolution and one from the sun, and may add a
 * blurred ground shadow. It then visits the samples of each pixel: where the camera's map holds a
 * triangle, the surface point is rebuilt, lit and dimmed by the sun's map and by nearby depths;
 * elsewhere only outline or shadow is laid down. Both maps must be complete before shading starts,
 * since it looks at neighbouring depths.
 */
#include "studio.h"

#include <array>
#include <glm/gtc/matrix_transform.hpp>

using glm::ivec2;
using glm::vec2;
using glm::vec3;
using glm::vec4;

namespace {

constexpr int Samples = 2;  // along each side of a pixel
constexpr float Far = -1e6f;
constexpr float Gamma = 2.2f;

// Directions are in the camera's space; colours are linear.
const vec3 ToSun = glm::normalize(vec3(-0.45f, 0.68f, 0.62f));
const vec3 ToRimLight = glm::normalize(vec3(0.85f, 0.35f, -0.4f));
constexpr vec3 SunColor(0.82f, 0.74f, 0.58f);
constexpr vec3 SkyColor(0.50f, 0.55f, 0.66f);
constexpr vec3 GroundColor(0.38f, 0.29f, 0.25f);
constexpr vec3 RimColor(0.55f, 0.62f, 0.7f);
constexpr vec3 OutlineColor(0.15f, 0.10f, 0.07f);  // as it is shown

/// Points spread evenly over the unit disc.
const std::array<vec2, 12> DiscTaps = [] {
  std::array<vec2, 12> taps;
  for (size_t i = 0; i < taps.size(); ++i) {
    const float angle = 2.39996f * i;
    // The square root gives each tap an equal share of the area; radii run from 0.20 for the first
    // to 0.98 for the last.
    taps[i] = vec2(std::cos(angle), std::sin(angle)) * std::sqrt((i + 0.5f) / taps.size());
  }
  return taps;
}();

/// Calls `cover(pixel, shares of the corners)` for each pixel whose middle lies in the triangle.
template <class Cover>
void Rasterize(vec2 a, vec2 b, vec2 c, ivec2 size, Cover cover) {
  const auto cross = [](vec2 u, vec2 v) { return u.x * v.y - u.y * v.x; };
  const float area = cross(b - a, c - a);
  if (std::abs(area) < 1e-6f) {
    return;
  }
  // A pixel's middle lies at + 0.5, so rounding gives the first pixel and the one past the last:
  // from 2.3 to 5.7 that is 2 and 6, or pixels 2 to 5. For a triangle off the picture, high
  // doesn't exceed low on some axis and nothing is visited.
  const ivec2 low = glm::max(ivec2(glm::round(glm::min(a, glm::min(b, c)))), 0);
  const ivec2 high = glm::min(ivec2(glm::round(glm::max(a, glm::max(b, c)))), size);
  ForEachPixel(high - low, [&](ivec2 step) {
    const vec2 p = vec2(low + step) + 0.5f;
    // Dividing by the signed area makes the shares positive inside for either winding, so
    // triangles are drawn from both sides. The shares add up to 1.
    const vec3 shares = vec3(cross(b - p, c - p), cross(c - p, a - p), cross(a - p, b - p)) / area;
    if (shares.x >= 0 && shares.y >= 0 && shares.z >= 0) {
      cover(low + step, shares);
    }
  });
}

/// Which triangle is seen at each pixel of a view. Depths are in units and grow towards the viewer.
struct Sight {
  View view;
  Plane<float> depths;
  Plane<vec4> hits;  // the corners' shares, and the triangle's number

  Sight(const PosedMesh& mesh, const View& from) : view(from), depths(from.size, Far), hits(from.size) {
    std::vector<vec3> points;
    for (const Corner& corner : mesh.corners) {
      points.push_back(Project(corner.position));
    }
    for (size_t i = 0; i < mesh.triangles.size(); ++i) {
      const glm::ivec3 corners = mesh.triangles[i].corners;
      const vec3 a = points[corners.x], b = points[corners.y], c = points[corners.z];
      Rasterize(a, b, c, view.size, [&](ivec2 at, vec3 shares) {
        if (const float depth = glm::dot(shares, vec3(a.z, b.z, c.z)); depth > depths[at]) {
          depths[at] = depth;
          // A float holds whole numbers exactly up to 16,777,216, which bounds the triangle's
          // number.
          hits[at] = vec4(shares, i);
        }
      });
    }
  }

  vec3 Project(vec3 position) const {
    const vec3 seen = view.turn * position;
    return {view.origin + vec2(seen.x, -seen.y) * view.pixelsPerUnit, seen.z};
  }
};

View SunView(const PosedMesh& mesh, const View& camera) {
  View sun;
  // ToSun is in the camera's space, so the camera's turn comes first. The z axis of lookAt points
  // to the sun, so larger depths are nearer to it.
  sun.turn = glm::mat3(glm::lookAt(ToSun, vec3(0), vec3(0, 1, 0))) * camera.turn;
  sun.pixelsPerUnit = camera.pixelsPerUnit;
  vec2 low(-Far), high(Far);
  for (const Corner& corner : mesh.corners) {
    const vec2 seen = vec2(sun.turn * corner.position) * vec2(1, -1) * sun.pixelsPerUnit;
    low = glm::min(low, seen);
    high = glm::max(high, seen);
  }
  sun.origin = -low;
  // The cast drops the fraction: a span of 99.4 pixels needs 100, as its last corner falls in
  // pixel 99.
  sun.size = ivec2(high - low) + 1;
  return sun;
}

/// 1 where the sun reaches a point, 0 in full shadow.
float Sunshine(const Sight& sun, const Corner& point) {
  const float blur = 0.035f + 1 / sun.view.pixelsPerUnit;
  // The point is lifted off its surface, and the comparison below allows another blur, or the
  // surface would shade itself. At 100 pixels per unit, blur is 0.045 units, or 4.5 pixels. Taps
  // outside the map read Far and count as lit.
  const vec3 seen = sun.Project(point.position + point.normal * blur * 1.2f);
  float lit = 0;
  for (const vec2 tap : DiscTaps) {
    lit += sun.depths.At(vec2(seen) + tap * blur * sun.view.pixelsPerUnit) < seen.z + blur;
  }
  return lit / DiscTaps.size();
}

/// 1 on open surfaces, less in folds and corners, where the sky is hidden.
float Openness(const Sight& sight, ivec2 at, vec3 normal) {
  constexpr float reach = 0.13f;
  float hidden = 0;
  for (const vec2 tap : DiscTaps) {
    const ivec2 step = glm::round(tap * reach * sight.view.pixelsPerUnit);
    const vec3 way(vec2(step.x, -step.y) / sight.view.pixelsPerUnit,
                   sight.depths.At(at + step) - sight.depths.At(at));
    // A length of 0 means that the tap was rounded to the pixel itself. The upper bound, 0.39
    // units, leaves out the background and parts far in front or behind.
    if (const float length = glm::length(way); length > 0 && length < 3 * reach) {
      hidden += std::max(glm::dot(way, normal) / length - 0.15f, 0.f);
    }
  }
  return std::max(1 - 1.3f * hidden / DiscTaps.size(), 0.3f);
}

vec3 Shade(vec3 color, Finish finish, vec3 normal, float sunshine, float openness) {
  // Light reaches a little past the edge of the lit side, and full shadow keeps 15% of the sun.
  const float sun = glm::smoothstep(-0.15f, 0.85f, glm::dot(normal, ToSun)) * (0.15f + 0.85f * sunshine);
  const float rim = glm::smoothstep(0.3f, 0.8f, glm::dot(normal, ToRimLight)) * openness;
  vec3 light = glm::mix(GroundColor, SkyColor, normal.y * 0.5f + 0.5f) * openness + SunColor * sun;
  const float glint = std::max(glm::dot(normal, glm::normalize(ToSun + vec3(0, 0, 1))), 0.f);
  if (finish == Finish::Metal) {  // it mirrors a bright sky above a dark horizon
    light *= glm::mix(0.55f, 1.1f, glm::smoothstep(-0.45f, 0.05f, normal.y - 0.4f * normal.x));
    return color * (light + RimColor * rim) + SunColor * (0.6f * std::pow(glint, 40.f) * sunshine);
  }
  const float sheen = finish == Finish::Matt ? 0.07f * std::pow(glint, 16.f) * sunshine : 0;
  return color * (light + RimColor * rim) + SunColor * sheen + RimColor * rim * 0.06f;
}

Corner PointAt(const PosedMesh& mesh, const Triangle& triangle, vec3 shares) {
  const auto blend = [&](vec3 Corner::*field) {
    return mesh.corners[triangle.corners.x].*field * shares.x +
           mesh.corners[triangle.corners.y].*field * shares.y +
           mesh.corners[triangle.corners.z].*field * shares.z;
  };
  return {blend(&Corner::position), glm::normalize(blend(&Corner::normal)), blend(&Corner::color)};
}

/// The lit colour of a pixel that the figure covers, as it is shown.
vec3 ColorAt(const PosedMesh& mesh, const Sight& sight, const Sight& sun, const Look& look, ivec2 at) {
  // The caller must have checked that the sample is covered: an empty hit would read as triangle
  // 0.
  const vec4 hit = sight.hits.At(at);
  const Triangle& triangle = mesh.triangles[static_cast<size_t>(hit.w)];
  const Corner point = PointAt(mesh, triangle, hit);
  const vec3 normal = sight.view.turn * point.normal;
  const bool isKeyed = look.isClothKeyed && triangle.finish == Finish::Cloth;
  vec3 color = Shade(point.color * (isKeyed ? vec3(0.8f) : triangle.color), triangle.finish, normal,
                     Sunshine(sun, point), Openness(sight, at, normal));
  // The green channel carries the brightness, so the shading survives as darker or lighter
  // magenta.
  if (isKeyed) {
    color = vec3(color.g, 0, color.g);
  }
  return glm::pow(glm::min(color, 1.f), vec3(1 / Gamma));
}

/// Whether something much nearer, or anything at all beside the background, lies within `width` pixels.
bool IsOutline(const Sight& sight, ivec2 at, float width) {
  // The limit grows with the width because a slanted surface rises by itself on the way to the
  // neighbour. Only the farther side of an edge passes the test, so the line lies behind the
  // nearer part.
  const float limit = sight.depths.At(at) + 0.16f + 4 * width / sight.view.pixelsPerUnit;
  const int straight = static_cast<int>(width + 0.5f);
  const int slanted = static_cast<int>(width * 0.71f + 0.4f);
  for (const ivec2 step :
       {ivec2(straight, 0), ivec2(0, straight), ivec2(slanted), ivec2(slanted, -slanted)}) {
    if (std::max(sight.depths.At(at + step), sight.depths.At(at - step)) > limit) {
      return true;
    }
  }
  return false;
}

/// What the figure hides of the ground from above, blurred.
Plane<float> GroundShadow(const PosedMesh& mesh, const View& view) {
  Plane<float> shadow(view.size);
  const auto below = [&](int corner) {
    const vec3 seen = view.turn * (mesh.corners[corner].position * vec3(1, 0, 1));
    return view.origin + vec2(seen.x, -seen.y) * view.pixelsPerUnit;
  };
  for (const Triangle& triangle : mesh.triangles) {
    Rasterize(below(triangle.corners.x), below(triangle.corners.y), below(triangle.corners.z), view.size,
              [&](ivec2 at, vec3) { shadow[at] = 1; });
  }
  const int radius = std::max(static_cast<int>(view.pixelsPerUnit * 0.07f), 1);
  for (const ivec2 axis : {ivec2(1, 0), ivec2(0, 1), ivec2(1, 0)}) {
    // The blur reads from a copy, as it would otherwise average pixels that it has already
    // changed.
    const Plane<float> sharp = shadow;
    ForEachPixel(view.size, [&](ivec2 at) {
      float sum = 0;
      for (int step = -radius; step <= radius; ++step) {
        sum += sharp.At(at + axis * step);
      }
      shadow[at] = sum / (2 * radius + 1);
    });
  }
  return shadow;
}

}  // namespace

Picture Draw(const PosedMesh& mesh, const View& view, const Look& look) {
  const Sight sight(
      mesh, {view.turn, view.origin * vec2(Samples), view.pixelsPerUnit * Samples, view.size * Samples});
  const Sight sun(mesh, SunView(mesh, view));
  // An empty plane reads as 0 everywhere, so the loop needs no second test for the shadow.
  const Plane<float> shadow = look.hasGroundShadow ? GroundShadow(mesh, view) : Plane<float>();

  Picture picture(view.size);
  ForEachPixel(view.size, [&](ivec2 pixel) {
    vec4 sum(0);  // premultiplied
    ForEachPixel(ivec2(Samples), [&](ivec2 sample) {
      const ivec2 at = pixel * Samples + sample;
      const bool isOutline = IsOutline(sight, at, look.outline * Samples);
      if (sight.depths.At(at) > Far) {
        sum += vec4(ColorAt(mesh, sight, sun, look, at) * (isOutline ? 0.62f : 1), 1);
      } else {
        sum += vec4(OutlineColor, 1) * (isOutline ? 0.9f : 0.36f * shadow.At(pixel));
      }
    });
    // PNG wants colours that aren't multiplied by alpha. With two of four samples fully covered,
    // sum.a is 2: the colour is their mean and alpha is 0.5. An empty pixel takes the outline's
    // colour, which avoids dividing by 0.
    const vec3 color = sum.a > 0 ? vec3(sum) / sum.a : OutlineColor;
    picture[pixel] = glm::round(vec4(color, sum.a / (Samples * Samples)) * 255.f);
  });
  return picture;
}
