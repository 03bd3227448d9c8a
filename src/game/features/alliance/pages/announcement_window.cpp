// AllianceAnnouncementUIMediator: the whole announcement, for every member to read.
#include "game/features/alliance/alliance_kit.h"

class AllianceAnnouncementUIMediator : public Window<> {
 public:
  using Self = AllianceAnnouncementUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;

  Ref<engine::Text> _textAnnouncement;
  Ref<engine::Text> _textEditor;
};

REGISTER_WINDOW(AllianceAnnouncementUIMediator);

void AllianceAnnouncementUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_alliance_feed");
  window.Scroll().Size(0, 260).Paragraph(BIND(_textAnnouncement, "p_text_input"));
  window.Text(BIND(_textEditor, "p_text_editor")).AlignRight();
}

void AllianceAnnouncementUIMediator::OnOpen() {
  if (const auto alliance = OwnAlliance()) {
    _textAnnouncement->SetText(alliance->announcement);
    _textEditor->SetText(AllianceTexts::EditorLine(*alliance));
  }
}
