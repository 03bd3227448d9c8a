// What the player has got: rewards, loot, harvests, a pension, and benefits for a time.
#include "data/config/benefits.h"
#include "data/config/items.h"
#include "data/config/map_block.h"
#include "data/config/resources.h"
#include "game/features/inventory/items/item_slots.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/mail_module.h"
#include "game/features/map_actions/search/coordinate_jumper.h"
#include "game/ui/base_icon.h"
#include "game/ui/kit.h"
#include "util/localization/localization.h"

namespace {

using Goods = std::vector<std::pair<int32_t, int64_t>>;

/// In the order of the report, without what the tables don't know.
template <class Config>
Goods ReadGoods(const Json& counts, const Config& config) {
  // Keys of the object are ids written as text, so each one is turned into a number before the
  // lookup. Ids missing from the table are dropped here, and ByPriority relies on that. With {"5":
  // 10, "999": 3} and no 999 in the table, the result is one pair, (5, 10).
  Goods goods;
  for (const Json::Member& entry : counts.Members()) {
    if (const int32_t id = entry.name.AsInt(); config.Find(id) != nullptr) {
      goods.emplace_back(id, entry.value.AsLong());
    }
  }
  return goods;
}

// Sorts by ascending Priority. Each id must exist in the config, because the lookup result is
// dereferenced without a null check; run the list through ReadGoods with the same table first. The
// list is taken by value, so sorting it in place leaves the caller's copy alone.
template <class Config>
Goods ByPriority(Goods goods, const Config& config) {
  // Stable, so goods of equal priority keep the report's order: ids 7, 8, 9 with priorities 2, 1,
  // 2 come out as 8, 7, 9.
  std::ranges::stable_sort(goods, {},
                           [&config](const auto& entry) { return config.Find(entry.first)->Priority; });
  return goods;
}

// Rebuilds the list from nothing: without the Clear, a second Show would add its slots after those
// of the first. An empty list of goods leaves no slots at all.
void ShowItems(PartList& slots, const Goods& items) {
  slots.Clear();
  for (const auto& [id, count] : items) {
    slots.Add<ItemSlotComponent>().FeedData(BaseIconDataUtils::CreateItemIconData(id, count, false, false));
  }
}

// Works like ShowItems, but a resource slot takes the id and count directly, with no icon data
// built in between.
void ShowResources(PartList& slots, const Goods& resources) {
  slots.Clear();
  for (const auto& [id, count] : resources) {
    slots.Add<ResourceSlotComponent>().SetData(id, count);
  }
}

}  // namespace

/// Resources, then items, each by their priority: {"resource_main": {id: count}, "itemlist": {id: count}}.
class MailMonsterRewardComponent : public BaseMailComponent {
 public:
  using Self = MailMonsterRewardComponent;
  // Show dereferences the bound fields without checking them, so a field used there has to be
  // bound here. The resources are laid out before the items by the order of these calls.
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading(BIND(_rewardText, "p_text_rewards"), "id_rewards");
    card.Repeat<ResourceSlotComponent>(BIND(_resources, "p_resource_slot"), 2);
    card.Repeat<ItemSlotComponent>(BIND(_items, "p_item_slot"), 2);
  }

 protected:
  // The template type doubles as a localization key for the heading. When it is empty, the heading
  // keeps the "id_rewards" text given in Describe.
  void Show(const Json& data) override {
    if (!TemplateType().empty()) {
      _rewardText->SetText(Utils::I18N(TemplateType()));
    }
    const auto& resources = ConfigRefer::ResourceMainConfig();
    const auto& items = ConfigRefer::ItemlistConfig();
    // The same table goes to both calls on purpose: ReadGoods filters by it, and ByPriority then
    // looks up the surviving ids in it. Mixing two tables could give the sort a null entry.
    ShowResources(*_resources, ByPriority(ReadGoods(data["resource_main"], resources), resources));
    ShowItems(*_items, ByPriority(ReadGoods(data["itemlist"], items), items));
  }

 private:
  Ref<engine::Text> _rewardText;
  Ref<PartList> _resources;
  Ref<PartList> _items;
};
REGISTER_PART(MailMonsterRewardComponent);
REGISTER_MAIL_COMPONENT(MailMonsterRewardComponent, "rewards");

