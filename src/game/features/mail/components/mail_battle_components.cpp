// What a battle report says about the two sides, the monster, and the troops.
#include "data/config/benefits.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/troops.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/components/mail_parts.h"
#include "game/features/map_actions/search/coordinate_jumper.h"

namespace {

// Fills the sections of a battle report: both sides with their losses, their totals or boosts, the
// monster or mine, and troops by tier. MailBuilder finds a component by its template name, then
// Build binds the widgets and hands the entry's data to Show, which looks ids up in the config
// tables and writes texts and pictures. Sections with rows pass lists to a PartList or feed a
// smaller part. Two-sided sections first check that the data has exactly two sides, because they
// read both by index.
Coordinate PlaceOf(const Json& data) {
  return {data["k"].AsInt(), data["x"].AsInt(), data["y"].AsInt()};
}

/// Battles of the expedition, and those that are only shown, are fought at no place of the map.
bool HasPlace(const std::string& type) {
  // Every type other than these two counts as having a place, even one that no table knows.
  return type != MailOpponent::CITY_PVE_MONSTER && type != MailOpponent::BATTLE_ANIMATION;
}

std::string NameOfSide(bool isAttacker) {
  return Utils::I18N(isAttacker ? "id_attacker" : "id_defender");
}

/// Reports that compare two sides have a list of exactly two.
bool HasTwoSides(const Json& data, const char* error) {
  // Only an array of the wrong length is logged. A list of three sides leaves an error and gives
  // false, whereas an object gives false silently.
  if (data.IsArray() && data.Size() != 2) {
    NLogger::Error(error);
  }
  return data.IsArray() && data.Size() == 2;
}

}  // namespace

/// One side of the overview: a player, or whoever else has fought.
class MailWarOverviewPart : public Part<Json> {
 public:
  using Self = MailWarOverviewPart;
  static void Describe(WindowDescription<Self>& part);
  // Call this after Feed: OnFeed sets the visibility anew from the side's own type and would show
  // the coordinate again.
  void HideCoordinate() { SetVisible(_coordinateJumper, false); }

 private:
  // A side that MailOpponent knows takes its name and picture from there, and any other takes them
  // from the report itself. The figures come from the report in both cases.
  void OnFeed(const Json& side) override;

  Ref<engine::Image> _avatar;
  Ref<engine::Text> _name;
  Ref<CoordinateJumper> _coordinateJumper;
  Ref<engine::SceneObject> _warTypeAttackerGO;
  Ref<engine::SceneObject> _warTypeDefenderGO;
  Ref<engine::Text> _powerValue;
  Ref<engine::Text> _troopsLostValue;
  Ref<MailBeastPart> _beast;
};
REGISTER_PART(MailWarOverviewPart);

void MailWarOverviewPart::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane head = card.Row();
  head.Image(BIND(_avatar, "p_icon_avater")).Size(88, 88);
  Pane who = head.Column().Share(1).Spacing(2);
  who.Text(BIND(_name, "p_text_name")).Bold();
  who.Text(BIND(_warTypeAttackerGO, "p_war_type_attacker"), "id_attacker").Small();
  who.Text(BIND(_warTypeDefenderGO, "p_war_type_defender"), "id_defender").Small();
  who.Part(BIND(_coordinateJumper));
  card.Figure("id_power_loss", BIND(_powerValue, "p_value_power"));
  card.Figure("id_troops_lost", BIND(_troopsLostValue, "p_value_troops_lost"));
  card.Line();
  card.Part(BIND(_beast));
  card.Space();  // the other side may be taller
}

void MailWarOverviewPart::OnFeed(const Json& side) {
  const std::string type = side["type"].AsText();
  auto opponent = MailOpponent::Find(type, side["uid"].AsLong());
  // A boss that is not found under its own type is tried once more with the same uid as a
  // CITY_PVE_MONSTER. The local type stays as the report gave it, so the check with HasPlace
  // further down does not change with the second lookup.
  if (!opponent && type == MailOpponent::GVE_BOSS) {
    opponent = MailOpponent::Find(MailOpponent::CITY_PVE_MONSTER, side["uid"].AsLong());
  }
  if (opponent) {
    ShowSprite(_avatar, opponent->image);
    _name->SetText(opponent->name);
  } else {
    // Without a known opponent the report has to carry the portrait, the name and the alliance's
    // acronym.
    ShowPortrait(*_avatar, side["portrait"], side["icon"]);
    _name->SetText(MailTexts::FullName(side["acronym"].AsText(), side["name"].AsText()));
  }
  const bool isAttacker = side["is_attacker"].AsBool();
  // One flag drives both labels, so exactly one of them is visible.
  SetVisible(_warTypeAttackerGO, isAttacker);
  SetVisible(_warTypeDefenderGO, !isAttacker);
  SetVisible(_coordinateJumper, HasPlace(type));
  // The place is fed even when the jumper is hidden, so it does not keep the place of a side fed
  // earlier.
  _coordinateJumper->FeedData(DataObject::Of(PlaceOf(side)));
  _powerValue->SetText(AmountFormat::Short(side["power_lost"].AsLong()));
  _troopsLostValue->SetText(AmountFormat::Short(side["lost_num"].AsLong()));
  _beast->Feed({MailInfoBeastData::Read(side["beast"])});
}

