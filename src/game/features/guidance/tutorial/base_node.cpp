// The kinds of tutorial nodes, and the plainest of them.
#include "game/features/guidance/tutorial/base_node.h"

#include <map>

#include "framework/core/n_logger.h"
#include "game/base/guide_events.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/guidance/tutorial/tutorial_data.h"
#include "game/features/player/player_module.h"
#include "util/format/player_prefs_ex.h"

namespace {

// Keeps the table from which tutorial nodes are made: a type name in the step data leads to a
// function that builds the node, and Make then hands the node its data. AddKind fills the table
// while static variables are initialised, in no fixed order between .cpp files, so it lives inside
// a function and is built at first use. The base class adds the common end of a node and the note
// of the player's progress.
std::map<std::string, std::shared_ptr<BaseNode> (*)()>& NodeKinds() {
  static std::map<std::string, std::shared_ptr<BaseNode> (*)()> kinds;
  return kinds;
}

/// Lets the node's time pass.
class WaitNode : public BaseNode {
 public:
  void OnStart() override { _waitTime = Data->baseData.time / 1000; }
  void Update(float delta) override {
    _passTime += delta;
    // The comparison is strict, so a time of 0 still takes one update with a delta above 0.
    _finish = _passTime > _waitTime;
  }

 private:
  float _passTime = 0;
  double _waitTime = 0;
};

[[maybe_unused]] const bool isWaitNodeKnown = BaseNode::AddKind<WaitNode>("wait");

}  // namespace

bool BaseNode::AddKind(const std::string& type, std::shared_ptr<BaseNode> (*make)()) {
  // A name that is already taken keeps its first maker, and the result is false.
  return NodeKinds().emplace(type, make).second;
}

std::shared_ptr<BaseNode> BaseNode::Make(const std::shared_ptr<StepData>& data) {
  const auto kind = NodeKinds().find(data->baseData.type);
  if (kind == NodeKinds().end()) {
    NLogger::Warn("can not find node type {0}", data->baseData.type);
    return nullptr;
  }
  std::shared_ptr<BaseNode> node = kind->second();
  // Set after construction, so a kind can't read Data in its constructor and does so in OnStart.
  node->Data = data;
  return node;
}

void BaseNode::OnEnd() {
  Listen().End();
  RaiseEvent(NewbieEvent(Data));
}

void BaseNode::SaveToPrefs() const {
  PlayerPrefsEx::SetString(PreferenceConstant::NEWBIE_COMPLETE_STEP, Data->baseData.id);
  PlayerPrefsEx::SetLong(PreferenceConstant::NEWBIE_COMPLETE_STEP_KVID, ModuleRefer::PlayerModule().Kvid());
  NewbieModule& tutorial = ModuleRefer::NewbieModule();
  if (Data->baseData.can_restore == 0 && tutorial.CurrentSequence() != NewbieModule::SequenceDefault) {
    tutorial.SetSequenceRecord();
  }
  PlayerPrefsEx::Save();
}
