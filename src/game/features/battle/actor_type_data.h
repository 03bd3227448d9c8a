// ActorTypeData: the kinds of soldiers and beasts that can be shown, and where their models lie.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/core/singleton.h"

class Json;

struct ActorData {
  std::string dataId;  // a class of units, a hero or a beast
  std::string prefab;  // the name of its model

  void ReadJson(const Json& token);
};

class ActorTypeData : public Brimwork::Singleton<ActorTypeData> {
 public:
  const std::vector<ActorData>& GetAllData();
  /// Null for an unknown id.
  const ActorData* GetActorData(std::string_view id);

 private:
  std::vector<ActorData> _rows;
  bool _isLoaded = false;
};

namespace ActorResourceUtils {

inline std::string GetActorPath(const std::string& prefabName) {
  return "Prefab/Battle/_Static/Soldier/" + prefabName + "/" + prefabName;
}

}  // namespace ActorResourceUtils
