// One mail in the list.
#pragma once

#include "game/features/mail/mail_module.h"
#include "game/ui/kit.h"

// Ties a mail to its tick and shows the pair as a row. The cell reads the mail through its item
// and writes the tick back there, so the choice belongs to the data and not to what is drawn. The
// two events declared here come from the window and clear or set the tick.
class MailOperationEvent;
class MailSelectedAllEvent;

/// What the list keeps for each of its mails.
struct MailUIData {
  // Mustn't be null in a row that is fed, as Mail() dereferences it unchecked.
  MailModule::Mail mailData;
  // Written by the row's Select and also by the window, which derives it from its list of selected
  // ids.
  bool selected = false;
};

class MailMainCell : public ListCell<MailUIData> {
 public:
  using Self = MailMainCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  IMailData& Mail() const { return *Item().mailData; }
  /// The row as it is now; null when it is gone.
  MailModule::Mail Current() const;

  void OnFeed(const MailUIData& item) override;
  void ShowSender();
  void ShowRead();
  void ShowGift();
  void Select(bool isSelected);

  void OnMailClick();
  void OnMailSelect();
  void OnMailFavorite();
  void OnFavoriteResponse(const BaseServiceResponse& response);
  void OnOperationClose(const MailOperationEvent& event);
  void OnMailSelectedAll(const MailSelectedAllEvent& event);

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
};
