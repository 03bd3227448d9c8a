// Lays out and calls in turns, until nothing changes any more.
#include "framework/ui/after_layout.h"

#include <vector>

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/ui/layout.h"

namespace Brimwork {

REGISTER_COMPONENT(AfterLayout);

namespace {

std::vector<AfterLayout*>& Enabled() {
  static std::vector<AfterLayout*> enabled;
  return enabled;
}

bool CallAll() {
  bool hasChanged = false;
  for (size_t i = 0; i < Enabled().size(); ++i) {  // a new row may bring a list of its own
    engine::Guarded("AfterLayout", [&] { hasChanged |= Enabled()[i]->onLaidOut(); });
  }
  return hasChanged;
}

const engine::FrameTask calls(engine::Phase::Layout, [] {
  constexpr int MostRounds = 4;  // what gives itself another size each time goes on in the next frame
  int round = 0;
  do {
    engine::Layout::RebuildMarked();
  } while (round++ < MostRounds && CallAll());
});

}  // namespace

void AfterLayout::OnEnable() {
  Enabled().push_back(this);
}

void AfterLayout::OnDisable() {
  std::erase(Enabled(), this);
}

}  // namespace Brimwork
