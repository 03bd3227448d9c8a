// Shows the text in as many pieces as it takes.
#include "game/startup/text_window.h"

#include "engine/ui/widgets.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"

REGISTER_WINDOW(TextUIMediator);

void TextUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Bind(FIELD(_title), "p_full_screen_title_text");
  window.Child<engine::ScrollView>("p_scroll");
  window.Bind(FIELD(_description), "p_text_description").In("p_scroll").Hidden();
  window.Sample([] {
    return std::make_shared<Parameter>("id_uppercase_terms_of_service", "settings_terms_of_service_content");
  });
}

void TextUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!given) {
    return;
  }
  _title->SetText(Utils::I18N(given->title));
  // A kept window still has the pieces of its last text.
  engine::SceneObject& source = _description->Object();
  for (const auto& piece : std::vector(source.Place().Parent()->Children())) {
    if (piece.get() != &source) {
      engine::Destroy(piece.get());
    }
  }
  Utils::SplitText(Utils::I18N(given->content), source);
}
