// What chat messages show, and where a tap on them leads.
#include "game/features/chat/chat_item.h"

#include "data/config/equipment.h"
#include "data/config/lord.h"
#include "data/db/chat_notices.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/data_utils.h"
#include "game/base/chat_constant.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/contacts/latest_message.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/mail/mail_module.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/tips_module.h"
#include "game/ui/whereabouts.h"

// Lays out and fills the rows of a chat and decides what a tap on them opens. SetData copies the
// message into the row, and the tap handlers later work from that copy. A tap on the portrait
// picks a mask of BtnType flags and opens the player card with it. A tap on the text handles
// rallies and coordinates itself and leaves other notices to OpenLinkedObject, which the function
// button calls too. The two subclasses mirror the layout and override how the sender is shown.
REGISTER_PART(ChatItemMyself);
REGISTER_PART(ChatItemOther);

using ModType = ChatMessageResponse::ModType;
using BtnType = ChatAvatarParameter::BtnType;

namespace {

// Of the bubble behind the text.
constexpr engine::Color systemColor{1.f, 0.86f, 0.55f};
constexpr engine::Color userColor{1.f, 0.99f, 0.95f};
// Replaces the colour chosen in SetData when ShowAsModerator runs.
constexpr engine::Color _modColor{0.73f, 0.87f, 0.98f};

constexpr engine::Color VipColor{0.79f, 0.47f, 0.12f};

}  // namespace

void ChatItemBase::DescribePortrait(Pane row) {
  Pane side = row.Column().Size(72, 0);
  // This stack takes the tap. As the parent of the portrait image, it is also the rectangle that
  // OnIconClick passes on while the player's row is fetched.
  side.Stack()
      .Name("p_place_holder")
      .Size(72, 72)
      .OnClick(&Self::OnIconClick)
      .Image(BIND(_portrait, "p_icon_avater"));
  side.Space();
}

// The column is returned so that each subclass can align it, and ChatItemOther can add its
// translate link below the bubble.
Pane ChatItemBase::DescribeMessage(Pane row) {
  Pane message = row.Column().Grow().Spacing(4);
  Pane head = message.Row().Small();
  head.Image(BIND(_systemMark, "p_icon_speaker"), "sp_icon_sound_on").Size(26, 26);
  head.Text(BIND(_textName, "p_text_player_name")).Fit();
  head.Text(BIND(_textVip, "p_text_player_vip")).Fit().Tinted(VipColor);
  head.Text(BIND(_textTime, "p_text_time")).Fit();

  Pane bubble =
      message.Card(BIND(_background, "p_base_message")).Fit().AlignLeft().OnClick(&Self::OnTextClick);
  Pane line = bubble.Row().Fit();
  line.Paragraph(BIND(_textMessage, "p_text_message")).Fit();
  line.Image(BIND(_shareIcon, "p_icon_share_content"), "sp_icon_share").Size(28, 28);
  bubble.Text(BIND(_textShare, "p_text_share_content")).Fit();
  Pane more = bubble.Button(BIND(_functionButton, "p_message_function"), "", &Self::OnFunctionClick);
  Pane caption = more.Size(220, 56).Row().Light().Bold().Small().Spacing(6).Size(196, 30).At(Edge::Middle);
  // The order of the two images matters, because SetData picks one by useFunction: 0 is the search
  // icon for a profile or a piece of equipment, 1 the mail icon for a shared report.
  Pane icon = caption.States(BIND(_functionIcon, "p_message_icon")).Size(28, 28);
  icon.Image("sp_icon_search");
  icon.Image("sp_icon_mail");
  caption.Text(BIND(_textFunction, "p_message_function_text"));
  return message;
}

void ChatItemBase::SetData(const ChatMessageResponse& message) {
  _chatMessage = message;
  // Called on the copy because GetText writes useFunction and functionKey into it. It has to come
  // before the function button is set up below: for a shared mail report it turns useFunction into
  // 1, and the button appears.
  const std::string text = _chatMessage.GetText();  // also sets what the function button does
  const std::string link = message.is_system ? message.GetShareText() : "";
  ShowAge();
  // The age grows stale while the row is on screen, so it is renewed each second; the direct call
  // above fills it without waiting for the first one.
  Listen().EverySecond(&Self::ShowAge);
  _background->SetColor(message.is_system ? systemColor : userColor);
  SetVisible(_systemMark, message.is_system);
  SetVisible(_shareIcon, message.GetShareIconShow());
  SetVisible(_textShare, !link.empty());
  _textShare->SetText(BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, link));
  SetVisible(_textVip, message.vip_active);
  _textVip->SetText(Utils::I18N("id_vip_num", "0", message.vip));
  ModuleRefer::EmojiModule().ShowText(*_textMessage, text);
  // A negative useFunction, which Read gives when the field is absent, means no button.
  SetVisible(_functionButton, _chatMessage.useFunction >= 0);
  _functionIcon->Show(_chatMessage.useFunction);
  _textFunction->SetText(_chatMessage.functionKey.empty() ? "" : Utils::I18N(_chatMessage.functionKey));
  // Has to stay last: for a moderator it ends in ShowAsModerator, which overrides the bubble
  // colour and hides the VIP level set above.
  SetPlayerInfo(_chatMessage);
}

