// The windows of toasts: a card that slides down from the top of the screen, and a line of text that fades.
#pragma once

#include <any>

#include "engine/animation/tween.h"
#include "engine/ui/pointer_event.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/notice.h"

struct ToastParam {
  std::any args;  // a ToastArgs
};

/// What the queue of toasts knows of their windows.
class BaseToastMediator : public Window<ToastParam>, public INotice {
 public:
  bool TakesTouches() const override { return true; }  // one sends it away
  bool isplaying = false;
  bool played = false;

  /// Brings the window back to its start, to show the next toast.
  virtual void Init();
  virtual void SetArgs(const std::any& args) = 0;
  virtual void Play() = 0;
  /// More toasts wait: the present one may go sooner.
  virtual void Interrupted() {}
  virtual void FastPlay() { Play(); }

 protected:
  void OnOpen(const ToastParam& given) override;
};

class StandardToastMediator : public BaseToastMediator,
                              public engine::IBeginDragHandler,
                              public engine::IDragHandler {
 public:
  using Self = StandardToastMediator;
  static void Describe(WindowDescription<Self>& window);

  float movetime = 0.5f;   // seconds of one slide
  float showtime = 3;      // seconds in place
  float fastshowtime = 1;  // the same when others wait

  void Init() override;
  void SetArgs(const std::any& args) override;
  void Play() override { Start(Animate(showtime)); }
  void FastPlay() override { Start(Animate(fastshowtime)); }
  void Interrupted() override;

  void OnBeginDrag(engine::PointerEvent&) override {}
  void OnDrag(engine::PointerEvent& event) override;

 private:
  void OnClose() override;
  void Start(engine::Routine animation);
  engine::Routine Animate(float hold);
  engine::Routine AnimateInterrupted(float hold);
  engine::Routine Slide(engine::Vector2 from, engine::Vector2 to, float seconds);
  engine::Routine HideFast();
  void Hide();
  void Finish();

  Ref<engine::Image> icon;
  Ref<engine::Text> title;
  Ref<engine::Text> content;
  Ref<engine::Image> bg;
  engine::Vector2 initPos{0};
  engine::Vector2 tarPos{0};
  float begintime = 0;
  bool _isHiding = false;
};

class SimpleToastMediator : public BaseToastMediator {
 public:
  using Self = SimpleToastMediator;
  static void Describe(WindowDescription<Self>& window);

  void SetArgs(const std::any& args) override;
  void Play() override;

 private:
  void OnOpen(const ToastParam& given) override;
  void OnClose() override;
  void FadeOut();
  void ShowAlpha(float text, float background);

  static constexpr float showBGDuration = 0.3f;
  static constexpr float showTextDuration = 2;
  static constexpr float hideAllDuration = 0.3f;

  Ref<engine::Text> realContent;
  Ref<engine::Image> BG;
  engine::Tween curTweener;
};
