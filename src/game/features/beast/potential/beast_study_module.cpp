// Reads the beasts, the altar and the bag afresh for every question about potentials.
#include "game/features/beast/potential/beast_study_module.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "framework/ui/ui_manager.h"
#include "game/base/feature_name_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/inventory/item_view/drawing_item.h"
#include "game/features/inventory/item_view/item_view_results.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/beast_study.h"

// Answers what beasts have learned, who sits in which squad and what an upgrade still costs, and
// sends the orders that change this. The questions build on each other: a squad index leads to a
// beast, the beast to its state, and the state to the row of its potential, with 0 or null
// standing for none. Experience questions start from a potential's id and the altar's stock
// instead. An answer holds only until the database changes, so callers have to ask again after
// news of it.
REGISTER_MODULE(BeastStudyModule);

// A row whose item has no config counts as 0. Equal rows keep their order, so sorting by the minor
// column first and the major one second orders by both.
void SortByItem(BeastStudyModule::BagRows& rows, int32_t ItemlistConfigCell::*column) {
  std::ranges::stable_sort(rows, std::greater(), [column](const auto& row) {
    const ItemlistConfigCell* item = row->GetItemConfigCell();
    return item ? item->*column : 0;
  });
}

BeastPotentialState BeastStudyModule::GetBeastPotentialState(int32_t beastInternalId) const {
  using enum BeastPotentialState;
  const BeastPointer beast = Beasts::Own(beastInternalId);
  if (!beast || !Beasts::StudyTypeOf(beastInternalId)) {
    return Potential_Locked;
  }
  // Comes before the rank check, so a beast that has learned something counts as studied even
  // below the type's rank. Rank only tells Potential_UnStudy from Potential_Locked.
  if (beast->i_study > 0) {
    return Potential_Studied;
  }
  return IsBeastPotentialPassRank(beastInternalId) ? Potential_UnStudy : Potential_Locked;
}

const BeastStudyMainConfigCell* BeastStudyModule::GetLearnedPotential(int32_t beastInternalId) const {
  if (GetBeastPotentialState(beastInternalId) != BeastPotentialState::Potential_Studied) {
    return nullptr;
  }
  // The beast can be read without a check, since only an owned one reaches Potential_Studied.
  return ConfigRefer::BeastStudyMainConfig().Find(
      static_cast<int32_t>(Beasts::Own(beastInternalId)->i_study));
}

bool BeastStudyModule::IsBeastPotentialPassRank(int32_t beastInternalId) const {
  const BeastPointer beast = Beasts::Own(beastInternalId);
  const BeastStudyTypeConfigCell* type = Beasts::StudyTypeOf(beastInternalId);
  // Reaching the rank is enough: if the type asks for 3, rank 3 passes and rank 2 doesn't. A beast
  // that isn't owned or has no study type fails.
  return beast && type && beast->rank >= type->Rank;
}

std::vector<const BeastConfigCell*> BeastStudyModule::GetOwnBeastForStudyType(
    int32_t studyTypeInternalId) const {
  std::vector<const BeastConfigCell*> rows;
  // Owned beasts without a config row are left out. The result holds config rows in the order of
  // the database, not the player's own cells.
  for (const BeastPointer& beast : DBRefer::BeastDatabase().GetAllBeastsByUid(Beasts::PlayerUid())) {
    if (const BeastConfigCell* row = Beasts::RowOf(beast->i_beast);
        row && row->StudyType == studyTypeInternalId) {
      rows.push_back(row);
    }
  }
  return rows;
}

std::vector<const BeastConfigCell*> BeastStudyModule::GetOwnBeastCanJoinSquadForStudyType(
    int32_t studyTypeInternalId, bool freeToJoin) const {
  auto rows = GetOwnBeastForStudyType(studyTypeInternalId);
  std::erase_if(rows, [&](const BeastConfigCell* row) {
    const int32_t id = row->InternalId;
    // With freeToJoin nothing is erased. Otherwise a beast drops out if it sits in a squad, has
    // learned nothing or lacks the rank. The rank needs its own check, because a learned potential
    // doesn't prove it: GetBeastPotentialState looks at i_study first.
    return !freeToJoin && (HasJoinSquad(id) || !GetLearnedPotential(id) || !IsBeastPotentialPassRank(id));
  });
  return rows;
}

std::vector<const BeastStudyTypeConfigCell*> BeastStudyModule::TypesOfSquads() {
  const auto& rows = ConfigRefer::BeastStudyTypeConfig().Rows();
  // The sort works on a copy of the pointers, so the config keeps its order. The lowest Priority
  // comes first, and types with equal Priority stay in the config's order.
  std::vector<const BeastStudyTypeConfigCell*> types(rows.begin(), rows.end());
  std::ranges::stable_sort(types, {}, &BeastStudyTypeConfigCell::Priority);
  return types;
}

