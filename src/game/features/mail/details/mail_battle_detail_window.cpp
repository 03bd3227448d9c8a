// Every fighter's troops and beast, side by side.
#include "data/config/troops.h"
#include "game/features/beast/parts/beast_equipment_group.h"
#include "game/features/mail/details/battle_player_detail.h"
#include "game/features/mail/parameters.h"
#include "game/ui/icons/soldier_icon.h"

namespace {

// Each is as wide as its title.
constexpr float KillsWidth = 66;
// These widths serve both the labels in a fighter's heading and the numbers in each troop row.
// Changing one here moves both, which keeps the numbers under their titles.
constexpr float LossesWidth = 76;
constexpr float WoundedWidth = 98;
constexpr float SurvivedWidth = 88;

}  // namespace

// The innermost level: one kind of troops with its icon, its name and four counts. The counts
// arrive already worked out by ParsePlayerTroops and are only shortened here.
class MailBattleTroopRowComponent : public Part<BattlePlayerSubTroop> {
 public:
  using Self = MailBattleTroopRowComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row().Spacing(6);
    row.Part(BIND(_troopSlot, "p_troop_slot")).Size(66, 66);
    row.Paragraph(BIND(_troopName, "p_text_troop_name")).Small();
    // Has the same spacing and order as the labels in MailBattlePlayerComponent, which the columns
    // need in order to line up.
    Pane counts = row.Row().Fit().Centered().Spacing(4);
    counts.Text(BIND(_kills, "p_value_troop_kills")).Size(KillsWidth, 0).Bold();
    counts.Text(BIND(_losses, "p_value_troop_losses")).Size(LossesWidth, 0);
    counts.Text(BIND(_wounded, "p_value_troop_wounded")).Size(WoundedWidth, 0);
    counts.Text(BIND(_survived, "p_value_troop_surived")).Size(SurvivedWidth, 0);
  }

 private:
  void OnFeed(const BattlePlayerSubTroop& troop) override {
    SoldierInfo soldiers;
    soldiers.unitId = troop.i_troop;
    // The icon would otherwise have a count of its own, while here the four columns give the
    // numbers.
    soldiers.needDisplayCount = false;
    soldiers.SetIcon(*_troopSlot);
    _troopName->SetText(soldiers.GetName());
    _kills->SetText(AmountFormat::Short(troop.kills));
    _losses->SetText(AmountFormat::Short(troop.losses));
    _wounded->SetText(AmountFormat::Short(troop.wounded));
    _survived->SetText(AmountFormat::Short(troop.survived));
  }

  Ref<SoldierIcon> _troopSlot;
  Ref<engine::Text> _troopName;
  Ref<engine::Text> _kills;
  Ref<engine::Text> _losses;
  Ref<engine::Text> _wounded;
  Ref<engine::Text> _survived;
};
REGISTER_PART(MailBattleTroopRowComponent);

// One type of troops: a heading with icon and name, then a row for each of its kinds. The order of
// the rows is that of subTroops, which are sorted before they get here.
class MailBattleTroopDetailComponent : public Part<BattlePlayerTroops> {
 public:
  using Self = MailBattleTroopDetailComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane head = part.Row();
    head.Image(BIND(_troopTypeImage, "p_icon_troop_type")).Size(32, 32);
    head.Text(BIND(_troopTypeName, "p_text_troop_type")).Bold();
    part.Repeat<MailBattleTroopRowComponent>(BIND(_rows));
  }

 private:
  void OnFeed(const BattlePlayerTroops& troops) override {
    const auto* type = ConfigRefer::UnitTypeConfig().Find(troops.troopParentType);
    // A type that the config lacks gets an empty name and no icon path, and its rows are still
    // listed.
    _troopTypeName->SetText(type ? type->LocName() : "");
    ShowSprite(_troopTypeImage, type ? type->IconPath() : "");
    _rows->SetItems(troops.subTroops);
  }

  Ref<engine::Text> _troopTypeName;
  Ref<engine::Image> _troopTypeImage;
  Ref<PartList> _rows;
};
REGISTER_PART(MailBattleTroopDetailComponent);

// One fighter's card. The column titles stand once in its heading and hold for all troop types
// below, and the beast comes under a line at the end.
class MailBattlePlayerComponent : public Part<BattlePlayerDetail> {
 public:
  using Self = MailBattlePlayerComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    Pane head = card.Row().Spacing(6);
    head.Heading(BIND(_name, "p_text_name"));
    Pane labels = head.Row().Fit().Centered().Small().Spacing(4);
    labels.Text("id_kills").Size(KillsWidth, 0);
    labels.Text("id_losses").Size(LossesWidth, 0);
    labels.Text("id_wounded").Size(WoundedWidth, 0);
    labels.Text("id_survived").Size(SurvivedWidth, 0);
    card.Repeat<MailBattleTroopDetailComponent>(BIND(_troops));
    card.Line();
    card.Part(BIND(_beast));
    // Kept as a column of its own, so that everything about the beast beyond its own part can be
    // hidden in one step.
    Pane more = card.Column(BIND(_beastMore)).Spacing(4);
    more.Text(BIND(_beastKills, "p_text_beast_kills"));
    more.Text("beast_rank_equipment_benefits").Small();
    more.Part(BIND(_beastEquipmentGroup, "p_beast_plugs"));
  }

 private:
  void OnFeed(const BattlePlayerDetail& player) override {
    _name->SetText(player.GetDisplayName());
    // The grouping and sorting are done anew at each feed; the card keeps no troops itself.
    _troops->SetItems(player.ParsePlayerTroops());
    // The beast's part is fed even when there is no beast, so the case of an empty value is left
    // to that part.
    _beast->Feed({player.beast});
    // The column is switched both ways at each feed, so a card fed again does not keep the state
    // of the fighter before.
    SetVisible(_beastMore, player.beast.has_value());
    // The texts and the equipment read from the beast, so they are filled in only when there is
    // one. Otherwise the column around them is hidden.
    if (player.beast) {
      _beastKills->SetText(Utils::I18N("id_beast_kills") + ": " +
                           AmountFormat::Short(player.beast->kill_troops));
      _beastEquipmentGroup->SetData4Mail(player.beast->i_beast, player.beast->rank, player.beast->equipment);
    }
  }

  Ref<engine::Text> _name;
  Ref<PartList> _troops;
  Ref<MailBeastPart> _beast;
  Ref<engine::SceneObject> _beastMore;
  Ref<engine::Text> _beastKills;
  Ref<BeastEquipmentGroupComponent> _beastEquipmentGroup;
};
REGISTER_PART(MailBattlePlayerComponent);

