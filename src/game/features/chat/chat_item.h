// The rows of a chat: own messages stand on the right, those of others on the left.
#pragma once

#include "framework/ui/rich_text.h"
#include "game/features/chat/chat_message.h"
#include "game/features/chat/translate_link.h"
#include "game/ui/kit.h"

struct ChatMsgRallyData;

class ChatItemBase : public BaseComponent {
 public:
  using Self = ChatItemBase;

  void SetData(const ChatMessageResponse& message);
  const ChatMessageResponse& Message() const { return _chatMessage; }

 protected:
  static void DescribePortrait(Pane row);
  /// The sender's name with the text in its bubble below; gives their column.
  static Pane DescribeMessage(Pane row);

  virtual void SetPlayerInfo(const ChatMessageResponse& message);
  virtual void OpenMod();
  void ShowAsModerator(const ChatMessageResponse& message);
  void OpenChatAvatarUIMediator(int buttonType);

  ChatMessageResponse _chatMessage;
  Ref<RichText> _textMessage;

 private:
  void ShowAge();
  void OnIconClick();
  void OpenNormal();
  void OpenAsMod();
  void OnTextClick();
  void OnFunctionClick() { OpenLinkedObject(); }
  std::string LinkCommand() const;
  void OpenRally(const ChatMsgRallyData& rally);
  void OpenItemTips(const Json& equipment);
  /// Does what a notice offers both on its text and on its button; false for other messages.
  bool OpenLinkedObject();

  Ref<engine::Image> _portrait;
  Ref<engine::Text> _textVip;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textTime;
  Ref<engine::SceneObject> _systemMark;
  Ref<engine::Image> _background;
  Ref<engine::Text> _textShare;
  Ref<engine::SceneObject> _shareIcon;
  Ref<engine::Button> _functionButton;
  Ref<engine::Text> _textFunction;
  Ref<StateSwitch> _functionIcon;
};

class ChatItemMyself : public ChatItemBase {
 public:
  using Self = ChatItemMyself;
  static void Describe(WindowDescription<Self>& part);

 private:
  void SetPlayerInfo(const ChatMessageResponse& message) override;
};

class ChatItemOther : public ChatItemBase {
 public:
  using Self = ChatItemOther;
  static void Describe(WindowDescription<Self>& part);

 private:
  void SetPlayerInfo(const ChatMessageResponse& message) override;
  void OpenMod() override;

  Ref<TranslateLink> _translate;
};
