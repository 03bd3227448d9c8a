// Sends a request and picks its answer from those to its operation.
#include "framework/service/send_request.h"

namespace Brimwork {

Lockable Lockable::Screen() {
  Lockable screen;
  screen._isScreen = true;
  return screen;
}

Lockables Lockable::All() const {
  if (_isScreen) {
    return std::nullopt;
  }
  Lockables all(std::in_place);
  if (_rect) {
    all->push_back(_rect);
  }
  return all;
}

static std::any InTurn(std::any userData) {
  return std::any_cast<RequestInTurn>(&userData) ? userData : RequestInTurn{std::move(userData)};
}

SentRequest::SentRequest(std::shared_ptr<BaseServiceParameter> request, const Lockable& lockable,
                         std::any userData)
    : _request(std::move(request)),
      _result(ServiceManager::Instance().SendUI(_request, lockable.All(), InTurn(std::move(userData)))) {}

const SentRequest& SentRequest::Await(bool wanted, Delegate<void(const BaseServiceResponse&)> handler) const {
  // The listener ends with the request, whether that is answered or dropped.
  const BaseServiceParameter* request = _request.get();
  ServiceManager::Instance().AddResponseCallback(
      request->GetServiceEventName(),
      ServiceResponseCallback::While(request, [=](bool result, const BaseServiceResponse& response) {
        if (result == wanted && response.param.get() == request) {
          handler(response);
        }
      }));
  return *this;
}

}  // namespace Brimwork
