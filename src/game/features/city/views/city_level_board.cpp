// Shows a building's level.
#include "game/features/city/views/city_level_board.h"

#include "data/db/city_tile.h"
#include "engine/scene/component_type.h"
#include "game/features/city/city_utils.h"
#include "util/mesh/u2d_text_mesh.h"

// Draws the plate of one building from its database row. SetData keeps the row and redraws at
// once; nothing here listens to the row, so a later change in it needs another call of UpdateUI.
REGISTER_COMPONENT(CityLevelBoard);

void CityLevelBoard::Describe(engine::ComponentDescription<CityLevelBoard>& type) {
  type.Field("levelText", &CityLevelBoard::_levelText);
  type.Field("upgradeable", &CityLevelBoard::_upgradeable);
}

void CityLevelBoard::SetData(std::shared_ptr<CityTileDatabaseCell> cell) {
  _cityTileCell = std::move(cell);
  UpdateUI();
}

void CityLevelBoard::UpdateUI() {
  if (_levelText) {
    // A missing row and a level below 1 both read as 1: level 0 shows "1", level 7 shows "7".
    _levelText->SetText(std::to_string(_cityTileCell ? std::max(_cityTileCell->level, 1) : 1));
  }
  if (_upgradeable) {
    _upgradeable->SetActive(CityUtils::CanBuildingUpgrade(_cityTileCell));
  }
}
