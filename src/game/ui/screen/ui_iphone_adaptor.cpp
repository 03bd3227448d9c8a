// Moves what would lie under a notch.
#include "game/ui/screen/ui_iphone_adaptor.h"

#include <algorithm>
#include <array>

#include "data/config/map.h"
#include "engine/system/system_info.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"

// Moves and resizes UI on phones that the config lists as having a notch. StartAdapt looks the
// device up and destroys the component if it isn't listed; otherwise it insets the HUD and dialog
// layers as a whole and registers with UIManager as a processor of windows. From then on, windows
// that arrive through PostProcessOnShow are sorted by layer, and the parts that need more than the
// layer's margins are found by name and changed one by one. isAdapted and isRegistEvted guard the
// two steps, so that neither is done twice in a row.
REGISTER_COMPONENT(UIIphoneAdaptor);

using engine::RectTransform;
using engine::Vector2;

namespace {

constexpr Vector2 SceneSize(1560, 1008.8f);
constexpr engine::Vector3 upDeltaV3ForLoading(0, 20, 0);
constexpr Vector2 upDeltaV2ForMain(0, 16);

/// Templates of the dialogs whose lower edge moves.
constexpr std::array moveButtomDialog{
    PrefabPathConstant::UI_ALLIANCE_TECH,     PrefabPathConstant::UI_CITY_BUFF,
    PrefabPathConstant::UI_CITY_BUFF_DETAILS, PrefabPathConstant::UI_BUILDING_BADGE,
    PrefabPathConstant::UI_THRONE_PACKAGE,    PrefabPathConstant::UI_THRONE_TITLE,
    PrefabPathConstant::UI_RES_COMPOSE,       PrefabPathConstant::UI_TRAINING,
    PrefabPathConstant::UI_TECH_MAIN_PAGE,    PrefabPathConstant::UI_BEAST_MAIN_PAGE,
    PrefabPathConstant::UI_BEAST_DETAILS};

/// Parts of the main screen that stand on its lower edge.
constexpr std::array atLowerEdge{"HudLowerRight", "HudCoordinate", "HudMiniChat",
                                 "HudIdleQueue",  "HudLowerLeft",  "HudQuestChapter"};

bool Contains(std::string_view text, std::string_view part) {
  return text.find(part) != std::string_view::npos;
}

// Null both when nothing is found at the path and when what is found has no rectangle, since
// dynamic_cast passes a null on. One test is therefore enough for callers, here and with PartOf.
RectTransform* RectAt(const engine::Transform& root, std::string_view path) {
  return dynamic_cast<RectTransform*>(root.Find(path));
}

RectTransform* PartOf(const UIMediator& window, std::string_view name) {
  return dynamic_cast<RectTransform*>(window.GetTransformWithUniqueName(name));
}

/// Wider buttons at the edges, so that they can be touched beside the notch.
void WidenButton(const UIMediator& window, const char* name, float x) {
  if (RectTransform* button = PartOf(window, name)) {
    if (auto* image = button->Get<engine::Image>()) {
      image->SetImageType(engine::Image::ImageType::Sliced);
    }
    // With the pivot in the centre, x is the middle of the button. At a width of 120, x = 60
    // covers 0 to 120 from the parent's origin, and x = -60 covers -120 to 0.
    button->SetPivot({0.5f, 0.5f});
    button->SetLocalPosition({x, 0, 0});
    button->SetSize({120, 70});
  }
}

void AdaptLoading(const engine::Transform& loading) {
  if (RectTransform* picture = RectAt(loading, "content/loading_image")) {
    picture->SetSize(SceneSize);
  }
  for (const char* name :
       {"p_text_loading_discription", "p_text_loading_version", "p_progress_bar_loading"}) {
    if (engine::Transform* part = loading.Find(name)) {
      // The shift is added to the present position, so a second call on the same object would lift
      // the part by another 20.
      part->SetLocalPosition(part->LocalPosition() + upDeltaV3ForLoading);
    }
  }
}

}  // namespace

void UIIphoneAdaptor::Describe(engine::ComponentDescription<UIIphoneAdaptor>& type) {
  type.Field("marginToLeft", &UIIphoneAdaptor::marginToLeft);
  type.Field("marginToRight", &UIIphoneAdaptor::marginToRight);
  type.Field("marginToButtom", &UIIphoneAdaptor::marginToButtom);
  type.Field("marginToTop", &UIIphoneAdaptor::marginToTop);
}

