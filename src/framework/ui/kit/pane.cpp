// Records the nesting of a description, and gives each of its objects a field description.
#include "framework/ui/kit/pane.h"

#include <stdexcept>

#include "engine/ui/widgets.h"
#include "framework/ui/kit/layout_node.h"
#include "framework/ui/kit/tab_pages.h"
#include "framework/ui/look/window_look.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"

namespace Brimwork {

namespace {

/// The component through which an object of that shape shows its text or tells of touches.
const FieldKind& KindOf(PaneShape shape) {
  switch (shape) {
    case PaneShape::Text:
    case PaneShape::Heading:
    case PaneShape::Paragraph:
    case PaneShape::Caption:
    case PaneShape::Title:
      return FieldKind::Of<engine::Text>();
    case PaneShape::Toggle:
      return FieldKind::Of<engine::Toggle>();
    case PaneShape::Slider:
    case PaneShape::Bar:
      return FieldKind::Of<engine::Slider>();
    case PaneShape::Input:
      return FieldKind::Of<engine::InputField>();
    case PaneShape::Scroll:
      return FieldKind::Of<engine::ScrollView>();
    case PaneShape::Tabs:
      return FieldKind::Of<TabPages>();
    case PaneShape::List:
      return FieldKind::Of<TableView>();
    default:
      // Containers and pictures end up here too, so the handler that OnClick records on them sits
      // on a field of the Button kind.
      return FieldKind::Of<engine::Button>();
  }
}

// Searches depth first, in the order of description, and compares a child before what is inside
// it; the first match wins. The starting node itself isn't compared, which matters for the root:
// it has no fields, and Name() reads the first one.
LayoutNode* FindNamed(LayoutNode& node, std::string_view name) {
  for (LayoutNode& child : node.children) {
    if (LayoutNode* found = child.Name() == name ? &child : FindNamed(child, name)) {
      return found;
    }
  }
  return nullptr;
}

// Lets a handler that takes the owner and an index listen to TabPages::onChosen. The control must
// be a TabPages, else the cast to a reference throws std::bad_cast.
class TabChosenCallback : public UICallback::AbstractCallbackAttribute {
 public:
  explicit TabChosenCallback(OwnerMethod<int> method) : _method(method) {}

  void AttachEvent(engine::Component* control, AttributeHelper& owner) const override {
    // The method is copied into the lambda, so the listener doesn't depend on this attribute's
    // lifetime.
    dynamic_cast<TabPages&>(*control).onChosen.Add(
        Weakly<int>(&owner, [&owner, method = _method](int index) { method(owner, index); }));
  }

