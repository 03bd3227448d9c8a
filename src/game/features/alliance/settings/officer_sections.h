// The sections that every officer may change: the motto, who may join, and the language.
#pragma once

#include "game/features/alliance/settings/base_collapse_component.h"
#include "game/ui/widgets/switch_component.h"

// Declares four sections on top of BaseCollapseComponent: Describe lays out and binds the
// controls, OnBound subscribes to the alliance database, and OnExpanded fills the controls. The
// private methods answer the player or the database. The _shown members hold what was last
// displayed, not what has been requested, and serve to tell a real difference from an unrelated
// update.
class AllianceChangeMottoComponent : public BaseCollapseComponent {
 public:
  using Self = AllianceChangeMottoComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  void OnExpanded() override;
  void ShowMotto();
  void OnButtonChangeMottoClicked();

  std::string _shownMotto;  // the alliance's own, as long as the player has typed nothing else
  Ref<engine::InputField> _inputField;
  Ref<engine::Button> _btnChangeMotto;
};

class AllianceChangeRecruitmentComponent : public BaseCollapseComponent {
 public:
  using Self = AllianceChangeRecruitmentComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  void OnExpanded() override;
  void SetPrivate(bool isPrivate);
  void OnOpenRecruitSwitch(bool isOpen);

  Ref<engine::Text> _textOpen;
  Ref<engine::Text> _textClose;
  Ref<SwitchComponent> _switchRecruit;
  // The stored is_private as last shown. A click leaves it alone; OnExpanded writes it.
  int32_t _shownPrivacy = 0;
  engine::Color _originColor;
};

class AllianceChangeRequirementComponent : public BaseCollapseComponent {
 public:
  using Self = AllianceChangeRequirementComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  void OnExpanded() override;
  void ShowLimits();
  void OnStrongholdLevelChanged();
  void OnButtonChangeRequirementClicked();

  std::string _shownLevel;  // the alliance's own, as long as the player has typed nothing else
  // Compared as text, so a power limit of 0 is "0" here, while a level limit of 0 is an empty
  // _shownLevel.
  std::string _shownPower;
  Ref<engine::InputField> _inputFieldStrongholdLevel;
  Ref<engine::InputField> _inputFieldPower;
  Ref<engine::Button> _buttonChangeRequirement;
};

class AllianceChangeLanguageComponent : public BaseCollapseComponent {
 public:
  using Self = AllianceChangeLanguageComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;
  void OnExpanded() override;
  void ShowChosen();
  void Choose(const std::string& locale);
  void Tick(const std::string& locale);

  Ref<PartList> _languageCellList;
  // Written by ShowChosen alone, so it names the former language while a choice is being sent.
  std::string _shownLanguage;
};
