// Draws a posed figure with a sun, soft shadows and an outline. It needs neither a display nor a driver.
#pragma once

#include <glm/gtc/type_precision.hpp>

#include "model_file.h"
#include "plane.h"

using Picture = Plane<glm::u8vec4>;

/// A camera without perspective. Its space has x to the right, y up and z towards the viewer.
struct View {
  glm::mat3 turn{1};    // from the figure's space to the camera's
  glm::vec2 origin{0};  // the pixel on which the figure stands, from the top left corner
  float pixelsPerUnit = 1;
  glm::ivec2 size{0};
};

struct Look {
  bool hasGroundShadow = false;
  /// Cloth is drawn in magenta, for which the game puts in the colour of a side.
  bool isClothKeyed = false;
  float outline = 1;  // pixels
};

Picture Draw(const PosedMesh& mesh, const View& view, const Look& look);
