// The plotters put one marker for each trade post, mini wonder and super mine on the centre slice.
#pragma once

#include <vector>

#include "engine/render/sprite_renderer.h"
#include "framework/core/brim_behaviour.h"

class MiniWonderDatabaseCell;

class MiniMapPlotter : public BrimBehaviour {
 public:
  /// Plots the kingdom of that zone.
  void Initialize(int32_t kingdomX, int32_t kingdomY);
  /// Destroys the markers.
  void Release() override;

  static void Describe(engine::ComponentDescription<MiniMapPlotter>& type);

 protected:
  virtual void PlotAll() = 0;
  /// Null when the template is missing.
  engine::SceneObject* Plot(const Ref<engine::SceneObject>& model, int32_t tileX, int32_t tileY);

  Ref<engine::SceneObject> _template;
  Ref<engine::SceneObject> _lockedTemplate;
  int32_t _kid = 0;

 private:
  std::vector<Ref<engine::SceneObject>> _allCreated;
};

class MiniMapTradePost : public MiniMapPlotter {
  void PlotAll() override;
};

class MiniMapSuperMine : public MiniMapPlotter {
  void PlotAll() override;
};

/// Also paints the area around each mini wonder in a colour for the alliance that has won it.
class MiniMapMiniWonder : public MiniMapPlotter {
 public:
  void Release() override;
  /// Who holds it; may be empty.
  static std::string GetDisplayName(const MiniWonderDatabaseCell& wonder);

  static void Describe(engine::ComponentDescription<MiniMapMiniWonder>& type);

 private:
  void PlotAll() override;
  void PaintArea(size_t index, int64_t allianceId);

  Ref<engine::SceneObject> _miniWonderSprites;  // one area for each row of the table
  std::vector<int64_t> _colorIndex;             // the alliances, in the order of the palette
  std::vector<std::pair<Ref<engine::SpriteRenderer>, engine::Color>> _ownColors;  // of the painted areas
};
