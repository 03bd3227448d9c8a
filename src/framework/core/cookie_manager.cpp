// Pools of parsed JSON texts.
#include "framework/core/cookie_manager.h"

#include "framework/assets/asset_manager.h"

namespace Brimwork {

// Fetches the JSON text that Load parses and caches; an empty text becomes a null token, for which
// Load returns none and caches nothing.
Json CookieCachePool::ReadAsset(const std::string& path) {
  const std::string text = AssetManager::Instance().LoadText(path);
  return text.empty() ? Json() : DataUtils::FromJson<Json>(text);
}

void CookieManager::Reset() {
  for (auto& [usage, pool] : _pools) {
    pool.Clear();
  }
}

}  // namespace Brimwork
