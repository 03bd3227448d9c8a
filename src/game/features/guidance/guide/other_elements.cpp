// The elements that lead to windows, to the map and to what else stands in the city.
#include <algorithm>

#include "base/split.h"
#include "data/config/building_type.h"
#include "data/config/city_pve.h"
#include "data/config/dialog.h"
#include "data/config/lord.h"
#include "data/config/rural.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/quest.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/goto_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_utils.h"
#include "game/features/guidance/guide/dungeon_elements.h"
#include "game/features/guidance/guide/guide_city_steps.h"
#include "game/features/guidance/guide/guide_element_factory.h"
#include "game/features/guidance/guide/guide_ui_button_element.h"
#include "game/features/guidance/guide/guide_windows.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hero/parameters.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"

namespace {

namespace Windows = UINameConstant;

/// A character says why the way is closed.
void Explain(const char* key) {
  Open<GuideNpcUIMediator>({.words = {Utils::I18N(key)}});
}

// The alliance.

class GuideAlliancePageElement : public GuideElement {
 protected:
  // The second step is for members only. Without an alliance the way ends at the alliance button
  // of the HUD.
  void AddPage(const char* button) {
    AddHud(Windows::HudLowerRightMediator, "p_btn_alliance");
    if (ModuleRefer::PlayerModule().IsInAllince()) {
      AddWindow(Windows::AllianceUIMediator, button);
    }
  }
};

class GuideAllianceHelpElement : public GuideAlliancePageElement {
  void SetupSteps() override { AddPage("p_btn_help_member"); }
};

class GuideAllianceDonateElement : public GuideAlliancePageElement {
  void SetupSteps() override { AddPage("p_btn_tech"); }
};

class GuideAllianceVaultElement : public GuideAlliancePageElement {
  void SetupSteps() override { AddPage("p_btn_alliance_vault"); }
};

/// Only goes to the city.
class GuideAllianceJoinElement : public GuideElement {
  void SetupSteps() override {}
};

// The player's profile.

class GuideProfileElement : public GuideElement {
 protected:
  // Adds the two steps that each profile guide starts with. Subclasses call it before they add
  // their own, because the order of the calls is the order of the way.
  void AddProfile(const char* button) {
    AddHud(Windows::HudPlayerInfoMediator, "p_btn_avatar", GuideMode::Bottom);
    AddWindow(Windows::PlayerProfileUIMediator, button);
  }
};

class GuideBoundElement : public GuideProfileElement {
  void SetupSteps() override {
    AddProfile("p_btn_settings");
    AddWindow(Windows::SettingMainPageUIMediator, "p_btn_account");
    AddWindow(Windows::AccountMainPageUIMediator, "p_btn_account_management");
  }
};

// Shares the way to the settings page with GuideBoundElement and branches off there.
class GuideSocialFollowElement : public GuideProfileElement {
  void SetupSteps() override {
    AddProfile("p_btn_settings");
    AddWindow(Windows::SettingMainPageUIMediator, "p_btn_community");
  }
};

class GuideLordTalentElement : public GuideProfileElement {
 public:
  // Several groups that are all unknown or at their maximum leave nowhere to lead. A single name
  // counts as a goal without a look at its level.
  bool HasGoto() const override { return !GetTalentGroupId().empty(); }

