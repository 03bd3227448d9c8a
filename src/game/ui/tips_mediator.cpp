// Fills the item tips from their parameter.
#include "game/ui/tips_mediator.h"

#include <algorithm>
#include <cmath>

#include "data/config/benefits.h"
#include "data/config/config_refer.h"
#include "data/config/items.h"
#include "data/config/lottery.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/item_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/benefit/benefit_text.h"
#include "game/ui/common_rewards_info_ui_mediator.h"
#include "game/ui/tips_chest_info_mediator.h"
#include "game/ui/tips_math.h"
#include "util/localization/i18n.h"

// Builds the item tips out of rows and spreads these over as many columns as the height of the
// screen demands. OnOpen checks the target, fills the rows through AnalyzeItemData and then hands
// the finished columns to TipsMath::Layout for placing. A running height, _height, is shared by
// the opening methods and tells GetRunParent which column comes next. Rows bound once are moved
// into the columns and given back by OnClose, whereas rows that can repeat are copied and closed
// for good. The tips close themselves as soon as their target is gone or hidden.
REGISTER_WINDOW(TipsMediator);

void TipsMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Plain();
  window.Bind(FIELD(template_root), "template_root").Hidden();
  window.Bind(FIELD(content_root), "content_root");
  window.Bind(FIELD(content_space), "content_space").In("content_root");
  window.Bind(FIELD(tipsRowRoot), "tips_row_root").In("template_root");
  window.Bind(FIELD(top_info_bg), "top_info_bg").In("template_root");
  window.Bind(FIELD(top_info_normal), "top_info_normal").In("template_root");
  window.Bind(FIELD(top_info_forgeable), "top_info_forgeable").In("template_root");
  window.Bind(FIELD(equipment_requirement), "equipment_requirement").In("template_root");
  window.Bind(FIELD(item_discription), "item_discription").In("template_root");
  window.Bind(FIELD(chest_info), "chest_info").In("template_root");
  window.Bind(FIELD(chest_info_button), "chest_info_button")
      .In("chest_info")
      .Click(&Self::ChestButtonPressed)
      .Text("id_uppercase_view_rewards");
  window.Bind(FIELD(common_title), "common_title").In("template_root");
  window.Bind(FIELD(benefit_value_item), "benefit_value_item").In("template_root");
  window.Bind(FIELD(getaway_item), "getaway_item").In("template_root");
  window.Bind(FIELD(benefit_top_item), "benefit_top_item").In("template_root");
  window.Bind(FIELD(benefit_top_item_title), "benefit_top_item_title").In("template_root");
  // The sample needs a touched rectangle of its own, because OnOpen closes the window at once when
  // the target is missing or inactive.
  window.Sample([] {
    auto* layer = UIManager::Instance().GetRootForType(UIMediatorType::Hud);
    engine::SceneObject& touched = engine::SceneObject::CreateRect("touched", layer);
    const auto tips = std::make_shared<TipsParameter>();
    tips->target = engine::RectOf(touched);
    tips->itemLeft = std::make_shared<BaseIcon::ItemIconData>();
    const auto* chest =
        ConfigRefer::ItemlistConfig().First([](const auto& item) { return item.Type == ItemType::CHEST; });
    tips->itemLeft->ItemId = chest ? chest->InternalId : 0;
    tips->itemLeft->Character = "In your bag: 3";
    tips->itemDiscription = "It has been buried for a long time. Whoever opens it keeps what lies inside.";
    tips->isChest = true;
    if (const auto* benefit = ConfigRefer::BenefitsConfig().First([](const auto&) { return true; })) {
      tips->benefitList.push_back({benefit->InternalId, 0.05});
    }
    tips->item_getaways = {"id_mail", "id_shop"};
    return tips;
  });
}

void TipsMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  cacheParameter = std::dynamic_pointer_cast<TipsParameter>(parameter);
  if (!cacheParameter || !cacheParameter->target || !cacheParameter->target->Object().ActiveInHierarchy()) {
    CloseSelf();
    return;
  }
  // Out of sight until it has its place.
  content_root->SetLocalPosition({10000, 10000, 0});
  AnalyzeItemData();
  // The columns exist only after AnalyzeItemData has run. They are handed over in the order of
  // their creation, from left to right, which Layout relies on when it counts how many go to the
  // left of the target.
  std::vector<engine::RectTransform*> columns;
  for (const auto& column : RunParentList) {
    columns.push_back(column.Get());
  }
  TipsMath::Layout(*cacheParameter->target, *engine::RectOf(Object()), *content_root, *content_space, columns,
                   kColorGroup);
  parameter_itemid = cacheParameter->itemLeft ? cacheParameter->itemLeft->ItemId : 0;
}

