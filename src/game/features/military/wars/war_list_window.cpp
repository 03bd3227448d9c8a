// WarListUIMediator: the single attacks, the rallies and the rebels that concern the player's alliance.
#include "data/db/alliance_fortress.h"
#include "data/db/march.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/mail/parameters.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/features/military/wars/war_list_slots.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/alliance.h"

using Wars = std::vector<WarListEntry>;

class WarListUIMediator : public Window<> {
 public:
  using Self = WarListUIMediator;
  // A template, so that the derived WarListMediator can be registered with a description of its
  // own type and still get the same layout.
  template <class Window>
  static void Describe(WindowDescription<Window>& window);

 private:
  // The order must match that in which Describe adds the tabs, because OnPageChosen casts the
  // tab's index to this type.
  enum class Page { Rallies, Solo, Event, Magic };

  void OnShow() override;
  void AskForFigures();
  void RefreshUI();
  void SweepOver();
  void ShowCount(Page page, const char* caption, size_t count);
  void OnPageChosen(int page);
  void OnViewWarHistory();

  Ref<engine::Button> _historyButton;
  Ref<TabPages> _toggleGroup;
  Ref<TableView> _rallyContent;
  Ref<TableView> _soloContent;
  Ref<TableView> _eventContent;
  // The total of entries in the three lists at the last refresh, with which SweepOver compares.
  size_t _listed = 0;
  // True from the sending of a question until its answer, to keep a second one from being sent
  // meanwhile.
  bool _isAsking = false;
};

/// What opens while WarListModule::IsEnableRefactorWarListUI is off.
class WarListMediator : public WarListUIMediator {};

REGISTER_WINDOW(WarListUIMediator);
REGISTER_WINDOW(WarListMediator);

namespace {

// Drops rows for which the factory makes no war and wars that can't be shown, so a list may be
// shorter than the rows given. The order of the rows is kept.
template <class Rows>
void AddWars(Wars& wars, const Rows& rows) {
  for (const auto& row : rows) {
    if (const std::shared_ptr<IWarData> war = WarDataFactory::Create(row); war && war->CanShow()) {
      wars.push_back({war});
    }
  }
}

Wars Rallies() {
  const WarListModule& module = ModuleRefer::WarListModule();
  Wars wars;
  AddWars(wars, module.GetRallyList());
  AddWars(wars, module.GetFakeRallyListForFortress());
  // Joins the two sources into one order by time. The demolitions come unsorted, and at equal
  // times the real rallies stay in front.
  std::ranges::stable_sort(wars, {}, [](const auto& war) { return war.war->CTime(); });
  return wars;
}

Wars SingleAttacks() {
  Wars wars;
  AddWars(wars, ModuleRefer::WarListModule().GetSoloMarchList());
  return wars;
}

// Keeps just the marches that GetSoloMarchList leaves out.
Wars RebelAttacks() {
  auto marches = ModuleRefer::WarListModule().GetMarchList();
  std::erase_if(marches, [](const auto& march) { return !RebelUtils::IsRebel(march->uid); });
  // The marches arrive with the oldest first, and the stable sort keeps that order among rebels of
  // equal priority.
  std::ranges::stable_sort(marches, {},
                           [](const auto& march) { return RebelUtils::GetRebelPriority(march->uid); });
  Wars wars;
  AddWars(wars, marches);
  return wars;
}

}  // namespace

template <class Window>
void WarListUIMediator::Describe(WindowDescription<Window>& window) {
  window.Screen("id_uppercase_war_list");
  window.Header()
      .Button(BIND(_historyButton, "p_btn_history"), "id_uppercase_reports", &Self::OnViewWarHistory)
      .Size(170, 48);
  Pane tabs = window.Tabs(BIND(_toggleGroup, "p_toggle_group"), &Self::OnPageChosen);
  tabs.Page("id_uppercase_rallies").List<WarListRallySlot>(BIND(_rallyContent)).Empty("war_list_no_rallies");
  tabs.Page("id_uppercase_solo").List<WarListOneVSOneSlot>(BIND(_soloContent)).Empty("war_list_no_attacks");
  tabs.Page("id_uppercase_event").List<WarListEventSlot>(BIND(_eventContent)).Empty("war_list_no_rebels");
  tabs.Page("id_uppercase_magic").Text("war_list_no_magic").Centered();
}

