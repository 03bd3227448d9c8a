// What scouts and the watchtower have seen: the player behind it, his troops, resources and research. Mails
// and the radar's details show the same parts.
#include "data/config/beast.h"
#include "data/config/benefits.h"
#include "data/config/fallen_knight.h"
#include "data/config/lord.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/common_constant.h"
#include "game/base/march_events.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/beast/parameters.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/components/mail_parts.h"
#include "game/features/map_actions/search/coordinate_jumper.h"
#include "game/features/military/radar/radar_module.h"
#include "game/ui/kit.h"
#include "util/ui/brim_gui_utils.h"
#include "util/ui/ui_utils.h"

namespace {

/// The face and the name of a player, or of the rebels' leader.
void ShowSender(engine::Image& portrait, engine::Text& name, const Json& data) {
  // The uid is tried as a rebel wave first. If there is no wave, or its leader has no row, the
  // data is treated as a player's.
  const auto* wave = RebelUtils::GetRebelConfigCell(data["uid"].AsLong());
  if (const auto* npc = wave ? wave->NpcId2Cell() : nullptr) {
    CustomIconLoader::Instance().RequestCustomIcon(&portrait, npc->Image, "");
    // The wave's level fills {0} in the leader's name. Returning here skips the player's portrait
    // and name.
    return name.SetText(Utils::I18N(npc->Name, "0", wave->Level));
  }
  // An unknown portrait id is logged and leaves the image as it was, even if the data has an
  // uploaded icon. The name is set in either case.
  if (const std::string id = data["portrait"].AsText();
      ConfigRefer::LordProfileConfig().Find(id) != nullptr) {
    ShowPortrait(portrait, data["portrait"], data["icon"]);
  } else {
    NLogger::Error("LordProfileConfig not found cell for _playerData.portrait:{0}", id);
  }
  name.SetText(MailTexts::FullName(data["acronym"].AsText(), data["user_name"].AsText()));
}

/// Entries {"12": value} by their numbers.
std::map<int32_t, Json> ByNumber(const Json& object) {
  // The map sorts by value, not by spelling: the names "10", "9" and "2" come out as 2, 9, 10. If
  // two names give the same number, the later entry replaces the earlier.
  std::map<int32_t, Json> entries;
  for (const Json::Member& entry : object.Members()) {
    entries[entry.name.AsInt()] = entry.value;
  }
  return entries;
}

}  // namespace

/// Who marches, or whose place was scouted.
class RadarInfoPlayerComponent : public BaseMailComponent {
 public:
  using Self = RadarInfoPlayerComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  // Names the states of _bars in the order in which Describe adds them, with None for the empty
  // bar at the end.
  enum class Bar { Attack, Resource, Reinforce, None };

  void ShowPlace(CoordinateJumper& jumper, const char* x, const char* y);
  void ShowMarch();
  void ShowWall(int64_t defense, int64_t maximum);
  void UpdateProgress();
  void OnSecond();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _level;
  Ref<CoordinateJumper> _from;
  Ref<engine::SceneObject> _marchInfo;
  Ref<engine::Text> _action;
  Ref<engine::Text> _target;
  Ref<CoordinateJumper> _to;
  Ref<engine::SceneObject> _progressGroup;
  Ref<StateSwitch> _bars;
  Ref<engine::Slider> _attackBar;
  Ref<engine::Slider> _resourceBar;
  Ref<engine::Slider> _reinforceBar;
  Ref<engine::Text> _progressText;

  // ShowPlace and ShowMarch read from here instead of taking the data as an argument, so Show has
  // to set it before calling them.
  Json _data;
  // Filled by ShowMarch, so it has meaning only for the radar's own template; for a scouted place
  // it keeps its defaults.
  RadarInfoItemData _march;
};

REGISTER_PART(RadarInfoPlayerComponent);
REGISTER_MAIL_COMPONENT(RadarInfoPlayerComponent, "radar_player");

void RadarInfoPlayerComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane row = card.Row();
  row.Image(BIND(_icon)).Size(96, 96);
  Pane who = row.Column().Grow();
  who.Text(BIND(_name, "p_text_player_name")).Bold().Large();
  who.Text(BIND(_level));
  who.Part(BIND(_from));
  Pane march = row.Column(BIND(_marchInfo)).Grow();
  march.Text(BIND(_action, "p_text_action")).Bold();
  march.Text(BIND(_target), "id_target");
  march.Part(BIND(_to));
  Pane progress = card.Stack(BIND(_progressGroup)).Size(0, 40);
  progress.Stack().On("sp_bar_back");  // also behind the text of a tower that can't tell the time
  // The four children have to stay in the order of Bar: attack, resource, reinforce, none. A new
  // one needs its place in both.
  Pane bars = progress.States(BIND(_bars));
  bars.Bar(BIND(_attackBar)).On("sp_bar_red");
  bars.Bar(BIND(_resourceBar)).On("sp_bar_green");
  bars.Bar(BIND(_reinforceBar)).On("sp_bar_blue");
  bars.Row().On("sp_bar_back");
  progress.Text(BIND(_progressText)).Centered().Light();
}

// Serves two uses with one layout. Under the template "radar" it shows a march with its action and
// time of arrival; under others the bar tells the state of the city's wall.
void RadarInfoPlayerComponent::Show(const Json& data) {
  if (!data.IsObject()) {
    return NLogger::Error("[RadarInfoPlayerComponent]Can't parse player data");
  }
  _data = data;
  ShowSender(*_icon, *_name, data);
  const int32_t level = data["lord_level"].AsInt();
  // A level below 1 is hidden. Its text is written all the same, which does no harm as nobody sees
  // it.
  SetVisible(_level, level >= 1);
  _level->SetText(Utils::I18N("id_lv_num", "1", level));
  ShowPlace(*_from, "from_x", "from_y");
  ShowPlace(*_to, "to_x", "to_y");
  // The label has to vanish along with the target's coordinates. It follows what ShowPlace has
  // just decided for _to, so it must come after that call.
  SetVisible(_target, _to->Object().ActiveSelf());
  const bool isRadar = TemplateType() == "radar";
  SetVisible(_marchInfo, isRadar);
  if (isRadar) {
    ShowMarch();
  } else {
    ShowWall(data["city_defense"].AsLong(), data["max_city_defense"].AsLong());
  }
}

// Shows one end of the way, given the names of its two coordinates; the kingdom field "k" is
// shared by both ends.
void RadarInfoPlayerComponent::ShowPlace(CoordinateJumper& jumper, const char* x, const char* y) {
  const Coordinate place(_data["k"].AsInt(), _data[x].AsInt(), _data[y].AsInt());
  // A negative coordinate stands for no place: (-1, 40) hides the jumper, while (0, 0) is a place
  // like others.
  jumper.Object().SetActive(place.X >= 0 && place.Y >= 0);
  jumper.FeedData(DataObject::Of(place));
}

// Chooses the action's text, its colour and the matching bar by the kind of march, draws the
// progress once and then keeps it up to date by the second.
void RadarInfoPlayerComponent::ShowMarch() {
  using Type = MarchDatabaseCell::EnumType;
  using SubType = MarchDatabaseCell::EnumSubType;
  _march.ReadJson(_data);
  // Shared by the cases below. When the time of arrival can't be shown, the coloured bar gives way
  // to the empty one, and the text of the action stays.
  const auto show = [this](const char* action, const char* color, Bar bar) {
    _action->SetText(BrimGUIUtils::GetColoredText(color, Utils::I18N(action)));
    _bars->Show(_march.IsShowTime() ? bar : Bar::None);
  };
  switch (_march.type) {
    case Type::attack:
    case Type::scout:
    case Type::rally:
    case Type::rally_attack:
      // The text follows the sub type, not the type: a rally_attack with sub type rally reads as a
      // rally, and whatever is neither scout nor rally reads as an attack.
      show(_march.sub_type == SubType::scout   ? "id_recon"
           : _march.sub_type == SubType::rally ? "id_rally"
                                               : "id_attacking",
           ColorConstant::TEXT_RED, Bar::Attack);
      break;
    case Type::trade:
      show("id_resource_support", ColorConstant::TEXT_GREEN, Bar::Resource);
      break;
    case Type::reinforce:
    case Type::build:
      show("id_reinforcements", ColorConstant::TEXT_BLUE, Bar::Reinforce);
      break;
    default:  // nobody is threatened or helped
      _action->SetText("");
      _bars->Show(Bar::None);
  }
  // Draws the first state at once; otherwise bar and text would be out of date until the first
  // tick.
  UpdateProgress();
  // Set up in this branch alone, so the view of a scouted place has no ticks and doesn't ask its
  // window to close.
  Listen().EverySecond(&Self::OnSecond);
}

