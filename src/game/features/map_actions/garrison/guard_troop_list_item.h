// GuardTroopListItem: one garrisoned march, or an empty place, in the window about a building of the kingdom.
// The window is told what the buttons ask for.
#pragma once

#include "game/features/map_actions/garrison/troop_row.h"
#include "game/features/map_actions/garrison/troop_slot_data.h"

struct IGuardTroopListItemDelegate {
  virtual ~IGuardTroopListItemDelegate() = default;
  virtual void OnRecall(TroopSlotData& slot) = 0;
  virtual void OnRepatriate(TroopSlotData& slot) = 0;
  virtual void OnJoin(TroopSlotData& slot) = 0;
};

class GuardTroopListItem : public Part<TroopSlotData, TroopRow> {
 public:
  using Self = GuardTroopListItem;
  static void Describe(WindowDescription<Self>& part) { DescribeWith(part); }
  static int OptionsFor(TroopSlotStatus status);

  void SetDelegate(IGuardTroopListItemDelegate* itemDelegate) { _delegate = itemDelegate; }

 private:
  void OnFeed(const TroopSlotData& slot) override;
  std::vector<MarchUnitInfo> TroopsOfMarch() override { return Item().GetMarchDetail(); }
  void OnClick_btn_call_back() override;
  void OnClick_btn_repatriate() override;
  void OnClick_btn_tap_to_join() override;

  IGuardTroopListItemDelegate* _delegate = nullptr;
};
