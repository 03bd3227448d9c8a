// The windows about a mine: one for the player's own march that gathers there, one for the monster that
// guards it.
#include <cmath>

#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/tile_type.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buffs/parameters.h"
#include "game/features/map_actions/gathering/gather_module.h"
#include "game/features/map_actions/monsters/monster_window.h"
#include "game/features/march/details/march_detail_content.h"
#include "game/features/march/details/march_samples.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"

// Has two ways of updating: UpdateUI for what changes with the march's row, such as troops and
// speeds, and Refresh for what changes as time passes. Both read the march from the database
// through the tile, and neither keeps it.
class GatherDetailMediator : public Window<MapTileParameter> {
 public:
  using Self = GatherDetailMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MapTileParameter& given) override;
  // Gives back the sprite that UpdateUI has shown.
  void OnClose() override { ReleaseSprite(_resourceIcon); }
  // Null when the database has no march for the tile's kid, owner and march number.
  std::shared_ptr<MarchDatabaseCell> March() const;
  void UpdateUI();
  void Refresh();
  void OnAddBuffClick() { Open<CityBuffUIMediator>(); }

  Ref<engine::Text> _title;
  Ref<engine::Image> _resourceIcon;
  Ref<engine::Text> _totalCount;
  Ref<engine::Text> _troopCount;
  Ref<engine::Text> _gratherCount;
  Ref<engine::Text> _remainTime;
  Ref<engine::Text> _gratherBaseSpeed;
  Ref<engine::Text> _gatherSpeedBounes;
  Ref<MarchDetailContent> _content;
};
REGISTER_WINDOW(GatherDetailMediator);

void GatherDetailMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_dlg_title_text")).Size(1200, 650).Scene("KingdomScene").Sample([] {
    MapTileParameter sample = MonsterWindow::SampleTile(static_cast<int32_t>(TileType::Mine));
    const MarchRow march = SampleMarch();
    march->kid = sample.tile->kid;
    march->state = MarchDatabaseCell::EnumState::gathering;
    // The window gets only a tile and looks the march up by itself, so the sample has to be in the
    // database. The march takes the tile's kid above, and the tile takes the march's owner and
    // number below; if one of them differed, the march wouldn't be found.
    MarchUtils::SetMarchCell(*march);
    sample.tile->owner_id = march->uid;
    sample.tile->march_id = march->march_id;
    return sample;
  });
  auto [facts, troops] = window.Columns(1, 2);
  facts.Stage().Size(0, 150).Image(BIND(_resourceIcon, "p_icon_res"));
  Pane card = facts.Card();
  card.Figure("id_total_resources", BIND(_totalCount, "p_value_res"));
  card.Figure("id_gathered", BIND(_gratherCount, "p_value_gathered"));
  card.Figure("id_gathering_time_remaining", BIND(_remainTime, "p_value_time"), "sp_icon_time");
  card.Figure("id_troops", BIND(_troopCount, "p_value_total_troops"), "sp_icon_troops");
  Pane speed = facts.Card();
  speed.Figure("id_gathering_speed", BIND(_gratherBaseSpeed, "p_value_speed_0"), "sp_icon_speed");
  Pane bonus = speed.Row();
  bonus.Text(BIND(_gatherSpeedBounes, "p_value_speed_1"))
      .AlignRight()
      .Tinted(engine::Color(0.1f, 0.5f, 0.1f));
  bonus.IconButton({}, "sp_btn_plus", &Self::OnAddBuffClick).Name("p_comp_btn_plus").Size(40, 40);
  facts.Paragraph("gathering_bonus_tip").Small();
  troops.Scroll().Part(BIND(_content, "p_troop_container"));
}

void GatherDetailMediator::OnOpen(const MapTileParameter&) {
  UpdateUI();
  Listen().On(DBRefer::MarchDatabase().OnModify, &Self::UpdateUI);  // a buff makes it faster
  // The amounts and the time left follow from the clock, so they change even when no row in the
  // database does.
  Listen().EveryFrame(&Self::Refresh);
}

std::shared_ptr<MarchDatabaseCell> GatherDetailMediator::March() const {
  const KingdomMapDatabaseCell& tile = *Given().tile;
  return DBRefer::MarchDatabase().FindCell(tile.kid, tile.owner_id, tile.march_id);
}

