// Draws the sprites of one atlas and packs them into one picture.
//
//   sprite_packer FOLDER <description.json
// writes <name>.atlas and <name>_picture.png for the engine.
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <iterator>
#include <map>
#include <optional>
#include <stdexcept>

#include "sprite_description.h"

namespace {

constexpr int LargestSide = 4096;
constexpr int Edge = 2;  // enough for the device's copy of half the size, too
constexpr int Gap = 2 * Edge;

struct Place {
  int x = 0;
  int y = 0;
};

struct Layout {
  int width = 0;
  int height = 0;
  std::map<const Picture*, Place> places;
};

/// Places the pictures row by row. None when they don't fit into a sheet of this size.
std::optional<Layout> PlaceInRows(const std::vector<const Picture*>& pictures, int width, int height) {
  Layout layout{width, height, {}};
  const bool isAlone = std::ranges::adjacent_find(pictures, std::not_equal_to()) == pictures.end();
  const int gap = isAlone ? 0 : Gap;  // it may fill its sheet: the device repeats the edge by itself
  Place next{gap, gap};
  int rowHeight = 0;
  for (const Picture* picture : pictures) {
    if (layout.places.contains(picture)) {
      continue;
    }
    if (next.x + picture->Width() + gap > width) {
      next = {gap, next.y + rowHeight + gap};
      rowHeight = 0;
    }
    if (next.x + picture->Width() + gap > width || next.y + picture->Height() + gap > height) {
      return std::nullopt;
    }
    layout.places[picture] = next;
    next.x += picture->Width() + gap;
    rowHeight = std::max(rowHeight, picture->Height());
  }
  return layout;
}

/// The smallest sheet that holds all sprites, the highest first.
Layout LayOut(const std::vector<DrawnSprite>& sprites) {
  std::vector<const Picture*> pictures;
  for (const DrawnSprite& sprite : sprites) {
    pictures.push_back(sprite.picture.get());
  }
  std::ranges::stable_sort(pictures, std::greater(), &Picture::Height);
  for (int width = 64, height = 64; width <= LargestSide; (width > height ? height : width) *= 2) {
    if (std::optional<Layout> layout = PlaceInRows(pictures, width, height)) {
      return *layout;
    }
  }
  throw std::runtime_error("too many sprites for one picture");
}

/// Repeats the edge around the sprite, so that smoothing takes in nothing of its neighbours.
void CopyWithEdge(const Picture& from, Picture& to, Place place) {
  const int right = std::min(from.Width() + Edge, to.Width() - place.x);
  const int top = std::min(from.Height() + Edge, to.Height() - place.y);
  for (int y = std::max(-Edge, -place.y); y < top; ++y) {
    for (int x = std::max(-Edge, -place.x); x < right; ++x) {
      to.SetPixel(place.x + x, place.y + y, from.Pixel(x, y));
    }
  }
}

void WriteAtlas(const std::string& name, const std::vector<DrawnSprite>& sprites,
                const std::filesystem::path& folder) {
  const Layout layout = LayOut(sprites);
  Picture sheet(layout.width, layout.height);
  for (const auto& [picture, place] : layout.places) {
    CopyWithEdge(*picture, sheet, place);
  }
  sheet.WritePng(folder / (name + "_picture.png"));

  Json entries = Json::Object();
  for (const DrawnSprite& sprite : sprites) {
    const Place place = layout.places.at(sprite.picture.get());
    Json entry = sprite.details;
    entry.Set("rect", Json::Array({place.x, place.y, sprite.picture->Width(), sprite.picture->Height()}));
    entries.Set(sprite.name, std::move(entry));
  }
  std::ofstream file(folder / (name + ".atlas"));
  file << Json::Object({{"texture", name + "_picture"}, {"sprites", std::move(entries)}}).Write();
  if (!file.flush()) {
    throw std::runtime_error("cannot write into " + folder.string());
  }
}

void Pack(const std::string& text, const std::filesystem::path& folder) {
  std::string problem;
  const Json description = Json::Parse(text, &problem);
  if (!description.IsObject()) {
    throw std::runtime_error("no description: " + problem);
  }
  const std::vector<DrawnSprite> sprites = DrawSprites(description);
  if (!description["single"].AsBool()) {
    WriteAtlas(description["name"].AsText(), sprites, folder);
    return;
  }
  for (const DrawnSprite& sprite : sprites) {
    sprite.picture->WritePng(folder / (sprite.name + ".png"));
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "usage: sprite_packer FOLDER <DESCRIPTION\n";
    return 2;
  }
  try {
    Pack(std::string(std::istreambuf_iterator<char>(std::cin), {}), arguments[1]);
    return 0;
  } catch (const std::exception& problem) {
    std::cerr << "sprite_packer: " << problem.what() << '\n';
    return 1;
  }
}
