// Copying pixels to the graphics device.
#include "engine/render/device_textures.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <limits>

#include "engine/assets/background_work.h"
#include "engine/platform/app_events.h"
#include "engine/render/glyph_texture.h"
#include "engine/render/picture_file.h"
#include "engine/render/shader.h"
#include "engine/time.h"

namespace engine {

namespace {

// Gives textures a copy on the device and keeps its pixels up to date. Bind is the centre: CopyOf
// finds or makes the copy, and comparing versions tells what has to be sent. Pictures from files
// go row by row within a budget that BeginFrame sets anew, other pixels go at once, and targets
// get a framebuffer instead. Copies carry the number of the DeviceTextures that made them, so
// those of an earlier one are replaced and never deleted on the device. Framebuffers of ended
// targets wait a while for a new target of the same size.
constexpr size_t BytesInAFrame = 8 << 20;

int owners = 0;        // that there have been
int currentOwner = 0;  // 0: none
// Lets the static KeepTarget reach the spares. It isn't reset at the end, but KeepTarget returns
// before using it then, because no copy has owner 0.
DeviceTextures* targetKeeper = nullptr;

/// The pixels of a part as the device takes them.
void ReadDevicePixels(const Texture& texture, const GlyphTexture::Area& part, std::vector<uint8_t>& result) {
  const bool isAlpha = texture.Format() == TextureFormat::Alpha8;
  const auto width = static_cast<size_t>(part.right - part.left);
  // Alpha8 takes two bytes a pixel, luminance and alpha, both set to the alpha: 128 becomes 128,
  // 128. That is white already multiplied by its alpha, so only RGBA needs Premultiply below.
  result.resize(static_cast<size_t>(part.high - part.low) * width * (isAlpha ? 2 : 4));
  auto to = result.begin();
  for (int y = part.low; y < part.high; ++y) {
    // Counted in pixels of the whole texture: with a width of 100, row 2 and left 10 start at 210,
    // which is byte 840 in RGBA.
    const size_t start =
        static_cast<size_t>(y) * static_cast<size_t>(texture.Width()) + static_cast<size_t>(part.left);
    if (isAlpha) {
      for (const uint8_t alpha : texture.Pixels().subspan(start, width)) to = std::fill_n(to, 2, alpha);
    } else {
      to = std::ranges::copy(texture.Pixels().subspan(start * 4, width * 4), to).out;
    }
  }
  if (!isAlpha) {
    Premultiply(result);
  }
}

// Both the filter in Bind and the mipmaps in CopyPixels depend on this. They must agree: with a
// mipmap filter but no mipmaps the texture is incomplete and GL samples it as black.
bool IsSmoothWhenSmall(const Texture& texture) {
  return texture.Format() == TextureFormat::Rgba32 && !texture.IsTarget() &&
         HasSmallCopies(texture.Width(), texture.Height());
}

}  // namespace

Texture::DeviceCopy::~DeviceCopy() {
  // GL names mean something only to the owner that made them; under a later one the same number
  // may be another texture.
  if (owner == currentOwner) {
    glDeleteTextures(1, &texture);
    if (framebuffer != 0) {
      glDeleteFramebuffers(1, &framebuffer);
      glDeleteRenderbuffers(1, &depthBuffer);
    }
  }
}

DeviceTextures::DeviceTextures() {
  currentOwner = ++owners;
  targetKeeper = this;
  AppEvents::LowMemory().Add(_dropTargets);
}

DeviceTextures::~DeviceTextures() {
  AppEvents::LowMemory().Remove(_dropTargets);
  // The spare targets are destroyed after this body, so they find no matching owner and make no GL
  // calls.
  currentOwner = 0;
}

void DeviceTextures::KeepTarget(Texture& texture) {
  constexpr size_t Most = 4;  // each may have 20 MB
  // What isn't a target's copy of the current owner stays with its texture.
  if (!texture._copy || texture._copy->framebuffer == 0 || texture._copy->owner != currentOwner) {
    return;
  }
  std::vector<SpareTarget>& spares = targetKeeper->_spareTargets;
  // New spares go to the back, so the front one is the oldest. A fifth pushes it out.
  if (spares.size() == Most) {
    spares.erase(spares.begin());
  }
  spares.push_back({std::move(texture._copy), texture._width, texture._height, Time::RealSinceStartup()});
}

void DeviceTextures::DropOldTargets() {
  constexpr double KeptSeconds = 10;
  const double oldest = Time::RealSinceStartup() - KeptSeconds;
  std::erase_if(_spareTargets, [oldest](const SpareTarget& spare) { return spare.since < oldest; });
}

std::unique_ptr<Texture::DeviceCopy> DeviceTextures::TakeTarget(const Texture& texture) {
  const auto spare = std::ranges::find_if(_spareTargets, [&texture](const SpareTarget& target) {
    return target.width == texture._width && target.height == texture._height;
  });
  // The size alone isn't enough: an ordinary texture of the same size must not take a framebuffer.
  if (!texture.IsTarget() || spare == _spareTargets.end()) {
    return nullptr;
  }
  auto copy = std::move(spare->copy);
  _spareTargets.erase(spare);
  // Makes Bind treat it as new, so that MakeFramebuffer clears what the former texture showed.
  // Framebuffer and depth buffer are kept.
  copy->version = 0;
  return copy;
}

Texture::DeviceCopy& DeviceTextures::CopyOf(const Texture& texture) {
  // A copy of an earlier owner is replaced like a missing one. What is made here has version 0,
  // which means that the device has no complete pixels yet.
  if (!texture._copy || texture._copy->owner != currentOwner) {
    texture._copy = TakeTarget(texture);
  }
  if (!texture._copy) {
    texture._copy = std::make_unique<Texture::DeviceCopy>();
    texture._copy->owner = currentOwner;
    glGenTextures(1, &texture._copy->texture);
  }
  return *texture._copy;
}

void DeviceTextures::BeginFrame() {
  ++_frame;
  // SendAll counts for one frame only, since the exchange resets it. Otherwise 8 MB may go, such
  // as two pictures of 1024 by 1024 without small copies.
  _bytesLeft = std::exchange(_sendsAll, false) ? std::numeric_limits<size_t>::max() : BytesInAFrame;
  _isFrameWhole = true;
  DropOldTargets();
  // Before anything is drawn: a driver would have to finish first what already uses the texture.
  for (const Ref<GlyphTexture>& glyphs : GlyphTexture::TakeChanged()) {
    if (glyphs) {
      Bind(*glyphs, ShaderPrograms::MainTexture);
    }
  }
}

void DeviceTextures::BindNothing(int unit) {
  static const Texture transparent(1, 1);
  _isFrameWhole = false;
  Bind(transparent, unit);
}

void DeviceTextures::Bind(const Texture& texture, int unit) {
  Texture::DeviceCopy& copy = CopyOf(texture);
  // Stays true over several frames while a file's picture is still being sent.
  const bool isNew = copy.version == 0;
  if (isNew && !PictureFile::IsThere(texture)) {
    return BindNothing(unit);
  }
  glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
  glBindTexture(GL_TEXTURE_2D, copy.texture);
  // First, or a driver may make room for the picture alone, and again once its small copies come.
  if (isNew || copy.wrap != texture.wrap || copy.filter != texture.filter) {
    const GLint wrap = texture.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    const bool isSharp = texture.filter == TextureFilter::Sharp;
    const GLint smoothWhenSmall = IsSmoothWhenSmall(texture) ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isSharp ? GL_NEAREST : smoothWhenSmall);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isSharp ? GL_NEAREST : GL_LINEAR);
    copy.wrap = texture.wrap;
    copy.filter = texture.filter;
  }
  if (isNew && texture.IsTarget()) {
    MakeFramebuffer(texture, copy);
    // Keeps later calls from clearing the target again. Its pixels are drawn on the device, so
    // none are ever copied.
    copy.version = texture._version;
  } else if (isNew && !SendFile(texture, copy)) {
    return BindNothing(unit);
  } else if (copy.version != texture._version && !texture.IsTarget()) {
    // SendFile leaves version 0 where there is no file's picture, so those pixels go here. A
    // picture just sent has version 1 and comes here only if its texture has another version.
    CopyPixels(texture, isNew);
    copy.version = texture._version;
  }
}

