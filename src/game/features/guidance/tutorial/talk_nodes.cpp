// What characters say during the tutorial; its window shows it and tells when it has been read.
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/guide_events.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/tutorial/base_node.h"
#include "game/features/guidance/tutorial/tutorial_data.h"

namespace {

/// Who speaks in the next scene waits until the clouds have gone: he stood in the last one while they closed.
class Speech : public BaseNode {
 public:
  void OnStart() override { Update(0); }
  void Update(float /*delta*/) override {
    if (!_hasBegun && !UIManager::Instance().IsOpened(UINameConstant::HudCloudScreen)) {
      _hasBegun = true;
      Begin();
    }
  }

 protected:
  virtual void Begin() = 0;

 private:
  bool _hasBegun = false;
};

/// One line.
class Talk : public Speech {
  void Begin() override {
    Listen().Event(EventConstant::TALK_CLICKED, [this] { _finish = true; });
    TalkEvent talk(Data);
    talk.npcImagePath = Data->baseData.param1;
    talk.talkKey = Data->baseData.param2;
    RaiseEvent(talk);
  }
};

/// A dialog.
class TalkExNode : public Speech {
  void Begin() override {
    Listen().Event(EventConstant::TUTORIAL_TALK_EX_END, [this] { _finish = true; });
    RaiseEvent(TalkExEvent(Data));
  }
};

[[maybe_unused]] const bool areTalkNodesKnown =
    BaseNode::AddKind<Talk>("talk") && BaseNode::AddKind<TalkExNode>("talkEx");

}  // namespace
