// What a tap on the throne or on one of its towers offers.
#include "data/db/user_info.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/map_actions/processors/tile_processor.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/features/throne/wonders/wonder_tower_module.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"

namespace {

constexpr const char* ALLIANCE_REQUIRED = "toast_alliance_must_join_tip";
constexpr const char* ID_UNOPEN = "toast_throne_first_defeat_occupants_tip";
constexpr const char* ATTACKTIMES_REQUIRED = "toast_throne_first_insufficient_attacks";

using Action = void (ContestedSiteModule::*)(const ContestedSiteModule::Tile&);

// What a site is to this player: its own state, refined during a fight by who holds it, and set
// apart when it lies in another kingdom.
enum class Status {
  None,
  Unopen,
  MonsterOccupy,
  NotOccupy,
  EnemyOccupy,
  AllianceOccupy,
  SelfOccupy,
  Protected,
  UnLock,
  OtherKingdom,
  OtherKingdomNone
};

// Answers None until both the site and the player's own data are there, since the kingdoms cannot
// be compared without them.
Status GetStatus(const ContestedSite* site) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (site == nullptr || !player.UserInfo()) return Status::None;
  using enum ContestedSite::State;
  const auto state = site->state();
  // Decided before the switch, so a foreign site is never judged by its owner. It matters only
  // whether it is fought over or protected, or neither.
  if (site->KId() != player.UserInfo()->kid) {
    return state == fighting || state == protecte ? Status::OtherKingdom : Status::OtherKingdomNone;
  }
  switch (state) {
    case unOpen:
      return Status::Unopen;
    case protecte:
      return Status::Protected;
    case monster_occupied:
      return Status::MonsterOccupy;
    case unlock:
      return Status::UnLock;
    case fighting:
      // The order counts. An unheld site is ruled out first, and the player's own hold is tested
      // before the alliance's, as it would match both. For player 7 of alliance 3: owner 7 is
      // SelfOccupy, owner 9 of alliance 3 is AllianceOccupy, owner 9 of alliance 5 is EnemyOccupy.
      return site->OwnerAllianceId() <= 0                     ? Status::NotOccupy
             : site->OwnerUid() == player.Uid()               ? Status::SelfOccupy
             : site->OwnerAllianceId() == player.AllianceID() ? Status::AllianceOccupy
                                                              : Status::EnemyOccupy;
    default:
      return Status::None;
  }
}

// Not a silent query: it shows a toast when the answer is yes, so it belongs in the handler of a
// press and not in the building of a menu.
bool NoAllince() {
  const bool isMissing = !ModuleRefer::PlayerModule().IsInAllince();
  if (isMissing) Toast(ALLIANCE_REQUIRED);
  return isMissing;
}

// Reads First as the number of attacks left, and like NoAllince tells the player why nothing
// happens.
bool NoAttackTimes() {
  const bool isSpent = ModuleRefer::WonderModule().GetAttackTimesInfo().First <= 0;
  if (isSpent) Toast(ATTACKTIMES_REQUIRED);
  return isSpent;
}

}  // namespace

/// The module and the button about the state are what sets the throne and its towers apart.
class ContestedSiteProcessor : public IKingdomTileEventProcessor {
 protected:
  // Keeps the pointer without copying the text, so the name must live as long as the processor;
  // both subclasses pass a constant.
  explicit ContestedSiteProcessor(const char* stateButton) : _stateButton(stateButton) {}
  virtual ContestedSiteModule& House() const = 0;

  Status StatusOf(const TappedTile& tile) const {
    // The temporary shared pointer lives until GetStatus has returned, and the Status it returns
    // refers to nothing in the site.
    return GetStatus(tile.row ? House().SiteOn(*tile.row).get() : nullptr);
  }

