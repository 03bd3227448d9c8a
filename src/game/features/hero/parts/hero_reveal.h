// HeroPreviewPlayComponent: a new hero appears on the whole screen, out of an effect that tells his quality.
#pragma once

#include <map>

#include "engine/animation/tween.h"
#include "game/ui/kit.h"

class BaseHeroicItemData;
class SkeletonPreview;

/// Seconds of what is shown after a summon.
struct HeroicSummonResultAnimationConfig {
  float waitBackDuration = 1;        // a card shows its back
  float waitEffectDuration = 0.3f;   // it bursts; a hero's card turns earlier
  float waitTrailDuration = 1.5f;    // a light flies from a hero's card
  bool playHero = true;              // heroes get that light and their entry
  float waitHeroDuration = 3;        // the effect of a hero's entry
  float beforeHeroEffectEnd = 0.5f;  // the hero is seen so long before its end
};

/// Shows one of several effects at a time.
class HeroEffectPool {
 public:
  /// The first object of a name stays.
  void Add(const std::string& key, const Ref<engine::SceneObject>& value) { _dict.try_emplace(key, value); }
  /// A name that nobody has added hides them all.
  void Play(std::string_view key);
  void HideAll() { Play(""); }
  bool IsEmpty() const { return _dict.empty(); }

  /// Adds the three effects of the qualities, made in their slots.
  void AddQualityEffects(const std::array<Ref<engine::RectTransform>, 3>& slots, float scale);

 private:
  std::map<std::string, Ref<engine::SceneObject>, std::less<>> _dict;
};

/// The window that shows the entry.
struct IHeroPreviewPlay {
  virtual ~IHeroPreviewPlay() = default;
  virtual void OnContinue(const std::shared_ptr<BaseHeroicItemData>& data) = 0;
};

class HeroPreviewPlayComponent : public BaseComponent {
 public:
  using Self = HeroPreviewPlayComponent;

  void SetMediator(IHeroPreviewPlay* previewPlay) { _previewPlay = previewPlay; }
  void SetAnimationConfig(const HeroicSummonResultAnimationConfig& config) { _animationConfig = config; }
  void OnFeedData(const DataObject& data) override;  // a hero
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void UpdateEffect();
  void ShowHero();
  void StopEffect();
  void OnClick_btn_continue();
  void SwallowTap() {}  // what lies below takes none

  Ref<engine::Button> _btnContinue;
  Ref<engine::Text> _textContinue;
  Ref<engine::Text> _textName;
  Ref<SkeletonPreview> _preview;
  Ref<engine::SceneObject> _effect;
  Ref<engine::SceneObject> _heroImage;
  Ref<engine::SceneObject> _bgGO;
  Ref<engine::RectTransform> _effect1;
  Ref<engine::RectTransform> _effect2;
  Ref<engine::RectTransform> _effect3;
  HeroEffectPool _effectPool;
  IHeroPreviewPlay* _previewPlay = nullptr;
  std::shared_ptr<BaseHeroicItemData> _data;
  bool _isEffectPlaying = false;
  HeroicSummonResultAnimationConfig _animationConfig;
  engine::Tween _heroCall;
  engine::Tween _endCall;
};
