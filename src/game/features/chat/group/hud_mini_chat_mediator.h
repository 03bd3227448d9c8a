// The strip of the main screen with the last messages. A drag changes the channel, a tap opens the chat.
#pragma once

#include <vector>

#include "base/delegate.h"
#include "engine/ui/pointer_event.h"
#include "framework/core/brim_behaviour.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/window_description.h"
#include "game/features/chat/chat_message.h"

namespace Brimwork {
class RichText;
}

/// The surface that is touched.
class ChatMiniBackgroundMediator : public BrimBehaviour,
                                   public engine::IBeginDragHandler,
                                   public engine::IDragHandler,
                                   public engine::IEndDragHandler,
                                   public engine::IPointerClickHandler {
 public:
  Delegate<void()> OnDragEnd;
  Delegate<void()> OnClick;

  void Release() override {}
  void OnBeginDrag(engine::PointerEvent&) override {}
  void OnDrag(engine::PointerEvent&) override {}
  void OnEndDrag(engine::PointerEvent& event) override;
  void OnPointerClick(engine::PointerEvent& event) override;
  static void Describe(engine::ComponentDescription<ChatMiniBackgroundMediator>&) {}
};

/// The last two messages of a channel.
class ChatMiniChannelUIMediator : public AttributeHelper {
 public:
  using Self = ChatMiniChannelUIMediator;
  void SetData(std::vector<ChatMessageResponse> messages);
  static void Describe(WindowDescription<Self>& part);

 private:
  /// A line stays empty without a message.
  static void Show(ChatMessageResponse* message, RichText& name, RichText& content);

  Ref<RichText> _olderName;
  Ref<RichText> _olderContent;
  Ref<RichText> _name;
  Ref<RichText> _content;
};

class HudMiniChatMediator : public Window<> {
 public:
  using Self = HudMiniChatMediator;

  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void Refresh();
  void SwitchChannel();
  void OnReceive(const ChatMessageResponse& message);

  Ref<ChatMiniBackgroundMediator> _bkgController;
  Ref<ChatMiniChannelUIMediator> _kingdom;
  Ref<ChatMiniChannelUIMediator> _alliance;
};
