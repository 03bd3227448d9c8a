// The looks and buttons of a floor.
#include "game/features/hero/mine/mine_floor.h"

#include "data/config/benefits.h"
#include "data/config/hero.h"
#include "data/db/city_ext.h"
#include "data/db/research.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/parameters.h"
#include "game/features/hero/council/skill_icon.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/parts/hero_icon.h"
#include "game/features/player/player_module.h"
#include "game/ui/do_when_free.h"
#include "net/requests/beast_mine.h"

// Shows one floor of a mine as a list cell. Describe builds the panes for every state once, and
// OnFeed works out the floor's state, clears what an earlier feed left and calls the Show function
// that fits. OnTick then keeps countdowns, skill marks and buttons current between feeds, going by
// the _floorState that OnFeed stored. Clicks open windows or send requests and don't alter the
// cell's data. Unlocking and Unlocked need floorData to be set, as their code reads it without a
// test.
REGISTER_PART(HeroMineFloor);

namespace {

HeroMineModule& Mine() {
  return ModuleRefer::HeroMineModule();
}

std::string BenefitName(const char* id) {
  const auto* benefit = ConfigRefer::BenefitsConfig().Find(id);
  return benefit ? benefit->LocName() : "";
}

}  // namespace

int64_t HeroMineUtils::SecondsUntil(int64_t time) {
  return time - ServerTime::Now();
}

std::string HeroMineUtils::GetStringWithGreenAdditive(double baseValue, double additive) {
  const engine::Color green(0, 1, 0);
  return AmountFormat::Shortest(baseValue) + BrimGUIUtils::GetColoredText(green, "+") +
         BrimGUIUtils::GetColoredText(green, AmountFormat::Shortest(additive));
}

// Splits a speed above the usual one: 200 against 160 reads as 160 plus a green 40. A speed at or
// below the usual one is written whole and unmarked.
std::string HeroMineUtils::SpeedText(double speed, double usual) {
  return Utils::I18N(
      "hero_mine_speed_hour", "0",
      speed > usual ? GetStringWithGreenAdditive(usual, speed - usual) : AmountFormat::Shortest(speed));
}

std::string HeroMineUtils::SpeedText(double speed) {
  // Compared with itself, a speed never exceeds the usual one, so nothing turns green.
  return SpeedText(speed, speed);
}

