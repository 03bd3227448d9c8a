// Rows of the mail list.
#include "game/features/mail/mail_main_cell.h"

#include "data/config/common.h"
#include "engine/ui/layout.h"
#include "engine/ui/widgets.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/time_utils.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/mail_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "net/requests/mail.h"
#include "util/localization/text_helpers.h"
#include "util/sprites/sprite_manager.h"

REGISTER_PART(MailMainCell);

void MailMainCell::Describe(WindowDescription<Self>& cell) {
  Pane whole = cell.Size(0, 96).Stack().Name("p_btn_slot").OnClick(&Self::OnMailClick);
  whole.Cover(BIND(_objUnreadStatus, "p_slot_base_unread"), "sp_card");
  whole.Cover(BIND(_objReadStatus, "p_slot_base_read"), "sp_card").Tinted({0.9f, 0.84f, 0.71f});
  Pane row = whole.Row().Spacing(14);
  row.Space().Size(1, 0);
  row.IconButton(BIND(_buttonSelect, "p_btn_select_single"), "sp_toggle_off", &Self::OnMailSelect)
      .Size(40, 40)
      .Cover(BIND(_objSelectedStatus, "p_icon_selected_single"), "sp_toggle_mark")
      .Hidden();
  row.Image(BIND(_imageMailType, "p_icon_mail_type"))
      .Size(64, 64)
      .Badge(BIND(_imageMailUnread, "p_icon_mail_unread_tag"));
  Pane texts = row.Column().Spacing(2);
  texts.Text(BIND(_textMailTitle, "p_text_mail_title")).Bold();
  texts.Text(BIND(_textMailSummary, "p_text_mail_summary")).Small();
  row.Image(BIND(_imageMailGift, "p_icon_mail_gift_hint"), "sp_icon_gift").Size(40, 40);
  row.Text(BIND(_textMailTime, "p_text_mail_time")).Small().AlignRight().Size(190, 0);
  row.IconButton(BIND(_buttonMailLock, "p_btn_mail_lock"), "sp_dino_star_off", &Self::OnMailFavorite)
      .Size(40, 40)
      .Cover(BIND(_imageMailLocked, "p_icon_mail_locked"), "sp_dino_star_on");
  row.Space().Size(1, 0);
}

void MailMainCell::OnFeedData(const DataObject& data) {
  _mailUIData = data.Shared<MailUIData>();
  if (!_isListening) {
    Listen(true);
  }
  UpdateUI();
}

void MailMainCell::Release() {
  TableViewCellBase::Release();
  if (_isListening) {
    Listen(false);
    SpriteManager::Instance().UnLoadSprite(*_imageMailType);
  }
}

void MailMainCell::Listen(bool isOn) {
  _isListening = isOn;
  const auto listen = [isOn](const char* name, const ServiceResponseCallback& callback) {
    ServiceManager& service = ServiceManager::Instance();
    isOn ? service.AddResponseCallback(name, callback) : service.RemoveResponseCallback(name, callback);
  };
  listen(MailTagFavoriteParameter::SERVICE_EVENT_NAME, To<&Self::OnFavoriteResponse>(this));
  listen(MailBatchTagReadParameter::SERVICE_EVENT_NAME, To<&Self::OnTagReadResponse>(this));
  listen(MailGainAttachmentParameter::SERVICE_EVENT_NAME, To<&Self::OnGainAttachmentResponse>(this));
  listen(MailBatchGainAttachmentParameter::SERVICE_EVENT_NAME, To<&Self::OnGainAttachmentResponse>(this));
  const auto hear = [isOn](const char* name, const auto& listener) {
    EventManager& events = EventManager::Instance();
    isOn ? events.AddListener(name, listener) : events.RemoveListener(name, listener);
  };
  hear(MailOperationEvent::NAME, To<&Self::OnOperationClose>(this));
  hear(MailSelectedAllEvent::NAME, To<&Self::OnMailSelectedAll>(this));
}

