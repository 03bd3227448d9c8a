// FogOfWarView: draws the fog's mask, which a material fades in over a plane above the maze.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/color.h"
#include "engine/scene/component.h"
#include "game/features/dungeon/fog/fog_of_war.h"

namespace engine {
class Material;
class TargetTexture;
class Texture;
}  // namespace engine

/// Hands materials to whoever loads its template.
class MaterialHolder : public engine::Component {
 public:
  std::vector<std::shared_ptr<engine::Material>> materials;

  static void Describe(engine::ComponentDescription<MaterialHolder>& type);
};

class FogOfWarView : public Managed {
 public:
  static constexpr int32_t TilePerEdge = 4;
  static constexpr int32_t TileCount = 16;
  using Pixels = std::vector<uint8_t>;  // how thick the fog is, row by row from the lowest

  /// `patchColors` are the pixels of an atlas with a pattern for each mask of a cell's corners; `duration` is
  /// how long a change takes to fade in.
  void Initialize(std::shared_ptr<FogOfWar> fogOfWar, const Pixels& patchColors, int32_t width,
                  int32_t height, std::shared_ptr<engine::Material> fogOfWarMat,
                  std::shared_ptr<engine::Material> blurMat, float duration);
  void OnTick(float dt);
  void Release();

  static void CopyPixels(const Pixels& source, int32_t sourceX, int32_t sourceY, int32_t sourceWidth,
                         Pixels& target, int32_t targetX, int32_t targetY, int32_t targetWidth,
                         int32_t patchWidth, int32_t patchHeight);

 private:
  void InitPatches(const Pixels& patchColors);
  void OnFogOfWarChanged(const FogOfWar::Cells& cells);
  void ShowNewMask();
  /// Softens the mask on its way, if there is a material for that.
  void DrawMask(engine::TargetTexture& target) const;

  std::shared_ptr<FogOfWar> _fogOfWar;
  std::array<Pixels, TileCount> _patches;
  int32_t _width = 0, _height = 0;
  int32_t _patchWidth = 0, _patchHeight = 0;
  int32_t _fogWidth = 0, _fogHeight = 0;
  std::array<std::shared_ptr<engine::TargetTexture>, 2> _fogRTs;     // the newest mask and the one before
  std::array<std::shared_ptr<engine::TargetTexture>, 2> _halfSized;  // where it is softened
  Pixels _fogColors;                                                 // the whole mask
  std::shared_ptr<engine::Texture> _fogTex2D;
  std::shared_ptr<engine::Material> _fogOfWarMat;
  std::shared_ptr<engine::Material> _blurMat;
  bool _dirty = false;
  bool _playing = false;
  float _time = 0;
  float _duration = 0;
  size_t _targetIndex = 0;
};
