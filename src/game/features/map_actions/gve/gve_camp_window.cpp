// GveCampDetailUIMediator: the bosses of a rebel camp, with what they bring, and the way to a rally against
// each.
#include "data/config/game_configs.h"
#include "data/config/map.h"
#include "data/config/npc.h"
#include "data/config/troops.h"
#include "data/db/kingdom_map.h"
#include "data/tile_type.h"
#include "framework/core/scene_contracts.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/economy/stamina/stamina_module.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/map_actions/gve/gve_module.h"
#include "game/features/map_actions/monsters/monster_window.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/march/details/troop_parts.h"
#include "game/features/military/rally/parameters.h"

namespace {

int32_t StaminaOfRally() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::GVE_BOSS_STAMINA_COST, 0);
}

}  // namespace

// UpdateUI makes one of these for each entry of the camp's boss map. Each carries its own copy of
// the camp's location, so a cell can open the rally without asking the window for it.
struct GveBossData {
  int32_t index = 0;  // its number in the camp
  int32_t id = 0;     // in the table gve_boss
  Coordinate location;
};

/// One boss. A tap unfolds his rewards and his troops.
class GveCampDetailCell : public Part<GveBossData> {
 public:
  using Self = GveCampDetailCell;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const GveBossData& boss) override;
  void ShowRewards(const GveBossConfigCell& boss);
  void ShowTroops(const NpcMonsterConfigCell& monster);
  void UpdateSlotStatus();
  void OnSlotClick();
  void OnRallyClick();

  Ref<engine::Image> _imageMonster;
  Ref<engine::Text> _textMonsterName;
  Ref<engine::Text> _textTroopsCount;
  Ref<engine::Text> _textRefreshTime;
  Ref<engine::SceneObject> _objCollapsedArrow;
  Ref<engine::SceneObject> _objExpandedArrow;
  Ref<engine::SceneObject> _objSlotExpanded;
  Ref<PartList> _rewardItemList;
  Ref<MarchDetailLayout> _marchDetailLayout;
  Ref<PriceTag> _rallyCost;
  // This is the only state a cell keeps of its own. OnFeed sets it back to true, so a cell that is
  // fed again starts folded whatever it showed before.
  bool _collapsed = true;
};
REGISTER_PART(GveCampDetailCell);

void GveCampDetailCell::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane head = card.Row().Name("p_slot_header").OnClick(&Self::OnSlotClick);
  head.Image(BIND(_imageMonster, "p_icon_avater")).Size(96, 96);
  Pane facts = head.Column().Grow();
  facts.Text(BIND(_textMonsterName, "p_text_lv_and_name")).Bold();
  facts.Text(BIND(_textTroopsCount, "p_text_troops")).Small();
  facts.Text(BIND(_textRefreshTime, "p_text_time")).Small();
  Pane arrow = head.Stack().Size(32, 32);
  arrow.Image(BIND(_objCollapsedArrow, "p_icon_chevron_collapsed"), "sp_sign_right").Size(32, 32);
  arrow.Image(BIND(_objExpandedArrow, "p_icon_chevron_expanded"), "sp_sign_down").Size(32, 32).Hidden();
  head.Button("id_uppercase_rally", &Self::OnRallyClick)
      .Name("p_btn_rally")
      .Green()
      .Price(BIND(_rallyCost, "p_value_rally"))
      .Size(150, 0);

  // Hidden at first, to agree with _collapsed being true; from then on UpdateSlotStatus decides.
  Pane more = card.Column(BIND(_objSlotExpanded, "p_slot_expand")).Hidden();
  more.Heading("id_chance_to_get");
  more.Repeat<BaseIcon>(BIND(_rewardItemList, "p_reward_grid"), 4);
  more.Heading("id_uppercase_troop_details");
  more.Part(BIND(_marchDetailLayout));
}

// The fold and the price need nothing from the tables, so they are set before the lookup. Name,
// troops, time and rewards follow only when both the boss's row and his monster's row are found.
void GveCampDetailCell::OnFeed(const GveBossData& data) {
  _collapsed = true;
  UpdateSlotStatus();
  // The player's stamina goes in as a function and not as a number, so it is read when the
  // function is called and is not fixed at the moment of feeding.
  _rallyCost->Show("sp_icon_resource_lord_stamina", StaminaOfRally(),
                   [] { return ModuleRefer::StaminaModule().GetCurrentStamina(); });
  const auto* boss = ConfigRefer::GveBossConfig().Find(data.id);
  const auto* monster = boss ? boss->Monster2Cell() : nullptr;
  if (!monster) return;
  ShowSprite(_imageMonster, monster->Image);
  _textMonsterName->SetText(Utils::I18N("id_lv") + std::to_string(boss->BossLevel) + " " +
                            monster->LocalizedName());
  _textTroopsCount->SetText(Utils::I18N("id_troops") + " " + AmountFormat::Whole(monster->TroopsCount()));
  _textRefreshTime->SetText(Utils::I18N("id_remaining_time_decrease") + " " +
                            Utils::FormatSimpleTime(boss->RefreshTime));
  ShowRewards(*boss);
  ShowTroops(*monster);
}

