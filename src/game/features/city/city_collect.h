// CityCollect: fetches what waits in a building of the player's. Its bubble and its head icon do the same.
#pragma once

#include <cstdint>

#include "framework/service/send_request.h"

namespace CityCollect {

/// Troops that have been trained. Ignored when none wait.
ServiceResult Troops(int32_t slot, const Ref<engine::RectTransform>& lockable);
/// Goods that have been composed.
ServiceResult CombinedResource(int32_t slot, const Ref<engine::RectTransform>& lockable);

}  // namespace CityCollect
