// SettingNotificationUIMediator: one switch for each group of notifications.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"

// Declares a window with a table of notification switches, the data of a row and the cell that
// shows it. The delegate in a row's data has the same arguments as the window's OnSwitch, while
// the cell's own OnSwitch takes just the new state.
class SwitchComponent;

class SettingNotificationUIMediator : public UIMediator {
 public:
  using Self = SettingNotificationUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnSwitch(bool isOn, int32_t group, Ref<engine::RectTransform> lockable);

  Ref<TableView> _table;
};

struct NotificationItemData : BrimObject {
  int32_t notificationGroup = 0;
  std::string title;
  std::string description;
  Delegate<void(bool isOn, int32_t group, Ref<engine::RectTransform> lockable)> OnSwitch;
};

class NotificationItemCell : public TableViewCellBase {
 public:
  using Self = NotificationItemCell;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSwitch(bool isOn);

  Ref<engine::Text> _name;
  Ref<engine::Text> _description;
  Ref<SwitchComponent> _switch;
  // Held by a shared pointer, so the group and the delegate stay alive as long as the cell keeps
  // them.
  std::shared_ptr<NotificationItemData> _data;
};
