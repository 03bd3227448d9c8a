// The state of pieces, the suits, and what can be forged. The requests stand in equipment_requests.cpp.
#include "game/features/equipment/equipment_module.h"

#include <algorithm>

#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/db/city_tile.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "data/db/user_job.h"
#include "game/base/feature_name_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/job_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/inventory/items/single_item_use_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_module.h"
#include "game/shell/feature_open_module.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(EquipmentModule);

namespace {

int64_t OwnUid() {
  return ModuleRefer::PlayerModule().Uid();
}

// 0 while there is no user info, so a piece that asks for level 1 or more counts as out of reach
// until then.
int32_t LordLevel() {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  return lord ? lord->level : 0;
}

bool HasAll(const Amounts& resources, const Amounts& items) {
  return ModuleRefer::ResourceModule().GetLackResources(resources).empty() &&
         ModuleRefer::SingleItemUseModule().GetLackItems(items).empty();
}

/// The first line that fits, tier by tier and position by position.
template <class Condition>
const EquipmentGroupConfigCell* FirstLine(const LogicSuit::Tiers& tiers, Condition fits) {
  // The tier outweighs the position: a fit at position 6 of the first tier is taken before one at
  // position 1 of the second. The positions 1 to 6 are those of SlotType, from HEAD to UAV.
  for (const EquipmentSuitConfigCell* tier : tiers) {
    for (int32_t position = 1; position <= 6; ++position) {
      const auto* line = LogicSuit::GetEquipmentByType(position, *tier);
      if (line != nullptr && fits(*line)) {
        return line;
      }
    }
  }
  return nullptr;
}

}  // namespace

// ---- The state of pieces ----

std::shared_ptr<CityTileDatabaseCell> EquipmentModule::CityTile() const {
  return DBRefer::CityTileDatabase().GetForge(OwnUid());
}

bool EquipmentModule::IsDressed(int32_t i_equip) const {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  return lord && lord->IsDressed(i_equip);
}

EquipmentModule::OwnedLine EquipmentModule::FindOwned(int32_t i_group) const {
  return DBRefer::UserEquipmentDatabase().FindCell(OwnUid(), i_group);
}

bool EquipmentModule::IsInOtherSet(int32_t i_equip) const {
  const VipModule& vip = ModuleRefer::VipModule();
  // Without an active VIP of the level that the constant asks for, the answer is no, whatever the
  // sets hold. If the constant is missing, the level is 0 and only the active VIP counts.
  const int32_t level = ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::ONE_KEY_CHANGE_EQUIP_NEED_VIP_LEVEL, 0);
  if (!vip.IsVipActive() || vip.UserVipLevel() < level) {
    return false;
  }
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  // The stored sets are nested: each member of equipment_group is a set, and the values of its
  // members are the numbers of pieces.
  const auto holds = [=](const Json::Member& set) {
    return std::ranges::any_of(set.value.Members(),
                               [=](const Json::Member& worn) { return worn.value.AsInt() == i_equip; });
  };
  return lord && std::ranges::any_of(lord->equipment_group.Members(), holds);
}

bool EquipmentModule::IsOwned(int32_t i_group) const {
  return FindOwned(i_group) != nullptr;
}

// The order of the tests decides: a piece in a forging job or waiting to be collected is BUILDING,
// even if it is also worn or its line is owned. Jobs, waiting pieces and worn ones are compared by
// piece, ownership by line, hence the two numbers.
EquipmentModule::PageState EquipmentModule::GetEquipmentState(int32_t groupid, int32_t i_equipment) const {
  if (GetJobsByID(i_equipment) || WaitsInForge(i_equipment)) {
    return PageState::BUILDING;
  }
  if (IsDressed(i_equipment)) {
    return PageState::DRESSED;
  }
  return IsOwned(groupid) ? PageState::HAVE : PageState::HAVENO;
}

EquipmentModule::PageState EquipmentModule::GetEquipmentState(const Line& line) const {
  return GetEquipmentState(line.InternalId, line.DefaultEquipment);
}

