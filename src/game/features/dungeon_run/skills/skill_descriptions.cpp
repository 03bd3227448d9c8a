// Fills the descriptions of skills with values from the tables of the squad's fight.
#include <boost/algorithm/string.hpp>
#include <cstdio>

#include "data/config/dungeon_monster.h"
#include "data/config/squad.h"
#include "game/features/dungeon_run/skills/beast_dungeon_skills.h"
#include "util/localization/localization.h"

namespace BeastDungeonSkillUtils {
namespace {

struct Column {
  std::string_view table;
  std::string_view name;
  std::optional<std::string> (*read)(const std::string& rowId);
};

template <auto Table, auto Member>
std::optional<std::string> Read(const std::string& rowId) {
  const auto* row = Table().Find(rowId);
  return row ? std::optional(Json(row->*Member).Write()) : std::nullopt;
}

#define COLUMN(Table, Name)                                                       \
  Column {                                                                        \
#Table, #Name, &Read < &ConfigRefer::Table##Config, &Table##ConfigCell::Name> \
  }

/// The columns that hold a number.
constexpr Column kColumns[] = {COLUMN(BeastSquadEffect, SkillRate_1),  COLUMN(BeastSquadEffect, SkillRate_2),
                               COLUMN(BeastSquadEffect, BuffTime),     COLUMN(BeastSquadEffect, SummonLimit),
                               COLUMN(BeastSquadEffect, BuffId),       COLUMN(BeastSquadEffect, MonsterId),
                               COLUMN(BeastSquadSkill, Type),          COLUMN(BeastSquadSkill, Cooldown),
                               COLUMN(BeastSquadSkill, PreCooldown),   COLUMN(BeastSquadSkill, Priority),
                               COLUMN(BeastSquadBuff, Value),          COLUMN(BeastSquadBuff, Factor),
                               COLUMN(BeastSquadValidate, BuffId),     COLUMN(BeastSquadValidate, ValueMin),
                               COLUMN(BeastSquadValidate, ValueMax),   COLUMN(BeastSquadTarget, Type),
                               COLUMN(BeastSquadTarget, Number),       COLUMN(BeastSquadTarget, AtkType),
                               COLUMN(BeastSquadTarget, AtkDis),       COLUMN(BeastSquadTarget, Times),
                               COLUMN(BeastSquadTarget, TimesNotPass), COLUMN(DungeonSkill, Charge),
                               COLUMN(DungeonSkill, Duration),         COLUMN(DungeonSkill, EffectValue),
                               COLUMN(DungeonSkill, EffectFactor),     COLUMN(DungeonSkill, EffectSkill)};

#undef COLUMN

std::vector<std::string> TrimmedPieces(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  boost::split(pieces, text, [=](char letter) { return letter == separator; });
  for (std::string& piece : pieces) {
    boost::trim(piece);
  }
  return pieces;
}

std::string SecondsOf(double steps) {
  char text[32];
  std::snprintf(text, sizeof text, "%.1f", steps * BeastSquadSkillConfigCell::kStep);
  return text;
}

std::optional<std::string> Formatted(std::string_view code, const std::string& value) {
  const double number = Json(value).AsDouble();
  if (code == "0") return value;
  if (code == "1") return NumUtils::FormatBenefit(number, "percent", 0, RoundOffType::TRUNC_MANTISSA);
  if (code == "2") return SecondsOf(number);
  if (code == "3") return SecondsOf(number - 1);
  return std::nullopt;
}

std::optional<std::string> ValueOfEntry(std::string_view entry) {
  const std::vector<std::string> parts = TrimmedPieces(entry, '|');
  if (parts.size() != 4) {
    return std::nullopt;
  }
  const auto column = std::ranges::find_if(
      kColumns, [&](const Column& one) { return one.table == parts[1] && one.name == parts[2]; });
  const auto value = column == std::end(kColumns) ? std::nullopt : column->read(parts[3]);
  return value ? Formatted(parts[0], *value) : std::nullopt;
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
    values.emplace_back(std::to_string(values.size()), std::move(value));
  }
  return Localization::Instance().GetWithPara(info, values);
}

}  // namespace BeastDungeonSkillUtils
