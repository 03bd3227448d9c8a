// Which class reads which kind of file. Each part of the engine registers the kinds that it owns:
//
//   const AssetKind picture({".png", ".jpg"}, [](const AssetFile& file) -> std::shared_ptr<Asset> { ... });
#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/asset.h"

namespace engine {

/// A file as its reader gets it.
struct AssetFile {
  std::string name;  // the file name without folder and extension: the asset's name
  std::string path;  // for messages, and for readers of several extensions
  std::string bytes;
};

using AssetReader = std::shared_ptr<Asset> (*)(const AssetFile& file);

struct AssetKind {
  /// Extensions are lower-case and begin with the dot.
  AssetKind(std::initializer_list<std::string_view> extensions, AssetReader reader);
};

/// Makes the asset of a file. None, with one log line, when the file is broken or nobody reads its kind.
std::shared_ptr<Asset> ReadAsset(const AssetFile& file);

}  // namespace engine
