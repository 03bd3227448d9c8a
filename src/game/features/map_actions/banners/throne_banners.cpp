// The banners of the throne and its towers: who holds them, and until when.
#include "data/db/kingdom_map.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/kingdom/map_utils.h"
#include "game/features/map_actions/banners/alliance_symbol.h"
#include "game/features/map_actions/banners/map_banner.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/features/throne/wonders/wonder_tower_module.h"
#include "game/ui/kit.h"
#include "util/mesh/u2d_text_mesh.h"

namespace {

/// Shows an alliance's symbol; without an alliance it says so.
bool ShowSymbolOf(const Ref<PVPAllianceSymbol>& symbol, int64_t allianceId) {
  // An id of 0 or less stands for no alliance. The symbol is then left as it is, and the false
  // result lets the caller decide what to do with it.
  if (allianceId > 0) {
    symbol->SetSymbol(ModuleRefer::AllianceModule().GetAllianceSymbolCode(allianceId));
    // The tower banner may have hidden the symbol earlier, so setting a new one isn't enough.
    symbol->Object().SetActive(true);
  }
  return allianceId > 0;
}

/// What the banner of a contested site shows. The throne and its towers know the same states by other
/// numbers.
template <class BannerStatus>
BannerStatus StatusOf(const ContestedSite* site) {
  using enum ContestedSite::State;
  // A site without data shows nothing, and callers may rely on it: any status other than None
  // means that the pointer was not null.
  if (!site) return BannerStatus::None;
  switch (site->state()) {
    case unOpen:
      return BannerStatus::Unopen;
    case fighting:
      // The test for no owner has to come first. Otherwise an owner id of 0 could equal the id of
      // a player without an alliance and pass for his own. With owner 7, a player of alliance 7
      // gets AllianceOccupy and one of alliance 9 gets EnemyOccupy.
      return site->OwnerAllianceId() <= 0 ? BannerStatus::NotOccupy
             : site->OwnerAllianceId() == ModuleRefer::PlayerModule().AllianceID()
                 ? BannerStatus::AllianceOccupy
                 : BannerStatus::EnemyOccupy;
    case protecte:
      return BannerStatus::Protected;
    case monster_occupied:
      return BannerStatus::MonsterOccupy;
    case unlock:
      return BannerStatus::Unlock;
    default:
      return BannerStatus::None;
  }
}

}  // namespace

// Each frame UpdateStatus derives the status and the uid to show from the wonder's data, and
// SetStatus rearranges the banner when either has changed. UpdateTimer then refreshes the texts
// that run on by themselves. UpdateInfo fills in name and symbol, called by SetStatus and by the
// event for the king's alliance. All of them follow _status, so it has to be current before they
// run.
class PVPWonderBanner : public MapBanner {
 public:
  using Self = PVPWonderBanner;
  // StatusOf fills this by name and not by number, so the values may differ from those of the
  // tower banner: NotOccupy is 6 here and 5 there. NoKing isn't known to StatusOf; ParseState adds
  // it.
  enum class BannerStatus {
    None = 0,
    Unopen = 1,
    MonsterOccupy = 2,
    Unlock = 3,
    Protected = 4,
    NoKing = 5,
    NotOccupy = 6,
    AllianceOccupy = 7,
    EnemyOccupy = 8
  };
  /// Bits.
  enum ShowOption { None = 0, Player = 1, Time = 2 };

  void Release() override;
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override;
  void UpdateStatus();
  BannerStatus ParseState() const;
  void SetStatus(BannerStatus status);
  void SetShowOptions(int option);
  void ShowStatus(int option, const char* text, engine::Color color);
  void UpdateInfo();
  void UpdateTimer();

  static const WonderModule& Module() { return ModuleRefer::WonderModule(); }

  Ref<PVPAllianceSymbol> _symbol;
  Ref<engine::SceneObject> _playerGO;
  Ref<engine::SceneObject> _statusGO;
  Ref<U2DTextMesh> _textStatus;
  Ref<U2DTextMesh> _valueTime;
  Ref<U2DTextMesh> _userName;
  std::shared_ptr<WonderData> _wonder;
  BannerStatus _status = BannerStatus::None;
  // Compared on each frame to notice a new person under an unchanged status.
  int64_t _shownUid = 0;  // the king or the holder
};
REGISTER_COMPONENT(PVPWonderBanner);

