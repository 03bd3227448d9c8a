// The members of an alliance in groups by title, which fold and unfold.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "game/features/alliance/alliance_module.h"
#include "game/ui/kit.h"

class UserInfoDatabaseCell;

/// A row of a group: a part that also derives from this.
struct IAllianceMemberItem {
  virtual ~IAllianceMemberItem() = default;
  virtual void SetData(int64_t userId, int64_t allianceId, int32_t title) = 0;
  virtual void UpdateOnlineStatus() = 0;
};

/// The usual row. A tap on it opens the member's actions.
class AllianceMemberItem : public BaseComponent, public IAllianceMemberItem {
 public:
  using Self = AllianceMemberItem;
  static void Describe(WindowDescription<Self>& part);

  void SetData(int64_t userId, int64_t allianceId, int32_t title) override;
  void UpdateOnlineStatus() override;
  int64_t GetUserId() const { return _userId; }

 protected:
  virtual void OnClicked();

 private:
  Ref<engine::Image> _imagePlayerPortrait;
  Ref<engine::Image> _imageTitle;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textPower;
  Ref<StateSwitch> _status;
  Ref<engine::Text> _textLastOnlineTime;
  int64_t _userId = 0;
  int64_t _allianceId = 0;
  std::shared_ptr<UserInfoDatabaseCell> _userInfo;
};

/// One title's group. One with other rows derives from it, and its Describe is `DescribeWith<Row>(part)`; it
/// can also leave members out.
class AllianceSameTitleMemberContainer : public BaseComponent {
 public:
  using Self = AllianceSameTitleMemberContainer;
  static void Describe(WindowDescription<Self>& part) { DescribeWith<AllianceMemberItem>(part); }

  /// The title CANDIDATE lists the applicants.
  void SetData(int64_t allianceId, int32_t title, bool expanded);
  void UpdateOnlineStatus() const;
  bool IsExpand() const { return _isExpand; }

 protected:
  template <std::derived_from<IAllianceMemberItem> Row>
  static void DescribeWith(Pane part, int columns = 3) {
    Pane group = part.Column().Spacing(6);
    DescribeHeader(group);
    group.Repeat<Row>(BIND(_rows), columns);
  }
  virtual std::vector<int64_t> MembersOf(int64_t allianceId, int32_t title) const;

 private:
  static void DescribeHeader(Pane group);
  void OnHeaderClicked();

  Ref<engine::Text> _textAllianceRankValue;
  Ref<engine::Text> _textAllianceRank;
  Ref<engine::Text> _textMemberCount;
  Ref<StateSwitch> _chevron;
  Ref<PartList> _rows;
  int64_t _allianceId = 0;
  int32_t _title = 0;
  bool _isExpand = false;
};

/// The group of that title in a Repeat of groups, which gets all six at its first use; null for TEMP_LORD.
AllianceSameTitleMemberContainer* GroupOfTitle(PartList& groups, int32_t title);

/// The titles that have a group, in their order.
inline constexpr auto ListedTitles = [] {
  using Title = AllianceModule::AllianceTitle;
  return std::array{Title::LORD, Title::DUKE, Title::BARON, Title::KNIGHT, Title::VASSAL, Title::CANDIDATE};
}();
