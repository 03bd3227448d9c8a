// AddAsSeen: fills a PartList that scrolls. The rows that are seen at first are there at once; the others
// follow, one in each frame, so that a long list doesn't hold up the window that opens with it.
//
//   AddAsSeen(_rewards, 2, groups, [this](const Group& group) { _rewards->Add<GroupRow>().Feed(group); });
#pragma once

#include <functional>
#include <vector>

#include "framework/ui/kit/part_list.h"

namespace Brimwork {

/// Adds the rows that are still to come, while the list is shown.
class LateRows : public engine::Component {
 public:
  void Begin(size_t seenAtFirst, size_t count, std::function<void(size_t)> add);
  void OnFrame() override;

 private:
  std::function<void(size_t)> _add;
  size_t _next = 0;
  size_t _count = 0;
  bool _hasWaited = false;  // they aren't added in the frame that shows the first ones
};

/// Replaces the rows. `add` belongs to the list's window, and adds a row for an item.
template <class Item, class Add>
void AddAsSeen(const Ref<PartList>& list, size_t seenAtFirst, std::vector<Item> items, Add add) {
  list->Clear();
  const size_t count = items.size();
  list->Object().GetOrAdd<LateRows>().Begin(
      seenAtFirst, count, [items = std::move(items), add = std::move(add)](size_t i) { add(items[i]); });
}

}  // namespace Brimwork