void PVPWonderBanner::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("symbol", &Self::_symbol);
  type.Field("player", &Self::_playerGO);
  type.Field("status", &Self::_statusGO);
  type.Field("textStatus", &Self::_textStatus);
  type.Field("valueTime", &Self::_valueTime);
  type.Field("userName", &Self::_userName);
}

void PVPWonderBanner::Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) {
  // May be null. UpdateStatus then arrives at None with uid 0, and the banner stays hidden.
  _wonder = Module().GetWonder(row->kid);
  // Hides what an earlier wonder has left. As _status is None now, any other status counts as a
  // change in the first update, even if _shownUid still holds the same uid.
  SetStatus(BannerStatus::None);
  // The order matters: UpdateTimer chooses its texts by the _status that UpdateStatus has just
  // set.
  const auto update = [this] {
    UpdateStatus();
    UpdateTimer();
  };
  update();
  Listen().EveryFrame(update);
  // The king's name carries his alliance.
  Listen().Event(EventConstant::WONDER_KING_ALLIANCE_CHANGED, [this] { UpdateInfo(); });
}

void PVPWonderBanner::Release() {
  // Comes before _wonder is cleared: _status keeps its value here, and UpdateInfo would follow a
  // status such as Protected straight to the null pointer.
  Listen().End();
  _symbol->RemoveSymbol();
  _wonder = nullptr;
}

/// An enemy may take the throne from another one.
void PVPWonderBanner::UpdateStatus() {
  const BannerStatus status = ParseState();
  // Under protection the king counts, in the other states the current holder.
  const int64_t uid = !_wonder                              ? 0
                      : status == BannerStatus::Protected ? _wonder->KingUid()
                                                            : _wonder->OwnerUid();
  // If one enemy with uid 11 loses the throne to another with uid 12, the status stays EnemyOccupy
  // and the uid alone triggers the redraw. The exchange has to stand on the left of the ||: on the
  // right it would be skipped whenever the status differs, and the stale uid would cause a second
  // redraw on the next frame.
  if (std::exchange(_shownUid, uid) != uid || status != _status) SetStatus(status);
}

PVPWonderBanner::BannerStatus PVPWonderBanner::ParseState() const {
  const auto status = StatusOf<BannerStatus>(_wonder.get());
  // The wonder can be read without a null check, because StatusOf returns None, not Protected, for
  // a null one.
  return status == BannerStatus::Protected && _wonder->KingUid() <= 0 ? BannerStatus::NoKing : status;
}

void PVPWonderBanner::SetStatus(BannerStatus status) {
  constexpr const char* ID_PROTECTED = "id_protected_status";
  constexpr const char* ID_CHALLENGE = "id_challenge_status";
  // Set before the rest because UpdateInfo, called at the end, branches on it.
  _status = status;
  switch (status) {
    case BannerStatus::Protected:
      ShowStatus(Player | Time, ID_PROTECTED, MapUtils::PLAYER_INDICATOR_COLOR);
      break;
    case BannerStatus::NoKing:
      ShowStatus(Time, ID_PROTECTED, MapUtils::PLAYER_INDICATOR_COLOR);
      break;
    case BannerStatus::NotOccupy:
      ShowStatus(Time, ID_CHALLENGE, MapUtils::ENEMY_INDICATOR_COLOR);
      // The time field holds a fixed word here. It stays because UpdateTimer has no case for
      // NotOccupy and so doesn't write over it.
      _valueTime->SetText(Utils::I18N("id_unoccupied"));
      break;
    case BannerStatus::AllianceOccupy:
      ShowStatus(Player | Time, ID_CHALLENGE, MapUtils::ALLY_INDICATOR_COLOR);
      break;
    case BannerStatus::EnemyOccupy:
      ShowStatus(Player | Time, ID_CHALLENGE, MapUtils::ENEMY_INDICATOR_COLOR);
      break;
    // None, Unopen, MonsterOccupy and Unlock end here, and the banner shows nothing.
    default:
      SetShowOptions(None);
  }
  UpdateInfo();
}

