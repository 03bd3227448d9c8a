// RallySlot: one numbered place of a rally, which a member holds, or which is free or locked.
#pragma once

#include <memory>

#include "game/features/military/wars/war_data.h"
#include "game/ui/kit.h"

class MarchBeastDetailLayout;
class MarchDetailLayout;
class WarMemberPicture;

struct RallySlotData {
  enum class Kind { Member, Empty, Lock };

  std::shared_ptr<IRallyData> rally;
  int32_t index = 0;  // from 1
  Kind kind = Kind::Empty;
  WarMember member{};
  bool isOpen = false;
};

/// A member in one line.
class RallyMemberSlot : public Part<WarMember> {
 public:
  using Self = RallyMemberSlot;
  static void Describe(WindowDescription<Self>& part);

  void SetOpen(bool isOpen);

 private:
  enum class Way { Marching, Arrived };

  void OnFeed(const WarMember& member) override;
  void RefreshTime();
  void OnSpeedUp();

  Ref<WarMemberPicture> _playerIcon;
  Ref<engine::Text> _playerName;
  Ref<engine::Text> _troopCounts;
  Ref<engine::Image> _beastIcon;
  Ref<StateSwitch> _way;
  Ref<engine::Slider> _marchProgress;
  Ref<engine::Text> _remainTime;
  Ref<engine::Button> _speedButton;
  Ref<StateSwitch> _chevron;
};

/// His beast and troops.
class RallyMemberSlotEx : public Part<RallySlotData> {
 public:
  using Self = RallyMemberSlotEx;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const RallySlotData& slot) override;
  void OnRepatriated();

  Ref<MarchBeastDetailLayout> _beastSlot;
  Ref<MarchDetailLayout> _content;
  Ref<engine::Button> _repatriateButton;
};

/// Lets the player join, unless something speaks against it.
class RallyEmptySlot : public Part<IRallyData> {
 public:
  using Self = RallyEmptySlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const IRallyData& rally) override;
  void OnJoin();

  Ref<engine::Button> _onJoinButton;
  Ref<PriceTag> _stamina;
};

/// A place that no member can take yet.
class RallyLockSlot : public Part<IRallyData> {
 public:
  using Self = RallyLockSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const IRallyData&) override {}
  void OnLockClickHandler();
};

class RallySlot : public Part<RallySlotData> {
 public:
  using Self = RallySlot;
  static void Describe(WindowDescription<Self>& part);

  /// The member whose troops are unfolded; 0 for none.
  int64_t OpenMember() const { return _isOpen ? Item().member.Uid : 0; }

 private:
  void OnFeed(const RallySlotData& slot) override;
  void OnExpandItem();
  void SetOpen(bool isOpen);

  Ref<engine::Text> _index;
  Ref<StateSwitch> _kinds;
  Ref<RallyMemberSlot> _memberSlot;
  Ref<RallyEmptySlot> _emptySlot;
  Ref<RallyLockSlot> _lockSlot;
  Ref<RallyMemberSlotEx> _memberExSlot;
  bool _isOpen = false;
};
