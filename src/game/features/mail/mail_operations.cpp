// MailModule: reading, keeping, deleting, writing and sharing mails.
#include <algorithm>

#include "base/unicode.h"
#include "data/config/common.h"
#include "data/db/mail.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/mail/mail_module.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/message_boxes.h"
#include "game/ui/messages.h"
#include "game/ui/whereabouts.h"
#include "net/requests/mail.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/i18n.h"

namespace {

// Carries out what the player does with mails: reading, collecting gifts, marking, deleting,
// writing and sharing. Most methods turn mail ids into a request, and the callbacks further down
// announce or show the outcome, taking the mails from the database rather than from the answer.
// Where an order depends on the state of a row, that state is checked again inside DoWhenFree,
// just before the request goes out. Released gifts and suggested names aren't part of the rows;
// they are kept in PlayerPrefsEx.
constexpr const char* GainKey = "mail_gain_attachment_status_";
constexpr const char* SuggestionKey = "mail_suggestion_name_";
constexpr const char* SuggestionIndexKey = "mail_suggestion_name_index";
// The names lie in slots 0 to 9, which are filled in a circle.
constexpr int Suggestions = 10;

template <class T>
Json ListOf(const std::vector<T>& values) {
  Json list = Json::Array();
  for (const T& value : values) {
    list.Add(value);
  }
  return list;
}

std::string Suggestion(int slot) {
  // A slot that was never written reads as an empty name, so whoever goes through the slots must
  // cope with those.
  return PlayerPrefsEx::GetStringByUid(SuggestionKey + std::to_string(slot)).value_or("");
}

}  // namespace

// Reading and gifts.

/// Whoever opens a mail hasn't asked for its mark.
void MailModule::ReadMail(const Mail& mail) {
  SendQuietly(MailBatchTagReadParameter(Json::Array({mail->GetMailId()}), mail->GetMailCategory()));
}

std::optional<SentRequest> MailModule::ReadMailList(int64_t category, MailIds mails, Lock lockable) {
  if (mails.empty()) {
    return {};
  }
  // Ids without a row of the player's own stay in, since nothing here shows that they are read. Of
  // 5 (read), 6 (unread) and 7 (unknown), 6 and 7 are sent.
  std::erase_if(mails, [this](int64_t id) {
    const auto mail = Own(id);
    return mail && mail->IsRead();
  });
  return SendRequest(MailBatchTagReadParameter(ListOf(mails), category), lockable);
}

void MailModule::OnBatchTagReadCallback(bool success, const BaseServiceResponse&) {
  if (success) {
    RaiseEvent(EventConstant::MAIL_TAG_READ);
  }
}

std::optional<SentRequest> MailModule::BatchGiftMailList(int64_t category, MailIds mails, Lock lockable) {
  if (mails.empty()) {
    return {};
  }
  // A mail drops out only if it is both read and has nothing to collect. An unread mail without a
  // gift therefore stays in the batch, as does a read one whose gift is still available.
  std::erase_if(mails, [this](int64_t id) {
    const auto mail = Own(id);
    return mail && mail->IsRead() && (!mail->attachment.IsObject() || !mail->IsGiftAvailable());
  });
  return SendRequest(MailBatchGainAttachmentParameter(ListOf(mails), category), lockable);
}

void MailModule::OnMailGainAttachmentCallback(bool success, const BaseServiceResponse& response) {
  if (!success) {
    return;
  }
  RaiseEvent(EventConstant::MAIL_GAIN_ATTACHMENT);
  std::vector<Mail> emptied;
  // The payload lists mail ids only. What was gained is read from the rows' attachments, so ids
  // without a row are passed over.
  for (const Json& id : response.payload.Items()) {
    if (auto mail = Own(id.AsLong())) {
      emptied.push_back(std::move(mail));
    }
  }
  // Without this check an empty window of gains would open.
  if (!emptied.empty()) {
    CollectGainAttachment(emptied);
  }
}

void MailModule::GainGiftAttachment(int64_t category, int64_t mailId, Lock lockable) {
  SendRequest(MailGainAttachmentParameter(mailId, category), lockable);
}

void MailModule::OnGiftGained(const BaseServiceResponse& response) {
  // The mail is known from the request that this answers, not from the payload.
  const auto request = response.ParamAs<MailGainAttachmentParameter>();
  if (const auto mail = request ? Own(request->mail_id) : nullptr) {
    CollectGainAttachment({mail});
  }
}

void MailModule::CollectGainAttachment(const std::vector<Mail>& mails) const {
  HudItemCollectionParameter gains;
  for (const Mail& mail : mails) {
    for (const Json::Member& gift : mail->GetAttachment().Members()) {
      // An attachment maps a number, written as text, to an amount: {"101": 5} becomes
      // AddReward(101, 5). Two mails with the same number make two calls.
      gains.AddReward(gift.name.AsInt(), gift.value.AsLong());
    }
  }
  Open<HudItemCollectionMediator>(std::move(gains));
}

