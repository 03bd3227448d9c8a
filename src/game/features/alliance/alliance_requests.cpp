// The requests about alliances, and what follows their answers whoever has sent them.
#include "data/db/alliance_economy.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/push_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/alliance.h"
#include "net/requests/alliance_building.h"
#include "net/requests/alliance_speedup.h"
#include "net/requests/alliance_store.h"

// Turns calls about alliances into requests: most methods only wrap their arguments in a parameter
// object and return the SentRequest, on which the caller can build. The four loads go through Load
// instead, which reports by callback and first checks that there is an alliance to ask about. What
// has to follow an answer, whoever has sent the request, is registered in ListenToAnswers by
// parameter type or message name. SendAllianceHelpMembers and GetGoodList also change local tables
// before an answer has come.
void AllianceModule::ListenToAnswers() {
  Listen().Push(PUSH_ALLIANCE_HELP_RESPONSE, &Self::OnAllianceHelpPushed);
  Listen().Answer(PushConstant::ALLIANCE_SPEEDUP, &Self::OnServiceAllianceSpeed);
  // These toasts hang on the parameter type, so SendAllianceInvite, SendAllianceHelpMembers and
  // SendAnnouncementMsg show none themselves. A caller that adds its own on success would show a
  // second one.
  Listen().Success<AllianceSendAllianceInviteParameter>([] { Toast("toast_alliance_invite_success_desc"); });
  Listen().Success<AllianceHelpMembersParameter>([] { Toast("toast_embassy_timer_help_success"); });
  Listen().Success<AllianceEditAnnouncementParameter>([] { Toast("toast_alliance_feed_edit_success"); });
  // PlaceAllianceBuilding doesn't end the placing when it sends. The event is raised here, on
  // success only, so a refusal doesn't raise it.
  Listen().Success<AllianceBuildingPlaceBuildingParameter>(
      [] { RaiseEvent(EventConstant::STOP_KINGDOM_BUILDING_PLACE); });
}

// Follows an ALLIANCE_SPEEDUP message with a request of its own. No button of a window stands
// behind it, so it takes no lockable, and its outcome isn't looked at here.
void AllianceModule::OnServiceAllianceSpeed() {
  SendQuietly(AllianceSpeedupReceiveParameter());
}

// The template's body stands in this source file, which works because the four loads that use it
// are here too. A use from another source file would need the body in the header. The caller
// builds the request before the check, so without an alliance it is simply dropped.
template <class Request>
void AllianceModule::Load(bool isPossible, Request request, const Lockable& lockable,
                          const OnAnswer& callback) {
  // The callback runs before Load returns, so a caller must have its own state ready before it
  // asks for a load. The response it gets here is a default one and holds no data from the server.
  if (!isPossible) {
    callback(false, BaseServiceResponse());
    return;
  }
  // Both lambdas hold a copy of the callback, because the reference may no longer be valid when
  // the answer arrives.
  SendRequest(std::move(request), lockable)
      .Then(this, [callback](const BaseServiceResponse& response) { callback(true, response); })
      .Else(this, [callback](const BaseServiceResponse& response) { callback(false, response); });
}

// An id of 0 stands for having no alliance: the callback hears false and nothing is sent.
void AllianceModule::SendGetAllianceDetailInfoRequest(int64_t allianceId, const Lockable& lockable,
                                                      OnAnswer callback) {
  Load(allianceId != 0, AllianceGetAllianceDetailInfoParameter(allianceId), lockable, callback);
}

void AllianceModule::LoadAllianceMemberInfos(int64_t allianceId, const Lockable& lockable,
                                             OnAnswer callback) {
  Load(allianceId != 0, AllianceGetAllianceMemberInfoParameter(allianceId), lockable, callback);
}

// The id serves only for the check against 0. The request itself carries none, so a different id
// doesn't make it ask about a different alliance.
void AllianceModule::LoadAllianceMemeberPositions(int64_t allianceId, const Lockable& lockable,
                                                  OnAnswer callback) {
  Load(allianceId != 0, AllianceGetMembersPositionParameter(), lockable, callback);
}

