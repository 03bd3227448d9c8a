// EmojiUIMediator: the emoji picker, with all of them or those used lately, on pages that are swiped.
#include "game/base/module_refer.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/chat/parameters.h"
#include "game/ui/kit.h"

namespace {

// Shows the emoji picker as a popup with two tabs, a sideways list of pages and a row of dots.
// Choosing a tab fetches its list from the emoji module, cuts it into EmojiPage values and
// rebuilds pages and dots together. Each EmojiPage carries its own index and the opener's
// callback, so a cell needs nothing else to fill itself. Scrolling reports the page in the middle
// to OnCenter, which moves the highlight; a click reaches the module and then the opener.
struct EmojiPage {
  int index = 0;
  std::vector<Emoji> emoji;
  Delegate<void(const Emoji&)> callback;
};

}  // namespace

class EmojiItemRenderer : public BaseComponent {
 public:
  using Self = EmojiItemRenderer;
  static void Describe(WindowDescription<Self>& part) {
    // The first size is that of the whole item, the last that of the button in it.
    part.Size(72, 72).IconButton(BIND(_image, "p_btn_emoji"), "", &Self::OnEmojiClick).Size(64, 64);
  }
  void SetData(const Emoji& emoji, const Delegate<void(const Emoji&)>& callback) {
    _emoji = emoji;
    _callback = callback;
    ShowSprite(_image, emoji.sprite);
  }

 private:
  void OnEmojiClick() {
    // Noted as used before the callback runs, so the opener's code already finds the emoji among
    // the common ones. The open page is not rebuilt by this.
    ModuleRefer::EmojiModule().AddToCommon(_emoji->id);
    if (_callback) {
      _callback(*_emoji);
    }
  }

  Ref<engine::Image> _image;
  // Empty until SetData, as Emoji has no default constructor; a click before that would have
  // nothing to read.
  std::optional<Emoji> _emoji;
  Delegate<void(const Emoji&)> _callback;
};
REGISTER_PART(EmojiItemRenderer);

class EmojiPageComponent : public ListCell<EmojiPage> {
 public:
  using Self = EmojiPageComponent;
  static void Describe(WindowDescription<Self>& cell) {
    cell.Size(660, 248).Repeat<EmojiItemRenderer>(BIND(_items), 8);
  }

 private:
  void OnFeed(const EmojiPage& page) override {
    // Items are appended below, so a cell that is fed again would otherwise keep those of its
    // former page.
    _items->Clear();
    for (const Emoji& emoji : page.emoji) {
      _items->Add<EmojiItemRenderer>().SetData(emoji, page.callback);
    }
  }

  Ref<PartList> _items;
};
REGISTER_PART(EmojiPageComponent);

/// A dot for each page; that of the page in the middle is filled.
class EmojiIndicatorComponent : public BaseComponent {
 public:
  using Self = EmojiIndicatorComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane dot = part.Size(22, 22).Stack();
    dot.Image("sp_slide_dot").Size(18, 18).At(Edge::Middle, {});
    // Lies over the plain dot, which therefore shows again as soon as this one is hidden.
    dot.Image(BIND(_knob, "p_slider_indicator_1"), "sp_slide_dot_on").Size(22, 22).At(Edge::Middle, {});
  }
  void SetSelected(bool isSelected) { SetVisible(_knob, isSelected); }

 private:
  Ref<engine::SceneObject> _knob;
};
REGISTER_PART(EmojiIndicatorComponent);

class EmojiUIMediator : public Window<std::optional<EmojiParameter>> {
 public:
  using Self = EmojiUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  // Tells the opener that the picker has closed, whether or not an emoji was chosen.
  void OnClose() override { Given().onClose(); }
  void OnToggleChanged(int tab);
  void OnCenter(const DataObject& page);
  void SetHighlight(int index);

  Ref<TabPages> _toggles;
  Ref<TableView> _pages;
  Ref<PartList> _indicators;
};
REGISTER_WINDOW(EmojiUIMediator);

void EmojiUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_emojis").Size(760, 0);
  // The order must match EmojiType, since OnToggleChanged casts the tab's number: 0 is All and 1
  // is Common.
  window.Tabs(BIND(_toggles), &Self::OnToggleChanged).Tab("id_emoji").Tab("id_common");
  Pane pages = window.List<EmojiPageComponent>(BIND(_pages)).Sideways().Empty("chat_no_common_emoji");
  pages.Column().Name("p_RelativeGameObj").Size(2, 2).At(Edge::Middle, {});
  window.Repeat<EmojiIndicatorComponent>(BIND(_indicators)).Sideways().Size(0, 24);
}

void EmojiUIMediator::OnOpen() {
  _pages->AddFocusEvent(To<&Self::OnCenter>(this));
  // OnOpen fills no pages itself; it relies on this selection to reach OnToggleChanged. The focus
  // listener is in place by then.
  _toggles->Select(EmojiType::All);
}

void EmojiUIMediator::OnToggleChanged(int tab) {
  const std::vector<Emoji> emoji = ModuleRefer::EmojiModule().GetEmojiListByType(static_cast<EmojiType>(tab));
  std::vector<EmojiPage> pages;
  _indicators->Clear();
  // Steps by the size of the page just added, so 30 emoji give 24, then 6, and the iterator lands
  // exactly on the end. The body has always added a page before the step reads back().
  for (auto next = emoji.begin(); next != emoji.end(); next += std::ssize(pages.back().emoji)) {
    const auto count = std::min<ptrdiff_t>(EmojiModule::EMOJI_PER_PAGE, emoji.end() - next);
    // The size before the insertion is the index: 0 for the first page, 1 for the next. One dot is
    // added with it, which keeps both in step.
    pages.push_back({static_cast<int>(pages.size()), {next, next + count}, Given().callback});
    _indicators->Add<EmojiIndicatorComponent>();
  }
  _pages->clear();
  _pages->SetItems(pages);
  // Marks the first page for the new tab. With no emoji there are no dots and this does nothing.
  SetHighlight(0);
}

void EmojiUIMediator::OnCenter(const DataObject& page) {
  if (const auto* centered = page.As<EmojiPage>()) {  // none while there are no pages
    SetHighlight(centered->index);
  }
}

void EmojiUIMediator::SetHighlight(int index) {
  // Goes over all dots, so that the one lit before goes dark.
  for (size_t i = 0; i < _indicators->Count(); ++i) {
    _indicators->At<EmojiIndicatorComponent>(i).SetSelected(static_cast<int>(i) == index);
  }
}