// The height is added before the column is chosen, so a row goes where its lower end falls. With
// 700 used on a screen of 800, a row of 150 including spacing reaches 850 and opens in the second
// column.
void TipsMediator::OpenRow(TipsContentItemBase& row, const DataObject& data) {
  _height += row.GetElementLayoutHeight() + _spacing;
  row.Open(template_root.Get(), GetRunParent(_height), data);
}

// Here the column is chosen first, since the height of a text can be measured only once the text
// is set. A text that starts at 700 on a screen of 800 thus stays in the first column, and the
// rows after it count from its end. An empty text opens no row and takes no height.
void TipsMediator::OpenText(TipsSingeTextContentItem& row, const std::string& text) {
  if (!text.empty()) {
    row.Open(template_root.Get(), GetRunParent(_height), {});
    row.content->SetText(text);
    _height += row.content->PreferredHeight() + _spacing;
  }
}

// Rows that can appear several times are copied from their template, and each copy is noted in
// NeedDestoryItems so that OnClose finds it. The row receives the address of a parameter that ends
// with this call, so the pointer must not be used afterwards.
template <class T>
void TipsMediator::OpenCopy(const Ref<T>& row, typename T::Data data) {
  T* copy = engine::Instantiate(row->Object(), template_root.Get()).template Get<T>();
  NeedDestoryItems.emplace_back(copy);
  OpenRow(*copy, &data);
}

void TipsMediator::OpenTitle(const char* key) {
  OpenCopy(common_title, {Utils::I18N(key), false});
}

void TipsMediator::AnalyzeItemData() {
  const TipsParameter& tips = *cacheParameter;
  // The template of the columns supplies padding and spacing, so that the running height follows
  // the layout of the real columns. Without a layout group both count as 0.
  const auto* column = tipsRowRoot->Get<engine::VerticalLayoutGroup>();
  _height = column ? column->GetPadding().top : 0;
  _spacing = column ? column->Spacing() : 0;

  // The calls from here on set the order of the rows from top to bottom, and each one moves
  // _height on. Changing their order can therefore also change which column a row lands in.
  OpenRow(*top_info_bg, {});
  if (tips.itemRight) {
    const TipsTwoIconItem::Data pair{tips.itemLeft, tips.itemRight, tips.twoIconArrowKey};
    OpenRow(*top_info_forgeable, &pair);
  } else {
    OpenRow(*top_info_normal, tips.itemLeft);
  }
  OpenText(*equipment_requirement, tips.equipmentRequirement);
  OpenText(*item_discription, tips.itemDiscription);
  if (tips.isChest) {
    OpenRow(*chest_info, {});
  }
  if (!tips.benefitTopList.empty()) {
    OpenTitle("id_benefits");
    OpenCopy(benefit_top_item,
             {Utils::I18N("id_level"), Utils::I18N("id_this_level"), Utils::I18N("id_max_level"), true});
    for (const BenefitTop& each : tips.benefitTopList) {
      // The last value is false when a row with the condition follows directly, and that row then
      // carries true in its place.
      OpenCopy(benefit_top_item, {each.Current.LocName(), BenefitExtension::GetValueStr(each.Current),
                                  BenefitExtension::GetValueStrColor(each.Top), each.Condition.empty()});
      if (!each.Condition.empty()) {
        OpenCopy(benefit_top_item_title, {each.Condition, true});
      }
    }
  }
  if (!tips.benefitList.empty()) {
    OpenTitle("id_benefits");
    for (const Benefit& benefit : tips.benefitList) {
      // Compares addresses, not values, so two equal benefits are still told apart. Three entries
      // get true, true, false. The loop must go by reference, because a copy would never have the
      // address of the last element.
      OpenCopy(benefit_value_item, {benefit, &benefit != &tips.benefitList.back()});
    }
  }
  if (!tips.item_getaways.empty()) {
    OpenTitle("item_obtain_tip_title");
    for (const std::string& way : tips.item_getaways) {
      OpenCopy(getaway_item, {Utils::I18N(way), &way != &tips.item_getaways.back()});
    }
  }
}

