// AllianceBossListUIMediator: an officer chooses the boss that comes through the portal next.
#include "data/config/npc.h"
#include "data/db/alliance.h"
#include "data/db/alliance_portal.h"
#include "framework/ui/widget_utils.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/alliance_territory/portal/boss_parts.h"
#include "game/features/player/player_module.h"
#include "net/requests/alliance_boss.h"
#include "util/format/player_prefs_ex.h"
#include "util/ui/ui_extension.h"
#include "util/ui/ui_utils.h"

/// One boss. Its face selects it, and a button unfolds what it may bring.
class AllianceBossSlot : public Part<AllianceBossMainConfigCell> {
 public:
  using Self = AllianceBossSlot;
  using Action = Delegate<void(const AllianceBossMainConfigCell& boss)>;
  static void Describe(WindowDescription<Self>& part);

  Action OnSelect;
  Action OnExpand;

  // Compares ids, not addresses. HasItem keeps a slot that hasn't been fed from reading its item,
  // and a null boss matches no slot, which is how a selection is cleared.
  bool IsSelect(const AllianceBossMainConfigCell* boss) const {
    return boss && HasItem() && boss->InternalId == Item().InternalId;
  }
  void NotifySelectBoss(const AllianceBossMainConfigCell* boss) {
    SetVisible(_selectedBorder, IsSelect(boss));
  }
  void ExpandRewards(bool show);
  void ShowLock();

 private:
  void OnFeed(const AllianceBossMainConfigCell& boss) override;
  void OnHeaderClick();
  void OnExpandClick();

  Ref<engine::SceneObject> _selectedBorder;
  Ref<AllianceBossHeaderRender> _headerRender;
  Ref<engine::Text> _bossName;
  Ref<engine::Text> _bossHp;
  Ref<StateSwitch> _case;
  Ref<engine::SceneObject> _selectedArrow;
  Ref<engine::SceneObject> _unselectedArrow;
  Ref<engine::SceneObject> _expandGo;
  Ref<AllianceBossRewardPanel> _killRewardPanel;
  Ref<AllianceBossRewardPanel> _rankRewardPanel;
  bool _expanded = false;
};
REGISTER_PART(AllianceBossSlot);

// The panel of rewards and the arrow pointing down start hidden, which matches _expanded being
// false.
void AllianceBossSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Cover(BIND(_selectedBorder, "p_selected_border"), "sp_card_on");
  Pane head = card.Row().Name("p_btn_header").OnClick(&Self::OnHeaderClick);
  head.Stack().Size(110, 110).Part(BIND(_headerRender));
  Pane facts = head.Column().Grow();
  facts.Heading(BIND(_bossName, "p_text_boss_name"));
  facts.Text(BIND(_bossHp, "p_text_boss_hp"));
  // The order of these two texts matters: ShowLock picks them by index, 0 for unlocked and 1 for
  // locked.
  Pane cases = facts.States(BIND(_case)).Size(0, 30);
  cases.Text("alliance_portal_boss_unlocked").Name("p_case_normal").Small();
  cases.Text("alliance_portal_unlock_tip").Name("p_case_locked").Small();
  Pane arrow = head.Stack().Size(48, 48).Name("p_btn_expand").OnClick(&Self::OnExpandClick);
  arrow.Image(BIND(_unselectedArrow, "p_unselected_arrow"), "sp_sign_right").Size(32, 32);
  arrow.Image(BIND(_selectedArrow, "p_selected_arrow"), "sp_sign_down").Size(32, 32).Hidden();
  auto [forAll, forTheBest] = card.Column(BIND(_expandGo, "p_expand")).Hidden().Columns(1, 1);
  forAll.Part(BIND(_killRewardPanel));
  forTheBest.Part(BIND(_rankRewardPanel));
}

