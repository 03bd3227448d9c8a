// EmojiUIMediator: the emoji picker, with all of them or those used lately.
#include "game/base/module_refer.h"
#include "game/features/chat/emoji/emoji_pages.h"
#include "game/features/chat/parameters.h"

class EmojiUIMediator : public Window<std::optional<EmojiParameter>> {
 public:
  using Self = EmojiUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override { _toggles->Select(EmojiType::All); }
  void OnToggleChanged(int tab);

  Ref<TabPages> _toggles;
  Ref<EmojiPages> _pages;
};

REGISTER_WINDOW(EmojiUIMediator);

void EmojiUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_emoji").Size(760, 0);
  window.Tabs(BIND(_toggles), &Self::OnToggleChanged).Tab("id_emoji").Tab("id_common");
  window.Part(BIND(_pages)).Size(688, 344);
}

void EmojiUIMediator::OnToggleChanged(int tab) {
  _pages->Show(ModuleRefer::EmojiModule().GetEmojiListByType(static_cast<EmojiType>(tab)), Given().callback);
}