int32_t BeastStudyModule::GetBeastInSquad(int32_t squadIndex) const {
  const auto altar = Beasts::OwnAltar();
  // Without an altar, every squad counts as empty.
  return altar ? altar->GetBeastSquadDir().Get(squadIndex) : 0;
}

int32_t BeastStudyModule::GetBeastStudyInternalIdInSquad(int32_t squadIndex) const {
  // A member that has learned nothing gives 0 as well, so 0 doesn't prove that the squad is empty.
  // Ask GetBeastInSquad for that.
  const BeastStudyMainConfigCell* learned = GetLearnedPotential(GetBeastInSquad(squadIndex));
  return learned ? learned->InternalId : 0;
}

bool BeastStudyModule::HasJoinSquad(int32_t beastInternalId) const {
  const auto altar = Beasts::OwnAltar();
  // Searches from the beast to its squad. Squads count from 1, which leaves 0 free to mean none.
  return altar && altar->GetBeastInStudySquad(beastInternalId) != 0;
}

// Doesn't look at whether a squad has room. One beast outside the squads with a potential and the
// rank is enough, even if its type's squad is taken.
bool BeastStudyModule::HasBeastCanJoinSquad() const {
  return std::ranges::any_of(TypesOfSquads(), [this](const BeastStudyTypeConfigCell* type) {
    return !GetOwnBeastCanJoinSquadForStudyType(type->InternalId, false).empty();
  });
}

bool BeastStudyModule::HasBeastStudyCanEquipOrUpgrade() const {
  const auto& types = ConfigRefer::BeastStudyTypeConfig();
  const auto hasBetterPotential = [&](const BeastStudyTypeConfigCell& type) {
    const int32_t beast = GetBeastInSquad(types.GetSquadIndexByStudyType(type.InternalId));
    // A squad without a member is passed over, whatever the bag holds for its type. For a member
    // that has learned nothing, the comparison gets null as the potential to beat.
    return beast != 0 &&
           std::ranges::any_of(GetStudyMainListForStudyType(type.InternalId), [&](const auto& item) {
             return IsBetterThanInserted<BeastStudyMainConfigCell>(item->GetBeastStudyMainConfigCell(),
                                                                   GetLearnedPotential(beast));
           });
  };
  // Asked first, so types and bag aren't searched while the feature is closed.
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::BEAST_STUDY) &&
         types.First(hasBetterPotential) != nullptr;
}

BeastStudyModule::BagRows BeastStudyModule::GetStudyMainListForStudyType(int32_t studyTypeInternalId) const {
  return DBRefer::PackageDatabase().GetBeastStudyForStudyType(studyTypeInternalId);
}

BeastStudyModule::BagRows BeastStudyModule::GetStudyMainListForBeast(int32_t beastInternalId) const {
  const BeastConfigCell* beast = Beasts::RowOf(beastInternalId);
  // An unknown beast gives an empty list, as if the bag held nothing for it.
  return beast ? GetStudyMainListForStudyType(beast->StudyType) : BagRows();
}

std::vector<BeastStudyMainConfigCell*> BeastStudyModule::GetStudyDrawingForStudyType(
    int32_t studyTypeInternalId) const {
  return ConfigRefer::BeastStudyMainConfig().GetBeastStudyDrawing(studyTypeInternalId);
}

std::vector<BeastStudyMainConfigCell*> BeastStudyModule::GetStudyDrawingForBeast(
    int32_t beastInternalId) const {
  const BeastConfigCell* beast = Beasts::RowOf(beastInternalId);
  return beast ? GetStudyDrawingForStudyType(beast->StudyType) : std::vector<BeastStudyMainConfigCell*>();
}

const ResourceMainConfigCell* BeastStudyModule::ExpResource() {
  return ConfigRefer::ResourceMainConfig().Find(ResourceConstant::BEAST_STUDY_EXP);
}

const ResourceMainConfigCell* BeastStudyModule::DisplayedExpResource() {
  // The setting's value is the id of the resource to show. GetDiamondReqForUpgrade prices
  // ExpResource instead, so the two must not be swapped.
  const auto* setting =
      ConfigRefer::GameConfigsConfig().Find(GameConfigNameConstant::BEAST_STUDY_EXP_DISPLAY);
  return setting ? ConfigRefer::ResourceMainConfig().Find(setting->Value) : nullptr;
}

int64_t BeastStudyModule::ExpOwn() const {
  const auto altar = Beasts::OwnAltar();
  return altar ? altar->study_exp : 0;
}

