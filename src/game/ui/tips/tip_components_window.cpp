// TipUIMediator: tips that are built of components, as heroes have them, beside what was touched.
#include "game/base/item_constant.h"
#include "game/ui/kit.h"
#include "game/ui/tips/tips_builder.h"
#include "game/ui/tips/tips_math.h"
#include "game/ui/tips/tips_samples.h"

// Shows a column of tip pieces beside a touched rectangle, in a panel that scrolls when the column
// is taller than the screen. Describe sets up a row of the panel and a spacer, and OnOpen builds
// the pieces, fits the height and has TipsMath place the row.
class TipUIMediator : public Window<TipUIParameter> {
 public:
  using Self = TipUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TipUIParameter& given) override;

  Ref<engine::RectTransform> _content;
  Ref<engine::RectTransform> _backRooTransform;
  Ref<engine::ScrollView> _scroll;
  Ref<engine::RectTransform> _root;
  Ref<engine::RectTransform> _contentSpace;
};

REGISTER_WINDOW(TipUIMediator);

void TipUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Tip).Plain().Sample([] {
    return TipUIParameter{
        .target = TipsSamples::Target(),
        .tipsData = BaseIcon::HeroIconData(TipsSamples::ItemOfType(ItemType::HERO)).GetTipsData()};
  });
  Pane content = window.Row(BIND(_content, "p_content")).At(Edge::TopLeft, {}).Spacing(0);
  // The same object is bound twice, as the scroll view and as the rectangle that gets resized.
  Pane back = content.Scroll(BIND(_scroll, "p_back")).Also(BIND(_backRooTransform, "p_back"));
  back.On("sp_panel_dark").Size(440, 0).Column(BIND(_root, "p_root"));
  // The spacer stands after the panel at first; TipsMath::Layout may move it among the columns.
  content.Column(BIND(_contentSpace, "p_content_space"));
}

void TipUIMediator::OnOpen(const TipUIParameter& given) {
  if (!given.target) {
    CloseSelf();
    return;
  }
  TipsBuilder(*_root).BuildComponents(given.tipsData);
  // The size of the root is read next, so the layout has to be brought up to date first.
  engine::Layout::RebuildNow(*_scroll->content);
  const float height = std::min(_root->Size().y + 20, TipsMath::GetScreenRect().height);  // the rest scrolls
  // Resize also updates a layout element's preferred size, if there is one, so the enclosing row
  // asks for the new height too.
  TipsMath::Resize(*_backRooTransform, {_backRooTransform->Size().x, height});
  // The panel is the single column, passed as a span of length one.
  TipsMath::Layout(*given.target, *engine::RectOf(Object()), *_content, *_contentSpace,
                   {&_backRooTransform, 1}, 0);
}