class MailWarOverviewComponent : public BaseMailComponent {
 public:
  using Self = MailWarOverviewComponent;
  static void Describe(WindowDescription<Self>& part) {
    part.Heading("id_uppercase_battle_overview").Name("p_text_war_overview");
    auto [left, right] = part.Columns(1, 1);
    left.Part(BIND(_leftPart, "p_content_left"));
    right.Part(BIND(_rightPart, "p_content_right"));
  }

 protected:
  void Show(const Json& data) override {
    // With anything but two sides both halves are hidden and only the heading remains. The early
    // return also keeps data[0] and data[1] from being read when they may not exist.
    const bool isWhole = HasTwoSides(data, "[MailWarOverviewComponent] component data error");
    SetVisible(_leftPart, isWhole);
    SetVisible(_rightPart, isWhole);
    if (!isWhole) {
      return;
    }
    _leftPart->Feed(data[0]);
    _rightPart->Feed(data[1]);
    // The left part has judged only its own type. If the right side was fought at no place of the
    // map, the left coordinate must go as well, and this has to follow the left Feed, which would
    // otherwise show it again. A left side without a place does not hide the right one.
    if (!HasPlace(data[1]["type"].AsText())) {
      _leftPart->HideCoordinate();
    }
  }

 private:
  Ref<MailWarOverviewPart> _leftPart;
  Ref<MailWarOverviewPart> _rightPart;
};
REGISTER_PART(MailWarOverviewComponent);
// The name must equal the "template" text of an entry exactly, since the builder looks it up as a
// key.
REGISTER_MAIL_COMPONENT(MailWarOverviewComponent, "battle_war_overview");

using RowStats = std::pair<std::string, std::string>;  // name, value

class RowStatsItem : public Part<RowStats> {
 public:
  using Self = RowStatsItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row();
    row.Text(BIND(_name, "p_text_stats"));
    row.Text(BIND(_value, "p_value_stats")).AlignRight().Bold().Fit();
  }

 private:
  void OnFeed(const RowStats& row) override {
    _name->SetText(row.first);
    _value->SetText(row.second);
  }

  Ref<engine::Text> _name;
  Ref<engine::Text> _value;
};
REGISTER_PART(RowStatsItem);

/// The sums of both sides, or the benefits with which they have fought.
class MailStatsOverviewComponent : public BaseMailComponent {
 public:
  using Self = MailStatsOverviewComponent;
  // These are values of the entry's "type", as TemplateType() returns it, and not template names:
  // both variants arrive under "battle_stats_overview".
  static constexpr const char* TYPE_BATTLE_TROOPS = "battle_troops";
  static constexpr const char* TYPE_BATTLE_BOOST = "battle_boost";
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  // Gives the same four rows in the same order for either side, so the rows of the two columns
  // stand level with each other.
  static std::vector<RowStats> TroopRows(const Json& side);
  /// Both columns list the same benefits, also those that only one side has.
  static std::vector<RowStats> BoostRows(const Json& side, const Json& other);

  Ref<engine::Text> _title;
  Ref<engine::Text> _selfSide;
  Ref<PartList> _selfRoot;
  Ref<engine::Text> _othersSide;
  Ref<PartList> _othersRoot;
};
REGISTER_PART(MailStatsOverviewComponent);
REGISTER_MAIL_COMPONENT(MailStatsOverviewComponent, "battle_stats_overview");

void MailStatsOverviewComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading(BIND(_title, "p_text_stats_overview"));
  Pane sides = card.Row().Spacing(48);
  Pane self = sides.Column().Share(1);
  Pane others = sides.Column().Share(1);
  self.Text(BIND(_selfSide)).Bold();
  self.Repeat<RowStatsItem>(BIND(_selfRoot, "p_stats_grid_self"));
  others.Text(BIND(_othersSide)).Bold();
  others.Repeat<RowStatsItem>(BIND(_othersRoot, "p_stats_grid_others"));
}

