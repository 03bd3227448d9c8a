// One entry of the minimap's legend.
#pragma once

#include <string>

#include "game/ui/kit.h"

// Carries what one legend entry needs from whoever builds the legend to the cell that draws it.
// The cell draws from the icon and the text key alone, so both have to be chosen to match the room
// type; changing only the type alters nothing on screen.
enum class MiniMapIconType : int32_t {
  none = 0,
  player = 1,
  monster = 2,
  boss = 3,
  events = 4,
  treasure = 5,
  next = 6,
  hidden = 7
};

struct MinimapIconCellData {
  MiniMapIconType roomType = MiniMapIconType::none;
  std::string icon;
  std::string text;  // a key
};

class MinimapIconCell : public Part<MinimapIconCellData> {
 public:
  using Self = MinimapIconCell;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const MinimapIconCellData& data) override;

  Ref<engine::Image> _image;
  Ref<engine::Text> _iconText;
};