void HeroMineFloor::Describe(WindowDescription<Self>& cell) {
  Pane floor = cell.Size(0, 178).Row().On("sp_hero_mine_floor").Light().Name("p_mine_floor").Spacing(10);
  floor.Image(BIND(_speedUpEffect), "sp_hero_mine_lamp").Size(52, 52).At(Edge::TopLeft, {4, 4});
  Pane name = floor.Column().Size(150, 0).Centered();
  name.Heading(BIND(_floorText));
  Pane growth = name.States(BIND(_growth)).Size(0, 112);
  // The panes of this switch follow the order of Growth. This empty one stands for None and keeps
  // the others at their places.
  growth.Column();
  Pane upgrade = growth.Column().Spacing(4);
  upgrade.Text(BIND(_mineFloorLevel)).Small();
  upgrade.Button(BIND(_upgradeBtn, "p_btn_upgrade"), "id_uppercase_upgrade", &Self::OnUpgradeClick)
      .Green()
      .Size(146, 78)
      .Detail("sp_icon_resource_beast_mine", BIND(_upgradeValue));
  growth.Column().Text("hero_mine_max_level").Small();

  // The five panes below must be added in the order of Case, since Show picks them by that value:
  // locked, closed, unlocking, empty, led. A new case needs its pane at the same place in both.
  Pane cases = floor.States(BIND(_cases)).Share(5).Size(0, 160);
  Pane locked = cases.Row();
  locked.Image("sp_icon_lock").Size(64, 64);
  locked.Paragraph("hero_mine_floor_locked").Lines(3);
  locked.Button("id_uppercase_go_to", &Self::OnGoto).Name("p_btn_goto").Size(130, 56);
  Pane closed = cases.Column().Centered();
  closed.Space();
  closed.Amount("sp_icon_time", BIND(_unlockNeedTime)).Fit();
  closed.Button(BIND(_unlockBtn, "p_btn_unlock"), "id_uppercase_unlock", &Self::OnUnlockClick)
      .Green()
      .Size(190, 82)
      .Detail("sp_icon_resource_beast_mine", BIND(_unlockCost));
  closed.Space();
  Pane unlocking = cases.Column().Centered();
  unlocking.Space();
  unlocking.Text("hero_mine_unlocking");
  unlocking.Text(BIND(_unlockingTime)).Bold().Large();
  unlocking.Space();
  Pane empty = cases.Column().Centered().OnClick(&Self::OnHeroClicked).Name("p_btn_supervisor");
  Pane plus = empty.Image("sp_hero_seat_empty").Size(112, 112);
  plus.Cover({}, "sp_glow").Tinted({1, 0.78f, 0.3f, 0.45f});  // it waits for somebody
  plus.Badge(BIND(_supervisorRedPoint));
  empty.Text("hero_mine_no_supervisor").Small();
  Pane led = cases.Row().Spacing(6);
  Pane hero = led.Column().Centered().Size(130, 0).Spacing(2);
  hero.Part(BIND(_heroIcon)).Size(112, 112);
  hero.Text(BIND(_heroName)).Bold();
  Pane skill = led.Column().Centered().Spacing(2);
  Pane use = skill.Stack().Size(118, 118);
  use.Part(BIND(_heroSkillIcon, "p_hero_skill")).Grow();
  use.Image(BIND(_needAssignEffect), "sp_hero_mine_attention").Size(36, 36).At(Edge::TopRight, {0, -4});
  skill.Text(BIND(_skillUsetime)).Small();

  // Despite its name, _supervisorInfo is the column of speeds. It stays visible without a
  // supervisor and is hidden on locked floors.
  Pane speeds = floor.Column(BIND(_supervisorInfo)).Share(5).Small();
  // An empty binding marks a piece that is never changed later. The first two labels have no key
  // because OnFeed writes the benefits' names there, while the third has a fixed key and no
  // binding.
  const auto figure = [&](const char* sprite, Binding icon, Binding label, const char* key, Binding value) {
    Pane line = speeds.Row().Spacing(6);
    line.Image(std::move(icon), sprite).Size(30, 30);
    line.Text(std::move(label), key);
    line.Text(std::move(value)).Bold().AlignRight();
  };
  speeds.Space();
  figure("sp_icon_hero_mine_1", BIND(_pickaxe), BIND(_digSpeedTxt), "", BIND(_digSpeedValue));
  figure("sp_icon_hero_mine_cart", {}, BIND(_transSpeedTxt), "", BIND(_transSpeedValue));
  figure("sp_icon_resource_beast_mine", {}, {}, "hero_mine_output", BIND(_outputValue));
  speeds.Space();
}

void HeroMineFloor::OnFeed(const HeroMineFloorCellData& floor) {
  // The lamp lies outside the switched panes, and ShowSupervisor returns before touching it when
  // nobody leads the floor. Without this reset it would go on shining from an earlier feed.
  SetVisible(_speedUpEffect, false);
  SetVisible(_skillUsetime, false);
  // Undoes what ShowLocked hides.
  SetVisible(_supervisorInfo, true);
  // Only ShowGrowth, which runs for unlocked floors, picks another pane here.
  _growth->Show(Growth::None);
  _digSpeedTxt->SetText(BenefitName("prop_mine_excavate_speed_base_value"));
  _transSpeedTxt->SetText(BenefitName("prop_mine_transport_speed_base_value"));
  _heroSkillIcon->SetGray(false);
  _floorText->SetText(Utils::I18N("hero_mine_floor_num", "0", floor.floor));

  // A floor without data gets 0, which matches neither of the two statuses.
  const int32_t status = floor.floorData ? floor.floorData->status : 0;
  // A state given by whoever feeds the cell goes before the data. With None given, status 1
  // becomes Unlocking, 2 becomes Unlocked, and anything else stays None.
  _floorState = floor.floorState != MineFloorState::None ? floor.floorState
                : status == UnlockingFloor               ? MineFloorState::Unlocking
                : status == UnlockedFloor                ? MineFloorState::Unlocked
                                                         : MineFloorState::None;
  // Stands before the switch because its cases return. It also stops the swing when the cell
  // passes from an unlocked floor to another state.
  SetDigging(_floorState == MineFloorState::Unlocked);
  switch (_floorState) {
    case MineFloorState::Locked:
      return ShowLocked();
    case MineFloorState::CanUnlock:
      return ShowCanUnlock();
    case MineFloorState::Unlocking:
      return ShowUnlocking();
    case MineFloorState::Unlocked:
      return ShowUnlocked();
    case MineFloorState::None:
      // No pane has this index, so none of the cases shows.
      return _cases->Show(-1);
  }
}

