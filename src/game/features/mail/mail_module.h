// MailModule: mails and the texts that they are made of.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/module_manager.h"
#include "util/coordinate.h"

class Json;

class MailModule : public BaseModule {
 public:
  // Texts of a mail from its configuration and the arguments that the server sent.
  static std::string GetLocTitle(int32_t i_mail, const Json& param);
  static std::string GetLocBody(int32_t i_mail, const Json& param);
  /// The arguments of "title" or "subject", by their number.
  static std::map<std::string, std::string> GetParamByKey(std::string_view key, const Json& param);
  /// The place that a mail speaks of.
  static std::optional<Coordinate> TryGetCoordinate(const Json& param);

  // The sender.
  static std::string GetFromName(const Json& from_info);
  static int64_t GetFromUid(const Json& from_info);
  static std::string GetFromUserPortrait(const Json& from_info);
  static std::string GetFromUserPortraitPath(const Json& from_info);
  static std::string GetFromUserIcon(const Json& from_info);
};
