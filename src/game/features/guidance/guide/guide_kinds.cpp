// The table of all types, and the steps of each.
#include "game/features/guidance/guide/guide_kinds.h"

#include <algorithm>
#include <array>
#include <functional>
#include <limits>
#include <optional>

#include "base/split.h"
#include "data/city_constant.h"
#include "data/config/beast.h"
#include "data/config/building_type.h"
#include "data/config/common.h"
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/config/troops.h"
#include "data/db/beast.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/quest.h"
#include "engine/scene/transform.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/beast/beast_module.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_resident.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/residents/city_pterosaur.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/guidance/guide/guide_targets.h"
#include "game/features/guidance/guide/guide_windows.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "util/localization/i18n.h"

namespace {

using Element = GuideElement;
namespace Windows = UINameConstant;

constexpr const char* kSpeedup = "city_building_item_speedup";

// No building counts as one that can't be sped up, so callers may pass an empty result.
bool CanSpeedup(const Element::Tile& tile) {
  return tile && tile->CanSpeedup("");
}

// Buildings.

void Build(Element& guide) {
  // The order of choice is an upgrade, then a free slot, then switching another building, and last
  // the word that the area is full. Each is tried only when the one before isn't possible.
  auto below = guide.TargetBuildings();
  std::erase_if(below, [&](const Element::Tile& tile) {
    // With target level 5 and buildings at 0, 3, 5 and 7, only the one at 3 can stay, provided it
    // can be upgraded. A target of 0 leaves none, which leads to one more building.
    return !tile->CanUpgrade() || tile->level == 0 || tile->level >= guide.TargetLevel();
  });
  if (!below.empty()) {
    // The list above only decides that there is something to upgrade; which building is meant
    // comes from TargetTile().
    const Element::Tile target = guide.TargetTile();
    // A building with work to speed up gets that button alone. The construction window belongs to
    // the upgrade button and would not follow here.
    if (CanSpeedup(target)) {
      guide.AddTargetTile(kSpeedup);
    } else {
      guide.AddTargetTile("city_building_upgrade");
      guide.AddWindow(Windows::BuildingConstructionUIMediator, "p_btn_build");
    }
  } else if (guide.BlankSlot() != 0) {
    guide.AddNewBuilding();
  } else if (const Element::Tile other = guide.SwitchTarget()) {
    // The window behind this button offers a choice of buildings, so it is told which type to
    // point at.
    guide.AddTile(other->i_slot, "city_building_switch");
    guide.AddWindow(Windows::BuildingSelectUIMediator, "p_btn_select", guide.BuildType());
  } else {
    guide.AddTile(0, "");  // tells that the area is full
  }
}

/// The building that a speed-up helps most, else one that can grow.
void BuildSpeedUp(Element& guide) {
  const auto& tiles = DBRefer::CityTileDatabase();
  // Work that is under way goes first. Only if there is none do buildings that can be upgraded
  // count.
  auto rows = tiles.All([](const auto& tile) { return tile.CanSpeedup("building_speedup"); });
  if (rows.empty()) {
    rows = tiles.All([](const auto& tile) { return tile.CanUpgrade(); });
  }
  // Without steps the guide is over at once. The test also protects the lookup below, which needs
  // at least one row.
  if (rows.empty()) {
    return;
  }
  // The lowest type number wins, and among equals the first row: of the types 7, 3 and 3, the
  // first 3 is taken.
  const auto first =
      *std::ranges::min_element(rows, {}, [](const auto& tile) { return tile->i_building_type; });
  guide.SetBuildType(ConfigRefer::BuildingTypeConfig().i2s(first->i_building_type));
  // One above the present level, because Build drops buildings at or above the target: a building
  // at level 4 is kept with target 5. The type and the level must both be set before Build, which
  // reads them from the guide.
  guide.SetTargetLevel(first->level + 1);
  Build(guide);
}

/// The work of a building: its menu's button and then a window's.
void Work(Element& guide, const char* button, const std::function<void()>& addWindows) {
  // The windows are added only behind the work's own button, as neither a new building nor a
  // speed-up opens them. The callback runs during this call and isn't stored, so callers may
  // capture their locals by reference.
  if (guide.TargetBuildings().empty()) {
    guide.AddNewBuilding();
  } else if (CanSpeedup(guide.TargetTile())) {
    guide.AddTargetTile(kSpeedup);
  } else {
    guide.AddTargetTile(button);
    addWindows();
  }
}

void Research(Element& guide) {
  const std::string research = GuideTargets::GetResearchMainId(guide.Param());
  // The type has to be set before Work, which looks for buildings of that type.
  guide.SetBuildType(CityConstant::UNIVERSITY);
  Work(guide, "city_building_research", [&] {
    // Both windows get the same research: the first leads on to the second, and each needs it to
    // find its place to point at.
    guide.AddWindow(Windows::ResearchMainMediator, "", research);
    guide.AddWindow(Windows::ResearchMediator, "", research);
  });
}

void ResearchSpeedUp(Element& guide) {
  guide.SetBuildType(CityConstant::UNIVERSITY);
  // The same way as for research, but it ends at the building's menu: no window is added behind
  // the button.
  Work(guide, "city_building_research", [] {});
}

void Combine(Element& guide) {
  const auto& resources = ConfigRefer::ResourceMainConfig();
  const auto* resource = resources.Find(resources.s2i(guide.Param()));
  // The building is found through a chain, from the resource to its subtype and from there to the
  // building that combines it. A break at any link leaves the guide without a type.
  const auto* subType = resource == nullptr ? nullptr : resource->SubType2Cell();
  guide.SetBuildType(subType == nullptr ? ""
                                        : ConfigRefer::BuildingTypeConfig().i2s(subType->CombineBuildingReq));
  Work(guide, "city_building_combine", [&] {
    // The amount goes along so that the window can be told how many are wanted; it is -1 when the
    // row doesn't say.
    guide.AddWindow(Windows::ResourceCompositeUIMediator, "p_btn_composite", guide.Param(),
                    guide.HintAmount());
  });
}

void Train(Element& guide) {
  const auto& units = ConfigRefer::UnitStatsConfig();
  const auto* unit = units.Find(units.s2i(guide.Param()));
  // The unit leads to its type, and the type to the building that trains it.
  const auto* type = unit == nullptr ? nullptr : ConfigRefer::UnitTypeConfig().Find(unit->UnitParentType());
  // When the first parameter names no unit, the second is taken as the building type itself, so a
  // row can ask for a building without saying which unit. A known unit never falls back to it,
  // even if its type has no row.
  guide.SetBuildType(unit == nullptr   ? guide.Param2()
                     : type == nullptr ? ""
                                       : ConfigRefer::BuildingTypeConfig().i2s(type->BuildingType));
  Work(guide, "city_building_training", [&] {
    guide.AddWindow(Windows::TrainingUIMediator, "p_btn_train", guide.Param(), guide.HintAmount());
  });
}

void Forge(Element& guide) {
  guide.SetBuildType(CityConstant::FORGE);
  // Unlike Work, this doesn't ask for a speed-up: an existing forge is led to by its own button
  // even while it is busy.
  if (guide.TargetTile()) {
    guide.AddTargetTile("city_building_forge");
  } else {
    guide.AddNewBuilding();
  }
}

/// A character says why the way is closed.
void Explain(const char* key) {
  Open<GuideNpcUIMediator>({.words = {Utils::I18N(key)}});
}

void GemInsert(Element& guide) {
  // Comes before any step is added.
  guide.YieldToTutorials();
  Forge(guide);
  // Forge has then led to a new building, and the equipment window can't follow from that.
  if (!guide.TargetTile()) {
    return;
  }
  if (ModuleRefer::EquipmentModule().GotoEquipmentCondition()) {
    guide.AddWindow(Windows::EquipmentMediator, "");
  } else {
    // The step to the forge is already there and stays; only the window is left out, and the
    // character speaks while the steps are being set up.
    Explain("tutorial_popup_equipment_chip_1");
  }
}

/// The beast whose rank or star is nearest to the one that is asked for, but not that one.
template <class StageOf>
std::string NearestBeast(int32_t wanted, StageOf stageOf) {
  // With 5 wanted and beasts at 5, 3 and 6, the distances are 0, 2 and 1, so the one at 6 is
  // taken. The one at 5 is passed over because it has already arrived.
  const BeastConfigCell* nearest = nullptr;
  int32_t least = std::numeric_limits<int32_t>::max();
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  for (const auto& beast : DBRefer::BeastDatabase().All([player](const auto& row) {
         return row.uid == player && row.is_unlock != 0;  // the others can only be summoned
       })) {
    const std::optional<int32_t> stage = stageOf(*beast);
    // A beast without a stage gets distance 0 and is passed over just like an exact match.
    const int32_t distance = stage ? std::abs(*stage - wanted) : 0;
    // Strictly less, so the first of two equally near beasts stays: with 5 wanted, 4 and 6 are
    // decided by the order of the rows.
    if (distance > 0 && distance < least) {
      least = distance;
      nearest = ConfigRefer::BeastConfig().Find(static_cast<int32_t>(beast->i_beast));
    }
  }
  return nearest ? nearest->Id : "";
}

/// The row's level is the beast's, not the building's.
void BeastStage(Element& guide, const std::string& beast, const char* control) {
  // The building is looked up directly. Going through the guide's target would compare the
  // building with a level that is meant for the beast.
  const Element::Tile altar = DBRefer::CityTileDatabase().GetMaxLevelCell(CityConstant::DINOSAUR_CENTER);
  if (!altar || beast.empty()) {
    guide.GiveUp();
    return;
  }
  guide.AddTile(altar->i_slot, "city_building_beast_info");
  guide.AddWindow(Windows::BeastMainPageUIMediator, "", beast);
  guide.AddWindow(Windows::BeastDetailUIMediator, control);
}

void BeastRank(Element& guide) {
  // The rank is always known, but NearestBeast expects a stage that may be missing, hence the
  // optional.
  BeastStage(guide, NearestBeast(guide.TargetLevel(), [](const auto& row) { return std::optional<int32_t>(row.rank); }),
             "p_guide_finger_attach");
}

void BeastStar(Element& guide) {
  const auto evolveTime = [](const BeastDatabaseCell& row) -> std::optional<int32_t> {
    // A beast's star alone isn't the stage that the row counts in; the table gives it for this
    // beast and star. Without an entry the beast is left out of the choice.
    const auto* star = ConfigRefer::BeastStarConfig().GetByInternalIdAndStar(static_cast<int32_t>(row.i_beast), row.star);
    return star ? std::optional<int32_t>(star->EvolveTime) : std::nullopt;
  };
  BeastStage(guide, NearestBeast(guide.TargetLevel(), evolveTime), "p_btn_enhance");
}

void Beast(Element& guide, const char* button) {
  guide.SetBuildType(CityConstant::DINOSAUR_CENTER);
  guide.AddTargetTile(button);
}

void BeastPage(Element& guide) {
  Beast(guide, "city_building_beast_info");
  guide.AddWindow(Windows::BeastMainPageUIMediator, "", guide.Param());
}

void BeastLevel(Element& guide) {
  // At the highest control level the rank window has nothing more to raise, so the way leads to an
  // upgrade of the building instead.
  if (ModuleRefer::BeastModule().ReachedMaxControlLevel()) {
    Beast(guide, "city_building_upgrade");
    guide.AddWindow(Windows::BuildingConstructionUIMediator, "p_btn_build");
  } else {
    Beast(guide, "city_building_beast_military_rank");
    guide.AddWindow(Windows::BeastMilitaryRankUIMediator, "p_btn_plus1");
  }
}

void Boat(Element& guide, const char* button) {
  guide.SetBuildType(CityConstant::BOAT);
  guide.AddTargetTile(button);
}

engine::SceneObject* BubbleOf(int32_t slot) {
  const auto place = ModuleRefer::CityModule().GeCityTile(slot);
  auto* bubble = place ? place->GetBubbleTransform() : nullptr;
  // The bubble if there is one, else the building below it, else null when the slot has no tile.
  return bubble != nullptr ? &bubble->Object() : place ? place->GetAttachRoot() : nullptr;
}

/// The chest waits over the boat.
void TimedChest(Element& guide) {
  guide.SetBuildType(CityConstant::BOAT);
  const Element::Tile boat = guide.TargetTile();
  // Without a boat or an open event no step is added, and the guide is over at once.
  if (boat && ModuleRefer::LimitedTimeChestModule().IsChestEventOpen()) {
    // The slot is copied into the function, because it is called after this one has returned.
    // Looking the bubble up only then also finds one that appeared in the meantime.
    guide.AddCityObject([slot = boat->i_slot] { return BubbleOf(slot); }, UIButtonClickEvent::NAME);
  }
}

/// The task's bubble hangs on the pterosaur.
void TimerQuest(Element& guide) {
  const auto quest = ModuleRefer::TimerQuestModule().MyTimerQuestInfo();
  // Either the task is running and has time left, or it can be started. In any other case there is
  // nothing to point at.
  if (quest && (quest->TaskLeftTime() > 0 || quest->CanStart())) {
    guide.AddCityObject(
        []() -> engine::SceneObject* {
          // Looked up only when the step asks, since the pterosaur and its bubble can come and go.
          // Each missing part gives null.
          const auto* flyer = dynamic_cast<const CityPterosaure*>(SceneRefer::CityScene()->CityPterosaur.Get());
          engine::Transform* bubble = flyer && flyer->GetBubbleView() ? flyer->GetBubbleView()->Transform() : nullptr;
          return bubble ? &bubble->Object() : nullptr;
        },
        UIButtonClickEvent::NAME);
  }
}

void FallenKnight(Element& guide) {
  // Used twice: here to decide on the steps, and by the window's step as its condition. It
  // captures nothing, so it can be kept beyond this call.
  const auto isOn = [] { return ModuleRefer::ActivityModule().GetActivity("Knight") != nullptr; };
  guide.AddHud(Windows::HudLowerRightMediator, "p_btn_event_center");
  // Membership and the running activity are both needed. If either is missing, the finger still
  // goes to the event button, but a character speaks in place of the window's step.
  if (ModuleRefer::PlayerModule().IsInAllince() && isOn()) {
    guide.AddWindowWhile(isOn, Windows::ActivityCenterTableUIMediator, "");
  } else {
    Explain("tutorial_popup_alliance_join_raid_1");
  }
}

void CityBuff(Element& guide) {
  guide.SetBuildType(CityConstant::STRONGHOLD);
  guide.AddTargetTile("city_building_city_buff");
  guide.AddWindow(Windows::CityBuffUIMediator, "", guide.Param());
}

void TroopCollect(Element& guide) {
  const auto tile =
      DBRefer::CityTileDatabase().GetByBuildingType(ConfigRefer::BuildingTypeConfig().s2i(guide.Param()));
  // Without the building there is nowhere for soldiers to wait, and the guide ends without a step.
  if (!tile) {
    return;
  }
  guide.AddCityObject(
      [slot = tile->i_slot] { return BubbleOf(slot); },
      UIButtonClickEvent::NAME);
}

/// The cheapest area that can be opened.
int32_t SuggestedArea() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  const auto areas = ConfigRefer::RuralSlotGroupConfig().All([&](const RuralSlotGroupConfigCell& area) {
    // As long as the city's data isn't there, each area counts as having status 0.
    const auto status =
        static_cast<CityConstant::SlotGroupStats>(city ? city->SlotGroupStatus(area.InternalId) : 0);
    // The stored status can lag behind: an area still marked as locked counts too once its
    // condition is met.
    return status == CityConstant::SlotGroupStats::CanUnlock ||
           (status == CityConstant::SlotGroupStats::Locked &&
            ModuleRefer::CityModule().IsSlotGroupUnlockConditionSatisfied(area.InternalId));
  });
  // Cheapest means the lowest level that is required. With 8, 5 and 5, the first of the two fives
  // is taken.
  const auto first = std::ranges::min_element(areas, {}, [](const auto* area) { return area->LevelReq; });
  // The end is tested before it is dereferenced, because there may be no area to open. 0 then
  // stands for none.
  return first == areas.end() ? 0 : (*first)->InternalId;
}

