// TipsMediator: the tips of an item. Its rows flow into columns no higher than the screen.
#include "data/config/items.h"
#include "data/config/lottery.h"
#include "game/base/item_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/ui/kit.h"
#include "game/ui/tips/tips_math.h"
#include "game/ui/tips/tips_rows.h"
#include "game/ui/tips/tips_samples.h"
#include "game/ui/tips_module.h"
#include "game/ui/windows/common_rewards_info_window.h"

// Shows an item's tips beside a touched widget and closes them when that widget is no longer
// visible. Describe builds a hidden pool of rows and a content row for the columns. On opening,
// AnalyzeItemData takes rows or copies of them from the pool and puts them into columns, which
// GetRunParent makes as the shared `_height` grows past each screen. Only then can
// TipsMath::Layout place the content, since it needs the finished columns. The data is read
// through Given() throughout, so the methods depend on a parameter having been given.
class TipsMediator : public Window<TipsParameter> {
 public:
  using Self = TipsMediator;
  using BenefitTop = TipsParameter::BenefitTop;
  static void Describe(WindowDescription<Self>& window);

  /// Goes with the widget that was touched.
  void OnLateFrame() override;

 private:
  void OnOpen(const TipsParameter& tips) override;
  bool IsTargetShown() const;
  void AnalyzeItemData();
  void OpenHead();
  void OpenLevels();
  void OpenBenefits();
  void OpenWays();
  void OpenRow(TipsContentItemBase& row, const DataObject& data);
  /// A row whose height is that of its text.
  void OpenText(TipsSingeTextContentItem& row, const std::string& text);
  template <class T>
  void OpenCopy(const Ref<T>& row, typename T::Data data);
  void OpenTitle(const char* key);
  /// The column in which content that reaches down to `height` belongs.
  engine::Transform* GetRunParent(float height);
  void ChestButtonPressed();

  // Handed to TipsMath::Layout as its group id.
  static constexpr int ColorGroup = 102;

  Ref<engine::Transform> template_root;  // where closed rows wait
  Ref<engine::RectTransform> content_root;
  Ref<engine::RectTransform> tipsRowRoot;  // copied for each column
  // Lies in the content beside the columns. The layout uses it to keep the target uncovered when
  // the columns flow around it.
  Ref<engine::RectTransform> content_space;
  // This row and the next five are opened themselves, each at most once while the tips are filled.
  Ref<TipsContentItemBase> top_info_bg;
  Ref<TipsSingeIconItem> top_info_normal;
  Ref<TipsTwoIconItem> top_info_forgeable;
  Ref<TipsSingeTextContentItem> equipment_requirement;
  Ref<TipsSingeTextContentItem> item_discription;
  Ref<TipsContentItemBase> chest_info;
  // From here on the rows are models for OpenCopy and are not opened themselves, because tips can
  // need several of each.
  Ref<TipsSingeTextContentItem> common_title;
  Ref<TipsBenefitContentItem> benefit_value_item;
  Ref<TipsSingeTextContentItem> getaway_item;
  Ref<TipsBenefitTopContentItem> benefit_top_item;
  Ref<TipsSingeTextContentItem> benefit_top_item_title;

  // In the order of their index in the content. GetRunParent adds to the list and Layout reads it.
  std::vector<Ref<engine::RectTransform>> RunParentList;
  float _height = 0;   // of all rows so far, one below the other
  float _spacing = 0;  // between them
};

REGISTER_WINDOW(TipsMediator);

namespace {

UIManager::Parameter SampleItemTips() {
  auto tips =
      BaseIconDataUtils::CreateIconData(TipsSamples::ItemOfType(ItemType::CHEST), true)->GetTipParameter();
  // The target is needed even for a sample, as OnOpen closes a window that has none.
  if (tips) {
    tips->target = TipsSamples::Target();
  }
  return tips;
}

/// What the player may choose from.
void ShowChoices(const ItemlistConfigCell& chest) {
  // Two lookups: Para1 finds the group, and the group's InternalId finds the items in it. If the
  // first fails, nothing is opened.
  const auto* group = ConfigRefer::ChooseChestGroupConfig().Find(chest.Para1);
  if (!group) {
    return;
  }
  CommonRewardsInfoParameter shown;
  shown.title = Utils::I18N("id_uppercase_view_rewards");
  for (const auto* row : ConfigRefer::ChooseChestMainConfig().GetChooseCellByGoup(group->InternalId)) {
    shown.rewards.emplace_back(Reward{row->Item, row->Quantity}, false);
  }
  Open<CommonRewardsInfoUIMediator>(std::move(shown));
}

}  // namespace

