// Reads the table of actors when it is first needed.
#include "game/features/battle/actor_type_data.h"

#include <algorithm>
#include <utility>

#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"

void ActorData::ReadJson(const Json& token) {
  dataId = token["dataId"].AsText();
  prefab = token["prefab"].AsText();
}

const std::vector<ActorData>& ActorTypeData::GetAllData() {
  if (!std::exchange(_isLoaded, true)) {
    _rows = DataUtils::FromJson<std::vector<ActorData>>(
        AssetManager::Instance().LoadText("TextAsset/_Static/Battle/ActorData"));
  }
  return _rows;
}

const ActorData* ActorTypeData::GetActorData(std::string_view id) {
  const auto found = std::ranges::find(GetAllData(), id, &ActorData::dataId);
  return found == _rows.end() ? nullptr : &*found;
}
