// Builds the tips of heroes and places them beside what was touched.
#include "game/ui/tips/tip_ui_mediator.h"

#include <algorithm>

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/item_constant.h"
#include "game/ui/tips/tips_builder.h"
#include "game/ui/tips/tips_math.h"
#include "game/ui/tips/tips_samples.h"

// Opens a tip beside a touched rectangle: the records become pieces under the root, the panel is
// fitted to their height, and TipsMath places the content. The content is destroyed on closing.
REGISTER_WINDOW(TipUIMediator);

void TipUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Tip).Plain();
  window.Bind(FIELD(_content), "p_content");
  window.Bind(FIELD(_backRooTransform), "p_back").In("p_content");
  window.Bind(FIELD(_contentSpace), "p_content_space").In("p_content");
  window.Bind(FIELD(_scroll), "p_scroll").In("p_back");
  window.Bind(FIELD(_root), "p_root").In("p_scroll");
  window.Sample([] {
    const auto tips = std::make_shared<Parameter>();
    tips->target = TipsSamples::Target();
    tips->tipsData = BaseIcon::HeroIconData(TipsSamples::ItemOfType(ItemType::HERO)).GetTipsData();
    return tips;
  });
}

void TipUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // A parameter of another type gives null and closes the window, as does a missing target.
  const auto tips = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!tips || !tips->target) {
    CloseSelf();
    return;
  }
  TipsBuilder(*_root).BuildComponents(tips->tipsData);
  // Valid after BuildComponents, which rebuilds the layout with each piece. A column of 500 gives
  // 520, unless the screen is lower.
  const float height = std::min(_root->Size().y + 20, TipsMath::GetScreenRect().height);  // the rest scrolls
  // The scroll lies in the panel, so both take the height and keep their widths.
  for (const auto& rect : {_backRooTransform, _scroll}) {
    rect->SetSize({rect->Size().x, height});
  }
  TipsMath::Layout(*tips->target, *engine::RectOf(Object()), *_content, *_contentSpace,
                   {&_backRooTransform, 1}, 0);
}

// Runs without asking whether OnOpen built anything, so _content must be bound.
void TipUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  engine::Destroy(Ref<engine::SceneObject>(&_content->Object()));
}
