// AllianceTechUIMediator: the alliance's technologies, one tier at a time.
#include "data/config/alliance_research.h"
#include "data/db/alliance_economy.h"
#include "framework/assets/visual_effect.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/alliance_economy/tech/tech_bars.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/ui/recent_change.h"
#include "net/requests/alliance_tech.h"

namespace {

// Asks for the price of a single unit, the least that the speedup window can spend. The item uses
// it both to gray its button and to decide what a click on it does.
bool CanPaySpeedup() {
  return OwnFund() >= EconomyConstant(GameConfigNameConstant::ALLIANCE_RESEARCH_DURATION_SPEEDUP_CREDIT_COST);
}

}  // namespace

// Lives in the window's list rather than in the cell, so status outlasts a refresh. UpdatePage
// hands over the same objects again, which lets ShowStatus compare old with new. Move2Page makes
// new ones, so a page that has just been opened starts from None.
struct ListedTechnology {
  const AllianceResearchGroupConfigCell* group = nullptr;
  AllianceTechStatus status = AllianceTechStatus::None;  // as it was shown last
  RecentChange filled;                                   // RESEARCH has taken the place of DONATE
};

/// A technology with what can be done about it.
class AllianceTechItem : public ListCell<ListedTechnology> {
 public:
  using Self = AllianceTechItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ListedTechnology& technology) override;
  // Relies on the item having a group. Move2Page builds each entry from a config row, so that
  // holds.
  int32_t Group() { return Item().group->InternalId; }
  void FindLevels();
  void ShowStatus();
  void ShowResearchEffect(bool isShown);
  void OnItemClick();
  void OnMarkClick();
  void OnSpeedupClick();
  void OnResearchClick();

  Ref<engine::SceneObject> _ongoing;
  Ref<engine::Image> _techIcon;
  Ref<engine::Text> _techLevel;
  Ref<engine::Text> _techName;
  Ref<engine::Text> _techDesc;
  Ref<StateSwitch> _progress;
  Ref<AllianceDonateBar> _techBar;
  Ref<AllianceResearchingBar> _researchingBar;
  Ref<engine::SceneObject> _markedGo;
  Ref<engine::Button> _markBtn;
  Ref<engine::Button> _donateBtn;
  Ref<engine::Button> _speedupBtn;
  Ref<engine::Button> _researchBtn;

  // The status as drawn by ShowStatus. OnItemClick goes by this, that is by what the player sees,
  // and doesn't ask the module again.
  AllianceTechStatus _status = AllianceTechStatus::None;
  int32_t _targetResearchId = 0;  // the level that donations and the research are for
  // The level already reached, which is one below the target until the target has been researched.
  int32_t _curLevel = 0;
  EffectCreater _researchVfx;
};

REGISTER_PART(AllianceTechItem);

void AllianceTechItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 184).Card().Name("p_btn_slot").OnClick(&Self::OnItemClick);
  card.Cover(BIND(_ongoing, "p_tech_ongoing"), "sp_card_on");
  Pane head = card.Row();
  head.Image(BIND(_techIcon, "p_icon_tech")).Size(84, 84);
  Pane texts = head.Column().Spacing(0);
  texts.Heading(BIND(_techName, "p_text_tech_name"));
  texts.Text(BIND(_techLevel, "p_value_tech_lv")).Small();
  texts.Text(BIND(_techDesc, "p_text_tech_benefit"));
  // The star of the recommended one lies on the officers' button, which is a hollow star.
  Pane star = head.Stack().Size(52, 52);
  star.IconButton(BIND(_markBtn, "p_btn_mark"), "sp_icon_alliance_tech_mark", &Self::OnMarkClick)
      .Size(52, 52);
  star.Image(BIND(_markedGo, "p_tech_marked"), "sp_icon_alliance_tech_marked").Size(52, 52);

  card.Space();
  Pane foot = card.Row().Size(0, 56);
  // The order of the three entries is the index that ShowStatus passes to Show: 0 for donations, 1
  // for the running research, 2 for mastered.
  Pane progress = foot.States(BIND(_progress));
  progress.Part(BIND(_techBar, "p_donate_bar"));
  progress.Part(BIND(_researchingBar, "p_researching"));
  progress.Text("id_uppercase_mastered").Name("p_text_tech_mastered").Bold();
  foot.Button(BIND(_donateBtn, "p_btn_donate"), "id_uppercase_donate", &Self::OnItemClick);
  foot.Button(BIND(_researchBtn, "p_btn_research"), "id_uppercase_research", &Self::OnResearchClick).Green();
  foot.Button(BIND(_speedupBtn, "p_btn_speed_up"), "id_uppercase_speedup", &Self::OnSpeedupClick).Yellow();
}

