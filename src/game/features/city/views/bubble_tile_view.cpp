// Keeps a building's bubble.
#include "game/features/city/views/bubble_tile_view.h"

#include "engine/scene/transform.h"
#include "game/features/city/views/tile_view_factory.h"

CityBubbleView::Parameter BubbleTileView::BubbleShape() const {
  // Only the offset depends on the building type here; scales keep their defaults unless a derived
  // view overrides this.
  return {.offset = TileViewHelper::GetBubbleOffsetPosition(BuildingType())};
}

void BubbleTileView::ShowBubble(const std::string& icon) {
  // A bubble that exists takes only the new icon. BubbleShape is read once, at creation, so a
  // later change of shape needs ReleaseBubble first.
  if (_bubbleView) {
    _bubbleView->SetIcon(icon);
    _bubbleView->Show();
    return;
  }
  CityBubbleView::Parameter parameter = BubbleShape();
  parameter.attach = AttachPlace();
  parameter.icon = icon;
  parameter.Delegate = this;
  _bubbleView = std::make_shared<CityBubbleView>();
  _bubbleView->Create(std::move(parameter));
}

void BubbleTileView::HideBubble() {
  if (_bubbleView) {
    _bubbleView->Hide();
  }
}

void BubbleTileView::ReleaseBubble() {
  // Emptying the field first makes a second call do nothing.
  if (const auto bubble = std::exchange(_bubbleView, nullptr)) {
    bubble->Release();
  }
}

void BubbleTileView::TryRemoveHeadIcon() {
  BuildingTileView::TryRemoveHeadIcon();
  HideBubble();
}

void BubbleTileView::OnDestory() {
  ReleaseBubble();
  BuildingTileView::OnDestory();
}
