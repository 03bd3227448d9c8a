// ModConcactListUIMediator: a player's conversations with moderators, or a moderator's with players.
#include "data/db/contact.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "framework/ui/rich_text.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_portraits.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/contacts/latest_message.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/moderation/parameters.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

// Lists conversations between players and moderators, from whichever side the player is on.
// ModModule supplies the contacts and the role; each ModConcactItemCell looks up its partner in
// the user database and the latest message in ContactsChatModule. The window refills on a batch
// change of contacts or when more moderators have been fetched, while a message that leaves the
// contacts as they are just updates the cells. A click opens the chat with the partner's channel
// and the same role.
class ModConcactItemCell : public ListCell<ModModule::ContactData> {
 public:
  using Self = ModConcactItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  using ModType = ChatMessageResponse::ModType;

  // Tells the player's role in the conversation, not the partner's. It is asked anew at each use,
  // so messages, unread count and chat window follow the same answer.
  static ModType Kind() { return ModuleRefer::ModModule().IsMod() ? ModType::AsMod : ModType::ToMod; }
  void OnFeed(const ModModule::ContactData& contact) override;
  void Release() override;
  void ShowUnread();
  void ShowAge();
  void OnClicked();

  Ref<engine::Button> _clickArea;
  Ref<engine::Image> _privateIcon;
  Ref<HudRedPoint> _redPoint;
  Ref<engine::Text> _name;
  Ref<RichText> _content;
  Ref<engine::Text> _time;
  int64_t _targetChannel = 0;  // 0 while the partner is unknown
  int64_t _lastTime = 0;       // server milliseconds
};

REGISTER_PART(ModConcactItemCell);

void ModConcactItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 100).CardRow(BIND(_clickArea)).OnClick(&Self::OnClicked);
  card.Image(BIND(_privateIcon)).Size(72, 72).Part(BIND(_redPoint)).At(Edge::TopRight, {-8, -8});
  Pane texts = card.Column().Spacing(2);
  Pane first = texts.Row();
  first.Text(BIND(_name)).Bold();
  first.Text(BIND(_time)).Small().Fit();
  texts.Text(BIND(_content)).Small();
}

void ModConcactItemCell::OnFeed(const ModModule::ContactData& contact) {
  const auto partner = DBRefer::UserInfoDatabase().FindCell(contact.uid);
  // Set before the early return, so a reused cell doesn't keep the channel of its former partner;
  // at 0 the click does nothing.
  _targetChannel = partner ? partner->chat_channel : 0;
  if (!partner) {
    NLogger::Error("not found user in DB:{0}", contact.uid);
    return;
  }
  // Speaks of the partner: a player who writes to a moderator has one opposite. Such a partner
  // appears under the moderator name, while a moderator sees a player's full name with the zone.
  const bool isModerator = Kind() == ModType::ToMod;
  ChatPortraits::Show(*_privateIcon, *partner, isModerator);
  _name->SetText(isModerator ? partner->mod_name : partner->FullNameWithZone());
  ShowUnread();
  auto latest = ModuleRefer::ContactsChatModule().GetLatestPrivateMessage(_targetChannel, Kind());
  LatestMessage::ShowText(*_content, latest ? latest->GetText() : "");
  // A contact without messages shows the age of the contact itself. Its timestamp is in a coarser
  // unit than a message's, hence the factor.
  _lastTime = latest ? latest->Timestamp() : contact.timestamp * Utils::SECOND;
  ShowAge();
  // The age grows while the list is open, so it is redrawn each second from _lastTime, which must
  // be set by then.
  Listen().EverySecond(&Self::ShowAge);
}

void ModConcactItemCell::ShowAge() {
  LatestMessage::ShowAge(*_time, _lastTime);
}

void ModConcactItemCell::Release() {
  ListCell::Release();
  // The badge is fed separately by ShowUnread, so it is released separately too, provided the cell
  // has one.
  if (_redPoint) {
    _redPoint->Release();
  }
}

void ModConcactItemCell::ShowUnread() {
  _redPoint->FeedData(HudRedPointId::ID_MOD_CONTACT_INNER,
                      ModuleRefer::ContactsChatModule().GetUnreadCount(_targetChannel, Kind()));
}

void ModConcactItemCell::OnClicked() {
  if (_targetChannel != 0) {
    Open<ContactsChatUIMediator>(
        {.targetChannel = _targetChannel, .targetUid = Item().uid, .modType = Kind()});
    // The count is read again once the chat has been opened, so the badge shows what that has left
    // unread.
    ShowUnread();
  }
}

class ModConcactListUIMediator : public Window<> {
 public:
  using Self = ModConcactListUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr const char* ID_PLAYER_TITLE = "id_uppercase_contact_mod";
  static constexpr const char* ID_MOD_TITLE = "mod_reply_title";
  static constexpr const char* ID_MOD_LIST_EMPTY = "xx_no_mod";
  static constexpr const char* ID_PLAYER_LIST_EMPTY = "xx_no_player";

  void OnOpen() override;
  void OnShow() override;
  void Fill();
  void OnMessageReceived();
  void OnMoreClicked() { ModuleRefer::ModModule().MoreMod(); }

  Ref<engine::Text> _textContactsTitle;
  Ref<TableView> _itemTable;
  Ref<engine::Text> _textNoConcact;
  Ref<engine::SceneObject> _moreModGO;
  Ref<engine::Button> _btnMore;
};

REGISTER_WINDOW(ModConcactListUIMediator);

void ModConcactListUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_textContactsTitle)).Size(860, 620);
  window.List<ModConcactItemCell>(BIND(_itemTable)).Empty(BIND(_textNoConcact));
  window.Foot().Also(BIND(_moreModGO)).Button(BIND(_btnMore), "mod_find_more_button", &Self::OnMoreClicked);
}

void ModConcactListUIMediator::OnOpen() {
  // More moderators may bring new contacts and also change whether still more can be asked for;
  // Fill brings both up to date.
  Listen().Event<ModGetMoreEvent>(&Self::Fill);
  Listen().On(ModuleRefer::ContactsChatModule().OnReceive, &Self::OnMessageReceived);
  ModuleRefer::ModModule();  // hears of new contacts before this window does
  Listen().On(DBRefer::ModeratorContactDatabase().OnBatchChanged, &Self::Fill);
}

// Title and empty text depend on the role, so they are set at each showing and not fixed in
// Describe.
void ModConcactListUIMediator::OnShow() {
  const bool isMod = ModuleRefer::ModModule().IsMod();
  _textContactsTitle->SetText(Utils::I18N(isMod ? ID_MOD_TITLE : ID_PLAYER_TITLE));
  _textNoConcact->SetText(Utils::I18N(isMod ? ID_MOD_LIST_EMPTY : ID_PLAYER_LIST_EMPTY));
  Fill();
}

void ModConcactListUIMediator::Fill() {
  // Asked again with each refill, because the button's right to be there can change along with the
  // contacts.
  SetVisible(_moreModGO, ModuleRefer::ModModule().CanRequireMore());
  _itemTable->SetItems(ModuleRefer::ModModule().GetChatList());
}

void ModConcactListUIMediator::OnMessageReceived() {
  // A changed set of contacts needs a new list. Otherwise the items stay, and updating them is
  // enough to show the new text, age and unread count.
  if (ModuleRefer::ModModule().IsContactsChanged()) {
    Fill();
  } else {
    _itemTable->UpdateAllData();
  }
}
