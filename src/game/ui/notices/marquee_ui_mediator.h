// The marquee of rising lines. It takes what the module has queued and closes itself when nothing is left.
#pragma once

#include <deque>
#include <vector>

#include "engine/animation/tween.h"
#include "framework/ui/base_component.h"
#include "framework/ui/notice.h"
#include "framework/ui/ui_mediator.h"
#include "game/ui/marquee_module.h"

/// A place in the stack of rising lines. A new line pushes the older ones up, one place each.
class MarqueeSlotComponent : public BaseComponent {
 public:
  using Self = MarqueeSlotComponent;
  enum class Property { Exit = 1, Display = -1, Entry = 0 };

  Property property = Property::Display;
  Ref<MarqueeSlotComponent> Next;  // the place above
  Delegate<void(Ref<engine::Text>)> OnDestroyContent;

  /// Shows a line here for some seconds; 0 is without end.
  void SetContentAnimaiton(Ref<engine::Text> text, float seconds);
  bool HasContent() const { return static_cast<bool>(content); }

  void OnFrame() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void Retire(Ref<engine::Text> line) const;

  static constexpr float MoveTime = 0.5f;

  float left_duration = 0;
  float real_duration_time = 0;  // when the line goes; 0 for never
  Ref<engine::Text> content;
};

class MarqueeUIMediator : public UIMediator, public INotice {
 public:
  using Self = MarqueeUIMediator;
  class Parameter : public UIParameter {
   public:
    int32_t max_count = 2;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnFrame() override;
  bool IsRespondZBlock() override { return false; }
  static void Describe(WindowDescription<Self>& window);

 private:
  void AddSlot(MarqueeSlotComponent::Property property);
  bool IsShowingLines() const;
  Ref<engine::Text> MakeLine(const MarqueeModule::MarqueeVerticalData& data);
  void RetireLine(Ref<engine::Text> line);

  static constexpr float wait_time = 0.5f;  // between two lines
  static constexpr float duration = 2;      // of a line

  Ref<engine::RectTransform> mask;
  Ref<engine::RectTransform> root;
  Ref<engine::Text> _template;
  Ref<MarqueeSlotComponent> slotTemplate;
  int32_t max = 2;
  std::deque<Ref<engine::Text>> pool;
  Ref<MarqueeSlotComponent> defualt_slot;  // where lines enter
  std::vector<Ref<MarqueeSlotComponent>> slot_list;
  float start_time = 0;
};
