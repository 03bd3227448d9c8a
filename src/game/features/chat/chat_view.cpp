// Fills the rows of a chat, and follows its newest message.
#include "game/features/chat/chat_view.h"

#include "data/config/config_refer.h"
#include "data/config/equipment.h"
#include "data/config/lord.h"
#include "data/db/chat_notices.h"
#include "data/db/db_refer.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "engine/ui/layout.h"
#include "engine/ui/widgets.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/state_button.h"
#include "framework/ui/ui_manager.h"
#include "game/base/chat_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/mail/mail_module.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/translation/nlp_module.h"
#include "game/shell/goto_utils.h"
#include "game/startup/settings/game_settings.h"
#include "game/ui/tips_module.h"
#include "game/ui/toast_module.h"
#include "game/ui/widgets/language_renderer.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(ChatItemMyself);
REGISTER_PART(ChatItemOther);
REGISTER_PART(ChatView);

using ModType = ChatMessageResponse::ModType;
using BtnType = ChatAvatarParameter::BtnType;

// Rows.

void ChatItemBase::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_portrait), "p_icon_avater");
  part.Bind(FIELD(_portraitButton), "p_place_holder").Click(&Self::OnIconClick);
  part.Bind(FIELD(_textName), "p_text_player_name");
  part.Bind(FIELD(_textVip), "p_text_player_vip");
  part.Bind(FIELD(_textTime), "p_text_time");
  part.Bind(FIELD(_systemMark), "p_icon_speaker");
  part.Bind(FIELD(_background), "p_base_message");
  part.Bind(FIELD(_messageButton), "p_base_message").Click(&Self::OnTextClick);
  part.Bind(FIELD(_textMessage), "p_text_message");
  part.Bind(FIELD(_textShare), "p_text_share_content");
  part.Bind(FIELD(_shareIcon), "p_icon_share_content");
  part.Bind(FIELD(_functionButton), "p_message_function").Click(&Self::OnFunctionClick);
  part.Bind(FIELD(_textFunction), "p_message_function_text");
  part.Bind(FIELD(_functionIcon), "p_message_icon");
}

void ChatItemBase::SetData(const ChatMessageResponse& message) {
  _chatMessage = message;
  const std::string text = _chatMessage.GetText();  // also sets what the function button does
  _textTime->SetText(Utils::FormattedMillisecondsAgo(ServerTime::Instance().ServerTimestampInMilliseconds() -
                                                     message.Timestamp()));
  _background->SetColor(message.is_system ? systemColor : userColor);
  _systemMark->SetActive(message.is_system);
  _textShare->Object().SetActive(message.is_system);
  _textShare->SetText(BrimGUIUtils::GetColoredText("#FF0000FF", message.GetShareText()));
  _shareIcon->SetActive(message.GetShareIconShow());
  _textVip->Object().SetActive(message.vip_active);
  _textVip->SetText(Utils::I18N("id_vip") + std::to_string(message.vip));
  UpdateMessage(text);
  const bool hasFunction = _chatMessage.useFunction >= 0;
  _functionButton->Object().SetActive(hasFunction);
  if (hasFunction) {
    _functionIcon->SetState(_chatMessage.useFunction);
  }
  _textFunction->SetText(_chatMessage.functionKey.empty() ? "" : Utils::I18N(_chatMessage.functionKey));
  SetPlayerInfo(_chatMessage);
}

void ChatItemBase::UpdateMessage(const std::string& text) {
  _textMessage->SetText(
      ModuleRefer::EmojiModule().ConvertEmoji(text, static_cast<float>(_textMessage->FontSize())));
}

void ChatItemBase::SetPlayerInfo(const ChatMessageResponse& message) {
  const auto* profile = ConfigRefer::LordProfileConfig().Find(message.portrait);
  CustomIconLoader::Instance().RequestCustomIcon(_portrait.Get(), profile ? profile->Image : "",
                                                 message.custom_portrait);
  _textName->SetText(message.full_name);
}

