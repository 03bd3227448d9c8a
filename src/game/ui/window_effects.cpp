// The effect ends itself with its animation.
#include "game/ui/window_effects.h"

#include "engine/scene/transform.h"
#include "framework/core/listeners.h"
#include "game/base/common_constant.h"
#include "util/scene/scene_behaviours.h"

void PlayWindowEffect(EffectCreater& effect, const std::string& name, engine::Transform& place,
                      Delegate<void()> onEnd) {
  // `effect` is a member of whoever owns `place`, so it lasts as long as that does.
  const auto end = Weakly(&place, [&effect, onEnd] {
    const Delegate<void()> tell = onEnd;
    effect.Destroy();
    tell();
  });
  const auto awaitEnd = [&effect, end, layer = place.Object().Layer()] {
    engine::SceneObject* object = effect.Effect() ? effect.Effect()->AttachedObject() : nullptr;
    if (auto* handler = object ? object->Get<AnimationEndEventHandler>() : nullptr) {
      object->SetLayer(layer, true);
      handler->onAnimationEnd = end;
    } else {
      end();
    }
  };
  effect.Destroy();
  effect.Create("Prefab/Vfx/" + name, PoolUsage::HUD, &place, awaitEnd, false);
}
