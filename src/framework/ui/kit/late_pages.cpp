// Copies pages that only the template has.
#include "framework/ui/kit/late_pages.h"

#include "engine/scene/transform.h"
#include "framework/ui/attribute_helper.h"

namespace Brimwork {

// Collects pages in a window's template and copies them on demand under the stack's own object.
// Connect has to run on the template first, since Make and MakeAll read the list that it fills.
REGISTER_COMPONENT(LatePages);

void LatePages::Connect(engine::SceneObject& windowTemplate) {
  for (LatePages* stack : windowTemplate.GetAllInChildren<LatePages>(true)) {
    for (const auto& child : stack->Place().Children()) {
      if (child->Get<AttributeHelper>() != nullptr) {
        child->SetTag("TemplateOnly");
        stack->_pages.emplace_back(child.get());
      }
    }
  }
}

engine::SceneObject& LatePages::Copy(const engine::SceneObject& page) {
  engine::SceneObject& copy = engine::Instantiate(page, &Place());
  // Takes off the mark that Connect set on the template's page.
  copy.SetTag({});
  return copy;
}

void LatePages::MakeAll() {
  for (const auto& page : _pages) {
    Copy(*page);
  }
}

}  // namespace Brimwork
