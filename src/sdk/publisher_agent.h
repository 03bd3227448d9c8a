// Hands the publisher's data to the service layer, which sends them with every request.
#pragma once

#include "framework/service/publisher_agent.h"

namespace Brimwork {

class PublisherAgent : public IPublisherAgent {
 public:
  std::string SessionId() const override;
  std::string LaunchId() const override;
  std::string DeviceId() const override;
  std::string OsName() const override;
  std::string OsVersion() const override;
  Json DeviceMessage() const override;
  void TraceServiceMonitoring(const RumStatistics& statistics) override;
};

}  // namespace Brimwork
