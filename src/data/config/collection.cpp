#include "data/config/collection.h"

#include "base/parse_number.h"

int32_t CollectMainConfigCell::ItemID() const { return std::max(0, ParseInt(Id)); }
