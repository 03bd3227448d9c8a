// WarListModule: the rallies and attacks that concern the player's alliance.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class MarchDatabaseCell;
class RallyDatabaseCell;

class WarListModule : public BaseModule {
 public:
  using Self = WarListModule;
  using Marches = std::vector<std::shared_ptr<MarchDatabaseCell>>;
  using Rallies = std::vector<std::shared_ptr<RallyDatabaseCell>>;

  /// How many members fight on each side of a rally, and how many troops they may bring.
  struct RallyWarData {
    int32_t AttackNumer = 1;
    int32_t DefendNumer = 1;
    int64_t AttackCapacity = 1;
    int64_t DefendCapacity = 1;
  };
  /// The same for an attack of rebels.
  using KnightWarData = RallyWarData;

  bool IsEnableRefactorWarListUI = true;

  // The oldest comes first.
  Marches GetMarchList() const;
  /// Without those of rebels.
  Marches GetSoloMarchList() const;
  Rallies GetRallyList() const;
  /// A rally that only the client has for each building that the alliance tears down or loses so.
  Rallies GetFakeRallyListForFortress() const;
  void AddMarchIntoRallyList(Rallies& rallies, const MarchDatabaseCell& march) const;
  std::shared_ptr<RallyDatabaseCell> CreateFakeFortressRally(const MarchDatabaseCell& march) const;

  int32_t RedPoint() const;
  void SendRedPoint() const;

  /// Raises "loadWarListFinish" when it has come; does nothing without an alliance.
  void LoadWarList(const Lockable& lockable) const;
  /// Loads the figures of one rally; does nothing for an unknown one.
  void FethRallyData(int64_t rallyId, const Lockable& lockable, Delegate<void()> callback);
  // Null unless they have been loaded.
  const RallyWarData* GetRallyWarData(int64_t rallyId) const;
  const KnightWarData* GetKnightWarData(int64_t marchId) const;

  /// Monsters defend the rally's target, and count as one.
  void SetLoneDefender(int64_t rallyId);

  void OpenWarList() const;

  void OnRegister() override;

 private:
  void OnGetWarList(const BaseServiceResponse& response);

  std::map<int64_t, RallyWarData> _rallyWarDict;
  std::map<int64_t, KnightWarData> _rebelWarDict;
};