  // The button's handler captures this processor and finds the module at the moment of the press.
  // The row may be null then, which the module's handlers check for themselves.
  void Add(TileMenu& menu, const char* button, Action action) const {
    menu.Add(button, [this, action](const TappedTile& tile) { (House().*action)(tile.row); });
  }
  void AddForAllies(TileMenu& menu, const char* button, Action action) const {
    // Membership is checked on the press, so the button is offered to everybody and a player
    // without an alliance learns what is needed.
    menu.Add(button, [this, action](const TappedTile& tile) {
      if (!NoAllince()) (House().*action)(tile.row);
    });
  }
  void AddHunt(TileMenu& menu, const char* button, Action action) const {
    menu.Add(button, [this, action](const TappedTile& tile) {
      // The short circuit keeps it to one toast: a player with neither alliance nor attacks left
      // hears about the alliance alone.
      if (!NoAllince() && !NoAttackTimes()) (House().*action)(tile.row);
    });
  }
  void AddState(TileMenu& menu) const { Add(menu, _stateButton, &ContestedSiteModule::OnShowState); }

  virtual void AddEvent(TileMenu& menu, const char* button) const = 0;
  virtual void AddReinforce(TileMenu& menu) const = 0;

  // Serves sites held by monsters, throne and towers alike; the subclass decides through AddEvent
  // whether the middle button asks for an alliance.
  void AddMonster(TileMenu& menu) const {
    AddHunt(menu, CircleButtonNameConst::KINGDOM_WAR_ATTACK_CLAW, &ContestedSiteModule::OnAttackMonster);
    AddEvent(menu, CircleButtonNameConst::KINGDOM_WAR_ATTACK_BOSS_CONTENT);
    AddHunt(menu, CircleButtonNameConst::KINGDOM_WAR_RALLY_CLAW, &ContestedSiteModule::OnRallyMonster);
  }

  // Expects one of the four statuses of a fight. The unheld and enemy cases return early, so
  // whatever follows them concerns a site held by the player or his alliance.
  void AddFight(const TappedTile& tile, TileMenu& menu, Status status) const {
    using Module = ContestedSiteModule;
    AddState(menu);
    if (status == Status::NotOccupy) {
      AddForAllies(menu, CircleButtonNameConst::KINGDOM_SLOT_OCCUPY, &Module::OnOccupy);
      return AddForAllies(menu, CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_RALLY, &Module::OnRally);
    }
    if (status == Status::EnemyOccupy) {
      AddForAllies(menu, CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_SCOUT, &Module::OnScout);
      AddForAllies(menu, CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_ATTACK, &Module::OnAttack);
      return AddForAllies(menu, CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_RALLY, &Module::OnRally);
    }
    AddForAllies(menu, CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_INFO, &Module::OnShowInfo);
    if (status == Status::SelfOccupy) {
      AddForAllies(menu, CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_CALLBACK, &Module::OnRecall);
    }
    // The row can be dereferenced because StatusOf gives None without one, and None does not lead
    // here. Asking now lets the capacity arrive before the player presses the button to reinforce,
    // where OnJoin uses it as a limit.
    House().GetInfo(*tile.row);  // how many troops find room there
    AddReinforce(menu);
  }

 private:
  const char* _stateButton;
};