// Feeding a slot also resets it to unselected and folded, so whoever selects a boss has to do so
// after its slot was fed. If the boss has no monster row, the name is left out and the level
// stands alone.
void AllianceBossSlot::OnFeed(const AllianceBossMainConfigCell& boss) {
  const auto* monster = boss.AllianceBoss2Cell();
  _headerRender->Feed(&boss);
  _bossName->SetText(Utils::I18N("id_lv_num", "1", boss.BossLevel) + " " +
                     (monster ? monster->LocalizedName() : ""));
  _bossHp->SetText(Utils::I18N("id_hitpoints") + " " + AmountFormat::Whole(boss.Health));
  ShowLock();
  _killRewardPanel->SetTitle(Utils::I18N("alliance_portal_possible_kill_rewards"));
  _killRewardPanel->Show(AllianceBossRewards::OfVictory(boss));
  _rankRewardPanel->SetTitle(Utils::I18N("alliance_portal_possible_damage_rewards"));
  _rankRewardPanel->Show(AllianceBossRewards::OfDamage(boss));
  SetVisible(_selectedBorder, false);
  ExpandRewards(false);
}

// Reads the slot's own item, so the slot must have been fed. Runs again from the window's
// UpdateLocks, because the alliance's level can change while the list is open.
void AllianceBossSlot::ShowLock() {
  const bool isLocked = ModuleRefer::AlliancePortalModule().IsBossLocked(Item());
  SetGray(_headerRender, isLocked);
  _case->Show(isLocked ? 1 : 0);
}

void AllianceBossSlot::ExpandRewards(bool show) {
  _expanded = show;
  SetVisible(_expandGo, show);
  SetVisible(_selectedArrow, show);
  SetVisible(_unselectedArrow, !show);
}

// A locked boss only answers with a toast, so OnSelect is never called from here with a boss that
// is locked at the time of the click.
void AllianceBossSlot::OnHeaderClick() {
  if (ModuleRefer::AlliancePortalModule().IsBossLocked(Item())) {
    Toast("alliance_portal_unlock_tip");
  } else {
    OnSelect(Item());
  }
}

void AllianceBossSlot::OnExpandClick() {
  ExpandRewards(!_expanded);
  // Only unfolding is reported: the slot grows then, and the window may have to scroll to show the
  // rewards.
  if (_expanded) OnExpand(Item());
}

// Lists the bosses of one difficulty at a time and asks the server to summon the selected one.
// ShowPage builds the slots, whose callbacks lead to Select and BringIntoView. UpdateReadiness
// runs every frame and decides whether the portal could take a boss now, while OnInvokeClick
// checks the remaining conditions. The selection belongs to the page on show and is dropped with
// it.
class AllianceBossListUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceBossListUIMediator;
  /// The difficulty that is listed.
  enum class Page { None = 0, Level1 = 1, Level2 = 2, Level3 = 3, Level4 = 4, Level5 = 5 };
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr const char* LastOpenBossId = "lastOpenBossId";

  void OnOpen() override;
  void ShowPage(int tab);
  void Select(const AllianceBossMainConfigCell& boss);
  /// The last one may lie below the edge.
  void BringIntoView(const AllianceBossMainConfigCell& boss);
  void UpdateLocks();
  static std::string Condition();
  void UpdateReadiness();
  void OnInvokeClick();

  Ref<TabPages> _toggleButtonList;
  Ref<engine::ScrollView> _scroll;
  Ref<PartList> _slots;
  Ref<engine::Text> _conditionTxt;
  Ref<engine::Text> _result;
  Ref<engine::Button> _invokeBtn;
  // None matches no tab, so the first page shown is always built.
  Page _page = Page::None;
  // Points at a config row; null while nothing is selected.
  const AllianceBossMainConfigCell* _selectedBoss = nullptr;
  // Concerns the portal alone: cooldown over, no boss present and enough energy. Selection and
  // rank are checked separately.
  bool _canSummon = false;
  int32_t _lastSummonBossId = 0;  // until the first page has been shown
};
REGISTER_WINDOW(AllianceBossListUIMediator);

void AllianceBossListUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_alliance_portal").Size(960, 660);
  Pane tabs = window.Tabs(BIND(_toggleButtonList, "p_toggle_list"), &Self::ShowPage);
  // The tabs must stay in order of difficulty without gaps, since ShowPage takes the tab's index
  // plus 1 as the level.
  for (int level = 1; level <= 5; ++level) {
    const std::string number = std::to_string(level);
    tabs.Tab("alliance_portal_level_" + number, "p_toggle_button_" + number);
  }
  window.Scroll(BIND(_scroll, "p_scroll"))
      .Repeat<AllianceBossSlot>(BIND(_slots, "p_slots"))
      .Empty("alliance_portal_no_boss_of_this_level");
  Pane state = window.Row().On("sp_card_dark");
  state.Text(BIND(_result, "p_text_result")).Bold();
  state.Text(BIND(_conditionTxt, "p_text_condition")).AlignRight();
  window.Foot().Button(BIND(_invokeBtn, "p_btn_invoke"), "id_uppercase_summon", &Self::OnInvokeClick);
}

void AllianceBossListUIMediator::OnOpen() {
  _page = Page::None;
  // Has to be read before a page is shown, because ShowPage uses it for the first selection and
  // then clears it.
  _lastSummonBossId = PlayerPrefsEx::GetIntByUid(LastOpenBossId);
  const auto* last = ConfigRefer::AllianceBossMainConfig().Find(_lastSummonBossId);
  // Opens on the difficulty of the boss summoned last: level 3 is tab 2. Without a known boss it's
  // the first tab.
  _toggleButtonList->Select(last ? last->DifficultyLevel - 1 : 0);
  // A cooldown runs out with time and not through a change in the database, so listening to the
  // database alone would leave the text and the button outdated.
  Listen().EveryFrame(&Self::UpdateReadiness);
  Listen().On(DBRefer::AllianceDatabase().OnBatchChanged, &Self::UpdateLocks);
}

void AllianceBossListUIMediator::ShowPage(int tab) {
  const auto page = static_cast<Page>(tab + 1);
  // Stores the new page and compares the old one in a single step. Choosing the current tab again
  // changes nothing, so selection, unfolded rewards and scroll position survive.
  if (std::exchange(_page, page) == page) return;
  WidgetUtils::MoveToTop(_scroll.Get());
  _slots->Clear();
  for (const auto* boss : ModuleRefer::AlliancePortalModule().GetBossListByLevel(tab + 1)) {
    auto& slot = _slots->Add<AllianceBossSlot>();
    slot.OnSelect = Weakly<const AllianceBossMainConfigCell&>(this, &Self::Select);
    slot.OnExpand = Weakly<const AllianceBossMainConfigCell&>(this, &Self::BringIntoView);
    slot.Feed(boss);
  }
  // The slots of the former page are gone, so a selection kept from it would let the player summon
  // a boss that isn't in view.
  _selectedBoss = nullptr;
  // The player may be in another alliance by now.
  const auto* last = ConfigRefer::AllianceBossMainConfig().Find(std::exchange(_lastSummonBossId, 0));
  // The exchange above leaves 0 behind, so the last boss is preselected on the first page only;
  // later pages start without a selection.
  if (last && !ModuleRefer::AlliancePortalModule().IsBossLocked(*last)) Select(*last);
  UpdateReadiness();
}

// Keeps the address of the boss, so pass a row of the config and not a temporary. All slots are
// told, which also takes the border off the one selected before.
void AllianceBossListUIMediator::Select(const AllianceBossMainConfigCell& boss) {
  _selectedBoss = &boss;
  for (size_t i = 0; i < _slots->Count(); ++i) _slots->At<AllianceBossSlot>(i).NotifySelectBoss(&boss);
  BringIntoView(boss);
  UpdateReadiness();
}

void AllianceBossListUIMediator::BringIntoView(const AllianceBossMainConfigCell& boss) {
  // Needs at least one slot, as it asks for the one at Count() - 1. For a boss that isn't the
  // last, the list stays where it is.
  if (const auto& last = _slots->At<AllianceBossSlot>(_slots->Count() - 1); last.IsSelect(&boss)) {
    UIExtension::CenterOn(*_scroll, *engine::RectOf(last.Object()), 1);
  }
}

