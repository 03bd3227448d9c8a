// The user agreement, and the two texts that it links to.
#include "engine/input/input.h"
#include "game/base/module_refer.h"
#include "game/startup/europe_module.h"
#include "game/startup/text_window.h"
#include "game/ui/kit.h"
#include "util/localization/text_helpers.h"

// Asks for the player's consent and shows the two linked texts in a second window. OnService and
// OnPolicy open that window with the text keys for its title and content. OnConfirm is the
// agreement's way out: it reports the consent to EuropeModule and then closes the window.
DECLARE_WINDOW(UserAgreementDetailUIMediator, TextParameter);

/// The start goes on only with the player's consent, so it can't be closed otherwise.
class UserAgreementUIMediator : public Window<> {
 public:
  using Self = UserAgreementUIMediator;
  bool IsPreventESC() override { return true; }
  static void Describe(WindowDescription<Self>& window);

 private:
  // Describe binds a close button, which has to be hidden at each opening so that it offers no way
  // around OnConfirm.
  void OnOpen() override { SetVisible(_close, false); }
  void OnService() {
    // The title's key comes first and the content's second. Both are still keys here; the detail
    // window translates them when it opens.
    Open<UserAgreementDetailUIMediator>(
        {"id_uppercase_terms_of_service", "settings_terms_of_service_content"});
  }
  void OnPolicy() {
    Open<UserAgreementDetailUIMediator>({"id_uppercase_privacy_policy", "settings_privacy_policy_content"});
  }
  void OnConfirm();

  Ref<engine::Button> _close;
};

// One window serves both texts, as title and content come entirely from the parameter.
class UserAgreementDetailUIMediator : public Window<TextParameter> {
 public:
  using Self = UserAgreementDetailUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    // One more than the agreement's 10000 in the same layer, so that the text lies above the
    // window it was opened from.
    window.Layer(UIMediatorType::TopMostHud).Priority(10001).Size(980, 640);
    window.Title(BIND(_title, "p_text_title")).Sample([] {
      return TextParameter{"id_uppercase_privacy_policy", "settings_privacy_policy_content"};
    });
    window.Scroll().Paragraph(BIND(_content, "p_text_content")).Hidden();
  }

 private:
  void OnOpen(const TextParameter& given) override {
    _title->SetText(Utils::I18N(given.title));
    Utils::SplitText(Utils::I18N(given.content), _content->Object());
    Listen().EveryFrame(&Self::CloseWithBackKey);
  }
  /// The windows of the start, which lie below, keep that key from everything else.
  void CloseWithBackKey() {
    if (engine::Input::IsReleased(engine::Key::Back)) {
      CloseSelf();
    }
  }

  Ref<engine::Text> _title;
  Ref<engine::Text> _content;
};

REGISTER_WINDOW(UserAgreementUIMediator);
REGISTER_WINDOW(UserAgreementDetailUIMediator);

void UserAgreementUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(10000).Title("id_uppercase_user_agreement");
  window.CloseButton(BIND(_close, "p_comp_btn_close"));
  window.Paragraph("user_agreement_description").Name("p_text_description");
  Pane links = window.Row().Centered();
  links.Button("id_uppercase_terms_of_service", &Self::OnService).Name("p_btn_service");
  links.Button("id_uppercase_privacy_policy", &Self::OnPolicy).Name("p_btn_policy");
  window.Foot().Button("id_uppercase_confirm", &Self::OnConfirm).Name("p_btn_confirm");
}

void UserAgreementUIMediator::OnConfirm() {
  EuropeModule::HitBI(1);
  // Accept comes before CloseSelf, so whatever runs on closing finds the consent already reported.
  ModuleRefer::EuropeModule().Accept();
  CloseSelf();
}
