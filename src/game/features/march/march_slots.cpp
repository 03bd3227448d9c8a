// What the march module counts in the table of marches: slots and reinforcements.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/game_configs.h"
#include "data/config/research.h"
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/march/march_module.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"

using MarchType = MarchDatabaseCell::EnumType;
using MarchSubType = MarchDatabaseCell::EnumSubType;
using MarchState = MarchDatabaseCell::EnumState;

namespace {

// Walks the whole table on each call and adds up the bool that accept returns as 0 or 1. A test
// that returned a larger number would skew the count.
template <class Accept>
int32_t CountMarches(Accept accept) {
  int32_t count = 0;
  for (const auto& march : DBRefer::MarchDatabase().Rows()) count += accept(*march);
  return count;
}

/// A way to one more slot, as a button of the box.
struct SlotRemedy {
  const char* caption;
  Delegate<void()> action;
};

SlotRemedy ResearchRemedy(int32_t group) {
  return {"id_uppercase_go_to_research_lab", [group] { ModuleRefer::ResearchModule().OpenGroup(group); }};
}

SlotRemedy VipRemedy() {
  return {"id_uppercase_activate_vip", [] { Open<VipUIMediator>(); }};
}

// Without a remedy the box has a single confirm button with an empty callback, for cases where
// there is nothing to offer the player.
void ShowSlotsFull(const char* content, const SlotRemedy& remedy = {"id_uppercase_confirm", {}}) {
  Open<MessageBoxOneMediator>({.Title = Utils::I18N("id_uppercase_march_slots_full"),
                               .Content = Utils::I18N(content),
                               .ButtonText = Utils::I18N(remedy.caption),
                               .ConfirmCallback = remedy.action});
}

// The cancel button carries the second remedy here, so its callback leads somewhere too and is no
// mere dismissal.
void ShowSlotsFull(const char* content, const SlotRemedy& first, const SlotRemedy& second) {
  Open<MessageBoxTwoMediator>({.title = Utils::I18N("id_uppercase_march_slots_full"),
                               .content = Utils::I18N(content),
                               .confirmText = Utils::I18N(first.caption),
                               .cancelText = Utils::I18N(second.caption),
                               .confirmCallback = first.action,
                               .cancelCallback = second.action,
                               .buttonState = MessageBoxButtonState::none});
}

// Opening, closing and finding the selection must all go through this choice with the same flag,
// or they would look for different windows.
const char* SelectionWindow(bool isNewer) {
  return isNewer ? UINameConstant::MarchSoliderSelectUIMediator : UINameConstant::MarchSoliderSelectMediator;
}

}  // namespace

// The calculation starts from 0, so the whole limit comes from benefits; the cast drops a
// fraction, and 2.9 would give 2 slots.
int32_t MarchModule::GetMaxSlotCount() const {
  return static_cast<int32_t>(ModuleRefer::BenefitModule().GetValue("calc_march_limit", 0));
}

// Rows of type rally_attack are left out: two gathering marches and one rally_attack of the same
// player count as 2.
int32_t MarchModule::GetCurrentMarchCount(int64_t uid) const {
  return CountMarches([uid](const MarchDatabaseCell& march) {
    return march.uid == uid && march.type != MarchType::rally_attack;
  });
}

int32_t MarchModule::GetMyMarchCount() const {
  return GetCurrentMarchCount(ModuleRefer::PlayerModule().Uid());
}

// Stays 0 without a city or while peace_shield_job_id is 0, and the table is not walked then. The
// test for a null city has to come first, since the lambda reads the city's place.
int32_t MarchModule::GetRan2MeMarchCount() const {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (!city || city->peace_shield_job_id == 0) return 0;
  return CountMarches([&, uid = ModuleRefer::PlayerModule().Uid()](const MarchDatabaseCell& march) {
    return (march.sub_type == MarchSubType::city_attack || march.sub_type == MarchSubType::scout) &&
           march.opp_id == uid && (march.end_x == city->map_x || march.end_y == city->map_y);
  });
}

// Only troops already at work count, at a common place or at a super mine; those still marching
// there or going home do not.
bool MarchModule::HasGatherTroops() const {
  return CountMarches([uid = ModuleRefer::PlayerModule().Uid()](const MarchDatabaseCell& march) {
           return march.uid == uid &&
                  (march.state == MarchState::gathering || march.state == MarchState::gathering_super_mine);
         }) > 0;
}

// Returns the first group, in the order of the three constants, that is not fully learned. If the
// first is complete and the second is not, the id of the second comes back and the third is not
// looked at. 0 means that no research is left to offer, which is why CheckMarchSlots() tests for >
// 0.
int32_t MarchModule::CheckMarchResearchComplete() const {
  for (const char* constant :
       {GameConfigNameConstant::MARCH_SLOT_RESEARCH_1, GameConfigNameConstant::MARCH_SLOT_RESEARCH_2,
        GameConfigNameConstant::MARCH_SLOT_RESEARCH_3}) {
    const auto* setting = ConfigRefer::GameConfigsConfig().Find(constant);
    // A constant or group missing from the configs is passed over like a finished one, so a gap in
    // the data offers no research instead of failing.
    const auto* group = setting ? ConfigRefer::ResearchGroupConfig().Find(setting->Value) : nullptr;
    if (group && !ModuleRefer::ResearchModule().IsGroupAllLearned(group->InternalId)) {
      return group->InternalId;
    }
  }
  return 0;
}

