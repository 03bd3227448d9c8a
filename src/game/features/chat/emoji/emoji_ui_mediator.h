// The emoji picker: all of them, or those used lately, on pages that snap into place.
#pragma once

#include <vector>

#include "framework/ui/base_component.h"
#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/chat/emoji/emoji_module.h"

namespace Brimwork {
// Declares the emoji picker as a window of its own, opened with a parameter that carries the
// callback for the chosen emoji. Toggles report a choice of list to OnToggleChanged, and the
// members below hold the pages and dots along with the templates for them. Items, pages and dots
// are parts with their own Describe and data, so the window deals with whole pages rather than
// with single emoji.
class UICenterOnChild;
}

class EmojiItemRenderer : public AttributeHelper {
 public:
  using Self = EmojiItemRenderer;
  using Callback = Delegate<void(const Emoji&)>;

  // Takes emoji and callback together, as a click needs both.
  void SetData(const Emoji& emoji, const Callback& callback);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnEmojiClick();

  Ref<engine::Image> _image;
  Ref<engine::Button> _button;
  // Emoji cannot be made without a name, so an item that has no data yet needs the optional.
  std::optional<Emoji> _emoji;
  Callback _callback;
};

class EmojiPageComponent : public AttributeHelper {
 public:
  using Self = EmojiPageComponent;

  int Index() const { return _index; }
  // The index is handed in because the page does not know its place among the others.
  void SetData(int index, const std::vector<Emoji>& emojiList, const EmojiItemRenderer::Callback& callback);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<EmojiItemRenderer> _template;
  // Stays 0 until SetData, which is also the index of the first page.
  int _index = 0;
};

/// One dot for each page.
class EmojiIndicatorComponent : public AttributeHelper {
 public:
  using Self = EmojiIndicatorComponent;

  bool Selected() const;
  void SetSelected(bool isSelected);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> _knob;
};

class EmojiToggleButton : public ToggleButton {
 public:
  using Self = EmojiToggleButton;

  void FeedData(const DataObject& data) override;
  void SetSelected(bool selected) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> _selected;
  // The caption exists twice, once for each look of the toggle, so a change of wording has to
  // reach both texts.
  Ref<engine::Text> _textNormal;
  Ref<engine::Text> _textSelected;
};

class EmojiUIMediator : public UIMediator {
 public:
  using Self = EmojiUIMediator;

  // Derives from UIParameter so that it can be passed to OnOpen, which takes a pointer to the
  // base.
  class Parameter : public UIParameter {
   public:
    EmojiItemRenderer::Callback callback;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnToggleChanged(const DataObject& data);
  void ClearPages();
  void SetHighlight(int index);
  // Gets the scene object in the middle, not a number; the page's Index() leads from it to a dot.
  void OnCenter(engine::SceneObject& page);

  Ref<ToggleButtonList> _toggles;
  Ref<engine::SceneObject> _pageRoot;
  Ref<engine::SceneObject> _indicatorRoot;
  Ref<EmojiPageComponent> _pageTemplate;
  Ref<EmojiIndicatorComponent> _indicatorTemplate;
  Ref<UICenterOnChild> _center;
  // Shared ownership keeps the callback alive while the window holds it, even if the opener lets
  // go of the parameter.
  std::shared_ptr<Parameter> _param;
  std::vector<Ref<engine::SceneObject>> _pages;
  std::vector<Ref<EmojiIndicatorComponent>> _indicators;
};
