// The rules of the king's skills, and casting them.
#include "game/features/throne/skills/kingdom_skill_module.h"

#include <algorithm>

#include "base/parse_number.h"
#include "data/config/kingdom_war.h"
#include "data/db/benefit.h"
#include "data/db/wonder.h"
#include "framework/core/n_logger.h"
#include "framework/service/send_request.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/amount_format.h"
#include "game/ui/whereabouts.h"
#include "game/ui/windows/common_log_window.h"
#include "net/requests/kingdom_war.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

// Answers questions about the king's skills, sends the casts, shows the skill log and keeps the
// player's buff rows in step with the server's pushes. Each answer is put together at the moment
// of the call from the skill's config row and the kingdom's wonder row, so no skill state is
// copied here. A cast branches on the skill's target: a request goes out, or the map takes over so
// that a city can be chosen. Successful casts come back through OnCast and buff pushes through
// OnBuffStart and OnBuffEnd, and all three pass the news on as events.
REGISTER_MODULE(KingdomSkillModule);

namespace {

using Target = KingdomWarKingSkillConfigCell::TargetTypeEnum;

constexpr const char* ID_KINGDOM_SKIL_BUFF_FORMAT = "throne_skill_log_benefit";
constexpr const char* ID_KINGDOM_SKILL_SELF_FORMAT = "throne_skill_log_diamonds";
constexpr const char* ID_KINGDOM_SKILL_PLAYER_FORMAT = "throne_skill_log_skill";
constexpr const char* ID_KINGDOM_SKILL_LOG = "id_uppercase_throne_skill_log";

// Null for an id without a row, so each caller tests the result before reading a field.
const KingdomWarKingSkillConfigCell* SkillOf(int32_t id) {
  return ConfigRefer::KingdomWarKingSkillConfig().Find(id);
}

// An unknown skill counts as None, which lets callers compare targets without a null test of their
// own.
Target TargetOf(int32_t id) {
  const auto* skill = SkillOf(id);
  return skill ? skill->GetTargetType() : Target::None;
}

/// A use of a skill.
struct SkillLogData : ICommonIconLogItemCellData {
  // The parameters stay text because their meaning depends on the skill's target: a Self entry
  // holds two numbers, while other entries put the text into the line as it is.
  explicit SkillLogData(const Json& entry)
      : i_skill_id(entry["i_skill_id"].AsInt()),
        time(entry["time"].AsLong()),
        king_name(entry["king_name"].AsText()) {
    for (const Json& value : entry["param"].Items()) param.push_back(value.AsText());
  }

  CommonLogItemStyle GetStyle() const override { return CommonLogItemStyle::SimpleIcon; }
  std::string GetIcon() const override { return SkillOf(i_skill_id) ? SkillOf(i_skill_id)->Icon : ""; }
  std::string GetDisplayTitle() const override { return Utils::ToLocalShortString(time); }
  std::string GetDisplayContent() const override;

  int32_t i_skill_id;
  int64_t time;
  std::vector<std::string> param;
  std::string king_name;
};

std::string SkillLogData::GetDisplayContent() const {
  const Target target = TargetOf(i_skill_id);
  const std::string skill = ModuleRefer::KingdomSkillModule().GetSkillDisplayName(i_skill_id);
  // Comes before the count of parameters, so an entry whose skill has no config row gives an empty
  // line without logging an error.
  if (target == Target::None) {
    return "";
  }
  // Buff entries leave before the parameters are counted, so whatever they carry in param is
  // ignored.
  if (target == Target::Buff) {
    return Utils::I18N(ID_KINGDOM_SKIL_BUFF_FORMAT, "0", skill, "2", king_name);
  }
  // Guards the indexing below. A Self entry needs exactly two parameters, and the others that get
  // this far need one: a Self entry with only "500" is logged as an error and shows an empty line.
  if (param.size() != (target == Target::Self ? 2u : 1u)) {
    NLogger::Error("Bad Format for kingdom skill:" + skill);
    return "";
  }
  // Text that isn't a number shows as 0 instead of failing the whole line.
  const auto amount = [this](size_t i) { return AmountFormat::Whole(ToLong(param[i]).value_or(0)); };
  return target == Target::Self
             ? Utils::I18N(ID_KINGDOM_SKILL_SELF_FORMAT, "0", amount(0), "1", amount(1), "2", king_name)
             : Utils::I18N(ID_KINGDOM_SKILL_PLAYER_FORMAT, "0", param[0], "1", skill, "2", king_name);
}

struct SkillLogTitle : ICommonLogDelegate {
  std::string GetDisplayTitle() const override { return Utils::I18N(ID_KINGDOM_SKILL_LOG); }
};

/// The database tells nobody of rows that come and go in this way.
void TellOfChange(const char* event) {
  RaiseEvent(event);
  RaiseEvent(BenefitsChangedEvent());
}

}  // namespace

