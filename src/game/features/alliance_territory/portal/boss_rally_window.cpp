// AllianceBossRallyMediator: the boss that stands at the portal, and the way to a rally against him.
#include "data/config/npc.h"
#include "data/db/alliance_portal.h"
#include "data/tile_type.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/alliance_territory/portal/boss_parts.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/military/rally/parameters.h"
#include "game/ui/icons/named_icon.h"

// Shows one boss, fixed by the id it was opened with, and leads to the rally against him. The
// boss's facts come from the config, while the portal's database row tells whether he is still
// there and where to march. The window closes itself as soon as that row no longer names him.
class AllianceBossRallyMediator : public Window<AllianceBossParameter, MembersOnly> {
 public:
  using Self = AllianceBossRallyMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceBossParameter& given) override;
  void OnRallyClick();

  Ref<AllianceBossHeaderRender> header;
  Ref<engine::Text> boss_name_level;
  Ref<engine::Text> boss_hp;
  Ref<PartList> reward_root_0;
  Ref<PartList> reward_root_1;
};
REGISTER_WINDOW(AllianceBossRallyMediator);

void AllianceBossRallyMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_alliance_boss").Size(960, 0).Sample([] {
    return AllianceBossParameter{ConfigRefer::AllianceBossMainConfig().s2i("alliance_boss_1")};
  });
  Pane card = window.CardRow();
  card.Part(BIND(header, "p_boss_header")).Size(110, 110);
  Pane facts = card.Column();
  facts.Heading(BIND(boss_name_level));
  facts.Text(BIND(boss_hp));
  auto [forAll, forTheBest] = window.Columns(1, 1);
  // Builds both reward columns alike. The parts differ only in heading, name and bound list, so a
  // change made here applies to victory and damage rewards together.
  const auto rewards = [](Pane column, const char* title, const char* name, Binding icons) {
    Pane card = column.Card();
    card.Heading(title).Name(name).Centered();
    card.Repeat<NamedIcon>(std::move(icons), 3);
  };
  rewards(forAll, "alliance_portal_possible_kill_rewards", "reward_title_0", BIND(reward_root_0));
  rewards(forTheBest, "alliance_portal_possible_damage_rewards", "reward_title_1", BIND(reward_root_1));
  window.Foot().Button("id_uppercase_rally", &Self::OnRallyClick).Name("rally_button");
}

void AllianceBossRallyMediator::OnOpen(const AllianceBossParameter& given) {
  const auto* boss = ConfigRefer::AllianceBossMainConfig().Find(static_cast<int32_t>(given.i_boss_id));
  // An id without a config row closes the window before anything is filled in or listened to.
  if (!boss) return CloseSelf();
  const auto* monster = boss->AllianceBoss2Cell();
  header->Feed(boss);
  boss_name_level->SetText(
      Utils::I18N("id_lv_num_type", "0", boss->BossLevel, "1", monster ? monster->LocalizedName() : ""));
  boss_hp->SetText(Utils::I18N("id_hitpoints_num", "0", AmountFormat::Whole(boss->Health)));
  reward_root_0->SetItems(AllianceBossRewards::OfVictory(*boss));
  reward_root_1->SetItems(AllianceBossRewards::OfDamage(*boss));
  // Runs on any change to the portal table, so it compares ids instead of assuming that the boss
  // left. A missing portal, an id of 0 and a different boss all close the window; a mere change of
  // energy doesn't.
  Listen().On(DBRefer::AlliancePortalDatabase().OnBatchChanged, [this] {
    const auto portal = ModuleRefer::AlliancePortalModule().GetMyAlliancePortal();
    if (!portal || portal->i_alliance_boss != Given().i_boss_id) CloseSelf();  // the boss has left
  });
}

void AllianceBossRallyMediator::OnRallyClick() {
  const AlliancePortalModule& module = ModuleRefer::AlliancePortalModule();
  const auto portal = module.GetMyAlliancePortal();
  // JoinAllianceValid shows its own toast, so nothing more is said here. The portal is tested
  // first, so a player without one gets no message about waiting.
  if (!portal || !module.JoinAllianceValid()) return;
  // The target is read from the portal's row at the click, not when the window opened, so the
  // rally goes to where the portal stands now.
  TileActions::OpenRallyPreparation({.K = portal->kid,
                                     .X = static_cast<int32_t>(portal->map_x),
                                     .Y = static_cast<int32_t>(portal->map_y),
                                     .TileType = static_cast<int32_t>(TileType::AlliancePortal),
                                     .isAllanceBoss = true,
                                     .time_view_max = 2});
}
