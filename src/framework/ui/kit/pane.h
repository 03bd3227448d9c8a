// Pane: a piece of a window's description. Descriptions are nested as the screen is; docs/windows.md shows
// how.
//
//   auto [left, right] = window.Columns(1, 2);
//   left.Stage().Image(BIND(_imageTroop));
//   right.Card().Figure("id_power", BIND(_textPower));
//   window.Foot().Button(BIND(_buttonTrain, "p_btn_train"), "id_uppercase_train", &Self::OnTrainClicked);
//
// What adds something gives the new pane; what changes a pane gives the same one. Texts are keys.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "engine/render/color.h"
#include "framework/ui/field_description.h"

/// Ties the object to a field. It is named like the field unless a name follows: BIND(_button,
/// "p_btn_train").
#define BIND(field, ...) ::Brimwork::Binding(&Self::field, #field __VA_OPT__(, ) __VA_ARGS__)

namespace Brimwork {

struct ClassDescription;
struct LayoutNode;
enum class PaneShape : int;

struct Binding {
  Binding() = default;
  template <class F, class C>
  Binding(Ref<F> C::*member, const char* fieldName, std::string name = {})
      : field(FieldDescription::Of(member, fieldName, std::move(name))) {}

  std::optional<FieldDescription> field;
};

enum class Edge { TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom, BottomRight };

class Pane {
 public:
  using Handler = std::optional<OwnerMethod<>>;
  using IndexHandler = std::optional<OwnerMethod<int>>;

  /// The whole window or part: a column.
  explicit Pane(ClassDescription& description);

  // ---- Containers ----
  Pane Column(Binding binding = {});
  /// Pictures and buttons keep their widths; texts, bars and lists share the rest.
  Pane Row(Binding binding = {});
  /// Columns of one height whose widths are in that proportion.
  template <class... Shares>
  std::array<Pane, sizeof...(Shares)> Columns(Shares... shares) {
    Pane row = Row();
    return {row.Column().Share(static_cast<float>(shares))...};
  }
  /// Cells of one size, row by row; hidden ones leave no holes.
  Pane Grid(int columns, Binding binding = {});
  /// A column on a card, for what belongs together.
  Pane Card(Binding binding = {});
  Pane CardRow(Binding binding = {});
  /// A column that takes the height that is left and scrolls. The field is a ScrollView or the object.
  Pane Scroll(Binding binding = {});
  /// Its children lie one over the other.
  Pane Stack(Binding binding = {});
  /// The same, but only one child is shown, at first the first one. The field is a StateSwitch.
  Pane States(Binding binding);
  /// The backdrop for the picture of what the window is about; it takes the room that is left.
  Pane Stage(Binding binding = {});
  /// The buttons at the bottom of this column. The last one is green unless a colour is given.
  Pane Foot();
  /// A row in the window's title bar, for currencies and a help button.
  Pane Header();
  /// The window's own cross in the title bar, for one that does more than close.
  Pane CloseButton(Binding binding, Handler onClick = {});
  /// The pane of that name, such as one that a base class has described.
  Pane In(std::string_view name);

  // ---- Tabs ----
  /// Tabs above their pages. The field is a TabPages; the handler gets the index of the chosen tab.
  Pane Tabs(Binding binding = {}, IndexHandler onChosen = {});
  /// A tab and its page, a column. The tab is named by its caption's key unless a name follows.
  Pane Page(std::string caption, std::string tabName = {});
  /// A tab without a page, as for the filters of one list; gives the tabs.
  Pane Tab(std::string caption, std::string tabName = {});
  /// A ToggleButtonList of that many buttons of a described class.
  template <class ToggleButtonClass>
  Pane ToggleList(Binding binding, int count) {
    return ToggleList(std::move(binding), typeid(ToggleButtonClass), count);
  }

  // ---- Texts: bound to a field, fixed, or both ----
  /// One line, which shrinks to fit.
  Pane Text(Binding binding, std::string key = {});
  Pane Text(std::string key) { return Text({}, std::move(key)); }
  Pane Heading(Binding binding, std::string key = {});
  Pane Heading(std::string key) { return Heading({}, std::move(key)); }
  /// As many lines as it needs.
  Pane Paragraph(Binding binding, std::string key = {});
  Pane Paragraph(std::string key) { return Paragraph({}, std::move(key)); }
  /// A row with a label on the left and its value on the right; perhaps an icon before them.
  Pane Figure(std::string label, Binding value, std::string sprite = {});
  /// A small icon and a number beside it.
  Pane Amount(std::string sprite, Binding value);
  Pane Amount(Binding icon, Binding value);

  // ---- Pictures ----
  /// As large as an item's icon; on a stage, as large as fits.
  Pane Image(Binding binding, std::string sprite = {});
  Pane Image(std::string sprite) { return Image({}, std::move(sprite)); }
  /// A sprite over the whole of this pane, behind what is described after it: "sp_card_on" marks a chosen
  /// card.
  Pane Cover(Binding binding, std::string sprite);
  /// A red point in the upper right corner, hidden at first.
  Pane Badge(Binding binding);
  /// A stage with the model of a ModelPreview; gives the stage. `view`: a DragModelPreview, which turns it.
  Pane Preview(Binding binding, Binding view = {});
  Pane Line();
  /// Takes the room that is left, pushing its neighbours apart.
  Pane Space();

