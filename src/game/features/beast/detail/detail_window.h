// BeastDetailUIMediator: one of the player's beasts, large and alive, and the ways to all of its growth.
#pragma once

#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/parameters.h"
#include "game/ui/kit.h"

// Shows one beast of the player's list at a time and lets the player step to its neighbours. The
// list and an index into it are the state from which the shown beast is found, and both arrow
// buttons go through Step. The parts and the stage are only declared ahead, since this class holds
// them by Ref alone.
class BeastBenefitComponent;
class BeastExploreComponent;
class BeastPotentialStateInDetailComponent;
class BeastSkillContainerComponent;
class BeastStage;
class BeastStarComponent;

class BeastDetailUIMediator : public Window<BeastDetailParameter> {
 public:
  using Self = BeastDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void RefreshBeastPotentialState(bool isPlayerVFX);

 private:
  // Static like Describe, so these lay out a column without an instance and cannot read which
  // beast will be shown.
  static void DescribeRank(Pane column);
  static void DescribeStage(Pane column);
  static void DescribeTabs(Pane column);

  void OnOpen(const BeastDetailParameter& given) override;
  void OnShow() override;
  // The beast may have changed while another window lay on top, so everything is refreshed on
  // return, the model included.
  void OnUnCover() override { UpdateUI(false); }
  void OnClose() override;

  /// Null for a player without beasts.
  BeastPointer Current() const;
  int32_t CurrentId() const;
  /// `keepsModel` leaves the model for the show of a new rank to change.
  void UpdateUI(bool keepsModel);
  void ShowFacts(const BeastDatabaseCell& beast, const BeastConfigCell& row);
  void UpdatePlugins();
  void Step(int by);
  void OnRankRaised(int32_t beastId, int32_t oldRank);

  void OnButtonPreviousClicked() { Step(-1); }
  void OnButtonNextClicked() { Step(1); }
  void OnButtonRankLevelUpClicked();
  void OnButtonBenefitDetailClicked();
  void OnSkillClick();
  void OnQuickUseClick();
  void OnReSetClick();

  Ref<engine::Text> _textGeneCount;
  Ref<engine::Image> _imageRankBackground;
  Ref<engine::Text> _rankText;
  Ref<engine::SceneObject> _beastTierHighlightObj;
  Ref<PartList> _equipmentSlots;
  Ref<engine::Button> _buttonRankLevelUp;
  Ref<engine::SceneObject> _redDot;
  Ref<engine::SceneObject> _rootFullTips;
  Ref<engine::SceneObject> _beastPotentialTitle;
  Ref<BeastPotentialStateInDetailComponent> _beastPotentialState;

  Ref<BeastStage> _stage;
  Ref<engine::Text> _textBeastName;
  Ref<engine::Image> _beastTypeIcon;
  Ref<engine::Text> _beastTypeText;
  Ref<engine::Text> _combatPowerText;
  Ref<BeastStarComponent> _beastStarComponent;

  Ref<BeastBenefitComponent> _combatComponent;
  Ref<BeastSkillContainerComponent> _skillContainerComponent;
  Ref<BeastExploreComponent> _exploreComponent;

  std::vector<BeastPointer> _allbeastData;
  // Valid only below the size of _allbeastData, so with an empty list even 0 points at nothing. It
  // is unsigned: adding -1 to 0 wraps round to the largest value instead of giving -1.
  size_t _currentBeastIndex = 0;
};
