// PVESuperMineBanner: who holds a super mine, and how long it still lasts.
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/map_actions/banners/alliance_symbol.h"
#include "game/features/map_actions/banners/map_banner.h"
#include "util/mesh/u2d_slider.h"
#include "util/mesh/u2d_sprite_mesh.h"
#include "util/mesh/u2d_text_mesh.h"
#include "util/sprites/sprite_manager.h"

// Show looks up the mine, and from then on Tick runs once a frame: UpdateStatus turns the mine's
// data into a BannerStatus, SetStatus rearranges the banner when that value changes, and the timer
// is written on each run. Tick, UpdateStatus and ShowOwner use _mine without a null check, so they
// may run just between a successful Show and Release.
class PVESuperMineBanner : public MapBanner, public IInteractiveableReceiver {
 public:
  using Self = PVESuperMineBanner;
  // The values 0 to 3 have to match the numbers of SuperMineData::status(), because UpdateStatus
  // casts one to the other. MyGather is chosen there from IsGatheringByMe() instead.
  enum class BannerStatus { None = 0, MonsterOccupy = 1, OthersOccupy = 2, AllianceOccupy = 3, MyGather = 4 };
  /// Bits.
  enum ShowOption { None = 0, Monster = 1, Player = 2, Sword = 4 };

  void Release() override;
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override;
  void Tick();
  void UpdateStatus();
  void SetStatus(BannerStatus status);
  void SetShowOptions(int option);
  void ShowOwner();

  // A tap on the banner is one on the mine.
  void OnClick(engine::SceneObject&) override;

  Ref<engine::SceneObject> _monsterGO;
  Ref<U2DTextMesh> _abandonTimer;
  Ref<U2DSpriteMesh> _monsterIcon;
  Ref<engine::SceneObject> _playerGO;
  Ref<U2DTextMesh> _level;
  Ref<PVPAllianceSymbol> _symbol;
  Ref<U2DTextMesh> _playerName;
  Ref<U2DTextMesh> _gatherTimer;
  // Shared by both countdowns: Tick fills it with the abandon progress while monsters hold the
  // mine, otherwise with the gather progress.
  Ref<U2DSlider> _progressBarTime;
  Ref<engine::SceneObject> _swordGO;
  Ref<U2DSpriteMesh> _ball;
  BannerStatus _status = BannerStatus::None;
  // The ShowOption bits set last. ShowOwner reads them to know whether the player part is on
  // display.
  int _option = None;
  // Null before Show has found a mine and again after Release.
  std::shared_ptr<SuperMineData> _mine;
};
REGISTER_COMPONENT(PVESuperMineBanner);

void PVESuperMineBanner::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("monster", &Self::_monsterGO);
  type.Field("abandonTimer", &Self::_abandonTimer);
  type.Field("monsterIcon", &Self::_monsterIcon);
  type.Field("player", &Self::_playerGO);
  type.Field("level", &Self::_level);
  type.Field("symbol", &Self::_symbol);
  type.Field("playerName", &Self::_playerName);
  type.Field("gatherTimer", &Self::_gatherTimer);
  type.Field("timeSlider", &Self::_progressBarTime);
  type.Field("sword", &Self::_swordGO);
  type.Field("ball", &Self::_ball);
}

void PVESuperMineBanner::Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) {
  _mine = ModuleRefer::SuperMineModule().GetMineData(*row);
  // Leaving here means that no listener is registered, so Tick can't run into the null pointer.
  if (!_mine) {
    NLogger::Error("super mine data not found!");
    return;
  }
  _level->SetText(std::to_string(_mine->Level()));
  InteractiveTrigger::SetReceiver(&Object(), *this);
  // Forces a redraw when the banner is shown again for another mine. If both were AllianceOccupy,
  // UpdateStatus would otherwise see no change and the former owner's name would stay.
  _status = BannerStatus::None;
  // Fills the banner at once instead of leaving the old content until the next frame.
  Tick();
  Listen().EveryFrame(&Self::Tick);
  Listen().Event<GenericEvent>(EventConstant::SUPER_MINE_DETAIL_SHOW_CHANGED,
                               [this](const GenericEvent& event) {
                                 // The pointer form of any_cast gives null when the event carries
                                 // no bool, and that counts as shown. Just an explicit false hides
                                 // the banner.
                                 const auto* isShown = std::any_cast<bool>(&event.userData);
                                 Object().SetActive(isShown == nullptr || *isShown);
                               });
  // A changed alliance may alter the owner's name or symbol while the status stays the same, so
  // Tick alone wouldn't redraw them.
  Listen().Event(EventConstant::ALLIANCE_PROP_CHANGED, &Self::ShowOwner);
}

