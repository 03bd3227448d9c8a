// What the window PrivateChatSettingUIMediator is opened with.
#pragma once

#include <cstdint>

#include "framework/ui/ui_mediator.h"
#include "game/features/chat/chat_message.h"

class PrivateChatSettingParameter : public Brimwork::UIMediator::UIParameter {
 public:
  int64_t targetChannelId = 0;
  ChatMessageResponse::ModType modType = ChatMessageResponse::ModType::Normal;
};
