// GameVFXHelper: makes the visual effects of the dungeon, and finds their places on figures.
#pragma once

#include <string>
#include <string_view>

#include "base/delegate.h"
#include "base/json.h"
#include "engine/scene/transform.h"

namespace Brimwork {
class SimpleVisualEffect;
}

namespace GameVFXHelper {

/// Calls back with the effect, which the caller places; it may have to be loaded first. Never for one that
/// can't be had.
void PlayVisualEffect(const std::string& uri, Delegate<void(SimpleVisualEffect&)> onLoad);
/// The root for an empty path; null when there is no such object.
engine::Transform* GetChildByXPath(engine::Transform& root, std::string_view xpath);
Json EncodeVector3(engine::Vector3 value);
/// Zero for anything but a list.
engine::Vector3 DecodeVector3(const Json& orgData);
/// The path that leads from the root to the leaf, with `lastPath` behind it; a sentence when there is none.
std::string GenerateXPath(const engine::Transform* leaf, const engine::Transform* root, std::string lastPath);

}  // namespace GameVFXHelper
