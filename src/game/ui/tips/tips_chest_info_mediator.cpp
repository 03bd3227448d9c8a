// Rows of a chest's possible contents.
#include "game/ui/tips/tips_chest_info_mediator.h"

#include "base/format.h"
#include "data/config/config_refer.h"
#include "data/config/drop.h"
#include "data/config/items.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/item_constant.h"
#include "game/ui/tips/tips_samples.h"
#include "game/ui/ui_component_helper.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// Shows the possible contents of a chest as rows copied from a hidden template. OnOpen goes from
// the item to its drop group and from there to the drops; those that can yield something get a
// row, which is fed its cell and then coloured by index. Rows are destroyed both before a new list
// is made and when the window closes.
REGISTER_PART(TipsChestInfoItem);
REGISTER_WINDOW(TipsChestInfoMediator);

void TipsChestInfoItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Plain();
  part.Bind(FIELD(item_bg), "p_item_bg");
  part.Bind(FIELD(cell_root), "p_cell_root");
  part.Bind(FIELD(item_describe), "p_text_describe");
  part.Bind(FIELD(item_count), "p_text_count");
}

// Data of another type is ignored and the row stays as it was.
void TipsChestInfoItem::OnFeedData(const DataObject& data) {
  if (const auto* drop = data.As<DropMainConfigCell>()) {
    UpdateUI(*drop);
  }
}

void TipsChestInfoItem::UpdateUI(const DropMainConfigCell& drop) {
  const auto thing = BaseIconDataUtils::CreateIconData(drop.ItemId, true);
  // The icon is created under the cell root and kept in the field, so a row that is fed again can
  // go on using it. Without an icon the texts below are still set.
  if (UIComponentHelper::CreateOnce(icon, *cell_root)) {
    thing->SetIcon(*icon);
  }
  // A fixed amount of 3 reads "x3", and a range from 1 to 4 reads "x(1-4)".
  if (drop.MinValue == drop.MaxValue) {
    item_count->SetText(Format("x{0}", drop.MinValue));
  } else if (drop.MinValue < drop.MaxValue) {
    item_count->SetText(Format("x({0}-{1})", drop.MinValue, drop.MaxValue));
  }
  // The divisor 100.0 keeps the decimals: 250 becomes 2.50%.
  const std::string chance = Format("{0:F2}%", drop.Chance / 100.0);  // the tables count in ten-thousandths
  item_describe->SetText(Utils::I18N("id_item_probability_num", "0", thing->GetName(), "1", chance));
}

void TipsChestInfoItem::SetColor(int index) {
  // An odd index gives alpha 1 and an even one 0, so the row at index 0 has no background.
  item_bg->SetAlpha(static_cast<float>(index % 2));
}

void TipsChestInfoMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup);
  window.Bind(FIELD(title_content), "p_text_title").Label("id_uppercase_view_rewards");
  window.Bind(FIELD(title_chest), "p_text_chest").Label("id_chest_contents");
  window.Bind(FIELD(close_button), "p_btn_close").Click(&Self::CloseSelf);
  window.Child<engine::ScrollView>("p_scroll");
  window.Bind(FIELD(items_root), "p_items").In("p_scroll");
  // Hidden, as it is the pattern that GenerateChestSinge copies and not a row of its own.
  window.Bind(FIELD(chest_template), "p_item_template").Hidden();
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->ItemID = TipsSamples::ItemOfType(ItemType::CHEST);
    return parameter;
  });
}

void TipsChestInfoMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto chest = std::dynamic_pointer_cast<Parameter>(parameter);
  // A parameter of the wrong type ends up as a null item, so one test below covers it together
  // with an unknown id.
  const auto* item = chest ? ConfigRefer::ItemlistConfig().Find(chest->ItemID) : nullptr;
  if (!item || item->Type != ItemType::CHEST) {
    CloseSelf();
    return;
  }
  // For a chest, Para1 is the id of its drop group. If there is no such group, the window stays
  // open and empty.
  if (const auto* group = ConfigRefer::DropGroupConfig().Find(item->Para1)) {
    GenerateChestList(ConfigRefer::DropMainConfig().GetDropMainCellListByDropGroupId(group->InternalId));
  }
}

void TipsChestInfoMediator::GenerateChestList(const std::vector<DropMainConfigCell*>& drops) {
  // Clears the rows of an earlier list, so that a second call replaces them and does not add to
  // them.
  BrimGUIUtils::DestroyAllChild(*items_root);
  for (size_t i = 0; i < drops.size(); ++i) {
    const DropMainConfigCell& drop = *drops[i];
    // Leaves out fixed amounts of zero or less and drops without a chance: 0-0 goes, 0-2 stays.
    if ((drop.MaxValue != drop.MinValue || drop.MaxValue > 0) && drop.Chance > 0) {
      TipsChestInfoItem& row = GenerateChestSinge();
      row.FeedData(drops[i]);
      row.SetColor(static_cast<int>(i));
    }
  }
}

TipsChestInfoItem& TipsChestInfoMediator::GenerateChestSinge() {
  engine::SceneObject& row = engine::Instantiate(chest_template->Object(), items_root.Get());
  // The copy comes from a hidden template, so it has to be switched on.
  row.SetActive(true);
  // The template must carry the component, for the result is dereferenced without a test.
  return *row.Get<TipsChestInfoItem>();
}

void TipsChestInfoMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  BrimGUIUtils::DestroyAllChild(*items_root);
}
