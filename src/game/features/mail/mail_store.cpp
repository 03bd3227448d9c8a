// MailModule: which mails there are, and how many are unread.
#include <algorithm>
#include <numeric>

#include "data/config/common.h"
#include "data/config/game_configs.h"
#include "data/db/alliance_roster.h"
#include "data/db/mail.h"
#include "data/db/user_info.h"
#include "framework/core/server_time.h"
#include "framework/service/service_manager.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/red_point_events.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/call.h"
#include "net/requests/mail.h"

namespace {

// Answers which mails there are and how many are unread, driven by the signals of the mail tables.
// Mails to the alliance or the kingdom are filtered and copied into MailDatabase, which the lists
// then read, sorted by falling id. Unread numbers are the login's count plus later arrivals, minus
// what was read or deleted; _unreadMails sees to it that a mail is taken off once. Paging
// recognises the rows of an answer by their update stamp, so OnMailChanged has to see them before
// OnMailListLoaded runs.
template <class Predicate>
std::vector<MailModule::Mail> Newest(Predicate wanted) {
  const auto rows = DBRefer::MailDatabase().All(wanted);
  std::vector<MailModule::Mail> mails(rows.begin(), rows.end());
  std::stable_sort(mails.begin(), mails.end(),
                   [](const auto& a, const auto& b) { return a->GetMailId() > b->GetMailId(); });
  return mails;
}

int64_t Sum(const std::map<int64_t, int64_t>& counts) {
  // The start value sets the type of the sum; a plain 0 would add up in int and cut large counts.
  return std::accumulate(counts.begin(), counts.end(), int64_t{0},
                         [](int64_t sum, const auto& entry) { return sum + entry.second; });
}

// A missing category gives 0 and isn't added to the map. GetLastMailId relies on this: 0 means
// that no page has come.
int64_t Count(const std::map<int64_t, int64_t>& counts, int64_t category) {
  const auto found = counts.find(category);
  return found == counts.end() ? 0 : found->second;
}

/// Mails that others have shared lie in the same table.
bool IsOwn(const MailDatabaseCell& mail) {
  return mail.uid == ModuleRefer::PlayerModule().Uid();
}

/// A gift that a member has bought is only for those who were in the alliance long enough before.
bool IsForAllianceMember(const IMailData& mail) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Outside an alliance there is no member to find, and the mail is refused below.
  const auto member = player.Alliance()
                          ? DBRefer::AllianceRosterDatabase().FindCell(player.AllianceID(), player.Uid())
                          : nullptr;
  const int wait =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::ALLIANCE_IAP_PACKAGE_ENABLE, 0);
  // The wait must be exceeded, not just reached: having joined at 1000 with a wait of 3600, a
  // member gets mails from 4601 on, but not one of 4600.
  return member && mail.GetCTime() - member->join_time > wait;
}

bool IsForPlayer(const IMailData& mail) {
  const auto* config = ConfigRefer::MailConfig().Find(mail.GetMailConfigId());
  // A mail without a configuration gets no row at all.
  if (config == nullptr) {
    return false;
  }
  if (config->Id == "iap_package_alliance_rewards" && !IsForAllianceMember(mail)) {
    return false;
  }
  const Json* languages = mail.GetParam()["data"].Find("only_for_lang");
  // The list of languages binds only mails whose configuration id contains "system"; for others it
  // is ignored.
  if (languages == nullptr || config->Id.find("system") == std::string::npos) {
    return true;
  }
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  // Held in a variable so that begin and end belong to the same range.
  const auto list = languages->Items();
  // While the player's data is missing his language can't be matched, so the mail is refused. An
  // empty list matches nobody.
  return player && std::any_of(list.begin(), list.end(),
                               [&](const Json& language) { return language.AsText() == player->language; });
}

/// Gives the player a row of his own for a mail to many.
template <class Row>
void Transfer2MailData(const Row& mail) {
  if (!IsForPlayer(mail)) {
    return;
  }
  // The player's uid together with the mail's id is the key by which Own finds the row later.
  const Json own = Json::Object({{"uid", ModuleRefer::PlayerModule().Uid()},
                                 {"mail_id", mail.mail_id},
                                 {"category", mail.category},
                                 {"i_mail", mail.i_mail},
                                 {"from_info", mail.from_info},
                                 {"param", mail.param},
                                 {"data", mail.data},
                                 {"attachment", mail.attachment},
                                 {"attachment_expiration_time", mail.attachment_expiration_time},
                                 {"attachment_status", mail.attachment_status},
                                 {"ctime", mail.ctime},
                                 {"mtime", mail.mtime}});
  DBRefer::MailDatabase().ReceiveData(Json::Array({own}),
                                      ServerTime::Instance().ServerTimestampInMilliseconds());
  DBRefer::MailDatabase().HandleDataChanges();
}

}  // namespace

