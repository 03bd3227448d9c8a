// Turns changes of the player's rows into events, and sends the city's requests.
#include "game/features/city/city_module.h"

#include "data/config/rural.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "engine/scene/transform.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/send_request.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/job_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/residents/city_intelligence.h"
#include "game/features/city/window_parameters.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/city.h"
#include "net/requests/item.h"
#include "sdk/account_manager.h"
#include "util/scene/delayed_actions.h"

// Passes changes of the city's rows on as game events, sends the city's requests and moves the
// camera to places in the city. OnRegister connects the table listeners and must run before events
// or reminders can come. The request methods build a parameter and send it; the one answer handled
// here is the success of the free builder request, which clears FirstUsingExtraBuildingQueue. The
// view methods get camera and tile through ShownCityCamera and GeCityTile, which give null without
// a shown city, and then do nothing.
REGISTER_MODULE(CityModule);

namespace {

/// Null while another scene is shown.
CityCamera* ShownCityCamera() {
  const CityScene* scene = SceneRefer::CityScene();
  // The cast also gives null when the scene has no main camera yet or when that camera is of
  // another type, so callers have a single null to test.
  return scene ? dynamic_cast<CityCamera*>(scene->MainCamera()) : nullptr;
}

}  // namespace

void CityModule::OnRegister() {
  using TileRow = std::shared_ptr<CityTileDatabaseCell>;
  auto& tiles = DBRefer::CityTileDatabase();
  Listen().On(tiles.OnAdd, [](const TileRow& row) { RaiseEvent(CityTileAddEvent(row)); });
  Listen().On(tiles.OnDelete, [](const TileRow& row) { RaiseEvent(CityTileDeleteEvent(row)); });
  Listen().On(tiles.OnModify, [](const TileRow& row) { RaiseEvent(CityTileModifyEvent(row)); });
  // A batch change carries no row, so its listeners have to read the table again, unlike those of
  // the three events above.
  Listen().On(tiles.OnBatchModify, [] { RaiseEvent(EventConstant::CITY_TILE_BATCH_MODIFY); });
  Listen().On(DBRefer::CityExtDatabase().OnChanged, &CityModule::OnCityExtChanged);
  Listen().Success<CityEarlyFreeQueueParameter>([this] { FirstUsingExtraBuildingQueue = false; });
  // Takes the level as it is now as the starting point. Left at 0, it would make the first change
  // of the row look like a new level, and a player long at level 15 would get the reminder.
  cacheCityLevel = CityLevel();
}

void CityModule::OnCityExtChanged() {
  // The event goes out before the reminder, so listeners have already heard of the change when a
  // popup is asked for.
  RaiseEvent(EventConstant::CITY_EXT_CHANGED);
  PushReminder();
}

int32_t CityModule::CityLevel() const {
  // Without a city row the level counts as 0, which is not among the reminder levels.
  const auto& city = ModuleRefer::PlayerModule().City();
  return city ? city->level : 0;
}

/// Offers the community guide at certain levels of the city, to players whose account hangs on this device
/// alone.
void CityModule::PushReminder() {
  constexpr std::array reminders = {6, 15, 24, 30};
  const int32_t level = CityLevel();
  // The new level is stored before the other conditions are tested, so each change of level gets
  // one chance. Going from 5 to 6 passes this test; the next change of the row at level 6 finds 6
  // stored and stops. A jump from 5 to 7 offers nothing, and a level reached during the tutorial
  // is not made up for later.
  if (std::exchange(cacheCityLevel, level) != level &&
      std::ranges::find(reminders, level) != reminders.end() &&
      !AccountManager::Instance().AnyAccountBinded() && !ModuleRefer::NewbieModule().IsRunning()) {
    ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::CommunityGuideUIMediator);
  }
}

SentRequest CityModule::SendUnlockSlotByResource(int32_t i_slot_group, int64_t diamond, Lockable lockable) {
  // Empty troops and beast 0 mark the way without a fight; all three ways of opening an area send
  // this same parameter type.
  return SendRequest(CityBlockUnlockParameter(i_slot_group, diamond, Json(), 0), lockable);
}

SentRequest CityModule::SendUnlockSlotByItem(int32_t i_slot_group, Lockable lockable) {
  // The request for resources with 0 diamonds.
  return SendUnlockSlotByResource(i_slot_group, 0, lockable);
}

SentRequest CityModule::SendUnlockSlotByMonster(int32_t i_slot_group, const Json& troops, int64_t beast,
                                                Lockable lockable) {
  // The user data is what sets this request apart from the other two ways, which send none.
  return SendRequest(CityBlockUnlockParameter(i_slot_group, 0, troops, beast), lockable,
                     CityUnlockUserData());
}

void CityModule::SendUnlockCloud(int32_t i_slot_group, std::shared_ptr<CitySlotGroupView> userObject) {
  NLogger::Log("SendUnlockCloud {0}", i_slot_group);
  // Nothing is locked while this runs, as the lockable is empty. The view travels as the request's
  // user data and shares ownership, so it lives at least as long as the request holds it.
  PlayWhenDone(PrefabPathConstant::SFX_CITY_RURAL_UNLOCK,
               SendRequest(CityBlockCanUnlockParameter(i_slot_group), {}, std::move(userObject)));
}

SentRequest CityModule::SendBuyExtraBuilder(int64_t i_shop, int64_t amount, Lockable lockable) {
  return SendRequest(ItemBuyAndUseGoodsParameter(i_shop, amount), lockable);
}

