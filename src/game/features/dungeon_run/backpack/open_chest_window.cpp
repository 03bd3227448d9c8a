// BeastDungeonOpenChestUIMediator: what the squad has found in a chest.
#include <algorithm>

#include "data/config/dungeon_monster.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/ui/kit.h"

namespace {

// Shows the content of a chest as a row of cells, and announces the gains when the window closes.
// OnOpen makes one cell for each id in the given treasures and scales the row to fit; each cell
// looks up its id in the config tables. The button does nothing but close the window, so all that
// follows lies in OnClose: the potion event first, then the display of what was collected.
constexpr float MostAtFullSize = 6;  // a row of more kinds is drawn smaller

}  // namespace

class BeastDungeonChestItemRenderer : public BaseComponent {
 public:
  using Self = BeastDungeonChestItemRenderer;

  void SetData(int32_t dungeonItemId, int32_t count);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _frame;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _quantity;
  Ref<engine::Text> _name;
};

class BeastDungeonOpenChestUIMediator : public Window<std::optional<BeastDungeonChestParameter>> {
 public:
  using Self = BeastDungeonOpenChestUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastDungeonChestParameter& given) override;
  void OnClose() override;
  void OnPutIntoInventory() { CloseSelf(); }

  Ref<PartList> _items;
  Ref<engine::Button> _inventoryButton;
};

REGISTER_PART(BeastDungeonChestItemRenderer);
REGISTER_WINDOW(BeastDungeonOpenChestUIMediator);

void BeastDungeonChestItemRenderer::Describe(WindowDescription<Self>& part) {
  Pane item = part.Size(150, 184).Column().Centered().Light();  // with room for two lines
  Pane picture = item.Stack().Size(110, 110);
  picture.Cover(BIND(_frame, "p_item_frame"), "sp_item_frame_0");
  picture.Image(BIND(_icon, "p_item_icon")).Size(84, 84).At(Edge::Middle);
  picture.Text(BIND(_quantity, "p_value_quantity")).Light().Bold().At(Edge::BottomRight, {10, 4});
  item.Paragraph(BIND(_name, "p_text_item_name")).Small();
}

// The first table that knows the id wins: resources, then ordinary items, then dungeon items. An
// id that is in none of them leaves the cell as it was, its amount included.
void BeastDungeonChestItemRenderer::SetData(int32_t dungeonItemId, int32_t count) {
  const auto show = [&](const std::string& frame, const std::string& icon, const std::string& name) {
    ShowSprite(_frame, frame);
    ShowSprite(_icon, icon);
    _quantity->SetText(AmountFormat::Whole(count));
    _name->SetText(name);
  };
  // An id may stand in several tables.
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(dungeonItemId)) {
    // Resources get the plain frame here, while the rows of the other two tables bring their own
    // in Image.
    show("sp_item_frame_0", resource->Icon, resource->LocName());
  } else if (const auto* ordinary = ConfigRefer::ItemlistConfig().Find(dungeonItemId)) {
    show(ordinary->Image, ordinary->ImageCentral, ordinary->LocName());
  } else if (const auto* item = ConfigRefer::DungeonItemConfig().Find(dungeonItemId)) {
    show(item->Image, item->Icon, item->LocName());
  }
}

void BeastDungeonOpenChestUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_treasure").Size(1030, 0).Sample([] {
    BeastDungeonChestParameter sample;
    for (const auto* item : ConfigRefer::DungeonItemConfig().Rows()) {
      sample.treasures[item->InternalId] = 1;
      // Nine kinds are more than fit at full size, so the sample also shows how a row looks when
      // it is scaled down.
      if (sample.treasures.size() == 9) break;
    }
    return sample;
  });
  window.Stage()
      .Size(0, 200)
      .Repeat<BeastDungeonChestItemRenderer>(BIND(_items, "p_content"))
      .Sideways()
      .At(Edge::Middle, {0, 0});
  window.Foot().Button(BIND(_inventoryButton, "p_btn_inventory"), "id_uppercase_pick_up",
                       &Self::OnPutIntoInventory);
}

void BeastDungeonOpenChestUIMediator::OnOpen(const BeastDungeonChestParameter& given) {
  // Cells are only added below, so any from an earlier filling have to go first.
  _items->Clear();
  for (const auto& [id, count] : given.treasures) {
    _items->Add<BeastDungeonChestItemRenderer>().SetData(id, count);
  }
  // Four kinds give 6 / 6 = 1, nine give 6 / 9, about 0.67. The max keeps the divisor at 6 or
  // more, so a short row is not enlarged and an empty chest does not divide by zero.
  const float share = MostAtFullSize / std::max(MostAtFullSize, static_cast<float>(given.treasures.size()));
  _items->Place().SetLocalScale(engine::Vector3(share));
}

void BeastDungeonOpenChestUIMediator::OnClose() {
  const auto& treasures = Given().treasures;
  // An empty chest raises no event and opens no display.
  if (treasures.empty()) {
    return;
  }
  const auto* potion = ConfigRefer::DungeonItemConfig().Find("item_dungeon_hp_potion");
  // The treasures are keyed by InternalId, so the potion's row has to be found by its name first.
  // Without that row only the event is left out; the gains are still shown.
  if (potion && treasures.contains(potion->InternalId)) {
    RaiseEvent(EventConstant::BEAST_DUNGEON_PICKUP_BLOOD);
  }
  HudItemCollectionParameter gains;
  gains.AddDungeonTreasures(treasures);
  Open<HudItemCollectionMediator>(std::move(gains));
}
