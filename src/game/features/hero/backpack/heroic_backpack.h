// HeroicBackpack: the player's heroes and hero chips, in the order in which they came.
#pragma once

#include <memory>
#include <vector>

#include "framework/core/listeners.h"
#include "game/features/hero/backpack/hero_items.h"

class HeroicBackpack : public BrimObject {
 public:
  const std::vector<std::shared_ptr<BaseHeroicItemData>>& AllItems() const { return _allItems; }
  const std::vector<std::shared_ptr<HeroicItemData>>& Heros() const { return _heros; }
  const std::vector<std::shared_ptr<HeroicChipItemData>>& Chips() const { return _chips; }

  /// Reads the databases and follows them until Release.
  void Init();
  void Release() override;

  /// Asks the council and the mine where each hero works.
  void UpdateHeroStatus();
  void ClearAllHeroStatus();
  /// Null when the player has no hero of that id.
  std::shared_ptr<HeroicItemData> GetHeroData(int64_t heroId) const;

 private:
  using HeroRows = std::vector<std::shared_ptr<HeroDatabaseCell>>;
  using PackageRows = std::vector<std::shared_ptr<PackageDatabaseCell>>;

  void OnHeroDatabaseBatchAdded(const HeroRows& rows);
  void OnHeroDatabaseBatchDeleted(const HeroRows& rows);
  void OnHeroChipDatabaseBatchAdded(const PackageRows& rows);
  void OnHeroChipDatabaseBatchDeleted(const PackageRows& rows);

  std::vector<std::shared_ptr<BaseHeroicItemData>> _allItems;
  std::vector<std::shared_ptr<HeroicItemData>> _heros;
  std::vector<std::shared_ptr<HeroicChipItemData>> _chips;
  Listeners _listeners{this};
};
