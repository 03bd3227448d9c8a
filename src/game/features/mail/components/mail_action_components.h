// Parts of mails that one can press: the picture at the top, and the row of buttons.
#pragma once

#include "framework/service/service_response.h"
#include "game/features/mail/components/mail_builder.h"

class MailBannerComponent : public BaseMailComponent {
 public:
  using Self = MailBannerComponent;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  /// Null when the mail module no longer has it.
  std::shared_ptr<IMailData> StoredMail() const;
  void OnReplayClick();
  void OnPowerUpClicked();

  Json _battleLog;
  Ref<engine::Image> _imageBanner;
  Ref<engine::Button> _buttonReplay;
  Ref<engine::Button> _buttonPowerUp;
};

/// What its buttons do depends on the entry's type.
class MailOneButtonComponent : public BaseMailComponent {
 public:
  using Self = MailOneButtonComponent;
  void Release() override;
  void OnDestroy() override { Release(); }
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  void UpdateButtonStatus();
  void ShowGain();
  void ShowUpdate();
  /// A button without a label is hidden.
  void ShowButtons(const char* labelA, const char* labelB);
  std::string CollectLabel() const;
  bool IsBeforeEnd() const;

  void OnButtonAClick();
  void OnButtonBClick();
  void Collect();
  void FollowLink();
  void Reply();
  void OpenVip();
  void OnGainAttachmentResponse(bool success, const BaseServiceResponse& response);

  Ref<engine::Button> _buttonA;
  Ref<engine::Text> _textA;
  Ref<engine::Button> _buttonB;
  Ref<engine::Text> _textB;
  Json _buttonData;
  bool inited = false;  // it listens to answers
};