  // ---- Controls ----
  /// Blue unless it is the last of a foot. Without a field it is named by its caption's key.
  Pane Button(Binding binding, std::string caption, Handler onClick = {});
  Pane Button(std::string caption, Handler onClick) { return Button({}, std::move(caption), onClick); }
  /// A button that is a picture. With a Caption it is the tile of a menu.
  Pane IconButton(Binding binding, std::string sprite, Handler onClick = {});
  Pane Toggle(Binding binding, std::string caption, Handler onChanged = {});
  Pane Slider(Binding binding, Handler onChanged = {});
  /// A Slider that only shows progress.
  Pane Bar(Binding binding);
  Pane Input(Binding binding, std::string hint = {}, Handler onChanged = {});

  // ---- Parts and lists ----
  /// A described part, or an object that carries the field's component.
  Pane Part(Binding binding);
  /// An empty place that code fills, as large as an item's icon.
  Pane Slot(Binding binding);
  /// A TableView or TableViewEx; it takes the height that is left. Further classes are other kinds of cells.
  template <class... Cells>
  Pane List(Binding binding, int columns = 1) {
    return List(std::move(binding), {&typeid(Cells)...}, columns);
  }
  /// A PartList: a few copies of a part, one below the other or in columns, which don't scroll.
  template <class PartClass>
  Pane Repeat(Binding binding, int columns = 1) {
    return Repeat(std::move(binding), typeid(PartClass), columns);
  }

  // ---- Changes to any pane ----
  Pane Name(std::string name);
  /// A further field that goes to the same object.
  Pane Also(Binding binding);
  /// A further component on the object, which no field holds.
  template <class Component>
  Pane With() {
    return With(FieldKind::Of<Component>());
  }
  Pane Hidden();
  /// 0 leaves a side as it is.
  Pane Size(float width, float height);
  /// Its part of a row's width.
  Pane Share(float share);
  /// Only as wide as its content.
  Pane Fit();
  /// Takes the width and the height that are left.
  Pane Grow();
  /// Lies at an edge of its parent, over the other children; `inset` moves it towards the middle.
  Pane At(Edge edge, engine::Vector2 inset = engine::Vector2(8));
  /// A background for a container, another look for a button or for the fill of a bar.
  Pane On(std::string sprite);
  /// The colour of a text or a picture.
  Pane Tinted(engine::Color color);
  /// The room between the children of a row or column.
  Pane Spacing(float gap);
  /// Makes a container or a picture a button.
  Pane OnClick(OwnerMethod<> handler);
  /// The description of the object's field, for the rarer callbacks:
  /// `.Field().TextEntered(&Self::OnEntered)`.
  FieldDescription& Field();

  // ---- Changes that hold for everything inside ----
  Pane Centered();
  Pane AlignLeft();
  Pane AlignRight();
  /// Light texts with an outline, for dark backgrounds.
  Pane Light();
  Pane Bold();
  Pane Small();
  Pane Large();

  // ---- Changes to some kinds ----
  /// The text of a button or toggle, or one that lies on a bar, a badge or a picture.
  Pane Caption(Binding binding, std::string key = {});
  Pane Caption(std::string key) { return Caption({}, std::move(key)); }
  /// A second line on a button: a PriceTag, or an icon and a text such as the time that it takes.
  Pane Price(Binding tag);
  Pane Detail(std::string sprite, Binding text);
  Pane Green() { return On("sp_btn_green"); }
  Pane Blue() { return On("sp_btn_blue"); }
  Pane Red() { return On("sp_btn_red"); }
  Pane Yellow() { return On("sp_btn_yellow"); }
  /// The lines that a paragraph or an input has at least. In a cell, whose height is fixed, also at most.
  Pane Lines(int count);
  /// A list or a repetition runs to the side.
  Pane Sideways();
  /// Tabs stand one below the other, left of their pages.
  Pane Upright();
  /// Why a list or a repetition is empty; shown while it is.
  Pane Empty(Binding binding, std::string key = {});
  Pane Empty(std::string key) { return Empty({}, std::move(key)); }
  /// The server is asked for the items: whether there are any is known once the list has been given them.
  Pane Awaited();
  /// Only one of the toggles inside is on at a time.
  Pane OneChoice();

 protected:
  void BindTitle(Binding binding);

 private:
  Pane(ClassDescription& description, LayoutNode& node) : _description(&description), _node(&node) {}

  Pane Add(PaneShape shape, Binding binding);
  Pane With(const FieldKind& kind);
  Pane Says(std::string key);
  Pane NameAfter(const std::string& key);
  Pane List(Binding binding, std::initializer_list<const std::type_info*> cells, int columns);
  Pane Repeat(Binding binding, const std::type_info& part, int columns);
  Pane ToggleList(Binding binding, const std::type_info& button, int count);
  template <class V>
  Pane Set(V LayoutNode::*setting, std::type_identity_t<V> value);

  ClassDescription* _description;
  LayoutNode* _node;
};

}  // namespace Brimwork
