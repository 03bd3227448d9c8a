// EquipmentInfoSlot: all about the chosen piece, and what can be done with it.
#pragma once

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/tab_pages.h"
#include "framework/ui/kit/window.h"
#include "game/features/equipment/equipment_module.h"

class BaseIcon;
class PriceTag;

// Holds no data of its own beyond the last line, state and job read from EquipmentModule; each
// refresh replaces all three.
class EquipmentInfoSlot : public BaseComponent {
 public:
  using Self = EquipmentInfoSlot;
  static void Describe(WindowDescription<Self>& part);

  // Rebuilds the whole view, and may be repeated freely once the parts are bound.
  void UpdateSlotData();
  void OnLateFrame() override;

 private:
  using PageState = EquipmentModule::PageState;

  static void DescribeBody(Pane body);
  static void DescribeFoot(Pane foot);

  void OnBound() override;
  void SetHeadInfo();
  std::string SuitGrade() const;
  void OnToggleChanged(int);
  void ScrollToTop();
  void ControlScroll();
  // True shows the forging costs alone; false shows benefits, chips and suit together.
  void Manager(bool isForMaterials);
  void ShowNeedResource();
  void ShowGem();
  void ShowSuit();
  void ShowEquipmentNames(const EquipmentSuitGroupConfigCell& suit_group);
  void ShowBenefit();
  void ControlFunctions();
  /// Why nothing can be done with the piece; empty when something can.
  std::string Obstacle() const;

  void OnNormalBuildPressed();
  void OnQuickBuildPressed();
  // The diamond amount is both the price asked about and the one sent.
  void BuildingAlert(bool instant, int64_t diamond);
  void OnImmediatelyBuildPressed();
  void OnCancelBuildPressed();
  void OnDismantlePressed();
  void OnEquipmentPutOnPressed();
  void OnEquipmentTakeOutPressed();
  void OnEnhancePressed();

  const EquipmentMainConfigCell& Piece() const;

  Ref<engine::Text> _hint;  // while no piece is chosen
  Ref<engine::SceneObject> InfoRoot;
  Ref<BaseIcon> equipmentIcon;
  Ref<engine::Text> itemName;
  Ref<engine::Text> SuitQuality;
  Ref<engine::Text> itemTip;
  // Its selection counts only while it is visible; ControlScroll ignores it otherwise.
  Ref<TabPages> have_no_toggle;
  Ref<engine::ScrollView> layoutScrollRect;
  Ref<engine::SceneObject> needResourceTitleRoot;
  Ref<PartList> needResourceRoot;
  Ref<engine::SceneObject> benefitTitleRoot;
  Ref<PartList> benefitRoot;
  Ref<engine::SceneObject> gemTitleRoot;
  Ref<PartList> gemRoot;
  Ref<engine::SceneObject> suitTitleRoot;
  Ref<engine::Text> stuiName;
  Ref<PartList> suit_equipment;
  Ref<PartList> suitRoot;

  Ref<engine::SceneObject> progressBarRoot;
  Ref<engine::Slider> progressBar;
  Ref<engine::Text> progressRightText;
  // Carries either the obstacle or the notice that an owned piece has reached its highest level.
  Ref<engine::Text> cantBuildText;
  Ref<engine::Button> dismantleButton;
  Ref<engine::Button> enhanceButton;
  Ref<engine::SceneObject> redDot_enhance;
  Ref<engine::Button> putOnButton;
  Ref<engine::Button> takeOutButton;
  Ref<engine::Button> quickBuildButton;
  Ref<PriceTag> quickBuildCost;
  Ref<engine::Button> normalBuildButton;
  Ref<engine::Text> buildTimeText;
  Ref<engine::SceneObject> redDot_forge;
  Ref<engine::Button> cancelBuildButton;
  Ref<engine::Button> immediatelyBuildButton;

  const EquipmentGroupConfigCell* groupConfig = nullptr;  // the shown line
  // Has meaning only while a piece is shown: when none is, UpdateSlotData returns before setting
  // it and the former value stays.
  PageState state = PageState::HAVENO;
  // Null in every state but BUILDING, and possibly there too, so test it before use as OnLateFrame
  // and OnImmediatelyBuildPressed do.
  std::shared_ptr<UserJobDatabaseCell> equipmentJob;  // that forges the piece
};
