// Joins the gate to the world: pushes, who is connected, and the chats' histories.
//
//   POST /control/gate  {"action": "kickout", "uid": 5001}
//                                  "drop", "stall", "answer", "refuse" and "accept" likewise
//                       {"action": "push", "channel": 5001, "message": {...}}
#include "server/db/chat_line.h"
#include "server/db/gate_port.h"
#include "server/db/user_info.h"
#include "server/features/activity/compensation.h"
#include "server/features/activity/rewards.h"
#include "server/features/alliance/neighbourly.h"
#include "server/features/chat/chat.h"
#include "server/features/mail/mail.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/player/lord.h"
#include "server/host/tokens.h"
#include "server/realtime/gate.h"
#include "server/rules/world_setup.h"
#include "server/world/world.h"

namespace server {
namespace {

// Each order becomes one call on the gate. Paired actions share a branch, and the comparison
// supplies the flag: "stall" passes true and "answer" passes false to the same method. An action
// that matches no branch touches nothing and gets status 400.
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

// Files a line under a key that both directions of a private talk share. A line from 7 to 3 and
// one from 3 to 7 both get channel 3 and partner 7. A group's line gets the group as channel and 0
// as partner, and SettingsFor relies on that 0 to tell the two sorts apart.
void KeepLine(Call& call, MessageRoom::Line& line) {
  // The line is the room's own, passed by reference, so this time also reaches the caller.
  line.time = static_cast<int32_t>(call.Now());
  const int64_t channel = line.isGroup ? line.to : std::min(line.from, line.to);
  const int64_t partner = line.isGroup ? 0 : std::max(line.from, line.to);
  const auto talk = call.Store().All(db::ChatLine::Table, {channel, partner});
  // The front line is removed before the new one is added, so a talk with 500 stored lines still
  // has 500 afterwards. Only one line goes at a time, so a longer talk would keep its length, not
  // shrink to the limit.
  if (talk.size() >= MessageRoom::KeptLines) {
    call.Remove(FromJson<db::ChatLine>(*talk.front()));
  }
  call.Add(
      db::ChatLine{channel, partner, line.id, line.from, line.to, line.mid, line.type, line.text, line.time});
}

/// Others judge by his last login how long somebody has been away. Whoever comes back may go on without a new one.
void NotePresence(Call& call, bool isPresent) {
  // Edit below needs a row that exists, so a uid without one is passed over.
  if (call.Find<db::UserInfo>(call.uid) == nullptr) {
    return;
  }
  if (isPresent) {
    CountLoginDay(call);
    BeginRewardsAnew(call);
    BeginGiftsAnew(call);
  } else {
    // Written when the connection ends, so time away is counted from the moment of leaving and not
    // from the start of the last session.
    call.Edit<db::UserInfo>(call.uid).last_login = call.Now();
  }
}

// Answers the room's questions out of the world. The callbacks hold the world by reference, so it
// must outlive whoever keeps these settings. Where a callback uses Transact, the work hands its
// result out through a captured local variable, which keeps its initial value until the work sets
// it.
Gate::Settings SettingsFor(World& world) {
  Gate::Settings settings;
  Transact(world, 0, [&](Call& call) {
    // The rows come in the order of their keys and are passed on in that order, which matters
    // because MessageRoom::Restore expects the oldest line of each talk first.
    for (const db::ChatLine* line : call.All<db::ChatLine>()) {
      settings.history.push_back({line->id, line->from, line->to, line->partner == 0, line->mid,
                                  static_cast<int8_t>(line->type), line->text,
                                  static_cast<int32_t>(line->time)});
    }
  });
  settings.accepts = [&world](int64_t uid, const std::string& token) {
    return world.Work([&] {
      // Nothing is committed here, since only the answer to the token check is wanted.
      Transaction transaction(world);
      return Tokens(transaction).IsChatToken(uid, token);
    });
  };
  settings.isResident = [&world](int64_t uid) {
    bool isThere = false;
    Transact(world, uid, [&](Call& call) { isThere = IsNeighbour(call, uid) && IsOnline(call, uid); });
    return isThere;
  };
  settings.isSilenced = [&world](int64_t uid) {
    bool isSilenced = false;
    Transact(world, uid, [&](Call& call) { isSilenced = IsSilenced(call); });
    return isSilenced;
  };
  // The text is parsed, signed and wrapped in an envelope again. If SignedLine gives nothing, the
  // optional stays empty, which tells the room that the line may not go there.
  settings.sign = [&world](int64_t uid, int64_t to, bool isGroup, const std::string& message) {
    std::optional<std::string> signedLine;
    Transact(world, uid, [&](Call& call) {
      if (const auto line = SignedLine(call, to, isGroup, Json::Parse(message))) {
        signedLine = EnvelopeOf(*line);
      }
    });
    return signedLine;
  };
  settings.isMember = [&world](int64_t uid, int64_t group) {
    bool isMember = false;
    Transact(world, uid, [&](Call& call) { isMember = IsInGroup(call, group); });
    return isMember;
  };
  // The order matters: the world knows of the connection before either transaction runs, and
  // FollowConnection runs after NotePresence has done its work on the player's rows.
  settings.onPresence = [&world](int64_t uid, bool isPresent) {
    world.Work([&] { world.SetConnected(uid, isPresent); });
    Transact(world, uid, [&](Call& call) { NotePresence(call, isPresent); });
    Transact(world, uid, [&](Call& call) { FollowConnection(call, isPresent); });
  };
  settings.keep = [&world](MessageRoom::Line& line) {
    // Runs as the sender, whose uid becomes call.uid.
    Transact(world, line.from, [&](Call& call) { KeepLine(call, line); });
  };
  settings.heard = [&world](int64_t from, int64_t resident, const std::string& message) {
    // Runs as the resident, because he is the one who answers; the writer is handed over as an
    // argument.
    Transact(world, resident, [&](Call& call) { AnswerPrivateChat(call, from, Json::Parse(message)); });
  };
  return settings;
}

/// On the port of the last run, where a client that has outlived the server looks for it, unless that is
/// taken.
std::unique_ptr<Gate> OpenGate(World& world) {
  Gate::Settings settings = SettingsFor(world);
  // Make adds the row if there is none yet, which the Edit at the end of this function depends on.
  Transact(world, 0,
           [&](Call& call) { settings.dispatchPort = static_cast<int>(call.Make<db::GatePort>(0).port); });
  std::unique_ptr<Gate> gate;
  try {
    gate = std::make_unique<Gate>(settings);
  } catch (const std::runtime_error&) {
    // Port 0 is the usual way to ask the system for a free port. A failure of this second attempt
    // is not caught here and goes to the caller.
    settings.dispatchPort = 0;
    gate = std::make_unique<Gate>(settings);
  }
  // Stores the port that the gate reports, not the one asked for, as the two differ after the
  // fallback. The next run then tries this one first.
  Transact(world, 0, [&](Call& call) { call.Edit<db::GatePort>(0).port = gate->DispatchPort(); });
  return gate;
}

const ServiceRegistration gateService([](Host& host) -> std::unique_ptr<Service> {
  auto service = OpenGate(host.world);
  // Refers to the gate itself and not to the pointer, so it stays valid when the pointer is
  // returned. The callbacks and the route below use it, so they depend on the returned service
  // staying alive.
  Gate& gate = *service;
  // Set only after the gate is open, because its port may not be known before.
  host.manifest.Set(
      "lyr",
      Json::Object({{"client_hosts", Json::Array({"127.0.0.1:" + std::to_string(gate.DispatchPort())})},
                    {"project_id", 1},
                    {"timeout", 20}}));
  host.world.Work([&] {
    host.world.push = [&gate](int64_t uid, const Json& message) { gate.Push(uid, message.Write()); };
    host.world.hasSlept = [&world = host.world, &gate] {
      Transaction transaction(world);
      WorkAs(transaction, 0, &ForgiveQuietDays);
      // Committed before the clients are dropped, so that those who come back load the changed
      // rows.
      transaction.Commit();
      gate.Drop(0);  // clients come back as after any long sleep of their own, and load all anew
    };
    host.world.say = [&gate](const Speech& speech) {
      gate.Say(speech.from, speech.to, speech.isGroup, speech.message);
    };
  });
  host.Route("/control/gate",
             [&gate](const HttpCall& call) { return Control(gate, Json::Parse(call.body)); });
  return service;
});

}  // namespace
}  // namespace server
