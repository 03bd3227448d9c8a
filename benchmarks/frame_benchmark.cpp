// What a frame of the city costs, and figures against that. Run it in the build folder.
//
// The column CPU is the main thread's time. The graphics driver may draw in software, and then bends and
// lights vertices on that thread too.
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/animation/animator.h"
#include "engine/assets/object_template.h"
#include "engine/camera/camera.h"
#include "engine/frame.h"
#include "engine/platform/window.h"
#include "engine/render/mesh_renderer.h"
#include "engine/system/application.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/shell/game_wrapper.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

namespace {

using engine::SceneObject;

constexpr float Frame = 1.0f / 60;
constexpr int Figures = 20;
constexpr int Soldiers = 240;
constexpr std::array Beasts{"beast_tyrannosaurus", "beast_triceratops", "beast_pterosaur", "npc_mammoth"};
constexpr std::array SoldierClasses{
    "infantry_commando",   "infantry_riot_squad",        "ranged_sniper",
    "ranged_artilleryman", "cavalry_velociraptor_rider", "cavalry_triceratops_rider"};

bool ReachTheCity() {
  using Clock = std::chrono::steady_clock;
  const auto isThere = [] { return static_cast<bool>(engine::FindActive("HudUpperLeftCityMediator")); };
  SceneObject::Create("Game").Add<GameWrapper>();
  // The limit is a minute of real time, however many frames fit into it. The loop also ends as
  // soon as the city's display is active.
  for (const auto end = Clock::now() + std::chrono::minutes(1); !isThere() && Clock::now() < end;) {
    engine::Step(Frame);
  }
  for (int frame = 0; frame < 180; ++frame) {  // until all that comes with the arrival is over
    engine::Step(Frame);
  }
  // Asked again after the 180 frames, or 3 seconds of play, so that a timeout or a display that
  // has gone since counts as a failure.
  return isThere();
}

void RunFrames(benchmark::State& state) {
  for (int frame = 0; frame < 3; ++frame) {  // the driver prepares itself
    engine::Step(Frame);
  }
  for ([[maybe_unused]] const auto _ : state) {
    engine::Step(Frame);
  }
  // Both counters come from the last frame only.
  state.counters["draw calls"] = engine::Renderer::Current()->LastFrame().drawCalls;
  state.counters["triangles"] = engine::Renderer::Current()->LastFrame().triangles;
}

/// While it lives, it is all that the scene shows.
class Field {
 public:
  Field() {
    for (const Ref<SceneObject>& root : engine::SceneRoots()) {
      // Only roots that are switched off here are remembered, so the destructor doesn't wake one
      // that was inactive before. The root with the GameWrapper stays active, and the game's own
      // work remains part of each frame.
      if (root && root->ActiveSelf() && !root->Get<GameWrapper>()) {
        _hidden.push_back(root);
        root->SetActive(false);
      }
    }
    _root = &SceneObject::Create("field");
    auto& camera = SceneObject::Create("camera").Add<engine::Camera>();
    // As a child of the field's root, the camera goes when the destructor destroys that root.
    camera.Place().SetParent(&_root->Place());
    // From a height of 30 and tilted down by 30 degrees, the view meets the ground about 30 / tan
    // 30° = 52 further on, which is z = 0, the middle of the field.
    camera.Place().SetPosition({0, 30, -52});
    camera.Place().SetRotation(engine::Euler({30, 0, 0}));
    camera.orthographicSize = 20;
  }
  ~Field() {
    // The field goes before the hidden roots return, so the two are never shown together.
    engine::DestroyNow(_root);
    for (const Ref<SceneObject>& root : _hidden) {
      root->SetActive(true);
    }
  }

  /// In rows of twenty.
  SceneObject& Add(const std::string& name) {
    // Held until the function returns, so that the asset is loaded while FindAsset looks up its
    // template and the copy is made.
    const auto handle = AssetManager::Instance().LoadAsset(name);
    SceneObject& figure =
        engine::Instantiate(*engine::FindAsset<engine::ObjectTemplate>(name), &_root->Place());
    // Whole-number arithmetic gives column and row. Figure 23 is in column 3 of row 1, at x = 3 *
    // 3 - 30 = -21 and z = 1 * 3 - 18 = -15.
    figure.Place().SetPosition({_count % 20 * 3 - 30, 0, _count / 20 * 3 - 18});
    ++_count;
    return figure;
  }
  void AddRunningBeasts() {
    for (int i = 0; i < Figures; ++i) {
      // The 20 figures take the four beasts in turn, five of each. Every name in Beasts needs an
      // Animator on its top object, since the result is used without a check.
      Add(Beasts[i % Beasts.size()]).Get<engine::Animator>()->Play("run");
    }
  }
  SceneObject& Root() const { return *_root; }

