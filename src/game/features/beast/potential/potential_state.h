// A beast's place for a potential: locked, free or taken. The detail window and the squads each add to it.
#pragma once

#include "framework/assets/visual_effect.h"
#include "game/ui/kit.h"

class BeastStudyMainConfigCell;
class SelectItemBenefitsInfoComponent;

struct BeastPotentialStateData {
  int32_t beastInternalId = 0;
  bool isIconClickAble = true;
};

class BeastPotentialStateComponent : public Part<BeastPotentialStateData> {
 public:
  using Self = BeastPotentialStateComponent;
  using Data = BeastPotentialStateData;

  void RefreshUI();
  /// The effect of having learned a potential, or of having lost it.
  void PlayPotentialVFX();
  void Release() override { _effect.Destroy(); }

 protected:
  struct Looks {
    Pane locked, unstudied, studied;
  };
  static Looks DescribeLooks(Pane part, std::string unstudiedKey);

  virtual void ShowPotentialLocked();
  virtual void ShowPotentialUnStudy();
  virtual void ShowPotentialStudied(const BeastStudyMainConfigCell& potential);
  int32_t StudyType() const;

  Ref<engine::Button> _studyButton;
  Ref<engine::Text> _unstudiedText;
  Ref<SelectItemBenefitsInfoComponent> _studied;

 private:
  void OnFeed(const Data&) override { RefreshUI(); }
  void OnStudyClick();
  void OnDetailClick();

  Ref<StateSwitch> _looks;
  Ref<engine::Text> _potentialLockText;
  Ref<engine::SceneObject> _unstudiedRedDot;
  EffectCreater _effect;
};

class BeastPotentialStateInDetailComponent : public BeastPotentialStateComponent {
 public:
  using Self = BeastPotentialStateInDetailComponent;

  // Whoever opens the detail window may ask it to mark the rank or the potential. Closing it clears both.
  static inline bool ShowBeastTierHighlight = false;
  static inline bool ShowBeastHighlight = false;

  void Release() override;
  void OnDestroy() override { ShowBeastTierHighlight = ShowBeastHighlight = false; }
  static void Describe(WindowDescription<Self>& part);

 private:
  void ShowPotentialLocked() override;
  void ShowPotentialUnStudy() override;
  void ShowPotentialStudied(const BeastStudyMainConfigCell& potential) override;
  void OnGotoClick();

  Ref<engine::SceneObject> _highlight;
  Ref<engine::SceneObject> _unstudiedHighlight;
  Ref<engine::Text> _squadHint;
  Ref<engine::Button> _gotoButton;
  Ref<engine::SceneObject> _upgradeRedDot;
};

class BeastPotentialStateInSquadComponent : public BeastPotentialStateComponent {
 public:
  using Self = BeastPotentialStateInSquadComponent;

  /// For the choice of a beast: it only tells, and leads nowhere.
  void ShowAsCandidate();
  static void Describe(WindowDescription<Self>& part);

 private:
  void ShowPotentialStudied(const BeastStudyMainConfigCell& potential) override;
  void OnGotoDetail();

  Ref<engine::Button> _goToDetailBtn;
};