 private:
  OwnerMethod<int> _method;
};

}  // namespace

Pane::Pane(ClassDescription& description) : _description(&description) {
  // The root is made once for each description. Later panes made from the same description get the
  // same root, and so add to what is there; Header relies on this.
  if (!description.layout) {
    description.layout = std::make_shared<LayoutNode>();
  }
  _node = description.layout.get();
}

// V is deduced from the member pointer alone. That lets the value convert, such as {width, height}
// to a vector or an Edge to an optional one.
template <class V>
Pane Pane::Set(V LayoutNode::*setting, std::type_identity_t<V> value) {
  _node->*setting = std::move(value);
  // The copy points to the same node, so a chain of changes keeps working on one object.
  return *this;
}

Pane Pane::Add(PaneShape shape, Binding binding) {
  // Counted before the new field is added. With 4 fields so far, an unbound row becomes "pane_4"
  // and an unbound caption "caption_4"; a bound pane takes the name of its binding without a
  // number.
  const std::string number = std::to_string(_description->fields.size());
  FieldDescription& own = _description->fields.emplace_back();
  own.value.UniqueName = binding.field ? binding.field->value.UniqueName
                                       : (shape == PaneShape::Caption ? "caption_" : "pane_") + number;
  own.kind = &KindOf(shape);
  own.isPlaced = true;
  LayoutNode& node = _node->children.emplace_back();
  node.shape = shape;
  // The node keeps a bare pointer, so field descriptions must not move when more are added. This
  // one stays in front; Also puts the bound field behind it, where MainField() looks.
  node.fields = {&own};
  return Pane(*_description, node).Also(std::move(binding));
}

Pane Pane::Says(std::string key) {
  if (!key.empty()) {
    Field().Label(std::move(key));
  }
  return *this;
}

Pane Pane::NameAfter(const std::string& key) {
  // A single field means that nothing was bound. If the key is already found in the description,
  // the pane keeps its numbered name, so that two buttons with one caption don't share a name.
  const bool isFree = _node->fields.size() == 1 && !key.empty() && _description->Find(key) == nullptr;
  return isFree ? Name(key) : *this;
}

// ---- Containers ----

Pane Pane::Column(Binding binding) {
  return Add(PaneShape::Column, std::move(binding));
}

Pane Pane::Row(Binding binding) {
  return Add(PaneShape::Row, std::move(binding));
}

Pane Pane::Grid(int columns, Binding binding) {
  return Add(PaneShape::Grid, std::move(binding)).Set(&LayoutNode::count, columns);
}

Pane Pane::Card(Binding binding) {
  return Column(std::move(binding)).On(WindowLook::Cell.sprite);
}

Pane Pane::CardRow(Binding binding) {
  return Row(std::move(binding)).On(WindowLook::Cell.sprite);
}

Pane Pane::Scroll(Binding binding) {
  return Add(PaneShape::Scroll, std::move(binding));
}

Pane Pane::Stack(Binding binding) {
  return Add(PaneShape::Stack, std::move(binding));
}

Pane Pane::States(Binding binding) {
  return Add(PaneShape::States, std::move(binding));
}

Pane Pane::Stage(Binding binding) {
  return Add(PaneShape::Stage, std::move(binding)).Light().Centered();
}

Pane Pane::Foot() {
  // Looks among the direct children only: each column can have a foot of its own, and calling this
  // again on the same column adds to the foot it has.
  LayoutNode* foot = _node->Find(PaneShape::Foot);
  return foot ? Pane(*_description, *foot) : Add(PaneShape::Foot, {}).Centered();
}

Pane Pane::Header() {
  // Starts from the root whichever pane this is called on, so a window has one header however deep
  // the call stands.
  Pane window(*_description);
  LayoutNode* header = window._node->Find(PaneShape::Header);
  return header ? Pane(*_description, *header) : window.Add(PaneShape::Header, {}).Light().AlignRight();
}

void Pane::BindTitle(Binding binding) {
  Add(PaneShape::Title, std::move(binding));
}

Pane Pane::CloseButton(Binding binding, Handler onClick) {
  Pane button = Add(PaneShape::CloseButton, std::move(binding));
  return onClick ? button.OnClick(*onClick) : button;
}

Pane Pane::In(std::string_view name) {
  LayoutNode* found = FindNamed(*_node, name);
  // Fails while the window is being described, so a misspelt name or one described too late shows
  // up at once. Only panes inside this one are found.
  if (found == nullptr) {
    throw std::logic_error("no pane is named " + std::string(name));
  }
  return {*_description, *found};
}

// ---- Tabs ----

Pane Pane::Tabs(Binding binding, IndexHandler onChosen) {
  Pane tabs = Add(PaneShape::Tabs, std::move(binding));
  if (onChosen) {
    tabs.Field().callbacks.push_back(std::make_shared<TabChosenCallback>(*onChosen));
  }
  return tabs;
}

Pane Pane::Page(std::string caption, std::string tabName) {
  // The column keeps its numbered object name; the tab's name and key are stored in the layout.
  // Page("id_all") gives "id_all" for both.
  return Column()
      .Set(&LayoutNode::tabName, tabName.empty() ? caption : tabName)
      .Set(&LayoutNode::text, caption);
}

Pane Pane::Tab(std::string caption, std::string tabName) {
  Page(std::move(caption), std::move(tabName));
  // Gives the tabs rather than the new page, so that the next Tab in a chain becomes a sibling.
  return *this;
}

Pane Pane::ToggleList(Binding binding, const std::type_info& button, int count) {
  Pane list = Add(PaneShape::ToggleList, std::move(binding));
  list.Field().cells = {&button};
  return list.Set(&LayoutNode::count, count);
}

// ---- Texts ----

Pane Pane::Text(Binding binding, std::string key) {
  return Add(PaneShape::Text, std::move(binding)).Says(std::move(key));
}

Pane Pane::Heading(Binding binding, std::string key) {
  return Add(PaneShape::Heading, std::move(binding)).Says(std::move(key));
}

Pane Pane::Paragraph(Binding binding, std::string key) {
  return Add(PaneShape::Paragraph, std::move(binding)).Says(std::move(key));
}

Pane Pane::Figure(std::string label, Binding value, std::string sprite) {
  // The order of adding is the order in the row: icon, label, value. The value is fitted to its
  // content, which leaves the rest of the width to the label.
  Pane row = Row().AlignLeft();
  if (!sprite.empty()) {
    row.Image(std::move(sprite)).Size(WindowLook::SmallIconSize, WindowLook::SmallIconSize);
  }
  row.Text(std::move(label));
  row.Text(std::move(value)).Bold().AlignRight().Fit();
  return row;
}

Pane Pane::Amount(std::string sprite, Binding value) {
  Pane row = Amount(Binding(), std::move(value));
  // The other overload adds the icon first, so the front child is the picture. Changing the order
  // there would put the sprite on the text.
  row._node->children.front().sprite = std::move(sprite);
  return row;
}

Pane Pane::Amount(Binding icon, Binding value) {
  Pane row = Row();
  row.Image(std::move(icon)).Size(WindowLook::SmallIconSize, WindowLook::SmallIconSize);
  row.Text(std::move(value)).Bold().Fit();
  return row;
}

// ---- Pictures ----

Pane Pane::Image(Binding binding, std::string sprite) {
  return Add(PaneShape::Image, std::move(binding)).On(std::move(sprite));
}

Pane Pane::Cover(Binding binding, std::string sprite) {
  return Add(PaneShape::Cover, std::move(binding)).On(std::move(sprite));
}

Pane Pane::Badge(Binding binding) {
  return Image(std::move(binding), WindowLook::RedPoint.sprite)
      .Size(WindowLook::BadgeSize, WindowLook::BadgeSize)
      .At(Edge::TopRight, engine::Vector2(-2))
      .Hidden();
}

Pane Pane::Preview(Binding binding, Binding view) {
  Pane stage = Stage();
  // The part lies inside the view, so both bindings keep objects of their own. The caller gets the
  // stage and can add more beside the view.
  stage.Add(PaneShape::ModelView, std::move(view)).Part(std::move(binding));
  return stage;
}

Pane Pane::Line() {
  return Add(PaneShape::Line, {});
}

Pane Pane::Space() {
  return Add(PaneShape::Space, {});
}

// ---- Controls ----

Pane Pane::Button(Binding binding, std::string caption, Handler onClick) {
  // Caption gives back the button, not the text, so the click handler below lands on the button.
  // An empty caption still adds a text object, to which a later Caption can bind a field.
  Pane button = Add(PaneShape::Button, std::move(binding)).NameAfter(caption).Caption(caption);
  return onClick ? button.OnClick(*onClick) : button;
}

Pane Pane::IconButton(Binding binding, std::string sprite, Handler onClick) {
  Pane button = Add(PaneShape::IconButton, std::move(binding)).NameAfter(sprite).On(sprite);
  return onClick ? button.OnClick(*onClick) : button;
}

Pane Pane::Toggle(Binding binding, std::string caption, Handler onChanged) {
  Pane toggle = Add(PaneShape::Toggle, std::move(binding)).NameAfter(caption).Caption(caption);
  if (onChanged) {
    toggle.Field().ToggleChanged(*onChanged);
  }
  return toggle;
}

Pane Pane::Slider(Binding binding, Handler onChanged) {
  Pane slider = Add(PaneShape::Slider, std::move(binding));
  if (onChanged) {
    slider.Field().SliderChanged(*onChanged);
  }
  return slider;
}

Pane Pane::Bar(Binding binding) {
  return Add(PaneShape::Bar, std::move(binding));
}

Pane Pane::Input(Binding binding, std::string hint, Handler onChanged) {
  // The hint goes to the layout's text and not through Says, so it doesn't become the label of the
  // input's field.
  Pane input = Add(PaneShape::Input, std::move(binding)).Set(&LayoutNode::text, std::move(hint));
  if (onChanged) {
    input.Field().TextChanged(*onChanged);
  }
  return input;
}

// ---- Parts and lists ----

Pane Pane::Part(Binding binding) {
  return Add(PaneShape::Part, std::move(binding));
}

Pane Pane::Slot(Binding binding) {
  return Add(PaneShape::Slot, std::move(binding));
}

Pane Pane::List(Binding binding, std::initializer_list<const std::type_info*> cells, int columns) {
  Pane list = Add(PaneShape::List, std::move(binding));
  list.Field().cells = cells;
  // The same count holds columns, toggle buttons or lines, depending on the shape. Calling Lines
  // on a list would therefore replace its columns.
  return list.Set(&LayoutNode::count, columns);
}

Pane Pane::Repeat(Binding binding, const std::type_info& part, int columns) {
  Pane list = Add(PaneShape::Repeat, std::move(binding));
  list.Field().cells = {&part};
  return list.Set(&LayoutNode::count, columns);
}

// ---- Changes ----

Pane Pane::Name(std::string name) {
  // All fields of a node stand for one object, so they have to change their names together.
  for (FieldDescription* field : _node->fields) {
    field->value.UniqueName = name;
  }
  return *this;
}

Pane Pane::Also(Binding binding) {
  if (!binding.field) {
    return *this;
  }
  FieldDescription& field = _description->fields.emplace_back(std::move(*binding.field));
  field.isPlaced = true;
  _node->fields.push_back(&field);
  // The first bound field names the object, as it is the second in the node; a further one does so
  // only with a name of its own. After BIND(_icon), adding BIND(_button) leaves "_icon", but
  // BIND(_button, "p_btn") renames both fields to "p_btn".
  const bool isNamed = field.value.UniqueName != field.fieldName || _node->fields.size() == 2;
  return Name(isNamed ? field.value.UniqueName : _node->Name());
}

Pane Pane::With(const FieldKind& kind) {
  Binding binding;
  binding.field.emplace().kind = &kind;
  // Also may name the object after the field it is given, so the field must already carry the
  // present name. It counts as a field of the node: one bound after it is the third and renames
  // the object only if it brings a name.
  binding.field->value.UniqueName = Field().value.UniqueName;
  return Also(std::move(binding));
}

// Gives the pane's own field, not the bound one: labels, callbacks and cells are gathered there.
// The root has none until something is bound to it, so OnClick on a whole window throws.
FieldDescription& Pane::Field() {
  if (_node->fields.empty()) {
    throw std::logic_error("the whole of a window or part has no field: use a container inside it");
  }
  return *_node->fields.front();
}

Pane Pane::Hidden() {
  return Set(&LayoutNode::isHidden, true);
}

Pane Pane::Size(float width, float height) {
  return Set(&LayoutNode::size, {width, height});
}

Pane Pane::Share(float share) {
  return Set(&LayoutNode::share, share);
}

Pane Pane::Fit() {
  return Set(&LayoutNode::fits, true);
}

Pane Pane::Grow() {
  return Set(&LayoutNode::grows, true);
}

Pane Pane::At(Edge edge, engine::Vector2 inset) {
  // Having an edge at all turns the pane into an overlay, even with an inset of zero; see
  // IsOverlay().
  return Set(&LayoutNode::edge, edge).Set(&LayoutNode::inset, inset);
}

Pane Pane::On(std::string sprite) {
  // A node has one sprite, so the last call wins: Green() after On() replaces the picture, and
  // On() on a card replaces the card's background.
  return Set(&LayoutNode::sprite, std::move(sprite));
}

Pane Pane::Tinted(engine::Color color) {
  return Set(&LayoutNode::color, color);
}

Pane Pane::Spacing(float gap) {
  return Set(&LayoutNode::spacing, gap);
}

Pane Pane::OnClick(OwnerMethod<> handler) {
  Field().Click(handler);
  return Set(&LayoutNode::isClickable, true);
}

Pane Pane::Centered() {
  return Set(&LayoutNode::alignment, Alignment::Center);
}

Pane Pane::AlignLeft() {
  return Set(&LayoutNode::alignment, Alignment::Left);
}

Pane Pane::AlignRight() {
  return Set(&LayoutNode::alignment, Alignment::Right);
}

Pane Pane::Light() {
  return Set(&LayoutNode::isLight, true);
}

Pane Pane::Bold() {
  return Set(&LayoutNode::isBold, true);
}

Pane Pane::Small() {
  // Shares its setting with Large, so the later of the two counts.
  return Set(&LayoutNode::textSize, WindowLook::SmallTextSize);
}

Pane Pane::Large() {
  return Set(&LayoutNode::textSize, WindowLook::TitleSize);
}

Pane Pane::Caption(Binding binding, std::string key) {
  // A pane has one caption. Button has already made one, so a following Caption(BIND(_text)) ties
  // the field to that text, and its empty key leaves the label as it was.
  LayoutNode* known = _node->Find(PaneShape::Caption);
  Pane caption = known ? Pane(*_description, *known) : Add(PaneShape::Caption, {});
  caption.Also(std::move(binding)).Says(std::move(key));
  return *this;
}

Pane Pane::Price(Binding tag) {
  Part(std::move(tag));
  return *this;
}

Pane Pane::Detail(std::string sprite, Binding text) {
  // Small applies to the new row alone; the button keeps its own text size.
  Amount(std::move(sprite), std::move(text)).Small();
  return *this;
}

Pane Pane::Lines(int count) {
  return Set(&LayoutNode::count, count);
}

Pane Pane::Sideways() {
  return Set(&LayoutNode::isTurned, true);
}

Pane Pane::Upright() {
  // The same flag as Sideways sets; the pane's shape decides what it means.
  return Set(&LayoutNode::isTurned, true);
}

Pane Pane::Empty(Binding binding, std::string key) {
  // The message is kept as the list's caption, so calling Empty again, or Caption on the list,
  // changes this one text instead of adding another.
  return Caption(std::move(binding), std::move(key));
}

Pane Pane::Awaited() {
  return Set(&LayoutNode::isAwaited, true);
}

Pane Pane::OneChoice() {
  return Set(&LayoutNode::hasOneChoice, true);
}

}  // namespace Brimwork
