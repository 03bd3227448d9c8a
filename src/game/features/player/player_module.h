// PlayerModule: who the local player is, the player's own rows, and what is asked about players.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"

class AllianceDatabaseCell;
class AllianceExtDatabaseCell;
class CityDatabaseCell;
class CityExtDatabaseCell;
class CityTileDatabaseCell;
class KingdomLookupDatabaseCell;
class UserInfoDatabaseCell;
class UserInfoExtDatabaseCell;
struct MessageBoxOneParameter;
struct MessageBoxTwoParameter;

class PlayerModule : public BaseModule {
 public:
  // Identity. The ids are 0 before login; the last known ones stay on the device, so that reports can be
  // tagged.
  int64_t Uid() const { return _uid; }
  void SetUid(int64_t uid);
  int64_t Kvid() const { return _kvid; }
  void SetKvid(int64_t kvid);
  static int64_t CACHED_UID();
  static int64_t CACHED_KVID();
  int64_t KvidCreateTs = 0;
  std::string PassportSessionKey;

  // From the manifest and the login answer.
  int32_t LastNotifyLevel = 0;  // the last level whose popup the player has seen
  bool ProfanityFilter = false;
  std::string ProfanityURL;
  bool AllianceJoined = false;  // ever

  // The player's own rows; null while there is none.
  const std::shared_ptr<UserInfoDatabaseCell>& UserInfo() const;
  const std::shared_ptr<UserInfoExtDatabaseCell>& UserInfoExt() const;
  const std::shared_ptr<CityDatabaseCell>& City() const;
  const std::shared_ptr<CityExtDatabaseCell>& CityExt() const;
  const std::shared_ptr<KingdomLookupDatabaseCell>& Kingdom() const;

  int64_t Kid() const;
  int32_t StrongholdLevel() const;  // 1 without a stronghold
  std::shared_ptr<CityTileDatabaseCell> Stronghold() const;
  std::shared_ptr<CityTileDatabaseCell> Wall() const;
  int32_t MaxProtectLevel() const;
  bool IsPay() const;

  int64_t AllianceID() const;
  bool IsInAllince() const { return AllianceID() > 0; }
  std::shared_ptr<AllianceDatabaseCell> Alliance() const;
  std::shared_ptr<AllianceExtDatabaseCell> AllianceExt() const;
  bool IsR4orAbove() const;
  bool IsR5orAbove() const;
  /// Whether the player may send another member's troops home.
  bool CanRepatriateOther(int64_t otherUid) const;

  // Rules for new players; the first one may say what is against it.
  bool CheckTransferKingdom(bool showToast) const;
  /// Queues the popup of the next level that the player hasn't seen.
  void CheckLordLevelup();
  /// Offers another place to a player whose city was destroyed.
  void CheckCityAway();
  MessageBoxOneParameter GetReplaceOpenParameter();
  void SendRandomPlaceCity();
  /// The box that asks to allow notifications; from now on the player counts as asked.
  MessageBoxTwoParameter GetNotificationParameter();

  // Other players.
  using OnAnswer = Delegate<void(const BaseServiceResponse&)>;
  using OnPlayer = Delegate<void(const std::shared_ptr<UserInfoDatabaseCell>&)>;
  using OnResult = Delegate<void(bool, const BaseServiceResponse&)>;
  void GetPlayerInfo(int64_t uid, Ref<engine::RectTransform> lockable, OnAnswer onsuccess);
  /// At once when the player is known; null when the server doesn't know him either.
  void GetPlayerInfo(int64_t uid, OnPlayer onsuccess);
  void RequestPlayerInfo(int64_t uid, OnPlayer onsuccess);
  /// Opens the player's profile.
  void ViewPlayerInfo(int64_t uid, Ref<engine::RectTransform> lockable);

  // Requests for the local player.
  void SetLanguage(const std::string& language, OnResult callback);
  void UpdateSignature(const std::string& signature, OnResult callback);
  void CheckCityName(const std::string& name);
  void SendNotifyPlayerLevelup(int32_t level);
  void SendChangeEquipGroup(int32_t group, Ref<engine::RectTransform> lockable);
  void LoadCodeExchange(const std::string& code);
  void LoadDeepLinkExchange(const std::string& code);

  void OnRegister() override;
  void OnRemove() override;
  /// Forgets the rows, which may be those of an earlier user.
  void Release() override;

 private:
  /// The player's rank in the alliance, below 0 without one.
  int32_t TitleOf(int64_t uid) const;

  void CheckSystemNotification();
  void RandomPlaceCity();
  void ListenToAnswers();
  void OnCityReplaceCallback(bool success, const BaseServiceResponse& response);
  void OnNotifyPlayerLevelupCallback(bool success, const BaseServiceResponse& response);
  void OnResponseCallback(bool success, const BaseServiceResponse& response);
  void OnPlayerGetInfoCallback(bool success, const BaseServiceResponse& response);
  void OnPlayerChangeGroupCallBack(bool success, const BaseServiceResponse& response);

  void OnLoggedIn(const IEvent& event);
  void OnCityChanged(const std::shared_ptr<CityDatabaseCell>& row);
  void OnUserInfoChanged(const std::shared_ptr<UserInfoDatabaseCell>& row);
  void OnCityTileChanged(const std::shared_ptr<CityTileDatabaseCell>& row);

  int64_t _uid = 0;
  int64_t _kvid = 0;
  mutable std::shared_ptr<UserInfoDatabaseCell> _userInfo;
  mutable std::shared_ptr<UserInfoExtDatabaseCell> _userExtInfo;
  mutable std::shared_ptr<CityDatabaseCell> _city;
  mutable std::shared_ptr<CityExtDatabaseCell> _cityExt;
  mutable std::shared_ptr<KingdomLookupDatabaseCell> _kingdom;
  mutable int32_t _maxProtectedLevel = -1;
  bool _loggedIn = false;
  std::vector<int32_t> _alreadyDisplay;  // levels whose popup was queued
};
