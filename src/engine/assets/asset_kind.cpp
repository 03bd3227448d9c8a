// The table of asset kinds, and the plainest kind: texts.
#include "engine/assets/asset_kind.h"

#include <stdexcept>

#include "engine/assets/asset_path.h"
#include "engine/assets/background_work.h"
#include "engine/assets/text_asset.h"
#include "engine/log.h"

namespace engine {

namespace {

/// One of the three.
struct Reading {
  AssetReader reader = nullptr;
  AssetDecoder decoder = nullptr;
  AssetOpener opener = nullptr;
};

std::map<std::string, Reading, std::less<>>& Readings() {
  static std::map<std::string, Reading, std::less<>> readings;
  return readings;
}

Reading ReadingOf(std::string_view path) {
  const auto known = Readings().find(Lower(ExtensionOf(path)));
  return known == Readings().end() ? Reading() : known->second;
}

template <class File>
std::shared_ptr<Asset> Made(const File& file, const std::function<std::shared_ptr<Asset>()>& make) {
  std::shared_ptr<Asset> asset;
  Guarded(file.path, [&] { asset = make(); });
  if (asset && asset->Name().empty()) {
    asset->SetName(file.name);
  }
  return asset;
}

const AssetKind text({".txt", ".json", ".csv", ".lua", ".bytes"}, [](const AssetFile& file) {
  return std::shared_ptr<Asset>(std::make_shared<TextAsset>(file.bytes));
});

}  // namespace

AssetKind::AssetKind(std::initializer_list<std::string_view> extensions, AssetReader reader) {
  for (const std::string_view extension : extensions) {
    Readings().emplace(extension, Reading{.reader = reader});
  }
}

AssetKind::AssetKind(std::initializer_list<std::string_view> extensions, AssetDecoder decoder) {
  for (const std::string_view extension : extensions) {
    Readings().emplace(extension, Reading{.decoder = decoder});
  }
}

AssetKind::AssetKind(std::initializer_list<std::string_view> extensions, AssetOpener opener) {
  for (const std::string_view extension : extensions) {
    Readings().emplace(extension, Reading{.opener = opener});
  }
}

Json ReadJson(const AssetFile& file) {
  std::string problem;
  Json content = Json::Parse(file.bytes, &problem);
  if (!problem.empty()) {
    throw std::runtime_error(problem);
  }
  return content;
}

std::shared_ptr<Asset> OpenAsset(const AssetSource& source) {
  const Reading reading = ReadingOf(source.path);
  if (reading.opener) {
    return Made(source, [&] { return reading.opener(source); });
  }
  if (!reading.reader && !reading.decoder) {
    Log(LogKind::Error, "no reader for the kind of " + source.path);
    return nullptr;
  }
  std::optional<std::string> bytes = source.read(WholeFile);
  if (!bytes) {
    return nullptr;
  }
  const AssetFile file{source.name, source.path, std::move(*bytes)};
  return Made(file, [&] { return reading.reader ? reading.reader(file) : reading.decoder(file)(); });
}

bool HasDecoder(std::string_view path) {
  return ReadingOf(path).decoder != nullptr;
}

std::future<AssetMaker> DecodeAsset(AssetSource source) {
  return BackgroundWork::Start([decoder = ReadingOf(source.path).decoder, source = std::move(source)] {
    std::optional<std::string> bytes = source.read(WholeFile);
    return bytes ? decoder({source.name, source.path, std::move(*bytes)}) : AssetMaker();
  });
}

std::shared_ptr<Asset> FinishAsset(const AssetSource& source, std::future<AssetMaker> maker) {
  return Made(source, [&] {
    const AssetMaker make = maker.get();
    return make ? make() : nullptr;
  });
}

std::string_view TextAsset::Text() const {
  const std::string_view text = _bytes;
  return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text;
}

}  // namespace engine
