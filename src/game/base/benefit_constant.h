// Where benefits come from and how their values are shown.
#pragma once

namespace BenefitSourceConstant {
// Texts that tell the origins of benefits apart, and in a second group the forms of their values.
// Each BENEFIT_TRACE_ text is the rest of its constant's name in lower case; keep to that when
// adding one.
inline constexpr const char* BENEFIT_TRACE_SKILL = "skill";
inline constexpr const char* BENEFIT_TRACE_ITEM = "item";
inline constexpr const char* BENEFIT_TRACE_TALENT = "talent";
// Research and tech are two separate sources with texts of their own; one doesn't stand for the
// other.
inline constexpr const char* BENEFIT_TRACE_RESEARCH = "research";
inline constexpr const char* BENEFIT_TRACE_TECH = "tech";
inline constexpr const char* BENEFIT_TRACE_BUILDING = "building";
inline constexpr const char* BENEFIT_TRACE_VIP = "vip";
inline constexpr const char* BENEFIT_TRACE_TITLE = "title";
inline constexpr const char* BENEFIT_TRACE_EQUIPMENT = "equipment";
// Begins with the whole text of BENEFIT_TRACE_EQUIPMENT, as "building_badge" does with "building",
// so a test for a prefix would mix them up.
inline constexpr const char* BENEFIT_TRACE_EQUIPMENT_SUIT = "equipment_suit";
inline constexpr const char* BENEFIT_TRACE_USER_GEM = "user_gem";
inline constexpr const char* BENEFIT_TRACE_BUILDING_BADGE = "building_badge";
inline constexpr const char* BENEFIT_TRACE_BEAST_STUDY = "beast_study";
inline constexpr const char* BENEFIT_TRACE_MONTH_CARD = "month_card";
inline constexpr const char* BENEFIT_TRACE_TIMER_BUFF = "timer_buff";
inline constexpr const char* BENEFIT_TRACE_ALLIANCE_FORTRESS = "alliance_fortress";
inline constexpr const char* BENEFIT_TRACE_MINI_WONDER = "mini_wonder";
inline constexpr const char* BENEFIT_TRACE_LEVEL = "level";
// Names a property and not a source, hence no BENEFIT_TRACE_ prefix.
inline constexpr const char* PROP_KINGDOM_TRAINING_TIME_COST_PERCENT =
    "prop_kingdom_training_time_cost_percent";
}  // namespace BenefitSourceConstant

namespace BenefitTypeConstant {
inline constexpr const char* BENEFIT_INTEGER = "integer";
inline constexpr const char* BENEFIT_PERCENT = "percent";
inline constexpr const char* BENEFIT_FLOAT = "float";
}  // namespace BenefitTypeConstant
