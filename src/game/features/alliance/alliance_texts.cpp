// Texts about alliances.
#include "game/features/alliance/alliance_texts.h"

#include <algorithm>

#include "data/db/alliance.h"
#include "data/db/user_info.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"

namespace AllianceTexts {

std::string ProcessName(std::string_view typed) {
  std::string name;
  for (const char c : TrimBlanks(typed)) {
    name += c == '[' ? "【" : c == ']' ? "】" : c == '\n' ? "" : std::string(1, c);
  }
  return name;
}

char16_t WithinLimit(std::string_view before, size_t limit, char16_t added) {
  return before.size() < limit && Utils::isValidateCharacter(added) ? added : u'\0';
}

char16_t MottoValidator(const std::string& before, int, char16_t added) {
  constexpr size_t LongestMotto = 300;
  return before.size() > LongestMotto || added == u'\n' ? u'\0' : added;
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
  return "sp_icon_alliance_badge_r" + std::to_string(std::clamp(title, 1, 5));
}

}  // namespace AllianceTexts
