// AlliacenVaultSuperMinePage: the alliance's super mine in the vault's window, or the way to one.
#pragma once

#include "game/ui/kit.h"

class CoordinateJumper;
class WarMemberPicture;

class AlliacenVaultSuperMinePage : public BaseComponent {
 public:
  using Self = AlliacenVaultSuperMinePage;
  static void Describe(WindowDescription<Self>& part);

  void Refresh();
  void Release() override;

 private:
  void ShowTroops();
  void OnViewSuperMine();
  void OnGotoMinMapClick();

  Ref<StateSwitch> _view;
  Ref<WarMemberPicture> _building;
  Ref<engine::Text> _level;
  Ref<CoordinateJumper> _jumper;
  Ref<engine::Text> _gatherCount;
  Ref<engine::Text> _guardCount;
  Ref<engine::Text> _tip;
  Ref<engine::Image> _redPoint;
};
