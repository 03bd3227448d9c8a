// LordTalentInfoMediator: one talent group. It shows what unlocks it, or learns its levels, or says that it
// is mastered.
#include "data/config/lord.h"
#include "data/db/user_info.h"
#include "framework/core/sound_manager.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/inventory/talents/parameters.h"
#include "game/features/inventory/talents/talent_cell.h"
#include "game/ui/costs/shows_needs.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "net/requests/talent.h"

namespace {

// Both the level bars' texts come from here, so the current and the next level read alike.
std::string TalentLevelText(int32_t level) {
  return Utils::I18N("id_lv_num", "1", level);
}

/// Empty for a group without a benefit, as skills are.
std::string TalentBenefitText(int32_t groupId, double value, bool needColor, bool needShowAdd) {
  // An id below 1 stands for no benefit, and the value is then ignored.
  const int32_t benefit = ModuleRefer::TalentModule().GetBenefitId(groupId);
  return benefit < 1 ? "" : BenefitExtension::GetBenefitDescription(benefit, value, needColor, needShowAdd);
}

}  // namespace

/// One line: a level, its share of all levels as a bar, and its benefit.
class LordTalentLevelBar : public BaseComponent {
 public:
  using Self = LordTalentLevelBar;
  static void Describe(WindowDescription<Self>& part) {
    Pane line = part.Row().Bold();
    line.Text(BIND(_level, "p_value_lv")).Size(80, 0);
    line.Bar(BIND(_bar));
    line.Text(BIND(_value, "p_value_benefit")).Size(110, 0).AlignRight();
  }

  // Level 2 of 5 fills 0.4 of the bar; the casts are needed, as whole numbers would divide to 0. A
  // group without levels gets a full bar instead of a division by zero.
  void Show(int32_t level, int32_t maxLevel, const std::string& benefit) {
    _level->SetText(TalentLevelText(level));
    _bar->SetValue(maxLevel > 0 ? static_cast<float>(level) / static_cast<float>(maxLevel) : 1);
    _value->SetText(benefit);
  }

 private:
  Ref<engine::Text> _level;
  Ref<engine::Slider> _bar;
  Ref<engine::Text> _value;
};

// Shows what a locked group requires. A tap on a requirement first runs the close handler and then
// opens that group's information, so one window takes the place of the other.
class LordTalentLockInfo : public Part<int32_t> {
 public:
  using Self = LordTalentLockInfo;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card().Centered();
    card.Text("talents_unlock_requirement_description").Name("p_text_requirement").Bold();
    card.Repeat<LordTalentCell>(BIND(_cells, "p_requirement_grid")).Sideways();
  }

  /// Runs when a tap leads on to a required group.
  Delegate<void()> OnCloseHandler;

 private:
  void OnFeed(const int32_t& groupId) override {
    // The part is fed again on each refresh of the window, so the earlier cells go first.
    _cells->Clear();
    // A requirement is a talent, that is, a certain level of a group. The cell is fed the group
    // for its picture and name, and OnlyShowLevel then puts the required level over the player's
    // own. The other order would lose it, because Feed writes the level too.
    for (const int32_t talentId : ModuleRefer::TalentModule().GetRequires(groupId)) {
      auto& cell = _cells->Add<LordTalentCell>();
      cell.Feed(ModuleRefer::TalentModule().GetTalentGroupId(talentId));
      cell.OnlyShowLevel(talentId);
      // Each cell takes the handler as it is now, so the window must set OnCloseHandler before it
      // feeds this part.
      cell.OnViewDetailHandler = OnCloseHandler;
    }
  }

  Ref<PartList> _cells;
};