/// To the bound texture. False until the picture is there; true for what doesn't come from a file.
bool DeviceTextures::SendFile(const Texture& texture, Texture::DeviceCopy& copy) {
  constexpr size_t LargePicture = 1 << 20;
  if (!copy.onTheirWay) {
    std::vector<uint8_t> pixels = PictureFile::TakeDevicePixels(texture);
    if (pixels.empty()) {
      return true;
    }
    copy.onTheirWay = std::make_unique<PixelsOnTheirWay>(std::move(pixels));
  }
  PixelsOnTheirWay& picture = *copy.onTheirWay;
  // A gap starts a new run: last bound in frame 7 and again in 10, the picture gets firstFrame 10.
  // Bound in 11 as well, it keeps 10.
  if (std::exchange(picture.lastFrame, _frame) < _frame - 1) {
    picture.firstFrame = _frame;
  }
  // Large pictures wait out the first frame of a run. After SendAll the budget is far above
  // BytesInAFrame, so they go at once.
  if (picture.pixels.size() > LargePicture && picture.firstFrame == _frame && _bytesLeft <= BytesInAFrame) {
    return false;  // this frame probably opens a window, too
  }
  while (SendRows(texture, picture)) {
  }
  if (picture.sent < picture.pixels.size()) {
    return false;
  }
  // Giving memory back can take longer than copying what was in it.
  _clearance = BackgroundWork::Start([done = std::move(copy.onTheirWay)]() mutable { done.reset(); });
  // The picture is complete, and onTheirWay is null after the move. Later changes of the texture
  // go through CopyPixels.
  copy.version = 1;
  return true;
}