// OnFeed passes only whether the floor is unlocked, so the pickaxe swings there with or without a
// supervisor.
void HeroMineFloor::SetDigging(bool isDigging) {
  const auto turn = [this](float angle) { _pickaxe->Place().SetLocalRotation(engine::Euler({0, 0, angle})); };
  if (!isDigging) {
    _digging.Stop();
    // Stopping leaves the pickaxe at whatever angle it had reached, so it is set straight.
    turn(0);
  } else if (!_digging.IsPlaying()) {
    // Runs only when no swing is under way: a new feed of the same floor doesn't throw the pickaxe
    // back to its starting angle.
    _digging = engine::TweenValue(this, -25, 25, 0.45f, turn)
                   .SetEase(engine::Ease::InQuad)
                   .SetLoops(-1, engine::Tween::Loop::Yoyo);
  }
}

void HeroMineFloor::ShowLocked() {
  _cases->Show(Case::Locked);
  SetVisible(_supervisorInfo, false);
}

void HeroMineFloor::ShowCanUnlock() {
  _cases->Show(Case::CanUnlock);
  // Level 1 is the one that opens the floor.
  const int32_t cost = Mine().GetUnlockNeedCost(Item().floor, 1);
  _unlockNeedTime->SetText(Utils::FormatSimpleTime(Mine().GetUnlockNeedTime(Item().floor)));
  _unlockCost->SetText(AmountFormat::Whole(cost));
  // Compares with what is collected plus what still lies in the mines. If it falls short now,
  // OnTick enables the button once enough has come in.
  BrimGUIUtils::ButtonEnable(*_unlockBtn, Mine().GetCurrentBeastMineRes() >= cost);
  SetBaseSpeed();
}

void HeroMineFloor::ShowUnlocking() {
  _cases->Show(Case::Unlocking);
  SetBaseSpeed();
  // Writes the remaining time at once. Otherwise the text of an earlier feed would stand there
  // until the next tick.
  OnTick();
}

void HeroMineFloor::ShowUnlocked() {
  ShowGrowth();
  ShowSupervisor();
  UpdateSpeed();
  // Comes last, as it works on what ShowSupervisor has just set: it fills in the skill's countdown
  // and decides whether the mark on the skill shows.
  OnTick();
}

void HeroMineFloor::ShowGrowth() {
  const int32_t level = Item().floorData->level;
  // At the highest level there is no next price to look up, so the button gives way to a plain
  // text.
  if (level >= Mine().GetMaxMineLevel()) {
    return _growth->Show(Growth::MaxLevel);
  }
  // The price is that of the level to be reached: a floor at level 3 shows the cost of level 4.
  const int32_t cost = Mine().GetUnlockNeedCost(Item().floor, level + 1);
  _growth->Show(Growth::Upgrade);
  _mineFloorLevel->SetText(Utils::I18N("hero_mine_level_num", "0", level));
  _upgradeValue->SetText(AmountFormat::Whole(cost));
  BrimGUIUtils::ButtonEnable(*_upgradeBtn, Mine().GetCurrentBeastMineRes() >= cost);
}

