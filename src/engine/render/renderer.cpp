// From a camera's view of a draw list to the graphics device.
#include "engine/render/renderer.h"

#include <GLES2/gl2.h>

#include "engine/render/device_textures.h"
#include "engine/render/draw_look.h"
#include "engine/render/draw_order.h"
#include "engine/render/flat_painter.h"
#include "engine/render/shader.h"
#include "engine/render/solid_painter.h"

namespace engine {

namespace {

// Turns a camera's view of a draw list into OpenGL ES calls, and reads finished pictures back into
// memory. Draw sorts the items and walks through them: flat ones gather in the flat painter, while
// a solid one first flushes these and is then drawn together with its copies. Depth testing is on
// only from a sorting layer's first solid to the end of that layer. Device holds what the calls
// share, and BeginFrame belongs before a frame's draws, as it clears the window and starts new
// statistics. Colours are premultiplied by alpha throughout.
Renderer* current = nullptr;

/// The pixels that a clipping rectangle covers at that depth.
Scissor ScissorOf(const Rect& clip, float z, const glm::mat4& viewProjection, const Scissor& whole) {
  // Turned inside out, so the first corner sets both.
  glm::vec2 low(1e9f);
  glm::vec2 high(-1e9f);
  // All four corners, since a turned camera may make any of them the lowest or highest.
  for (const glm::vec2 corner :
       {clip.Min(), clip.Max(), {clip.XMin(), clip.YMax()}, {clip.XMax(), clip.YMin()}}) {
    const glm::vec4 projected = viewProjection * glm::vec4(corner, z, 1);
    // The lower limit for w keeps a corner at or behind the camera from dividing by zero or
    // changing sign. From -1..1 the result goes to 0..1, so 0 is pixel 400 of 800.
    const glm::vec2 fraction = glm::vec2(projected) / std::max(projected.w, 1e-6f) * 0.5f + 0.5f;
    const glm::vec2 pixel = glm::vec2(whole.x, whole.y) + fraction * glm::vec2(whole.width, whole.height);
    low = glm::min(low, pixel);
    high = glm::max(high, pixel);
  }
  // Edges are rounded rather than the size, so rectangles that touch neither overlap nor leave a
  // gap. `high` can't fall below `low`: a rectangle outside the camera's part gets width or height
  // 0, and Draw skips its item.
  low = glm::clamp(glm::round(low), glm::vec2(whole.x, whole.y),
                   glm::vec2(whole.x + whole.width, whole.y + whole.height));
  high = glm::clamp(glm::round(high), low, glm::vec2(whole.x + whole.width, whole.y + whole.height));
  return {static_cast<int>(low.x), static_cast<int>(low.y), static_cast<int>(high.x - low.x),
          static_cast<int>(high.y - low.y)};
}

}  // namespace

struct Renderer::Device {
  Statistics running;
  Statistics last;
  int windowWidth = 1;
  int windowHeight = 1;
  KnownLooks looks;
  DeviceTextures textures;
  // The painters and the order keep references to the members above them, so these have to be
  // declared first.
  FlatPainter flats{textures, running};
  SolidPainter solids{running};
  DrawOrder order{looks, solids};
  std::vector<const MeshRenderer*> copies;  // while they are drawn

