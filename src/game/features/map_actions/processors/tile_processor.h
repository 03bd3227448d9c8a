// What a tap on a tile of the kingdom map offers. Each kind of tile has a processor, which registers itself:
//
//   class KingdomWonderProcessor : public IKingdomTileEventProcessor {
//     std::optional<TileButtons> OnClick(const TappedTile& tile) override {
//       TileMenu menu(tile);
//       menu.Add("kingdom_war_throne_state", &OpenThrone);
//       return menu.Buttons();
//     }
//   };
//   REGISTER_TILE_PROCESSOR(KingdomWonderProcessor, TileType::Wonder);
#pragma once

#include <initializer_list>
#include <memory>
#include <optional>
#include <vector>

#include "data/tile_type.h"
#include "game/ui/scene/touch_circle_window.h"
#include "util/coordinate.h"

class KingdomMapDatabaseCell;
class MapTile;

/// A tile as it was when the player tapped it. The MapTile itself may be another place's by the time that a
/// button is pressed.
struct TappedTile {
  explicit TappedTile(MapTile& tile);

  Coordinate location;
  WorldCoordinate tileCoords;
  TileType type;
  std::shared_ptr<KingdomMapDatabaseCell> row;  // null for bare terrain; goes on changing
  int64_t owner;                                // whom the player has seen there; 0 for nobody
  engine::Vector3 center;                       // of its footprint, in the scene
  bool isInUserKingdom;
  bool isBlackEarth;
};

using TileButtons = std::vector<std::shared_ptr<SceneUIButtonComponentData>>;

/// The buttons of a circle menu in the making, in the order in which they are shown.
class TileMenu {
 public:
  using Handler = std::function<void(const TappedTile& tile)>;
  using Status = SceneUIButtonComponentData::Status;

  explicit TileMenu(const TappedTile& tile) : _tile(tile) {}

  /// `id` is a row of the table circle_menu_button.
  void Add(const char* id, Handler onClick, Status status = Status::Normal);
  /// Disabled on tiles of other kingdoms.
  void AddAtHome(const char* id, Handler onClick) {
    Add(id, std::move(onClick), _tile.isInUserKingdom ? Status::Normal : Status::GrayDisable);
  }
  TileButtons Buttons() { return std::move(_buttons); }

 private:
  const TappedTile& _tile;
  TileButtons _buttons;
};

class IKingdomTileEventProcessor {
 public:
  virtual ~IKingdomTileEventProcessor() = default;
  /// None when no menu opens.
  virtual std::optional<TileButtons> OnClick(const TappedTile& tile) = 0;
};

namespace TileProcessors {

/// Null for a kind that offers nothing; one that this version doesn't know gets a processor that says so.
IKingdomTileEventProcessor* CreateTileEventProcessor(TileType type);

struct Entry {
  Entry(std::unique_ptr<IKingdomTileEventProcessor> processor, std::initializer_list<TileType> types);
};

}  // namespace TileProcessors

#define REGISTER_TILE_PROCESSOR(Class, ...) \
  static const TileProcessors::Entry k##Class##Entry(std::make_unique<Class>(), {__VA_ARGS__})
