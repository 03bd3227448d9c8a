// EmojiPages: emoji to choose from, on pages that snap into place.
#pragma once

#include <vector>

#include "game/features/chat/emoji/emoji_module.h"
#include "game/ui/kit.h"

namespace Brimwork {
// Declares a picker that other windows can embed as a component: the caller hands a list of emoji
// and a callback to EmojiPages::Show. Pages and dots are made from templates and kept in two lists
// that share their indices. The callback travels from there through the page to the item that is
// clicked.
class UICenterOnChild;
}

class EmojiItemRenderer : public AttributeHelper {
 public:
  using Self = EmojiItemRenderer;
  using Callback = Delegate<void(const Emoji&)>;

  void SetData(const Emoji& emoji, const Callback& callback);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnEmojiClick();

  Ref<engine::Image> _image;
  Ref<engine::Button> _button;
  // Optional because Emoji has no default constructor and the item exists before SetData gives it
  // one.
  std::optional<Emoji> _emoji;
  Callback _callback;
};

class EmojiPageComponent : public AttributeHelper {
 public:
  using Self = EmojiPageComponent;

  int Index() const { return _index; }
  void SetData(int index, const std::vector<Emoji>& emojiList, const EmojiItemRenderer::Callback& callback);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<EmojiItemRenderer> _template;
  // The page's place in EmojiPages::_pages, by which OnCenter finds the dot to highlight.
  int _index = 0;
};

/// One dot for each page.
class EmojiIndicatorComponent : public AttributeHelper {
 public:
  using Self = EmojiIndicatorComponent;

  // Read from the knob's active state, so there is no second flag to keep in step.
  bool Selected() const;
  void SetSelected(bool isSelected);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> _knob;
};

class EmojiPages : public BaseComponent {
 public:
  using Self = EmojiPages;

  // Replaces what an earlier call showed.
  void Show(const std::vector<Emoji>& emoji, const EmojiItemRenderer::Callback& callback);
  static void Describe(WindowDescription<Self>& part);

 private:
  void ClearPages();
  void SetHighlight(int index);
  void OnCenter(engine::SceneObject& page);

  Ref<engine::SceneObject> _pageRoot;
  Ref<engine::SceneObject> _indicatorRoot;
  Ref<EmojiPageComponent> _pageTemplate;
  Ref<EmojiIndicatorComponent> _indicatorTemplate;
  Ref<UICenterOnChild> _center;
  // Holds the pages as scene objects, which is what ClearPages destroys.
  std::vector<Ref<engine::SceneObject>> _pages;
  std::vector<Ref<EmojiIndicatorComponent>> _indicators;
};