// Takes no id, so the check is whether PlayerModule gives an alliance at all; null fails at once,
// as an id of 0 does in the other loads.
void AllianceModule::GetAllianceBuildingList(const Lockable& lockable, OnAnswer callback) {
  Load(ModuleRefer::PlayerModule().Alliance() != nullptr, AllianceBuildingGetListParameter(), lockable,
       callback);
}

SentRequest AllianceModule::SendCreateAllianceRequest(const std::string& allianceName,
                                                      const std::string& allianceSlogan,
                                                      const Lockable& lockable) {
  return SendRequest(AllianceCreateAllianceParameter(allianceName, allianceSlogan), lockable);
}

// Shares its parameter type with SendCheckAllianceAcronym, and only the second argument tells them
// apart. A listener registered for that type would hear the answers to both.
SentRequest AllianceModule::SendCheckAllianceNameRequest(const std::string& allianceName) {
  return SendRequest(AllianceCheckNameAvailableParameter(allianceName, "name"));
}

SentRequest AllianceModule::SendCheckAllianceAcronym(const std::string& acronym) {
  return SendRequest(AllianceCheckNameAvailableParameter(acronym, "acronym"));
}

SentRequest AllianceModule::SendRecommendAllianceRequest(const std::string& lang, int32_t langType,
                                                         int32_t offset, const Lockable& lockable,
                                                         bool onlypublic) {
  return SendRequest(AllianceRecommendAllianceListParameter(lang, langType, offset, onlypublic), lockable);
}

SentRequest AllianceModule::SendSearchAllianceRequest(const std::string& context, int32_t page,
                                                      const Lockable& lockable) {
  return SendRequest(AllianceSearchAllianceByUserParameter(context, page), lockable);
}

SentRequest AllianceModule::SendJoinAllianceRequest(int64_t allianceId, const Lockable& lockable) {
  return SendRequest(AllianceJoinAllianceParameter(allianceId), lockable);
}

SentRequest AllianceModule::SendApplyAllianceRequest(int64_t allianceId, const Lockable& lockable) {
  return SendRequest(AllianceApplyAllianceParameter(allianceId), lockable);
}

SentRequest AllianceModule::SendApplyCommentRequest(int64_t allianceId, const std::string& comment,
                                                    const Lockable& lockable) {
  return SendRequest(AllianceApplyCommentParameter(allianceId, comment), lockable);
}

SentRequest AllianceModule::SendCancelApplyRequest(int64_t allianceId, const Lockable& lockable) {
  return SendRequest(AllianceRevokeApplyParameter(allianceId), lockable);
}

// Refusing and accepting an invitation are one request with a different word, "deny" or "accept".
SentRequest AllianceModule::SendRefuseInviteRequest(int64_t allianceId, const Lockable& lockable) {
  return SendRequest(AllianceDenyOrAcceptInviteByUserParameter(allianceId, "deny"), lockable);
}

SentRequest AllianceModule::SendAcceptInviteRequest(int64_t allianceId, const Lockable& lockable) {
  return SendRequest(AllianceDenyOrAcceptInviteByUserParameter(allianceId, "accept"), lockable);
}

// The counterpart of SendRefuseInviteRequest from the alliance's side, so it also has to name the
// applicant.
SentRequest AllianceModule::SendRefuseApplyRequest(int64_t allianceId, int64_t applyUid,
                                                   const Lockable& lockable) {
  return SendRequest(AllianceDenyOrAcceptApplyByAllianceParameter(allianceId, applyUid, "deny"), lockable);
}

SentRequest AllianceModule::SendAcceptApplyRequest(int64_t allianceId, int64_t applyUid,
                                                   const Lockable& lockable) {
  return SendRequest(AllianceDenyOrAcceptApplyByAllianceParameter(allianceId, applyUid, "accept"), lockable);
}

SentRequest AllianceModule::SendAllianceInvite(int64_t allianceId, int64_t userId, const Lockable& lockable) {
  return SendRequest(AllianceSendAllianceInviteParameter(allianceId, userId), lockable);
}