void MailStatsOverviewComponent::Show(const Json& data) {
  // An unknown variant returns before the title is touched, so nothing is written at all.
  const bool areTroops = TemplateType() == TYPE_BATTLE_TROOPS;
  if (!areTroops && TemplateType() != TYPE_BATTLE_BOOST) {
    return;
  }
  // The title is set before the sides are checked, so it appears even when the data is refused and
  // the lists stay as they are.
  _title->SetText(Utils::I18N(areTroops ? "id_uppercase_troops_overview" : "id_uppercase_boost_details"));
  if (HasTwoSides(data, "[MailStatsOverviewComponent] data error")) {
    _selfSide->SetText(NameOfSide(data[0]["is_attcker"].AsBool()));
    _othersSide->SetText(NameOfSide(data[1]["is_attcker"].AsBool()));
    // Each column passes its own side first, because BoostRows takes the values from its first
    // argument and uses the second only to complete the list of benefits.
    _selfRoot->SetItems(areTroops ? TroopRows(data[0]) : BoostRows(data[0], data[1]));
    _othersRoot->SetItems(areTroops ? TroopRows(data[1]) : BoostRows(data[1], data[0]));
  }
}

std::vector<RowStats> MailStatsOverviewComponent::TroopRows(const Json& side) {
  const int64_t lost = side["lost_troops"].AsLong();
  const int64_t wounded = side["wounded_troops"].AsLong();
  // The report has no field for survivors, so they are what remains of the starting troops. With
  // 1000 at the start, 150 lost and 200 wounded, the row shows 650: the wounded do not count as
  // survivors.
  return {{Utils::I18N("id_kills"), AmountFormat::Short(side["kill_troops"].AsLong())},
          {Utils::I18N("id_losses"), AmountFormat::Short(lost)},
          {Utils::I18N("id_wounded"), AmountFormat::Short(wounded)},
          {Utils::I18N("id_survived"), AmountFormat::Short(side["start_troops"].AsLong() - wounded - lost)}};
}

// Works in two passes: it first gathers the benefits of both sides and sorts them, then reads the
// values of this side alone. Calling it with the sides swapped gives the same names in the same
// order.
std::vector<RowStats> MailStatsOverviewComponent::BoostRows(const Json& side, const Json& other) {
  std::vector<const BenefitsConfigCell*> benefits;
  // Pointers let one loop walk both objects without copying them.
  for (const Json* boosts : {&side["boost_details"], &other["boost_details"]}) {
    for (const Json::Member& boost : boosts->Members()) {
      // The member names are benefit ids written as text. An id that the config does not have is
      // dropped from both columns.
      const auto* benefit = ConfigRefer::BenefitsConfig().Find(boost.name.AsInt());
      // Cells are compared by address, so a benefit that both sides have is listed once. This
      // relies on Find giving the same cell for the same id.
      if (benefit && std::ranges::find(benefits, benefit) == benefits.end()) {
        benefits.push_back(benefit);
      }
    }
  }
  // Without sorting, each column would begin with its own side's benefits and the rows would not
  // match. Lower priorities come first and the id decides between equals: (1, 40), then (2, 7),
  // then (2, 9).
  std::ranges::stable_sort(benefits, {}, [](const auto* benefit) {
    return std::pair(benefit->Priority, benefit->InternalId);  // in one order on both sides
  });
  std::vector<RowStats> rows;
  for (const auto* benefit : benefits) {
    // The id is turned back into the key it came from, so benefit 12 is read under "12". A benefit
    // that only the other side has is not among this side's members, yet it still gets a row here.
    const double value = side["boost_details"][std::to_string(benefit->InternalId)].AsDouble();
    rows.emplace_back(benefit->LocName(),
                      BenefitExtension::GetBenefitDescription(benefit->InternalId, value, true, true));
  }
  return rows;
}

/// A fight with a monster, or with the guards of a mine.
class MailMonsterWarOverviewComponent : public BaseMailComponent {
 public:
  using Self = MailMonsterWarOverviewComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  // The opponent is looked for as a monster, then as an NPC, then as a mine. If all of these fail,
  // the picture and the name are empty, but the place and the figures still come from the report.
  void Show(const Json& data) override;

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<CoordinateJumper> _coordinateJumper;
  Ref<engine::Text> _powerValue;
  Ref<engine::Text> _troopValue;
  Ref<engine::Text> _injuredValue;
  Ref<engine::Text> _remainingValue;
};
REGISTER_PART(MailMonsterWarOverviewComponent);
REGISTER_MAIL_COMPONENT(MailMonsterWarOverviewComponent, "monster_stats");

void MailMonsterWarOverviewComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  card.Image(BIND(_icon, "p_icon_monster")).Size(150, 150);
  Pane who = card.Column().Grow();
  who.Heading(BIND(_name, "p_text_lv_and_name"));
  who.Part(BIND(_coordinateJumper));
  Pane figures = card.Column().Grow();
  figures.Figure("id_power_loss", BIND(_powerValue, "p_value_power"));
  figures.Figure("id_total_troops", BIND(_troopValue, "p_value_troops"));
  figures.Figure("id_wounded", BIND(_injuredValue, "p_value_injured"));
  figures.Figure("id_remaining_troops", BIND(_remainingValue, "p_value_remaining"));
}

void MailMonsterWarOverviewComponent::Show(const Json& data) {
  const auto* monster = ConfigRefer::MonsterConfig().Find(data["i_id"].AsInt());
  // A monster row settles the matter through its linked NPC, and "npc_id" is then not consulted,
  // even if that link is empty. It counts only when "i_id" names no monster.
  const auto* npc =
      monster ? monster->MonsterInfo2Cell() : ConfigRefer::NpcMonsterConfig().Find(data["npc_id"].AsInt());
  // The same "i_id" is now read as a key of another table. The numbers of the two tables could
  // coincide, so the mine is tried only when no NPC was found.
  const auto* mine = npc ? nullptr : ConfigRefer::BlockResourceTileConfig().Find(data["i_id"].AsInt());
  const auto* tile = mine ? mine->BlockTileType2Cell() : nullptr;
  ShowSprite(_icon, npc ? npc->Image : tile ? tile->Image : "");
  const std::string name = npc ? npc->LocalizedName() : tile ? tile->LocName() : "";
  // The level belongs to the monster row. An NPC found through "npc_id" and a mine have none, so
  // they show the bare name, and the test also guards monster->Level against null.
  _name->SetText(monster && npc ? Utils::I18N("id_lv_num", "1", monster->Level) + " " + name : name);
  _coordinateJumper->FeedData(DataObject::Of(PlaceOf(data)));
  _powerValue->SetText(AmountFormat::Short(data["power_lost"].AsLong()));
  _troopValue->SetText(AmountFormat::Short(data["start_troops"].AsLong()));
  _injuredValue->SetText(AmountFormat::Short(data["wounded_troops"].AsLong()));
  _remainingValue->SetText(AmountFormat::Short(data["end_troops"].AsLong()));
}

/// The first victory over monsters of a level.
class MailMonsterFirstBloodComponent : public BaseMailComponent {
 public:
  using Self = MailMonsterFirstBloodComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(_icon, "p_icon_monster")).Size(110, 110);
    Pane lines = card.Column().Grow();
    lines.Heading(BIND(_name, "p_text_lv_and_name"));
    lines.Part(BIND(_coordinateJumper));
    lines.Paragraph(BIND(_congrats1, "p_text_congratulation"));
    lines.Paragraph(BIND(_congrats2, "p_text_congratulation2"));
  }

 protected:
  void Show(const Json& data) override {
    const auto* monster = ConfigRefer::MonsterConfig().Find(data["i_id"].AsInt());
    const auto* npc = monster ? monster->MonsterInfo2Cell() : nullptr;
    // Without a monster and its NPC there is nothing to congratulate on, so the whole component
    // disappears instead of standing there empty.
    SetVisible(*this, npc != nullptr);
    // A non-null npc implies a non-null monster, so this one check covers every use of
    // monster->Level below.
    if (npc == nullptr) {
      return;
    }
    ShowSprite(_icon, npc->Image);
    _name->SetText(Utils::I18N("id_lv_num", "1", monster->Level) + " " + npc->LocalizedName());
    _coordinateJumper->FeedData(DataObject::Of(PlaceOf(data)));
    _congrats1->SetText(Utils::I18N("mail_monster_first_kill_1_description", "0", monster->Level));
    // After a victory at level 14, the first text gets 14 and the second gets 15.
    const int32_t next = monster->Level + 1;
    _congrats2->SetText(Utils::I18N("mail_monster_first_kill_2_description", "0", next));
    // The second text is about the next level, so it is hidden when no monster row has that level,
    // as after the highest one.
    SetVisible(_congrats2, ConfigRefer::MonsterConfig().First(
                               [next](const auto& row) { return row.Level == next; }) != nullptr);
  }

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<CoordinateJumper> _coordinateJumper;
  Ref<engine::Text> _congrats1;
  Ref<engine::Text> _congrats2;
};
REGISTER_PART(MailMonsterFirstBloodComponent);
REGISTER_MAIL_COMPONENT(MailMonsterFirstBloodComponent, "monster_first_victory");

