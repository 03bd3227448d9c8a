// The source of the HTTP and real-time transports; everybody asks for them on every use.
#pragma once

#include <memory>

namespace Lyr {
class ILyrApi;
}

namespace Brimwork {

class IHttpApi;

class INetworkAgent {
 public:
  virtual ~INetworkAgent() = default;
  virtual std::shared_ptr<IHttpApi> Http() = 0;
  virtual std::shared_ptr<Lyr::ILyrApi> Lyr() = 0;
};

}  // namespace Brimwork
