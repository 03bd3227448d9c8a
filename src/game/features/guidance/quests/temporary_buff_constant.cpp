// What players read about each source.
#include "game/features/guidance/quests/temporary_buff_constant.h"

#include <algorithm>

#include "util/localization/i18n.h"

namespace {

// Ties the trace of a temporary buff to the localization keys of its title and tip. The queries
// below share this table through FindBuffSource, so one new row makes a trace supported and gives
// it both texts.
struct BuffSource {
  std::string_view trace;
  const char* title;
  const char* tip;
};
constexpr BuffSource BuffSources[] = {
    {TemporaryBuffConstant::TRACE_TIMER_QUESAT, "id_resistance_tasks", "benefits_temp_tasks_description"},
    {TemporaryBuffConstant::KING_SKILL, "id_zone_buffs", "benefits_temp_zone_buff_description"},
    {TemporaryBuffConstant::WOUNDED_REWARD, "id_wounded_buffs", "benefits_temp_wounded_buff_description"}};

const BuffSource* FindBuffSource(std::string_view trace) {
  // Compares the whole trace. The result points into the static table and stays valid.
  const auto* found = std::ranges::find(BuffSources, trace, &BuffSource::trace);
  return found == std::end(BuffSources) ? nullptr : found;
}

}  // namespace

bool TemporaryBuffConstant::IsSupportedTrace(std::string_view trace) {
  return FindBuffSource(trace) != nullptr;
}

std::string TemporaryBuffConstant::GetTitleByTrace(std::string_view trace) {
  const BuffSource* source = FindBuffSource(trace);
  // An unknown trace gives an empty text without asking for a translation.
  return source == nullptr ? "" : Utils::I18N(source->title);
}

std::string TemporaryBuffConstant::GetTipByTrace(std::string_view trace) {
  const BuffSource* source = FindBuffSource(trace);
  return source == nullptr ? "" : Utils::I18N(source->tip);
}
