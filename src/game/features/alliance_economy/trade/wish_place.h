// AllianceWishPlace: one of the six places in which a member's request for an item stands. Four are free; the
// last two show a lock while they are empty.
#pragma once

#include "game/features/alliance_economy/trade/alliance_trade_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/kit.h"

struct AllianceWishPlaceData {
  AllianceTradeModule::Wish wish;  // null for an empty place
  bool isLocked = false;
  bool isChosen = false;
  Delegate<void(const AllianceTradeDatabaseCell&)> onTap;

  static constexpr int32_t Places = 6;
  static std::vector<AllianceWishPlaceData> Of(
      const AllianceTradeModule::Wishes& wishes, int64_t chosenItem,
      const Delegate<void(const AllianceTradeDatabaseCell&)>& onTap);
};

class AllianceWishPlace : public Part<AllianceWishPlaceData> {
 public:
  using Self = AllianceWishPlace;
  static void Describe(WindowDescription<Self>& part);

 private:
  enum class Case { Wish, Free, Locked };

  void OnFeed(const AllianceWishPlaceData& place) override;

  Ref<engine::SceneObject> _chosen;
  Ref<StateSwitch> _cases;
  Ref<BaseIcon> _icon;
};
