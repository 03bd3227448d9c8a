// Reads and sorts the templates that dress a maze.
#include "game/features/dungeon/maze/dungeon_theme.h"

#include <algorithm>

#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "game/features/battle/row_table.h"

void DungeonTileData::ReadJson(const Json& token) {
  READ_MEMBER(name);
  READ_MEMBER(ratio);
  READ_MEMBER(x);
  READ_MEMBER(y);
}

void DungeonGodLightData::ReadJson(const Json& token) {
  READ_MEMBER(name);
  READ_MEMBER(ratio);
}

void DungeonTheme::ReadJson(const Json& token) {
  READ_MEMBER(terrain);
  READ_MEMBER(fogHeight);
  READ_MEMBER(godLightRatio);
  READ_MEMBER(godLights);
  READ_MEMBER(drain);
  READ_MEMBER(assets);
  READ_MEMBER(border);
  READ_MEMBER(smallBox);
  READ_MEMBER(bigBox);
  READ_MEMBER(entrance);
  READ_MEMBER(entranceAnimation);
  READ_MEMBER(beastLight);
  READ_MEMBER(treasureDoorAnimation);
  READ_MEMBER(treasureDoorL);
  READ_MEMBER(treasureDoorR);
  READ_MEMBER(treasureDoorC);
  READ_MEMBER(ruinedWalls);
  READ_MEMBER(gear);
}

// Works on copies, so `assets` keeps its raw weights and a second call gives the same result.
void DungeonTheme::SortAssets() {
  for (auto& [type, layers] : assets) {
    std::vector<Layer> sorted;
    for (std::vector<DungeonTileData>& pieces : layers) {
      // An empty list gets its entry too, so that the index in `sorted` still stands for the same
      // distance as in `assets`.
      Layer& groups = sorted.emplace_back();
      for (const DungeonTileData& piece : pieces) {
        // The footprint is keyed without regard to direction: pieces of 2x1 and of 1x2 both land
        // in group (1, 2).
        groups[{std::min(piece.x, piece.y), std::max(piece.x, piece.y)}].push_back(piece);
      }
      for (auto& [size, group] : groups) {
        float sum = 0;
        for (const DungeonTileData& piece : group) sum += piece.ratio;
        for (DungeonTileData& piece : group) {
          // Weights of 1 and 3 become 0.25 and 0.75. A group whose weights add up to 0 is shared
          // evenly, which also avoids a division by zero: four pieces get 0.25 each.
          piece.ratio = sum > 0 ? piece.ratio / sum : 1.0f / static_cast<float>(group.size());
        }
      }
    }
    sortedAssets[type] = std::move(sorted);
  }
}

std::shared_ptr<DungeonTheme> DungeonTheme::Load(const std::string& asset) {
  const std::string text = AssetManager::Instance().LoadText(asset);
  if (text.empty()) {
    NLogger::Error("[DungeonTheme] {0} can't be read", asset);
  }
  // An unreadable asset gives a default theme, so callers get an object in that case too.
  const auto theme =
      std::make_shared<DungeonTheme>(text.empty() ? DungeonTheme() : DataUtils::FromJson<DungeonTheme>(text));
  theme->SortAssets();
  return theme;
}
