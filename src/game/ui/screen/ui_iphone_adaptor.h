// UIIphoneAdaptor: keeps windows clear of the notch and the rounded corners of some phones.
#pragma once

#include <string_view>

#include "engine/scene/routine.h"
#include "framework/ui/ui_mediator_processor.h"

class UIIphoneAdaptor : public AttributeHelper, public IUIMediatorProcessor {
 public:
  using Self = UIIphoneAdaptor;
  static constexpr const char* ChanelName = "UIIphoneAdaptor";

  /// None once the device has turned out to have a plain screen.
  static Ref<UIIphoneAdaptor> Instance();
  /// The same for the loading screen between two scenes, which is no window.
  static void AdaptorObject(engine::SceneObject& loading);

  // Margins of the HUD and of dialogs.
  float marginToLeft = 57;
  float marginToRight = 57;
  float marginToButtom = 0;
  float marginToTop = 0;
  float marginToButtomForDialog = 20;

  void StartAdapt();
  bool IsNotchScreen();
  void TryAdaptToNotchScreen();
  void TryRegisterUIProcesseor();
  void TryRestoreToNormal();

  void PostProcessOnShow(UIMediator& window) override { AdaptorUI(window); }
  void OnProcessorRemove() override;
  void OnDestroy() override;
  static void Describe(engine::ComponentDescription<UIIphoneAdaptor>& type);

 private:
  void SetMargins(float left, float bottom, float right, float top) const;
  void Unregister();
  engine::Routine RegisterAfterThisFrame();
  void AdaptorUI(UIMediator& window) const;
  void AdaptHud(UIMediator& window) const;
  void AdaptDialog(UIMediator& window) const;

  bool isRegistEvted = false;
  bool isAdapted = false;
};
