// MailModule: letters that the player has begun, as the device keeps them for him.
#include "framework/core/data_utils.h"
#include "game/features/mail/mail_module.h"
#include "util/format/player_prefs_ex.h"

namespace {

using Draft = MailModule::Draft;

constexpr const char* DraftsKey = "mail_drafts_";
// Limits what is written, not what is held in memory: of 22 drafts, KeepDrafts leaves out the
// first two.
constexpr size_t MostDrafts = 20;

// The keys have to match those in DraftOf, which also reads what was stored earlier; a renamed key
// would lose that field.
Json AsJson(const Draft& draft) {
  return Json::Object({{"alliance_id", draft.allianceId},
                       {"names", DataUtils::FromObject(draft.names)},
                       {"text", draft.text},
                       {"sent_text", draft.sentText},
                       {"sent_time", draft.sentTime}});
}

Draft DraftOf(const Json& kept) {
  return {.allianceId = kept["alliance_id"].AsLong(),
          .names = DataUtils::ToObject<std::vector<std::string>>(kept["names"]),
          .text = kept["text"].AsText(),
          .sentText = kept["sent_text"].AsText(),
          .sentTime = kept["sent_time"].AsLong()};
}

}  // namespace

std::list<std::shared_ptr<Draft>>& MailModule::Drafts() {
  // Read from the device once. After that, the list in memory is what counts.
  if (!_drafts) {
    _drafts.emplace();
    const Json kept = Json::Parse(PlayerPrefsEx::GetStringByUid(DraftsKey).value_or(""));
    for (const Json& draft : kept.Items()) {
      _drafts->push_back(std::make_shared<Draft>(DraftOf(draft)));
    }
  }
  return *_drafts;
}

void MailModule::KeepDrafts() {
  // A copy of the list, though its drafts are shared: the trimming below doesn't take any from the
  // player while he is still in the game.
  auto drafts = Drafts();
  OnKeepDrafts(drafts);
  while (drafts.size() > MostDrafts) {
    drafts.pop_front();
  }
  Json kept = Json::Array();
  for (const auto& draft : drafts) {
    kept.Add(AsJson(*draft));
  }
  // Unchanged text isn't written again. A missing value equals no string, so the first save goes
  // through.
  if (const std::string text = kept.Write(); text != PlayerPrefsEx::GetStringByUid(DraftsKey)) {
    PlayerPrefsEx::SetStringByUid(DraftsKey, text);
  }
}