  Scissor BeginCamera(const CameraView& camera);
  void BeginDepth(TargetTexture* target, const Scissor& whole);
  void DrawSolids(std::span<const DrawOrder::Entry> entries, const Look& look);
};

/// Turns to the camera's part of its target, which it clears if the camera asks for that.
Scissor Renderer::Device::BeginCamera(const CameraView& camera) {
  // The viewport is in fractions of the target: x 0.5 and width 0.5 of an 800 pixel window are
  // pixels 400 to 800.
  const auto width = static_cast<float>(camera.target ? camera.target->Width() : windowWidth);
  const auto height = static_cast<float>(camera.target ? camera.target->Height() : windowHeight);
  const Scissor whole{static_cast<int>(std::lround(camera.viewport.x * width)),
                      static_cast<int>(std::lround(camera.viewport.y * height)),
                      static_cast<int>(std::lround(camera.viewport.width * width)),
                      static_cast<int>(std::lround(camera.viewport.height * height))};
  textures.SetTarget(camera.target);
  glViewport(whole.x, whole.y, whole.width, whole.height);
  if (camera.clearColor) {
    const Color clear = *camera.clearColor;
    // glClear heeds the scissor and not the viewport; without this it would wipe other cameras'
    // parts of the same target.
    glScissor(whole.x, whole.y, whole.width, whole.height);
    // Multiplied by alpha to match the blending that Draw sets.
    glClearColor(clear.r * clear.a, clear.g * clear.a, clear.b * clear.a, clear.a);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  flats.SetCamera(camera.projection * camera.view);
  solids.SetCamera(camera.view, camera.projection, camera.lighting);
  return whole;
}

/// Depth is cleared and tested only from the first solid on, so a picture without any pays nothing for it.
void Renderer::Device::BeginDepth(TargetTexture* target, const Scissor& whole) {
  if (target != nullptr) {
    textures.NeedDepth(*target);
  }
  // The item before may have left a smaller clip, but the clear has to reach all of the camera's
  // part.
  glScissor(whole.x, whole.y, whole.width, whole.height);
  // Depth is only cleared while its mask is on. Afterwards nothing writes depth unless it turns
  // the mask on itself.
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT);
  glDepthMask(GL_FALSE);
  glEnable(GL_DEPTH_TEST);
}

void Renderer::Device::DrawSolids(std::span<const DrawOrder::Entry> entries, const Look& look) {
  // Wholly dissolved, so there is nothing left to draw.
  if (look.state.dissolve >= 1) {
    return;
  }
  const SolidLook solid{.tint = look.tint,
                        .uvScaleAndOffset = {look.uvScale, look.uvOffset},
                        .dissolve = look.state.dissolve,
                        .hasTexture = look.state.texture != Texture::White().get(),
                        .isGray = look.state.shader == Shader::Gray,
                        .isAdditive = look.isAdditive,
                        .isTwoSided = look.isTwoSided};
  if (solid.hasTexture) {
    textures.Bind(*look.state.texture, ShaderPrograms::MainTexture);
  }
  const Scissor& scissor = look.state.scissor;
  glScissor(scissor.x, scissor.y, scissor.width, scissor.height);
  // Keeps its memory from one call to the next. All entries are drawn with the one look that Draw
  // took from the first of them.
  copies.clear();
  for (const DrawOrder::Entry& entry : entries) {
    copies.push_back(entry.item->solid);
  }
  solids.Draw(copies, solid);
}

// Null before a renderer is made and after it is gone; PictureFile::Open then prepares no pixels
// for the device.
Renderer* Renderer::Current() {
  return current;
}

Renderer::Renderer() : _device(std::make_unique<Device>()) {
  current = this;
  glEnable(GL_BLEND);
  // Stays on, so each clear and each draw has to set its own rectangle first.
  glEnable(GL_SCISSOR_TEST);
  glDisable(GL_CULL_FACE);
  glDisable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);  // of two meshes in one place, as an old part and a new one, the later shows
}

Renderer::~Renderer() {
  _device.reset();
  current = nullptr;
}

void Renderer::SetWindowSize(int width, int height) {
  // At least 1, so that Screenshot has a pixel to read even for a window without size.
  _device->windowWidth = std::max(width, 1);
  _device->windowHeight = std::max(height, 1);
}

