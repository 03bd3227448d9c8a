// ChapterQuestGuidePanel: one speaker of a dialog, alive, with a line that is typed letter by letter.
#pragma once

#include "framework/ui/base_component.h"
#include "framework/ui/window_description.h"
#include "game/features/guidance/dialogs/typer_style.h"

class DialogMainConfigCell;
class ModelPreview;

class ChapterQuestGuidePanel : public BaseComponent {
 public:
  using Self = ChapterQuestGuidePanel;
  struct Data {
    const DialogMainConfigCell* dialogMainCell = nullptr;
    Delegate<void()> OnClick;  // the player has tapped the panel
  };

  /// Shows the speaker and begins to type.
  void FeedData(const DataObject& data) override;
  void Release() override;
  bool IsWriteComplete() const { return _typerStyle.IsTypingComplete(); }
  void WriteText() { _typerStyle.StartTyping(); }
  void WriteComplete() { _typerStyle.CompleteTyping(); }
  bool TakesTap() { return _typerStyle.TakesTap(); }
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnResponseClick();

  Ref<ModelPreview> _root;  // of the portrait
  Ref<engine::Text> _name;
  Ref<engine::Text> _chatText;
  Delegate<void()> _onClick;
  TyperStyle _typerStyle;
};

/// The same on the other side of the screen.
class ChapterQuestGuideRightPanel : public ChapterQuestGuidePanel {
 public:
  using Self = ChapterQuestGuideRightPanel;
  static void Describe(WindowDescription<Self>& part) { part.Base<ChapterQuestGuidePanel>(); }
};

/// A speaker's model in a window, turned a little and moving as told: "Idle", "Glad", "Sad" or "Angry".
void ShowSpeaker(ModelPreview& preview, const std::string& character, const std::string& motion,
                 bool looksRight);
