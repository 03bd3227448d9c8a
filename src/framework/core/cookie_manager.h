// CookieManager: JSON texts among the assets, read once and kept parsed, in pools that can be emptied.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <typeindex>

#include "framework/core/data_utils.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"

namespace Brimwork {

class CookieCachePool {
 public:
  /// The content of the text asset at `path`, none when it is missing or nothing of the kind.
  template <class T>
  std::shared_ptr<const T> Load(const std::string& path) {
    const auto cached = _cacheDict.find(path);
    if (cached != _cacheDict.end()) {
      return cached->second.type == typeid(T) ? std::static_pointer_cast<const T>(cached->second.data)
                                              : nullptr;
    }
    const Json token = ReadAsset(path);
    auto data = std::make_shared<T>();
    if (token.IsNull() || !DataUtils::TryParse(token, *data)) {
      return nullptr;
    }
    _cacheDict.emplace(path, CookieCacheInfo{typeid(T), data});
    return data;
  }

  void Clear() { _cacheDict.clear(); }

 private:
  struct CookieCacheInfo {
    std::type_index type;
    std::shared_ptr<const void> data;
  };

  static Json ReadAsset(const std::string& path);

  std::map<std::string, CookieCacheInfo> _cacheDict;
};

class CookieManager : public Singleton<CookieManager>, public IManager {
 public:
  /// The pool of that usage, made on first use.
  CookieCachePool& GetPool(const std::string& usage) { return _pools[usage]; }

  void Initialize(const std::shared_ptr<BrimObject>&) override {}
  /// Empties every pool.
  void Reset() override;
  void Release() override { Reset(); }

 private:
  std::map<std::string, CookieCachePool> _pools;
};

}  // namespace Brimwork
