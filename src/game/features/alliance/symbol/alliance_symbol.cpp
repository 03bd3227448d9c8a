// Draws an alliance's banner.
#include "game/features/alliance/symbol/alliance_symbol.h"

#include "game/base/common_constant.h"
#include "game/base/prefab_path_constant.h"
#include "game/ui/kit.h"

// Draws a banner from a flag image, a pattern image over it and a visual effect on the flag. Until
// SetSymbol is called, the first flag and pattern are shown without an effect. RemoveSymbol gives
// up all three.
REGISTER_PART(AllianceSymbol);

void AllianceSymbol::Describe(WindowDescription<Self>& part) {
  part.Prefab(PrefabPathConstant::CHILD_ALLIANCE_BANNER).Size(72, 96);
  Pane flag = part.Stack().Image(BIND(_imageFlag, "p_alliance_banner_background")).Grow();
  flag.Image(BIND(_imagePattern, "p_alliance_banner_foreground"));
}

void AllianceSymbol::OnBound() {
  engine::RectOf(_imagePattern->Object())->SetAnchors({0.22f, 0.36f}, {0.78f, 0.8f});
  ShowSprite(_imageFlag, AllianceSymbolUtils::FLAG_IMAGES.front());
  ShowSprite(_imagePattern, AllianceSymbolUtils::PATTERN_IMAGES.front());
}

void AllianceSymbol::SetSymbol(int32_t flag, int32_t pattern) {
  const auto spriteAt = [](const auto& sprites, int32_t index) {
    // A part without an image of its own falls back to the first: flag 9 is beyond the six flags
    // and gives index 0.
    return sprites[index >= 0 && index < std::ssize(sprites) ? static_cast<size_t>(index) : 0];
  };
  ShowSprite(_imageFlag, spriteAt(AllianceSymbolUtils::FLAG_IMAGES, flag));
  ShowSprite(_imagePattern, spriteAt(AllianceSymbolUtils::PATTERN_IMAGES, pattern));

  constexpr std::array effects{PrefabPathConstant::VFX_UI_BANNER_01, PrefabPathConstant::VFX_UI_BANNER_02,
                               PrefabPathConstant::VFX_UI_BANNER_03};
  if (flag >= 0) {
    _effect.Destroy();
    // Flags take the three effects in turn, so 0 and 3 share the first. The former effect is
    // destroyed before its successor is created.
    _effect.Create(effects[static_cast<size_t>(flag) % effects.size()], PoolUsage::HUD, &_imageFlag->Place(),
                   false);
  }
}

void AllianceSymbol::RemoveSymbol() {
  ReleaseSprite(_imageFlag);
  ReleaseSprite(_imagePattern);
  _effect.Destroy();
}
