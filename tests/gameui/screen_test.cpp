// The UI on screens of other sizes and shapes, and the registry of its windows.
#include "engine/system/system_info.h"
#include "game/ui/screen/ui_iphone_adaptor.h"
#include "game/ui/screen/ui_root.h"
#include "game/ui/ui_register.h"
#include "tests/gameui/game_ui_fixture.h"

// Checks how the UI fits screens of other sizes, keeps clear of a notch and finds its windows by
// name. The fixture adds the root and two phone rows, StartOn pretends to be a device and starts
// the adaptor, and Layer measures where the windows of one kind may lie. This small full-screen
// dialog is there to be opened and measured; it does nothing of its own.
class NotchDialog : public UIMediator {
 public:
  using Self = NotchDialog;
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  // Full screen with a title brings the background, header and close button that the dialog test
  // measures.
  static void Describe(WindowDescription<Self>& window) { window.FullScreen().Title("title"); }
};
REGISTER_WINDOW(NotchDialog);

namespace {

using engine::Vector2;

class ScreenTest : public GameUiTest {
 protected:
  ScreenTest() {
    tables.Write("phone_type", R"([{"InternalId": 1, "Id": "a", "DeviceType": "notched", "Os": "android"},
                                   {"InternalId": 2, "Id": "b", "DeviceType": "foreign", "Os": "other"}])");
    root->Add<::UIRoot>();
  }
  // The device model is global and would otherwise reach into the next test.
  ~ScreenTest() override { engine::SystemInfo::SetDeviceModel(""); }

  // The model must be set before the adaptor starts, as it decides whether there is anything to
  // adapt. The frame at the end lets the layout settle.
  static void StartOn(const char* device) {
    engine::SystemInfo::SetDeviceModel(device);
    engine::SceneObject::Create("start").Add<UIIphoneAdaptor>();
    UIIphoneAdaptor::Instance()->StartAdapt();
    Frame();
  }
  static engine::Rect Layer(UIMediatorType type) { return OnScreen(*Manager().GetRootForType(type)); }
};

TEST_F(ScreenTest, TheNarrowerSideOfTheScreenDecidesTheScale) {
  auto& area = Slot({1, 1}).Object().Add<UICanvasScaler>();
  // The scale is the smaller of width / 1280 and height / 720: for 2400 x 1080 these are 1.875 and
  // 1.5. The area's width matches 720 * width / height, which gives 1600 there and 960 for 1024 x
  // 768.
  const std::tuple<int, int, float, float> screens[] = {
      {2560, 1440, 2, 1280}, {2400, 1080, 1.5f, 1600}, {1024, 768, 0.8f, 960}};
  for (const auto& [width, height, scale, areaWidth] : screens) {
    engine::Screen::SetSize(width, height);
    Frame(3);
    EXPECT_FLOAT_EQ(root->Get<engine::Canvas>()->ScaleFactor(), scale);
    EXPECT_NEAR(engine::RectOf(area.Object())->Size().x, areaWidth, 0.01);
    // The area may be 960 units wide and still has to cover the 1024 pixels of the screen.
    EXPECT_NEAR(OnScreen(area).width, width, 0.5);
  }
}

TEST_F(ScreenTest, OtherDevicesLoseTheAdaptor) {
  // "plain" has no row, and the row of "foreign" is meant for another system. Either way the
  // adaptor removes itself and the layers keep their full width.
  for (const char* device : {"plain", "foreign"}) {
    StartOn(device);
    EXPECT_FALSE(UIIphoneAdaptor::Instance());
    EXPECT_NEAR(Layer(UIMediatorType::Hud).width, 1280, 0.5);
  }
}

TEST_F(ScreenTest, HudAndDialogsKeepClearOfANotch) {
  StartOn("notched");
  EXPECT_NEAR(Layer(UIMediatorType::Hud).XMin(), 57, 0.5);
  EXPECT_NEAR(Layer(UIMediatorType::Dialog).XMax(), 1280 - 57, 0.5);
  // Popups ignore the margin of 57 that the other two layers keep.
  EXPECT_NEAR(Layer(UIMediatorType::Popup).width, 1280, 0.5);
  UIIphoneAdaptor::Instance()->TryRestoreToNormal();
  EXPECT_NEAR(Layer(UIMediatorType::Dialog).width, 1280, 0.5);
}

TEST_F(ScreenTest, AFullScreenDialogIsAdaptedAlsoAfterAllProcessorsWereDropped) {
  StartOn("notched");
  // Registers the windows anew after the adaptor has started. A dialog opened later has to be
  // adapted all the same.
  UIRegister::RegisterAllUI();
  Frame();
  Manager().Open("NotchDialog");
  Frame();
  // Wider than the screen's 1280, so the picture also fills the margins.
  EXPECT_EQ(Shown("scene_bg").Size(), Vector2(1560, 1008.8f));
  const engine::Rect close = OnScreen(Shown("p_comp_btn_close_full_screen"));
  // The area that takes the touch is 120 wide, the picture in it just 56.
  EXPECT_NEAR(close.width, 120, 0.5);
  EXPECT_NEAR(OnScreen(*Shown("p_comp_btn_close_full_screen").Find("picture")).width, 56, 0.5);
  // The header keeps 57 free on both sides, 1166 in all, while its surface runs on to the edges.
  EXPECT_NEAR(OnScreen(Shown("header")).width, 1280 - 2 * 57, 0.5);
  EXPECT_NEAR(OnScreen(*Shown("header").Find("surface")).width, 1280, 0.5);  // no bars beside the window
  EXPECT_GT(close.Center().x, 1140);
  EXPECT_LT(close.Center().x, 1280 - 57);
  Press("p_comp_btn_close_full_screen");
  EXPECT_FALSE(Manager().IsOpened("NotchDialog"));
}

TEST_F(ScreenTest, TheLoadingPageLiftsItsBarOverTheRoundedCorners) {
  // Closes the page again, so that the second measurement gets a newly opened one.
  const auto barHeight = [] {
    const int page = Manager().Open("PreloadingUIMediator");
    const float height = Shown("p_progress_bar_loading").LocalPosition().y;
    Manager().Close(page);
    return height;
  };
  // Has to be measured before the adaptor exists, to have a height to compare with.
  const float plain = barHeight();
  StartOn("notched");
  EXPECT_FLOAT_EQ(barHeight(), plain + 20);
}

TEST_F(ScreenTest, EarlyWindowsAreKnownBeforeAllOthers) {
  // Starts from an empty registry, so that what opens next is known through the early registration
  // alone.
  Manager().UnRegisterAll();
  UIRegister::RegisterPrerequestUI();
  // 0 is the answer for a window that isn't registered.
  EXPECT_EQ(Manager().Open("TipsMediator"), 0);
  EXPECT_NE(Manager().Open("MessageBoxTwoTopmostMediator"), 0);
  UIRegister::RegisterAllUI();
  EXPECT_NE(Manager().GetUIPropertyByName("TipsMediator"), nullptr);
  EXPECT_EQ(Manager().GetUIPropertyByName("MessageBoxOneMediator")->PrefabPath(),
            "Prefab/UI/ui_message_box_with_1btn");
}

}  // namespace