void RuralSlot(Element& guide) {
  const int32_t named = ConfigRefer::RuralSlotGroupConfig().s2i(guide.Param());
  // An area named by the row is taken even if it can't be opened yet; the suggestion serves only
  // when the name is empty or unknown.
  const int32_t group = named > 0 ? named : SuggestedArea();
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  guide.AddSlotGroup(group);
  // Two equal steps, as each ends with one tap on the area. An area in any other status, or one
  // whose condition isn't met, gets a single step.
  if (city && city->SlotGroupStatus(group) == 0 &&
      ModuleRefer::CityModule().IsSlotGroupUnlockConditionSatisfied(group)) {
    guide.AddSlotGroup(group);  // the first tap only clears the clouds
  }
}

// Windows.

void Alliance(Element& guide, const char* button) {
  guide.AddHud(Windows::HudLowerRightMediator, "p_btn_alliance");
  // Without an alliance the guide stops at the main screen's button, because the window with the
  // wanted control is for members.
  if (ModuleRefer::PlayerModule().IsInAllince()) {
    guide.AddWindow(Windows::AllianceUIMediator, button);
  }
}

void Profile(Element& guide, const char* button) {
  guide.AddHud(Windows::HudPlayerInfoMediator, "p_btn_avatar", GuideMode::Bottom);
  guide.AddWindow(Windows::PlayerProfileUIMediator, button);
}