void AllianceTechItem::OnFeed(const ListedTechnology& technology) {
  const AllianceResearchGroupConfigCell& group = *technology.group;
  ShowSprite(_techIcon, group.ImagePath());
  _techName->SetText(group.LocName());
  // Must come before the texts and ShowStatus, which use _curLevel and _targetResearchId. A cell
  // can be fed another technology, and the old numbers would then be shown for it.
  FindLevels();
  _techLevel->SetText(Utils::I18N("id_level_num", "0", _curLevel));
  // The benefit shown is that of the level already reached, not of the one being donated for. If
  // none is found, or the level is an unlimited one, the description stands alone.
  const auto* reached = ConfigRefer::AllianceResearchMainConfig().GetByLevel(group.InternalId, _curLevel);
  _techDesc->SetText(
      DescribeTechnology(group.InternalId, reached && !reached->IsUnlimit() ? reached : nullptr));
  ShowStatus();
}

void AllianceTechItem::FindLevels() {
  const auto& levels = ConfigRefer::AllianceResearchMainConfig();
  const int32_t group = Group();
  const auto tech = DBRefer::AllianceTechDatabase().FindCell(ModuleRefer::PlayerModule().AllianceID(), group);
  // A technology that nobody has donated to has no row, so its target is the group's lowest level.
  const auto* target = tech ? levels.Find(tech->i_research) : levels.GetMinimumLevelCell(group);
  _targetResearchId = target ? target->InternalId : 0;
  // A row at level 3 gives 2 while the research is still to be done and 3 once it is done. Without
  // a row, a lowest level of 1 gives 0. Without any config the result is 0 as well.
  _curLevel = target ? target->Level - (tech && tech->Researched() ? 0 : 1) : 0;
}

void AllianceTechItem::ShowStatus() {
  using enum AllianceTechStatus;
  const AllianceTechModule& module = ModuleRefer::AllianceTechModule();
  const int32_t group = Group();
  const bool isOfficer = ModuleRefer::PlayerModule().IsR4orAbove();
  const bool isMarked = module.IsTechMarked(_targetResearchId);
  _status = module.GetAllianceTechStatus(group);
  // The exchange stores the new status and compares the previous one in a single step. Only a
  // change from Idle to CanResearch in front of the player is marked. A technology that is ready
  // when first shown comes from None and isn't, as no button has been swapped under his finger.
  if (std::exchange(Item().status, _status) == Idle && _status == CanResearch) {
    Item().filled.Mark();
  }
  const bool isOpen = _status == Idle || _status == Unlimit;
  const bool isResearching = _status == Researching;

  // Officers get the button on each open technology, to set the mark. Other members get it only
  // where the mark already is, so OnMarkClick has to check the rank itself.
  SetVisible(_markBtn, isOpen && (isMarked || isOfficer));
  SetVisible(_donateBtn, isOpen);
  // Not tied to isOpen: the star stays on a recommended technology while it waits for its research
  // or is being researched, when the button beneath is hidden.
  SetVisible(_markedGo, isMarked && _status != Mastered);
  SetVisible(_researchBtn, _status == CanResearch && isOfficer);
  BrimGUIUtils::ButtonEnable(*_researchBtn, !module.IsBusy());
  SetVisible(_speedupBtn, isResearching && isOfficer);
  // Grayed by the funds but not disabled here, because OnSpeedupClick answers a click without
  // enough funds with a message.
  SetGray(_speedupBtn, !CanPaySpeedup());
  SetVisible(_ongoing, isResearching);
  ShowResearchEffect(isResearching);
  if (isResearching) {
    const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
    // The job's id is taken from the alliance, which has one running research at a time. The
    // description is left off, since the card already names the technology.
    _researchingBar->Feed(AllianceResearchingBarData{.i_job = alliance->tech_job_id});
    _progress->Show(1);
  } else if (_status == Mastered) {
    _progress->Show(2);
  } else {
    _techBar->Feed(AllianceDonateBarData{.i_research_group = group});
    _progress->Show(0);
  }
}

