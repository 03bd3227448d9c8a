// The tips of the dungeon's items: what one is worth and what can be done with it, beside the piece that it
// would replace.
#pragma once

#include "game/features/dungeon_run/backpack/backpack_tip_data.h"
#include "game/ui/kit.h"

class BeastDungeonBackpackUseItemEvent;
class BenefitListComponent;

class BeastDungeonBackpackTipComponent : public BaseComponent {
 public:
  using Self = BeastDungeonBackpackTipComponent;

  void Show(std::shared_ptr<const BeastDungeonBackpackTipData> data);
  /// One of its buttons was tapped since the item has been chosen.
  bool IsDealtWith() const { return _isDealtWith; }
  static void Describe(WindowDescription<Self>& part);

 private:
  using Action = void (IBeastDungeonBackpackAction::*)(int64_t, const Lockable&);
  void Act(Action action, const Ref<engine::Button>& button);
  void OnClick_btn_remove() { Act(&IBeastDungeonBackpackAction::OnRemove, _btnRemove); }
  void OnClick_btn_equip() { Act(&IBeastDungeonBackpackAction::OnEquip, _btnEquip); }
  void OnClick_btn_replace() { Act(&IBeastDungeonBackpackAction::OnReplace, _btnReplace); }
  void OnClick_btn_use() { Act(&IBeastDungeonBackpackAction::OnUse, _btnUse); }

  Ref<engine::Text> _textTitle;
  Ref<engine::SceneObject> _topInfoGO;
  Ref<engine::Text> _textType;
  Ref<engine::SceneObject> _tagEquippedGO;
  Ref<engine::Text> _textDiscription;
  Ref<BenefitListComponent> _benefitListComponent;
  Ref<engine::Button> _btnRemove;
  Ref<engine::Button> _btnEquip;
  Ref<engine::Button> _btnReplace;
  Ref<engine::Button> _btnUse;
  std::shared_ptr<const BeastDungeonBackpackTipData> _data;
  bool _isDealtWith = false;
};

/// Whose tip is shown.
struct DungeonTipSource {
  std::shared_ptr<IBeastDungeonItemTip> handler;
  int64_t key = 0;  // of an entry; the id serves when it is 0
  int32_t id = 0;
  Delegate<void()> onClose;
};

/// Both tips. It closes by itself when something is done with the item.
class BeastDungeonBackpackTipViewComponent : public BaseComponent {
 public:
  using Self = BeastDungeonBackpackTipViewComponent;

  /// Closes the tip that is open. False when the source has nothing to tell.
  bool Show(DungeonTipSource source);
  void Close();
  /// After an answer: that item is done with, but one that was chosen meanwhile stays, as it is now.
  void Refresh();
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  bool ShowTips();
  void OnUseItemEnd(const BeastDungeonBackpackUseItemEvent& event);

  Ref<BeastDungeonBackpackTipComponent> _tip1;
  Ref<BeastDungeonBackpackTipComponent> _tip2;
  DungeonTipSource _source;
  bool _isOpen = false;
};
