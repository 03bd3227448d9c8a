// The switches flip at once; the server keeps what they say.
#include "game/startup/settings/setting_notification_window.h"

#include <array>
#include "data/notification_constant.h"
#include "engine/ui/widgets.h"
#include "game/base/module_refer.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/widgets/switch_component.h"
#include "util/localization/i18n.h"

REGISTER_WINDOW(SettingNotificationUIMediator);
REGISTER_PART(NotificationItemCell);

namespace {

struct Row {
  const char* title;
  const char* description;
};

// In the order of SettingConstant::NOTIFICATIONS.
constexpr std::array<Row, std::size(SettingConstant::NOTIFICATIONS)> kRows{{
    {"id_scout_alert", "settings_notification_scout"},
    {"id_war", "settings_notification_war"},
    {"id_rallies", "settings_notification_rallies"},
    {"id_development", "settings_notification_development"},
    {"id_messages", "settings_notification_messages"},
    {"id_new_dawn_rallies", "settings_notification_new_dawn"},
    {"id_alliance_chat", "settings_notification_alliance_chat"},
    {"id_rewards", "settings_notification_rewards"},
    {"id_misc", "settings_notification_misc"},
    {"id_contacts", "settings_notification_contact_chat"},
    {"id_alliance_events", "settings_notification_alliance_events"},
}};

}  // namespace

void SettingNotificationUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Child<engine::Text>("p_full_screen_title_text").Label("id_uppercase_notifications");
  window.Bind(FIELD(_table), "p_item_table").Cells<NotificationItemCell>();
}

void SettingNotificationUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  _table->clear();
  for (size_t i = 0; i < kRows.size(); ++i) {
    const auto item = std::make_shared<NotificationItemData>();
    item->notificationGroup = SettingConstant::NOTIFICATIONS[i];
    item->title = Utils::I18N(kRows[i].title);
    item->description = Utils::I18N(kRows[i].description);
    item->OnSwitch = To<&Self::OnSwitch>(this);
    _table->addChild(item);
  }
}

void SettingNotificationUIMediator::OnSwitch(bool isOn, int32_t group, Ref<engine::RectTransform> lockable) {
  ModuleRefer::SettingModule().RequestSaveNotificationConfig(group, isOn, lockable);
}

void NotificationItemCell::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_name), "p_text_name");
  part.Bind(FIELD(_description), "p_text_discription");
  part.Bind(FIELD(_switch), "p_switch");
}

void NotificationItemCell::OnFeedData(const DataObject& data) {
  _data = data.Shared<NotificationItemData>();
  if (!_data) {
    return;
  }
  _name->SetText(_data->title);
  _description->SetText(_data->description);
  _switch->FeedData(std::make_shared<SwitchComponentData>(
      ModuleRefer::SettingModule().IsNotificationOn(_data->notificationGroup), To<&Self::OnSwitch>(this)));
}

void NotificationItemCell::OnSwitch(bool isOn) {
  if (_data && _data->OnSwitch) {
    _data->OnSwitch(isOn, _data->notificationGroup, _switch->GetLockableUI());
  }
}
