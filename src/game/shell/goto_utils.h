// GotoUtils: the one way from scene to scene. A change runs behind clouds unless the scene is there already.
#pragma once

#include <string>
#include <vector>

#include "base/delegate.h"
#include "engine/math/vector.h"
#include "game/shell/cloud_utils.h"
#include "util/coordinate.h"

namespace GotoUtils {

/// `callback` runs once the city can be seen.
void GotoCity(Delegate<void()> callback = {});
/// From a scene that turns out to be of no use while the clouds still hide it.
void TurnBackToCity();
bool IsGotoKingdomActive();
/// Tells what is missing when the kingdom is still closed.
bool IsGotoKingdomActiveWithToast();
void GotoKingdom(Delegate<void()> callback = {});
void GotoMapLocation(const Coordinate& location);
/// `callback` runs once the map around the place has loaded, with the place that the view was turned to.
void GotoMapLocation(const Coordinate& location, Delegate<void(const Coordinate&, engine::Vector3)> callback);
void ReturnToMyCity();
void GotoBattleState();
std::vector<std::string> GetDungeonSyncAssets();
void GotoBeastDungeonState();
/// Builds the dungeon anew without leaving it.
void GotoNextDungeonLevel();
/// The map of the city's expedition, which opens the clouds itself.
void GotoExpedition(std::shared_ptr<HudCloudScreenParameter::DebugInfo> debug = nullptr);

}  // namespace GotoUtils