// Turns the running height, which is not reset between columns, into a column number. On a screen
// of 800, a height of 800 still gives 0, 801 gives 1, and a height of 0 is held at 0 instead of
// -1. Missing columns are created up to that number, so one very tall row may add several at once.
engine::Transform* TipsMediator::GetRunParent(float height) {
  const float screen = TipsMath::GetScreenSize().y;
  const auto index = static_cast<size_t>(std::max(0.f, std::ceil(height / screen) - 1));
  while (RunParentList.size() <= index) {
    engine::SceneObject& column = engine::Instantiate(tipsRowRoot->Object(), content_root.Get());
    // The number of columns so far is the new one's index, which keeps the columns in order and
    // ahead of the spacer.
    column.Place().SetSiblingIndex(static_cast<int>(RunParentList.size()));
    column.SetActive(true);
    RunParentList.emplace_back(engine::RectOf(column));
  }
  return RunParentList[index].Get();
}

void TipsMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // The rows that stay go back into the pool before their columns are destroyed.
  const std::initializer_list<TipsContentItemBase*> rows{
      top_info_bg.Get(),      top_info_normal.Get(), top_info_forgeable.Get(), equipment_requirement.Get(),
      item_discription.Get(), chest_info.Get(),      common_title.Get()};
  for (TipsContentItemBase* row : rows) {
    row->Close(false);
  }
  for (const auto& row : NeedDestoryItems) {
    if (row) {
      row->Close(true);
    }
  }
  NeedDestoryItems.clear();
  for (const auto& column : RunParentList) {
    if (column) {
      engine::Destroy(Ref<engine::SceneObject>(&column->Object()));
    }
  }
  // GetRunParent counts on the size of this list, so columns left in it would be taken for usable
  // ones at the next opening.
  RunParentList.clear();
}

// Dropping the parameter first makes a later press of the chest button do nothing.
void TipsMediator::CloseSelf() {
  cacheParameter = nullptr;
  UIManager::Instance().Close(RuntimeId);
}

void TipsMediator::OnLateFrame() {
  if (!cacheParameter || !cacheParameter->target || !cacheParameter->target->Object().ActiveInHierarchy()) {
    CloseSelf();
  }
}

void TipsMediator::ChestButtonPressed() {
  const auto rowOf = [](const std::shared_ptr<BaseIcon::BaseIconData>& data) {
    return data ? ConfigRefer::ItemlistConfig().Find(data->ItemId) : nullptr;
  };
  const auto* left = cacheParameter ? rowOf(cacheParameter->itemLeft) : nullptr;
  if (!left) {
    return;
  }
  // The second item matters only when it is a chest to choose from. The first one goes before it
  // all the same: if that is a plain chest, its content is shown whatever the second one is.
  const auto* right = rowOf(cacheParameter->itemRight);
  const auto* chosen = right && right->Type == ItemType::ITEM_TYPE_CHOOSECHEST ? right : left;
  if (left->Type == ItemType::CHEST) {
    const auto chest = std::make_shared<TipsChestInfoMediator::Parameter>();
    chest->ItemID = parameter_itemid;
    UIManager::Instance().Open(UINameConstant::TipsChestInfoMediator, chest);
  } else if (chosen->Type == ItemType::ITEM_TYPE_CHOOSECHEST) {
    // Para1 of such an item is the id of its group, whose cells become the list of rewards.
    // Without a group nothing opens, and the tips still close.
    if (const auto* group = ConfigRefer::ChooseChestGroupConfig().Find(chosen->Para1)) {
      const auto rewards = std::make_shared<CommonRewardsInfoUIMediator::Parameter>();
      rewards->title = Utils::I18N("id_uppercase_view_rewards");
      for (const auto* row : ConfigRefer::ChooseChestMainConfig().GetChooseCellByGoup(group->InternalId)) {
        rewards->rewards.emplace_back(Reward{row->Item, row->Quantity}, false);
      }
      UIManager::Instance().Open(UINameConstant::CommonRewardsInfoUIMediator, rewards);
    }
  }
  CloseSelf();
}