// One side of the battle: its role, then a card for each of its fighters.
class MailBattleCourtComponent : public Part<BattleDetailData> {
 public:
  using Self = MailBattleCourtComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane head = part.Row().Spacing(6);
    // Both icons are laid out in the same row, and OnFeed shows exactly one of them.
    head.Image(BIND(_warTypeAttacker, "p_war_type_attacker"), "sp_icon_mail_attacker").Size(36, 36);
    head.Image(BIND(_warTypeDefender, "p_war_type_defender"), "sp_icon_mail_defender").Size(36, 36);
    head.Text(BIND(_warType)).Bold();
    part.Repeat<MailBattlePlayerComponent>(BIND(_players));
  }

 private:
  void OnFeed(const BattleDetailData& side) override {
    // The role comes from the report, not from the column, so an attacker is marked as such on the
    // left and on the right.
    SetVisible(_warTypeAttacker, side.is_attacker);
    SetVisible(_warTypeDefender, !side.is_attacker);
    _warType->SetText(Utils::I18N(side.is_attacker ? "id_attacker" : "id_defender"));
    _players->SetItems(side.troop_detail);
  }

  Ref<engine::Image> _warTypeAttacker;
  Ref<engine::Image> _warTypeDefender;
  Ref<engine::Text> _warType;
  Ref<PartList> _players;
};
REGISTER_PART(MailBattleCourtComponent);

// Ties the levels together. The raw report is read into two sides, each court gets one, and from
// there every part feeds the parts below it.
class MailBattleDetailUIMediator : public Window<MailBattleDetailParameter> {
 public:
  using Self = MailBattleDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MailBattleDetailParameter& given) override;

  Ref<MailBattleCourtComponent> _court1;
  Ref<MailBattleCourtComponent> _court2;
};
REGISTER_WINDOW(MailBattleDetailUIMediator);

namespace {

// Makes a side in the form that ReadSides takes, with one fighter and the same counts for three
// kinds. Whole-number division sets the shares: 2400 soldiers give 1200 at the end, 800 wounded
// and 600 kills, and so 400 losses.
Json SampleSide(bool isAttacker, const char* name, int64_t soldiers) {
  Json start = Json::Object(), end = Json::Object(), wounded = Json::Object(), kills = Json::Object();
  for (const char* id : {"infantry_t2", "infantry_t3", "ranged_t3"}) {
    const auto* troop = ConfigRefer::UnitStatsConfig().Find(id);
    // The tables are keyed by the numeric id written as text, since ReadTroops turns the names of
    // members back into numbers. An id that the config lacks becomes 0.
    const std::string key = std::to_string(troop ? troop->InternalId : 0);
    start.Set(key, soldiers);
    end.Set(key, soldiers / 2);
    wounded.Set(key, soldiers / 3);
    kills.Set(key, soldiers / 4);
  }
  const Json player = Json::Object({{"name", name},
                                    {"start_troops", start},
                                    {"end_troops", end},
                                    {"wounded_troops", wounded},
                                    {"kill_troops", kills}});
  return Json::Object({{"is_attacker", isAttacker}, {"troop_detail", Json::Array({player})}});
}

}  // namespace

void MailBattleDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_battle_details").Size(1240, 660);
  // Two sides are needed even in a sample, because ReadSides returns nothing for any other number.
  window.Sample([] {
    return MailBattleDetailParameter{
        Json::Array({SampleSide(true, "Anna", 2400), SampleSide(false, "Bors", 1800)})};
  });
  // Two columns of equal share in one scroll area, so both sides move together and can be
  // compared.
  auto [left, right] = window.Scroll().Columns(1, 1);
  left.Part(BIND(_court1, "p_court_container_1"));
  right.Part(BIND(_court2, "p_court_container_2"));
}

void MailBattleDetailUIMediator::OnOpen(const MailBattleDetailParameter& given) {
  // Yields two sides or none, which is why testing for an empty result is enough to make both
  // indexes below valid.
  const auto sides = BattleDetailData::ReadSides(given.rawData);
  // Set before the early return, so a report that cannot be read leaves no court standing with old
  // or blank content.
  SetVisible(_court1, !sides.empty());
  SetVisible(_court2, !sides.empty());
  if (sides.empty()) {
    return NLogger::Error("[MailBattleDetailUIMediator] parse data error");
  }
  // The columns follow the order of the report; the first side goes left whether or not it
  // attacked.
  _court1->Feed(sides[0]);
  _court2->Feed(sides[1]);
}
