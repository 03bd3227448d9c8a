// The windows of toasts: a card that slides down from the top of the screen, and a line of text that fades.
#pragma once

#include <any>

#include "engine/animation/tween.h"
#include "engine/ui/pointer_event.h"
#include "framework/ui/notice.h"
#include "framework/ui/ui_mediator.h"

/// What the queue of toasts knows of their windows.
class BaseToastMediator : public UIMediator {
 public:
  class ToastParam : public UIParameter {
   public:
    std::any args;  // a ToastArgs
  };

  bool isplaying = false;
  bool played = false;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  /// Brings the window back to its start, to show the next toast.
  virtual void Init();
  virtual void SetArgs(const std::any& args) = 0;
  virtual void Play() = 0;
  /// More toasts wait: the present one may go sooner.
  virtual void Interrupted() {}
  virtual void FastPlay() { Play(); }
};

class StandardToastMediator : public BaseToastMediator,
                              public engine::IPointerClickHandler,
                              public engine::IBeginDragHandler,
                              public engine::IDragHandler {
 public:
  using Self = StandardToastMediator;

  float movetime = 0.5f;   // seconds of one slide
  float showtime = 3;      // seconds in place
  float fastshowtime = 1;  // the same when others wait

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Init() override;
  void SetArgs(const std::any& args) override;
  void Play() override { Start(Animate(showtime)); }
  void FastPlay() override { Start(Animate(fastshowtime)); }
  void Interrupted() override;

  void OnPointerClick(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent&) override {}
  void OnDrag(engine::PointerEvent& event) override;

  static void Describe(WindowDescription<Self>& window);

 private:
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

class SimpleToastMediator : public BaseToastMediator, public INotice {
 public:
  using Self = SimpleToastMediator;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void SetArgs(const std::any& args) override;
  void Play() override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void FitBackground();
  void FadeOut();
  void ShowAlpha(float text, float background);

  static constexpr float showBGDuration = 0.3f;
  static constexpr float showTextDuration = 2;
  static constexpr float hideAllDuration = 0.3f;

  Ref<engine::Text> realContent;
  Ref<engine::Text> sizeContent;  // gives the background its size
  Ref<engine::Image> BG;
  engine::Tween curTweener;
};
