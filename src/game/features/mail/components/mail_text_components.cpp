// Parts of mails that are only text: hints, and the end of a gift.
#include "framework/core/time_utils.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/components/mail_parts.h"
#include "game/features/mail/mail_module.h"

/// A text with arguments; those of the kind "time" are moments.
class MailTextHintComponent : public BaseMailComponent {
 public:
  using Self = MailTextHintComponent;
  static void Describe(WindowDescription<Self>& part) { part.Paragraph(BIND(_textHint, "p_text_hint")); }

 protected:
  void Show(const Json& data) override {
    Localization::Parameters arguments;
    // Counts from 0 for the names of the arguments, while the keys in "type" count from 1. With
    // two arguments and {"1": "time"}, the first is looked up as "1", formatted as a local date
    // and named "0"; the second is looked up as "2", translated and named "1".
    int position = 0;
    for (const Json& argument : data["param"].Items()) {
      const bool isTime = data["type"][std::to_string(position + 1)].AsText() == "time";
      // The position moves on here, so the kind has to be looked up before this line. An argument
      // that isn't a time is taken as a localization key.
      arguments.emplace_back(std::to_string(position++),
                             isTime ? TimeUtils::UnixTimeStmapToLocalDateTime(argument.AsLong())
                                    : Utils::I18N(argument.AsText()));
    }
    _textHint->SetText(Localization::Instance().GetWithPara(data["key"].AsText(), arguments));
  }

 private:
  Ref<engine::Text> _textHint;
};
REGISTER_PART(MailTextHintComponent);
REGISTER_MAIL_COMPONENT(MailTextHintComponent, "text_hint");

/// A title and a text, which may carry their own languages.
class MailTextHint2Component : public BaseMailComponent {
 public:
  using Self = MailTextHint2Component;
  static void Describe(WindowDescription<Self>& part) {
    part.Heading(BIND(_textTitle, "p_text_title"));
    part.Paragraph(BIND(_textHint, "p_text_hint"));
  }

 protected:
  void Show(const Json& data) override {
    // Both texts come from the same data, told apart by the key given to FillText.
    MailModule::FillText(*_textTitle, "title", data);
    MailModule::FillText(*_textHint, "subject", data);
  }

 private:
  Ref<engine::Text> _textTitle;
  Ref<engine::Text> _textHint;
};
REGISTER_PART(MailTextHint2Component);
REGISTER_MAIL_COMPONENT(MailTextHint2Component, "text_hint_2");

/// How long the mail's gift can still be taken.
class MailTextHint3Component : public BaseMailComponent {
 public:
  using Self = MailTextHint3Component;
  static void Describe(WindowDescription<Self>& part) {
    part.Text(BIND(_textHint, "p_text_hint")).Centered();
  }

 protected:
  void Show(const Json& data) override {
    // Has to be set before Tick, which counts down to it. The direct call to Tick fills the text
    // at once, without waiting for the next frame.
    _validatedTime = data["end_time"].AsLong();
    Tick();
    Listen().EveryFrame(&Self::Tick);
  }

 private:
  void Tick() {
    const int64_t remaining = _validatedTime - ServerTime::Now();
    // The gift is asked about first, so a mail with nothing left to take shows no text, even after
    // its end. Zero remaining already counts as expired: with an end of 1000, a clock at 940 shows
    // 60 formatted as a time, and a clock at 1000 shows the expired text.
    _textHint->SetText(!HasUntakenGift() ? ""
                       : remaining <= 0
                           ? Utils::I18N("id_reward_expired")
                           : Utils::I18N("id_expires_in_num", "0", Utils::FormatSimpleTime(remaining)));
  }

  Ref<engine::Text> _textHint;
  // In the same unit as ServerTime::Now, since the two are subtracted.
  int64_t _validatedTime = 0;
};
REGISTER_PART(MailTextHint3Component);
REGISTER_MAIL_COMPONENT(MailTextHint3Component, "mail_countdown");

/// A text whose arguments are shown as they are.
class MailTextHint4Component : public BaseMailComponent {
 public:
  using Self = MailTextHint4Component;
  static void Describe(WindowDescription<Self>& part) { part.Paragraph(BIND(_textHint, "p_text_hint")); }

 protected:
  void Show(const Json& data) override {
    // Anything but an object is logged, and the text stays as it was.
    if (!data.IsObject()) {
      return NLogger::Warn("[MailTextHint4Component]Can't parse RadarResData");
    }
    // Unlike "text_hint", this reads no "type" entry here; the argument list is built by the
    // MailTexts helper.
    _textHint->SetText(Localization::Instance().GetWithPara(data["key"].AsText(),
                                                            MailTexts::Arguments(data["param"], false)));
  }

 private:
  Ref<engine::Text> _textHint;
};
REGISTER_PART(MailTextHint4Component);
REGISTER_MAIL_COMPONENT(MailTextHint4Component, "text_hint_4");
