// Draws the pictures and the flip-book sheet that build.py has ordered.
//
//   figure_painter ORDERS.json
// A shot is {"models": [file, part, ...], "clip", "share", "yaw", "pitch"}. A picture adds "file" and "size",
// and shows the whole figure or, with "focus" and "span", so many units around a node. The sheet has
// "picture", "atlas", "pixelsPerUnit" and "frames": shots by their sprites' names.
#include <png.h>

#include <algorithm>
#include <boost/json.hpp>
#include <filesystem>
#include <fstream>
#include <glm/gtc/matrix_transform.hpp>
#include <iostream>

#include "studio.h"

namespace json = boost::json;
using glm::ivec2;
using glm::vec2;

namespace {

constexpr int SheetSide = 2048;
constexpr int SheetGap = 3;  // small figures are drawn from smaller copies, which blend neighbours

std::string Text(const json::value& value) {
  return value.as_string().c_str();
}

float Number(const json::value& value) {
  return value.to_number<float>();
}

const ModelFile& Model(const json::value& path) {
  static std::map<std::string, ModelFile> files;
  return files.try_emplace(Text(path), Text(path)).first->second;
}

struct Shot {
  Pose pose;
  PosedMesh mesh;
  glm::mat3 turn;
  vec2 low{1e6f};  // of the figure and its shadow as the camera sees them, in units
  vec2 high{-1e6f};

  explicit Shot(const json::value& order)
      : pose(Model(order.at("models").at(0)).PoseAt(Text(order.at("clip")), Number(order.at("share")))),
        turn(glm::rotate(glm::rotate(glm::mat4(1), glm::radians(Number(order.at("pitch"))), {1, 0, 0}),
                         glm::radians(Number(order.at("yaw"))), {0, 1, 0})) {
    for (const json::value& path : order.at("models").as_array()) {
      Model(path).AddTo(mesh, pose);
    }
    for (const Corner& corner : mesh.corners) {
      for (const glm::vec3 point : {corner.position, corner.position * glm::vec3(1, 0, 1)}) {
        low = glm::min(low, vec2(turn * point));
        high = glm::max(high, vec2(turn * point));
      }
    }
  }

  View Around(vec2 middle, float pixelsPerUnit, ivec2 size) const {
    return {turn, vec2(size) / 2.f - vec2(middle.x, -middle.y) * pixelsPerUnit, pixelsPerUnit, size};
  }
};

void WritePng(const std::string& path, const Picture& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = picture.Size().x;
  image.height = picture.Size().y;
  image.format = PNG_FORMAT_RGBA;
  if (png_image_write_to_file(&image, path.c_str(), 0, picture.Data(), 0, nullptr) == 0) {
    throw std::runtime_error(path + ": " + image.message);
  }
}

void DrawPicture(const json::value& order) {
  const Shot shot(order);
  const ivec2 size(Number(order.at("size").at(0)), Number(order.at("size").at(1)));
  const json::value* focus = order.as_object().if_contains("focus");
  const vec2 room = vec2(size) * 0.94f / (shot.high - shot.low);
  const View view = focus ? shot.Around(shot.turn * glm::vec3(shot.pose.at(Text(*focus))[3]),
                                        size.x / Number(order.at("span")), size)
                          : shot.Around((shot.low + shot.high) / 2.f, std::min(room.x, room.y), size);
  WritePng(Text(order.at("file")), Draw(shot.mesh, view, {.hasGroundShadow = focus == nullptr}));
}

struct Frame {
  std::string name;
  Picture picture;
  vec2 pivot;  // a share of the size, from the bottom left corner
};

/// The figure stands on a pixel's corner in every frame, so that it doesn't tremble.
Frame DrawFrame(std::string name, const json::value& order, float pixelsPerUnit) {
  const Shot shot(order);
  const vec2 low = glm::floor(shot.low * pixelsPerUnit) - 1.f;
  const vec2 high = glm::ceil(shot.high * pixelsPerUnit) + 1.f;
  const View view{shot.turn, {-low.x, high.y}, pixelsPerUnit, high - low};
  const Look look{.hasGroundShadow = true, .isClothKeyed = true, .outline = 0.5f};
  return {std::move(name), Draw(shot.mesh, view, look), -low / (high - low)};
}

void DrawSheet(const json::value& order) {
  const float pixelsPerUnit = Number(order.at("pixelsPerUnit"));
  std::vector<Frame> frames;
  for (const auto& [name, shot] : order.at("frames").as_object()) {
    frames.push_back(DrawFrame(name, shot, pixelsPerUnit));
  }
  std::ranges::stable_sort(frames, std::greater(), [](const Frame& frame) { return frame.picture.Size().y; });

  Picture sheet{ivec2(SheetSide)};
  json::object sprites;
  ivec2 place(SheetSide, 0);
  int nextRow = 0;
  for (const Frame& frame : frames) {
    const ivec2 size = frame.picture.Size();
    if (place.x + size.x > SheetSide) {
      place = {0, nextRow};
      nextRow += size.y + SheetGap;
    }
    if (nextRow > SheetSide) {
      throw std::runtime_error("the flip-books have too many frames for one sheet");
    }
    ForEachPixel(size, [&](ivec2 at) { sheet[place + at] = frame.picture.At(at); });
    sprites[frame.name] = {{"rect", {place.x, SheetSide - place.y - size.y, size.x, size.y}},
                           {"pivot", {frame.pivot.x, frame.pivot.y}},
                           {"pixelsPerUnit", pixelsPerUnit}};
    place.x += size.x + SheetGap;
  }
  const std::filesystem::path picture = Text(order.at("picture"));
  WritePng(picture, sheet);
  std::ofstream atlas(Text(order.at("atlas")));
  atlas.exceptions(std::ios::failbit | std::ios::badbit);
  atlas << json::object{{"texture", picture.stem().string()}, {"sprites", std::move(sprites)}} << std::flush;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "usage: figure_painter ORDERS.json\n";
    return 2;
  }
  try {
    std::ifstream file(arguments[1]);
    const json::value orders = json::parse(file);
    for (const json::value& picture : orders.at("pictures").as_array()) {
      DrawPicture(picture);
    }
    DrawSheet(orders.at("sheet"));
    return 0;
  } catch (const std::exception& problem) {
    std::cerr << "figure_painter: " << problem.what() << '\n';
    return 1;
  }
}
