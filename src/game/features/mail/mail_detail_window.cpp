// MailDetailUIMediator: one mail, and what can be done with it.
#include "data/config/common.h"
#include "engine/ui/event_system.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/mail_module.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/mail.h"

// Shows one mail and passes the player's wishes on to the mail module. OnOpen checks the mail and
// its config, decides which buttons are visible, lets MailBuilder fill the texts and the
// attachments, and registers the listeners last. The clicks change nothing on screen themselves: a
// successful favourite request leads to UpdateFavoriteStatus and a successful deletion to
// OnDeleted, which may close the window.
class MailDetailUIMediator : public Window<MailDetailParameter> {
 public:
  using Self = MailDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static MailModule& Mails() { return ModuleRefer::MailModule(); }
  // Needs mail data that isn't null. OnOpen returns before its first use of this when there is
  // none.
  IMailData& Mail() const { return *Given().mailData; }

  void OnOpen(const MailDetailParameter& given) override;
  void GoBack() { UIManager::Instance().Close(RuntimeId, nullptr, false); }
  void UpdateFavoriteStatus();
  void OnMailDeleteClick();
  void OnDeleted(const BaseServiceResponse& response);
  void OnMailFavoriteToggle();
  void OnMailShareClick();

  Ref<engine::Text> _title;
  Ref<engine::Text> _defaultBody;
  Ref<engine::Text> _locationAndTime;
  Ref<engine::Button> _mailDeleteBtn;
  Ref<engine::Button> _mailLockBtn;    // makes it a favourite
  Ref<engine::Button> _mailUnlockBtn;  // and takes that back
  Ref<engine::Button> _mailShareBtn;
  Ref<engine::SceneObject> _attachRoot;
};

REGISTER_WINDOW(MailDetailUIMediator);

void MailDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_dlg_title_text")).Size(960, 0).Sample([] {
    const auto reports = Mails().GetMailList(MailModule::WAR);
    return MailDetailParameter{.mailData = reports.empty() ? Mails().GetMailList(MailModule::SYSTEM).front()
                                                           : reports.front()};
  });
  window.Text(BIND(_locationAndTime, "p_text_location_and_time")).Small();
  Pane mail = window.Scroll();
  mail.Paragraph(BIND(_defaultBody, "p_text_no_content_hint"));
  // Stays empty here; OnOpen hands it to MailBuilder as the root to build under.
  mail.Column(BIND(_attachRoot, "p_root"));
  Pane foot = window.Foot();
  foot.Button(BIND(_mailDeleteBtn, "p_btn_mail_delete"), "id_uppercase_delete", &Self::OnMailDeleteClick)
      .Red();
  // This button and the next share one handler, and UpdateFavoriteStatus decides which of them is
  // seen.
  foot.Button(BIND(_mailLockBtn, "p_btn_mail_lock"), "id_uppercase_keep", &Self::OnMailFavoriteToggle);
  foot.Button(BIND(_mailUnlockBtn, "p_btn_mail_unlock"), "id_uppercase_keep_no_longer",
              &Self::OnMailFavoriteToggle);
  foot.Button(BIND(_mailShareBtn, "p_btn_mail_share"), "id_uppercase_share", &Self::OnMailShareClick);
}

