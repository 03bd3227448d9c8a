// The usual settings of item icons.
#include "game/ui/icons/icon_of.h"

#include "data/config/config_refer.h"

namespace IconOf {
namespace {

// Changes the given data and returns the same pointer, no copy. The icon must not be null.
Data Counted(Data icon, int64_t count) {
  icon->ItemCount = count;
  icon->IsShowCount = true;
  return icon;
}

}  // namespace

Data Item(int32_t itemId) {
  return BaseIconDataUtils::CreateIconData(itemId, true);
}

Data Item(int32_t itemId, int64_t count) {
  return Counted(Item(itemId), count);
}

Data Item(int32_t itemId, std::string countText) {
  Data icon = Item(itemId);
  // The first flag shows a count at all, the second puts the text in its place.
  icon->IsShowCount = icon->IsShowCustomCount = true;
  icon->CustomCount = std::move(countText);
  return icon;
}

Data Resource(int32_t resourceId) {
  return BaseIconDataUtils::CreateIconData(resourceId, false);
}

Data Resource(int32_t resourceId, int64_t count) {
  return Counted(Resource(resourceId), count);
}

// Whatever isn't a resource is taken for an item, so an unknown id ends up there too.
Data Goods(int32_t id) {
  return ConfigRefer::IsResource(id) ? Resource(id) : Item(id);
}

Data Goods(int32_t id, int64_t count) {
  return Counted(Goods(id), count);
}

Data Drawing(int32_t drawingId, bool isLocked) {
  const auto icon = std::make_shared<BaseIcon::DrawingIconData>();
  icon->ItemId = drawingId;
  icon->IsLocked = isLocked;
  return icon;
}

// Works on the given data itself: other holders of it get the name as well.
Data Named(Data icon) {
  icon->IsShowName = true;
  return icon;
}

}  // namespace IconOf
