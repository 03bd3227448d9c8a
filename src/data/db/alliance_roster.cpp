// Members of alliances, and those who ask to join.
#include "data/db/alliance_roster.h"

// Finds alliance members and open join requests by filtering rows, but answers which alliance a
// player is in from an index by uid. NotifyPropertiesChanged rebuilds that index, so GetAllianceId
// reflects the rows as they were at the last notification.
std::vector<std::shared_ptr<AllianceRosterDatabaseCell>> AllianceRosterDatabase::GetAllAllianceMembers(
    int64_t allianceId) const {
  return All(
      [allianceId](const AllianceRosterDatabaseCell& member) { return member.alliance_id == allianceId; });
}

std::vector<std::shared_ptr<AllianceRosterDatabaseCell>>
AllianceRosterDatabase::GetAllAllianceMembersWithTitle(int64_t allianceId, int32_t title) const {
  return All([=](const AllianceRosterDatabaseCell& member) {
    return member.alliance_id == allianceId && member.title == title;
  });
}

int64_t AllianceRosterDatabase::GetAllianceId(int64_t uid) const {
  const auto found = _allianceByUid.find(uid);
  // 0 means that the index has no entry for the player.
  return found == _allianceByUid.end() ? 0 : found->second;
}

void AllianceRosterDatabase::NotifyPropertiesChanged() {
  // Starting from an empty index keeps players whose rows are gone from holding on to their old
  // alliance.
  _allianceByUid.clear();
  for (const AllianceRosterDatabaseCell* member : Rows()) _allianceByUid[member->uid] = member->alliance_id;
}

bool AllianceInviteApplyDatabase::IsApplied(int64_t allianceId) const {
  return Any([allianceId](const AllianceInviteApplyDatabaseCell& row) {
    return row.alliance_id == allianceId &&
           row.status == static_cast<int32_t>(AllianceInviteApplyDatabaseCell::Status::ASKING);
  });
}
