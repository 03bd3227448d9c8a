// With everything showing at once, no button of the main screen covers another one.
#include "data/config/benefits.h"
#include "engine/screen.h"
#include "engine/system/system_info.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_mediator.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/driver/screen_reading.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

namespace {

// The height has a default, so a phone that is 720 high needs to give just its width; the tablet
// gives both.
struct Phone {
  const char* name;
  const char* model;
  int width;
  int height = 720;
};

/// What a button draws, without the glow around it.
struct DrawnButton {
  std::string name;
  engine::Rect area;
};

// Each test runs once for each phone in the list at the end. The areas of the buttons are measured
// as they are drawn, and any two that share more than a narrow strip are reported by name.
class MainScreenLayout : public Story, public testing::WithParamInterface<Phone> {
 protected:
  // Size and model are set ahead of Story::SetUp, so that whatever it starts finds the right
  // screen from the beginning.
  void SetUp() override {
    engine::Screen::SetSize(GetParam().width, GetParam().height);
    engine::SystemInfo::SetDeviceModel(GetParam().model);
    Story::SetUp();
  }

  // Brings up the buttons that show only on occasion, and waits until they are there. Measuring
  // before that would miss the most crowded state of the screen. The buff lasts 7,200 seconds,
  // long enough not to end during the test.
  void ShowEverything() {
    const int64_t now = ServerTime::Now();
    const BuffConfigCell& buff = *ConfigRefer::BuffConfig().Rows()[0];
    player.Put("user_timer_buff", Json::Object({{"uid", Uid()},
                                                {"i_buff", buff.InternalId},
                                                {"buff_trace", "test"},
                                                {"start_time", now},
                                                {"end_time", now + 7200}}));
    // The event is raised directly, so this button needs no record from the server.
    RaiseEvent(EventConstant::ACTIVITIES_WOUNDED_COMPENSATION_OPEN);
    player.Sees("p_btn_buff").Sees("p_btn_wounded_compensation").Sees("p_btn_diy_lottery");
    player.Sees("p_btn_pay_activity")
        .Sees("p_btn_package")
        .Sees("p_btn_daily_package")
        .Sees("p_btn_activity_diamonds");
  }

  // Collects the outermost buttons of the open HUD windows. A button inside another one lies on it
  // by design and would be reported as an overlap.
  static std::vector<DrawnButton> Buttons() {
    std::vector<DrawnButton> buttons;
    for (const UIMediator* window : ScreenReading::OpenWindows()) {
      if (window->Property.Type() != UIMediatorType::Hud) continue;
      for (const engine::Button* button : window->Object().GetAllInChildren<engine::Button>()) {
        const engine::Transform* parent = button->Place().Parent();
        // The search begins at the parent, so that a button can't be found as its own ancestor.
        if (parent->Object().GetInParents<engine::Button>() == nullptr) {
          buttons.push_back({button->Object().Name(), AreaOf(button->Object())});
        }
      }
    }
    return buttons;
  }

  // Starts from the button's own rectangle and widens it by each picture or text drawn inside it.
  // If the button spans x from 10 to 50 and a red point reaches from 45 to 58, the area spans 10
  // to 58. What is not drawn at the moment adds nothing.
  static engine::Rect AreaOf(const engine::SceneObject& button) {
    engine::Rect area = ScreenReading::RectOnScreen(button);
    for (const engine::Graphic* graphic : button.GetAllInChildren<engine::Graphic>()) {
      const auto* image = dynamic_cast<const engine::Image*>(graphic);
      const bool isGlow = image && image->GetSprite() && image->GetSprite()->Name() == "sp_glow";
      if (!isGlow && ScreenReading::IsDrawn(*graphic)) {
        const engine::Rect drawn = ScreenReading::RectOnScreen(graphic->Object());
        area = engine::Rect::MinMax(std::min(area.XMin(), drawn.XMin()), std::min(area.YMin(), drawn.YMin()),
                                    std::max(area.XMax(), drawn.XMax()), std::max(area.YMax(), drawn.YMax()));
      }
    }
    return area;
  }

  // Gives one line for each pair that overlaps, and an empty string if there is none, so that a
  // failed comparison prints the culprits.
  static std::string Overlaps() {
    constexpr float Tolerance = 9;  // for red points, which stand out a little
    std::string found;
    const std::vector<DrawnButton> buttons = Buttons();
    for (size_t i = 0; i < buttons.size(); ++i) {
      // Starting at i + 1 compares each pair once and no button with itself.
      for (size_t j = i + 1; j < buttons.size(); ++j) {
        const engine::Rect &a = buttons[i].area, &b = buttons[j].area;
        // The shared strip must be wider than the tolerance in both directions. Areas from 0 to
        // 100 and from 92 to 200 share 8 and pass; from 90 on they share 10 and count, provided
        // their heights overlap as far. Areas that lie apart give a negative number.
        if (std::min(a.XMax(), b.XMax()) - std::max(a.XMin(), b.XMin()) > Tolerance &&
            std::min(a.YMax(), b.YMax()) - std::max(a.YMin(), b.YMin()) > Tolerance) {
          found += buttons[i].name + " and " + buttons[j].name + '\n';
        }
      }
    }
    return found;
  }
};

TEST_P(MainScreenLayout, NoButtonCoversAnother) {
  ShowEverything();
  // Guards the check that follows: with few or no buttons found, there would be no overlaps to
  // report.
  EXPECT_GT(Buttons().size(), 25u);
  EXPECT_EQ(Overlaps(), "") << "in the city";
  // The width changes while the game is running, so the layout has to follow without a restart.
  // The chat must then end before the store begins.
  engine::Screen::SetSize(1280, GetParam().height);
  player.Wait(0.1s);
  EXPECT_LT(ScreenReading::RectOnScreen(*engine::FindActive("p_chat_channel_controller")).XMax(),
            ScreenReading::RectOnScreen(*engine::FindActive("p_btn_store")).XMin());
  // The phone gets its own size back before the map is measured, or the widths under test would be
  // lost there.
  engine::Screen::SetSize(GetParam().width, GetParam().height);
  player.Tap("p_btn_kingdom").Arrive().Wait(1s);
  EXPECT_EQ(Overlaps(), "") << "on the map";
}

TEST_P(MainScreenLayout, AChangeOfPowerIsToldBesideTheBuilder) {
  player.Open("PowerAdditionMediator").Wait(0.5s);
  const engine::Rect badge = ScreenReading::RectOnScreen(*engine::FindActive("p_battle_root"));
  const engine::Rect builder = ScreenReading::RectOnScreen(*engine::FindActive("p_btn_builder_original"));
  // The badge must begin where the builder's button ends, give or take 9.
  EXPECT_NEAR(badge.XMin(), builder.XMax(), 9);
}

// The last argument names each case after its phone, so a failure reads Notched rather than a
// number. GoogleTest accepts only letters, digits and underscores in such names.
INSTANTIATE_TEST_SUITE_P(, MainScreenLayout,
                         testing::Values(Phone{"Plain", "", 1280}, Phone{"Notched", "notched_phone", 1560},
                                         Phone{"Tablet", "", 1280, 960}),
                         [](const auto& info) { return info.param.name; });

}  // namespace