// The handlers are tied to the kind of request or push and not to a single call, so OnCast runs
// beside the callback that CastSkill attaches to its own request.
void KingdomSkillModule::OnRegister() {
  Listen().Success<KingdomWarUseSkillParameter>(&KingdomSkillModule::OnCast);
  Listen().Push(PushConstant::KINGDOM_BUFF_START, &KingdomSkillModule::OnBuffStart);
  Listen().Push(PushConstant::KINGDOM_BUFF_END, &KingdomSkillModule::OnBuffEnd);
}

// The list holds pointers to the config's rows, so sorting it leaves the config's own order alone.
std::vector<const KingdomWarKingSkillConfigCell*> KingdomSkillModule::GetSkills() const {
  std::vector<const KingdomWarKingSkillConfigCell*> skills;
  for (const auto* skill : ConfigRefer::KingdomWarKingSkillConfig().Rows()) {
    skills.push_back(skill);
  }
  // Lowest Priority first. Equal ones keep the config's order: rows A, B and C with priorities 2,
  // 1 and 2 come out as B, A, C.
  std::ranges::stable_sort(skills, {}, &KingdomWarKingSkillConfigCell::Priority);
  return skills;
}

// ---- Skills ----

std::string KingdomSkillModule::GetSkillDisplayName(int32_t skillId) const {
  return SkillOf(skillId) ? SkillOf(skillId)->LocName() : "";
}

std::string KingdomSkillModule::GetSkillDisplayDesc(int32_t skillId) const {
  return SkillOf(skillId) ? SkillOf(skillId)->LocDesc() : "";
}

std::string KingdomSkillModule::GetSkillIcon(int32_t skillId) const {
  return SkillOf(skillId) ? SkillOf(skillId)->Icon : "";
}

bool KingdomSkillModule::IsTargetSinglePlayer(int32_t skillId) const {
  return TargetOf(skillId) == Target::Player;
}

// Also true for an unknown id, whose target is None.
bool KingdomSkillModule::CastRequireConfirm(int32_t skillId) const {
  return TargetOf(skillId) != Target::Castle;
}

int64_t KingdomSkillModule::GetRequirementCoin(int32_t skillId) const {
  return SkillOf(skillId) ? SkillOf(skillId)->Cost : 0;
}

int32_t KingdomSkillModule::GetTotalTimes(int32_t skillId) const {
  return SkillOf(skillId) ? SkillOf(skillId)->GetMaxUseTimes() : 0;
}

// ---- Kingdoms ----

bool KingdomSkillModule::IsKing(int64_t kid) const {
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  // Without the test for more than 0, a king_uid of 0 would match a Uid() of 0 and make that
  // player king.
  return wonder && wonder->king_uid > 0 && wonder->king_uid == ModuleRefer::PlayerModule().Uid();
}

int64_t KingdomSkillModule::GetCurrentCoin(int64_t kid) const {
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  return wonder ? wonder->kingdom_coin : 0;
}

int32_t KingdomSkillModule::GetTodayUseTime(int64_t kid, int32_t skillId) const {
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  return wonder ? wonder->GetTodayUseTimes(skillId) : 0;
}

// With a limit of 3 and 1 use this gives 2. A kingdom without a wonder row counts as 0 uses and so
// has the full limit, while an unknown skill has a limit of 0 and nothing left.
int32_t KingdomSkillModule::GetRemainTimes(int64_t kid, int32_t skillId) const {
  const auto* skill = SkillOf(skillId);
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  // Decides which counter is compared with the limit: today's uses for a skill limited by day,
  // otherwise the count from GetUseTimes.
  const bool isDaily = skill && skill->IsLimitedByDay();
  const int32_t uses = !wonder   ? 0
                       : isDaily ? wonder->GetTodayUseTimes(skillId)
                                 : wonder->GetUseTimes(skillId);
  // More uses than the limit, such as 4 of 3, give 0 and not -1.
  return std::max(0, GetTotalTimes(skillId) - uses);
}

// A missing wonder row gives 0, which IsInCD reads as no cooldown.
int64_t KingdomSkillModule::GetCD(int64_t kid, int32_t skillId) const {
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  return wonder ? wonder->GetCD(skillId) : 0;
}

// IsKing needs the wonder row, so a kingdom without one can't be cast in, even though its cooldown
// of 0 would pass.
bool KingdomSkillModule::CanCastSkill(int64_t kid, int32_t skillId) const {
  return IsKing(kid) && !IsInCD(kid, skillId) && HasEnoughCoin(kid, skillId);
}

// ---- Casting ----

