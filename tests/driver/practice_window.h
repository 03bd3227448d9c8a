// PracticeWindow: a sound window with a control of each kind, which a test breaks as it likes.
#pragma once

#include <functional>

#include "engine/ui/widgets.h"
#include "framework/core/ticker.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"

// Has to show no fault when the tour visits it unspoiled. It is a ticker and has the handlers
// below merely so that a test can leave it registered somewhere.
class PracticeWindow : public UIMediator, public ITicker {
 public:
  using Self = PracticeWindow;
  static constexpr const char* Id = "PracticeWindow";
  static constexpr int Rows = 60;
  /// Runs at the end of OnOpen.
  static inline std::function<void(PracticeWindow&)> spoil;

  static void Describe(WindowDescription<Self>& window);
  void OnOpen(const std::shared_ptr<UIParameter>&) override;
  // Releases what the base class holds. Listeners that a test adds by hand to the global managers
  // are not removed here.
  void OnClose(const std::shared_ptr<UIParameter>&) override { CallBaseComponentsRelease(); }
  void Tick(float) override {}
  // This handler and the two after it do nothing: their signatures are what the event, response
  // and signal lists ask for.
  void OnEvent(const IEvent&) {}
  void OnAnswer(bool, const BaseServiceResponse&) {}
  void OnSignal(bool) {}

  // The widgets are public so that a test can spoil them from outside. Describe binds them, so
  // they can't be used before that.
  Ref<engine::Text> status;
  Ref<engine::Image> icon;
  Ref<engine::Button> button;
  Ref<engine::Text> caption;
  Ref<engine::InputField> input;
  Ref<engine::Slider> slider;
  Ref<TableView> table;

 private:
  void OnGoClicked() { status->SetText("Gone"); }
  void OnNameEntered() { status->SetText("Hello, " + input->GetText()); }
  void OnChosen(int row) { status->SetText(Format("Row {0} is chosen", row)); }
};
