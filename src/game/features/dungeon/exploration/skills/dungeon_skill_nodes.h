// The steps of exploration skills. Those that ask the player open the window "DungeonSkillUIMediator" and
// listen to its events until they end.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/listeners.h"
#include "framework/service/send_request.h"
#include "game/features/dungeon/exploration/skills/dungeon_base_skill.h"
#include "game/features/dungeon/maze/dungeon_types.h"

class DungeonCell;
class DungeonCruiseUnit;
class DungeonSkillMessageBoxResult;
class GameCustomEvent;
struct LocalDungeonSKillData;
namespace Brimwork {
class SimpleVisualEffect;
}

/// How chosen places are shown: as shining cells, or with a mark to aim at.
enum class HighlightMode { Default = 0, MissileAim = 1 };

/// A step with the skill's window and marks in the maze, all of which go when it ends.
class DungeonSkillPromptNode : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  void Start() override;
  void End() override;

 protected:
  /// `canConfirm`: besides the button to cancel there is one to go on.
  void Prompt(const char* text, bool canConfirm);
  /// The player has tapped the maze, on the floor of that cell; null beside the maze.
  virtual void OnTapped(const DungeonCell* /*cell*/) {}
  virtual void OnConfirmed() {}

  void HighLight(const std::vector<int32_t>& cells);
  void AimAt(engine::Vector3 place);
  /// The square around the chosen cell; with a radius below 0 the whole chosen room.
  std::vector<int32_t> CellsAround(int32_t radius) const;

  int _runtimeId = 0;  // of the window

 private:
  void OnBackgroundClicked();
  void OnAnswered(const DungeonSkillMessageBoxResult& answer);

  Ref<engine::SceneObject> _hightLight;
  GameObjectCreateHelper _helper;
  std::vector<Ref<engine::SceneObject>> _missleAimEffects;
  Listeners _listeners{this};
};

/// The player picks a neighbouring room with monsters.
class DungeonSkillSelectRoom final : public DungeonSkillPromptNode {
 public:
  using DungeonSkillPromptNode::DungeonSkillPromptNode;
  HighlightMode displayMode = HighlightMode::Default;

  void Start() override;
  void End() override;

 protected:
  void OnTapped(const DungeonCell* cell) override;

 private:
  void ShowRooms() const;

  std::vector<int32_t> _rooms;
};

/// The player picks any cell of a room.
class DungeonSkillSelectCell final : public DungeonSkillPromptNode {
 public:
  using DungeonSkillPromptNode::DungeonSkillPromptNode;
  void Start() override;

 protected:
  void OnTapped(const DungeonCell* cell) override;
};

/// The player picks a wall or decoration around the squad.
class DungeonSkillSelectWall final : public DungeonSkillPromptNode {
 public:
  using DungeonSkillPromptNode::DungeonSkillPromptNode;
  void Start() override;

 protected:
  void OnTapped(const DungeonCell* cell) override;

 private:
  std::vector<int32_t> _currentUnwalkables;
};

/// Shows the chosen cells and asks whether to go on.
class DungeonSkillHighLightCells final : public DungeonSkillPromptNode {
 public:
  using DungeonSkillPromptNode::DungeonSkillPromptNode;
  int32_t Radius = 0;

  void Start() override;

 protected:
  void OnConfirmed() override { _isEnd = true; }
};

/// The same for what a blast would break.
class DungeonSkillHighLightWalls final : public DungeonSkillPromptNode {
 public:
  using DungeonSkillPromptNode::DungeonSkillPromptNode;
  int32_t Radius = 0;
  HighlightMode displayMode = HighlightMode::Default;

  void Start() override;

 protected:
  void OnConfirmed() override { _isEnd = true; }
};

/// Cancels what would heal a squad in full health.
class DungeonSkillCheckHealth final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  void Start() override;
};

/// Cancels a search when the squad has been in all rooms with chests.
class DungeonSkillCheckTreasure final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  void Start() override;
};

/// Tells the server. When it can't be told now, the skill is cancelled.
class DungeonSkillServerConfirm final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  void Start() override;

 private:
  ServiceResult Send();
};

/// The beast turns to the chosen room and plays its skill; the monsters there feel it.
class DungeonSkillPlayAction final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  /// Of a skill that strikes nobody, in place of the beast's blow; empty: it needs none.
  std::optional<std::string> Effect;

  void Start() override;
  void End() override { _listeners.End(); }

 private:
  void OnCustomEvent(const GameCustomEvent& event);
  void OnEffectLoaded(SimpleVisualEffect& effect);
  void Hit() const;

  const DungeonCruiseUnit* _unit = nullptr;  // only compared
  const LocalDungeonSKillData* _localSkillData = nullptr;
  engine::Vector3 _skillTargetPos{0};
  Listeners _listeners{this};
};

/// Breaks the walls around the chosen cell.
class DungeonSkillRemoveWall final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  static constexpr int32_t BombRadius = 2;

  void Start() override;
  void End() override { _isEnd = true; }
};

/// Plays an effect at the chosen cell, and waits.
class DungeonSkillSpawnObject final : public DungeonSkillPromptNode {
 public:
  using DungeonSkillPromptNode::DungeonSkillPromptNode;
  std::string AssetName;
  float DelayTime = 0;

  void Start() override;
  void Update() override;

 private:
  float _startTime = 0;
};

class DungeonSkillMoveCamera final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  float duration = 0;

  void Start() override;
};

class DungeonSkillClearFog final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  void Start() override;
};

/// Shows the chosen room on the map.
class DungeonSkillAffectRoom final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  void Start() override;
};

/// Shows all rooms of a type on the map.
class DungeonSkillFindRoomType final : public DungeonSkillBaseNode {
 public:
  using DungeonSkillBaseNode::DungeonSkillBaseNode;
  ::DungeonRoomType DungeonRoomType = ::DungeonRoomType::None;

  void Start() override;
};
