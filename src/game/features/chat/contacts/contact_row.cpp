// Rows with players.
#include "game/features/chat/contacts/contact_row.h"

#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_portraits.h"
#include "game/features/player/player_module.h"

void ContactRow::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_avatar), "p_icon_avatar").Size(64, 64);
  part.Bind(FIELD(_textName), "p_text_name");
}

void ContactRow::LoadPlayer(int64_t uid) {
  _uid = uid;
  _textName->SetText("");
  const Ref<ContactRow> self(this);
  ModuleRefer::PlayerModule().GetPlayerInfo(uid,
                                            [self, uid](const std::shared_ptr<UserInfoDatabaseCell>& player) {
                                              if (self && self->_uid == uid && player) {
                                                self->ShowPlayer(*player);
                                              }
                                            });
}

void ContactRow::ShowPlayer(const UserInfoDatabaseCell& player) {
  _textName->SetText(player.FullNameWithZone());
  ChatPortraits::Show(*_avatar, player);
}

void ContactRow::OnViewButtonPressed() {
  ModuleRefer::PlayerModule().ViewPlayerInfo(_uid, RectOf("p_btn_view"));
}

Ref<engine::RectTransform> ContactRow::RectOf(std::string_view name) const {
  const engine::Transform* place = GetTransformWithUniqueName(name);
  return place ? engine::RectOf(place->Object()) : nullptr;
}
