// What the service layer needs of the publisher's kit, which stands on a higher floor and hands itself over.
#pragma once

#include <memory>
#include <string>

#include "base/json.h"

namespace Brimwork {

struct RumStatistics;

class IPublisherAgent {
 public:
  virtual ~IPublisherAgent() = default;
  virtual std::string SessionId() const = 0;
  virtual std::string LaunchId() const = 0;
  virtual std::string DeviceId() const = 0;
  virtual std::string OsName() const = 0;
  virtual std::string OsVersion() const = 0;
  /// The record of the device and the application; Null while the kit has none.
  virtual Json DeviceMessage() const = 0;
  /// Reports one HTTP attempt as a service-monitoring event.
  virtual void TraceServiceMonitoring(const RumStatistics& statistics) = 0;

  /// None until the kit starts: requests then go without its data.
  static inline std::shared_ptr<IPublisherAgent> Current;
};

}  // namespace Brimwork
