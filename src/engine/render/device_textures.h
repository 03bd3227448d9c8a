// The copies of textures on the graphics device.
#pragma once

#include <cstdint>
#include <future>
#include <vector>

#include "engine/render/texture.h"

namespace engine {

struct Texture::DeviceCopy {
  ~DeviceCopy();

  uint32_t texture = 0;
  uint32_t framebuffer = 0;
  uint32_t depthBuffer = 0;  // made when the first solid is drawn into the texture
  int version = 0;           // of the pixels that were copied last
  int owner = 0;             // number of the DeviceTextures that made it: a later one knows nothing of it
  TextureWrap wrap = TextureWrap::Clamp;
  TextureFilter filter = TextureFilter::Smooth;
};

/// There is one, and it lives as long as the renderer.
class DeviceTextures {
 public:
  DeviceTextures();
  ~DeviceTextures();
  DeviceTextures(const DeviceTextures&) = delete;
  DeviceTextures& operator=(const DeviceTextures&) = delete;

  /// Copies its pixels first, if they are new or changed.
  void Bind(const Texture& texture, int unit);
  /// What is drawn from now on goes there, and into the window if there is none.
  void SetTarget(TargetTexture* target);
  /// Gives depth to a texture that is the target. The window has its own.
  void NeedDepth(const TargetTexture& target);

 private:
  static Texture::DeviceCopy& CopyOf(const Texture& texture);
  static void MakeFramebuffer(Texture::DeviceCopy& copy);
  void CopyPixels(const Texture& texture, bool isNew);

  std::vector<uint8_t> _pixels;  // on their way to the device
  std::future<void> _clearance;  // of memory for a picture that has arrived there
};

}  // namespace engine
