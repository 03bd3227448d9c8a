// Names and places of the social platforms.
#include "sdk/pl_user.h"

#include <cctype>

// Maps a platform to its name and to the field of PLUser that holds its identity. A number outside
// the enumeration falls through both switches and gives "unknown" or null, so a new platform needs
// a case in each.
std::string PLAccountTypeExtension::lowercaseToString(PLAccountType type) {
  switch (type) {
    case PLAccountType::Facebook:
      return "facebook";
    case PLAccountType::Wechat:
      return "wechat";
    case PLAccountType::VK:
      return "vk";
    case PLAccountType::GooglePlus:
      return "google";
    case PLAccountType::GameCenter:
      return "gamecenter";
  }
  return "unknown";
}

std::string PLAccountTypeExtension::uppercaseToString(PLAccountType type) {
  std::string name = lowercaseToString(type);
  for (char& letter : name) {
    letter = static_cast<char>(std::toupper(letter));
  }
  return name;
}

std::optional<PLUserSocialData>* PLUser::SocialData(PLAccountType type) {
  switch (type) {
    case PLAccountType::Facebook:
      return &FacebookSocialData;
    case PLAccountType::Wechat:
      return &WechatSocialData;
    case PLAccountType::VK:
      return &VKSocialData;
    case PLAccountType::GooglePlus:
      return &GoogleSocialData;
    case PLAccountType::GameCenter:
      return &GamecenterSocialData;
  }
  return nullptr;
}

const std::optional<PLUserSocialData>* PLUser::SocialData(PLAccountType type) const {
  // The cast is allowed because the other overload only picks an address and writes nothing; the
  // return type makes the result const again. This keeps the switch in one place.
  return const_cast<PLUser*>(this)->SocialData(type);
}
