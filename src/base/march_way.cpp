/*
 * Computes march times from the length of a straight way and its share on the black-earth square.
 * GetTimeOfWay takes that share from GetMarchPercentInBlackEarth, which cuts the way with the
 * square's four edges through GetIntersectPoint. Nothing is stored between calls.
 */
#include "base/march_way.h"

#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>

#include <cmath>
#include <vector>

using glm::vec2;

bool MapUtils::IsBlackEarth(vec2 pos) {
  return glm::all(glm::greaterThanEqual(pos, blackEarthLeftBottom)) &&
         glm::all(glm::lessThanEqual(pos, blackEarthRightTop));
}

float MapUtils::GetTimeOfWay(vec2 startPoint, vec2 endPoint, float speed, float slowing) {
  if (speed <= 0) return 0;
  const vec2 way = endPoint - startPoint;
  // The dot product is the squared length, so time grows with length to the power 0.84: 100 tiles
  // at speed 6 take 10000^0.42, about 47.9 seconds.
  const float base = std::pow(glm::dot(way, way), 0.42f) * 6 / speed;
  const float inBlackEarth = GetMarchPercentInBlackEarth(startPoint, endPoint);
  return base * (1 - inBlackEarth) + base * inBlackEarth * slowing;
}

float MapUtils::GetMarchPercentInBlackEarth(vec2 startPoint, vec2 endPoint) {
  if (IsBlackEarth(startPoint) && IsBlackEarth(endPoint)) return 1;
  const vec2 corners[] = {blackEarthLeftBottom, blackEarthLeftTop, blackEarthRightTop, blackEarthRightBottom,
                          blackEarthLeftBottom};
  std::vector<vec2> crossings;
  for (size_t edge = 0; edge < 4; ++edge)
    if (const auto point = GetIntersectPoint(startPoint, endPoint, corners[edge], corners[edge + 1]))
      crossings.push_back(*point);
  if (crossings.empty()) return 0;
  // With one crossing the stretch runs to the end inside: from (700,850) to (850,850) it is 50 of
  // 150 tiles, a third.
  const vec2 other =
      crossings.size() == 2 ? crossings[1] : (IsBlackEarth(startPoint) ? startPoint : endPoint);
  return glm::distance(crossings[0], other) / glm::distance(startPoint, endPoint);
}

std::optional<vec2> MapUtils::GetIntersectPoint(vec2 p1, vec2 p2, vec2 q1, vec2 q2) {
  const vec2 p = p2 - p1, q = q2 - q1, between = q1 - p1;
  const float crossing = Product(p, q);
  // A way of zero length also ends here, before the divisions.
  if (crossing == 0) return std::nullopt;  // parallel
  const float alongQ = Product(between, p) / crossing;
  const float alongP = Product(between, q) / crossing;
  if (alongQ <= 0 || alongQ >= 1 || alongP < 0 || alongP >= 1) return std::nullopt;
  return q1 + alongQ * q;
}
