// Transports on demand.
#include "framework/service/io_manager.h"

#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/realtime/lyr_api.h"
#include "framework/service/http_transports.h"

namespace Brimwork {

void IOManager::Initialize(const std::shared_ptr<BrimObject>& configParam) {
  TimeUtils::UpdateRecord("IOManager Initialize");
  if (const auto config = std::dynamic_pointer_cast<IOManagerConfig>(configParam)) {
    SetUseWWW(config->useWWW);
  }
}

void IOManager::Reset() {
  TimeUtils::UpdateRecord("IOManager Reset");
}

void IOManager::Release() {
  TimeUtils::UpdateRecord("IOManager Release");
  if (const auto http = std::exchange(_http, nullptr)) {
    http->Release();
  }
  if (const auto lyr = std::exchange(_lyr, nullptr)) {
    lyr->Release();
  }
}

void IOManager::SetUseWWW(bool useWWW) {
  if (useWWW != _useWWW) {
    _useWWW = useWWW;
    _http = nullptr;
  }
}

std::shared_ptr<IHttpApi> IOManager::Http() {
  if (!_http) {
    if (_useWWW) {
      _http = std::make_shared<LegacyWebHttpApi>();
    } else {
      _http = std::make_shared<PackageHttpApi>();
    }
    NLogger::Log("[IOManager] HTTP transport: {0}", _useWWW ? "legacy web request" : "package");
  }
  return _http;
}

std::shared_ptr<Lyr::ILyrApi> IOManager::Lyr() {
  if (!_lyr) {
    _lyr = std::make_shared<Lyr::LyrApi>();
  }
  return _lyr;
}

}  // namespace Brimwork
