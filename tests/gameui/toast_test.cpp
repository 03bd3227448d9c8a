// Toasts: lines at once, cards one after the other.
#include <gtest/gtest.h>

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/ui/notices/toast_mediators.h"
#include "game/ui/toast_module.h"
#include "tests/ui/window_fixture.h"

namespace {

class ToastTest : public WindowTest {
 protected:
  ToastTest() { WindowCatalogue::RegisterMissing(); }
  ~ToastTest() override { ModuleManager::Instance().RemoveModule(typeid(ToastModule)); }

  void Run(float seconds) {
    for (float t = 0; t < seconds; t += 0.05f) {
      engine::Step(0.05f);
      toasts->Tick(0.05f);
    }
  }
  static std::string ShownTitle() {
    const auto text = engine::FindActive("p_toast_title");
    return text ? text->Get<engine::Text>()->GetText() : "";
  }

  ToastModule* toasts = &ModuleManager::Instance().RegisterModule<ToastModule>();
};

TEST_F(ToastTest, CardsOfOneFrameComeByPriorityAndLeaveTheirPlace) {
  toasts->AddBasicToast("", "first", "");
  toasts->AddBasicToast("", "second", "")->SetPriority(5);
  Run(0.2f);
  EXPECT_EQ(ShownTitle(), "second");
  Run(4.5f);
  EXPECT_EQ(ShownTitle(), "first");
  Run(6);
  EXPECT_EQ(ShownTitle(), "");
}

TEST_F(ToastTest, ANewLineTakesThePlaceOfTheLastOneAndFadesByItself) {
  toasts->AddSimpleToast("saved");
  toasts->AddSimpleToast("sent");
  Run(0.5f);
  EXPECT_EQ(engine::FindActive("p_toast_content")->Get<engine::Text>()->GetText(), "sent");
  Run(3);
  EXPECT_FALSE(Manager().IsOpened("SimpleToastMediator"));
}

TEST_F(ToastTest, AToastWithoutAWindowDoesNotHoldBackTheOthers) {
  EXPECT_FALSE(toasts->AddToast("unknown", {}));
  toasts->RegisterDialogTemplate("broken", "NoSuchWindow");
  toasts->AddToast("broken", {});
  toasts->AddBasicToast("", "next", "");
  Run(0.5f);
  EXPECT_EQ(ShownTitle(), "next");
}

}  // namespace
