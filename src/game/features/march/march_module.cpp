// The module's requests; march_slots.cpp has its counts.
#include "game/features/march/march_module.h"

#include "data/db/user_info.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/march_events.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/march/march_confirmation.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"
#include "game/ui/whereabouts.h"
#include "net/requests/alliance_building.h"
#include "net/requests/city.h"
#include "net/requests/map.h"
#include "net/requests/march.h"
#include "net/requests/pvp.h"

REGISTER_MODULE(MarchModule, Wake::AtFirstScene);

namespace {

// Rides along as a request's user data and comes back with the answer. The sender is only
// compared, never followed.
struct StartMarchUserData {
  const MarchModule* sender;
  MarchModule::AnswerCallback callback;
};

const char* WireNameOf(MarchDatabaseCell::EnumType type) {
  static constexpr const char* names[] = {"dig",       "attack", "scout",          "encamp",
                                          "gather",    "rally",  "rally_attack",   "trade",
                                          "reinforce", "build",  "alliance_trade", "wonder_monster_attack"};
  // The type's number is the index, so the names have to stand in the enum's order and cover it: 0
  // is sent as "dig", 2 as "scout". A new type needs its name at the same place.
  return names[static_cast<size_t>(type)];
}

}  // namespace

template <class Event>
void MarchModule::Raise(const std::vector<MarchRow>& rows) {
  RaiseEvent(Event(rows));
}

void MarchModule::OnRegister() {
  // Both kinds of start share one path to the callback, but only the first looks for the peace
  // shield question on the way.
  Listen().Answer<MarchStartMarchParameter>(&Self::OnStartMarchCallback);
  Listen().Answer<MarchStartTutorialMarchParameter>(&Self::OnStartTutorialMarchCallback);
  Listen().Success<CitySendEmbassyTroopBackParameter>([] { RaiseEvent(EventConstant::MARCH_TROOP_RECALL); });
  MarchDatabase& marches = DBRefer::MarchDatabase();
  // Added and modified rows raise the same event, so its type doesn't tell a listener whether the
  // march is new.
  Listen().On(marches.OnBatchAdd, &Self::Raise<MarchUpdateEvent>);
  Listen().On(marches.OnBatchModify, &Self::Raise<MarchUpdateEvent>);
  Listen().On(marches.OnBatchDelete, &Self::Raise<MarchDeleteEvent>);
  Listen().On(marches.OnBatchChanged, &Self::Raise<MarchChangedEvent>);
  Listen().EverySecond([this] {
    constexpr int SecondsBetweenTicks = 10;  // a march that stays stuck is asked after again
    // Counting up comes first, so the first check falls on second 10, not at once.
    if (++_seconds % SecondsBetweenTicks == 0) {
      Tick(SecondsBetweenTicks);
    }
  });
}

SentRequest MarchModule::StartMarch(MarchDatabaseCell::EnumType marchType, const Coordinate& target,
                                    int32_t tileType, int64_t oppId, const Troops& soldiers, int32_t dinoId,
                                    Lockable lockable, AnswerCallback callback) {
  return SendRequest(MarchStartMarchParameter(target.X, target.Y, AmountsToJson(soldiers),
                                              WireNameOf(marchType), tileType, dinoId, oppId, false),
                     lockable, StartMarchUserData{this, std::move(callback)});
}

void MarchModule::StartMarch(MarchStartMarchParameter param, AnswerCallback callback) {
  SendRequest(std::move(param), Lockable::Screen(), StartMarchUserData{this, std::move(callback)});
}

void MarchModule::StartTutorialMarch(int32_t x, int32_t y, const Troops& soldiers, AnswerCallback callback) {
  SendRequest(MarchStartTutorialMarchParameter(x, y, AmountsToJson(soldiers)), {},
              StartMarchUserData{this, std::move(callback)});
}

void MarchModule::ConfirmMarch(const MarchStartMarchParameter& param) {
  // No user data goes with this request, so no start callback hears of its answer.
  PlayWhenDone(PrefabPathConstant::SFX_MARCH_BEGIN,
               SendRequest(MarchConfirmMarchParameter(param.x, param.y, param.troops, param.type,
                                                      param.tile_type, param.i_beast, param.opp_id),
                           Lockable::Screen()));
}

SentRequest MarchModule::SendScoutRequest(const Coordinate& target, int32_t tileType, int64_t opp_id) {
  return StartMarch(MarchDatabaseCell::EnumType::scout, target, tileType, opp_id, {}, 0, {}, {});
}

void MarchModule::OnStartMarchCallback(bool ret, const BaseServiceResponse& response) {
  // While the shield is the question, the callback is held back. If the player agrees, the request
  // goes out again with the same user data, and the callback gets that second answer; if he
  // declines, it isn't called.
  if (!HandlePeaceShield<MarchStartMarchParameter>(response)) {
    OnStartTutorialMarchCallback(ret, response);
  }
}

void MarchModule::OnStartTutorialMarchCallback(bool ret, const BaseServiceResponse& response) {
  // Requests sent from elsewhere carry other user data, or another sender, and are passed over.
  if (const auto* asked = response.UserDataAs<StartMarchUserData>(); asked && asked->sender == this) {
    asked->callback(ret, response);
  }
}

