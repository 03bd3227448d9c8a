// HudCinematic: the talk that is laid over the intro, and its skip button. The cut scene waits while somebody
// speaks.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/ui/base_component.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/guidance/dialogs/typer_style.h"

namespace engine {
class TimelineDirector;
}
class ModelPreview;

/// One line.
struct CinematicScript {
  int32_t index;         // 0: the speaker on the left, 1: the one on the right
  const char* image;     // the speaker's model
  const char* talk;      // a text's key
  bool showJoin = false; // with a button that joins the fight
};

/// A speaker. The first tap completes the line, the next one goes on.
class CinematicNpcDialog : public BaseComponent {
 public:
  using Self = CinematicNpcDialog;
  void PlayScript(const CinematicScript& script);
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnNextStep();

  Ref<engine::Button> _joinButton;
  Ref<engine::Text> _talkText;
  Ref<ModelPreview> _avatarImage;
  TyperStyle _typerStyle;
};

/// The same on the other side of the screen.
class CinematicNpcRightDialog : public CinematicNpcDialog {
 public:
  using Self = CinematicNpcRightDialog;
  static void Describe(WindowDescription<Self>& part) { part.Base<CinematicNpcDialog>(); }
};

class HudCinematic : public UIMediator {
 public:
  using Self = HudCinematic;
  class Parameter : public UIParameter {
   public:
    Ref<engine::TimelineDirector> director;  // plays the cut scene
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnNextAction();
  void OnNextStep();
  void ShowLine();
  void OnSkipClicked() { End(); }
  void End();
  void Trace(int chapter, int step, const char* state) const;

  Ref<CinematicNpcDialog> _leftDialog;
  Ref<CinematicNpcRightDialog> _rightDialog;
  std::shared_ptr<Parameter> _parameter;
  int _chapterIndex = -1;
  int _stepIndex = 0;
};
