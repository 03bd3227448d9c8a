/*
 * Computes where the figures of a march stand, without touching the scene. Troops are first summed
 * by class and by family, as the bands and the rows both read these sums. The rows are then laid
 * from front to back, with `_zOffset` sinking by the depth of each, so the order of the calls in
 * the constructor is the order on the ground. How many figures appear follows from the chosen
 * grid, not directly from the number of troops, and their sizes come from MarchFormationConfig.
 */
#include "game/features/march/units/formation_layout.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/config/troops.h"
#include "framework/core/n_logger.h"
#include "game/base/game_config_name_constant.h"
#include "game/features/march/units/formation_config.h"

// A family's rows as patterns: each string is a row and each character a figure, so "2112" is four
// figures with the second class on the outside.
struct FormationLayout::Family {
  const char* parentType;
  const char* firstClass;
  const char* secondClass;
  /// Small, middle and large, each with its front row first. '1' and '2' are the two classes.
  std::vector<std::string_view> grids[3];
  bool countsByClass = false;
};

FormationLayout::FormationLayout(const Troops& troops, const std::string& beast) {
  static const Family infantry{"infantry",
                               "infantry_commando",
                               "infantry_riot_squad",
                               {{"2112"}, {"22222", "11111"}, {"222222", "211112"}},
                               true};
  static const Family cavalry{"cavalry",
                              "cavalry_velociraptor_rider",
                              "cavalry_triceratops_rider",
                              {{"121"}, {"1111", "2222"}, {"11111", "22222"}}};
  static const Family ranged{"ranged",
                             "ranged_artilleryman",
                             "ranged_sniper",
                             {{"2112"}, {"22222", "11111"}, {"22222", "21112", "11111"}}};
  CollectTroopCount(troops);
  MakeBands();
  AddFamily(infantry);
  AddFamily(cavalry);
  AddBeast(beast);
  AddFamily(ranged);
}

int32_t FormationLayout::MarchTroopTwoRowsRequire() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::MARCH_TROOP_TWO_ROWS_REQUIRE,
                                                      0);
}

int32_t FormationLayout::MarchTroopThreeRowsRequire() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::MARCH_TROOP_THREE_ROWS_REQUIRE,
                                                      0);
}

engine::Vector3 FormationLayout::GetBeastOffset(const std::string& id) {
  // Only the pterosaur is raised above the ground; this moves no beast along or across the rows.
  return {0, id == "beast_pterosaur" ? 5.6F : 0, 0};
}

void FormationLayout::CollectTroopCount(const Troops& troops) {
  for (const auto& [unit, count] : troops) {
    const auto* stats = ConfigRefer::UnitStatsConfig().Find(unit);
    const auto* troopClass = stats ? stats->TroopClass2Cell() : nullptr;
    // A unit without a row, class or family is left out of both sums, so they cover the same
    // troops.
    if (const auto* family = troopClass ? troopClass->ParentType2Cell() : nullptr) {
      _troopTypeCount[troopClass->Id] += count;
      _parentTypeCount[family->Id] += count;
    }
  }
  for (const auto& [type, count] : _troopTypeCount) {
    NLogger::Log(LogColor{255, 255, 0}, "type: {0}  count: {1}", type, count);
  }
  for (const auto& [type, count] : _parentTypeCount) {
    NLogger::Log(LogColor{0, 0, 255}, "type: {0}  count: {1}", type, count);
  }
}

void FormationLayout::MakeBands() {
  std::vector<const FormationData*> classes;
  for (const auto& [type, count] : _troopTypeCount) {
    if (const FormationData* band = BattleFormationData::Instance().GetData(type)) {
      classes.push_back(band);
    }
  }
  // The nearest band has to come first, because each one starts where the one before ends.
  std::ranges::stable_sort(classes, {}, &FormationData::priority);
  float reach = 0;
  for (const FormationData* band : classes) {
    // With a gap of 2 and a depth of 3, then a gap of 1 and a depth of 4, the first band starts at
    // 2 and ends at 5, the second starts at 6 and ends at 10.
    _bands[band->id] = {band->id, GetTroopCountByType(band->id), reach + band->distance, band->radius};
    reach += band->distance + band->radius;
  }
}

