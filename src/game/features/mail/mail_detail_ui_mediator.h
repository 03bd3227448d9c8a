// One mail.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/mail/mail_detail_parameter.h"

// Declares the window for a single mail, with its texts, its buttons and the root for attachments.
// Clicks have handlers of their own, while the answers to favouring and deleting come back later
// with a success flag.
class MailDetailUIMediator : public UIMediator {
 public:
  using Self = MailDetailUIMediator;
  using Parameter = MailDetailParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void Listen(bool isOn);
  void UpdateFavoriteStatus();
  void OnMailDeleteClick();
  void OnMailFavoriteToggle();
  void OnMailShareClick();
  void OnFavoriteResponse(bool success, const BaseServiceResponse& response);
  void OnDeleteResponse(bool success, const BaseServiceResponse& response);
  // The event's content is ignored, so this window closes whichever mail the sender meant.
  void OnMailClose(const IEvent&) { CloseSelf(); }

  Ref<engine::Text> _title;
  Ref<engine::Text> _defaultBody;
  Ref<engine::Text> _locationAndTime;
  Ref<engine::Button> _mailDeleteBtn;
  Ref<engine::Button> _mailLockBtn;    // makes it a favourite
  Ref<engine::Button> _mailUnlockBtn;  // and takes that back
  Ref<engine::Button> _mailShareBtn;
  Ref<engine::SceneObject> _attachRoot;
  // Shared ownership keeps the parameter alive for as long as this pointer is held, whatever the
  // opener does with its own.
  std::shared_ptr<Parameter> _param;
  bool _isListening = false;
};
