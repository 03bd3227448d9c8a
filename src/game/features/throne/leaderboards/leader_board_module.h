// LeaderBoardModule: who leads in what, in the player's kingdom and among all kingdoms, as the server last
// told.
//
// Its windows hand it the answers to their requests; it raises a LeaderBoardEvent once it has read one.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/throne/leaderboards/board_data.h"

enum class LeaderBoardType { Kingdom = 0, World = 1 };

/// Something that alliances or players are ranked by.
struct LeaderBoardCategory {
  const char* key;       // what windows call it
  const char* wireKey;   // what the server calls it
  const char* titleKey;  // the text over its board
  const char* valueKey;  // the text over its scores
  bool isOfAlliances;
};

class LeaderBoardModule : public BaseModule {
 public:
  static constexpr const char* ALLIANCE_BATTLE_POWER = "Alliance_battle_power";
  static constexpr const char* ALLIANCE_ECONOMIC_POWER = "Alliance_economic_power";
  static constexpr const char* ALLIANCE_TROOPS_KILLED = "Alliance_troops_killed";
  static constexpr const char* USER_BATTLE_POWER = "User_battle_power";
  static constexpr const char* USER_ECONOMIC_POWER = "User_economic_power";
  static constexpr const char* USER_TROOPS_KILLED = "User_troops_killed";
  static constexpr const char* USER_LORD_LEVEL = "User_lord_level";
  static constexpr const char* USER_STRONGHOLD_LEVEL = "User_stronghold_level";

  // What the server calls them, for alliances and players alike.
  static constexpr const char* BATTLE_POWER = "battle_power";
  static constexpr const char* ECONOMIC_POWER = "economic_power";
  static constexpr const char* TROOPS_KILLED = "troops_killed";
  static constexpr const char* LORD_LEVEL = "lord_level";
  static constexpr const char* STRONGHOLD_LEVEL = "stronghold_level";

  /// In the order of the tiles: those of alliances come first.
  static constexpr std::array<LeaderBoardCategory, 8> Categories{{
      {ALLIANCE_BATTLE_POWER, BATTLE_POWER, "leaderboard_alliance_battle", "id_battle_power", true},
      {ALLIANCE_ECONOMIC_POWER, ECONOMIC_POWER, "leaderboard_alliance_economic", "id_economic_power", true},
      {ALLIANCE_TROOPS_KILLED, TROOPS_KILLED, "leaderboard_alliance_kills", "id_kills", true},
      {USER_BATTLE_POWER, BATTLE_POWER, "leaderboard_solo_battle", "id_battle_power", false},
      {USER_ECONOMIC_POWER, ECONOMIC_POWER, "leaderboard_solo_economic", "id_economic_power", false},
      {USER_TROOPS_KILLED, TROOPS_KILLED, "leaderboard_solo_kills", "id_kills", false},
      {USER_LORD_LEVEL, LORD_LEVEL, "leaderboard_solo_commander", "id_level", false},
      {USER_STRONGHOLD_LEVEL, STRONGHOLD_LEVEL, "leaderboard_solo_hq", "id_level", false},
  }};
  /// By its key; null for an unknown one.
  static const LeaderBoardCategory* FindCategory(std::string_view key);

  /// Who leads, by wire key; null where nobody does.
  template <class Data>
  using Leaders = OrderedMap<std::string, std::shared_ptr<Data>>;

  void OnRegister() override;

  // Requests.
  SentRequest SendGetAllRankRequest(const Lockable& lockable, std::any userData = {}) const;
  SentRequest SendGetAllRankForGlobalRequest(const Lockable& lockable, std::any userData = {}) const;
  SentRequest SendGetUserRankRequest(const std::string& category, const Lockable& lockable,
                                     std::any userData = {}) const;
  SentRequest SendGetUserRankForGlobalRequest(const std::string& category, const Lockable& lockable,
                                              std::any userData = {}) const;
  SentRequest SendGetAllianceRankRequest(const std::string& category, const Lockable& lockable,
                                         std::any userData = {}) const;
  SentRequest SendGetAllianceRankForGlobalRequest(const std::string& category, const Lockable& lockable,
                                                  std::any userData = {}) const;

  // Their answers: of both overviews, of both rankings of alliances, of both rankings of players.
  void OnResponse(bool ok, const BaseServiceResponse& response);
  void OnAllianceRequestResponse(bool ok, const BaseServiceResponse& response);
  void OnUserRequestResponse(bool ok, const BaseServiceResponse& response);

  /// The last overview in the order of the categories. They also fill the maps below, which have all
  /// categories.
  std::vector<std::shared_ptr<AllianceBoardData>> GetAllianceBoardList();
  std::vector<std::shared_ptr<UserBoardData>> GetUserBoardList();
  const Leaders<AllianceBoardData>& AlliancDataMap() const { return _allianceDataMap; }
  const Leaders<UserBoardData>& UserDataMap() const { return _userDataMap; }

  /// The last ranking of alliances, and of players. The own place is null without one.
  const std::vector<AllianceBoardData>& AllianceDataList() const { return _allianceDataList; }
  const std::shared_ptr<AllianceBoardData>& MyAllianceData() const { return _myAllianceData; }
  const std::vector<UserBoardData>& UserDataList() const { return _userDataList; }
  const std::shared_ptr<UserBoardData>& MyRankData() const { return _myRankData; }

  /// The categories' titles in the language in which the game has started.
  const std::vector<std::string>& CategoryTitleList() const { return _categoryTitleList; }

  /// The place of a wire key among its kind, from 1; 0 for an unknown one.
  static int GetAllianceDataPriority(std::string_view category);
  static int GetUserDataPriority(std::string_view category);
  /// Negative when the first wire key comes before the second, 0 when they are equals.
  static int AllianceDataCompare(std::string_view a, std::string_view b);
  static int UserDataCompare(std::string_view a, std::string_view b);

  void ClearAllRankData();
  void ClearAllianceRankData();
  void ClearPlayerRankData();
  /// Leaves every category without a leader.
  void ResetAllianceDataMap();
  void ResetUserDataMap();

 private:
  void InitCategoryTitles();

  std::vector<std::string> _categoryTitleList;
  Leaders<AllianceBoardData> _allianceDic;
  Leaders<UserBoardData> _userDic;
  Leaders<AllianceBoardData> _allianceDataMap;
  Leaders<UserBoardData> _userDataMap;
  std::shared_ptr<AllianceBoardData> _myAllianceData;
  std::vector<AllianceBoardData> _allianceDataList;
  std::shared_ptr<UserBoardData> _myRankData;
  std::vector<UserBoardData> _userDataList;
};
