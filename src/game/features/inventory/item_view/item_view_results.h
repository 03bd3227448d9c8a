// The windows that celebrate a forged item, an activated drawing and an upgrade.
#pragma once

#include <optional>
#include <string>

#include "data/drawing_item_config.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/ui/benefits/benefit_lists.h"
#include "game/ui/icons/icon_of.h"

struct ItemViewResultParameter {
  IconOf::Data iconData;
  std::optional<ItemBenefitIncreaseData> benefitInc;
  std::string buttonString;  // a finished text
  Delegate<void()> buttonCallBack;

  // The usual results: `Open<ItemViewUpgradeUIMediator>(ItemViewResultParameter::Upgraded(row))`.
  static ItemViewResultParameter Forged(const IDrawingItemConfig& level, std::string buttonString,
                                        Delegate<void()> insert);
  static ItemViewResultParameter Activated(int32_t drawingId);
  /// From that level to its next one.
  static ItemViewResultParameter Upgraded(const IDrawingItemConfig& former);
};
DECLARE_WINDOW(ItemViewForgeUIMediator, ItemViewResultParameter);
DECLARE_WINDOW(ItemViewUnlockUIMediator, ItemViewResultParameter);
DECLARE_WINDOW(ItemViewUpgradeUIMediator, ItemViewResultParameter);

ItemBenefitIncreaseData BenefitsOfLevel(const IDrawingItemConfig& level);
/// A level beside its next one; the top level stands alone.
ItemBenefitIncreaseData BenefitsToNextLevel(const IDrawingItemConfig& level);
