// The copy of a texture on the graphics device. Only the renderer touches it.
#pragma once

#include "engine/render/texture.h"

namespace engine {

struct Texture::DeviceCopy {
  ~DeviceCopy();

  uint32_t texture = 0;
  uint32_t framebuffer = 0;
  uint32_t depthBuffer = 0;  // made when the first solid is drawn into the texture
  int version = 0;           // of the pixels that were copied last
  int renderer = 0;          // number of the renderer that made it: a later one knows nothing of it
  TextureWrap wrap = TextureWrap::Clamp;
  TextureFilter filter = TextureFilter::Smooth;
};

}  // namespace engine