// Compares the current level with the next and spends points on the group. The window shows it
// only for an open group that isn't at its maximum, so the next level exists.
class LordTalentLevelUp : public Part<int32_t>, public ShowsNeeds {
 public:
  using Self = LordTalentLevelUp;
  static void Describe(WindowDescription<Self>& part) {
    Pane panel = part.Column();
    Pane card = panel.Card().Spacing(12);
    card.Part(BIND(_current, "p_level_0"));
    card.Part(BIND(_next, "p_level_1"));
    panel.Text(BIND(_points)).Centered();
    panel.Foot()
        .Button(BIND(_maxLevelUp, "p_btn_max"), "id_uppercase_max", &Self::OnMaxLevelButtonClick)
        .Green();
    panel.Foot().Button(BIND(_upgradeButton, "p_btn_use_point"), "id_uppercase_use_point",
                        &Self::OnUpgradeButtonClick);
  }

 private:
  void OnFeed(const int32_t& groupId) override {
    const auto& talents = ModuleRefer::TalentModule();
    const int32_t level = talents.GetTalenLevel(groupId);
    const int32_t maxLevel = talents.GetMaxLevel(groupId);
    const double value = talents.GetBenefitValue(groupId);
    _current->Show(level, maxLevel, TalentBenefitText(groupId, value, false, false));
    // The second line shows the gain and not the total: with a benefit of 10 now and 15 at the
    // next level, it is given 5. At level 2 of 5 the two bars stand at 0.4 and 0.6.
    _next->Show(level + 1, maxLevel,
                TalentBenefitText(groupId, talents.GetNextBenefitValue(groupId) - value, true, true));
    _points->SetText(Utils::I18N("talents_points_num", "0", talents.UnspentPoints()));
    // Both buttons need at least one point; how many levels the points reach is worked out by the
    // module.
    BrimGUIUtils::ButtonEnable(*_upgradeButton, talents.UnspentPoints() > 0);
    BrimGUIUtils::ButtonEnable(*_maxLevelUp, talents.UnspentPoints() > 0);
  }
  // Upgrade has two overloads, and the parameter type of Learn picks the one that takes a group's
  // id.
  void OnUpgradeButtonClick() { Learn(_upgradeButton, &LordTalentModule::Upgrade); }
  // The points are counted when the order runs, not at the tap, so whatever earlier orders have
  // spent is already taken off.
  void OnMaxLevelButtonClick() { Learn(_maxLevelUp, &LordTalentModule::UpgradeToMaxLevel); }
  /// The orders before may have learned the same levels, spent the points, or brought the other set, of which
  /// the player has seen nothing here.
  void Learn(const Ref<engine::Button>& button, void (LordTalentModule::*learn)(int32_t, Lockable)) {
    // The group and the scheme are noted at the tap, while the module is asked again when the
    // button is free. If the player tapped under scheme 1 and scheme 2 is in force by then,
    // nothing is learned.
    DoWhenFree(button, [=, group = Item(), seen = ModuleRefer::TalentModule().SchemeInForce()] {
      LordTalentModule& talents = ModuleRefer::TalentModule();
      if (talents.SchemeInForce() == seen) {
        (talents.*learn)(group, button);
      }
    });
  }

  Ref<LordTalentLevelBar> _current;
  Ref<LordTalentLevelBar> _next;
  Ref<engine::Text> _points;
  Ref<engine::Button> _upgradeButton;
  Ref<engine::Button> _maxLevelUp;
};

// Shown when the group's level equals its maximum, so the maximum serves as both numbers and the
// bar is full.
class LordTalentMaxLevel : public Part<int32_t> {
 public:
  using Self = LordTalentMaxLevel;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card().Centered().Spacing(16);
    card.Part(BIND(_level, "p_level_full"));
    card.Heading("id_uppercase_mastered").Name("p_text_hint_lv_full");
  }

 private:
  void OnFeed(const int32_t& groupId) override {
    const auto& talents = ModuleRefer::TalentModule();
    const int32_t maxLevel = talents.GetMaxLevel(groupId);
    _level->Show(maxLevel, maxLevel,
                 TalentBenefitText(groupId, talents.GetBenefitValue(groupId), true, false));
  }

  Ref<LordTalentLevelBar> _level;
};

// Picks one of three cases from the state of the group and feeds only that part. It sends nothing
// itself: the level-up part asks the module to learn, and the event of the changed talent then
// leads back to Refresh, which may move on to another case.
class LordTalentInfoMediator : public Window<LordTalentInfoParameter> {
 public:
  using Self = LordTalentInfoMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // In the order in which Describe adds the parts to the switch.
  enum class Case { Locked, LevelUp, Full };

