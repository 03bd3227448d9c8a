// Moderators: conversations, mutes, reports.
#include "game/features/player/moderation/mod_module.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/db/contact.h"
#include "data/db/user_info.h"
#include "engine/system/application.h"
#include "framework/core/n_logger.h"
#include "framework/service/quiet_request.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/player/moderation/parameters.h"
#include "game/features/player/player_module.h"
#include "net/requests/player.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"

// Answers the moderation windows from database rows and configs, and sends their requests.
// Successful answers to mutes and language changes are turned into events, which let open windows
// redraw without knowing who sent the request. The contact list is a cache: a database batch marks
// it dirty, and GetChatList rebuilds it when next asked. The questionnaire address has to be set
// before Questionnaire can open it.
REGISTER_MODULE(ModModule);

void ModModule::OnRegister() {
  const auto tellOfMute = [] { RaiseEvent(ModMuteChangedEvent()); };
  Listen().Success<PlayerMuteParameter>(tellOfMute);
  Listen().Success<PlayerUnMuteParameter>(tellOfMute);
  Listen().Success<PlayerSetModLanguageParameter>([] { RaiseEvent(ModLanguageChangedEvent()); });
  // Only the flag is set here, so several batches in a row cost one rebuild at the next
  // GetChatList.
  Listen().On(DBRefer::ModeratorContactDatabase().OnBatchChanged, [this] { _isContactsDirty = true; });
}

bool ModModule::IsMod() const {
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  // While the player's own row is missing, the player counts as no moderator.
  return self && self->IsMod();
}

std::string ModModule::CurrentLanguage() const {
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  return self && !self->mod_language.empty() ? self->mod_language
                                             : Localization::Instance().CurrentLanguage();
}

const std::vector<std::string>& ModModule::Localizations() const {
  return Localization::Instance().Localizations();
}

SentRequest ModModule::SetLanguage(const std::string& locale, Lockable locker) {
  return SendRequest(PlayerSetModLanguageParameter(locale), locker);
}

int32_t ModModule::CanContactMax() const {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::CONTACT_MOD_PLAYER_NUM_MAX, 0);
}

int32_t ModModule::MaxMuteTime() const {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::BAN_TALK_MAX_TIME, 0);
}

bool ModModule::CanRequireMore() const {
  // With a limit of 3, two rows allow another search and three don't. A limit of 0 allows none.
  return !IsMod() && static_cast<int32_t>(DBRefer::ModeratorContactDatabase().All().size()) < CanContactMax();
}

int64_t ModModule::TryGetTargetChannel(int64_t uid) {
  const auto player = DBRefer::UserInfoDatabase().FindCell(uid);
  // 0 stands for a player whose row isn't in the database.
  return player ? player->chat_channel : 0;
}

const std::vector<ModModule::ContactData>& ModModule::GetChatList() {
  // Reads and clears the flag in one step, so IsContactsChanged stays false from here until the
  // next batch.
  if (std::exchange(_isContactsDirty, false)) {
    _contacts.clear();
    for (const ModeratorContactDatabaseCell* row : DBRefer::ModeratorContactDatabase().Rows()) {
      if (row->uid == ModuleRefer::PlayerModule().Uid()) {
        _contacts.push_back({row->contact_uid, row->last_contact_time});
      }
    }
  }
  const auto& settings =
      ModuleRefer::ContactsChatModule().GetChatSettings(ChatMessageResponse::ModType::ToMod);
  const auto key = [&settings](const ContactData& contact) {
    // Pairs compare the pin first and the time second. Sorted downwards, a pinned contact from 100
    // comes before an unpinned one from 900, which comes before an unpinned one from 500.
    return std::pair(settings.IsStickyTop(TryGetTargetChannel(contact.uid)), contact.timestamp);
  };
  // Sorted at each call, even without a rebuild, because the pins come from the chat settings and
  // can change while the contacts don't. Equal keys keep their order.
  std::stable_sort(_contacts.begin(), _contacts.end(),
                   [&key](const ContactData& x, const ContactData& y) { return key(x) > key(y); });
  return _contacts;
}

SentRequest ModModule::Search() {
  return SendRequest(PlayerSearchModeratorParameter(), Lockable::Screen());
}

void ModModule::MoreMod() {
  Search().Then(this, [] { RaiseEvent(ModGetMoreEvent()); });
}

void ModModule::ConcatMod() {
  if (DBRefer::ModeratorContactDatabase().All().empty()) {
    Search().Then(this, &ModModule::Reply);
  } else {
    Reply();
  }
}

void ModModule::Reply() {
  Open<ModConcactListUIMediator>();
}

void ModModule::Duty() {
  Open<ModDutyUIMediator>();
}

void ModModule::SetQuestionnaireUrl(std::string url) {
  _questionnaireUrl = std::move(url);
  if (_questionnaireUrl.empty()) {
    NLogger::Trace("Questionnaire url IsNullOrEmpty.");
  }
}

void ModModule::Questionnaire() {
  if (_questionnaireUrl.empty()) {
    NLogger::Trace("Questionnaire url IsNullOrEmpty.");
    return;
  }
  // Works on a copy, so the stored address keeps its placeholder for the next call.
  std::string url = _questionnaireUrl;
  if (const size_t place = url.find("{0}"); place != std::string::npos) {
    // 3 is the length of "{0}". Just the first placeholder is replaced: with a Kvid of 42,
    // "id={0}" becomes "id=42".
    url.replace(place, 3, std::to_string(ModuleRefer::PlayerModule().Kvid()));
  }
  engine::Application::OpenUrl(url);
}

void ModModule::Contact(int64_t toUid) {
  SendQuietly(PlayerContactModeratorParameter(toUid, IsMod() ? 1 : 0));
}

SentRequest ModModule::Report(int64_t uid, const std::string& content) {
  return SendRequest(PlayerReportModeratorParameter(uid, content), Lockable::Screen());
}

SentRequest ModModule::Mute(int64_t uid, int64_t minutes, Lockable locker) {
  return SendRequest(PlayerMuteParameter(uid, minutes), locker);
}

void ModModule::StopMute(int64_t uid, Lockable locker) {
  SendRequest(PlayerUnMuteParameter(uid), locker);
}

std::vector<ModModule::MuteTime> ModModule::GetMuteTimeData() const {
  std::vector<MuteTime> times;
  // Reads ban_talk_time_1 to ban_talk_time_4. A value of 0 still adds an entry, with an empty
  // label.
  for (int i = 1; i <= 4; ++i) {
    const int32_t minutes =
        ConfigRefer::GameConfigsConfig().GetIntValue("ban_talk_time_" + std::to_string(i), 0);
    times.push_back({minutes, FormatMuteTime(minutes)});
  }
  return times;
}

std::string ModModule::FormatMuteTime(int32_t minutes) {
  constexpr int32_t Hour = 60;
  constexpr int32_t Day = 24 * Hour;
  std::string text;
  // Each step takes its unit out and passes on the remainder: 1501 minutes give 1 day, then 61
  // left give 1 hour, then 1 minute. Units that come to zero are left out, so 1440 yields the day
  // alone and 0 yields an empty text.
  if (minutes >= Day) {
    text += Utils::I18N("mod_mute_time_day_num", "0", minutes / Day);
    minutes %= Day;
  }
  if (minutes >= Hour) {
    text += Utils::I18N("mod_mute_time_hour_num", "0", minutes / Hour);
    minutes %= Hour;
  }
  if (minutes > 0) {
    text += Utils::I18N("mod_mute_time_min_num", "0", minutes);
  }
  return text;
}
