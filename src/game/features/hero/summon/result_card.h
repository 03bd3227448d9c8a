// HeroicSummonResultCell: one card of a summon. It shows its back, bursts, and turns over; a hero sends a
// light ahead.
#pragma once

#include "game/features/hero/parts/hero_reveal.h"
#include "game/features/hero/summon/summon_items.h"
#include "util/format/second_timer.h"

struct HeroicSummonResultCellData {
  std::shared_ptr<HeroicSummonResultItemData> data;
  Delegate<void(const HeroicSummonResultItemData&)> onAnimationEnd;
  Delegate<void(engine::Vector3)> onPlayTrailAnimation;  // from that place of the scene
  Delegate<void()> onPlayTrailAnimationEnd;
  HeroicSummonResultAnimationConfig animationConfig;
  int32_t index = 0;  // in the answer, from 1
};

class HeroicSummonResultCell : public ListCell<HeroicSummonResultCellData> {
 public:
  using Self = HeroicSummonResultCell;
  using Data = HeroicSummonResultCellData;
  static void Describe(WindowDescription<Self>& cell);

  void Play();
  /// Turns the card over at once, and tells nobody.
  void PlayNoAnim();
  void OnTick() override;

 private:
  enum class State { None, WaitBack, WaitEffect, WaitTrail, WaitFront, End };
  enum ShowOption : int { Back = 1, Effect = 2, Front = 4, FrameEffect = 8 };

  void OnFeed(const Data& data) override;
  bool IsHero() const { return Item().data->type == HeroicSummonResultItemType::Hero; }
  void SetShowOptions(int options);
  void Enter(State state);
  void UpdateEffect();
  void OnEnd();

  Ref<engine::SceneObject> _imageBack;
  Ref<engine::SceneObject> _effectGO;
  Ref<engine::SceneObject> _frameEffectGO;
  Ref<engine::SceneObject> _imageFront;
  Ref<BaseIcon> _baseIcon;
  Ref<engine::SceneObject> _heroEffectGO;
  Ref<engine::RectTransform> _heroEffect1;
  Ref<engine::RectTransform> _heroEffect2;
  Ref<engine::RectTransform> _heroEffect3;
  HeroEffectPool _effectPool;
  bool _useAnimation = false;
  State _state = State::None;
  ClientTimer _timer;
};
