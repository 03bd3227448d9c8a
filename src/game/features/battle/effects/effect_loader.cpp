// Loads effects through the pool of the scene that is shown.
#include "game/features/battle/effects/effect_loader.h"

#include "engine/animation/tween.h"
#include "engine/render/scene_renderer.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "game/base/common_constant.h"
#include "game/shell/scene_states.h"

// Lets templates load an effect below their own object, and run a shader's float over time.
// EffectLoader keeps the request while the effect is being made, and its callback then replaces
// the request with the effect, so DestroyEffect can deal with either stage. AnimationShaderControl
// waits, starts a tween, and writes each of its values to the targets' materials.
REGISTER_COMPONENT(EffectLoader);
REGISTER_COMPONENT(AnimationShaderControl);

namespace {

constexpr const char* CollectionChannel = "item collection";

const char* PoolOfCurrentState() {
  const StateMachine& game = GameFacade::Instance().GameStateMachine();
  // Any state other than the kingdom and the battle counts as the city.
  return game.IsIn<KingdomState>()  ? PoolUsage::MAP
         : game.IsIn<BattleState>() ? PoolUsage::BATTLE
                                    : PoolUsage::CITY;
}

}  // namespace

void EffectLoader::Describe(engine::ComponentDescription<EffectLoader>& type) {
  type.Field("effect", &EffectLoader::effect);
  type.Field("createAtStart", &EffectLoader::createAtStart);
}

void EffectLoader::OnBegin() {
  if (createAtStart) {
    Create();
  }
}

void EffectLoader::OnDestroy() {
  if (_request) {
    _request->cancel = true;
  }
}

void EffectLoader::LoadEffect() {
  NLogger::LogChannel(CollectionChannel, "create effect {0}", effect);
  Create();
}

void EffectLoader::Create() {
  const auto keep = [self = Ref(this)](bool, IVisualEffect* made) {
    // The loader may be gone before its effect is made. The Ref is empty then, and the effect is
    // given back, since nobody is left to end it.
    if (self) {
      self->_effect = made;
      self->_request = nullptr;
    } else {
      VisualEffectManager::Instance().Destroy(made);
    }
  };
  _request = VisualEffectManager::Instance().Create(effect, PoolOfCurrentState(), &Place(), keep, false);
}

void EffectLoader::DestroyEffect() {
  // Both fields are emptied as they are read, so a second call finds no request to cancel and no
  // effect to end twice.
  if (const auto request = std::exchange(_request, nullptr)) {
    NLogger::Log("when load effect {0},destroy happened and not created", effect);
    request->cancel = true;
    NLogger::WarnChannel(CollectionChannel, "when destroy,effect {0} not created", effect);
  }
  VisualEffectManager::Instance().Destroy(std::exchange(_effect, nullptr).Get());
}

void AnimationShaderControl::Describe(engine::ComponentDescription<AnimationShaderControl>& type) {
  type.Field("targets", &AnimationShaderControl::targets);
  type.Field("propertyName", &AnimationShaderControl::propertyName);
  type.Field("delayTime", &AnimationShaderControl::delayTime);
  type.Field("duration", &AnimationShaderControl::duration);
  type.Field("from", &AnimationShaderControl::from);
  type.Field("to", &AnimationShaderControl::to);
}

void AnimationShaderControl::OnBegin() {
  // The delay counts real time, so a change of the game's time scale does not stretch it.
  engine::DelayedCall(this, delayTime, To<&AnimationShaderControl::Run>(this)).SetRealTime();
}

void AnimationShaderControl::Run() {
  engine::TweenValue(this, from, to, duration, To<&AnimationShaderControl::Apply>(this));
}

void AnimationShaderControl::Apply(float value) {
  for (const auto& target : targets) {
    // Targets that are gone or have no renderer are skipped, so one of them may be destroyed while
    // the tween runs.
    if (auto* renderer = target ? target->Get<engine::SceneRenderer>() : nullptr) {
      renderer->OwnMaterial().SetFloat(propertyName, value);
    }
  }
}
