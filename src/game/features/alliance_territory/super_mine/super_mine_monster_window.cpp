// SuperMineMonsterUIMediator: a super mine that no alliance holds, and the way to a rally against its
// monster.
#include "data/config/map_block.h"
#include "data/db/kingdom_map.h"
#include "data/tile_type.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/sample_tile.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/military/wars/war_member_picture.h"
#include "game/features/military/wars/war_targets.h"
#include "game/ui/windows/help_box.h"
#include "util/ui/ui_utils.h"

// Everything shown is filled in once by OnOpen from the tile in the parameter. Afterwards only the
// look of the attack button is kept up to date, since the right to rally may change while the
// window stays open.
class SuperMineMonsterUIMediator : public Window<SuperMineParameter> {
 public:
  using Self = SuperMineMonsterUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const SuperMineParameter& given) override;
  // Counterpart of the Feed in OnOpen: the picture gives back what it was fed when the window
  // goes.
  void OnClose() override { _building->Release(); }
  void OnRallyClick();

  Ref<HelpButton> _help;
  Ref<engine::Text> _title;
  Ref<engine::Text> _description;
  Ref<WarMemberPicture> _building;
  Ref<engine::Image> _monster;
  Ref<engine::Text> _coords;
  Ref<engine::Text> _troopPower;
  Ref<engine::Text> _members;
  Ref<engine::Text> _gatherSpeed;
  Ref<engine::Button> _attack;
};
REGISTER_WINDOW(SuperMineMonsterUIMediator);

void SuperMineMonsterUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_dlg_title_text")).Size(900, 0).Scene("KingdomScene").Sample([] {
    return SuperMineParameter{SampleTileOnMap(TileType::SuperMine)};
  });
  window.Header().IconButton({}, "sp_icon_help").Also(BIND(_help));
  auto [left, right] = window.Columns(1, 1);
  Pane stage = left.Stage().Size(0, 330);
  stage.Part(BIND(_building, "p_icon_building"));
  stage.Image(BIND(_monster, "p_icon_monster")).Size(96, 96).At(Edge::BottomRight);
  right.Paragraph(BIND(_description, "p_text_discription"));
  Pane facts = right.Card();
  facts.Figure("id_coordinates", BIND(_coords, "p_value_coordinate"));
  facts.Figure("id_recommended_troop_power", BIND(_troopPower, "p_value_recommended_power"), "sp_icon_power");
  facts.Figure("id_rally_members", BIND(_members, "p_value_members"), "sp_icon_friends");
  facts.Figure("id_gathering_speed", BIND(_gatherSpeed, "p_value_gather_speed"), "sp_icon_speed");
  window.Foot().Button(BIND(_attack, "p_btn_attack"), "id_uppercase_attack", &Self::OnRallyClick);
}

void SuperMineMonsterUIMediator::OnOpen(const SuperMineParameter& given) {
  const SuperMineModule& mines = ModuleRefer::SuperMineModule();
  // GetMineData isn't const, so it is called through ModuleRefer and not through `mines`. A
  // parameter without a tile and a tile without a known mine both end in null, and the window
  // closes before any field is filled.
  const auto mine = given.tile ? ModuleRefer::SuperMineModule().GetMineData(*given.tile) : nullptr;
  if (!mine) return CloseSelf();
  _help->SetHelpId("help_super_mine");
  _title->SetText(mine->GetDisplayFullName());
  // Without the common look, the description and the building stay unfilled, while the figures
  // below are still shown.
  if (const BlockTileConfigCell* look = mines.tileConfig()) {
    _description->SetText(look->LocDesc());
    // The picture takes a war member, so the mine's look is first put into one.
    WarMember place;
    WarTargets::ShowPlace(place, look);
    _building->Feed(place);
  }
  ShowSprite(_monster, mine->monsterImage());
  _coords->SetText(given.tile->Location().ToString());
  _troopPower->SetText(AmountFormat::Whole(mine->recommendedTroopsPower()));
  _members->SetText(std::to_string(mines.maxRallyMember()));
  _gatherSpeed->SetText(UIUtils::GetSpeedDisplayText(mine->basicGatherSpeed()));
  // Asks the module afresh at each call, as the answer of a second ago may no longer hold. This
  // sets only the gray look; the refusal itself is in OnRallyClick.
  const auto showPermission = [this] { SetGray(_attack, !ModuleRefer::SuperMineModule().CanRally()); };
  showPermission();
  Listen().EverySecond(showPermission);
}

void SuperMineMonsterUIMediator::OnRallyClick() {
  // Asked again at the click, because the button's look can be up to a second old.
  if (ModuleRefer::SuperMineModule().CanRally()) {
    // TryOccupy is a rally with the flag for monsters set. The window doesn't close itself on this
    // path, only on the refusal below.
    ModuleRefer::SuperMineModule().TryOccupy(Given().tile);
  } else {
    Toast("toast_alliance_vault_occupy_one_only");
    CloseSelf();
  }
}