// The throne itself. Compared with a tower it offers an introduction before opening and hunts
// during protection.
class KingdomWonderProcessor : public ContestedSiteProcessor {
 public:
  KingdomWonderProcessor() : ContestedSiteProcessor(CircleButtonNameConst::KINGDOM_WAR_THRONE_STATE) {}

  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_THRONE_CLICK);
    TileMenu menu(tile);
    const Status status = StatusOf(tile);
    switch (status) {
      // A foreign throne that is neither fought over nor protected offers no buttons, but the menu
      // is still returned.
      case Status::OtherKingdomNone:
        break;
      case Status::Unopen:
        menu.Add(CircleButtonNameConst::KINGDOM_ALLIANCE_BUILDING_VIEW, &OnShowIntro);
        break;
      case Status::MonsterOccupy:
        AddMonster(menu);
        break;
      // The two hunts run the same actions and checks as in AddMonster, under other button names.
      case Status::Protected:
        AddState(menu);
        AddEvent(menu, CircleButtonNameConst::KINGDOM_WAR_ATTACK_DAILY_BOSS_CONTENT);
        AddHunt(menu, CircleButtonNameConst::KINGDOM_WAR_ATTACK_MONSTER,
                &ContestedSiteModule::OnAttackMonster);
        AddHunt(menu, CircleButtonNameConst::KINGDOM_WAR_RALLY_MONSTER, &ContestedSiteModule::OnRallyMonster);
        break;
      case Status::NotOccupy:
      case Status::EnemyOccupy:
      case Status::AllianceOccupy:
      case Status::SelfOccupy:
        AddFight(tile, menu, status);
        break;
      // Takes None, UnLock and OtherKingdom, which get the state button alone.
      default:
        AddState(menu);
    }
    return menu.Buttons();
  }

 private:
  ContestedSiteModule& House() const override { return ModuleRefer::WonderModule(); }
  void AddEvent(TileMenu& menu, const char* button) const override {
    AddForAllies(menu, button, &ContestedSiteModule::OnShowActivityInfo);
  }
  void AddReinforce(TileMenu& menu) const override {
    // OnReinforce wants a callback as well and so does not fit Action; the lambda supplies an
    // empty one.
    menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_REINFORCE,
             [this](const TappedTile& tile) { House().OnReinforce(tile.row, {}); });
  }
  static void OnShowIntro(const TappedTile&) {
    ShowMessage("id_uppercase_institute", "event_throne_first_new_description");
  }
};
REGISTER_TILE_PROCESSOR(KingdomWonderProcessor, TileType::Wonder);

// A tower. It differs from the throne in its module, its sound, and in what it offers while shut
// or protected.
class KingdomWonderTowerProcessor : public ContestedSiteProcessor {
 public:
  KingdomWonderTowerProcessor() : ContestedSiteProcessor(CircleButtonNameConst::KINGDOM_WAR_TOWER_STATE) {}

  std::optional<TileButtons> OnClick(const TappedTile& tile) override {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_THRONE_TOWER_CLICK);
    TileMenu menu(tile);
    const Status status = StatusOf(tile);
    switch (status) {
      case Status::Unopen:
        // A tower that is not open yet explains itself at once with a toast, where the throne
        // offers a button for its introduction.
        Toast(ID_UNOPEN);
        break;
      case Status::MonsterOccupy:
        AddMonster(menu);
        break;
      case Status::NotOccupy:
      case Status::EnemyOccupy:
      case Status::AllianceOccupy:
      case Status::SelfOccupy:
        AddFight(tile, menu, status);
        break;
      // Protection brings no hunts here, so a protected tower gets the same single button as one
      // in another kingdom.
      case Status::Protected:
      case Status::OtherKingdom:
        AddState(menu);
        break;
      // None, UnLock and OtherKingdomNone leave the menu empty, whereas the throne shows its state
      // for the first two.
      default:
        break;
    }
    return menu.Buttons();
  }

 private:
  ContestedSiteModule& House() const override { return ModuleRefer::WonderTowerModule(); }
  void AddEvent(TileMenu& menu, const char* button) const override {
    // Goes through the plain Add, so the activity window opens for players without an alliance
    // too, unlike at the throne.
    Add(menu, button, &ContestedSiteModule::OnShowActivityInfo);
  }
  void AddReinforce(TileMenu& menu) const override {
    menu.Add(CircleButtonNameConst::KINGDOM_CASTLE_REINFORCE, [this](const TappedTile& tile) {
      // Repeats the check of AddForAllies by hand, because OnReinforce's second parameter keeps it
      // from being passed as an Action.
      if (!NoAllince()) House().OnReinforce(tile.row, {});
    });
  }
};
REGISTER_TILE_PROCESSOR(KingdomWonderTowerProcessor, TileType::WonderTower);
