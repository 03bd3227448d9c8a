// Builds the tips of heroes and places them beside what was touched.
#include "game/ui/tip_ui_mediator.h"

#include <algorithm>
#include <array>

#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/window_description.h"
#include "game/ui/tip_components.h"
#include "game/ui/tips_math.h"
#include "game/ui/ui_component_helper.h"

// Builds a tip from a list of records and places it beside the rectangle that was touched. A table
// ties the template name of a record to a prefab and to the component that can show it.
// TipsBuilder makes an object per record under the root, and the window then sets its height from
// the finished column. So building has to come before measuring, and measuring before the layout.
REGISTER_WINDOW(TipUIMediator);

namespace {

struct ComponentTemplate {
  std::string_view name;
  std::string_view asset;
  // A plain function pointer, since the component type is known only where the table entry is
  // made.
  BaseComponent& (*add)(engine::SceneObject&);
};

template <class T>
ComponentTemplate TemplateOf(std::string_view name, std::string_view asset) {
  // GetOrAdd keeps a component that the prefab already carries. The lambda captures nothing, which
  // is what lets it turn into the function pointer.
  return {name, asset, [](engine::SceneObject& object) -> BaseComponent& { return object.GetOrAdd<T>(); }};
}

// The table is static, so the returned pointer stays valid after the call. Names are compared by
// their text, not by address.
const ComponentTemplate* Find(std::string_view name) {
  static const std::array templates{
      TemplateOf<TipComponent_Text>(TipsConstant::TEMPLATE_TEXT, "child_tip_text"),
      TemplateOf<TipComponent_Benefits>(TipsConstant::TEMPLATE_BENEFITS, "child_tip_benefits"),
      TemplateOf<TipComponent_Texts>(TipsConstant::TEMPLATE_TEXTS, "child_tip_texts"),
      TemplateOf<TipComponent_HeroIcon>(TipsConstant::TEMPLATE_HERO_ICON, "child_tip_heroIcon")};
  const auto found = std::find_if(templates.begin(), templates.end(),
                                  [name](const auto& each) { return each.name == name; });
  return found == templates.end() ? nullptr : &*found;
}

}  // namespace

std::string_view TipsBuilder::GetAssetByTemplate(std::string_view name) {
  const ComponentTemplate* found = Find(name);
  return found ? found->asset : std::string_view();
}

BaseComponent* TipsBuilder::AddComponent(engine::SceneObject& object, std::string_view name) {
  const ComponentTemplate* found = Find(name);
  return found ? &found->add(object) : nullptr;
}

void TipsBuilder::BuildComponents(const std::vector<std::shared_ptr<BaseTipComponentData>>& records) {
  for (const auto& record : records) {
    BuildComponent(record);
  }
}

void TipsBuilder::BuildComponent(const std::shared_ptr<BaseTipComponentData>& data) {
  const std::string name = data->Template();
  const ComponentTemplate* found = Find(name);
  if (!found) {
    NLogger::Error("[TipsBuilder]cannot find prefab by template: " + name);
    return;
  }
  // The two failures are told apart in the log: no table entry for the name, or an entry whose
  // prefab could not be created. Either way the other records are still built.
  engine::SceneObject* object = UIComponentHelper::Create(found->asset);
  if (!object) {
    NLogger::Error("[TipsBuilder]cannot find prefab by path: " + std::string(found->asset));
    return;
  }
  UIComponentHelper::Place(*object, *_root, false);
  found->add(*object).FeedData(data);
  // Rebuilt after each record, so that the size of the root which OnOpen reads includes the new
  // piece.
  if (auto* rect = engine::RectOf(_root->Object())) {
    engine::Layout::RebuildNow(*rect);
  }
}

void TipUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Plain();
  window.Bind(FIELD(_content), "p_content");
  window.Bind(FIELD(_contentSpace), "p_content_space").In("p_content");
  window.Bind(FIELD(_backRooTransform), "p_back").In("p_content");
  window.Bind(FIELD(_scroll), "p_scroll").In("p_back");
  window.Bind(FIELD(_root), "p_root").In("p_scroll");
}

void TipUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto tips = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!tips || !tips->target) {
    CloseSelf();
    return;
  }
  _builder = std::make_unique<TipsBuilder>(*_root);
  _builder->BuildComponents(tips->tipsData);
  // On a screen 1000 high, a column of 500 gives 520, while one of 990 is held at 1000.
  const float height = std::min(_root->Size().y + 20, TipsMath::GetScreenSize().y);
  // The scroll lies inside the back, so both get the new height; their widths stay.
  for (const auto& rect : {_backRooTransform, _scroll}) {
    rect->SetSize({rect->Size().x, height});
  }
  // Remembered for OnClose, which destroys what is in this list.
  RunParentList = {_content};
  TipsMath::Layout(*tips->target, *engine::RectOf(Object()), *_content, *_contentSpace, {_content.Get()}, 0);
}

// When OnOpen turned the parameter down before filling the list, there is no column here to
// destroy.
void TipUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  _builder.reset();
  for (const auto& column : RunParentList) {
    if (column) {
      engine::Destroy(Ref<engine::SceneObject>(&column->Object()));
    }
  }
  RunParentList.clear();
}
