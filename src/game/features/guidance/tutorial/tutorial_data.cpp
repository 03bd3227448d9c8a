// Reads the tutorial's node file, and the file that says where its nodes point.
#include "game/features/guidance/tutorial/tutorial_data.h"

#include <algorithm>

#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"

namespace {

engine::Vector3 ReadVector(const Json& token) {
  return {token["x"].AsDouble(), token["y"].AsDouble(), token["z"].AsDouble()};
}

}  // namespace

void StepBaseData::ReadJson(const Json& token) {
  id = token["id"].AsText();
  step_name = token["step_name"].AsText();
  type = token["type"].AsText();
  trigger = token["trigger"].AsText();
  time = token["time"].AsDouble();
  timeout = token["timeout"].AsDouble();
  arrow_mode = token["arrow_mode"].AsText();
  param1 = token["param1"].AsText();
  param2 = token["param2"].AsText();
  param3 = token["param3"].AsText();
  param4 = token["param4"].AsText();
  can_restore = token["can_restore"].AsInt();
  use_fake_data = token["use_fake_data"].AsInt();
}

void OperationData::ReadJson(const Json& token) {
  nodeName = token["nodeName"].AsText();
  clickTriggerPos2 = ReadVector(token["clickTriggerPos2"]);
  AdditiveSize = ReadVector(token["AdditiveSize"]);
  maskSize = ReadVector(token["maskSize"]);
  cameraPos = ReadVector(token["cameraPos"]);
  cameraSize = static_cast<float>(token["cameraSize"].AsDouble());
  mediator = token["mediator"].AsText();
  focusName = token["focusName"].AsText();
  handDir = token["handDir"].AsInt();
}

void TutorialData::Init() {
  // Both tables are emptied first. Begin leads here twice, and without this each step would hold
  // its nodes twice.
  _allStepData.clear();
  allTutorialNodes.clear();
  const std::string nodes = AssetManager::Instance().LoadText("TextAsset/_Static/Battle/tutorial");
  for (const StepBaseData& record : DataUtils::FromJson<std::vector<StepBaseData>>(nodes)) {
    if (record.id.empty()) {
      continue;
    }
    // The slot is taken by reference, so the new node lands in the table. A repeated id replaces
    // the record but keeps its place: a, b, a gives two nodes, a first, with the data of the third
    // record.
    std::shared_ptr<StepData>& node = _allStepData[record.id];
    node = node ? node : std::make_shared<StepData>();
    node->baseData = record;
  }
  const Json places = Json::Parse(AssetManager::Instance().LoadText("TutorialConfig"));
  for (const Json& token : places["datas"].Items()) {
    const auto place = std::make_shared<OperationData>();
    place->ReadJson(token);
    // A place for an unknown node is dropped, and of several for the same node the last one
    // counts.
    if (const auto node = FindStepNodeData(place->nodeName)) {
      node->operationData = place;
    }
  }
  // Steps are built only now, because a repeated id may have changed a node's step_name while the
  // records were read.
  int32_t order = 0;
  for (const auto& [id, node] : _allStepData) {
    node->order = ++order;
    // Nodes with the same step_name join one step even when others stand between them. A step is
    // created only together with its first node, so none is empty.
    allTutorialNodes[node->baseData.step_name].allNodes.push_back(node);
  }
}

bool TutorialData::HasSequence(const std::string& name) const {
  // As in LoadTutorialData, the trigger of a step's first node alone counts.
  return std::ranges::any_of(allTutorialNodes, [&name](const auto& step) {
    return step.second.allNodes.front()->baseData.trigger == name;
  });
}
