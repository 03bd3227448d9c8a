// Checks and sends what the player does with rallies; rally_details.cpp shows them.
#include "game/features/military/rally/rally_module.h"

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "data/db/rally.h"
#include "data/tile_type.h"
#include "game/base/march_events.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/march/march_confirmation.h"
#include "game/features/march/march_module.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "game/ui/sound_when_done.h"
#include "game/ui/widgets/selected_items_group.h"
#include "net/requests/item.h"
#include "net/requests/map.h"
#include "net/requests/rally.h"

// Requests to start or join a rally carry delegates as user data, and the listeners set up in
// OnRegister find them again in the answer. That is how OnRallyCalled and OnJoinRally can close
// the right troop selection although the module itself keeps no state about it. Changes of the
// rally rows take the other way: they are turned into RallyEvents, which the windows listen to.
REGISTER_MODULE(RallyModule);

namespace {

// Travels with the request and comes back with its answer, so several requests can be under way
// without being mixed up.
struct RallyStartRallyUserData {
  Delegate<void()> closeSelection;
  Delegate<void()> confirm;  // when the server warns that others are on their way to the target
};

struct RallyJoinRallyUserData {
  Delegate<void()> closeSelection;
};

// Sends a request to start a rally and prepares its repetition, in case the server wants a
// confirmation. It works for any request that has a confirm field.
template <class Request>
void CallRally(const Request& request, const Lockable& lockable) {
  // The request is captured by value, because the player may answer the warning long after this
  // call has returned.
  const auto confirm = [request] {
    WarnBeforeMarch("march_target_incoming_description", [request] {
      // What a lambda has captured is const, so the flag is set on a copy.
      Request again = request;
      again.confirm = true;
      // This second request has no user data. OnRallyCalled therefore passes over its answer, and
      // the sound has to be played from here.
      PlayWhenDone(PrefabPathConstant::SFX_MARCH_BEGIN, SendRequest(std::move(again), Lockable::Screen()));
    });
  };
  SendRequest(request, lockable,
              RallyStartRallyUserData{ModuleRefer::MarchModule().ClosingOfSelection(), confirm});
}

void OnRallyCalled(const BaseServiceResponse& response) {
  const auto* asked = response.UserDataAs<RallyStartRallyUserData>();
  if (!asked) {
    return;
  }
  // The selection closes in both cases, also before the warning, which keeps its own copy of the
  // troops in the request.
  asked->closeSelection();
  if (response.payload["confirm"].AsBool()) {
    asked->confirm();
  } else {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_MARCH_BEGIN);
  }
}

void RaiseRallyEvent(const char* name, int64_t rallyId) {
  RallyEvent event(name);
  event.RallyId = rallyId;
  RaiseEvent(event);
}

// Always returns false, so that CanStartRally can show the reason and refuse in one statement.
bool Refuse(const char* title, const char* content, const char* button) {
  Open<MessageBoxOneMediator>(
      {.Title = Utils::I18N(title), .Content = Utils::I18N(content), .ButtonText = Utils::I18N(button)});
  return false;
}

}  // namespace

void RallyModule::OnRegister() {
  auto& rallies = DBRefer::RallyDatabase();
  // A new rally only updates the red point; no RallyEvent is raised for it.
  Listen().On(rallies.OnAdd, [] { ModuleRefer::WarListModule().SendRedPoint(); });
  Listen().On(rallies.OnModify, &Self::OnRallyModified);
  Listen().On(rallies.OnDelete, &Self::OnRallyDeleted);
  Listen().Success<RallyStartRallyParameter>([](const BaseServiceResponse& response) {
    // If the peace shield has taken over the answer, OnRallyCalled is skipped, and with it the
    // closing of the selection and the sound.
    if (!HandlePeaceShield<RallyStartRallyParameter>(response)) OnRallyCalled(response);
  });
  Listen().Success<RallyStartGveRallyParameter>(&OnRallyCalled);
  // Unlike the two above, this one also hears of failures, which OnJoinRally tells apart by ret.
  Listen().Answer<RallyJoinRallyParameter>(&Self::OnJoinRally);
}

void RallyModule::OnRallyModified(const std::shared_ptr<RallyDatabaseCell>& rally) {
  // The event waits until the rows of all joiners are there, since the windows look them up. The
  // red point doesn't depend on them and is updated in any case.
  if (RallyDataCheck(rally->rally_id)) {
    RaiseRallyEvent(RallyEvent::RALLY_UPDATE, rally->rally_id);
  }
  ModuleRefer::WarListModule().SendRedPoint();
}

