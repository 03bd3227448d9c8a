// HeadquarterLobbyUIMediator: the government of a kingdom. Its chief changes what the others only see.
#include "data/config/game_configs.h"
#include "data/config/kingdom_war.h"
#include "data/db/wonder.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/parameters.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "game/features/throne/skills/skill_cell.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/input_room.h"
#include "game/ui/windows/help_box.h"
#include "net/requests/kingdom_war.h"
#include "util/ui/ui_utils.h"

namespace {

// Shows the government of one kingdom on two pages: flag, name, chief and board on the left, coins
// and skills on the right. The window holds the kingdom's id and passes it to both pages, which
// read the rest from the headquarters, throne and skill modules whenever they are refreshed.
// Database changes, answers and events lead back to the same refresh. What the player may change
// depends on his role, asked anew each time. The board is the exception to a plain redraw, because
// a refresh must not wipe out a text that the chief is still writing.
HeadquaterModule& Headquarters() {
  return ModuleRefer::HeadquaterModule();
}

RoleInHeadquater Role() {
  return Headquarters().GetRoleInHeadquater();
}

}  // namespace

/// Flag, name, chief and board.
class HeadquarterLobbyLeftPage : public BaseComponent {
 public:
  using Self = HeadquarterLobbyLeftPage;
  static void Describe(WindowDescription<Self>& part);

  void RefreshUI(int64_t kid);
  void ShowZoneInfo();
  /// Takes the board as the server has it, also over what the chief is typing.
  void ShowBoard();
  /// He may have written on while his text was being saved.
  void OnBoardSaved(const std::string& text);
  /// The server refuses a longer text, and all that was written would be gone.
  void LimitBoard() { InputRoom::LimitCharacters(*_boardInput, 300); }

 private:
  static void DescribeBoard(Pane board);
  void ShowFlagInfo();
  void ShowChiefInfo();

  void OnFlagEditClick();
  void OnZoneEditClick() { Open<HeadquarterRenameUIMediator>({.kid = _kid}); }
  void OnChiefEditClick();
  // The button is handed to the request as its lockable, so it is tied to the save that it
  // started.
  void OnEditBoard() { Headquarters().SetAnnouncement(_boardInput->GetText(), _boardBtn); }
  void OnInputValueChanged();
  void OnTitlesClick() { Open<HeadquarterTitleUIMediator>(); }
  // There is no receiver here, and -1 makes the gift window hide its Give buttons.
  void OnPackageClick() { Open<KingdomWarGitUIMediator>({.to_uid = -1}); }

  int64_t _kid = 0;
  // The board text that the input is measured against. As long as the input equals it, nothing has
  // been typed and a refresh may replace the text; once they differ, the chief has a draft.
  std::string _shownBoard;
  Ref<engine::Button> _flagEmptyBtn;
  Ref<engine::Image> _plusIcon;
  Ref<engine::Image> _flagSelected;
  Ref<engine::Image> _changeIcon;
  Ref<engine::Text> _zoneNameText;
  Ref<engine::Button> _zoneBtn;
  Ref<engine::Text> _zoneChiefNameText;
  Ref<engine::Button> _chiefBtn;
  Ref<StateSwitch> _boardCase;  // the chief writes, the others read
  Ref<engine::InputField> _boardInput;
  Ref<engine::Text> _boardText;
  Ref<engine::Text> _inputReqText;
  Ref<engine::Button> _boardBtn;
};

/// Coins and what they buy.
class HeadquarterLobbyRightPage : public BaseComponent {
 public:
  using Self = HeadquarterLobbyRightPage;
  static void Describe(WindowDescription<Self>& part);
  void RefreshUI(int64_t kid);

 private:
  void OnSkillLogClick() { ModuleRefer::KingdomSkillModule().ShowSkillLog(_kid); }
  void OnGotoClick();

  int64_t _kid = 0;
  Ref<engine::Text> _coinValueText;
  Ref<TableView> _itemTable;
};

class HeadquarterLobbyUIMediator : public Window<HeadquarterLobbyParameter> {
 public:
  using Self = HeadquarterLobbyUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const HeadquarterLobbyParameter& given) override;
  // The right page gets its content here for the first time, since OnOpen fills just the left one.
  void OnShow() override { RefreshUI(); }
  void RefreshUI();

  Ref<HeadquarterLobbyLeftPage> _leftPage;
  Ref<HeadquarterLobbyRightPage> _rightPage;
  Ref<HelpButton> _helpButton;
};

