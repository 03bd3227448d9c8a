// TipsChestInfoMediator: what a chest may contain, and how likely it is.
#include "base/format.h"
#include "data/config/drop.h"
#include "data/config/items.h"
#include "framework/ui/kit/late_rows.h"
#include "game/base/item_constant.h"
#include "game/ui/base_icon.h"
#include "game/ui/kit.h"
#include "game/ui/tips/tips_samples.h"
#include "game/ui/tips_module.h"

// Lists what a chest can drop, a row per drop with icon, name, amount and chance. The window looks
// up the item, follows its first parameter to a drop group and takes the drops of that group.
// Drops that cannot yield anything are filtered out, and the others become rows that are fed a
// config cell and then given their background by index.
class TipsChestInfoItem : public Part<DropMainConfigCell> {
 public:
  using Self = TipsChestInfoItem;
  static void Describe(WindowDescription<Self>& part);

  /// Every second row has a background.
  void SetColor(int index) { item_bg->SetAlpha(static_cast<float>(index % 2)); }

 private:
  // The cell is read during the call; the row keeps no pointer to it.
  void OnFeed(const DropMainConfigCell& drop) override;

  Ref<engine::Image> item_bg;
  Ref<BaseIcon> icon;
  Ref<engine::Text> item_describe;
  Ref<engine::Text> item_count;
};

class TipsChestInfoMediator : public Window<TipsChestInfoParameter> {
 public:
  using Self = TipsChestInfoMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TipsChestInfoParameter& given) override;
  // Expects the cells of one drop group; the pointers must not be null.
  void GenerateChestList(const std::vector<DropMainConfigCell*>& drops);

  Ref<PartList> items_root;
};

REGISTER_PART(TipsChestInfoItem);
REGISTER_WINDOW(TipsChestInfoMediator);

void TipsChestInfoItem::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow(BIND(item_bg));
  row.Part(BIND(icon)).Size(68, 68);
  row.Paragraph(BIND(item_describe, "p_text_describe"));
  row.Text(BIND(item_count, "p_text_count")).Bold().Fit();
}

void TipsChestInfoItem::OnFeed(const DropMainConfigCell& drop) {
  // One icon record serves twice: it fills the icon here and gives the name for the text below.
  const auto thing = BaseIconDataUtils::CreateIconData(drop.ItemId, true);
  thing->SetIcon(*icon);
  // A fixed amount of 5 reads "x 5", and a range from 2 to 5 reads "x (2-5)".
  if (drop.MinValue == drop.MaxValue) {
    item_count->SetText("x " + AmountFormat::Whole(drop.MinValue));
  } else if (drop.MinValue < drop.MaxValue) {
    item_count->SetText(
        Format("x ({0}-{1})", AmountFormat::Whole(drop.MinValue), AmountFormat::Whole(drop.MaxValue)));
  }
  // Dividing by 100.0 and not by 100 keeps the decimals: a chance of 1250 becomes 12.50%, and 5
  // becomes 0.05%.
  const std::string chance = Format("{0:F2}%", drop.Chance / 100.0);  // the tables count in ten-thousandths
  item_describe->SetText(Utils::I18N("id_item_probability_num", "0", thing->GetName(), "1", chance));
}

void TipsChestInfoMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_chest_contents").Sample([] {
    return TipsChestInfoParameter{.ItemID = TipsSamples::ItemOfType(ItemType::CHEST)};
  });
  window.Repeat<TipsChestInfoItem>(BIND(items_root, "p_items")).Spacing(0);
}

// An unknown item or one of another type closes the window. A chest whose drop group is not found
// leaves it open without rows.
void TipsChestInfoMediator::OnOpen(const TipsChestInfoParameter& given) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(given.ItemID);
  if (!item || item->Type != ItemType::CHEST) {
    CloseSelf();
    return;
  }
  if (const auto* group = ConfigRefer::DropGroupConfig().Find(item->Para1)) {
    GenerateChestList(ConfigRefer::DropMainConfig().GetDropMainCellListByDropGroupId(group->InternalId));
  }
}

void TipsChestInfoMediator::GenerateChestList(const std::vector<DropMainConfigCell*>& drops) {
  constexpr size_t FillTheWindow = 8;
  // Pairs of a cell and its index in the full list, which SetColor gets later.
  std::vector<std::pair<DropMainConfigCell*, int>> possible;
  for (size_t i = 0; i < drops.size(); ++i) {
    const DropMainConfigCell& drop = *drops[i];
    // A fixed amount must be above zero, while a range passes as it is: 0-0 is left out, 3-3 and
    // 0-5 stay. A chance of zero rules out either.
    if ((drop.MaxValue != drop.MinValue || drop.MaxValue > 0) && drop.Chance > 0) {
      possible.emplace_back(drops[i], static_cast<int>(i));
    }
  }
  // The list is handed over by move, so it must not be read after this call. The callback captures
  // the window alone and none of the locals.
  AddAsSeen(items_root, FillTheWindow, std::move(possible), [this](const auto& drop) {
    auto& row = items_root->Add<TipsChestInfoItem>();
    row.Feed(drop.first);
    row.SetColor(drop.second);
  });
}
