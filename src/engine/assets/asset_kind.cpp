// The table of asset kinds, and the plainest kind: texts.
#include "engine/assets/asset_kind.h"

#include "engine/assets/asset_path.h"
#include "engine/assets/text_asset.h"
#include "engine/log.h"

namespace engine {

namespace {

std::map<std::string, AssetReader, std::less<>>& Readers() {
  static std::map<std::string, AssetReader, std::less<>> readers;
  return readers;
}

const AssetKind text({".txt", ".json", ".csv", ".lua", ".bytes"}, [](const AssetFile& file) {
  return std::shared_ptr<Asset>(std::make_shared<TextAsset>(file.bytes));
});

}  // namespace

AssetKind::AssetKind(std::initializer_list<std::string_view> extensions, AssetReader reader) {
  for (const std::string_view extension : extensions) {
    Readers().emplace(extension, reader);
  }
}

std::shared_ptr<Asset> ReadAsset(const AssetFile& file) {
  const auto reader = Readers().find(Lower(ExtensionOf(file.path)));
  if (reader == Readers().end()) {
    Log(LogKind::Error, "no reader for the kind of " + file.path);
    return nullptr;
  }
  std::shared_ptr<Asset> asset;
  Guarded(file.path, [&] { asset = reader->second(file); });
  if (asset && asset->Name().empty()) {
    asset->SetName(file.name);
  }
  return asset;
}

std::string_view TextAsset::Text() const {
  const std::string_view text = _bytes;
  return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text;
}

}  // namespace engine
