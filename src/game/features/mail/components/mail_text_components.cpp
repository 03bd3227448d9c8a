// Texts in mails.
#include "game/features/mail/components/mail_text_components.h"

#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/core/time_utils.h"
#include "game/features/mail/components/mail_parts.h"
#include "game/features/mail/mail_module.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"
#include "util/localization/time_texts.h"

REGISTER_PART(MailTextHintComponent);
REGISTER_PART(MailTextHint2Component);
REGISTER_PART(MailTextHint3Component);
REGISTER_PART(MailTextHint4Component);
REGISTER_MAIL_COMPONENT(MailTextHintComponent, "text_hint");
REGISTER_MAIL_COMPONENT(MailTextHint2Component, "text_hint_2");
REGISTER_MAIL_COMPONENT(MailTextHint3Component, "mail_countdown");
REGISTER_MAIL_COMPONENT(MailTextHint4Component, "text_hint_4");

void MailTextHintComponent::Describe(WindowDescription<Self>& part) {
  part.Plain().Bind(FIELD(_textHint), "p_text_hint");
}

void MailTextHintComponent::Show(const Json& data) {
  Localization::Parameters arguments;
  int position = 0;
  for (const Json& argument : data["param"].Items()) {
    const bool isTime = data["type"][std::to_string(position + 1)].AsText() == "time";
    arguments.emplace_back(
        std::to_string(position++),
        isTime ? TimeUtils::UnixTimeStmapToLocalDateTime(argument.AsLong()) : Utils::I18N(argument.AsText()));
  }
  _textHint->SetText(Localization::Instance().GetWithPara(data["key"].AsText(), arguments));
}

void MailTextHint2Component::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_textTitle), "p_text_title");
  part.Bind(FIELD(_textHint), "p_text_hint");
}

void MailTextHint2Component::Show(const Json& data) {
  MailModule::FillText(*_textTitle, "title", data);
  MailModule::FillText(*_textHint, "subject", data);
}

void MailTextHint3Component::Describe(WindowDescription<Self>& part) {
  part.Plain().Bind(FIELD(_textHint), "p_text_hint");
}

void MailTextHint3Component::Show(const Json& data) {
  _validatedTime = data["end_time"].AsLong();
  Tick(0);
  if (!std::exchange(inited, true)) {
    GameFacade::Instance().AddTicker(this);
  }
}

void MailTextHint3Component::Release() {
  BaseMailComponent::Release();
  if (std::exchange(inited, false)) {
    GameFacade::Instance().RemoveTicker(this);
  }
}

void MailTextHint3Component::Tick(float) {
  const int64_t remaining = _validatedTime - ServerTime::Instance().ServerTimestampInSeconds();
  _textHint->SetText(!_mailData->IsGiftAvailable() ? ""
                     : remaining <= 0
                         ? Utils::I18N("id_reward_expired")
                         : Utils::I18N("id_expires_in_num", "0", Utils::FormatSimpleTime(remaining)));
}

void MailTextHint4Component::Describe(WindowDescription<Self>& part) {
  part.Plain().Bind(FIELD(_textHint), "p_text_hint");
}

void MailTextHint4Component::Show(const Json& data) {
  if (!data.IsObject()) {
    NLogger::Warn("[MailTextHint4Component]Can't parse RadarResData");
    return;
  }
  _textHint->SetText(
      Localization::Instance().GetWithPara(data["key"].AsText(), MailTexts::Arguments(data["param"], false)));
}
