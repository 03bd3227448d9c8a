// The item behind a collectible.
#include "data/config/collection.h"

#include "base/parse_number.h"

int32_t CollectMainConfigCell::ItemID() const {
  if (_itemId == Unparsed) _itemId = ParseInt(Id);
  return _itemId == Unparsed ? 0 : _itemId;
}
