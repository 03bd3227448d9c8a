// One small request for each interval that the manifest sets.
#include "game/startup/keep_alive_module.h"

#include "framework/core/server_time.h"
#include "framework/service/http_api.h"
#include "framework/service/io_manager.h"
#include "game/base/io_constant.h"
#include "game/base/module_catalogue.h"

// Compares the server time with that of the last request once a second, and sends a GET when the
// interval has been exceeded.
REGISTER_MODULE_WITHOUT_ACCESSOR(KeepAliveModule, Wake::AtBoot);

void KeepAliveModule::OnRegister() {
  // Counting from now makes the first request wait for a whole interval.
  _lastPingTime = ServerTime::Now();
  Listen().EverySecond(&KeepAliveModule::Tick);
}

void KeepAliveModule::OnRemove() {
  IOConstant::KeepAliveTime = 0;
}

void KeepAliveModule::Tick() {
  const int64_t now = ServerTime::Now();
  // An interval of 0 means off.
  if (IOConstant::KeepAliveTime == 0 || now - _lastPingTime <= IOConstant::KeepAliveTime) {
    return;
  }
  // Set before sending, and the answer is ignored, so a failed request waits its turn too.
  _lastPingTime = now;
  HttpRequestData request;
  request.url = IOConstant::KEEP_ALIVE_URL();
  request.method = HttpMethod::Get;
  IOManager::Instance().Http()->Send(request, {});
}
