// KingdomTradePostMonsterUIMediator: the monster that keeps a trading hub closed. Only a rally beats it.
#include "data/config/npc.h"
#include "data/config/trading.h"
#include "data/db/kingdom_map.h"
#include "data/tile_type.h"
#include "game/features/map_actions/monsters/monster_window.h"
#include "game/features/map_actions/processors/tile_actions.h"
#include "game/features/military/rally/parameters.h"

class KingdomTradePostMonsterUIMediator : public MonsterWindow {
 public:
  using Self = KingdomTradePostMonsterUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MapTileParameter& given) override;
  void OnAttackClick();

  Ref<engine::Button> _attack;
};
REGISTER_WINDOW(KingdomTradePostMonsterUIMediator);

void KingdomTradePostMonsterUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<MonsterWindow>().Sample([] { return SampleTile(static_cast<int32_t>(TileType::TradeHub)); });
  window.Foot().Button(BIND(_attack, "p_btn_attack"), "id_uppercase_rally", &Self::OnAttackClick);
}

void KingdomTradePostMonsterUIMediator::OnOpen(const MapTileParameter&) {
  // The row's resource_id picks the hub, and the hub names its monster. A missing hub or a missing
  // monster both end as null here, and the window then closes before anything is shown.
  const auto* hub = ConfigRefer::TradingPostConfigConfig().Find(Row().resource_id);
  const auto* monster = hub ? hub->MonsterInit2Cell() : nullptr;
  if (!monster) return CloseSelf();
  // One model needs its own pose: it is moved by (-4, 0.4, -2) and shown at 0.7 of its size. Any
  // other keeps the default, no shift and scale 1.
  ShowMonster(*monster, monster->LocalizedName(),
              monster->Model == "monster_carnotaurus" ? MonsterPose{{-4, 0.4f, -2}, 0.7f} : MonsterPose());
  std::vector<MonsterReward> rewards;
  for (const auto& [item, count] : hub->FirstKillReward) rewards.push_back({.itemId = item, .count = count});
  ShowRewards("id_rewards", rewards);
  // Outside the player's own kingdom the window still informs, but its button is disabled.
  BrimGUIUtils::ButtonEnable(*_attack, IsInUserKingdom());
}

void KingdomTradePostMonsterUIMediator::OnAttackClick() {
  // The values are copied out of the row while the window is still open, so nothing has to be read
  // from its parameter after CloseSelf.
  const RallyPrepareParameter rally{
      .K = Row().kid, .X = Row().map_x, .Y = Row().map_y, .BossIndex = 0, .TileType = Row().resource_type};
  CloseSelf();  // first, since it also closes the dialogs that have been opened from here
  TileActions::OpenRallyPreparation(rally);
}