void AllianceTechItem::ShowResearchEffect(bool isShown) {
  // ShowStatus runs on each feed, so the previous effect is removed first. Otherwise every refresh
  // would add another one to the icon.
  _researchVfx.Destroy();
  if (isShown) {
    _researchVfx.Create(PrefabPathConstant::VFX_UI_ALLIANCETECHNOLOGY_1, PoolUsage::HUD, &_techIcon->Place(),
                        false);
  }
}

// Serves both the card and the DONATE button. The card can also be clicked when that button is
// hidden, for instance while a filled technology waits for an officer, and it still opens the
// donation window then.
void AllianceTechItem::OnItemClick() {
  if (_status != AllianceTechStatus::Researching && _status != AllianceTechStatus::Mastered) {
    Open<AllianceTechDonateUIMediator>(
        {.curLevel = _curLevel, .targetResearchId = _targetResearchId, .i_research_group = Group()});
  }
}

void AllianceTechItem::OnMarkClick() {
  if (ModuleRefer::PlayerModule().IsR4orAbove()) {
    const AllianceTechModule& module = ModuleRefer::AllianceTechModule();
    // Works as a toggle: a click on the technology that has the mark takes it away, and a click on
    // another one sets it there.
    module.RequestAllianceTechMark(_targetResearchId, !module.IsTechMarked(_targetResearchId), _markBtn);
  }
}

void AllianceTechItem::OnResearchClick() {
  // RESEARCH appears where DONATE was, so a tap meant for donating could land on it. The click
  // counts only once the swap marked in ShowStatus is reported as seen.
  if (ModuleRefer::PlayerModule().IsR4orAbove() && Item().filled.IsSeen()) {
    ModuleRefer::AllianceTechModule().RequestAlianceTechResearch(Group(), _targetResearchId, _researchBtn);
  }
}

void AllianceTechItem::OnSpeedupClick() {
  if (!ModuleRefer::PlayerModule().IsR4orAbove()) {
    return;
  }
  // Checked again on the click, since a grayed button still leads here and the funds may have
  // changed since it was drawn.
  if (!CanPaySpeedup()) {
    Toast("toast_alliance_tech_speedup_funds_insufficient");
  } else if (const auto alliance = ModuleRefer::PlayerModule().AllianceExt()) {
    Open<AllianceTechSpeedupUIMediator>({.techJobId = alliance->tech_job_id});
  }
}

// Shows one tier as a page. UpdateUI chooses the tier and scrolls to the recommended technology,
// Move2Page builds the list for a tier, and UpdatePage only refreshes what is shown. Changes in
// the data go to UpdatePage, so they don't pull the player away from the page he has turned to.
class AllianceTechUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceTechUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  int32_t UpdateDataAndFocusTier();
  void Move2Page(int32_t tier);
  bool IsNextTierLocked() const;
  void UpdatePage();
  void UpdateResearchBar();
  /// Scrolls to the first technology of the page for which that is true.
  void FocusSpecItem(bool (*isWanted)(const AllianceResearchGroupConfigCell& group));
  void OnPreLevelButtonClick() { Move2Page(_currentTier - 1); }
  void OnNextLevelButtonClick();
  void OnResearchingDetailClick();

  Ref<engine::Text> _creditValue;
  Ref<engine::Text> _fundValue;
  Ref<engine::Button> _preLevelButton;
  Ref<engine::Text> _preLevel;
  Ref<engine::Button> _nextLevelButton;
  Ref<engine::Text> _nextLevel;
  Ref<engine::SceneObject> _nextLevelLock;
  Ref<engine::Text> _tierTitle;
  Ref<TableView> _slots;
  Ref<engine::SceneObject> _bottom;
  Ref<AllianceResearchingBar> _researchingBar;

  std::vector<std::shared_ptr<ListedTechnology>> _technologies;  // of the shown tier
  // Set by Move2Page alone. The lock, the title and both arrow buttons are derived from it.
  int32_t _currentTier = 0;
  int32_t _maxTier = 0;
  int32_t _minTier = 0;
};

