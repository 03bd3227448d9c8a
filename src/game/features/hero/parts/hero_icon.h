// HeroIcon: a hero or a chip with its frame, its marks, its level or count, and whether it has work.
#pragma once

#include "framework/ui/base_component.h"

class BaseHeroicItemData;
class HeroConfigCell;
class HeroicChipItemData;
struct HeroHandbookCellData;
struct HeroicParliamentSlotCellData;

class HeroIcon : public BaseComponent {
 public:
  using Self = HeroIcon;
  static constexpr const char* Prefab = "child_hero_avatar";

  /// A hero or a chip, or the data of a cell of the handbook or the council. It forgets the callback.
  void FeedData(const DataObject& data) override;
  /// Until the icon is fed again. Without one, taps go to what it lies on.
  void SetClickCallback(Delegate<void()> action);
  const Ref<engine::Image>& FrameSprite() const { return _heroFrame; }
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void OnBound() override { SetClickCallback({}); }

 private:
  void ShowItem(const BaseHeroicItemData& item);
  void ShowHero(const BaseHeroicItemData& hero);
  void ShowChip(const HeroicChipItemData& chip);
  void ShowHandbook(const HeroHandbookCellData& entry);
  void ShowSeat(const HeroicParliamentSlotCellData& seat);
  void ShowPortrait(const HeroConfigCell& hero);
  void ShowStatus(bool isAppointed);
  void OnClicked();

  Ref<engine::SceneObject> _heroBaseGO;
  Ref<engine::Image> _heroFrame;
  Ref<engine::Image> _heroIcon;
  Ref<engine::Image> _heroCornerMarkRight;
  Ref<engine::Image> _heroCornerMarkLeft;
  Ref<engine::SceneObject> _statusGO;
  Ref<engine::Text> _textAppointed;
  Ref<engine::SceneObject> _bottomGO;
  Ref<engine::Text> _valueBottom;
  Ref<engine::Text> _textName;
  Ref<engine::Button> _button;
  Delegate<void()> _onClickCallback;
};
