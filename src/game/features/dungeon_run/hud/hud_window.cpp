// BeastDungeonHudUIMediator: what lies over the maze while the squad is in it.
#include "data/config/dungeon.h"
#include "data/db/beast.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "game/base/dungeon_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/exploration/skills/dungeon_skill_manager.h"
#include "game/features/dungeon_run/backpack/backpack.h"
#include "game/features/dungeon_run/backpack/equip_data.h"
#include "game/features/dungeon_run/hud/equip_slot.h"
#include "game/features/dungeon_run/hud/my_player_hud.h"
#include "game/features/dungeon_run/hud/skill_panel.h"
#include "game/features/dungeon_run/map/minimap.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"

// Lays the run's progress, squad, equipment, minimap and skills over the maze and keeps them
// current. OnOpen fills every part first and then listens, because the events only report later
// changes. Events and database signals go to the part they concern, and the start and end of a
// fight switch the whole layout through ShowFight. Skill slots don't call the skill manager: they
// raise an event, which this window hands on through the mediator it was opened with.
class BeastDungeonHudUIMediator : public Window<BeastDungeonHudParameter> {
 public:
  using Self = BeastDungeonHudUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastDungeonHudParameter& given) override;
  void OnClose() override;
  void ShowProgress();
  void ShowSquad();
  void UpdateEquip();
  void UpdateViewButtons();
  void UpdateInventoryNotify(int32_t count);
  void UpdateScore();
  void ShowFight(bool isFighting);

  void OnSkillUse(const DungeonSkillUse& use);
  void OnBeastDungeonChanged();
  void OnSettingsClick() { Open<BeastDungeonSettingsUIMediator>(); }
  void OnInfoClick() { Open<BeastDungeonScoreBoardUIMediator>(); }
  void OnViewModeClick();
  void OnShowInventory();
  void OnBeastClick();

  Ref<engine::Text> _chapterText;
  // Shown only outside a secret run.
  Ref<engine::SceneObject> _points;
  Ref<engine::Text> _scoreText;
  Ref<engine::Button> _infoButton;
  Ref<PartList> _beastIcons;
  Ref<MyPlayerHud> _playerHud;
  Ref<BeastDungeonEquipSlotComponent> _btnEquipment1;
  Ref<BeastDungeonEquipSlotComponent> _btnEquipment2;
  Ref<BeastDungeonEquipSlotComponent> _btnEquipment3;
  Ref<engine::Button> _settings;
  Ref<BeastDungeonMinimap> _minimap;
  // Holds both camera buttons, so that a fight can hide them together whichever is showing.
  Ref<engine::SceneObject> _view;
  Ref<engine::Button> _viewAutoButton;
  Ref<engine::Button> _viewManualButton;
  Ref<engine::SceneObject> _backpack;  // the button with its badge
  Ref<engine::Button> _inventroyBtn;
  Ref<engine::SceneObject> _inventoryNoteGO;
  Ref<engine::Text> _textInventoryNoteValue;
  Ref<DungeonSkillPanel> _skillPanel;
};

REGISTER_WINDOW(BeastDungeonHudUIMediator);

namespace {

// The flag as a number, since it also selects the run in the database lookups; 0 is a run that
// isn't secret. It is asked for anew on each use and not kept in the window.
int32_t Secret() {
  return ModuleRefer::BeastDungeonModule().IsSecret();
}

}  // namespace

void BeastDungeonHudUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Scene("BeastDungeonScene").Sample([] {
    return BeastDungeonHudParameter{SceneRefer::BeastDungeonScene()->Mediator()};
  });
  Pane state = window.Column().At(Edge::TopLeft, {16, 12}).Size(330, 0).Light();
  state.Heading(BIND(_chapterText, "p_text_chapter"));
  state.Part(BIND(_playerHud, "p_my_player_hud"));
  state.Repeat<BeastIconComponent>(BIND(_beastIcons, "p_beasts")).Sideways();
  Pane points = state.Row(BIND(_points, "p_points"));
  points.Amount("sp_icon_rank", BIND(_scoreText, "p_value_points")).Fit();
  points.IconButton(BIND(_infoButton, "p_btn_info"), "sp_icon_info", &Self::OnInfoClick).Size(40, 40);

  Pane worn = window.Row().At(Edge::BottomLeft, {16, 90});
  worn.Part(BIND(_btnEquipment1, "p_btn_equipment_1"));
  worn.Part(BIND(_btnEquipment2, "p_btn_equipment_2"));
  worn.Part(BIND(_btnEquipment3, "p_btn_equipment_3"));
  // The badge lies in the same stack as the button, so hiding the stack in ShowFight takes both
  // away.
  Pane backpack = window.Stack(BIND(_backpack)).Size(100, 110).At(Edge::BottomLeft, {270, 80});
  backpack
      .IconButton(BIND(_inventroyBtn, "p_btn_inventory"), "sp_icon_dungeon_backpack", &Self::OnShowInventory)
      .Caption("id_dungeon_backpack_lowercase")
      .Grow();
  Pane note = backpack.Image(BIND(_inventoryNoteGO, "p_comp_notification"), "sp_red_point").Size(34, 34);
  note.At(Edge::TopRight, {0, 0})
      .Caption(BIND(_textInventoryNoteValue, "p_notification_value"))
      .Light()
      .Small();

  Pane corner = window.Column().At(Edge::TopRight, {16, 12}).AlignRight();
  Pane buttons = corner.Row();
  // The two buttons share one place and one handler. UpdateViewButtons shows the one for the
  // current camera mode.
  Pane view = buttons.Stack(BIND(_view, "p_view")).Size(64, 64);
  view.IconButton(BIND(_viewAutoButton, "p_btn_view_auto"), "sp_icon_dungeon_camera_follow",
                  &Self::OnViewModeClick)
      .Grow();
  view.IconButton(BIND(_viewManualButton, "p_btn_view_manual"), "sp_icon_dungeon_camera_free",
                  &Self::OnViewModeClick)
      .Grow();
  buttons.IconButton(BIND(_settings, "p_btn_settings"), "sp_icon_settings", &Self::OnSettingsClick)
      .Size(64, 64);
  corner.Part(BIND(_minimap, "p_mini_map"));

  window.Part(BIND(_skillPanel, "p_bottom_right")).At(Edge::BottomRight, {16, 16});
}

