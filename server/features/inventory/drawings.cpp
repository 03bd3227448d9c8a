#include "server/features/inventory/drawings.h"

#include "server/features/economy/goods.h"
#include "server/rules/operation.h"
#include "server/table/item_drawing.h"

namespace server {

void ActivateDrawing(Call& call, int64_t drawingId, std::vector<int64_t>& activated) {
  Require(std::ranges::count(activated, drawingId) == 0, refusal::AlreadyDone);
  // The client names the player the price of lacking shop items, but sends only that of lacking resources.
  Pay(call, Row<table::ItemDrawing>(drawingId).ActivateItem, {.diamonds = AnyPrice});
  activated.push_back(drawingId);
}

}  // namespace server
