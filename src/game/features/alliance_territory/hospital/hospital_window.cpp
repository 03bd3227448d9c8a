// AllianceHospitalUIMediator: the wounded of the player's alliance, and on a second page his own. Those of an
// ally have a window of their own.
#include "data/db/alliance.h"
#include "data/db/city.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/alliance_texts.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/alliance_territory/hospital/heal_panel.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/player/player_module.h"
#include "net/requests/alliance_hospital.h"
#include "util/ui/ui_utils.h"

// The window reads only the uid from this once it is open, and looks the troops up again on each
// refresh.
struct AllianceHospitalHealParameter {
  AllianceHospitalTroopData troopData;  // the ally's
};
// Declared ahead of its class, because AllianceHospitalDetailItem opens this window and comes
// first.
DECLARE_WINDOW(AllianceHospitalHealUIMediator, AllianceHospitalHealParameter);

namespace {

int64_t OwnUid() {
  return ModuleRefer::PlayerModule().Uid();
}

/// None without a hospital.
AllianceHospitalTroopData TroopsOf(int64_t uid) {
  const auto hospital =
      DBRefer::AllianceHospitalDatabase().FindCell(ModuleRefer::PlayerModule().AllianceID());
  // The empty data still carries the uid, which the heal panel compares to tell the player's own
  // troops from an ally's.
  return hospital ? hospital->GetMemberTroopData(uid) : AllianceHospitalTroopData{.uid = uid};
}

// Two cases end in an empty list: there is no hospital, or the hospital has no troop data.
std::vector<AllianceHospitalTroopData> WoundedMembers() {
  const auto hospital =
      DBRefer::AllianceHospitalDatabase().FindCell(ModuleRefer::PlayerModule().AllianceID());
  return (hospital ? hospital->GetAllianceHospitalTroopsData() : std::nullopt)
      .value_or(std::vector<AllianceHospitalTroopData>());
}

std::string HonorText() {
  return AmountFormat::Whole(ModuleRefer::AllianceHospitalModule().Honor());
}

}  // namespace

/// A member and his wounded.
class AllianceHospitalDetailItem : public ListCell<AllianceHospitalTroopData> {
 public:
  using Self = AllianceHospitalDetailItem;
  static void Describe(WindowDescription<Self>& cell);

  // Replaces the name that OnFeed wrote, so it has to be called after each Feed.
  void SetCustonName(const std::string& name) { _name->SetText(name); }

 private:
  void OnFeed(const AllianceHospitalTroopData& troops) override;
  void OnViewClick();

  Ref<engine::Text> _name;
  Ref<engine::Text> _level;
  Ref<engine::Text> _rank;
  Ref<engine::Text> _wounded;
  Ref<engine::Text> _status;
  Ref<engine::Button> _viewBtn;
};
REGISTER_PART(AllianceHospitalDetailItem);

void AllianceHospitalDetailItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 76).CardRow();
  card.Text(BIND(_name, "p_text_name")).Bold().Share(3);
  card.Text(BIND(_level, "p_text_level")).Share(1);
  card.Text(BIND(_rank, "p_text_rank")).Share(1);
  card.Text(BIND(_wounded, "p_text_wounded")).Share(2);
  card.Text(BIND(_status, "p_text_status")).Bold().Centered().Share(3);
  // The stack keeps its width of 130 while the button inside is hidden, so the other columns stay
  // in line with those of the rows that show it.
  card.Stack()
      .Size(130, 56)
      .Button(BIND(_viewBtn, "p_btn_view"), "id_uppercase_view", &Self::OnViewClick)
      .Size(130, 0);
}

void AllianceHospitalDetailItem::OnFeed(const AllianceHospitalTroopData& troops) {
  // The user or the city may not be known here; their texts are then left empty and the rest of
  // the row is still filled.
  const auto user = DBRefer::UserInfoDatabase().FindCell(troops.uid);
  const auto city = DBRefer::CityDatabase().FindCell(troops.uid);
  const int32_t title =
      ModuleRefer::AllianceModule().GetMemberTitle(ModuleRefer::PlayerModule().AllianceID(), troops.uid);
  const bool isWounded = troops.TotalWounded() > 0;
  _name->SetText(user ? user->name : "");
  _level->SetText(city ? std::to_string(city->level) : "");
  _rank->SetText(AllianceModule::AllianceTitle::TitleToRank(title));
  _wounded->SetText(AmountFormat::Whole(troops.TotalWounded()));
  // Without wounded the status is empty, whatever IsHealing says. Otherwise it is orange while
  // they are being healed and green while they wait for it.
  _status->SetText(
      !isWounded ? ""
      : troops.IsHealing()
          ? UIUtils::Colorful(Utils::I18N("alliance_hospital_healing"), ColorConstant::TEXT_ORANGE)
          : UIUtils::Colorful(Utils::I18N("alliance_hospital_wait_healing"), ColorConstant::TEXT_GREEN));
  // Matters for the player's own row, which is shown even when he has no wounded.
  SetVisible(_viewBtn, isWounded);
}

