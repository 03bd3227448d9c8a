// Cells with players.
#include "game/features/chat/contacts/contact_row.h"

// Lays out and fills the part of a cell that shows a player. LoadPlayer remembers the uid and asks
// for the data, and ShowPlayer fills in name and portrait once they are there.
Pane ContactRow::DescribePlayer(Pane row, int nameLines) {
  row.Stack().Name("avatar").Size(72, 72).Image(BIND(_avatar, "p_icon_avatar")).Size(72, 72);
  Pane texts = row.Column().Spacing(2);
  const Binding name = BIND(_textName, "p_text_name");
  (nameLines > 1 ? texts.Paragraph(name).Lines(nameLines) : texts.Text(name)).Bold();
  return texts;
}

void ContactRow::LoadPlayer(int64_t uid) {
  using Row = const std::shared_ptr<UserInfoDatabaseCell>&;
  _uid = uid;
  _textName->SetText("");
  const auto show = [this, uid](Row player) {
    // The cell may have been given another player meanwhile; a late answer must not overwrite him.
    if (_uid == uid && player) {
      ShowPlayer(*player);
    }
  };
  ModuleRefer::PlayerModule().GetPlayerInfo(uid, Weakly<Row>(this, show));
}

void ContactRow::ShowPlayer(const UserInfoDatabaseCell& player) {
  _textName->SetText(player.FullNameWithZone());
  ChatPortraits::Show(*_avatar, player);
}
