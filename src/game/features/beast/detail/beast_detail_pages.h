// The two pages of the detail window: what a beast gives its troops, and what it can do in the dungeon.
#pragma once

#include "game/features/beast/beast_lookups.h"
#include "game/ui/kit.h"

/// All benefits of one of the player's beasts in one list.
class BeastBenefitComponent : public BaseComponent {
 public:
  using Self = BeastBenefitComponent;

  void SetData(int32_t beastInternalId);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PartList> _valueCreator;
};

class BeastExploreComponent : public BaseComponent {
 public:
  using Self = BeastExploreComponent;

  void SetData(int32_t beastInternalId);
  /// Fills a list of BeastDungeonSkillRenderer: the squad's skills, then the dungeon's, each by the rank it
  /// needs.
  static void UpdateSkills(const BeastPointer& beastCell, PartList& items);
  /// What one of the player's beasts is worth in the dungeon, with the value's name.
  static std::string HealthText(int32_t beastInternalId);
  static std::string AttackText(int32_t beastInternalId);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSkillClick();

  Ref<engine::Text> _healthText;
  Ref<engine::Text> _attackText;
  Ref<PartList> _items;
  int32_t _beastInternalId = 0;
};

/// A title line over a beast's description.
class BeastDescriptionTitleComponent : public BaseComponent {
 public:
  using Self = BeastDescriptionTitleComponent;

  void SetData(const std::string& title) { _textTitle->SetText(title); }
  static void Describe(WindowDescription<Self>& part) { part.Heading(BIND(_textTitle)); }

 private:
  Ref<engine::Text> _textTitle;
};