REGISTER_WINDOW(AllianceTechUIMediator);

void AllianceTechUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_tech");
  Pane purse = window.Header();
  purse.Amount("sp_icon_alliance_fund", BIND(_fundValue, "p_value_fund"));
  purse.Amount("sp_icon_alliance_honor", BIND(_creditValue, "p_value_currency"));

  Pane tiers = window.Stack().Size(0, 56);
  tiers.Heading(BIND(_tierTitle, "p_dlg_title_text")).Large().Centered();
  tiers.Button(BIND(_preLevelButton, "p_btn_last"), "", &Self::OnPreLevelButtonClick)
      .Caption(BIND(_preLevel, "p_text_previous"))
      .At(Edge::Left, {0, 0});
  Pane next = tiers.Button(BIND(_nextLevelButton, "p_btn_next"), "", &Self::OnNextLevelButtonClick)
                  .Caption(BIND(_nextLevel, "p_text_next"))
                  .At(Edge::Right, {0, 0});
  next.Image(BIND(_nextLevelLock, "p_next_locked"), "sp_icon_lock").Size(32, 32).At(Edge::TopRight, {-6, -6});

  window.List<AllianceTechItem>(BIND(_slots, "p_scrollview"), 2);
  Pane bottom = window.CardRow(BIND(_bottom, "p_bottom_researching"));
  bottom.Part(BIND(_researchingBar, "p_researching"));
  bottom.Button("id_uppercase_details", &Self::OnResearchingDetailClick).Name("p_btn_details");
}

void AllianceTechUIMediator::OnOpen() {
  const auto& tiers = ConfigRefer::AllianceResearchTierConfig();
  const auto* first = tiers.GetMinimumTier();
  const auto* last = tiers.GetMaximumTier();
  // Without any tiers both bounds are 0, which hides both arrow buttons on page 0.
  _minTier = first ? first->Tier : 0;
  _maxTier = last ? last->Tier : 0;
  Listen().On(DBRefer::AllianceDatabase().OnBatchChanged, &Self::UpdatePage);  // its level opens tiers
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &Self::UpdatePage);
  Listen().On(DBRefer::AllianceTechDatabase().OnBatchChanged, &Self::UpdatePage);
  Listen().On(DBRefer::AllianceJobDatabase().OnBatchChanged, &Self::UpdatePage);
  Listen().Event<GoodsChangedEvent>(&Self::UpdatePage);  // honor
  // The one listener that goes to UpdateUI: a successful answer to this request chooses the page
  // anew and scrolls, while the others above leave page and position alone.
  Listen().Success<AllianceTechGetResearchParameter>(&Self::UpdateUI);
  UpdateUI();
}

void AllianceTechUIMediator::UpdateUI() {
  // The page has to be built first, because FocusSpecItem searches the _technologies that
  // Move2Page has just filled.
  Move2Page(UpdateDataAndFocusTier());
  FocusSpecItem([](const AllianceResearchGroupConfigCell& group) {
    const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
    // The mark is the id of a level, while the list holds groups, so the level is looked up to
    // compare its group.
    const auto* marked =
        alliance ? ConfigRefer::AllianceResearchMainConfig().Find(static_cast<int32_t>(alliance->tech_mark))
                 : nullptr;
    return marked && marked->ResearchGroup == group.InternalId;
  });
}

int32_t AllianceTechUIMediator::UpdateDataAndFocusTier() {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  if (!alliance) {
    NLogger::Warn("You're not in an alliance ,cannot open alliance tech ui");
    return 0;
  }
  const auto* marked =
      ConfigRefer::AllianceResearchMainConfig().Find(static_cast<int32_t>(alliance->tech_mark));
  const auto* group = marked ? marked->ResearchGroup2Cell() : nullptr;
  const auto* tier = group ? group->TierId2Cell() : nullptr;
  const int32_t highest = ModuleRefer::AllianceTechModule().GetHighestUnlockedTier();
  // The recommended technology's page is opened, but none beyond the highest unlocked tier: with a
  // mark in tier 4 and tier 3 unlocked, the window opens on 3. Without a mark it opens on the
  // highest unlocked tier.
  return tier ? std::min(highest, tier->Tier) : highest;
}

