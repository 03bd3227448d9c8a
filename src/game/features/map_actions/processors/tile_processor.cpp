// The table of processors, and the one for kinds of tiles that only a newer version knows.
#include "game/features/map_actions/processors/tile_processor.h"

#include <map>

#include "data/config/city_buff.h"
#include "data/db/kingdom_map.h"
#include "engine/system/application.h"
#include "framework/core/app_info_manager.h"
#include "game/base/ui_name_constant.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"

namespace {

// The map is a local static, built on the first call, because the entries that fill it are static
// objects of other files, and C++ sets no order between files for those. A global map might not
// exist yet when the first entry writes to it.
std::map<TileType, std::shared_ptr<IKingdomTileEventProcessor>>& Table() {
  static std::map<TileType, std::shared_ptr<IKingdomTileEventProcessor>> table;
  return table;
}

// Goes by the numeric order of TileType, so a new kind outside these ranges has to be added here;
// until then a tap on it, if it has no processor, opens the update message.
bool IsKnown(TileType type) {
  using enum TileType;
  return (type >= None && type <= Mine) || (type >= GveCamp && type <= AllianceHospital) ||
         type == SuperMine || type == DigMonsterAim || type == DigMonster;
}

class KingdomUnknownProcessor : public IKingdomTileEventProcessor {
 public:
  std::optional<TileButtons> OnClick(const TappedTile&) override {
    Open<MessageBoxOneMediator>(
        {.Title = Utils::I18N("id_uppercase_new_update"),
         .Content = Utils::I18N("update_option_feature_description"),
         .ButtonText = Utils::I18N("id_uppercase_update"),
         .ConfirmCallback = [] { engine::Application::OpenUrl(AppInfoManager::Instance().UpdateUrl); }});
    return std::nullopt;
  }
};

}  // namespace

// Members are initialised in the order of their declaration, so row has to stay before owner,
// which reads it.
TappedTile::TappedTile(MapTile& tile)
    : location(tile.Location()),
      tileCoords(tile.TileCoords()),
      type(tile.Type()),
      row(tile.Row()),
      owner(row ? row->owner_id : 0),
      center(tile.BoundingBox().Center()),
      isInUserKingdom(tile.InUserKingdom()),
      isBlackEarth(tile.IsBlackEarth()) {}

void TileMenu::Add(const char* id, Handler onClick, Status status) {
  // The cargo must hold a TappedTile: any_cast to a reference throws std::bad_any_cast on another
  // type.
  const auto click = [handler = std::move(onClick)](const std::any& cargo) {
    handler(std::any_cast<const TappedTile&>(cargo));
  };
  _buttons.push_back(std::make_shared<SceneUIButtonComponentData>(
      ConfigRefer::CircleMenuButtonConfig().Find(id), click, _tile));
  _buttons.back()->status = status;
}

TileProcessors::Entry::Entry(std::unique_ptr<IKingdomTileEventProcessor> processor,
                             std::initializer_list<TileType> types) {
  // All the types share one processor, and a type registered twice keeps the later one.
  const std::shared_ptr<IKingdomTileEventProcessor> shared = std::move(processor);
  for (const TileType type : types) Table()[type] = shared;
}

IKingdomTileEventProcessor* TileProcessors::CreateTileEventProcessor(TileType type) {
  static KingdomUnknownProcessor unknown;
  const auto found = Table().find(type);
  if (found != Table().end()) return found->second.get();
  return IsKnown(type) ? nullptr : &unknown;
}