// The player's own wounded are a page of the window that is already open, so the row raises an
// event and the window turns the page. An ally's open a window on top.
void AllianceHospitalDetailItem::OnViewClick() {
  if (Item().uid == OwnUid()) {
    RaiseEvent(EventConstant::SHOW_MY_ALLIANCE_HOSPITAL);
  } else {
    Open<AllianceHospitalHealUIMediator>({.troopData = Item()});
  }
}

/// All members with wounded, and the player himself below them.
class AllianceHospitalDetailPanel : public BaseComponent {
 public:
  using Self = AllianceHospitalDetailPanel;
  static void Describe(WindowDescription<Self>& part);
  void Refresh();

 private:
  Ref<TableView> _tableView;
  Ref<AllianceHospitalDetailItem> _selfInfo;
};
REGISTER_PART(AllianceHospitalDetailPanel);

void AllianceHospitalDetailPanel::Describe(WindowDescription<Self>& part) {
  // The shares 3, 1, 1, 2, 3 and the space of 130 repeat those of AllianceHospitalDetailItem.
  // Change both together, or the titles no longer stand above their columns.
  Pane titles = part.Row().Small();
  titles.Text("id_player_name").Share(3);
  titles.Text("id_level").Share(1);
  titles.Text("id_rank").Share(1);
  titles.Text("id_wounded_troops").Share(2);
  titles.Text("id_status").Share(3).Centered();
  titles.Space().Size(130, 0);
  part.List<AllianceHospitalDetailItem>(BIND(_tableView, "p_table_members"))
      .Empty("alliance_hospital_no_wounded");
  part.Part(BIND(_selfInfo, "p_self_info"));
}

void AllianceHospitalDetailPanel::Refresh() {
  _tableView->SetItems(WoundedMembers());
  // TroopsOf gives data even without a hospital, so this row is always filled. A player with
  // wounded may be in the list above as well.
  _selfInfo->Feed(TroopsOf(OwnUid()));
  // After Feed, which has just put the player's real name there.
  _selfInfo->SetCustonName(Utils::I18N("alliance_hospital_self"));
}

// Keeps only the current page up to date. Refresh feeds that one, and the other is filled when the
// player turns to it.
class AllianceHospitalUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceHospitalUIMediator;
  // Each page is its tab index plus 1, which leaves 0 for no page chosen yet.
  enum class Page { None = 0, Detail = 1, Heal = 2 };
  static void Describe(WindowDescription<Self>& window);

  void SelectPage(Page page);

 private:
  void OnOpen() override;
  // The panel has listeners of its own, which would otherwise go on, and a choice that should not
  // greet the player next time.
  void OnClose() override { _myHealPanel->Release(); }
  // Tab 0 gives 1, Detail, and tab 1 gives 2, Heal.
  void OnTabChosen(int tab) { SelectPage(static_cast<Page>(tab + 1)); }
  void Refresh();
  void ShowHonor() { _allianceHonor->SetText(HonorText()); }

  Ref<TabPages> _toggleGroup;
  Ref<AllianceHospitalDetailPanel> _detailPanel;
  Ref<AllianceHospitalHealPanel> _myHealPanel;
  Ref<engine::Text> _allianceHonor;
  Page _currentPage = Page::None;
};
REGISTER_WINDOW(AllianceHospitalUIMediator);

void AllianceHospitalUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_hospital");
  window.Header().Amount("sp_icon_resource_alliance_honor", BIND(_allianceHonor, "p_value_honor"));
  Pane tabs = window.Tabs(BIND(_toggleGroup, "p_toggle_group"), &Self::OnTabChosen);
  tabs.Page("id_uppercase_alliance_hospital").Part(BIND(_detailPanel)).Grow();
  tabs.Page("alliance_hospital_my_wounded").Part(BIND(_myHealPanel)).Grow();
}