void KingdomSkillModule::CastSkill(int32_t skillId, const std::string& playerName,
                                   const Delegate<void()>& onCast) {
  // Copies the delegate, because the answer comes after this call has returned and the caller's
  // reference may be gone.
  const auto report = [onCast] { onCast(); };
  switch (TargetOf(skillId)) {
    case Target::Player:
      // With an empty name nothing is sent and onCast isn't called.
      if (!playerName.empty()) {
        SendRequest(KingdomWarUseSkillTargetPlayerParameter(skillId, playerName), Lockable::Screen())
            .Then(this, report);
      }
      break;
    case Target::Castle:
      RaiseEvent(EventConstant::KINGDOM_SKILL_CAST_START);
      // The map is looked up inside the callback, since the kingdom may not be on screen yet when
      // the skill is chosen.
      GotoUtils::GotoKingdom([skillId] {
        if (const auto map = KingdomMediator::Find()) {
          map->StartKingdomSkill(skillId);
        }
      });
      // Reports at once, before any city is chosen, so a window that closes itself in onCast is
      // out of the way of the map.
      report();
      break;
    // Takes Self, Buff and any target not named above, including None for an unknown id.
    default:
      SendRequest(KingdomWarUseSkillParameter(skillId), Lockable::Screen()).Then(this, report);
      break;
  }
}

// Hands the request back without a callback, so the caller attaches its own handling of the
// answer.
SentRequest KingdomSkillModule::CastSkill(int32_t skillId, int64_t uid) {
  return SendRequest(KingdomWarUseSkillTargetCastleParameter(skillId, uid), Lockable::Screen());
}

/// Only the answer about a named player tells a place.
void KingdomSkillModule::OnCast(const BaseServiceResponse& response) {
  const Json& place = response.payload;
  // All three parts are needed to go to the place; an answer that lacks one only raises the
  // general event below.
  if (place.Has("kid") && place.Has("map_x") && place.Has("map_y")) {
    RaiseEvent(EventConstant::KINGDOM_SKILL_TARGET_PLAYER_CAST_RESULT);
    GotoUtils::GotoMapLocation({place["kid"].AsInt(), place["map_x"].AsInt(), place["map_y"].AsInt()});
  }
  // Raised for each successful cast, after the event for a named player if there was one.
  RaiseEvent(EventConstant::KINGDOM_SKILL_CAST_RESULT);
}

void KingdomSkillModule::ShowSkillLog(int64_t) {
  SendRequest(KingdomWarGetSkillLogParameter(), Lockable::Screen())
      .Then(this, [here = Whereabouts()](const BaseServiceResponse& response) {
        // `here` was taken when the request went out. If the player has moved on by the time the
        // answer comes, the log is dropped and doesn't open over something else.
        if (!response.payload.IsObject() || !here.IsSame()) {
          return;
        }
        std::vector<std::shared_ptr<SkillLogData>> entries;
        for (const Json& entry : response.payload["list"].Items()) {
          entries.push_back(std::make_shared<SkillLogData>(entry));
        }
        CommonLogUIMediator::Show(entries, std::make_shared<SkillLogTitle>(), CommonLogItemStyle::Text);
      });
}

// ---- The player's buffs ----

void KingdomSkillModule::OnBuffStart(const Json& buff) {
  if (!buff.IsObject()) {
    return;
  }
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  UserTimerBuffDatabase& buffs = DBRefer::UserTimerBuffDatabase();
  // Buff id and trace together pick the row, so the same buff with another trace has its own row,
  // while a repeated push for one pair only updates the times.
  auto row = buffs.FindCell(uid, buff["i_buff"].AsInt(), buff["buff_trace"].AsText());
  const bool isNew = !row;
  if (isNew) {
    row = std::make_shared<UserTimerBuffDatabaseCell>();
    row->uid = uid;
    row->i_buff = buff["i_buff"].AsInt();
    row->buff_trace = buff["buff_trace"].AsText();
  }
  row->start_time = buff["start_time"].AsInt();
  row->end_time = buff["end_time"].AsInt();
  if (isNew) {
    // Comes after the fields above are set, because the key is taken from the row. A known row was
    // changed in place and needs no adding.
    buffs.AddCell(row->PrimaryKey(), row);
  }
  TellOfChange(EventConstant::BUFF_START);
}

void KingdomSkillModule::OnBuffEnd(const Json& buff) {
  if (!buff.IsObject()) {
    return;
  }
  UserTimerBuffDatabase& buffs = DBRefer::UserTimerBuffDatabase();
  if (const auto row = buffs.FindCell(ModuleRefer::PlayerModule().Uid(), buff["i_buff"].AsInt(),
                                      buff["buff_trace"].AsText())) {
    buffs.RemoveCell(row->PrimaryKey());
  }
  // Raised even when no row was found, so listeners refresh after each end that the server
  // reports.
  TellOfChange(EventConstant::BUFF_END);
}
