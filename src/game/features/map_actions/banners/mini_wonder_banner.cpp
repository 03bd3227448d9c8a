// PVPMiniWonderBanner: who holds or has won a mini wonder, and until when.
#include "data/config/map.h"
#include "data/db/alliance.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "game/features/map_actions/banners/alliance_symbol.h"
#include "game/features/map_actions/banners/map_banner.h"
#include "game/ui/kit.h"
#include "util/mesh/u2d_text_mesh.h"

// Follows one mini wonder through its states, showing its name line, emblem, level and countdown.
// Show finds the wonder's row and draws it, then listens for changes to that row and updates the
// countdown each frame. The current holder takes precedence over the recorded winner for name,
// colour and emblem alike. Release ends the listening before it drops the row, as the callbacks
// use the row without testing it.
class PVPMiniWonderBanner : public MapBanner {
 public:
  using Self = PVPMiniWonderBanner;
  void Release() override;
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  using State = MiniWonderDatabaseCell::EnumState;

  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override;
  void ShowWonder(const KingdomMapDatabaseCell& row);
  KingdomMapDatabaseCell HolderOf(const KingdomMapDatabaseCell& row) const;
  void ShowName();
  void ShowAllianceTag();
  bool ShouldShowTimer() const;
  void UpdateTimer();
  std::shared_ptr<AllianceDatabaseCell> Winner() const;

  Ref<U2DTextMesh> _userName;
  Ref<U2DTextMesh> _level;
  Ref<U2DTextMesh> _timer;
  Ref<engine::SceneObject> _timerGroup;  // with the plate behind the text
  Ref<PVPAllianceSymbol> _symbol;
  Ref<engine::SceneObject> _root;
  // Null between showings and when the wonder has no row. Apart from Show and Release, the methods
  // here dereference it unchecked, so they may run only while it is set.
  std::shared_ptr<MiniWonderDatabaseCell> _miniWonderCell;
};
REGISTER_COMPONENT(PVPMiniWonderBanner);

void PVPMiniWonderBanner::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("userName", &Self::_userName);
  type.Field("level", &Self::_level);
  type.Field("timer", &Self::_timer);
  type.Field("timerGroup", &Self::_timerGroup);
  type.Field("symbol", &Self::_symbol);
  type.Field("root", &Self::_root);
}

void PVPMiniWonderBanner::Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) {
  const auto id = static_cast<int32_t>(row->resource_id);
  _miniWonderCell = DBRefer::MiniWonderDatabase().FindCell(row->kid, id);
  // Without a row the whole banner is hidden, and the return below comes before any listener is
  // added.
  _root->SetActive(_miniWonderCell != nullptr);
  if (!_miniWonderCell) return;
  const auto* config = ConfigRefer::MiniWonderConfigConfig().Find(id);
  _level->SetText(config ? std::to_string(config->Level) : "");
  ShowWonder(*row);
  Listen().EveryFrame(&Self::UpdateTimer);
  // The callback holds the map's row by shared pointer, which keeps it alive for redrawing as long
  // as the subscription lasts.
  Listen().On(DBRefer::MiniWonderDatabase().OnModify,
              [this, row](const std::shared_ptr<MiniWonderDatabaseCell>& wonder) {
                // The event reports every modified wonder. The test compares objects, not ids, so
                // it relies on the table changing its rows in place.
                if (wonder == _miniWonderCell) ShowWonder(*row);
              });
}

void PVPMiniWonderBanner::ShowWonder(const KingdomMapDatabaseCell& row) {
  // Repeated on each change, so that a banner hidden while its wonder was unopened appears once
  // the state moves on.
  _root->SetActive(_miniWonderCell->state != State::unOpen);
  // Has to run before UpdateTimer, which in one case writes a countdown over the name.
  ShowName();
  _userName->SetColor(OwnerNameColor(HolderOf(row)));
  ShowAllianceTag();
  _timerGroup->SetActive(ShouldShowTimer());
  UpdateTimer();
}

