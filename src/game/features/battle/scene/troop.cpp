// A troop's formation and its members.
#include "game/features/battle/scene/troop.h"

#include <algorithm>

#include "data/config/troops.h"
#include "engine/math/random.h"
#include "game/base/module_refer.h"
#include "game/features/battle/actors/actor_buff.h"
#include "game/features/battle/ai/troop_ai.h"
#include "game/features/battle/timeline/battle_controller.h"
#include "game/shell/client_config_module.h"

// Places a class of soldiers in a block of cells, passes orders on to them and closes the block up
// as they die. Init must come first, then SpawnSoldiers, which makes the members and the troop's
// AI. A soldier's GroupID and the current Column give his cell through CellOfPlace. OnMemberDead
// takes the dead out of allMembers, may number the rest anew, and has UpdateAABB fit Column and
// the bounds to those left.
void Troop::Init(const ActorData& soldierData, int32_t count, int32_t side) {
  _soldierData = &soldierData;
  _soldierID = ConfigRefer::UnitTypeClassConfig().s2i(soldierData.dataId);
  soldierCount = count;
  camp = side;
  troopDirection = (Place().Rotation() * engine::forward).z > 0 ? 1 : -1;
}

void Troop::SpawnSoldiers() {
  constexpr int32_t JitterConstant = 1000;  // a share of a cell
  const float scatter =
      ModuleRefer::ClientConfigModule().GetFloatValue(JitterConstant, 0.2f) * GridSystem::CellSize;
  // RowsFor and CellOfPlace divide by Column, so it must be at least 1 before either is used.
  Column = std::max(1, Column);
  _row = RowsFor(soldierCount);
  for (int32_t groupId = 0; groupId < soldierCount; ++groupId) {
    SpawnSoldier(groupId, scatter);
  }
  isAlive = soldierCount > 0;
  // The cast gives both branches a common type, which two unrelated AI pointers would lack.
  baseAI = _soldierData->IsMelee() ? static_cast<BaseTroopAI*>(&Object().Add<MeleeTroopAI>())
                                   : &Object().Add<RangedTroopAI>();
  UpdateAABB();
}

void Troop::SpawnSoldier(int32_t groupId, float scatter) {
  const AICoordinate cell = CellOfPlace(groupId, 0);  // the first row stands on the troop's own cell
  BaseActor& actor = *InScene->CreateActor(_soldierData->dataId, nullptr);
  GroupAI& member = *actor.Get<GroupAI>();
  allMembers.push_back(&member);
  member.GroupID = groupId;
  member.InTroop = this;
  actor.SetPosition(GetPostionByCoord(cell) + RandomScatter(scatter));
  actor.SetRotation(Place().Rotation());
  member.LockCoord(cell, GridSystem::LockLevel_TroopFollw);
}

// The AI is switched off but not destroyed here. baseAI is already null while that happens.
void Troop::Release() {
  allMembers.clear();
  isAlive = false;
  if (baseAI) {
    std::exchange(baseAI, nullptr)->SetEnabled(false);
  }
}

bool Troop::IsAttacker() const {
  return InScene->GetController()->IsAttackerCamp(camp);
}

// Valid only between SpawnSoldiers and Release; outside that time there is nothing to refer to.
BaseTroopAI& Troop::AI() const {
  return *baseAI;
}

// Counts columns from the middle and rows away from the facing side. With Column 8, distance 1,
// direction 1 and no row offset, GroupID 10 is in column 2 of row 1, which gives the step (2 - 4,
// 0 - 1) = (-2, -1), one row behind the front.
AICoordinate Troop::CellOfPlace(int32_t groupId, int32_t rowOffset) const {
  const AICoordinate place{(groupId % Column - GetColumnOffset()) * SoldierDistance,
                           (rowOffset - groupId / Column) * troopDirection * SoldierDistance};
  return InScene->GetGrid()->GetCoordinate(Position()) + place;
}

engine::Vector3 Troop::GetPostionByCoord(AICoordinate coord) const {
  return InScene->GetGrid()->CenterAtHeight(coord, Position().y);
}

engine::Vector3 Troop::RandomScatter(float reach) {
  const auto draw = [reach] {
    // Draws whole hundredths of the reach, so a draw of 50 gives half of it.
    return reach * static_cast<float>(engine::SharedRandom().Range(-100, 100)) / 100;
  };
  return {draw(), 0, draw()};
}

void Troop::UpdateAABB() {
  constexpr float Gap = 0.5f;  // so that neighbouring blocks don't touch
  // Must come before the lengths, since RowsFor depends on Column. With 20 members and Column 8
  // there are 3 rows; with 5 left, Column becomes 5 and there is one row.
  Column = std::max(1, std::min(GetMemberCount(), Column));
  const auto length = [this](int32_t soldiers) {
    return static_cast<float>(soldiers * SoldierDistance) * GridSystem::CellSize - Gap;
  };
  aabb = {Position(), engine::Vector3(length(Column), 1, length(RowsFor(GetMemberCount()))) / 2.0f};
}

GroupAI* Troop::GetNearestMember(AICoordinate coord) const {
  // Among equally near members the one made first wins, because min_element keeps the first.
  const auto nearest = std::ranges::min_element(
      allMembers, {}, [coord](const Ref<GroupAI>& member) { return member->DistanceToGrid(coord); });
  return nearest == allMembers.end() ? nullptr : nearest->Get();
}

/// The last member is drawn only when he is alone.
GroupAI* Troop::GetRandomMember() const {
  return allMembers.empty()
             ? nullptr
             : allMembers[static_cast<size_t>(engine::SharedRandom().Range(0, GetMemberCount() - 1))].Get();
}

void Troop::Command(GroupCommandType type, engine::Vector3 position) {
  // Walks the list itself, so no member may leave it while handling a command.
  for (const Ref<GroupAI>& member : allMembers) {
    member->HandleGroupCommand({type, position});
  }
}

void Troop::AttackAllMember(engine::Vector3 pos, const SkillData& skill, const ActorData& attacker) {
  for (const Ref<GroupAI>& member : std::vector(allMembers)) {  // those who die leave the list
    member->actor().OnAttack(pos, skill, attacker);
  }
}

void Troop::AddBuff(int32_t buffId, engine::Vector3 center) {
  for (const Ref<GroupAI>& member : allMembers) {
    member->Get<ActorBuff>()->AddBuff(buffId, center);
  }
}

bool Troop::GodKillRandomMember(bool isSoldierKill) {
  GroupAI* victim = GetRandomMember();
  if (victim != nullptr) {
    victim->actor().OnGodKill(isSoldierKill);
  }
  return victim != nullptr;
}

// Expects the dead member to be in the list still, and tells the others his old GroupID.
void Troop::OnMemberDead(const GroupAI& deadActor) {
  std::erase(allMembers, &deadActor);
  // Compares with Column as it was before this death. When 7 are left of a row of 8 they are
  // numbered 0 to 6, and UpdateAABB then narrows Column to 7. While more remain than fit in one
  // row, the survivors keep their numbers.
  const bool isOneShortRow = GetMemberCount() < Column;
  for (int32_t place = 0; const Ref<GroupAI>& member : allMembers) {
    if (isOneShortRow) {
      member->GroupID = place++;
    }
    member->HandleGroupEvent({GroupEventType::memberDead, deadActor.GroupID});
  }
  if (allMembers.empty()) {
    isAlive = false;
    baseAI->SetEnabled(false);
  }
  UpdateAABB();
}
