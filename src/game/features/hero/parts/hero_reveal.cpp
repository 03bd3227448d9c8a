// The course of a hero's entry.
#include "game/features/hero/parts/hero_reveal.h"

#include "data/config/hero.h"
#include "framework/core/sound_manager.h"
#include "game/features/hero/backpack/hero_items.h"
#include "game/ui/preview/model_preview.h"
#include "game/ui/ui_component_helper.h"

// Plays a hero's entry by the clock: first an effect alone, then the hero with his name, last the
// button. OnFeedData hides everything but the effect and starts two delayed calls, ShowHero and
// StopEffect. Their times are read there, so SetAnimationConfig must come before the feeding that
// it is meant for. The button hands the fed data to the mediator. HeroEffectPool switches effects
// by name and is filled at the first feeding.
REGISTER_PART(HeroPreviewPlayComponent);

void HeroEffectPool::Play(std::string_view key) {
  for (const auto& [name, effect] : _dict) {
    SetVisible(effect, name == key);
  }
}

void HeroEffectPool::AddQualityEffects(const std::array<Ref<engine::RectTransform>, 3>& slots, float scale) {
  for (size_t i = 0; i < slots.size(); ++i) {
    // Counted from 1: slot 0 gets "vfx_p_summon_hero_lv1" and slot 2 gets "vfx_p_summon_hero_lv3".
    // These names are also the pool's keys, so a hero's SummonEffect must equal one of them to be
    // seen.
    const std::string name = "vfx_p_summon_hero_lv" + std::to_string(i + 1);
    UIComponentHelper::Create(name, *slots[i], true);
    slots[i]->SetLocalScale(engine::Vector3(scale));
    // The pool holds the slot's object, so Play shows and hides the slot together with what lies
    // in it.
    Add(name, &slots[i]->Object());
  }
}

void HeroPreviewPlayComponent::Describe(WindowDescription<Self>& part) {
  Pane layers = part.Stack().Grow().OnClick(&Self::SwallowTap);
  layers.Stack().On("sp_hero_veil").Grow();
  Pane backdrop = layers.Stack(BIND(_bgGO)).On("sp_hero_reveal_back").Grow();
  backdrop.Image("hero_art/sp_hero_rays")
      .Size(1100, 1100)
      .Tinted({1, 0.9f, 0.7f, 0.35f})
      .At(Edge::Middle, {0, 0});
  Pane effects = layers.Stack(BIND(_effect)).Grow();
  effects.Slot(BIND(_effect1)).At(Edge::Middle, {0, 0});
  effects.Slot(BIND(_effect2)).At(Edge::Middle, {0, 0});
  effects.Slot(BIND(_effect3)).At(Edge::Middle, {0, 0});
  Pane hero = layers.Column(BIND(_heroImage)).Grow();
  hero.Preview(BIND(_preview)).On("sp_hero_clear").Grow();
  hero.Space().Size(0, 130);
  Pane foot = layers.Column().Grow().Light().Centered();
  foot.Space();
  foot.Heading(BIND(_textName)).Large();
  Pane way = foot.Column().Size(0, 90).Centered();  // the name stays where it is when the button comes
  way.Button(BIND(_btnContinue, "p_btn_continue"), "", &Self::OnClick_btn_continue)
      .Green()
      .Caption(BIND(_textContinue), "id_uppercase_continue")
      .Size(260, 76);
}

void HeroPreviewPlayComponent::OnFeedData(const DataObject& data) {
  _data = data.Shared<BaseHeroicItemData>();
  const auto* hero = _data ? _data->HeroConfigCell : nullptr;
  _preview->m_StartOffset = 14;
  if (hero) {
    _preview->SetModel(hero->Prefab());
    _textName->SetText(hero->LocName());
  }
  UpdateEffect();
  SetVisible(_bgGO, false);
  SetVisible(_btnContinue, false);
  SetVisible(_heroImage, false);
  SetVisible(_textName, false);
  _isEffectPlaying = true;
  // Calls left from an earlier feeding would otherwise show this hero too soon or cut his effect
  // short.
  _heroCall.Stop();
  _endCall.Stop();
  // With the defaults the hero appears after 3 - 0.5 = 2.5 seconds, and at 3 seconds the effect
  // gives way to the button.
  const float seconds = _animationConfig.waitHeroDuration;
  _heroCall =
      engine::DelayedCall(this, seconds - _animationConfig.beforeHeroEffectEnd, To<&Self::ShowHero>(this));
  _endCall = engine::DelayedCall(this, seconds, To<&Self::StopEffect>(this));
}

void HeroPreviewPlayComponent::UpdateEffect() {
  SetVisible(_effect, true);
  // The effects are made once and stay in their slots for later feedings.
  if (_effectPool.IsEmpty()) {
    _effectPool.AddQualityEffects({_effect1, _effect2, _effect3}, 3.2f);
  }
  if (const auto* hero = _data ? _data->HeroConfigCell : nullptr) {
    SoundManager::Instance().Create(hero->SummonSound(), nullptr);
    _effectPool.HideAll();  // so that the same one begins anew
    _effectPool.Play(hero->SummonEffect());
  }
}

void HeroPreviewPlayComponent::ShowHero() {
  SetVisible(_bgGO, true);
  SetVisible(_heroImage, true);
  SetVisible(_textName, true);
}

void HeroPreviewPlayComponent::StopEffect() {
  _isEffectPlaying = false;
  SetVisible(_effect, false);
  SetVisible(_btnContinue, true);
}

void HeroPreviewPlayComponent::OnClick_btn_continue() {
  if (_isEffectPlaying) {
    StopEffect();
  }
  // Without a mediator the button does nothing more.
  if (_previewPlay) {
    _previewPlay->OnContinue(_data);
  }
}

void HeroPreviewPlayComponent::Release() {
  // Both calls lead back into this component, so they are stopped before its parts are let go.
  _heroCall.Stop();
  _endCall.Stop();
  if (_preview) {
    _preview->Release();
  }
  BaseComponent::Release();
}
