// HeroicSummonExtraRewardComponent: what every tenth summon brings besides, and how far away it is.
#pragma once

#include "engine/animation/tween.h"
#include "game/ui/kit.h"

class BaseIcon;

struct HeroicSummonExtraRewardData {
  int32_t times = 0;  // summons still to go
  int32_t itemId = 0;
  int64_t count = 0;
  bool showCollect = false;  // it has just been given
};

class HeroicSummonExtraRewardComponent : public Part<HeroicSummonExtraRewardData> {
 public:
  using Self = HeroicSummonExtraRewardComponent;
  using Data = HeroicSummonExtraRewardData;
  static void Describe(WindowDescription<Self>& part);

  bool CanCollect() const;
  /// Lets what was given fly into the bag, once for each feeding.
  void ShowCollect();
  void Release() override;

 private:
  void OnFeed(const Data& data) override;
  void PlayCollect();

  Ref<engine::Text> _textTip;
  Ref<BaseIcon> _baseIcon;
  bool _isCollected = false;
  engine::Tween _collecting;
};
