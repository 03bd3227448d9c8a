// BeastArmoryUIMediator: the pieces, the materials and the potentials that the player owns.
#pragma once

#include "game/features/beast/parameters.h"
#include "game/ui/kit.h"

class BeastArmoryCompoent;
class BeastPotentialStoreComponent;

class BeastArmoryUIMediator : public Window<std::optional<OpenBeastArmoryParam>> {
 public:
  using Self = BeastArmoryUIMediator;
  static void Describe(WindowDescription<Self>& window);

  /// Fills the store anew, with that potential chosen if the bag holds it.
  void SetBeastPotentialFocusOn(int32_t itemInternalId);

 private:
  void OnOpen(const OpenBeastArmoryParam& given) override;
  void OnPageToggled(int index);
  void ShowCurrencyIcon();
  void ShowCurrency();
  void OnAddCurrencyClick();
  void OnHandbookClick();

  Ref<engine::SceneObject> _currencyBar;
  Ref<engine::Image> _beastPotentialIcon;
  Ref<engine::Text> _currencyValue;
  Ref<engine::Button> _handbookBtn;
  Ref<TabPages> _toggleList;
  Ref<BeastArmoryCompoent> _beastArmory;
  Ref<BeastPotentialStoreComponent> _beastPotentialStore;
};
