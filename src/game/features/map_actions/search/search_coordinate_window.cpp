// KingdomSearchCoordinateUIMediator: the player types a place, and the map goes there.
#include <algorithm>

#include "base/parse_number.h"
#include "data/db/city.h"
#include "engine/input/input.h"
#include "engine/ui/typed_letters.h"
#include "game/base/module_catalogue.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/map_actions/parameters.h"
#include "game/features/map_actions/search/search_coordinate_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"

REGISTER_MODULE(SearchCoordinateModule);

void SearchCoordinateModule::StartAtCity() {
  const auto& city = ModuleRefer::PlayerModule().City();
  // K 0 marks an empty Location. If there is no city yet at registration, nothing is set, and
  // OnOpen tries again.
  if (Location.K == 0 && city) Location = city->Location();
}

class KingdomSearchCoordinateUIMediator : public Window<> {
 public:
  using Self = KingdomSearchCoordinateUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  /// Takes what was typed, as far as it names a place that exists. The Enter key leads there.
  void TakeOver(const Ref<engine::InputField>& field, int32_t& part, int32_t least, int32_t most);
  void OnKInputChanged();
  void OnXInputChanged();
  void OnYInputChanged();
  void OnGotoButtonPressed();

  Ref<engine::InputField> _k;
  Ref<engine::InputField> _x;
  Ref<engine::InputField> _y;
  Ref<engine::Button> _goto;
};
REGISTER_WINDOW(KingdomSearchCoordinateUIMediator);

namespace {

// A reference into the module, so an accepted entry is remembered at once, even if the player
// closes the window without going anywhere.
Coordinate& Wanted() {
  return ModuleRefer::SearchCoordinateModule().Location;
}

}  // namespace

void KingdomSearchCoordinateUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_search").Size(560, 0);
  Pane row = window.Row();
  const auto add = [&row](const char* label, Binding field, OwnerMethod<> onEntered) {
    Pane column = row.Column();
    column.Text(label).Centered();
    column.Input(std::move(field)).Field().TextEntered(onEntered);
  };
  add("id_kingdom", BIND(_k, "p_text_input_field_k"), &Self::OnKInputChanged);
  add("id_x", BIND(_x, "p_text_input_field_x"), &Self::OnXInputChanged);
  add("id_y", BIND(_y, "p_text_input_field_y"), &Self::OnYInputChanged);
  window.Foot().Button(BIND(_goto, "p_btn_go_to"), "id_uppercase_go_to", &Self::OnGotoButtonPressed);
}

void KingdomSearchCoordinateUIMediator::OnOpen() {
  ModuleRefer::SearchCoordinateModule().StartAtCity();
  for (const auto& field : {_k, _x, _y}) {
    field->contentType = engine::InputField::ContentType::IntegerNumber;
    // Nine digits reach 999999999 at most, which still fits int32_t, so TakeOver gets a number
    // that it can clamp.
    field->characterLimit = 9;  // who holds one wants the last place
  }
  _k->SetText(std::to_string(Wanted().K));
  _x->SetText(std::to_string(Wanted().X));
  _y->SetText(std::to_string(Wanted().Y));
  engine::OfferTyping(*_x);
}

void KingdomSearchCoordinateUIMediator::TakeOver(const Ref<engine::InputField>& field, int32_t& part,
                                                 int32_t least, int32_t most) {
  // Asked before the field is rewritten: afterwards an empty field would hold the clamped number,
  // and Enter in it would set off the jump.
  const bool isEntered = engine::Input::IsPressed(engine::Key::Enter) && !field->GetText().empty();
  // The upper bound is applied first, so least wins should most ever be smaller. On a map 1000
  // tiles wide, an X of 5000 becomes 999 and one of -3 becomes 0.
  part = std::max(std::min(ParseInt(field->GetText()), most), least);
  field->SetText(std::to_string(part));
  if (isEntered) {
    // By now part, which refers into the module's Location, holds the new number, so the button's
    // handler goes to what was just typed.
    _goto->Click();
  }
}

void KingdomSearchCoordinateUIMediator::OnKInputChanged() {
  // Starts at 1, since K 0 would make StartAtCity take the place for missing and replace it by the
  // city.
  TakeOver(_k, Wanted().K, 1, static_cast<int32_t>(ModuleRefer::WorldModule().MaxKid));
}

void KingdomSearchCoordinateUIMediator::OnXInputChanged() {
  // Tiles count from 0, hence the last is one less than the width.
  TakeOver(_x, Wanted().X, 0, ModuleRefer::StaticMapDataModule().Terrains().TilesPerMapX - 1);
}

void KingdomSearchCoordinateUIMediator::OnYInputChanged() {
  TakeOver(_y, Wanted().Y, 0, ModuleRefer::StaticMapDataModule().Terrains().TilesPerMapY - 1);
}

void KingdomSearchCoordinateUIMediator::OnGotoButtonPressed() {
  CloseSelf();
  // The place comes from the module, not from the fields, so it can be read after the window has
  // closed itself.
  GotoUtils::GotoMapLocation(Wanted());
}