 private:
  Ref<SceneObject> _root;
  std::vector<Ref<SceneObject>> _hidden;
  int _count = 0;
};

void CityFrame(benchmark::State& state) {
  RunFrames(state);
}
BENCHMARK(CityFrame)->Iterations(300)->Unit(benchmark::kMillisecond);

void LoadAndCopyABeast(benchmark::State& state) {
  const auto keepsTheBundle = AssetManager::Instance().LoadAsset("npc_boar");
  for ([[maybe_unused]] const auto _ : state) {
    // Each copy is destroyed at once, so that copies don't pile up over the turns; destroying is
    // part of the measured time.
    engine::DestroyNow(&engine::Instantiate(*engine::FindAsset<engine::ObjectTemplate>(Beasts.front())));
  }
}
BENCHMARK(LoadAndCopyABeast)->Iterations(10)->Unit(benchmark::kMillisecond);

/// All that the renderer asks of them, without drawing. It should cost less than a frame of the city.
void PoseTwentyFigures(benchmark::State& state) {
  Field field;
  field.AddRunningBeasts();
  // Collected once, outside the measured loop. The pointers stay good because the field outlives
  // the loop and loses no figure during it.
  const auto animators = field.Root().GetAllInChildren<engine::Animator>();
  const auto renderers = field.Root().GetAllInChildren<engine::SkinnedMeshRenderer>();
  for ([[maybe_unused]] const auto _ : state) {
    // All animators advance before any joint is read, so that the joints belong to the new pose.
    for (engine::Animator* animator : animators) {
      animator->Advance(Frame);
    }
    for (const engine::SkinnedMeshRenderer* renderer : renderers) {
      for (size_t joint = 0; joint < renderer->mesh->GetSkin().joints.size(); ++joint) {
        benchmark::DoNotOptimize(renderer->JointToWorld(joint));
      }
    }
  }
}
BENCHMARK(PoseTwentyFigures)->Unit(benchmark::kMillisecond);

void FrameOfTwentyFigures(benchmark::State& state) {
  Field field;
  field.AddRunningBeasts();
  RunFrames(state);
}
BENCHMARK(FrameOfTwentyFigures)->Iterations(100)->Unit(benchmark::kMillisecond);

/// Classes and sides take turns, so that sorting by distance mixes them. It should need at most 12 calls.
void FrameOfFlipBookSoldiers(benchmark::State& state) {
  Field field;
  for (int i = 0; i < Soldiers; ++i) {
    const std::string name = SoldierClasses[i % SoldierClasses.size()];
    // Sides repeat after 7 and classes after 6, so each class appears on both sides. Soldier 8 is
    // class 2 and, with 8 % 7 = 1, blue.
    const std::string side = i % 7 < 3 ? "TroopSoldierBlue_" : "TroopSoldierRed_";
    auto& soldier = *field.Add(name).Get<SpriteActor>();
    // Every tenth soldier flashes whatever its side, 24 of the 240. The others need a material
    // named after both side and class.
    soldier.renderers.front()->SetMaterial(
        AssetManager::Instance().LoadMaterial(i % 10 == 0 ? "TroopSoldierFlash" : side + name));
    soldier.SetAction("action_run");
    soldier.Play();
  }
  RunFrames(state);
}
BENCHMARK(FrameOfFlipBookSoldiers)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  const LocalServer server;
  const TemporaryFolder data;
  // The address and both paths have to be set before ReachTheCity creates the GameWrapper, which
  // starts the game.
  setenv("GAME_SERVER", server.Address().c_str(), 1);
  engine::Application::SetPackagePath("content/package");
  engine::Application::SetPersistentDataPath(data.path);
  const auto window = engine::Window::Open({.title = "", .isOffscreen = true});
  // Without a window the city isn't even tried.
  const bool isReady = window && ReachTheCity();
  if (isReady) {
    benchmark::RunSpecifiedBenchmarks();
  } else {
    std::fputs("the city doesn't show\n", stderr);
  }
  // The scene is unloaded while window, data folder and server still exist; they go only when main
  // returns, in the reverse order of their making.
  engine::UnloadScene();
  return isReady ? 0 : 1;
}