void RallyModule::OnRallyDeleted(const std::shared_ptr<RallyDatabaseCell>& rally) {
  RaiseRallyEvent(RallyEvent::RALLY_REMOVE, rally->rally_id);
  ModuleRefer::WarListModule().SendRedPoint();
}

// The checks run from the general to the particular, and the first that fails shows its message
// and ends the matter.
bool RallyModule::CanStartRally(const Coordinate& target) const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (player.AllianceID() <= 0) {
    return Refuse("id_uppercase_oops", "rally_requires_alliance", "id_uppercase_ok");
  }
  const int32_t warRoom = ConfigRefer::BuildingTypeConfig().s2i(CityConstant::WAR_RALLY);
  if (DBRefer::CityTileDatabase().GetBuildingsCountByType(warRoom, 0) < 1) {
    return Refuse("id_uppercase_oops", "rally_requires_war_room", "id_uppercase_ok");
  }
  // Only rallies that the player leads himself count, and only those at exactly this place. A
  // rally of somebody else against the same target doesn't stop him.
  const bool isLeading = DBRefer::RallyDatabase().Any([&](const RallyDatabaseCell& rally) {
    return rally.uid == player.Uid() && rally.Location() == target;
  });
  if (isLeading) {
    return Refuse("id_uppercase_warning", "one_rally_target_tip", "id_uppercase_confirm");
  }
  return true;
}

std::vector<SelectedItemData> RallyModule::GetTimeData(int32_t max) const {
  constexpr int32_t Hour = 3600;
  std::vector<SelectedItemData> times;
  for (int32_t i = 1; i <= max; ++i) {
    const std::string key = "rally_time_seconds_" + std::to_string(i);
    if (!ConfigRefer::GameConfigsConfig().Find(key)) {
      // Gaps in the configured times are skipped, so the list may be shorter than max or even
      // empty.
      continue;
    }
    const int32_t seconds = ConfigRefer::GameConfigsConfig().GetIntValue(key, 0);
    // Anything below 3660 seconds is given in minutes, so that a full hour still reads as 60
    // minutes: 300 becomes 5 minutes, 3600 becomes 60 minutes and 7200 becomes 2 hours.
    times.push_back({.Data = seconds,
                     .Label = seconds < Hour + 60 ? Utils::I18N("id_num_minutes", "0", seconds / 60)
                                                  : Utils::I18N("id_num_hour", "0", seconds / Hour)});
  }
  return times;
}

void RallyModule::StartRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t beastId,
                             int64_t lord, bool isAgainstMonsters, Lockable lockable) {
  CallRally(
      RallyStartRallyParameter(x, y, time, AmountsToJson(soldiers), beastId, false, lord, isAgainstMonsters),
      lockable);
}

void RallyModule::StartSuperMineRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers,
                                      int64_t beastId, bool isAgainstMonsters, Lockable lockable) {
  // A mine has no lord to name, so 0 is passed for him.
  StartRally(x, y, time, soldiers, beastId, 0, isAgainstMonsters, lockable);
}

void RallyModule::StartGVERally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t bossIndex,
                                int64_t boss, int64_t beastId, Lockable lockable) {
  // The request takes the beast before the boss, the other way round than this method. All of them
  // are int64_t here, so their types wouldn't show a mix-up.
  CallRally(RallyStartGveRallyParameter(x, y, time, AmountsToJson(soldiers), bossIndex, beastId, false, boss),
            lockable);
}

void RallyModule::StartAllianceBossRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers,
                                         int64_t beastId, Lockable lockable) {
  // Sent without user data and without a step to confirm, so the sound and the closing of the
  // selection are attached right here. The time also comes after the troops, not before them as in
  // the other requests.
  PlayWhenDone(PrefabPathConstant::SFX_MARCH_BEGIN,
               SendRequest(RallyStartAllianceBossRallyParameter(x, y, AmountsToJson(soldiers), time, beastId),
                           lockable))
      .Then(this, [close = ModuleRefer::MarchModule().ClosingOfSelection()] { close(); });
}