// Six lists end in one grid: first the items of the base, kill and advanced rewards, then the
// resources in the same order. Nothing is merged, so an id that stands in two lists gets two
// icons.
void GveCampDetailCell::ShowRewards(const GveBossConfigCell& boss) {
  _rewardItemList->Clear();
  const auto add = [this](const auto& rewards, bool isResource) {
    for (const auto& [id, count] : rewards) {
      const auto icon = ModuleRefer::GveModule().GetIconData(id, count, isResource);
      // For items the icon comes from the item utilities and is tested for null here; a reward
      // without one is left out and the rest still show.
      if (!icon) continue;
      // GetIconData turns count and name on. Here both are turned off again, since the grid stands
      // under a heading about chances and shows just the pictures.
      icon->IsShowCount = icon->IsShowName = false;
      _rewardItemList->Add<BaseIcon>().FeedData(icon);
    }
  };
  for (const auto* items :
       {&boss.BaseItemlistReward, &boss.KillItemlistReward, &boss.AdvancedItemlistReward}) {
    add(*items, false);
  }
  // Resources need a loop of their own because the flag must be true for them: it makes
  // GetIconData build a resource icon instead of looking the id up as an item.
  for (const auto* resources :
       {&boss.BaseResourceReward, &boss.KillResourceReward, &boss.AdvancedResourceReward}) {
    add(*resources, true);
  }
}

// Copies the monster's units into a Troops map, the form the march layout takes, and has them put
// in order by StrongestFirst. A unit listed twice would keep its last count, not the sum.
void GveCampDetailCell::ShowTroops(const NpcMonsterConfigCell& monster) {
  Troops troops;
  for (const auto& [unit, count] : monster.Troops) troops[unit] = count;
  _marchDetailLayout->SetData(MarchDetailLayout::StrongestFirst(troops));
}

// The one place that brings _collapsed to the screen, so it must be called after each change of
// that field. One arrow shows at a time, and the lower part shows together with the expanded
// arrow.
void GveCampDetailCell::UpdateSlotStatus() {
  SetVisible(_objCollapsedArrow, _collapsed);
  SetVisible(_objExpandedArrow, !_collapsed);
  SetVisible(_objSlotExpanded, !_collapsed);
}

// Turns only this cell; others that are unfolded stay so.
void GveCampDetailCell::OnSlotClick() {
  _collapsed = !_collapsed;
  UpdateSlotStatus();
}

void GveCampDetailCell::OnRallyClick() {
  if (_rallyCost->IsLacking()) return Toast("toast_trial_sweep_insufficient_stamina");
  // Bosses count from 1. An index of 0, the default of GveBossData, names no boss and opens
  // nothing.
  if (Item().index < 1) return;
  const Coordinate& camp = Item().location;
  // BossIndex and Opponent are different numbers. For a camp entry of boss 2 with row 305,
  // BossIndex is 2, his number in the camp, and Opponent is 305, his row in gve_boss.
  TileActions::OpenRallyPreparation({.K = camp.K,
                                     .X = camp.X,
                                     .Y = camp.Y,
                                     .BossIndex = Item().index,
                                     .Opponent = Item().id,
                                     .TileType = static_cast<int32_t>(TileType::GveCamp)});
}

// The window draws from two sources: the parameter, there from the start, and the camp data, which
// come later from the server. UpdateUI runs once without the data and again when they arrive.
// ShowTime runs every frame and handles only what changes with the clock.
class GveCampDetailUIMediator : public Window<GveCampDetailParameter>, public IFocusable {
 public:
  using Self = GveCampDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

  engine::Vector3 ObjInScenePosition() const override { return Given().targetSlotPosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }

 private:
  void OnOpen(const GveCampDetailParameter& given) override;
  void OnCampInfo(const BaseServiceResponse& response);
  void UpdateUI();
  void ShowTime();

