// PlayerChangeMottoUIMediator: edits the line that others read in the lord's profile.
#include "data/db/user_info.h"
#include "engine/ui/typed_letters.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/input_room.h"

class PlayerChangeMottoUIMediator : public Window<std::optional<PlayerChangeMottoParameter>> {
 public:
  using Self = PlayerChangeMottoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr size_t LongestMotto = 25;  // bytes of UTF-8

  void OnOpen() override;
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

/// It begins with the present motto: confirming an untouched window must not erase it.
void PlayerChangeMottoUIMediator::OnOpen() {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  InputRoom::Limit(*_input, LongestMotto);
  _input->SetText(lord ? lord->signature : "");
  engine::OfferTyping(*_input, _confirmButton);
}

void PlayerChangeMottoUIMediator::OnConfirmClicked() {
  _input->DeactivateInputField();  // what is typed now would come too late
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