void MailDetailUIMediator::OnOpen(const MailDetailParameter& given) {
  // Null stands for two cases, no mail at all and a mail whose config is unknown. Beyond the check
  // below, both the mail and its config can be used freely.
  const auto* config =
      given.mailData ? ConfigRefer::MailConfig().Find(given.mailData->GetMailConfigId()) : nullptr;
  if (config == nullptr) {
    NLogger::Error("[MailDetailUIMediator]Cannot find Mail Config id {0}",
                   given.mailData ? given.mailData->GetMailConfigId() : 0);
    return CloseSelf();
  }
  SetVisible(_mailShareBtn, !given.isOtherUser && config->Share);
  // Grey is just the look: OnMailShareClick has its own answer for a player without an alliance.
  SetGray(_mailShareBtn, !ModuleRefer::PlayerModule().IsInAllince());
  // A first setting from the config alone. It stays as it is when UpdateFavoriteStatus finds no
  // mail of the player's own, so that call has to come after this loop.
  for (const auto& button : {_mailLockBtn, _mailUnlockBtn, _mailDeleteBtn}) {
    SetVisible(button, !given.isOtherUser && config->Favorite);
  }
  UpdateFavoriteStatus();

  const MailBuilder builder(*_attachRoot, given.mailData);
  builder.BuildTitle(*_title);
  builder.BuildDefaultBody(*_defaultBody);
  // Depends on the text that the builder has just set, so it can't move above BuildDefaultBody.
  SetVisible(_defaultBody, !_defaultBody->GetText().empty());
  builder.BuildLocationAndTime(*_locationAndTime);
  builder.BuildComponents(Mail().GetData(), given.isOtherUser);

  Listen().Success<MailTagFavoriteParameter>(&Self::UpdateFavoriteStatus);
  Listen().Success<MailBatchDeleteMailParameter>(&Self::OnDeleted);
  Listen().Event(EventConstant::MAIL_CLOSE, &Self::GoBack);
  NLogger::Trace("[Debug]Opening mail {0}", Mail().GetMailId());
}

void MailDetailUIMediator::UpdateFavoriteStatus() {
  // Asks the module for the player's own mail of this id. For somebody else's mail, or one that is
  // no longer stored, the buttons keep what OnOpen gave them.
  const auto own = Mails().GetMail(ModuleRefer::PlayerModule().Uid(), Mail().GetMailId());
  if (own && !Given().isOtherUser) {
    const bool canBeFavorite = Mails().IsMailCanFavorite(own->GetMailConfigId());
    // A favourite of a kind that can be one shows unlock alone; without its star, it shows lock
    // and delete. A favourite thus has to be released before it can be deleted here.
    SetVisible(_mailUnlockBtn, canBeFavorite && own->IsFavorite());
    SetVisible(_mailLockBtn, canBeFavorite && !own->IsFavorite());
    SetVisible(_mailDeleteBtn, !own->IsFavorite());
  }
}

void MailDetailUIMediator::OnMailDeleteClick() {
  // A list of one. The window stays open until OnDeleted hears of the success.
  Mails().DeleteMailList(Mail().GetMailCategory(), {Mail().GetMailId()},
                         engine::RectOf(_mailDeleteBtn->Object()));
}

/// The list behind deletes mails, too.
void MailDetailUIMediator::OnDeleted(const BaseServiceResponse& response) {
  const auto* mails = response.UserDataAs<MailModule::MailIds>();
  // With mail 7 on show, a deletion of {5, 7} closes the window and one of {5} doesn't. An answer
  // without ids is passed over.
  if (mails != nullptr && std::ranges::find(*mails, Mail().GetMailId()) != mails->end()) {
    GoBack();
  }
}

void MailDetailUIMediator::OnMailFavoriteToggle() {
  // The star picks just the button whose rectangle goes along; the request is the same in both
  // directions.
  const auto& button = Mail().IsFavorite() ? _mailUnlockBtn : _mailLockBtn;
  Mails().MailTagFavorite(Mail().GetMailCategory(), Mail().GetMailId(), engine::RectOf(button->Object()));
}

void MailDetailUIMediator::OnMailShareClick() {
  if (engine::EventSystem::IsDoubleClick()) {
    return;  // the answer would be that he has to wait for the next time
  }
  // Asked again at the click, since the player may have joined or left an alliance after OnOpen
  // coloured the button.
  if (ModuleRefer::PlayerModule().IsInAllince()) {
    Mails().SendShareMial(Mail().GetMailId());
  } else {
    Toast("toast_chat_share_alliance_tip");
  }
}