void RallyModule::StartJoin(int64_t rallyId, int64_t remainCount) const {
  const auto rally = DBRefer::RallyDatabase().FindCell(rallyId);
  // Those who join march to the city of the rally's leader, so without its row there is nowhere to
  // go and no panel opens.
  const auto city = rally ? DBRefer::CityDatabase().FindCell(rally->uid) : nullptr;
  if (!city) {
    return;
  }
  auto march = std::make_shared<JoinRallyMarchParameter>();
  march->SetLocation(city->Location());
  march->rally_id = rallyId;
  // The location is the leader's city in either case; only the type tells the panel whether the
  // rally goes against a camp.
  march->tile_type = static_cast<int32_t>(rally->IsPVE() ? TileType::GveCamp : TileType::City);
  march->opType = MarchDatabaseCell::EnumType::rally;
  march->maxTroopCount = remainCount;
  ModuleRefer::MarchModule().OpenMarchPanel(march);
}

void RallyModule::JoinRally(int64_t rallyId, const Json& troops, int64_t beastId, Lockable lockable) {
  // Looked up again because the rally may have ended or filled up while the troops were being
  // chosen. In that case nothing is sent and the selection stays open.
  if (const auto rally = DBRefer::RallyDatabase().FindCell(rallyId); rally && rally->CanJoin()) {
    SendRequest(RallyJoinRallyParameter(rallyId, troops, beastId, false), lockable,
                RallyJoinRallyUserData{ModuleRefer::MarchModule().ClosingOfSelection()});
  }
}

void RallyModule::OnJoinRally(bool ret, const BaseServiceResponse& response) {
  if (ret && HandlePeaceShield<RallyJoinRallyParameter>(response)) {
    return;
  }
  if (const auto request = response.ParamAs<RallyJoinRallyParameter>(); ret && request) {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_MARCH_BEGIN);
    // Raised at once with the answer, without waiting for the change of the row or for
    // RallyDataCheck.
    RaiseRallyEvent(RallyEvent::RALLY_UPDATE, request->rally_id);
  }
  // Reached after a failure as well, so the selection closes either way. Only the peace shield
  // leaves it open.
  if (const auto* sent = response.UserDataAs<RallyJoinRallyUserData>()) {
    sent->closeSelection();
  }
}

void RallyModule::RecallRally(int64_t rallyId) {
  const std::string itemId = "item_rally_recall";
  const int32_t item = ConfigRefer::ItemlistConfig().s2i(itemId);
  const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(item);
  // Both ways are prepared beforehand, using an item the player has and buying one to use it at
  // once, and both name the same rally. Without an offer in the shop the purchase gets the id 0.
  Open<SingleItemUseOrBuyMediator>({
      .ItemId = itemId,
      .ItemUserParam = std::make_shared<ItemUseRallyRecallParameter>(item, 1, rallyId),
      .ItemBuyUserParam =
          std::make_shared<ItemBuyAndUserLordRallyRecallParameter>(offer ? offer->InternalId : 0, 1, rallyId),
  });
}

void RallyModule::StartReinforce(const Coordinate& city, int64_t uid) const {
  ModuleRefer::MarchModule().StartReinforce(city, TileType::City, uid);
}

void RallyModule::RepatriatedMarch(int64_t rallyId, int64_t uid) const {
  Ask("id_uppercase_send_back", "id_send_troops_back_tip").Risky().OnYes([=] {
    SendRequest(RallyRepatriateParameter(rallyId, uid), Lockable::Screen());
  });
}

void RallyModule::RepatriatedBuildingTroops(const Coordinate& building, int64_t uid,
                                            Delegate<void()> callback) const {
  // The [=] copies the building's coordinates although they came by reference, since the player's
  // yes may come after the caller's object is gone.
  Ask("id_uppercase_send_back", "id_send_troops_back_tip").Risky().OnYes([=] {
    const SentRequest request = SendRequest(
        MapSendBuildingTroopsBackParameter(building.K, building.X, building.Y, uid), Lockable::Screen());
    // The callback runs only if the request has gone through. After a no or a failure the caller
    // hears nothing.
    if (request.Result() == ServiceResult::Sent) {
      callback();
    }
  });
}

// Only asks and sends. Windows learn of the end through OnRallyDeleted, when the rally's row is
// removed.
void RallyModule::DisbandRally(int64_t rallyId) const {
  Ask("id_uppercase_notice", "disband_rally_tip").Risky().OnYes([rallyId] {
    SendRequest(RallyCancelRallyParameter(rallyId), Lockable::Screen());
  });
}
