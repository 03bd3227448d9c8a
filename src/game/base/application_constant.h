// Payment channels of the builds, sent with purchases and account binding.
#pragma once

namespace ApplicationConstant {
inline constexpr const char* TAV_GOOGLEPLAY = "tav_googleplay";
inline constexpr const char* TAV_IOSGLOBAL = "tav_iosglobal";
inline constexpr const char* TAV_IOSCN = "tav_ioscn";
inline constexpr const char* TAV_IOSWECHAT = "tav_ioswechat";
}  // namespace ApplicationConstant
