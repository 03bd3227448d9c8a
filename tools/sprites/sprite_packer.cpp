// Draws all sprites and packs those of each description into one picture.
//
//   sprite_packer content/sprites build/content/sprites
// writes resources/<atlas>.atlas and <atlas>_picture.png for the engine, and assets/SpriteNameMap.prefab with an atlas
// template for each, through which the sprite manager finds sprites.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <stdexcept>

#include "sprite_description.h"

using engine::Texture;

namespace {

constexpr int kLargestSide = 2048;
constexpr int kGap = 2;

struct Place {
  int x = 0;
  int y = 0;
};

/// Places sprites row by row, the highest first. False when they don't fit into a sheet of this size.
bool PlaceAll(const std::vector<const Texture*>& pictures, int width, int height,
              std::vector<Place>& places) {
  std::vector<size_t> order(pictures.size());
  for (size_t i = 0; i < order.size(); ++i) {
    order[i] = i;
  }
  std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return pictures[i]->Height(); });
  places.assign(pictures.size(), {});
  int x = kGap;
  int y = kGap;
  int rowHeight = 0;
  for (const size_t i : order) {
    if (x + pictures[i]->Width() + kGap > width) {
      x = kGap;
      y += rowHeight + kGap;
      rowHeight = 0;
    }
    if (x + pictures[i]->Width() + kGap > width || y + pictures[i]->Height() + kGap > height) {
      return false;
    }
    places[i] = {x, y};
    x += pictures[i]->Width() + kGap;
    rowHeight = std::max(rowHeight, pictures[i]->Height());
  }
  return true;
}

/// Repeats the edge around the sprite, so that smoothing takes in nothing of its neighbours.
void CopyWithEdge(const Texture& from, Texture& to, Place place) {
  for (int y = -1; y <= from.Height(); ++y) {
    for (int x = -1; x <= from.Width(); ++x) {
      to.SetPixel(place.x + x, place.y + y, from.Pixel(x, y));
    }
  }
}

void Write(const std::filesystem::path& path, std::string_view bytes) {
  std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  file << bytes;
  if (!file) {
    throw std::runtime_error("cannot write " + path.string());
  }
}

Json Template(const std::string& name, const std::string& component, Json sprites) {
  Json entry =
      Json::Object({{"type", component}, {"fields", Json::Object({{"allSprites", std::move(sprites)}})}});
  return Json::Object({{"name", name}, {"components", Json::Array({std::move(entry)})}});
}

/// Writes one atlas and adds its sprites to the map of names.
void PackAtlas(const std::string& name, const std::vector<DrawnSprite>& sprites,
               const std::filesystem::path& folder, Json& nameMap) {
  // Sprites with the same picture share its place.
  std::vector<const Texture*> pictures;
  std::vector<size_t> pictureOf;
  std::map<std::string_view, size_t> known;
  for (const DrawnSprite& sprite : sprites) {
    const std::span<const uint8_t> pixels = sprite.picture->Pixels();
    const std::string_view key(reinterpret_cast<const char*>(pixels.data()), pixels.size());
    const auto [entry, isNew] = known.emplace(key, pictures.size());
    if (isNew) {
      pictures.push_back(sprite.picture.get());
    }
    pictureOf.push_back(entry->second);
  }
  std::vector<Place> places;
  int width = 64;
  int height = 64;
  while (!PlaceAll(pictures, width, height, places)) {
    (width > height ? height : width) *= 2;
    if (width > kLargestSide) {
      throw std::runtime_error(name + " has too many sprites for one picture");
    }
  }

  Texture sheet(width, height);
  for (size_t i = 0; i < pictures.size(); ++i) {
    CopyWithEdge(*pictures[i], sheet, places[i]);
  }
  Json entries = Json::Object();
  Json list = Json::Array();
  for (size_t i = 0; i < sprites.size(); ++i) {
    const Place place = places[pictureOf[i]];
    Json entry = sprites[i].details;
    entry.Set("rect",
              Json::Array({place.x, place.y, sprites[i].picture->Width(), sprites[i].picture->Height()}));
    entries.Set(sprites[i].name, std::move(entry));
    list.Add(Json::Object({{"spriteName", sprites[i].name}, {"sprite", name + "/" + sprites[i].name}}));
    nameMap.Add(Json::Object({{"spriteName", sprites[i].name}, {"prefabPath", "atlas_" + name}}));
  }
  const std::vector<uint8_t> png = sheet.EncodePng();
  const Json atlas = Json::Object({{"texture", name + "_picture"}, {"sprites", std::move(entries)}});
  Write(folder / "resources" / (name + "_picture.png"),
        {reinterpret_cast<const char*>(png.data()), png.size()});
  Write(folder / "resources" / (name + ".atlas"), atlas.Write());
  Write(folder / "assets" / ("atlas_" + name + ".prefab"),
        Template("atlas_" + name, "SpriteList", list).Write());
}

/// Pictures that repeat without a seam can't share one with others.
void WriteSingly(const std::vector<DrawnSprite>& sprites, const std::filesystem::path& folder) {
  for (const DrawnSprite& sprite : sprites) {
    const std::vector<uint8_t> png = sprite.picture->EncodePng();
    Write(folder / "resources" / (sprite.name + ".png"),
          {reinterpret_cast<const char*>(png.data()), png.size()});
  }
}

int Run(const std::filesystem::path& from, const std::filesystem::path& to) {
  Pictures pictures(from / "pictures");
  Json nameMap = Json::Array();
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(from)) {
    if (entry.path().extension() == ".json") {
      files.push_back(entry.path());
    }
  }
  std::ranges::sort(files);
  for (const std::filesystem::path& path : files) {
    std::ifstream file(path);
    std::string problem;
    const Json description = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}), &problem);
    if (!description.IsObject()) {
      throw std::runtime_error(path.string() + ": " + problem);
    }
    const std::vector<DrawnSprite> sprites = DrawSprites(description, pictures);
    if (description["single"].AsBool()) {
      WriteSingly(sprites, to);
    } else {
      PackAtlas(path.stem().string(), sprites, to, nameMap);
    }
  }
  Write(to / "assets" / "SpriteNameMap.prefab", Template("SpriteNameMap", "SpriteNameMap", nameMap).Write());
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "usage: sprite_packer DESCRIPTIONS OUTPUT\n";
    return 2;
  }
  try {
    return Run(arguments[1], arguments[2]);
  } catch (const std::exception& problem) {
    std::cerr << "sprite_packer: " << problem.what() << '\n';
    return 1;
  }
}
