// The two questions of a client before it has a session. Their call is nobody's; the host adds the tokens.
#include "server/db/account_player.h"
#include "server/db/agreement_due.h"
#include "server/db/kingdom_lookup.h"
#include "server/db/passport_account.h"
#include "server/db/user_info.h"
#include "server/db/world_options.h"
#include "server/features/guidance/tutorials.h"
#include "server/features/kingdom/map.h"
#include "server/features/login/players.h"
#include "server/op/call.h"
#include "server/op/player.h"
#include "server/rules/tables.h"
#include "server/table/language.h"

namespace server {
namespace {

constexpr int64_t UidsBeforeFirstPlayer = 5000;

Account NewcomersAccount(Call& call) {
  return static_cast<Account>(call.Get<db::WorldOptions>(0).newcomer);
}

/// An account of the publisher opens only to its key. Other numbers are developers' accounts, which have
/// none.
void RequireKey(Call& call, int64_t kvid, const std::string& sessionKey) {
  const auto* account = call.Find<db::PassportAccount>(kvid);
  Require(!account || account->session_key == sessionKey, refusal::NotAllowed);
}

int64_t Enrol(Call& call, const op::CallInit& in) {
  Call player = call.As(UidsBeforeFirstPlayer + call.NextId("player"));
  call.Add(db::AccountPlayer{.kvid = in.kvid, .uid = player.uid});
  const auto* kingdom = call.Find<db::KingdomLookup>(in.kingdom_id);  // where his last game was
  player.Own<db::UserInfo>().kid = kingdom && kingdom->is_open != 0 ? kingdom->kid : HomeKingdom;
  CreatePlayer(player, NewcomersAccount(call));
  if (NewcomersAccount(call) == Account::New) {
    player.Own<db::AgreementDue>();
    if (!in.empty_city) {
      RepeatTutorial(player);
    }
  }
  db::UserInfo& user = player.Own<db::UserInfo>();
  user.kvid = in.kvid;
  // A new player speaks as his device does, if the game does.
  user.language = FindRow<table::Language>(in.lang) ? in.lang : "en";
  return player.uid;
}

}  // namespace

/// A "no" sends the client into the tutorial, which comes before Init. So a new player is asked here already.
OPERATION(Call, CheckUser) {
  RequireKey(call, in.kavemont_id, in.session_key);
  const int64_t known = PlayerOfAccount(call, in.kavemont_id);
  const bool exists = known != 0 || NewcomersAccount(call) != Account::New;
  call.payload = Json::Object(
      {{"ret", exists}, {"show_user_agreement", !exists || call.Find<db::AgreementDue>(known) != nullptr}});
}

OPERATION(Call, Init) {
  RequireKey(call, in.kvid, in.session_key);
  const int64_t known = PlayerOfAccount(call, in.kvid);
  Call player = call.As(known != 0 ? known : Enrol(call, in));
  player.payload =
      Json::Object({{"uid", player.uid},
                    {"max_kid", call.All<db::KingdomLookup>().back()->kid},
                    {"show_user_agreement", call.Find<db::AgreementDue>(player.uid) != nullptr}});
  RunLoginHooks(player);
  call.payload = std::move(player.payload);
}

OPERATION(Player, AgreeUserAgreement) {
  if (const auto* due = call.Find<db::AgreementDue>(call.uid)) {
    call.Remove(*due);
  }
}

}  // namespace server
