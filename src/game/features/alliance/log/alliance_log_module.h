// AllianceLogModule: what the lines of an alliance's log look like and say. The server keeps the lines.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "data/db/alliance_answers.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class AllianceLogModule : public BaseModule {
 public:
  enum class CategoryType {
    CATEGORY_BATTLE = 1,
    CATEGORY_MEMBER,
    CATEGORY_BUILDING,
    CATEGORY_TECH,
    CATEGORY_STORE,
    CATEGORY_EVENT,
  };
  enum class LogColor { RED, GREEN, BLUE, GREY };
  /// What a value of a line is, if it isn't plain.
  enum class ParamType { none, allianceBuilding, researchKey, storeItem };

  struct AllianceLogConfig {
    std::string_view type;
    const char* logIcon;
    LogColor bgColor;
    ParamType paramType = ParamType::none;
    size_t paramIndex = 0;
  };

  /// A line, with the category of the list that shows it.
  struct AllianceLogPageData {
    AllianceLogCellData cellData;
    CategoryType category;
  };

  /// The keys of a category's texts are its prefix and the line's type.
  struct LogCategory {
    CategoryType type;
    const char* keyPrefix;
  };
  static constexpr const char* ALLIANCE_BATTLE = "alliance_log_battle_";
  static constexpr const char* ALLIANCE_MEMBER = "alliance_log_member_";
  static constexpr const char* ALLIANCE_BUILDING = "alliance_log_building_";
  static constexpr const char* ALLIANCE_TECH = "alliance_log_tech_";
  static constexpr const char* ALLIANCE_STORE = "alliance_log_store_";
  static constexpr const char* ALLIANCE_EVENT = "alliance_log_event_";
  static constexpr LogCategory CategoryMap[] = {
      {CategoryType::CATEGORY_BATTLE, ALLIANCE_BATTLE},     {CategoryType::CATEGORY_MEMBER, ALLIANCE_MEMBER},
      {CategoryType::CATEGORY_BUILDING, ALLIANCE_BUILDING}, {CategoryType::CATEGORY_TECH, ALLIANCE_TECH},
      {CategoryType::CATEGORY_STORE, ALLIANCE_STORE},       {CategoryType::CATEGORY_EVENT, ALLIANCE_EVENT}};

  static constexpr size_t LOG_COUNT_PER_REQUEST = 20;

  /// Null for an unknown type.
  static const AllianceLogConfig* GetConfigData(std::string_view type);
  static std::string TextOf(const AllianceLogPageData& line, const AllianceLogConfig& config);
  /// Pages count from 1.
  SentRequest SendGetLogRequest(CategoryType category, int64_t page, const Lockable& lockable) const;

  /// Of the log window that was opened last, which its lines close.
  int RuntimeId = 0;
};
