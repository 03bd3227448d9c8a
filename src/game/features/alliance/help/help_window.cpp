// AllianceHelpMainUIMediator: the calls for help, the player's own first. AllianceHelpEmbassyUIMediator: the
// button that answers them all, over a building.
#include "framework/assets/custom_icon_loader.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/help/help_texts.h"
#include "game/ui/scene/scene_ui_mediator.h"

namespace {

// Draws the open calls for help and sends one request that answers them all. The main window
// gathers the calls from the local database, and its list feeds each one to a cell, which looks up
// the asker and works out how far the call has got. The bubble over the building has no list, only
// the button. Both windows go through HelpAllMembers, which hands the pressed button on with the
// request.
void HelpAllMembers(const Ref<engine::Button>& button) {
  ModuleRefer::AllianceModule().SendAllianceHelpMembers(button);
}

}  // namespace

class AllianceHelpMainCell : public ListCell<AllianceHelpDatabaseCell> {
 public:
  using Self = AllianceHelpMainCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const AllianceHelpDatabaseCell& help) override;

  Ref<engine::Image> _imagePlayerIcon;
  Ref<engine::Text> _textPlayerName;
  Ref<engine::Text> _textHelpContent;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _textSliderValue;
};

REGISTER_PART(AllianceHelpMainCell);

void AllianceHelpMainCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 104).CardRow();
  card.Image(BIND(_imagePlayerIcon, "p_icon_avater")).Size(80, 80);
  Pane lines = card.Column();
  lines.Heading(BIND(_textPlayerName, "p_text_player_name"));
  lines.Text(BIND(_textHelpContent, "p_text_help_content"));
  card.Bar(BIND(_slider, "p_progress_bar_help"))
      .Size(300, 0)
      .Caption(BIND(_textSliderValue, "p_progress_bar_help_value"));
}

void AllianceHelpMainCell::OnFeed(const AllianceHelpDatabaseCell& help) {
  // The asker may have no row in the user table. The icon then falls back to sp_icon_missing and
  // the name to an empty text, while the rest of the row is filled as usual.
  const auto asker = DBRefer::UserInfoDatabase().FindCell(help.uid);
  CustomIconLoader::Instance().RequestCustomIcon(
      _imagePlayerIcon.Get(), asker ? asker->ImagePath() : "sp_icon_missing", asker ? asker->icon : "");
  _textPlayerName->SetText(asker ? asker->name : "");
  _textHelpContent->SetText(GetTaskContent(help));

  const int64_t received = help.HelpLogCount();
  // The total is summed from the help received and the help still open: 3 received with 7
  // available gives 3 of 10, and the bar stands at 0.3.
  const int64_t total = received + help.help_available;
  _textSliderValue->SetText(AllianceTexts::Share(received, total));
  // Both counts are whole numbers, so without the casts 3 / 10 would be 0. A total of 0 gives an
  // empty bar instead of a division by zero.
  _slider->SetValue(total > 0 ? static_cast<float>(received) / static_cast<float>(total) : 0);
}

class AllianceHelpMainUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceHelpMainUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void OnHelpAllClick() { HelpAllMembers(_buttonHelpAll); }

  Ref<TableView> _tableView;
  Ref<engine::Button> _buttonHelpAll;
};

REGISTER_WINDOW(AllianceHelpMainUIMediator);

void AllianceHelpMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_timer_help");
  window.Text("embassy_help_description");
  window.List<AllianceHelpMainCell>(BIND(_tableView, "p_item_table")).Empty("embassy_help_no_requests");
  window.Foot().Button(BIND(_buttonHelpAll, "p_btn_help_all"), "id_uppercase_help_all",
                       &Self::OnHelpAllClick);
}

void AllianceHelpMainUIMediator::OnOpen() {
  Listen().Success<AllianceHelpMembersParameter>(&Self::UpdateUI);
  Listen().On(DBRefer::AllianceHelpDatabase().OnBatchChanged, &Self::UpdateUI);
  UpdateUI();
}

void AllianceHelpMainUIMediator::UpdateUI() {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  // The player's own calls are listed even when they can't be answered by the player; those of
  // others must be ones the player can answer.
  auto calls = DBRefer::AllianceHelpDatabase().All([uid](const AllianceHelpDatabaseCell& call) {
    return call.alliance_id == OwnAllianceId() && (call.uid == uid || call.CanBeAnsweredBy(uid));
  });
  // The partition moves the own calls to the front and returns the range of the rest, keeping the
  // order within both groups. Calls by B, the player and C become the player, B, C, and ofOthers
  // holds B and C.
  const auto ofOthers =
      std::ranges::stable_partition(calls, [uid](const auto& call) { return call->uid == uid; });
  // Own calls alone don't bring up the button, as there would be nobody to help.
  SetVisible(_buttonHelpAll, !ofOthers.empty());
  _tableView->SetItems(calls);
}

class AllianceHelpEmbassyUIMediator
    : public Window<CityHeadUIMediator::CityHeadUIParameter, CityHeadUIMediator> {
 public:
  using Self = AllianceHelpEmbassyUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnHelpMemberClick() { HelpAllMembers(_buttonHelpMember); }

  Ref<engine::Button> _buttonHelpMember;
};

REGISTER_WINDOW(AllianceHelpEmbassyUIMediator);

void AllianceHelpEmbassyUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain().Sample([] { return CityHeadUIParameter(); });
  Pane bubble = window.Stack(BIND(_buttonHelpMember, "p_btn_help"))
                    .On("sp_bubble")
                    .Size(84, 92)
                    .OnClick(&Self::OnHelpMemberClick);
  bubble.Image("sp_icon_alliance_help").Size(56, 56).At(Edge::Top, {0, 10});
}
