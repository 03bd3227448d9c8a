// MarchTroopFormationComponent: the three saved formations in a troop selection.
#pragma once

#include "game/features/military/formations/troop_formation_cell.h"
#include "game/features/military/formations/troop_formation_module.h"

// Doesn't touch the troop counts itself: the owner listens to `formationChosen` and calls
// RefreshUI to fill and update the cells.
class MarchTroopFormationComponent : public BaseComponent {
 public:
  using Self = MarchTroopFormationComponent;
  static void Describe(WindowDescription<Self>& part);

  // Sent only for an unlocked slot with a saved formation, after its cell has been marked.
  Signal<const TroopFormationRet&> formationChosen;

  void RefreshUI();

 private:
  void OnApplyTroopFormationClicked(const TroopForamtionCellData& slot);
  void OnTroopFormation();

  Ref<engine::SceneObject> _disableTroopFormation;
  Ref<engine::SceneObject> _enableTroopFormation;
  Ref<PartList> _cells;
};
