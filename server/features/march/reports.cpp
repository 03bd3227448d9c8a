#include "server/features/march/reports.h"

#include "server/features/mail/mail.h"
#include "server/features/march/marches.h"

namespace server {
namespace {

Json LootSection(const Amounts& resources) {
  return MailComponent("battle_loot", "", Json::Object({{"resources", ToJson(resources)}}));
}

void ReportBattle(Call& call, std::string_view kind, const Battle& battle, Role role, const Amounts& loot) {
  if (loot.empty()) {
    DeliverMail(call, kind, {ReplayBanner(battle, role)});
  } else {
    DeliverMail(call, kind, {ReplayBanner(battle, role), LootSection(loot)});
  }
}

void ReportToAttackers(Call& call, const db::March& march, std::string_view kind, const Battle& battle) {
  for (const db::March* part : PartsOf(call, march)) {
    Call owner = call.As(part->uid);
    ReportBattle(owner, kind, battle, Role::Attacker, part->resources);
  }
}

}  // namespace

void ReportHunt(Call& call, const db::March& march, const Battle& battle) {
  ReportToAttackers(call, march, battle.isAttackerWin ? "hunt_won" : "hunt_lost", battle);
}

void ReportRaid(Call& call, const db::March& march, const Battle& battle, int64_t defender) {
  const bool isWon = battle.isAttackerWin;
  Amounts loot;
  for (const db::March* part : PartsOf(call, march)) {
    loot += part->resources;
  }
  ReportToAttackers(call, march, isWon ? "attack_won" : "attack_lost", battle);
  Call victim = call.As(defender);
  ReportBattle(victim, isWon ? "defence_lost" : "defence_won", battle, Role::Defender, loot);
}

void ReportHarvest(Call& call, const db::March& march) {
  DeliverMail(call, "gathering_done", {MailComponent("banner"), LootSection(march.resources)});
}

}  // namespace server
