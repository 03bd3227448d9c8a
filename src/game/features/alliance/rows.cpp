// Members of this feature's table and database rows that need the game's modules.
#include "data/db/alliance.h"
#include "data/db/alliance_answers.h"
#include "data/db/json_columns.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/alliance/alliance_module.h"
#include "game/ui/widgets/language_renderer.h"
#include "util/localization/i18n.h"

// Works out what the rows don't store ready for display. A change to an alliance's row rebuilds
// the joined name and the decoded gift first and raises the event last, so listeners find both up
// to date. Language names and titles are worked out at each call instead.
void AllianceDatabaseCell::OnPropertyChanged() {
  _nameWithAcronym = name.empty() && acronym.empty() ? "" : Format("[{0}] {1}", acronym, name);
  _gloryGift = JsonColumn::Decode<::GloryGiftData>(glory_gift);
  RaiseEvent(EventConstant::ALLIANCE_PROP_CHANGED);
}

std::string AllianceDatabaseCell::Language() const {
  return LanguageUtils::GetLanguageName(language);
}

std::string RecommendAllianceData::Language() const {
  return LanguageUtils::GetLanguageName(language);
}

std::string AllianceDatabaseCell::GetTitleName(int32_t title) const {
  using Title = AllianceModule::AllianceTitle;
  if (title < Title::CANDIDATE || title > Title::LORD || title == Title::TEMP_LORD) return "";
  // Candidates skip the alliance's own names for its ranks and get the standard text.
  if (title != Title::CANDIDATE) {
    const auto names = JsonColumn::FromObject<OrderedMap<std::string, std::string>>(roster_names);
    // The custom names are keyed by the title's number written as text.
    const std::string custom = names.Get(std::to_string(title));
    if (!custom.empty()) return custom;
  }
  // LORD is shown as rank 5 whatever its enum value; for the other titles the number itself is the
  // rank.
  const int32_t rank = title == Title::LORD ? 5 : title;
  return Utils::I18N("alliance_rank_level_placeholder", "0", rank);
}