/// The map's row knows no owner: the colour is that of whoever is named.
KingdomMapDatabaseCell PVPMiniWonderBanner::HolderOf(const KingdomMapDatabaseCell& row) const {
  const bool isHeld = _miniWonderCell->owner_uid > 0;
  // Works on a copy because OwnerNameColor expects a map row and the shared one must not change.
  // With owner_uid 0 and win_uid 42 the copy's owner becomes 42, so the player with uid 42 sees
  // his own colour.
  KingdomMapDatabaseCell held = row;
  held.owner_id = isHeld ? _miniWonderCell->owner_uid : _miniWonderCell->win_uid;
  held.alliance_id = isHeld ? _miniWonderCell->owner_alliance_id : _miniWonderCell->win_alliance_id;
  return held;
}

void PVPMiniWonderBanner::Release() {
  // Comes first: a frame update or change event arriving after the row is cleared would
  // dereference null.
  Listen().End();
  _symbol->RemoveSymbol();
  _miniWonderCell = nullptr;
}

std::shared_ptr<AllianceDatabaseCell> PVPMiniWonderBanner::Winner() const {
  return DBRefer::AllianceDatabase().FindCell(_miniWonderCell->win_alliance_id);
}

// Takes the first name available: the holder, then the winning player if he still belongs to the
// alliance that won, then that alliance itself. A winner who has since changed alliance is passed
// over, so the victory isn't credited to his new one.
void PVPMiniWonderBanner::ShowName() {
  const auto winner = _miniWonderCell->WinerUserInfo();
  if (const auto owner = _miniWonderCell->OwnerUserInfo()) {
    _userName->SetText(owner->FullNameWithAllianceAcronym());
  } else if (winner && winner->alliance_id == _miniWonderCell->win_alliance_id) {
    _userName->SetText(winner->FullNameWithAllianceAcronym());
  } else if (const auto alliance = Winner()) {
    _userName->SetText(alliance->NameWithAcronym());
  } else {
    // With nobody to name, only a wonder being fought over is called unoccupied; in other states
    // the line stays blank.
    _userName->SetText(_miniWonderCell->state == State::fighting ? Utils::I18N("id_unoccupied") : "");
  }
}

void PVPMiniWonderBanner::ShowAllianceTag() {
  const auto owner = DBRefer::AllianceDatabase().FindCell(_miniWonderCell->owner_alliance_id);
  // The winner's emblem is used only when the holder's alliance isn't found.
  const auto alliance = owner ? owner : Winner();
  _symbol->Object().SetActive(alliance != nullptr);
  if (alliance) _symbol->SetSymbol(alliance->symbol_code);
}

// A countdown needs someone it applies to: a winner under protection, or a holder in any opened
// state. A protected wonder with neither keeps the group hidden and counts down in the name line
// instead.
bool PVPMiniWonderBanner::ShouldShowTimer() const {
  return _miniWonderCell->state != State::unOpen &&
         ((Winner() && _miniWonderCell->state == State::protecte) || _miniWonderCell->owner_uid > 0);
}

void PVPMiniWonderBanner::UpdateTimer() {
  const int64_t now = ServerTime::Now();
  // Stops at 0, so a change that is due but hasn't arrived yet doesn't show negative time.
  const int64_t challenge = std::max<int64_t>(0, _miniWonderCell->state_change_time - now);
  const auto show = [](const Ref<U2DTextMesh>& text, const char* key, int64_t seconds) {
    text->SetText(Utils::I18N(key, "0", Utils::FormatSimpleTime(seconds)));
  };
  // The branches match states to texts: a holder in a fight sees the time until the state changes,
  // in red when it falls below HALFHOURBYSECOND. A protected winner sees the end of protection,
  // always in green. Other combinations leave the texts alone.
  if (_miniWonderCell->owner_uid > 0 && _miniWonderCell->state == State::fighting) {
    show(_timer, "id_challenge_status_num", challenge);
    _timer->SetColor(challenge < Utils::HALFHOURBYSECOND ? engine::Color(1, 0, 0) : engine::Color(0, 1, 0));
  } else if (_miniWonderCell->state == State::protecte && Winner()) {
    show(_timer, "id_protected_status_num", std::max<int64_t>(0, _miniWonderCell->protected_end_time - now));
    _timer->SetColor(engine::Color(0, 1, 0));
  } else if (_miniWonderCell->state == State::protecte) {
    // Nobody has won yet, so the name's text tells when the wonder starts. It is rewritten every
    // frame, since this method is the frame callback.
    show(_userName, "id_starts_in_num", challenge);
  }
}