Ref<UIIphoneAdaptor> UIIphoneAdaptor::Instance() {
  static Ref<UIIphoneAdaptor> instance;
  // The search runs again on each call for as long as nothing is found. It doesn't stop at the
  // first hit, so with several adaptors the one under the last root is kept.
  if (!instance) {
    for (const auto& root : engine::SceneRoots()) {
      if (auto* found = root->GetInChildren<UIIphoneAdaptor>()) {
        instance = found;
      }
    }
  }
  return instance;
}

void UIIphoneAdaptor::StartAdapt() {
  if (!IsNotchScreen()) {
    // Only this component goes, not the object that it sits on. Nothing has been registered yet at
    // this point, so Unregister has nothing to do when OnDestroy calls it.
    engine::Destroy(Ref<engine::Component>(this));
    return;
  }
  TryAdaptToNotchScreen();
  TryRegisterUIProcesseor();
}

bool UIIphoneAdaptor::IsNotchScreen() {
  const std::string device = engine::SystemInfo::DeviceModel();
  NLogger::LogChannel(ChanelName, "[UIIphoneAdaptor] device type is {0}", device);
  const bool isNotchScreen = !device.empty() && ConfigRefer::PhoneTypeConfig().IsAndroidNotchScreen(device);
  if (isNotchScreen) {
    // More than a query: a listed device also gets a dialog margin of 0 in place of the field's
    // value. AdaptDialog reads it later, so this has to run before the first dialog is processed.
    marginToButtomForDialog = 0;
  }
  return isNotchScreen;
}

void UIIphoneAdaptor::SetMargins(float left, float bottom, float right, float top) const {
  for (const UIMediatorType layer : {UIMediatorType::Hud, UIMediatorType::Dialog}) {
    if (auto* rect = dynamic_cast<RectTransform*>(UIManager::Instance().GetRootForType(layer))) {
      // Offsets are measured from the anchors, and the upper right corner moves inwards with
      // negative values. The default margins give (57, 0) and (-57, 0), which takes 57 off each
      // side and leaves the height alone.
      rect->SetOffsets({left, bottom}, {-right, -top});
    }
  }
}

void UIIphoneAdaptor::TryAdaptToNotchScreen() {
  if (isAdapted) {
    return;
  }
  NLogger::LogChannel(
      ChanelName,
      "[UIIphoneAdaptor] Adapt to iphone x done margin left is {0} margin buttom {1} margin to right {2} "
      "margin to top {3}",
      marginToLeft, marginToButtom, marginToRight, marginToTop);
  SetMargins(marginToLeft, marginToButtom, marginToRight, marginToTop);
  isAdapted = true;
}

void UIIphoneAdaptor::TryRegisterUIProcesseor() {
  if (!isRegistEvted) {
    // Set before the call, so that the flag already holds if registering leads back into this
    // class.
    isRegistEvted = true;
    UIManager::Instance().RegisterUIProcessor(Shared(this));
    NLogger::LogChannel(ChanelName, "[UIIphoneAdaptor] the ui phone adapter has register into UI");
  }
}

void UIIphoneAdaptor::Unregister() {
  if (isRegistEvted) {
    // Cleared first, because OnProcessorRemove registers again whenever it finds the flag set. A
    // removal that is wanted must not look like one that came from outside.
    isRegistEvted = false;
    UIManager::Instance().UnRegisterUIProcessor(Shared(this));
  }
}

// Resets the margins of the two layers and stops listening. Windows that were already changed one
// by one keep their new sizes and positions. With both flags cleared, StartAdapt can apply
// everything again.
void UIIphoneAdaptor::TryRestoreToNormal() {
  if (isAdapted) {
    SetMargins(0, 0, 0, 0);
    Unregister();
    NLogger::LogChannel(ChanelName, "[UIIphoneAdaptor] the ui phone adapter has remove listen UI");
    isAdapted = false;
  }
}

void UIIphoneAdaptor::OnProcessorRemove() {
  if (isRegistEvted) {
    isRegistEvted = false;
    NLogger::LogChannel(ChanelName, "the ui phone adapter has remove listen UI");
    // Registration waits for the end of the frame, so the processor isn't added back while its
    // removal is still under way. TryRegisterUIProcesseor checks the flag again by then, so an
    // earlier registration isn't doubled.
    StartRoutine(RegisterAfterThisFrame());
  }
}

