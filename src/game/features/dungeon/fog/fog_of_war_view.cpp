// Puts the mask together from patterns, softens it and lets it fade in.
#include "game/features/dungeon/fog/fog_of_war_view.h"

#include <algorithm>

#include "engine/render/material.h"
#include "engine/render/renderer.h"

// Draws the fog as one mask texture, in which each cell gets the pattern that belongs to its
// corner mask. A change of the fog only rewrites pixels in memory and marks them dirty. OnTick
// later draws them, softened, into one of two targets and fades from the old mask to the new.
// Changes that come during a fade wait for its end and are then shown together.
REGISTER_COMPONENT(MaterialHolder);

void MaterialHolder::Describe(engine::ComponentDescription<MaterialHolder>& type) {
  type.Field("materials", &MaterialHolder::materials);
}

void FogOfWarView::Initialize(std::shared_ptr<FogOfWar> fogOfWar, const Pixels& patchColors, int32_t width,
                              int32_t height, std::shared_ptr<engine::Material> fogOfWarMat,
                              std::shared_ptr<engine::Material> blurMat, float duration) {
  _fogOfWar = std::move(fogOfWar);
  _fogOfWarMat = std::move(fogOfWarMat);
  _blurMat = std::move(blurMat);
  _duration = duration;
  _width = width;
  _height = height;
  _patchWidth = width / TilePerEdge;
  _patchHeight = height / TilePerEdge;
  // Sizes are read once, so the fog must have been initialized before; doing that later would also
  // drop the listener added below.
  _fogWidth = _fogOfWar->Width() * _patchWidth;
  _fogHeight = _fogOfWar->Height() * _patchHeight;
  InitPatches(patchColors);
  _fogOfWar->OnFogOfWarChanged.Add(To<&FogOfWarView::OnFogOfWarChanged>(this));

  _fogColors.assign(static_cast<size_t>(_fogWidth * _fogHeight), 255);
  _fogTex2D = std::make_shared<engine::Texture>(std::max(_fogWidth, 1), std::max(_fogHeight, 1),
                                                engine::TextureFormat::Alpha8);
  for (auto& target : _fogRTs) {
    target = std::make_shared<engine::TargetTexture>(_fogTex2D->Width(), _fogTex2D->Height());
  }
  for (auto& target : _halfSized) {
    target = std::make_shared<engine::TargetTexture>(std::max(_fogWidth / 2, 1), std::max(_fogHeight / 2, 1));
  }
  ShowNewMask();  // both targets begin as full fog
  ShowNewMask();
  // ShowNewMask has started a fade between two equal masks; ending it here lets the first real
  // change show in the next tick.
  _playing = false;
}

void FogOfWarView::Release() {
  if (_fogOfWar) {
    _fogOfWar->OnFogOfWarChanged.Remove(To<&FogOfWarView::OnFogOfWarChanged>(this));
  }
}

void FogOfWarView::InitPatches(const Pixels& patchColors) {
  const auto size = static_cast<size_t>(_patchWidth * _patchHeight);
  // With too small a sheet the patterns stay 0, the opposite of full fog at 255, instead of being
  // read past its end.
  const bool isWhole = patchColors.size() >= static_cast<size_t>(_width * _height);
  for (int32_t row = 0; row < TilePerEdge; ++row) {
    for (int32_t column = 0; column < TilePerEdge; ++column) {
      Pixels& patch = _patches[static_cast<size_t>(row * TilePerEdge + column)];
      patch.assign(size, 0);
      if (isWhole) {
        // Masks count from the sheet's last row: mask 0 is its first pattern, at sourceY
        // (TilePerEdge - 1) * _patchHeight.
        CopyPixels(patchColors, column * _patchWidth, (TilePerEdge - 1 - row) * _patchHeight, _width, patch,
                   0, 0, _patchWidth, _patchWidth, _patchHeight);
      }
    }
  }
}

// Checks no bounds, so both rectangles must lie inside their images. With patches of 8 by 8 and a
// target 64 wide, cell (2, 1) starts at 16 + 8 * 64 = 528.
void FogOfWarView::CopyPixels(const Pixels& source, int32_t sourceX, int32_t sourceY, int32_t sourceWidth,
                              Pixels& target, int32_t targetX, int32_t targetY, int32_t targetWidth,
                              int32_t patchWidth, int32_t patchHeight) {
  for (int32_t row = 0; row < patchHeight; ++row) {
    std::copy_n(source.begin() + (sourceX + (sourceY + row) * sourceWidth), patchWidth,
                target.begin() + (targetX + (targetY + row) * targetWidth));
  }
}

void FogOfWarView::OnFogOfWarChanged(const FogOfWar::Cells& cells) {
  for (const auto& [x, y] : cells) {
    const int32_t mask = _fogOfWar->GetCell(x, y);
    // SetCell takes any value, and one without a pattern would index past _patches.
    if (mask >= 0 && mask < TileCount) {
      CopyPixels(_patches[static_cast<size_t>(mask)], 0, 0, _patchWidth, _fogColors, x * _patchWidth,
                 y * _patchHeight, _fogWidth, _patchWidth, _patchHeight);
    }
  }
  _dirty = true;
}

void FogOfWarView::OnTick(float dt) {
  constexpr float KeptSeconds = 3;
  _time += dt;
  if (_playing) {
    // The tick that passes the duration sets the factor to exactly 1: with 0.5, time 0.25 gives
    // 0.5 and time 0.6 gives 1.
    _playing = _time <= _duration;
    _fogOfWarMat->SetFloat("_Factor", _playing ? std::clamp(_time / _duration, 0.0f, 1.0f) : 1);
  } else if (_dirty) {
    ShowNewMask();
  } else if (_time > KeptSeconds) {
    // After a rest of the machine, a driver may have lost what was drawn into a texture, and nobody tells.
    DrawMask(*_fogRTs[_targetIndex]);
    _time = 0;
  }
}

void FogOfWarView::ShowNewMask() {
  _dirty = false;
  // Swapped before drawing, so the mask shown last stays untouched as _Mask0 and the fade begins
  // from it without a jump.
  _targetIndex = 1 - _targetIndex;
  std::ranges::copy(_fogColors, _fogTex2D->Pixels().begin());
  DrawMask(*_fogRTs[_targetIndex]);
  _fogOfWarMat->SetTexture("_Mask0", _fogRTs[1 - _targetIndex]);
  _fogOfWarMat->SetTexture("_Mask1", _fogRTs[_targetIndex]);
  _fogOfWarMat->SetFloat("_Factor", 0);
  _playing = true;
  _time = 0;
}

void FogOfWarView::DrawMask(engine::TargetTexture& target) const {
  engine::Renderer* renderer = engine::Renderer::Current();
  if (!renderer) {
    return;
  }
  _fogTex2D->Apply();
  if (!_blurMat) {
    renderer->Copy(*_fogTex2D, target);
    return;
  }
  // Four blurred copies, the middle ones at half size. The two small targets take turns, as a copy
  // can't read the texture it draws into.
  renderer->Copy(*_fogTex2D, *_halfSized[0], _blurMat.get());
  renderer->Copy(*_halfSized[0], *_halfSized[1], _blurMat.get());
  renderer->Copy(*_halfSized[1], *_halfSized[0], _blurMat.get());
  renderer->Copy(*_halfSized[0], target, _blurMat.get());
}
