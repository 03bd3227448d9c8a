// TutorialData: the tutorial as its authors wrote it, nodes that are grouped into steps.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "engine/math/vector.h"
#include "framework/core/singleton.h"

class Json;

/// One record of the node file. What the parameters mean depends on the kind of node.
struct StepBaseData {
  std::string id;
  std::string step_name;
  std::string type;           // the kind of node
  std::string trigger;        // in a step's first node: the sequence that the step belongs to
  double time = 0;            // milliseconds
  double timeout = 0;         // seconds after which a target that is not there is given up; 0 for never
  std::string arrow_mode;     // "right": the hand points from the side
  std::string param1, param2, param3, param4;
  int32_t can_restore = 0;    // 0: whoever comes back after this node goes on with the next step
  int32_t use_fake_data = 0;  // in a step's first node: the step runs against the offline server

  void ReadJson(const Json& token);
};

/// One record of the layout file: where a node points. What it lacks is 0.
struct OperationData {
  std::string nodeName;
  engine::Vector3 clickTriggerPos2{0};  // of a building: where it is expected; else an offset of the tap area
  engine::Vector3 AdditiveSize{0};      // the tap area
  engine::Vector3 maskSize{0};          // the ring around it
  engine::Vector3 cameraPos{0};         // an offset for the view
  float cameraSize = 0;                 // above 0 the view is zoomed to it
  std::string mediator;                 // the window that holds the control
  std::string focusName;                // the control, or an object in the city
  int32_t handDir = 0;                  // 1 turns the hand round

  void ReadJson(const Json& token);
};

class StepData {
 public:
  StepBaseData baseData;
  std::shared_ptr<const OperationData> operationData;  // null for nodes that point at nothing
  int32_t order = -1;                                  // among all nodes of the file, from 1
};

struct TutorialStepData {
  std::vector<std::shared_ptr<StepData>> allNodes;  // never empty
};

class TutorialData : public Singleton<TutorialData> {
 public:
  /// Reads both files anew. Without the node file there are no steps.
  void Init();
  /// By their names, in the order in which the file first names them.
  const OrderedMap<std::string, TutorialStepData>& GetAllTutorialData() const { return allTutorialNodes; }
  std::shared_ptr<StepData> FindStepNodeData(const std::string& name) const { return _allStepData.Get(name); }
  bool HasSequence(const std::string& name) const;

 private:
  OrderedMap<std::string, std::shared_ptr<StepData>> _allStepData;
  OrderedMap<std::string, TutorialStepData> allTutorialNodes;
};
