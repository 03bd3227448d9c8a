// The emoji picker's pages and dots.
#include "game/features/chat/emoji/emoji_pages.h"

#include <algorithm>

#include "engine/ui/layout.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_center_on_child.h"
#include "game/base/module_refer.h"
#include "util/localization/i18n.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Lays out a list of emoji as pages of items with a row of dots below the same indices.
// EmojiPages::Show destroys the former pages, cuts the list into new ones and gives each its index
// and the caller's callback. A click on an item goes to the emoji module first and then to that
// callback. When another page comes to the middle, OnCenter reads the index stored in it and moves
// the highlight.
REGISTER_PART(EmojiItemRenderer);
REGISTER_PART(EmojiPageComponent);
REGISTER_PART(EmojiIndicatorComponent);
REGISTER_PART(EmojiPages);

void EmojiItemRenderer::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(72, 72);
  part.Bind(FIELD(_image), "p_btn_emoji").Size(64, 64);
  // Image and button are bound to the same node, so the picture itself is what is clicked.
  part.Bind(FIELD(_button), "p_btn_emoji").Click(&Self::OnEmojiClick);
}

void EmojiItemRenderer::SetData(const Emoji& emoji, const Callback& callback) {
  _emoji = emoji;
  _callback = callback;
  SpriteManager::Instance().LoadSprite(emoji.sprite, *_image, "sp_icon_missing");
}

void EmojiItemRenderer::OnEmojiClick() {
  // SetData must have run before a click arrives, since the emoji is read here without a test.
  ModuleRefer::EmojiModule().AddToCommon(_emoji->id);
  // The callback may be empty; the click still counts as a use of the emoji.
  if (_callback) {
    _callback(*_emoji);
  }
}

void EmojiPageComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_template), "p_emoji_renderer").Hidden();
}

// Adds items and removes none, so a page is meant to be filled once. EmojiPages makes new pages
// instead of feeding old ones again.
void EmojiPageComponent::SetData(int index, const std::vector<Emoji>& emojiList,
                                 const EmojiItemRenderer::Callback& callback) {
  _index = index;
  for (const Emoji& emoji : emojiList) {
    if (auto* item = BrimGUIUtils::AttachChild<EmojiItemRenderer>(&Object(), &_template->Object())) {
      item->SetData(emoji, callback);
    }
  }
}

void EmojiIndicatorComponent::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(20, 20);
  part.Bind(FIELD(_knob), "p_slider_indicator_1");
}

bool EmojiIndicatorComponent::Selected() const {
  return _knob->ActiveSelf();
}
void EmojiIndicatorComponent::SetSelected(bool isSelected) {
  _knob->SetActive(isSelected);
}

void EmojiPages::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_center), "ScrollView");
  part.Bind(FIELD(_pageRoot), "p_emoji_page_root").In("ScrollView");
  part.Bind(FIELD(_pageTemplate), "p_emoji_page").Hidden();
  part.Bind(FIELD(_indicatorRoot), "p_indicator_root");
  part.Bind(FIELD(_indicatorTemplate), "p_indicator_slot").Hidden();
}

void EmojiPages::Show(const std::vector<Emoji>& emoji, const EmojiItemRenderer::Callback& callback) {
  // Has to come first: the size of _pages gives the next index, which must start at 0.
  ClearPages();
  _center->OnCenter = To<&Self::OnCenter>(this);
  for (size_t begin = 0; begin < emoji.size(); begin += EmojiModule::EMOJI_PER_PAGE) {
    // The last page takes what is left: 30 emoji give pages of 24 and 6. An empty list gives no
    // page and no dot.
    const size_t end = std::min(begin + EmojiModule::EMOJI_PER_PAGE, emoji.size());
    auto* page = BrimGUIUtils::AttachChild<EmojiPageComponent>(_pageRoot.Get(), &_pageTemplate->Object());
    // The size is read before the page is added, so the first page gets 0, the same index as its
    // dot.
    page->SetData(static_cast<int>(_pages.size()), {emoji.begin() + begin, emoji.begin() + end}, callback);
    _pages.emplace_back(&page->Object());
    _indicators.emplace_back(BrimGUIUtils::AttachChild<EmojiIndicatorComponent>(
        _indicatorRoot.Get(), &_indicatorTemplate->Object()));
  }
  SetHighlight(0);
  // Gives the new pages their positions before the view is centred on one of them.
  engine::Layout::RebuildNow(*engine::RectOf(*_pageRoot));
  _center->CenterToItem(1);
}

void EmojiPages::ClearPages() {
  // At once, so that the new pages take their places in this frame.
  for (const auto& page : _pages) {
    engine::DestroyNow(page);
  }
  for (const auto& indicator : _indicators) {
    engine::DestroyNow(Ref<engine::SceneObject>(&indicator->Object()));
  }
  // The references are dropped together with the objects, so that SetHighlight does not reach a
  // destroyed dot.
  _pages.clear();
  _indicators.clear();
}

void EmojiPages::SetHighlight(int index) {
  for (size_t i = 0; i < _indicators.size(); ++i) {
    // Each dot is set, not just the new one, which also turns off the former. An index without a
    // dot turns all of them off.
    _indicators[i]->SetSelected(static_cast<int>(i) == index);
  }
}

void EmojiPages::OnCenter(engine::SceneObject& page) {
  // An object in the middle that is not a page leaves the highlight as it was.
  if (const auto* component = page.Get<EmojiPageComponent>()) {
    SetHighlight(component->Index());
  }
}