void HeroMineFloor::ShowSupervisor() {
  const HeroMineFloorData& floor = *Item().floorData;
  // Needs both a skill and an end that is still ahead, as an end time alone doesn't tell that a
  // skill is there.
  const bool isActive = floor.i_hero_mine_skill >= 1 && HeroMineUtils::SecondsUntil(floor.skill_end_time) > 0;
  if (floor.supervisor_hero_id <= 0) {
    _cases->Show(Case::NotAssigned);
    // The dot calls for action only when some supervisor hero has no floor yet.
    SetVisible(_supervisorRedPoint, Mine().HaveSupervisorCanUse());
    return;
  }
  _cases->Show(Case::Assigned);
  const auto skill = std::make_shared<HeroicSkillIcon::HeroicMineSkillIconData>();
  skill->skillId = floor.i_hero_mine_skill;
  skill->cdEndAt = floor.skill_cd;
  skill->onClick = Weakly(this, &Self::OnUseHeroSkill);
  _heroSkillIcon->FeedData(skill);
  SetVisible(_speedUpEffect, isActive);
  SetVisible(_skillUsetime, isActive);
  // Grey while the skill is working. OnTick takes the grey away when its time is over.
  _heroSkillIcon->SetGray(isActive);
  // The floor's row holds only the hero's id, so picture and name come from the player's own hero
  // row.
  const auto row =
      DBRefer::HeroDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), floor.supervisor_hero_id);
  if (row) {
    const auto hero = std::make_shared<HeroicItemData>(row);
    hero->SetShowLeftCornerMark(false);
    _heroIcon->FeedData(hero);
    _heroIcon->SetClickCallback(Weakly(this, &Self::OnHeroIconClick));
    _heroName->SetText(hero->HeroConfigCell ? hero->HeroConfigCell->LocColorName() : "");
  }
}

void HeroMineFloor::SetBaseSpeed() {
  // A floor that isn't open yet has no level of its own, so the speeds of level 1 show what it
  // will do once opened.
  const MineFloorBaseSpeed speed = Mine().GetMineFloorBaseDigSpeed(Item().floor, 1);
  _digSpeedValue->SetText(HeroMineUtils::SpeedText(speed.digSpeed));
  _transSpeedValue->SetText(HeroMineUtils::SpeedText(speed.transportSpeed));
  _outputValue->SetText(HeroMineUtils::SpeedText(speed.outputSpeed));
}

void HeroMineFloor::UpdateSpeed() {
  const HeroMineFloorData& now = *Item().floorData;
  // The config speed of the floor's present level is the measure, so green shows what is added on
  // top of the level and not what upgrades brought. With 160 in the table and 200 in the row, it
  // reads 160 plus 40.
  const MineFloorBaseSpeed usual = Mine().GetMineFloorBaseDigSpeed(Item().floor, now.level);
  _digSpeedValue->SetText(HeroMineUtils::SpeedText(now.excavate_speed, usual.digSpeed));
  _transSpeedValue->SetText(HeroMineUtils::SpeedText(now.transport_speed, usual.transportSpeed));
  _outputValue->SetText(HeroMineUtils::SpeedText(now.gather_speed, usual.outputSpeed));
}

void HeroMineFloor::OnTick() {
  // A tick may find the cell without an item, and everything below reads one.
  if (!HasItem()) {
    return;
  }
  if (_floorState == MineFloorState::Unlocked) {
    const HeroMineFloorData& floor = *Item().floorData;
    // Without a supervisor the pane with the skill isn't shown, so there is nothing to update in
    // it. The mark uses the same strict cooldown test as OnUseHeroSkill, so it appears only when a
    // tap could send the request.
    if (floor.supervisor_hero_id > 0) {
      _heroSkillIcon->OnTick();
      // It marks what to tap: the skill that waits to be used.
      SetVisible(_needAssignEffect, HeroMineUtils::SecondsUntil(floor.skill_end_time) <= 0 &&
                                        HeroMineUtils::SecondsUntil(floor.skill_cd) < 0);
    }
    if (floor.i_hero_mine_skill > 0) {
      const int64_t left = HeroMineUtils::SecondsUntil(floor.skill_end_time);
      _skillUsetime->SetText(
          Utils::I18N("hero_mine_skill_time_remaining", "0", Utils::FormatSimpleTime(left)));
      // The skill ran out between two feeds. This takes back what ShowSupervisor turned on, and
      // hides the text just written, which would count below zero from here on.
      if (left <= 0) {
        SetVisible(_speedUpEffect, false);
        SetVisible(_skillUsetime, false);
        _heroSkillIcon->SetGray(false);
      }
    }
    EnableWhenAffordable(_upgradeBtn, floor.level + 1);
  } else if (_floorState == MineFloorState::Unlocking) {
    // The end may pass before new data arrives. The countdown then rests at 0 instead of going
    // negative.
    _unlockingTime->SetText(Utils::FormatSimpleTime(
        std::max<int64_t>(0, HeroMineUtils::SecondsUntil(Item().floorData->unlock_end_time))));
  } else if (_floorState == MineFloorState::CanUnlock) {
    EnableWhenAffordable(_unlockBtn, 1);
  }
}

