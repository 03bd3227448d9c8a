// HeroicSkillIcon: the skill of a seat in the council or of a supervisor in the mine, with its cool-down.
#pragma once

#include "game/ui/kit.h"

class HeroicSkillIcon : public BaseComponent {
 public:
  using Self = HeroicSkillIcon;
  static constexpr const char* Prefab = "child_hero_skill";

  /// What the icon shows. The icon keeps it, and its owner lets it tick.
  class HeroicSkillIconData : public BrimObject {
   public:
    int64_t cdEndAt = 0;  // server seconds
    Delegate<void()> onClick;

    virtual void SetIcon(HeroicSkillIcon& icon) = 0;
    void OnTick(HeroicSkillIcon& icon) const { icon.ShowCoolDown(cdEndAt); }
  };

  class HeroicParliamentSkillIconData : public HeroicSkillIconData {
   public:
    int32_t skillId = 0;
    int32_t skillType = 0;
    bool isShowName = false;
    void SetIcon(HeroicSkillIcon& icon) override;
  };

  class HeroicMineSkillIconData : public HeroicSkillIconData {
   public:
    int32_t skillId = 0;
    int32_t skillType = 0;
    void SetIcon(HeroicSkillIcon& icon) override;
  };

  void OnFeedData(const DataObject& data) override;  // a HeroicSkillIconData
  void OnTick();
  void SetGray(bool toGray);
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void Show(std::string_view sprite, const std::string& name);
  void ShowCoolDown(int64_t cdEndAt);
  void OnClickButton();

  Ref<engine::Image> _skillFrame;
  Ref<engine::Image> _skillIcon;
  Ref<engine::Button> _button;
  Ref<engine::SceneObject> _cdGO;
  Ref<engine::Text> _valueCd;
  Ref<engine::SceneObject> _namePlate;
  Ref<engine::Text> _textName;
  std::shared_ptr<HeroicSkillIconData> _iconData;
};