void GatherDetailMediator::UpdateUI() {
  const KingdomMapDatabaseCell& tile = *Given().tile;
  const GatherModule& gathering = ModuleRefer::GatherModule();
  const auto march = March();
  // Without a march the count is 0 and the troop list below is hidden.
  _troopCount->SetText(AmountFormat::Short(march ? march->TroopsCount() : 0));
  _title->SetText(gathering.GetResourceName(tile));
  ShowSprite(_resourceIcon, gathering.GetResourceIcon(tile));
  SetVisible(_content, march != nullptr);
  if (march) _content->Feed(march);

  constexpr double SecondsInHour = 3600;
  // Rates are per second and shown per hour: 0.5 becomes 1800, followed by "/h".
  const auto perHour = [](double rate) {
    return NumUtils::Format(rate * SecondsInHour, NumRuleType::SHOW_ORIGINAL_NUMBERS,
                            RoundOffType::ROUND_UP) +
           "/h";
  };
  const double base = gathering.GetBaseGatherSpeed(tile);
  _gratherBaseSpeed->SetText(perHour(base));
  // What the march gathers beyond the tile's own rate: 0.75 against 0.5 leaves 0.25, shown as
  // "+900/h". Without a march the speed is 0 and the difference would be negative, so it is held
  // at 0.
  _gatherSpeedBounes->SetText("+" + perHour(std::max(0.0, gathering.GetGatherSpeed(tile) - base)));
  // Fills in the figures that depend on time without waiting for the next frame. It may also close
  // the window, so it stands last.
  Refresh();
}

void GatherDetailMediator::Refresh() {
  const KingdomMapDatabaseCell& tile = *Given().tile;
  const GatherModule& gathering = ModuleRefer::GatherModule();
  _gratherCount->SetText(NumUtils::Format(gathering.GetGatherResource(tile), NumRuleType::SHOW_ADVANCED_ABBR,
                                          RoundOffType::TRUNC_MANTISSA));
  // The fraction is cut off in the cast, so 749.6 is shown as 749.
  _totalCount->SetText(AmountFormat::Short(static_cast<int64_t>(gathering.GetRemainResource(tile))));
  const int64_t left = gathering.GetRemainTime(tile);
  _remainTime->SetText(Utils::FormatSimpleTime(left));
  // The order of the two tests matters. GetRemainTime gives 0 when there is no march, so the first
  // test already holds then, and March() isn't dereferenced as null. The second one closes the
  // window when the march is still under way but no longer gathers.
  if (left <= 0 || !March()->IsGather())
    UIManager::Instance().Close(RuntimeId, nullptr, false);  // and nothing above it
}

// Uses the common monster window for the monster set in the mine's config row, and adds the mine's
// contents as the reward and a button to attack.
class GatherMonsterMediator : public MonsterWindow {
 public:
  using Self = GatherMonsterMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MapTileParameter& given) override;
  void OnAttackClick();

  int32_t _mine = 0;  // as the player sees it: by now another one may be there
};
REGISTER_WINDOW(GatherMonsterMediator);

void GatherMonsterMediator::Describe(WindowDescription<Self>& window) {
  window.Base<MonsterWindow>().Sample([] {
    MapTileParameter sample = SampleTile(static_cast<int32_t>(TileType::Mine));
    // The loop doesn't stop at the first match, so the last mine with a monster is the one shown.
    for (const auto* mine : ConfigRefer::BlockResourceTileConfig().Rows()) {
      if (mine->Monster > 0) sample.tile->resource_id = mine->InternalId;
    }
    return sample;
  });
  window.Foot().Button("id_uppercase_attack", &Self::OnAttackClick).Name("p_btn_attack");
}

void GatherMonsterMediator::OnOpen(const MapTileParameter&) {
  const auto* mine = ConfigRefer::BlockResourceTileConfig().Find(Row().resource_id);
  const auto* monster = mine ? mine->Monster2Cell() : nullptr;
  const auto* look = mine ? mine->BlockTileType2Cell() : nullptr;
  // The monster and the look are both needed below, and a null mine makes both of them null, so
  // this one test covers all three.
  if (!monster || !look) return CloseSelf();
  // Remembered now, because the tile's row can change while the window is open; the attack is then
  // still sent for the mine that was shown.
  _mine = mine->InternalId;
  ShowMonster(*monster, ModuleRefer::GatherModule().GetResourceName(Row()));
  // Unlike the monster and the look this one may be missing; the name before the amount is then
  // blank.
  const auto* resource = mine->ResourceType2Cell();
  ShowRewards("id_total_resources", {{.sprite = look->Image,
                                      .name = Format("{0}: {1}", resource ? resource->LocName() : "",
                                                     AmountFormat::Whole(Row().resource_amt))}});
}

void GatherMonsterMediator::OnAttackClick() {
  // The march is of the gather type although the button says attack. The parameter is built before
  // CloseSelf, as it reads the tile through Row(), and the march panel then works from this local
  // value.
  const auto march = MarchUtils::GenerateStartMarchParameter(
      Row().Location(), MarchDatabaseCell::EnumType::gather, TileType::Mine, _mine);
  CloseSelf();
  ModuleRefer::MarchModule().OpenMarchPanel(march);
}
