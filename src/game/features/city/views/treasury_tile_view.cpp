// The view of the treasury: an effect while a deposit lies in the vault, a bubble when the player has
// something to do there.
#include "data/city_constant.h"
#include "data/config/resources.h"
#include "data/db/vault.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/scene_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/economy/vault/parameters.h"
#include "game/features/player/player_module.h"

namespace {

// Turns the state of the player's vault into two separate signs on the building, a bubble and a
// working effect. Tick makes both decisions, and the listeners do no more than call it, once a
// second and on each change of the vault table. The bubble stands for either of two chances, a
// deposit that can be withdrawn or enough diamonds for a new one, while the effect depends on the
// vault being filled. The static entry at the end registers the class for the treasury.
class TreasuryTileView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override { Open<VaultUIMediator>(); }

 protected:
  CityBubbleView::Parameter BubbleShape() const override { return {.offset = {0, -20, 0}}; }
  /// The bubble follows the vault alone.
  void TryRemoveHeadIcon() override { BuildingTileView::TryRemoveHeadIcon(); }

  void ListenWhileShown(Listeners& listen) override {
    // The timer is needed beside the table's event, since the diamonds, the idle state and the
    // current scene also count in Tick and can change without a change to the vault.
    listen.EverySecond(&TreasuryTileView::Tick);
    listen.On(DBRefer::UserVaultDatabase().OnModify, &TreasuryTileView::Tick);
  }

  void OnHide() override {
    BubbleTileView::OnHide();
    RemoveAllVFX();
  }

 private:
  static bool IsInCityState() {
    // With no current scene the cast gets a null pointer and gives null, so the answer is false.
    return dynamic_cast<const CityScene*>(SceneManager::Instance().CurrentScene().get()) != nullptr;
  }

  static bool CanDeposit() {
    const int64_t diamonds = ModuleRefer::ResourceModule().Diamond();
    // One affordable scheme is enough: with minimums of 100 and 500, a player with 300 diamonds
    // can deposit.
    return ConfigRefer::VaultConfig().First([diamonds](const VaultConfigCell& scheme) {
      return scheme.DiamondMin <= diamonds;
    }) != nullptr;
  }

  void Tick() {
    if (!IsInCityState()) {
      return;
    }
    const auto vault = DBRefer::UserVaultDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
    // A player without a row and a row without a vault id both count as empty. The null test has
    // to come first, and further down vault is read only when isEmpty is false.
    const bool isEmpty = !vault || !vault->IsVaultId();
    if (isEmpty && !IsIdleState()) {  // it is locked, or still being built
      return HideBubble();
    }
    if (isEmpty ? CanDeposit() : vault->IsCanWithDraw()) {
      ShowBubble("sp_icon_item_resource_diamond_1");
    } else {
      HideBubble();
    }
    if (isEmpty) {
      RemoveAllVFX();
    } else {
      ShowWorkingVFX();
    }
  }

  void ShowWorkingVFX() {
    // Tick comes here every second while the vault is filled; without this test it would start the
    // effect anew each time.
    if (_vaultWorkingEffect.GetCreateState() == EffectCreater::CreateState::none) {
      _vaultWorkingEffect.Create(PrefabPathConstant::VFX_CITYBUILDING_TREASURY_WORKING, PoolUsage::HUD,
                                 AttachPlace(), false);
    }
  }

  void RemoveAllVFX() { _vaultWorkingEffect.Destroy(); }

  EffectCreater _vaultWorkingEffect;
};

const TileViewFactory::Entry<TreasuryTileView> treasuryView({CityConstant::TREASURY});

}  // namespace
