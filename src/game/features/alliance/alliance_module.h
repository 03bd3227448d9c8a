// AllianceModule: the player's membership, the rows of alliances, their badges, and every request about them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/db/alliance.h"
#include "data/db/alliance_job.h"
#include "data/db/alliance_roster.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class AllianceModule : public BaseModule {
 public:
  using Self = AllianceModule;
  using Members = std::vector<std::shared_ptr<AllianceRosterDatabaseCell>>;
  using Requests = std::vector<std::shared_ptr<AllianceInviteApplyDatabaseCell>>;
  using OnAnswer = Delegate<void(bool success, const BaseServiceResponse& response)>;

  /// The titles of members, which players know as the ranks R1 to R5.
  struct AllianceTitle {
    static constexpr int32_t CANDIDATE = 0;
    static constexpr int32_t VASSAL = 1;
    static constexpr int32_t KNIGHT = 2;
    static constexpr int32_t BARON = 3;
    static constexpr int32_t DUKE = 4;
    static constexpr int32_t TEMP_LORD = 5;
    static constexpr int32_t LORD = 6;
    static constexpr int32_t TITLE_MAX = LORD;

    static constexpr bool IsR4orAbove(int32_t title) { return title > BARON; }
    static constexpr bool IsR5OrAbove(int32_t title) { return title > DUKE; }
    /// "R0" for a title that has no rank.
    static std::string TitleToRank(int32_t title);
    static int32_t RankToTitle(std::string_view rank);
  };

  static constexpr const char* PUSH_ALLIANCE_HELP_RESPONSE = "alliance_help_response";
  static constexpr const char* PUSH_END_RALLY = "end_rally";

  // ---- Rows; null, 0 or empty where there are none ----
  std::shared_ptr<AllianceDatabaseCell> GetAllianceData(int64_t allianceId) const;
  std::shared_ptr<AllianceExtDatabaseCell> GetAllianceExtData(int64_t allianceId) const;
  std::shared_ptr<AllianceInfoStatsDatabaseCell> GetAllianceInfoStatsData(int64_t allianceId,
                                                                          const std::string& name) const;
  int32_t GetAllianceSymbolCode(int64_t allianceId) const;
  Members GetAllAllianceMembers(int64_t allianceId) const;
  Members GetAllAllianceMembersWithTitle(int64_t allianceId, int32_t allianceTitle) const;
  std::shared_ptr<AllianceRosterDatabaseCell> GetAllianceMemberData(int64_t allianceId, int64_t uid) const;
  int32_t GetMemberTitle(int64_t allianceId, int64_t uid) const;
  /// The applications to an alliance from the player's kingdom.
  Requests GetAllApplyMember(int64_t allianceId) const;
  Requests GetAllInviteAndApply(int64_t uid) const;
  bool IsAllianceHelpRequested(int64_t allianceId, int64_t uid, int64_t jobId) const;
  /// Whether the leader of the player's alliance has been away for so long that an officer may replace him.
  bool IsLeaderAbsent() const;

  // ---- Badges ----
  /// A player without an alliance has a red point until he has seen the join window.
  bool isShowNoneAllinceRedPoint = true;
  int32_t GetHudRedPointCount() const;
  int32_t GetHudPriorityPointCount() const;
  int32_t GetAllianceManageRedPointCount() const;
  /// Calls for help that the player can still answer.
  int32_t GetValidHelpCount() const;
  /// Whether the player's store of either kind of alliance speed-ups is full.
  bool HasAllianceSpeedMax() const;
  int32_t GetAllianceSpeedCount() const;
  /// Tells the main screen's alliance button its counts.
  void TriggerRedPointEvent() const;

  // ---- Who is online ----
  /// While it is on, `IsOnline` of the members and applicants of the player's alliance is kept fresh. It is on
  /// until everybody who has turned it on has turned it off again.
  void SetQueryOnlineStatusEnabled(bool enabled);
  void QueryAllianceMemberOnlineStatus(int64_t allianceId) const;
  void TryQueryPlayerUpdateStatus(float delta);

  /// For an input's onValidateInput.
  static char16_t AllianceNameValidator(const std::string& allianceName, int charIndex, char16_t addedChar);
  /// The toast for a help that the player has received; empty when there is nothing to say.
  static std::string GetHelpedTaskContent(const std::string& helperName,
                                          const AllianceHelpDatabaseCell* help);

  // ---- Finding and joining ----
  SentRequest SendCreateAllianceRequest(const std::string& allianceName, const std::string& allianceSlogan,
                                        const Lockable& lockable);
  SentRequest SendCheckAllianceNameRequest(const std::string& allianceName);
  SentRequest SendCheckAllianceAcronym(const std::string& acronym);
  SentRequest SendRecommendAllianceRequest(const std::string& lang, int32_t langType, int32_t offset,
                                           const Lockable& lockable, bool onlypublic);
  SentRequest SendSearchAllianceRequest(const std::string& context, int32_t page, const Lockable& lockable);
  SentRequest SendJoinAllianceRequest(int64_t allianceId, const Lockable& lockable);
  SentRequest SendApplyAllianceRequest(int64_t allianceId, const Lockable& lockable);
  SentRequest SendApplyCommentRequest(int64_t allianceId, const std::string& comment,
                                      const Lockable& lockable);
  SentRequest SendCancelApplyRequest(int64_t allianceId, const Lockable& lockable);
  SentRequest SendRefuseInviteRequest(int64_t allianceId, const Lockable& lockable);
  SentRequest SendAcceptInviteRequest(int64_t allianceId, const Lockable& lockable);

  // ---- Loading. Without an alliance nothing is sent, and the callback hears of a failure at once ----
  void SendGetAllianceDetailInfoRequest(int64_t allianceId, const Lockable& lockable, OnAnswer callback = {});
  void LoadAllianceMemberInfos(int64_t allianceId, const Lockable& lockable, OnAnswer callback = {});
  void LoadAllianceMemeberPositions(int64_t allianceId, const Lockable& lockable, OnAnswer callback = {});
  void GetAllianceBuildingList(const Lockable& lockable, OnAnswer callback = {});

  // ---- Members ----
  SentRequest SendRefuseApplyRequest(int64_t allianceId, int64_t applyUid, const Lockable& lockable);
  SentRequest SendAcceptApplyRequest(int64_t allianceId, int64_t applyUid, const Lockable& lockable);
  SentRequest SendAllianceInvite(int64_t allianceId, int64_t userId, const Lockable& lockable);
  SentRequest SendAllianceKickoutRequest(int64_t allianceId, int64_t userId, const Lockable& lockable);
  /// `seen` is the title that the player wants to change.
  SentRequest SendAllianceSetMemberRank(int64_t allianceId, int64_t memberUid, int32_t seen, int32_t title,
                                        const Lockable& lockable);
  SentRequest SendLeaveAllianceRequest(int64_t allianceId, const Lockable& lockable);
  SentRequest SendDisbandAllianceRequest(int64_t allianceId, const Lockable& lockable);
  /// Takes the place of an absent leader.
  SentRequest SendLeaderShipMsg();

  // ---- Settings ----
  SentRequest SendEditAllianceName(int64_t allianceId, const std::string& name, const Lockable& lockable);
  SentRequest SendEditAllianceTag(int64_t allianceId, const std::string& acronym, const Lockable& lockable);
  SentRequest SendEditAlliancePublicMessage(int64_t allianceId, const std::string& publicMessage,
                                            const Lockable& lockable);
  SentRequest SendEditAlliancePrivate(int64_t allianceId, bool isPrivate, const Lockable& lockable);
  SentRequest SendEditAllianceJoinLimit(int64_t limitLevel, int64_t limitPower, const Lockable& lockable);
  SentRequest SendEditAllianceRosterName(const std::string& baronName, const std::string& lordName,
                                         const std::string& dukeName, const std::string& knightName,
                                         const std::string& vassalName, const Lockable& lockable);
  SentRequest SendEditAllianceLanguage(int64_t allianceId, const std::string& language,
                                       const Lockable& lockable);
  SentRequest SendEditAllianceSymbol(int64_t allianceId, int64_t symbolCode, const Lockable& lockable);
  SentRequest SendAnnouncementMsg(const std::string& content, const Lockable& lockable);

  // ---- Help, buildings and the store ----
  SentRequest SendAllianceAskHelp(int64_t jobId, const Lockable& lockable);
  /// Answers all calls for help, and forgets them.
  SentRequest SendAllianceHelpMembers(const Lockable& lockable);
  SentRequest PlaceAllianceBuilding(int32_t internalId, int64_t x, int64_t y);
  SentRequest TakeBackAllianceBuilding(int64_t x, int64_t y);
  /// Asks for the goods of the alliance store, after forgetting the old ones.
  SentRequest GetGoodList(const Lockable& lockable);
  SentRequest AddGoodToStore(int32_t allianceShopId, int64_t count);
  SentRequest BuyGood(int32_t allianceShopId, int64_t count);

  void OnRegister() override;

 private:
  static constexpr float QueryOnlineStatusIntervalue = 5;  // seconds

  void ListenToAnswers();
  void ListenForBadges();
  void TrackMembership();
  void OnJoinAlliance();
  void OnAllianceHelpPushed(const Json& payload);
  void OnAllianceHelpDataModified();
  void OnServiceAllianceSpeed();
  template <class Request>
  void Load(bool isPossible, Request request, const Lockable& lockable, const OnAnswer& callback);

  float _queryOnlineStatusDelta = 0;
  int _onlineStatusReaders = 0;
  bool _inited = false;     // the player's row has been seen
  int64_t _allianceId = 0;  // at the last tick
};