void BindAccount(Element& guide) {
  // Four steps in all: Profile adds the avatar and the settings button, and the two below go on
  // from the window that opens.
  Profile(guide, "p_btn_settings");
  guide.AddWindow(Windows::SettingMainPageUIMediator, "p_btn_account");
  guide.AddWindow(Windows::AccountMainPageUIMediator, "p_btn_account_management");
}

void UIButton(Element& guide) {
  // The parameter holds a window and a control: "A|B" points at B in A. Without the bar there is
  // only one part and no step is added; parts after the second are ignored.
  const auto names = Split(guide.Param(), '|');
  if (names.size() > 1) {
    guide.AddHud(names[0], names[1], GuideMode::Right, true);
  }
}

void Search(Element& guide, const char* tab) {
  guide.AddHud(Windows::HudLowerLeftKingdomMediator, "p_btn_quick_search");
  // Without a tab the guide ends at the search button and leaves the choice to the player.
  if (tab != nullptr) {
    guide.AddWindow(Windows::QuickSearchUIMediator, tab, "Page_Gve");
  }
}

engine::SceneObject* ObjectOf(const Ref<ICityResident>& resident) {
  // A resident is held by its interface, which has no scene object of its own, so the cast goes
  // across to the component. An empty reference gives null as well.
  const auto* part = dynamic_cast<const engine::Component*>(resident.Get());
  return part == nullptr ? nullptr : &part->Object();
}

