// ContactRow: root of the rows that show a player, whose data may have to come from the server first.
#pragma once

#include <memory>

#include "engine/ui/widgets_fwd.h"
#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/window_description.h"

class UserInfoDatabaseCell;

class ContactRow : public TableViewCellBase {
 public:
  using Self = ContactRow;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void LoadPlayer(int64_t uid);
  /// Portrait and name; called once the player is known, unless the row shows another one by then.
  virtual void ShowPlayer(const UserInfoDatabaseCell& player);
  /// For buttons of that name: "p_btn_view".
  void OnViewButtonPressed();
  Ref<engine::RectTransform> RectOf(std::string_view name) const;

  int64_t _uid = 0;
  Ref<engine::Image> _avatar;
  Ref<engine::Text> _textName;
};
