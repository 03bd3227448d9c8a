// Which class reads which kind of file. Each part of the engine registers the kinds that it owns:
//
//   const AssetKind picture({".png", ".jpg"}, [](const AssetFile& file) -> std::shared_ptr<Asset> { ... });
//
// A kind that takes long to decode is registered with a decoder. It gives the last step, in which the main
// thread makes the asset:
//
//   const AssetKind sound({".ogg"}, [](const AssetFile& file) -> AssetMaker {
//     return [samples = Decode(file.bytes)] { return std::make_shared<AudioClip>(samples); };
//   });
//
// A kind that can do without most of its file at first has an opener, which reads what it needs.
#pragma once

#include <functional>
#include <future>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/json.h"
#include "engine/assets/asset.h"

namespace engine {

/// A file as its reader gets it.
struct AssetFile {
  std::string name;  // the file name without folder and extension: the asset's name
  std::string path;  // for messages, and for readers of several extensions
  std::string bytes;
};

/// What a file of JSON holds. A broken one throws the reason, which is then logged with the file's path.
Json ReadJson(const AssetFile& file);

/// Reads a file from its start, at most that many bytes; none, with one log line, when it can't be read. Any
/// thread may call it, also when the file's store is gone.
using FileReader = std::function<std::optional<std::string>(size_t most)>;
constexpr size_t WholeFile = std::string::npos;

/// A file that nobody has read yet.
struct AssetSource {
  std::string name;
  std::string path;
  FileReader read;
};

using AssetReader = std::shared_ptr<Asset> (*)(const AssetFile& file);
using AssetMaker = std::function<std::shared_ptr<Asset>()>;
/// Runs on any thread.
using AssetDecoder = AssetMaker (*)(const AssetFile& file);
using AssetOpener = std::shared_ptr<Asset> (*)(const AssetSource& source);

struct AssetKind {
  /// Extensions are lower-case and begin with the dot.
  AssetKind(std::initializer_list<std::string_view> extensions, AssetReader reader);
  AssetKind(std::initializer_list<std::string_view> extensions, AssetDecoder decoder);
  AssetKind(std::initializer_list<std::string_view> extensions, AssetOpener opener);
};

/// Makes the asset of a file. None, with one log line, when the file is broken or nobody reads its kind.
std::shared_ptr<Asset> OpenAsset(const AssetSource& source);

/// Whether files like this one have a decoder.
bool HasDecoder(std::string_view path);
/// Begins to read and decode such a file beside the main thread.
std::future<AssetMaker> DecodeAsset(AssetSource source);
/// As OpenAsset, for a file that DecodeAsset was given. Waits for its end.
std::shared_ptr<Asset> FinishAsset(const AssetSource& source, std::future<AssetMaker> maker);

}  // namespace engine
