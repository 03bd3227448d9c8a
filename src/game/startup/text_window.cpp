// Shows the text in as many pieces as it takes.
#include "game/startup/text_window.h"

#include "game/ui/kit.h"
#include "util/localization/text_helpers.h"

// Shows a title and a long text, both given as text keys, in a scrolling column. OnOpen first
// removes the pieces of an earlier text, then SplitText spreads the new one, starting from the
// paragraph in _description.
class TextUIMediator : public Window<TextParameter> {
 public:
  using Self = TextUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Screen().Title(BIND(_title, "p_full_screen_title_text")).Sample([] {
      return TextParameter{"id_uppercase_terms_of_service", "settings_terms_of_service_content"};
    });
    window.Scroll().Column(BIND(_pieces)).Paragraph(BIND(_description, "p_text_description")).Hidden();
  }

 private:
  void OnOpen(const TextParameter& given) override;

  Ref<engine::Text> _title;
  Ref<engine::Transform> _pieces;
  Ref<engine::Text> _description;
};

REGISTER_WINDOW(TextUIMediator);

void TextUIMediator::OnOpen(const TextParameter& given) {
  _title->SetText(Utils::I18N(given.title));
  // A kept window still has the pieces of its last text.
  engine::SceneObject& source = _description->Object();
  // Loops over a copy, so that destroying a piece can't disturb the list being walked. The source
  // is spared because SplitText needs it below.
  for (const auto& piece : std::vector(_pieces->Children())) {
    if (piece.get() != &source) {
      engine::Destroy(piece.get());
    }
  }
  Utils::SplitText(Utils::I18N(given.content), source);
}
