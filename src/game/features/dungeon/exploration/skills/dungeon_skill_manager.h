// DungeonSkillManager: the exploration skills of the squad and of what is in its backpack. One is used at a
// time.
#pragma once

#include <vector>

#include "base/ordered_map.h"
#include "framework/core/listeners.h"
#include "framework/core/ticker.h"
#include "game/base/event_constant.h"
#include "game/features/dungeon/exploration/skills/dungeon_base_skill.h"

class DungeonPackageDatabaseCell;

/// Values of the column Type of the dungeon's skills.
namespace DungeonSkillConstant {
inline constexpr const char* TYPE_IDENTIFY_ROOM = "identify_room";
inline constexpr const char* TYPE_SEARCH_TREASURE = "search_treasure";
inline constexpr const char* TYPE_BREAK_WALL = "breark_wall";
inline constexpr const char* TYPE_DAMAGE = "damage";
inline constexpr const char* TYPE_PASSIVE_SKILL = "passive_skill";
inline constexpr const char* TYPE_DISPEL = "dispel";
}  // namespace DungeonSkillConstant

namespace DungeonSkillFactory {
/// Null for a type without steps. The skill of an item has no beast that plays it.
std::shared_ptr<DungeonBaseSkill> CreateSkill(const DungeonSkillConfigCell& cell, bool item,
                                              DungeonMediator& mediator);
}  // namespace DungeonSkillFactory

class DungeonSkillManager : public BrimObject, public ITicker {
 public:
  static constexpr const char* StartEvent = EventConstant::DUNGEON_SKILL_START;

  explicit DungeonSkillManager(DungeonMediator& mediator) : _mediator(mediator) {}

  bool SkillInUsing = false;

  void Init();
  void InitSkills();
  /// While another one is used, a skill waits for its end. Nothing happens for one that nobody in the squad has.
  void UseSkill(int32_t skillId);
  void UseItemSkill(int32_t skillId, int32_t itemId);
  /// The squad leaves: a skill whose charge is spent has its effect at once.
  void FinishSkill();
  void CancelSkill();
  /// A skill has cancelled itself.
  void OnSkillCancel();
  void Tick(float delta) override;
  void Release() override;

 private:
  using Skills = OrderedMap<int32_t, std::shared_ptr<DungeonBaseSkill>>;  // by their rows

  void InitBeastSkills();
  void OnDungeonItemAdd(const DungeonPackageDatabaseCell& cell);
  struct Order {
    std::shared_ptr<DungeonBaseSkill> skill;
    int32_t itemId = -1;
    bool operator==(const Order&) const = default;
  };

  void Use(Order order);
  void Start(const Order& order);
  /// What has waited may be used up by now.
  bool IsLeft(const Order& order) const;
  void StartNext();

  DungeonMediator& _mediator;
  std::shared_ptr<DungeonBaseSkill> _currentSkill;
  std::vector<Order> _waiting;
  Skills _allSkills;
  Skills _allItemSkills;
  Listeners _listeners{this};
};
