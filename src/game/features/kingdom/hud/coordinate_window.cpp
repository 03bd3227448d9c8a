// Tells which tile is in the middle of the screen, and whether the map around it is still loading.
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/parameters.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"

class HudCoordinateMediator : public Window<> {
 public:
  using Self = HudCoordinateMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnEveryFrame(float seconds);
  void OnLocationChanged(const KingdomLocationChanged& event);
  void ShowLocation(const Coordinate& location);
  void ShowNumbers();
  void CountLoads(int64_t change);
  void OnSearchClicked() { Open<KingdomSearchCoordinateUIMediator>(); }
  void OnMyCityClicked() { GotoUtils::ReturnToMyCity(); }

  Ref<engine::Text> _x;
  Ref<engine::Text> _y;
  Ref<engine::Button> _myCityButton;
  Ref<engine::SceneObject> _spin;
  int64_t _spinRefCount = 0;  // loads under way
  bool _ready = false;
  Coordinate _lastLocation;  // whose kingdom was announced last
  Coordinate _middle;        // of the screen
  Coordinate _shown;
};
REGISTER_WINDOW(HudCoordinateMediator);

void HudCoordinateMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Scene("KingdomScene");
  // Between the player and the events. Further down would lie the buttons of a tile in the middle of the
  // screen.
  Pane row = window.Row().Size(448, 0).Centered().At(Edge::TopLeft, {340, 58});
  row.Button(BIND(_myCityButton, "p_btn_my_city"), "id_my_base", &Self::OnMyCityClicked)
      .Size(170, 0)
      .Hidden();
  Pane bar = row.CardRow()
                 .Name("p_btn_search")
                 .Size(270, 0)
                 .On("sp_hud_bar")
                 .Bold()
                 .Spacing(4)
                 .OnClick(&Self::OnSearchClicked);
  Pane lens = bar.Stack().Size(28, 28);
  lens.Image("sp_icon_map_lens").Size(28, 28);
  lens.Image(BIND(_spin, "p_comp_spin"), "sp_spinner").Size(40, 40).Hidden();
  bar.Text("id_x").Fit();
  bar.Text(BIND(_x, "p_value_x")).AlignLeft();
  bar.Text("id_y").Fit();
  bar.Text(BIND(_y, "p_value_y")).AlignLeft();
}

void HudCoordinateMediator::OnOpen() {
  _ready = false;
  _shown = {};
  CountLoads(-_spinRefCount);
  Listen().Event<KingdomEnterBlockBeginEvent>([this] { CountLoads(1); });
  Listen().Event<KingdomEnterBlockEndEvent>([this] { CountLoads(-1); });
  Listen().Event<KingdomLocationChanged>(&Self::OnLocationChanged);
  Listen().EveryFrame(&Self::OnEveryFrame);
}

void HudCoordinateMediator::OnEveryFrame(float seconds) {
  if (_spin->ActiveSelf()) {
    _spin->Place().SetLocalRotation(_spin->Place().LocalRotation() * engine::Euler({0, 0, -360 * seconds}));
  }
  if (!SceneRefer::KingdomScene()->IsReady()) return;
  if (_ready) return ShowNumbers();  // a thing may have come or gone meanwhile
  _ready = true;
  _lastLocation = SceneRefer::KingdomScene()->LookAtLocation();
  ShowLocation(_lastLocation);
}

void HudCoordinateMediator::CountLoads(int64_t change) {
  _spinRefCount = std::max<int64_t>(0, _spinRefCount + change);
  _spin->SetActive(_spinRefCount > 0);
}

/// Whatever covers several tiles has one place, which its menu, bookmarks and messages name, too.
void HudCoordinateMediator::ShowNumbers() {
  const GridMapSystem* map = SceneRefer::KingdomScene()->GridMap();
  const MapTile* thing = map ? map->GetReferenceAt(_middle) : nullptr;
  const Coordinate place = thing ? thing->Location() : _middle;
  if (std::exchange(_shown, place) == place) return;
  _x->SetText(std::to_string(place.X));
  _y->SetText(std::to_string(place.Y));
}

void HudCoordinateMediator::ShowLocation(const Coordinate& location) {
  _middle = location;
  ShowNumbers();
  SetVisible(_myCityButton, location.K != ModuleRefer::PlayerModule().Kid());
}

void HudCoordinateMediator::OnLocationChanged(const KingdomLocationChanged& event) {
  using enum UIMediatorType;
  ShowLocation(event.location);
  // A window may have moved the view to make room for itself.
  const bool isCovered = UIManager::Instance().HasOpenUIMediator(Dialog | Popup);
  if (!_ready || event.location.K == _lastLocation.K || isCovered) return;
  Toast("id_zone_num", "0", event.location.K);
  _lastLocation = event.location;
}
