/*
 * Opens, hides and closes the windows around the map, and puts rows into the map's database by
 * hand. SetupHuds records the runtime ids of what it opens in two sets that outlive a scene; the
 * skill functions hide and show windows by these ids, and ShutdownHuds empties the sets. So
 * SetupHuds has to run before a skill's list is opened, and ShutdownHuds before the next
 * SetupHuds, as ReloadKingdom does.
 */
#include "game/features/kingdom/kingdom_map_utils.h"

#include <set>

#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/rally.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/window_parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/parameters.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/march_module.h"
#include "game/features/throne/parameters.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "game/startup/call_init_module.h"

namespace {

std::set<int> _hudSet;              // runtime ids of the open ones
std::set<int> _kingdomSkillHudset;  // those of them that stay while a skill is aimed

}  // namespace

void KingdomMapUtils::SetupHuds() {
  UIManager& windows = UIManager::Instance();
  for (const char* name :
       {UINameConstant::HudPlayerInfoMediator, UINameConstant::HudResourceBarMediator,
        UINameConstant::HudMarchTimerBarMediator, UINameConstant::HudLowerRightInnerMediator,
        UINameConstant::HudLowerRightMediator, UINameConstant::HudMiniChatMediator,
        UINameConstant::HudCoordinateMediator, UINameConstant::HudCityMarker,
        UINameConstant::HudLowerLeftKingdomMediator, UINameConstant::HudQuestChapterMediator,
        UINameConstant::HudActivitiesMediator, UINameConstant::HudTimeLimitedBuffMediator}) {
    const int runtimeId = windows.Open(name);
    _hudSet.insert(runtimeId);
    // The name is a C string; with a string_view on one side, == compares the text and not the
    // addresses.
    if (name == std::string_view(UINameConstant::HudCoordinateMediator) ||
        name == std::string_view(UINameConstant::HudCityMarker)) {
      _kingdomSkillHudset.insert(runtimeId);
    }
  }
}

void KingdomMapUtils::ShutdownHuds() {
  _kingdomSkillHudset.clear();
  // The set is emptied before the first Close, so code that runs while a window closes finds no
  // ids of windows that are going.
  for (const int runtimeId : std::exchange(_hudSet, {})) UIManager::Instance().Close(runtimeId);
  CloseKingdomSkillHud();
}

void KingdomMapUtils::OpenKingdomSkillHud(int32_t skillId) {
  for (const int runtimeId : _hudSet) {
    // The windows are hidden and not closed, so their runtime ids stay good for ResumeKingdomHud.
    // The coordinates and the city marker remain in view.
    if (!_kingdomSkillHudset.contains(runtimeId)) UIManager::Instance().Hide(runtimeId);
  }
  Open<KingdomSkillChooseCastleUIMediator>({.skillId = skillId});
  ModuleRefer::KingdomSkillModule().SetKingdomSkillHud(true);
  ModuleRefer::GuideModule().DeattachHint();
}

void KingdomMapUtils::CloseKingdomSkillHud() {
  ModuleRefer::KingdomSkillModule().SetKingdomSkillHud(false);
  CloseWindow<KingdomSkillChooseCastleUIMediator>();
  CloseWindow<KingdomSkillChooseCastleTouchUIMediator>();
}

void KingdomMapUtils::ResumeKingdomHud() {
  // Skill mode ends first, so the list is told to close before the hidden windows come back.
  CloseKingdomSkillHud();
  for (const int runtimeId : _hudSet) {
    if (!_kingdomSkillHudset.contains(runtimeId)) UIManager::Instance().Show(runtimeId);
  }
}

void KingdomMapUtils::ReloadKingdom() {
  ShutdownHuds();
  if (const KingdomScene* map = SceneRefer::KingdomScene(); map && map->MarchSystem()) {
    map->MarchSystem()->ClearAllMarches();
  }
  DBRefer::MarchDatabase().Release();
  DBRefer::RallyDatabase().Release();
  ModuleRefer::CallInitModule().CallInit(false, true, [](bool success, const BaseServiceResponse&) {
    const KingdomScene* scene = SceneRefer::KingdomScene();
    // After a failure the map's blocks and rows stay as they are, while marches and rallies have
    // been dropped before the call.
    if (!success) return;
    if (scene && scene->GridMap()) scene->GridMap()->ClearAllBlocks();
    DBRefer::KingdomMapDatabase().Release();
    ModuleRefer::MarchModule().GetMyRelatedMarches({});
  });
  // Stands outside the callback, so the windows come back whether or not the call succeeds.
  SetupHuds();
}

void KingdomMapUtils::SetKingdomMapCell(const Coordinate& place, int32_t sizeX, int32_t sizeY,
                                        int32_t resource_type, int32_t resource_id, int64_t resource_amt) {
  KingdomMapDatabase& database = DBRefer::KingdomMapDatabase();
  // The row goes in as JSON with its level fixed at 1, and is stamped with the server's time
  // rather than the device's clock.
  database.ReceiveData(Json::Array({Json::Object({{"kid", place.K},
                                                  {"map_x", place.X},
                                                  {"map_y", place.Y},
                                                  {"resource_type", resource_type},
                                                  {"resource_id", resource_id},
                                                  {"resource_level", 1},
                                                  {"resource_amt", resource_amt},
                                                  {"size_x", sizeX},
                                                  {"size_y", sizeY}})}),
                       ServerTime::Instance().ServerTimestampInMilliseconds());
  database.HandleDataChanges();
}

void KingdomMapUtils::ClearKingdomMapCell(const Coordinate& place) {
  KingdomMapDatabase& database = DBRefer::KingdomMapDatabase();
  // The kingdom and the two coordinates are enough to name the row that goes.
  database.RemoveData(Json::Array({Json::Object({{"kid", place.K}, {"map_x", place.X}, {"map_y", place.Y}})}),
                      ServerTime::Instance().ServerTimestampInMilliseconds());
  database.HandleDataChanges();
}
