// The item behind a collectible.
#include "data/config/collection.h"

#include "base/parse_number.h"

int32_t CollectMainConfigCell::ItemID() const {
  if (_itemId == kUnparsed) _itemId = ParseInt(Id);
  return _itemId == kUnparsed ? 0 : _itemId;
}
