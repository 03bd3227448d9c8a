// SuperMineModule: the super mines that the client knows, by kingdom.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "framework/core/module_manager.h"

class SuperMineDatabaseCell;
class SuperMineRefreshConfigCell;

enum class SuperMineStatus { None = 0, MonsterOccupy = 1, OthersOccupy = 2, AllianceOccupy = 3 };

/// A mine's row, joined with its table's.
class SuperMineData {
 public:
  explicit SuperMineData(std::shared_ptr<SuperMineDatabaseCell> cell);

  int32_t x() const;
  int32_t y() const;
  /// As the player sees it.
  SuperMineStatus status() const;
  /// Empty without a row of the table.
  std::string GetMineLevel() const;

 private:
  std::shared_ptr<SuperMineDatabaseCell> _cell;
  const SuperMineRefreshConfigCell* _config;
};

class SuperMineModule : public BaseModule {
 public:
  using Mines = std::map<std::pair<int32_t, int32_t>, std::shared_ptr<SuperMineData>>;  // by tile

  void OnRegister() override;

  /// Null when the client has never known a mine of that kingdom.
  const Mines* GetKingdomMines(int64_t kid) const;
  /// Takes in every row that is there, of whichever kingdom.
  void OnGetAllSuperMine(int64_t kid);

 private:
  void AddCell(const std::shared_ptr<SuperMineDatabaseCell>& row);
  void RemoveCell(const std::shared_ptr<SuperMineDatabaseCell>& row);

  std::map<int64_t, Mines> _kingdomMines;
};
