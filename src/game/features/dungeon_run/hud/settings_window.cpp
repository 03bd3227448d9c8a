// BeastDungeonSettingsUIMediator: how to leave a run, for a while or for good.
#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/shell/goto_utils.h"
#include "game/ui/do_when_free.h"

// Offers three ways out of a run: sweeping it, stepping out to the city and settling it. Each deed
// waits for the player's confirmation. Sweeping and settling then go through IfRunGoesOn, which
// acts only if the run is still being played, while stepping out just closes the window and
// changes the scene.
class BeastDungeonSettingsUIMediator : public Window<> {
 public:
  using Self = BeastDungeonSettingsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnPlunderClick();
  void OnLeaveClick();
  void OnSettleClick();

  Ref<engine::Button> _plunderButton;
  Ref<engine::Button> _leaveButton;
  Ref<engine::Button> _settleButton;
};

REGISTER_WINDOW(BeastDungeonSettingsUIMediator);

namespace {

/// A fight whose end is still being reported may end the run before.
void IfRunGoesOn(const Lockable& button, Delegate<void()> deed) {
  // The state is read inside the callback, not at the moment of confirming, because the run may
  // end during the wait. In that case the deed is dropped without a message.
  DoWhenFree(button, [deed = std::move(deed)] {
    const auto& dungeon = ModuleRefer::BeastDungeonModule();
    if (dungeon.GetDungeonState(dungeon.IsSecret()) == DungeonState::Playing) {
      deed();
    }
  });
}

}  // namespace

void BeastDungeonSettingsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("dungeon_settings_title").Size(460, 0);
  window.Button(BIND(_plunderButton, "p_btn_sweep"), "dungeon_sweep_button", &Self::OnPlunderClick)
      .Size(280, 64);
  window.Button(BIND(_leaveButton, "p_btn_stepout"), "id_uppercase_step_out", &Self::OnLeaveClick)
      .Size(280, 64);
  window.Button(BIND(_settleButton, "p_btn_exit"), "dungeon_leave_button", &Self::OnSettleClick)
      .Size(280, 64)
      .Red();
}

void BeastDungeonSettingsUIMediator::OnOpen() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  // These are the conditions that OnPlunderClick refuses, so change both together. With a limit of
  // 3, a run of difficulty 3 keeps the button normal and one of 4 turns it grey.
  SetGray(_plunderButton,  // a tap says why
          dungeon.IsSecret() == 1 || dungeon.Difficulty() > dungeon.PlunderableMaxDifficulty());
}

void BeastDungeonSettingsUIMediator::OnPlunderClick() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  if (dungeon.IsSecret() == 1) {
    return ShowMessage("dungeon_sweep_title", "dungeon_sweep_secret_tip");
  }
  const int32_t difficulty = dungeon.Difficulty();
  if (dungeon.PlunderableMaxDifficulty() < difficulty) {
    ShowMessage(Utils::I18N("dungeon_sweep_title"),
                Utils::I18N("dungeon_sweep_unable_description", "0", difficulty));
    return;
  }
  // The difficulty is captured by value, so the request carries the one that was checked above.
  Ask("dungeon_sweep_title", "dungeon_sweep_confirm").OnYes(this, [this, difficulty] {
    IfRunGoesOn(_plunderButton, [difficulty, button = Lockable(_plunderButton)] {
      ModuleRefer::BeastDungeonModule().RequestPlunder(difficulty, button);
    });
  });
}

void BeastDungeonSettingsUIMediator::OnLeaveClick() {
  Ask("id_uppercase_step_out", "dungeon_step_out_description")
      .Buttons("id_uppercase_step_out")
      .Risky()
      .OnYes(this, [this] {
        CloseSelf();
        GotoUtils::GotoCity();
      });
}

void BeastDungeonSettingsUIMediator::OnSettleClick() {
  const bool isSecret = ModuleRefer::BeastDungeonModule().IsSecret() == 1;
  Ask("dungeon_reset_title", "dungeon_reset_confirm").Risky().OnYes(this, [this, isSecret] {
    // The window closes before the wait begins, so the wait uses the whole screen instead of a
    // button here, and the inner callback captures only isSecret, not the window.
    CloseSelf();
    IfRunGoesOn(Lockable::Screen(), [isSecret] {
      auto& dungeon = ModuleRefer::BeastDungeonModule();
      if (isSecret) {
        dungeon.OnSecretSummary();
      } else {
        dungeon.ResetDungeon();
      }
    });
  });
}
