// TutorialData: the tutorial as its authors wrote it, nodes that are grouped into steps.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "framework/core/singleton.h"

class Json;

/// One record of the node file.
struct StepBaseData {
  std::string id;
  std::string step_name;
  std::string type;           // the kind of node
  std::string trigger;        // in a step's first node: the sequence that the step belongs to
  double time = 0;            // milliseconds
  int32_t can_restore = 0;    // 0: whoever comes back after this node goes on with the next step
  int32_t use_fake_data = 0;  // in a step's first node: the step runs against the offline server

  void ReadJson(const Json& token);
};

class StepData {
 public:
  StepBaseData baseData;
  int32_t order = -1;  // among all nodes of the file, from 1
};

struct TutorialStepData {
  std::vector<std::shared_ptr<StepData>> allNodes;  // never empty
};

class TutorialData : public Singleton<TutorialData> {
 public:
  /// Reads the node file anew. Without one there are no steps.
  void Init();
  /// By their names, in the order in which the file first names them.
  const OrderedMap<std::string, TutorialStepData>& GetAllTutorialData() const { return allTutorialNodes; }
  std::shared_ptr<StepData> FindStepNodeData(const std::string& name) const { return _allStepData.Get(name); }

 private:
  OrderedMap<std::string, std::shared_ptr<StepData>> _allStepData;
  OrderedMap<std::string, TutorialStepData> allTutorialNodes;
};