// Takes the tier as given, without checking its range or whether it's unlocked. The arrows respect
// the range by being hidden at the ends, and OnNextLevelButtonClick looks at the lock before
// calling.
void AllianceTechUIMediator::Move2Page(int32_t tier) {
  _currentTier = tier;
  SetVisible(_nextLevelButton, tier < _maxTier);
  SetVisible(_preLevelButton, _minTier < tier);
  _nextLevel->SetText(Utils::I18N("alliance_tech_tier_num", "0", tier + 1));
  _preLevel->SetText(Utils::I18N("alliance_tech_tier_num", "0", tier - 1));
  _technologies.clear();
  for (const auto* group : ConfigRefer::AllianceResearchGroupConfig().GetTierGroups(tier)) {
    // New entries forget the status shown last, so coming back to a page doesn't count as a change
    // that happened while looking at it.
    _technologies.push_back(std::make_shared<ListedTechnology>(ListedTechnology{.group = group}));
  }
  _slots->MoveToTop();
  UpdatePage();
}

// The lock lies between the highest unlocked tier and the one after it. With tier 3 unlocked out
// of 5, page 3 shows it and page 2 doesn't. The last page has nothing behind it and so no lock.
bool AllianceTechUIMediator::IsNextTierLocked() const {
  return _currentTier != _maxTier &&
         _currentTier == ModuleRefer::AllianceTechModule().GetHighestUnlockedTier();
}

void AllianceTechUIMediator::UpdatePage() {
  SetVisible(_nextLevelLock, IsNextTierLocked());
  _tierTitle->SetText(Utils::I18N("alliance_tech_tier_num", "0", _currentTier));
  _creditValue->SetText(AmountFormat::Short(OwnHonor()));
  _fundValue->SetText(AmountFormat::Short(OwnFund()));
  // The entries are the same objects as before unless the page was turned, which is what carries
  // their last status into the next feed.
  _slots->SetItems(_technologies);
  UpdateResearchBar();
}

void AllianceTechUIMediator::UpdateResearchBar() {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  const int64_t job = alliance ? alliance->tech_job_id : 0;
  // The bar below is fed even without a research, with a job id of 0, but it's hidden then.
  SetVisible(_bottom, job > 0);
  _researchingBar->Feed(AllianceResearchingBarData{.i_job = job, .showDesc = true});
}

// Takes a plain function pointer, so the lambdas passed in can't capture anything and fetch what
// they need themselves. If no technology matches, the list stays where it is.
void AllianceTechUIMediator::FocusSpecItem(bool (*isWanted)(const AllianceResearchGroupConfigCell& group)) {
  const auto found = std::ranges::find_if(
      _technologies, [&](const auto& technology) { return isWanted(*technology->group); });
  if (found != _technologies.end()) {
    // The position in _technologies serves as the child's index, so the list must have been given
    // these items in this order beforehand.
    _slots->FocusOnData(_slots->getChild(static_cast<int>(found - _technologies.begin())));
  }
}

void AllianceTechUIMediator::OnNextLevelButtonClick() {
  if (!IsNextTierLocked()) {
    Move2Page(_currentTier + 1);
  } else {
    // Names the alliance level that the next tier asks for, so a click on the locked arrow
    // explains itself.
    Toast("toast_alliance_tech_requirements", "0",
          ConfigRefer::AllianceResearchTierConfig().RequiredAllianceLevel(_currentTier + 1));
  }
}

void AllianceTechUIMediator::OnResearchingDetailClick() {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  // Each lookup may come up empty: no alliance, no running job, no group, no tier. The click then
  // does nothing.
  const auto trace = AllianceTechTraceData::GetData(
      alliance ? ModuleRefer::AllianceJobModule().GetAllianceJob(alliance->tech_job_id) : nullptr);
  const auto* group =
      trace ? ConfigRefer::AllianceResearchGroupConfig().Find(trace->i_research_group) : nullptr;
  if (const auto* tier = group ? group->TierId2Cell() : nullptr) {
    // The research may belong to another tier than the one shown, so the page is turned before the
    // list is searched for it.
    Move2Page(tier->Tier);
    FocusSpecItem([](const AllianceResearchGroupConfigCell& shown) {
      return ModuleRefer::AllianceTechModule().IsResearching(shown.InternalId);
    });
  }
}
