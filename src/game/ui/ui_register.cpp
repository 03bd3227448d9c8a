// The early windows, and the registry file that comes with the content.
#include "game/ui/ui_register.h"

#include "framework/assets/asset_manager.h"
#include "framework/core/time_utils.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_mediator_processor.h"
#include "framework/ui/ui_mediator_property_database.h"
#include "framework/ui/window_description.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/scene/camera_focus.h"

namespace UIRegister {
namespace {

// Tells the UI manager about windows from three sources: a fixed table, the classes' own
// descriptions and a registry file. The first two need no loaded text, so they can run early.
// RegisterAllUI sets up the processors anew, goes through the descriptions once more and then adds
// the entries of the file.
constexpr const char* RegistryFile = "Prefab/_Static/UI/uiregister_source.csv";

}  // namespace

void RegisterPrerequestUI() {
  struct EarlyWindow {
    const char* name;
    const char* prefab;
    UIMediatorType type;
    int priority;
  };
  // The details of the agreement carry a priority one above the agreement they belong to, 10001
  // against 10000; the normal block has the highest here, 20000.
  const EarlyWindow windows[] = {
      {UINameConstant::PreloadingUIMediator, "Prefab/UI/ui_loading_page", UIMediatorType::TopMostHud, 1000},
      {UINameConstant::NetworkBlockUIMediator, "Prefab/UI/ui_network_block", UIMediatorType::TopMostHud,
       2000},
      {UINameConstant::NormalBlockUIMediator, "Prefab/UI/ui_normal_block", UIMediatorType::TopMostHud, 20000},
      {UINameConstant::MessageBoxOneMediator, "Prefab/UI/ui_message_box_with_1btn", UIMediatorType::Popup,
       5000},
      {UINameConstant::MessageBoxTwoMediator, "Prefab/UI/ui_message_box_with_2btns", UIMediatorType::Popup,
       5000},
      {UINameConstant::MessageBoxOneTopmostMediator, "Prefab/UI/ui_message_box_with_1btn_topmost",
       UIMediatorType::SystemMsg, 10000},
      {UINameConstant::MessageBoxTwoTopmostMediator, "Prefab/UI/ui_message_box_with_2btns_topmost",
       UIMediatorType::TopMostHud, 10000},
      {UINameConstant::UserAgreementUIMediator, "Prefab/UI/ui_player_agreement", UIMediatorType::TopMostHud,
       10000},
      {UINameConstant::UserAgreementDetailUIMediator, "Prefab/UI/ui_player_agreement_details",
       UIMediatorType::TopMostHud, 10001},
  };
  for (const EarlyWindow& window : windows) {
    UIManager::Instance().RegisterUI(window.name, window.prefab, window.type, window.priority);
  }
}

void RegisterDescribedUI() {
  UIManager& manager = UIManager::Instance();
  for (const ClassDescription* window : WindowCatalogue::AllWindows()) {
    // A name that is already known keeps its entry. A window from the early table is thus not
    // replaced by its description, and the second run from RegisterAllUI adds only what is new.
    if (manager.GetUIPropertyByName(window->name) == nullptr) {
      manager.RegisterUI(window->Property());
    }
  }
}

void RegisterAllUI() {
  TimeUtils::UpdateRecord("UIRegister RegisterAllUI");
  UIManager& manager = UIManager::Instance();
  // Cleared first, so that calling this again doesn't pile up a second pair of processors.
  manager.UnRegisterAllUIProcessor();
  manager.RegisterUIProcessor(std::make_shared<DefaultUIMediatorProcessor>());
  manager.RegisterUIProcessor(std::make_shared<CameraUIMediatorProcessor>());

  RegisterDescribedUI();
  // The registry file goes before what the classes say of themselves.
  UIMediatorPropertyDatabase registry;
  registry.LoadFromCSVText(AssetManager::Instance().LoadText(RegistryFile));
  for (UIMediatorProperty& property : registry.AllUIMediatoryProperty()) {
    // Moves each property out of the registry, which is local; nothing may read its entries after
    // this loop.
    manager.RegisterUI(std::move(property));
  }
}

}  // namespace UIRegister
