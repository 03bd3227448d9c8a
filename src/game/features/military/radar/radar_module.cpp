/*
 * Sends the requests about marches and rallies bound for the player, and gives their entries an
 * order, a progress and a reading from JSON. For the list, the details and the sending back, the
 * caller receives the SentRequest and handles the answer himself. Ignoring goes another way: those
 * methods return nothing, and the handlers set in OnRegister turn a success into a
 * RadarInfoIgnoreEvent with the ids. The module keeps no entries of its own; whoever shows them
 * must listen to that event and update them.
 */
#include "game/features/military/radar/radar_module.h"

#include <algorithm>

#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/row_layout.h"
#include "game/base/march_events.h"
#include "game/base/module_catalogue.h"
#include "net/requests/pvp.h"

REGISTER_MODULE(RadarModule);

namespace {

void TellIgnored(std::vector<int64_t> ids) {
  RaiseEvent(RadarInfoIgnoreEvent(std::move(ids)));
}

}  // namespace

int64_t RadarInfoItemData::PastTime() const {
  return ServerTime::Now() - start_time;
}

int64_t RadarInfoItemData::LeftTime() const {
  return end_time - ServerTime::Now();
}

// With a duration of 120, 30 seconds give 0.25, while 150 are held at 1 and a negative time at 0.
// The zero test avoids a division by zero.
float RadarInfoItemData::ShareOfDuration(int64_t seconds) const {
  return Duration() == 0
             ? 0
             : std::clamp(static_cast<float>(seconds) / static_cast<float>(Duration()), 0.0f, 1.0f);
}

// Only the order of these numbers counts. Kinds without a case, such as trade and build, share the
// last rank and are ordered by arrival alone.
int32_t RadarInfoItemData::GetPriority() const {
  switch (type) {
    case MarchDatabaseCell::EnumType::rally_attack:
      return 1;
    case MarchDatabaseCell::EnumType::rally:
      return 2;
    case MarchDatabaseCell::EnumType::attack:
      return 10;
    case MarchDatabaseCell::EnumType::scout:
      return 100;
    case MarchDatabaseCell::EnumType::reinforce:
      return 1000;
    default:
      return 10000;
  }
}

bool RadarInfoItemData::operator<(const RadarInfoItemData& other) const {
  // Rank outweighs time: a rally_attack arriving at 500 comes before an attack arriving at 100,
  // since 1 < 10 decides before the times are compared.
  return std::pair(GetPriority(), end_time) < std::pair(other.GetPriority(), other.end_time);
}

std::string RadarInfoItemData::TypeName() const {
  const MarchDatabaseCell march;
  const RowLayout& layout = march.Layout();
  // The number of the type is used as an index into the column's names, so those must stand in the
  // order of the enum's values.
  return std::string(layout.columns[layout.Find("type")].enumeration->members[static_cast<size_t>(type)]);
}

void RadarInfoItemData::ReadJson(const Json& token) {
  MarchDatabaseCell march;  // knows its types as names and as numbers
  ReadRow(march.Layout(), &march, Json::Object({{"type", token["type"]}, {"sub_type", token["sub_type"]}}));
  type = march.type;
  sub_type = march.sub_type;
  uid = token["uid"].AsLong();
  alliance_id = token["alliance_id"].AsLong();
  name = token["name"].AsText();
  portrait = token["portrait"].AsInt();
  icon = token["icon"].AsText();
  acronym = token["acronym"].AsText();
  entity_id = token["entity_id"].AsLong();
  from_x = token["from_x"].AsInt();
  from_y = token["from_y"].AsInt();
  to_x = token["to_x"].AsInt();
  to_y = token["to_y"].AsInt();
  start_time = token["start_time"].AsLong();
  end_time = token["end_time"].AsLong();
  end_time_show = token["end_time_show"].AsInt();
  mark_ignore = token["mark_ignore"].AsBool();
}

void RadarModule::OnRegister() {
  Listen().Success<PvpIgnoreIncomingMarchParameter>(&Self::OnIgnoreCallback);
  Listen().Success<PvpIgnoreIncomingRallyParameter>(&Self::OnIgnoreCallback);
  Listen().Success<PvpIgnoreAllIncomingMarchParameter>(&Self::OnIgnoreAllCallback);
}

void RadarModule::OnIgnoreCallback(const BaseServiceResponse& response) {
  // An answer without the id can't be matched to an entry, so nobody is told.
  if (response.payload.Has("entity_id")) {
    TellIgnored({response.payload["entity_id"].AsLong()});
  }
}

void RadarModule::OnIgnoreAllCallback(const BaseServiceResponse& response) {
  // This answer is itself the list of the ignored ids, all told in one event.
  if (response.payload.IsArray()) {
    TellIgnored(DataUtils::ToObject<std::vector<int64_t>>(response.payload));
  }
}

SentRequest RadarModule::SendGetIncomingMarchListRequest() const {
  return SendRequest(PvpGetIncomingMarchListParameter(), Lockable::Screen());
}

SentRequest RadarModule::SendGetIncommingMarchDetail(const RadarInfoItemData& entry) const {
  return SendRequest(PvpGetIncomingMarchDetailParameter(entry.uid, entry.entity_id, entry.TypeName()),
                     Lockable::Screen());
}

void RadarModule::SendIgnoreIncommingMarch(int64_t opp_uid, int64_t march_id, Lockable lockable) const {
  SendRequest(PvpIgnoreIncomingMarchParameter(opp_uid, march_id), lockable);
}

void RadarModule::SendIgnoreIncommingRally(int64_t opp_alliance_id, int64_t rally_id,
                                           Lockable lockable) const {
  SendRequest(PvpIgnoreIncomingRallyParameter(opp_alliance_id, rally_id), lockable);
}

void RadarModule::SendIgnoreAllIncommingMarch(Lockable lockable) const {
  SendRequest(PvpIgnoreAllIncomingMarchParameter(), lockable);
}

SentRequest RadarModule::SendRepatriateRequest(int64_t opp_uid, int64_t march_id, Lockable lockable) const {
  return SendRequest(PvpSendIncomingReinforceBackParameter(opp_uid, march_id), lockable);
}
