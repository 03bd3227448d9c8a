// BeastStudyModule: the potentials that beasts learn, and the squads in which these work. It keeps nothing.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class BeastConfigCell;
class BeastStudyMainConfigCell;
class BeastStudyTypeConfigCell;
class ItemlistConfigCell;
class PackageDatabaseCell;
class ResourceMainConfigCell;

enum class BeastPotentialState { Potential_Locked = 0, Potential_UnStudy = 1, Potential_Studied = 2 };

class BeastStudyModule : public BaseModule {
 public:
  using BagRows = std::vector<std::shared_ptr<PackageDatabaseCell>>;
  static constexpr const char* ChannelName = "BeastStudy";

  // ---- Beasts ----
  BeastPotentialState GetBeastPotentialState(int32_t beastInternalId) const;
  /// Null unless the state is Potential_Studied.
  const BeastStudyMainConfigCell* GetLearnedPotential(int32_t beastInternalId) const;
  bool IsBeastPotentialPassRank(int32_t beastInternalId) const;
  std::vector<const BeastConfigCell*> GetOwnBeastForStudyType(int32_t studyTypeInternalId) const;
  /// Without `freeToJoin`, only those that would bring a potential into the squad.
  std::vector<const BeastConfigCell*> GetOwnBeastCanJoinSquadForStudyType(int32_t studyTypeInternalId,
                                                                          bool freeToJoin) const;

  // ---- Squads, one for each study type, counted from 1 ----
  static std::vector<const BeastStudyTypeConfigCell*> TypesOfSquads();
  /// 0 for none.
  int32_t GetBeastInSquad(int32_t squadIndex) const;
  int32_t GetBeastStudyInternalIdInSquad(int32_t squadIndex) const;
  bool HasJoinSquad(int32_t beastInternalId) const;
  bool HasBeastCanJoinSquad() const;
  /// Whether the bag holds a potential that is better than what a beast of a squad has learned.
  bool HasBeastStudyCanEquipOrUpgrade() const;

  // ---- Potentials in the bag, and those that drawings make ----
  BagRows GetStudyMainListForStudyType(int32_t studyTypeInternalId) const;
  BagRows GetStudyMainListForBeast(int32_t beastInternalId) const;
  std::vector<BeastStudyMainConfigCell*> GetStudyDrawingForStudyType(int32_t studyTypeInternalId) const;
  std::vector<BeastStudyMainConfigCell*> GetStudyDrawingForBeast(int32_t beastInternalId) const;

  // ---- Experience ----
  static const ResourceMainConfigCell* ExpResource();
  /// The resource whose icon stands for it.
  static const ResourceMainConfigCell* DisplayedExpResource();
  int64_t ExpOwn() const;
  /// What the player lacks for a potential's next level.
  int64_t GetExpReqForUpgrade(int32_t beastStudyInternalId) const;
  /// The price of that.
  int64_t GetDiamondReqForUpgrade(int32_t beastStudyInternalId) const;
  bool HasExpToNext(int32_t beastStudyInternalId) const;

  // ---- Requests. They check nothing ----
  SentRequest SendBeastStudyLearn(int64_t item, int64_t beast, Lockable lockable);
  SentRequest SendBeastCancelLearn(int64_t beast, Lockable lockable);
  SentRequest SendBeastStudyBreakdown(int64_t beast, Lockable lockable);
  SentRequest SendBeastStudySell(int64_t item, int64_t amount, Lockable lockable);
  SentRequest SendBeastStudyUpgrade(int64_t item, int64_t diamond, Lockable lockable, std::any userData = {});
  SentRequest SendBeastStudyUpgradeByBeast(int64_t beast, int64_t diamond, Lockable lockable,
                                           std::any userData = {});
  /// The item comes back as the user data. The news of it can let that beast learn it.
  SentRequest SendBeastStudyCombine(int32_t item, int32_t beast, int64_t diamond, Lockable lockable);
  SentRequest SendBeastStudyAssign(int64_t beast, int64_t slotId, Lockable lockable);
  SentRequest SendBeastStudyCancelAssign(int64_t slotId, Lockable lockable);
};

/// Sorts rows of the bag by a column of their items, the highest first.
void SortByItem(BeastStudyModule::BagRows& rows, int32_t ItemlistConfigCell::*column);
