// Reading atlases, and finding sprites by name.
#include "engine/render/sprite_atlas.h"

#include "engine/assets/asset_kind.h"
#include "engine/assets/resources.h"

namespace engine {

namespace {

/// The sprites of the atlases that are loaded now.
std::unordered_map<std::string, std::weak_ptr<Sprite>>& LoadedSprites() {
  // The references are weak, so the table keeps no sprite alive. An expired entry stays until its
  // name is written again, and readers must check what lock() returns.
  static std::unordered_map<std::string, std::weak_ptr<Sprite>> sprites;
  return sprites;
}

float NumberAt(const Json& list, size_t index, float otherwise = 0) {
  return static_cast<float>(list[index].AsDouble(otherwise));
}

const AssetKind atlasKind({".atlas"}, [](const AssetFile& file) -> std::shared_ptr<Asset> {
  const Json description = ReadJson(file);
  std::shared_ptr<Texture> texture = FindAsset<Texture>(description["texture"].Text());
  return std::make_shared<SpriteAtlas>(description, texture ? texture : Texture::Missing());
});

/// One sprite over the whole picture, the same for all who show it.
std::shared_ptr<Sprite> WholePicture(const std::shared_ptr<Texture>& texture) {
  std::weak_ptr<Sprite>& known = LoadedSprites()["picture/" + texture->Name()];
  std::shared_ptr<Sprite> sprite = known.lock();
  // A texture that was loaded again has the same name but is another object; without this
  // comparison the old picture would go on being shown.
  if (!sprite || sprite->GetTexture() != texture) {
    sprite = std::make_shared<Sprite>(texture);
    known = sprite;
  }
  return sprite;
}

}  // namespace

SpriteAtlas::SpriteAtlas(const Json& description, std::shared_ptr<Texture> texture) {
  for (const Json::Member& member : description["sprites"].Members()) {
    const Json& entry = member.value;
    const Json& rect = entry["rect"];
    const Json& border = entry["border"];
    const Json& pivot = entry["pivot"];
    auto sprite = std::make_shared<Sprite>(
        texture, Rect{NumberAt(rect, 0), NumberAt(rect, 1), NumberAt(rect, 2), NumberAt(rect, 3)},
        glm::vec2(NumberAt(pivot, 0, 0.5f), NumberAt(pivot, 1, 0.5f)),
        static_cast<float>(entry["pixelsPerUnit"].AsDouble(100)),
        Border{NumberAt(border, 0), NumberAt(border, 1), NumberAt(border, 2), NumberAt(border, 3)});
    // The constructor named the sprite after its texture, so its own name must be set before it
    // serves as the key below.
    sprite->SetName(std::string(member.Key()));
    sprite->isPacked = true;
    // When two atlases use one name, the later one wins here, while Find on the earlier atlas
    // still gives its own sprite.
    LoadedSprites()[sprite->Name()] = sprite;
    _sprites.push_back(std::move(sprite));
  }
}

std::shared_ptr<Sprite> SpriteAtlas::Find(std::string_view name) const {
  const auto found =
      std::ranges::find_if(_sprites, [&](const auto& sprite) { return sprite->Name() == name; });
  return found != _sprites.end() ? *found : nullptr;
}

std::shared_ptr<Sprite> SpriteAtlas::FindLoaded(std::string_view name) {
  // Loaded at the first call, before the table is searched, and held from then on. Loading them
  // must not lead back into this method, since entering a static's initialisation again is
  // undefined.
  static const std::array builtIn{Resources::Load("skin"), Resources::Load("icons")};
  const auto known = LoadedSprites().find(std::string(name));
  return known == LoadedSprites().end() ? nullptr : known->second.lock();
}

// Splits at the last slash: "skin/sp_panel" asks the atlas "skin" for "sp_panel". If that atlas
// exists but lacks the sprite, the answer is null and nothing else is tried. Without such an atlas
// the full name is looked up among the loaded sprites and then as a texture.
template <>
std::shared_ptr<Sprite> FindAsset<Sprite>(std::string_view name) {
  if (const size_t slash = name.rfind('/'); slash != std::string_view::npos) {
    if (const auto atlas = FindAsset<SpriteAtlas>(name.substr(0, slash))) {
      // The sprite keeps its atlas: a flip-book names hundreds, and each would have the file read again.
      const std::shared_ptr<Sprite> sprite = atlas->Find(name.substr(slash + 1));
      // This pointer leads to the sprite but shares ownership of the atlas, which in turn owns the
      // sprite.
      return sprite ? std::shared_ptr<Sprite>(atlas, sprite.get()) : nullptr;
    }
  }
  if (std::shared_ptr<Sprite> sprite = SpriteAtlas::FindLoaded(name)) {
    return sprite;
  }
  const auto texture = FindAsset<Texture>(name);
  return texture ? WholePicture(texture) : nullptr;
}

}  // namespace engine
