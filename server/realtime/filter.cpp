// The filter service: it masks a few words in a player's line, and passes the line on in his name.
#include <algorithm>
#include <array>

#include "server/features/chat/chat.h"
#include "server/host/host.h"
#include "server/host/tokens.h"
#include "server/rules/world_setup.h"
#include "server/world/transaction.h"

namespace server {
namespace {

constexpr std::array<std::string_view, 4> RudeWords{"idiot", "fool", "coward", "stupid"};

std::string Masked(std::string text) {
  const auto lower = [](unsigned char letter) { return std::tolower(letter); };
  for (const std::string_view word : RudeWords) {
    while (const auto found = std::ranges::search(text, word, {}, lower)) {
      std::ranges::fill(found, '*');
    }
  }
  return text;
}

/// False for a line that its writer may not send.
bool PassOn(Call& call, bool isGroup, const Json& params) {
  const int64_t channel = params["channel_id"].AsLong();
  auto line = SignedLine(call, channel, isGroup, params["msg"]);
  if (!line || IsSilenced(call)) {
    return false;
  }
  line->Set("text", Masked((*line)["text"].AsText()));
  SendLine(call, channel, isGroup, *line);
  return true;
}

const ServiceRegistration filterService([](Host& host) -> std::unique_ptr<Service> {
  host.manifest.Set("lyr_check_url", host.address + "/filter");
  host.Route("/filter", [&world = host.world](const HttpCall& http) {
    const Json request = Json::Parse(http.body);
    bool isPassedOn = false;
    Transact(world, 0, [&](Call& call) {
      Call writer = call.As(Tokens(call.Store()).OwnerOf(request["params"]["token"].AsText()));
      isPassedOn = PassOn(writer, request["method"].AsText() == "send_broadcast_msg", request["params"]);
    });
    return HttpAnswer{.status = isPassedOn ? 200 : 403, .body = "{}"};
  });
  return nullptr;
});

}  // namespace

}  // namespace server
