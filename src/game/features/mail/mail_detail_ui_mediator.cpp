// Shows a mail and what can be done with it.
#include "game/features/mail/mail_detail_ui_mediator.h"

#include "data/config/common.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/mail_events.h"
#include "game/base/module_refer.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "net/requests/mail.h"
#include "util/localization/i18n.h"

REGISTER_WINDOW(MailDetailUIMediator);

// Keep and keep no longer are two buttons with one handler. UpdateFavoriteStatus shows at most one
// of them, according to the mail's state.
void MailDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Dialog).Size(1000, 690).Sample([] {
    const auto reports = ModuleRefer::MailModule().GetMailList(MailModule::WAR);
    const auto parameter = std::make_shared<Parameter>();
    // Without any war report the mail is null, which OnOpen accepts by leaving early.
    parameter->mailData = reports.empty() ? nullptr : reports.front();
    return parameter;
  });
  window.Bind(FIELD(_title), "p_dlg_title_text");
  window.Bind(FIELD(_locationAndTime), "p_text_location_and_time");
  window.Bind(FIELD(_defaultBody), "p_text_no_content_hint");
  window.Bind(FIELD(_attachRoot), "p_root");
  window.Bind(FIELD(_mailDeleteBtn), "p_btn_mail_delete")
      .Text("id_uppercase_delete")
      .Click(&Self::OnMailDeleteClick);
  window.Bind(FIELD(_mailLockBtn), "p_btn_mail_lock")
      .Text("id_uppercase_keep")
      .Click(&Self::OnMailFavoriteToggle);
  window.Bind(FIELD(_mailUnlockBtn), "p_btn_mail_unlock")
      .Text("id_uppercase_keep_no_longer")
      .Click(&Self::OnMailFavoriteToggle);
  window.Bind(FIELD(_mailShareBtn), "p_btn_mail_share")
      .Text("id_uppercase_share")
      .Click(&Self::OnMailShareClick);
}

// Fills the window from the mail and its config, and only then begins to listen. Both early
// returns come before Listen, so an opening without a mail or without a config leaves nothing
// registered.
void MailDetailUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!_param || !_param->mailData) {
    return;
  }
  const IMailData& mail = *_param->mailData;
  const auto* config = ConfigRefer::MailConfig().Find(mail.GetMailConfigId());
  if (config == nullptr) {
    NLogger::Error("[MailDetailUIMediator]Cannot find Mail Config id {0}", mail.GetMailConfigId());
    return;
  }
  const bool isOwn = !_param->isOtherUser;
  // Sharing needs the config's consent and a mail of one's own; a mail shared by another player
  // cannot be passed on from here.
  _mailShareBtn->Object().SetActive(isOwn && config->Share);
  // A first setting from the config alone. For one's own mails UpdateFavoriteStatus refines it
  // below, once the state of the mail is looked up.
  for (const auto& button : {_mailLockBtn, _mailUnlockBtn, _mailDeleteBtn}) {
    button->Object().SetActive(isOwn && config->Favorite);
  }
  const MailBuilder builder(*_attachRoot, _param->mailData);
  builder.BuildTitle(*_title);
  builder.BuildDefaultBody(*_defaultBody);
  // The body's object is hidden when the builder has left it without text, so this must come after
  // BuildDefaultBody.
  _defaultBody->Object().SetActive(!_defaultBody->GetText().empty());
  builder.BuildLocationAndTime(*_locationAndTime);
  // Components are built only from an array. Mails with other data show just the title, the body
  // and the place and time.
  if (mail.GetData().IsArray()) {
    builder.BuildComponents(mail.GetData(), _param->isOtherUser);
  }
  Listen(true);
  // Must follow the loop over the three buttons, which would otherwise undo the choice between
  // keep and keep no longer.
  UpdateFavoriteStatus();
  NLogger::Trace("[Debug]Opening mail {0}", mail.GetMailId());
}

void MailDetailUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Listen reads the mail from _param, which may be null if the opening ended early. The flag is
  // set only by Listen itself, so it proves that the mail was there and that there is something to
  // remove.
  if (_isListening) {
    Listen(false);
  }
  CallBaseComponentsRelease();
}

// Registers or removes both service callbacks and the close event in one place. It also tells the
// rest of the game through MailSelectedEvent whether this mail is selected, so each call with true
// needs one with false.
void MailDetailUIMediator::Listen(bool isOn) {
  _isListening = isOn;
  ServiceManager& service = ServiceManager::Instance();
  const auto listen = [&](const char* name, const ServiceResponseCallback& callback) {
    isOn ? service.AddResponseCallback(name, callback) : service.RemoveResponseCallback(name, callback);
  };
  listen(MailTagFavoriteParameter::SERVICE_EVENT_NAME, To<&Self::OnFavoriteResponse>(this));
  listen(MailBatchDeleteMailParameter::SERVICE_EVENT_NAME, To<&Self::OnDeleteResponse>(this));
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(MailSelectedEvent(_param->mailData, isOn, false));
  isOn ? events.AddListener(EventConstant::MAIL_CLOSE, To<&Self::OnMailClose>(this))
       : events.RemoveListener(EventConstant::MAIL_CLOSE, To<&Self::OnMailClose>(this));
}

// Runs at opening and after each successful change of the favorite mark.
void MailDetailUIMediator::UpdateFavoriteStatus() {
  // The mail is fetched from the module by uid and id rather than taken from _param. If the module
  // does not have it, or another player has shared it, the buttons stay as OnOpen set them.
  const auto mail =
      ModuleRefer::MailModule().GetMail(ModuleRefer::PlayerModule().Uid(), _param->mailData->GetMailId());
  if (!mail || _param->isOtherUser) {
    return;
  }
  const bool canBe = ModuleRefer::MailModule().IsMailCanFavorite(mail->GetMailConfigId());
  _mailUnlockBtn->Object().SetActive(canBe && mail->IsFavorite());
  _mailLockBtn->Object().SetActive(canBe && !mail->IsFavorite());
  // A kept mail offers no deletion. The player has to release it first, and the next update brings
  // the button back.
  _mailDeleteBtn->Object().SetActive(!mail->IsFavorite());
}

void MailDetailUIMediator::OnMailDeleteClick() {
  const IMailData& mail = *_param->mailData;
  // Uses the module's call for lists with a single id. The window does not close here but in
  // OnDeleteResponse, when the service has answered.
  ModuleRefer::MailModule().DeleteMailList(mail.GetMailCategory(), {mail.GetMailId()},
                                           engine::RectOf(_mailDeleteBtn->Object()));
}

void MailDetailUIMediator::OnMailFavoriteToggle() {
  const IMailData& mail = *_param->mailData;
  // Picks the button that was clicked, since only the one that fits the mail's state is shown, and
  // its rectangle goes with the request.
  const auto& button = mail.IsFavorite() ? _mailUnlockBtn : _mailLockBtn;
  ModuleRefer::MailModule().MailTagFavorite(mail.GetMailCategory(), mail.GetMailId(),
                                            engine::RectOf(button->Object()));
}

// Sharing goes by the mail's id and needs an alliance. A player without one gets a toast that says
// so, and nothing is sent.
void MailDetailUIMediator::OnMailShareClick() {
  if (ModuleRefer::PlayerModule().IsInAllince()) {
    ModuleRefer::MailModule().SendShareMial(_param->mailData->GetMailId());
  } else {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_chat_share_alliance_tip"));
  }
}

void MailDetailUIMediator::OnFavoriteResponse(bool success, const BaseServiceResponse&) {
  // The buttons are not changed at the click, so a refused request leaves them as they were.
  if (success) {
    UpdateFavoriteStatus();
  }
}

void MailDetailUIMediator::OnDeleteResponse(bool success, const BaseServiceResponse&) {
  // After a failed deletion the mail stays open.
  if (success) {
    CloseSelf();
  }
}