void Renderer::BeginFrame(Color background) {
  // Reset in place, because the painters hold references to `running`.
  _device->last = std::exchange(_device->running, {});
  _device->solids.Sweep();
  _device->textures.BeginFrame();
  _device->textures.SetTarget(nullptr);
  // The last draw of the frame before left its own scissor behind.
  glScissor(0, 0, _device->windowWidth, _device->windowHeight);
  glClearColor(background.r, background.g, background.b, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::Draw(const CameraView& camera, const DrawList& list) {
  Device& device = *_device;
  const Scissor whole = device.BeginCamera(camera);
  const glm::mat4 viewProjection = camera.projection * camera.view;
  device.looks.Forget();  // others may have changed since
  // The order takes looks from the same memory, so the old ones must be forgotten before this.
  device.order.Sort(camera, list);
  // For premultiplied colours: the source is added as it is, over what its alpha lets through.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  // The layer whose solids are in the depth buffer; none while the depth test is off.
  std::optional<int> layerWithDepth;
  const std::span<const DrawOrder::Entry> entries = device.order.Entries();
  for (size_t at = 0; at < entries.size(); ++at) {
    const DrawItem& item = *entries[at].item;
    Look look = device.looks.Of(item);
    look.state.scissor = item.clip ? ScissorOf(*item.clip, item.sortPoint.z, viewProjection, whole) : whole;
    // OpenGL leaves it undefined to read a texture while drawing into it.
    const bool showsTarget = look.state.texture == camera.target;  // as the plane below a shadow camera does
    if (look.state.scissor.width <= 0 || look.state.scissor.height <= 0 || showsTarget) {
      continue;
    }
    if (layerWithDepth && layerWithDepth != item.sortingLayer) {
      // The gathered flats belong to the layer before and still need its depth test, so they go
      // first.
      device.flats.Flush();
      glDisable(GL_DEPTH_TEST);
      layerWithDepth.reset();
    }
    if (item.solid == nullptr) {
      device.flats.Add(item, look);
      continue;
    }
    // Otherwise flats that come earlier in the order would be drawn over this solid.
    device.flats.Flush();
    // True only for the first solid of a layer; later ones keep its depth. Layer 0 counts as well,
    // since the optional is asked whether it holds anything.
    if (!std::exchange(layerWithDepth, item.sortingLayer)) {
      device.BeginDepth(camera.target, whole);
    }
    const std::span<const DrawOrder::Entry> copies = device.order.CopiesAt(at);
    device.DrawSolids(copies, look);
    // The loop adds the last one: at 5 with 3 copies this gives 7, and 8 comes next.
    at += copies.size() - 1;
  }
  // While the depth test is still on, as the last flats may share a layer with solids. Then it
  // goes off, as the constructor left it.
  device.flats.Flush();
  glDisable(GL_DEPTH_TEST);
}

void Renderer::Prepare(Shader shader, bool hasAlphaTexture, bool dissolves) {
  _device->flats.Prepare(shader, hasAlphaTexture, dissolves);
}

void Renderer::PrepareSolid(bool isSkinned, bool hasTexture, bool dissolves) {
  _device->solids.Prepare(isSkinned, {.dissolve = dissolves ? 1.f : 0.f, .hasTexture = hasTexture});
}

void Renderer::Copy(const Texture& from, TargetTexture& to, const Material* material) {
  // Over a clear target, blending leaves the source's colour and alpha as they were.
  Cover({.clearColor = Color::Clear(), .target = &to}, from, material);
}

void Renderer::CopyToWindow(const Texture& from) {
  Cover({.clearColor = Color::Black()}, from, nullptr);
}

void Renderer::Cover(const CameraView& camera, const Texture& texture, const Material* material) {
  MeshBuilder quad;
  quad.AddQuad({-1, -1}, {1, 1}, {}, {0, 0}, {1, 1});
  DrawList list;
  DrawItem item;
  item.vertices = quad.Vertices();
  item.indices = quad.Indices();
  item.texture = &texture;
  item.material = material;
  // The quad and the list are local, which is enough because Draw flushes everything before it
  // returns.
  list.Add(item);
  Draw(camera, list);
}

std::shared_ptr<Texture> Renderer::Screenshot() {
  auto picture = std::make_shared<Texture>(_device->windowWidth, _device->windowHeight);
  picture->SetName("screenshot");
  _device->textures.SetTarget(nullptr);
  // Some drivers read a single sample of each pixel from the window itself; a copy has their mean.
  uint32_t copy = 0;
  uint32_t framebuffer = 0;
  glGenTextures(1, &copy);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, copy);
  // Copies from whatever framebuffer is bound, hence the turn to the window above.
  glCopyTexImage2D(GL_TEXTURE_2D, 0, GL_RGB, 0, 0, picture->Width(), picture->Height(), 0);
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy, 0);
  // If the copy can't be attached, the window itself is read after all.
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
    _device->textures.SetTarget(nullptr);
  }
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, picture->Width(), picture->Height(), GL_RGBA, GL_UNSIGNED_BYTE,
               picture->Pixels().data());
  _device->textures.SetTarget(nullptr);
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteTextures(1, &copy);
  for (size_t i = 3; i < picture->Pixels().size(); i += 4) {
    // The window's own alpha means nothing in a picture, and could make it partly clear.
    picture->Pixels()[i] = 255;
  }
  return picture;
}

void Renderer::ReadBack(TargetTexture& texture) {
  _device->textures.SetTarget(&texture);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  const std::span<uint8_t> pixels = texture.Pixels();
  glReadPixels(0, 0, texture.Width(), texture.Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  for (size_t i = 0; i < pixels.size(); i += 4) {
    // Undoes the premultiplying. Alpha 0 has no colour to get back and would divide by zero, and
    // 255 changes nothing.
    if (const int alpha = pixels[i + 3]; alpha != 0 && alpha != 255) {
      for (size_t channel = 0; channel < 3; ++channel) {
        pixels[i + channel] =
            static_cast<uint8_t>(std::min(255, (pixels[i + channel] * 255 + alpha / 2) / alpha));
      }
    }
  }
  _device->textures.SetTarget(nullptr);
}

bool Renderer::IsFrameWhole() const {
  return _device->textures.IsFrameWhole();
}

int64_t Renderer::FrameNumber() const {
  return _device->textures.FrameNumber();
}

void Renderer::HurryPictures() {
  _device->textures.SendAll();
}

Renderer::Statistics Renderer::LastFrame() const {
  // Of the last finished frame; the present one is still being counted.
  return _device->last;
}

}  // namespace engine
