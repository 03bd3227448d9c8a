// Draws lists of triangles through OpenGL ES 2, into the window or into a texture.
//
// There is one renderer, and only when a window (or an off-screen one) is open. Everything else in the engine
// works without it: then nothing is drawn, and the draw list can still be read.
#pragma once

#include <cstdint>
#include <glm/mat4x4.hpp>
#include <memory>
#include <optional>

#include "engine/render/draw_list.h"
#include "engine/render/lighting.h"

namespace engine {

/// What a camera sees and where it draws it.
struct CameraView {
  glm::mat4 view{1};                // from the world to the camera, which looks along its negative z axis
  glm::mat4 projection{1};          // to clip space, as OpenGL has it
  uint32_t layers = ~0u;            // one bit for each layer that is drawn
  Rect viewport{0, 0, 1, 1};        // the part of the target, in fractions of its size
  std::optional<Color> clearColor;  // none: what is there already stays
  TargetTexture* target = nullptr;  // none: the window
  const Stage* stage = nullptr;     // only what stands on it is drawn
  Lighting lighting = {};
};

class Renderer {
 public:
  /// The running renderer, or null without a window.
  static Renderer* Current();

  /// Takes over the OpenGL context that is current on this thread.
  Renderer();
  ~Renderer();
  Renderer(const Renderer&) = delete;
  Renderer& operator=(const Renderer&) = delete;

  /// Size of the window in pixels; to be set before each frame.
  void SetWindowSize(int width, int height);
  /// Clears the window.
  void BeginFrame(Color background);
  void Draw(const CameraView& camera, const DrawList& list);
  /// Draws one texture over all of another one, through a material if there is one.
  void Copy(const Texture& from, TargetTexture& to, const Material* material = nullptr);
  /// Draws a texture over all of the window.
  void CopyToWindow(const Texture& from);
  /// Compiles a shader program ahead of its first use.
  void Prepare(Shader shader, bool hasAlphaTexture, bool dissolves);
  void PrepareSolid(bool isSkinned, bool hasTexture, bool dissolves);

  /// False when a picture was still on its way to the device, and nothing was drawn in its place.
  bool IsFrameWhole() const;
  /// Of the frame that was drawn last.
  int64_t FrameNumber() const;
  /// The next frame may take longer, to have all pictures that have been read: nobody sees it.
  void HurryPictures();
  /// The window's picture as it is now.
  std::shared_ptr<Texture> Screenshot();
  void ReadBack(TargetTexture& texture);

  /// Calls to the graphics device in the last frame, and triangles sent with them.
  struct Statistics {
    int drawCalls = 0;
    int triangles = 0;
  };
  Statistics LastFrame() const;

 private:
  struct Device;

  void Cover(const CameraView& camera, const Texture& texture, const Material* material);

  std::unique_ptr<Device> _device;
};

}  // namespace engine
