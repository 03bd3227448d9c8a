// The pieces that the tips of heroes are built of. Each shows a record of its own class Data.
#pragma once

#include <string>
#include <vector>

#include "framework/ui/base_component.h"
#include "game/base/tips_constant.h"
#include "game/ui/tips_module.h"

class BenefitListComponent;
class HeroConfigCell;

class TipComponent_Text : public BaseComponent {
 public:
  using Self = TipComponent_Text;
  static constexpr const char* Prefab = "child_tip_text";
  struct Data : BaseTipComponentData {
    std::string text;
    const char* Template() const override { return TipsConstant::TEMPLATE_TEXT; }
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Text> _textDesc;
};

class TipComponent_Texts : public BaseComponent {
 public:
  using Self = TipComponent_Texts;
  static constexpr const char* Prefab = "child_tip_texts";
  struct Data : BaseTipComponentData {
    std::string title;
    std::vector<std::string> texts;
    bool needLocale = false;  // the texts are keys
    const char* Template() const override { return TipsConstant::TEMPLATE_TEXTS; }
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Text> _textTitle;
  Ref<engine::Transform> _root;
  Ref<engine::SceneObject> _template;
};

class TipComponent_Benefits : public BaseComponent {
 public:
  using Self = TipComponent_Benefits;
  static constexpr const char* Prefab = "child_tip_benefits";
  struct Data : BaseTipComponentData {
    std::string title;
    std::vector<Benefit> benefits;
    const char* Template() const override { return TipsConstant::TEMPLATE_BENEFITS; }
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Text> _textTitle;
  Ref<BenefitListComponent> _benefitListComponent;
};

/// Head of a hero's tips: portrait, name, and what the hero does in council and mine.
class TipComponent_HeroIcon : public BaseComponent {
 public:
  using Self = TipComponent_HeroIcon;
  static constexpr const char* Prefab = "child_tip_heroIcon";
  struct Data : BaseTipComponentData {
    int32_t itemId = 0;
    const char* Template() const override { return TipsConstant::TEMPLATE_HERO_ICON; }
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void UpdateHeroInfo(const HeroConfigCell* heroCell);

  Ref<engine::Transform> _avatarRoot;
  Ref<engine::Text> _textHeroName;
  Ref<engine::Text> _textPositionParliament;
  Ref<engine::Image> _iconPositionParliament;
  Ref<engine::Text> _valuePositionParliament;
  Ref<engine::Text> _textPositionMine;
  Ref<engine::Image> _iconPositionMine;
  Ref<engine::Text> _valuePositionMine;
  Ref<BaseIcon> _baseIcon;
};
