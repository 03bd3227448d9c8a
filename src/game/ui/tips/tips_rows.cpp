// What the rows of the item tips show.
#include "game/ui/tips/tips_rows.h"

#include "game/features/economy/benefits/benefit_text.h"
#include "game/ui/kit.h"
#include "game/ui/required_data.h"

// Builds the rows of the item tips and fills them with data. The base class moves a row between
// two parents: Open takes it from the pool into a column, binds its fields and calls the OnOpen of
// the subclass, and Close takes it back or destroys it. Each subclass pairs a Describe, which lays
// out the widgets and ties them to fields, with an OnOpen that writes into those fields. The flag
// `opened` guards both ways, so repeated calls have no effect.
REGISTER_PART(TipsSingeIconItem);
REGISTER_PART(TipsTwoIconItem);
REGISTER_PART(TipsSingeTextContentItem);
REGISTER_PART(TipsBenefitContentItem);
REGISTER_PART(TipsBenefitTopContentItem);

namespace {

/// The line below a row that another one follows.
void Divide(Pane row, Binding line) {
  line.field->Optional();
  row.Line().Also(std::move(line));
}

}  // namespace

// These settings are read by SetOpened. Subclasses repeat this overload with a using declaration,
// because their own Describe would hide it.
void TipsContentItemBase::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("keepLocPosition", &Self::KeepLocPosition);
  type.Field("locPosition", &Self::LocPosition);
  type.Field("keepLocScale", &Self::KeepLocScale);
  type.Field("locScale", &Self::LocScale);
}

// Only remembers the two parents. SetOpened reads them, so it must not run before this.
void TipsContentItemBase::Register(engine::Transform* pool, engine::Transform* run) {
  poolParent = pool;
  runParent = run;
}

// Place and scale are set after the change of parent, as they are relative to it. A row without
// settings of its own goes to 0 with a scale of 1, in the pool as well as in a column.
void TipsContentItemBase::SetOpened(bool isOpened) {
  if (opened == isOpened) {
    return;
  }
  opened = isOpened;
  engine::Transform& place = Place();
  place.SetParent((opened ? runParent : poolParent).Get(), false);
  place.SetLocalPosition(KeepLocPosition ? LocPosition : engine::Vector3(0));
  place.SetLocalScale(KeepLocScale ? LocScale : engine::Vector3(1));
  Object().SetActive(opened);
}

// An open row ignores new data until it has been closed. Otherwise the order matters: SetOpened
// needs the parents from Register, and OnOpen writes to fields that Bind has to fill first.
void TipsContentItemBase::Open(engine::Transform* pool, engine::Transform* run, const DataObject& data) {
  if (!opened) {
    Register(pool, run);
    SetOpened(true);
    Bind();
    OnOpen(data);
  }
}

// Does nothing to a row that is not open, even with `destory` set. OnClose runs before the object
// is destroyed, so a subclass can still reach its widgets there.
void TipsContentItemBase::Close(bool destory) {
  if (opened) {
    SetOpened(false);
    OnClose();
    if (destory) {
      engine::Destroy(Ref<engine::SceneObject>(&Object()));
    }
  }
}

// A negative preferred height counts as 0, so a row can't shorten the running total of the window:
// -1 gives 0, 34 gives 34.
float TipsContentItemBase::GetElementLayoutHeight() const {
  const auto* element = Get<engine::LayoutElement>();
  return element ? std::max(element->preferredSize.y, 0.f) : 0;
}

void TipsSingeIconItem::Describe(WindowDescription<Self>& row) {
  row.Size(0, 100).Light();
  Pane head = row.Row();
  head.Part(BIND(icon)).Size(88, 88);
  Pane texts = head.Column();
  texts.Heading(BIND(itemName, "p_text_name"));
  texts.Text(BIND(des_text, "p_text_desc")).Small();
}

void TipsSingeIconItem::OnOpen(const DataObject& data) {
  auto* thing = data.As<BaseIcon::BaseIconData>();
  if (!thing) {
    return;
  }
  // The flags are switched off on a clone, so the caller's data keeps its own. They have to be set
  // before SetIcon, which hands the clone to the icon.
  const auto shown = thing->Clone();
  shown->IsShowName = shown->CanGray = shown->CanLock = false;
  shown->SetIcon(*icon);
  itemName->SetText(GetName(*shown));
  des_text->SetText(thing->Character);  // a clone has lost it
  SetVisible(des_text, !thing->Character.empty());
}

