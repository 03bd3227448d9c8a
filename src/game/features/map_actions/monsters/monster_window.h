// MonsterWindow: root of the windows about a monster that guards something on the map. It shows the monster,
// tells what it is, and lists what a victory may bring; the derived window adds its buttons to the foot.
#pragma once

#include "game/features/map_actions/monsters/monster_reward_item.h"
#include "game/features/map_actions/parameters.h"
#include "game/ui/kit.h"

class ModelPreview;
class NpcMonsterConfigCell;

/// Models lie in their templates as the map needs them; a few need another place in the window.
struct MonsterPose {
  engine::Vector3 place{0};
  float scale = 1;
};

class MonsterWindow : public Window<MapTileParameter> {
 public:
  using Self = MonsterWindow;
  static void Describe(WindowDescription<Self>& window);

  /// Something like a thing of that type which the map shows, for the gallery and tests.
  static MapTileParameter SampleTile(int32_t tileType);

 protected:
  void ShowMonster(const NpcMonsterConfigCell& monster, const std::string& title,
                   const MonsterPose& pose = {});
  /// Under a heading, which is a text key.
  void ShowRewards(const char* heading, const std::vector<MonsterReward>& rewards);
  void OnClose() override;

  const KingdomMapDatabaseCell& Row() const { return *Given().tile; }
  bool IsInUserKingdom() const;

 private:
  Ref<engine::Text> _title;
  Ref<engine::Text> _name;  // where the title names the place that it guards
  Ref<engine::Text> _description;
  Ref<engine::Text> _coords;
  Ref<engine::Text> _troopPower;
  Ref<engine::SceneObject> _rewardZone;
  Ref<engine::Text> _rewardTitle;
  Ref<PartList> _rewards;
  Ref<ModelPreview> _modelPreview;
};
