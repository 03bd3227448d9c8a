// A bare room in which tests let the squad's rules work: fighters with given strengths, and no scene around
// them.
#pragma once

#include "data/config/beast.h"
#include "data/config/dungeon_monster.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon_run/buffs/dungeon_buff_system.h"
#include "game/features/dungeon_run/squad/dungeon_actor_ai.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "support/story.h"
#include "util/format/player_prefs_ex.h"

using namespace std::chrono_literals;

/// A fighter who is as strong as a test says.
class Fighter final : public BaseDungeonActor {
 public:
  Fighter(DungeonAvatar& avatar, DungeonActorData data) : BaseDungeonActor(avatar, std::move(data)) {}

  // Shares, not points: 0.1 stands for ten per cent.
  double attackPercent = 0;
  double defensePercent = 0;

  int64_t GetHp() const override { return DataSystem().HP; }
  void SetHp(int64_t hp) override { DataSystem().HP = hp; }
  int64_t GetMaxHp() const override { return DataSystem().MaxHp(); }
  // All fighters are on the defenders' side, even when one of them strikes another. The tests name
  // source and target themselves.
  int32_t GetCamp() const override { return DungeonBattleConstant::CAMP_DEFENDER; }
  double GetBaseAttack() const override { return DataSystem().GetActorData().attack; }
  double GetEquipmentAttackPercent() const override { return attackPercent; }
  double GetEquipmentDefensePercent() const override { return defensePercent; }

 private:
  // Moves and dies by the monsters' rules, so states such as a stun can be tested on it.
  std::unique_ptr<BaseDungeonActorAI> CreateAI() override { return std::make_unique<MonsterAI>(*this); }
};

// Takes the place of the dungeon's scene for the battle controller: it hands out the monsters and
// beasts that a test has put in, and keeps the reports that would otherwise go to the server.
class Arena : public DungeonBattleground {
 public:
  // A test may set this to null for a while, which stands for monsters that have yet to arrive.
  std::shared_ptr<DungeonActorList> monsters = std::make_shared<DungeonActorList>();
  std::vector<std::pair<int32_t, Json>> reports;  // by room

  ~Arena() override {
    // Actors hold plain references to their avatars, so the figures belong to the arena and stay
    // until it goes.
    for (const auto& figure : _figures) engine::Destroy(figure);
  }

  // Makes a model from its template and puts it in place. The arena keeps the object; the caller
  // gets a pointer that it must not delete.
  DungeonAvatar* Figure(const std::string& name, engine::Vector3 place) {
    engine::SceneObject* object = GameObjectCreateHelper::CreateTemplateGameObject(name, nullptr);
    EXPECT_NE(object, nullptr) << name;
    _figures.emplace_back(object);
    object->Place().SetPosition(place);
    return &object->GetOrAdd<DungeonAvatar>();
  }
  void AddMonster(const std::string& id, int64_t hp, double attack, engine::Vector3 place) {
    // The id has to be one of the monster table's, since model and skills are read from that row.
    // Hit points and attack come from the test, so fights don't change with the balance.
    const auto* row = ConfigRefer::DungeonMonsterConfig().Find(id);
    monsters->push_back(std::make_shared<MonsterActor>(
        *Figure(row->Model, place),
        DungeonActorData{
            .i_monster = row->InternalId, .hp = hp, .max_hp = hp, .attack = attack, .skill = row->Skill}));
  }

  DungeonAvatar* FindAvatar(int32_t i_beast) const override { return beasts.Get(i_beast).Get(); }
  // The same list for whatever room is asked for. The controller works on this very list, so a
  // test can see it become empty.
  std::shared_ptr<DungeonActorList> GetMonstersByRoom(int32_t) const override { return monsters; }
  engine::Transform* GetRoot() const override { return nullptr; }
  void ShowFight(int32_t) override {}
  void LeaveFight() override {}
  void ShakeCamera() override {}
  // FightToTheEnd waits for the first entry here.
  void ReportEnd(int32_t room, const Json& result) override { reports.emplace_back(room, result); }

  // By the InternalId of the beast's row, which SendSquad also sends as i_beast.
  OrderedMap<int32_t, Ref<DungeonAvatar>> beasts;

 private:
  std::vector<Ref<engine::SceneObject>> _figures;
};

class FightStory : public Story {
 protected:
  static constexpr int32_t From = 0;
  static constexpr int32_t Room = 1;

  void SetUp() override {
    Story::SetUp();
    LoadLocalDungeonData();
    const auto data = std::make_shared<DungeonData>();
    // The smallest maze with a door to come in by: rooms 0 and 1 side by side, the squad coming
    // from the left.
    data->maze.width = data->maze.height = 2;
    data->maze.main_path = {From, Room};
    grid = std::make_shared<DungeonGrid>(data);
    fight.SetBattleground(arena);
  }
  void TearDown() override {
    // The controller lets go of its actors first and is then destroyed, so that the next test
    // begins with a new instance. Both come before the story takes down what they use.
    fight.Release();
    DungeonBattleController::DestroyInstance();
    Story::TearDown();
  }

  /// Stands in the room, and is there for others to find.
  std::shared_ptr<Fighter> Add(DungeonActorData data, engine::Vector3 place = engine::Vector3(0)) {
    // The fighter refers to a figure of the arena's. Whoever adds one also has to call Release on
    // it before the test ends.
    const auto fighter =
        std::make_shared<Fighter>(*arena->Figure("dungeon_direwolf", place), std::move(data));
    fighter->Initialize();
    return fighter;
  }
  /// The player's squad as the server has it.
  void SendSquad(int64_t hp, const std::vector<std::string>& kinds, engine::Vector3 place) {
    Json attack = Json::Array();
    for (const std::string& kind : kinds) {
      const auto* row = ConfigRefer::BeastConfig().Find("beast_" + kind);
      Json skills = Json::Array();
      for (const auto& [skill, rank] : row->SquadSkillConfig) skills.Add(skill);
      attack.Add(Json::Object({{"i_beast", row->InternalId},
                               {"hp", hp},
                               {"max_hp", hp},
                               {"attack", 100},
                               {"skill", std::move(skills)}}));
      // Set before the squad's data are put in, so that a beast's model can be found as soon as
      // the data name it.
      arena->beasts[row->InternalId] = arena->Figure(row->DungeonModel, place);
    }
    // The squad has hit points of its own beside those of each beast, and these are what fight.Hp
    // shows and a report gives back.
    player.Put("beast_dungeon", Json::Object({{"uid", PlayerPrefsEx::Uid()},
                                              {"is_secret", 0},
                                              {"hp", hp},
                                              {"max_hp", hp},
                                              {"attack", std::move(attack)}}));
  }
  /// Runs the fight with every frame until it is over, or for a minute.
  void FightToTheEnd() {
    const float begin = engine::Time::Now();
    // The minute is counted here. Until gets pieces of five seconds that end by themselves, so a
    // long fight doesn't count as a wait that failed.
    while (arena->reports.empty() && engine::Time::Now() < begin + 60) {
      player.Until("some time has passed", [this, end = engine::Time::Now() + 5] {
        fight.OnTick(engine::Time::Delta());
        return !arena->reports.empty() || engine::Time::Now() > end;
      });
    }
    ASSERT_FALSE(arena->reports.empty()) << "hit points of the squad: " << fight.Hp;
  }

  // Bound anew for each test, as the fixture is made again each time. After TearDown it refers to
  // nothing.
  DungeonBattleController& fight = DungeonBattleController::Instance();
  std::shared_ptr<Arena> arena = std::make_shared<Arena>();
  std::shared_ptr<DungeonGrid> grid;
};