/// Items, then resources, in the report's order, with a reason for them.
class MailGveRewardComponent : public BaseMailComponent {
 public:
  using Self = MailGveRewardComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading(BIND(_rewardText, "p_text_rewards"));
    card.Paragraph(BIND(_textReason, "p_text_rewards_reason"));
    card.Repeat<ItemSlotComponent>(BIND(_items, "p_item_slot"), 2);
    card.Repeat<ResourceSlotComponent>(BIND(_resources, "p_resource_slot"), 2);
  }

 protected:
  // The goods lie one level deeper, under "reward", while the title and the subject are read from
  // the mail data itself. That is why FillText gets data and not reward. There is no ByPriority
  // step, so the report's order stays.
  void Show(const Json& data) override {
    const Json& reward = data["reward"];
    ShowItems(*_items, ReadGoods(reward["itemlist"], ConfigRefer::ItemlistConfig()));
    ShowResources(*_resources, ReadGoods(reward["resource_main"], ConfigRefer::ResourceMainConfig()));
    MailModule::FillText(*_rewardText, "title", data);
    MailModule::FillText(*_textReason, "subject", data);
  }

 private:
  Ref<engine::Text> _rewardText;
  Ref<engine::Text> _textReason;
  Ref<PartList> _items;
  Ref<PartList> _resources;
};
REGISTER_PART(MailGveRewardComponent);
REGISTER_MAIL_COMPONENT(MailGveRewardComponent, "gve_rewards");

/// What a battle has brought, in the report's order: {"resources": {id: count}}.
class MailLootComponent : public BaseMailComponent {
 public:
  using Self = MailLootComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    // Fixed text that Show never changes, so it gets a widget name but no bound field.
    card.Heading("id_uppercase_loot").Name("p_text_war_loot");
    card.Repeat<ResourceSlotComponent>(BIND(_lootTable, "p_item_table"), 2);
  }

 protected:
  void Show(const Json& data) override {
    // An object without a proper "resources" object is logged and left at that: the return comes
    // before ShowResources, so the list is not even cleared. Data that is not an object passes
    // this test and goes on to ReadGoods.
    if (data.IsObject() && !data["resources"].IsObject()) {
      return NLogger::Error("[MailLootComponent] parse jtoken to Type MailLootComponentData failed");
    }
    ShowResources(*_lootTable, ReadGoods(data["resources"], ConfigRefer::ResourceMainConfig()));
  }

 private:
  Ref<PartList> _lootTable;
};
REGISTER_PART(MailLootComponent);
REGISTER_MAIL_COMPONENT(MailLootComponent, "battle_loot");

/// The place that a march has gathered at, and what it brings home.
class MailGatherComponent : public BaseMailComponent {
 public:
  using Self = MailGatherComponent;
  // These are compared with the template type in FindTile and decide which table "resource_id"
  // belongs to. The text has to match the template's exactly, or no place is found.
  static constexpr const char* TYPE_GATHER_RES = "gather_res";
  static constexpr const char* TYPE_TRADING_POST = "trading_post";
  static constexpr const char* TYPE_GATHER_SUPER_MINE = "gather_super_mine";
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(_tileIcon, "p_icon_res_tile")).Size(130, 130);
    Pane lines = card.Column().Grow();
    lines.Heading(BIND(_tileName, "p_text_lv_and_name"));
    lines.Part(BIND(_coordinateJumper));
    lines.Part(BIND(_resource, "p_res_avatar"));
  }

 protected:
  // Each piece stands alone: if the place is unknown, its icon and name are left untouched, but
  // the coordinates and the resource are still shown.
  void Show(const Json& data) override {
    if (const auto* tile = FindTile(data["resource_id"].AsInt())) {
      ShowSprite(_tileIcon, tile->Image);
      _tileName->SetText(tile->LocName());
    }
    _coordinateJumper->FeedData(
        DataObject::Of(Coordinate(data["k"].AsInt(), data["x"].AsInt(), data["y"].AsInt())));
    // There is a single slot, so the first entry is the one shown: {"3": 500, "4": 20} gives
    // resource 3 with 500. Visibility is set both ways, so a slot hidden by an empty report comes
    // back with the next full one. The emptiness test must also guard the read of the first
    // element.
    const auto resources = data["resources"].Members();
    SetVisible(_resource, !resources.empty());
    if (!resources.empty()) {
      _resource->SetData(resources[0].name.AsInt(), resources[0].value.AsLong());
    }
  }

 private:
  /// Null for an unknown kind of place.
  const BlockTileConfigCell* FindTile(int32_t id) const {
    // The same number means different things by kind. For the two kinds of mine it is a row in
    // their own table, which then links to the tile; for a trading post it is the tile's id
    // itself. An id missing from its table gives null too, so callers have to check.
    if (TemplateType() == TYPE_GATHER_RES) {
      const auto* mine = ConfigRefer::BlockResourceTileConfig().Find(id);
      return mine ? mine->BlockTileType2Cell() : nullptr;
    }
    if (TemplateType() == TYPE_GATHER_SUPER_MINE) {
      const auto* mine = ConfigRefer::SuperMineRefreshConfig().Find(id);
      return mine ? mine->BuildingInfo2Cell() : nullptr;
    }
    return TemplateType() == TYPE_TRADING_POST ? ConfigRefer::BlockTileConfig().Find(id) : nullptr;
  }

  Ref<engine::Image> _tileIcon;
  Ref<engine::Text> _tileName;
  Ref<CoordinateJumper> _coordinateJumper;
  Ref<ResourceSlotComponent> _resource;
};
REGISTER_PART(MailGatherComponent);
REGISTER_MAIL_COMPONENT(MailGatherComponent, "gather_stats");

