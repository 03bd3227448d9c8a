// What dialogs over the city do to its view.
#include "game/ui/scene/camera_focus.h"

#include <gtest/gtest.h>

#include "engine/screen.h"
#include "features/city/city_world.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/features/city/city_camera.h"

using engine::Vector2;
using engine::Vector3;

namespace {

// Well away from (0, 0), where the view rests at first, so that a move can't be missed.
const Vector3 focused(20, 10, 0);

// A window that asks nothing of the camera. It is opened both as a dialog and as a popup.
class OtherWindow : public UIMediator {
 public:
  static void Describe(WindowDescription<OtherWindow>&) {}
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
};
REGISTER_WINDOW(OtherWindow);

class FocusingDialog : public OtherWindow, public IFocusable {
 public:
  using Self = FocusingDialog;
  // The binding fills _mark from the object p_mark. ObjInUI() hands it on as the place on the
  // screen where the focused object should appear.
  static void Describe(WindowDescription<Self>& window) { window.Slot(BIND(_mark, "p_mark")).Size(2, 2); }
  Vector3 ObjInScenePosition() const override { return focused; }
  engine::SceneObject* ObjInUI() const override { return _mark.Get(); }

 private:
  Ref<engine::SceneObject> _mark;
};
REGISTER_WINDOW(FocusingDialog);

class CameraFocus : public testing::Test {
 protected:
  CameraFocus() {
    // The first name is the one to open the window by, the second is the registered class.
    // OtherWindow thus serves under two names with two types.
    windows.RegisterUI("FocusingDialog", "FocusingDialog", UIMediatorType::Dialog);
    windows.RegisterUI("OtherDialog", "OtherWindow", UIMediatorType::Dialog);
    windows.RegisterUI("OtherPopup", "OtherWindow", UIMediatorType::Popup);
    // It has to be in place before a test opens its first window, since the camera's reactions go
    // through it.
    windows.RegisterUIProcessor(std::make_shared<CameraUIMediatorProcessor>());
    city.Enter();
  }

  CityCamera& Camera() { return *city.Scene().CityCamera(); }
  /// Where the view comes to rest: x, y and size.
  Vector3 View() {
    // Forty frames let the camera finish its move, and rounding removes what is left of it. Some
    // tests call this just for the frames and ignore the result.
    city.world.Frames(40);
    return glm::round(Vector3(Vector2(Camera().GetLookAtPosition()), Camera().Size()));
  }

  CityWorld city;
  UIManager& windows = UIManager::Instance();
};

}  // namespace

TEST_F(CameraFocus, ShowsTheObjectBehindTheDialogsMarkAndGoesBack) {
  const int dialog = windows.Open("FocusingDialog");
  EXPECT_EQ(View().z, 2);
  // The mark and the object are seen by different cameras, so they can only be compared in screen
  // pixels. They must lie less than one pixel apart.
  const Vector2 mark(windows.UICamera()->WorldToScreen(engine::FindActive("p_mark")->Place().Position()));
  EXPECT_LT(glm::distance(Vector2(city.Scene().EngineCamera()->WorldToScreen(focused)), mark), 1);
  windows.Close(dialog);
  EXPECT_EQ(View(), Vector3(0, 0, 5));
}

TEST_F(CameraFocus, GoesBackToWhereThePlayerWasHoweverDialogsFollowEachOther) {
  const int first = windows.Open("FocusingDialog");
  View();
  windows.Close(first);
  // The camera is still at (20, 10) here. If this position were taken as the one to go back to,
  // the view would never return to (0, 0, 5).
  windows.Open("FocusingDialog");  // before the view is back
  const int last = windows.Open("OtherDialog");
  View();
  windows.Close(last);
  EXPECT_EQ(View(), Vector3(0, 0, 5));
}

TEST_F(CameraFocus, StaysAtTheObjectWhenItWasToldTo) {
  // With the flag off, closing restores the size of 5 but leaves the view at (20, 10). The flag is
  // on again afterwards, so it holds for one closing.
  Camera().isFocuseAble = false;
  windows.Close(windows.Open("FocusingDialog"));
  EXPECT_EQ(View(), Vector3(20, 10, 5));
  EXPECT_TRUE(Camera().isFocuseAble);
}

TEST_F(CameraFocus, TheCityTakesNoTouchesUntilTheLastDialogOrPopupHasGone) {
  const int dialog = windows.Open("OtherDialog");
  const int popup = windows.Open("OtherPopup");
  // The popup is still open, so dragging has to stay off although the dialog that came first has
  // gone.
  windows.Close(dialog);
  EXPECT_FALSE(Camera().enableDragging);
  windows.Close(popup);
  EXPECT_TRUE(Camera().enableDragging);
  EXPECT_EQ(View(), Vector3(0, 0, 5));
}

TEST_F(CameraFocus, GoesBackIntoTheCityAlsoWhenTheScreenHasBecomeWider) {
  constexpr float FarEast = 500;
  engine::Transform& eye = Camera().EngineCamera()->Place();
  // GetCorrectPos() pulls the far point back to the last x that the city's border allows.
  eye.SetPosition(Camera().GetCorrectPos({FarEast, 0, eye.Position().z}));
  const float before = eye.Position().x;
  const int dialog = windows.Open("FocusingDialog");
  View();
  // Twice the width at the same height shows more of the city, so the eye must stay farther from
  // the border. The x from before the dialog is now too far east and has to be corrected on the
  // way back.
  engine::Screen::SetSize(engine::Screen::Width() * 2, engine::Screen::Height());
  View();
  windows.Close(dialog);
  View();
  EXPECT_LT(eye.Position().x, before - 1);
  EXPECT_FLOAT_EQ(eye.Position().x, Camera().GetCorrectPos({FarEast, 0, 0}).x);
}
