// The pieces that the tips of heroes are built of. Each shows a record of its own.
#pragma once

#include <string>
#include <vector>

#include "framework/ui/kit/window.h"
#include "game/base/tips_constant.h"
#include "game/ui/tips_module.h"

// Pairs each record of a tip with the part that shows it. The string from Template() is the link
// between them: TipsBuilder looks it up in its table, creates the prefab found there and feeds the
// record to the component. A new kind of piece therefore needs a record, a part and an entry in
// that table.
class BenefitListComponent;
class HeroConfigCell;

struct TipTextData : BaseTipComponentData {
  std::string text;
  const char* Template() const override { return TipsConstant::TEMPLATE_TEXT; }
};

class TipComponent_Text : public Part<TipTextData> {
 public:
  using Self = TipComponent_Text;
  using Data = TipTextData;
  // Read in two places, by Describe and by the table of TipsBuilder, so that both name the same
  // prefab.
  static constexpr const char* Prefab = "child_tip_text";
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const TipTextData& record) override;

  Ref<engine::Text> _textDesc;
};

struct TipTextsData : BaseTipComponentData {
  // May be empty; the heading is then hidden.
  std::string title;
  // One row is shown per entry, in this order.
  std::vector<std::string> texts;
  bool needLocale = false;  // the texts are keys
  const char* Template() const override { return TipsConstant::TEMPLATE_TEXTS; }
};

class TipComponent_Texts : public Part<TipTextsData> {
 public:
  using Self = TipComponent_Texts;
  using Data = TipTextsData;
  static constexpr const char* Prefab = "child_tip_texts";
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const TipTextsData& record) override;

  Ref<engine::Text> _textTitle;
  Ref<engine::Transform> _root;
  // Pattern for the rows under _root; it stays hidden itself.
  Ref<engine::SceneObject> _template;
};

struct TipBenefitsData : BaseTipComponentData {
  std::string title;
  // Owned by the record; the part hands the list component a pointer to it.
  std::vector<Benefit> benefits;
  const char* Template() const override { return TipsConstant::TEMPLATE_BENEFITS; }
};

class TipComponent_Benefits : public Part<TipBenefitsData> {
 public:
  using Self = TipComponent_Benefits;
  using Data = TipBenefitsData;
  static constexpr const char* Prefab = "child_tip_benefits";
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const TipBenefitsData& record) override;

  Ref<engine::Text> _textTitle;
  Ref<BenefitListComponent> _benefitListComponent;
};

struct TipHeroIconData : BaseTipComponentData {
  // Id in the item table, of a hero or a hero chip, and not the id of a hero.
  int32_t itemId = 0;
  const char* Template() const override { return TipsConstant::TEMPLATE_HERO_ICON; }
};

/// Head of a hero's tips: portrait, name, and what the hero does in council and mine.
class TipComponent_HeroIcon : public Part<TipHeroIconData> {
 public:
  using Self = TipComponent_HeroIcon;
  using Data = TipHeroIconData;
  static constexpr const char* Prefab = "child_tip_heroIcon";
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const TipHeroIconData& record) override;
  // Fills name, council and mine; a null cell is logged and changes nothing.
  void UpdateHeroInfo(const HeroConfigCell* heroCell);

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _textHeroName;
  Ref<engine::Image> _iconPositionParliament;
  Ref<engine::Text> _valuePositionParliament;
  Ref<engine::Image> _iconPositionMine;
  Ref<engine::Text> _valuePositionMine;
};
