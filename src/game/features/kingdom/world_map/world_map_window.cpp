// The frame around the world map: its title, the way back, and the way to the zone finder.
#include "framework/core/game_facade.h"
#include "game/features/kingdom/parameters.h"
#include "game/shell/scene_states.h"
#include "game/ui/back_key.h"
#include "game/ui/kit.h"

// Lays a title, a return button and a search button over WorldMapScene and turns them into
// navigation. Returning switches the game state machine to MiniMapState, while searching only
// opens the zone finder on top.
class WorldMapUIMediator : public Window<>, public IBackKeyWindow {
 public:
  using Self = WorldMapUIMediator;
  static void Describe(WindowDescription<Self>& window);
  // The back key takes the same path as the return button, so a change to OnReturnClick covers
  // both.
  void OnBackKey() override { OnReturnClick(); }

 private:
  void OnReturnClick() { GameFacade::Instance().GameStateMachine().ChangeState<MiniMapState>(); }
  void OnSelectClick() { Open<WorldMapSelectUIMediator>(); }
};
REGISTER_WINDOW(WorldMapUIMediator);

void WorldMapUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Scene("WorldMapScene");
  Pane title = window.CardRow().On("sp_panel_dark").Size(320, 0).At(Edge::TopLeft, {12, 12});
  title.IconButton({}, "sp_icon_back", &Self::OnReturnClick).Name("p_btn_return").Size(60, 60);
  title.Text("id_uppercase_world_map").Large().Bold();
  window.Button("id_uppercase_search_zones", &Self::OnSelectClick)
      .Name("p_btn_select_server")
      .Green()
      .Size(270, 0)
      .At(Edge::BottomRight, {12, 12});
}
