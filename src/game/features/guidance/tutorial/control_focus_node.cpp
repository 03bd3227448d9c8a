// A control in an open window.
#include "base/parse_number.h"
#include "engine/input/input.h"
#include "engine/scene/transform.h"
#include "engine/ui/event_system.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/tutorial/focus_node.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "util/ui/brim_gui_utils.h"

namespace {

// Points the hand at a control in an open window and passes the player's tap on to it. Update
// first lets the window settle for SmoothTime, then looks for the control until it has been there
// for param1 seconds, and then shows the hand and blocks other taps. If the control goes away, the
// taps are freed and the search begins again. The tap itself arrives as an event, and
// OnTutorialClick hands it to whatever handles clicks for the control.
class FocusOnUI : public FocusNode {
 public:
  void OnStart() override {
    FocusNode::OnStart();
    if (!Data->operationData) {
      NLogger::Error("step {0} node {1} not config tutorial data", Data->baseData.step_name,
                     Data->baseData.id);
    }
  }

  void Update(float delta) override {
    _sinceStart += delta;
    // _isFound tells a control that was lost from one that was never found, since _ui alone may be
    // null in both cases.
    if (_isFound && !(_ui && _ui->ActiveInHierarchy())) {  // its list has moved on, or its window is gone
      _isFound = false;
      _ui = nullptr;
      BlockOtherTaps(false);
    }
    if (_sinceStart <= SmoothTime || _ui || _finish) {
      return;
    }
    // The seconds add up over the frames that find the control: with param1 at 0.5 and frames of
    // 0.25 seconds, the second such frame shows the hand. The sum is kept when the control goes,
    // so it is shown at once when it comes back.
    engine::SceneObject* control = FindControl();
    if (control == nullptr) {
      GiveUpAfterTimeout(delta);
    } else if (_sinceFound += delta; _sinceFound >= ParseDouble(Data->baseData.param1)) {
      _ui = control;
      _isFound = true;
      BlockOtherTaps(true);
      Show();
    }
  }

 private:
  /// Whoever is quicker than the hand may have opened a window, which covers the main screen. In the first
  /// tutorial he can't.
  static bool IsCovered(const UIMediator& window) {
    return window.Property.Type() == UIMediatorType::Hud &&
           ModuleRefer::NewbieModule().CurrentSequence() != NewbieModule::SequenceDefault &&
           UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup);
  }

  engine::SceneObject* FindControl() const {
    UIMediator* window = UIManager::Instance().FindUIMediator(Layout().mediator);
    std::vector<Ref<engine::SceneObject>> found;
    if (window != nullptr && !IsCovered(*window)) {
      BrimGUIUtils::FindTransformByName(window->Place(), Layout().focusName, found);
    }
    // param2 picks one of several controls with the same name, counted from 0. A negative number
    // is raised to 0 before the cast, which would otherwise make it huge; a number past the end
    // counts as not found.
    const auto index = static_cast<size_t>(std::max(ParseInt(Data->baseData.param2), 0));
    return index < found.size() ? found[index].Get() : nullptr;
  }

  void Show() {
    NewbieEvent look = LayoutLook();
    look.parent = &_ui->Place();
    look.triggerWorldPos = _ui->Place().Position() + Layout().clickTriggerPos2;
    RaiseEvent(look);
  }

  /// Taps the control or what it lies on, else the first button below it.
  void OnTutorialClick() override {
    // The control can vanish between the last update and the tap. The step is then skipped, as
    // there is nothing left to click.
    if (!_ui) {
      ModuleRefer::NewbieModule().SkipTutorialStep(Data->baseData.id);
      return;
    }
    engine::SceneObject* handler = engine::EventSystem::FindHandler<engine::IPointerClickHandler>(_ui.Get());
    if (handler == nullptr) {
      const auto* button = _ui->GetInChildren<engine::Button>();
      handler = button ? &button->Object() : nullptr;
    }
    NewbieModule::TraceExLog("FocusOnUI");
    if (handler == nullptr) {
      NLogger::Error("game object {0} has not click handler,plese select a button", _ui->Name());
      return;
    }
    // Set before the click, which may close the window: Update then doesn't search for the control
    // again.
    _finish = true;
    engine::PointerEvent tap{
        .position = engine::Input::PointerPosition(), .hit = handler, .pressed = handler};
    engine::EventSystem::Execute<engine::IPointerClickHandler>(
        *handler, &engine::IPointerClickHandler::OnPointerClick, tap);
  }

  float _sinceStart = 0;
  float _sinceFound = 0;
  bool _isFound = false;
  Ref<engine::SceneObject> _ui;
};

[[maybe_unused]] const bool isControlFocusNodeKnown = BaseNode::AddKind<FocusOnUI>("ui");

}  // namespace
