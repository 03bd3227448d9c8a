// The tutorial's monster: it stands on the map of this client alone until the player attacks it.
#include "data/config/map.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "engine/camera/camera.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/guidance/tutorial/focus_node.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_map_utils.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/parameters.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"

namespace {

// Update waits until the map is ready and puts the monster on a free place near the city. The view
// then travels there, ShowHand points at the tile, and the tap opens the monster's window.
class FocusOnSpecial : public FocusNode {
 public:
  void Update(float) override {
    constexpr int FramesToSettle = 3;
    constexpr float LeastDistanceSquare = 9;  // from the city
    const KingdomScene* scene = SceneRefer::KingdomScene();
    const auto& city = ModuleRefer::PlayerModule().City();
    // The counter stands behind the readiness tests, so only frames with a ready scene and a known
    // city count. The first three give 1, 2 and 3 and return; the fourth is the first that goes on
    // to ask for the blocks.
    if (_monster || scene == nullptr || !scene->IsReady() || !city || ++_framesReady <= FramesToSettle ||
        !scene->GridMap()->IsVisibleBlocksLoaded()) {
      return;
    }
    const MapTile* blank = scene->GridMap()->GetSingleNearBlank(city->Location(), LeastDistanceSquare);
    if (blank == nullptr) {
      // Without a free place there would never be a monster to tap, and the step would wait
      // forever.
      ModuleRefer::NewbieModule().SkipTutorialStep(Data->baseData.id);
      return;
    }
    PlaceMonster(blank->Location());
  }

 private:
  void PlaceMonster(const Coordinate& place) {
    // The cell must be written first, because the next line reads it back from the database. Once
    // _monster is set, Update does nothing more.
    KingdomMapUtils::SetKingdomMapCell(place, 1, 1, static_cast<int32_t>(TileType::Monster),
                                       ConfigRefer::MonsterConfig().s2i("monster_1"), 0);
    _monster = DBRefer::KingdomMapDatabase().FindCell(place.K, place.X, place.Y);
    // The place is copied into the callback, since the reference may be gone when the view
    // arrives.
    GotoUtils::GotoMapLocation(
        place, Weakly<const Coordinate&, engine::Vector3>(this, [this, place] { ShowHand(place); }));
  }

  void ShowHand(const Coordinate& place) {
    const KingdomScene* scene = SceneRefer::KingdomScene();
    MapTile* tile = scene ? scene->GridMap()->GetTileAt(place) : nullptr;
    // The player may have left the map while the view was moving; then there is no tile to point
    // at.
    if (tile == nullptr || scene->EngineCamera() == nullptr) {
      return;
    }
    NewbieEvent look = LayoutLook();
    look.triggerLocalPos = Layout().clickTriggerPos2;
    Highlight(*scene->EngineCamera(), tile->BoundingBox().Center(), look);
  }

  void OnTutorialClick() override {
    // A tap before the monster has been placed is ignored, as there is nothing to open yet.
    if (_monster) {
      _finish = true;
      Open<KingdomMonsterDetailUIMediator>({_monster});
      NewbieModule::TraceExLog("FocusOnSpecial");
    }
  }

  int _framesReady = 0;
  std::shared_ptr<KingdomMapDatabaseCell> _monster;
};

// Setting this constant registers the class at program start, under the type that the node file
// uses.
[[maybe_unused]] const bool isMapFocusNodeKnown = BaseNode::AddKind<FocusOnSpecial>("special");

}  // namespace
