// What hero windows show: heroes, owned or not, the chips that heroes are composed of, and the handbook's
// entries.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/config/hero_council.h"
#include "framework/core/brim_object.h"

class HeroConfigCell;
class HeroDatabaseCell;
class HeroMainConfigCell;
class ItemlistConfigCell;
class PackageDatabaseCell;

enum class HeroicItemType { Hero = 0, Chip = 1 };

/// Where an owned hero works.
enum class HeroicStatus { Default = 0, InParliament = 1, InMine = 2, InBoth = 3 };

/// A hero or a chip. Level and amount are read from its row on every call, so they are never out of date.
class BaseHeroicItemData : public BrimObject {
 public:
  HeroicItemType Type = HeroicItemType::Hero;
  HeroicCategoryType Category{};  // the seat that the hero can take; 0 without a row of the hero
  HeroicStatus Status = HeroicStatus::Default;
  bool IsNew = false;
  bool IsShowName = false;  // on icons
  const ::HeroConfigCell* HeroConfigCell = nullptr;

  /// The level that the item stands for.
  virtual const HeroMainConfigCell* HeroMainCongfigCell() const = 0;
  virtual int64_t Quantity() const = 0;
  /// The experience that it gives when it is broken down, for each piece.
  virtual int64_t DecomposeValue() const = 0;
  virtual bool CanCompose() const = 0;

  bool IsInParliament() const {
    return Status == HeroicStatus::InParliament || Status == HeroicStatus::InBoth;
  }
  int64_t HeroConfigId() const { return _heroConfigId; }
  void SetStatus(HeroicStatus status) { Status = status; }
  /// Whether an icon shows the mark of the hero's seat.
  bool ShowLeftCornerMark() const { return _showLeftCornerMark; }
  void SetShowLeftCornerMark(bool isShown) { _showLeftCornerMark = isShown; }

 protected:
  void Init(int32_t i_hero);

 private:
  int32_t _heroConfigId = 0;
  bool _showLeftCornerMark = true;
};

class HeroicItemData : public BaseHeroicItemData {
 public:
  explicit HeroicItemData(std::shared_ptr<HeroDatabaseCell> row);
  /// One that the player doesn't own.
  explicit HeroicItemData(int32_t i_hero) { Init(i_hero); }

  const std::shared_ptr<HeroDatabaseCell> DBCell;  // null for a hero that the player doesn't own

  const HeroMainConfigCell* HeroMainCongfigCell() const override;
  int64_t Quantity() const override { return DBCell ? 1 : 0; }
  int64_t DecomposeValue() const override;
  bool CanCompose() const override { return false; }
  bool IsMaxLevel() const;
  bool IsGained() const { return Quantity() > 0; }
  /// 0 for a hero that the player doesn't own.
  int64_t HeroId() const;
};

class HeroicChipItemData : public BaseHeroicItemData {
 public:
  explicit HeroicChipItemData(std::shared_ptr<PackageDatabaseCell> row);

  const ::ItemlistConfigCell* ItemConfigCell = nullptr;
  const std::shared_ptr<PackageDatabaseCell> DBCell;

  const HeroMainConfigCell* HeroMainCongfigCell() const override;
  int64_t Quantity() const override;
  int64_t DecomposeValue() const override;
  bool CanCompose() const override;
  /// "12/40", with too few in red.
  virtual std::string GetQuantityDisplayText() const;

 protected:
  HeroicChipItemData();
  void InitItem(int32_t i_item);
};

/// Chips that were just summoned: a count without a row.
class HeroicSummonChipItemData : public HeroicChipItemData {
 public:
  HeroicSummonChipItemData(int32_t i_item, int64_t count) : _count(count) { InitItem(i_item); }

  int64_t Quantity() const override { return _count; }
  std::string GetQuantityDisplayText() const override { return "X" + std::to_string(_count); }

 private:
  int64_t _count;
};

class HeroicHandbookItemData : public BrimObject {
 public:
  explicit HeroicHandbookItemData(int32_t i_hero);

  const HeroMainConfigCell* MinMainConfigCell = nullptr;
  const HeroMainConfigCell* MaxMainConfigCell = nullptr;
  const ::HeroConfigCell* HeroConfigCell = nullptr;

  bool IsGained() const;

 private:
  int32_t _heroConfigId;
};
