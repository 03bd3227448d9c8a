// For scripts: the engine's clocks, log, built-in assets and web requests.
#include "engine/animation/animation_clip.h"
#include "engine/assets/resources.h"
#include "engine/assets/text_asset.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/web/web_client.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/server_time.h"
#include "game/shell/lua/runtime/lua_binding.h"

namespace {

// Gives scripts direct calls to the engine's time and log functions, getters for loaded assets,
// and a download object that they poll. WWW::Start checks the address and sends the request, and
// the returned object holds the running exchange. A script then waits until isDone is true, and
// reads error before it relies on text.
const LuaBinding clocks = LuaBinding("Time")
                              .Function("time", &engine::Time::Now)
                              .Function("deltaTime", &engine::Time::Delta)
                              .Function("frameCount", &engine::Time::FrameCount)
                              .Function("realtimeSinceStartup", &engine::Time::RealSinceStartup)
                              .OfInstance("serverTime", &ServerTime::ServerTimestampInMilliseconds);

// The kind is a template argument so that each instance is a plain function taking only the text,
// whose address can be bound under its own name.
template <engine::LogKind Kind>
void WriteEngineLog(const std::string& text) {
  engine::Log(Kind, text);
}

const LuaBinding debug = LuaBinding("Debug")
                             .Function("Log", &WriteEngineLog<engine::LogKind::Message>)
                             .Function("LogWarning", &WriteEngineLog<engine::LogKind::Warning>)
                             .Function("LogError", &WriteEngineLog<engine::LogKind::Error>);

const LuaBinding resources = LuaBinding("Resources").Function("Load", &engine::Resources::Load);

const LuaBinding asset = LuaBinding::Of<engine::Asset>("Asset").Property("name", &engine::Asset::Name);

const LuaBinding textAsset = LuaBinding::Of<engine::TextAsset>("TextAsset", "Asset")
                                 .Property("text", &engine::TextAsset::Text)
                                 .Property("bytes", &engine::TextAsset::Bytes);

// Both are data members of the clip, read through lambdas without setters, so scripts can't assign
// to them here.
const LuaBinding clip =
    LuaBinding::Of<engine::AnimationClip>("AnimationClip", "Asset")
        .Property("length", [](const engine::AnimationClip& self) { return self.length; })
        .Property("isLooping", [](const engine::AnimationClip& self) { return self.loop; });

/// A download. Scripts reach the game's content server with it, and no other machine.
struct WWW {
  // Shared, so copies of a WWW follow the same download. Start fills it, and the methods below use
  // it without a null check.
  std::shared_ptr<engine::WebExchange> exchange;

  static WWW Start(const std::string& url) {
    const std::string& server = AssetBundleSynchro::Instance().RemoteCDN;
    // The slash is part of the comparison: with server S, "S/a" passes and "Sx/a" doesn't. An
    // empty server is refused first, since the prefix would then be a mere "/".
    if (server.empty() || !url.starts_with(server + "/")) {
      throw std::invalid_argument("not an address of the content server");
    }
    return {engine::WebClient::Instance().Send({.url = url})};
  }

  bool IsDone() const { return exchange->IsDone(); }
  float Progress() const { return exchange->Progress(); }
  // Empty until the download is done. Afterwards it is the body whatever the status, so a failed
  // request may give text too.
  std::string Text() const { return IsDone() ? exchange->Response().body : ""; }
  std::optional<std::string> Error() const {
    // Nothing is returned both while the download runs and after status 200, so a missing error
    // means success only once isDone is true. Other codes count as errors, 204 included.
    if (!IsDone() || exchange->Response().status == 200) {
      return std::nullopt;
    }
    const engine::WebResponse& response = exchange->Response();
    // Status 0 has no status line to show, so the exchange's own error text is used. Otherwise 404
    // with "Not Found" gives "404 Not Found".
    return response.status == 0 ? response.error
                                : std::to_string(response.status) + " " + response.statusText;
  }
};

const LuaBinding web = LuaBinding::Of<WWW>("WWW")
                           .Function("New", &WWW::Start)
                           .Function("ContentServer", [] { return AssetBundleSynchro::Instance().RemoteCDN; })
                           .Property("isDone", &WWW::IsDone)
                           .Property("progress", &WWW::Progress)
                           .Property("text", &WWW::Text)
                           .Property("error", &WWW::Error);

}  // namespace