bool MailModule::IsGainAttachmentDisable(const IMailData& mail) const {
  // The flag is compared as text, whatever its case: "True" holds the gift back, while "1"
  // doesn't.
  return ToLower(mail.GetParam()["data"]["disable_gain_attachment"].AsText()) == "true";
}

bool MailModule::IsGainAttachmentEnabled(int64_t mailId) const {
  return PlayerPrefsEx::GetIntByUid(GainKey + std::to_string(mailId)) == 1;
}

void MailModule::SetGainAttachmentEnabled(int64_t mailId) {
  PlayerPrefsEx::SetIntByUid(GainKey + std::to_string(mailId), 1);
}

// Keeping and deleting.

bool MailModule::IsMailCanFavorite(int32_t configId) const {
  // A mail whose configuration is unknown can't be marked.
  const auto* config = ConfigRefer::MailConfig().Find(configId);
  return config != nullptr && config->Favorite;
}

/// The order turns the star over, which may have been put out right before with those of other mails. Or the
/// mail has just been deleted.
void MailModule::MailTagFavorite(int64_t category, int64_t mailId, Lock lockable) {
  // Empty when the row is gone, which is different from a mail without a star.
  const auto isFavorite = [this, mailId] {
    const auto mail = Own(mailId);
    return mail ? std::optional(mail->IsFavorite()) : std::nullopt;
  };
  // The state is taken now, at the tap, and compared once the wait is over. If the mail had its
  // star at the tap and a batch has removed it since, true meets false and nothing is sent; the
  // order would have put the star back.
  DoWhenFree(lockable, [=, seen = isFavorite()] {
    if (seen && isFavorite() == seen) {
      SendRequest(MailTagFavoriteParameter(mailId, category), lockable, mailId);
    }
  });
}

std::optional<SentRequest> MailModule::BatchUnTagFavoriteMailList(
    const std::map<int64_t, int64_t>& categories, Lock lockable) {
  if (categories.empty()) {
    return {};
  }
  Json mails = Json::Object();
  for (const auto& [id, category] : categories) {
    // Favourites come from several categories, so each id brings its own: {12: 1, 15: 3} is sent
    // as {"12": 1, "15": 3}.
    mails.Set(std::to_string(id), category);
  }
  return SendRequest(MailBatchUnTagFavoriteParameter(mails), lockable);
}

void MailModule::ShowFavoriteToast(bool isFavorite) const {
  Toast(isFavorite ? "toast_favorite_add" : "toast_favorite_delete");
}

// Ids without a row don't count as kept, and an empty list gives false.
bool MailModule::IsMailCannotDelete(const MailIds& mails) const {
  return std::any_of(mails.begin(), mails.end(), [this](int64_t id) {
    const auto mail = Own(id);
    return mail && (mail->IsFavorite() || mail->IsGiftAvailable());
  });
}

// Runs through up to three steps: the question, a second box if some of the mails are kept, and
// the request. With a favourite and a plain mail, the plain one lets the question appear, the
// favourite brings up the second box, and its button sends both ids. The steps hold copies of the
// ids, because they run after this method has returned.
void MailModule::DeleteMailList(int64_t category, const MailIds& mails, Lock lockable) {
  if (mails.empty()) {
    return;
  }
  // Asks about one mail at a time. A mail whose row has gone counts as deletable.
  const auto canDelete = [this](int64_t id) { return !IsMailCannotDelete({id}); };
  // Besides testing, this tells the player when nothing can be deleted, so it is called only where
  // that answer is final.
  const Delegate<bool()> isAnyLeft = [mails, canDelete] {
    if (std::ranges::any_of(mails, canDelete)) {
      return true;
    }
    ShowMessage("id_uppercase_notice", "mail_delete_attachments_not_deleted_notice");
    return false;
  };
  const Delegate<void()> send = [category, mails, lockable, isAnyLeft] {
    DoWhenFree(lockable, [=] {  // the player may have kept it right before
      if (isAnyLeft()) {
        SendRequest(MailBatchDeleteMailParameter(ListOf(mails), category), lockable, mails);
      }
    });
  };
  // Looks at the mails when the player agrees, not when he was asked: one may have become a
  // favourite in between.
  const Delegate<void()> onYes = [this, mails, send] {
    if (!IsMailCannotDelete(mails)) {
      send();
      return;
    }
    Open<MessageBoxOneMediator>({.Title = Utils::I18N("id_uppercase_confirm"),
                                 .Content = Utils::I18N("mail_delete_attachments_not_deleted_notice"),
                                 .ButtonText = Utils::I18N("id_uppercase_yes"),
                                 .ConfirmCallback = send});
  };
  const Delegate<void()> ask = [onYes] {
    Ask("id_uppercase_confirm", "mail_delete_confirm")
        .Buttons("id_uppercase_yes", "id_uppercase_no")
        .Risky()
        .OnYes(onYes);
  };
  // Tested without isAnyLeft, which would show its notice too early: the wait below may still
  // change the result.
  if (std::ranges::any_of(mails, canDelete)) {
    ask();
    return;
  }
  // The place is remembered at the tap, so that the question doesn't appear over something else
  // that the player has opened while waiting.
  DoWhenFree(lockable, [=, here = Whereabouts()] {  // he may have collected its gift right before
    if (here.IsSame() && isAnyLeft()) {
      ask();
    }
  });
}

