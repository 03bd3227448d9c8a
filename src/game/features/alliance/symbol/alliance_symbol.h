// AllianceSymbol: an alliance's banner, drawn from its symbol code.
//
//   pane.Part(BIND(_symbol)).Size(72, 96);
//   _symbol->SetSymbol(alliance->symbol_code);
#pragma once

#include <array>
#include <cstdint>

#include "engine/ui/widgets_fwd.h"
#include "framework/assets/visual_effect.h"
#include "framework/ui/base_component.h"

namespace AllianceSymbolUtils {

inline constexpr std::array FLAG_IMAGES = {
    "sp_alliance_banner_background_01", "sp_alliance_banner_background_02",
    "sp_alliance_banner_background_03", "sp_alliance_banner_background_01",
    "sp_alliance_banner_background_02", "sp_alliance_banner_background_03"};

inline constexpr std::array PATTERN_IMAGES = {
    "sp_alliance_banner_foreground_01", "sp_alliance_banner_foreground_02",
    "sp_alliance_banner_foreground_03", "sp_alliance_banner_foreground_04",
    "sp_alliance_banner_foreground_05", "sp_alliance_banner_foreground_06",
    "sp_alliance_banner_foreground_07", "sp_alliance_banner_foreground_08",
    "sp_alliance_banner_foreground_09", "sp_alliance_banner_foreground_10",
    "sp_alliance_banner_foreground_11", "sp_alliance_banner_foreground_12"};

}  // namespace AllianceSymbolUtils

class AllianceSymbol : public BaseComponent {
 public:
  using Self = AllianceSymbol;
  static void Describe(WindowDescription<Self>& part);

  // A code has a byte each for the flag, the shield and the pattern. The shield is not drawn.
  static constexpr int32_t GetFlag(int32_t symbol) { return symbol & 0xFF; }
  static constexpr int32_t GetShield(int32_t symbol) { return symbol >> 8 & 0xFF; }
  static constexpr int32_t GetPattern(int32_t symbol) { return symbol >> 16 & 0xFF; }
  static constexpr int32_t GetSymbol(int32_t flag, int32_t shield, int32_t pattern) {
    return (flag & 0xFF) | (shield & 0xFF) << 8 | (pattern & 0xFF) << 16;
  }

  void SetSymbol(int32_t code) { SetSymbol(GetFlag(code), GetPattern(code)); }
  void SetSymbol(int32_t flag, int32_t pattern);
  /// Lets the sprites and the effect go, as the end of the part does.
  void RemoveSymbol();
  void Release() override { RemoveSymbol(); }

 private:
  void OnBound() override;
  void OnDestroy() override { RemoveSymbol(); }

  Ref<engine::Image> _imageFlag;
  Ref<engine::Image> _imagePattern;
  EffectCreater _effect;
};
