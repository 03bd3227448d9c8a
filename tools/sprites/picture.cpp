// Picture files, whose first row is the highest one.
#include "picture.h"

#include <SDL_image.h>

#include <cstring>
#include <memory>
#include <stdexcept>

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Reads image files into pixels and writes pixels as PNG, through SDL surfaces that free
// themselves. Both ways copy row by row, because the rows change their order, and a surface that
// can't be made becomes an exception with the path and SDL's message.
[[noreturn]] void Fail(const std::filesystem::path& path) {
  throw std::runtime_error(path.string() + ": " + SDL_GetError());
}

Surface Own(SDL_Surface* surface, const std::filesystem::path& path) {
  if (surface == nullptr) {
    Fail(path);
  }
  return {surface, &SDL_FreeSurface};
}

// Row 0 is the last one in memory: with h = 4 it begins after three pitches. A pitch can be longer
// than the row's pixels, so the width can't replace it.
void* RowFromBelow(const SDL_Surface& surface, int y) {
  return static_cast<uint8_t*>(surface.pixels) + (surface.h - 1 - y) * surface.pitch;
}

}  // namespace

Picture Picture::Read(const std::filesystem::path& path) {
  const Surface file = Own(IMG_Load(path.c_str()), path);
  const Surface surface = Own(SDL_ConvertSurfaceFormat(file.get(), SDL_PIXELFORMAT_RGBA32, 0), path);
  Picture picture(surface->w, surface->h);
  for (int y = 0; y < surface->h; ++y) {
    std::memcpy(&picture._pixels[y * surface->w], RowFromBelow(*surface, y),
                surface->w * sizeof(engine::Color32));
  }
  return picture;
}

void Picture::WritePng(const std::filesystem::path& path) const {
  const Surface surface =
      Own(SDL_CreateRGBSurfaceWithFormat(0, _width, _height, 32, SDL_PIXELFORMAT_RGBA32), path);
  for (int y = 0; y < _height; ++y) {
    std::memcpy(RowFromBelow(*surface, y), &_pixels[y * _width], _width * sizeof(engine::Color32));
  }
  if (IMG_SavePNG(surface.get(), path.c_str()) != 0) {
    Fail(path);
  }
}
