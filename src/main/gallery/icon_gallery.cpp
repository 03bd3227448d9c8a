// Every kind of icon. A touch opens its tips.
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "game/ui/icons/dinosaur_icon.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/icons/resource_icons.h"
#include "game/ui/icons/soldier_icon.h"
#include "game/ui/ui_component_helper.h"
#include "main/gallery/gallery_window.h"

// Shows item icons in a list, and below it units, amounts and rewards. Describe binds the widgets;
// OnOpen fills them in three independent groups. The items go through Add, which collects them in
// _things, and the list receives them together at the end. The ids are text ids of the sample
// tables, which IdOf turns into row numbers.
class IconGallery : public GalleryWindow {
 public:
  using Self = IconGallery;

  static void Describe(WindowDescription<Self>& window) {
    window.FullScreen().Title("ICONS");
    window.List<TableViewBaseIconComponent>(BIND(_items), 8);
    Pane units = window.Row();
    // An empty place: ShowUnits creates the soldier icon in it from its prefab.
    units.Slot(BIND(_troops)).Size(100, 100);
    // A template for the copies that ShowUnits makes.
    units.Part(BIND(_beast)).Hidden();
    units.Part(BIND(_amount));
    units.Part(BIND(_stock));
    Pane rows = window.Row();
    rows.Part(BIND(_reward)).Size(560, 96);
    rows.Part(BIND(_loot)).Size(560, 96);
  }

  void OnOpen(const std::shared_ptr<UIParameter>&) override {
    ShowItems();
    ShowUnits();
    ShowAmounts();
  }

 private:
  // Sets the count and shows it with the name, whatever the creator of the data chose. The
  // returned reference lets the caller set further fields; it stays valid while _things grows,
  // because the vector holds shared pointers and not the data itself.
  BaseIcon::BaseIconData& Add(const std::shared_ptr<BaseIcon::BaseIconData>& thing, int64_t count) {
    thing->ItemCount = count;
    thing->IsShowCount = thing->IsShowName = true;
    _things.push_back(thing);
    return *thing;
  }

  BaseIcon::BaseIconData& AddItem(const std::string& id, int64_t count) {
    const int32_t item = IdOf(ConfigRefer::ItemlistConfig(), id);
    const auto thing = BaseIconDataUtils::CreateItemIconData(item, count, true, true);
    // Without data for the item, an empty one takes its place: Add writes through the pointer, and
    // the list keeps a cell for each id.
    return Add(thing ? thing : std::make_shared<BaseIcon::ItemIconData>(), count);
  }

  void ShowItems() {
    for (const char* id :
         {"item_hero_mira", "item_hero_chip_mira", "item_guard_sword", "item_guard_sword_scroll",
          "item_war_badge_1", "item_chest_treasure", "item_chest_choice", "item_energy_1k",
          "item_building_speedup_1h", "item_building_speedup_24h"}) {
      AddItem(id, 12);
    }
    // These three change a field after Add, which works because the list gets its data only at the
    // end of ShowItems.
    AddItem("item_targettele", 1).IsNew = true;
    AddItem("item_peace_shield_24h", 0).UseHave = true;
    AddItem("item_lord_exp_500", 3).OnClick = [] { Say("Clicked. A long press opens the tips."); };
    Add(BaseIconDataUtils::CreateIconData(IdOf(ConfigRefer::ResourceMainConfig(), "resource_gold"), false),
        1'234'567);
    const auto drawing = std::make_shared<BaseIcon::DrawingIconData>();
    drawing->ItemId = IdOf(ConfigRefer::ItemDrawingConfig(), "drawing_war_badge");
    drawing->IsLocked = true;
    Add(drawing, 0);
    // Comes last, when each thing has its flags and its handler.
    _items->SetDataList(_things);
  }

  void ShowUnits() {
    SoldierInfo soldiers;
    soldiers.unitId = IdOf(ConfigRefer::UnitStatsConfig(), "infantry_t3");
    soldiers.selectedCount = 12'345;
    UIComponentHelper::CreateChildren<SoldierIcon>(SoldierIcon::Prefab, *_troops)->FeedData(&soldiers);

    // Sets the level, the frame and the stars of both copies. The first has stars at 1: level 9,
    // no green frame, SetStarInfo(3, 1). The second has 3: level 27, a green frame, SetStarInfo(5,
    // 3).
    int stars = 1;
    for (const char* picture : {"sp_icon_beasts", "sp_icon_item_egg"}) {
      DinosaurIcon& beast = CopyOf(_beast);
      beast.SetDinosaurIcon(picture);
      beast.SetLevel(stars * 9);
      beast.SetUseGreenFrame(stars > 1);
      beast.SetStarInfo(stars + 2, stars);
      stars += 2;
    }
  }

  // _amount and _loot are given the name of their picture, while _stock and _reward are given a
  // row number from a table.
  void ShowAmounts() {
    const int32_t ammunition = IdOf(ConfigRefer::ResourceMainConfig(), "resource_ammo");
    _amount->FeedData(std::make_shared<ResourceInfo>("sp_icon_resource_gold", 4800));
    _stock->FeedData(std::make_shared<ResourceImageCount::ResourceInfo>(ammunition, 96'400));
    _reward->FeedData(std::make_shared<TableViewBaseIconHorComponent::Data>(
        IdOf(ConfigRefer::ItemlistConfig(), "item_material_1k"), false, 2500));
    _loot->FeedData(std::make_shared<LootItemData>("sp_icon_resource_energy", "Energy", 184'000));
  }

  std::vector<std::shared_ptr<BaseIcon::BaseIconData>> _things;
  Ref<TableView> _items;
  Ref<engine::Transform> _troops;
  Ref<DinosaurIcon> _beast;
  Ref<ResourceIcon> _amount;
  Ref<ResourceImageCount> _stock;
  Ref<TableViewBaseIconHorComponent> _reward;
  Ref<LootItemCell> _loot;
};

REGISTER_WINDOW(IconGallery);