/// An ally may have sent them home while their lord was being asked.
void MarchModule::RecallMarch(int64_t worldId, int64_t marchId, Lockable lockable,
                              Delegate<void()> callback) {
  Ask("id_uppercase_recall", "march_recall_confirm").Risky().OnYes(this, [=, this] {
    // The row is looked up only after the yes, when it is fresh. The ids are captured by copy
    // because the question outlasts this call.
    const auto march = DBRefer::MarchDatabase().FindCell(worldId, ModuleRefer::PlayerModule().Uid(), marchId);
    if (!march || march->state == MarchDatabaseCell::EnumState::goHome) {
      // Troops that are gone from the table or on their way home count as recalled, so the
      // callback runs without a request.
      callback();
      return;
    }
    SendRequest(MarchRecallMarchParameter(worldId, marchId), lockable).Then(this, [callback] { callback(); });
  });
}

void MarchModule::SendBuildingTroopBack(int64_t kingdom_id, int64_t map_x, int64_t map_y, int64_t back_uid) {
  const auto user = DBRefer::UserInfoDatabase().FindCell(back_uid);
  // An unknown user leaves the name empty, but the question is still asked.
  Ask("id_uppercase_send_back", "building_send_back_troops_confirm", "0", user ? user->name : "")
      .Risky()
      .OnYes([=] {
        SendRequest(AllianceBuildingSendTroopsBackParameter(kingdom_id, map_x, map_y, back_uid),
                    Lockable::Screen());
      });
}

void MarchModule::SendEmbassyTroopBack(int64_t backUid, Lockable lockable) {
  SendRequest(CitySendEmbassyTroopBackParameter(backUid), lockable);
}

void MarchModule::SendEmbassyAllTroopBack(Lockable lockable) {
  SendRequest(CitySendEmbassyAllTroopBackParameter(), lockable);
}

void MarchModule::RequestReinforceList(int64_t oppUid, Lockable lockable, CapacityCallback callback) {
  SendRequest(PvpGetReinforceListParameter(oppUid), lockable)
      .Then(this, [callback](const BaseServiceResponse& response) {
        const Json& room = response.payload["capacity_info"];
        callback(room["troops_amount"].AsLong(), room["capacity"].AsLong());
      });
}

/// An embassy takes one march of each ally, and keeps the room of those that are still on their way.
void MarchModule::StartReinforce(const Coordinate& location, TileType targetType, int64_t oppUid) {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  // A march that has turned back no longer counts, so a new one can follow while the old is still
  // on its way home.
  const bool isSent = DBRefer::MarchDatabase().Any([=](const MarchDatabaseCell& march) {
    return march.uid == uid && march.opp_uid == oppUid &&
           march.sub_type == MarchDatabaseCell::EnumSubType::reinforce &&
           march.state != MarchDatabaseCell::EnumState::goHome;
  });
  if (isSent) {
    Toast("toast_ally_reinforced_already");
  } else if (OpenMarchPanel(MarchUtils::GenerateStartMarchParameter(
                 location, MarchDatabaseCell::EnumType::reinforce, targetType, oppUid))) {
    // Opened only when the march panel did, which it doesn't without a free slot.
    Open<MarchReinforceConfirmMediator>({.oppUid = oppUid});
  }
}

void MarchModule::OpenGarrisonPanel(const std::shared_ptr<MapMarchParam>& march) {
  const Coordinate place = march->Location();
  // The player's whereabouts are noted now, before the request goes out, and compared when the
  // answer comes. The shared pointer keeps the march's parameters alive until then.
  const auto choose = [this, march, place, here = Whereabouts()](const BaseServiceResponse& response) {
    if (!here.IsSame()) return;  // the player is doing something else by now
    // With a capacity of 500 and 320 troops there already, 180 may still be chosen.
    march->maxTroopCount = response.payload["capacity"].AsLong() - MarchUtils::GetTroopsAt(place);
    OpenMarchPanel(march);
  };
  // Checked before the request, so that the server isn't asked for a march that can't start.
  if (CheckMarchSlots()) {
    SendRequest(MapGetBuildingInfoParameter(place.K, place.X, place.Y), Lockable::Screen())
        .Then(this, choose);
  }
}

void MarchModule::GetMyRelatedMarches(std::any userData) {
  // Clearing comes first, because the request tells the server whether anything was cleared.
  const bool isRepaired = DBRefer::MarchDatabase().ClearStuckMarches() > 0;
  SendRequest(MarchMyRelatedMarchesParameter(isRepaired), {}, std::move(userData));
}

void MarchModule::Tick(float) {
  const int64_t now = ServerTime::Now();
  const auto stuck = DBRefer::MarchDatabase().All(
      [&, uid = ModuleRefer::PlayerModule().Uid()](const MarchDatabaseCell& march) {
        // The threshold itself counts: with an end at 100 a march is stuck from 103 on, not yet at
        // 102. With checks ten seconds apart, it is found somewhere from 103 to 112.
        return march.uid == uid && now - march.end_time >= RECOVER_THRESHOLD;
      });
  if (stuck.empty()) {
    return;
  }
  // Listeners on this client are told first; then the same rows go to the server in one array.
  Raise<MarchRecoverEvent>(stuck);
  Json marches = Json::Array();
  for (const MarchRow& march : stuck) {
    marches.Add(march->ToJson());
  }
  SendQuietly(CityMarchRecoverParameter(std::move(marches)));
}
