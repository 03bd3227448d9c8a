// Counts that turn red, and effects that end themselves.
#include "game/features/beast/beast_looks.h"

#include "game/base/common_constant.h"
#include "util/scene/scene_behaviours.h"

namespace BeastLooks {

std::string OwnedOfNeeded(int64_t owned, int64_t needed, std::string (*format)(int64_t)) {
  const std::string count = format(owned);
  return (owned < needed ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, count) : count) + "/" +
         format(needed);
}

void PlayEffect(EffectCreater& effect, const std::string& name, engine::Transform& place,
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

}  // namespace BeastLooks
