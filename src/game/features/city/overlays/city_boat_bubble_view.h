// CityBoatBubbleView: the harbour's bubble. It stands for one of five offers, and opens that offer's window.
#pragma once

#include "framework/core/ticker.h"
#include "game/features/city/overlays/city_bubble_view.h"

class CityBoatBubbleView : public BaseCityBubbleView, public ISecondTicker {
 public:
  enum class BubbleType {
    None = -1,
    TimerChest = 0,
    Activity = 1,
    MonthActivity = 2,
    MonthUnActive = 3,
    Collecting = 4
  };

  void Create(engine::Transform* attach) { BaseCityBubbleView::Create(TEMPLATE, attach); }
  void SetBubbleType(BubbleType type);

  /// Without the hours when there are none.
  static std::string ShortTime(int64_t seconds);

  void OnClick(engine::SceneObject& go) override;
  /// Counts the chest's time down.
  void Tick(float delta) override;

 protected:
  void OnCreate() override;
  void OnRelease() override;

 private:
  void SetBubbleUI();
  const char* GetIcon() const;
  float GetScale() const { return _bubbleType == BubbleType::TimerChest ? 1.2f : 1; }
  int64_t GetRemainTime() const;
  void OnCardHasPaid();

  BubbleType _bubbleType = BubbleType::None;
};