// Writing.

std::optional<SentRequest> MailModule::SendUserMail(const std::vector<int64_t>& uids,
                                                    const std::string& content, Lock lockable) {
  if (uids.empty() || content.empty()) {
    return {};
  }
  return SendRequest(MailSendUserMailParameter(ListOf(uids), content), lockable);
}

SentRequest MailModule::SendAllianceMail(const std::string& content, Lock lockable) {
  return SendRequest(MailSendAllianceMailParameter(content), lockable);
}

std::optional<SentRequest> MailModule::ValidateMailContact(const std::vector<std::string>& names,
                                                           Lock lockable) {
  if (names.empty()) {
    return {};
  }
  // Recorded before the answer comes, so the suggestions don't depend on whether such players are
  // found.
  for (const std::string& name : names) {
    RecordSuggestionName(name);
  }
  return SendRequest(MailValidateRecipientParameter(ListOf(names)), lockable);
}

void MailModule::RecordSuggestionName(const std::string& name) {
  if (name.empty()) {
    return;
  }
  // A known name keeps its slot, so writing to the same player often doesn't push the others out.
  // The comparison is exact: another case makes another name.
  for (int slot = 0; slot < Suggestions; ++slot) {
    if (Suggestion(slot) == name) {
      return;
    }
  }
  const int last = PlayerPrefsEx::GetIntByUid(SuggestionIndexKey, -1);
  // Goes on after the slot written last and starts over at the end: -1 (none yet) gives 0, 3 gives
  // 4, and 9 gives 0, which replaces the oldest name.
  const int slot = last >= Suggestions - 1 ? 0 : last + 1;
  PlayerPrefsEx::SetStringByUid(SuggestionKey + std::to_string(slot), name);
  PlayerPrefsEx::SetIntByUid(SuggestionIndexKey, slot);
}

std::vector<std::string> MailModule::GetSuggestionName(const std::string& input) const {
  std::vector<std::string> names;
  // An empty input would be found in every slot, even in unused ones, so it suggests nothing.
  // Otherwise any part of a name matches, whatever its case: "AN" finds "Dana". The names come in
  // the order of the slots, not by age.
  for (int slot = 0; slot < Suggestions && !input.empty(); ++slot) {
    const std::string name = Suggestion(slot);
    if (ToLower(name).find(ToLower(input)) != std::string::npos) {
      names.push_back(name);
    }
  }
  return names;
}

// Sharing.

void MailModule::SendShareMial(int64_t mailId) {
  DoWhenFree({}, [this, mailId] {  // the player may have deleted it right before
    if (Own(mailId)) {
      SendRequest(MailShareMailParameter(mailId), {}, mailId);
    }
  });
}

void MailModule::OnShareMailCallBack(bool success, const BaseServiceResponse& response) {
  if (!success || !response.payload.IsObject()) {
    return;
  }
  // "cd" is a moment on the server's clock, so the difference is the seconds left to wait.
  const int64_t wait = response.payload["cd"].AsLong() - ServerTime::Now();
  if (response.payload["succ"].AsBool() || wait <= 0) {
    Toast("toast_chat_share_success");
  } else {
    // Rounds up to whole minutes, so that a short wait isn't shown as 0: 1 and 60 seconds give 1,
    // 61 gives 2.
    Toast("toast_chat_share_cooldown", "0", (wait + 59) / 60);
  }
}

void MailModule::SendGetShareMial(int64_t sharer, int64_t mailId, Lock lockable) {
  // A mail that is already in the table opens at once, without a request.
  if (const Mail mail = GetMail(sharer, mailId)) {
    OpenShareMail(mail);
  } else {
    // The place goes along as user data; OnGetShareMailCallBack compares it with where the player
    // is when the answer comes.
    SendRequest(MailGetSharedMailParameter(sharer, mailId), lockable, Whereabouts());
  }
}

void MailModule::OnGetShareMailCallBack(bool success, const BaseServiceResponse& response) {
  const auto request = response.ParamAs<MailGetSharedMailParameter>();
  if (!success || !request) {
    return;
  }
  const auto* tapped = response.UserDataAs<Whereabouts>();
  if (tapped != nullptr && !tapped->IsSame()) {  // the player is doing something else by now
    return;
  }
  const Mail mail = GetMail(request->mail_uid, request->mail_id);
  // The server's word that the mail is deleted wins even if a row of it is still here.
  if (response.payload["deleted"].AsInt() == 1 || !mail) {
    Toast("toast_chat_share_deleted");
  } else {
    OpenShareMail(mail);
  }
}

void MailModule::OpenShareMail(const Mail& mail) {
  Open<MailDetailUIMediator>({.mailData = mail, .isOtherUser = true});
}

SentRequest MailModule::SendGetMailRequest(int64_t mailId, const Lockable& lockable) {
  return SendRequest(MailGetMailParameter(mailId), lockable, mailId);
}
