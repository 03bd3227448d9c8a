#include "server/features/march/reports.h"

#include "server/features/mail/mail.h"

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

}  // namespace

void ReportHunt(Call& call, const db::March& march, const Battle& battle) {
  ReportBattle(call, battle.isAttackerWin ? "hunt_won" : "hunt_lost", battle, Role::Attacker,
               march.resources);
}

void ReportRaid(Call& call, const db::March& march, const Battle& battle, int64_t defender) {
  const bool isWon = battle.isAttackerWin;
  ReportBattle(call, isWon ? "attack_won" : "attack_lost", battle, Role::Attacker, march.resources);
  Call victim = call.As(defender);
  ReportBattle(victim, isWon ? "defence_lost" : "defence_won", battle, Role::Defender, march.resources);
}

void ReportHarvest(Call& call, const db::March& march) {
  DeliverMail(call, "gathering_done", {MailComponent("banner"), LootSection(march.resources)});
}

}  // namespace server
