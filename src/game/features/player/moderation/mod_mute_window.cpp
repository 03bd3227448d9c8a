// ModMuteUIMediator: lets a moderator silence a player for a while, or end that.
#include <algorithm>

#include "base/parse_number.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_portraits.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/moderation/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/player_samples.h"
#include "game/ui/widgets/selected_items_group.h"

// Shows a player with the mute time left, and sends a new mute or the end of the present one. The
// length comes from a typed number or a preset; FinalMinutes settles which, and both the confirm
// button's state and the request rely on it. ShowTarget copies the end time from the player's row
// into _endTime, and ShowTimeLeft counts down from it every frame. A successful mute or unmute
// comes back as ModMuteChangedEvent, which rereads the row.
class ModMuteUIMediator : public Window<ModTargetParameter> {
 public:
  using Self = ModMuteUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr const char* ID_TITLE = "mod_mute_player_title";
  static constexpr const char* ID_TOAST = "toast_mod_mute_success";

  // Text that isn't a number and negative numbers both become 0, which FinalMinutes takes as
  // nothing typed.
  int64_t TypedMinutes() const { return std::max<int64_t>(0, ToLong(_inputField->GetText()).value_or(0)); }
  /// What is typed goes before what is chosen.
  int64_t FinalMinutes() const;

  void OnOpen(const ModTargetParameter& given) override;
  void OnClose() override { _selectedGroup->Release(); }
  void ShowTarget();
  void ShowTimeLeft();
  void UpdateConfirmButton() { BrimGUIUtils::ButtonEnable(*_btnConfirm, FinalMinutes() > 0); }
  void OnInputChanged();
  void OnConfirmClicked();
  void OnRemoveClicked() { ModuleRefer::ModModule().StopMute(Given().uid, _btnRemove); }

  Ref<engine::Image> _iconAvatar;
  Ref<engine::Text> _textName;
  Ref<engine::SceneObject> _textTime;
  Ref<engine::Text> _valueTime;
  Ref<engine::Button> _btnRemove;
  Ref<SelectedItemsGroup> _selectedGroup;
  Ref<engine::InputField> _inputField;
  Ref<engine::Button> _btnConfirm;
  int64_t _endTime = 0;  // server seconds
};

REGISTER_WINDOW(ModMuteUIMediator);

void ModMuteUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup(ID_TITLE).Sample([] { return ModTargetParameter{PlayerSamples::Neighbour}; });
  Pane target = window.CardRow();
  target.Image(BIND(_iconAvatar)).Size(84, 84);
  Pane texts = target.Column().Spacing(2);
  texts.Heading(BIND(_textName));
  texts.Row(BIND(_textTime)).Figure("mod_mute_time_left", BIND(_valueTime)).Small();
  target.Button(BIND(_btnRemove), "id_uppercase_unmute", &Self::OnRemoveClicked).Yellow();
  window.Part(BIND(_selectedGroup));
  Pane own = window.Row();
  own.Input(BIND(_inputField), "mod_mute_placeholder", &Self::OnInputChanged);
  own.Text("mod_mute_minutes").Fit();
  window.Foot().Button(BIND(_btnConfirm), "id_uppercase_mute", &Self::OnConfirmClicked);
}

void ModMuteUIMediator::OnOpen(const ModTargetParameter& given) {
  // Without a row for the target ShowTarget leaves this as it is, so it starts at 0 and the time
  // and unmute button stay hidden.
  _endTime = 0;
  _inputField->contentType = engine::InputField::ContentType::IntegerNumber;
  _selectedGroup->OnItemChanged = Weakly(this, &Self::UpdateConfirmButton);
  std::vector<SelectedItemData> times;
  for (const ModModule::MuteTime& time : ModuleRefer::ModModule().GetMuteTimeData()) {
    times.push_back({.Data = time.minutes, .Label = time.label});
  }
  _selectedGroup->Feed(times);
  _selectedGroup->ClearSelected();  // nobody is muted by a careless tap on the green button
  UpdateConfirmButton();
  // Shows what the database already knows at once; the request below calls ShowTarget again when
  // the answer comes.
  ShowTarget();
  ModuleRefer::PlayerModule().GetPlayerInfo(given.uid, engine::RectOf(Object()),
                                            Weakly<const BaseServiceResponse&>(this, &Self::ShowTarget));
  Listen().Event<ModMuteChangedEvent>(&Self::ShowTarget);
  Listen().EveryFrame(&Self::ShowTimeLeft);
}

void ModMuteUIMediator::ShowTarget() {
  if (const auto target = DBRefer::UserInfoDatabase().FindCell(Given().uid)) {
    _textName->SetText(target->FullNameWithAllianceAcronym());
    ChatPortraits::Show(*_iconAvatar, *target);
    _endTime = target->mute_time;
  }
  ShowTimeLeft();
}

void ModMuteUIMediator::ShowTimeLeft() {
  // With an end at 1000 and the server clock at 940, 60 seconds are left. At 1000 nothing is left,
  // and both the time and the unmute button disappear.
  const int64_t left = _endTime - ServerTime::Now();
  SetVisible(_textTime, left > 0);
  SetVisible(_btnRemove, left > 0);
  if (left > 0) {
    _valueTime->SetText(Utils::FormatSimpleTime(left));
  }
}

int64_t ModMuteUIMediator::FinalMinutes() const {
  const std::any chosen = _selectedGroup->GetSelectedData();
  // 30 typed and 60 chosen give 30; an empty field gives 60; neither gives 0. The cast needs the
  // exact type that OnOpen stored from MuteTime::minutes, since std::any_cast throws on another
  // one, so the two must change together.
  return TypedMinutes() > 0 ? TypedMinutes() : chosen.has_value() ? std::any_cast<int32_t>(chosen) : 0;
}

void ModMuteUIMediator::OnInputChanged() {
  if (const int32_t longest = ModuleRefer::ModModule().MaxMuteTime(); TypedMinutes() > longest) {
    // With a limit of 1440, typing 2000 leaves 1440 in the field. The new text no longer exceeds
    // the limit, so a repeated call would change nothing more.
    _inputField->SetText(std::to_string(longest));
  }
  UpdateConfirmButton();
}

void ModMuteUIMediator::OnConfirmClicked() {
  if (FinalMinutes() > 0) {
    // The window stays open after success.
    ModuleRefer::ModModule().Mute(Given().uid, FinalMinutes(), _btnConfirm).Then(this, [] {
      Toast(ID_TOAST);
    });
  }
}
