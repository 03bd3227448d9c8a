// The copies of textures on the graphics device.
#pragma once

#include <cstdint>
#include <future>
#include <vector>

#include "base/delegate.h"
#include "engine/render/texture.h"

namespace engine {

/// Pixels that go to the device piece by piece: those of a file's picture, and behind them its small copies.
struct PixelsOnTheirWay {
  std::vector<uint8_t> pixels;
  size_t sent = 0;         // bytes
  int copy = 0;            // whose turn it is; 0 is the picture itself
  int row = 0;             // of that copy
  int64_t firstFrame = 0;  // of those in a row that have shown the picture
  int64_t lastFrame = -1;
};

struct Texture::DeviceCopy {
  ~DeviceCopy();

  uint32_t texture = 0;
  uint32_t framebuffer = 0;
  uint32_t depthBuffer = 0;  // made when the first solid is drawn into the texture
  int version = 0;           // of the pixels that were copied last
  int owner = 0;             // number of the DeviceTextures that made it: a later one knows nothing of it
  TextureWrap wrap = TextureWrap::Clamp;
  TextureFilter filter = TextureFilter::Smooth;
  std::unique_ptr<PixelsOnTheirWay> onTheirWay;
};

/// There is one, and it lives as long as the renderer.
class DeviceTextures {
 public:
  DeviceTextures();
  ~DeviceTextures();
  DeviceTextures(const DeviceTextures&) = delete;
  DeviceTextures& operator=(const DeviceTextures&) = delete;

  void BeginFrame();
  /// The next frame may take as long as it needs for its pictures.
  void SendAll() { _sendsAll = true; }
  /// Copies its pixels first, if they are new or changed. A file's picture may take some frames to arrive,
  /// and is transparent until then.
  void Bind(const Texture& texture, int unit);
  /// Whether all pictures that this frame has drawn had arrived.
  bool IsFrameWhole() const { return _isFrameWhole; }
  int64_t FrameNumber() const { return _frame; }
  /// What is drawn from now on goes there, and into the window if there is none.
  void SetTarget(TargetTexture* target);
  /// Gives depth to a texture that is the target. The window has its own.
  void NeedDepth(const TargetTexture& target);
  /// Takes what a texture that ends has been drawn into. For some seconds it waits for another of that size:
  /// a window that shows a model opens again and again, and new memory for it takes longer than its drawing.
  static void KeepTarget(Texture& texture);

 private:
  struct SpareTarget {
    std::unique_ptr<Texture::DeviceCopy> copy;
    int width;
    int height;
    double since;
  };

  Texture::DeviceCopy& CopyOf(const Texture& texture);
  std::unique_ptr<Texture::DeviceCopy> TakeTarget(const Texture& texture);
  void DropOldTargets();
  static void MakeFramebuffer(const Texture& texture, Texture::DeviceCopy& copy);
  void CopyPixels(const Texture& texture, bool isNew);
  void BindNothing(int unit);
  bool SendFile(const Texture& texture, Texture::DeviceCopy& copy);
  bool SendRows(const Texture& texture, PixelsOnTheirWay& picture);

  int64_t _frame = 0;
  size_t _bytesLeft = 0;  // that this frame may send of files' pictures
  bool _sendsAll = false;
  bool _isFrameWhole = true;
  std::vector<SpareTarget> _spareTargets;  // the oldest first
  const Delegate<void()> _dropTargets = [this] { _spareTargets.clear(); };
  std::vector<uint8_t> _pixels;  // on their way to the device
  std::future<void> _clearance;  // of memory for a picture that has arrived there
};

}  // namespace engine
