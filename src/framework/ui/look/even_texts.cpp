// EvenTexts: gives the texts of a row or a list one size. Where one of them has to shrink, its neighbours do,
// too, also those that are hidden just now: a row that comes back by scrolling has the others' size.
#include <algorithm>
#include <map>
#include <utility>

#include "engine/frame.h"
#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "framework/ui/shrink_text.h"

namespace Brimwork {

class EvenTexts : public engine::Component {
 public:
  void OnEnable() override { Enabled().push_back(this); }
  void OnDisable() override { std::erase(Enabled(), this); }

  /// Comes after the texts have been made, which tells their sizes, and before they are drawn: the engine's task
  /// for their triangles runs first.
  static void EvenAll() {
    constexpr int MostRounds = 4;
    int before = -1;  // a row's buttons may have made those of a list uneven, and the other way round
    for (int round = 0; round < MostRounds && std::exchange(before, changes) != changes; ++round) {
      for (EvenTexts* texts : Enabled()) {
        texts->EvenNow();
      }
    }
  }

  static void Describe(engine::ComponentDescription<EvenTexts>& type) {
    type.Field("ofButtons", &EvenTexts::_isOfButtons);
    type.Message("OnItemsReplaced", &EvenTexts::OnItemsReplaced);
  }

 private:
  using Kind = std::pair<int, std::string>;  // the wanted size, and the name of the object
  using Alike = std::map<Kind, std::vector<ShrinkText*>>;

  static std::vector<EvenTexts*>& Enabled() {
    static std::vector<EvenTexts*> enabled;
    return enabled;
  }

  void EvenNow() {
    if (_areItemsNew && IsAnySeen()) {
      _areItemsNew = false;
      GrowAgain();
    }
    const int drawings = ShrinkText::UnevenDrawings() + changes;
    if (std::exchange(_seen, drawings) != drawings) {
      Even();
    }
  }

  static void Limit(ShrinkText& text, int size) {
    changes += text.BestFitMaxSize() != size ? 1 : 0;
    text.SetBestFitMaxSize(size);
    if (text.Object().ActiveInHierarchy()) {
      text.Mesh();  // is made anew if that is another size
    }
  }

  void OnItemsReplaced() { _areItemsNew = true; }
  bool IsAnySeen() const {
    return std::ranges::any_of(Place().Children(), [](const auto& child) { return child->ActiveSelf(); });
  }

  Alike Texts() const {
    Alike alike;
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
    return alike;
  }

  void Even() {
    for (const auto& [kind, texts] : Texts()) {
      int size = kind.first;
      for (ShrinkText* text : texts) {
        const int used = text->CachedTextGenerator().FontSizeUsedForBestFit();
        if (text->Object().ActiveInHierarchy() && used < size) {
          size = used;
          if (used < text->BestFitMaxSize()) {
            _longest[kind] = text->GetText();
          }
        }
      }
      for (ShrinkText* text : texts) {
        Limit(*text, std::min(text->BestFitMaxSize(), size));
      }
    }
  }

  /// Another tab of a list may have shorter texts. The same ones, shown anew, keep their size.
  void GrowAgain() {
    for (const auto& [kind, texts] : Texts()) {
      const auto longest = _longest.find(kind);
      const auto isLongest = [&](const ShrinkText* text) {
        return text->Object().ActiveInHierarchy() && text->GetText() == longest->second;
      };
      if (longest != _longest.end() && std::ranges::none_of(texts, isLongest)) {
        _longest.erase(longest);
        std::ranges::for_each(texts, [&](ShrinkText* text) { Limit(*text, kind.first); });
      }
    }
  }

  static inline int changes = 0;  // of sizes

  bool _isOfButtons = false;  // whose texts have names of their own
  int _seen = 0;
  bool _areItemsNew = false;
  std::map<Kind, std::string> _longest;  // the text for which the others were made smaller
};
REGISTER_COMPONENT(EvenTexts);

namespace {
const engine::FrameTask evening(engine::Phase::Meshes, &EvenTexts::EvenAll);
}

}  // namespace Brimwork
