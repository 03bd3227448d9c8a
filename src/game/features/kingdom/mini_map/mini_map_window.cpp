// The window over the mini map: whose kingdom it is, the legend, and the switches of the kinds of markers.
#include "framework/core/game_facade.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/features/kingdom/parameters.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/back_key.h"
#include "game/ui/kit.h"

namespace {

// Builds the window from one table, in which each LegendItem gives a switch, its off sign and its
// legend rows. Describe lays the widgets out under the names in the table, and OnOpen and SetState
// find them again by these names, so each name must be unique in the window. SetState changes the
// sign, the rows and the module's record together. The kingdom's name, king and flag follow the
// event that MiniMapSystem raises for a new centre.
struct LegendRow {
  const char* name;
  const char* icon;
  const char* label;
};

/// A switch, the sign that lies on it while it is off, and the rows of the legend that it brings.
struct LegendItem {
  // The key under which MiniMapModule is asked and told whether this kind is shown.
  MiniMapItemType type;
  const char* button;
  const char* forbidden;
  const char* icon;
  const char* caption;
  // May be empty, as for Resource; its switch then changes only the sign and the module's record.
  std::vector<LegendRow> rows;
};

// Built at the first call and kept until the program ends. The click handlers hold references to
// its items, so the table must neither be returned by value nor changed later.
const std::vector<LegendItem>& LegendItems() {
  using enum MiniMapItemType;
  // The order counts: it is that of the legend's rows and of the buttons, whose first three stand
  // in the upper column.
  static const std::vector<LegendItem> items = {
      {Alliance,
       "p_btn_alliance",
       "p_alliance_toggle",
       "sp_mini_map_fortress",
       "id_alliance",
       {{"p_row_alliance_fortress", "sp_mini_map_fortress", "id_alliance_hq"},
        {"p_row_alliance_leader", "sp_mini_map_leader", "id_alliance_leader"},
        {"p_row_alliance_members", "sp_mini_map_member", "id_alliance_members"}}},
      {TradePost,
       "p_btn_strategic_spot",
       "p_strategic_spot_toggle",
       "sp_mini_map_trade_post",
       "id_trading_hub",
       {{"p_row_strategic_spot", "sp_mini_map_trade_post", "id_trading_hub"}}},
      {MiniWonder,
       "p_btn_mini_wonder",
       "p_mini_wonder_toggle",
       "sp_mini_map_mini_wonder",
       "id_government_facility",
       {{"p_row_mini_wonder", "sp_mini_map_mini_wonder", "id_government_facility"}}},
      {SuperMine,
       "p_btn_super_mine",
       "p_super_mine_toggle",
       "sp_mini_map_super_mine",
       "id_super_mine",
       {{"p_row_super_mine", "sp_mini_map_super_mine", "id_super_mine"}}},
      {Resource, "p_btn_res_zone", "p_res_zone_toggle", "sp_mini_map_zones", "mini_map_resource_zones", {}},
  };
  return items;
}

void DescribeLegendRow(Pane legend, const LegendRow& row) {
  // Cuts six characters without looking at them, so a row's name has to begin with "p_row_".
  // "p_row_mini_wonder" leaves "mini_wonder", and its text is named "p_text_mini_wonder".
  const std::string kind = std::string(row.name).substr(std::string_view("p_row_").size());
  Pane line = legend.Row().Name(row.name);
  line.Image(row.icon).Size(30, 30);
  line.Text(row.label).Name("p_text_" + kind).Small();
}

}  // namespace

class KingdomMiniMapMediator : public Window<KingdomMiniMapParameter>, public IBackKeyWindow {
 public:
  using Self = KingdomMiniMapMediator;
  static void Describe(WindowDescription<Self>& window);
  void OnBackKey() override { OnCloseMiniMap(); }

 private:
  void OnOpen() override;
  void SetState(const LegendItem& item, bool isShown);
  void OnCenterKingdomChanged(const MiniMapCenterKingdomChangedEvent& event);
  void UpdateKingdomInfo(int64_t kid);
  void OnCloseMiniMap();
  void OnWorldMap() { GameFacade::Instance().GameStateMachine().ChangeState<WorldMapState>(); }
  // The name must exist in the window, as the transform is dereferenced without a test.
  engine::SceneObject& Named(const char* name) const { return GetTransformWithUniqueName(name)->Object(); }

  Ref<engine::Text> _kingdomText;
  Ref<engine::SceneObject> _rowThroneGO;
  Ref<engine::Text> _textThone;
  Ref<engine::Image> _iconFlag;
};
REGISTER_WINDOW(KingdomMiniMapMediator);

void KingdomMiniMapMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Scene("MiniMapScene").Sample([] {
    return KingdomMiniMapParameter{MiniMapParam::BackToCity()};
  });
  Pane kingdom =
      window.Card().On("sp_panel_dark").Light().Size(280, 0).At(Edge::TopLeft, {12, 12}).AlignLeft();
  kingdom.Text(BIND(_kingdomText, "p_text_kingdom")).Large().Bold();
  Pane throne = kingdom.Row(BIND(_rowThroneGO, "p_row_throne"));
  throne.Image(BIND(_iconFlag, "p_icon_flag")).Size(40, 40);
  throne.Text(BIND(_textThone, "p_text_thone")).Small();

  Pane legend =
      window.Card().On("sp_panel_dark").Size(280, 0).At(Edge::BottomLeft, {12, 12}).AlignLeft().Spacing(4);
  // The player's own city is no part of the table, so no switch hides this row.
  DescribeLegendRow(legend, {"p_row_my_city", "sp_mini_map_yourself", "id_your_base"});

  // Between them lies the way to the kingdom at the right, whose arrow a narrow screen shows there.
  Pane upper = window.Column().Size(270, 0).At(Edge::TopRight, {12, 84}).AlignLeft();
  Pane lower = window.Column().Size(270, 0).At(Edge::BottomRight, {12, 84}).AlignLeft();
  int32_t count = 0;
  for (const LegendItem& item : LegendItems()) {
    for (const LegendRow& row : item.rows) DescribeLegendRow(legend, row);
    Pane button =
        (++count <= 3 ? upper : lower).CardRow().On("sp_panel_dark").Name(item.button).With<engine::Button>();
    Pane picture = button.Stack().Size(40, 40);
    picture.Image(item.icon).Size(40, 40);
    // Shares the stack with the picture but has its own name, by which SetState shows or hides it
    // alone.
    picture.Image("sp_mini_map_off").Name(item.forbidden).Size(40, 40);
    button.Text(item.caption).Bold();
  }

  window.IconButton({}, "sp_icon_close", &Self::OnCloseMiniMap)
      .Name("p_comp_btn_close")
      .Size(64, 64)
      .At(Edge::TopRight, {12, 12});
  window.Button("id_uppercase_world_map", &Self::OnWorldMap)
      .Name("p_btn_world_map")
      .Green()
      .Size(270, 0)
      .At(Edge::BottomRight, {12, 12});
}

void KingdomMiniMapMediator::OnOpen() {
  const MiniMapModule& module = ModuleRefer::MiniMapModule();
  for (const LegendItem& item : LegendItems()) {
    const bool isAlliance = item.type == MiniMapItemType::Alliance;
    // The alliance switch starts from whether the player has an alliance, the others from what the
    // module remembers. SetState writes the result back, so the first click on any switch turns it
    // from the state that is seen.
    SetState(item, isAlliance ? ModuleRefer::PlayerModule().Alliance() != nullptr : module.IsShow(item.type));
    // The state is asked for at the click and not captured, or the second click would repeat the
    // first. `item` may be captured by reference because the table is static.
    Listen().On(Named(item.button).Get<engine::Button>()->onClick,
                [this, &item] { SetState(item, !ModuleRefer::MiniMapModule().IsShow(item.type)); });
  }
  // No centre has been announced yet. The throne row stays hidden unless a kingdom with the number
  // 0 is known.
  UpdateKingdomInfo(0);
  Listen().Event<MiniMapCenterKingdomChangedEvent>(&Self::OnCenterKingdomChanged);
}

void KingdomMiniMapMediator::SetState(const LegendItem& item, bool isShown) {
  Named(item.forbidden).SetActive(!isShown);
  for (const LegendRow& row : item.rows) Named(row.name).SetActive(isShown);
  ModuleRefer::MiniMapModule().Show(item.type, isShown);
}

void KingdomMiniMapMediator::OnCenterKingdomChanged(const MiniMapCenterKingdomChangedEvent& event) {
  // The kingdom needs no null test for an event from ActivateCenter, which runs only for a kingdom
  // that was found.
  _kingdomText->SetText(ModuleRefer::HeadquaterModule().GetZoneName(event.centerKingdom->k));
  UpdateKingdomInfo(event.centerKingdom->k);
}

void KingdomMiniMapMediator::UpdateKingdomInfo(int64_t kid) {
  const WorldModule& world = ModuleRefer::WorldModule();
  const bool isKnown = world.FindKingdomByID(kid) != nullptr;
  _rowThroneGO->SetActive(isKnown);
  // The king's name and the flag keep their old values here, which the hidden row doesn't show.
  if (!isKnown) return;
  _textThone->SetText(world.GetMapDiaplayKingName(kid));
  ShowOrHideSprite(_iconFlag, world.GetZoneFlag(kid));
}

void KingdomMiniMapMediator::OnCloseMiniMap() {
  const MiniMapParam wayBack = Given().miniMapParam;  // the callback closes the window
  // Leads back to the state and place that the window was opened with, whereas a tap on the map
  // passes the tapped place.
  wayBack.callback(wayBack.returnState, wayBack.returnLocation);
}
