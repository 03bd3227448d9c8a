// BubbleTileView: a building with a bubble over it. The bubble is made when it is first needed, then only
// shown and hidden; derived views say when, in DoAddHeadIcon, and what a tap on it does.
#pragma once

#include <memory>
#include <string>

#include "game/features/city/overlays/city_bubble_view.h"
#include "game/features/city/views/building_tile_view.h"

class BubbleTileView : public BuildingTileView, public ICityBubbleView {
 public:
  BaseCityBubbleView* GetBubbleView() const override { return _bubbleView.get(); }

 protected:
  /// The size and place that the bubble is made with.
  virtual CityBubbleView::Parameter BubbleShape() const;
  /// A shape for icons that need more room.
  static CityBubbleView::Parameter LargeBubble() { return {.bubbleScale = 1.2f, .iconScale = 0.9f}; }

  void ShowBubble(const std::string& icon);
  void HideBubble();
  void ReleaseBubble();
  void TryRemoveHeadIcon() override;
  void OnDestory() override;

  std::shared_ptr<CityBubbleView> _bubbleView;
};
