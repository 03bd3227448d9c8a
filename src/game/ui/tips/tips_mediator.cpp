// Fills the item tips from their parameter.
#include "game/ui/tips/tips_mediator.h"

#include <algorithm>
#include <cmath>

#include "data/config/config_refer.h"
#include "data/config/items.h"
#include "data/config/lottery.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/item_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/ui/tips/tips_math.h"
#include "game/ui/tips/tips_samples.h"
#include "game/ui/windows/common_rewards_info_ui_mediator.h"
#include "util/localization/i18n.h"

// Shows the tips of an item for as long as the touched widget is visible. OnOpen takes the
// parameter, AnalyzeItemData opens the rows one after another, and TipsMath::Layout then places
// the finished columns beside the target. The rows share `_height`, a running total from which
// GetRunParent picks a column or makes a new one, so the order of opening decides where a row
// lands. Some rows are the window's own and move between pool and column; others are copies listed
// in NeedDestoryItems. OnClose returns the former and destroys the latter, then the columns.
REGISTER_WINDOW(TipsMediator);

namespace {

// Only a parameter that exists gets a target. Without one IsTargetShown would fail and the sample
// would close at once.
std::shared_ptr<UIMediator::UIParameter> SampleItemTips() {
  auto tips =
      BaseIconDataUtils::CreateIconData(TipsSamples::ItemOfType(ItemType::CHEST), true)->GetTipParameter();
  if (tips) {
    tips->target = TipsSamples::Target();
  }
  return tips;
}

/// What the player may choose from.
void ShowChoices(const ItemlistConfigCell& chest) {
  // Para1 is used as the key of a choice group, whose InternalId then selects the rows. A chest
  // without such a group opens no window.
  const auto* group = ConfigRefer::ChooseChestGroupConfig().Find(chest.Para1);
  if (!group) {
    return;
  }
  const auto shown = std::make_shared<CommonRewardsInfoUIMediator::Parameter>();
  shown->title = Utils::I18N("id_uppercase_view_rewards");
  for (const auto* row : ConfigRefer::ChooseChestMainConfig().GetChooseCellByGoup(group->InternalId)) {
    shown->rewards.emplace_back(Reward{row->Item, row->Quantity}, false);
  }
  UIManager::Instance().Open(UINameConstant::CommonRewardsInfoUIMediator, shown);
}

}  // namespace

void TipsMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Tip).Plain().Sample(&SampleItemTips);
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
}

// The cast gives null for a parameter of another type. IsTargetShown treats that like a missing
// target, so the window closes before a row is opened.
void TipsMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  cacheParameter = std::dynamic_pointer_cast<TipsParameter>(parameter);
  if (!IsTargetShown()) {
    CloseSelf();
    return;
  }
  content_root->SetLocalPosition({10000, 10000, 0});  // out of sight until it has its place
  AnalyzeItemData();
  // Has to follow AnalyzeItemData: RunParentList is filled only while rows are being opened.
  TipsMath::Layout(*cacheParameter->target, *engine::RectOf(Object()), *content_root, *content_space,
                   RunParentList, kColorGroup);
  parameter_itemid = cacheParameter->itemLeft ? cacheParameter->itemLeft->ItemId : 0;
}

bool TipsMediator::IsTargetShown() const {
  return cacheParameter && cacheParameter->target && cacheParameter->target->Object().ActiveInHierarchy();
}

// Adds the height first, so that the lower end of the row chooses the column. With `_height` at
// 980, a row of 34, a spacing of 4 and a screen of 1000, the total is 1018 and the row goes into
// the second column.
void TipsMediator::OpenRow(TipsContentItemBase& row, const DataObject& data) {
  _height += row.GetElementLayoutHeight() + _spacing;
  row.Open(template_root.Get(), GetRunParent(_height), data);
}

// The height is known only once the text is set, so here the upper end of the row chooses the
// column and the height is added afterwards. An empty text takes no room, not even the spacing.
void TipsMediator::OpenText(TipsSingeTextContentItem& row, const std::string& text) {
  if (!text.empty()) {
    row.Open(template_root.Get(), GetRunParent(_height), {});
    row.content->SetText(text);
    _height += row.content->PreferredHeight() + _spacing;
  }
}

// Works on a copy because an open row ignores a second Open, while titles and list rows can occur
// several times. `data` is handed on by address and ends with this call, so a row must take what
// it needs during OnOpen.
template <class T>
void TipsMediator::OpenCopy(const Ref<T>& row, typename T::Data data) {
  T* copy = engine::Instantiate(row->Object(), template_root.Get()).template Get<T>();
  NeedDestoryItems.emplace_back(copy);
  OpenRow(*copy, &data);
}

