// Starts the gate with the local server and tells the client where it is.
//
//   POST /control/gate  {"action": "kickout" | "drop" | "stall" | "answer" | "refuse" | "accept", "uid":
//   5001}
#include "server/kingdom.h"
#include "server/people.h"
#include "server/realtime/gate.h"

namespace server {
namespace {

HttpAnswer Control(Gate& gate, const Json& order) {
  const std::string action = order["action"].AsText();
  const int64_t uid = order["uid"].AsLong();
  if (action == "kickout") {
    gate.KickOut(uid);
  } else if (action == "drop") {
    gate.Drop(uid);
  } else if (action == "stall" || action == "answer") {
    gate.Stall(action == "stall");
  } else if (action == "refuse" || action == "accept") {
    gate.Refuse(action == "refuse");
  } else if (action == "push") {
    gate.Push(order["channel"].AsLong(), order["message"].Write());
  } else {
    return {.status = 400, .body = "unknown action"};
  }
  return {.body = "{}"};
}

const ServiceRegistration kGate([](Host& host) -> std::unique_ptr<Service> {
  const auto accepts = [kingdom = host.kingdom](int64_t uid, const std::string& token) {
    std::lock_guard lock(kingdom->Lock());
    const auto players = kingdom->Players();
    return std::any_of(players.begin(), players.end(), [&](const Player* player) {
      return player->uid == uid && token == "chat-" + player->token;
    });
  };
  Gate::Settings settings{.accepts = accepts};
  for (const Neighbour& neighbour : Neighbours()) {
    settings.residents.insert(neighbour.uid);
  }
  const auto speaker = std::make_shared<Gate*>(nullptr);
  settings.heard = [speaker](int64_t from, int64_t resident, const std::string&) {
    for (const Neighbour& neighbour : Neighbours()) {
      if (neighbour.uid == resident) {
        (*speaker)->Say(resident, from, false, ChatMessage(neighbour, from, neighbour.answer));
      }
    }
  };
  auto gate = std::make_unique<Gate>(settings);
  *speaker = gate.get();
  constexpr int64_t KingdomChat = 900002;
  for (const Neighbour& neighbour : Neighbours()) {
    gate->Say(neighbour.uid, KingdomChat, true, ChatMessage(neighbour, KingdomChat, neighbour.greeting));
  }
  host.manifest.Set(
      "lyr",
      Json::Object({{"client_hosts", Json::Array({"127.0.0.1:" + std::to_string(gate->DispatchPort())})},
                    {"project_id", 1},
                    {"timeout", 20}}));
  host.push = [raw = gate.get()](int64_t channel, const Json& message) {
    raw->Push(channel, message.Write());
  };
  host.Route("/control/gate",
             [raw = gate.get()](const HttpCall& call) { return Control(*raw, Json::Parse(call.body)); });
  return gate;
});

}  // namespace
}  // namespace server
