// TroopRow: root of the rows in the windows about what players hold together on the map. A row shows one
// march that stays there, with its troops under a tap, or a place that is free for the player's own troops.
#pragma once

#include "data/db/march.h"
#include "game/ui/kit.h"

class MarchDetailLayout;

class TroopRow : public BaseComponent {
 public:
  using Self = TroopRow;
  /// Fills a list of such rows anew. Those that are unfolded stay so, wherever they stand then.
  static void Refill(PartList& rows, const Delegate<void()>& fill);
  /// Bits. None of them hides the row.
  enum ShowOption {
    None = 0,
    canExpand = 1,
    Joined = 2,
    Empty = 4,
    Lock = 8,
    Unique = 16,
    Recall = 32,
    Reinforce = 64,
    Repatriate = 128
  };

 protected:
  static void DescribeWith(Pane part);

  void SetShowOptions(int option);
  bool CheckOption(ShowOption option) const { return _option & option; }
  /// `status` is a text, not a key.
  void ShowMarch(const std::string& index, const MarchDatabaseCell& march, const std::string& status);

  /// Asked for when the row is unfolded.
  virtual std::vector<MarchUnitInfo> TroopsOfMarch() = 0;
  virtual void OnClick_btn_call_back() = 0;
  virtual void OnClick_btn_repatriate() = 0;
  virtual void OnClick_btn_tap_to_join() = 0;
  virtual void OnClick_btn_reinforce() {}

 private:
  static void DescribeMarch(Pane joined);
  void ShowExpanded(bool isExpanded);
  void OnClick_slot_header();

  Ref<engine::SceneObject> _slotJoinedGO;
  Ref<engine::SceneObject> _slotEmptyGO;
  Ref<engine::SceneObject> _slotLockGO;
  Ref<engine::SceneObject> _slotUniqueGO;
  Ref<engine::Text> _valueIndex;
  Ref<engine::Image> _iconAvater;
  Ref<engine::Text> _valuePlayerName;
  Ref<engine::Text> _valueTroops;
  Ref<engine::Text> _textStatus;
  Ref<engine::Image> _iconBeast;
  Ref<engine::SceneObject> _noBeastGO;
  Ref<engine::SceneObject> _btnCallBackGO;
  Ref<engine::SceneObject> _btnReinforceGO;
  Ref<engine::SceneObject> _btnRepatriateGO;
  Ref<engine::SceneObject> _iconChevronCollapsedGO;
  Ref<engine::SceneObject> _iconChevronExpandedGO;
  Ref<engine::SceneObject> _slotExpandGO;
  Ref<MarchDetailLayout> _troopLayout;
  int _option = None;
  int64_t _marchId = 0;  // 0 for a free place
  bool _isExpanded = false;
};
