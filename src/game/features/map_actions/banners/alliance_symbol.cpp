// Shows the flag, the pattern and the glitter of an emblem.
#include "game/features/map_actions/banners/alliance_symbol.h"

#include "game/base/common_constant.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "util/mesh/u2d_sprite_mesh.h"
#include "util/sprites/sprite_manager.h"

// Draws an emblem from a flag index and a pattern index: one sprite for each, plus an effect
// chosen by the flag. SetSymbol clears the former emblem through RemoveSymbol before it loads the
// new one, so it can be called repeatedly on a pooled banner.
REGISTER_COMPONENT(PVPAllianceSymbol);

void PVPAllianceSymbol::Describe(engine::ComponentDescription<PVPAllianceSymbol>& type) {
  type.Field("imageFlag", &PVPAllianceSymbol::_imageFlag);
  type.Field("imagePattern", &PVPAllianceSymbol::_imagePattern);
}

std::string PVPAllianceSymbol::GetVfxPath(int32_t kind) {
  // Kinds count from 0 but the effects' names from 1: kind 0 gives vfx_kingdom_banner_01, kind 2
  // gives vfx_kingdom_banner_03.
  return kind >= 0 && kind < 3 ? "vfx_kingdom_banner_0" + std::to_string(kind + 1) : "";
}

void PVPAllianceSymbol::SetSymbol(int32_t flag, int32_t pattern) {
  RemoveSymbol();
  const auto show = [](const Ref<U2DSpriteMesh>& image, const auto& sprites, int32_t index) {
    // An index outside the table falls back to the first image, so neither table may be empty.
    const bool isKnown = index >= 0 && index < std::ssize(sprites);
    SpriteManager::Instance().LoadSprite(std::string(sprites[isKnown ? index : 0]), image, "sp_icon_missing");
  };
  show(_imageFlag, AllianceSymbolUtils::FLAG_IMAGES, flag);
  show(_imagePattern, AllianceSymbolUtils::PATTERN_IMAGES, pattern);
  // Flags share three effects in turn: flag 7 has kind 1 and gets vfx_kingdom_banner_02. A
  // negative flag can leave a negative remainder, for which the path is empty and no effect is
  // created.
  if (const std::string path = GetVfxPath(flag % 3); !path.empty()) {
    _eftInst.Create(path, PoolUsage::MAP, &_imageFlag->Place(), false);
  }
}

void PVPAllianceSymbol::RemoveSymbol() {
  SpriteManager::Instance().UnLoadSprite(_imageFlag);
  SpriteManager::Instance().UnLoadSprite(_imagePattern);
  _eftInst.Destroy();
}