void ChatItemBase::ShowAsModerator(const ChatMessageResponse& message) {
  _textName->SetText(message.full_name);
  SpriteManager::Instance().LoadSprite(ModModule::ICON_MOD, *_portrait, "sp_icon_missing");
  _textVip->Object().SetActive(false);
  _background->SetColor(_modColor);
}

void ChatItemBase::OnIconClick() {
  const int64_t uid = _chatMessage.Uid();
  PlayerModule& player = ModuleRefer::PlayerModule();
  if (uid == player.Uid()) {
    return;
  }
  const Ref<ChatItemBase> self(this);  // the row may be gone when the answer comes
  player.GetPlayerInfo(uid, [self](const std::shared_ptr<UserInfoDatabaseCell>&) {
    if (!self) {
      return;
    }
    const bool isFromPlayer = self->_chatMessage.mod_type == ModType::Normal;
    if (!ModuleRefer::ModModule().IsMod()) {
      isFromPlayer ? self->OpenNormal() : self->OpenMod();
    } else if (isFromPlayer) {
      self->OpenAsMod();
    }
  });
}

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
  OpenChatAvatarUIMediator(BtnType::View | BtnType::Mute | (contacts.CanBlock(uid) ? BtnType::Block : 0) |
                           (contacts.CanCancelBlock(uid) ? BtnType::CancelBlock : 0) |
                           (_chatMessage.custom_portrait.empty() ? 0 : BtnType::ReportPortrait));
}

void ChatItemBase::OpenMod() {
  OpenChatAvatarUIMediator(BtnType::ReportMod | BtnType::Block);
}
void ChatItemOther::OpenMod() {
  OpenChatAvatarUIMediator(BtnType::ReportMod | BtnType::ChatToMod);
}

void ChatItemBase::OpenChatAvatarUIMediator(int buttonType) {
  Open<ChatAvatarUIMediator>(
      {.u_id = _chatMessage.Uid(), .name = _chatMessage.name, .butttonType = buttonType});
}

/// A line that a player has typed links to nothing, however much it looks like a notice.
std::string ChatItemBase::LinkCommand() const {
  return _chatMessage.is_system ? _chatMessage.GetSubCmd() : "";
}

void ChatItemBase::OpenRally(const ChatMsgRallyData& rally) {
  const auto found = DBRefer::RallyDatabase().FindCell(rally.kid, rally.alliance_id, rally.rally_id);
  if (!found || found->time_end < ServerTime::Instance().ServerTimestampInSeconds()) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_rally_finished"));
  } else {
    ModuleRefer::RallyModule().OpenRallyDetail(found->rally_id, engine::RectOf(Object()));
  }
}

void ChatItemBase::OpenItemTips(const Json& equipment) {
  const auto* row = ConfigRefer::EquipmentMainConfig().Find(equipment["i_equipment"].AsInt());
  auto* target = engine::RectOf(_functionIcon->Object());
  if (row != nullptr && target != nullptr) {
    ModuleRefer::TipsModule().OpenCustomTips(*target, Json(row->Id).AsInt(), true);
  }
}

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

void ChatItemBase::OnFunctionClick() {
  OpenLinkedObject();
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
      UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
      GotoUtils::GotoMapLocation(Coordinate(place.kid, place.map_x, place.map_y));
    }
  } else if (command != CMD_FALLEN_KNIGHT_START && !OpenLinkedObject() && !_chatMessage.is_system) {
    Open<ChatTextUIMediator>({.message = _chatMessage});
  }
}

void ChatItemMyself::Describe(WindowDescription<Self>& part) {
  part.Base<ChatItemBase>();
}

void ChatItemMyself::SetPlayerInfo(const ChatMessageResponse& message) {
  if (message.mod_type != ModType::Normal && ModuleRefer::ModModule().IsMod()) {
    ShowAsModerator(message);
  } else {
    ChatItemBase::SetPlayerInfo(message);
  }
}

void ChatItemOther::Describe(WindowDescription<Self>& part) {
  part.Base<ChatItemBase>();
  part.Bind(FIELD(_translateButton), "p_btn_translate").Click(&Self::OnTranslateClick);
  part.Bind(FIELD(_textTranslate), "p_text_translate");
}

