// Draws shapes and pictures into a picture, layer over layer, with smooth edges and soft shadows.
#pragma once

#include <optional>
#include <vector>

#include "engine/rect.h"
#include "engine/render/color.h"
#include "picture.h"

/// One thing that is drawn. Places are pixels of the sprite; y points up.
struct Layer {
  enum class Shape { Box, Ellipse, Polygon, Noise, Picture };

  Shape shape = Shape::Box;
  engine::Rect box;
  float radius = 0;                              // of a box's or polygon's corners
  std::vector<std::vector<glm::vec2>> outlines;  // of a polygon; one that lies in another is a hole
  std::vector<engine::Color> fill;               // from the top to the bottom
  bool isRadial = false;                         // the colours run from the middle outwards instead
  float stroke = 0;                              // above 0: only a line of this width inside the edge
  float soft = 1;                                // width of the edge's fading
  float grain = 8;                               // cells of a noise along one side; it repeats without a seam
  const ::Picture* picture = nullptr;
  float angle = 0;  // degrees by which a picture is turned
  bool flips = false;
  std::optional<engine::Color> tint;  // a picture in this colour alone, as shadows and silhouettes are
  float alpha = 1;
  bool isInside = false;  // only over what is there already, as light on a surface is
};

void Paint(Picture& canvas, const Layer& layer);