/// As many of one copy as this frame has room for. False when there is nothing left to do in it.
bool DeviceTextures::SendRows(const Texture& texture, PixelsOnTheirWay& picture) {
  // Each copy halves the sides, but none falls below 1: for 256 by 4, copy 3 is 32 by 1.
  const int width = std::max(texture.Width() >> picture.copy, 1);
  const int height = std::max(texture.Height() >> picture.copy, 1);
  const size_t rowSize = static_cast<size_t>(width) * 4;
  // Whole rows only: with 10000 bytes left and a width of 1024, a row has 4096 bytes and 2 rows
  // go.
  const int rows = static_cast<int>(std::min<size_t>(_bytesLeft / rowSize, height - picture.row));
  if (picture.sent == picture.pixels.size() || rows == 0) {
    return false;
  }
  // The first row of a copy makes room for all of it; later calls only fill in rows, even in later
  // frames.
  if (picture.row == 0) {
    glTexImage2D(GL_TEXTURE_2D, picture.copy, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  }
  glTexSubImage2D(GL_TEXTURE_2D, picture.copy, 0, picture.row, width, rows, GL_RGBA, GL_UNSIGNED_BYTE,
                  picture.pixels.data() + picture.sent);
  picture.sent += rows * rowSize;
  _bytesLeft -= rows * rowSize;
  picture.row += rows;
  // The copies lie one behind the other in pixels, so sent simply runs on while the row starts
  // again.
  if (picture.row == height) {
    picture.row = 0;
    ++picture.copy;
  }
  return true;
}

/// To the bound texture, some rows at a time: memory for all pixels can cost more than copying them.
void DeviceTextures::CopyPixels(const Texture& texture, bool isNew) {
  constexpr int PixelsAtOnce = 1 << 16;
  const GLenum format = texture.Format() == TextureFormat::Alpha8 ? GL_LUMINANCE_ALPHA : GL_RGBA;
  PictureFile::Complete(texture);
  GlyphTexture::Area part{0, 0, texture.Width(), texture.Height()};
  if (auto* glyphs = dynamic_cast<GlyphTexture*>(const_cast<Texture*>(&texture))) {
    const GlyphTexture::Area changes = glyphs->TakeChanges();
    // A new copy needs everything, whatever has changed, as the device has none of it yet.
    part = isNew ? part : changes;
  }
  // GL expects rows to start at multiples of 4 bytes by default, but an Alpha8 row 3 pixels wide
  // has only 6 bytes.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (isNew) {
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format), texture.Width(), texture.Height(), 0, format,
                 GL_UNSIGNED_BYTE, nullptr);
  }
  const int width = part.right - part.left;
  // A width of 1000 gives 65 rows at once. The inner max avoids dividing by zero for an empty
  // part, the outer one sends very wide rows singly.
  const int rowsAtOnce = std::max(1, PixelsAtOnce / std::max(width, 1));
  for (int low = part.low; low < part.high; low += rowsAtOnce) {
    const int high = std::min(low + rowsAtOnce, part.high);
    ReadDevicePixels(texture, {part.left, low, part.right, high}, _pixels);
    glTexSubImage2D(GL_TEXTURE_2D, 0, part.left, low, width, high - low, format, GL_UNSIGNED_BYTE,
                    _pixels.data());
  }
  // After each change, or the small copies would still show the old pixels.
  if (IsSmoothWhenSmall(texture)) {
    glGenerateMipmap(GL_TEXTURE_2D);
  }
}

/// Fully transparent at first.
void DeviceTextures::MakeFramebuffer(const Texture& texture, Texture::DeviceCopy& copy) {
  // Bind can come in the middle of drawing, so the framebuffer and the scissor test are put back
  // at the end.
  GLint before = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
  const bool hadScissor = glIsEnabled(GL_SCISSOR_TEST);
  // A spare from TakeTarget already has its memory and attachment, and only needs clearing.
  const bool isSpare = copy.framebuffer != 0;
  if (!isSpare) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 nullptr);
    glGenFramebuffers(1, &copy.framebuffer);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, copy.framebuffer);
  if (!isSpare) {
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy.texture, 0);
  }
  // glClear obeys the scissor, which would leave old pixels outside it.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  if (hadScissor) glEnable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
}

void DeviceTextures::SetTarget(TargetTexture* target) {
  if (target == nullptr) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return;
  }
  // Makes the framebuffer if the target is new, so it must come before the next line reads it.
  Bind(*target, ShaderPrograms::MainTexture);
  glBindFramebuffer(GL_FRAMEBUFFER, CopyOf(*target).framebuffer);
  // Drawing into a texture that is also bound for reading has undefined results in GL.
  glBindTexture(GL_TEXTURE_2D, 0);
}

// The target must be set already, because the buffer is attached to whatever framebuffer is bound.
// Later calls return at once, also for a spare that brought its depth buffer along.
void DeviceTextures::NeedDepth(const TargetTexture& target) {
  uint32_t& buffer = CopyOf(target).depthBuffer;
  if (buffer != 0) {
    return;
  }
  // OpenGL ES 2 promises only 16 bits of depth; 24 need the extension.
  const bool isFine =
      std::strstr(reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)), "GL_OES_depth24");
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorage(GL_RENDERBUFFER, isFine ? GL_DEPTH_COMPONENT24_OES : GL_DEPTH_COMPONENT16,
                        target.Width(), target.Height());
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, buffer);
}

}  // namespace engine