void TipsMediator::Describe(WindowDescription<Self>& window) {
  // The width of a column. The pool at 384 and the band at 404 are derived from it, so they follow
  // a change.
  constexpr float Width = 420;
  window.Layer(UIMediatorType::Tip).Plain().Sample(&SampleItemTips);
  Pane content = window.Row(BIND(content_root)).At(Edge::TopLeft, {}).AlignLeft().Spacing(0);
  content.Column(BIND(content_space));
  // Stays hidden as the model of the columns. Its padding and spacing are also what
  // AnalyzeItemData counts with.
  content.Card(BIND(tipsRowRoot)).On("sp_panel_dark").Size(Width, 0).Hidden();

  Pane pool = window.Column(BIND(template_root)).Size(Width - 36, 0).At(Edge::TopLeft).AlignLeft().Hidden();
  Pane band = pool.Column(BIND(top_info_bg)).Stack().On("sp_rounded");
  band.Size(Width - 16, 112).At(Edge::Top, {0, -6}).Tinted({0.97f, 0.75f, 0.29f, 0.2f});
  pool.Part(BIND(top_info_normal));
  pool.Part(BIND(top_info_forgeable));
  // The name has to be the one to which TipsSingeTextContentItem binds `content`. These rows are
  // built here and not from that type's own description, and OpenText writes straight to that
  // field.
  pool.Column(BIND(equipment_requirement)).Paragraph("").Small().Name("p_text_content");
  pool.Column(BIND(item_discription)).Paragraph("").Small().Name("p_text_content");
  pool.Column(BIND(chest_info))
      .Size(0, 64)
      .Button("id_uppercase_view_rewards", &Self::ChestButtonPressed)
      .Name("chest_info_button");
  pool.Column(BIND(common_title)).Size(0, 36).Heading("").Name("p_text_content");
  pool.Part(BIND(benefit_value_item));
  pool.Part(BIND(getaway_item));
  pool.Part(BIND(benefit_top_item));
  pool.Part(BIND(benefit_top_item_title));
}

// Checks the target before anything else, because Layout dereferences it and rows opened for a
// hidden widget would be of no use.
void TipsMediator::OnOpen(const TipsParameter& tips) {
  if (!IsTargetShown()) {
    CloseSelf();
    return;
  }
  content_root->SetLocalPosition({10000, 10000, 0});  // out of sight until it has its place
  AnalyzeItemData();
  TipsMath::Layout(*tips.target, *engine::RectOf(Object()), *content_root, *content_space, RunParentList,
                   ColorGroup);
}

bool TipsMediator::IsTargetShown() const {
  return Given().target && Given().target->Object().ActiveInHierarchy();
}

// The total includes the row itself before a column is chosen, so a row that would cross the lower
// edge of the screen goes to the next column. At 960 with a row of 64 and no spacing, a screen of
// 1000 gives 1024 and thus index 1.
void TipsMediator::OpenRow(TipsContentItemBase& row, const DataObject& data) {
  _height += row.GetElementLayoutHeight() + _spacing;
  row.Open(template_root.Get(), GetRunParent(_height), data);
}

void TipsMediator::OpenText(TipsSingeTextContentItem& row, const std::string& text) {
  if (!text.empty()) {
    // Opened before the text is set, since opening binds `content`. Its height isn't known yet, so
    // the column follows from where the row begins.
    row.Open(template_root.Get(), GetRunParent(_height), {});
    row.content->SetText(text);
    _height += row.content->PreferredHeight() + _spacing;
  }
}

// The copy starts in the pool and OpenRow moves it to its column. The address of `data` is valid
// only during this call.
template <class T>
void TipsMediator::OpenCopy(const Ref<T>& row, typename T::Data data) {
  T* copy = engine::Instantiate(row->Object(), template_root.Get()).template Get<T>();
  OpenRow(*copy, &data);
}

void TipsMediator::OpenTitle(const char* key) {
  OpenCopy(common_title, {Utils::I18N(key), false});
}

void TipsMediator::AnalyzeItemData() {
  // Read from the model because the columns are copies of it. Both totals are set again here, so
  // nothing remains from an earlier filling.
  const auto* column = tipsRowRoot->Get<engine::VerticalLayoutGroup>();
  _height = column ? column->GetPadding().top : 0;
  _spacing = column ? column->Spacing() : 0;

  OpenHead();
  OpenText(*equipment_requirement, Given().equipmentRequirement);
  OpenText(*item_discription, Given().itemDiscription);
  if (Given().isChest) {
    OpenRow(*chest_info, {});
  }
  OpenLevels();
  OpenBenefits();
  OpenWays();
}

