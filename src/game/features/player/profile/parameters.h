// What the windows about a lord are opened with. PlayerModule::ViewPlayerInfo opens anybody's profile.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/json.h"
#include "framework/ui/kit/window_parameter.h"

class CityDatabaseCell;
class UserInfoDatabaseCell;
class UserInfoExtDatabaseCell;

DECLARE_WINDOW(PlayerProfileUIMediator, void);
DECLARE_WINDOW(PlayerChangeNameUIMediator, void);
DECLARE_WINDOW(PlayerChangePortraitUIMediator, void);
DECLARE_WINDOW(UploadCustomIconUIMediator, void);
DECLARE_WINDOW(PowerUpUIMediator, void);
DECLARE_WINDOW(AchievementUIMediator, void);

struct PlayerProfileMoreInfoParameter {
  Json data;  // the answer to "Player:GetInfo": statistics by their keys
};
DECLARE_WINDOW(PlayerProfileMoreInfoUIMediator, std::optional<PlayerProfileMoreInfoParameter>);

/// Any row may be missing.
struct OtherProfileParameter {
  std::shared_ptr<UserInfoDatabaseCell> userInfo;
  std::shared_ptr<UserInfoExtDatabaseCell> userInfoExt;
  std::shared_ptr<CityDatabaseCell> userCity;
  Json data;

  /// With the rows that the client has of that player.
  static OtherProfileParameter Of(int64_t uid, Json data);
};
DECLARE_WINDOW(PlayerProfileOtherUIMediator, OtherProfileParameter);

struct PlayerChangeMottoParameter {
  Delegate<void(const std::string& motto)> callback;  // once the server has agreed
};
DECLARE_WINDOW(PlayerChangeMottoUIMediator, std::optional<PlayerChangeMottoParameter>);

struct UploadCustomIconConfirmParameter {
  std::string path;                              // of the picture on the device
  Delegate<void(const std::string&)> onConfirm;  // gets the portrait's file
};
DECLARE_WINDOW(UploadCustomIconConfirmUIMediator, UploadCustomIconConfirmParameter);

struct LordLevelupParameter {
  int32_t level = 0;
};
DECLARE_WINDOW(PlayerLevelupUIMediator, LordLevelupParameter);
