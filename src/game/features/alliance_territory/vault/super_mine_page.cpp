/*
 * Shows one of two views: the alliance's super mine with its coordinate, picture and troop counts,
 * or a card that leads to the mini map when there is no mine. Refresh asks the vault module for
 * the mine on each call and keeps no copy, so the owner has to call it whenever the mine may have
 * changed. It ends with ShowTroops, which sets the tip and the red point. The owner must also call
 * Release on closing, which hands on to the picture.
 */
#include "game/features/alliance_territory/vault/super_mine_page.h"

#include "data/config/map_block.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/alliance_territory/vault/alliance_vault_module.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/features/map_actions/search/coordinate_jumper.h"
#include "game/features/military/wars/war_member_picture.h"
#include "game/features/military/wars/war_targets.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "util/ui/ui_utils.h"

REGISTER_PART(AlliacenVaultSuperMinePage);

void AlliacenVaultSuperMinePage::Describe(WindowDescription<Self>& part) {
  // The order of the two cards below is the index that Refresh passes to Show: 0 is the mine, 1
  // the way to one.
  Pane views = part.States(BIND(_view)).Size(0, 210);
  Pane held = views.CardRow();
  held.Stage().Size(230, 190).Part(BIND(_building, "p_icon_building"));
  Pane facts = held.Column().Grow();
  Pane name = facts.Row();
  name.Heading(BIND(_level, "p_text_level"));
  name.Part(BIND(_jumper, "p_coordinate"));
  facts.Figure("alliance_vault_gathering_troops", BIND(_gatherCount, "p_value_gather"), "sp_icon_troops");
  facts.Figure("alliance_vault_defense_troops", BIND(_guardCount, "p_value_guard"), "sp_icon_defense");
  facts.Row().On("sp_card_dark").Text(BIND(_tip, "p_text_tip")).Centered().Small();
  Pane go = held.Stack().Size(190, 70);
  go.Button("id_uppercase_view", &Self::OnViewSuperMine).Name("p_btn_view_mine").Green();
  go.Badge(BIND(_redPoint, "p_red_point"));

  Pane none = views.Card();
  none.Paragraph("alliance_vault_no_super_mine").Centered();
  none.Foot().Button("id_uppercase_find_super_mine", &Self::OnGotoMinMapClick).Name("p_btn_mini_map");
}

void AlliacenVaultSuperMinePage::Release() {
  _building->Release();
}

void AlliacenVaultSuperMinePage::Refresh() {
  const auto mine = ModuleRefer::AllianceVaultModule().GetSuperMine();
  _view->Show(mine ? 0 : 1);
  if (!mine) return;
  _level->SetText(mine->GetDisplayFullName());
  _jumper->FeedData(DataObject::Of(Coordinate(static_cast<int32_t>(mine->k()), mine->x(), mine->y())));
  _gatherCount->SetText(UIUtils::GetSimpleDisplayText(mine->gatherQueueCount(), mine->gatherQueueMax()));
  _guardCount->SetText(UIUtils::GetSimpleDisplayText(mine->guardQueueCount(), mine->guardQueueMax()));
  // The picture is fed with a WarMember, so an empty one serves as the carrier. Its place comes
  // from the super mine module's tile, not from the row read above.
  WarMember place;
  WarTargets::ShowPlace(place, ModuleRefer::SuperMineModule().tileConfig());
  _building->Feed(place);
  ShowTroops();
}

void AlliacenVaultSuperMinePage::ShowTroops() {
  // Both are read below whatever the call returns, so HasTroopInMine has to write them in every
  // case.
  bool isGuard, isGather;
  const bool isThere = ModuleRefer::AllianceVaultModule().HasTroopInMine(isGuard, isGather);
  // Gathering goes before garrison: with both flags set, the tip speaks of gathering. Colour and
  // red point follow isThere instead, green without a point or gold with one.
  const char* tip = isGather  ? "alliance_vault_troops_gather_status"
                    : isGuard ? "alliance_vault_troops_garrison_status"
                              : "alliance_vault_troops_not_active_status";
  _tip->SetText(
      UIUtils::Colorful(Utils::I18N(tip), isThere ? ColorConstant::TEXT_GREEN : ColorConstant::TEXT_GOLD));
  SetVisible(_redPoint, !isThere);
}

void AlliacenVaultSuperMinePage::OnViewSuperMine() {
  // Acts like a tap on the coordinate itself, so it relies on what Refresh fed to _jumper. The
  // button stands in the view of the mine, which is shown only when there is one.
  _jumper->OnCoordinateClick();
}

void AlliacenVaultSuperMinePage::OnGotoMinMapClick() {
  ModuleRefer::TradePostModule().GotoMiniMap(MiniMapItemType::SuperMine);
  CloseWindow<AllianceVaultUIMediator>();
}
