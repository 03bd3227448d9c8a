/*
 * Turns the outcome of a march into mails, one for each player concerned. The public functions go
 * through the parts of a march, or the defenders of a battle, and switch to each reader's own
 * Call, since a mail is delivered to the player of the Call it gets. DeliverReport creates the
 * mail with its first sections and its place on the map; the callers then append further sections
 * in the order in which they are to stand. Loot and rewards are read from the marches, so these
 * must be filled before a report is asked for.
 */
#include "server/features/march/reports.h"

#include "server/db/beast.h"
#include "server/features/battle/battle_sections.h"
#include "server/features/mail/mail.h"
#include "server/features/march/marches.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

/// A march that has fought may be on its way home already.
Tile SceneOf(Call& call, const db::March& march) {
  // All parts share one way, so the first stands for the march. On the way home start and end have
  // changed places: the scene of the fight is then the start, and OriginOf takes the end.
  const db::March& part = *PartsOf(call, march).front();
  return part.state == MarchState::goHome ? StartOf(part) : EndOf(part);
}

Tile OriginOf(Call& call, const db::March& march) {
  const db::March& part = *PartsOf(call, march).front();
  return part.state == MarchState::goHome ? EndOf(part) : StartOf(part);
}

void AddPlace(Json& section, const Tile& place) {
  section.Set("k", place.kid);
  section.Set("x", place.x);
  section.Set("y", place.y);
}

/// {"resource_main": {id: count}, "itemlist": {id: count}}
Json RewardsOf(const Amounts& goods) {
  Amounts resources, items;
  // Ids that are rows of resource_main are resources; whatever else is in the goods counts as an
  // item. Both keys are sent even if one of the two is empty.
  for (const auto& [id, count] : goods) {
    (FindRow<table::ResourceMain>(id) ? resources : items)[id] = count;
  }
  return Json::Object({{"resource_main", ToJson(resources)}, {"itemlist", ToJson(items)}});
}

db::Mail& DeliverReport(Call& reader, const db::March& march, std::string_view kind,
                        std::initializer_list<Json> sections) {
  db::Mail& mail = DeliverMail(reader, kind, sections);
  const Tile scene = SceneOf(reader, march);
  SetPlace(mail, scene.kid, scene.x, scene.y);
  return mail;
}

// The same goods look different to each side: a gain under battle_loot for the attacker, a list
// titled as plundered for the defender. Empty loot adds no section at all.
void AddLoot(db::Mail& mail, const Amounts& resources, Role role) {
  if (!resources.empty()) {
    mail.data.Add(role == Role::Attacker
                      ? MailComponent("battle_loot", "", Json::Object({{"resources", ToJson(resources)}}))
                      : MailComponent("rewards", "id_uppercase_plundered", RewardsOf(resources)));
  }
}

// Used for both sides of a raid. The role decides which side's numbers each section shows, and the
// reader finds his own part among the fighters of that side.
void ReportToFighter(Call& reader, const db::March& march, std::string_view kind, const Battle& battle,
                     Role role, const Amounts& loot) {
  db::Mail& mail =
      DeliverReport(reader, march, kind,
                    {ReplayBanner(battle, role),
                     WarOverview(reader, battle, role, OriginOf(reader, march), SceneOf(reader, march))});
  AddLoot(mail, loot, role);
  mail.data.Add(TroopsSummary(battle, role));
  mail.data.Add(BoostSummary(reader, battle, role));
  AddOwnPart(reader, mail, OwnSide(battle, role));
  mail.data.Add(DetailsButton(battle, role));
}

// The losses are those of this one hunter, taken from his own entry in the battle, not those of
// everybody who marched with him.
Json MonsterSection(const Tile& scene, const Fighter& hunter, const Prey& prey) {
  const BattlePlayer& told = hunter.told;
  Json section = Json::Object({{"i_id", prey.monster},
                               {"npc_id", prey.npc},
                               {"power_lost", PowerOf(hunter.Dead())},
                               {"start_troops", Sum(told.start_troops)},
                               {"end_troops", Sum(told.end_troops)},
                               {"wounded_troops", Sum(told.wounded_troops)}});
  AddPlace(section, scene);
  return MailComponent("monster_stats", "", std::move(section));
}

Json FirstVictorySection(const Tile& scene, const Prey& prey) {
  Json section = Json::Object({{"i_id", prey.monster}});
  AddPlace(section, scene);
  return MailComponent("monster_first_victory", "", std::move(section));
}

/// A boss is fought by many, so its report is that of a war, with a reward for everybody once it is slain.
void ReportBoss(Call& reader, const db::March& march, const Battle& battle, const Amounts& rewards) {
  const bool isWon = battle.isAttackerWin;
  db::Mail& mail = DeliverReport(
      reader, march, isWon ? "boss_slain" : "boss_stands",
      {ReplayBanner(battle, Role::Attacker),
       WarOverview(reader, battle, Role::Attacker, OriginOf(reader, march), SceneOf(reader, march))});
  // A boss that still stands yields nothing, so the section is left out even if the march carries
  // goods.
  if (isWon) {
    const Json texts =
        Json::Object({{"title", "id_uppercase_rewards"}, {"subject", "mail_boss_slain_reward"}});
    mail.data.Add(MailComponent(
        "gve_rewards", "",
        Json::Object({{"reward", RewardsOf(rewards)}, {"keys", texts}, {"param", Json::Object()}})));
  }
  AddOwnPart(reader, mail, battle.attackers);
  mail.data.Add(DetailsButton(battle, Role::Attacker));
}