void MailMainCell::UpdateUI() {
  if (!_mailUIData) {
    return;
  }
  const IMailData& mail = *_mailUIData->mailData;
  ShowRead();
  _imageMailLocked->SetActive(mail.IsFavorite());
  _imageMailGift->SetActive(mail.IsGiftAvailable());
  _buttonMailLock->Object().SetActive(ModuleRefer::MailModule().IsMailCanFavorite(mail.GetMailConfigId()));
  _textMailTitle->SetText(mail.GetLocTitle());
  if (auto* row = engine::RectOf(Object())) {
    engine::Layout::RebuildNow(*row);  // the summary is cut to the width that the icons leave
  }
  Utils::TextOutOfWrap(*_textMailSummary, mail.GetLocBody());
  _textMailTime->SetText(TimeUtils::UnixTimeStmapToLocalDateTime(mail.GetCTime()));
  _objSelectedStatus->SetActive(_mailUIData->selected);
  if (mail.GetMailCategory() == MailModule::MESSAGE) {
    const Json& sender = mail.GetFromInfo();
    CustomIconLoader::Instance().RequestCustomIcon(_imageMailType.Get(),
                                                   MailModule::GetFromUserPortraitPath(sender),
                                                   MailModule::GetFromUserIcon(sender));
    return;
  }
  const auto* config = ConfigRefer::MailConfig().Find(mail.GetMailConfigId());
  if (config != nullptr && !config->Image.empty()) {
    SpriteManager::Instance().LoadSprite(config->Image, *_imageMailType, "sp_icon_missing");
  }
}

void MailMainCell::ShowRead() {
  const bool isRead = _mailUIData->mailData->IsRead();
  _objUnreadStatus->SetActive(!isRead);
  _imageMailUnread->SetActive(!isRead);
  _objReadStatus->SetActive(isRead);
}

MailModule::Mail MailMainCell::Current() const {
  return _mailUIData ? ModuleRefer::MailModule().GetMail(ModuleRefer::PlayerModule().Uid(),
                                                         _mailUIData->mailData->GetMailId())
                     : nullptr;
}

void MailMainCell::Select(bool isSelected) {
  if (_mailUIData) {
    _mailUIData->selected = isSelected;
    _objSelectedStatus->SetActive(isSelected);
  }
}

void MailMainCell::OnMailClick() {
  if (!_mailUIData) {
    return;
  }
  const IMailData& mail = *_mailUIData->mailData;
  if (!mail.IsRead()) {
    ModuleRefer::MailModule().ReadMail(mail.GetMailCategory(), mail.GetMailId(), engine::RectOf(Object()));
  }
  Open<MailDetailUIMediator>({.mailData = _mailUIData->mailData});
}

void MailMainCell::OnMailSelect() {
  if (_mailUIData) {
    Select(!_mailUIData->selected);
    EventManager::Instance().TriggerEvent(
        MailSelectedEvent(_mailUIData->mailData, _mailUIData->selected, true));
  }
}

void MailMainCell::OnMailFavorite() {
  if (_mailUIData) {
    const IMailData& mail = *_mailUIData->mailData;
    ModuleRefer::MailModule().MailTagFavorite(mail.GetMailCategory(), mail.GetMailId(),
                                              engine::RectOf(*_imageMailLocked));
  }
}

void MailMainCell::OnFavoriteResponse(bool success, const BaseServiceResponse& response) {
  const auto mail = success ? Current() : nullptr;
  if (!mail) {
    return;
  }
  _imageMailLocked->SetActive(mail->IsFavorite());
  const auto* toggled = response.UserDataAs<int64_t>();
  if (toggled != nullptr && *toggled == mail->GetMailId()) {
    ModuleRefer::MailModule().ShowFavoriteToast(mail->IsFavorite());
  }
}

void MailMainCell::OnTagReadResponse(bool success, const BaseServiceResponse&) {
  if (success && Current()) {
    ShowRead();
  }
}

void MailMainCell::OnGainAttachmentResponse(bool success, const BaseServiceResponse&) {
  if (const auto mail = success ? Current() : nullptr) {
    _imageMailGift->SetActive(mail->IsGiftAvailable());
  }
}

void MailMainCell::OnOperationClose(const IEvent& event) {
  if (dynamic_cast<const MailOperationEvent&>(event).Closed) {
    Select(false);
  }
}

void MailMainCell::OnMailSelectedAll(const IEvent& event) {
  Select(dynamic_cast<const MailSelectedAllEvent&>(event).Selected);
}
