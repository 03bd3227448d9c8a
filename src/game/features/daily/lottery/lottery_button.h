// HudActivitiesDiyLotteryBtn: the main screen's way into the lottery while it runs.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/visual_effect.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/advanced_component.h"

class HudActivitiesDiyLotteryBtn : public AdvancedComponent {
 public:
  using Self = HudActivitiesDiyLotteryBtn;
  static void Describe(WindowDescription<Self>& part);
  void OnShow() override;
  void OnHide() override;

 private:
  void Evaluate();
  void ShowThemeIcon(engine::SceneObject* icon);
  void OnButtonClick();

  Ref<engine::SceneObject> _diyLotteryEntrance;
  Ref<engine::RectTransform> _diyLotteryVFX;
  Ref<engine::Text> _diyLotteryTimeText;

  GameObjectCreateHelper _createHelper;
  Ref<engine::SceneObject> _diyLotteryIconObj;
  EffectCreater effect;
  std::string _theme;  // of the icon that is shown or on its way
};