/// The window closes itself when the march has arrived.
void RadarInfoPlayerComponent::OnSecond() {
  if (_march.LeftTime() > 0) {
    UpdateProgress();
  } else {
    RaiseEvent(RadarDetailInfoCloseEvent());
  }
}

void RadarInfoPlayerComponent::UpdateProgress() {
  // All three bars get the value, so this needn't know which of them is visible.
  for (const auto& bar : {_attackBar, _resourceBar, _reinforceBar}) {
    bar->SetValue(_march.PastPercent());
  }
  // Without a time to show, a general warning takes the place of the countdown.
  _progressText->SetText(
      _march.IsShowTime() ? Utils::I18N("id_arriving_in_num", "0", Utils::FormatSimpleTime(_march.LeftTime()))
                          : Utils::I18N("watchtower_incoming_tip"));
}

// The bar for reinforcements is borrowed for the wall. 4500 of 6000 fills it to 0.75, with both
// numbers written over it.
void RadarInfoPlayerComponent::ShowWall(int64_t defense, int64_t maximum) {
  // No maximum means that the report has nothing to say about a wall, so the bar goes together
  // with its text. The check below keeps the division from running with 0.
  SetVisible(_progressGroup, maximum > 0);
  _bars->Show(Bar::Reinforce);
  _reinforceBar->SetValue(maximum > 0 ? static_cast<float>(defense) / static_cast<float>(maximum) : 0);
  _progressText->SetText(Format("{0}: {1}/{2}", Utils::I18N("id_wall_defense_level"),
                                AmountFormat::Whole(defense), AmountFormat::Whole(maximum)));
}

struct RadarPlayerTroops {
  Json player;
  // False removes the beast's part entirely, which differs from the hint that a player came
  // without a beast.
  bool areBeastsShown = false;
};

/// One player's troops and the beast that leads them.
class RadarInfoPlayerRow : public Part<RadarPlayerTroops> {
 public:
  using Self = RadarInfoPlayerRow;
  static void Describe(WindowDescription<Self>& part) {
    part.Line();
    Pane row = part.Row();
    row.Image(BIND(_icon)).Size(64, 64);
    Pane who = row.Column().Grow();
    who.Text(BIND(_name)).Bold();
    who.Amount("sp_icon_troop_amount", BIND(_total, "p_value_troops"));
    row.Part(BIND(_beast)).Grow();
    part.Repeat<RadarInfoTroopsRow>(BIND(_tiers));
  }

 private:
  void OnFeed(const RadarPlayerTroops& row) override {
    const Json& player = row.player;
    ShowSender(*_icon, *_name, player);
    // Taken as text and shown as the report words it, without reading it as a number.
    _total->SetText(player["troops_amount"].AsText());
    SetVisible(_beast, row.areBeastsShown);
    // Fed even while hidden. Data without a beast becomes an empty optional and brings up the
    // hint. The least level of 0 lets a beast of level 0 show its level.
    _beast->Feed({.beast = MailInfoBeastData::Read(player["beast"]), .leastLevel = 0});
    std::vector<RadarInfoTroopsRowData> tiers;
    // ByNumber yields the tiers upwards, say 1, 3, 5; putting each in front of the others turns
    // them into 5, 3, 1.
    for (const auto& [tier, troops] : ByNumber(player["troops_tier"])) {
      tiers.insert(tiers.begin(), {tier, troops});  // the highest first
    }
    _tiers->SetItems(tiers);
  }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _total;
  Ref<MailBeastPart> _beast;
  Ref<PartList> _tiers;
};