SentRequest AllianceModule::SendAllianceKickoutRequest(int64_t allianceId, int64_t userId,
                                                       const Lockable& lockable) {
  return SendRequest(AllianceKickUserFromAllianceParameter(allianceId, userId), lockable);
}

// The new title goes as text and comes before the seen one, the reverse of the order here. To
// raise a KNIGHT (2) to BARON (3), pass seen 2 and title 3, which sends "3" and then 2. Both are
// int32_t, so the compiler won't notice if a caller swaps them.
SentRequest AllianceModule::SendAllianceSetMemberRank(int64_t allianceId, int64_t memberUid, int32_t seen,
                                                      int32_t title, const Lockable& lockable) {
  return SendRequest(AllianceSetMemberRankParameter(allianceId, memberUid, std::to_string(title), seen),
                     lockable);
}

SentRequest AllianceModule::SendLeaveAllianceRequest(int64_t allianceId, const Lockable& lockable) {
  return SendRequest(AllianceLeaveAllianceParameter(allianceId), lockable);
}

SentRequest AllianceModule::SendDisbandAllianceRequest(int64_t allianceId, const Lockable& lockable) {
  return SendRequest(AllianceDisbandAllianceParameter(allianceId), lockable);
}

SentRequest AllianceModule::SendLeaderShipMsg() {
  return SendRequest(AllianceApplyForHighlordParameter(), Lockable::Screen());
}

SentRequest AllianceModule::SendEditAllianceName(int64_t allianceId, const std::string& name,
                                                 const Lockable& lockable) {
  return SendRequest(AllianceEditAllianceNameParameter(allianceId, name), lockable);
}

SentRequest AllianceModule::SendEditAllianceTag(int64_t allianceId, const std::string& acronym,
                                                const Lockable& lockable) {
  return SendRequest(AllianceEditAllianceAcronymParameter(allianceId, acronym), lockable);
}

SentRequest AllianceModule::SendEditAlliancePublicMessage(int64_t allianceId,
                                                          const std::string& publicMessage,
                                                          const Lockable& lockable) {
  return SendRequest(AllianceEditAlliancePublicMsgParameter(allianceId, publicMessage), lockable);
}

// The flag goes as a number, 1 for private and 0 for public.
SentRequest AllianceModule::SendEditAlliancePrivate(int64_t allianceId, bool isPrivate,
                                                    const Lockable& lockable) {
  return SendRequest(AllianceEditAllianceIsPrivateParameter(allianceId, isPrivate ? 1 : 0), lockable);
}

SentRequest AllianceModule::SendEditAllianceJoinLimit(int64_t limitLevel, int64_t limitPower,
                                                      const Lockable& lockable) {
  return SendRequest(AllianceSetAllianceJoinLimitParameter(limitLevel, limitPower), lockable);
}

// The order of the names doesn't follow the ranks: baron, lord, duke, knight, vassal. All five are
// strings, so a swapped pair compiles and gives two titles each other's names.
SentRequest AllianceModule::SendEditAllianceRosterName(
    const std::string& baronName, const std::string& lordName, const std::string& dukeName,
    const std::string& knightName, const std::string& vassalName, const Lockable& lockable) {
  return SendRequest(AllianceSetRosterNameParameter(baronName, lordName, dukeName, knightName, vassalName),
                     lockable);
}

SentRequest AllianceModule::SendEditAllianceLanguage(int64_t allianceId, const std::string& language,
                                                     const Lockable& lockable) {
  return SendRequest(AllianceEditAllianceLanguageParameter(allianceId, language), lockable);
}

SentRequest AllianceModule::SendEditAllianceSymbol(int64_t allianceId, int64_t symbolCode,
                                                   const Lockable& lockable) {
  return SendRequest(AllianceEditAllianceSymbolParameter(allianceId, symbolCode), lockable);
}