// The icon of 88 and the spacing of 2 leave 56 of the height of 146 for a name of up to two lines.
void TipsTwoIconItem::Describe(WindowDescription<Self>& row) {
  row.Size(0, 146).Light();
  Pane pair = row.Row();
  Pane left = pair.Column().Centered().Spacing(2).Size(108, 0);
  left.Part(BIND(iconLeft)).Size(88, 88);
  left.Paragraph(BIND(_nameLeft, "p_text_name_left")).Lines(2).Small();
  Pane arrow = pair.Column().Centered();
  arrow.Image("sp_sign_right").Size(32, 32).Tinted({1, 0.79f, 0.29f});
  arrow.Paragraph(BIND(arrowText, "p_text_arrow")).Small();
  Pane right = pair.Column().Centered().Spacing(2).Size(108, 0);
  right.Part(BIND(iconRight)).Size(88, 88);
  right.Paragraph(BIND(_nameRight, "p_text_name_right")).Lines(2).Small();
}

void TipsTwoIconItem::OnOpen(const DataObject& data) {
  const Data& pair = Required<Data>(data);
  // The window picks this row by the right item alone, so a missing left one is caught here. Then
  // neither side nor the arrow text is filled.
  if (!pair.iconDataLeft || !pair.iconDataRight) {
    return;
  }
  const auto show = [](BaseIcon::BaseIconData& thing, BaseIcon& icon, engine::Text& name) {
    const auto shown = thing.Clone();
    shown->IsShowName = false;  // the icon's own name is for light panels
    shown->SetIcon(icon);
    name.SetText(shown->GetName());
  };
  show(*pair.iconDataLeft, *iconLeft, *_nameLeft);
  show(*pair.iconDataRight, *iconRight, *_nameRight);
  arrowText->SetText(Utils::I18N(pair.arrowContentKey));
}

void TipsSingeTextContentItem::Describe(WindowDescription<Self>& row) {
  row.Size(0, 34).Light();
  row.Text(BIND(content, "p_text_content")).Small();
  Divide(row, BIND(divide_line, "p_divide_line"));
}

void TipsSingeTextContentItem::OnOpen(const DataObject& data) {
  // Without data the text and the line stay as they are. The window relies on this for rows whose
  // text it sets itself after opening them.
  if (const auto* text = data.As<Data>()) {
    content->SetText(text->content);
    SetVisible(divide_line, text->view_line);
  }
}

void TipsBenefitContentItem::Describe(WindowDescription<Self>& row) {
  row.Size(0, 34).Light();
  Pane figure = row.Row().Small();
  figure.Text(BIND(benefitName, "p_text_name"));
  figure.Text(BIND(benefitVlaue, "p_text_value")).AlignRight().Fit();
  Divide(row, BIND(divide_line, "p_divide_line"));
}

// Formats the value here, unlike the row with two values, which gets finished strings.
void TipsBenefitContentItem::OnOpen(const DataObject& data) {
  if (const auto* row = data.As<Data>()) {
    benefitName->SetText(row->benefit.LocName());
    benefitVlaue->SetText(BenefitExtension::GetValueStrColor(row->benefit));
    SetVisible(divide_line, row->view_line);
  }
}

// Captions and values are copies of this same row, so the shares of 5, 2 and 3 keep their columns
// in line.
void TipsBenefitTopContentItem::Describe(WindowDescription<Self>& row) {
  row.Size(0, 34).Light();
  Pane figures = row.Row().Small();
  figures.Text(BIND(benefitName, "p_text_name")).Share(5);
  figures.Text(BIND(benefitVlaue1, "p_text_value_1")).AlignRight().Share(2);
  figures.Text(BIND(benefitVlaue2, "p_text_value_2")).AlignRight().Share(3);
  Divide(row, BIND(divide_line, "p_divide_line"));
}

void TipsBenefitTopContentItem::OnOpen(const DataObject& data) {
  // Takes plain strings, which lets one row type serve for the captions as well as for the values.
  if (const auto* row = data.As<Data>()) {
    benefitName->SetText(row->name);
    benefitVlaue1->SetText(row->benefit1);
    benefitVlaue2->SetText(row->benefit2);
    SetVisible(divide_line, row->view_line);
  }
}
