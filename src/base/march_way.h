// How long a way over a kingdom's map takes. The game tells the player, and the server keeps to it.
#pragma once

#include <glm/vec2.hpp>

#include <cstdint>
#include <optional>

/// The square in the middle of every kingdom where marches are slow: its tiles on both axes.
inline constexpr int FirstBlackEarth = 800, LastBlackEarth = 899;

namespace MapUtils {

inline constexpr glm::vec2 blackEarthLeftBottom{FirstBlackEarth, FirstBlackEarth};
inline constexpr glm::vec2 blackEarthRightBottom{LastBlackEarth, FirstBlackEarth};
inline constexpr glm::vec2 blackEarthLeftTop{FirstBlackEarth, LastBlackEarth};
inline constexpr glm::vec2 blackEarthRightTop{LastBlackEarth, LastBlackEarth};
bool IsBlackEarth(glm::vec2 pos);
inline bool IsBlackEarth(int64_t x, int64_t y) {
  return IsBlackEarth(glm::vec2(x, y));
}

/// Seconds between two points, in tiles of the kingdom; on black earth each counts `slowing` times.
float GetTimeOfWay(glm::vec2 startPoint, glm::vec2 endPoint, float speed, float slowing);
/// How much of a straight way lies on black earth, 0 to 1.
float GetMarchPercentInBlackEarth(glm::vec2 startPoint, glm::vec2 endPoint);
/// Where segment p crosses segment q; a crossing at the end of either, or at the start of q, is none.
std::optional<glm::vec2> GetIntersectPoint(glm::vec2 p1, glm::vec2 p2, glm::vec2 q1, glm::vec2 q2);
inline float Product(glm::vec2 a, glm::vec2 b) {
  return a.x * b.y - a.y * b.x;
}

}  // namespace MapUtils