  void OnOpen(const LordTalentInfoParameter& given) override;
  void Refresh();
  void OnTalentChange(const TalentEvent& event);

  Ref<engine::Text> _talentName;
  Ref<LordTalentCell> _currentCell;
  Ref<engine::Text> _talentDesc;
  Ref<StateSwitch> _cases;
  Ref<LordTalentLockInfo> _lockInfo;
  Ref<LordTalentLevelUp> _levelUpInfo;
  Ref<LordTalentMaxLevel> _maxInfo;
};

REGISTER_PART(LordTalentLevelBar);
REGISTER_PART(LordTalentLockInfo);
REGISTER_PART(LordTalentLevelUp);
REGISTER_PART(LordTalentMaxLevel);
REGISTER_WINDOW(LordTalentInfoMediator);

void LordTalentInfoMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_talentName, "p_dlg_title_text")).Size(700, 0).Sample([] {
    return LordTalentInfoParameter{ConfigRefer::LordTalentGroupConfig().s2i("talent_attack_1")};
  });
  Pane about = window.Row();
  about.Part(BIND(_currentCell, "p_talent_slot"));
  about.Paragraph(BIND(_talentDesc, "p_text_talent_discription"));
  Pane cases = window.States(BIND(_cases));
  cases.Part(BIND(_lockInfo, "p_case_locked"));
  cases.Part(BIND(_levelUpInfo, "p_case_level_up"));
  cases.Part(BIND(_maxInfo, "p_case_full"));
}

void LordTalentInfoMediator::OnOpen(const LordTalentInfoParameter& given) {
  // Tied to the reply and not to the tap, so an order that fails makes no sound.
  Listen().Success<TalentActiveTalentParameter>(
      [] { SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_LORD_TALENT_UNLOCK); });
  Listen().Event<TalentEvent>(TalentEvent::TALENT_CHANGED, &Self::OnTalentChange);
  // This event names no group, so it refreshes without a check: the other scheme may have the
  // group locked, open or full.
  Listen().Event(TalentEvent::TALENT_GROUP_CHANGED, [this] {
    Refresh();
    _currentCell->Refresh();
  });
  Listen().On(DBRefer::UserInfoDatabase().OnModify, &Self::Refresh);  // a new level gives points
  // Set before the Refresh below, which may already hand it to the cells of the requirements.
  _lockInfo->OnCloseHandler = Weakly(this, &Self::CloseSelf);
  // A tap would open this same window for the same group. The cell keeps its tier, level and name.
  _currentCell->SetInteracable(false);
  _currentCell->Feed(given.GroupId);
  _talentName->SetText(ModuleRefer::TalentModule().GetTalentName(given.GroupId));
  _talentDesc->SetText(ModuleRefer::TalentModule().GetTalentDesc(given.GroupId));
  Refresh();
}

// The lock is checked first, so a locked group shows its requirements whatever its level. The
// maximum comes next, which leaves the level-up part with open groups that have a level to gain. A
// group without levels has 0 of 0 and counts as full.
void LordTalentInfoMediator::Refresh() {
  const int32_t groupId = Given().GroupId;
  if (ModuleRefer::TalentModule().IsLock(groupId)) {
    _cases->Show(Case::Locked);
    _lockInfo->Feed(groupId);
  } else if (ModuleRefer::TalentModule().IsMaxLevel(groupId)) {
    _cases->Show(Case::Full);
    _maxInfo->Feed(groupId);
  } else {
    _cases->Show(Case::LevelUp);
    _levelUpInfo->Feed(groupId);
  }
}

void LordTalentInfoMediator::OnTalentChange(const TalentEvent& event) {
  // Compares groups and not talents, since each level of the group is a talent with its own id.
  if (event.TalentGroupId == Given().GroupId) {
    Refresh();
    // The cell isn't among the cases, so Refresh of the window doesn't reach its level and lock.
    _currentCell->Refresh();
  }
}