void TipsMediator::OpenTitle(const char* key) {
  OpenCopy(common_title, {Utils::I18N(key), false});
}

// Starts the total anew from the top padding of the column model. A model without a layout group
// gives 0 for padding and spacing.
void TipsMediator::AnalyzeItemData() {
  const auto* column = tipsRowRoot->Get<engine::VerticalLayoutGroup>();
  _height = column ? column->GetPadding().top : 0;
  _spacing = column ? column->Spacing() : 0;

  OpenHead();
  OpenText(*equipment_requirement, cacheParameter->equipmentRequirement);
  OpenText(*item_discription, cacheParameter->itemDiscription);
  if (cacheParameter->isChest) {
    OpenRow(*chest_info, {});
  }
  OpenLevels();
  OpenBenefits();
  OpenWays();
}

void TipsMediator::OpenHead() {
  const TipsParameter& tips = *cacheParameter;
  OpenRow(*top_info_bg, {});
  if (tips.itemRight) {
    const TipsTwoIconItem::Data pair{tips.itemLeft, tips.itemRight, tips.twoIconArrowKey};
    OpenRow(*top_info_forgeable, &pair);
  } else {
    OpenRow(*top_info_normal, tips.itemLeft);
  }
}

void TipsMediator::OpenLevels() {
  if (cacheParameter->benefitTopList.empty()) {
    return;
  }
  OpenTitle("id_benefits");
  OpenCopy(benefit_top_item,
           {Utils::I18N("id_level"), Utils::I18N("id_this_level"), Utils::I18N("id_max_level"), true});
  for (const BenefitTop& each : cacheParameter->benefitTopList) {
    OpenCopy(benefit_top_item, {each.Current.LocName(), BenefitExtension::GetValueStr(each.Current),
                                BenefitExtension::GetValueStrColor(each.Top), each.Condition.empty()});
    // The condition belongs to the value above it, so the dividing line moves below the condition:
    // the value row has a line only when no condition follows.
    if (!each.Condition.empty()) {
      OpenCopy(benefit_top_item_title, {each.Condition, true});
    }
  }
}

void TipsMediator::OpenBenefits() {
  const auto& benefits = cacheParameter->benefitList;
  if (!benefits.empty()) {
    OpenTitle("id_benefits");
  }
  // Compares addresses, not values, so only the last element lacks a line even when two benefits
  // are equal. This needs the loop to run over references.
  for (const Benefit& benefit : benefits) {
    OpenCopy(benefit_value_item, {benefit, &benefit != &benefits.back()});
  }
}

void TipsMediator::OpenWays() {
  const auto& ways = cacheParameter->item_getaways;
  if (!ways.empty()) {
    OpenTitle("item_obtain_tip_title");
  }
  for (const std::string& way : ways) {
    OpenCopy(getaway_item, {Utils::I18N(way), &way != &ways.back()});
  }
}

// Counts as if all rows stood in one column and cuts that into screens. For a screen of 1000,
// heights of 0 and 1000 give index 0 and 1001 gives 1; the lower bound of 0 catches the -1 that a
// height of 0 would yield.
engine::Transform* TipsMediator::GetRunParent(float height) {
  const float screen = TipsMath::GetScreenRect().height;
  const auto index = static_cast<size_t>(std::max(0.f, std::ceil(height / screen) - 1));
  while (RunParentList.size() <= index) {
    engine::SceneObject& column = engine::Instantiate(tipsRowRoot->Object(), content_root.Get());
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
  // Close does nothing to a row that is not open, so the list may name rows which these tips left
  // out.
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
  // GetRunParent reuses what is in this list, so it must be empty before the window opens again.
  RunParentList.clear();
}

// Drops the parameter before closing, after which IsTargetShown is false and ChestButtonPressed
// returns early.
void TipsMediator::CloseSelf() {
  cacheParameter = nullptr;
  UIMediator::CloseSelf();
}

void TipsMediator::OnLateFrame() {
  if (!IsTargetShown()) {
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
  const auto* right = rowOf(cacheParameter->itemRight);
  // The right item counts only when it is a choice chest, and a left item of type CHEST goes
  // before both. A plain item on the left with a choice chest on the right shows the choices of
  // the right one.
  const auto* chosen = right && right->Type == ItemType::ITEM_TYPE_CHOOSECHEST ? right : left;
  if (left->Type == ItemType::CHEST) {
    Open<TipsChestInfoMediator>({.ItemID = left->InternalId});
  } else if (chosen->Type == ItemType::ITEM_TYPE_CHOOSECHEST) {
    ShowChoices(*chosen);
  }
  CloseSelf();
}
