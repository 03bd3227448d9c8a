// Finding an asset that another asset, or code, names.
#pragma once

#include <memory>
#include <string_view>

#include "engine/assets/asset.h"

namespace engine {

class Font;
class Sprite;

/// Searched in the loaded bundles, then among the built-in resources.
std::shared_ptr<Asset> FindAsset(std::string_view name);

/// The same for one kind. None when the asset is of another kind.
template <class T>
std::shared_ptr<T> FindAsset(std::string_view name) {
  return std::dynamic_pointer_cast<T>(FindAsset(name));
}

/// A sprite of an atlas, as "atlas/sprite" or by its own name once its atlas is loaded (the built-in "skin"
/// and "icons" always are), or a whole picture.
template <>
std::shared_ptr<Sprite> FindAsset<Sprite>(std::string_view name);

/// A font file, or "default" for the system's face.
template <>
std::shared_ptr<Font> FindAsset<Font>(std::string_view name);

}  // namespace engine
