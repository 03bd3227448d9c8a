/*
 * Asks the server about a rebel camp, reads its answer and builds icons for rewards. The caller
 * sends the request and then hands the payload to GveCampData::Of itself, since the request method
 * does not parse it. Nothing is stored here between calls.
 */
#include "game/features/map_actions/gve/gve_module.h"

#include "base/parse_number.h"
#include "game/base/module_catalogue.h"
#include "net/requests/map.h"

REGISTER_MODULE(GveModule);

GveCampData GveCampData::Of(const Json& payload) {
  GveCampData camp{.kid = payload["kid"].AsLong(),
                   .map_x = payload["map_x"].AsInt(),
                   .map_y = payload["map_y"].AsInt(),
                   .block_id = payload["block_id"].AsLong(),
                   .death_time = payload["death_time"].AsLong(),
                   .start_time = payload["start_time"].AsLong(),
                   .knight_amount = payload["knight_amount"].AsInt()};
  // JSON names are text, so the boss's number is parsed from the key: a member "2" with value 305
  // becomes boss[2] = 305.
  for (const Json::Member& boss : payload["boss"].Members()) {
    camp.boss[ParseInt(boss.Key())] = boss.value.AsInt();
  }
  return camp;
}

SentRequest GveModule::RequestGveCampData(int64_t k, int64_t x, int64_t y) const {
  return SendRequest(MapGetGveCampInfoParameter(k, x, y), Lockable::Screen());
}

std::shared_ptr<BaseIcon::BaseIconData> GveModule::GetIconData(int32_t id, int64_t count,
                                                               bool isResource) const {
  if (!isResource) return BaseIconDataUtils::CreateItemIconData(id, count, true, true);
  const auto icon = std::make_shared<BaseIcon::ResourceIconData>();
  icon->ItemId = id;
  icon->ItemCount = count;
  icon->IsShowCount = icon->IsShowName = true;
  return icon;
}
