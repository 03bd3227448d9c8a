/*
 * Lays out and fills what the monster windows have in common: the model, the name and text, the
 * facts and the rewards. A derived window calls ShowMonster and ShowRewards once it has found its
 * config rows, while the tile's own row supplies the coordinates and the kingdom. OnClose gives up
 * the model again.
 */
#include "game/features/map_actions/monsters/monster_window.h"

#include "data/config/npc.h"
#include "data/db/kingdom_map.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/ui/preview/model_preview.h"

namespace {

/// On the map a monster stands in the middle of its tile, which begins where the model is put.
void StandInTheMiddle(engine::SceneObject* model) {
  // Only the children are moved; the model itself keeps the pose that ShowMonster asks for.
  for (const auto& figure : model->Place().Children()) figure->Place().SetLocalPosition(engine::Vector3(0));
}

}  // namespace

void MonsterWindow::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_dlg_title_text")).Size(900, 0).Scene("KingdomScene");
  auto [left, right] = window.Columns(1, 1);
  left.Preview(BIND(_modelPreview, "MonsterPreview"));
  right.Heading(BIND(_name));
  right.Paragraph(BIND(_description, "p_text_discription"));
  Pane facts = right.Card();
  facts.Figure("id_coordinates", BIND(_coords, "p_value_coordinate"));
  facts.Figure("id_recommended_troop_power", BIND(_troopPower, "p_value_recommended_power"), "sp_icon_power");
  Pane rewards = right.Column(BIND(_rewardZone));
  rewards.Heading(BIND(_rewardTitle, "p_panel_title_text"));
  rewards.Repeat<MonsterRewardItem>(BIND(_rewards, "p_reward_slot"));
}

void MonsterWindow::ShowMonster(const NpcMonsterConfigCell& monster, const std::string& title,
                                const MonsterPose& pose) {
  _title->SetText(title);
  const std::string name = monster.LocalizedName();
  _name->SetText(name);
  // A title such as "Lv. 5 Wolf" already ends with the name "Wolf", so the name isn't shown twice.
  SetVisible(_name, !title.ends_with(name));
  _description->SetText(monster.LocalizedDescription());
  _coords->SetText(Row().Location().ToString());
  _troopPower->SetText(AmountFormat::Whole(monster.RecommendedPower));
  _modelPreview->SetModel(monster.Model, pose.place, engine::Vector3(pose.scale), &StandInTheMiddle);
}

void MonsterWindow::ShowRewards(const char* heading, const std::vector<MonsterReward>& rewards) {
  // Hides the heading too when there is nothing to list.
  SetVisible(_rewardZone, !rewards.empty());
  _rewardTitle->SetText(Utils::I18N(heading));
  _rewards->SetItems(rewards);
}

void MonsterWindow::OnClose() {
  _modelPreview->Release();
}

bool MonsterWindow::IsInUserKingdom() const {
  return Row().kid == ModuleRefer::PlayerModule().Kid();
}

// Copies the first row of the given type in the player's kingdom into a new cell, so the row in
// the database isn't touched. If none matches, only the kingdom is filled in and the rest keeps
// its defaults.
MapTileParameter MonsterWindow::SampleTile(int32_t tileType) {
  const auto sample = std::make_shared<KingdomMapDatabaseCell>();
  sample->kid = ModuleRefer::PlayerModule().Kid();
  for (const auto& row : DBRefer::KingdomMapDatabase().All()) {
    if (row->kid != sample->kid || row->resource_type != tileType) continue;
    sample->map_x = row->map_x;
    sample->map_y = row->map_y;
    sample->resource_type = tileType;
    sample->resource_id = row->resource_id;
    sample->resource_level = row->resource_level;
    sample->resource_amt = row->resource_amt;
    break;
  }
  return {.tile = sample};
}
