// Customer support: two pages for the browser, and the letters between players and whoever runs the game.
//
//   POST /control/support  {}                                    all letters, with who has written them
//                          {"user": "1001", "message": "..."}    support writes to that account
#include <cstdio>
#include <ctime>
#include <fstream>
#include <sstream>

#include "base/unicode.h"
#include "server/db/passport_device.h"
#include "server/db/support_letter.h"
#include "server/db/support_visitor.h"
#include "server/host/digests.h"
#include "server/publisher/stored_service.h"
#include "server/table/help_inside.h"
#include "server/table/language.h"

namespace server {
namespace {

constexpr size_t LongestLetter = 4000;  // in bytes
// The HTTP library takes forms of 8192 bytes, and a browser sends nine for a Chinese character.
constexpr int LongestTypedLetter = 900;

/// The game's texts in one language.
class Texts {
 public:
  /// English for a language that the game doesn't have. The game writes zh_CN for zh-CN.
  Texts(const std::filesystem::path& content, std::string language) {
    std::ranges::replace(language, '_', '-');
    const auto* known = FindRow<table::Language>([&](const auto& row) { return row.Id == language; });
    _language = known ? known->Id : "en";
    std::ifstream file(content / "package/GameAssets/Languages/InGame" / ("language_" + _language + ".json"));
    std::ostringstream all;
    all << file.rdbuf();
    _texts = Json::Parse(all.str());
  }
  std::string Get(std::string_view key) const { return _texts[key].AsText(std::string(key)); }
  const std::string& Language() const { return _language; }

