/*
 * Turns the raw data of reports into the pieces that several kinds of mail draw alike: names,
 * portraits, opponents, beasts, tiers of troops and loss bars. Ids from a report are looked up in
 * the config tables, and a missing row leads to an empty result, a hidden row or a default value.
 * A beast goes through two steps: MailInfoBeastData::Read turns JSON into a struct, and
 * MailBeastPart is then fed with it. The parts clear their lists before filling them, so they can
 * be fed again with another report.
 */
#include "game/features/mail/components/mail_parts.h"

#include <algorithm>

#include "data/config/battle.h"
#include "data/config/beast.h"
#include "data/config/beast_skill.h"
#include "data/config/lord.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/trading.h"
#include "data/config/troops.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/beast/parts/beast_skill_widgets.h"
#include "game/features/march/details/troop_parts.h"

REGISTER_PART(MailBeastPart);
REGISTER_PART(RadarInfoTroopsRow);
REGISTER_PART(MailLossBar);

Localization::Parameters MailTexts::Arguments(const Json& list, bool areKeys) {
  Localization::Parameters arguments;
  for (const Json& argument : list.Items()) {
    // The size before the insertion is the next free number, so it serves as the argument's name:
    // ["Anna", "5"] becomes "0" = Anna and "1" = 5. With areKeys the entry is translated first.
    arguments.emplace_back(std::to_string(arguments.size()),
                           areKeys ? Utils::I18N(argument.AsText()) : argument.AsText());
  }
  return arguments;
}

std::string MailTexts::FullName(const std::string& acronym, const std::string& name) {
  return acronym.empty() ? name : "[" + acronym + "]" + name;
}

void ShowPortrait(engine::Image& image, const Json& portrait, const Json& icon) {
  const auto* profile = ConfigRefer::LordProfileConfig().Find(portrait.AsText());
  // Both sources go to the loader in one call. An unknown portrait gives an empty image name,
  // which leaves the loader just the uploaded icon.
  CustomIconLoader::Instance().RequestCustomIcon(&image, profile ? profile->Image : "", icon.AsText());
}

// Each kind of opponent has its own table. Bosses, trading posts, city monsters and super mines
// lead to a row of NpcMonsterConfig; a battle animation brings its own portrait and name. A type
// that matches none of them gives an empty result.
std::optional<MailOpponent> MailOpponent::Find(const std::string& type, int64_t uid) {
  // The tables are searched by 32-bit ids, while a uid has 64 bits. If the type matches no kind
  // below, the shortened value isn't used.
  const auto id = static_cast<int32_t>(uid);
  // Accepts a null row and answers with nothing, so the branches below can pass on a failed lookup
  // without a check of their own.
  const auto monster = [](const NpcMonsterConfigCell* row) {
    return row ? std::optional(MailOpponent{row->Image, row->LocalizedName()}) : std::nullopt;
  };
  if (type == GVE_BOSS) {
    const auto* boss = ConfigRefer::GveBossConfig().Find(id);
    auto opponent = monster(boss ? boss->Monster2Cell() : nullptr);
    // An opponent can exist only if the boss was found, so this one check also covers reading
    // boss->BossLevel. Level 5 and the name "Troll" give "Lv.5 Troll".
    if (opponent) {
      opponent->name = Format("Lv.{0} {1}", boss->BossLevel, opponent->name);
    }
    return opponent;
  }
  if (type == TRADE_POST) {
    const auto* post = ConfigRefer::TradingPostConfigConfig().Find(id);
    return monster(post ? post->MonsterInit2Cell() : nullptr);
  }
  if (type == CITY_PVE_MONSTER) {
    return monster(ConfigRefer::NpcMonsterConfig().Find(id));
  }
  if (type == SUPER_MINE_MONSTER) {
    const auto* mine = ConfigRefer::SuperMineRefreshConfig().Find(id);
    // Two lookups can fail here. The log tells which one did, while the caller gets the same empty
    // result for both.
    if (mine == nullptr) {
      NLogger::Error("SuperMineRefreshConfig cell not found:{0}", uid);
    } else if (mine->NpcDefender2Cell() == nullptr) {
      NLogger::Error("NpcDefender2Cell not found:{0}", uid);
    }
    return monster(mine ? mine->NpcDefender2Cell() : nullptr);
  }
  if (type == BATTLE_ANIMATION) {
    if (const auto* script = ConfigRefer::BattleAnimationConfig().Find(id)) {
      return MailOpponent{script->EnemyPortrait, Utils::I18N(script->EnemyName, "0", 1)};
    }
    NLogger::Error("BattleAnimationConfig cell not found:{0}", uid);
  }
  return {};
}

std::optional<MailInfoBeastData> MailInfoBeastData::Read(const Json& data) {
  // A report without a beast has no object here, which the caller sees as an empty optional and
  // not as a beast with id 0.
  if (!data.IsObject()) {
    return {};
  }
  MailInfoBeastData beast{.i_beast = data["i_beast"].AsInt(),
                          .level = data["level"].AsInt(),
                          .star = data["star"].AsInt(),
                          .rank = data["rank"].AsInt(),
                          .skill = {},
                          .kill_troops = data["kill_troops"].AsLong()};
  // The order has to be kept: ShowSkills takes the position in this list as the number of the
  // slot.
  for (const Json& skill : data["skill"].Items()) {
    beast.skill.push_back(skill.AsInt());
  }
  // The slot is the member's name and the piece its value: {"2": 501} becomes equipment[2] = 501.
  for (const Json::Member& piece : data["equipment"].Members()) {
    beast.equipment[piece.name.AsInt()] = piece.value.AsInt();
  }
  return beast;
}

