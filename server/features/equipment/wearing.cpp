// Wearing equipment, in one of two groups, and what that gives: benefits of pieces, chips and suits.
#include "server/features/equipment/equipment.h"

#include "server/db/user_info.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/hud/jobs.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/player/lord.h"
#include "server/features/player/vip.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/equipment_group.h"
#include "server/table/equipment_suit_group.h"
#include "server/table/first_equipment.h"
#include "server/table/lord_gem_main.h"

namespace server {
namespace {

using Piece = table::EquipmentMain;

constexpr int64_t FirstGroup = 1;

// The position belongs to the line, so all pieces of a line share it. It is a string because it
// serves as a key in the Json of worn pieces.
std::string PositionOf(const Piece& piece) {
  return std::to_string(Row<table::EquipmentGroup>(piece.EquipmentGroup).Position);
}

// What is worn is an object with positions as keys and ids of pieces as values. Only the ids are
// returned.
std::vector<int64_t> PiecesIn(const Json& worn) {
  std::vector<int64_t> pieces;
  for (const Json::Member& member : worn.Members()) {
    pieces.push_back(member.value.AsLong());
  }
  return pieces;
}

/// The client takes no value for a lord who wears nothing.
void TakeOut(Json& worn, const std::string& position) {
  worn.Remove(position);
  if (worn.IsEmpty()) {
    worn = Json();
  }
}

/// The group that is left keeps what the lord has worn.
void ChangeGroup(Call& call, int64_t group) {
  // The group in force lives in equipment and the other one in equipment_group. With A worn in
  // group 1 and B kept for group 2, a change to 2 leaves B worn and {1: A} kept. The old group has
  // to be stored before equipment is overwritten. A change to the group already in force stores it
  // and takes it back, so nothing is lost.
  auto& lord = call.Own<db::UserInfo>();
  lord.equipment_group[lord.current_equipment_group] = lord.equipment;
  lord.equipment = lord.equipment_group[group];
  lord.equipment_group.erase(group);
  lord.current_equipment_group = group;
  SumUpEquipment(call);
}

bool MayChangeGroup(Call& call) {
  // The same test decides whether TakeOutOfClosedGroup may take a piece out of a group that isn't
  // in force.
  return ActiveVipLevel(call) >= WholeConstant("one_key_change_equip_need_vip_level");
}

/// The second group is a right of VIPs.
void PutOnFirstGroup(Call& call, const db::UserJob&) {
  // Runs when the job of the VIP time ends. The second group keeps its pieces in equipment_group,
  // and TakeOutOfClosedGroup gets them out later, one by one, when they are needed.
  if (call.Get<db::UserInfo>(call.uid).current_equipment_group != FirstGroup) {
    ChangeGroup(call, FirstGroup);
  }
}

/// All that so many worn pieces of a suit give, as the client counts them.
void AddSuitBenefits(const table::EquipmentSuitGroup& suit, int64_t count, std::vector<Benefit>& benefits) {
  const std::vector<Benefit>* byCount[] = {&suit.Benefits_1, &suit.Benefits_2, &suit.Benefits_3,
                                           &suit.Benefits_4, &suit.Benefits_5, &suit.Benefits_6};
  // The benefits add up: three worn pieces give Benefits_1, Benefits_2 and Benefits_3 together.
  // The bound keeps a count above six within the array.
  for (int64_t pieces = 0; pieces < std::min<int64_t>(count, std::ssize(byCount)); ++pieces) {
    benefits.insert(benefits.end(), byCount[pieces]->begin(), byCount[pieces]->end());
  }
}

void DressLord(Call& call, Account account) {
  if (IsNeighbour(call, call.uid)) {
    return;
  }
  for (const auto& first : Rows<table::FirstEquipment>()) {
    // 0 means that the account doesn't get the piece, 1 that it owns it, and more than 1 that it
    // also wears it. One kind of account has 0 for all rows and so starts without equipment.
    const int64_t state = ByAccount<int64_t>(account, 0, first.Young, first.Seasoned);
    if (state == 0) {
      continue;
    }
    const auto& line = Row<table::EquipmentGroup>(first.Id);
    const auto& piece = Row<Piece>(line.DefaultEquipment);
    GainEquipment(call, piece);
    // Only the seasoned account gets chips. The list counts from 0 and the slots from 1, so
    // Chips[0] goes into slot 1.
    for (size_t slot = 0; account == Account::Seasoned && slot < first.Chips.size(); ++slot) {
      call.Own<db::UserEquipment>(line.InternalId).inlaid_gem[static_cast<int64_t>(slot) + 1] =
          first.Chips[slot];
    }
    if (state > 1) {
      // Wear comes after the chips, because it sums up the benefits and has to find them in the
      // row. It also applies the usual level requirement to a new lord.
      Wear(call, piece);
    }
  }
}

const OnNewPlayer dressLord(&DressLord);
const OnJobEnd putOnFirstGroup(JobKind::Vip, &PutOnFirstGroup);

}  // namespace

// The lines are compared, not the pieces: a better piece of a line that is already owned is taken
// apart as well, and the owned one stays as it was. Nothing has to be summed up, since a new piece
// isn't worn yet.
void GainEquipment(Call& call, const Piece& piece) {
  if (call.Find<db::UserEquipment>(call.uid, piece.EquipmentGroup)) {
    Grant(call, piece.DismantleItem + piece.DismantleResource);
    call.Push("equipment_decomposed", Json::Object({{"i_equipment", piece.InternalId}}));
  } else {
    call.Own<db::UserEquipment>(piece.EquipmentGroup).i_equipment = piece.InternalId;
  }
}

const db::UserEquipment& OwnedPiece(Call& call, const Piece& piece) {
  const auto& owned = call.Get<db::UserEquipment>(call.uid, piece.EquipmentGroup);
  // The row is found by line, so it may hold another piece of the same line. That counts as not
  // owned.
  Require(owned.i_equipment == piece.InternalId, refusal::NotFound);
  return owned;
}

bool IsWorn(Call& call, const Piece& piece) {
  const auto& lord = call.Get<db::UserInfo>(call.uid);
  const auto holds = [&](const Json& worn) {
    return std::ranges::count(PiecesIn(worn), piece.InternalId) > 0;
  };
  // Both places are searched, because the group in force isn't kept in equipment_group.
  return holds(lord.equipment) ||
         std::ranges::any_of(lord.equipment_group, [&](const auto& group) { return holds(group.second); });
}

void TakeOutOfClosedGroup(Call& call, const Piece& piece) {
  if (MayChangeGroup(call)) {
    return;
  }
  const std::string position = PositionOf(piece);
  // Only the stored groups are searched. A piece worn in the group in force stays there, and
  // IsWorn still finds it.
  for (auto& [group, worn] : call.Own<db::UserInfo>().equipment_group) {
    if (worn[position].AsLong() == piece.InternalId) {
      TakeOut(worn, position);
    }
  }
}

void ReplaceWorn(Call& call, const Piece& piece, const Piece& by) {
  auto& lord = call.Own<db::UserInfo>();
  // The new piece is set at the position of the old one and its own position isn't looked up, so
  // both have to belong to the same position. The caller sums up afterwards.
  const std::string position = PositionOf(piece);
  const auto replace = [&](Json& worn) {
    if (worn[position].AsLong() == piece.InternalId) {
      worn.Set(position, by.InternalId);
    }
  };
  replace(lord.equipment);
  for (auto& [group, worn] : lord.equipment_group) {
    replace(worn);
  }
}

void Wear(Call& call, const Piece& piece) {
  // Ownership is the caller's concern: EquipEquipment checks it and DressLord has just given the
  // piece. Whatever was worn at the position is replaced.
  auto& lord = call.Own<db::UserInfo>();
  Require(lord.level >= piece.EquipLevelReq, refusal::Locked);
  lord.equipment.Set(PositionOf(piece), piece.InternalId);
  SumUpEquipment(call);
}

// Everything is worked out anew from the group in force, so no caller has to know what has
// changed, and a second call gives the same result.
void SumUpEquipment(Call& call) {
  std::vector<Benefit> benefits;
  std::map<int64_t, int64_t> suits;  // worn pieces by suit
  int64_t battle = 0;
  int64_t economic = 0;
  // Pieces and chips both have the two powers but name their benefits differently, so the list is
  // passed beside the row.
  const auto add = [&](const auto& row, const std::vector<Benefit>& given) {
    benefits.insert(benefits.end(), given.begin(), given.end());
    battle += row.BattlePower;
    economic += row.EconomicPower;
  };
  for (const int64_t worn : PiecesIn(call.Get<db::UserInfo>(call.uid).equipment)) {
    const auto& piece = Row<Piece>(worn);
    add(piece, piece.Benefit);
    // Chips are kept in the row of the line, which has to exist for each worn piece. That is why a
    // piece is taken off before it is taken apart.
    for (const auto& [slot, chip] : call.Get<db::UserEquipment>(call.uid, piece.EquipmentGroup).inlaid_gem) {
      const auto& gem = Row<table::LordGemMain>(std::to_string(chip));
      add(gem, gem.Benefits);
    }
    ++suits[Row<table::EquipmentGroup>(piece.EquipmentGroup).SuitGroup];
  }
  for (const auto& [suit, count] : suits) {
    // A SuitGroup without a row in equipment_suit_group gives nothing, so pieces outside suits
    // need no case of their own.
    if (const auto* row = FindRow<table::EquipmentSuitGroup>(suit)) {
      AddSuitBenefits(*row, count, benefits);
    }
  }
  SetBenefits(call, "equipment", benefits);
  SetPower(call, &db::UserInfoExt::equip_battle_power, battle);
  SetPower(call, &db::UserInfoExt::equip_economic_power, economic);
}

OPERATION(Player, EquipEquipment) {
  RequireFeature(call, "lord_equip");
  const auto& piece = Row<Piece>(in.i_equipment);
  // Called only for its refusal.
  OwnedPiece(call, piece);
  Wear(call, piece);
}

OPERATION(Player, UnEquipEquipment) {
  const auto& piece = Row<Piece>(in.i_equipment);
  Json& worn = call.Own<db::UserInfo>().equipment;
  const std::string position = PositionOf(piece);
  // The piece is compared, not just its position, so a late request can't take off another piece
  // that has been put there since.
  Require(worn[position].AsLong() == piece.InternalId, refusal::AlreadyDone);
  TakeOut(worn, position);
  SumUpEquipment(call);
}

OPERATION(Player, ChangeEquipmentGroup) {
  constexpr int64_t Groups = 2;
  RequireCount(in.group_id, Groups);
  Require(MayChangeGroup(call), refusal::Locked);
  ChangeGroup(call, in.group_id);
}

}  // namespace server
