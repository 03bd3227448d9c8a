// EquipmentModule: the pieces that the lord owns, wears and forges, the suits that they make up, and what
// they give.
//
// A piece is a row of EquipmentMainConfig, a line one of EquipmentGroupConfig. The player owns lines, and a
// suit names a line for each of the six positions.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/amounts.h"
#include "game/features/equipment/suits/equipment_selection.h"

class CityTileDatabaseCell;
class EquipmentMainConfigCell;
class LordGemMainConfigCell;
class SuitMarqueeEvent;
class UserEquipmentDatabaseCell;
class UserJobDatabaseCell;
struct EquipmentGemData;

class EquipmentModule : public BaseModule {
 public:
  enum class SlotType { HEAD = 1, CHEST = 2, LEG = 3, FEET = 4, WEAPON = 5, UAV = 6, _NUM = 7 };
  enum class PageState { HAVENO = 0, HAVE = 1, DRESSED = 2, BUILDING = 3, _NUM = 4 };
  enum class EquipCover { FIRST = 1, SECOND = 2 };
  static constexpr const char* EQUIPMENT_DECOMPOSED = "equipment_decomposed";

  using Line = EquipmentGroupConfigCell;
  using Piece = EquipmentMainConfigCell;
  using OwnedLine = std::shared_ptr<UserEquipmentDatabaseCell>;
  using Suits = std::vector<std::shared_ptr<const LogicSuit>>;
  using BenefitSums = OrderedMap<int32_t, double>;  // by benefit

  void OnRegister() override;

  /// The one choice that all windows of equipment share.
  EquipmentSelection& Selection() { return _selection; }
  /// The cell of the chosen piece in the list of suits, which brings it into view.
  Ref<engine::RectTransform> SelectedItemRectTransform;
  /// Equipment, jobs, the inventory or resources may have changed. It comes once for all that a frame brings.
  Signal<> OnItemStateChange;

  // ---- The state of pieces ----
  /// The forge; null until it is built.
  std::shared_ptr<CityTileDatabaseCell> CityTile() const;
  bool IsDressed(int32_t i_equip) const;
  /// Whether the set of equipment that isn't in force holds the piece.
  bool IsInOtherSet(int32_t i_equip) const;
  bool IsOwned(int32_t i_group) const;
  OwnedLine FindOwned(int32_t i_group) const;
  PageState GetEquipmentState(int32_t groupid, int32_t i_equipment) const;
  PageState GetEquipmentState(const Line& line) const;
  /// Empty unless the piece is worn or in the forge.
  static std::string GetEquipmentStateString(PageState state);
  /// The job that forges a piece; null when none does.
  std::shared_ptr<UserJobDatabaseCell> GetJobsByID(int32_t equipmentID) const;
  /// Whether a piece is finished but not collected.
  bool WaitsInForge(int32_t i_equipment) const;
  bool HaveEquipmentBuilding() const;
  /// What finishing the forge's job now costs.
  int64_t GetSpeedupDiamond() const;
  /// Whether finished pieces wait in the forge.
  bool HaveCollectionEquipment() const;
  /// Whether there is a forge, and neither it nor the smith is at work.
  bool CanForgeNow() const;
  /// Whether the player owns a piece for that position that his level allows, worn or not.
  bool HaveCanUseByType(SlotType type) const;

  // ---- Suits, and what is chosen first ----
  const Suits& BattleSuitGroup() const { return _battleSuits; }
  const Suits& ProductionSuitGroup() const { return _productionSuits; }
  /// How many worn pieces belong to the suit.
  int32_t GetUserSingeSuitCount(int32_t i_suitGroup) const;
  /// Chooses from the last suit that the lord's level allows, unless something is chosen already.
  void SetDefaultSelectItem(const Suits& suits);
  /// Chooses the piece of GotoEquipmentCondition; false when there is none.
  bool SetGotoSelectItem();
  /// The first piece with a free place for chips and none in it.
  OwnedLine GotoEquipmentCondition() const;

  // ---- Lists and sums ----
  std::vector<OwnedLine> OrderAndReturnDepotData() const;
  /// Worn pieces first, then by quality.
  std::vector<OwnedLine> GetEquipmentListByType(SlotType type) const;
  // What the worn pieces, their chips and their suits give. None while nothing is worn.
  std::optional<BenefitSums> GetUserGainByEquipment() const;
  std::optional<BenefitSums> GetUserGemBenefitByEquipment() const;
  std::optional<BenefitSums> GetUserSuitBenefitByEquipment() const;

  // ---- Whether the player has what is needed ----
  bool ResourceEnoughForForge(const Line& quipmentGroup) const;
  bool ResourceEnoughForEnhance(const Line& quipmentGroup) const;
  bool CanUpgradeNext(const Piece& current) const;
  /// Whether the lord's level allows the piece that this one becomes.
  bool IsLevelEnoughForEnhance(const Piece& current) const;
  /// Whether a lacking item is in a package that can be bought now.
  bool IsLackIPAItem(const Amounts& needMap) const;
  /// Whether a lacking item can't be bought in the shop.
  bool IsLackShopItem(const Amounts& needMap) const;
  /// Whether the player can forge the line now, or enhance his own.
  bool NeedNotificcation(const Line* groupConfig) const;
  /// The same for any of the lines that stand for the suit: of each position the best that he has.
  bool GetNotificcationItems(const LogicSuit& suit) const;
  /// The first line of those tiers that could be forged now.
  const Line* GetSuitHaveEnoughForgeItem(const LogicSuit::Tiers& rowSuit) const;

  // ---- Chips in worn pieces ----
  std::vector<EquipmentGemData> GetAllEquipedStone() const;
  static constexpr int32_t AnyType = -1;
  static constexpr int32_t AllPieces = 0;
  std::vector<LordGemMainConfigCell*> GetAllEquipGem(int32_t type, int32_t i_equipment) const;
  bool GetGemIsEquiped(int32_t i_gem) const;

  // ---- Requests ----
  /// `userdata`: the piece, for one that is forged at once.
  void SendForgeEquipment(int64_t i_slot, int64_t i_equipment, int64_t diamond, bool instant,
                          const Lockable& lockable, std::any userdata = {}) const;
  SentRequest SendEquipEquipment(const Line& group_config, Lockable lockable = {}) const;
  void SendUnEquipEquipment(const Line& group_config, Lockable lockable) const;
  /// Collects the finished pieces in the forge, if there are any.
  void DoCollectEquipment(Lockable lockable = {}) const;

 private:
  void InitSuitData();
  std::vector<const Piece*> WornPieces() const;
  void OnOwnLordChanged();
  void RaiseItemStateChange();

  void OnPlayerForgeEquipmentCallBack(const BaseServiceResponse& response);
  void OnPlyaerEquipmentUpgradeCallBack(const BaseServiceResponse& response);
  void OnEquipmentCollectionCallBack(const BaseServiceResponse& response);
  void OnEquipmentDecomposedCallBack(const BaseServiceResponse& response);
  void OnPlyaerEquipmentSuitEvent(const SuitMarqueeEvent& event);

  EquipmentSelection _selection;
  Suits _battleSuits;
  Suits _productionSuits;
  bool _isChangePending = false;
};
