// HudLowerRightMediator: the game's menu in the corner of the main screen.
#pragma once

#include <array>

#include "framework/core/event_manager.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"

// Declares the corner menu as a mediator with a button, a label and mostly a badge for its
// entries. The framework enters through OnOpen and OnClose, clicks enter through the private
// handlers, and FeedPoints stands for the filling of the badges. The badge and gift types are only
// named here, since the class holds them through Ref; code that calls their methods needs their
// full headers.
class HudLevelGiftBtn;
class HudPriorityPoint;
class HudRedPoint;

class HudLowerRightMediator : public UIMediator {
 public:
  using Self = HudLowerRightMediator;
  using Parameter = HudLowerRightParameter;

  // The parameter comes as the base type and has to be brought to Parameter before its fields can
  // be read.
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void FeedPoints();
  // The shop's point shows once a day, and only from some level of the stronghold on.
  void UpdateStorePoint();
  void UpdateStorePointVisibility();
  void ClearStorePoint();
  // The event's content is ignored: whichever tiles changed, the visibility is worked out afresh.
  void OnCityTilesChanged(const IEvent&) { UpdateStorePointVisibility(); }

  void OnQuestClick();
  void OnTalentClick();
  void OnKingdomClick();
  void OnCityClick();
  void OnAllianceClick();
  void OnStoreClick();
  void OnInventoryClick();
  void OnMailClick();
  void OnMiniMapClick();
  void OnEventClick();
  void OnContactsClick();
  void OnTrialClick();

  Ref<engine::Button> _allianceBtn;
  Ref<engine::Button> _kingdomBtn;
  Ref<engine::Button> _cityBtn;
  Ref<engine::Button> _storeBtn;
  Ref<engine::Button> _inventoryBtn;
  Ref<engine::Button> _talentBtn;
  Ref<engine::Button> _mailBtn;
  Ref<engine::Button> _miniMapBtn;
  Ref<engine::Button> _questBtn;
  Ref<engine::Button> _eventBtn;
  Ref<engine::Button> _contactsBtn;
  Ref<engine::Button> _trialBtn;
  Ref<HudLevelGiftBtn> _hudLevelGift;

  Ref<engine::Text> _inventoryLabel;
  Ref<engine::Text> _questBtnLabel;
  Ref<engine::Text> _talentBtnLabel;
  Ref<engine::Text> _allianceLabel;
  Ref<engine::Text> _storeLabel;
  Ref<engine::Text> _mailLabel;
  Ref<engine::Text> _miniMapLabel;
  Ref<engine::Text> _cityLabel;
  Ref<engine::Text> _mapLabel;
  Ref<engine::Text> _eventLabel;
  Ref<engine::Text> _contactsLabel;
  Ref<engine::Text> _trialLabel;

  Ref<HudRedPoint> _questPoint;
  Ref<HudRedPoint> _mailPoint;
  Ref<HudRedPoint> _activityPoint;
  Ref<HudRedPoint> _contactsPoint;
  Ref<HudRedPoint> _inventoryPoint;
  Ref<HudRedPoint> _storePoint;
  // Not a HudRedPoint like the six above, so a loop over those can't take it in.
  Ref<HudPriorityPoint> _alliancePoint;
};