// The right item alone decides between the two heads. `pair` is a local value, so the row has to
// read it while it opens.
void TipsMediator::OpenHead() {
  const TipsParameter& tips = Given();
  OpenRow(*top_info_bg, {});
  if (tips.itemRight) {
    const TipsTwoIconItem::Data pair{tips.itemLeft, tips.itemRight, tips.twoIconArrowKey};
    OpenRow(*top_info_forgeable, &pair);
  } else {
    OpenRow(*top_info_normal, tips.itemLeft);
  }
}

void TipsMediator::OpenLevels() {
  if (Given().benefitTopList.empty()) {
    return;
  }
  OpenTitle("id_benefits");
  // The captions use the same row type as the values below, which puts them above the right
  // columns.
  OpenCopy(benefit_top_item,
           {Utils::I18N("id_level"), Utils::I18N("id_this_level"), Utils::I18N("id_max_level"), true});
  for (const BenefitTop& each : Given().benefitTopList) {
    // A level's last row carries the line. With a condition that is the condition's row, without
    // one it is the value row, so no line separates a value from its condition.
    OpenCopy(benefit_top_item, {each.Current.LocName(), BenefitExtension::GetValueStr(each.Current),
                                BenefitExtension::GetValueStrColor(each.Top), each.Condition.empty()});
    if (!each.Condition.empty()) {
      OpenCopy(benefit_top_item_title, {each.Condition, true});
    }
  }
}

void TipsMediator::OpenBenefits() {
  const auto& benefits = Given().benefitList;
  if (!benefits.empty()) {
    OpenTitle("id_benefits");
  }
  for (const Benefit& benefit : benefits) {
    // The last benefit gets no line. The test is by address, so for three equal benefits the first
    // two still have one. An empty list never reaches back().
    OpenCopy(benefit_value_item, {benefit, &benefit != &benefits.back()});
  }
}

void TipsMediator::OpenWays() {
  const auto& ways = Given().item_getaways;
  if (!ways.empty()) {
    OpenTitle("item_obtain_tip_title");
  }
  for (const std::string& way : ways) {
    // `way` is a key to be translated, and the last way is again told by its address, which works
    // for repeated keys too.
    OpenCopy(getaway_item, {Utils::I18N(way), &way != &ways.back()});
  }
}

// Turns a height into the index of a column: on a screen of 1000, 400 and 1000 belong to index 0,
// 1001 and 2000 to index 1. A height of 0 would give -1 and is raised to 0 before the cast to an
// unsigned type.
engine::Transform* TipsMediator::GetRunParent(float height) {
  const float screen = TipsMath::GetScreenRect().height;
  const auto index = static_cast<size_t>(std::max(0.f, std::ceil(height / screen) - 1));
  // Makes every column up to the index, so a high row that skips one still finds its place in the
  // list.
  while (RunParentList.size() <= index) {
    engine::SceneObject& column = engine::Instantiate(tipsRowRoot->Object(), content_root.Get());
    // Puts the new column behind the earlier ones but ahead of the other children, the space and
    // the hidden model.
    column.Place().SetSiblingIndex(static_cast<int>(RunParentList.size()));
    column.Get<engine::Image>()->raycastTarget = true;  // only a touch beside the tips closes them
    column.SetActive(true);
    RunParentList.emplace_back(engine::RectOf(column));
  }
  return RunParentList[index].Get();
}

void TipsMediator::OnLateFrame() {
  // WasGiven comes first because IsTargetShown reads the parameter, which a frame may not have
  // yet.
  if (WasGiven() && !IsTargetShown()) {
    CloseSelf();
  }
}

// Closes the tips after any press for which the left item has a table row, even when its type
// opens no window. Without that row the press has no effect.
void TipsMediator::ChestButtonPressed() {
  const auto rowOf = [](const std::shared_ptr<BaseIcon::BaseIconData>& data) {
    return data ? ConfigRefer::ItemlistConfig().Find(data->ItemId) : nullptr;
  };
  const auto* left = rowOf(Given().itemLeft);
  if (!left) {
    return;
  }
  const auto* right = rowOf(Given().itemRight);
  // A choice chest on the right replaces the left item, but only matters when the left one is not
  // of type CHEST. With CHEST on the left and a choice chest on the right, the chest info of the
  // left opens.
  const auto* chosen = right && right->Type == ItemType::ITEM_TYPE_CHOOSECHEST ? right : left;
  if (left->Type == ItemType::CHEST) {
    Open<TipsChestInfoMediator>({.ItemID = left->InternalId});
  } else if (chosen->Type == ItemType::ITEM_TYPE_CHOOSECHEST) {
    ShowChoices(*chosen);
  }
  CloseSelf();
}
