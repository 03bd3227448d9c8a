// ContactRow: root of the cells that show a player, whose row may have to come from the server first.
#pragma once

#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_portraits.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

class ContactRow : public TableViewCellBase {
 public:
  using Self = ContactRow;

 protected:
  /// Adds portrait and name to a row, and gives the column in which the name stands. The portrait is
  /// "avatar".
  static Pane DescribePlayer(Pane row, int nameLines = 2);

  void LoadPlayer(int64_t uid);
  /// Portrait and name; called once the player is known, unless the cell shows another one by then.
  virtual void ShowPlayer(const UserInfoDatabaseCell& player);
  void OnViewButtonPressed() { ModuleRefer::PlayerModule().ViewPlayerInfo(_uid, engine::RectOf(Object())); }

  int64_t _uid = 0;
  Ref<engine::Image> _avatar;
  Ref<engine::Text> _textName;
};
