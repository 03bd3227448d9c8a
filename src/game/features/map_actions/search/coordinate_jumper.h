// CoordinateJumper: an underlined place of the map in a window. A tap goes there.
#pragma once

#include "game/ui/kit.h"
#include "util/coordinate.h"

class CoordinateJumper : public BaseComponent {
 public:
  using Self = CoordinateJumper;
  static void Describe(WindowDescription<Self>& part);

  /// Takes a Coordinate; anything else shows as no place.
  void OnFeedData(const DataObject& data) override;
  /// Another text than the place itself.
  void SetText(const std::string& text);
  /// Closes the windows and turns the map to the place.
  void OnCoordinateClick();

 private:
  Ref<engine::Text> _coordValue;
  Coordinate coords;
};
