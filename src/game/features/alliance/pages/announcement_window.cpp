// AllianceAnnouncementUIMediator: the whole announcement, for every member to read.
#include "game/features/alliance/alliance_kit.h"
#include "util/ui/ui_utils.h"

// Shows the announcement and its last editor in a popup, without any way to change them.
// ShowAnnouncement fills both texts on opening and again whenever the alliance database reports a
// change, so the window follows an edit made while it is open.
class AllianceAnnouncementUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceAnnouncementUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowAnnouncement();

  Ref<engine::Text> announcement_content;
  Ref<engine::Text> announcement_last_editor;
};

REGISTER_WINDOW(AllianceAnnouncementUIMediator);

void AllianceAnnouncementUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_alliance_feed");
  window.Scroll().Size(0, 260).Paragraph(BIND(announcement_content, "p_text_input"));
  window.Text(BIND(announcement_last_editor, "p_text_editor")).AlignRight();
}

void AllianceAnnouncementUIMediator::OnOpen() {
  ShowAnnouncement();
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] { ShowAnnouncement(); });
}

void AllianceAnnouncementUIMediator::ShowAnnouncement() {
  // Without an alliance the two texts stay as they were last filled, and nothing is dereferenced.
  if (const auto alliance = OwnAlliance()) {
    announcement_content->SetText(UIUtils::AsWritten(alliance->announcement));
    announcement_last_editor->SetText(AllianceTexts::EditorLine(*alliance));
  }
}
