// Parts of mails that are only text: hints, countdowns, and the end of a gift.
#pragma once

#include "framework/core/ticker.h"
#include "game/features/mail/components/mail_builder.h"

/// A text with arguments; those of the kind "time" are moments.
class MailTextHintComponent : public BaseMailComponent {
 public:
  using Self = MailTextHintComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  Ref<engine::Text> _textHint;
};

/// A title and a text, which may carry their own languages.
class MailTextHint2Component : public BaseMailComponent {
 public:
  using Self = MailTextHint2Component;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  Ref<engine::Text> _textTitle;
  Ref<engine::Text> _textHint;
};

/// How long the mail's gift can still be taken.
class MailTextHint3Component : public BaseMailComponent, public ITicker {
 public:
  using Self = MailTextHint3Component;
  void Tick(float delta) override;
  void Release() override;
  void OnDestroy() override { Release(); }
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  Ref<engine::Text> _textHint;
  int64_t _validatedTime = 0;
  bool inited = false;
};

/// A text whose arguments are shown as they are.
class MailTextHint4Component : public BaseMailComponent {
 public:
  using Self = MailTextHint4Component;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  Ref<engine::Text> _textHint;
};