/// A boss that has been locked again is no longer selected.
void AllianceBossListUIMediator::UpdateLocks() {
  // Happens when the alliance's boss_level falls below the boss's or the player leaves the
  // alliance. The button isn't touched here; UpdateReadiness grays it on the next frame.
  if (_selectedBoss && ModuleRefer::AlliancePortalModule().IsBossLocked(*_selectedBoss)) {
    _selectedBoss = nullptr;
  }
  for (size_t i = 0; i < _slots->Count(); ++i) {
    auto& slot = _slots->At<AllianceBossSlot>(i);
    slot.ShowLock();
    slot.NotifySelectBoss(_selectedBoss);
  }
}

/// What the portal still waits for; empty when it's only that a boss is here already.
std::string AllianceBossListUIMediator::Condition() {
  const AlliancePortalModule& portal = ModuleRefer::AlliancePortalModule();
  std::string condition;
  if (portal.BossStatus() == AllianceBossStatus::CDWait) {
    // CDWait is only returned when there is a portal row, so the pointer needs no check here.
    condition = Utils::I18N("id_cooldown_num", "0",
                            Utils::FormatSimpleTime(portal.GetMyAlliancePortal()->CDLeftTime()));
  }
  // Both reasons can hold at once and are then joined by " / ". A player without a portal has 0
  // energy and gets this second reason as long as any energy is required.
  if (portal.CurrentDonation() < portal.MaxDonation()) {
    condition += (condition.empty() ? "" : " / ") + Utils::I18N("alliance_portal_not_ready_status");
  }
  return condition;
}

void AllianceBossListUIMediator::UpdateReadiness() {
  const AlliancePortalModule& portal = ModuleRefer::AlliancePortalModule();
  _canSummon =
      portal.BossStatus() == AllianceBossStatus::CDReady && portal.CurrentDonation() >= portal.MaxDonation();
  _conditionTxt->SetText(UIUtils::Colorful(Condition(), ColorConstant::TEXT_RED));
  _result->SetText(_canSummon ? UIUtils::Colorful(Utils::I18N("id_ready"), ColorConstant::TEXT_GREEN)
                              : UIUtils::Colorful(Utils::I18N("alliance_portal_cannot_open_tip"),
                                                  ColorConstant::TEXT_RED));
  // Gray is only a hint here: OnInvokeClick tests the same conditions and tells the player which
  // one fails.
  SetGray(_invokeBtn, !_canSummon || !_selectedBoss);
}

void AllianceBossListUIMediator::OnInvokeClick() {
  const AlliancePortalModule& portal = ModuleRefer::AlliancePortalModule();
  if (!_selectedBoss) return Toast("toast_alliance_portal_select_monster_tip");
  if (!_canSummon) {
    const std::string condition = Condition();
    // The condition is empty while a boss is already fighting and the energy is full, so the
    // general tip stands in for it.
    return Toast(condition.empty() ? "alliance_portal_cannot_open_tip" : condition);
  }
  if (!ModuleRefer::PlayerModule().IsR4orAbove()) return Toast("alliance_portal_open_requirements_tip");
  // Checked after the rank, so only members of R4 or above are shown the message that closes the
  // windows.
  if (!portal.IsAlliancePortalBuildComplete()) return portal.ShowAlliancePortalException();
  const auto* monster = _selectedBoss->AllianceBoss2Cell();
  // The id is copied when the question is asked: a change of page or a new lock may clear
  // _selectedBoss before the player answers.
  Ask("id_uppercase_alliance_portal", "alliance_portal_open_confirm", 0,
      monster ? monster->LocalizedName() : "")
      .OnYes(this, [this, boss = _selectedBoss->InternalId] {
        ModuleRefer::AlliancePortalModule().ReqeustSummonBoss(boss).Then(this, [this, boss] {
          // Saved only once the request has succeeded, so a refused summon doesn't change which
          // boss is preselected next time.
          PlayerPrefsEx::SetIntByUid(LastOpenBossId, boss);
          // The page below, such as the event's, leads into the fight.
          UIManager::Instance().Close(RuntimeId, nullptr, false);
        });
      });
}
