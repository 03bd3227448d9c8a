// Decides what a tap on a beast of the choice does.
#include "game/features/beast/parts/dinosaur_cell.h"

#include "framework/ui/table_view.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/hospital/heal_first.h"
#include "game/features/beast/parts/beast_icon_component.h"

REGISTER_PART(DinosaurCell);

void DinosaurCell::Describe(WindowDescription<Self>& cell) {
  Pane card =
      cell.Size(130, 160).Card().Name("p_btn_dinosaur").OnClick(&Self::OnClicked).Centered().Spacing(4);
  card.Cover(BIND(dinoSelect), "sp_card_on");
  card.Part(BIND(beastIcon));
  card.Amount("sp_icon_power", BIND(dinoPower)).Small();
}

void DinosaurCell::OnFeed(const DinosaurInfo& info) {
  SetSelected(info.selected);
  beastIcon->SetData(info.dinoCell);
  if (!info.showStatus) {
    beastIcon->HideStatus();
  }
  dinoPower->SetText(info.dinoCell ? Beasts::PowerText(info.dinoCell->i_beast) : "");
}

void DinosaurCell::OnClicked() {
  const auto info = cellData().Shared<DinosaurInfo>();
  if (!info || !info->dinoCell) {
    return;
  }
  // By the time the server answers, the cell may show another beast, and the list may have been made anew.
  // Whoever has called a beast off twice has chosen it by then.
  const Ref<TableView> list = Object().GetInParents<TableView>();
  const auto choose =
      Weakly(list.Get(), [list, i_beast = info->dinoCell->i_beast, selected = info->selected] {
        for (int row = 0; row < list->numChild(); ++row) {
          auto* entry = list->GetChild<DinosaurInfo>(row);
          if (entry && entry->dinoCell && entry->dinoCell->i_beast == i_beast) {
            if (entry->selected == selected) {
              entry->clickHandler(*entry);
            }
            return;
          }
        }
      });
  const BeastDatabaseCell& beast = *info->dinoCell;
  if (!info->showStatus) {
    choose();
  } else if (beast.is_defend == 1) {
    Ask("beast_patrol_march_title", "beast_patrol_march_tip").Risky().OnYes(this, [=, id = beast.i_beast] {
      ModuleRefer::BeastModule().Retreat(id, {}, choose);
    });
  } else if (beast.march_id != 0) {
    Toast("toast_beast_not_in_base");
  } else {
    HealFirstIfNeeded(info->dinoCell, choose);
  }
}
