// The circle menu fans its buttons out, follows its spot, and grows and shrinks with the map.
#include "game/features/kingdom/kingdom_touch_circle.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "data/config/city_buff.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "engine/animation/tween.h"
#include "engine/camera/camera.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/kingdom_events.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/kingdom/touch_circle_bars.h"

using engine::Ease;
using engine::Vector3;

// The circle menu over a tile or a troop. OnOpen chooses the bar that matches the mode,
// OnLateFrame keeps the menu on its spot, and for tiles the map's events close it when what it was
// opened for no longer holds.
class KingdomTouchCircleUIMediator : public Window<KingdomTouchCircleParameter, TouchCircleUIMediator> {
 public:
  using Self = KingdomTouchCircleUIMediator;
  static void Describe(WindowDescription<Self>& window);
  static void Describe(engine::ComponentDescription<Self>& type);

  void OnClose(const UIManager::Parameter& parameter) override;
  void OnLateFrame() override;
  void Tick(float) override { _objTileBar->UpdateBottomInfo(); }
  Vector3 RootPosition() const override { return _param ? _param->mountPoint : Vector3(0); }
  engine::Camera* GetActiveSceneCamera() override {
    const auto map = SceneRefer::KingdomScene();
    return map ? map->EngineCamera() : nullptr;
  }

 private:
  using Window::OnClose;
  void OnOpen(const KingdomTouchCircleParameter& given) override;
  void AdjustLayout() override;
  void DropBar(engine::Transform& bar) const;
  void MakeRoom();
  /// A city may move away under its open menu, or come to land that is still free there.
  void OnThingsGone(const KingdomDeleteEvent& event);
  void OnThingsChanged(const KingdomUpdateEvent& event);

  Ref<KingdomTileBar> _objTileBar;
  Ref<KingdomTroopBar> _objTroopBar;
  // Points to the parameter given to OnOpen and is null after closing. The event handlers and
  // OnLateFrame check it, as they may still be called then.
  const KingdomTouchCircleParameter* _param = nullptr;  // while the window is open
  bool _isFreeLand = false;
  engine::Tween _turn;  // of the view

  // Settings of the template.
  float radius = 5;
  float showTime = 0.3f;  // seconds
  // Each button starts this much later than the one before. With these defaults, four buttons are
  // all in place after 3 * 0.05 + 0.3 = 0.45 seconds.
  float gapTime = 0.05f;
};
REGISTER_WINDOW(KingdomTouchCircleUIMediator);

void KingdomTouchCircleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<TouchCircleUIMediator>().Scene("KingdomScene").Sample([] {
    const KingdomScene& map = *SceneRefer::KingdomScene();
    KingdomTouchCircleParameter sample;
    sample.mountPoint = map.KingdomCamera()->GetLookAtPosition();
    sample.location = map.LookAtLocation();
    for (const auto* button : ConfigRefer::CircleMenuButtonConfig().Rows()) {
      if (button->Id.starts_with("kingdom_") && sample.buttonDataList.size() < 4) {
        sample.buttonDataList.push_back(std::make_shared<SceneUIButtonComponentData>(button));
      }
    }
    return sample;
  });
  window.Bind(FIELD(_objTileBar), "p_bottom_bar_tile");
  window.Bind(FIELD(_objTroopBar), "p_bottom_bar_troop");
}

void KingdomTouchCircleUIMediator::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("radius", &Self::radius);
  type.Field("showTime", &Self::showTime);
  type.Field("gapTime", &Self::gapTime);
}

void KingdomTouchCircleUIMediator::OnOpen(const KingdomTouchCircleParameter& given) {
  // Comes first, since RootPosition and OnLateFrame depend on it.
  _param = &given;
  RaiseEvent(EventConstant::KINGDOM_TOUCH_CIRCLE_OPEN);
  const bool isTroop = given.circleMode == CircleMode::TROOP;
  SetVisible(_objTileBar, !isTroop);
  SetVisible(_objTroopBar, isTroop);
  if (isTroop) {
    _objTroopBar->ShowTroopUI(given.marchData);
  } else {
    _objTileBar->ShowTileUI(given.location, given.marchData.get());
    // Noted once, at opening: only a menu opened on free land is closed when something comes to
    // cover the place. An update of an object that already stood there leaves its menu open.
    _isFreeLand =
        !DBRefer::KingdomMapDatabase().FindCell(given.location.K, given.location.X, given.location.Y);
    Listen().Event<KingdomDeleteEvent>(&Self::OnThingsGone);
    Listen().Event<KingdomUpdateEvent>(&Self::OnThingsChanged);
    MakeRoom();
  }
}

void KingdomTouchCircleUIMediator::OnThingsGone(const KingdomDeleteEvent& event) {
  const auto isHere = [this](const auto& row) { return _param && row->Location() == _param->location; };
  if (std::ranges::any_of(event.Data, isHere)) CloseSelf();
}