REGISTER_PART(RadarInfoPlayerRow);

// The troops of a march or a place, one row for each player in it. Show hands every player's data
// on untouched, and RadarInfoPlayerRow reads it.
class RadarInfoTroopsComponent : public BaseMailComponent {
 public:
  using Self = RadarInfoTroopsComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  Ref<engine::Text> _total;
  Ref<PartList> _players;
  Ref<engine::Text> _hint;
};

REGISTER_PART(RadarInfoTroopsComponent);
REGISTER_MAIL_COMPONENT(RadarInfoTroopsComponent, "radar_troops");

void RadarInfoTroopsComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane head = card.Row();
  head.Heading("id_uppercase_troops");
  head.Text(BIND(_total, "p_value_total")).AlignRight().Bold();
  card.Repeat<RadarInfoPlayerRow>(BIND(_players));
  card.Paragraph(BIND(_hint), "recon_upgrade_radar_to_view_troops");
}

void RadarInfoTroopsComponent::Show(const Json& data) {
  const std::string total = data["troops_amount"].AsText();
  // Without a total the label is left away too, so that no "total" stands there without a number.
  _total->SetText(total.empty() ? "" : Utils::I18N("id_total") + ": " + total);
  std::vector<RadarPlayerTroops> players;
  for (const Json& player : data["troops"].Items()) {
    // The flag belongs to the whole report and is copied to each player, as a row sees nothing but
    // its own data.
    players.push_back({player, data["show_monster"].AsInt() >= 1});
  }
  _players->SetItems(players);
  // The report itself says whether a better radar would tell more; this isn't worked out from the
  // list of players.
  SetVisible(_hint, data["show_hint"].AsInt() > 0);
}

struct ResData {
  int32_t resId = 0;
  int64_t resAmount = 0;
};

// An empty uncollectData means that the report tells nothing about the plants. An amount of 0
// means that it does, but has none of this resource.
struct RadarResSlotData {
  ResData collectData;
  std::optional<ResData> uncollectData{};  // still in the plants
};

class RadarResSlot : public Part<RadarResSlotData> {
 public:
  using Self = RadarResSlot;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row();
    row.Image(BIND(_icon)).Size(44, 44);
    row.Text(BIND(_value)).Bold();
    row.Text(BIND(_more));
  }

 private:
  void OnFeed(const RadarResSlotData& amount) override {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(amount.collectData.resId);
    // An unknown resource gets an empty sprite name, while its amount is still shown.
    ShowSprite(_icon, resource ? resource->IconPath() : "");
    _value->SetText(AmountFormat::Short(amount.collectData.resAmount));
    SetVisible(_more, amount.uncollectData.has_value());
    // Written even when the text is hidden; value_or supplies a zero so that an empty optional
    // isn't read.
    _more->SetText("+" + AmountFormat::Short(amount.uncollectData.value_or(ResData()).resAmount));
  }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _value;
  Ref<engine::Text> _more;
};
REGISTER_PART(RadarResSlot);

