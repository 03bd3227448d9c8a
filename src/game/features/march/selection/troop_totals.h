// TroopTotals: what the chosen troops come to, on a card below the beasts.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/kit/window.h"

class TroopSelection;

class TroopTotals : public BaseComponent {
 public:
  using Self = TroopTotals;
  static void Describe(WindowDescription<Self>& part);

  /// For marches that load something else than resources.
  void SetLoadIcon(const std::string& sprite);
  void Show(const TroopSelection& selection, int64_t load);

 private:
  Ref<engine::Text> _count;
  Ref<engine::Text> _power;
  Ref<engine::Image> _loadIcon;
  Ref<engine::Text> _load;
};
