// Links, and one button that leads on.
#include "game/startup/user_agreement_windows.h"

#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/startup/europe_module.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"

REGISTER_WINDOW(UserAgreementUIMediator);
REGISTER_WINDOW(UserAgreementDetailUIMediator);

namespace {

void OpenDetail(const char* title, const char* content) {
  UIManager::Instance().Open(UINameConstant::UserAgreementDetailUIMediator,
                             std::make_shared<UserAgreementDetailUIMediator::Parameter>(title, content));
}

}  // namespace

void UserAgreementUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(10000);
  window.Bind(FIELD(_titleText), "p_text_title").Label("id_uppercase_user_agreement");
  window.Child<engine::Button>("p_comp_btn_close").Hidden();  // the start goes on only with consent
  window.Bind(FIELD(_descriptionText), "p_text_description")
      .Label("user_agreement_description")
      .Size(640, 120);
  window.Bind(FIELD(_serviceButton), "p_btn_service").Click(&Self::OnService);
  window.Bind(FIELD(_serviceText), "p_text_service").Label("id_uppercase_terms_of_service");
  window.Bind(FIELD(_policyButton), "p_btn_policy").Click(&Self::OnPolicy);
  window.Bind(FIELD(_policyText), "p_text_policy").Label("id_uppercase_privacy_policy");
  window.Bind(FIELD(_confirmButton), "p_btn_confirm").Click(&Self::OnConfirm);
  window.Bind(FIELD(_confirmText), "p_text_confirm").Label("id_uppercase_confirm");
}

void UserAgreementUIMediator::OnService() {
  OpenDetail("id_uppercase_terms_of_service", "settings_terms_of_service_content");
}

void UserAgreementUIMediator::OnPolicy() {
  OpenDetail("id_uppercase_privacy_policy", "settings_privacy_policy_content");
}

void UserAgreementUIMediator::OnConfirm() {
  EuropeModule::HitBI(1);
  ModuleRefer::EuropeModule().ShouldConfirm = true;
  CloseSelf();
}

void UserAgreementDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(10001).Size(980, 640);
  window.Bind(FIELD(_title), "p_text_title");
  window.Child<engine::Button>("p_comp_btn_close");
  window.Child<engine::ScrollView>("p_scroll");
  window.Bind(FIELD(_content), "p_text_content").In("p_scroll").Hidden();
  window.Sample([] {
    return std::make_shared<Parameter>("id_uppercase_privacy_policy", "settings_privacy_policy_content");
  });
}

void UserAgreementDetailUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  if (_param) {
    _title->SetText(Utils::I18N(_param->title));
    Utils::SplitText(Utils::I18N(_param->content), _content->Object());
  }
}
