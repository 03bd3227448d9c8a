// ChatView: the scrolling messages of a chat, and their rows.
#pragma once

#include <array>
#include <deque>

#include "engine/render/color.h"
#include "framework/ui/attribute_helper.h"
#include "framework/ui/window_description.h"
#include "game/features/chat/chat_message.h"

namespace Brimwork {
class RichText;
class StateButton;
}  // namespace Brimwork

struct ChatMsgRallyData;

/// One message.
class ChatItemBase : public AttributeHelper {
 public:
  using Self = ChatItemBase;

  // Of the bubble behind the text.
  engine::Color systemColor{1.f, 0.86f, 0.55f};
  engine::Color userColor{1.f, 0.99f, 0.95f};
  engine::Color _modColor{0.73f, 0.87f, 0.98f};

  const ChatMessageResponse& ChatMessage() const { return _chatMessage; }
  void SetData(const ChatMessageResponse& message);
  static void Describe(WindowDescription<Self>& part);

 protected:
  virtual void SetPlayerInfo(const ChatMessageResponse& message);
  virtual void OpenMod();
  void ShowAsModerator(const ChatMessageResponse& message);
  void UpdateMessage(const std::string& text);
  void OpenChatAvatarUIMediator(int buttonType);

  ChatMessageResponse _chatMessage;

 private:
  void OnIconClick();
  void OpenNormal();
  void OpenAsMod();
  void OnTextClick();
  void OnFunctionClick();
  std::string LinkCommand() const;
  void OpenRally(const ChatMsgRallyData& rally);
  void OpenItemTips(const Json& equipment);
  /// Does what a notice offers both on its text and on its button; false for other messages.
  bool OpenLinkedObject();

  Ref<engine::Image> _portrait;
  Ref<engine::Button> _portraitButton;
  Ref<engine::Text> _textVip;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textTime;
  Ref<engine::SceneObject> _systemMark;
  Ref<RichText> _textMessage;
  Ref<engine::Text> _textShare;
  Ref<engine::SceneObject> _shareIcon;
  Ref<engine::Image> _background;
  Ref<engine::Button> _messageButton;
  Ref<engine::Button> _functionButton;
  Ref<engine::Text> _textFunction;
  Ref<StateButton> _functionIcon;
};

class ChatItemMyself : public ChatItemBase {
 public:
  using Self = ChatItemMyself;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void SetPlayerInfo(const ChatMessageResponse& message) override;
};

class ChatItemOther : public ChatItemBase {
 public:
  using Self = ChatItemOther;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void SetPlayerInfo(const ChatMessageResponse& message) override;
  void OpenMod() override;

 private:
  void OnTranslateClick();
  void ShowTranslation();

  Ref<engine::Button> _translateButton;
  Ref<engine::Text> _textTranslate;
  bool _translated = false;
  std::string _targetText;  // empty until it has come
};

class ChatView : public AttributeHelper {
 public:
  using Self = ChatView;

  static constexpr const char* PREFAB = "child_chat_view";
  static constexpr size_t MAX_ROWS = 50;
  static constexpr float THRESHOLD = 0.001f;

  void AddChatMessage(const ChatMessageResponse& message, bool isMyMessage);
  void Clear();
  void MoveToBottom();
  /// The newest and the oldest row are both out of sight.
  bool IsMiddle();
  /// As of the last look by IsMiddle or MoveToBottom.
  bool IsBottom() const { return Below() <= THRESHOLD; }
  size_t RowCount() const { return _items.size(); }
  static void Describe(WindowDescription<Self>& part);
  void OnFrame() override;

 private:
  void AlignToBottom();
  void RefreshCorners();
  /// How far the content reaches below the viewport.
  float Below() const { return _viewportCorners[0].y - _layoutCorners[0].y; }

  Ref<ChatItemMyself> _myselfTemplate;
  Ref<ChatItemOther> _otherTemplate;
  Ref<engine::ScrollView> _scrollView;
  Ref<engine::RectTransform> _viewport;
  Ref<engine::RectTransform> _content;
  std::array<engine::Vector3, 4> _viewportCorners{};
  std::array<engine::Vector3, 4> _layoutCorners{};
  std::deque<Ref<engine::SceneObject>> _items;
  bool _isMoving = false;  // to the bottom
};
