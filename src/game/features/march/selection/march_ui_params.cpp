#include "game/features/march/selection/march_ui_params.h"

#include "data/config/map_block.h"
#include "data/config/resources.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "framework/core/data_utils.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/kingdom/map_utils.h"
#include "game/features/map_actions/gathering/gather_module.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "net/requests/answers.h"
#include "net/requests/march.h"
#include "util/localization/i18n.h"

namespace {

constexpr int64_t kTargetChanged = 1500051;  // the server's error code

void CloseSelection() {
  UIManager::Instance().Close(UINameConstant::MarchSoliderSelectUIMediator);
}

std::shared_ptr<KingdomMapDatabaseCell> RowOf(const MapMarchParam& march) {
  return DBRefer::KingdomMapDatabase().FindCell(march.kid, march.x, march.y);
}

/// The resource that lies there; null when it is none.
const ResourceMainConfigCell* ResourceOf(const MapMarchParam& march, const KingdomMapDatabaseCell& row) {
  if (march.subType == MarchDatabaseCell::EnumSubType::super_mine_gather) {
    const auto* mine = ConfigRefer::SuperMineRefreshConfig().Find(row.resource_id);
    return mine ? mine->ResourceType2Cell() : nullptr;
  }
  const auto* tile = ConfigRefer::BlockResourceTileConfig().Find(row.resource_id);
  return tile ? tile->ResourceType2Cell() : nullptr;
}

}  // namespace

void DefualtMarchUIParam::OnMarchStart(const Troops& troops, int64_t beastId, Ref<engine::RectTransform>) {
  soliderTroops = troops;
  beastInternalId = beastId;
}

float MapMarchParam::GetMarchSpeed(const std::vector<int32_t>& unitStatsIds) const {
  const bool isPvE = MarchUtils::IsPvE(opType, static_cast<TileType>(tile_type)) ||
                     MarchUtils::IsWonderPvE(static_cast<TileType>(tile_type), kid, x, y);
  return isPvE ? MarchUtils::CalculateArmyPvESpeed(unitStatsIds)
               : MarchUtils::CalculateArmyPvPSpeed(unitStatsIds);
}

int64_t MapMarchParam::GetMarchTime(const std::vector<int32_t>& unitStatsIds) const {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (unitStatsIds.empty() || !city) return 0;
  StaticMapDataModule& data = ModuleRefer::StaticMapDataModule();
  const StaticTerrainCollection& map = data.PvPTerrains();
  const auto start = MapUtils::CalculateCenterPosition(map, data.Buildings(), data.Configs(),
                                                       city->Location(), TileType::City, 0);
  const auto end = MapUtils::CalculateCenterPosition(
      map, data.Buildings(), data.Configs(), {static_cast<int32_t>(kid), x, y},
      static_cast<TileType>(tile_type), static_cast<int32_t>(oppId));
  const float speed = GetMarchSpeed(unitStatsIds);  // may change the rate
  return static_cast<int64_t>(
      MarchUtils::CalculateMarchTime(static_cast<int32_t>(kid), start, end, map, speed * speedRate));
}

int64_t MapMarchParam::GetMaxGatherResourceLoad() const {
  const auto row = RowOf(*this);
  const auto* resource = row ? ResourceOf(*this, *row) : nullptr;
  return resource
             ? static_cast<int64_t>(ModuleRefer::GatherModule().GetRemainResource(*row) * resource->Weight)
             : 0;
}

int64_t MapMarchParam::GetRealLoadValue(double realTotalLoad) const {
  const auto row = IsGatherMarch() ? RowOf(*this) : nullptr;
  const auto* resource = row ? ResourceOf(*this, *row) : nullptr;
  const auto load = static_cast<int64_t>(realTotalLoad);
  return resource && resource->Weight > 0 ? load / static_cast<int64_t>(resource->Weight) : load;
}

std::string MapMarchParam::GetTroopLoadImage() const {
  const auto row = IsGatherMarch() ? RowOf(*this) : nullptr;
  if (!row) return DefualtMarchUIParam::GetTroopLoadImage();
  const GatherModule& gathering = ModuleRefer::GatherModule();
  return subType == MarchDatabaseCell::EnumSubType::super_mine_gather
             ? gathering.GetSuperMineResourceIcon(*row)
             : gathering.GetResourceIcon(*row);
}

bool MapMarchParam::ShouldShowMiniWonderWarning() const {
  const auto held = DBRefer::MarchDatabase().GetMiniWonderMarch(ModuleRefer::PlayerModule().Uid());
  return held && static_cast<TileType>(tile_type) == TileType::MiniWonder && held->TargetOppId() != oppId;
}

void MapMarchParam::OnMarchStart(const Troops& troops, int64_t beastId, Ref<engine::RectTransform> lockable) {
  DefualtMarchUIParam::OnMarchStart(troops, beastId, lockable);
  if (ShouldShowMiniWonderWarning()) {
    UIManager::Instance().BackToPrevious();
    auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
    box->Title = Utils::I18N("event_facility_join_title");
    box->Content = Utils::I18N("event_facility_join_description");
    box->ButtonText = Utils::I18N("id_uppercase_okay");
    UIManager::Instance().Open(UINameConstant::MessageBoxOneMediator, box);
    return;
  }
  SoundManager::Instance().PlayUI("sfx_march_begin");
  ModuleRefer::MarchModule().StartMarch(opType, x, y, tile_type, oppId, soliderTroops,
                                        static_cast<int32_t>(beastInternalId), lockable,
                                        To<&MapMarchParam::OnStartMarchCallback>(this));
}

void MapMarchParam::AskToConfirm(const std::string& content, Delegate<void()> confirm) {
  auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N("id_uppercase_warning");
  box->content = Utils::I18N(content);
  box->confirmText = Utils::I18N("id_uppercase_yes");
  box->cancelText = Utils::I18N("id_uppercase_no");
  box->buttonState = MessageBoxButtonState::cancelGreen;
  box->confirmCallback = [confirm] {
    confirm();
    CloseSelection();
  };
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

void MapMarchParam::OnStartMarchCallback(bool ret, const BaseServiceResponse& response) const {
  const auto request = response.ParamAs<MarchStartMarchParameter>();
  if (ret && response.payload.IsObject() &&
      DataUtils::ToObject<StartMarchResponse>(response.payload).confirm == 1 && request) {
    AskToConfirm("march_target_incoming_description",
                 [request] { ModuleRefer::MarchModule().ConfirmMarch(*request); });
  } else if (!ret && response.errorCode == kTargetChanged && response.payload.IsObject()) {
    // The answer carries the march to the target's new place.
    const Json& march = response.payload;
    auto again = std::make_shared<MarchStartMarchParameter>(
        march["x"].AsLong(), march["y"].AsLong(), march["troops"], march["type"].AsText(),
        march["tile_type"].AsLong(), march["i_beast"].AsLong(), march["opp_id"].AsLong(),
        march["confirm"].AsBool());
    AskToConfirm("march_target_changed_confirm",
                 [again] { ModuleRefer::MarchModule().StartMarch(again, {}); });
  } else {
    CloseSelection();
  }
}
