// Reads lists of alliances.
#include "game/features/alliance/joining/alliance_overview.h"

#include "game/ui/widgets/language_renderer.h"

// Copies the server's JSON list into plain AllianceOverview values, which hold the language as it
// was sent and look up its name only when Language is called.
std::string AllianceOverview::Language() const {
  return LanguageUtils::GetLanguageName(language);
}

std::vector<AllianceOverview> AllianceOverview::ListOf(const Json& alliances) {
  std::vector<AllianceOverview> list;
  for (const Json& alliance : alliances.Items()) {
    // Designated initializers must follow the order of the struct's fields. Entries keep the order
    // of the JSON, and an empty list gives an empty vector.
    list.push_back({.alliance_id = alliance["alliance_id"].AsLong(),
                    .name = alliance["name"].AsText(),
                    .creator_name = alliance["creator_name"].AsText(),
                    .language = alliance["language"].AsText(),
                    .member_count = alliance["member_count"].AsInt(),
                    .member_max = alliance["member_max"].AsInt(),
                    .symbol_code = alliance["symbol_code"].AsInt(),
                    .battle_power = alliance["battle_power"].AsLong(),
                    .economic_power = alliance["economic_power"].AsLong()});
  }
  return list;
}
