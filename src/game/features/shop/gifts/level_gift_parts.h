// The strip of levels and the panel below it, of the level gift window.
#pragma once

#include "engine/animation/tween.h"
#include "game/features/shop/gifts/level_gift_module.h"
#include "game/ui/kit.h"

struct LevelGiftEntry {
  int32_t level = 0;
  bool isSelected = false;
  Delegate<void(int32_t level)> onChosen;
};

/// The marker of one level.
class LevelGiftItemComponent : public Part<LevelGiftEntry> {
 public:
  using Self = LevelGiftItemComponent;
  static void Describe(WindowDescription<Self>& part);
  void OnTick();

 private:
  void OnFeed(const LevelGiftEntry& entry) override;
  void OnLevelClick();
  void OnLevelIapClick();

  Ref<engine::SceneObject> _activityCase;
  Ref<engine::Image> _levelEffect;
  Ref<engine::Image> _selection;
  Ref<engine::Image> _picture;
  Ref<engine::Text> _levelText;
  Ref<engine::SceneObject> _claimedMark;
  Ref<engine::SceneObject> _readyMark;
  Ref<engine::SceneObject> _arrow;
  Ref<engine::Button> _packageButton;
  Ref<engine::Text> _packageTime;
};

/// Odd levels stand higher than even ones. Each cell brings its piece of the road.
class LevelGiftItemCell : public ListCell<LevelGiftEntry> {
 public:
  using Self = LevelGiftItemCell;
  static constexpr float Width = 250;
  static constexpr float Height = 356;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const LevelGiftEntry& entry) override;

  Ref<LevelGiftItemComponent> _upLevel;
  Ref<LevelGiftItemComponent> _bottomLevel;
};

/// The gift of a level, and the button that claims it.
class LevelGiftBottomComponent : public Part<int32_t> {
 public:
  using Self = LevelGiftBottomComponent;
  static void Describe(WindowDescription<Self>& part);
  /// Turns the card over; its back is the gift of that level.
  void FlipTo(int32_t level);

 private:
  void OnFeed(const int32_t& level) override;
  void OnClaimClick();
  void OnViewClick();

  Ref<engine::RectTransform> _flip;
  Ref<engine::Image> _character;
  Ref<engine::Text> _title;
  Ref<engine::Text> _description;
  Ref<PartList> _rewards;
  Ref<engine::Button> _claimButton;
  Ref<engine::Text> _claimCaption;
  Ref<engine::Button> _gotoButton;
  engine::Tween _turn;
};
