// SuperMineTroopListItem: one place among the guards or gatherers in the window about a super mine.
#pragma once

#include "game/features/alliance_territory/super_mine/super_mine_slot.h"
#include "game/features/map_actions/garrison/troop_row.h"

class SuperMineData;

/// The window that lists the places.
struct ISuperMineListOwner {
  virtual ~ISuperMineListOwner() = default;
  // The mine whose places are listed. The rows dereference it at a click without a check, so it
  // must not be null by then.
  virtual std::shared_ptr<SuperMineData> GetListParam() const = 0;
  virtual void RefreshList() = 0;
  virtual void Close() = 0;
};

class SuperMineTroopListItem : public Part<SuperMineSlotData, TroopRow> {
 public:
  using Self = SuperMineTroopListItem;
  static void Describe(WindowDescription<Self>& part) { DescribeWith(part); }

  void SetOwner(ISuperMineListOwner* owner) { _owner = owner; }

 private:
  void OnFeed(const SuperMineSlotData& slot) override;
  // A set of flags joined by bitwise or, which SetShowOptions takes; it depends on the status and,
  // for an ally's guard, on the player's rights.
  static int OptionsFor(const SuperMineSlotData& slot);
  std::vector<MarchUnitInfo> TroopsOfMarch() override { return Item().GetMarchDetail(); }

  void OnClick_btn_call_back() override;
  void OnClick_btn_repatriate() override;
  void OnClick_btn_tap_to_join() override;
  void OnClick_btn_reinforce() override;
  Delegate<void()> OnDataChadnged(bool close);

  // Not owned. It must be set through SetOwner before the first click and stay alive as long as
  // the row can call it.
  ISuperMineListOwner* _owner = nullptr;
};