 private:
  void SetupSteps() override {
    AddProfile("p_btn_talent");
    // No button is named here. The chosen group goes along as the third argument instead, as the
    // buff does in GuideCitybuffElement.
    AddWindow(Windows::LordTalentMediator, "", GetTalentGroupId());
  }
  /// The first time, the tutorial leads there.
  bool OnExecute() override {
    if (ModuleRefer::NewbieModule().CheckFinished(NewbieModule::SequenceTalent)) {
      return GuideProfileElement::OnExecute();
    }
    // This guide ends before the sequence begins, so that the two don't run at the same time.
    GuideComplete();
    ModuleRefer::NewbieModule().Begin(NewbieModule::SequenceTalent);
    return true;
  }
  /// The row names one group, or several: then the first one that can grow now, else one that can later.
  std::string GetTalentGroupId() const {
    // With "a,b,c", where a is at its maximum, b is locked and c is open, the loop skips a,
    // remembers b and returns c. If c were locked too, the result would be b. An empty result
    // means that no group can grow any more, which HasGoto turns into false.
    const auto names = Split(Cell().Param, ',');
    if (names.size() == 1) {
      return Cell().Param;
    }
    std::string later;
    for (const std::string& name : names) {
      const auto* group = ConfigRefer::LordTalentGroupConfig().Find(name);
      // The null test has to stand first, because the level is asked with an id read from the
      // group.
      if (group == nullptr || ModuleRefer::TalentModule().IsMaxLevel(group->InternalId)) {
        continue;
      }
      if (!ModuleRefer::TalentModule().IsLock(group->InternalId)) {
        return name;
      }
      // Keeps the first locked group; later ones don't replace it.
      later = later.empty() ? name : later;
    }
    return later;
  }
};

// The main screen.

class GuideIAPElement : public GuideElement {
  void SetupSteps() override { AddHud(Windows::HudResourceBarMediator, "p_btn_iap", GuideMode::Bottom); }
};

class GuideFallenKnightElement : public GuideElement {
  void SetupSteps() override {
    // Used twice: now, to decide whether the window step is added, and later as that step's own
    // condition. It captures nothing, so the step can keep it after SetupSteps has returned.
    const auto isOn = [] { return ModuleRefer::ActivityModule().GetActivity("Knight") != nullptr; };
    AddHud(Windows::HudLowerRightMediator, "p_btn_event_center");
    if (ModuleRefer::PlayerModule().IsInAllince() && isOn()) {
      AddWindow(Windows::ActivityCenterTableUIMediator, "").conditionCallBack = isOn;
    } else {
      Explain("tutorial_popup_alliance_join_raid_1");
    }
  }
};

/// From within that window it points at the next mine, and from anywhere else it only leads there.
class GuideUnlockHeroMine : public GuideElement {
  static bool IsThere() { return UIManager::Instance().IsOpened(Windows::HeroMineMainUIMediator); }
  bool NeedEnterCity() const override { return false; }
  // Closing the windows would also close the mine window that the steps point into, so it is left
  // alone when it is already open.
  bool NeedCloseWindow() const override { return !IsThere(); }
  void SetupSteps() override {
    // This branch adds no steps: the run does no more than open the window. Started again from
    // inside it, the guide takes the other branch and points at the buttons.
    if (!IsThere()) {
      Open<HeroMineMainUIMediator>();
      return;
    }
    AddWindow(Windows::HeroMineMainUIMediator, "p_btn_next");
    AddWindow(Windows::HeroMineMainUIMediator, "p_btn_reset");
  }
};

// The map.

class GuideKingdomElement : public GuideElement {
 protected:
  // Both answers belong together: these guides start on the map, so they must not ask for the city
  // as well.
  bool NeedEnterCity() const override { return false; }
  bool NeedEnterKingdom() const override { return true; }
};

class GuideIntelligenceAttackElement : public GuideKingdomElement {
  void SetupSteps() override { AddHud(Windows::HudLowerLeftKingdomMediator, "p_btn_intelligence_station"); }
};

class GuidePveElement : public GuideKingdomElement {
 protected:
  // Subclasses call this first and then add a tab of the search window, which needs this button to
  // be pressed before it.
  void SetupSteps() override { AddHud(Windows::HudLowerLeftKingdomMediator, "p_btn_quick_search"); }
};

class GuideGveElement : public GuidePveElement {
  void SetupSteps() override {
    GuidePveElement::SetupSteps();
    AddWindow(Windows::QuickSearchUIMediator, "p_tab_gve", "Page_Gve");
  }
};

class GuideGatherElement : public GuidePveElement {
  void SetupSteps() override {
    GuidePveElement::SetupSteps();
    // The row chooses what is shown under the tab, while GuideGveElement always asks for the same
    // page.
    AddWindow(Windows::QuickSearchUIMediator, "p_tab_resource", Cell().Param);
  }
};

// The city.

class GuideStrongholdElement : public GuideElement {
 protected:
  void AddStronghold(const char* button) {
    // If the player has no stronghold tile, no step is added here.
    if (const auto tile = DBRefer::CityTileDatabase().GetStronghold(ModuleRefer::PlayerModule().Uid())) {
      AddTile(tile->i_slot, button).leadsOnAfterWork = true;
    }
  }
};

class GuideSuperChargeElement : public GuideStrongholdElement {
  void SetupSteps() override { AddStronghold(CircleButtonNameConst::CITY_BUILDING_BANNERS); }
};

class GuideCitybuffElement : public GuideStrongholdElement {
  void SetupSteps() override {
    AddStronghold(CircleButtonNameConst::CITY_BUILDING_CITY_BUFF);
    // A row without a Param ends at the stronghold's button; with one, the way goes on to that
    // buff in the window.
    if (!Cell().Param.empty()) {
      AddWindow(Windows::CityBuffUIMediator, "", Cell().Param);
    }
  }
};

class GuideRuralSlotElement : public GuideElement {
  void SetupSteps() override {
    const int32_t named = ConfigRefer::RuralSlotGroupConfig().s2i(Cell().Param);
    // An id that isn't above 0 counts as no name, so such a row leads to the suggested area
    // instead.
    const int32_t group = named > 0 ? named : GetSuggestRuralGroup();
    Add<GuideStep_HintSlotGroup>().i_rural_group = group;
    // A group that is still Locked although its conditions are met needs two taps, and so the same
    // step twice. In any other state one step is enough.
    if (CityUtils::AreaStatus(group) == CityConstant::SlotGroupStats::Locked &&
        ModuleRefer::CityModule().IsSlotGroupUnlockConditionSatisfied(group)) {
      Add<GuideStep_HintSlotGroup>().i_rural_group = group;  // the first tap only clears the clouds
    }
  }
  /// The area that opens at the lowest level. As long as it can't be opened, a touch tells what it needs.
  static int32_t GetSuggestRuralGroup() {
    // Areas in any state other than these two are no candidates, so the suggestion never falls on
    // them.
    const auto areas = ConfigRefer::RuralSlotGroupConfig().All([](const RuralSlotGroupConfigCell& area) {
      const auto status = CityUtils::AreaStatus(area.InternalId);
      return status == CityConstant::SlotGroupStats::CanUnlock ||
             status == CityConstant::SlotGroupStats::Locked;
    });
    // Of equal levels the first wins: with 8, 5 and 5 it is the second area. With no candidates
    // the iterator is the end and must not be read, so the result is 0.
    const auto first = std::ranges::min_element(areas, {}, [](const auto* area) { return area->LevelReq; });
    return first == areas.end() ? 0 : (*first)->InternalId;
  }
};

class GuideCityPveElement : public GuideElement {
  // The steps lead inward: the entrance, the level that the row names, and the attack button in
  // that level's window.
  void SetupSteps() override {
    Add<GuideStep_HintCityPveEntance>();
    Add<GuideStep_HintCityPveLevel>().cityPveMainConfigCell =
        ConfigRefer::CityPveMainConfig().Find(Cell().Param);
    AddWindow(Windows::PveCityLevelDetailUIMediator, "p_btn_attack");
  }
};

class GuideHeroElement : public GuideElement {
  void SetupSteps() override {
    // The summon button sits in the circle menu, so the building has to be pointed at before it.
    Add<GuideStep_HintHeroBuilding>();
    AddHud(Windows::CityTouchCircleUIMediator, CircleButtonNameConst::CITY_BUILDING_HERO_SUMMON).autoClose =
        true;
  }
};

class GuideTroopCollectElement : public GuideElement {
  void SetupSteps() override {
    // The row names a type of building, not a place. The slot comes from the city's own tiles, and
    // without such a building the guide has no steps.
    const int32_t type = ConfigRefer::BuildingTypeConfig().s2i(Cell().Param);
    if (const auto tile = DBRefer::CityTileDatabase().GetByBuildingType(type)) {
      Add<GuideStep_HintTroopCollect>().i_slot = tile->i_slot;
    }
  }
};

class GuideTimerQuestElement : public GuideElement {
  void SetupSteps() override {
    const auto quest = ModuleRefer::TimerQuestModule().MyTimerQuestInfo();
    // A quest that is running or can be started gets its step. With no quest, or one with no time
    // left that can't start either, the guide stays empty.
    if (quest && (quest->TaskLeftTime() > 0 || quest->CanStart())) {
      Add<GuideStep_HintTimerQuest>();
    }
  }
};

// The constant exists for its initializer, which enters the classes in the factory during static
// initialization. The classes made here have no name outside this file, so the factory reaches
// them only through these function pointers, and a new one needs its own row to be found by its
// type. The order in which different files are initialized isn't fixed, so Add must not depend on
// another file's statics being ready.
const bool areOtherElementsKnown = GuideElementFactory::Add({
    {GotoConstant::TYPE_ALLIANCE_HELP, &GuideElementFactory::Make<GuideAllianceHelpElement>},
    {GotoConstant::TYPE_ALLIANCE_DONATE, &GuideElementFactory::Make<GuideAllianceDonateElement>},
    {GotoConstant::TYPE_ALLIANCE_VAULT, &GuideElementFactory::Make<GuideAllianceVaultElement>},
    {GotoConstant::TYPE_ALLIANCE_JOIN, &GuideElementFactory::Make<GuideAllianceJoinElement>},
    {GotoConstant::TYPE_BOUND, &GuideElementFactory::Make<GuideBoundElement>},
    {GotoConstant::TYPE_SOCIAL_FOLLOW, &GuideElementFactory::Make<GuideSocialFollowElement>},
    {GotoConstant::TYPE_LORD_TALENT, &GuideElementFactory::Make<GuideLordTalentElement>},
    {GotoConstant::TYPE_IAP, &GuideElementFactory::Make<GuideIAPElement>},
    {GotoConstant::TYPE_FALLEN_KNIGHT, &GuideElementFactory::Make<GuideFallenKnightElement>},
    {GotoConstant::TYPE_UI_BUTTON, &GuideElementFactory::Make<GuideUIButtonElement>},
    {GotoConstant::TYPE_UNLOCK_MINE, &GuideElementFactory::Make<GuideUnlockHeroMine>},
    {GotoConstant::TYPE_INTELLIGENCE_ATTACK, &GuideElementFactory::Make<GuideIntelligenceAttackElement>},
    {GotoConstant::TYPE_PVE, &GuideElementFactory::Make<GuidePveElement>},
    {GotoConstant::TYPE_GVE, &GuideElementFactory::Make<GuideGveElement>},
    {GotoConstant::TYPE_GATHER, &GuideElementFactory::Make<GuideGatherElement>},
    {GotoConstant::TYPE_SUPERCHARGER, &GuideElementFactory::Make<GuideSuperChargeElement>},
    {GotoConstant::TYPE_CITYBUFF, &GuideElementFactory::Make<GuideCitybuffElement>},
    {GotoConstant::TYPE_RURAL_SLOT, &GuideElementFactory::Make<GuideRuralSlotElement>},
    {GotoConstant::TYPE_CITY_PVE, &GuideElementFactory::Make<GuideCityPveElement>},
    {GotoConstant::TYPE_HERO, &GuideElementFactory::Make<GuideHeroElement>},
    {GotoConstant::TYPE_TROOP_COLLECT, &GuideElementFactory::Make<GuideTroopCollectElement>},
    {GotoConstant::TYPE_LIMIT_MISSION, &GuideElementFactory::Make<GuideTimerQuestElement>},
    {GotoConstant::TYPE_DUNGEON, &GuideElementFactory::Make<GuideDungeonEntryElement>},
});

}  // namespace
