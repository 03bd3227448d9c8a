// Asks about the mini wonders and keeps their histories.
#include "game/features/activity/mini_wonder/mini_wonder_module.h"

#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/wonder.h"
#include "data/tile_type.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/send_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/ui/whereabouts.h"
#include "net/requests/map.h"

// Sends the requests about mini wonders and keeps what the answers bring. Owner lists are cached
// by mini wonder and announced with an event, so a reader calls LoadMiniWonderOwnerList, waits for
// that event and then takes the list from GetFeatureData. Reinforce keeps nothing: it asks for the
// capacity and opens the march panel straight from the answer.
REGISTER_MODULE(MiniWonderModule);

void MiniWonderHistory::ReadJson(const Json& token) {
  time = token["time"].AsInt();
  user_name = token["user_name"].AsText();
  symbol_code = token["symbol_code"].AsInt();
  index = token["index"].AsInt();
}

void MiniWonderFeatureData::ReadJson(const Json& token) {
  // Anything but an array leaves the list as it was, which is empty in a fresh object.
  if (token["history"].IsArray()) {
    history = DataUtils::ToObject<std::vector<MiniWonderHistory>>(token["history"]);
  }
}

void MiniWonderModule::OnRegister() {
  Listen().Success<MapGetMiniWonderOwnerListParameter>(&MiniWonderModule::OnLoadMiniWonderOwnerListCallback);
}

void MiniWonderModule::SetActivity(std::shared_ptr<::ActivityData> activity) {
  // Parsing has to come before the move below, which leaves the parameter null. The activity is
  // dereferenced here, so it must not be null.
  _event = DataUtils::ToObject<std::shared_ptr<MiniWonderEventData>>(activity->data);
  _activity = std::move(activity);
}

int64_t MiniWonderModule::TargetTime(const ::ActivityData& activity) {
  // With a start of 100 and an end of 200, a clock of 50 gives 100, while a clock of exactly 100
  // already gives 200.
  return ServerTime::Now() < activity.start_time ? activity.start_time : activity.end_time;
}

void MiniWonderModule::LoadMiniWonderInfo(int64_t kid, int32_t i_mini_wonder) {
  SendRequest(MapGetMiniWonderInfoParameter(kid, i_mini_wonder));
}

void MiniWonderModule::Reinforce(const KingdomMapDatabaseCell& tile) {
  const Coordinate place = tile.Location();
  const auto id = static_cast<int32_t>(tile.resource_id);
  // Place and id are captured by value, because the tile is only a reference and may be gone when
  // the answer arrives.
  const auto choose = [place, id, here = Whereabouts()](const BaseServiceResponse& response) {
    if (!here.IsSame()) return;  // the player is doing something else by now
    const auto march = MarchUtils::GenerateStartMarchParameter(place, MarchDatabaseCell::EnumType::reinforce,
                                                               TileType::MiniWonder, id);
    if (const auto wonder = DBRefer::MiniWonderDatabase().FindCell(place.K, id)) {
      // The room left is the capacity less the troops inside and those on their way: 1000 - 600 -
      // 150 gives 250. Without a row for the wonder the panel still opens, with the limit that the
      // parameter came with.
      march->maxTroopCount = response.payload["capacity"].AsLong() - wonder->TroopTotalCount() -
                             MarchUtils::GetTroopsUnderWay(place);
    }
    ModuleRefer::MarchModule().OpenMarchPanel(march);
  };
  SendRequest(MapGetMiniWonderInfoParameter(place.K, id), Lockable::Screen()).Then(this, choose);
}

void MiniWonderModule::LoadMiniWonderOwnerList(int64_t kid, int32_t i_mini_wonder) {
  // The id travels with the request, because the callback files the answer under it.
  SendRequest(MapGetMiniWonderOwnerListParameter(kid, i_mini_wonder), {},
              MiniWonderOwnerListSender{i_mini_wonder});
}

const MiniWonderFeatureData* MiniWonderModule::GetFeatureData(int32_t i_mini_wonder) const {
  return _featureCache.Find(i_mini_wonder);
}

void MiniWonderModule::OnLoadMiniWonderOwnerListCallback(const BaseServiceResponse& response) {
  const auto* sender = response.UserDataAs<MiniWonderOwnerListSender>();
  MiniWonderFeatureData owners;
  // The payload is parsed into a local object first, so one that cannot be read leaves the cached
  // list alone and raises no event.
  if (sender && DataUtils::TryParse(response.payload, owners)) {
    _featureCache[sender->i_mini_wonder] = std::move(owners);
    RaiseEvent(EventConstant::MINI_WONDER_OWNER_LIST_UPDATE);
  }
}
