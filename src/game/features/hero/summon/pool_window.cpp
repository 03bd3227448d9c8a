// HeroicSummonMoreUIMediator: all heroes that a pool can bring, by their rarity.
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "game/base/item_constant.h"
#include "game/features/hero/hero_samples.h"
#include "game/features/hero/parameters.h"
#include "game/ui/base_icon.h"
#include "game/ui/kit.h"

// Lists the heroes of a pool in a popup, in up to three sections from rare to common, with a
// closing text below. OnOpen makes a slot from each of the three id lists through CreateRaritySlot
// and CreateItems, drops the empty ones, stripes every second one that is left and gives them to
// the list. Each HeroicSummonMoreSlotComponent then fills itself from one slot and passes its
// icons on to a list of its own.
struct HeroicSummonMoreSlotData {
  std::string name;
  std::vector<std::shared_ptr<BaseIcon::HeroIconData>> items;
  bool showback = false;  // every other one is striped
};

class HeroicSummonMoreSlotComponent : public Part<HeroicSummonMoreSlotData> {
 public:
  using Self = HeroicSummonMoreSlotComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const HeroicSummonMoreSlotData& slot) override;

  Ref<engine::Image> _zebraStripe;
  Ref<engine::Text> _textLevel;
  Ref<PartList> _heroes;
};

REGISTER_PART(HeroicSummonMoreSlotComponent);

void HeroicSummonMoreSlotComponent::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Column();
  slot.Cover(BIND(_zebraStripe), "sp_rounded").Tinted({1, 1, 1, 0.25f});
  slot.Heading(BIND(_textLevel));
  slot.Repeat<BaseIcon>(BIND(_heroes), 6);
  slot.Line();
}

void HeroicSummonMoreSlotComponent::OnFeed(const HeroicSummonMoreSlotData& slot) {
  _textLevel->SetText(slot.name);
  // Set either way, so a part that is fed again loses the stripe of its earlier slot.
  SetVisible(_zebraStripe, slot.showback);
  _heroes->SetItems(slot.items);
}

class HeroicSummonMoreUIMediator : public Window<HeroicSummonMoreParameter> {
 public:
  using Self = HeroicSummonMoreUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const HeroicSummonMoreParameter& given) override;
  // The showback flag stays false here, because the stripes depend on which slots are left, and
  // only OnOpen knows that.
  static HeroicSummonMoreSlotData CreateRaritySlot(const std::vector<int32_t>& rarity, const char* title) {
    return {.name = Utils::I18N(title), .items = CreateItems(rarity)};
  }
  static std::vector<std::shared_ptr<BaseIcon::HeroIconData>> CreateItems(const std::vector<int32_t>& rarity);

  Ref<PartList> _slots;
  Ref<engine::Text> _textOther;
};

REGISTER_WINDOW(HeroicSummonMoreUIMediator);

void HeroicSummonMoreUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("hero_summon_more_title").Size(960, 640).Sample(&HeroSamples::Pool);
  Pane content = window.Scroll();
  content.Repeat<HeroicSummonMoreSlotComponent>(BIND(_slots));
  content.Paragraph(BIND(_textOther));
  window.Foot().Button("id_uppercase_confirm", &Self::CloseSelf);
}

void HeroicSummonMoreUIMediator::OnOpen(const HeroicSummonMoreParameter& given) {
  std::vector slots = {CreateRaritySlot(given.rarity1, "hero_type_rare"),
                       CreateRaritySlot(given.rarity2, "hero_type_uncommon"),
                       CreateRaritySlot(given.rarity3, "hero_type_common")};
  // Must come before the striping, which goes by position. If the pool has no uncommon heroes, the
  // common ones move from index 2 to index 1 and get the stripe; striped first, the only marked
  // slot would be the one that is dropped.
  std::erase_if(slots, [](const auto& slot) { return slot.items.empty(); });
  for (size_t i = 1; i < slots.size(); i += 2) {
    slots[i].showback = true;
  }
  _slots->SetItems(slots);
  _textOther->SetText(given.otherDesc);
}

/// Goods that are no heroes are left out.
std::vector<std::shared_ptr<BaseIcon::HeroIconData>> HeroicSummonMoreUIMediator::CreateItems(
    const std::vector<int32_t>& rarity) {
  std::vector<std::shared_ptr<BaseIcon::HeroIconData>> heroes;
  for (const int32_t id : rarity) {
    const auto* item = ConfigRefer::ItemlistConfig().Find(id);
    // The ids are those of items. An item has to be of the hero type, and its Para1 has to lead to
    // a row of HeroMainConfig; an unknown id is passed over without a message. If nothing is left,
    // OnOpen drops the whole section.
    if (item && item->Type == ItemType::HERO && ConfigRefer::HeroMainConfig().Find(item->Para1)) {
      // The icon is made from the item's id, not from Para1.
      heroes.push_back(std::make_shared<BaseIcon::HeroIconData>(id));
    }
  }
  // Lowest priority first, and an icon without a hero's row counts as 0. Equal ones keep the order
  // of the pool: priorities 2, 1, 2 become 1, 2, 2 with the first 2 still ahead of the other.
  std::ranges::stable_sort(
      heroes, {}, [](const auto& icon) { return icon->HeroConfigCell ? icon->HeroConfigCell->Priority : 0; });
  return heroes;
}
