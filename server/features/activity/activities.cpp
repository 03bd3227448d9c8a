// The list of running events, for which the loading client waits.
#include "server/op/activity.h"
#include "server/rules/operation.h"

namespace server {
namespace {

const OnLoader listActivities(Loader::Main, "Activity:GetList");

}  // namespace

// No events are held.
OPERATION(Activity, GetList) {
  call.payload = Json::Array();
}

}  // namespace server
