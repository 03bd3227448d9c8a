// LordTalentCell: one talent group with its picture, tier, level and name. The trees and both dialogs show
// it.
#pragma once

#include "framework/ui/kit/window.h"
#include "game/ui/topology/topology_ui.h"

/// It is fed the group's id.
class LordTalentCell : public Part<int32_t>, public ITopologyNode {
 public:
  using Self = LordTalentCell;
  static constexpr const char* Prefab = "child_talent_player";
  static void Describe(WindowDescription<Self>& cell);

  void Refresh() override;
  /// Shows the level of that talent instead of the player's.
  void OnlyShowLevel(int32_t talentId);
  /// The same, against the group's highest level.
  void SetSpecial(int32_t talentId);
  /// Leaves the bare picture, which takes no taps.
  void StopViewDetail();
  void SetInteracable(bool isInteractable);
  void Release() override;

  /// Runs before a tap opens the group's information.
  Delegate<void()> OnViewDetailHandler;

  // What the tree view asks.
  int32_t Row() const override;
  TopologyNodeData* Node() const override { return _node; }
  void SetNode(TopologyNodeData* node) override { _node = node; }
  bool IsLock() const override;
  bool IsLock(int32_t parent) const override;
  bool IsThrough(int32_t parent) const override;
  void SetPosition(engine::Vector3 position) override { Place().SetLocalPosition(position); }
  engine::Vector3 GetPosition() const override { return Place().LocalPosition(); }
  void Active() override {}
  void Freeze() override {}

 private:
  void OnFeed(const int32_t& groupId) override;
  void OnViewDetail();

  Ref<engine::Button> _talentButton;
  Ref<engine::Image> _normalBg;
  Ref<engine::Image> _specialBg;
  Ref<engine::Image> _talentIcon;
  Ref<engine::Image> _lock;
  Ref<engine::SceneObject> _talentTierGo;
  Ref<engine::Text> _talentTier;
  Ref<engine::SceneObject> _talentLevelGo;
  Ref<engine::Text> _talentLevel;
  Ref<engine::Text> _talentName;

  TopologyNodeData* _node = nullptr;
  bool _canViewDetail = true;
};
