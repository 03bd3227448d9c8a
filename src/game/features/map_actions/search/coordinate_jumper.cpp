/*
 * Shows a place of the map as underlined text and goes there on a tap: OnFeedData keeps the place
 * in coords and writes it out, while SetText changes only the words, so that the tap still leads
 * to coords.
 */
#include "game/features/map_actions/search/coordinate_jumper.h"

#include "framework/ui/widget_utils.h"
#include "game/shell/goto_utils.h"

REGISTER_PART(CoordinateJumper);

void CoordinateJumper::Describe(WindowDescription<Self>& part) {
  part.Row().Name("p_btn_coord").OnClick(&Self::OnCoordinateClick).Text(BIND(_coordValue, "p_value_coord"));
}

void CoordinateJumper::OnFeedData(const DataObject& data) {
  const auto* place = data.As<Coordinate>();
  coords = place ? *place : Coordinate(0, -1, -1);
  const auto part = [](const char* label, int32_t value) {
    return Utils::I18N(label) + std::to_string(value);
  };
  SetText(part("id_z", coords.K) + " " + part("id_x", coords.X) + " " + part("id_y", coords.Y));
}

// Call it after the feed, which writes the place over any earlier text.
void CoordinateJumper::SetText(const std::string& text) {
  _coordValue->SetText(text);
  WidgetUtils::AddTextUnderline(_coordValue.Get());
}

void CoordinateJumper::OnCoordinateClick() {
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  GotoUtils::GotoMapLocation(coords);
}