 private:
  std::string _language;
  Json _texts;
};

std::string Escaped(std::string_view text) {
  std::string html;
  for (const char c : text) {
    switch (c) {
      case '<':
        html += "&lt;";
        break;
      case '>':
        html += "&gt;";
        break;
      case '&':
        html += "&amp;";
        break;
      case '"':
        html += "&quot;";
        break;
      default:
        html += c;
    }
  }
  return html;
}

HttpAnswer Page(const Texts& texts, const char* title, const std::string& content) {
  constexpr const char* Style =
      "body{max-width:40em;margin:auto;padding:1em;font:1.1em/1.5 sans-serif;background:#f7ecd2;"
      "color:#3a1f0f}h1,h2{color:#7a3b12}h2{font-size:1em;text-transform:uppercase;margin:1.5em 0 0}"
      "p{white-space:pre-line;margin-top:.4em}"
      "article{background:#fffaf0;border-radius:.6em;padding:.1em 1em;margin:1em 0}"
      ".own{background:#dcebc9;margin-left:3em}small{display:block;opacity:.7}"
      "textarea{width:100%;box-sizing:border-box;font:inherit}button{font:inherit;padding:.5em 2em}";
  const std::string name = Escaped(texts.Get(title));
  return {.body = "<!doctype html><html lang=\"" + texts.Language() + "\"><meta charset=\"utf-8\">" +
                  "<meta name=\"viewport\" content=\"width=device-width\"><title>" + name +
                  "</title><style>" + Style + "</style><h1>" + name + "</h1>" + content,
          .type = "text/html"};
}

/// All that the game's help says.
HttpAnswer ShowQuestions(const Texts& texts) {
  std::string answers;
  for (const auto& help : Rows<table::HelpInside>()) {
    answers +=
        "<h2>" + Escaped(texts.Get(help.Title)) + "</h2><p>" + Escaped(texts.Get(help.Description)) + "</p>";
  }
  return Page(texts, "id_faq", answers);
}

std::string DateOf(int64_t time) {
  const std::time_t seconds = time;
  std::tm utc{};
  gmtime_r(&seconds, &utc);
  char text[32];
  std::strftime(text, sizeof text, "%Y-%m-%d %H:%M UTC", &utc);
  return text;
}

/// What was written, and a field for more. Support's letters count as read from now on.
HttpAnswer ShowConversation(Call& call, const Texts& texts, int64_t kvid) {
  std::string content;
  for (const db::SupportLetter* letter : call.All<db::SupportLetter>(kvid)) {
    content += std::string("<article") + (letter->is_from_support ? "" : " class=\"own\"") + "><p><small>" +
               DateOf(letter->time) + "</small>" + Escaped(letter->text) + "</p></article>";
    if (letter->is_unread) {
      call.Edit(*letter).is_unread = false;
    }
  }
  if (content.empty()) {
    content = "<p>" + Escaped(texts.Get("id_support_conversation_empty")) + "</p>";
  }
  content += "<form method=\"post\"><textarea name=\"text\" rows=\"6\" required autofocus maxlength=\"" +
             std::to_string(LongestTypedLetter) + "\"></textarea><button>" +
             Escaped(texts.Get("id_uppercase_send")) + "</button></form>";
  return Page(texts, "id_contact_support", content);
}

void Write(Call& call, int64_t kvid, const std::string& text, bool isFromSupport) {
  call.Add(db::SupportLetter{.kvid = kvid,
                             .number = call.NextId("support_letter"),
                             .is_from_support = isFromSupport,
                             .is_unread = isFromSupport,
                             .time = call.Now(),
                             .text = text});
}

/// 0 for an unknown device.
int64_t AccountOf(Call& call, const Json& request) {
  const auto* device = call.Find<db::PassportDevice>(request["device"].AsText());
  return device ? device->kvid : 0;
}

/// An account's number is no secret, so the page opens only with a key that its own device is told.
Json BeginVisit(Call& call, const Json& request) {
  const int64_t kvid = AccountOf(call, request);
  if (kvid == 0) {
    return Json::Object();
  }
  auto& visitor = call.Make<db::SupportVisitor>(kvid);
  visitor.key = visitor.key.empty() ? RandomToken() : visitor.key;
  visitor.name = request["name"].AsText();
  visitor.server = request["server"].AsText();
  return Json::Object({{"user", std::to_string(kvid)}, {"key", visitor.key}});
}

Json FindUnread(Call& call, const Json& request) {
  std::string message;
  for (const db::SupportLetter* letter : call.All<db::SupportLetter>(AccountOf(call, request))) {
    message = letter->is_unread ? letter->text : message;
  }
  return Json::Object({{"message", message}});
}

HttpAnswer Converse(Call& call, const HttpCall& http, const Texts& texts) {
  const int64_t kvid = Json(http.Query("user")).AsLong();
  const auto* visitor = call.Find<db::SupportVisitor>(kvid);
  if (!visitor || visitor->key != http.Query("key")) {
    return {.status = 403, .body = "Open this page from the game.", .type = "text/plain"};
  }
  const std::string text = ToUtf8(ToUtf16(http.Query("text")));  // a row with broken bytes can't be stored
  if (http.method != "POST" || text.find_first_not_of(" \t\r\n") == std::string::npos) {
    return ShowConversation(call, texts, kvid);
  }
  if (text.size() > LongestLetter) {
    return {.status = 413, .body = "This letter is too long.", .type = "text/plain"};
  }
  Write(call, kvid, text, false);
  std::fprintf(stderr,
               "A player has written to support. /control/support shows it, if the server has --control.\n");
  // The page is asked for anew: a reload sends nothing twice.
  return {.status = 303,
          .headers = {{"Location", "conversation?user=" + http.Query("user") + "&key=" + visitor->key +
                                       "&language=" + texts.Language()}}};
}

/// What whoever runs the game reads and writes.
Json WorkAtSupport(Call& call, const Json& order) {
  if (order.Has("message")) {
    Write(call, order["user"].AsLong(), order["message"].AsText(), true);
  }
  Json letters = Json::Array();
  for (const db::SupportLetter* letter : call.All<db::SupportLetter>()) {
    const auto* visitor = call.Find<db::SupportVisitor>(letter->kvid);
    letters.Add(Json::Object({{"user", std::to_string(letter->kvid)},
                              {"name", visitor ? visitor->name : ""},
                              {"server", visitor ? visitor->server : ""},
                              {"from_support", letter->is_from_support},
                              {"time", letter->time},
                              {"text", letter->text}}));
  }
  return Json::Object({{"letters", std::move(letters)}});
}

const ServiceRegistration supportService([](Host& host) -> std::unique_ptr<Service> {
  host.Route("/publisher/support/faqs", [content = host.content](const HttpCall& http) {
    return ShowQuestions(Texts(content, http.Query("language")));
  });
  host.Route("/publisher/support/conversation",
             [&world = host.world, content = host.content](const HttpCall& http) {
               const Texts texts(content, http.Query("language"));
               HttpAnswer answer;
               Transact(world, 0, [&](Call& call) { answer = Converse(call, http, texts); });
               return answer;
             });
  ServeStored(host, "/publisher/support/visit", &BeginVisit);
  ServeStored(host, "/publisher/support/unread", &FindUnread);
  ServeStored(host, "/control/support", &WorkAtSupport);
  return nullptr;
});

}  // namespace
}  // namespace server
