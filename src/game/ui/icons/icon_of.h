// IconOf: what a BaseIcon is fed with, in one expression.
//
//   row.Part(BIND(_icon)).Size(72, 72);
//   _icon->FeedData(IconOf::Item(itemId, count));
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/ui/base_icon.h"

namespace IconOf {

using Data = std::shared_ptr<BaseIcon::BaseIconData>;

// The forms with a count show it.
Data Item(int32_t itemId);
Data Item(int32_t itemId, int64_t count);
/// With a text in the count's place.
Data Item(int32_t itemId, std::string countText);
Data Resource(int32_t resourceId);
Data Resource(int32_t resourceId, int64_t count);
/// A resource or an item, whichever the id names.
Data Goods(int32_t id);
Data Goods(int32_t id, int64_t count);
Data Drawing(int32_t drawingId, bool isLocked = false);

/// The name hangs below the icon, which needs room for two small lines there.
Data Named(Data icon);

}  // namespace IconOf
