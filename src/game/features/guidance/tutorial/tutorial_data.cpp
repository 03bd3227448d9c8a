// Reads the tutorial's node file.
#include "game/features/guidance/tutorial/tutorial_data.h"

#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"

void StepBaseData::ReadJson(const Json& token) {
  id = token["id"].AsText();
  step_name = token["step_name"].AsText();
  type = token["type"].AsText();
  trigger = token["trigger"].AsText();
  time = token["time"].AsDouble();
  can_restore = token["can_restore"].AsInt();
  use_fake_data = token["use_fake_data"].AsInt();
}

void TutorialData::Init() {
  _allStepData.clear();
  allTutorialNodes.clear();
  const std::string text = AssetManager::Instance().LoadText("TextAsset/_Static/Battle/tutorial");
  for (const StepBaseData& record : DataUtils::FromJson<std::vector<StepBaseData>>(text)) {
    if (!record.id.empty()) {
      _allStepData[record.id] = std::make_shared<StepData>(StepData{record});
    }
  }
  int32_t order = 0;
  for (const auto& [id, node] : _allStepData) {
    node->order = ++order;
    allTutorialNodes[node->baseData.step_name].allNodes.push_back(node);
  }
}