void BeastDungeonHudUIMediator::OnOpen(const BeastDungeonHudParameter& given) {
  _minimap->Show(given.dungeonMediator);
  ShowProgress();
  ShowSquad();
  UpdateEquip();
  _playerHud->Initialize();
  // The HUD starts with the layout for exploring; the battle events below change it.
  ShowFight(false);
  UpdateViewButtons();
  // Without a backpack the count is 0, which hides the badge.
  const auto& backpack = ModuleRefer::BeastDungeonModule().Backpack();
  UpdateInventoryNotify(backpack ? backpack->EquipData().NewItemsCount() : 0);
  UpdateScore();

  Listen().Event<DungeonSkillUse>(&Self::OnSkillUse);
  Listen().Event(EventConstant::BEAST_DUNGEON_EQUIP_CHANGED, &Self::UpdateEquip);
  Listen().Event<DungeonSkillExploreRoom>([this](const DungeonSkillExploreRoom& found) {
    _minimap->ExploreRoom(found.RoomIndex, found.OpenBigMap);
  });
  Listen().Event<DungeonSkillFindRoom>(
      [this](const DungeonSkillFindRoom& wanted) { _minimap->FindRoomByType(wanted.RoomType); });
  // During a fight the health comes from the battle controller, which holds both the current and
  // the highest value.
  Listen().Event(EventConstant::DUNGEON_PLAYER_HUD, [this] {
    const auto& fight = DungeonBattleController::Instance();
    _playerHud->SetHealthNumber(fight.Hp, fight.MaxHp);
  });
  Listen().Event(EventConstant::BEAST_DUNGEON_BACKPACK_NEW_ITEMS, [this] {
    UpdateInventoryNotify(ModuleRefer::BeastDungeonModule().Backpack()->EquipData().NewItemsCount());
  });
  Listen().Event(EventConstant::BEAST_DUNGEON_BATTLE_START, [this] { ShowFight(true); });
  Listen().Event(EventConstant::BEAST_DUNGEON_BATTLE_END, [this] { ShowFight(false); });
  Listen().On(DBRefer::BeastDungeonDatabase().OnChanged, &Self::OnBeastDungeonChanged);
  Listen().On(DBRefer::DungeonPackageDatabase().OnBatchChanged, &Self::UpdateScore);
  Listen().On(DBRefer::BeastDatabase().OnChanged,
              [this](const BeastPointer& beast) { _skillPanel->OnDungeonCellChanged(*beast); });
  // The panel has no frame listener of its own here: this call drives it, and through it the
  // cool-downs of the battle slots, which would otherwise stand still.
  Listen().EveryFrame([this](float delta) { _skillPanel->OnTick(delta); });
}

void BeastDungeonHudUIMediator::OnClose() {
  // The counterpart of Show in OnOpen.
  _minimap->Release();
}

void BeastDungeonHudUIMediator::ShowProgress() {
  const auto run = DBRefer::DungeonDatabase().GetMyDungeon(Secret());
  // Without a run there is no difficulty to ask for, and the null check below covers both cases.
  // The text then stays as it was; otherwise it ends in the floor and the number of levels, such
  // as "2/5".
  const auto* difficulty =
      run ? ModuleRefer::BeastDungeonModule().GetDungeonDifficult(run->i_difficult) : nullptr;
  if (difficulty != nullptr) {
    _chapterText->SetText(Utils::I18N("id_dungeon_progress") + ": " + std::to_string(run->dungeon_floor) +
                          "/" + std::to_string(difficulty->GetLevelCount()));
  }
}

