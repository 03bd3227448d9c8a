// Stories that begin on the kingdom map.
#pragma once

#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

// Takes the player to the loaded kingdom map before each test and offers ways to move, look and
// count there. Map and TileAt dereference what they find, so they need the map scene, and TileAt
// also land of kingdom 1 that is loaded.
class MapStory : public Story {
 protected:
  void SetUp() override {
    Story::SetUp();
    player.Tap("p_btn_kingdom").Arrive();
    AwaitMap();
  }

  static KingdomScene& Map() { return *SceneRefer::KingdomScene(); }
  static MapTile& TileAt(int x, int y) { return *Map().GridMap()->GetTileAt(Coordinate(1, x, y)); }

  /// The pool makes one object a frame.
  void AwaitMap() {
    player.Until("the map has loaded", [] { return Map().Visible() && Map().IsVisibleBlocksLoaded(); })
        .Wait(3s);
  }
  void LookAt(const Coordinate& place) {
    Map().LookAt(Map().ViewPointOf(place));
    // Lets the map notice the move first; otherwise the blocks of the old place could pass for
    // loaded.
    player.Wait(0.1s);
    AwaitMap();
  }

  /// The objects of that template that stand on the map.
  static std::vector<engine::SceneObject*> OnMap(std::string_view name) {
    std::vector<engine::SceneObject*> found;
    for (const auto& object : Map().GridMap()->Parent()->Children()) {
      // Inactive children are left out, as pooled objects may still hang under the same parent.
      if (object->ActiveSelf() && object->Name() == name) found.push_back(object.get());
    }
    return found;
  }
  void AwaitOnMap(std::string_view name, size_t count) {
    // Waits for exactly this number, so it also serves to see things disappear.
    player.Until(std::to_string(count) + " of " + std::string(name) + " are on the map",
                 [&] { return OnMap(name).size() == count; });
  }
};
