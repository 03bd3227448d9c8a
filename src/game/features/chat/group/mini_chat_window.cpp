// HudMiniChatMediator: the strip of the main screen with the last messages. A drag changes the channel, a tap
// opens the chat.
#include "base/unicode.h"
#include "data/db/contact.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer_event.h"
#include "framework/ui/arabic_shaping_utils.h"
#include "framework/ui/rich_text.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/contacts/latest_message.h"
#include "game/features/chat/parameters.h"
#include "game/ui/kit.h"

/// The surface that is touched.
class ChatMiniBackgroundMediator : public engine::Component,
                                   public engine::IBeginDragHandler,
                                   public engine::IDragHandler,
                                   public engine::IEndDragHandler,
                                   public engine::IPointerClickHandler {
 public:
  // Both delegates are called without a test for being empty. HudMiniChatMediator::OnOpen fills
  // them.
  Delegate<void()> OnDragEnd;
  Delegate<void()> OnClick;

  // The handlers below depend on the image being hit by the pointer, so this component needs an
  // Image on its own object.
  void OnAwake() override { Get<engine::Image>()->raycastTarget = true; }
  void OnBeginDrag(engine::PointerEvent&) override {}
  void OnDrag(engine::PointerEvent&) override {}
  void OnEndDrag(engine::PointerEvent&) override { OnDragEnd(); }
  void OnPointerClick(engine::PointerEvent& event) override {
    // The end of a drag is reported through OnEndDrag. Without this test one gesture could change
    // the channel and open the chat, too.
    if (!event.isDragging) {
      OnClick();
    }
  }
};
REGISTER_COMPONENT(ChatMiniBackgroundMediator);

/// The last two messages of a channel.
class ChatMiniChannelUIMediator : public BaseComponent {
 public:
  using Self = ChatMiniChannelUIMediator;
  static void Describe(WindowDescription<Self>& part);

  // Taken by value, since Show wants pointers to messages that aren't const; they are used only
  // during the call.
  void SetData(std::vector<ChatMessageResponse> messages);

 private:
  /// A line stays empty without a message.
  static void Show(ChatMessageResponse* message, RichText& name, RichText& content);

  // The upper line, with the last message but one; the two fields after these are the lower line
  // with the newest.
  Ref<RichText> _olderName;
  Ref<RichText> _olderContent;
  Ref<RichText> _name;
  Ref<RichText> _content;
};
REGISTER_PART(ChatMiniChannelUIMediator);

void ChatMiniChannelUIMediator::Describe(WindowDescription<Self>& part) {
  static constexpr engine::Color NameColor{1.f, 0.85f, 0.54f};
  // Builds one line, the name in its own colour before the content. It holds the part by reference
  // and is used only inside Describe.
  const auto addLine = [&part](Binding name, Binding content) {
    Pane line = part.Row().Spacing(6);
    line.Text(std::move(name)).Fit().Tinted(NameColor);
    line.Text(std::move(content));
  };
  part.Spacing(0).Small().Light();
  addLine(BIND(_olderName, "p_mini_chat_message_1_name"),
          BIND(_olderContent, "p_mini_chat_message_1_content"));
  addLine(BIND(_name, "p_mini_chat_message_2_name"), BIND(_content, "p_mini_chat_message_2_content"));
}

void ChatMiniChannelUIMediator::SetData(std::vector<ChatMessageResponse> messages) {
  // The newest message keeps the lower line. Of five messages, 3 goes up and 4 down; a single one
  // goes down and leaves the upper line empty; with none, both are empty. The tests also keep the
  // subtraction from going below zero, as the count is unsigned.
  const size_t count = messages.size();
  Show(count > 1 ? &messages[count - 2] : nullptr, *_olderName, *_olderContent);
  Show(count > 0 ? &messages[count - 1] : nullptr, *_name, *_content);
}

/// The strip is read from the left: a colon behind a name that begins on the right comes first in its text.
static std::string WithColon(const std::string& name) {
  // A name in Latin letters such as Anna gives "Anna:", while one that begins on the right gets
  // the colon in front.
  return ArabicShapingUtils::BeginsOnTheRight(ToUtf16(name)) ? ":" + name : name + ":";
}

void ChatMiniChannelUIMediator::Show(ChatMessageResponse* message, RichText& name, RichText& content) {
  name.SetText(message ? WithColon(message->full_name) : "");
  // Emptied before the layout is rebuilt, so that the previous message takes no part in measuring
  // the room for the new one.
  content.SetText("");
  if (message) {
    // The name takes its room first.
    engine::Layout::RebuildNow(*engine::RectOf(name.Place().Parent()->Object()));
    LatestMessage::ShowText(content, message->GetText());
  }
}