/// Troops by their tiers, under a title with arguments.
class MailSlotTroopsDetailComponent : public BaseMailComponent {
 public:
  using Self = MailSlotTroopsDetailComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading(BIND(_title, "p_text_troops_info"), "id_uppercase_troops");
    card.Repeat<RadarInfoTroopsRow>(BIND(_troopGrid, "p_troop_grid"));
  }

 protected:
  void Show(const Json& data) override {
    if (!data.IsObject()) {
      return;
    }
    // The title in the data is a localization key, and "param" holds the arguments to be put into
    // its text.
    _title->SetText(Localization::Instance().GetWithPara(data["title"].AsText(),
                                                         MailTexts::Arguments(data["param"], false)));
    _troopGrid->SetItems(GetTierTroops(data["troops"]));
  }

 private:
  /// In the order in which the tiers first occur.
  static std::vector<RadarInfoTroopsRowData> GetTierTroops(const Json& troops) {
    // A vector keeps the tiers in the order of their first troop, which a map sorted by tier would
    // not.
    std::vector<RadarInfoTroopsRowData> tiers;
    for (const Json::Member& troop : troops.Members()) {
      // A troop id that the config does not have has no known tier, so its number appears in no
      // row.
      const auto* stats = ConfigRefer::UnitStatsConfig().Find(troop.name.AsInt());
      if (stats == nullptr) {
        continue;
      }
      auto tier = std::ranges::find(tiers, stats->Tier, &RadarInfoTroopsRowData::tier);
      if (tier == tiers.end()) {
        // Inserting at end() appends. The returned iterator must replace the old one, because
        // growing the vector may move its elements and leave the old one dangling.
        tier = tiers.insert(tier, {stats->Tier, Json::Object()});
      }
      // Numbers are stored as text under the troop's key. If 101, 201 and 102 come in this order
      // with tiers 1, 2 and 1, the result is tier 1 with 101 and 102, then tier 2 with 201.
      tier->troops.Set(troop.Key(), std::to_string(troop.value.AsLong()));
    }
    return tiers;
  }

  Ref<engine::Text> _title;
  Ref<PartList> _troopGrid;
};
REGISTER_PART(MailSlotTroopsDetailComponent);
REGISTER_MAIL_COMPONENT(MailSlotTroopsDetailComponent, "details_slot_troops");

/// The monsters that held an area by the city.
class MailSlotRuralAreaDetailsComponent : public BaseMailComponent {
 public:
  using Self = MailSlotRuralAreaDetailsComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(_icon, "p_icon_enemy")).Size(130, 130);
    Pane lines = card.Column().Grow();
    lines.Heading(BIND(_name, "p_text_enemy_name"));
    lines.Paragraph(BIND(_desc, "p_text_result_discription"));
    lines.Figure("id_troops", BIND(_troopsValue, "p_value_troops"));
    lines.Figure("id_survived", BIND(_remainingValue, "p_value_remaining"));
  }

 protected:
  // An unknown enemy empties only the picture and the name. The result text and both figures do
  // not depend on the config and are written in any case.
  void Show(const Json& data) override {
    const auto* enemy = ConfigRefer::NpcMonsterConfig().Find(data["i_npc_monster"].AsInt());
    ShowSprite(_icon, enemy ? enemy->Image : "");
    _name->SetText(enemy ? enemy->LocalizedName() : "");
    // The data carries a localization key here, not a finished sentence.
    _desc->SetText(Utils::I18N(data["text"].AsText()));
    _troopsValue->SetText(AmountFormat::Short(data["start_troops"].AsLong()));
    _remainingValue->SetText(AmountFormat::Short(data["end_troops"].AsLong()));
  }

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _desc;
  Ref<engine::Text> _troopsValue;
  Ref<engine::Text> _remainingValue;
};
REGISTER_PART(MailSlotRuralAreaDetailsComponent);
REGISTER_MAIL_COMPONENT(MailSlotRuralAreaDetailsComponent, "slot_rural_area_details");
