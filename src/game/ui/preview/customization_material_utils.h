// Recolouring a figure or one of its parts by material groups.
#pragma once

#include <map>
#include <string>

#include "engine/render/color.h"
#include "engine/scene/scene_object.h"

namespace CustomizationMaterialUtils {

/// By the ending of a renderer's name ("_skin", "_cloth") or by a dummy point ("dummy_0"). Channels run from
/// 0 to 255; alpha is not used.
using Colors = std::map<std::string, engine::Color, std::less<>>;

/// A part that names a dummy point gets that point's colour all over; in others each renderer gets its own.
void ReplaceColor(engine::SceneObject& part, const Colors& colors);

}  // namespace CustomizationMaterialUtils