void MailModule::OnRegister() {
  // Set before listening starts, because OnMailAdd compares each unread mail of the player with
  // it.
  _mailUnreadInitTime = ServerTime::Now();
  Listen().On(DBRefer::MailDatabase().OnAdd, &MailModule::OnMailAdd);
  Listen().On(DBRefer::MailDatabase().OnModify, &MailModule::OnMailModify);
  Listen().On(DBRefer::MailDatabase().OnDelete, &MailModule::OnMailDelete);
  Listen().On(DBRefer::MailDatabase().OnChanged, &MailModule::OnMailChanged);
  Listen().On(DBRefer::AllianceMailDatabase().OnAdd, &MailModule::OnAllianceMailAdd);
  Listen().On(DBRefer::KingdomMailDatabase().OnAdd, &MailModule::OnKingdomMailAdd);
  Listen().Success<MailGetListParameter>(&MailModule::OnMailListLoaded);
  Listen().Answer<CallInitParameter>(&MailModule::OnInitCallResponse);
  Listen().Answer<MailBatchTagReadParameter>(&MailModule::OnBatchTagReadCallback);
  Listen().Answer<MailBatchGainAttachmentParameter>(&MailModule::OnMailGainAttachmentCallback);
  Listen().Success<MailGainAttachmentParameter>(&MailModule::OnGiftGained);
  Listen().Success<MailBatchUnTagFavoriteParameter>([this] { ShowFavoriteToast(false); });
  Listen().Answer<MailGetSharedMailParameter>(&MailModule::OnGetShareMailCallBack);
  Listen().Answer<MailShareMailParameter>(&MailModule::OnShareMailCallBack);
}

void MailModule::OnRemove() {
  ClearData();
}

// _unreadMails stays on purpose: mails may arrive before the login's answer, which calls this, and
// CountRead could no longer take them off if they were forgotten. The start time moves on, so that
// only later mails add to the new count.
void MailModule::ClearData() {
  _lastMailIdDict.clear();
  _unreadInitTotal = 0;
  _mailUnreadDict.clear();
  _mailReadDict.clear();
  _mailUnreadInitTime = ServerTime::Now();
}

// Lists.

std::vector<MailModule::Mail> MailModule::GetMailList(int64_t category) const {
  return Newest([category](const MailDatabaseCell& mail) { return mail.category == category; });
}

std::vector<MailModule::Mail> MailModule::GetFavoriteMailList() const {
  return Newest([](const MailDatabaseCell& mail) { return mail.IsFavorite(); });
}

MailModule::Mail MailModule::GetMail(int64_t uid, int64_t mailId) const {
  return DBRefer::MailDatabase().FindCell(uid, mailId);
}

// Null when the player has no such mail; callers use this to notice a deleted one.
std::shared_ptr<MailDatabaseCell> MailModule::Own(int64_t mailId) const {
  return DBRefer::MailDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), mailId);
}

int64_t MailModule::GetLastMailId(int64_t category) const {
  return Count(_lastMailIdDict, category);
}

void MailModule::LoadMailList(int64_t lastMailId, int64_t category, Lock lockable) {
  SendRequest(MailGetListParameter(lastMailId, category), lockable);
}

/// Some mails of the page may have been known: they had come alone, or among the favourites. So what counts is
/// not what is new, but what came with this answer.
void MailModule::OnMailListLoaded(const BaseServiceResponse& response) {
  const auto request = response.ParamAs<MailGetListParameter>();
  const int64_t start = request ? request->last_mail_id : 0;
  const int64_t reached = request ? GetLastMailId(request->category) : 0;
  // A first page, with start 0, is always accepted. An answer for mails below 50 is dropped if the
  // mark is gone or stands at 80, since the pages then haven't come down to 50 again; with the
  // mark at 50 it counts.
  if (!request || (start != 0 && (reached == 0 || reached > start))) {  // the pages have begun anew since
    return;
  }
  for (MailDatabaseCell* mail : DBRefer::MailDatabase().Rows()) {
    const bool isListed =
        request->category == FAVORITE ? mail->IsFavorite() : mail->category == request->category;
    // Only the player's own rows below the start that bear the latest stamp belong to this answer.
    // Without the stamp, an old favourite that had come alone would pull the mark down, and the
    // mails in between would never be asked for.
    if (isListed && IsOwn(*mail) && (start == 0 || mail->mail_id < start) &&
        DBRefer::MailDatabase().GetUpdateTimestamp(mail->PrimaryKey()) == _lastArrival) {
      // The first row sets the mark if there is none, and the others can only lower it: from 50,
      // the ids 48, 45 and 47 lead to 45.
      int64_t& last = _lastMailIdDict.try_emplace(request->category, mail->mail_id).first->second;
      last = std::min(last, mail->mail_id);
    }
  }
}

