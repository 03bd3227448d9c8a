// Customer support: two pages for the browser, and a message that waits until the conversation is opened.
//
//   POST /control/support  {"user": "1001", "message": "..."}    support writes to that account
#include <mutex>

#include "server/host/host.h"

namespace server {
namespace {

class CustomerSupport : public Service {
 public:
  explicit CustomerSupport(Host& host) {
    host.Route("/publisher/support/faqs", [](const HttpCall&) { return Page("Questions and answers"); });
    host.Route("/publisher/support/conversation", [this](const HttpCall& call) {
      std::lock_guard lock(_lock);
      _unread.erase(call.Query("user"));
      return Page("Your conversation with support");
    });
    host.Route("/publisher/support/unread", [this](const HttpCall& call) {
      std::lock_guard lock(_lock);
      const auto waiting = _unread.find(Json::Parse(call.body)["user"].AsText());
      return HttpAnswer{
          .body = Json::Object({{"message", waiting == _unread.end() ? "" : waiting->second}}).Write()};
    });
    host.Route("/control/support", [this](const HttpCall& call) {
      const Json order = Json::Parse(call.body);
      std::lock_guard lock(_lock);
      _unread[order["user"].AsText()] = order["message"].AsText();
      return HttpAnswer{.body = "{}"};
    });
  }

 private:
  static HttpAnswer Page(const std::string& title) {
    return {.body = "<h1>" + title + "</h1>", .type = "text/html"};
  }

  std::mutex _lock;
  std::map<std::string, std::string> _unread;  // by account
};

const ServiceRegistration supportService([](Host& host) -> std::unique_ptr<Service> {
  return std::make_unique<CustomerSupport>(host);
});

}  // namespace
}  // namespace server
