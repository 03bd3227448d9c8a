// FootRoom: on a foot, and on the space above it. While all the buttons of the foot are hidden, neither of
// them takes any room, nor the gaps beside them.
#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/layout.h"

namespace Brimwork {

class FootRoom : public engine::Component, public engine::ILayoutIgnorer {
 public:
  bool IgnoreLayout() const override {
    return std::ranges::none_of(Buttons(), [](const auto& button) { return button->ActiveSelf(); });
  }

  static void Describe(engine::ComponentDescription<FootRoom>&) {}

 private:
  const std::vector<std::shared_ptr<engine::SceneObject>>& Buttons() const {
    const auto& siblings = Place().Parent()->Children();
    const auto below = static_cast<size_t>(Place().SiblingIndex()) + 1;
    const bool isSpace = Place().Children().empty() && below < siblings.size();
    return isSpace ? siblings[below]->Place().Children() : Place().Children();
  }
};
REGISTER_COMPONENT(FootRoom);

}  // namespace Brimwork