constexpr auto kKingdom = GuideElement::Scene::Kingdom;
constexpr auto kAny = GuideElement::Scene::Any;

// Find takes the first entry that matches, so a second one with the same type would never be
// reached. The scene and what follows it are named only where an entry departs from the usual.
constexpr std::array kKinds{
    GuideKind{"upgrade_building", &Build},
    GuideKind{"resource_production", &Build},
    GuideKind{"build_speed_up", &BuildSpeedUp},
    GuideKind{"research", &Research},
    GuideKind{"research_speed_up", &ResearchSpeedUp},
    GuideKind{"resource_combine", &Combine},
    GuideKind{"train_troops", &Train},
    GuideKind{"forge", &Forge},
    GuideKind{"gem_insert", &GemInsert},
    GuideKind{"beast", [](Element& guide) { Beast(guide, "city_building_beast_info"); }},
    GuideKind{"beast_level", &BeastLevel},
    GuideKind{"beast_study", [](Element& guide) { Beast(guide, "city_building_beast_study"); }},
    GuideKind{"beast_rank", &BeastRank},
    GuideKind{"beast_star", &BeastStar},
    GuideKind{"chapter_quest_unlock_beast", &BeastPage},
    GuideKind{"cure_beast",
              [](Element& guide) {
                guide.SetBuildType(CityConstant::DINOSAUR_HOSPITAL);
                guide.AddTargetTile("city_building_beast_healing");
              }},
    GuideKind{"auction_house",
              [](Element& guide) {
                guide.SetBuildType(CityConstant::AUCTION_HOUSE);
                guide.AddTargetTile("city_building_npc_store");
              }},
    GuideKind{"trading",
              [](Element& guide) {
                guide.SetBuildType(CityConstant::MARKETPLACE);
                guide.AddTargetTile("city_building_trading");
              }},
    GuideKind{"supercharger",
              [](Element& guide) {
                guide.SetBuildType(CityConstant::STRONGHOLD);
                guide.AddTargetTile("city_building_banners");
              }},
    GuideKind{"collection", [](Element& guide) { Boat(guide, "city_building_collect"); }},
    GuideKind{"daily_reward", [](Element& guide) { Boat(guide, "city_building_daily_reward"); }},
    GuideKind{"someone_gift", &TimedChest},
    GuideKind{"citybuff", &CityBuff},
    GuideKind{"troop_collect", &TroopCollect},
    GuideKind{"rural_slot", &RuralSlot},
    GuideKind{"city_pve",
              [](Element& guide) {
                // Three steps in the order of the way: the entrance in the city, the level on the
                // map, and the attack button in the level's window. The entrance is looked up when
                // its step runs.
                guide.AddCityObject([] { return SceneRefer::CityScene()->CityPveRoot.Get(); },
                                    CityPveEntranceClickEvent::NAME);
                guide.AddLevel(guide.Param());
                guide.AddWindow(UINameConstant::PveCityLevelDetailUIMediator, "p_btn_attack");
              }},
    GuideKind{"hero",
              [](Element& guide) {
                guide.AddCityObject([] { return ObjectOf(SceneRefer::CityScene()->HeroBuilding); },
                                    EventConstant::HERO_BUILDING_CLICK);
              }},
    GuideKind{"limit_mission",
              &TimerQuest},
    GuideKind{"dungeon",
              [](Element& guide) {
                guide.AddCityObject([] { return ObjectOf(SceneRefer::CityScene()->DungeonEntry); },
                                    UIButtonClickEvent::NAME, "city_dungedon_explore");
              }},
    GuideKind{"alliance_help", [](Element& guide) { Alliance(guide, "p_btn_help_member"); }},
    GuideKind{"alliance_donate", [](Element& guide) { Alliance(guide, "p_btn_tech"); }},
    GuideKind{"alliance_vault", [](Element& guide) { Alliance(guide, "p_btn_alliance_vault"); }},
    GuideKind{"alliance_join", [](Element&) {}},
    GuideKind{"bound", &BindAccount},
    GuideKind{"social_follow",
              [](Element& guide) {
                Profile(guide, "p_btn_settings");
                guide.AddWindow(Windows::SettingMainPageUIMediator, "p_btn_community");
              }},
    GuideKind{"lord_talent",
              [](Element& guide) {
                // When the tutorial does start, no step is added, so this guide ends and doesn't
                // point at the same time.
                if (ModuleRefer::NewbieModule().Begin(NewbieModule::SequenceTalent)) {
                  return;  // the first time the tutorial leads there
                }
                Profile(guide, "p_btn_talent");
                guide.AddWindow(Windows::LordTalentMediator, "",
                                GuideTargets::GetTalentGroupId(guide.Param()));
              }},
    GuideKind{"iap",
              [](Element& guide) {
                guide.AddHud(Windows::HudResourceBarMediator, "p_btn_iap", GuideMode::Bottom);
              }},
    GuideKind{"fallen_knight",
              &FallenKnight},
    GuideKind{"intelligence_attack",
              [](Element& guide) {
                guide.AddHud(Windows::HudLowerLeftKingdomMediator, "p_btn_intelligence_station");
              },
              kKingdom},
    GuideKind{"pve", [](Element& guide) { Search(guide, nullptr); }, kKingdom},
    GuideKind{"gve", [](Element& guide) { Search(guide, "p_tab_gve"); }, kKingdom},
    GuideKind{"gather", [](Element& guide) { Search(guide, "p_tab_resource"); }, kKingdom},
    GuideKind{"ui_button", &UIButton, kAny},
    GuideKind{"unlock_hero_mine",
              [](Element& guide) {
                // No step leads to this window, so it has to be open when the guide starts. Both
                // steps stay in it, one button after the other.
                guide.AddWindow(Windows::HeroMineMainUIMediator, "p_btn_next");
                guide.AddWindow(Windows::HeroMineMainUIMediator, "p_btn_reset");
              },
              kAny, false},
};

}  // namespace

// The result points into the table, which lasts as long as the program, so it can be kept. An
// unknown type gives null.
const GuideKind* GuideKind::Find(std::string_view type) {
  const auto* found =
      std::ranges::find(kKinds, type, [](const GuideKind& kind) { return std::string_view(kind.type); });
  return found == kKinds.end() ? nullptr : found;
}
