// The entries of the war list: who attacks whom, how far the war has come, and the way to its details.
#pragma once

#include "game/features/military/wars/war_data.h"
#include "game/ui/kit.h"

class CoordinateJumper;
class RallyTargetSlot;
class WarMemberPicture;

/// One of two opponents.
class WarListMemberSlot : public Part<WarMember> {
 public:
  using Self = WarListMemberSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const WarMember& member) override;

  Ref<WarMemberPicture> _playerIcon;
  Ref<engine::Text> _playerName;
  Ref<CoordinateJumper> _coord;
};

struct WarListEntry {
  std::shared_ptr<IWarData> war;
};

/// What all entries have.
class WarListBaseSlot : public ListCell<WarListEntry> {
 public:
  using Self = WarListBaseSlot;

 protected:
  static void DescribeProgress(Pane place);
  void OnFeed(const WarListEntry& entry) override;
  void ShowTitle(const char* defense, const char* offense);
  void RefreshProgress();
  const IWarData& War() const { return *Item().war; }

  Ref<engine::Text> _title;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _remainTime;
};

class WarListOneVSOneSlot : public WarListBaseSlot {
 public:
  using Self = WarListOneVSOneSlot;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const WarListEntry& entry) override;

  Ref<WarListMemberSlot> _left;
  Ref<WarListMemberSlot> _right;
};

struct WarListRallyGroupData {
  bool IsDefense = false;
  WarMember Leader{};
  int32_t MemberCount = 0;  // the leader too
  WarMembers MemberDetails{};
  bool showFackMember = false;  // placeholders, and not the members' faces
  bool areMembersShown = true;
};

/// One side of a rally: its leader and the faces of up to five members.
class WarListRallyGroup : public Part<WarListRallyGroupData> {
 public:
  using Self = WarListRallyGroup;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const WarListRallyGroupData& group) override;

  Ref<WarMemberPicture> _playerIcon;
  Ref<engine::Text> _playerName;
  Ref<engine::Text> _memberCount;
  Ref<PartList> _subMemberContainer;
  Ref<engine::Text> _more;
};

/// A rally of the alliance or against it, and the tearing down of a fortress.
class WarListRallySlot : public WarListBaseSlot {
 public:
  using Self = WarListRallySlot;
  static void Describe(WindowDescription<Self>& cell);

 protected:
  virtual void ShowSides(const IRallyData& rally);
  virtual void OnViewDetail();

  Ref<WarListRallyGroup> _aboveGroup;
  Ref<WarListRallyGroup> _bottomGroup;

 private:
  void OnFeed(const WarListEntry& entry) override;

  Ref<RallyTargetSlot> _target;
  Ref<StateSwitch> _phase;
  Ref<engine::Text> _demolishText;
  Ref<engine::Button> _viewDetail;
};

/// A rally of rebels, of which only the numbers of members are known.
class WarListRebelRallySlot : public WarListRallySlot {
 public:
  using Self = WarListRebelRallySlot;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<WarListRallySlot>(); }

 private:
  void ShowSides(const IRallyData& rally) override;
  void OnViewDetail() override;
};

/// An attack of rebels: a single march or a rally.
class WarListEventSlot : public ListCell<WarListEntry> {
 public:
  using Self = WarListEventSlot;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const WarListEntry& entry) override;

  Ref<StateSwitch> _kinds;
  Ref<WarListOneVSOneSlot> _march;
  Ref<WarListRebelRallySlot> _rebelRally;
};