/// Between two refreshes the mines only bring more.
void HeroMineFloor::EnableWhenAffordable(const Ref<engine::Button>& button, int32_t level) {
  // The button is asked first, which spares adding up the mines at every tick once it is enabled.
  // This only ever enables: at a price of 500 the button wakes when the sum reaches 500, and a
  // later feed decides afresh.
  if (!button->IsEnabled() &&
      Mine().GetCurrentBeastMineRes() >= Mine().GetUnlockNeedCost(Item().floor, level)) {
    BrimGUIUtils::ButtonEnable(*button, true);
  }
}

// Reached from the empty seat, so there is no cooldown to wait for as in OnHeroIconClick.
void HeroMineFloor::OnHeroClicked() {
  Open<HeroMineAssignUIMediator>(
      {.mineIndex = Item().mineIndex, .floorIndex = Item().floor, .assignFloor = true});
}

void HeroMineFloor::OnHeroIconClick() {
  // A supervisor can't be exchanged while his skill cools down. The very second in which it ends
  // still counts as cooling, in line with the tests for using the skill.
  if (HeroMineUtils::SecondsUntil(Item().floorData->skill_cd) >= 0) {
    return Toast("toast_hero_mine_skill_in_cooldown");
  }
  Open<HeroMineAssignUIMediator>(
      {.mineIndex = Item().mineIndex, .floorIndex = Item().floor, .assignFloor = true});
}

/// An order under way may put another supervisor there, whose skill does something else and waits longer.
void HeroMineFloor::OnUseHeroSkill() {
  // Mine, floor and skill are copied at the tap, because the cell may show another floor by the
  // time this runs.
  DoWhenFree(_heroSkillIcon, [mine = Item().mineIndex, number = Item().floor,
                              skill = Item().floorData->i_hero_mine_skill, icon = _heroSkillIcon] {
    // Looks the floor up again instead of using the data from the tap. If it is gone, has another
    // skill or is cooling down, the tap lapses without a message.
    const auto floor = Mine().GetFloorData(mine, number);
    if (floor && floor->i_hero_mine_skill == skill && HeroMineUtils::SecondsUntil(floor->skill_cd) < 0) {
      SendRequest(BeastMineUseSupervisorSkillParameter(mine, number), icon);
    }
  });
}

void HeroMineFloor::OnUpgradeClick() {
  // The price isn't tested here. ShowGrowth and OnTick see to it that the button is enabled only
  // when the sum suffices.
  Mine().UpgradeFloor(Item().mineIndex, Item().floor, _upgradeBtn);
}

void HeroMineFloor::OnUnlockClick() {
  const auto above = Mine().GetFloorData(Item().mineIndex, Item().floor - 1);
  // Floors open one at a time: while the one above is still being opened, the player gets a
  // message instead. Floor 1 asks for floor 0, which doesn't exist as numbering starts at 1, so
  // the null lets it through.
  if (above && above->status == UnlockingFloor) {
    return Toast("beast_pit_previous_fl_need_unlock");
  }
  Mine().UnlockFloor(Item().mineIndex, Item().floor, _unlockBtn);
}

void HeroMineFloor::OnGoto() {
  Open<BeastMilitaryRankUIMediator>();
}