void PVPWonderBanner::ShowStatus(int option, const char* text, engine::Color color) {
  SetShowOptions(option);
  _textStatus->SetText(Utils::I18N(text));
  _textStatus->SetColor(color);
}

void PVPWonderBanner::SetShowOptions(int option) {
  _playerGO->SetActive(option & Player);
  _valueTime->Object().SetActive(option & Time);
  // The status line goes with any option at all: for NoKing the option is Time (2), so the player
  // part is hidden while time and status line show.
  _statusGO->SetActive(option != None);
}

void PVPWonderBanner::UpdateInfo() {
  if (_status == BannerStatus::Protected) {
    // UpdateTimer paints the same text green or red while the throne is occupied, so the colour
    // has to be set back for a king.
    _userName->SetColor(MapUtils::NEUTRAL_NAME_COLOR);
    _userName->SetText(Module().GetKingDisplayText(_wonder.get(), true).value_or(""));
    ShowSymbolOf(_symbol, _wonder->KingAllianceId());
  } else if (_status == BannerStatus::AllianceOccupy || _status == BannerStatus::EnemyOccupy) {
    _userName->SetText(Module().GetOccupyOwnerDisplayText(_wonder.get()));
    ShowSymbolOf(_symbol, _wonder->OwnerAllianceId());
  }
}

void PVPWonderBanner::UpdateTimer() {
  switch (_status) {
    case BannerStatus::Protected:
    case BannerStatus::NoKing:
      _valueTime->SetColor(MapUtils::NEUTRAL_NAME_COLOR);
      return _valueTime->SetText(Module().GetProtectedTimeDisplayText(_wonder.get()));
    case BannerStatus::AllianceOccupy:
    case BannerStatus::EnemyOccupy:
      _userName->SetColor(_status == BannerStatus::AllianceOccupy ? engine::Color(0, 1, 0)
                                                                  : engine::Color(1, 0, 0));
      // Written on each frame, so a changed name shows up although neither status nor uid has
      // changed.
      _userName->SetText(Module().GetOccupyOwnerDisplayText(_wonder.get()));
      _valueTime->SetColor(Module().GetOccupyTimeDisplayColor(_wonder.get()));
      return _valueTime->SetText(Module().GetOccupyRemainTimeDisplayText(_wonder.get()));
    // NotOccupy keeps the word that SetStatus has written. In the remaining states the time field
    // is hidden.
    default:
      return;
  }
}

// Works like the throne's banner, with one check per frame and a redraw when status or holder
// changes, but it has no countdown. A tower shows either its holder or the lock group with a text.
// SetStatus picks one of the two, and SetShowOptions hides the other.
class PVPWonderTowerBanner : public MapBanner {
 public:
  using Self = PVPWonderTowerBanner;
  enum class BannerStatus {
    None = 0,
    Unopen = 1,
    MonsterOccupy = 2,
    Unlock = 3,
    Protected = 4,
    NotOccupy = 5,
    AllianceOccupy = 6,
    EnemyOccupy = 7
  };
  /// Bits.
  enum ShowOption { None = 0, Monster = 1, Player = 2, Lock = 4, LockGroup = 8 };

  void Release() override;
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override;
  void UpdateStatus();
  void SetStatus(BannerStatus status);
  void SetShowOptions(int option);
  void ShowLock(int option, const char* text);
  void UpdatePlayerInfo(engine::Color nameColor);

  Ref<engine::SceneObject> _playerGO;
  Ref<U2DTextMesh> _userName;
  Ref<PVPAllianceSymbol> _symbol;
  Ref<engine::SceneObject> _bubbleGO;
  Ref<engine::SceneObject> _lockGO;
  // Holds its own bit beside Lock, as the group is also shown for an open tower, where the lock
  // itself is off.
  Ref<engine::SceneObject> _lockGroupGO;
  Ref<U2DTextMesh> _textLock;
  std::shared_ptr<WonderTowerData> _tower;
  BannerStatus _status = BannerStatus::None;
  int64_t _shownUid = 0;  // the holder
};
REGISTER_COMPONENT(PVPWonderTowerBanner);

