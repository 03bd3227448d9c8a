// Parts of mails that come from players: a message, and an invitation to an alliance.
#pragma once

#include <string>

#include "framework/service/service_response.h"
#include "game/features/mail/components/mail_builder.h"

namespace Brimwork {
class RichText;
}

// A declaration is enough here, as the class is named in this header only as the argument of a
// Ref.
class AllianceSymbol;

// Holds the original text and its translation side by side; ShowText is told by its flag which of
// the two is meant.
class MailChatComponent : public BaseMailComponent {
 public:
  using Self = MailChatComponent;
  void Release() override;
  // Destruction takes the same path as an explicit Release, so what has to be given back is listed
  // in one place.
  void OnDestroy() override { Release(); }
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  void OnTranslate();
  void ShowText(bool isTranslated);
  void OnReportClick();
  void OnReplyClick();
  void OnIconPressedCallBack();
  void OnReportCallback(bool success, const BaseServiceResponse& response);

  Ref<RichText> _textMessage;
  Ref<engine::Text> _textTranslate;
  Ref<engine::Image> _portrait;
  Ref<engine::Button> _translateButton;
  // The message as it was written, kept apart from _targetText.
  std::string _text;
  std::string _targetText;  // the translation, once it has come
  std::string _language;    // that the text was found to be in
  bool _translated = false;
  bool _isListening = false;
};

class MailAllianceInviteComponent : public BaseMailComponent {
 public:
  using Self = MailAllianceInviteComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  void OnReject();
  void OnMail();
  void OnJoin();

  Ref<engine::Text> _textName;
  Ref<AllianceSymbol> _symbol;
  Ref<engine::Text> _textLeader;
  Ref<engine::Text> _textPower;
  Ref<engine::Text> _textMembers;
  Ref<engine::Text> _textLanguage;
  Ref<engine::Text> _textDescription;
  // The invitation's data, kept beyond Show because the three buttons need the alliance's id and
  // the inviter.
  Json _overview;
};