void ReportMonster(Call& reader, const db::March& march, const Battle& battle, const Prey& prey,
                   const Fighter& hunter, const Amounts& rewards) {
  // A slain guard has a text of its own, but a defeat reads the same for guards and for other
  // monsters.
  const char* const victory = prey.isGuard ? "guard_slain" : "hunt_won";
  db::Mail& mail = DeliverReport(
      reader, march, battle.isAttackerWin ? victory : "hunt_lost",
      {ReplayBanner(battle, Role::Attacker), MonsterSection(SceneOf(reader, march), hunter, prey)});
  if (prey.isFirstVictory) {
    mail.data.Add(FirstVictorySection(SceneOf(reader, march), prey));
  }
  if (!rewards.empty()) {
    mail.data.Add(MailComponent("rewards", "", RewardsOf(rewards)));
  }
  AddOwnPart(reader, mail, battle.attackers);
  mail.data.Add(DetailsButton(battle, Role::Attacker));
}

/// The battle with a boss or a post's guard as its defender, which the client looks up by its row.
Battle AgainstBoss(Battle battle, const Prey& prey) {
  // The battle came by value, so the change stays in this copy and the caller's battle keeps its
  // defender. There must be at least one defender. A boss goes before a trade post if both are
  // set.
  BattlePlayer& told = battle.defenders.front().told;
  told.uid = prey.boss != 0 ? prey.boss : prey.tradePost;
  told.type = prey.boss != 0 ? side_type::Boss : side_type::TradePost;
  return battle;
}

}  // namespace

void AddOwnPart(Call& reader, db::Mail& mail, const std::vector<Fighter>& side) {
  const auto self =
      std::ranges::find(side, reader.uid, [](const Fighter& fighter) { return fighter.told.uid; });
  // A reader who didn't fight on this side gets no section, and that is no error.
  if (self == side.end()) {
    return;
  }
  if (self->pension.killing_reward + self->pension.lose_reward > 0) {
    mail.data.Add(MailComponent("pvp_pension", "", ToJson(self->pension)));
  }
  // Tiredness above 0 means that a beast has fought, so its record is looked up only then. The
  // stamina shown is what the record holds now, next to what the fight has cost.
  if (self->tiredness > 0) {
    const int64_t beast = self->told.beast["i_beast"].AsLong();
    mail.data.Add(MailComponent("beast_stats", "",
                                Json::Object({{"i_beast", beast},
                                              {"stamina", reader.Get<db::Beast>(reader.uid, beast).stamina},
                                              {"cost_stamina", self->tiredness}})));
  }
}

void ReportHunt(Call& call, const db::March& march, const Battle& battle, const Prey& prey) {
  const auto parts = PartsOf(call, march);
  for (size_t i = 0; i < parts.size(); ++i) {
    Call hunter = call.As(parts[i]->uid);
    // What this part alone carries: resources and other rewards are kept apart on the march and
    // are shown together here.
    const Amounts rewards = parts[i]->resources + parts[i]->rewards;
    if (prey.boss != 0 || prey.tradePost != 0) {
      ReportBoss(hunter, march, AgainstBoss(battle, prey), rewards);
    } else {
      // The i-th attacker must belong to the i-th part of the march. If the two orders differed, a
      // player would read another one's losses.
      ReportMonster(hunter, march, battle, prey, battle.attackers[i], rewards);
    }
  }
}

void ReportRaid(Call& call, const db::March& march, const Battle& battle) {
  const bool isWon = battle.isAttackerWin;
  // Each raider reads what his own part carries, while the sum is gathered for the defenders.
  // Parts with 300 and 200 of a resource give two mails with those amounts, and 500 as plundered.
  Amounts loot;
  for (const db::March* part : PartsOf(call, march)) {
    loot += part->resources;
    Call raider = call.As(part->uid);
    ReportToFighter(raider, march, isWon ? "attack_won" : "attack_lost", battle, Role::Attacker,
                    part->resources);
  }
  for (const Fighter& defender : battle.defenders) {
    Call victim = call.As(defender.told.uid);
    // The exchange hands over the whole sum and leaves loot empty, so that later defenders, who
    // have lost no goods, get no section about it.
    ReportToFighter(victim, march, isWon ? "defence_lost" : "defence_won", battle, Role::Defender,
                    std::exchange(loot, {}));  // the place's lord comes first
  }
}

// No march is needed here, so the caller names the place himself.
void ReportVain(Call& call, std::string_view kind, const Tile& goal) {
  SetPlace(DeliverMail(call, kind, {MailComponent("banner")}), goal.kid, goal.x, goal.y);
}

// The resources are read from the march, so this must come before they are unloaded. `kind`
// becomes the name of the section, which tells the client in which table to look up the mine.
void ReportHarvest(Call& call, const db::March& march, std::string_view kind, int64_t mine) {
  Json section = Json::Object({{"resource_id", mine}, {"resources", ToJson(march.resources)}});
  AddPlace(section, SceneOf(call, march));
  DeliverReport(call, march, "gathering_done",
                {MailComponent("banner"), MailComponent("gather_stats", kind, section)});
}

}  // namespace server