REGISTER_PART(HeadquarterLobbyLeftPage);
REGISTER_PART(HeadquarterLobbyRightPage);
REGISTER_WINDOW(HeadquarterLobbyUIMediator);

// ---- The left page ----

void HeadquarterLobbyLeftPage::Describe(WindowDescription<Self>& part) {
  Pane head = part.CardRow();
  Pane flag =
      head.Stack(BIND(_flagEmptyBtn, "p_flag_unselected")).Size(150, 150).OnClick(&Self::OnFlagEditClick);
  flag.On("sp_card_dark");
  flag.Image(BIND(_flagSelected, "p_flag_selected")).Size(130, 130).At(Edge::Middle);
  flag.Image(BIND(_plusIcon, "p_icon_plus"), "sp_sign_plus").Size(56, 56).At(Edge::Middle);
  flag.Image(BIND(_changeIcon, "p_icon_change"), "sp_icon_map_edit").Size(36, 36).At(Edge::BottomRight);
  Pane names = head.Column();
  Pane zone = names.Row();
  zone.Heading(BIND(_zoneNameText, "p_text_zone"));
  zone.IconButton(BIND(_zoneBtn, "p_btn_zone_edit"), "sp_icon_map_edit", &Self::OnZoneEditClick).Size(52, 52);
  Pane chief = names.Row();
  chief.Text(BIND(_zoneChiefNameText, "p_text_zone_chief")).Bold();
  chief.IconButton(BIND(_chiefBtn, "p_btn_chief_edit"), "sp_icon_map_edit", &Self::OnChiefEditClick)
      .Size(52, 52);
  DescribeBoard(part.Card());
  Pane doors = part.Foot();
  doors.Button("id_uppercase_throne_titles", &Self::OnTitlesClick).Name("p_btn_titles").Blue();
  doors.Button("id_uppercase_throne_packs", &Self::OnPackageClick).Name("p_btn_package").Blue();
}

void HeadquarterLobbyLeftPage::DescribeBoard(Pane board) {
  board.Text("id_zone_board").Name("p_text_zone_board").Bold();
  // The order of the two children matters: ShowBoard picks them by number, 0 for the input and 1
  // for the scrolled text.
  Pane roles = board.States(BIND(_boardCase));
  roles.Input(BIND(_boardInput, "p_comp_text_input_field"), {}, &Self::OnInputValueChanged).Lines(6);
  roles.Scroll().Paragraph(BIND(_boardText, "p_text_board"));
  Pane row = board.Row();
  row.Text(BIND(_inputReqText, "p_text_input_requirement"), "id_char_limit_300_tip").Small();
  row.Button(BIND(_boardBtn, "p_btn_edit"), "id_uppercase_edit", &Self::OnEditBoard).Green().Size(180, 56);
}

void HeadquarterLobbyLeftPage::RefreshUI(int64_t kid) {
  // The parts below all read the kingdom from this field, so it is set before any of them runs.
  _kid = kid;
  ShowFlagInfo();
  ShowChiefInfo();
  ShowZoneInfo();
  // The throne changes all the time. What the chief has begun to write stays.
  if (_boardInput->GetText() == _shownBoard || Role() != RoleInHeadquater::CHIEF) ShowBoard();
}

void HeadquarterLobbyLeftPage::ShowFlagInfo() {
  const auto* flag = Headquarters().GetHeadquarterFlag(_kid);
  const bool isChief = Role() == RoleInHeadquater::CHIEF;
  // For the chief exactly one of two signs shows: the plus when there is no flag yet, the edit
  // sign when there is one. Others see the flag at most, and can't press it.
  SetVisible(_flagSelected, flag != nullptr);
  if (flag) ShowSprite(_flagSelected, flag->Icon());
  SetVisible(_changeIcon, isChief && flag);
  SetVisible(_plusIcon, isChief && !flag);
  // The button for the kingdom's name is switched here too, as it depends on the same role.
  SetVisible(_zoneBtn, isChief);
  _flagEmptyBtn->SetEnabled(isChief);
}

