// What requests of the game carry of the publisher's kit.
#include "sdk/publisher_agent.h"

#include "framework/service/request_strategy.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_object_to_dictionary_helper.h"
#include "sdk/pl_sdk.h"

namespace Brimwork {

// Answers the service layer's questions about session and device, asking PLBI, PLInternal or PLSDK
// anew at each call and keeping no state of its own. In the other direction it turns the
// statistics of a request into an analytics event.
std::string PublisherAgent::SessionId() const {
  return PLBI::GetInstance().getBISessionId();
}

std::string PublisherAgent::LaunchId() const {
  return PLBI::GetInstance().getBILaunchId();
}

std::string PublisherAgent::DeviceId() const {
  return PLInternal::getDeviceID();
}

std::string PublisherAgent::OsName() const {
  return PLInternal::getOSName();
}

std::string PublisherAgent::OsVersion() const {
  return PLInternal::getOSVersion();
}

Json PublisherAgent::DeviceMessage() const {
  const auto& data = PLSDK::GetInstance().plAppData;
  // A null Json goes out while there is no record, which is the case before initCoreModule and
  // after one that failed to build it.
  return data ? PLObjectToDictionaryHelper::ToDictionary(*data) : Json();
}

void PublisherAgent::TraceServiceMonitoring(const RumStatistics& it) {
  PLBI& analytics = PLBI::GetInstance();
  analytics.traceEvent(
      PLBIKPIEventExt::getEventName(PLBIKPIEvent::ServiceMonitoring),
      analytics.buildRUMJsonProperties(it.rumServiceName, it.url, it.responseCode, it.lag, it.requestSize,
                                       it.responseSize, it.rumRequestId, it.sendTime, it.receivedTime));
}

}  // namespace Brimwork
