// Rows of the mail list.
#include "game/features/mail/mail_main_cell.h"

#include "data/config/common.h"
#include "engine/ui/layout.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/time_utils.h"
#include "game/base/mail_events.h"
#include "game/base/module_refer.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "net/requests/mail.h"
#include "util/localization/text_helpers.h"

// Draws a mail as a row of the list and turns clicks on it into requests and events. Describe lays
// the row out, and OnFeed registers the listeners and fills it from the fed mail. Later answers
// and events refresh single aspects, such as the star, the read look or the gift. The tick is kept
// in the item as well as on screen, and Select changes both together.
REGISTER_PART(MailMainCell);

void MailMainCell::Describe(WindowDescription<Self>& cell) {
  // A stack, so that the two backgrounds lie behind the row; ShowRead shows one of them at a time.
  Pane whole = cell.Size(0, 96).Stack().Name("p_btn_slot").OnClick(&Self::OnMailClick);
  whole.Cover(BIND(_objUnreadStatus, "p_slot_base_unread"), "sp_card");
  whole.Cover(BIND(_objReadStatus, "p_slot_base_read"), "sp_card").Tinted({0.9f, 0.84f, 0.71f});
  Pane row = whole.Row().Spacing(14);
  row.Space().Size(1, 0);
  row.IconButton({}, "sp_toggle_off", &Self::OnMailSelect)
      .Name("p_btn_select_single")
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
  // The bright star covers the dim one of the button. Showing or hiding the cover is enough to
  // switch between them.
  row.IconButton(BIND(_buttonMailLock, "p_btn_mail_lock"), "sp_dino_star_off", &Self::OnMailFavorite)
      .Size(40, 40)
      .Cover(BIND(_imageMailLocked, "p_icon_mail_locked"), "sp_dino_star_on");
  row.Space().Size(1, 0);
}

void MailMainCell::OnFeed(const MailUIData& item) {
  Listen().Success<MailTagFavoriteParameter>(&Self::OnFavoriteResponse);
  // These answers may concern other mails. ShowRead and ShowGift look at this row's own mail
  // again, so running them too often does no harm.
  Listen().Success<MailBatchTagReadParameter>(&Self::ShowRead);
  Listen().Success<MailGainAttachmentParameter>(&Self::ShowGift);
  Listen().Success<MailBatchGainAttachmentParameter>(&Self::ShowGift);
  Listen().Event<MailOperationEvent>(&Self::OnOperationClose);
  Listen().Event<MailSelectedAllEvent>(&Self::OnMailSelectedAll);
  Listen().EverySecond(&Self::ShowGift);  // gifts expire

  ShowRead();
  ShowGift();
  SetVisible(_imageMailLocked, Mail().IsFavorite());
  // Hides the whole button, not just its star, for kinds of mail that can't be favourites.
  SetVisible(_buttonMailLock, ModuleRefer::MailModule().IsMailCanFavorite(Mail().GetMailConfigId()));
  // Comes from the item, so a row that is fed again shows the choice made before.
  SetVisible(_objSelectedStatus, item.selected);
  ShowSender();
  _textMailTime->SetText(TimeUtils::UnixTimeStmapToLocalDateTime(Mail().GetCTime()));
  _textMailTitle->SetText(Mail().GetLocTitle());
  const std::string summary = Mail().GetLocBody();
  SetVisible(_textMailSummary, !summary.empty());
  // The summary is cut to the width that the icons leave.
  engine::Layout::RebuildNow(*engine::RectOf(Object()));
  // Has to follow the visibility changes and the rebuild; before them, the text would be measured
  // against the old layout.
  Utils::TextOutOfWrap(*_textMailSummary, summary);
}

void MailMainCell::ShowSender() {
  const Json& sender = Mail().GetFromInfo();
  const bool isFromPlayer = sender["uid"].AsLong() != 0;  // letters of the game's own people also lie there
  // Both conditions count: a mail with a sender's uid in another category, such as WAR, still gets
  // the picture from its config.
  if (isFromPlayer && Mail().GetMailCategory() == MailModule::MESSAGE) {
    CustomIconLoader::Instance().RequestCustomIcon(_imageMailType.Get(),
                                                   MailModule::GetFromUserPortraitPath(sender),
                                                   MailModule::GetFromUserIcon(sender));
    return;
  }
  const auto* config = ConfigRefer::MailConfig().Find(Mail().GetMailConfigId());
  // Without a config or a picture in it, the image is left as it was.
  if (config != nullptr && !config->Image.empty()) {
    ShowSprite(_imageMailType, config->Image);
  }
}

void MailMainCell::ShowRead() {
  const bool isRead = Mail().IsRead();
  SetVisible(_objUnreadStatus, !isRead);
  SetVisible(_imageMailUnread, !isRead);
  SetVisible(_objReadStatus, isRead);
}

void MailMainCell::ShowGift() {
  SetVisible(_imageMailGift, Mail().IsGiftAvailable());
}

// Searches by the player's uid and the mail's id instead of relying on the pointer that the row
// was fed with.
MailModule::Mail MailMainCell::Current() const {
  return ModuleRefer::MailModule().GetMail(ModuleRefer::PlayerModule().Uid(), Mail().GetMailId());
}

// Raises no event. The handlers that follow the window's own events can therefore call it without
// sending the selection back to the window.
void MailMainCell::Select(bool isSelected) {
  Item().selected = isSelected;
  SetVisible(_objSelectedStatus, isSelected);
}

void MailMainCell::OnMailClick() {
  // A pointer of its own keeps the mail at hand for both calls below, even if the row is fed with
  // another one meanwhile.
  const MailModule::Mail mail = Item().mailData;
  // Mails that have been read cause no further request.
  if (!mail->IsRead()) {
    ModuleRefer::MailModule().ReadMail(mail);
  }
  Open<MailDetailUIMediator>({.mailData = mail});
}

void MailMainCell::OnMailSelect() {
  // Flips the tick first, because the event below reports the new state from the item.
  Select(!Item().selected);
  RaiseEvent(MailSelectedEvent(Item().mailData, Item().selected, true));
}

void MailMainCell::OnMailFavorite() {
  // The star doesn't change yet; OnFavoriteResponse shows it after the server has agreed.
  ModuleRefer::MailModule().MailTagFavorite(Mail().GetMailCategory(), Mail().GetMailId(),
                                            engine::RectOf(*_imageMailLocked));
}

void MailMainCell::OnFavoriteResponse(const BaseServiceResponse& response) {
  // The answer reaches the row even when it was about another mail, and by then this row's mail
  // may be gone.
  const auto mail = Current();
  if (!mail) {
    return;
  }
  SetVisible(_imageMailLocked, mail->IsFavorite());
  const auto* toggled = response.UserDataAs<int64_t>();
  // Keeps the toast to one row. With 5, 6 and 7 listed and 6 toggled, the three rows refresh their
  // stars, but just the row of 6 speaks.
  if (toggled != nullptr && *toggled == mail->GetMailId()) {
    ModuleRefer::MailModule().ShowFavoriteToast(mail->IsFavorite());
  }
}

void MailMainCell::OnOperationClose(const MailOperationEvent& event) {
  // Other operation events leave the tick alone.
  if (event.Closed) {
    Select(false);
  }
}

void MailMainCell::OnMailSelectedAll(const MailSelectedAllEvent& event) {
  Select(event.Selected);
}