std::string EquipmentModule::GetEquipmentStateString(PageState state) {
  switch (state) {
    case PageState::DRESSED:
      return Utils::I18N("id_equipped");
    case PageState::BUILDING:
      return Utils::I18N("id_crafting");
    default:
      return "";
  }
}

std::shared_ptr<UserJobDatabaseCell> EquipmentModule::GetJobsByID(int32_t equipmentID) const {
  for (const auto& job : DBRefer::UserJobDatabase().GetJobsByJobType(UserJobConstant::FORGE_EQUIPMENT)) {
    if (job->GetEquimentID() == equipmentID) {
      return job;
    }
  }
  return nullptr;
}

// False without a forge or without a list of pieces. The second half of each entry is the number
// of the piece.
bool EquipmentModule::WaitsInForge(int32_t i_equipment) const {
  const auto forge = CityTile();
  const auto pieces = forge ? forge->GetForgeInBuilding() : nullptr;
  return pieces &&
         std::ranges::any_of(*pieces, [=](const auto& piece) { return piece.second == i_equipment; });
}

bool EquipmentModule::HaveEquipmentBuilding() const {
  return !DBRefer::UserJobDatabase().GetJobsByJobType(UserJobConstant::FORGE_EQUIPMENT).empty();
}

int64_t EquipmentModule::GetSpeedupDiamond() const {
  const auto forge = CityTile();
  if (!forge) {
    return 0;
  }
  // The first job that is set wins: with job_id 0 and task_job_id 12 the price is that of job 12,
  // and the extra job is asked for only when both are 0 or less.
  const int64_t job = forge->job_id > 0        ? forge->job_id
                      : forge->task_job_id > 0 ? forge->task_job_id
                                               : forge->GetExtraJob();
  return ModuleRefer::JobModule().GetJobSpeedupDiamond(job);
}

bool EquipmentModule::HaveCollectionEquipment() const {
  const auto forge = CityTile();
  const auto pieces = forge ? forge->GetForgeInBuilding() : nullptr;
  return pieces && !pieces->empty();
}

// The job on the forge's own tile and the player's forging jobs are kept apart, so both must be
// absent. The feature must be open as well.
bool EquipmentModule::CanForgeNow() const {
  const auto forge = CityTile();
  return forge && forge->job_id == 0 && !HaveEquipmentBuilding() &&
         ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::LORD_EQUIP);
}

bool EquipmentModule::HaveCanUseByType(SlotType type) const {
  return DBRefer::UserEquipmentDatabase().Any([&](const UserEquipmentDatabaseCell& owned) {
    const auto* line = owned.EquipmentGroupConfig();
    const auto* piece = line ? line->DefaultEquipment2Cell() : nullptr;
    // The owner is compared because the search runs over the whole table. A piece that isn't null
    // implies a line that isn't null, so the test of the piece must stay before the use of the
    // position.
    return owned.uid == OwnUid() && piece && line->Position == static_cast<int32_t>(type) &&
           piece->EquipLevelReq <= LordLevel();
  });
}

// ---- Suits, and what is chosen first ----

void EquipmentModule::InitSuitData() {
  // Both lists are rebuilt from nothing, so a second call doesn't double the suits. Whoever still
  // holds a suit from before keeps it alive through its shared pointer, but it is no longer the
  // same object as the one in the list.
  _battleSuits.clear();
  _productionSuits.clear();
  for (const EquipmentSuitGroupConfigCell* group : ConfigRefer::EquipmentSuitGroupConfig().Rows()) {
    const auto tiers = ConfigRefer::EquipmentSuitConfig().All(
        [=](const EquipmentSuitConfigCell& tier) { return tier.SuitGroup == group->InternalId; });
    (group->EquipmentType == 0 ? _battleSuits : _productionSuits)
        .push_back(std::make_shared<LogicSuit>(LogicSuit::Tiers(tiers.begin(), tiers.end()), *group));
  }
  for (Suits* suits : {&_battleSuits, &_productionSuits}) {
    // The highest priority comes first; suits of equal priority keep the order of their rows.
    std::ranges::stable_sort(*suits, std::greater(), [](const auto& suit) { return suit->Priority(); });
  }
}