// Counts.

int64_t MailModule::GetUnreadMailCount(int64_t category) const {
  // Mails that were never counted as unread here can still be counted as read, so the difference
  // is kept from falling below 0: 2 unread and 3 read give 0.
  return std::max<int64_t>(Count(_mailUnreadDict, category) - Count(_mailReadDict, category), 0);
}

int64_t MailModule::GetUnreadMailTotalCount() const {
  // The server's total may exceed what it gave by category, so the larger one is the base: a total
  // of 10, categories of 4 and 3, and 2 read give 10 - 2 = 8.
  return std::max<int64_t>(std::max(_unreadInitTotal, Sum(_mailUnreadDict)) - Sum(_mailReadDict), 0);
}

void MailModule::RecordMailRead(int64_t category, int64_t count) {
  // Raised before the signal, so that listeners who ask for the count get the new one.
  _mailReadDict[category] += count;
  OnMailRead(category);
}

void MailModule::UpdateHudRedPoint() const {
  RaiseEvent(RedPointEvent(HudRedPointId::ID_MAIL, static_cast<int32_t>(GetUnreadMailTotalCount())));
}

void MailModule::OnInitCallResponse(bool success, const BaseServiceResponse& response) {
  if (success) {
    // Cleared only on success: after a failed call the counts so far stay, and the red point is
    // still refreshed from them.
    ClearData();
    for (const Json::Member& entry : response.payload["mail_unread"].Members()) {
      // "total" has to be caught first, as the other names are read as category numbers.
      if (entry.Key() == "total") {
        _unreadInitTotal = entry.value.AsLong();
      } else {
        _mailUnreadDict[entry.name.AsLong()] += entry.value.AsLong();
      }
    }
  }
  UpdateHudRedPoint();
}

void MailModule::OnMailAdd(const std::shared_ptr<MailDatabaseCell>& row) {
  RecordSuggestionName(row->GetFromName());
  if (row->IsRead()) {
    return;
  }
  _unreadMails.emplace(row->uid, row->mail_id);  // the first mails come before it is known who the player is
  // Mails up to the start time are left to the login's count; adding them here would count them
  // twice. With a start of 1000, a mail of 1001 adds one and a mail of 1000 doesn't.
  if (IsOwn(*row) && row->ctime > _mailUnreadInitTime) {
    ++_mailUnreadDict[row->category];
  }
}

void MailModule::OnMailModify(const std::shared_ptr<MailDatabaseCell>& row) {
  if (row->IsRead()) {
    CountRead(*row);
  }
}

void MailModule::OnMailDelete(const std::shared_ptr<MailDatabaseCell>& row) {
  // An unread mail that is deleted lowers the count just as reading it does.
  CountRead(*row);
}

void MailModule::CountRead(const MailDatabaseCell& row) {
  // The erase comes first and succeeds once per entry, so a mail that is read and then deleted
  // counts once. Mails shared by others leave the set, too, but don't touch the player's counts.
  if (_unreadMails.erase({row.uid, row.mail_id}) > 0 && IsOwn(row)) {
    RecordMailRead(row.category, 1);
  }
}

void MailModule::OnMailChanged(const std::shared_ptr<MailDatabaseCell>& row) {
  // OnMailListLoaded compares the rows with this stamp to tell which of them came last.
  _lastArrival = DBRefer::MailDatabase().GetUpdateTimestamp(row->PrimaryKey());
  UpdateHudRedPoint();
}
// Only additions are listened to, so later changes of the alliance's row don't pass through here.
void MailModule::OnAllianceMailAdd(const std::shared_ptr<AllianceMailDatabaseCell>& row) {
  Transfer2MailData(*row);
}
void MailModule::OnKingdomMailAdd(const std::shared_ptr<KingdomMailDatabaseCell>& row) {
  Transfer2MailData(*row);
}