// The scouted resources, four to a row. What has been collected decides which resources appear,
// and the amounts still in the plants are added to them.
class RadarInfoResComponent : public BaseMailComponent {
 public:
  using Self = RadarInfoResComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading("id_uppercase_resources");
    card.Repeat<RadarResSlot>(BIND(_slots), 4);
  }

 protected:
  void Show(const Json& data) override {
    if (!data.IsObject()) {
      return NLogger::Warn("[RadarInfoResComponent]Can't parse RadarResData");
    }
    // Like the check above, this returns before SetItems, so the list keeps what it had. Resources
    // found only in "un_collect" aren't shown.
    if (data["collect"].IsEmpty()) {
      return NLogger::Warn("[RadarInfoResComponent]RadarResData is empty");
    }
    const auto uncollected = ByNumber(data["un_collect"]);
    std::vector<RadarResSlotData> amounts;
    for (const auto& [resource, amount] : ByNumber(data["collect"])) {
      amounts.push_back({.collectData = {resource, amount.AsLong()}});
      // With collect {"1": 500, "2": 300} and un_collect {"1": 40}, the slots read 500 with 40
      // more and 300 with 0 more. If un_collect is empty, no slot gets a second number.
      if (!uncollected.empty()) {
        const auto found = uncollected.find(resource);
        amounts.back().uncollectData = {resource, found == uncollected.end() ? 0 : found->second.AsLong()};
      }
    }
    _slots->SetItems(amounts);
  }

 private:
  Ref<PartList> _slots;
};
REGISTER_PART(RadarInfoResComponent);
REGISTER_MAIL_COMPONENT(RadarInfoResComponent, "radar_res");

struct RadarInfoBenefitData {
  int32_t benefitId = 0;
  double benefitValue = 0;
};

class RadarInfoBenefitComponent : public Part<RadarInfoBenefitData> {
 public:
  using Self = RadarInfoBenefitComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row();
    row.Text(BIND(_name));
    row.Text(BIND(_value)).AlignRight().Bold();
    row.Column().Size(20, 0);  // keeps it apart from the next column
  }

 private:
  void OnFeed(const RadarInfoBenefitData& benefit) override {
    const auto* row = ConfigRefer::BenefitsConfig().Find(benefit.benefitId);
    // A benefit missing from the table has an empty name; its value is still written.
    _name->SetText(row ? row->LocName() : "");
    _value->SetText(
        BenefitExtension::GetBenefitDescription(benefit.benefitId, benefit.benefitValue, true, true));
  }

  Ref<engine::Text> _name;
  Ref<engine::Text> _value;
};
REGISTER_PART(RadarInfoBenefitComponent);

// One line of the statistics. benefit2 is empty when an odd number of benefits leaves the last one
// alone.
struct RadarInfoBenefitPairData {
  RadarInfoBenefitData benefit1;
  std::optional<RadarInfoBenefitData> benefit2;
  // Set by the owner of the list, since a row can't tell by itself whether another follows.
  bool isLast = false;
};

/// Two benefits side by side. A line parts them from the next two.
class RadarInfoStatsPair : public Part<RadarInfoBenefitPairData> {
 public:
  using Self = RadarInfoStatsPair;
  static void Describe(WindowDescription<Self>& part) {
    part.Repeat<RadarInfoBenefitComponent>(BIND(_columns), 2);
    part.Line().Also(BIND(_line));
  }

 private:
  void OnFeed(const RadarInfoBenefitPairData& pair) override {
    // A lone benefit makes a list of one, so the second column stays empty.
    std::vector<RadarInfoBenefitData> benefits{pair.benefit1};
    if (pair.benefit2) {
      benefits.push_back(*pair.benefit2);
    }
    _columns->SetItems(benefits);
    SetVisible(_line, !pair.isLast);
  }

  Ref<PartList> _columns;
  Ref<engine::SceneObject> _line;
};
REGISTER_PART(RadarInfoStatsPair);

