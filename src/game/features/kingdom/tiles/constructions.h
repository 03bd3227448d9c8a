// The behaviours on the models of an alliance's buildings, which show the state of their rows.
#pragma once

#include <string>

#include "engine/scene/component.h"
#include "framework/core/listeners.h"
#include "util/coordinate.h"

class AlliancePortalDatabaseCell;
class MapTile;
class ModelPreview;
class PVPAllianceSymbol;

class IConstruction {
 public:
  virtual ~IConstruction() = default;
  /// The model leaves the map.
  virtual void Reset() = 0;
  virtual void SetData(MapTile& tile) = 0;
  /// The model is shown in a window.
  virtual void UpdateForUI() = 0;
};

/// Shows the boss that stands at the portal.
class AlliancePortalMediator : public engine::Component, public IConstruction {
 public:
  void Reset() override;
  void SetData(MapTile& tile) override;
  void UpdateForUI() override {}
  static void Describe(engine::ComponentDescription<AlliancePortalMediator>& type);

 private:
  void ShowBoss(int32_t bossId);
  void OnBossLoaded();
  void ShowNoBoss(AlliancePortalDatabaseCell& portal);
  void ClearPreview();

  Ref<ModelPreview> _preview;
  std::string _currentModel;
  MapTile* _tile = nullptr;  // until Reset, which comes before the tile moves to another place
  Listeners _delayedClearing{this};
  bool _isClearingDue = false;
};

/// Shows a fortress whole or damaged, with its alliance's symbol.
class AllianceFortressMediator : public engine::Component, public IConstruction {
 public:
  void Reset() override {}
  void SetData(MapTile& tile) override;
  void UpdateForUI() override;
  static void Describe(engine::ComponentDescription<AllianceFortressMediator>& type);

 private:
  Ref<engine::SceneObject> _good;
  Ref<engine::SceneObject> _bad;
  Ref<PVPAllianceSymbol> _symbol;
};
