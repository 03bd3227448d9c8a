// AllianceLogModule: what the lines of an alliance's log look like and say. The server keeps the lines.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/json.h"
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
    CategoryType category;
    std::string type;
    Json data;         // the values for its text
    int64_t time = 0;  // seconds since 1970
    Json pos;          // "k", "x" and "y" of where it has happened; null for no place

    static AllianceLogPageData Of(CategoryType category, const Json& line);
  };

  static constexpr size_t LOG_COUNT_PER_REQUEST = 20;

  /// Null for an unknown type.
  static const AllianceLogConfig* GetConfigData(std::string_view type);
  static std::string TextOf(const AllianceLogPageData& line, const AllianceLogConfig& config);
  /// Pages count from 1.
  SentRequest SendGetLogRequest(CategoryType category, int64_t page, const Lockable& lockable) const;

  /// Of the log window that was opened last, which its lines close.
  int RuntimeId = 0;
};
