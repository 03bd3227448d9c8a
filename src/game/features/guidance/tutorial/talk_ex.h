// TalkEx: the dialog in the tutorial's window.
#pragma once

#include <memory>

#include "framework/ui/base_component.h"
#include "framework/ui/window_description.h"

class ChapterQuestGuidePanel;
class ChapterQuestGuideRightPanel;
class DialogPlayer;

struct TalkExData {
  int32_t i_dialog = 0;     // a row of DialogGroupConfig
  int32_t currentStep = 1;  // the line to begin with, from 1
  Delegate<void()> completeCallBack;
};

class TalkEx : public BaseComponent {
 public:
  using Self = TalkEx;
  TalkEx();
  void FeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<ChapterQuestGuidePanel> _leftPanel;
  Ref<ChapterQuestGuideRightPanel> _rightPanel;
  std::shared_ptr<DialogPlayer> _player;
};