  Ref<engine::SceneObject> _objInUI;
  Ref<engine::SceneObject> _objTimebar;
  Ref<engine::Slider> _timeSlider;
  Ref<engine::Text> _textLeftTime;
  Ref<engine::SceneObject> _textNoBossKilled;
  Ref<PartList> _gveCampDetailCellList;
  std::optional<GveCampData> _gveCampData;  // none until the server has told it
};
REGISTER_WINDOW(GveCampDetailUIMediator);

void GveCampDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("kingdom_gve_camp_name").Size(760, 640).Scene("KingdomScene").Sample([] {
    // The sample uses the camera's present look-at point as the camp's position, so it needs the
    // kingdom scene named above to be there.
    const MapTileParameter camp = MonsterWindow::SampleTile(static_cast<int32_t>(TileType::GveCamp));
    return GveCampDetailParameter{camp.tile,
                                  SceneRefer::KingdomScene()->KingdomCamera()->GetLookAtPosition()};
  });
  // The view shows the camp at the left of the window.
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  Pane time = window.Column(BIND(_objTimebar, "p_time_bar")).Hidden();
  time.Bar(BIND(_timeSlider, "p_progress_bar_time"))
      .Caption(BIND(_textLeftTime, "p_progress_bar_time_value"));
  window.Text(BIND(_textNoBossKilled, "p_text_no_boss_killed"), "gve_no_boss_killed_tip").Centered().Bold();
  window.Paragraph("march_gve_rally_tip").Centered().Small();
  window.Heading("gve_uppercase_boss_list_title");
  window.Scroll().Repeat<GveCampDetailCell>(BIND(_gveCampDetailCellList, "p_item_content"));
}

void GveCampDetailUIMediator::OnOpen(const GveCampDetailParameter& given) {
  // Dropped before the first UpdateUI, so no earlier camp's bosses or time show while the request
  // is under way.
  _gveCampData.reset();
  UpdateUI();
  Listen().EveryFrame(&Self::ShowTime);
  // Without a map cell there is no camp to ask about: no request is sent, and the window keeps its
  // empty list.
  if (const auto& camp = given.kingdomMapDataCell) {
    ModuleRefer::GveModule()
        .RequestGveCampData(camp->kid, camp->map_x, camp->map_y)
        .Then(this, &Self::OnCampInfo);
  }
}

void GveCampDetailUIMediator::OnCampInfo(const BaseServiceResponse& response) {
  _gveCampData = GveCampData::Of(response.payload);
  UpdateUI();
}

void GveCampDetailUIMediator::UpdateUI() {
  // There are three cases. Without data neither the time bar nor the tip shows; with a death_time
  // of 0 only the tip does; with a later one only the bar.
  const bool isDying = _gveCampData && _gveCampData->death_time > 0;
  SetVisible(_objTimebar, isDying);
  SetVisible(_textNoBossKilled, _gveCampData && !isDying);
  _gveCampDetailCellList->Clear();
  if (!_gveCampData) return;
  std::vector<GveBossData> bosses;
  for (const auto& [index, id] : _gveCampData->boss) bosses.push_back({index, id, _gveCampData->Location()});
  // Sorted by number, so the list does not depend on the order in which the server names the
  // bosses: 3, 1, 2 becomes 1, 2, 3.
  std::ranges::stable_sort(bosses, {}, &GveBossData::index);
  _gveCampDetailCellList->SetItems(bosses);
}

/// The camp goes with its time. Until a boss was killed it has none.
void GveCampDetailUIMediator::ShowTime() {
  // This also guards the closing below: a death_time of 0 would make the time left negative and
  // close the window at once.
  if (!_gveCampData || _gveCampData->death_time <= 0) return;
  const int64_t now = ServerTime::Now();
  const int64_t left = _gveCampData->death_time - now;
  const int64_t lifetime = _gveCampData->death_time - _gveCampData->start_time;
  _textLeftTime->SetText(Utils::I18N("id_time_remaining") + " " + Utils::FormatSimpleTime(left));
  // The bar fills as time passes. With a start of 1000, an end of 4600 and now 1900, it stands at
  // 900 / 3600 = 0.25. A lifetime of 0 or less gives a full bar and avoids dividing by zero.
  _timeSlider->SetValue(
      lifetime > 0 ? static_cast<float>(now - _gveCampData->start_time) / static_cast<float>(lifetime) : 1);
  if (left <= 0) UIManager::Instance().Close(RuntimeId, nullptr, false);  // and nothing above it
}
