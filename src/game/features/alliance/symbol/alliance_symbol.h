// AllianceSymbolUtils: the pictures that an alliance's symbol is put together from.
#pragma once

#include <array>

namespace AllianceSymbolUtils {

inline constexpr std::array FLAG_IMAGES = {
    "sp_alliance_banner_background_01", "sp_alliance_banner_background_02",
    "sp_alliance_banner_background_03", "sp_alliance_banner_background_01",
    "sp_alliance_banner_background_02", "sp_alliance_banner_background_03"};

inline constexpr std::array PATTERN_IMAGES = {
    "sp_alliance_banner_foreground_01", "sp_alliance_banner_foreground_02",
    "sp_alliance_banner_foreground_03", "sp_alliance_banner_foreground_04",
    "sp_alliance_banner_foreground_05", "sp_alliance_banner_foreground_06",
    "sp_alliance_banner_foreground_07", "sp_alliance_banner_foreground_08",
    "sp_alliance_banner_foreground_09", "sp_alliance_banner_foreground_10",
    "sp_alliance_banner_foreground_11", "sp_alliance_banner_foreground_12"};

}  // namespace AllianceSymbolUtils
