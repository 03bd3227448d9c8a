// The list of conversations beside a private chat.
#include "game/features/chat/private/contacts_shortcut.h"

#include "data/db/user_info.h"
#include "engine/animation/tween.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/table_view.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_portraits.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"

REGISTER_PART(ContactsShortcutItem);
REGISTER_PART(ContactsShortcut);

using ModType = ChatMessageResponse::ModType;

void ContactsShortcutItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Size(0, 84);
  part.Base<ContactRow>();
  part.Bind(FIELD(_mute), "p_icon_mute");
  part.Bind(FIELD(_badge), "p_notification");
  part.Bind(FIELD(_online), "p_icon_online").Size(24, 24);
  part.Child<engine::Button>("p_btn_slot").Click(&Self::OnClick);
}

void ContactsShortcutItem::OnFeedData(const DataObject& data) {
  _itemData = data.Shared<ContactsShortcutItemData>();
  if (_itemData) {
    LoadPlayer(_itemData->uid);
  }
}

void ContactsShortcutItem::ShowPlayer(const UserInfoDatabaseCell& player) {
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  const int64_t channel = _itemData->channelId;
  const ModType kind = _itemData->modType;
  if (kind == ModType::ToMod) {
    _textName->SetText(player.mod_name);
    ChatPortraits::Show(*_avatar, player, true);
  } else {
    ContactRow::ShowPlayer(player);
  }
  const bool isMute = contacts.GetChatSettings(kind).IsMute(channel);
  _mute->SetActive(isMute);
  _badge->FeedData(HudRedPointId::ID_CONTACTS_PRIVATE_INNER, contacts.GetUnreadCount(channel, kind), isMute);
  ChatPortraits::ShowOnline(*_online, channel, _itemData->uid);
}

void ContactsShortcutItem::OnClick() {
  if (_itemData) {
    _itemData->onChannelChanged(_itemData->channelId, _itemData->uid);
  }
}

void ContactsShortcut::Describe(WindowDescription<Self>& part) {
  part.Child<engine::Text>("p_little_title_text").Label("id_recent_chats");
  part.Bind(FIELD(_table), "p_item_table").Cells<ContactsShortcutItem>();
  part.Bind(FIELD(_collapse), "p_btn_collapse").Click(&Self::OnCollapseClick);
  part.Bind(FIELD(_expand), "p_btn_expand").Click(&Self::OnExpandClick).Hidden();
}

void ContactsShortcut::Show(const Data& data) {
  Bind();
  _current = data;
  UpdateUI();
}

void ContactsShortcut::Release() {
  BaseComponent::Release();
  if (_table) {
    _table->clear();
    _table->Release();
  }
}

void ContactsShortcut::UpdateUI() {
  _table->clear(false);
  bool hasCurrent = false;
  for (const auto& message : ModuleRefer::ContactsChatModule().GetAllLatestChatMessages(_current.modType)) {
    const int64_t channel = ContactsChatHelper::TryGetOthersChannel(message);
    const int64_t uid = ContactsChatHelper::TryGetOthersUid(message);
    if (uid == 0) {
      NLogger::Warn("[ContactsShortcut]Cannot find others uid");
    }
    CreateShortcutItemData(channel, uid);
    hasCurrent = hasCurrent || channel == _current.channel;
  }
  if (!hasCurrent) {
    CreateShortcutItemData(_current.channel, _current.uid);
  }
}

void ContactsShortcut::CreateShortcutItemData(int64_t channel, int64_t uid) {
  auto item = std::make_shared<ContactsShortcutItemData>();
  item->channelId = channel;
  item->uid = uid;
  item->modType = _current.modType;
  const Ref<ContactsShortcut> self(this);
  item->onChannelChanged = [self](int64_t chosen, int64_t player) {
    if (self) {
      self->OnContactChanged(chosen, player);
    }
  };
  _table->addChildAt(item, 0);
}

void ContactsShortcut::Slide(float distance, bool isExpanded) {
  if (isMoving) {
    return;
  }
  isMoving = true;
  const engine::Vector3 target = Place().LocalPosition() + engine::Vector3(distance, 0, 0);
  const Ref<ContactsShortcut> self(this);
  engine::TweenLocalPosition(Place(), target, 0.1f).OnComplete([self, isExpanded] {
    if (self) {
      self->isMoving = false;
      self->_collapse->Object().SetActive(isExpanded);
      self->_expand->Object().SetActive(!isExpanded);
    }
  });
}
