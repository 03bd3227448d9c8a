// IOConstant: which game server the client talks to. A request takes SERVER_URL when it is built.
#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace IOConstant {

/// Base address by environment; all end in "/". The client itself uses "default", which GAME_SERVER in the
/// environment replaces.
const std::map<std::string, std::string>& SERVERS();

// What the manifest hands out; empty until then.
inline std::string Redirect;
inline std::string ServerBaseAddress;
inline int64_t KeepAliveTime = 0;  // seconds; 0 means no keep-alive requests

std::string BASE_URL();
std::string GetBaseUrl();
std::string KEEP_ALIVE_URL();
std::string SERVER_URL();
std::string ASSET_URL();
std::string CUSTOM_ICON_URL();
std::string REMOTE_CONFIGS_URL();
std::string REMOTE_DEV_CONFIGS_URL();

}  // namespace IOConstant
