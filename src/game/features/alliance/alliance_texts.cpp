// Texts about alliances.
#include "game/features/alliance/alliance_texts.h"

#include <algorithm>

#include "data/db/alliance.h"
#include "data/db/user_info.h"
#include "game/ui/widgets/input_room.h"
#include "util/localization/i18n.h"

namespace AllianceTexts {

// Cleans what is typed into alliance windows and builds the short texts they show; the functions
// keep no state, so the caller of ShowUnlessTyped has to hold what was last shown.
std::string ProcessName(std::string_view typed) {
  std::string name;
  for (const char c : TrimBlanks(typed)) {
    name += c == '[' ? "【" : c == ']' ? "】" : c == '\n' ? "" : std::string(1, c);
  }
  return name;
}

void LimitMotto(engine::InputField& field) {
  constexpr size_t LongestMotto = 300;
  InputRoom::Limit(field, LongestMotto, [](char16_t) { return true; });
  // It is one line, though a long one.
  field.onValidateInput = [limit = field.onValidateInput](const std::string& text, int place,
                                                          char16_t added) {
    // The newline becomes a space before the wrapped validator sees it, so it counts towards the
    // limit like any other blank.
    return limit(text, place, added == u'\n' ? u' ' : added);
  };
}

void ShowUnlessTyped(engine::InputField& field, std::string& shown, std::string present) {
  // `shown` takes the new text in either case. If it was "A" and "B" arrives, a field with "A"
  // turns to "B", while one with "Ax" stays.
  if (field.GetText() == std::exchange(shown, std::move(present))) {
    field.SetText(shown);
  }
}

std::string Share(int64_t part, int64_t whole) {
  return Format("{0}/{1}", part, whole);
}

std::string EditorLine(const AllianceDatabaseCell& alliance) {
  const auto editor = DBRefer::UserInfoDatabase().FindCell(alliance.last_up_announcement_uid);
  return editor && editor->uid > 0 ? "-" + editor->name : Utils::I18N("toast_alliance_r4_needed");
}

std::string NameOfPlayer(int64_t uid) {
  const auto user = DBRefer::UserInfoDatabase().FindCell(uid);
  return user ? user->name : "";
}

std::string BadgeOfTitle(int32_t title) {
  // Titles run from 0 to 6 but badges from 1 to 5, so CANDIDATE gets r1 and LORD r5.
  return "sp_icon_alliance_badge_r" + std::to_string(std::clamp(title, 1, 5));
}

}  // namespace AllianceTexts
