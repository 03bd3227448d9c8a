// SceneRefer: the game's scenes, null before they are set up. Each scene's .cpp defines its own accessor.
#pragma once

class BattleExScene;
class BeastDungeonScene;
class CityPVEScene;
class CityScene;
class KingdomScene;
class MiniMapScene;

class SceneRefer {
 public:
  static ::CityScene* CityScene();
  static ::KingdomScene* KingdomScene();
  static ::MiniMapScene* MiniMapScene();
  static ::BattleExScene* BattleScene();
  static ::CityPVEScene* CityPVEScene();
  static ::BeastDungeonScene* BeastDungeonScene();
};