void ChatItemBase::ShowAge() {
  LatestMessage::ShowAge(*_textTime, _chatMessage.Timestamp());
}

void ChatItemBase::SetPlayerInfo(const ChatMessageResponse& message) {
  // A portrait id missing from the table gives no image path; the custom portrait is still passed
  // on.
  const auto* profile = ConfigRefer::LordProfileConfig().Find(message.portrait);
  CustomIconLoader::Instance().RequestCustomIcon(_portrait.Get(), profile ? profile->Image : "",
                                                 message.custom_portrait);
  _textName->SetText(message.full_name);
}

// Used in place of the base SetPlayerInfo, so the sender's own portrait is never requested. For
// messages sent as a moderator, MakeChatPacket has put the moderator name into full_name.
void ChatItemBase::ShowAsModerator(const ChatMessageResponse& message) {
  _textName->SetText(message.full_name);
  ShowSprite(_portrait, ModModule::ICON_MOD);
  SetVisible(_textVip, false);
  _background->SetColor(_modColor);
}

void ChatItemBase::OnIconClick() {
  const int64_t uid = _chatMessage.Uid();
  PlayerModule& player = ModuleRefer::PlayerModule();
  // A tap on one's own portrait does nothing.
  if (uid == player.Uid()) {
    return;
  }
  // The card depends on both sides. An ordinary user gets OpenNormal for a player and OpenMod for
  // a moderator; a moderator gets OpenAsMod for a player and nothing for another moderator.
  const auto openCard = [this] {
    const bool isFromPlayer = _chatMessage.mod_type == ModType::Normal;
    if (!ModuleRefer::ModModule().IsMod()) {
      isFromPlayer ? OpenNormal() : OpenMod();
    } else if (isFromPlayer) {
      OpenAsMod();
    }
  };
  if (DBRefer::UserInfoDatabase().FindCell(uid)) {
    openCard();
  } else {  // the portrait takes no second tap meanwhile
    // uid is captured by value because SetData may have put another message into this row before
    // the answer arrives; the comparison then drops the stale tap.
    player.GetPlayerInfo(
        uid, engine::RectOf(_portrait->Place().Parent()->Object()),
        Weakly<const BaseServiceResponse&>(this, [this, uid, openCard, here = Whereabouts()] {
          if (here.IsSame() && _chatMessage.Uid() == uid) {  // both may have changed
            openCard();
          }
        }));
  }
}

// Each permission adds its bit. A player who can be chatted with, added and blocked, and who has a
// custom portrait, gives 1 + 2 + 8 + 128 + 16 = 155. Chat is offered for blocked players as well,
// where the card answers with a message. A portrait can be reported only if it is a custom one.
void ChatItemBase::OpenNormal() {
  const int64_t uid = _chatMessage.Uid();
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  OpenChatAvatarUIMediator(BtnType::View |
                           (contacts.CanChat(uid) || contacts.IsBlocked(uid) ? BtnType::Chat : 0) |
                           (contacts.CanAddContacts(uid) ? BtnType::AddContact : 0) |
                           (contacts.CanBlock(uid) ? BtnType::Block : 0) |
                           (contacts.CanCancelBlock(uid) ? BtnType::CancelBlock : 0) |
                           (_chatMessage.custom_portrait.empty() ? 0 : BtnType::ReportPortrait));
}

void ChatItemBase::OpenAsMod() {
  const int64_t uid = _chatMessage.Uid();
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  // View and Mute are always there, Chat and AddContact never.
  OpenChatAvatarUIMediator(BtnType::View | BtnType::Mute | (contacts.CanBlock(uid) ? BtnType::Block : 0) |
                           (contacts.CanCancelBlock(uid) ? BtnType::CancelBlock : 0) |
                           (_chatMessage.custom_portrait.empty() ? 0 : BtnType::ReportPortrait));
}

void ChatItemBase::OpenMod() {
  OpenChatAvatarUIMediator(BtnType::ReportMod | BtnType::Block);
}
// Rows of others offer writing to the moderators instead of blocking: 1024 + 4096 = 5120.
void ChatItemOther::OpenMod() {
  OpenChatAvatarUIMediator(BtnType::ReportMod | BtnType::ChatToMod);
}

/// Nobody learns which player a moderator is.
void ChatItemBase::OpenChatAvatarUIMediator(int buttonType) {
  // isModerator makes the card show the common icon and skip fetching the row; full_name replaces
  // name for the same reason.
  const bool isFromPlayer = _chatMessage.mod_type == ModType::Normal;
  Open<ChatAvatarUIMediator>({.u_id = _chatMessage.Uid(),
                              .name = isFromPlayer ? _chatMessage.name : _chatMessage.full_name,
                              .butttonType = buttonType,
                              .isModerator = !isFromPlayer});
}

