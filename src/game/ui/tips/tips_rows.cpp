// What the rows of the item tips show.
#include "game/ui/tips/tips_rows.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/ui/required_data.h"
#include "game/ui/ui_component_helper.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(TipsContentItemBase);
REGISTER_PART(TipsSingeIconItem);
REGISTER_PART(TipsTwoIconItem);
REGISTER_PART(TipsSingeTextContentItem);
REGISTER_PART(TipsBenefitContentItem);
REGISTER_PART(TipsBenefitTopContentItem);

namespace {

void ShowOnNewIcon(BaseIcon::BaseIconData& thing, engine::Transform& root) {
  if (auto* icon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>(BaseIcon::Prefab, root)) {
    thing.SetIcon(*icon);
  }
}

}  // namespace

void TipsContentItemBase::Describe(WindowDescription<Self>& row) {
  row.Plain();
}

void TipsContentItemBase::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("keepLocPosition", &Self::KeepLocPosition);
  type.Field("locPosition", &Self::LocPosition);
  type.Field("keepLocScale", &Self::KeepLocScale);
  type.Field("locScale", &Self::LocScale);
}

void TipsContentItemBase::Register(engine::Transform* pool, engine::Transform* run) {
  poolParent = pool;
  runParent = run;
}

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

void TipsContentItemBase::Open(engine::Transform* pool, engine::Transform* run, const DataObject& data) {
  if (!opened) {
    Register(pool, run);
    SetOpened(true);
    Bind();
    OnOpen(data);
  }
}

void TipsContentItemBase::Close(bool destory) {
  if (opened) {
    SetOpened(false);
    OnClose();
    if (destory) {
      engine::Destroy(Ref<engine::SceneObject>(&Object()));
    }
  }
}

float TipsContentItemBase::GetElementLayoutHeight() const {
  const auto* element = Get<engine::LayoutElement>();
  return element ? std::max(element->preferredSize.y, 0.f) : 0;
}

void TipsSingeIconItem::Describe(WindowDescription<Self>& row) {
  row.Plain().Horizontal();
  row.Bind(FIELD(iconRoot), "p_icon_root");
  row.Bind(FIELD(itemName), "p_text_name");
  row.Bind(FIELD(des_text), "p_text_desc");
}

void TipsSingeIconItem::OnOpen(const DataObject& data) {
  auto* thing = data.As<BaseIcon::BaseIconData>();
  if (!thing) {
    return;
  }
  const auto shown = thing->Clone();
  shown->IsShowName = shown->CanGray = shown->CanLock = false;
  ShowOnNewIcon(*shown, *iconRoot);
  itemName->SetText(GetName(*shown));
  des_text->SetText(thing->Character);  // a clone has lost it
}

void TipsTwoIconItem::Describe(WindowDescription<Self>& row) {
  row.Plain().Horizontal();
  row.Bind(FIELD(iconRootLeft), "p_icon_left");
  row.Bind(FIELD(arrowText), "p_text_arrow");
  row.Bind(FIELD(iconRootRight), "p_icon_right");
}

void TipsTwoIconItem::OnOpen(const DataObject& data) {
  const Data& pair = Required<Data>(data);
  if (!pair.iconDataLeft || !pair.iconDataRight) {
    return;
  }
  const auto show = [](BaseIcon::BaseIconData& thing, engine::Transform& root) {
    const auto shown = thing.Clone();
    shown->IsShowName = true;
    ShowOnNewIcon(*shown, root);
  };
  show(*pair.iconDataLeft, *iconRootLeft);
  show(*pair.iconDataRight, *iconRootRight);
  arrowText->SetText(Utils::I18N(pair.arrowContentKey));
}

void TipsSingeTextContentItem::Describe(WindowDescription<Self>& row) {
  row.Plain();
  row.Bind(FIELD(content), "p_text_content");
  row.Bind(FIELD(divide_line), "p_divide_line").Optional();
}

void TipsSingeTextContentItem::OnOpen(const DataObject& data) {
  if (const auto* text = data.As<Data>()) {
    content->SetText(text->content);
    BrimUtils::SetVisible(divide_line, text->view_line);
  }
}

void TipsBenefitContentItem::Describe(WindowDescription<Self>& row) {
  row.Plain().Horizontal();
  row.Bind(FIELD(benefitName), "p_text_name");
  row.Bind(FIELD(benefitVlaue), "p_text_value");
  row.Bind(FIELD(divide_line), "p_divide_line");
}

void TipsBenefitContentItem::OnOpen(const DataObject& data) {
  if (const auto* row = data.As<Data>()) {
    benefitName->SetText(row->benefit.LocName());
    benefitVlaue->SetText(BenefitExtension::GetValueStrColor(row->benefit));
    BrimUtils::SetVisible(divide_line, row->view_line);
  }
}

void TipsBenefitTopContentItem::Describe(WindowDescription<Self>& row) {
  row.Plain().Horizontal();
  row.Bind(FIELD(benefitName), "p_text_name");
  row.Bind(FIELD(benefitVlaue1), "p_text_value_1");
  row.Bind(FIELD(benefitVlaue2), "p_text_value_2");
  row.Bind(FIELD(divide_line), "p_divide_line");
}

void TipsBenefitTopContentItem::OnOpen(const DataObject& data) {
  if (const auto* row = data.As<Data>()) {
    benefitName->SetText(row->name);
    benefitVlaue1->SetText(row->benefit1);
    benefitVlaue2->SetText(row->benefit2);
    BrimUtils::SetVisible(divide_line, row->view_line);
  }
}
