// The ways into the mini map and out of it, its request and its options.
#include "game/features/kingdom/mini_map/mini_map_module.h"

#include "data/db/city.h"
#include "framework/core/game_facade.h"
#include "game/base/generic_event.h"
#include "game/base/map_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/shell/scene_states.h"
#include "game/ui/kit.h"
#include "net/requests/map.h"

// Opens the mini map with a stored way back, and keeps the marker options as bits of one number. A
// change of an option raises an event named after its kind, which the groups on the slices listen
// for. Leaving runs through the callback in the parameter, which goes either to the city or to a
// place on the world map.
REGISTER_MODULE(MiniMapModule);

namespace {

constexpr std::pair<MiniMapItemType, const char*> ItemNames[] = {
    {MiniMapItemType::None, "None"},           {MiniMapItemType::Alliance, "Alliance"},
    {MiniMapItemType::TradePost, "TradePost"}, {MiniMapItemType::MiniWonder, "MiniWonder"},
    {MiniMapItemType::SuperMine, "SuperMine"}, {MiniMapItemType::Resource, "Resource"},
};

void StoreParameter(const char* name, std::any parameter) {
  GameFacade::Instance().GameStateMachine().StateParams().SetObject(name, std::move(parameter));
}

void LeaveMiniMap(const std::string& state, const Coordinate& location) {
  // For a state other than the kingdom's, the location is ignored.
  if (state != TypeName<KingdomState>()) {
    GotoUtils::GotoCity();
    return;
  }
  GotoUtils::GotoMapLocation(location);
}

}  // namespace

MiniMapParam MiniMapParam::BackToKingdom(const Coordinate& location) {
  return {std::string(TypeName<KingdomState>()), location, &LeaveMiniMap};
}

MiniMapParam MiniMapParam::BackToCity() {
  return {std::string(TypeName<CityState>()), {}, &LeaveMiniMap};
}

bool MiniMapParam::ReturnsToKingdom() const {
  return returnState == TypeName<KingdomState>();
}

Coordinate MiniMapParam::StartLocation() const {
  const auto& city = ModuleRefer::PlayerModule().City();
  // A player without a city falls back on returnLocation, which BackToCity leaves at its default.
  return ReturnsToKingdom() || !city ? returnLocation : city->Location();
}

void MiniMapModule::OpenMiniMap(const MiniMapParam& param) {
  StateMachine& game = GameFacade::Instance().GameStateMachine();
  MiniMapParam wayBack = param;
  if (game.IsIn<KingdomState>()) {
    StoreParameter(KingdomConstant::PARAM_NAME, KingdomParam());  // the map is kept
    const KingdomScene* map = SceneRefer::KingdomScene();
    // From the world map the way back leads to the place in view, even if the caller asked for the
    // city. A parameter that already returns to the kingdom keeps its own location.
    if (map && !param.ReturnsToKingdom()) wayBack = MiniMapParam::BackToKingdom(map->LookAtLocation());
  }
  StoreParameter(MiniMapConstant::PARAM_NAME, wayBack);
  game.ChangeState<MiniMapState>();
}

void MiniMapModule::GetMapData(int64_t kid, Delegate<void(bool)> callback) {
  SendRequest(MapGetMiniMapDataParameter(kid)).Then(this, [callback] { callback(true); });
}

void MiniMapModule::SetOption(MiniMapItemType type, bool isShown) {
  if (CheckOption(type) == isShown) return;
  // The test above makes sure that the bit differs, so flipping it sets the wanted value: options
  // 5 with type 4 switched off become 1.
  _options ^= static_cast<int>(type);
  RaiseEvent(GetEventName(type));
}

void MiniMapModule::Show(MiniMapItemType type, bool isShown) {
  SetOption(type, isShown);
  // After a real change this is the second event, so listeners must bear being called twice.
  RaiseEvent(GetEventName(type));
}

void MiniMapModule::HideAll() {
  for (const auto& [type, name] : ItemNames) SetOption(type, false);
}

void MiniMapModule::ShowOnly(MiniMapItemType type) {
  // A kind that was already on goes off and on again, and so raises two events.
  HideAll();
  SetOption(type, true);
}

std::string MiniMapModule::GetEventName(MiniMapItemType type) {
  // Listeners and senders both get the name here, so the two match. TradePost gives
  // minimap_show_changed_TradePost; a value outside the table, such as 3, gives
  // minimap_show_changed_3.
  const auto* found = std::ranges::find(ItemNames, type, [](const auto& item) { return item.first; });
  return "minimap_show_changed_" +
         (found != std::end(ItemNames) ? found->second : std::to_string(static_cast<int>(type)));
}