void KingdomTouchCircleUIMediator::OnThingsChanged(const KingdomUpdateEvent& event) {
  // True if the place lies within the row's area, not just on its origin. A row at (10, 20) of 2
  // by 2 covers (11, 21), where x and y are both 1, but not (12, 20), where x is 2. It reads
  // _param unchecked, so the test below has to ask for _param first.
  const auto covers = [this](const auto& row) {
    const int32_t x = _param->location.X - row->map_x, y = _param->location.Y - row->map_y;
    return row->kid == _param->location.K && x >= 0 && y >= 0 && x < row->size_x && y < row->size_y;
  };
  if (_param && _isFreeLand && std::ranges::any_of(event.Data, covers)) CloseSelf();
}

// Turns the view so that the whole menu fits on the screen. The buttons fill only the upper half
// circle, and below there is just the bar: a radius of 5 gives a box from (-75, -210) to (75, 75).
void KingdomTouchCircleUIMediator::MakeRoom() {
  constexpr float BarBelow = 210, ButtonReach = 70;  // how far the menu reaches beyond its ring
  constexpr float ChapterButton = 0.18f;             // of the width: it would cover a part of the menu
  // MakeRoomFor is handed this window's transform, so position and scale must be up to date before
  // the call.
  OnLateFrame();                                     // puts it over its tile
  _turn = SceneRefer::KingdomScene()->KingdomCamera()->MakeRoomFor(
      Place(), {-radius - ButtonReach, -BarBelow}, {radius + ButtonReach, radius + ButtonReach},
      ChapterButton);
}

void KingdomTouchCircleUIMediator::OnClose(const UIManager::Parameter& parameter) {
  Window::OnClose(parameter);
  // The view may still be turning for a menu that is being closed.
  _turn.Stop();
  // _param is cleared before the callback runs, so whatever the callback sets off already finds
  // the menu closed, and the callback runs once per opening.
  if (const auto* closed = std::exchange(_param, nullptr)) closed->onClose();
  RaiseEvent(EventConstant::KINGDOM_TOUCH_CIRCLE_CLOSE);
}

void KingdomTouchCircleUIMediator::OnLateFrame() {
  const KingdomCamera* camera = _param ? SceneRefer::KingdomScene()->KingdomCamera() : nullptr;
  if (!camera) return;
  FollowPoint(*camera->EngineCamera());
  // At twice the normal camera size the menu is drawn at half its scale, in step with the map
  // beneath it.
  const float scale = camera->normalSize / camera->Size();
  Place().SetLocalScale({scale, scale, 1});
}

/// The first button goes to the left end of the half circle, the last one to the right end.
void KingdomTouchCircleUIMediator::AdjustLayout() {
  const size_t count = _buttonList.size();
  for (size_t i = 0; i < count; ++i) {
    // A single button stands at the top of the arc; the general formula would divide zero by zero.
    // Three buttons get the shares 0, 0.5 and 1, which with radius 5 puts them at (-5, 0), (0, 5)
    // and (5, 0).
    const float share = count == 1 ? 0.5f : static_cast<float>(i) / static_cast<float>(count - 1);
    const float angle = share * std::numbers::pi_v<float>;
    const Vector3 target(-std::cos(angle) * radius, std::sin(angle) * radius, 0);
    engine::Transform& button = _buttonList[i]->Place();
    const float delay = static_cast<float>(i) * gapTime;
    engine::TweenLocalPosition(button, target, showTime).SetEase(Ease::OutBack).SetDelay(delay);
    engine::TweenScale(button, Vector3(1), showTime).SetEase(Ease::OutBack).SetDelay(delay);
  }
  DropBar(_objTileBar->Place());
  DropBar(_objTroopBar->Place());
}

// Lets the bar slide from the height of the ring's centre to where it stood. That height is read
// from the bar itself, so it must be at rest when this is called; in mid-slide, the passing height
// would become its new home.
void KingdomTouchCircleUIMediator::DropBar(engine::Transform& bar) const {
  const Vector3 home = bar.LocalPosition();
  bar.SetLocalPosition({home.x, 0, home.z});
  engine::TweenLocalAxis(bar, 1, home.y, showTime).SetEase(Ease::OutBack);
}

// Opens the menu at the centre of the tile's box. Free land has no row, and a row may have no
// march; marchData then stays empty and the tile bar gets a null pointer. The result is what Open
// returns.
int OpenKingdomTouchCircle(std::vector<std::shared_ptr<SceneUIButtonComponentData>> buttons, MapTile& tile) {
  KingdomTouchCircleParameter menu;
  menu.buttonDataList = std::move(buttons);
  menu.mountPoint = tile.BoundingBox().Center();
  menu.location = tile.Location();
  if (const auto& row = tile.Row()) {
    menu.marchData = DBRefer::MarchDatabase().FindCell(row->kid, row->owner_id, row->march_id);
  }
  return Open<KingdomTouchCircleUIMediator>(std::move(menu));
}

// For callers that fill in the whole parameter themselves, place, mode and closing callback
// included; nothing is looked up here.
int OpenKingdomSkillTouchCircle(KingdomTouchCircleParameter menu) {
  return Open<KingdomTouchCircleUIMediator>(std::move(menu));
}