// Two parts lie stacked in the same place and one of them is visible at a time. ChatModule keeps
// the current channel, so a swipe only asks for another one, and the drawing follows from the
// event.
class HudMiniChatMediator : public Window<> {
 public:
  using Self = HudMiniChatMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static ChatModule& Chat() { return ModuleRefer::ChatModule(); }

  void OnOpen() override;
  void StayBesideMenu();
  void Refresh();
  static void SwitchChannel();
  void OnReceive(const ChatMessageResponse& message);

  Ref<ChatMiniBackgroundMediator> _bkgController;
  Ref<ChatMiniChannelUIMediator> _kingdom;
  Ref<ChatMiniChannelUIMediator> _alliance;
};
REGISTER_WINDOW(HudMiniChatMediator);

void HudMiniChatMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  // It reaches below the screen, as the menu beside it does.
  Pane bar = window.Column(BIND(_bkgController, "p_chat_channel_controller"))
                 .On("sp_panel_dark_solid")
                 .Size(540, 96)
                 .At(Edge::BottomLeft, {12, -24});
  Pane strip = bar.Row().Size(0, 56);
  bar.Space();
  strip.Image("sp_icon_chat").Size(36, 36);
  Pane channels = strip.Stack().Grow();
  channels.Part(BIND(_kingdom, "p_kingdom_chat"));
  // Hidden only to begin with: the first Refresh decides which of the two parts is seen.
  channels.Part(BIND(_alliance, "p_alliance_chat")).Hidden();
}

void HudMiniChatMediator::OnOpen() {
  // The width has to stand before the messages are fitted into it. The Refresh after it is needed
  // as well, because StayBesideMenu does nothing when the width is already right.
  StayBesideMenu();
  Refresh();
  Listen().EveryFrame(&Self::StayBesideMenu);
  _bkgController->OnDragEnd = &SwitchChannel;
  _bkgController->OnClick = [] { Open<ChatUIMediator>(); };
  Listen().On(Chat().OnReceive, &Self::OnReceive);
  Listen().On(Chat().OnChannelChanged, &Self::Refresh);
  // This and the next listener draw the strip again without a new message, when the blocked users
  // or the contacts change.
  Listen().Event(EventConstant::BLOCK_USERS_UPDATE, &Self::Refresh);
  Listen().On(DBRefer::ContactDatabase().OnBatchChanged, &Self::Refresh);
}

/// Also when the screen gets another size.
void HudMiniChatMediator::StayBesideMenu() {
  constexpr float Menu = 740;
  const float width = engine::RectOf(Object())->Size().x - Menu;
  // The exchange stores the new width and gives back the old one. On an object 1920 wide it stores
  // 1180 and refreshes; in the next frame 1180 meets 1180 and nothing happens. This keeps a call
  // in each frame cheap, and the exact comparison works because the same size gives the same
  // result.
  if (std::exchange(_bkgController->Get<engine::LayoutElement>()->preferredSize.x, width) != width) {
    Refresh();
  }
}

void HudMiniChatMediator::Refresh() {
  const ChatChannel channel = Chat().CurrentChannel();
  const bool isAlliance = channel == ChatChannel::Alliance;
  // Visibility is settled before the layout is rebuilt, and the texts come last, so they are
  // fitted to the part that is really shown.
  SetVisible(_kingdom, !isAlliance);
  SetVisible(_alliance, isAlliance);
  engine::Layout::RebuildNow(*engine::RectOf(_bkgController->Object()));  // a line is cut where it ends
  (isAlliance ? _alliance : _kingdom)->SetData(Chat().GetShownHistory(channel));
}

void HudMiniChatMediator::SwitchChannel() {
  // Whatever isn't the alliance channel leads to it. The new messages appear through the listener
  // on OnChannelChanged, not from here.
  Chat().SetCurrentChannel(Chat().CurrentChannel() == ChatChannel::Alliance ? ChatChannel::Kingdom
                                                                            : ChatChannel::Alliance);
}

void HudMiniChatMediator::OnReceive(const ChatMessageResponse& message) {
  // A message for the hidden channel can wait: its history is read when the player changes over.
  if (message.TargetChannel() == Chat().CurrentChannelId()) {
    Refresh();
  }
}