void WarListUIMediator::OnPageChosen(int page) {
  SetVisible(_historyButton, static_cast<Page>(page) != Page::Event);
}

/// The reports of past fights are mails.
void WarListUIMediator::OnViewWarHistory() {
  Open<MailMainUIMediator>({._startType = MailModule::WAR});
}

// Listens first, then asks the server, and at last draws what the tables already hold, so the
// window isn't empty while the answer is on its way.
void WarListUIMediator::OnShow() {
  Window::OnShow();
  _toggleGroup->SetTabVisible(Page::Magic, false);  // until there are such wars
  Listeners& listen = ListenWhileShown();
  listen.On(DBRefer::MarchDatabase().OnBatchChanged, &Self::RefreshUI);
  listen.On(DBRefer::RallyDatabase().OnBatchChanged, &Self::RefreshUI);
  listen.On(DBRefer::AllianceFortressDatabase().OnBatchModify, &Self::RefreshUI);
  // Names begin with an alliance's tag.
  listen.On(DBRefer::UserInfoDatabase().OnBatchModify, &Self::RefreshUI);
  listen.EverySecond(&Self::SweepOver);
  // Only the server knows how many take part on both sides.
  listen.On(DBRefer::RallyDatabase().OnBatchChanged, &Self::AskForFigures);
  // Other changes of marches redraw the lists through the batch signal, but ask for no new
  // figures.
  listen.On(DBRefer::MarchDatabase().OnModify, [this](const auto& march) {
    if (march->type == MarchDatabaseCell::EnumType::reinforce) AskForFigures();
  });
  listen.Answer<AllianceGetWarListParameter>([this] {
    _isAsking = false;
    RefreshUI();
  });
  // An answer that came while the window was hidden has not been heard here, so a flag left set
  // would block all further questions.
  _isAsking = false;
  AskForFigures();
  RefreshUI();
}

/// The answer brings the rallies' rows, which must not lead to the next question.
void WarListUIMediator::AskForFigures() {
  // The order of the tests matters: without an alliance the flag isn't touched, so a later call
  // can still ask. The exchange sets the flag and tells whether it was set before, in one step.
  if (ModuleRefer::PlayerModule().IsInAllince() && !std::exchange(_isAsking, true)) {
    ModuleRefer::WarListModule().LoadWarList({});
  }
}

// Builds all three lists anew from the tables, so it may be called at any time and for any change.
void WarListUIMediator::RefreshUI() {
  const Wars rallies = Rallies();
  const Wars attacks = SingleAttacks();
  const Wars rebels = RebelAttacks();
  _rallyContent->SetItems(rallies);
  _soloContent->SetItems(attacks);
  _eventContent->SetItems(rebels);
  ShowCount(Page::Rallies, "id_uppercase_rallies", rallies.size());
  ShowCount(Page::Solo, "id_uppercase_solo", attacks.size());
  ShowCount(Page::Event, "id_uppercase_event", rebels.size());
  // Has to sum the same three lists as SweepOver, or the window would refresh every second.
  _listed = rallies.size() + attacks.size() + rebels.size();
}

/// Some wars end without a change of their rows.
void WarListUIMediator::SweepOver() {
  // Builds the lists again, as CanShow may answer differently by now, but touches the tables on
  // screen only if the total has changed.
  if (Rallies().size() + SingleAttacks().size() + RebelAttacks().size() != _listed) {
    RefreshUI();
  }
}

// A count of 3 puts " 3" behind the caption and sets the badge; 0 leaves the bare caption and
// removes the badge.
void WarListUIMediator::ShowCount(Page page, const char* caption, size_t count) {
  const std::string text = Utils::I18N(caption);
  _toggleGroup->SetCaption(page, count > 0 ? text + " " + std::to_string(count) : text);
  _toggleGroup->SetBadge(page, count > 0);
}