void PVPWonderTowerBanner::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("player", &Self::_playerGO);
  type.Field("userName", &Self::_userName);
  type.Field("symbol", &Self::_symbol);
  type.Field("bubble", &Self::_bubbleGO);
  type.Field("lock", &Self::_lockGO);
  type.Field("lockGroup", &Self::_lockGroupGO);
  type.Field("textLock", &Self::_textLock);
}

void PVPWonderTowerBanner::Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) {
  // A kingdom has several towers, so the row's resource_id is needed besides the kingdom to pick
  // one. The result may be null; UpdateStatus then yields None.
  _tower = ModuleRefer::WonderTowerModule().GetTower(row->kid, static_cast<int32_t>(row->resource_id));
  // Clears the former tower's parts and makes sure that any status but None is drawn by the
  // UpdateStatus call that follows.
  SetStatus(BannerStatus::None);
  UpdateStatus();
  Listen().EveryFrame(&Self::UpdateStatus);
}

void PVPWonderTowerBanner::Release() {
  // Stops the check on each frame before the tower is let go.
  Listen().End();
  _symbol->RemoveSymbol();
  _tower = nullptr;
}

void PVPWonderTowerBanner::UpdateStatus() {
  const auto status = StatusOf<BannerStatus>(_tower.get());
  const int64_t uid = _tower ? _tower->OwnerUid() : 0;
  // As with the throne, the exchange stands first so that the uid is stored even when the status
  // has changed too.
  if (std::exchange(_shownUid, uid) != uid || status != _status) SetStatus(status);
}

void PVPWonderTowerBanner::SetStatus(BannerStatus status) {
  _status = status;
  switch (status) {
    case BannerStatus::Unopen:
      return ShowLock(Lock | LockGroup, "id_locked");
    case BannerStatus::MonsterOccupy:
      // Monster | LockGroup is 1 | 8 = 9: the bubble and the text show, while the lock (9 & 4 = 0)
      // and the player part (9 & 2 = 0) are hidden.
      return ShowLock(Monster | LockGroup, "id_unlocked");
    case BannerStatus::Unlock:
    case BannerStatus::NotOccupy:
      return ShowLock(LockGroup, "id_unlocked");
    case BannerStatus::AllianceOccupy:
      return UpdatePlayerInfo(engine::Color(0, 1, 0));
    case BannerStatus::EnemyOccupy:
      return UpdatePlayerInfo(engine::Color(1, 0, 0));
    // None and Protected have no display of their own, so all four parts are switched off.
    default:
      SetShowOptions(None);
  }
}

void PVPWonderTowerBanner::SetShowOptions(int option) {
  _bubbleGO->SetActive(option & Monster);
  _playerGO->SetActive(option & Player);
  _lockGO->SetActive(option & Lock);
  _lockGroupGO->SetActive(option & LockGroup);
}

void PVPWonderTowerBanner::ShowLock(int option, const char* text) {
  SetShowOptions(option);
  _textLock->SetText(Utils::I18N(text));
}

// Called by SetStatus for the two occupied states, which StatusOf doesn't return for a null tower,
// so _tower can be read directly. The name is read at that moment and not on each frame.
void PVPWonderTowerBanner::UpdatePlayerInfo(engine::Color nameColor) {
  SetShowOptions(Player);
  _userName->SetColor(nameColor);
  _userName->SetText(ModuleRefer::WonderTowerModule().GetOccupyOwnerDisplayText(_tower.get()));
  // Without an alliance ShowSymbolOf leaves the old symbol in place, so it has to be hidden here
  // or it would stand beside the new holder's name.
  if (!ShowSymbolOf(_symbol, _tower->OwnerAllianceId())) _symbol->Object().SetActive(false);
}
