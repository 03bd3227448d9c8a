// The player's account on the publisher's side.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// The social platforms, with the numbers that the passport knows them by.
enum class PLAccountType { Facebook = 10, Wechat = 11, VK = 12, GooglePlus = 13, GameCenter = 14 };

namespace PLAccountTypeExtension {
/// "facebook", as the native kit knows it.
std::string lowercaseToString(PLAccountType type);
/// "FACEBOOK", as account screens show it.
std::string uppercaseToString(PLAccountType type);
}  // namespace PLAccountTypeExtension

/// One identity on a social platform. The names of the fields travel.
struct PLUserSocialData {
  std::string id;
  std::string name;
  std::string email;
};

struct PLUser {
  std::string UserId;
  std::string UserName;
  std::string UserEmail;
  std::string UserPhoneNumber;
  int64_t UserIdCreateTs = 0;  // Unix milliseconds
  std::string SessionKey;
  // None while the account isn't bound to the platform.
  std::optional<PLUserSocialData> FacebookSocialData;
  std::optional<PLUserSocialData> GoogleSocialData;
  std::optional<PLUserSocialData> VKSocialData;
  std::optional<PLUserSocialData> GamecenterSocialData;
  std::optional<PLUserSocialData> WechatSocialData;

  /// The field of a platform; null for an unknown one.
  std::optional<PLUserSocialData>* SocialData(PLAccountType type);
  const std::optional<PLUserSocialData>* SocialData(PLAccountType type) const;
  std::string ToString() const { return "UserId = " + UserId + ", UserName = " + UserName; }
};
