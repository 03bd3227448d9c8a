// ModMainPageUIMediator: what moderators are, and the ways to one. ModDutyUIMediator: what they do.
#include "game/base/module_refer.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/moderation/parameters.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/language_renderer.h"

// Introduces moderators, shows the language used with them, and passes each button on to ModModule
// or to the language window. Describe lays out the buttons of both roles, and OnOpen then hides
// the one that doesn't fit the player. The language text is filled on opening and again on
// ModLanguageChangedEvent, so a choice made in the other window appears here without reopening.
class ModMainPageUIMediator : public Window<> {
 public:
  using Self = ModMainPageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowLanguage();
  void OnReplaceClicked() { Open<ModSetLanguageUIMediator>(); }
  void OnBecomeClicked() { ModuleRefer::ModModule().Questionnaire(); }
  void OnDutyClicked() { ModuleRefer::ModModule().Duty(); }
  // ConcatMod looks for a moderator first when no contact is known, while Reply opens the contact
  // list directly.
  void OnModClicked() { ModuleRefer::ModModule().ConcatMod(); }
  void OnPlayerClicked() { ModuleRefer::ModModule().Reply(); }

  Ref<engine::Text> _valueLanguage;
  Ref<engine::Button> _btnReplace;
  Ref<engine::Button> _btnBecome;
  Ref<engine::Button> _btnDuty;
  Ref<engine::Button> _btnMod;
  Ref<engine::Button> _btnPlayer;
};

REGISTER_WINDOW(ModMainPageUIMediator);

void ModMainPageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_moderators").Size(900, 0);
  Pane row = window.Row();
  row.Stage().On("sp_card").Size(220, 220).Image("sp_portrait_moderator");
  Pane about = row.Column();
  about.Paragraph("mod_main_description");
  Pane language = about.CardRow();
  language.Figure("mod_language_label", BIND(_valueLanguage), "sp_icon_language");
  language.Button(BIND(_btnReplace), "id_uppercase_change", &Self::OnReplaceClicked);
  window.Foot().Button(BIND(_btnBecome), "mod_become_button", &Self::OnBecomeClicked);
  window.Foot().Button(BIND(_btnDuty), "mod_duty_title", &Self::OnDutyClicked);
  window.Foot().Button(BIND(_btnMod), "id_uppercase_contact_mod", &Self::OnModClicked).Green();
  window.Foot().Button(BIND(_btnPlayer), "mod_reply_button", &Self::OnPlayerClicked);
}

void ModMainPageUIMediator::OnOpen() {
  // These two conditions are opposites, so one of the pair is shown. The role is read on opening
  // only; a later change doesn't swap the buttons.
  SetVisible(_btnMod, !ModuleRefer::ModModule().IsMod());
  SetVisible(_btnPlayer, ModuleRefer::ModModule().IsMod());
  ShowLanguage();
  Listen().Event<ModLanguageChangedEvent>(&Self::ShowLanguage);
}

void ModMainPageUIMediator::ShowLanguage() {
  // CurrentLanguage falls back to the game's language while the player has chosen none.
  _valueLanguage->SetText(LanguageUtils::GetLanguageName(ModuleRefer::ModModule().CurrentLanguage()));
}

class ModDutyUIMediator : public Window<> {
 public:
  using Self = ModDutyUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("mod_duty_page_title").Card().Paragraph("mod_duty_description");
  }
};

REGISTER_WINDOW(ModDutyUIMediator);
