// The door of the secret dungeon: open, or closed until the player has what it asks for.
#include "data/config/dungeon.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/entry/reward_icons.h"
#include "game/features/dungeon_run/hud/block_progress_bar.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/dungeon_run/squad/squad_panel.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"

// Presents the secret dungeon through two windows: one shows squad, possible rewards and a working
// enter button, the other tells which condition is still unmet. Both draw themselves in an
// UpdateUI that reads the module anew, on opening, on a change in the dungeon database and when
// the player's goods change. Entering sends a request and moves to the dungeon only when its row
// has arrived in the local database. Dungeon index 1 means the secret one throughout.
class BeastDungeonHiddenActiveUIMediator : public Window<> {
 public:
  using Self = BeastDungeonHiddenActiveUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void UpdateDifficult();
  void OnEnterDungeon();

  Ref<engine::Text> _dungeonDifficultyText;
  Ref<engine::SceneObject> _ongoingRoot;
  Ref<PartList> _items;
  Ref<BlockProgressBar> _progressBar;
  Ref<BeastDungeonSquadPanel> _squad;
  Ref<engine::Button> _enterButton;
  Ref<engine::Text> _valueText;
};

// Shows either the difficulty that must be reached first or, after that, how far the energy has
// come. Its enter button has no handler and serves to show the price.
class BeastDungeonHiddenDeactiveUIMediator : public Window<> {
 public:
  using Self = BeastDungeonHiddenDeactiveUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();

  Ref<engine::Text> _hint1Text;
  Ref<engine::Text> _hint2Text;
  Ref<engine::SceneObject> _progressRoot;
  Ref<BlockProgressBar> _progressBar;
  Ref<engine::Button> _enterButton;
  Ref<engine::Text> _valueText;
};

REGISTER_WINDOW(BeastDungeonHiddenActiveUIMediator);
REGISTER_WINDOW(BeastDungeonHiddenDeactiveUIMediator);

void BeastDungeonHiddenActiveUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("dungeon_hidden_title");
  auto [left, right] = window.Columns(1, 1);
  Pane stage = left.Stage();
  stage.Image("sp_building_dungeon_gate");
  stage.Text(BIND(_ongoingRoot, "p_case_ongoing"), "id_exploring").Light().Bold().At(Edge::Bottom, {0, 16});
  stage.Heading(BIND(_dungeonDifficultyText, "p_text_difficulty")).Light().At(Edge::Top, {0, 14});
  Pane energy = left.CardRow();
  energy.Image("sp_icon_dungeon_energy").Size(40, 40);  // the dots count what the door costs
  energy.Text("id_dungeon_progress").Name("p_text_progress");
  energy.Part(BIND(_progressBar, "p_progress_bar_beast_dungeon_blue"));

  Pane rewards = right.Card();
  rewards.Heading("dungeon_possible_rewards").Name("p_text_rewards");
  rewards.Repeat<BeastDungeonRewardItemRenderer>(BIND(_items, "p_item_root")).Sideways();
  right.Part(BIND(_squad));
  right.Space();
  right.Foot()
      .Button(BIND(_enterButton, "p_btn_enter"), "dungeon_enter_hidden_button", &Self::OnEnterDungeon)
      .Detail("sp_icon_dungeon_energy", BIND(_valueText, "p_value_enter"));
}

void BeastDungeonHiddenActiveUIMediator::OnOpen() {
  Listen().On(DBRefer::BeastDungeonDatabase().OnChanged,
              [this](const std::shared_ptr<BeastDungeonDatabaseCell>& row) {
                if (row->uid == ModuleRefer::PlayerModule().Uid()) UpdateUI();
              });
  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);  // energy is an item
  UpdateUI();
}

void BeastDungeonHiddenActiveUIMediator::UpdateUI() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  // Anything but NotStart means that the run has already begun, so going back in costs nothing:
  // the button then shows 0 instead of SecretEnergyCost().
  const bool isPaid = dungeon.GetDungeonState(1) != DungeonState::NotStart;
  SetVisible(_ongoingRoot, isPaid);
  UpdateDifficult();
  _progressBar->SetValue(dungeon.SecretEnergyCount(), dungeon.SecretEnergyMax());
  _valueText->SetText(AmountFormat::Whole(isPaid ? 0 : dungeon.SecretEnergyCost()));
  _squad->Show(1);
  // An empty squad matters only before the start; a run that has begun can be continued, so its
  // button keeps its colour. Greying comes after Show(1), which puts the secret dungeon's squad
  // into the panel.
  SetGray(_enterButton, !isPaid && _squad->IsEmpty());
}