/// What research or talents give the scouted player.
class RadarInfoStatsComponent : public BaseMailComponent {
 public:
  using Self = RadarInfoStatsComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading(BIND(_title));
    // The text stands in for the rows when Show finds no benefits.
    card.Repeat<RadarInfoStatsPair>(BIND(_rows)).Empty("recon_no_statistics");
  }

 protected:
  void Show(const Json& data) override {
    // The same class serves two templates; whatever isn't "research" is headed as talents.
    _title->SetText(Utils::I18N(TemplateType() == "research" ? "id_uppercase_tech" : "id_uppercase_talents"));
    std::vector<RadarInfoBenefitPairData> pairs;
    // Pairs the benefits in the order of their ids: 3, 7, 12, 20, 31 become (3, 7), (12, 20) and
    // (31).
    for (const auto& [benefit, value] : ByNumber(data)) {
      // A new pair is begun when there is none yet or the last one is full; otherwise the benefit
      // fills the free half.
      if (pairs.empty() || pairs.back().benefit2) {
        pairs.push_back({.benefit1 = {benefit, value.AsDouble()}});
      } else {
        pairs.back().benefit2 = {benefit, value.AsDouble()};
      }
    }
    // back() must not be called on an empty vector, and a report may have no benefits.
    if (!pairs.empty()) {
      pairs.back().isLast = true;
    }
    _rows->SetItems(pairs);
  }

 private:
  Ref<engine::Text> _title;
  Ref<PartList> _rows;
};
REGISTER_PART(RadarInfoStatsComponent);
REGISTER_MAIL_COMPONENT(RadarInfoStatsComponent, "radar_stats");

/// The troops that the scouted player has hidden.
class MailRadarDugoutComponent : public BaseMailComponent {
 public:
  using Self = MailRadarDugoutComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    Pane head = card.Row();
    head.Heading("id_uppercase_hidden_troops");
    head.Text(BIND(_total, "p_text_total")).AlignRight().Bold();
    card.Text(BIND(_time, "p_text_time"));
    card.Repeat<RadarInfoTroopsRow>(BIND(_troopGrid, "p_troop_grid"));
    card.Paragraph(BIND(_moreHint, "p_text_more"), "recon_upgrade_radar_to_view_troops");
  }

 protected:
  // Tells three states apart: nothing hidden, a known amount without its tiers, and full details.
  // The first shows one sentence, the second the total with a hint to improve the radar, the third
  // the total, the time left and the tiers.
  void Show(const Json& data) override {
    const std::string amount = data["hided_troops_amount"].AsText();
    // The amount is text, so nothing hidden can come as "" or as "0"; other texts, such as "1200",
    // count as hidden troops.
    const bool areHidden = !amount.empty() && amount != "0";
    const Json& tiers = data["hided_troops_tier"];
    // Tiers count only together with an amount, so details can't appear under the sentence that
    // nothing is hidden.
    const bool areKnown = areHidden && !tiers.Members().empty();
    _total->SetText(areHidden ? Utils::I18N("id_total") + " " + amount
                              : Utils::I18N("building_dugout_no_troops_hiding"));
    SetVisible(_time, areKnown);
    _time->SetText(Utils::I18N("building_dugout_hide_troops_remain_time") + " " +
                   Utils::FormatSimpleTime(data["hided_troops_duration"].AsLong()));
    SetVisible(_moreHint, areHidden && !areKnown);
    std::vector<RadarInfoTroopsRowData> rows;
    // The rows stay in the report's order here; they aren't sorted by tier as in
    // RadarInfoPlayerRow.
    for (const Json::Member& tier : tiers.Members()) {
      rows.push_back({tier.name.AsInt(), tier.value});
    }
    // An empty list is passed on purpose when the details aren't known, as it removes rows that an
    // earlier report left.
    _troopGrid->SetItems(areKnown ? rows : std::vector<RadarInfoTroopsRowData>());
  }

 private:
  Ref<engine::Text> _total;
  Ref<engine::Text> _time;
  Ref<PartList> _troopGrid;
  Ref<engine::Text> _moreHint;
};
REGISTER_PART(MailRadarDugoutComponent);
REGISTER_MAIL_COMPONENT(MailRadarDugoutComponent, "hide_troops");