// The level alone is not enough: a player of sufficient level whose VIP has run out gets false,
// and CheckMarchSlots() then offers to activate it.
bool MarchModule::IsVipMarchSlotAvaliable() const {
  const VipModule& vip = ModuleRefer::VipModule();
  return vip.UserVipLevel() >= ConfigRefer::GameConfigsConfig().GetIntValue(
                                   GameConfigNameConstant::MARCH_SLOT_VIP_LEVEL_1, 0) &&
         vip.IsVipActive();
}

// Besides answering, this opens a message box whenever it returns false, so call it in reply to an
// action of the player and not to poll for a free slot.
bool MarchModule::CheckMarchSlots() const {
  if (GetRemainSlot() > 0) {
    return true;
  }
  const char* const description = "march_slots_full_description";
  const int32_t research = CheckMarchResearchComplete();
  const bool hasVip = IsVipMarchSlotAvaliable();
  // Tested before research and VIP: without a university the box speaks of the lab only, even if
  // VIP could also give a slot.
  if (!DBRefer::CityTileDatabase().GetByBuildingType(
          ConfigRefer::BuildingTypeConfig().s2i(CityConstant::UNIVERSITY))) {
    ShowSlotsFull("march_slots_full_lab_tip");
  } else if (research > 0 && !hasVip) {
    ShowSlotsFull(description, ResearchRemedy(research), VipRemedy());
  } else if (research > 0 || !hasVip) {
    // The case with both remedies was taken above, so exactly one is open here. Research 7 with
    // active VIP gives the button to group 7; research 0 without VIP gives the VIP button.
    ShowSlotsFull(description, research > 0 ? ResearchRemedy(research) : VipRemedy());
  } else {
    ShowSlotsFull("march_slots_all_out_description");
  }
  return false;
}

// Slots are checked before troops, so at most one message appears, and param is not read while the
// slots are full. It must not be null, because its troop limit is read without a test.
bool MarchModule::OpenMarchPanel(const std::shared_ptr<DefualtMarchUIParam>& param) const {
  if (!CheckMarchSlots()) return false;
  if (param->GetMaxTroopCount() <= 0) {
    Toast("toast_alliance_vault_member_limit");
    return false;
  }
  OpenMarchSelectUI(param);
  return true;
}

// Opens the window without the checks of OpenMarchPanel(); who calls this directly has to make
// them.
void MarchModule::OpenMarchSelectUI(const std::shared_ptr<DefualtMarchUIParam>& param) const {
  UIManager::Instance().Open(SelectionWindow(IsEnableRefactorMarchUI), param);
}

void MarchModule::CloseMarchSelectUI() const {
  UIManager::Instance().Close(SelectionWindow(IsEnableRefactorMarchUI));
}

// The id is read now and not when the delegate runs, so the delegate aims at the window that is
// open at this moment, not at one opened later under the same name. It is 0 if none is open.
Delegate<void()> MarchModule::ClosingOfSelection() const {
  const UIMediator* selection =
      UIManager::Instance().FindUIMediator(SelectionWindow(IsEnableRefactorMarchUI));
  return [id = selection ? selection->RuntimeId : 0] { UIManager::Instance().Close(id); };
}

// Maps each sender to the first of their marches in table order: if player 5 sent marches 11 and
// 12, the list has 5 with 11. Troops still on their way are included, those going home are not.
OrderedMap<int64_t, int64_t> MarchModule::GetReinforceList(int64_t uid) const {
  OrderedMap<int64_t, int64_t> list;
  for (const auto& march : DBRefer::MarchDatabase().Rows()) {
    if (march->sub_type == MarchSubType::reinforce && march->opp_uid == uid &&
        march->state != MarchState::goHome && !list.contains(march->uid)) {
      list[march->uid] = march->march_id;
    }
  }
  return list;
}

OrderedMap<int64_t, int64_t> MarchModule::GetAllianceBuildingReinforceList(int64_t allianceId, int64_t kid,
                                                                           int32_t map_x,
                                                                           int32_t map_y) const {
  OrderedMap<int64_t, int64_t> list;
  for (const auto& march : DBRefer::MarchDatabase().Rows()) {
    const bool isForBuilding = march->sub_type == MarchSubType::alliance_building_attack ||
                               march->sub_type == MarchSubType::alliance_building_reinforce;
    if (isForBuilding && march->kid == kid && march->end_x == map_x && march->end_y == map_y &&
        march->OwnerAllianceID() == allianceId) {
      // A later row of the same player replaces the earlier one, so marches 11 and 12 leave 12
      // here, whereas GetReinforceList() keeps the first.
      list[march->uid] = march->march_id;
    }
  }
  return list;
}

// Gives only troops that have arrived, since the state must be reinforcing; GetReinforceList()
// also has those still marching.
std::vector<MarchRow> MarchModule::GetReinforceByUid(int64_t uid) const {
  return DBRefer::MarchDatabase().All([uid](const MarchDatabaseCell& march) {
    return march.type == MarchType::reinforce && march.opp_uid == uid &&
           march.state == MarchState::reinforcing;
  });
}

// Remains false while the player's own reinforcements are on their way, because
// GetReinforceByUid() leaves them out.
bool MarchModule::IsPlayerReinforcedBySelf(int64_t targetUid) const {
  const auto marches = GetReinforceByUid(targetUid);
  return std::ranges::any_of(
      marches, [uid = ModuleRefer::PlayerModule().Uid()](const auto& march) { return march->uid == uid; });
}
