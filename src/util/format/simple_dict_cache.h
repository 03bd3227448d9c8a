// SimpleDictCache: texts that are worked out once for each key and then kept.
#pragma once

#include <string>
#include <unordered_map>

#include "base/delegate.h"

template <class T>
class SimpleDictCache {
 public:
  using CacheValue = Delegate<std::string(T id)>;

  /// What `cv` gives for `id` on the first request for `k`; without a callback the empty text.
  const std::string& Get(int k, T id, const CacheValue& cv) {
    const auto found = data.find(k);
    return found != data.end() ? found->second : data.emplace(k, cv(id)).first->second;
  }

 private:
  std::unordered_map<int, std::string> data;
};
