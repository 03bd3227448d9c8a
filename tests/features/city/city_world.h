// A small city for tests: a street of two slots that is open, a wood that isn't, a player, and a server that
// answers when the test says so.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/json.h"
#include "framework/core/event_manager.h"
#include "game/features/city/city_scene.h"
#include "support/asset_world.h"

class BuildingTileView;
class ManualAgent;

class CityWorld {
 public:
  static constexpr int64_t player = 7;
  static constexpr int64_t now = 1'700'000'000;  // server seconds at the start
  // Rows of the tables.
  static constexpr int streetSlot = 600001, secondSlot = 600002, woodSlot = 600003, reservedSlot = 600004;
  static constexpr int street = 1000001, wood = 1000002, hills = 1000003;
  static constexpr int footman = 401, rider = 402;
  static int TypeId(const std::string& type);
  /// Each type has two levels.
  static int BuildingId(const std::string& type, int level = 1) {
    return 500000 + TypeId(type) % 1000 * 10 + level;
  }

  /// A house stands in the first slot. `tables` take the place of those of the same name.
  explicit CityWorld(const std::map<std::string, std::string>& tables = {});
  ~CityWorld();

  CityScene& Scene() { return *SceneManager::Instance().GetScene<CityScene>(); }
  void Enter();
  void Leave(bool isSoft) { SceneManager::Instance().ExitScene<CityScene>(isSoft); }
  /// Long enough for templates to load and requests to leave.
  void Settle() { world.Frames(12); }
  /// Lets the clocks of the server and of the frames go on, second by second.
  void Pass(int seconds);

  // What the server says.
  void Receive(const std::string& block);
  /// A row of the player; `columns` without their braces.
  void Set(const std::string& table, const std::string& columns);
  void Put(const std::string& type, const std::string& columns = "", int slot = streetSlot);
  void AddJob(int id, int kind, int seconds);
  void Push(const std::string& name, const std::string& payload);
  /// Answers the last request.
  void Answer(const std::string& answer = R"({"ok": 1})");

  // What the player does.
  void Tap(engine::Vector3 place);
  void Tap(const std::string& object);
  void TapSlot(int slot = streetSlot);
  void Press(const std::string& button);

  // What can be seen.
  BuildingTileView& View(int slot = streetSlot);
  /// What stands below the root for buildings, by name, without the plates of their levels.
  std::vector<std::string> Buildings();
  /// The icon of the bubble over a slot; empty while none is shown.
  std::string Bubble(int slot = streetSlot);
  /// The buttons of the open circle menu, without what all their names begin with.
  std::vector<std::string> Menu() const;
  std::string TextOf(const std::string& object) const;
  /// The text of the toast that is shown.
  std::string Toast() const;
  /// The requests since the last call, each as its operation and its own arguments.
  std::vector<std::string> TakeRequests();
  /// How often a window was asked for that isn't one of the scene's.
  int Opened(const std::string& window) const { return world.log.Count("ui named " + window + " "); }
  /// Notes events of a name in `events` from now on.
  void Watch(const std::string& name);

  AssetWorld world;
  std::vector<std::string> events;

 private:
  void StartManagers();

  std::shared_ptr<ManualAgent> _agent;
  size_t _takenRequests = 0;
  int64_t _clock = now * 1000;
};