/// A line that a player has typed links to nothing, however much it looks like a notice.
std::string ChatItemBase::LinkCommand() const {
  return _chatMessage.is_system ? _chatMessage.GetSubCmd() : "";
}

void ChatItemBase::OpenRally(const ChatMsgRallyData& rally) {
  const auto found = DBRefer::RallyDatabase().FindCell(rally.kid, rally.alliance_id, rally.rally_id);
  // The row may be gone or outdated by the time of the tap. A rally whose end equals the present
  // time still opens.
  if (!found || found->time_end < ServerTime::Now()) {
    Toast("toast_rally_finished");
  } else {
    ModuleRefer::RallyModule().OpenRallyDetail(found->rally_id, engine::RectOf(Object()));
  }
}

void ChatItemBase::OpenItemTips(const Json& equipment) {
  const auto* row = ConfigRefer::EquipmentMainConfig().Find(equipment["i_equipment"].AsInt());
  auto* target = engine::RectOf(_functionIcon->Object());
  // Both are checked because the table may lack the equipment and target is dereferenced below.
  if (row != nullptr && target != nullptr) {
    ModuleRefer::TipsModule().OpenCustomTips(*target, Json(row->Id).AsInt(), true);
  }
}

// True means the command was recognised, even if nothing could be opened, for instance when a
// shared mail's data is not an object.
bool ChatItemBase::OpenLinkedObject() {
  using namespace ChatConstant;
  const std::string command = LinkCommand();
  const Json& param = _chatMessage.GetSubParam();
  if (command == CMD_ALLIANCE_RANK || command == CMD_ALLIANCE_MEMBER) {
    ModuleRefer::PlayerModule().ViewPlayerInfo(DataUtils::ToObject<ChatMsgAllianceData>(param).uid,
                                               engine::RectOf(_functionButton->Object()));
  } else if (command == NOTICE_EQUIPMENT_FORGE_FINISH) {
    OpenItemTips(param);
  } else if (command == CMD_MAIL_SHARE) {
    if (param.IsObject()) {
      const auto mail = DataUtils::ToObject<ShareMailMsgData>(param);
      ModuleRefer::MailModule().SendGetShareMial(mail.mail_uid, mail.mail_id, engine::RectOf(Object()));
    }
  } else {
    return false;
  }
  return true;
}

void ChatItemBase::OnTextClick() {
  using namespace ChatConstant;
  const std::string command = LinkCommand();
  const Json& param = _chatMessage.GetSubParam();
  if (command == CMD_RALLY_START || command == CMD_GVE_RALLY_START || command == CMD_TRADE_RALLY_START ||
      command == CMD_MAP_BUILDING_RALLY_START) {
    if (param.IsObject()) {
      OpenRally(DataUtils::ToObject<ChatMsgRallyData>(param));
    }
  } else if (command == CMD_SHARE_COORDINATE) {
    if (param.IsObject()) {
      const auto place = DataUtils::ToObject<ChatMsgShareCoordinate>(param);
      // Dialogs and popups are closed before the jump, so they do not stay above the map.
      UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
      GotoUtils::GotoMapLocation(Coordinate(place.kid, place.map_x, place.map_y));
    }
  } else if (command != CMD_FALLEN_KNIGHT_START && !OpenLinkedObject() && !_chatMessage.is_system) {
    // Only a line typed by a player gets here. For a notice, OpenLinkedObject has run first in the
    // condition, and is_system then stops the rest.
    Open<ChatTextUIMediator>({.message = _chatMessage});
  }
}

void ChatItemMyself::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  DescribeMessage(row).AlignRight();
  DescribePortrait(row);
}

void ChatItemMyself::SetPlayerInfo(const ChatMessageResponse& message) {
  // Any type but Normal counts here, but only while this user is a moderator. An ordinary user's
  // own ToMod message therefore keeps the usual name and portrait.
  if (message.mod_type != ModType::Normal && ModuleRefer::ModModule().IsMod()) {
    ShowAsModerator(message);
  } else {
    ChatItemBase::SetPlayerInfo(message);
  }
}

void ChatItemOther::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  DescribePortrait(row);
  DescribeMessage(row).AlignLeft().Part(BIND(_translate));
}

void ChatItemOther::SetPlayerInfo(const ChatMessageResponse& message) {
  // Notices are already built in this client's language, so the link is for players' lines only.
  // SetData has filled _textMessage before this call.
  SetVisible(_translate, !message.is_system);
  if (!message.is_system) {
    _translate->SetText(*_textMessage, message.text, message.language);
  }
  // Only AsMod gets the moderator look here; a ToMod message from another player shows that
  // player.
  if (message.mod_type == ModType::AsMod) {
    ShowAsModerator(message);
  } else {
    ChatItemBase::SetPlayerInfo(message);
  }
}
