// EvenTexts: gives the texts of a row or a list one size. Where one of them has to shrink, its neighbours do,
// too, also those that are hidden just now: a row that comes back by scrolling has the others' size.
#include <algorithm>
#include <map>

#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "framework/ui/shrink_text.h"

namespace Brimwork {

class EvenTexts : public engine::Component {
 public:
  void OnLateFrame() override {
    if (_seen != ShrinkText::UnevenDrawings()) {
      _seen = ShrinkText::UnevenDrawings();
      Even();
    }
  }

  static void Describe(engine::ComponentDescription<EvenTexts>& type) {
    type.Field("ofButtons", &EvenTexts::_isOfButtons);
  }

 private:
  void Even() const {
    std::map<std::pair<int, std::string>, std::vector<ShrinkText*>> alike;
    const auto add = [&](const engine::SceneObject& part) {
      for (auto* text : part.GetAllInChildren<ShrinkText>(true)) {
        if (text->BestFit() && text->CachedTextGenerator().FontSizeUsedForBestFit() > 0) {
          alike[{text->FontSize(), _isOfButtons ? "" : text->Object().Name()}].push_back(text);
        }
      }
    };
    for (const auto& child : Place().Children()) {
      if (!_isOfButtons || child->Get<engine::Button>()) {
        add(*child);
        continue;
      }
      for (const auto& inner : child->Place().Children()) {  // buttons that take turns at one place
        if (inner->Get<engine::Button>()) {
          add(*inner);
        }
      }
    }
    for (const auto& [kind, texts] : alike) {
      int size = kind.first;
      for (ShrinkText* text : texts) {
        if (text->Object().ActiveInHierarchy()) {
          size = std::min(size, text->CachedTextGenerator().FontSizeUsedForBestFit());
        }
      }
      for (ShrinkText* text : texts) {
        text->SetBestFitMaxSize(std::min(text->BestFitMaxSize(), size));
      }
    }
  }

  bool _isOfButtons = false;  // whose texts have names of their own
  int _seen = 0;
};
REGISTER_COMPONENT(EvenTexts);

}  // namespace Brimwork
