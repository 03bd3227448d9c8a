// The main screen's buttons that lead to offers and gifts. Their windows call Show and Hide.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "game/features/shop/prize_pool/prize_pool_data.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/advanced_component.h"
#include "game/ui/widgets/pulse.h"

class HudPriorityPoint;
class HudRedPoint;

/// The recommended package, with the time for which it is on offer.
class HudPackageBtn : public AdvancedComponent {
 public:
  using Self = HudPackageBtn;
  static void Describe(WindowDescription<Self>& part);
  void OnShow() override;
  void OnHide() override;

 private:
  void UpdateIap();
  void UpdateIapTime();
  void ShowIcon(engine::SceneObject* icon);
  void OnIapPackageClick();

  Ref<engine::SceneObject> _iapPackageButton;
  Ref<engine::RectTransform> _iapRoot;
  Ref<engine::Text> _iapValidTime;
  Ref<HudRedPoint> _packageRedPoint;

  GameObjectCreateHelper _createHelper;
  Ref<engine::SceneObject> _iapVfx;
};

class HudSavingPotBtn : public AdvancedComponent {
 public:
  using Self = HudSavingPotBtn;
  static void Describe(WindowDescription<Self>& part);
  void OnShow() override;
  void OnHide() override { Listen().End(); }

  // Of the label that tells of new points.
  float moveDeltaY = 200;
  float moveDuration = 2;

 private:
  void UpdateUI();
  void PlayTextEffect(int64_t value);
  void OnButtonClick();

  Ref<engine::SceneObject> effect_root;
  Ref<engine::RectTransform> image_icon;

  GameObjectCreateHelper _createHelper;
  Pulse _pulse;
  int64_t cacheScore = -1;  // until the first one was seen
};

/// Is there while a gift can be claimed or a level's package bought.
class HudLevelGiftBtn : public AdvancedComponent {
 public:
  using Self = HudLevelGiftBtn;
  static void Describe(WindowDescription<Self>& part);
  void OnShow() override;
  void OnHide() override { Listen().End(); }

 private:
  void TryShowLevelGiftBtn();
  void ClearPoint();
  void OnButtonClick();

  Ref<engine::SceneObject> _button;
  Ref<engine::RectTransform> _vfxObj;
  Ref<HudPriorityPoint> _levelGiftPoint;

  Pulse _pulse;
};

/// Is there while the prize pool runs.
class HudActivitiesPrizePoolComponent : public AdvancedComponent {
 public:
  using Self = HudActivitiesPrizePoolComponent;
  static void Describe(WindowDescription<Self>& part);
  void OnShow() override;
  void OnHide() override { Listen().End(); }

 private:
  void AskForData();
  void UpdateData(IapPrizePoolGetInfoData::Pointer data);
  void Tick();
  void OnButtonClick();

  Ref<engine::SceneObject> _compensationBtn;
  Ref<engine::SceneObject> _efffect1;
  Ref<engine::SceneObject> _efffect2;
  Ref<engine::RectTransform> _animation;
  Ref<engine::Text> _compensationTime;

  IapPrizePoolGetInfoData::Pointer _data;
  Pulse _pulse;
};