void FormationLayout::AddFamily(const Family& family) {
  const int64_t count = GetTroopCountByParentType(family.parentType);
  if (count <= 0) {
    // An absent family takes no depth, so those behind it close up.
    return;
  }
  // The largest grid is tried first. With limits of 1000 and 5000, 1200 troops get the middle grid
  // and 5000 the large one. A limit of 0 is met by any family that gets here.
  const auto& grid = family.grids[count >= MarchTroopThreeRowsRequire() ? 2
                                  : count >= MarchTroopTwoRowsRequire() ? 1
                                                                        : 0];
  // Row and column hold the size of the whole grid, the latter taken from its front row; rowIndex
  // counts up from row to row.
  FigurePlace place{.row = static_cast<int>(grid.size()), .column = static_cast<int>(grid.front().size())};
  for (const std::string_view cells : grid) {
    AddRow(FillRow(family, cells), place, family.countsByClass);
    ++place.rowIndex;
  }
}

/// A class without troops leaves its cells to the other one.
std::vector<std::string> FormationLayout::FillRow(const Family& family, std::string_view cells) const {
  const bool hasFirst = GetTroopCountByType(family.firstClass) > 0;
  const bool hasSecond = GetTroopCountByType(family.secondClass) > 0;
  std::vector<std::string> classes;
  for (const char cell : cells) {
    // With both classes present "2112" stays mixed; with only one of them all four cells go to it.
    // If neither has troops, though the family does, the first class fills the row.
    classes.emplace_back(hasSecond && (cell == '2' || !hasFirst) ? family.secondClass : family.firstClass);
  }
  return classes;
}

void FormationLayout::AddRow(const std::vector<std::string>& classes, FigurePlace place, bool countsByClass) {
  const MarchFormationConfig* config = MarchFormationConfig::Shared();
  const size_t first = _figures.size();
  float width = 0;
  float depth = 0;
  // Without a config the row stays empty and takes no depth. A class without a size is skipped and
  // leaves no gap.
  for (size_t column = 0; config && column < classes.size(); ++column) {
    if (const auto* size = config->GetUnitParameter(classes[column])) {
      place.id = classes[column];
      place.localScale = size->Scale;
      place.localOffset.x = width + size->SizeX / 2;
      // Counting by class runs on through the rows already laid: "2112" as the first row gives 0,
      // 0, 1, 1. Otherwise the index is the column, 0 to 3.
      place.columnIndex =
          static_cast<int>(countsByClass ? std::ranges::count(_figures, place.id, &FigurePlace::id) : column);
      _figures.push_back(place);
      width += size->SizeX;
      depth = std::max(depth, size->SizeY);
    }
  }
  for (size_t index = first; index < _figures.size(); ++index) {
    // The row can be centred only now that its width is known. Four figures of width 2 have their
    // middles at 1, 3, 5 and 7, and move by -4 to -3, -1, 1 and 3. All stand at half the depth of
    // the deepest one. Starting at `first` leaves earlier rows alone.
    _figures[index].localOffset += engine::Vector3(-width / 2, 0, _zOffset - depth / 2);
  }
  _zOffset -= depth;
}

void FormationLayout::AddBeast(const std::string& id) {
  const MarchFormationConfig* config = MarchFormationConfig::Shared();
  // A beast without a size, or a missing config, adds no figure and moves nothing behind it.
  if (const auto* size = config ? config->GetBeastParameter(id) : nullptr) {
    _figures.push_back({.id = id,
                        .localOffset = engine::Vector3(0, 0, _zOffset - size->SizeY / 2) + GetBeastOffset(id),
                        .localScale = size->Scale,
                        .isBeast = true});
    // The ranged troops, laid next, start behind the beast.
    _zOffset -= size->SizeY;
  }
}