void BeastDungeonHiddenActiveUIMediator::UpdateDifficult() {
  // Emptied before the lookup, so that no rewards from an earlier pass remain when there is no
  // progress or no matching row. The difficulty text and the recommended power keep their former
  // contents in that case.
  _items->Clear();
  const auto progress = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(1);
  const auto* row =
      progress ? ConfigRefer::DungeonSecretConfig().GetByDifficulty(progress->max_difficult) : nullptr;
  if (row != nullptr) {
    _dungeonDifficultyText->SetText(Utils::I18N("id_difficulty") + ": " + std::to_string(row->Difficult));
    _squad->ShowRecommendedPower(row->RecommendPower);
    _items->SetItems(row->RewardDisplay);
  }
}

void BeastDungeonHiddenActiveUIMediator::OnEnterDungeon() {
  ModuleRefer::BeastDungeonModule().EnterSecretDungeon().Then(this, [this] {
    // The reply alone is not enough: without the row of dungeon 1 there would be nothing to go to,
    // so the window stays open.
    if (DBRefer::DungeonDatabase().GetMyDungeon(1)) {
      CloseSelf();
      GotoUtils::GotoBeastDungeonState();
    }
  });
}

void BeastDungeonHiddenDeactiveUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("dungeon_hidden_title");
  window.Stage().Size(0, 220).Image("sp_icon_lock");
  Pane card = window.Card().Centered();
  card.Paragraph(BIND(_hint1Text, "p_text_hint1")).Bold();
  card.Paragraph(BIND(_hint2Text, "p_text_hint2"), "dungeon_secret_energy_short").Bold();
  Pane energy = card.Column(BIND(_progressRoot, "p_progress"));
  energy.Text("id_dungeon_progress").Name("p_text_progress");
  energy.Part(BIND(_progressBar, "p_progress_bar"));
  window.Foot()
      .Button(BIND(_enterButton, "p_btn_enter"), "dungeon_enter_hidden_button")
      .Detail("sp_icon_dungeon_energy", BIND(_valueText, "p_value_enter"));
}

void BeastDungeonHiddenDeactiveUIMediator::OnOpen() {
  // Done once, since UpdateUI never touches the button's state; it stays off even when both
  // conditions come to be met while the window is open.
  BrimGUIUtils::ButtonEnable(*_enterButton, false);
  // Listens to whole batches and looks at no uid, so this UpdateUI may also run for changes that
  // don't concern the player. It only redraws, so that does no harm.
  Listen().On(DBRefer::BeastDungeonDatabase().OnBatchChanged, &Self::UpdateUI);
  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);
  UpdateUI();
}

void BeastDungeonHiddenDeactiveUIMediator::UpdateUI() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  const int32_t opensAt = dungeon.UnlockHiddenLevelDifficulty();
  // With opensAt at 20, a secret difficulty of 19 is still locked and 20 is unlocked.
  const bool isUnlocked = dungeon.SecretDifficulty() >= opensAt;
  _hint1Text->SetText(Utils::I18N("dungeon_difficulty_unlock_hidden_tip", "0", opensAt));
  SetVisible(_hint1Text, !isUnlocked);
  SetVisible(_progressRoot, isUnlocked);
  // Three cases result. Locked: just the first hint. Unlocked with 3 energy at a cost of 5: the
  // progress and this hint. Unlocked with 5 or more: the progress alone.
  SetVisible(_hint2Text, isUnlocked && dungeon.SecretEnergyCount() < dungeon.SecretEnergyCost());
  _progressBar->SetValue(dungeon.SecretEnergyCount(), dungeon.SecretEnergyMax());
  _valueText->SetText(AmountFormat::Whole(dungeon.SecretEnergyCost()));
}
