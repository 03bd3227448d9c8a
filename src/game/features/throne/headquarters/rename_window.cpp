// HeadquarterRenameUIMediator: the chief names the kingdom.
#include "data/config/game_configs.h"
#include "engine/ui/typed_letters.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/parameters.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/common_input_processor.h"
#include "game/ui/widgets/input_room.h"

// Lets the chief type a new name for his kingdom and sends it once he has confirmed. The common
// input processor gets the field, the icons, the texts and the button, and asks this window, as
// its delegate, about cooldown, extra checks and the confirmation text. The window itself judges
// the length and shows the rule for it. On opening, the field is filled before the processor is
// created, and on closing the processor is released, since it holds a plain pointer to the window.
class HeadquarterRenameUIMediator : public Window<HeadquarterRenameParameter>,
                                    public ICommonInputProcessorDelegate {
 public:
  using Self = HeadquarterRenameUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const HeadquarterRenameParameter& given) override;
  void OnClose() override;
  // True means that the length is wrong. The call also shows or hides the rule under the field, so
  // it is more than a question.
  bool IsLengthInValid(const std::string& text);
  // Worked out anew at each call, so the cooldown runs down while the window is open.
  int64_t GetCD() const { return ModuleRefer::HeadquaterModule().GetZoneNameCD(Given().kid); }

  // The result is of no use here; the call is made to bring the rule under the field up to date
  // with each change.
  void OnInputValueChanged(const std::string& text) override { IsLengthInValid(text); }
  bool RequireConfirm() const override { return true; }
  void OnConfirm(const std::string& text) override;
  MessageBoxTwoParameter GetMessageBoxParameter() const override;
  bool IsInCD() const override { return GetCD() > 0; }
  std::string GetCDStr() const override {
    return Utils::GetDisplayTime(GetCD(), Utils::I18N("id_cooldown") + " ", "");
  }
  bool OtherCheck() const override;

  // Letters outside ASCII take more than one byte: "Köln" counts as 5, and six Chinese characters
  // of 3 bytes each make 18, which is too long.
  static constexpr std::pair<int, int> _lenRange{3, 16};  // in bytes of UTF-8
  static bool HasWrongLength(const std::string& text) {
    // Both ends are allowed, so 3 and 16 bytes pass while 2 and 17 do not. The cmp functions
    // compare the unsigned size with the signed limits by value, without a conversion that could
    // change a negative one.
    return std::cmp_less(text.size(), _lenRange.first) || std::cmp_greater(text.size(), _lenRange.second);
  }

  std::shared_ptr<CommonInputProcessor> _processor;
  // The name as it stood in the field on opening. OtherCheck compares with it to tell whether
  // anything was changed.
  std::string _oldName;
  Ref<engine::InputField> _compTextInputField;
  Ref<engine::Transform> _compSpinGO;
  Ref<engine::Image> _iconCrossGO;
  Ref<engine::Image> _iconTickGO;
  Ref<engine::Text> _textInputRequirement2;
  Ref<engine::Text> _textCD;
  Ref<engine::Text> _textInputRequirement3;
  Ref<engine::Button> _btnConfirm;
};

REGISTER_WINDOW(HeadquarterRenameUIMediator);

void HeadquarterRenameUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_tap_to_edit").Sample([] {
    return HeadquarterRenameParameter{.kid = ModuleRefer::PlayerModule().Kid()};
  });
  window.Paragraph("throne_zone_name_tip").Name("p_text_input_requirement_1");
  Pane entry = window.Row();
  entry.Input(BIND(_compTextInputField, "p_comp_text_input_field"), "id_uppercase_zone_name");
  // One of them at a time; without any, the field is as wide as the window.
  entry.Image(BIND(_compSpinGO, "p_comp_spin"), "sp_spinner").Size(44, 44);
  entry.Image(BIND(_iconTickGO, "p_icon_tick"), "sp_sign_check").Size(44, 44);
  entry.Image(BIND(_iconCrossGO, "p_icon_cross"), "sp_icon_name_refused").Size(44, 44);
  window.Text(BIND(_textInputRequirement2, "p_text_input_requirement_2"));
  window.Text(BIND(_textCD, "p_text_cd")).Tinted({0.7f, 0.1f, 0.1f});
  window.Text(BIND(_textInputRequirement3, "p_text_input_requirement_3"), "id_char_limit_16").Small();
  window.Foot().Button(BIND(_btnConfirm, "p_btn_confirm"), "id_uppercase_confirm");
}

