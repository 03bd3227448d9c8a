// Windows that a place of the kingdom map opens, and what they take.
#pragma once

#include <memory>

#include "framework/ui/ui_mediator.h"
#include "util/coordinate.h"

class KingdomMapDatabaseCell;

/// For all windows about one tile.
class KingdomTileParameter : public UIMediator::UIParameter {
 public:
  explicit KingdomTileParameter(std::shared_ptr<KingdomMapDatabaseCell> row) : mapData(std::move(row)) {}
  std::shared_ptr<KingdomMapDatabaseCell> mapData;
};

namespace KingdomWindows {

void Open(const char* window, std::shared_ptr<KingdomMapDatabaseCell> row);
/// Moves the player's city there with an item, or with diamonds when there is none. Asks before.
void ConfirmTeleport(const Coordinate& place);
/// A newcomer may move to another kingdom.
void JoinKingdom(int32_t kid);
/// Where the game's newest version can be had.
void OpenUpdatePage();

}  // namespace KingdomWindows

/// A monster: what it brings, what it costs, and the way to attack it.
class KingdomMonsterDetailUIMediator : public UIMediator {
 public:
  using Self = KingdomMonsterDetailUIMediator;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  void OnAttackClick();
  void OnGotoClick();

  Ref<engine::Text> _title;
  Ref<engine::Text> _description;
  Ref<engine::Text> _coordinate;
  Ref<engine::Text> _power;
  Ref<engine::Text> _rewards;
  Ref<engine::Text> _requirement;
  Ref<engine::Text> _stamina;
  Ref<engine::Button> _attack;
  std::shared_ptr<KingdomMapDatabaseCell> _row;
  bool _enough = false;  // stamina for the attack
};