int32_t EquipmentModule::GetUserSingeSuitCount(int32_t i_suitGroup) const {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  return lord ? lord->SuitMap().Get(i_suitGroup) : 0;
}

void EquipmentModule::SetDefaultSelectItem(const Suits& suits) {
  // Both the suit and the line must be set for a choice to stand; half a choice is replaced.
  if (_selection.Suit && _selection.EquipmentGroup) {
    return;
  }
  std::shared_ptr<const LogicSuit> chosen;
  for (const auto& suit : suits) {
    // The loop ends at the first suit above the lord's level and doesn't look at those behind it,
    // so the result hangs on the order of the list. With suits for levels 10, 20 and 30 and a lord
    // of level 25, the second is chosen.
    if (suit->EquipLevelReq() > LordLevel()) {
      break;
    }
    chosen = suit;
  }
  // Null if no suit is allowed or the suit gives no line for the head; then the choice is cleared
  // rather than left half made.
  const Line* head = chosen ? chosen->GetSuitGruipOwnHighest(static_cast<int32_t>(SlotType::HEAD)) : nullptr;
  if (head != nullptr) {
    _selection.SetFocus(head, chosen);
  } else {
    _selection.Reset();
  }
}

bool EquipmentModule::SetGotoSelectItem() {
  const OwnedLine row = GotoEquipmentCondition();
  if (row) {
    // The row has a line here: without one GotoEquipmentCondition counts no slots, and a row
    // without slots never fits.
    _selection.SetFocus(row->EquipmentGroupConfig(), nullptr);
  }
  return row != nullptr;
}

/// A piece without any chip, else one with a free slot.
EquipmentModule::OwnedLine EquipmentModule::GotoEquipmentCondition() const {
  const auto find = [](bool isEmpty) {
    return DBRefer::UserEquipmentDatabase().First([isEmpty](const UserEquipmentDatabaseCell& owned) {
      const auto* line = owned.EquipmentGroupConfig();
      const auto* piece = line ? line->DefaultEquipment2Cell() : nullptr;
      const int32_t slots = piece ? static_cast<int32_t>(piece->GemType.size()) : 0;
      int32_t chips = 0;
      for (int32_t slot = 0; slot < slots; ++slot) {
        chips += owned.GetGemIdBySlot(slot) > 0 ? 1 : 0;
      }
      // With 4 slots, a row with 0 chips fits both searches, one with 3 only the second, and one
      // with 4 neither. A row with 0 slots fails too, since 0 is not less than 0.
      return owned.uid == OwnUid() && chips < slots && (!isEmpty || chips == 0);
    });
  };
  // The first search goes through all rows before the second begins, so an empty piece far down
  // the table still comes before a partly filled one at its top.
  const OwnedLine empty = find(true);
  return empty ? empty : find(false);
}

// ---- Lists ----

std::vector<EquipmentModule::OwnedLine> EquipmentModule::OrderAndReturnDepotData() const {
  return DBRefer::UserEquipmentDatabase().All([](const UserEquipmentDatabaseCell& owned) {
    const auto* line = owned.EquipmentGroupConfig();
    return owned.uid == OwnUid() && line && line->DefaultEquipment2Cell();
  });
}

std::vector<EquipmentModule::OwnedLine> EquipmentModule::GetEquipmentListByType(SlotType type) const {
  std::vector<OwnedLine> rows = OrderAndReturnDepotData();
  const bool isForAll = type == SlotType::_NUM;
  if (!isForAll) {
    std::erase_if(rows, [=](const OwnedLine& row) {
      return row->EquipmentGroupConfig()->Position != static_cast<int32_t>(type);
    });
  }
  // The keys compare from left to right, the smaller first. False comes before true, so worn
  // pieces lead; quality and line number are negated to put the highest first. A worn piece of
  // quality 3 thus stands before an unworn one of quality 5. The position counts only in the list
  // of all, and a piece without an item is ranked as quality 0.
  std::ranges::stable_sort(rows, {}, [&](const OwnedLine& row) {
    const Line& line = *row->EquipmentGroupConfig();
    const auto* item = EquipmentDataExtensions::GetEquipmentItem(*line.DefaultEquipment2Cell());
    return std::tuple(GetEquipmentState(line) != PageState::DRESSED, item ? -item->Quality : 0,
                      isForAll ? line.Position : 0, -row->i_equipment_group);
  });
  return rows;
}

