// The marquee that runs from right to left. It takes the module's texts one after the other and closes itself
// when none is left.
#pragma once

#include <deque>
#include <string>

#include "engine/animation/tween.h"
#include "framework/ui/base_component.h"
#include "framework/ui/notice.h"
#include "framework/ui/ui_mediator.h"

/// One text on its way over the band.
class MarqueeHorizontalSlotComponent : public BaseComponent {
 public:
  using Self = MarqueeHorizontalSlotComponent;

  Delegate<void(MarqueeHorizontalSlotComponent&)> complateCallBack;
  Delegate<void()> startNext;  // there is room for the next text behind this one

  void SetContent(const std::string& text);
  void OnDisable() override { _move.Stop(); }
  static void Describe(WindowDescription<Self>& part);

 private:
  static constexpr float duration = 14;

  Ref<engine::RectTransform> rect;
  Ref<engine::Text> content;
  engine::Tween _move;
};

class MarqueeHorizontalUIMediator : public UIMediator, public INotice {
 public:
  using Self = MarqueeHorizontalUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnFrame() override;
  bool IsRespondZBlock() override { return false; }
  static void Describe(WindowDescription<Self>& window);

 private:
  MarqueeHorizontalSlotComponent& GetItem();

  Ref<MarqueeHorizontalSlotComponent> _template;
  Ref<engine::RectTransform> child_root;
  std::deque<Ref<MarqueeHorizontalSlotComponent>> pool;
  Ref<MarqueeHorizontalSlotComponent> transit_item;  // the next text waits for it
  int32_t run_count = 0;
};
