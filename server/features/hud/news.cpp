/*
 * Pushes a text's key and its parameters, as JSON, to the audience of one kingdom.
 */
#include "server/features/hud/news.h"

namespace server {

void Proclaim(Call& call, int64_t kid, std::string_view text, const std::vector<std::string>& param) {
  call.Push(Audience::Kingdom(kid), "announcement_gannet_with_key",
            Json::Object({{"key", text}, {"param", ToJson(param)}}));
}

}  // namespace server