// The id comes from PlayerModule at the time of sending, so a caller can't address another
// alliance.
SentRequest AllianceModule::SendAnnouncementMsg(const std::string& content, const Lockable& lockable) {
  return SendRequest(AllianceEditAnnouncementParameter(ModuleRefer::PlayerModule().AllianceID(), content),
                     lockable);
}

SentRequest AllianceModule::SendAllianceAskHelp(int64_t jobId, const Lockable& lockable) {
  return PlayWhenDone(PrefabPathConstant::SFX_ALLIANCE_HELP,
                      SendRequest(AllianceAskHelpParameter(jobId), lockable));
}

/// The calls of the others go at once. The answer brings those that are left; a refusal brings none, so they
/// come back here. The player's own stay, for they tell what he has asked for already.
SentRequest AllianceModule::SendAllianceHelpMembers(const Lockable& lockable) {
  // Sent before the rows are touched, because its result decides whether they may go.
  const SentRequest request = PlayWhenDone(PrefabPathConstant::SFX_ALLIANCE_HELP,
                                           SendRequest(AllianceHelpMembersParameter(), lockable));
  // If the request hasn't gone out, the calls stay in the table; otherwise they would vanish from
  // view although nobody had been helped.
  if (request.Result() == ServiceResult::Sent) {
    // The handler for a refusal keeps this reference, so the table has to live at least until the
    // answer.
    AllianceHelpDatabase& calls = DBRefer::AllianceHelpDatabase();
    // The list is taken before anything is deleted and keeps the cells for a later return. With
    // calls from players 7, 8 and 9, and 8 being the player, it holds those of 7 and 9.
    const auto ofOthers = calls.All([uid = ModuleRefer::PlayerModule().Uid()](
                                        const AllianceHelpDatabaseCell& call) { return call.uid != uid; });
    // The list is captured by copy, since this method has long returned when a refusal arrives.
    request.Else(this, [&calls, ofOthers] {
      for (const auto& call : ofOthers) {
        // Each row goes back by way of ReceiveData, as JSON in an array of one. Its timestamp is
        // asked from the table at the time of the refusal, not of the sending.
        calls.ReceiveData(Json::Array({call->ToJson()}), calls.GetUpdateTimestamp(call->PrimaryKey()));
      }
      // Called once after the loop, when all the rows are back.
      calls.HandleDataChanges();
    });
    // Walks the list taken above rather than the table, so deleting can't upset the loop.
    for (const auto& call : ofOthers) {
      calls.Delete(call->PrimaryKey());
    }
    OnAllianceHelpDataModified();  // no signal tells of rows that the client itself deletes
  }
  return request;
}

// The request wants the place first and the building last, while this method takes the building
// first: (5, 100, 200) is sent as 100, 200, 5. Integers convert silently, so a mix-up would
// compile.
SentRequest AllianceModule::PlaceAllianceBuilding(int32_t internalId, int64_t x, int64_t y) {
  return SendRequest(AllianceBuildingPlaceBuildingParameter(x, y, internalId), Lockable::Screen());
}

// The building is named by its place alone, so the coordinates must be those where it stands.
SentRequest AllianceModule::TakeBackAllianceBuilding(int64_t x, int64_t y) {
  return SendRequest(AllianceBuildingTakeBackFortressParameter(x, y), Lockable::Screen());
}

// The table is emptied before the request goes, so whoever reads it before the answer finds no old
// goods. If the request fails, nothing here brings them back.
SentRequest AllianceModule::GetGoodList(const Lockable& lockable) {
  DBRefer::AllianceStoreDatabase().Release();
  return SendRequest(AllianceStoreGetGoodsListParameter(), lockable);
}

// Neither this nor BuyGood changes AllianceStoreDatabase or limits the count, so keeping the count
// in range is up to the caller.
SentRequest AllianceModule::AddGoodToStore(int32_t allianceShopId, int64_t count) {
  return SendRequest(AllianceStoreAddParameter(allianceShopId, count), Lockable::Screen());
}

SentRequest AllianceModule::BuyGood(int32_t allianceShopId, int64_t count) {
  return SendRequest(AllianceStoreBuyParameter(allianceShopId, count), Lockable::Screen());
}
