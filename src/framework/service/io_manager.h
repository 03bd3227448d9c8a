// The client's network agent: makes the HTTP and the real-time transport on their first use and hands them
// out.
#pragma once

#include <memory>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/service/network_agent.h"

namespace Brimwork {

class IOManagerConfig : public BrimObject {
 public:
  bool useWWW = false;  // the older transport
};

class IOManager : public Singleton<IOManager>, public IManager, public INetworkAgent {
 public:
  void Release() override;
  void Initialize(const std::shared_ptr<BrimObject>& configParam) override;
  void Reset() override;
  std::shared_ptr<IHttpApi> Http() override;
  std::shared_ptr<Lyr::ILyrApi> Lyr() override;

  bool UseWWW() const { return _useWWW; }
  /// Another transport from the next use of Http on; exchanges under way keep theirs.
  void SetUseWWW(bool useWWW);

 private:
  bool _useWWW = false;
  std::shared_ptr<IHttpApi> _http;
  std::shared_ptr<Lyr::ILyrApi> _lyr;
};

}  // namespace Brimwork
