// The settings: a main page, and the pages of the game, the notifications and long texts that it leads to.
#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/routine.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

// Declares the settings windows and the cell of the notification table. A window fills itself in
// OnOpen, and Describe gives its layout; Self is the type that the layout binds to. On the
// notification page, a cell is fed a NotificationItemData, which brings the group's number and a
// delegate with the same arguments as the page's own OnSwitch. The long-text window is told what
// to show by its Parameter, which carries keys rather than finished texts.
class SwitchComponent;

class SettingMainPageUIMediator : public UIMediator {
 public:
  using Self = SettingMainPageUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnSettingClick();
  void OnAccountClick();
  void OnNotificationClick();
  void OnLanguageClick();
  void OnCommunityClick();
  void OnTermOfService();
  void OnPrivacyPolicy();
  void OnMoreGame();

  Ref<engine::Button> _moreGames;
};

class SettingGameUIMediator : public UIMediator {
 public:
  using Self = SettingGameUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  // Has no empty body here, unlike the OnClose of the other windows, because this page has a
  // routine and a counter that belong to one opening.
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnFrame30CallBack();
  void OnFrame60CallBack();
  /// Ten taps within three seconds show the debug options, or hide them.
  void OnDebugEntryClick();
  // Goes with _debugCounter and _debugReset: the count of taps has to lapse by itself when the ten
  // don't come in time.
  engine::Routine ResetDebugCounter();
  void StopDebugReset();

  Ref<SwitchComponent> _music;
  Ref<SwitchComponent> _sfx;
  Ref<SwitchComponent> _equipment;
  Ref<engine::SceneObject> _debugSlot;
  Ref<SwitchComponent> _useWWW;
  Ref<SwitchComponent> _useLog;
  Ref<engine::Toggle> _frame30;
  Ref<engine::Toggle> _frame60;
  int64_t _debugCounter = 0;
  engine::RoutineId _debugReset = 0;
  bool _debugTrigger = false;
};

class SettingNotificationUIMediator : public UIMediator {
 public:
  using Self = SettingNotificationUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  // Keep these arguments in step with the delegate in NotificationItemData, or the page's method
  // can no longer be put into it.
  void OnSwitch(bool isOn, int32_t group, Ref<engine::RectTransform> lockable);

  Ref<TableView> _table;
};

struct NotificationItemData : BrimObject {
  int32_t notificationGroup = 0;
  std::string title;
  std::string description;
  // Hands over the group along with the new state, so one handler can serve the cells of different
  // groups.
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
  // Shared ownership keeps the data, and the delegate inside it, alive for as long as the cell
  // holds it.
  std::shared_ptr<NotificationItemData> _data;
};

/// A long text, shown in as many pieces as it takes.
class TextUIMediator : public UIMediator {
 public:
  using Self = TextUIMediator;

  class Parameter : public UIParameter {
   public:
    // Both arguments are strings, so swapping them still compiles: the title's key comes first,
    // then the content's.
    Parameter(std::string titleKey, std::string contentKey)
        : title(std::move(titleKey)), content(std::move(contentKey)) {}
    std::string title;  // keys of texts
    std::string content;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  Ref<engine::Text> _title;
  Ref<engine::Text> _description;
};
