// Helpers for development scenes. DebugDraw takes what debug views draw, and shows none of it.
#pragma once

#include <string_view>

#include "engine/math/vector.h"
#include "engine/render/color.h"
#include "engine/scene/component.h"

namespace DebugDraw {

inline void DrawLine(engine::Vector3 /*point1*/, engine::Vector3 /*point2*/) {}
inline void DrawSolidDisc(engine::Vector3 /*center*/, engine::Vector3 /*normal*/, float /*radius*/) {}
inline void DrawLabel(engine::Vector3 /*position*/, std::string_view /*text*/) {}
inline void SetColor(engine::Color /*color*/) {}
inline engine::Color GetColor() {
  return engine::Color::White();
}

}  // namespace DebugDraw

/// Ticks the facade in a scene that runs without the game's root behaviour.
class GameFacadeUpdater : public engine::Component {
 public:
  void OnFrame() override;
};

/// Marks an object that is there for debugging.
class DebugMenu : public engine::Component {};
