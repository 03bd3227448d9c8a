// What drawing costs: pieces that share a texture against pieces that don't, texts that changed against texts
// that didn't. Off screen, with whatever graphics driver there is.
#include <benchmark/benchmark.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/platform/window.h"
#include "engine/text/text_generator.h"

using namespace engine;

namespace {

constexpr int Pieces = 5000;

/// Small rectangles that take their textures in turn.
void DrawPieces(benchmark::State& state) {
  // The library calls this function several times, for each argument and while it looks for a
  // number of iterations; all of them share one window.
  static const std::unique_ptr<engine::Window> window =
      engine::Window::Open({.title = "", .isOffscreen = true});
  if (!window) {
    state.SkipWithError("there is no graphics driver here");
    return;
  }
  std::vector<std::shared_ptr<Texture>> textures;
  for (int i = 0; i < state.range(0); ++i) {
    textures.push_back(std::make_shared<Texture>(4, 4));
  }
  MeshBuilder mesh;
  mesh.AddQuad({0, 0}, {8, 8}, {}, {0, 0}, {1, 1});
  DrawList list;
  for (int i = 0; i < Pieces; ++i) {
    DrawItem item;
    item.vertices = mesh.Vertices();
    item.indices = mesh.Indices();
    // With two textures, no piece has the same one as the piece before it, so neighbours in the
    // list can't share a draw call by texture. The items hold bare pointers, and `textures` keeps
    // their targets alive.
    item.texture = textures[static_cast<size_t>(i) % textures.size()].get();
    // A hundred pieces to a row, 12 units apart: piece 250 lies at 600, 24. The last row begins at
    // 588, so every piece is inside the 1280 x 720 view and none can be skipped as out of sight.
    item.matrix = glm::translate(glm::mat4(1), {i % 100 * 12, i / 100 * 12, 0});
    list.Add(item);
  }
  CameraView camera;
  camera.projection = glm::ortho(0.f, 1280.f, 0.f, 720.f, -1.f, 1.f);
  const auto draw = [&] {
    Renderer::Current()->BeginFrame(Color::Black());
    Renderer::Current()->Draw(camera, list);
    Renderer::Current()->Screenshot();  // waits until all is drawn
  };
  draw();  // the driver prepares itself
  for ([[maybe_unused]] const auto _ : state) {
    draw();
  }
  state.counters["draw calls"] = Renderer::Current()->LastFrame().drawCalls;
  // The library multiplies by the iterations and divides by the time, so this is 5000 pieces for
  // each draw.
  state.counters["pieces/s"] = benchmark::Counter(Pieces, benchmark::Counter::kIsIterationInvariantRate);
}
BENCHMARK(DrawPieces)->ArgName("textures")->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);

void LayOutText(benchmark::State& state) {
  TextGenerationSettings settings;
  settings.font = Font::Default();
  settings.fontSize = 24;
  settings.generationExtents = {400, 300};
  const std::u16string text =
      u"Build your city, <b>train troops</b> and raise heroes. Your alliance waits for you.";
  TextGenerator generator;
  for ([[maybe_unused]] const auto _ : state) {
    // With 0, the same generator gets the same text and settings again, which shows what a text
    // costs that didn't change. With 1, the earlier result is discarded before each pass.
    if (state.range(0) != 0) {
      generator.Invalidate();
    }
    generator.Populate(text, settings);
    benchmark::DoNotOptimize(generator.Vertices().data());
  }
}
BENCHMARK(LayOutText)->ArgName("changed")->Arg(0)->Arg(1);

}  // namespace

BENCHMARK_MAIN();
