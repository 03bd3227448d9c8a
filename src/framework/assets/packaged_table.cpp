// Reading a table, and getting rid of a damaged copy.
#include "framework/assets/packaged_table.h"

#include "framework/assets/asset_manager.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

Json ReadPackagedTable(const std::string& relativePath) {
  IIOtool& files = AssetManager::Instance().IOtool();
  const auto parse = [](const std::string& text) {
    const Json table = text.empty() ? Json() : AssetManager::Instance().DataParser().Parse(text);
    return table.IsObject() ? table : Json();
  };
  if (!files.HaveGameAsset(relativePath, false)) {
    return {};
  }
  Json table = parse(files.ReadGameAssetAsText(relativePath));
  if (table.IsNull()) {
    NLogger::Error("{0} is damaged", relativePath);
    table = parse(files.ReadStreamingAssetAsText(relativePath));
    // After the read, which leaves a copy that would pass for the newer one.
    files.DeleteGameAsset(relativePath);
  }
  return table;
}

}  // namespace Brimwork
