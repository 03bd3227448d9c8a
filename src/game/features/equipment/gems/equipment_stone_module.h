// EquipmentStoneModule: the chips that are set into equipment, with their drawings, their requests, and what
// the windows about them have chosen.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/equipment/gems/equipment_gem_data.h"

class EQChipSelectData;
class ItemlistConfigCell;
class LordGemMainConfigCell;
class PackageDatabaseCell;

class EquipmentStoneModule : public BaseModule {
 public:
  static constexpr const char* ChanelName = "EquipmentStoneModule";
  using PackageRow = std::shared_ptr<PackageDatabaseCell>;

  void OnRegister() override;

  // ---- What the windows have chosen ----
  std::shared_ptr<EquipmentGemData> SelectedItemData_Depot;  // in the depot
  PackageRow SelectedItemData_Install;                       // for an empty slot
  int32_t ChangeSlotID = -1;  // the slot that was changed last, until it has shown that
  /// The chip window's choice; requests carry it along.
  const std::shared_ptr<EQChipSelectData>& EQChipSelectedData();

  // ---- Chips ----
  /// The row of a chip by its item; null when the item is no chip.
  LordGemMainConfigCell* GetGemConfigCellByItem(const ItemlistConfigCell* item) const;
  LordGemMainConfigCell* GetGemConfigCellByItem(int32_t i_item) const;
  LordGemMainConfigCell* GetGemConfigCellByDBCell(const PackageRow& db_cell) const;
  /// The highest level that the chip can be brought to.
  LordGemMainConfigCell* GetGemUpMaxConfigCellByItem(const ItemlistConfigCell* item) const;
  /// The chip that is made from a drawing; null when none is.
  LordGemMainConfigCell* GetGemOfDrawing(int32_t i_drawing) const;

  // The chips in the bag. By quality, then by the type's priority, then by level, the highest first.
  std::vector<PackageRow> GetGemOrderList() const;
  std::vector<EquipmentGemData> GetGemOrderList(std::vector<EquipmentGemData> source_list) const;
  std::vector<PackageRow> GetGemOrderListByType(int32_t type) const;
  /// By the type's Id. Here the level comes before the quality.
  std::vector<PackageRow> GetGemOrderListByType(const std::string& type) const;
  /// The item of the chip in a piece's slot, which counts from 1 on; 0 when it is empty.
  int32_t ChipIn(int32_t i_equipment, int32_t slot) const;
  /// How many kinds of chips of that type there are.
  int32_t GetGemHaveByType(const std::string& type) const;

  // ---- Drawings, and what is enough ----
  bool GemBookIsActive(int32_t i_drawing) const;
  bool EnoughActiveGemBook(int32_t i_drawing) const;
  bool EnoughBuildGemBook(int32_t i_gem) const;
  bool EnoughUpGradeGem(int32_t i_gem) const;
  /// 1 when the bag has a better chip for a slot of that type than the one in it, whose row may be 0.
  int32_t GetGemNotification(int32_t i_gem, int32_t type);

  // ---- Requests; slots count from 1 ----
  /// Asks first when experience is lacking.
  void DoUpGradeAlert(int32_t i_item, int32_t i_equipment, int32_t i_slot, Lockable lockable);
  /// Sells from the bag, or without an amount the chip of a slot.
  SentRequest SendGemSelMessage(int32_t i_gem_item, int64_t amount, int32_t i_equipment, int32_t slot,
                                Lockable lockable);
  /// Without a piece it raises one from the bag. A slot that holds another chip by now is left alone.
  void SendGemUpgradeMessage(int32_t i_item, int32_t i_equipment, int32_t i_slot, int64_t diamond,
                             Lockable lockable);
  /// Takes out the chip, or what an order under way makes of it.
  void SendGemRemoveMessage(int32_t i_item, int32_t i_equipment, int32_t slot, Lockable lockable);
  /// In place of the chip that is there.
  void SetIntoSlot(int32_t i_item, int32_t i_equipment, int32_t slot, Lockable lockable);
  SentRequest SendGemInlayMessage(int32_t i_item, int32_t i_equipment, int32_t slot, Lockable lockable,
                                  std::any userData = {});
  void SendGemActive(int32_t i_material, int64_t diamond, Lockable lockable);
  /// The news of it can set it into that slot.
  void SendGemCompose(int32_t i_gem, int64_t diamond, int32_t i_equipment, int32_t slot, Lockable lockable);

 private:
  std::vector<PackageRow> PackageGems() const;
  void OnUpgradeCallBack(const BaseServiceResponse& response);
  void OnGemActiveCallBack(const BaseServiceResponse& response);
  void AnnounceComposed(int32_t i_gem, int32_t i_equipment, int32_t slot);

  std::shared_ptr<EQChipSelectData> chipSelectedData;
};
