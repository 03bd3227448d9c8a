// AllianceAnnouncementEditUIMediator: an officer rewrites the announcement.
#include "engine/ui/typed_letters.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/ui/widgets/input_room.h"
#include "util/format/player_prefs_ex.h"

namespace {

// Loads an alliance announcement into an input field, lets it be rewritten and sends it off. Typed
// text is kept in the player prefs as a draft, together with the alliance and the announcement it
// was meant to replace. Opening fills the field with the present announcement first and then lays
// the draft over it if both still match. From then on edits go to KeepDraft and database changes
// to ShowAnnouncement, while the confirm button sends the text and ends both draft and window once
// the request has gone through.
constexpr const char* DraftKey = "alliance_announcement_draft_";

}  // namespace

class AllianceAnnouncementEditUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceAnnouncementEditUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowAnnouncement();
  void BringBackDraft(const Json& draft);
  void KeepDraft();
  void OnAnnouncementCallBack();

  // Must outlive a single refresh, because ShowAnnouncement hands it to ShowUnlessTyped time after
  // time, next to the field and the present announcement.
  std::string _shown;
  Ref<engine::InputField> input_text;
  Ref<engine::Text> _limit;
  Ref<engine::Button> commit_button;
};

REGISTER_WINDOW(AllianceAnnouncementEditUIMediator);

void AllianceAnnouncementEditUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_alliance_feed");
  window.Paragraph("alliance_feed_description");
  window.Input(BIND(input_text, "p_input_field"), "", &Self::KeepDraft).Lines(7);
  window.Text(BIND(_limit, "p_text_requirement")).Small().AlignRight();
  window.Foot().Button(BIND(commit_button, "p_btn_confirm"), "id_uppercase_confirm",
                       &Self::OnAnnouncementCallBack);
}

void AllianceAnnouncementEditUIMediator::OnOpen() {
  // Read before ShowAnnouncement touches the field. Should that change of text reach KeepDraft,
  // the text would equal the announcement and the stored draft would be deleted before anyone had
  // read it.
  const Json draft = Json::Parse(PlayerPrefsEx::GetStringByUid(DraftKey).value_or(""));
  ShowAnnouncement();
  BringBackDraft(draft);
  // Later changes refresh the announcement alone. The draft is brought back just once, on opening.
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] { ShowAnnouncement(); });
  // A negative constant is raised to 0 before the cast, since -1 as size_t would become the
  // largest possible limit.
  const auto limit =
      static_cast<size_t>(std::max(0, AllianceConstant(GameConfigNameConstant::ALLIANCE_ANNOUNCEMENT_LIMIT)));
  InputRoom::Limit(*input_text, limit);
  _limit->SetText(InputRoom::Rule(*input_text, "id_char_limit_150_tip", 0, limit));
  engine::OfferTyping(*input_text);
}

void AllianceAnnouncementEditUIMediator::ShowAnnouncement() {
  if (const auto alliance = OwnAlliance()) {
    AllianceTexts::ShowUnlessTyped(*input_text, _shown, alliance->announcement);
  }
}

/// The announcement that it was to replace may have changed since.
void AllianceAnnouncementEditUIMediator::BringBackDraft(const Json& draft) {
  const auto alliance = OwnAlliance();
  // The text alone would not tell two alliances apart: a player who changed alliance could meet
  // the same announcement there, so the id has to match too.
  if (alliance && draft["alliance_id"].AsLong() == alliance->alliance_id &&
      draft["replaces"].AsText() == alliance->announcement) {
    input_text->SetText(draft["text"].AsText());
  }
}

/// Who empties it finds the present announcement again.
void AllianceAnnouncementEditUIMediator::KeepDraft() {
  const auto alliance = OwnAlliance();
  const std::string text = input_text->GetText();
  if (!alliance || text.empty() || text == alliance->announcement) {
    return PlayerPrefsEx::DeleteKeyByUid(DraftKey);
  }
  // The announcement is stored exactly as it is now, because BringBackDraft compares it for
  // equality. The typed text goes in untrimmed; blanks are cut off just before sending.
  PlayerPrefsEx::SetStringByUid(DraftKey, Json::Object({{"alliance_id", alliance->alliance_id},
                                                        {"replaces", alliance->announcement},
                                                        {"text", text}})
                                              .Write());
}

/// The text stays until the server has it.
void AllianceAnnouncementEditUIMediator::OnAnnouncementCallBack() {
  ModuleRefer::AllianceModule()
      .SendAnnouncementMsg(TrimBlanks(input_text->GetText()), commit_button)
      .Then(this, [this] {
        // Inside the continuation, so a request that does not get this far leaves both the draft
        // and the open window as they were.
        PlayerPrefsEx::DeleteKeyByUid(DraftKey);
        CloseSelf();
      });
}
