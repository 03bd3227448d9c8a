// The course of a card.
#include "game/features/hero/summon/result_card.h"

#include "data/config/hero.h"
#include "framework/core/sound_manager.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/hero/backpack/hero_items.h"

// Turns a summoned card from its back to its front in steps that OnTick takes by a timer. OnFeed
// shows the back and must come first; Play then starts the course, while PlayNoAnim goes straight
// to the front. After the burst a hero's card waits for its trail if playHero is set, and others
// go through WaitFront; both ways finish in OnEnd. SetShowOptions decides which layers are seen at
// each step, and callbacks in the fed data tell the owner about the trail and the end.
REGISTER_PART(HeroicSummonResultCell);

void HeroicSummonResultCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(172, 216).Stack().Grow();
  Pane glow = card.Stack(BIND(_heroEffectGO)).Grow();
  glow.Slot(BIND(_heroEffect1)).At(Edge::Middle, {0, 0});
  glow.Slot(BIND(_heroEffect2)).At(Edge::Middle, {0, 0});
  glow.Slot(BIND(_heroEffect3)).At(Edge::Middle, {0, 0});
  card.Image(BIND(_imageBack), "hero_art/sp_base_hero_card_back").Size(156, 204).At(Edge::Middle, {0, 0});
  Pane front = card.Stack(BIND(_imageFront)).On("hero_art/sp_base_hero_card_front").Size(156, 204);
  front.At(Edge::Middle, {0, 0});
  front.Part(BIND(_baseIcon)).Size(116, 116).At(Edge::Middle, {0, 0});
  card.Image(BIND(_frameEffectGO), "hero_art/sp_hero_card_glow").Size(172, 216).At(Edge::Middle, {0, 0});
  card.Image(BIND(_effectGO), "hero_art/sp_hero_card_burst").Size(200, 200).At(Edge::Middle, {0, 0});
}

void HeroicSummonResultCell::OnFeed(const Data& data) {
  _baseIcon->FeedData(data.data->IconData);
  SetVisible(_heroEffectGO, false);
  // In this state OnTick does nothing, so the card lies on its back until Play.
  _state = State::None;
  // Takes back what PlayNoAnim may have set for an earlier feeding.
  _useAnimation = true;
  SetShowOptions(Back);
  _timer.Start();
}

/// What appears grows: the burst from the middle, the front from the card's edge, as if it turned.
void HeroicSummonResultCell::SetShowOptions(int options) {
  const auto grow = [](const Ref<engine::SceneObject>& object, engine::Vector3 from, float seconds) {
    // Only what is still hidden grows, so a front that stays from one step to the next doesn't
    // start over. For this reason the calls to grow come before the SetVisible calls below.
    if (!object->ActiveSelf()) {
      object->Place().SetLocalScale(from);
      engine::TweenScale(object->Place(), engine::Vector3(1), seconds).SetEase(engine::Ease::OutBack);
    }
  };
  if ((options & Front) != 0 && _useAnimation) {
    grow(_imageFront, {0.1f, 1, 1}, 0.3f);
  }
  if ((options & Effect) != 0) {
    grow(_effectGO, {0.1f, 0.1f, 1}, 0.25f);
  }
  // Each layer follows its own bit, so a layer that isn't named disappears: Back | Effect keeps
  // the back under the burst, and Front alone takes both away.
  SetVisible(_imageBack, (options & Back) != 0);
  SetVisible(_effectGO, (options & Effect) != 0);
  SetVisible(_imageFront, (options & Front) != 0);
  SetVisible(_frameEffectGO, (options & FrameEffect) != 0);
}

void HeroicSummonResultCell::Enter(State state) {
  _state = state;
  _timer.Start();
}

void HeroicSummonResultCell::Play() {
  SoundManager::Instance().Create(PrefabPathConstant::SFX_HERO_SUMMON, nullptr);
  // The timer isn't started again. If Play comes 0.4 seconds after the feeding, the back stays for
  // 0.6 seconds more with the default of 1.
  _state = State::WaitBack;  // the back has been seen since the feeding
}

void HeroicSummonResultCell::PlayNoAnim() {
  SoundManager::Instance().Create(PrefabPathConstant::SFX_HERO_SUMMON, nullptr);
  // Set before SetShowOptions so that the front doesn't grow. It also stops OnTick, so none of the
  // callbacks is called on this way.
  _useAnimation = false;
  SetShowOptions(Front);
}

void HeroicSummonResultCell::OnTick() {
  if (!_useAnimation || !HasItem()) {
    return;
  }
  const HeroicSummonResultAnimationConfig& times = Item().animationConfig;
  switch (_state) {
    case State::WaitBack:
      if (_timer.duration() >= times.waitBackDuration) {
        SetShowOptions(Back | Effect);
        Enter(State::WaitEffect);
      }
      break;
    case State::WaitEffect:
      // With the defaults a hero's card turns after 0.75 * 0.3 = 0.225 seconds and others after
      // 0.3. The shorter wait has to be tested first.
      if (IsHero() && times.playHero && _timer.duration() > 0.75f * times.waitEffectDuration) {
        SetShowOptions(Front | FrameEffect);
        Enter(State::WaitTrail);
        if (Item().onPlayTrailAnimation) {
          // The burst has just been hidden, but its place still gives the middle of the card.
          Item().onPlayTrailAnimation(_effectGO->Place().Position());
        }
      } else if (_timer.duration() >= times.waitEffectDuration) {
        SetShowOptions(Effect | Front);
        UpdateEffect();
        Enter(State::WaitFront);
      }
      break;
    case State::WaitTrail:
      // Without this callback there is nothing to wait for, and the trail's step ends at the next
      // tick.
      if (Item().onPlayTrailAnimationEnd) {
        if (_timer.duration() <= times.waitTrailDuration) {
          break;
        }
        Item().onPlayTrailAnimationEnd();
      }
      SetShowOptions(Front);
      UpdateEffect();
      OnEnd();
      break;
    // No time is checked here: the burst and the front are seen together until the next tick,
    // which takes the burst away.
    case State::WaitFront:
      SetShowOptions(Front);
      OnEnd();
      break;
    case State::None:
    case State::End:
      break;
  }
}

void HeroicSummonResultCell::UpdateEffect() {
  if (_effectPool.IsEmpty()) {
    _effectPool.AddQualityEffects({_heroEffect1, _heroEffect2, _heroEffect3}, 1);
  }
  const auto* hero = IsHero() ? Item().data->heroData->HeroConfigCell : nullptr;
  SetVisible(_heroEffectGO, hero != nullptr);
  // For anything but a hero the empty key hides all three effects, so none is left from an earlier
  // feeding.
  _effectPool.Play(hero ? hero->SummonEffect() : "");
}

void HeroicSummonResultCell::OnEnd() {
  // Set before the callback, so that if the callback feeds this card again, the new state isn't
  // overwritten.
  _state = State::End;
  if (Item().onAnimationEnd) {
    Item().onAnimationEnd(*Item().data);
  }
}
