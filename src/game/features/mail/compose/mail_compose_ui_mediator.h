// The window in which mails are written.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/mail/mail_compose_parameter.h"

/// A name among the recipients. It goes when the player empties it.
class MailComposeRecipientCell : public AttributeHelper {
 public:
  using Self = MailComposeRecipientCell;
  // Raised with the cell itself, so that one listener can serve all recipients. That listener
  // destroys the cell.
  Signal<MailComposeRecipientCell&> OnRecipientEmptyInputEnd;

  std::string RecipientName() const;
  void FeedData(const std::string& recipient);
  void Bind() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnInputEnd(const std::string& text);

  Ref<engine::InputField> _inputField;
};

/// A name that the player may mean.
class MailComposeSuggestionCell : public AttributeHelper {
 public:
  using Self = MailComposeSuggestionCell;
  // Gets the name by reference. The receiver destroys this line, so the string passed must not be
  // the line's own member.
  Delegate<void(const std::string&)> OnSuggestionClick;

  void FeedData(const std::string& name);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSuggestionNameClick();

  Ref<engine::Text> _textSuggestName;
  std::string _name;
};

// Writes a mail and sends it. The recipients live as cells in a list, and their texts are the only
// record of the names. Names become uids at sending, partly from the service's answer and partly
// from the default contacts.
class MailComposeUIMediator : public UIMediator {
 public:
  using Self = MailComposeUIMediator;
  using Parameter = MailComposeParameter;

  // With 19 names the field still takes one more; at 20 it is closed until a recipient goes.
  static constexpr size_t MAX_RECIPIENT_COUNT = 20;

  void OnCreate() override;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void Listen(bool isOn);
  // Callers update the send button afterwards.
  void GenerateRecipient(const std::string& name);
  void OnRecipientsChanged();
  void ClearOneRecipient(MailComposeRecipientCell& chip);
  void GenerateSuggestion(const std::string& name);
  void ClearSuggestion();
  void UpdateSendButton();
  // Without the default contacts, whose uids are known.
  std::vector<std::string> GetCurrentRecipientList() const;
  // Besides answering, it opens a message box when a name is bad.
  bool ValidateRecipients(const Json& uids) const;
  // Takes names mapped to uids; an empty object leaves just the default contacts.
  void SendUserMail(const Json& validated);

  void OnMailSend();
  void OnContactInput();
  void OnSelectContact();
  void OnInputRecipientValueChanged(const std::string& text);
  void OnInputRecipientEnd(const std::string& text);
  void OnSuggestionClick(const std::string& name);
  void OnRecipientEmptyInputEnd(MailComposeRecipientCell& chip);
  void OnInputContentChanged(const std::string&) { UpdateSendButton(); }
  void OnMailValidateResponse(bool success, const BaseServiceResponse& response);
  void OnMailSendResponse(bool success, const BaseServiceResponse& response);

  Ref<engine::Button> _buttonSend;
  Ref<engine::Button> _buttonSelectContact;
  Ref<engine::InputField> _inputFieldContent;
  Ref<MailComposeRecipientCell> _recipientTemplate;
  Ref<engine::SceneObject> _objRecipientParent;
  Ref<engine::InputField> _inputFieldRecipient;
  Ref<engine::SceneObject> _recipientRoot;
  Ref<MailComposeSuggestionCell> _suggestionTemplate;
  Ref<engine::SceneObject> _objSuggestionParent;
  // In the order shown. An entry leaves the list before its object is destroyed.
  std::vector<Ref<MailComposeRecipientCell>> _recipientList;
  std::vector<Ref<MailComposeSuggestionCell>> _suggestionList;
  // Null when the window is opened without parameters and after closing, so each use tests it
  // first.
  std::shared_ptr<Parameter> param;
};
