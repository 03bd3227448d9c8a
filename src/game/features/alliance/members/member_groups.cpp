// Fills the groups of members and their rows.
#include "game/features/alliance/members/member_groups.h"

#include "data/db/user_info_ext.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/parts/alliance_name_input.h"
#include "game/features/alliance/parts/unfolding.h"

// Builds the member list as foldable groups, one for each listed title, with a row for each
// member. GroupOfTitle creates the groups and finds the one for a title; SetData of the group
// writes its header and makes rows only while it is unfolded. Each row reads its player from the
// user tables by id. A tap on a header fills the group anew in the other state, while
// UpdateOnlineStatus only refreshes the rows that exist.
REGISTER_PART(AllianceMemberItem);

void AllianceMemberItem::Describe(WindowDescription<Self>& part) {
  part.Size(0, 104);
  Pane card = part.CardRow().Name("p_member_slot").OnClick(&Self::OnClicked);
  card.Image(BIND(_imagePlayerPortrait, "p_member_portrait")).Size(80, 80);
  Pane lines = card.Column().Spacing(0);
  lines.Text(BIND(_textName, "p_text_name")).Bold();
  lines.Figure("id_battle_power", BIND(_textPower, "p_text_power_value")).Small();
  // Show(isOnline) picks a state by number, so the offline text must come first, for false, and
  // the online text second.
  Pane status = lines.States(BIND(_status)).Small();
  status.Text(BIND(_textLastOnlineTime, "p_text_status_offline"));
  status.Text("id_online").Name("p_text_status_online").Tinted(AcceptedColor);
  card.Image(BIND(_imageTitle, "p_member_badge")).Size(44, 44);
}

void AllianceMemberItem::SetData(int64_t userId, int64_t allianceId, int32_t title) {
  _userId = userId;
  _allianceId = allianceId;
  // May find nothing. The row then has no name and shows the placeholder portrait, but it still
  // opens the member's window, which needs only the ids.
  _userInfo = DBRefer::UserInfoDatabase().FindCell(userId);
  const auto figures = DBRefer::UserInfoExtDatabase().FindCell(userId);
  _textName->SetText(_userInfo ? _userInfo->name : "");
  _textPower->SetText(figures ? AmountFormat::Short(figures->battle_power) : "");
  ShowSprite(_imagePlayerPortrait, _userInfo ? _userInfo->PortraitPath() : "sp_icon_missing");
  ShowSprite(_imageTitle, AllianceTexts::BadgeOfTitle(title));
  UpdateOnlineStatus();
}

// Reads the player's entry kept by SetData, so it can be called again without filling the row
// anew. Without an entry the status stays as it was.
void AllianceMemberItem::UpdateOnlineStatus() {
  if (!_userInfo) {
    return;
  }
  const bool isOnline = _userInfo->IsOnline;
  _status->Show(isOnline);
  SetGray(_imagePlayerPortrait, !isOnline);
  if (!isOnline) {
    // The text is fixed at the moment of the call: a last login 600 seconds ago stays that until
    // the next update.
    _textLastOnlineTime->SetText(Utils::FormattedSecondsAgo(ServerTime::Now() - _userInfo->last_login));
  }
}

void AllianceMemberItem::OnClicked() {
  Open<AllianceMemberUIMediator>({.userId = _userId, .allianceId = _allianceId});
}

REGISTER_PART(AllianceSameTitleMemberContainer);

void AllianceSameTitleMemberContainer::DescribeHeader(Pane group) {
  Pane header = group.Row().Name("p_group_header").On("sp_card_dark").OnClick(&Self::OnHeaderClicked);
  // As with the status, the order counts: collapsed is state 0 and expanded state 1.
  Pane chevron = header.States(BIND(_chevron)).Size(28, 28);
  chevron.Image("sp_sign_right").Name("p_icon_chevron_collapsed").Size(28, 28);
  chevron.Image("sp_sign_down").Name("p_icon_chevron_expanded").Size(28, 28);
  header.Heading(BIND(_textAllianceRankValue, "p_text_alliance_rank_value")).Size(44, 0);
  header.Text(BIND(_textAllianceRank, "p_text_alliance_rank"));
  header.Amount("sp_icon_friends", BIND(_textMemberCount, "p_text_members_amount")).Fit();
}

void AllianceSameTitleMemberContainer::OnHeaderClicked() {
  // Goes through SetData with the same group, so the members are listed afresh at each tap.
  // SetData changes _isExpand, which is why the next line can ask it for the new state.
  SetData(_allianceId, _title, !_isExpand);
  if (_isExpand) {
    ShowUnfolded(Object());
  }
}

// The ids are stored even if the alliance isn't known, but then header, rows and _isExpand stay as
// they were.
void AllianceSameTitleMemberContainer::SetData(int64_t allianceId, int32_t title, bool expanded) {
  _allianceId = allianceId;
  _title = title;
  const auto alliance = ModuleRefer::AllianceModule().GetAllianceData(allianceId);
  if (!alliance) {
    return;
  }
  _isExpand = expanded;
  _textAllianceRankValue->SetText(AllianceTitle::TitleToRank(title));
  _textAllianceRank->SetText(alliance->GetTitleName(title));
  _chevron->Show(expanded);
  // Needed for a folded group too, since its header shows the number of members.
  const std::vector<int64_t> members = MembersOf(allianceId, title);
  _textMemberCount->SetText(std::to_string(members.size()));
  // An unfolded group without members hides its rows as well.
  SetVisible(_rows, expanded && !members.empty());
  _rows->Clear();
  // The condition on expanded leaves a folded group without rows; they are made when it is opened.
  for (size_t i = 0; expanded && i < members.size(); ++i) {
    _rows->Add<IAllianceMemberItem>().SetData(members[i], allianceId, title);
  }
}

std::vector<int64_t> AllianceSameTitleMemberContainer::MembersOf(int64_t allianceId, int32_t title) const {
  const AllianceModule& alliances = ModuleRefer::AllianceModule();
  std::vector<int64_t> uids;
  // Generic, so that it takes the entries of both lists below; they need only point to something
  // with a uid.
  const auto list = [&uids](const auto& entries) {
    for (const auto& entry : entries) {
      uids.push_back(entry->uid);
    }
  };
  // Candidates aren't members yet, so they come from the applications and not from the list of
  // members.
  title == AllianceTitle::CANDIDATE ? list(alliances.GetAllApplyMember(allianceId))
                                    : list(alliances.GetAllAllianceMembersWithTitle(allianceId, title));
  return uids;
}

// A folded group has no rows, so nothing happens for it; its rows get the current status when they
// are made.
void AllianceSameTitleMemberContainer::UpdateOnlineStatus() const {
  for (size_t i = 0; i < _rows->Count(); ++i) {
    _rows->At<IAllianceMemberItem>(i).UpdateOnlineStatus();
  }
}

// The first call adds all groups in the order of ListedTitles, so the place of a title there is
// also the place of its group. The list must therefore hold no other parts. The groups belong to
// it, and the result only points to one.
AllianceSameTitleMemberContainer* GroupOfTitle(PartList& groups, int32_t title) {
  while (groups.Count() < ListedTitles.size()) {
    groups.Add<AllianceSameTitleMemberContainer>();
  }
  // For a title that isn't listed the search ends at the size of ListedTitles, and the result is
  // null, which callers must expect.
  const auto place = static_cast<size_t>(std::ranges::find(ListedTitles, title) - ListedTitles.begin());
  return place < ListedTitles.size() ? &groups.At<AllianceSameTitleMemberContainer>(place) : nullptr;
}
