// GuardTroopListItem: one garrisoned march, or an empty place, in the window about a building on the map. A tap unfolds
// its troops. The window is told what the buttons ask for.
#pragma once

#include "game/features/map_actions/garrison/troop_slot_data.h"
#include "game/ui/kit.h"

class MarchDetailLayout;

struct IGuardTroopListItemDelegate {
  virtual ~IGuardTroopListItemDelegate() = default;
  virtual void OnRecall(TroopSlotData& slot) = 0;
  virtual void OnRepatriate(TroopSlotData& slot) = 0;
  virtual void OnJoin(TroopSlotData& slot) = 0;
};

class GuardTroopListItem : public Part<TroopSlotData> {
 public:
  using Self = GuardTroopListItem;
  /// Bits.
  enum ShowOption { None = 0, canExpand = 1, Joined = 2, Empty = 4, Recall = 8, Repatriate = 16 };

  static void Describe(WindowDescription<Self>& part);
  static int OptionsFor(TroopSlotStatus status);

  void SetDelegate(IGuardTroopListItemDelegate* itemDelegate) { _delegate = itemDelegate; }

 private:
  void OnFeed(const TroopSlotData& slot) override;
  void SetShowOptions(int option);
  void UpdateInfo(const TroopSlotData& slot);
  void ShowExpanded(bool isExpanded);

  void OnClick_slot_header();
  void OnClick_btn_call_back();
  void OnClick_btn_repatriate();
  void OnClick_btn_tap_to_join();

  Ref<engine::SceneObject> _slotJoinedGO;
  Ref<engine::SceneObject> _slotEmptyGO;
  Ref<engine::Text> _valueIndex;
  Ref<engine::Image> _iconAvater;
  Ref<engine::Text> _valuePlayerName;
  Ref<engine::Text> _valueTroops;
  Ref<engine::SceneObject> _iconBeastGO;
  Ref<engine::SceneObject> _noBeastGO;
  Ref<engine::SceneObject> _btnCallBackGO;
  Ref<engine::SceneObject> _btnRepatriateGO;
  Ref<engine::SceneObject> _iconChevronCollapsedGO;
  Ref<engine::SceneObject> _iconChevronExpandedGO;
  Ref<engine::SceneObject> _slotExpandGO;
  Ref<MarchDetailLayout> _troopLayout;
  int _option = None;
  bool _isExpanded = false;
  IGuardTroopListItemDelegate* _delegate = nullptr;
};
