// CutSceneManager: the cut scenes of a floor by name, of which one plays at a time.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "framework/core/ticker.h"
#include "game/features/dungeon/exploration/cut_scene.h"

struct CutSceneStartParameter {
  int32_t roomIndex = 0;
  int32_t cellIndex = 0;
  engine::Vector3 targetPos{0};
};

class CutSceneManager : public BrimObject, public ITicker {
 public:
  static constexpr const char* EnterNext = "enter_next";       // down to the next floor
  static constexpr const char* LeaveEntrance = "leave_entra";  // out of the entrance, when a floor begins
  static constexpr const char* OpenTreasure = "open_treasure";

  explicit CutSceneManager(DungeonMediator& mediator) : _mediator(mediator) {}

  void Init();
  /// An unknown name does nothing. While another one plays, a new one takes its place, and the old one's
  /// action is dropped with it.
  void PlayCutScene(const std::string& name, const std::optional<CutSceneStartParameter>& parameter = {},
                    Delegate<void()> onComplete = {});
  bool IsPlaying() const { return _currentCut != nullptr; }
  void Tick(float delta) override;
  void Release() override;

 private:
  void CloseWindow();

  int _runtimeId = -1;  // of the window that keeps touches away
  DungeonMediator& _mediator;
  std::shared_ptr<BaseCutScene> _currentCut;
  Delegate<void()> _currentComplete;
  std::map<std::string, std::shared_ptr<BaseCutScene>> _allCutScenes;
};