void HeadquarterRenameUIMediator::OnOpen(const HeadquarterRenameParameter& given) {
  // This is the displayed name, such as "North#12", or the translated number for a kingdom without
  // one. The field starts with the very same text, so an untouched field equals _oldName.
  _oldName = ModuleRefer::HeadquaterModule().GetZoneName(given.kid);
  _compTextInputField->SetText(_oldName);
  _processor = CommonInputProcessor::Create({.inputField = _compTextInputField,
                                             .inputTip = _textInputRequirement2,
                                             .confirmButton = _btnConfirm,
                                             .waitIcon = &_compSpinGO->Object(),
                                             .OkIcon = &_iconTickGO->Object(),
                                             .failIcon = &_iconCrossGO->Object(),
                                             .cdTipGO = &_textCD->Object(),
                                             .cdTip = _textCD,
                                             .waitTip = Utils::I18N("id_wait_tip"),
                                             .okTip = Utils::I18N("id_ok_tip"),
                                             .failTip = Utils::I18N("id_fail_tip"),
                                             .lenRange = _lenRange,
                                             .updateStatus = true,
                                             .showIcon = true,
                                             .Delegate = this});
  // Nothing has been typed yet, so the rule is set by hand once for the name that the field starts
  // with.
  IsLengthInValid(_oldName);
  engine::OfferTyping(*_compTextInputField);
}

void HeadquarterRenameUIMediator::OnClose() {
  // The window may close without a processor, so the pointer is tested. Releasing it ends its work
  // for a delegate that is about to go away.
  if (_processor) _processor->Release();
  _processor = nullptr;
}

bool HeadquarterRenameUIMediator::IsLengthInValid(const std::string& text) {
  // During the cooldown the length does not count as wrong and the rule stays hidden, which leaves
  // the cooldown as the one thing to tell the player.
  const bool isWrong = !IsInCD() && HasWrongLength(text);
  SetVisible(_textInputRequirement3, isWrong);
  _textInputRequirement3->SetText(
      InputRoom::Rule(*_compTextInputField, "id_char_limit_16", _lenRange.first, _lenRange.second));
  return isWrong;
}

bool HeadquarterRenameUIMediator::OtherCheck() const {
  const std::string text = _compTextInputField->GetText();
  // Outside the cooldown, with "North" as the old name, "No" fails for its length, "North" fails
  // because it is unchanged, and "South" passes. During the cooldown the length is left out, as in
  // IsLengthInValid, and IsInCD reports the wait separately.
  return (IsInCD() || !HasWrongLength(text)) && text != _oldName;
}

MessageBoxTwoParameter HeadquarterRenameUIMediator::GetMessageBoxParameter() const {
  // The config holds seconds and the message speaks of hours. The division drops what is left
  // over: 86400 gives 24, and 5400 gives 1.
  const int32_t hours =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::KINGDOM_NAME_CHANGE_CD, 0) / 3600;
  return {.title = Utils::I18N("id_uppercase_zone_name"),
          .content = Utils::I18N("throne_zone_name_confirm", "0", _compTextInputField->GetText(), "1", hours),
          .confirmText = Utils::I18N("id_uppercase_confirm"),
          .cancelText = Utils::I18N("id_uppercase_cancel")};
}

void HeadquarterRenameUIMediator::OnConfirm(const std::string& text) {
  const size_t first = text.find_first_not_of(" \t");
  // Cuts spaces and tabs from both ends but keeps those inside: in "  Ab c " the first letter is
  // at 2 and the last at 5, so 4 characters are taken, "Ab c". A text of blanks has no first
  // letter and becomes empty; substr must not be called with npos, as it would throw.
  const std::string name =
      first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t") - first + 1);
  HeadquaterModule& headquarters = ModuleRefer::HeadquaterModule();
  // Nothing is sent for an empty name or one that the kingdom already has. The current name is
  // asked for again, as it may have changed since the window was opened.
  if (name.empty() || name == headquarters.GetZoneName(Given().kid)) {
    CloseSelf();
  } else {
    // The closing is handed to the request and is not done on the spot, so the window stays while
    // the request is on its way.
    headquarters.ChangeZoneName(name).Then(this, &Self::CloseSelf);
  }
}