/// Gold for kills and losses.
class MailPensionComponent : public BaseMailComponent {
 public:
  using Self = MailPensionComponent;
  // Both labels and icons are fixed here; Show fills in just the two bound amounts.
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading("mail_salvage_subtitle").Name("p_panel_title_text");
    card.Paragraph("mail_salvage_tip").Name("p_text_discription");
    card.Figure("salvage_kill_rewards", BIND(_valueKills, "p_value_kills_gold"), "sp_icon_resource_gold");
    card.Figure("salvage_loss_rewards", BIND(_valueWound, "p_value_wound_gold"), "sp_icon_resource_gold");
  }

 protected:
  void Show(const Json& data) override {
    // Joins the shortened amount and the translated word for gold with a space. It holds data by
    // reference, which is fine because it is used just within this call.
    const auto gold = [&data](const char* reward) {
      return AmountFormat::Shortest(data[reward].AsLong()) + " " + Utils::I18N("id_gold");
    };
    _valueKills->SetText(gold("killing_reward"));
    _valueWound->SetText(gold("lose_reward"));
  }

 private:
  Ref<engine::Text> _valueKills;
  Ref<engine::Text> _valueWound;
};
REGISTER_PART(MailPensionComponent);
REGISTER_MAIL_COMPONENT(MailPensionComponent, "pvp_pension");

/// A benefit for some time.
class MailTimerBuffRewardComponent : public BaseMailComponent {
 public:
  using Self = MailTimerBuffRewardComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading("id_uppercase_benefits_activated").Name("p_panel_title_text");
    Pane row = card.Row();
    row.Image(BIND(_icon, "p_icon_benefit")).Size(96, 96);
    Pane lines = row.Column().Grow();
    lines.Text(BIND(_textName, "p_text_benefit")).Bold();
    lines.Text(BIND(_textDescription, "p_text_discription"));
    lines.Text(BIND(_value, "p_value_benefit")).Bold();
    lines.Figure("id_duration", BIND(_duration, "p_value_benefit_time"));
  }

 protected:
  void Show(const Json& data) override {
    // An object whose "i_buff" is not a number is logged and dropped before the table lookup.
    if (data.IsObject() && !data["i_buff"].IsNumber()) {
      return NLogger::Error(
          "[MailTimerBuffRewardComponent] parse jtoken to Type MailTimerBuffRewardComponent failed");
    }
    const auto* buff = ConfigRefer::BuffConfig().Find(data["i_buff"].AsInt());
    // An id that the table doesn't know ends quietly, before any widget is touched.
    if (buff == nullptr) {
      return;
    }
    ShowSprite(_icon, buff->Image);
    _textName->SetText(buff->LocName());
    _textDescription->SetText(buff->LocDescription());
    // An empty description is hidden instead of leaving a blank line of text, and a later one that
    // has words is shown again.
    SetVisible(_textDescription, !buff->LocDescription().empty());
    _value->SetText(buff->ValueDisplay());
    // The duration comes from the mail, not from the benefit's table entry. It is a length of
    // time, not a moment, so no clock is read.
    _duration->SetText(Utils::FormatSimpleTime(data["duration"].AsLong()));
  }

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textDescription;
  Ref<engine::Text> _value;
  Ref<engine::Text> _duration;
};
REGISTER_PART(MailTimerBuffRewardComponent);
REGISTER_MAIL_COMPONENT(MailTimerBuffRewardComponent, "timer_buff_reward");
