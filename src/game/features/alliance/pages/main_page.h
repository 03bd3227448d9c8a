// AllianceMainPage: who the alliance is, its announcement, and the ways into all its features.
#pragma once

#include <optional>

#include "game/features/alliance/pages/alliance_page.h"
#include "game/features/alliance/parts/alliance_profile.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/whereabouts.h"

// Presents one alliance and leads on to its features through a grid of buttons. Describe lays out
// the parts and ties them to the Ref members, OnOpen sets up the listeners, and UpdateUI then
// fills everything from the alliance's two records, looked up by the inherited id. Button handlers
// either open a window at once or ask a module first and open it when the answer comes.
class AllianceMainPage : public BaseAllianceUIMediatorPage {
 public:
  using Self = AllianceMainPage;
  static void Describe(WindowDescription<Self>& part);

  void OnOpen() override;
  void UpdateUI() override;

 private:
  // Static like Describe, which calls them: there is no page object yet to read from, so they can
  // declare layout and bindings but no content.
  static void DescribeIdentity(Pane column);
  static void DescribeAnnouncement(Pane card);
  static void DescribeFeatures(Pane grid);

  // These three are steps of UpdateUI, which has made sure of both records before it calls them.
  void UpdateAnnouncementInfo(const AllianceDatabaseCell& alliance);
  void ShowExperience(int32_t level, int64_t experience);
  void ShowBadges();

  void OnTechButtonClick();
  void OnHelpMemberClick();
  void OnStoreClick();
  void OnBuildingClick();
  void OnAllianceMialAll();
  void OnAllianceTrade();
  void OnAllianceSpeedup();
  void OnViewWarList();
  void OnAlliancePackage();
  void OnAllianceVaultClick();
  void OnAllianceCeremonyClick();
  void OnAnnouncementCallBack();
  void OnAnnouncementViewCallBack();

  Ref<AllianceSymbol> _allianceSymbol;
  Ref<AllianceProfile> _profile;
  Ref<engine::Text> _textAllianceName;
  Ref<engine::Text> _textAllianceLevel;
  Ref<engine::Text> _textAllianceExp;
  Ref<engine::Slider> _sliderExpProgress;

  Ref<engine::Text> _textAnnouncement;
  Ref<engine::Text> _textEditor;
  Ref<engine::Button> _buttonEditAnnouncement;

  // Bound because the code needs them again, to hand them to a request or to hide them. Tiles
  // without such a need have no member.
  Ref<engine::Button> _techButton;
  Ref<engine::Button> _buttonBuilding;
  Ref<engine::Button> _warList;
  Ref<engine::Button> _buttonAllianceVault;
  Ref<engine::Button> _buttonCeremony;
  Ref<HudRedPoint> _hudRedPointWarList;
  Ref<HudRedPoint> _hudRedPointTech;
  // An image and not a badge, since it has no number to show and is simply made visible or hidden.
  Ref<engine::Image> _hudRedPointVault;
  Ref<HudPriorityPoint> _hudRedPointHelpMember;
  Ref<HudPriorityPoint> _hudRedPointSpeed;
  Ref<HudPriorityPoint> _hudRedPointTrade;
  Ref<HudPriorityPoint> _hudRedPointCeremony;
  Ref<HudPriorityPoint> _hudRedPackage;
  // Set by a tap on the war tile and emptied by the next finish event, even if the player has
  // moved on and no list opens.
  std::optional<Whereabouts> _askedForWarList;  // where, until it has come
};
