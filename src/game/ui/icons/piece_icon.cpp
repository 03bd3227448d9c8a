// The tips of a piece look at its lock when they are opened.
#include "game/ui/icons/piece_icon.h"

#include "game/ui/messages.h"

IconOf::Data IconOf::Piece(int32_t itemId, int64_t count) {
  const auto piece = std::make_shared<BaseIcon::ItemIconData>();
  piece->ItemId = itemId;
  piece->ItemCount = count;
  piece->IsShowCount = piece->CanLock = true;
  piece->TipsFilter = [weak = std::weak_ptr(piece)] {
    const auto shown = weak.lock();
    const bool isLocked = shown && shown->Locked();
    if (isLocked) {
      Toast("toast_collection_system_unlock_tip");
    }
    return !isLocked;
  };
  return piece;
}
