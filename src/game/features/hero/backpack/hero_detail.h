// HeroBackpackDetailComponent: what a hero or a chip brings, with the ways to a higher level or to the hero
// himself.
#pragma once

#include "game/features/hero/backpack/hero_items.h"
#include "game/ui/kit.h"

class HeroBenefitListComponent;
class HeroPositionsComponent;

class HeroBackpackDetailComponent : public BaseComponent {
 public:
  using Self = HeroBackpackDetailComponent;
  static void Describe(WindowDescription<Self>& part);

  /// Raised when the player wants a higher level.
  Signal<> onLevelUp;

  /// A hero or a chip; without one the panel hides.
  void OnFeedData(const DataObject& data) override;

 private:
  enum class Foot { LevelUp, MaxLevel, Compose };

  void OnLevelUp() { onLevelUp(); }
  void OnSynthesize();

  Ref<HeroBenefitListComponent> _benefitsComponent;
  Ref<HeroPositionsComponent> _positions;
  Ref<StateSwitch> _feet;
  Ref<engine::Button> _btnLevelUp;
  Ref<engine::Text> _valueFragment;
  Ref<engine::Button> _btnSynthesize;
  std::shared_ptr<BaseHeroicItemData> _itemData;
};
