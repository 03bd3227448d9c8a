// HeroModule: the player's heroes, their council and the pools that heroes are summoned from.
//
// The server owns all of it. A request changes nothing here: its answer brings new rows, from which this
// module and the backpack read the new state, and then the event that windows redraw on.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "data/config/records.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/hero/backpack/heroic_backpack.h"

class HeroParliamentDatabaseCell;
class HeroicParliamentSlotData;
class HeroicSummonItemData;
struct HeroicParliamentAssignHeroSlotCellData;
struct HeroicSummonResultParameter;

/// Goes with a request to raise a hero.
struct HeroicUserData_Upgrade {
  int64_t heroId = 0;
  int32_t fromMainId = 0;
};

class HeroModule : public BaseModule {
 public:
  using ParliamentSlots = OrderedMap<int32_t, std::shared_ptr<HeroicParliamentSlotData>>;

  HeroicBackpack& Backpack() const { return *_backpack; }
  /// What the player has to spend on levels.
  int64_t Exp() const;
  bool IsHeroBuildingUnlock() const;
  int32_t HeroBuildingUnlockLevel() const;

  void GetInfo(Lockable locker) const;
  /// Composes a kind of hero from chips.
  void ComposeHero(int64_t i_hero, Lockable locker) const;
  /// `type` is "one_level", "five_level" or "full_level"; `maindId` is the hero's present level.
  void UpgradeHero(int64_t heroId, int32_t maindId, const std::string& type, Lockable locker) const;
  SentRequest Decompose(const std::vector<int64_t>& heros, const OrderedMap<int32_t, int64_t>& clips,
                        Lockable locker) const;

  bool HasComposeChip() const;
  /// Players who have summoned often may raise a hero to the last level at once.
  bool CanShowUpgradeMax() const;
  /// The level row some steps further, or the last one. Null for an unknown row.
  const HeroMainConfigCell* GetUpgardeTarget(int32_t maindId, int32_t level) const;
  /// Every kind of hero, in the order of the handbook.
  const std::vector<std::shared_ptr<HeroicHandbookItemData>>& HandbookItems();

  // ---- The council: council/council.cpp ----

  /// By position, in the order of their table.
  const ParliamentSlots& GetParliamentSlots() const { return _parliamentSlots; }
  /// The hero on a position; 0 without one.
  int64_t GetParliamentSlotHero(int32_t parliamentType) const;
  /// First those that the player owns, then one of each kind that he lacks.
  std::vector<std::shared_ptr<HeroicItemData>> GetParliamentHeros() const;
  /// Those of one position.
  std::vector<std::shared_ptr<HeroicParliamentAssignHeroSlotCellData>> CandidatesFor(
      int32_t parliamentType) const;
  /// Whether a hero for that position has nothing to do.
  bool HasAssignableHero(int32_t parliamentType) const;
  /// The same for any open position without a hero.
  bool HasAssignableEmptyParliamentSlot() const;
  bool IsHeroInParliament(const HeroicItemData& hero) const;
  /// The sum of what the seated heroes give.
  const std::vector<Benefit>& GetParliamentBenefits();
  static void MergeBenefits(const std::vector<Benefit>& from, std::vector<Benefit>& to);

  SentRequest SetParliamentSlot(int64_t heroId, Lockable locker) const;
  SentRequest CancelParliamentSlot(int64_t parliamentType, Lockable locker) const;
  SentRequest ReplaceParliamentSlot(int32_t parliamentType, int64_t heroId, Lockable locker) const;
  void CancelAllTitles(int64_t heroId, Lockable locker) const;
  SentRequest UseParliamentSkill(int32_t parliamentType, Lockable locker) const;

  // ---- Summoning: summon/summoning.cpp ----

  /// The pools, the most important ones first.
  const std::vector<std::shared_ptr<HeroicSummonItemData>>& SummonItems();
  bool HasFreeSummon();
  /// A summon is free when the pool has a free one ready.
  void SummonHero(const std::shared_ptr<HeroicSummonItemData>& data, bool isTenTimes, Lockable locker);
  /// The player sees the latest result. Of two summons, the second may still be on its way.
  void NoteSummonSeen() const;
  /// Whom the last summon has brought, if the game has started again before the player saw him.
  std::optional<HeroicSummonResultParameter> MissedSummon();
  /// Tells the player that he can't pay for that pool.
  void ShowSummonLack(const HeroicSummonItemData& data) const;

  void OnRegister() override;
  void OnRemove() override;

 private:
  void InitParliament();
  void ReleaseParliament();
  void RefreshSlots(const HeroParliamentDatabaseCell* cell);
  void OnHeroParliamentDatabaseBatchChanged(
      const std::vector<std::shared_ptr<HeroParliamentDatabaseCell>>& cells);
  /// Notes the player's experience, and tells of a change.
  void RefreshExp(const HeroParliamentDatabaseCell* cell, bool sendEvent);

  void OnGetInfoResponse(const BaseServiceResponse& response);
  void OnComposeHeroResponse(const BaseServiceResponse& response);
  void OnHeroUpgradeLevelResponse(const BaseServiceResponse& response);
  void OnSummonHeroResponse(const BaseServiceResponse& response);
  void OnHeroMineDataChanged() { _backpack->UpdateHeroStatus(); }

  std::shared_ptr<HeroicBackpack> _backpack = std::make_shared<HeroicBackpack>();
  std::vector<std::shared_ptr<HeroicHandbookItemData>> _handbook;
  ParliamentSlots _parliamentSlots;
  std::vector<Benefit> _parliamentBenefits;
  int64_t _lastExpValue = -1;
  int32_t _summonsUnderWay = 0;
  std::vector<std::shared_ptr<HeroicSummonItemData>> _summonItems;
};