void AllianceHospitalUIMediator::OnOpen() {
  // Makes the first selected tab count as a change. Otherwise SelectPage would skip the refresh
  // when the window opens on the page it showed last.
  _currentPage = Page::None;
  // Opens on the player's own wounded if he has some. This also fills the window: OnOpen doesn't
  // call Refresh itself but relies on the selection reaching OnTabChosen.
  _toggleGroup->Select(TroopsOf(OwnUid()).TotalWounded() > 0 ? 1 : 0);
  Listen().Event(EventConstant::SHOW_MY_ALLIANCE_HOSPITAL, [this] { _toggleGroup->Select(1); });
  // Only the amount in the header is renewed here, as the heal panel listens for the honour
  // itself.
  Listen().On(DBRefer::UserInfoExtDatabase().OnBatchChanged, &Self::ShowHonor);
  Listen().On(DBRefer::AllianceHospitalDatabase().OnBatchChanged, &Self::Refresh);
}

void AllianceHospitalUIMediator::SelectPage(Page page) {
  // Choosing the page that is already shown does nothing, so it doesn't feed the panel again.
  if (std::exchange(_currentPage, page) != page) Refresh();
}

void AllianceHospitalUIMediator::Refresh() {
  ShowHonor();
  if (_currentPage == Page::Heal) {
    _myHealPanel->Feed(TroopsOf(OwnUid()));
  } else {
    _detailPanel->Refresh();
  }
}

// Holds the same heal panel as the second page above, but for the one member it was opened with.
class AllianceHospitalHealUIMediator : public Window<AllianceHospitalHealParameter, MembersOnly> {
 public:
  using Self = AllianceHospitalHealUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceHospitalHealParameter& given) override;
  void OnClose() override { _healPanel->Release(); }
  void Refresh();
  void ShowHonor() { _allianceHonor->SetText(HonorText()); }
  void LeaveWhenHealed();

  Ref<engine::Text> _title;
  Ref<engine::Text> _allianceHonor;
  Ref<AllianceHospitalHealPanel> _healPanel;
};
REGISTER_WINDOW(AllianceHospitalHealUIMediator);

void AllianceHospitalHealUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_title, "p_text_title")).Sample([] {
    const auto wounded = WoundedMembers();
    return AllianceHospitalHealParameter{wounded.empty() ? TroopsOf(OwnUid()) : wounded.back()};
  });
  window.Header().Amount("sp_icon_resource_alliance_honor", BIND(_allianceHonor, "p_value_honor"));
  window.Part(BIND(_healPanel)).Grow();
}

void AllianceHospitalHealUIMediator::OnOpen(const AllianceHospitalHealParameter& given) {
  const int64_t uid = given.troopData.uid;
  // A member who isn't known here gets a title with an empty name.
  const auto user = DBRefer::UserInfoDatabase().FindCell(uid);
  _title->SetText(uid == OwnUid() ? Utils::I18N("id_uppercase_alliance_hospital")
                                  : Utils::I18N("alliance_hospital_of_allies", "0", user ? user->name : ""));
  Refresh();
  Listen().On(DBRefer::UserInfoExtDatabase().OnBatchChanged, &Self::ShowHonor);
  Listen().On(DBRefer::AllianceHospitalDatabase().OnBatchChanged, &Self::Refresh);
  // Success of a request doesn't mean that nobody is left, since a heal that takes time keeps the
  // wounded in the hospital. LeaveWhenHealed therefore looks at the count after either of the two.
  Listen().Success<AllianceHospitalSpeedUpHealTroopParameter>(&Self::LeaveWhenHealed);
  Listen().Success<AllianceHospitalHealTroopParameter>(&Self::LeaveWhenHealed);
}

void AllianceHospitalHealUIMediator::Refresh() {
  ShowHonor();
  // Looks the troops up by uid, because those in the parameter are as they were when the window
  // was opened.
  _healPanel->Feed(TroopsOf(Given().troopData.uid));
}

void AllianceHospitalHealUIMediator::LeaveWhenHealed() {
  // Also true when the hospital is gone, as TroopsOf then finds no troops.
  if (TroopsOf(Given().troopData.uid).TotalWounded() == 0) {
    UIManager::Instance().Close(RuntimeId, nullptr, false);
  }
}