SentRequest CityModule::SendFreeExtreBuilder(Lockable lockable) {
  // OnRegister listens for the success of this parameter type, whoever sends it.
  return SendRequest(CityEarlyFreeQueueParameter(), lockable);
}

void CityModule::SendBuildingUnlock(int32_t i_slot) {
  SendRequest(CityUnlockBuildParameter(i_slot));
}

bool CityModule::IsSlotGroupUnlockConditionSatisfied(int32_t i_slot_group) const {
  const auto& areas = ConfigRefer::RuralSlotGroupConfig();
  const RuralSlotGroupConfigCell* area = areas.Find(i_slot_group);
  // An unknown area counts as not satisfied, and the level is required of the first area of a
  // chain too.
  if (area == nullptr || !area->IsLevelSatisfied()) {
    return false;
  }
  // Priorities in a chain count from 1, so this area has none before it.
  if (area->UnlockPriority == 1) {
    return true;
  }
  // An area of group 3 with priority 4 needs the one of group 3 with priority 3 to be open. If the
  // config has a gap there, the lookup gives null and the area stays closed.
  const RuralSlotGroupConfigCell* before =
      areas.GetByGroupAndPriority(area->UnlockGroup, area->UnlockPriority - 1);
  return before && CityUtils::IsAreaOpen(before->InternalId);
}

std::shared_ptr<CityTile> CityModule::GeCityTile(int32_t i_slot) const {
  const CityScene* scene = SceneRefer::CityScene();
  // The test for the key comes first because at() throws for a slot that has no tile.
  return scene && scene->CityTilesDict.contains(i_slot) ? scene->CityTilesDict.at(i_slot) : nullptr;
}

void CityModule::TryMove2Slot(int32_t i_slot, bool openMenu) {
  const auto tile = GeCityTile(i_slot);
  CityCamera* camera = ShownCityCamera();
  if (!tile || camera == nullptr) {
    return;
  }
  camera->LookAt(tile->GetAttachRoot()->Place().Position());
  // The click event is raised only when the tile exists and the camera was sent there.
  if (openMenu) {
    RaiseEvent(CityTileClickEvent(i_slot));
  }
}

void CityModule::TryMove2SlotAndOpenUpgradeUI(int32_t i_slot) {
  const auto tile = GeCityTile(i_slot);
  CityCamera* camera = ShownCityCamera();
  // A slot without a row of this player has no building to upgrade, so no window opens.
  const auto row = DBRefer::CityTileDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), i_slot);
  if (!tile || camera == nullptr || !row) {
    return;
  }
  camera->isFocuseAble = false;
  // The window gets the level after the current one: a building at level 4 opens with target level
  // 5.
  Open<BuildingConstructionUIMediator>({.i_slot_id = row->i_slot,
                                        .i_building_type = row->i_building_type,
                                        .targetSlot = tile->GetAttachRoot(),
                                        .mode = BuildingConstructionParameter::Mode::Upgrade,
                                        .target_level = row->level + 1});
}

std::shared_ptr<CitySlotGroup> CityModule::TryMove2SlopGroup(int32_t i_rural_group) {
  CityCamera* camera = ShownCityCamera();
  // A camera is found only through the scene, so past the first test the scene can be used without
  // another check.
  if (camera == nullptr || !SceneRefer::CityScene()->CitySlotGroupsDict.contains(i_rural_group)) {
    return nullptr;
  }
  const auto group = SceneRefer::CityScene()->CitySlotGroupsDict.at(i_rural_group);
  camera->LookAt(group->GetAttachRoot()->Position());
  return group;
}

void CityModule::TryMove2Spy() {
  CityCamera* camera = ShownCityCamera();
  // Each step hands null on to the next, so the one test below covers a missing camera, station
  // and spy.
  const CityIntelligence* station = camera ? SceneRefer::CityScene()->CityIntelligence.Get() : nullptr;
  if (const engine::Transform* spy = station ? station->Spy() : nullptr) {
    camera->LookAt(spy->Position());
  }
}

void CityModule::TryShowSecondBuildingQueueGuide() {
  if (FirstUsingExtraBuildingQueue) {
    // The flag is read now and not again when the delay ends. The callback captures nothing, so it
    // doesn't depend on this module.
    Utils::ExecuteInSecs(0.1f, [] { RaiseEvent(EventConstant::SHOW_SECOND_QUEUE_GUIDE); });
  }
}

std::string CityModule::GetCityTimebarImageName(int32_t jobType) {
  const char* kind = nullptr;
  switch (jobType) {
    case UserJobConstant::BUILDING_CONSTRUCTION:
      kind = "constructing";
      break;
    case UserJobConstant::BUILDING_TRANSFORM:
      kind = "switching";
      break;
    case UserJobConstant::TRAIN_TROOP:
      kind = "training";
      break;
    case UserJobConstant::RESOURCE_COMBINE:
      kind = "composing";
      break;
    case UserJobConstant::RESEARCH:
      kind = "researching";
      break;
    case UserJobConstant::FORGE_EQUIPMENT:
      kind = "forging";
      break;
    case UserJobConstant::HEALING_TROOPS:
    // Troops and beasts share one healing sprite.
    case UserJobConstant::BEAST_HEALING:
      kind = "healing";
      break;
    case UserJobConstant::FIRST_BEAST:
      kind = "beast_unlocking";
      break;
    default:
      return "";
  }
  // BUILDING_TRANSFORM, for example, gives sp_icon_time_bar_city_type_switching.
  return std::string("sp_icon_time_bar_city_type_") + kind;
}
