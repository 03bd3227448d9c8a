// ModSetLanguageUIMediator: chooses the language in which the player talks with moderators.
#include "game/base/module_refer.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/moderation/parameters.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/language_renderer.h"

// Builds a popup list of languages with the current one marked, and asks ModModule to change it
// once the player confirms. Choose is the one path that moves the mark: opening the window calls
// it with the current language, and a tapped cell calls it through the callback carried in its
// item. Each call stores the locale and feeds the table a new set of choices, so cells keep no
// selection of their own.
struct ModLanguageChoice {
  std::string locale;
  bool isSelected = false;
  Delegate<void(std::string locale)> callback;
};

class ModSetLanguageCell : public ListCell<ModLanguageChoice> {
 public:
  using Self = ModSetLanguageCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ModLanguageChoice& choice) override;
  void OnClicked() { Item().callback(Item().locale); }

  Ref<engine::SceneObject> _toggle;
  Ref<engine::Text> _text;
};

REGISTER_PART(ModSetLanguageCell);

void ModSetLanguageCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 72).CardRow().OnClick(&Self::OnClicked);
  card.Cover(BIND(_toggle), "sp_card_on");
  card.Text(BIND(_text)).Centered().Bold();
}

void ModSetLanguageCell::OnFeed(const ModLanguageChoice& choice) {
  _text->SetText(LanguageUtils::GetLanguageName(choice.locale));
  SetVisible(_toggle, choice.isSelected);
}

class ModSetLanguageUIMediator : public Window<> {
 public:
  using Self = ModSetLanguageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void Choose(std::string locale);
  void OnConfirmClicked();

  Ref<TableView> _itemTable;
  Ref<engine::Button> _btnConfirm;
  std::string _locale;
};

REGISTER_WINDOW(ModSetLanguageUIMediator);

void ModSetLanguageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_language").Size(640, 480);
  window.List<ModSetLanguageCell>(BIND(_itemTable), 2);
  window.Foot().Button(BIND(_btnConfirm), "id_uppercase_confirm", &Self::OnConfirmClicked);
}

void ModSetLanguageUIMediator::OnOpen() {
  Choose(ModuleRefer::ModModule().CurrentLanguage());
}

void ModSetLanguageUIMediator::Choose(std::string locale) {
  // Stored before the loop, because the loop compares every offered locale with it.
  _locale = std::move(locale);
  std::vector<ModLanguageChoice> choices;
  for (const std::string& offered : ModuleRefer::ModModule().Localizations()) {
    // A locale that isn't among the offered ones leaves the list without a mark, though _locale
    // still holds it.
    choices.push_back({offered, offered == _locale, Weakly<std::string>(this, &Self::Choose)});
  }
  _itemTable->SetItems(choices);
}

void ModSetLanguageUIMediator::OnConfirmClicked() {
  // Confirming the language already in use sends nothing and leaves the window open; otherwise
  // closing is chained to the request.
  if (ModModule& mods = ModuleRefer::ModModule(); _locale != mods.CurrentLanguage()) {
    mods.SetLanguage(_locale, _btnConfirm).Then(this, &Self::CloseSelf);
  }
}
