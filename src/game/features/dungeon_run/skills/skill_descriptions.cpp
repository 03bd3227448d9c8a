// Fills the descriptions of skills with values from the tables of the squad's fight.
#include <boost/algorithm/string.hpp>

#include "data/config/dungeon_monster.h"
#include "data/config/squad.h"
#include "game/features/dungeon_run/skills/beast_dungeon_skills.h"
#include "util/localization/localization.h"

namespace BeastDungeonSkillUtils {
namespace {

/// The tables that a description may name.
const ConfigTable* TableNamed(std::string_view name) {
  // The match is exact and case-sensitive. A name outside this chain gives null, and ValueOfEntry
  // then drops the entry instead of failing.
  if (name == "BeastSquadEffect") return &ConfigRefer::BeastSquadEffectConfig();
  if (name == "BeastSquadSkill") return &ConfigRefer::BeastSquadSkillConfig();
  if (name == "BeastSquadBuff") return &ConfigRefer::BeastSquadBuffConfig();
  if (name == "BeastSquadValidate") return &ConfigRefer::BeastSquadValidateConfig();
  if (name == "BeastSquadTarget") return &ConfigRefer::BeastSquadTargetConfig();
  return name == "DungeonSkill" ? &ConfigRefer::DungeonSkillConfig() : nullptr;
}

// Adjacent separators are not merged: "a||b" makes three pieces with an empty one in the middle,
// so ValueOfEntry can rely on the count.
std::vector<std::string> TrimmedPieces(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  boost::split(pieces, text, [=](char letter) { return letter == separator; });
  for (std::string& piece : pieces) {
    boost::trim(piece);
  }
  return pieces;
}

std::string SecondsOf(double steps) {
  return Format("{0:0.#}", steps * BeastSquadSkillConfigCell::Step);
}

std::optional<std::string> Formatted(std::string_view code, const std::string& value) {
  const double number = Json(value).AsDouble();
  if (code == "0") return value;
  if (code == "1") return NumUtils::FormatBenefit(number, "percent", 0, RoundOffType::TRUNC_MANTISSA);
  if (code == "2") return SecondsOf(number);
  if (code == "3") return SecondsOf(number - 1);
  return std::nullopt;
}

// An entry reads code|table|column|row, for instance "1|BeastSquadEffect|SkillRate_1|burn". A
// wrong count of parts, an unknown table or code, a missing row or an empty cell yields nothing.
std::optional<std::string> ValueOfEntry(std::string_view entry) {
  const std::vector<std::string> parts = TrimmedPieces(entry, '|');
  if (parts.size() != 4) {
    return std::nullopt;
  }
  const ConfigTable* table = TableNamed(parts[1]);
  const auto* row = table ? dynamic_cast<const ConfigRow*>(table->FindCell(parts[3])) : nullptr;
  const std::string value = row ? table->TextOf(*row, parts[2]) : "";
  return value.empty() ? std::nullopt : Formatted(parts[0], value);
}

}  // namespace

std::vector<std::string> ParseSquadSkillDescParams(std::string_view input) {
  std::vector<std::string> values;
  for (const std::string& entry : TrimmedPieces(input, ',')) {
    if (auto value = ValueOfEntry(entry)) {
      values.push_back(std::move(*value));
    }
  }
  return values;
}

std::string GetSquadSkillDescription(std::string_view info, std::string_view param) {
  std::vector<std::pair<std::string, std::string>> values;
  for (std::string& value : ParseSquadSkillDescParams(param)) {
    // The key is the size before the insertion, so the values are numbered "0", "1" and so on
    // without gaps, in the order of the entries that gave one.
    values.emplace_back(std::to_string(values.size()), std::move(value));
  }
  return Localization::Instance().GetWithPara(info, values);
}

}  // namespace BeastDungeonSkillUtils