/// While nobody rules, citizens may ask who appoints the chief.
void HeadquarterLobbyLeftPage::ShowChiefInfo() {
  const auto wonder = ModuleRefer::WonderModule().GetWonder(_kid);
  // Awaited means that the throne is in its protected state but has no chief yet. In that time
  // citizens see the button as well, though for them it leads to a hint and not to the
  // appointment.
  const bool isAwaited =
      wonder && wonder->state() == ContestedSite::State::protecte && !Headquarters().HasChief(_kid);
  const RoleInHeadquater role = Role();
  // The chief himself never sees this button, as he is neither of the two roles.
  SetVisible(_chiefBtn, role == RoleInHeadquater::NO_KING_ALLIANCE_LEADER ||
                            (role == RoleInHeadquater::CITIZEN && isAwaited));
  _zoneChiefNameText->SetText(Headquarters().GetChiefName(_kid));
}

void HeadquarterLobbyLeftPage::ShowZoneInfo() {
  _zoneNameText->SetText(Utils::I18N("id_zone") + ": " + Headquarters().GetZoneName(_kid));
}

void HeadquarterLobbyLeftPage::ShowBoard() {
  const bool isChief = Role() == RoleInHeadquater::CHIEF;
  // The text is remembered before it goes into the input, so the two are equal afterwards and the
  // next refresh finds no draft.
  _shownBoard = Headquarters().GetBoardText(_kid);
  _boardInput->SetText(_shownBoard);
  _boardText->SetText(UIUtils::AsWritten(_shownBoard));
  _boardCase->Show(isChief ? 0 : 1);
  SetVisible(_boardBtn, isChief);
  SetVisible(_inputReqText, isChief);
  // This has to come after the button's visibility is set. The handler skips a button that is not
  // active, so an earlier call would leave the chief's button in its old state.
  OnInputValueChanged();
}

void HeadquarterLobbyLeftPage::OnBoardSaved(const std::string& text) {
  // If the input still holds what was saved, the board is shown afresh. If he saved "Hello" and
  // has since written "Hello all", the input is left alone and "Hello" becomes the text to compare
  // with, so the rest still counts as a draft.
  if (_boardInput->GetText() == text) {
    ShowBoard();
  } else {
    _shownBoard = text;
  }
}

void HeadquarterLobbyLeftPage::OnInputValueChanged() {
  if (_boardBtn->Object().ActiveInHierarchy()) {
    // An empty board can't be sent. For readers the button is hidden, and then there is nothing to
    // switch.
    BrimGUIUtils::ButtonEnable(*_boardBtn, !_boardInput->GetText().empty());
  }
}

void HeadquarterLobbyLeftPage::OnFlagEditClick() {
  const auto wonder = ModuleRefer::WonderModule().GetWonder(_kid);
  // The role is asked again at the click, because it may have changed since the button was last
  // enabled.
  if (Role() != RoleInHeadquater::CHIEF || !wonder) return;
  const int32_t wait =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::KINGDOM_FLAG_CHANGE_CD, 0);
  // The flag window gets a point in time and not a duration: a last change at 1000 with a wait of
  // 600 gives 1600.
  Open<HeadquarterFlagUIMediator>({.kingdomFlgInternalId = static_cast<int32_t>(wonder->KingdomFlag()),
                                   .cooldownTime = wonder->LastChangeFlagTime() + wait});
}

void HeadquarterLobbyLeftPage::OnChiefEditClick() {
  // The role decides at the moment of the click. Whoever is not the leader of a ruling alliance
  // without a king gets the hint about who appoints the chief.
  if (Role() == RoleInHeadquater::NO_KING_ALLIANCE_LEADER) {
    Open<HeadquarterAssignChiefUIMediator>();
  } else {
    Toast("toast_event_throne_alliance_leader_appoint_chief");
  }
}

// ---- The right page ----

void HeadquarterLobbyRightPage::Describe(WindowDescription<Self>& part) {
  Pane coin = part.CardRow();
  coin.Image("sp_icon_throne_coin").Size(48, 48);
  coin.Text(BIND(_coinValueText, "p_text_throne_coin")).Bold();
  part.List<KingdomKingSkillItemCell>(BIND(_itemTable, "p_item_table"));
  Pane doors = part.Foot();
  doors.Button("id_uppercase_throne_skill_log", &Self::OnSkillLogClick).Name("p_btn_skill_log").Blue();
  doors.Button("id_uppercase_go_to_throne", &Self::OnGotoClick).Name("p_btn_go_to_throne");
}

