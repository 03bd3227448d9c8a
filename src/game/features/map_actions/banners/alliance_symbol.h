// PVPAllianceSymbol: an alliance's emblem on the kingdom map.
#pragma once

#include "framework/assets/visual_effect.h"

class U2DSpriteMesh;

class PVPAllianceSymbol : public engine::Component {
 public:
  // The parts of a symbol's code, a byte each.
  static int32_t GetFlag(int32_t code) { return code & 0xFF; }
  static int32_t GetShield(int32_t code) { return code >> 8 & 0xFF; }
  static int32_t GetPattern(int32_t code) { return code >> 16 & 0xFF; }
  static int32_t GetSymbol(int32_t flag, int32_t shield, int32_t pattern) {
    return (flag & 0xFF) | (shield & 0xFF) << 8 | (pattern & 0xFF) << 16;
  }
  /// Empty for a kind of flag that has no effect.
  static std::string GetVfxPath(int32_t kind);

  void SetSymbol(int32_t symbolCode) { SetSymbol(GetFlag(symbolCode), GetPattern(symbolCode)); }
  void SetSymbol(int32_t flag, int32_t pattern);
  void RemoveSymbol();

  static void Describe(engine::ComponentDescription<PVPAllianceSymbol>& type);

 private:
  Ref<U2DSpriteMesh> _imageFlag;
  Ref<U2DSpriteMesh> _imagePattern;
  EffectCreater _eftInst;
};
