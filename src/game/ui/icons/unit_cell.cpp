// Hands what the player chooses in a row of troops to the row's data.
#include "game/ui/icons/unit_cell.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/icons/soldier_icon.h"
#include "game/ui/required_data.h"
#include "game/ui/ui_component_helper.h"
#include "util/ui/brim_gui_utils.h"

// Shows one UnitInfo as a row and passes the player's input back through the delegates of that
// same unit. Bind creates the icon and registers the slider's listener once; each feed then sets
// slider, button, name and icon anew. The chosen count isn't stored here: the handler receives it
// together with the unit.
REGISTER_PART(UnitCell);

void UnitCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(0, 116);
  Pane row = cell.CardRow();
  row.Slot(BIND(_iconRoot, "p_icon_root")).Size(92, 92);
  Pane choice = row.Column();
  Pane name = choice.Row();
  name.Text(BIND(troopName, "p_text_name")).Bold();
  name.Button(BIND(_dismissBtn, "p_btn_dismiss"), "id_dismiss", &Self::OnDismiss).Red().Size(128, 42);
  choice.Part(BIND(soldierSlider, "p_count_slider"));
}

void UnitCell::Bind() {
  // A second Bind would register the slider's listener again.
  if (initialized) {
    return;
  }
  TableViewCellBase::Bind();
  UIComponentHelper::CreateOnce(_icon, _iconRoot->Place());
  soldierSlider->Bind();
  soldierSlider->AddChangedListener(To<&Self::OnCountChanged>(this));
}

void UnitCell::OnFeedData(const DataObject& data) {
  const auto& unit = Required<UnitInfo>(data);
  soldierSlider->EnableChangeValue(true);  // the cell may have shown a fixed count before
  soldierSlider->Setup(unit.selectedCount, unit.totalCount, 1);
  // Without a handler nobody would learn of a change, so the slider only displays the count.
  if (!unit.valueHandler) {
    soldierSlider->EnableChangeValue(false);
  }
  BrimUtils::SetVisible(_dismissBtn, unit.showDismissButton);
  troopName->SetText(unit.GetName());
  if (_icon) {
    _icon->Bind();
    unit.SetIcon(*_icon);
  }
}

void UnitCell::OnCountChanged(int64_t count) {
  // A cell that holds no UnitInfo drops the change.
  if (const auto unit = cellData().Shared<UnitInfo>()) {
    unit->valueHandler(*unit, count);
  }
}

void UnitCell::OnDismiss() {
  if (const auto unit = cellData().Shared<UnitInfo>()) {
    unit->dismissHandler(unit->unitId);
  }
}
