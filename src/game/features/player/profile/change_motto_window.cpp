// PlayerChangeMottoUIMediator: edits the line that others read in the lord's profile.
#include "base/unicode.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/ui/kit.h"
#include "util/localization/text_helpers.h"

class PlayerChangeMottoUIMediator : public Window<std::optional<PlayerChangeMottoParameter>> {
 public:
  using Self = PlayerChangeMottoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr size_t LongestMotto = 25;  // bytes of UTF-8

  static char16_t FilterInput(const std::string& text, int place, char16_t added);
  void OnOpen() override { _input->onValidateInput = &FilterInput; }
  void OnConfirmClicked();
  void OnAnswered(bool isSuccess);

  Ref<engine::InputField> _input;
  Ref<engine::Button> _confirmButton;
};

REGISTER_WINDOW(PlayerChangeMottoUIMediator);

void PlayerChangeMottoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_change_motto");
  window.Paragraph("player_motto_description");
  window.Input(BIND(_input), "player_motto_placeholder");
  window.Foot().Button(BIND(_confirmButton), "id_uppercase_confirm", &Self::OnConfirmClicked);
}

char16_t PlayerChangeMottoUIMediator::FilterInput(const std::string& text, int, char16_t added) {
  const bool isAllowed = added != u'\n' && Utils::isValidateCharacter(added);
  return isAllowed && text.size() + ToUtf8(std::u16string(1, added)).size() <= LongestMotto ? added : u'\0';
}

void PlayerChangeMottoUIMediator::OnConfirmClicked() {
  ModuleRefer::PlayerModule().UpdateSignature(
      _input->GetText(), Weakly<bool, const BaseServiceResponse&>(this, &Self::OnAnswered));
}

void PlayerChangeMottoUIMediator::OnAnswered(bool isSuccess) {
  if (!isSuccess) {
    return;
  }
  if (Given().callback) {
    Given().callback(_input->GetText());
  }
  CloseSelf();
}