engine::Routine UIIphoneAdaptor::RegisterAfterThisFrame() {
  co_await engine::EndOfFrame();
  TryRegisterUIProcesseor();
}

void UIIphoneAdaptor::OnDestroy() {
  Unregister();
  NLogger::LogChannel(ChanelName, "[UIIphoneAdaptor] the ui phone adapter has remove listen UI, and Destory");
}

void UIIphoneAdaptor::AdaptorUI(UIMediator& window) const {
  const UIMediatorType layer = window.Property.Type();
  if (layer == UIMediatorType::Hud) {
    AdaptHud(window);
  } else if (layer == UIMediatorType::Dialog) {
    AdaptDialog(window);
  } else if (layer == UIMediatorType::TopMostHud &&
             Contains(window.Property.UIName(), "PreloadingUIMediator")) {
    NLogger::LogChannel(ChanelName, "[UIIphoneAdaptor] the pre load is shown, try to move up progress bar");
    AdaptLoading(window.Place());
  } else if (window.Property.UIName() == UINameConstant::PowerAdditionMediator) {
    RectTransform& rect = *engine::RectOf(window.Object());  // it stands beside the HUD's totals
    // Only the left edge changes; the lower, right and upper offsets are written back as they
    // were. This window is on neither of the layers that SetMargins insets, so it needs the left
    // margin itself.
    rect.SetOffsets({marginToLeft, rect.OffsetMin().y}, rect.OffsetMax());
  }
}

void UIIphoneAdaptor::AdaptHud(UIMediator& window) const {
  NLogger::LogChannel(ChanelName, "[UIIphoneAdaptor] the hud is shown, try to move hud");
  WidenButton(window, "p_comp_btn_close_full_screen", 60);
  const std::string& name = window.Property.UIName();
  const auto isPartOf = [&name](std::string_view hud) { return Contains(name, hud); };
  if (std::ranges::any_of(atLowerEdge, isPartOf) || Contains(window.Object().Name(), "watchtower")) {
    RectTransform& rect = *engine::RectOf(window.Object());
    // The offset is set, not added, so showing the window again doesn't lift it further. It also
    // puts the left offset at 0.
    rect.SetOffsets(upDeltaV2ForMain, rect.OffsetMax());
  }
}

void UIIphoneAdaptor::AdaptDialog(UIMediator& window) const {
  for (const char* name : moveButtomDialog) {
    // The object's name only has to contain the template's name. The first match ends the loop, as
    // the same edge would be set for any other.
    if (Contains(window.Object().Name(), name)) {
      RectTransform& rect = *engine::RectOf(window.Object());
      rect.SetOffsets({rect.OffsetMin().x, marginToButtomForDialog}, rect.OffsetMax());
      break;
    }
  }
  NLogger::LogChannel(ChanelName,
                      "[UIIphoneAdaptor] the dialog is shown, try to large the bg_scene and move the btn");
  if (RectTransform* scene = PartOf(window, "scene_bg")) {
    scene->SetSize(SceneSize);
  }
  WidenButton(window, "p_comp_btn_back_full_screen", -60);
  WidenButton(window, "p_comp_btn_close_full_screen", 60);
  if (RectTransform* hole = RectAt(window.Place(), "comp_mask_hole/image_mask_hole")) {
    // The -57 undoes the default marginToLeft, by which the dialog layer is inset. It is a
    // literal, so it doesn't follow when a template changes that margin.
    hole->SetOffsets({-57, hole->OffsetMin().y}, {457, hole->OffsetMax().y});
  }
  if (RectTransform* map = PartOf(window, "p_level_gift_background_map")) {
    map->SetLocalScale(engine::Vector3(1.1f));
  }
}

void UIIphoneAdaptor::AdaptorObject(engine::SceneObject& loading) {
  // Checks the object's name but not the device. Being static, it works without an adaptor, so the
  // caller decides whether the screen needs it.
  if (Contains(loading.Name(), "ui_loading_progress")) {
    NLogger::LogChannel(ChanelName, "[UIIphoneAdaptor] the cloud loading shown, try to move up progress bar");
    AdaptLoading(loading.Place());
  }
}
