// One mail in the list.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/window_description.h"
#include "game/features/mail/mail_module.h"

/// What the list keeps for each of its mails.
class MailUIData : public BrimObject {
 public:
  bool selected = false;
  MailModule::Mail mailData;
};

class MailMainCell : public TableViewCellBase {
 public:
  using Self = MailMainCell;
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void Listen(bool isOn);
  void UpdateUI();
  void Select(bool isSelected);
  void ShowRead();
  /// The row as it is now; null when it is gone.
  MailModule::Mail Current() const;

  void OnMailClick();
  void OnMailSelect();
  void OnMailFavorite();
  void OnFavoriteResponse(bool success, const BaseServiceResponse& response);
  void OnTagReadResponse(bool success, const BaseServiceResponse& response);
  void OnGainAttachmentResponse(bool success, const BaseServiceResponse& response);
  void OnOperationClose(const IEvent& event);
  void OnMailSelectedAll(const IEvent& event);

  Ref<engine::Button> _buttonSelect;
  Ref<engine::SceneObject> _objSelectedStatus;
  Ref<engine::Image> _imageMailType;
  Ref<engine::SceneObject> _imageMailUnread;
  Ref<engine::Text> _textMailTitle;
  Ref<engine::Text> _textMailTime;
  Ref<engine::Text> _textMailSummary;
  Ref<engine::SceneObject> _imageMailGift;
  Ref<engine::Button> _buttonMailLock;
  Ref<engine::SceneObject> _imageMailLocked;
  Ref<engine::SceneObject> _objUnreadStatus;
  Ref<engine::SceneObject> _objReadStatus;
  std::shared_ptr<MailUIData> _mailUIData;
  bool _isListening = false;
};