/// What a super mine holds, and how much of it can be plundered.
class RadarInfoSuperMineComponent : public BaseMailComponent {
 public:
  using Self = RadarInfoSuperMineComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Figure("id_gold", BIND(_gold, "p_value_gold"), "sp_icon_resource_gold");
    card.Paragraph("mail_super_mine_plunder_description");
  }

 protected:
  void Show(const Json& data) override {
    if (!data.IsObject()) {
      return NLogger::Warn("[RadarInfoSuperMineComponent]Can't parse RadarResData");
    }
    const Json& amounts = data["resource"];
    // Both numbers are needed for the display. With fewer than two entries neither is read: [500]
    // is shown as 0 and 0.
    const bool isWhole = amounts.Size() >= 2;
    _gold->SetText(UIUtils::GetStandardDisplayText(isWhole ? amounts[0].AsLong() : 0,
                                                   isWhole ? amounts[1].AsLong() : 0));
  }

 private:
  Ref<engine::Text> _gold;
};
REGISTER_PART(RadarInfoSuperMineComponent);
REGISTER_MAIL_COMPONENT(RadarInfoSuperMineComponent, "radar_super_mine");

// Stands in for the list of troops when a super mine has no guard, with the mine's picture, its
// name and a way to its coordinates.
class RadarInfoSuperMineNoGuardComponent : public BaseMailComponent {
 public:
  using Self = RadarInfoSuperMineNoGuardComponent;
  // Used twice: as the heading's first text in Describe and behind the building's name in Show.
  static constexpr const char* NO_GUARD = "id_no_troop";
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(_icon, "p_icon_building")).Size(130, 130);
    Pane lines = card.Column().Grow();
    lines.Heading(BIND(_name, "p_text_name"), NO_GUARD);
    lines.Part(BIND(_coordinateJumper));
  }

 protected:
  void Show(const Json& data) override {
    if (!data.IsObject()) {
      return NLogger::Warn("[RadarInfoSuperMineNoGuardComponent]Can't parse RadarResData");
    }
    const auto* mine = ConfigRefer::SuperMineRefreshConfig().Find(data["resource_id"].AsInt());
    // Two lookups lead from the mine to its building. If either fails, picture and heading stay as
    // they were, which at first is the plain text of NO_GUARD.
    if (const auto* building = mine ? mine->BuildingInfo2Cell() : nullptr) {
      ShowSprite(_icon, building->Image);
      _name->SetText(building->LocName() + " " + Utils::I18N(NO_GUARD));
    }
    // Fed whether or not the building was found, as the coordinates come from the report and not
    // from the table.
    _coordinateJumper->FeedData(
        DataObject::Of(Coordinate(data["kid"].AsInt(), data["map_x"].AsInt(), data["map_y"].AsInt())));
  }

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<CoordinateJumper> _coordinateJumper;
};
REGISTER_PART(RadarInfoSuperMineNoGuardComponent);
REGISTER_MAIL_COMPONENT(RadarInfoSuperMineNoGuardComponent, "radar_super_mine_no_guard");

/// A beast that can be summoned now.
class MailIntelligenceBeastComponent : public BaseMailComponent {
 public:
  using Self = MailIntelligenceBeastComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(_icon, "p_icon_beast")).Size(130, 130);
    Pane lines = card.Column().Grow();
    lines.Paragraph(BIND(_hint, "p_text_hint"));
    lines.Foot().Button({}, "id_uppercase_mail_go_to", &Self::OnGotoClick).Name("p_btn_go_to");
  }

 protected:
  void Show(const Json& data) override {
    // The beast's id is the name of the first member, so {"12": ...} means beast 12; its value and
    // further members aren't read. Without members there is no beast to look for.
    const auto* beast =
        data.Members().empty() ? nullptr : ConfigRefer::BeastConfig().Find(data.Members()[0].name.AsInt());
    // Runs for both outcomes: an unknown beast hides the whole component, and a known one brings
    // it back.
    SetVisible(*this, beast != nullptr);
    if (beast != nullptr) {
      ShowSprite(_icon, beast->ImageSmall);
      _hint->SetText(Utils::I18N("mail_intel_beast_unlock_description", "0", beast->LocName()));
    }
  }

 private:
  // Opens the general page of beasts; the beast named in this mail isn't passed on to it.
  void OnGotoClick() { Open<BeastMainPageUIMediator>(); }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _hint;
};
REGISTER_PART(MailIntelligenceBeastComponent);
REGISTER_MAIL_COMPONENT(MailIntelligenceBeastComponent, "intelligence_beast");
