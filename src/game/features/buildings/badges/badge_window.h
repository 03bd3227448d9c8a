// BuildingBadgeUIMediator: the window of badges.
#pragma once

#include "game/features/buildings/badges/enhance_page.h"

class BuildingBadgeDismantleComponent;
class BuildingBadgeInsertComponent;

enum class BuildingBadgePage { Page_Insert = 0, Page_Enhance = 1, Page_Dismentle = 2 };

class BuildingBadgeUIMediator : public Window<> {
 public:
  using Self = BuildingBadgeUIMediator;
  static void Describe(WindowDescription<Self>& window);
  static void Describe(engine::ComponentDescription<Self>& type) { type.Field("isDebug", &Self::isDebug); }

  /// Turns to a page. The one that raises badges begins with the kind and the badge that are given.
  void ActiveTogglePage(BuildingBadgePage page, const BuildingBadgeEnhanceRightInfo::Data& wanted = {});

 private:
  void OnBound() override;
  void OnOpen() override;
  void OnShow() override;
  void OnPageChosen(int) { ShowPage(); }
  void ShowPage();
  void RefreshHeader();
  void OnBuildingsChanged();
  void OnViewAllBenefitClick();
  void OnHandBookClick();
  void OnGetMoreClick();

  Ref<TabPages> _badgePageToggles;
  Ref<BuildingBadgeInsertComponent> _insertComp;
  Ref<BuildingBadgeEnhanceComponent> _enhanceComp;
  Ref<BuildingBadgeDismantleComponent> _dismantleComp;
  Ref<engine::Text> _currencyText;
  Ref<engine::Button> _viewBenefitBtn;
  Ref<engine::Button> _handbookBtn;
  bool isDebug = false;  // the template asks for made-up badges
};
