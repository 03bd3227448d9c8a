/*
 * Refuses a drawing that is already in the caller's list, then takes its activation items or
 * diamonds, and only then adds its id.
 */
#include "server/features/inventory/drawings.h"

#include "server/features/economy/goods.h"
#include "server/rules/operation.h"
#include "server/table/item_drawing.h"

namespace server {

void ActivateDrawing(Call& call, int64_t drawingId, int64_t diamonds, std::vector<int64_t>& activated) {
  Require(std::ranges::count(activated, drawingId) == 0, refusal::AlreadyDone);
  Pay(call, Row<table::ItemDrawing>(drawingId).ActivateItem, {.diamonds = diamonds});
  activated.push_back(drawingId);
}

}  // namespace server
