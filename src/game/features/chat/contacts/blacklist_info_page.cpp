// The list of blocked players.
#include "game/features/chat/contacts/blacklist_info_page.h"

#include "data/db/contact.h"
#include "game/features/chat/contacts/contact_row.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "net/requests/contact.h"

// Lists the contacts that the local database marks as blocked, each with buttons to view and to
// unblock the player. Show fills the table and subscribes to contact answers, and each of them
// fills it again through GenerateFrends. A press on unblock only sends the request, so the row
// stays until a refill no longer finds the contact among the blocked.
class BlackInfoItem : public ListCell<ContactDatabaseCell, ContactRow> {
 public:
  using Self = BlackInfoItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ContactDatabaseCell& contact) override { LoadPlayer(contact.contact_uid); }
  void OnApplyButtonPressed() { ModuleRefer::ContactsChatModule().SendCancelBlockContact(_uid, _unblock); }

  Ref<engine::Button> _unblock;
};

REGISTER_PART(BlackInfoItem);
REGISTER_PART(BlacklistInfoPage);

void BlackInfoItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 100).CardRow();
  DescribePlayer(card);
  card.Button("id_uppercase_view", &Self::OnViewButtonPressed).Name("p_btn_view");
  card.Button(BIND(_unblock, "p_btn_remove"), "id_uppercase_unblock", &Self::OnApplyButtonPressed).Yellow();
}

void BlacklistInfoPage::Describe(WindowDescription<Self>& part) {
  part.List<BlackInfoItem>(BIND(_table, "p_item_table")).Empty("chat_blacklist_empty_tip");
}

void BlacklistInfoPage::Show() {
  Listen().Answer<ContactGetContactParameter>(&Self::GenerateFrends);
  Listen().Success<ContactUnBlockParameter>(&Self::GenerateFrends);
  // Shows what the database holds already, without waiting for an answer.
  GenerateFrends();
}

void BlacklistInfoPage::GenerateFrends() {
  // The list is replaced as a whole, so nothing here has to find and remove the row of an
  // unblocked player.
  _table->SetItems(DBRefer::ContactDatabase().GetContactList({ContactStatus::BLOCK}));
}