// ---- Whether the player has what is needed ----

bool EquipmentModule::ResourceEnoughForForge(const Line& quipmentGroup) const {
  const Piece* piece = quipmentGroup.DefaultEquipment2Cell();
  return piece && HasAll(piece->ItemEquipmentForgeMaterial, piece->ItemEquipmentForge);
}

// UpgradeNext is a number, while the table is searched by text, hence the conversion. If the line
// of the next piece is owned already, there is no upgrade to it.
bool EquipmentModule::CanUpgradeNext(const Piece& current) const {
  const auto* next = ConfigRefer::EquipmentMainConfig().Find(std::to_string(current.UpgradeNext));
  return CityTile() && current.EquipmentUpgrade2Cell() && next && !IsOwned(next->EquipmentGroup);
}

bool EquipmentModule::IsLevelEnoughForEnhance(const Piece& current) const {
  const auto* next = ConfigRefer::EquipmentMainConfig().Find(std::to_string(current.UpgradeNext));
  // True also when there is no next piece, so that its absence isn't taken for a lack of level;
  // CanUpgradeNext is what rules that case out.
  return next == nullptr || next->EquipLevelReq <= LordLevel();
}

bool EquipmentModule::ResourceEnoughForEnhance(const Line& quipmentGroup) const {
  const Piece* piece = quipmentGroup.DefaultEquipment2Cell();
  return piece && CanUpgradeNext(*piece) && IsLevelEnoughForEnhance(*piece) &&
         HasAll(piece->ResourceEquipmentUpgrade, piece->ItemEquipmentUpgrade);
}

bool EquipmentModule::IsLackIPAItem(const Amounts& needMap) const {
  return std::ranges::any_of(ModuleRefer::SingleItemUseModule().GetLackItems(needMap), [](const auto& lack) {
    return ModuleRefer::ResourceModule().IsIapCanBuyItem(lack.first);
  });
}

// One such item is enough: if A and B are lacking and only A can be bought, the answer is true. If
// nothing is lacking, it is false.
bool EquipmentModule::IsLackShopItem(const Amounts& needMap) const {
  return std::ranges::any_of(ModuleRefer::SingleItemUseModule().GetLackItems(needMap), [](const auto& lack) {
    return !ModuleRefer::ResourceModule().IsCanQuickBuy(lack.first);
  });
}

// Null is allowed and gives false, which GetNotificcationItems needs for positions without a line.
// A piece that is being forged or waits for collection gives false too.
bool EquipmentModule::NeedNotificcation(const Line* groupConfig) const {
  const Piece* piece = groupConfig ? groupConfig->DefaultEquipment2Cell() : nullptr;
  if (piece == nullptr) {
    return false;
  }
  switch (GetEquipmentState(*groupConfig)) {
    case PageState::HAVENO:
      return piece->IsForge && CanForgeNow() && ResourceEnoughForForge(*groupConfig);
    case PageState::HAVE:
    case PageState::DRESSED:
      return ResourceEnoughForEnhance(*groupConfig);
    default:
      return false;
  }
}

bool EquipmentModule::GetNotificcationItems(const LogicSuit& suit) const {
  for (int32_t position = 1; position <= 6; ++position) {
    if (NeedNotificcation(suit.GetSuitGruipOwnHighest(position))) {
      return true;
    }
  }
  return false;
}

// Tests the amounts only, so a line can be returned while the forge is busy; CanForgeNow answers
// that question.
const EquipmentModule::Line* EquipmentModule::GetSuitHaveEnoughForgeItem(
    const LogicSuit::Tiers& rowSuit) const {
  return FirstLine(rowSuit, [this](const Line& line) { return ResourceEnoughForForge(line); });
}
