// From the first question of a client to its first city: manifest, user check, login and the start-up data.
#include <fstream>
#include <iterator>

#include "server/call.h"
#include "server/operations/mail.h"

namespace server {
namespace {

// Answers with the host's manifest, completed by this server's address and the versions of the
// content. The file is read anew for each call, so freshly packed content is announced without a
// restart.
void Manifest(Call& call) {
  const auto versions = call.host.content / "server/versions.json";  // written by the content packer
  std::ifstream file(versions);
  const Json version = Json::Parse(std::string{std::istreambuf_iterator<char>(file), {}});
  const std::string& address = call.host.address;
  // A copy, so that the entries set below don't end up in the host's own manifest.
  Json manifest = call.host.manifest;
  manifest.Set("cdn", address);
  // A version that is missing from the file is sent as "1".
  manifest.Set("app_ver", Json::Object({{"config_version", version["config_version"].AsText("1")},
                                        {"bundle_version_r", version["bundle_version_r"].AsText("1")},
                                        {"bundle_version_g", version["bundle_version_g"].AsText("1")}}));
  manifest.Set("translate", Json::Object({{"base_url", address + "/lang"},
                                          {"loading_version", version["loading_version"].AsText("1")},
                                          {"game_version", version["game_version"].AsText("1")}}));
  // The host's own value for "en" takes precedence; false is only the fallback.
  if (!manifest.Has("en")) {
    manifest.Set("en", false);
  }
  call.payload = std::move(manifest);
}

void CheckUser(Call& call) {
  call.payload = Json::Object({{"ret", true}, {"show_user_agreement", false}});
}

// Finds the player for the account, prepares the records, sends them all, and answers with the
// token and the player's state.
void Init(Call& call) {
  // Set before anything else, since the rest of the login works on this player.
  call.player = &call.kingdom.PlayerOfAccount(call.Long("kvid"));
  Player& player = *call.player;
  // A client that merely syncs its data again carries on without a new session.
  if (!call.arguments["is_sync_data"].AsBool()) {
    call.kingdom.BeginSession(player);
  }
  const Json own = Json::Object({{"uid", player.uid}});
  if (!player.records.Find("user_info", own).Has("language")) {  // a new player speaks as his device does
    player.records.Set("user_info", own, Json::Object({{"language", call.arguments["lang"].AsText("en")}}));
  }
  // Comes before SendAll and UnreadMails, so that a new player's first mails are both sent and
  // counted at this login.
  GiveFirstMails(call.kingdom, player);
  player.records.SendAll();
  call.payload = Json::Object({
      {"token", player.token},
      {"chat_token", "chat-" + player.token},
      {"uid", player.uid},
      {"consecutive_login_days", 1},
      {"user_status", Json::Object({{"last_notify_level", 9},
                                    {"beast_last_notify_level", 9},
                                    {"social_like_reward", 0},
                                    {"alliance_join", 0},
                                    {"early_free_build_queue", 1}})},
      {"feature", Json::Object({{"profanity_filter", false}, {"alliance_ceremony", false}})},
      {"max_kid", 1},
      {"alliance_donation", Json::Object({{"cd", 0}, {"can_donation", 1}})},
      {"show_user_agreement", false},
      {"kingdom_war_flag_group", 0},
      {"mod_questionnaire_url", ""},
      {"mail_unread", UnreadMails(player)},
  });
}

/// The client waits for these three, and never asks for them by name.
void LoadMain(Call& call) {
  call.Command("Activity:GetList", Json::Array());
  Json signIn = Json::Object({{"sign_in_day_num", 1}, {"status", 1}});  // status 1: claimed, so no pop-up
  // Fills day_1 to day_7, each with its own number as the value.
  for (int day = 1; day <= 7; ++day) {
    signIn.Set("day_" + std::to_string(day), day);
  }
  call.Command("Player:GetSignIn", std::move(signIn));
  call.Command("Player:GetIapPackages", Json::Object({{"package", Json::Array()}, {"gold", Json::Array()}}));
}

/// Once it has the contacts, the client fetches the history of its private chats.
void LoadBranch(Call& call) {
  // Runs the same handler that a direct call would reach, so the profiles and the payload are the
  // same in both cases.
  Operations::Find("Contact:GetContact")(call);
  // The handler leaves its answer in the payload. It is moved into the command and replaced by an
  // empty object, so that the loader's own answer doesn't repeat it.
  call.Command("Contact:GetContact", std::exchange(call.payload, Json::Object()));
}

const Operations kStartUp({
    {"Call:Manifest", &Manifest},
    {"Call:CheckUser", &CheckUser},
    {"Call:Init", &Init},
    {"Loader:Main", &LoadMain},
    {"Loader:Branch", &LoadBranch},
});

}  // namespace
}  // namespace server