void HeadquarterLobbyRightPage::RefreshUI(int64_t kid) {
  _kid = kid;
  _coinValueText->SetText(Utils::I18N("id_throne_coin") + " " +
                          AmountFormat::Short(Headquarters().GetCoinValue(kid)));
  std::vector<KingdomKingSkillItemData> skills;
  for (const auto* skill : ModuleRefer::KingdomSkillModule().GetSkills()) {
    // Each cell gets the kingdom along with the skill's id, since the same skills are listed for
    // whichever kingdom is shown.
    skills.push_back({kid, skill->InternalId});
  }
  _itemTable->SetItems(skills);
}

void HeadquarterLobbyRightPage::OnGotoClick() {
  // The view is moved first and the window closed after it, while the page and its _kid are still
  // there.
  Headquarters().GotoLocation(_kid);
  CloseWindow<HeadquarterLobbyUIMediator>();
}

// ---- The window ----

void HeadquarterLobbyUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_throne_hq").Sample([] {
    return HeadquarterLobbyParameter{.kid = ModuleRefer::PlayerModule().Kid()};
  });
  window.Header().IconButton({}, "sp_icon_help").Name("p_comp_btn_help").Also(BIND(_helpButton));
  auto [left, right] = window.Columns(1, 1);
  left.Part(BIND(_leftPage, "p_content_left")).Grow();
  right.Part(BIND(_rightPage, "p_content_right")).Grow();
}

void HeadquarterLobbyUIMediator::OnOpen(const HeadquarterLobbyParameter& given) {
  _helpButton->SetHelpId("help_throne_hq");
  // The signal does not say which row has changed. The window redraws on it if it shows the
  // player's own kingdom; for another one it relies on the answer to the request below.
  Listen().On(DBRefer::WonderDatabase().OnChanged, [this] {
    if (Given().kid == ModuleRefer::PlayerModule().Kid()) RefreshUI();
  });
  // The rest of a cast takes place on the map.
  Listen().Event(EventConstant::KINGDOM_SKILL_CAST_START, [this] { CloseSelf(); });
  // A cast on a player is finished with its result and closes the window, while the result of
  // other casts, below, redraws both pages and leaves it open.
  Listen().Event(EventConstant::KINGDOM_SKILL_TARGET_PLAYER_CAST_RESULT, [this] { CloseSelf(); });
  Listen().Event(EventConstant::KINGDOM_SKILL_CAST_RESULT, &Self::RefreshUI);
  Listen().Success<KingdomWarSetAnnouncementParameter>([this](const BaseServiceResponse& response) {
    // The saved text is taken from the request that was answered and not from the input, which may
    // have moved on. A missing text counts as an empty board.
    const auto request = response.ParamAs<KingdomWarSetAnnouncementParameter>();
    _leftPage->OnBoardSaved(request ? request->announcement.value_or("") : "");
  });
  Listen().Answer<KingdomWarGetWonderInfoParameter>(&Self::RefreshUI);
  Listen().Event<GenericEvent>(EventConstant::KINGDOM_RENAME_RESULT, [this](const GenericEvent& event) {
    // The cast gives null if the event carries something other than a bool, and the event is then
    // ignored. A refused name changes nothing on the page.
    if (const auto* ok = std::any_cast<bool>(&event.userData); ok && *ok) _leftPage->ShowZoneInfo();
  });
  // The limit is set before the first text goes in.
  _leftPage->LimitBoard();
  _leftPage->RefreshUI(given.kid);
  // RefreshUI leaves the board alone when the chief's input differs from the last shown text. On
  // opening, the board must start from the stored text in any case, so it is shown outright.
  _leftPage->ShowBoard();
  // Sent last, when the listener for its answer is in place. Until that answer comes, the pages
  // show the rows that are already there.
  SendRequest(KingdomWarGetWonderInfoParameter());
}

void HeadquarterLobbyUIMediator::RefreshUI() {
  _leftPage->RefreshUI(Given().kid);
  _rightPage->RefreshUI(Given().kid);
}
