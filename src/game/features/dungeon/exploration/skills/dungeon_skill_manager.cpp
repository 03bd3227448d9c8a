// Sets the skills up and runs the one that is used.
#include "game/features/dungeon/exploration/skills/dungeon_skill_manager.h"

#include "data/config/dungeon_monster.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/exploration/cut_scene_manager.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/player/player_module.h"

// Keeps one skill object for each usable skill row and runs one of them at a time. Beast skills
// come from the squad's slots, item skills from the backpack and from its later additions. Use
// either starts an order or puts it in _waiting; Tick drives the current skill and, when there is
// none, tries the next order. Init and Release belong together, as the ticker and the listener
// last until Release.
void DungeonSkillManager::Init() {
  GameFacade::Instance().AddTicker(this);
  _listeners.On(DBRefer::DungeonPackageDatabase().OnAdd,
                [this](const std::shared_ptr<DungeonPackageDatabaseCell>& cell) { OnDungeonItemAdd(*cell); });
  InitSkills();
}

void DungeonSkillManager::InitSkills() {
  InitBeastSkills();
  for (const auto* cell : DBRefer::DungeonPackageDatabase().Rows()) OnDungeonItemAdd(*cell);
}

void DungeonSkillManager::InitBeastSkills() {
  const auto progress =
      DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(_mediator.DungeonGrid().DungeonData().isSecret);
  // Only the beasts' skills are given up here; InitSkills still goes on to the items.
  if (!progress) {
    NLogger::Error("beast_dungeon is null");
    return;
  }
  for (const auto& [slot, beast] : progress->GetSlot2BeastMap()) {
    const auto beastId = static_cast<int32_t>(beast);
    // A slot with an id of 0 or less holds no beast.
    if (beastId <= 0) {
      continue;
    }
    for (const auto& [skillId, info] : progress->GetBeastDungeonSkills(beastId)) {
      const auto* row = ConfigRefer::DungeonSkillConfig().Find(skillId);
      auto skill = _allSkills.Get(skillId);
      // A skill that is already there is reused, so running InitSkills again changes its beast but
      // doesn't replace an object that may be in use.
      if (row && !skill) {
        skill = DungeonSkillFactory::CreateSkill(*row, false, _mediator);
      }
      if (skill) {
        skill->SetBeast(beastId);  // of two that know it the last, whose charge the skill panel shows
        _allSkills[skillId] = skill;
      }
    }
  }
}

void DungeonSkillManager::OnDungeonItemAdd(const DungeonPackageDatabaseCell& cell) {
  const auto* item = cell.uid == ModuleRefer::PlayerModule().Uid()
                         ? ConfigRefer::DungeonItemConfig().Find(cell.i_item)
                         : nullptr;
  const auto* row = item && item->ItemEffect ? item->ItemEffect2Cell() : nullptr;
  // Items with the same effect row share one skill object. Which item is spent is set for each use
  // in Start.
  if (!row || _allItemSkills.contains(row->InternalId)) {
    return;
  }
  if (const auto skill = DungeonSkillFactory::CreateSkill(*row, true, _mediator)) {
    _allItemSkills[row->InternalId] = skill;
  }
}

void DungeonSkillManager::UseSkill(int32_t skillId) {
  Use({_allSkills.Get(skillId)});
}

void DungeonSkillManager::UseItemSkill(int32_t skillId, int32_t itemId) {
  Use({_allItemSkills.Get(skillId), itemId});
}

void DungeonSkillManager::Use(Order order) {
  if (!order.skill) {
    return;
  }
  // A second tap on the running beast skill is dropped, but an item may be queued while it is in
  // use. With item 7 running, the next tap puts it in _waiting, and a third finds an equal order
  // there and is dropped.
  const bool isSecondTap = order.itemId < 1 && order.skill == _currentSkill;
  if (!_currentSkill) {
    Start(order);
  } else if (!isSecondTap && std::ranges::find(_waiting, order) == _waiting.end()) {
    _waiting.push_back(std::move(order));
  }
}

void DungeonSkillManager::Start(const Order& order) {
  SkillInUsing = true;
  // Set before the skill starts, because a first step may cancel at once and clear it through
  // OnSkillCancel. Set afterwards, it would name a skill that is already over.
  _currentSkill = order.skill;
  RaiseEvent(StartEvent);
  // The steps read ItemID to tell an item from a beast's skill, so it must be in place before they
  // start.
  order.skill->ItemID = order.itemId;
  order.skill->Start();
}

bool DungeonSkillManager::IsLeft(const Order& order) const {
  const int32_t isSecret = _mediator.DungeonGrid().DungeonData().isSecret;
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  if (order.itemId > 0) {
    return DBRefer::DungeonPackageDatabase().Any([&](const DungeonPackageDatabaseCell& stack) {
      return stack.uid == uid && stack.is_secret == isSecret && stack.i_item == order.itemId &&
             stack.quantity > 0;
    });
  }
  const auto progress = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(isSecret);
  const auto& row = order.skill->Config();
  // The charge must cover the whole cost: with a cost of 100, a charge of 80 drops the order.
  return progress && progress->GetSkillCharge(order.skill->BeastID(), row.InternalId) >= row.Charge;
}

void DungeonSkillManager::StartNext() {
  // A battle throws away what waits, whereas the conditions below only put it off to a later tick.
  if (DungeonMediator::IsInBattle()) {
    _waiting.clear();
  }
  // The skill before may have opened the big map, which would cover the places that the player is to tap.
  const bool isViewCovered =
      UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup);
  if (_waiting.empty() || isViewCovered || _mediator.IsAnythingWaiting() ||
      _mediator.cutSceneManager().IsPlaying()) {
    return;
  }
  const Order next = std::move(_waiting.front());
  // Taken out before the start, so that a handler may add orders meanwhile without touching the
  // one in hand.
  _waiting.erase(_waiting.begin());
  // An order that is used up is simply dropped, and the one after it is looked at in the next
  // tick.
  if (IsLeft(next)) {
    Start(next);
  }
}

void DungeonSkillManager::FinishSkill() {
  // Otherwise a later tick would start a waiting skill after the squad has been told to leave.
  _waiting.clear();
  constexpr int MostSteps = 4;  // from the server's consent on
  for (int step = 0; step < MostSteps && _currentSkill; ++step) {
    _mediator.DungeonCruiseController().StopMove();  // ends what a beast is playing
    Tick(0);
  }
}

void DungeonSkillManager::CancelSkill() {
  // The local pointer keeps the skill at hand while its Cancel clears _currentSkill.
  if (const auto skill = _currentSkill) {
    skill->Cancel();
    OnSkillCancel();
  }
}

void DungeonSkillManager::OnSkillCancel() {
  _currentSkill = nullptr;
  SkillInUsing = false;
}

void DungeonSkillManager::Tick(float) {
  const auto skill = _currentSkill;
  if (!skill) {
    return StartNext();
  }
  skill->Update();
  // Update may have cancelled the skill, so the member is read again. After an ending the next
  // order starts in a later tick, not in this one.
  if (_currentSkill && _currentSkill->IsEnd()) {
    OnSkillCancel();
  }
}

void DungeonSkillManager::Release() {
  // The orders go first so that nothing is left to follow the cancelled skill. The skills are
  // released before the maps let go of them.
  _waiting.clear();
  CancelSkill();  // a window of its own would stay open over the city
  for (const Skills* skills : {&_allSkills, &_allItemSkills}) {
    for (const auto& [id, skill] : *skills) skill->Release();
  }
  _allSkills.clear();
  _allItemSkills.clear();
  GameFacade::Instance().RemoveTicker(this);
  _listeners.End();
}
