// HeadquaterModule: the kingdom's headquarters. All that it tells is read from the rows at that moment.
#pragma once

#include <cstdint>
#include <string>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class KingdomWarFlagConfigCell;

enum class RoleInHeadquater { NO_KING_ALLIANCE_LEADER = 0, CHIEF = 1, CITIZEN = 2 };

/// Who holds a title.
struct TitleRecord {
  int64_t uid = 0;  // 0 for nobody
  int64_t cd = 0;   // when it may next be given, server seconds

  void ReadJson(const Json& token);
};

class HeadquaterModule : public BaseModule {
 public:
  using TitleRecords = OrderedMap<int64_t, TitleRecord>;  // by title; one that was never given is missing

  static constexpr const char* ChannelName = "Headquater";

  /// Which picture of a kingdom flag this client shows; from the login answer.
  int32_t kingdomWarFlagGroup = 0;

  void OnRegister() override;

  /// The player's role in his own kingdom.
  RoleInHeadquater GetRoleInHeadquater() const;
  bool IsInSameHeadquater(int64_t uid) const;

  /// The title that the king has given a player; 0 for none.
  int64_t GetTitleForUid(int64_t kid, int64_t uid) const;
  TitleRecords GetTitleRecord(int64_t kid) const;

  bool HasChief(int64_t kid) const;
  /// "Chief: [TAG]Name"
  std::string GetChiefName(int64_t kid) const;
  std::string GetChiefAllianceName(int64_t kid) const;

  /// "North#12" for a kingdom that has been given a name, else its number.
  std::string GetZoneName(int64_t kid) const;
  /// Seconds until the name may be changed again.
  int64_t GetZoneNameCD(int64_t kid) const;
  /// "kingdom_rename_result" tells whether the server has agreed.
  SentRequest ChangeZoneName(const std::string& text);

  std::string GetBoardText(int64_t kid) const;
  void SetAnnouncement(const std::string& content, Lockable lockable);

  /// Null for a kingdom without a flag.
  const KingdomWarFlagConfigCell* GetHeadquarterFlag(int64_t kid) const;
  int64_t GetCoinValue(int64_t kid) const;

  /// Turns the view to the throne of a kingdom: to the lock that holds its monsters, or to its middle.
  void GotoLocation(int64_t kid) const;
};
