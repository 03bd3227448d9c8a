// LatePages: beside a stack of parts of which one is shown at a time. Each is made when it is first needed, so
// that the window opens sooner.
//
//   Pane pages = page.Stack(BIND(_pages));  pages.Part({}).With<OwnedPage>().Hidden();
//   _owned = _pages->Make<OwnedPage>();
#pragma once

#include <vector>

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

namespace Brimwork {

class LatePages : public engine::Component {
 public:
  /// The page of that class, hidden; null when the stack has none.
  template <class Page>
  Page* Make() {
    for (const auto& page : _pages) {
      if (page->Get<Page>() != nullptr) {
        return Copy(*page).template Get<Page>();
      }
    }
    return nullptr;
  }
  void MakeAll();

  /// Tells the stacks of a template what to copy. Windows themselves go without it.
  static void Connect(engine::SceneObject& windowTemplate);
  static void Describe(engine::ComponentDescription<LatePages>& type) {
    type.Field("pages", &LatePages::_pages);
  }

 private:
  engine::SceneObject& Copy(const engine::SceneObject& page);

  std::vector<Ref<engine::SceneObject>> _pages;  // those of the template
};

}  // namespace Brimwork
