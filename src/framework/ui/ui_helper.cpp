// Waits for answers before a window opens.
#include "framework/ui/ui_helper.h"

#include <algorithm>
#include <set>

#include "framework/service/send_request.h"
#include "framework/service/service_parameter.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/ui_manager.h"

namespace Brimwork {
namespace {

// Holds a window back until the server has answered a set of requests. Open ends any earlier wait,
// locks the screen, registers for the answers and sends the requests; matching answers count down
// and the last one opens the window. A failed answer or the time-out ends the wait through
// Release, which clears the callbacks and the lock.
constexpr float LongestWait = 15;  // seconds

/// Each name once: with two callbacks on it, one answer would count for two requests.
std::set<std::string> EventNamesOf(const OpenUIWaitMsg::Requests& requests) {
  std::set<std::string> names;
  for (const auto& request : requests) {
    names.emplace(request->GetServiceEventName());
  }
  return names;
}

}  // namespace

void OpenUIWaitMsg::Open(const std::string& name, const std::shared_ptr<UIMediator::UIParameter>& parameter,
                         const Requests& requests) {
  Release();
  if (requests.empty()) {
    UIManager::Instance().Open(name, parameter);
    return;
  }
  ui_name = name;
  ui_parameter = parameter;
  msg_arameters = requests;
  // Counts requests, not event names: two requests with one name need two answers.
  listener_ref = static_cast<int>(requests.size());
  // If this wait is number 6, the next Release makes `_wait` 7, and the late time-out finds no
  // match.
  UILocker::AddFullScreenLock(LongestWait, [self = Shared(this), wait = ++_wait] {
    if (wait == self->_wait) {
      self->Release();
    }
  });
  // Registered before anything is sent, so that no answer can arrive unheard.
  for (const std::string& eventName : EventNamesOf(requests)) {
    ServiceManager::Instance().AddResponseCallback(eventName, To<&OpenUIWaitMsg::OnResponseCallBack>(this));
  }
  for (const auto& request : requests) {
    SentRequest(request, {}, {});  // behind the player's orders
  }
}

void OpenUIWaitMsg::OnResponseCallBack(bool ok, const BaseServiceResponse& response) {
  if (std::ranges::find(msg_arameters, response.param) == msg_arameters.end()) {
    return;  // somebody else has asked the same
  }
  if (!ok) {
    // One failure is enough: the window stays closed, and the other answers are no longer awaited.
    Release();  // the player has been told why
  } else if (--listener_ref == 0) {
    const int wait = _wait;
    UIManager::Instance().Open(ui_name, ui_parameter);
    if (wait == _wait) {  // else the window has begun another wait
      Release();
    }
  }
}

void OpenUIWaitMsg::Release() {
  ++_wait;
  ui_name.clear();
  ui_parameter.reset();
  // The names are taken from the old requests while the member is emptied.
  for (const std::string& eventName : EventNamesOf(std::exchange(msg_arameters, {}))) {
    ServiceManager::Instance().RemoveResponseCallback(eventName,
                                                      To<&OpenUIWaitMsg::OnResponseCallBack>(this));
  }
  listener_ref = 0;
  UILocker::RemoveFullScreenLock();
}

void UIHelper::OpenUIWaitMsgs(const std::string& name,
                              const std::shared_ptr<UIMediator::UIParameter>& parameter,
                              const OpenUIWaitMsg::Requests& serviceParameter) {
  static const auto waitMsg = std::make_shared<OpenUIWaitMsg>();
  waitMsg->Open(name, parameter, serviceParameter);
}

}  // namespace Brimwork
