// What characters say during the tutorial; its window shows it and tells when it has been read.
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/guide_events.h"
#include "game/features/guidance/tutorial/base_node.h"
#include "game/features/guidance/tutorial/tutorial_data.h"

namespace {

/// One line.
class Talk : public BaseNode {
 public:
  void OnStart() override {
    Listen().Event(EventConstant::TALK_CLICKED, [this] { _finish = true; });
    TalkEvent talk(Data);
    talk.npcImagePath = Data->baseData.param1;
    talk.talkKey = Data->baseData.param2;
    RaiseEvent(talk);
  }
};

/// A dialog.
class TalkExNode : public BaseNode {
 public:
  void OnStart() override {
    Listen().Event(EventConstant::TUTORIAL_TALK_EX_END, [this] { _finish = true; });
    RaiseEvent(TalkExEvent(Data));
  }
};

[[maybe_unused]] const bool areTalkNodesKnown =
    BaseNode::AddKind<Talk>("talk") && BaseNode::AddKind<TalkExNode>("talkEx");

}  // namespace
