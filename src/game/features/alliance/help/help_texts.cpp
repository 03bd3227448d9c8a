// The jobs of calls for help in words, for their list and for the toast of a help received.
#include "game/features/alliance/help/help_texts.h"

#include <optional>

#include "base/parse_number.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/research.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

namespace {

// Turns the trace of a call for help, which is JSON, into a sentence. ReadHelpedJob reads it into
// a HelpedJob with names from the configs, and gives nothing for an unknown kind of work or a
// missing config row. GetTaskContent and GetHelpedTaskContent then choose their text by the kind
// of work, and OnAllianceHelpPushed toasts the latter's. The numbers of HelpedWork are matched
// against the trace's event_type, so they can't be renumbered freely.
enum class HelpedWork { Upgrade = 2, Transform = 3, Research = 13, Forge = 14, Heal = 15 };

// Not every kind of work fills all of it: Forge leaves the level at 0, and Heal leaves the name
// empty too.
struct HelpedJob {
  HelpedWork work;
  std::string name;   // of the building, the research or the equipment
  int32_t level = 0;  // that it will have
};

// `levelsGained` is what the config row lacks to the finished level: 1 if the id names the
// building as it is before the work, 0 if it names the result.
std::optional<HelpedJob> BuildersJob(HelpedWork work, const Json& buildingId, int32_t levelsGained) {
  const auto* building = ConfigRefer::BuildingsConfig().Find(buildingId.AsInt());
  const auto* type = building ? building->Type2Cell() : nullptr;
  return type ? std::optional(HelpedJob{work, type->LocName(), building->Level + levelsGained})
              : std::nullopt;
}

std::optional<HelpedJob> ReadHelpedJob(const Json& trace) {
  // A number without a case is still a valid value of the enum; it falls through the switch to the
  // nullopt at the end.
  switch (const auto work = static_cast<HelpedWork>(trace["event_type"].AsInt())) {
    case HelpedWork::Upgrade: {
      // A trace without is_upgrade counts as an upgrade. A row of level 4 then gives 5, while a
      // new building's row of level 1 stays at 1.
      const bool isNew = trace.Has("is_upgrade") && !trace["is_upgrade"].AsBool();  // named by level 1
      return BuildersJob(work, trace["i_building"], isNew ? 0 : 1);
    }
    case HelpedWork::Transform:
      return BuildersJob(work, trace["i_to_building"], 0);
    case HelpedWork::Research: {
      const auto* research = ConfigRefer::ResearchMainConfig().Find(trace["i_research"].AsInt());
      const auto* group = research ? research->Group2Cell() : nullptr;
      return group ? std::optional(HelpedJob{work, group->LocName(), research->Level}) : std::nullopt;
    }
    case HelpedWork::Forge: {
      const auto* equipment = ConfigRefer::EquipmentMainConfig().Find(trace["i_equipment"].AsInt());
      const auto* item = equipment ? EquipmentDataExtensions::GetEquipmentItem(*equipment) : nullptr;
      return item ? std::optional(HelpedJob{work, item->LocColorName()}) : std::nullopt;
    }
    case HelpedWork::Heal:
      return HelpedJob{.work = work};
  }
  return std::nullopt;
}

}  // namespace

std::string GetTaskContent(const AllianceHelpDatabaseCell& help) {
  const auto job = ReadHelpedJob(help.trace);
  if (!job) {
    // Tells a forge call that names no equipment, which gets a fixed sentence, from one whose
    // equipment isn't found, which gets an empty text like the other failures.
    const bool isForge = help.trace["event_type"].AsInt() == static_cast<int32_t>(HelpedWork::Forge);
    return isForge && !help.trace.Has("i_equipment") ? "have no job in forge building ." : "";
  }
  switch (job->work) {
    case HelpedWork::Upgrade:
      return Utils::I18N("alliance_help_uppercase_build_description", "0", job->level, "1", job->name);
    case HelpedWork::Transform:
      return Utils::I18N("alliance_help_uppercase_transform_description", "0", job->level, "1", job->name);
    case HelpedWork::Research:
      return Utils::I18N("alliance_help_uppercase_research_description", "0", job->level, "1", job->name);
    case HelpedWork::Forge:
      return Utils::I18N("embassy_help_forge_request", "0", job->name);
    case HelpedWork::Heal:
      return Utils::I18N("alliance_help_uppercase_heal_description");
  }
  return "";
}

std::string AllianceModule::GetHelpedTaskContent(const std::string& helperName,
                                                 const AllianceHelpDatabaseCell* help) {
  // The null check comes first, since the trace can be read only from a row that exists.
  const auto job = help && !helperName.empty() ? ReadHelpedJob(help->trace) : std::nullopt;
  if (!job) {
    return "";
  }
  switch (job->work) {
    case HelpedWork::Upgrade:
      return Utils::I18N("toast_help_received_upgrade", "0", helperName, "1", job->level, "2", job->name);
    case HelpedWork::Transform:
      return Utils::I18N("toast_help_received_transform", "0", helperName, "1", job->level, "2", job->name);
    case HelpedWork::Research: {
      // The name comes from ResearchModule, not from the job, though without a job this point
      // isn't reached. The places are also swapped against the other toasts: 0 is the research and
      // 1 the helper.
      const int32_t research = help->trace["i_research"].AsInt();
      return Utils::I18N("toast_help_received_research", "0",
                         ModuleRefer::ResearchModule().GetResearchNameByMainId(research), "1", helperName);
    }
    case HelpedWork::Forge:
      return Utils::I18N("toast_help_received_forge", "0", helperName, "1", job->name);
    case HelpedWork::Heal:
      return Utils::I18N("toast_help_received_heal", "0", helperName);
  }
  return "";
}

void AllianceModule::OnAllianceHelpPushed(const Json& payload) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // The job's id arrives as text; one that can't be read becomes 0. The search uses the player's
  // own uid, as the toast is about a call of his own.
  const int64_t jobId = ToLong(payload["job_id"].AsText()).value_or(0);
  const auto help = DBRefer::AllianceHelpDatabase().FindCell(player.AllianceID(), player.Uid(), jobId);
  // If no row is found, the null pointer leads to an empty text and no toast appears.
  if (const std::string text = GetHelpedTaskContent(payload["name"].AsText(), help.get()); !text.empty()) {
    Toast(text);
  }
}
