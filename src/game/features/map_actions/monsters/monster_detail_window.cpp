// KingdomMonsterDetailUIMediator: a monster on the map, what it brings, and what an attack costs.
#include "data/config/map.h"
#include "data/config/npc.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/tile_type.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/economy/stamina/stamina_module.h"
#include "game/features/kingdom/kingdom_map_module.h"
#include "game/features/map_actions/monsters/monster_window.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"

// Fills the shared monster window with one row of the monster config and adds a foot with two ways
// on. OnOpen resolves the tile's resource_id, UpdateUI shows the result, and the buttons then
// either open the march panel for this tile or look for the strongest monster.
class KingdomMonsterDetailUIMediator : public MonsterWindow {
 public:
  using Self = KingdomMonsterDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MapTileParameter& given) override;
  void UpdateUI(const MonsterConfigCell& monster, const NpcMonsterConfigCell& npc);
  void OnAttackClick();
  void OnGotoClick();

  Ref<engine::SceneObject> _case0;  // the player's level suffices
  Ref<engine::SceneObject> _case1;
  Ref<engine::Text> _requirement;
  Ref<engine::Text> _gotoLabel;
  Ref<engine::Button> _attack;
  Ref<PriceTag> _staminaCost;
  int32_t _monster = 0;  // as the player sees it: by now another one may be there
};
REGISTER_WINDOW(KingdomMonsterDetailUIMediator);

namespace {

void PlaySoundOf(const std::string& model) {
  constexpr std::pair<std::string_view, const char*> Sounds[] = {
      {"monster_direwolf", PrefabPathConstant::SFX_KINGDOM_MONSTER_CLICK_1},
      {"monster_grafit", PrefabPathConstant::SFX_KINGDOM_MONSTER_CLICK_2},
      {"monster_vulture", PrefabPathConstant::SFX_KINGDOM_MONSTER_CLICK_3},
      {"monster_tiger", PrefabPathConstant::SFX_KINGDOM_MONSTER_CLICK_4},
      {"monster_woolymammoth", PrefabPathConstant::SFX_KINGDOM_MONSTER_CLICK_5},
      {"monster_carnotaurus", PrefabPathConstant::SFX_KINGDOM_MONSTER_CLICK_6},
  };
  for (const auto& [name, sound] : Sounds) {
    if (model == name) SoundManager::Instance().PlayUI(sound);
  }
}

// Without user data the level is 0, so only monsters up to level 1 count as within reach.
int64_t MonsterLevelOfPlayer() {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return user ? user->monster_level : 0;
}

}  // namespace

void KingdomMonsterDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<MonsterWindow>().Sample([] { return SampleTile(static_cast<int32_t>(TileType::Monster)); });
  Pane foot = window.Foot();
  foot.Button("id_uppercase_go_to_strongest", &Self::OnGotoClick)
      .Name("p_btn_go_to")
      .Caption(BIND(_gotoLabel, "p_text_go_to"));
  foot.Column(BIND(_case1, "p_case_1"))
      .Size(400, 0)
      .Paragraph(BIND(_requirement, "p_text_requirement"))
      .Centered()
      .Bold();
  // _case0 is bound to this button as well, so UpdateUI shows or hides the attack with it.
  foot.Button(BIND(_attack, "p_btn_attack"), "id_uppercase_attack", &Self::OnAttackClick)
      .Also(BIND(_case0))
      .Price(BIND(_staminaCost, "p_text_attack_value"));
}

// The tile gives only an id. Without the monster or its npc row there is nothing to show, and the
// window closes at once.
void KingdomMonsterDetailUIMediator::OnOpen(const MapTileParameter&) {
  const auto* monster = ConfigRefer::MonsterConfig().Find(Row().resource_id);
  const auto* npc = monster ? monster->MonsterInfo2Cell() : nullptr;
  npc ? UpdateUI(*monster, *npc) : CloseSelf();
}

void KingdomMonsterDetailUIMediator::UpdateUI(const MonsterConfigCell& monster,
                                              const NpcMonsterConfigCell& npc) {
  _monster = monster.InternalId;
  // One level above the player's is still allowed: at 10 he may attack level 11, while level 12
  // hides the attack and the text asks for 11.
  const bool isStrongEnough = MonsterLevelOfPlayer() >= monster.Level - 1;
  SetVisible(_case0, isStrongEnough);
  SetVisible(_case1, !isStrongEnough);
  _requirement->SetText(
      Utils::I18N("monster_attack_recommended_monster_level_description", "0", MonsterLevelOfPlayer() + 1));
  // It leads to the strongest that he may attack: if this one is stronger, to the one that the text asks for.
  _gotoLabel->SetText(Utils::I18N(isStrongEnough ? "id_uppercase_go_to_strongest" : "id_uppercase_go_to"));

  // The title ends with the monster's name, which lets ShowMonster hide the separate name line.
  // The carnotaurus alone gets its own place and a scale of 0.8; the others use the default pose.
  ShowMonster(npc, Utils::I18N("id_lv") + std::to_string(monster.Level) + " " + npc.LocalizedName(),
              npc.Model == "monster_carnotaurus" ? MonsterPose{{-1, 0, -2}, 0.8f} : MonsterPose());
  std::vector<MonsterReward> rewards;
  for (const auto& [name, icon] : monster.RewardDisplay) {
    // No itemId is given, so MonsterRewardItem falls back to the sprite and the name.
    rewards.push_back({.sprite = icon, .name = Utils::I18N(name)});
  }
  ShowRewards("id_chance_to_get", rewards);

  // The stamina is passed as a function, so it can be asked for anew rather than fixed at the
  // opening.
  _staminaCost->Show("sp_icon_resource_lord_stamina", monster.CostStamina,
                     [] { return ModuleRefer::StaminaModule().GetCurrentStamina(); });
  // This only concerns the kingdom; a lack of stamina is met on the click, with a message.
  BrimGUIUtils::ButtonEnable(*_attack, IsInUserKingdom());
  PlaySoundOf(npc.Model);
}

void KingdomMonsterDetailUIMediator::OnAttackClick() {
  if (_staminaCost->IsLacking()) return Toast("monster_attack_not_enough_stamina_description");
  // The march carries the id from when the window was filled, while the place is read from the row
  // now.
  ModuleRefer::MarchModule().OpenMarchPanel(MarchUtils::GenerateStartMarchParameter(
      Row().Location(), MarchDatabaseCell::EnumType::attack, TileType::Monster, _monster));
}

void KingdomMonsterDetailUIMediator::OnGotoClick() {
  // Both labels of the button lead to this same search; the level of the monster shown plays no
  // part in it.
  ModuleRefer::KingdomMapModule().FindNearMonsterByMaxLevel();
  CloseSelf();
}