void BeastDungeonHudUIMediator::ShowSquad() {
  _beastIcons->Clear();
  const auto squad = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(Secret());
  // Slots count from 1, and a missing squad ends the loop before its first turn. An id of 0 or
  // less is an empty slot and adds no icon, so with slots 1 and 3 taken, two icons stand side by
  // side.
  for (int32_t slot = 1; squad && slot <= 3; ++slot) {
    if (const int64_t beast = squad->GetSlot2BeastMap().Get(slot); beast > 0) {
      _beastIcons->Add<BeastIconComponent>().SetDungeonData(
          Beasts::Own(beast), Weakly<const BeastPointer&>(this, &Self::OnBeastClick));
    }
  }
}

void BeastDungeonHudUIMediator::UpdateEquip() {
  // Each button has its fixed type, in the order weapon, armor, gadget. Without equipment data the
  // slots keep what they showed.
  if (const auto& worn = ModuleRefer::BeastDungeonModule().EquipData()) {
    using Type = DungeonItemConfigCell::ItemType;
    _btnEquipment1->Show(worn->GetItem(Type::Weapon));
    _btnEquipment2->Show(worn->GetItem(Type::Armor));
    _btnEquipment3->Show(worn->GetItem(Type::Gadget));
  }
}

void BeastDungeonHudUIMediator::UpdateViewButtons() {
  // The visible button tells the current mode, not the one a tap leads to. The minimap is told as
  // well, so that it and the buttons agree.
  if (const auto* scene = SceneRefer::BeastDungeonScene()) {
    SetVisible(_viewAutoButton, scene->IsFollowCamera());
    SetVisible(_viewManualButton, !scene->IsFollowCamera());
    _minimap->SetIsFollowCamera(scene->IsFollowCamera());
  }
}

// The number is written even for 0, but the badge shows only from 1 upwards.
void BeastDungeonHudUIMediator::UpdateInventoryNotify(int32_t count) {
  _textInventoryNoteValue->SetText(AmountFormat::Whole(count));
  SetVisible(_inventoryNoteGO, count > 0);
}

void BeastDungeonHudUIMediator::UpdateScore() {
  // Only the row of points depends on the kind of run; the score is written either way.
  SetVisible(_points, Secret() == 0);
  _scoreText->SetText(AmountFormat::Whole(ModuleRefer::BeastDungeonModule().GetRealTimeScore()));
}

// Exploring and fighting exclude each other: a fight swaps the skill panel's mode and hides the
// minimap, the backpack and the camera buttons, and its end brings them back.
void BeastDungeonHudUIMediator::ShowFight(bool isFighting) {
  _skillPanel->ChangeMode(isFighting ? DungeonSkillPanel::Mode::Battle : DungeonSkillPanel::Mode::Explore);
  SetVisible(_minimap, !isFighting);
  SetVisible(_backpack, !isFighting);
  SetVisible(_view, !isFighting);
}

void BeastDungeonHudUIMediator::OnSkillUse(const DungeonSkillUse& use) {
  auto& skills = Given().dungeonMediator->DungeonSkillManager();
  // Item ids start at 1. An exploration slot sends -1 and lands in UseSkill, while an id such as
  // 12 uses the skill of that item.
  if (use.ItemID < 1) {
    skills.UseSkill(use.SkillId);
  } else {
    skills.UseItemSkill(use.SkillId, use.ItemID);
  }
}

// Refreshes what the dungeon's record can change during a run: score, player and skill charges.
// The chapter and the squad's icons are filled in OnOpen only.
void BeastDungeonHudUIMediator::OnBeastDungeonChanged() {
  UpdateScore();
  _playerHud->Initialize();
  _skillPanel->UpdateExploreSkillState();
}

void BeastDungeonHudUIMediator::OnViewModeClick() {
  if (auto* scene = SceneRefer::BeastDungeonScene()) {
    // Kept from before the switch, because the scene then reports the new mode. If the camera was
    // following, the toast announces the free view.
    const bool wasFollowing = scene->IsFollowCamera();
    scene->SetIsFollowCamera(!wasFollowing);
    UpdateViewButtons();
    Toast(wasFollowing ? "toast_dungeon_pov_free" : "toast_dungeon_pov_follow");
  }
}

void BeastDungeonHudUIMediator::OnShowInventory() {
  // Opening the backpack counts as having seen the new items. The badge returns with the next
  // event that reports some.
  SetVisible(_inventoryNoteGO, false);
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  // The score field carries the run's coins here, not the points shown in the HUD.
  Open<BeastDungeonBackpackUIMediator>({.data = dungeon.Backpack(), .score = dungeon.GetCoins(Secret())});
}

// Takes no beast, so each icon in the row opens the same window for the whole squad.
void BeastDungeonHudUIMediator::OnBeastClick() {
  Open<BeastDungeonAssignUIMediator>(
      {.slot = -1, .title = Utils::I18N("id_uppercase_beast_squad"), .secret = Secret()});
}