void PVESuperMineBanner::Release() {
  // Has to come before _mine is cleared, since the frame and alliance listeners dereference it.
  Listen().End();
  _symbol->RemoveSymbol();
  _mine = nullptr;
}

void PVESuperMineBanner::Tick() {
  // Comes first so that the branch below picks the timer that fits the current holder.
  UpdateStatus();
  const SuperMineModule& mines = ModuleRefer::SuperMineModule();
  if (_status == BannerStatus::MonsterOccupy) {
    _abandonTimer->SetText(mines.GetAbandonRemainTimeDisplayText(*_mine));
    _progressBarTime->SetProgress(_mine->abandonRemainTimeProgress());
  } else {
    _gatherTimer->SetText(mines.GetGatherRemainTimeDisplayText(*_mine));
    _progressBarTime->SetProgress(_mine->gatherRemainTimeProgress());
  }
}

void PVESuperMineBanner::UpdateStatus() {
  // The player's own gathering outranks the status in the data: a mine with status 3 shows as
  // MyGather (4) while he gathers there, and as AllianceOccupy once he stops.
  const auto status =
      _mine->IsGatheringByMe() ? BannerStatus::MyGather : static_cast<BannerStatus>(_mine->status());
  // exchange stores the new status and hands back the old one, so SetStatus runs once per change
  // and not on each frame. From None to 1 it runs; on the next frame 1 equals 1 and it doesn't.
  if (std::exchange(_status, status) != status) SetStatus(status);
}

void PVESuperMineBanner::SetStatus(BannerStatus status) {
  switch (status) {
    case BannerStatus::MonsterOccupy:
      SetShowOptions(Monster);
      SpriteManager::Instance().LoadSprite(_mine->monsterImage(), _monsterIcon, "sp_icon_missing");
      return _ball->SetColor(MapUtils::ENEMY_INDICATOR_COLOR);
    case BannerStatus::OthersOccupy:
      // Player | Sword is 2 | 4 = 6. The options are set before ShowOwner is called, because that
      // returns early when the Player bit is missing.
      SetShowOptions(Player | Sword);
      _ball->SetColor(MapUtils::ENEMY_INDICATOR_COLOR);
      return ShowOwner();
    case BannerStatus::AllianceOccupy:
      SetShowOptions(Player);
      _ball->SetColor(MapUtils::ALLY_NAME_COLOR);
      return ShowOwner();
    case BannerStatus::MyGather:
      SetShowOptions(Player);
      _ball->SetColor(MapUtils::PLAYER_INDICATOR_COLOR);
      return ShowOwner();
    default:
      return;
  }
}

// Each part is switched on or off by its own bit, so whatever the new option leaves out is hidden.
// With 6, the monster part gets 6 & 1 = 0 and goes, while the sword gets 6 & 4 = 4 and shows.
void PVESuperMineBanner::SetShowOptions(int option) {
  _option = option;
  _monsterGO->SetActive(option & Monster);
  _playerGO->SetActive(option & Player);
  _swordGO->SetActive(option & Sword);
}

void PVESuperMineBanner::ShowOwner() {
  // The alliance event calls this in any status, also while monsters hold the mine and there is no
  // owner to show.
  if (!(_option & Player)) return;
  _playerName->SetText(_mine->GetOwnerDisplayName());
  _symbol->SetSymbol(_mine->GetOwnerAllianceSymbolCode());
}

void PVESuperMineBanner::OnClick(engine::SceneObject&) {
  const auto map = KingdomMediator::Find();
  const KingdomScene* scene = SceneRefer::KingdomScene();
  // Release clears _mine but doesn't take back the receiver set in Show, so a tap has to reckon
  // with a missing mine as well as a missing map.
  if (!map || !scene || !_mine) return;
  const Coordinate place(static_cast<int32_t>(_mine->k()), _mine->x(), _mine->y());
  if (MapTile* tile = scene->GridMap()->GetReferenceAt(place)) map->OnClick(tile);
}
