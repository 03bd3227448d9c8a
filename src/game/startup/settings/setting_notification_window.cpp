// SettingNotificationUIMediator: one switch for each group of notifications. They flip at once, and back if
// the server doesn't keep what they say.
#include <array>

#include "data/db/user_info.h"
#include "data/notification_constant.h"
#include "framework/service/if_not_done.h"
#include "framework/ui/tap_meaning.h"
#include "game/base/module_refer.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/switch_component.h"

// Fills a list with one row for each notification group and asks the server to store a flip.
// OnOpen pairs the group numbers with their text keys and hands them to the table; each cell then
// reads its state from SettingModule. A flip goes out through RequestSaveNotificationConfig, and
// if that isn't done, ShowState puts the switch back to what the module says. Changes of the user
// info redraw a cell only when its own group differs from what was last shown.
struct NotificationItemData {
  int32_t notificationGroup = 0;
  const char* title = "";  // the keys of the texts
  const char* description = "";
};

class NotificationItemCell : public ListCell<NotificationItemData> {
 public:
  using Self = NotificationItemCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 96).CardRow();
    Pane texts = card.Column().Spacing(2);
    texts.Heading(BIND(_name, "p_text_name")).AlignLeft();
    texts.Text(BIND(_description, "p_text_discription")).Small();
    card.Part(BIND(_switch, "p_switch")).Size(130, 56).With<AnyRowButton>();
  }

 private:
  void OnFeed(const NotificationItemData& item) override {
    _switch->Get<AnyRowButton>()->Serve(item.notificationGroup);
    _name->SetText(Utils::I18N(item.title));
    _description->SetText(Utils::I18N(item.description));
    ShowState();
    Listen().On(DBRefer::UserInfoDatabase().OnModify, &Self::ShowChange);
  }
  bool IsOn() const { return ModuleRefer::SettingModule().IsNotificationOn(Item().notificationGroup); }
  // Records the module's state in _wasOn along with feeding it to the switch, so that ShowChange
  // can compare later changes with it.
  void ShowState() {
    _wasOn = IsOn();
    _switch->FeedData(std::make_shared<SwitchComponentData>(_wasOn, Weakly<bool>(this, &Self::OnSwitch)));
  }
  /// The window may have opened before the answer. Other changes leave alone what the player has switched.
  void ShowChange() {
    // Say the group is off, _wasOn is false, and the player flips the switch on. If another part
    // of the user info changes first, IsOn() is still false and the switch stays on. Once the
    // group is stored as on, IsOn() is true and ShowState brings _wasOn up to date.
    if (IsOn() != _wasOn) {
      ShowState();
    }
  }
  void OnSwitch(bool isOn) {
    // _wasOn isn't touched here, because it holds the server's state and not the position of the
    // switch.
    IfNotDone(
        ModuleRefer::SettingModule().RequestSaveNotificationConfig(Item().notificationGroup, isOn, _switch),
        this, &Self::ShowState);
  }

  Ref<engine::Text> _name;
  Ref<engine::Text> _description;
  Ref<SwitchComponent> _switch;
  bool _wasOn = false;  // for the server, when it was last shown
};

class SettingNotificationUIMediator : public Window<> {
 public:
  using Self = SettingNotificationUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Screen("id_uppercase_notifications");
    window.List<NotificationItemCell>(BIND(_table, "p_item_table"));
  }

 private:
  void OnOpen() override;

  Ref<TableView> _table;
};

REGISTER_PART(NotificationItemCell);
REGISTER_WINDOW(SettingNotificationUIMediator);

void SettingNotificationUIMediator::OnOpen() {
  static constexpr std::pair<const char*, const char*> texts[] = {
      // In the order of SettingConstant::NOTIFICATIONS.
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
  };
  // Groups and texts are matched by index alone. This catches an entry added to one list and not
  // the other, but not two that are swapped.
  static_assert(std::size(texts) == std::size(SettingConstant::NOTIFICATIONS));
  std::vector<NotificationItemData> items;
  for (size_t i = 0; i < std::size(texts); ++i) {
    items.push_back({SettingConstant::NOTIFICATIONS[i], texts[i].first, texts[i].second});
  }
  _table->SetItems(items);
}
