// The kinds of exploration skills, and the steps of each.
#include "data/config/dungeon_monster.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/dungeon/exploration/skills/dungeon_skill_manager.h"
#include "game/features/dungeon/exploration/skills/dungeon_skill_nodes.h"

namespace {

/// Shows a room on the map.
class DungeonSkillIdentifyRoom : public DungeonBaseSkill {
 public:
  // Steps run in the order they are added: choose, confirm, tell the server, act, and only then
  // change the map. With hasBeast false just the beast's action is left out.
  DungeonSkillIdentifyRoom(const DungeonSkillConfigCell& config, DungeonMediator& mediator,
                           bool hasBeast = true)
      : DungeonBaseSkill(config, mediator) {
    AddNode<DungeonSkillSelectCell>();
    AddNode<DungeonSkillHighLightCells>().Radius = 0;
    // Stands before whatever the skill shows or changes, because it cancels the skill when the
    // server can't be told now.
    AddNode<DungeonSkillServerConfirm>();
    if (hasBeast) AddNode<DungeonSkillPlayAction>();
    AddNode<DungeonSkillAffectRoom>();
  }
};

// Needs a class of its own because Make passes only the config and the mediator, so hasBeast would
// keep its default of true.
class DungeonItemSkillIdentifyRoom final : public DungeonSkillIdentifyRoom {
 public:
  DungeonItemSkillIdentifyRoom(const DungeonSkillConfigCell& config, DungeonMediator& mediator)
      : DungeonSkillIdentifyRoom(config, mediator, false) {}
};

/// Shows the rooms with chests on the map.
class DungeonSkillFindTreasure : public DungeonBaseSkill {
 public:
  DungeonSkillFindTreasure(const DungeonSkillConfigCell& config, DungeonMediator& mediator,
                           bool hasBeast = true)
      : DungeonBaseSkill(config, mediator) {
    // Comes first, so that a search with nothing left to find is cancelled before the server hears
    // of it.
    AddNode<DungeonSkillCheckTreasure>();
    AddNode<DungeonSkillServerConfirm>();
    // A set Effect marks a skill that strikes nobody; left unset, the step would play the beast's
    // blow.
    if (hasBeast) AddNode<DungeonSkillPlayAction>().Effect = "";
    AddNode<DungeonSkillFindRoomType>().DungeonRoomType = DungeonRoomType::Treasure;
  }
};

class DungeonItemSkillFindTreasure final : public DungeonSkillFindTreasure {
 public:
  DungeonItemSkillFindTreasure(const DungeonSkillConfigCell& config, DungeonMediator& mediator)
      : DungeonSkillFindTreasure(config, mediator, false) {}
};

class DungeonSkillBreakWall final : public DungeonBaseSkill {
 public:
  DungeonSkillBreakWall(const DungeonSkillConfigCell& config, DungeonMediator& mediator)
      : DungeonBaseSkill(config, mediator) {
    AddNode<DungeonSkillSelectWall>();
    AddNode<DungeonSkillHighLightWalls>().displayMode = HighlightMode::MissileAim;
    AddNode<DungeonSkillServerConfirm>();
    AddNode<DungeonSkillPlayAction>();
    AddNode<DungeonSkillRemoveWall>();
  }
};

// Has the steps of the beast's version except the fourth, where an effect at the chosen cell takes
// the place of the beast's action.
class DungeonSkillItemBreakWall final : public DungeonBaseSkill {
 public:
  DungeonSkillItemBreakWall(const DungeonSkillConfigCell& config, DungeonMediator& mediator)
      : DungeonBaseSkill(config, mediator) {
    AddNode<DungeonSkillSelectWall>();
    AddNode<DungeonSkillHighLightWalls>().displayMode = HighlightMode::MissileAim;
    AddNode<DungeonSkillServerConfirm>();
    auto& blast = AddNode<DungeonSkillSpawnObject>();
    blast.AssetName = PrefabPathConstant::VFX_DUNGEON_EXPLODE;
    // Holds the chain at this step, so that the blast is seen before the next step breaks the
    // walls.
    blast.DelayTime = 0.5f;
    AddNode<DungeonSkillRemoveWall>();
  }
};

/// Strikes the monsters of a neighbouring room. An item does so too, without a beast's action.
class DungeonSkillMakeDamage final : public DungeonBaseSkill {
 public:
  DungeonSkillMakeDamage(const DungeonSkillConfigCell& config, DungeonMediator& mediator)
      : DungeonBaseSkill(config, mediator) {
    AddNode<DungeonSkillSelectRoom>().displayMode = HighlightMode::MissileAim;
    AddNode<DungeonSkillServerConfirm>();
    // Camera and fog come before the action; the other way round, the blow would play in a room
    // still covered.
    AddNode<DungeonSkillMoveCamera>().duration = 3;
    AddNode<DungeonSkillClearFog>();
    AddNode<DungeonSkillPlayAction>();
  }
};

class DungeonSkillAddPassiveSkill final : public DungeonBaseSkill {
 public:
  DungeonSkillAddPassiveSkill(const DungeonSkillConfigCell& config, DungeonMediator& mediator)
      : DungeonBaseSkill(config, mediator) {
    AddNode<DungeonSkillCheckHealth>();
    AddNode<DungeonSkillServerConfirm>();
    AddNode<DungeonSkillPlayAction>().Effect = "vfx_dungeon_heal";
  }
};

using Maker = std::shared_ptr<DungeonBaseSkill> (*)(const DungeonSkillConfigCell&, DungeonMediator&);
// Turns a constructor, whose address can't be taken, into a plain function that fits Maker. Skill
// must be constructible from just these two arguments.
template <class Skill>
std::shared_ptr<DungeonBaseSkill> Make(const DungeonSkillConfigCell& cell, DungeonMediator& mediator) {
  return std::make_shared<Skill>(cell, mediator);
}

struct Kind {
  std::string_view type;
  Maker ofBeast;
  Maker ofItem;
};
// Both makers of a row must be set, as the chosen one is called without a test for null. A kind
// without a separate item version names the same class twice.
constexpr Kind kinds[] = {
    {DungeonSkillConstant::TYPE_IDENTIFY_ROOM, &Make<DungeonSkillIdentifyRoom>,
     &Make<DungeonItemSkillIdentifyRoom>},
    {DungeonSkillConstant::TYPE_SEARCH_TREASURE, &Make<DungeonSkillFindTreasure>,
     &Make<DungeonItemSkillFindTreasure>},
    {DungeonSkillConstant::TYPE_BREAK_WALL, &Make<DungeonSkillBreakWall>, &Make<DungeonSkillItemBreakWall>},
    {DungeonSkillConstant::TYPE_DAMAGE, &Make<DungeonSkillMakeDamage>, &Make<DungeonSkillMakeDamage>},
    {DungeonSkillConstant::TYPE_PASSIVE_SKILL, &Make<DungeonSkillAddPassiveSkill>,
     &Make<DungeonSkillAddPassiveSkill>},
};

}  // namespace

// Gives null for a type that no row names, so the caller has to test the result. For
// TYPE_BREAK_WALL, item true makes a DungeonSkillItemBreakWall, false a DungeonSkillBreakWall.
std::shared_ptr<DungeonBaseSkill> DungeonSkillFactory::CreateSkill(const DungeonSkillConfigCell& cell,
                                                                   bool item, DungeonMediator& mediator) {
  const auto kind = std::ranges::find(kinds, std::string_view(cell.Type), &Kind::type);
  return kind == std::end(kinds) ? nullptr : (item ? kind->ofItem : kind->ofBeast)(cell, mediator);
}