void MailBeastPart::Describe(WindowDescription<Self>& part) {
  part.Row(BIND(_beastCase0, "p_beast_case_0")).Text("id_no_beast");
  Pane beast = part.Row(BIND(_beastCase1, "p_beast_case_1"));
  beast.Part(BIND(_beastIconComponent, "p_avatar_beast")).Size(76, 76);
  Pane lines = beast.Column().Grow().Spacing(2);
  lines.Text(BIND(_beastLvAndName, "p_text_beast_level_and_name")).Bold();
  lines.Repeat<BeastSkillIcon>(BIND(_beastSkills, "p_beast_skills")).Sideways();
}

// Tells three cases apart: no beast shows the hint, a known beast shows its row, and a beast
// missing from the config table shows neither.
void MailBeastPart::OnFeed(const MailBeast& given) {
  const auto& beast = given.beast;
  const auto* row = beast ? ConfigRefer::BeastConfig().Find(beast->i_beast) : nullptr;
  SetVisible(_beastCase0, !beast);
  SetVisible(_beastCase1, row != nullptr);
  if (row == nullptr) {
    return;
  }
  _beastIconComponent->SetData4Mail(*beast);
  _beastIconComponent->HideStatus();
  if (beast->rank < 0) {
    _beastIconComponent->HideTier();
  }
  if (beast->star < 0) {
    _beastIconComponent->HideStar();
  }
  // With the usual least level of 1, a beast of level 0 or -1 is shown by name alone. A caller
  // that sets 0 gets level 0 written out, and -1 still left away.
  _beastLvAndName->SetText(beast->level < given.leastLevel
                               ? row->LocName()
                               : Utils::I18N("id_lv_num", "1", beast->level) + " " + row->LocName());
  ShowSkills(*beast);
}

// Shows up to three slots, learned or not. OnFeed calls it after it has found the beast's row,
// which is why the lookup below isn't checked again.
void MailBeastPart::ShowSkills(const MailInfoBeastData& beast) {
  _beastSkills->Clear();
  SetVisible(_beastSkills, !beast.skill.empty());
  std::vector<std::pair<int32_t, int32_t>> types;  // by the rank that opens them
  // The config maps a skill type to its rank; the pair is turned round so that it can be sorted by
  // rank.
  for (const auto& [type, rank] : ConfigRefer::BeastConfig().Find(beast.i_beast)->SkillConfig) {
    types.emplace_back(rank, type);
  }
  // Stable, so types that open at the same rank keep the config's order and with it their slots.
  std::ranges::stable_sort(types, {}, [](const auto& type) { return type.first; });
  // With four types and two learned skills, slots 0 and 1 are shown as learned, slot 2 as not yet
  // learned, and the fourth type is left out.
  for (size_t slot = 0; slot < types.size() && slot < 3; ++slot) {
    const bool isLearned = slot < beast.skill.size();
    // A learned skill without a row in the table is still shown as learned, with level 0.
    const auto* level = isLearned ? ConfigRefer::BeastSkillMainConfig().Find(beast.skill[slot]) : nullptr;
    _beastSkills->Add<BeastSkillIcon>().SetData4Mail(beast.i_beast, types[slot].second,
                                                     level ? level->Level : 0, isLearned);
  }
}

void RadarInfoTroopsRow::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Text(BIND(_tier)).Bold().Size(44, 0);
  row.Repeat<UnitCountComponent>(BIND(_slots), 2);
}

// The report lists units in an order of its own; here they are put in the order of their
// configured priority before the slots are filled.
void RadarInfoTroopsRow::OnFeed(const RadarInfoTroopsRowData& row) {
  _tier->SetText("T" + std::to_string(row.tier));
  std::vector<std::pair<int32_t, std::string>> units;
  for (const Json::Member& unit : row.troops.Members()) {
    units.emplace_back(unit.name.AsInt(), unit.value.AsText());
  }
  // The lowest priority comes first. Units without stats count as 0, and equal priorities stay in
  // the report's order.
  std::ranges::stable_sort(units, {}, [](const auto& unit) {
    const auto* stats = ConfigRefer::UnitStatsConfig().Find(unit.first);
    return stats ? stats->Priority : 0;
  });
  _slots->Clear();
  for (const auto& [unit, count] : units) {
    _slots->Add<UnitCountComponent>().SetData(unit, count);
  }
}

// The green cover is added after the red one and lies over it, so red is seen only where something
// was lost.
void MailLossBar::Describe(WindowDescription<Self>& part) {
  Pane bar = part.Stack().On("sp_bar_back").Size(0, 26);
  bar.Cover(BIND(_reduced, "p_progress_bar_fill_reduced"), "sp_bar_red");
  bar.Cover(BIND(_remaining, "p_progress_bar_fill_remaining"), "sp_bar_green");
}

void MailLossBar::Show(int64_t before, int64_t after, int64_t maximum) {
  // Stretches a cover from the left edge to its share of the maximum. With 80 before, 50 after and
  // a maximum of 100, red ends at 0.8 and green at 0.5.
  const auto fill = [maximum](engine::RectTransform& bar, int64_t value) {
    // A maximum of 0 or less gives an empty bar and avoids the division.
    const float share = maximum > 0 ? static_cast<float>(value) / static_cast<float>(maximum) : 0;
    // Values beyond the range stay inside the bar: 120 of 100 fills it just to its end.
    bar.SetAnchors({0, 0}, {std::clamp(share, 0.F, 1.F), 1});
  };
  fill(*_reduced, before);
  fill(*_remaining, after);
}
