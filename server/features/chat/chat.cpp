// Chat messages as they travel, and what the neighbours have to say.
#include "server/features/chat/chat.h"

#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/chat_options.h"
#include "server/db/kingdom_lookup.h"
#include "server/db/neighbour.h"
#include "server/db/user_info.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/player/vip.h"
#include "server/world/transaction.h"

namespace server {
namespace {

/// The values of a line's mod_type.
enum ModType { NoModerator = 0, AsModerator = 1, ToModerator = 2 };

// Even 140 letters of four bytes each take only 560 bytes, so this leaves ample room for what a
// client lets through.
constexpr size_t LongestLine = 2048;  // bytes; clients let a player type 140 letters

/// As the speaker's own client would write it.
Json LineOf(Call& call, int64_t channel, const std::string& text) {
  // Everything but the channel and the text comes from the speaker's stored data, so the Call must
  // be that of the speaker. Ids and times travel as text, while the VIP level stays a number.
  const auto& speaker = call.Get<db::UserInfo>(call.uid);
  const auto* alliance = call.Find<db::Alliance>(speaker.alliance_id);
  const int64_t vip = ActiveVipLevel(call);
  return Json::Object({{"uid", std::to_string(speaker.uid)},
                       {"source_channel", std::to_string(speaker.chat_channel)},
                       {"target_channel", std::to_string(channel)},
                       {"timestamp", std::to_string(call.Store().NowInMilliseconds())},
                       {"kid", std::to_string(speaker.kid)},
                       {"allianceId", std::to_string(speaker.alliance_id)},
                       {"name", speaker.name},
                       {"full_name", alliance ? "[" + alliance->acronym + "] " + speaker.name : speaker.name},
                       {"portrait", speaker.portrait},
                       {"custom_portrait", speaker.icon},
                       {"language", speaker.language},
                       {"vip", vip},
                       {"vip_active", vip > 0},
                       {"mod_type", int{NoModerator}},
                       {"is_system", false},
                       {"text", text}});
}

// Only the names change. The uid and the portrait in the line remain those of the player behind
// the moderator.
void SpeakAsModerator(Json& line, const std::string& name) {
  line.Set("mod_type", int{AsModerator});
  line.Set("name", name);
  line.Set("full_name", name);
}

/// The kingdom's chat is not empty when the first player opens it.
void GreetKingdom(Call& call) {
  for (const int64_t uid : Neighbours(call)) {
    if (const auto& user = call.Get<db::UserInfo>(uid); !user.signature.empty()) {
      Call neighbour = call.As(uid);
      SayInGroup(neighbour, call.Get<db::KingdomLookup>(user.kid).chat_channel, user.signature);
    }
  }
}

const OnNewWorld greetKingdom(&GreetKingdom);

/// Whether the player's kingdom or his alliance suits.
template <class Suits>
bool IsOfOwnSide(Call& call, const Suits& suits) {
  // Each row may be absent: a uid without a user belongs to no side, and a player without an
  // alliance is judged by his kingdom alone. The test is called with both kinds of row, so it has
  // to be generic and use fields that both have.
  const auto* player = call.Find<db::UserInfo>(call.uid);
  const auto* kingdom = player ? call.Find<db::KingdomLookup>(player->kid) : nullptr;
  const auto* alliance = player ? call.Find<db::Alliance>(player->alliance_id) : nullptr;
  return (kingdom && suits(*kingdom)) || (alliance && suits(*alliance));
}

}  // namespace

// SignedLine and AnswerPrivateChat read incoming messages along this same path, cmds, first entry,
// payload, so the shape must stay the same in all three.
std::string EnvelopeOf(const Json& line) {
  const Json command = Json::Object({{"cmd", "chat_message"}, {"payload", line}});
  return Json::Object({{"cmds", Json::Array({command})}}).Write();
}

// Builds a new line and takes over only the text, the times and the wish for a moderator's role
// from the client's message. Name, kingdom and alliance come from the database, whatever the
// client wrote. Gives nothing if the line may not be sent.
std::optional<Json> SignedLine(Call& call, int64_t channel, bool isGroup, const Json& message) {
  const Json& written = message["cmds"][0]["payload"];
  const std::string text = written["text"].AsText();
  const auto* writer = call.Find<db::UserInfo>(call.uid);
  // For a private line the channel is looked up as the uid of the reader; for a group it must be
  // the chat of the writer's own kingdom or alliance. A push channel is not enough, since nobody
  // writes there.
  const auto* reader = isGroup ? nullptr : call.Find<db::UserInfo>(channel);
  const bool isForSomebody = isGroup ? IsOwnChat(call, channel) : reader != nullptr;
  if (!writer || !isForSomebody || text.empty() || text.size() > LongestLine) {
    return std::nullopt;
  }
  Json line = LineOf(call, channel, text);
  // A client knows by its time a line that comes twice, or by its first time one that was sent again. One
  // from the future would stay the latest for good.
  for (const char* key : {"timestamp", "first_timestamp"}) {
    // Times count in milliseconds, so up to a minute ahead is accepted. Otherwise the line keeps
    // the server's timestamp, and first_timestamp is left out.
    if (const int64_t time = written[key].AsLong();
        time > 0 && time < call.Store().NowInMilliseconds() + 1000 * Minute) {
      line.Set(key, std::to_string(time));
    }
  }
  const int asked = written["mod_type"].AsInt();
  // The wish counts only if the database agrees: the writer must be a moderator himself, or the
  // reader must be one. A group has no single reader, so ToModerator is never granted there. A
  // refused wish leaves an ordinary line.
  if (asked == AsModerator && writer->is_mod == 1) {
    SpeakAsModerator(line, writer->mod_name);
  } else if (asked == ToModerator && reader && reader->is_mod == 1) {
    line.Set("mod_type", int{ToModerator});
  }
  return line;
}

void SendLine(Call& call, int64_t channel, bool isGroup, const Json& line) {
  call.Store().Say({call.Get<db::UserInfo>(call.uid).chat_channel, channel, isGroup, EnvelopeOf(line)});
}

void SayInGroup(Call& call, int64_t channel, const std::string& text) {
  SendLine(call, channel, true, LineOf(call, channel, text));
}

void SayToPlayer(Call& call, int64_t uid, const std::string& text) {
  const int64_t channel = call.Get<db::UserInfo>(uid).chat_channel;
  SendLine(call, channel, false, LineOf(call, channel, text));
}

/// The group itself is the sender, since the gate gives nobody his own lines back.
void PostNotice(Call& call, int64_t channel, const std::string& command, const Json& param) {
  // The command and its parameters are written out as JSON and travel as the text of an ordinary
  // line, so a reader has to parse that text once more.
  Json line = LineOf(call, channel, Json::Object({{"cmd", command}, {"param", param}}).Write());
  line.Set("is_system", true);
  call.Store().Say({channel, channel, true, EnvelopeOf(line)});
}

void TellAlliance(Call& call, const std::string& command, const Json& param) {
  if (const auto* alliance = call.Find<db::Alliance>(call.Get<db::UserInfo>(call.uid).alliance_id)) {
    PostNotice(call, alliance->chat_channel, command, param);
  }
}

bool IsSilenced(Call& call) {
  const auto* writer = call.Find<db::UserInfo>(call.uid);
  // mute_time is the moment at which the silence ends; at that very second the player may write
  // again.
  return writer && writer->mute_time > call.Now();
}

bool IsOwnChat(Call& call, int64_t channel) {
  return IsOfOwnSide(call, [channel](const auto& side) { return side.chat_channel == channel; });
}

// Wider than IsOwnChat, since it also admits the push channels of the kingdom and the alliance.
// SignedLine uses the narrower test.
bool IsInGroup(Call& call, int64_t channel) {
  return IsOwnChat(call, channel) ||
         IsOfOwnSide(call, [channel](const auto& side) { return side.push_channel == channel; });
}

bool IsChatFilterOn(Call& call) {
  // The options are one row under the key 0. As long as it does not exist, the filter is off.
  const auto* options = call.Find<db::ChatOptions>(0);
  return options && options->is_filter_on;
}

void AnswerPrivateChat(Call& call, int64_t writer, const Json& message) {
  // The Call is that of the neighbour who answers, and writer is the one who asked. A message
  // without commands gets no answer, as the first one is read below.
  if (AreNeighboursStill(call) || message["cmds"].Items().empty()) {
    return;
  }
  const Json& question = message["cmds"].Items().front()["payload"];
  Json line = LineOf(call, writer, call.Get<db::Neighbour>(call.uid).answer);
  // The writer's clock may be a little ahead, and clients sort the lines by their times.
  const int64_t now = line["timestamp"].AsLong();
  const int64_t next = question["timestamp"].AsLong() + 1;
  // The answer sorts right behind the question. At a server time of 5000, a question from 9000 is
  // answered at 9001 and one from 1000 at 5000; beyond 65000 the answer does not go.
  line.Set("timestamp", std::to_string(std::clamp(next, now, now + 1000 * Minute)));
  const int asked = question["mod_type"].AsInt();
  // The roles are mirrored: who wrote to a moderator is answered by one, and who wrote as a
  // moderator gets a line addressed to one.
  if (asked == ToModerator) {
    SpeakAsModerator(line, call.Get<db::UserInfo>(call.uid).mod_name);
  } else if (asked == AsModerator) {
    line.Set("mod_type", int{ToModerator});
  }
  SendLine(call, writer, false, line);
}

}  // namespace server