int64_t BeastStudyModule::GetExpReqForUpgrade(int32_t beastStudyInternalId) const {
  const auto* potential = ConfigRefer::BeastStudyMainConfig().Find(beastStudyInternalId);
  // If the next level takes 500 and the altar holds 320, 180 are lacking; with 600 in the altar
  // the result is 0, not -100. An unknown id gives 0 too, so 0 alone doesn't prove that an upgrade
  // is possible.
  return potential ? std::max<int64_t>(potential->GetExpToNextLevel() - ExpOwn(), 0) : 0;
}

int64_t BeastStudyModule::GetDiamondReqForUpgrade(int32_t beastStudyInternalId) const {
  const int64_t lacking = GetExpReqForUpgrade(beastStudyInternalId);
  // Only the lacking part is priced: 180 in a case of 320 out of 500, not the whole 500.
  return lacking > 0 && ExpResource()
             ? FormulaHelper::Resources2Diamond({{ExpResource()->InternalId, lacking}})
             : 0;
}

bool BeastStudyModule::HasExpToNext(int32_t beastStudyInternalId) const {
  const auto* potential = ConfigRefer::BeastStudyMainConfig().Find(beastStudyInternalId);
  // A price of 0 is taken to mean that the experience suffices. HasNextLevel is asked besides,
  // because the price doesn't consider whether there is a level to reach.
  return potential && potential->HasNextLevel() && GetDiamondReqForUpgrade(beastStudyInternalId) == 0;
}

SentRequest BeastStudyModule::SendBeastStudyLearn(int64_t item, int64_t beast, Lockable lockable) {
  return SendRequest(BeastStudyLearnParameter(item, beast), lockable);
}

SentRequest BeastStudyModule::SendBeastCancelLearn(int64_t beast, Lockable lockable) {
  return SendRequest(BeastStudyCancelLearnParameter(beast), lockable);
}

// Names the beast and not the potential, for one that has been learned. SendBeastStudySell is the
// counterpart for the bag and takes an item and an amount.
SentRequest BeastStudyModule::SendBeastStudyBreakdown(int64_t beast, Lockable lockable) {
  return SendRequest(BeastStudyBreakdownParameter(beast), lockable);
}

SentRequest BeastStudyModule::SendBeastStudySell(int64_t item, int64_t amount, Lockable lockable) {
  return SendRequest(BeastStudySellParameter(item, amount), lockable);
}

SentRequest BeastStudyModule::SendBeastStudyUpgrade(int64_t item, int64_t diamond, Lockable lockable,
                                                    std::any userData) {
  return SendRequest(BeastStudyUpgradeParameter(item, diamond), lockable, std::move(userData));
}

SentRequest BeastStudyModule::SendBeastStudyUpgradeByBeast(int64_t beast, int64_t diamond, Lockable lockable,
                                                           std::any userData) {
  return SendRequest(BeastStudyUpgradeByBeastParameter(beast, diamond), lockable, std::move(userData));
}

// Up to three steps follow each other: the order to combine, a result window once it has
// succeeded, and an order to learn if the player taps that window's button. The later steps run
// after this call has returned, so they hold copies of item and beast.
SentRequest BeastStudyModule::SendBeastStudyCombine(int32_t item, int32_t beast, int64_t diamond,
                                                    Lockable lockable) {
  return SendRequest(BeastStudyCombineParameter(item, 1, diamond), lockable, item)
      .Then(this, [this, item, beast] {
        ModuleRefer::GamePopupModule().ShowOnlyIn(
            UINameConstant::BeastPotentialItemViewUIMediator, UINameConstant::ItemViewForgeUIMediator,
            AsParameter(ItemViewResultParameter::Forged(
                *ConfigRefer::BeastStudyMainConfig().GetCellForItemId(item),
                Utils::I18N("beast_potential_learn_button"), Weakly(this, [this, item, beast] {
                  // Locks the screen and not the caller's lockable, which belonged to the
                  // combining that is over by now.
                  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
                               SendBeastStudyLearn(item, beast, Lockable::Screen()));
                }))));
      });
}

// Here slotId is the same squad index that GetBeastInSquad takes.
SentRequest BeastStudyModule::SendBeastStudyAssign(int64_t beast, int64_t slotId, Lockable lockable) {
  return SendRequest(BeastStudyAssignParameter(beast, slotId), lockable);
}

// Carries no beast. A caller that wants to remove a particular one has to check beforehand that it
// is still the member.
SentRequest BeastStudyModule::SendBeastStudyCancelAssign(int64_t slotId, Lockable lockable) {
  return SendRequest(BeastStudyCancelAssignParameter(slotId), lockable);
}
