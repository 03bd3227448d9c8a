// GuideElement: one run of the guide towards one target, made for a row of GotoConfig.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/routine.h"
#include "framework/core/event_manager.h"
#include "game/features/guidance/guide/guide_steps.h"

class CityTileDatabaseCell;
class GotoConfigCell;
struct GuideKind;

class GuideElement : public BrimObject {
 public:
  enum class Scene { Any, City, Kingdom, Expedition };
  using Tile = std::shared_ptr<CityTileDatabaseCell>;

  /// Null when nothing leads there.
  static std::shared_ptr<GuideElement> Create(int32_t gotoId);
  static std::shared_ptr<GuideElement> CreateByType(std::string_view type);
  static std::shared_ptr<GuideElement> CreateForBuilding(std::string buildingType, int32_t targetLevel);

  ~GuideElement() override;

  /// Goes to the scene, then from step to step.
  engine::Routine Execute();
  bool Executing() const { return _executing; }
  int32_t GotoId() const { return _gotoId; }

  // What the builders of steps ask; columns are empty without a row.
  std::string Param() const;
  std::string Param2() const;
  std::string Param3() const;
  std::string BuildType() const { return _buildingType.empty() ? Param() : _buildingType; }
  void SetBuildType(std::string type) { _buildingType = std::move(type); }
  void SetTargetLevel(int32_t level) { _targetLevel = level; }
  int32_t TargetLevel() const;
  int64_t HintAmount() const;
  /// The buildings of the type in areas that are open.
  std::vector<Tile> TargetBuildings() const;
  /// The highest one, or the highest below the target level.
  Tile TargetTile() const;
  /// A free slot for the type; 0 when there is none.
  int32_t BlankSlot() const;
  /// A building that could be switched into this type.
  Tile SwitchTarget() const;

  // What they add.
  void AddTile(int32_t slot, std::string button);
  /// On the target building; none ends the guide.
  void AddTargetTile(std::string button);
  void AddWindow(std::string window, std::string control, std::string targetType = {}, int64_t count = 0);
  /// The guide ends at the window when the condition no longer holds by then.
  void AddWindowWhile(std::function<bool()> condition, std::string window, std::string control);
  void AddHud(std::string window, std::string control, GuideMode mode = GuideMode::Right,
              bool anyButton = false);
  void AddSlotGroup(int32_t group);
  void AddCityObject(std::function<engine::SceneObject*()> find, std::string completedBy, std::string menuButton = {});
  /// Of the expedition.
  void AddLevel(const std::string& id);
  /// The way to a new building of the type.
  void AddNewBuilding();
  /// Nothing leads there: the guide ends without a step.
  void GiveUp() { _isHopeless = true; }
  /// A tutorial that starts ends this guide.
  void YieldToTutorials();

 private:
  bool IsInScene() const;
  /// False when the way there is still closed; the player has been told why.
  bool GoToScene() const;
  void Begin();
  void End();
  /// One turn of the steps; true when the guide is over.
  bool Advance();
  void OnForceFinish(const IEvent&) { End(); }
  void OnStepComplete(const IEvent&) { Advance(); }
  template <class Step>
  Step& Add();

  const GuideKind* _kind = nullptr;
  int32_t _gotoId = 0;
  std::string _buildingType;
  int32_t _targetLevel = 0;
  std::vector<std::shared_ptr<GuideStep>> _steps;
  size_t _current = 0;
  bool _hasEntered = false;
  bool _forceFinish = false;
  bool _executing = false;
  bool _isListening = false;
  bool _isHopeless = false;
};
