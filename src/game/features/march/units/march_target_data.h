// MarchTargetData: the square round a target, along whose sides a march's figures line up to fight.
#pragma once

#include <array>

#include "engine/math.h"
#include "framework/core/singleton.h"

/// One side of a square whose middle is the origin.
struct CityLine {
  engine::Vector3 left{0};
  engine::Vector3 right{0};

  /// Points outwards.
  engine::Vector3 Normal() const { return glm::normalize((left + right) / 2.0F); }
  engine::Vector3 Dir() const { return glm::normalize(right - left); }
};

class MarchTargetData : public Brimwork::Singleton<MarchTargetData> {
 public:
  using Square = std::array<CityLine, 4>;
  /// The side that ends at a corner, and the one that starts there.
  using Corner = std::array<CityLine, 2>;

  /// The length of a side in the scene; here it is 1.
  static constexpr float Side = 12;

  MarchTargetData();

  const Square& GetAllLines() const { return _lines; }
  /// The corner that lies in a direction; of two such, or without any, the first.
  Corner GetTwoLine(engine::Vector3 direction, bool is2DMode) const;
  Corner GetTwoLine2D(engine::Vector3 direction) const { return GetTwoLine(direction, true); }

  void OnDebugDraw(engine::Vector3 targetPosition) const { Draw(_lines, targetPosition); }
  void OnDebugDraw2D(engine::Vector3 targetPosition) const { Draw(_2DLines, targetPosition); }

 private:
  static void Draw(const Square& square, engine::Vector3 middle);

  Square _lines;    // on the ground of the map
  Square _2DLines;  // in the plane of the city
};
