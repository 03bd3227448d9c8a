// Texts of mails.
#include "game/features/mail/mail_module.h"

#include "base/json.h"
#include "data/config/common.h"
#include "data/config/lord.h"
#include "engine/ui/widgets.h"
#include "game/base/module_catalogue.h"
#include "util/localization/localization.h"

// Registers the module to wake at boot and turns a mail's JSON into texts, a place and details of
// its sender. Titles and bodies take their key from the mail's configuration row and their
// arguments from GetParamByKey; the two meet in GetWithPara. Nothing is kept between calls, but
// the texts depend on the language that is current at the time.
REGISTER_MODULE(MailModule, Wake::AtBoot);

namespace {

Localization::Parameters Parameters(const std::map<std::string, std::string>& texts) {
  return {texts.begin(), texts.end()};
}

}  // namespace

std::string MailModule::GetLocTitle(int32_t i_mail, const Json& param) {
  const auto* row = ConfigRefer::MailConfig().Find(i_mail);
  return Localization::Instance().GetWithPara(row ? row->Title : "",
                                              Parameters(GetParamByKey("title", param)));
}

std::string MailModule::GetLocBody(int32_t i_mail, const Json& param) {
  const auto* row = ConfigRefer::MailConfig().Find(i_mail);
  return Localization::Instance().GetWithPara(row ? row->Subject : "",
                                              Parameters(GetParamByKey("subject", param)));
}

// The map is keyed by position as text, starting at "0". Plain arguments are themselves
// localization keys; with "multi_lang" each is an object that holds a text per language.
std::map<std::string, std::string> MailModule::GetParamByKey(std::string_view key, const Json& param) {
  std::map<std::string, std::string> texts;
  const bool hasLanguages = param["type"].AsText() == "multi_lang";
  int number = -1;
  for (const Json& argument : param[key].Items()) {
    // Counted before the checks, so a skipped argument leaves a gap instead of shifting the rest:
    // with "multi_lang", ["x", {"en": "Hi"}] gives only "1" = "Hi".
    ++number;
    if (!hasLanguages) {
      texts[std::to_string(number)] = Localization::Instance().Get(argument.AsText());
    } else if (argument.IsObject()) {
      const Json* text = argument.Find(Localization::Instance().CurrentLanguage());
      texts[std::to_string(number)] = (text ? *text : argument["en"]).AsText();
    }
  }
  return texts;
}

void MailModule::FillText(engine::Text& text, const char* name, const Json& data) {
  if (const Json* key = data["keys"].Find(name)) {
    text.SetText(
        Localization::Instance().GetWithPara(key->AsText(), Parameters(GetParamByKey(name, data["param"]))));
  }
}

std::optional<Coordinate> MailModule::TryGetCoordinate(const Json& param) {
  const Json& data = param["data"];
  // A place with a missing part is no place; without this check a caller would get coordinates
  // that the mail never named.
  if (!data.Has("kid") || !data.Has("map_x") || !data.Has("map_y")) {
    return std::nullopt;
  }
  return Coordinate(data["kid"].AsInt(), data["map_x"].AsInt(), data["map_y"].AsInt());
}

std::string MailModule::GetFromName(const Json& from_info) {
  return from_info["uname"].AsText();
}

int64_t MailModule::GetFromUid(const Json& from_info) {
  return from_info["uid"].AsLong();
}

std::string MailModule::GetFromUserPortrait(const Json& from_info) {
  return from_info["portrait"].AsText("0");
}

std::string MailModule::GetFromUserPortraitPath(const Json& from_info) {
  // A sender without a portrait is looked up as "0", the default of GetFromUserPortrait.
  const auto* portrait = ConfigRefer::LordProfileConfig().Find(GetFromUserPortrait(from_info));
  return portrait ? portrait->Image : "";
}

std::string MailModule::GetFromUserIcon(const Json& from_info) {
  return from_info["icon"].AsText();
}