void ChatItemOther::SetPlayerInfo(const ChatMessageResponse& message) {
  _translateButton->Object().SetActive(!message.is_system);
  _textTranslate->SetText(Utils::I18N("chat_original_lang"));
  if (message.mod_type == ModType::AsMod) {
    ShowAsModerator(message);
  } else {
    ChatItemBase::SetPlayerInfo(message);
  }
}

void ChatItemOther::ShowTranslation() {
  UpdateMessage(_targetText);
  _textTranslate->SetText(Utils::I18N("chat_translated_lang", "0",
                                      LanguageUtils::GetTranslatedLanguageName(_chatMessage.language)));
}

void ChatItemOther::OnTranslateClick() {
  _translated = !_translated;
  if (!_translated) {
    UpdateMessage(_chatMessage.GetText());
    _textTranslate->SetText(Utils::I18N("chat_original_lang"));
    return;
  }
  if (!_targetText.empty()) {
    ShowTranslation();
    return;
  }
  const Ref<engine::RectTransform> button(engine::RectOf(_translateButton->Object()));
  UILocker::DoLock(std::vector{button});
  const Ref<ChatItemOther> self(this);
  ModuleRefer::NLPModule().TranslateAsyc(
      ModuleRefer::PlayerModule().Uid(), _chatMessage.GetText(), GameSettings::TranslatorLocale(),
      _chatMessage.language,
      [self, button](bool success, const std::string& text, const std::string& language) {
        if (self && success) {
          self->_targetText = text;
          self->_chatMessage.language = language;
          if (self->_translated) {
            self->ShowTranslation();
          }
        }
        if (button) {
          UILocker::DoUnlock(std::vector{button});
        }
      });
}

// The list.

void ChatView::Describe(WindowDescription<Self>& part) {
  part.Prefab(PREFAB).Plain();
  part.Bind(FIELD(_scrollView), "p_scroll_view");
  part.Bind(FIELD(_viewport), "p_viewport");
  part.Bind(FIELD(_content), "p_item_root");
  part.Bind(FIELD(_myselfTemplate), "p_message_myself").Hidden();
  part.Bind(FIELD(_otherTemplate), "p_message_other").Hidden();
}

void ChatView::AddChatMessage(const ChatMessageResponse& message, bool isMyMessage) {
  if (!message.IsSupportType()) {
    return;
  }
  const engine::SceneObject& source = isMyMessage ? _myselfTemplate->Object() : _otherTemplate->Object();
  if (auto* row = BrimGUIUtils::AttachChild<ChatItemBase>(&_content->Object(), &source)) {
    row->SetData(message);
    _items.emplace_back(&row->Object());
  }
  for (; _items.size() > MAX_ROWS; _items.pop_front()) {
    engine::Destroy(_items.front());
  }
}

void ChatView::Clear() {
  for (const auto& row : _items) {
    engine::DestroyNow(row);  // the rows that follow take their places in this frame
  }
  _items.clear();
}

void ChatView::RefreshCorners() {
  _viewportCorners = _viewport->WorldCorners();
  _layoutCorners = _content->WorldCorners();
}

bool ChatView::IsMiddle() {
  RefreshCorners();
  const float above = _viewportCorners[1].y - _layoutCorners[1].y;
  return Below() > THRESHOLD && above < -THRESHOLD;
}

void ChatView::MoveToBottom() {
  AlignToBottom();
  _isMoving = true;
}

/// A view that has just opened gets its size only with the frame's layout.
void ChatView::OnFrame() {
  if (_isMoving && _viewport->Size().y > 0) {
    _isMoving = false;
    AlignToBottom();
  }
}

void ChatView::AlignToBottom() {
  _scrollView->StopMovement();
  engine::Layout::RebuildNow(*_content);
  RefreshCorners();
  const bool isLong = _content->Size().y > _viewport->Size().y;
  const float way =
      isLong ? Below() : _viewportCorners[1].y - _layoutCorners[1].y;  // few rows begin at the top
  _content->SetPosition(_content->Position() + engine::Vector3(0, way, 0));
}
