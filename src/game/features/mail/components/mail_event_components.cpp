// Reports of events: the boss of the alliance's portal, the rebels, and titles of the throne.
#include "data/config/alliance_building.h"
#include "data/config/fallen_knight.h"
#include "data/config/kingdom_war.h"
#include "data/config/npc.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/components/mail_parts.h"
#include "game/features/map_actions/search/coordinate_jumper.h"

namespace {

// Shows what events report by mail: attacks on an alliance's portal boss and its outcome, waves of
// knights against a player, and titles of the throne. The builder hands each component its entry's
// data through Show, which splits it between the parts of the card. Ids in the data lead to config
// rows for names, pictures and maximum values, while the figures come from the report. A missing
// row mostly leaves a picture or name empty rather than stopping the component; an unknown wave of
// knights leaves its whole column unfilled.
DataObject PlaceIn(const Json& side) {
  return DataObject::Of(Coordinate(side["k"].AsInt(), side["x"].AsInt(), side["y"].AsInt()));
}

// Accepts null, so callers can pass the result of Find unchecked. A missing row and a row without
// a linked monster both give an empty name. The level comes from the boss row, the name from the
// monster.
std::string NameOfBoss(const AllianceBossMainConfigCell* boss) {
  const auto* monster = boss ? boss->AllianceBoss2Cell() : nullptr;
  return monster ? Utils::I18N("id_lv_num_type", "0", boss->BossLevel, "1", monster->LocalizedName()) : "";
}

}  // namespace

/// The picture of the portal's boss in its frame.
class MailPortalBossPart : public BaseComponent {
 public:
  using Self = MailPortalBossPart;
  static void Describe(WindowDescription<Self>& part) {
    Pane stack = part.Stack().Size(110, 110);
    stack.Image(BIND(_frame, "p_avatar_frame")).Size(110, 110);
    stack.Image(BIND(_image, "p_avatar_image")).Size(92, 92).At(Edge::Middle);
  }
  // Also takes null: the picture is then emptied and the frame hidden.
  void Show(const AllianceBossMainConfigCell* boss) {
    ShowSprite(_image, boss ? boss->HeadPortrait : "");
    // A boss may have a picture but no frame of its own. The frame is then hidden, so one set by
    // an earlier call does not stay visible.
    SetVisible(_frame, boss && !boss->Frame.empty());
    if (boss && !boss->Frame.empty()) {
      ShowSprite(_frame, boss->Frame);
    }
  }

 private:
  Ref<engine::Image> _image;
  Ref<engine::Image> _frame;
};
REGISTER_PART(MailPortalBossPart);

/// One attack on the boss.
class MailAlliancePortalOverComponent : public BaseMailComponent {
 public:
  using Self = MailAlliancePortalOverComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  // The player on the left comes from "attacker", the boss on the right from "defender"; neither
  // half needs the other.
  void Show(const Json& data) override {
    SetLeft(data["attacker"]);
    SetRight(data["defender"]);
  }

 private:
  void SetLeft(const Json& attacker);
  void SetRight(const Json& defender);

  Ref<engine::Image> _portrait;
  Ref<engine::Text> _name;
  Ref<engine::Text> _place;
  Ref<MailPortalBossPart> _boss;
  Ref<engine::Text> _bossName;
  Ref<engine::Text> _damage;
  Ref<engine::Text> _hitpointsLeft;
  Ref<MailLossBar> _bar;
  Ref<engine::Text> _hitpoints;
};
REGISTER_PART(MailAlliancePortalOverComponent);
REGISTER_MAIL_COMPONENT(MailAlliancePortalOverComponent, "alliance_boss_overview");

void MailAlliancePortalOverComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading("id_uppercase_battle_overview").Name("p_panel_title_text");
  auto [left, right] = card.Columns(1, 2);
  Pane player = left.Row();
  player.Image(BIND(_portrait, "p_icon_player_avater")).Size(84, 84);
  Pane who = player.Column().Share(1);
  who.Text(BIND(_name, "p_text_name")).Bold();
  who.Text(BIND(_place, "p_value_coord"));
  Pane boss = right.Row();
  boss.Part(BIND(_boss)).Size(110, 110);
  Pane lines = boss.Column().Share(1);
  lines.Text(BIND(_bossName, "p_text_alliance_portal_name")).Bold();
  lines.Text(BIND(_damage, "p_text_hp_decrease"));
  lines.Text(BIND(_hitpointsLeft, "p_text_hp_remaining"));
  // Parts of a stack lie over each other, so the numbers added after the bar are drawn on top of
  // it.
  Pane bar = lines.Stack();
  bar.Part(BIND(_bar));
  bar.Text(BIND(_hitpoints, "progress_bar_value")).Centered().Light();
}

void MailAlliancePortalOverComponent::SetLeft(const Json& attacker) {
  ShowPortrait(*_portrait, attacker["portrait"], attacker["icon"]);
  _name->SetText(attacker["name"].AsText());
  // The place is plain text here and not a CoordinateJumper, so it cannot be pressed, and the "k"
  // of the place is not shown.
  _place->SetText(Format("x:{0} y:{1}", attacker["x"].AsLong(), attacker["y"].AsLong()));
}

void MailAlliancePortalOverComponent::SetRight(const Json& defender) {
  const auto* boss = ConfigRefer::AllianceBossMainConfig().Find(defender["i_alliance_boss"].AsInt());
  const int64_t damage = defender["reduce_hp"].AsLong();
  const int64_t left = defender["left_hp"].AsLong();
  // The report tells only the loss and what is left, so the maximum must come from the config. For
  // an unknown boss it is 0, and both the bar and the text below receive that 0.
  const int64_t all = boss ? boss->Health : 0;
  _boss->Show(boss);
  _bossName->SetText(NameOfBoss(boss));
  _damage->SetText(Utils::I18N("id_damage_caused") + " " + AmountFormat::Whole(damage));
  _hitpointsLeft->SetText(Utils::I18N("id_hitpoints_remaining") + " " + AmountFormat::Whole(left));
  // The hitpoints before the attack are not in the report, so they are added up again. With 3000
  // left after 500 damage, the bar gets 3500 as before and 3000 as after, and with a maximum of
  // 5000 the text ends in the whole numbers for 3000 and 5000.
  _bar->Show(left + damage, left, all);
  _hitpoints->SetText(AmountFormat::Whole(left) + "/" + AmountFormat::Whole(all));
}

/// One member's part in the attack.
class MailAlliancePortalStatsComponent : public BaseMailComponent {
 public:
  using Self = MailAlliancePortalStatsComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(_portrait, "p_icon_avater")).Size(84, 84);
    Pane lines = card.Column().Grow();
    lines.Heading(BIND(_title, "p_panel_title_text"));
    lines.Figure("id_troops", BIND(_troops, "p_value_troops"));
    lines.Figure("id_damage_caused", BIND(_damage, "p_value_damage"));
  }

 protected:
  // The data is the member itself, without a list around it, so one entry of the mail makes one
  // card.
  void Show(const Json& data) override {
    ShowPortrait(*_portrait, data["portrait"], data["icon"]);
    _title->SetText(data["name"].AsText());
    _troops->SetText(AmountFormat::Whole(data["troops_num"].AsLong()));
    _damage->SetText(AmountFormat::Whole(data["damage"].AsLong()));
  }

 private:
  Ref<engine::Image> _portrait;
  Ref<engine::Text> _title;
  Ref<engine::Text> _troops;
  Ref<engine::Text> _damage;
};
REGISTER_PART(MailAlliancePortalStatsComponent);
REGISTER_MAIL_COMPONENT(MailAlliancePortalStatsComponent, "alliance_boss_stats");

/// How the portal has ended.
class MailAlliancePortalResultComponent : public BaseMailComponent {
 public:
  using Self = MailAlliancePortalResultComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading("id_uppercase_battle_details").Name("p_panel_title_text");
    Pane row = card.Row();
    row.Part(BIND(_boss)).Size(110, 110);
    Pane lines = row.Column().Grow();
    lines.Text(BIND(_bossName, "p_text_alliance_portal_name")).Bold();
    lines.Text(BIND(_hitpoints, "p_text_hp"));
    lines.Figure("id_rallies", BIND(_times, "p_value_times"));
    lines.Figure("id_total_damage", BIND(_damage, "p_value_damage"));
    card.Paragraph(BIND(_outcome, "p_text_discription"));
  }

 protected:
  void Show(const Json& data) override {
    const auto* boss = ConfigRefer::AllianceBossMainConfig().Find(data["i_alliance_boss"].AsInt());
    // The part copes with a null boss, as NameOfBoss does, so the unchecked result can go to both.
    _boss->Show(boss);
    _bossName->SetText(NameOfBoss(boss));
    // This is the boss's full health from the config, not what was left at the end. Without a
    // config row the line is emptied, since a zero would look like a real value.
    _hitpoints->SetText(boss ? Utils::I18N("id_hitpoints_num", "0", AmountFormat::Whole(boss->Health)) : "");
    _times->SetText(std::to_string(data["rally_times"].AsLong()));
    _damage->SetText(AmountFormat::Whole(data["total_damage"].AsLong()));
    // The report chooses the closing sentence by its localization key; nothing here works out from
    // the damage whether the boss has fallen.
    _outcome->SetText(Utils::I18N(data["msg_key"].AsText()));
  }

 private:
  Ref<MailPortalBossPart> _boss;
  Ref<engine::Text> _bossName;
  Ref<engine::Text> _hitpoints;
  Ref<engine::Text> _times;
  Ref<engine::Text> _damage;
  Ref<engine::Text> _outcome;
};
REGISTER_PART(MailAlliancePortalResultComponent);
REGISTER_MAIL_COMPONENT(MailAlliancePortalResultComponent, "alliance_boss_result_detail");

/// A wave of knights against the player whom they have attacked.
class FallenKnightOverviewComponent : public BaseMailComponent {
 public:
  using Self = FallenKnightOverviewComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  void ShowPlayer(const Json& defender);
  void ShowKnight(const Json& attacker);

  Ref<engine::Image> _playerIcon;
  Ref<engine::Text> _playerName;
  Ref<CoordinateJumper> _playerPlace;
  Ref<engine::Text> _hint;
  Ref<engine::Image> _knightIcon;
  Ref<engine::Text> _knightName;
  Ref<CoordinateJumper> _knightPlace;
  Ref<engine::Text> _troops;
  Ref<engine::Text> _losses;
  Ref<engine::Text> _killedRatio;
};
REGISTER_PART(FallenKnightOverviewComponent);
REGISTER_MAIL_COMPONENT(FallenKnightOverviewComponent, "knight_overview");

void FallenKnightOverviewComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading("id_uppercase_battle_overview").Name("p_panel_title_text");
  auto [left, right] = card.Columns(1, 1);
  Pane player = left.Row();
  player.Image(BIND(_playerIcon, "p_icon_player_avater")).Size(84, 84);
  Pane who = player.Column().Share(1);
  who.Text(BIND(_playerName, "p_text_name")).Bold();
  who.Part(BIND(_playerPlace, "p_btn_player_coord"));
  left.Paragraph(BIND(_hint, "p_text_discription"));
  left.Space();
  Pane knight = right.Row();
  knight.Image(BIND(_knightIcon, "p_icon_knight_avater")).Size(84, 84);
  Pane wave = knight.Column().Share(1);
  wave.Text(BIND(_knightName, "p_text_knight_name")).Bold();
  wave.Part(BIND(_knightPlace, "p_btn_knight_coord"));
  right.Figure("id_troops", BIND(_troops, "p_value_troops"));
  right.Figure("id_losses", BIND(_losses, "p_value_losses"));
  right.Figure("id_killed", BIND(_killedRatio, "p_value_killed_ratio"));
}

void FallenKnightOverviewComponent::Show(const Json& data) {
  // Data that is not an object leaves both columns as Describe made them.
  if (data.IsObject()) {
    ShowPlayer(data["defender"]);
    ShowKnight(data["attacker"]);
  }
}

void FallenKnightOverviewComponent::ShowPlayer(const Json& defender) {
  ShowPortrait(*_playerIcon, defender["portrait"], defender["icon"]);
  _playerName->SetText(MailTexts::FullName(defender["acronym"].AsText(), defender["name"].AsText()));
  _playerPlace->FeedData(PlaceIn(defender));
  // The hint is a localization key with its own arguments, both sent with the defender, so the
  // server decides what the player is told.
  _hint->SetText(Localization::Instance().GetWithPara(defender["key"].AsText(),
                                                      MailTexts::Arguments(defender["param"], false)));
}

void FallenKnightOverviewComponent::ShowKnight(const Json& attacker) {
  // "level" is the number of the wave, and the row is searched by that number instead of by its
  // id.
  const auto* wave = ConfigRefer::EventFallenKnightMainConfig().GetByWawe(attacker["level"].AsInt());
  // Without the row nothing in the knights' column is written, not even the troops and losses,
  // although the report itself has those.
  if (wave == nullptr) {
    return;
  }
  // A wave without a linked NPC loses only the picture and the name. The place and the figures
  // below are still filled.
  if (const auto* knight = wave->NpcId2Cell()) {
    // This picture goes through the icon loader, which gets the image widget itself, whereas the
    // portal's boss is drawn with ShowSprite.
    CustomIconLoader::Instance().RequestCustomIcon(_knightIcon.Get(), knight->Image, "");
    // The NPC's Name is used as a localization key here, so that the level of the wave can be put
    // into the text as argument "0".
    _knightName->SetText(Utils::I18N(knight->Name, "0", wave->Level));
  }
  _knightPlace->FeedData(PlaceIn(attacker));
  _troops->SetText(AmountFormat::Whole(attacker["start_troops"].AsLong()));
  _losses->SetText(AmountFormat::Whole(attacker["lost_troops"].AsLong()));
  // The ratio arrives as finished text and is shown as it is. Unlike the members' kill ratio, it
  // is neither divided nor formatted here.
  _killedRatio->SetText(attacker["lost_ratio"].AsText());
}

/// What an alliance's member has done against the knights.
class MemberStatus : public Part<Json> {
 public:
  using Self = MemberStatus;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row();
    row.Image(BIND(_icon, "p_icon_avater")).Size(84, 84);
    Pane figures = row.Row().Grow().Spacing(32);
    Pane left = figures.Column().Share(1);
    Pane right = figures.Column().Share(1);
    left.Figure("id_power_loss", BIND(_powerLoss, "p_value_power_loss"));
    left.Figure("id_losses", BIND(_losses, "p_value_loss"));
    left.Figure("id_wounded", BIND(_wounded, "p_value_wounded"));
    right.Figure("id_kills", BIND(_killRatio, "p_value_kills_ratio"));
    right.Figure("id_points", BIND(_points, "p_value_points"));
  }

 private:
  // Gets the same object as the card around it and ignores the name in it, which the card puts
  // into its heading.
  void OnFeed(const Json& member) override {
    ShowPortrait(*_icon, member["portrait"], member["icon"]);
    _powerLoss->SetText(AmountFormat::Whole(member["power_lost"].AsLong()));
    _losses->SetText(AmountFormat::Whole(member["lost_troops"].AsLong()));
    _wounded->SetText(AmountFormat::Whole(member["wounded_troops"].AsLong()));
    // The report gives the ratio in hundredths, while the formatter is passed a fraction: 45
    // becomes 0.45 before it is formatted with "percent".
    _killRatio->SetText(NumUtils::FormatBenefit(member["kill_ratio"].AsDouble() / 100, "percent"));
    _points->SetText(AmountFormat::Whole(member["score"].AsLong()));
  }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _powerLoss;
  Ref<engine::Text> _losses;
  Ref<engine::Text> _wounded;
  Ref<engine::Text> _killRatio;
  Ref<engine::Text> _points;
};
REGISTER_PART(MemberStatus);

// One member's card in a knights report. The heading shows the acronym and the name, and
// MemberStatus shows the portrait and the figures, both from the same data.
class FallenKnightMemberStatusComponent : public BaseMailComponent {
 public:
  using Self = FallenKnightMemberStatusComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading(BIND(_title, "p_panel_title_text"));
    card.Part(BIND(_status));
  }

 protected:
  void Show(const Json& data) override {
    _title->SetText(MailTexts::FullName(data["acronym"].AsText(), data["name"].AsText()));
    // The whole data goes on unchanged, so the fields that MemberStatus reads must lie at the top
    // level of the entry's data.
    _status->Feed(data);
  }

 private:
  Ref<engine::Text> _title;
  Ref<MemberStatus> _status;
};
REGISTER_PART(FallenKnightMemberStatusComponent);
// Entries are matched against this name letter by letter, so it must stay the same as the
// "template" that the mails carry. With any other spelling the builder logs an error and skips the
// entry.
REGISTER_MAIL_COMPONENT(FallenKnightMemberStatusComponent, "knight_memeber_stats");

/// A title that the king has given or taken away.
class MailKingdomWarTitlesComponent : public BaseMailComponent {
 public:
  using Self = MailKingdomWarTitlesComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(_iconTitle, "p_icon_title")).Size(110, 110);
    card.Paragraph(BIND(_textDiscription, "p_text_discription"));
  }

 protected:
  void Show(const Json& data) override {
    // Only an object can hold the key and its arguments. Anything else is logged as a warning and
    // leaves the card unfilled.
    if (!data.IsObject()) {
      return NLogger::Warn("[MailKingdomWarTitlesComponent] can't parse the title");
    }
    const auto* title = ConfigRefer::KingdomWarKingTitleConfig().Find(data["i_title"].AsInt());
    // An unknown title empties only the picture. The sentence below needs no config row, so the
    // player still reads what has happened.
    ShowSprite(_iconTitle, title ? title->Icon : "");
    // Whether the title was given or taken away is decided by the key in the data. Arguments gets
    // true here, whereas the hint of the knights' report passes false, so the two calls are not
    // interchangeable.
    _textDiscription->SetText(Localization::Instance().GetWithPara(
        data["key"].AsText(), MailTexts::Arguments(data["param"], true)));
  }

 private:
  Ref<engine::Image> _iconTitle;
  Ref<engine::Text> _textDiscription;
};
REGISTER_PART(MailKingdomWarTitlesComponent);
REGISTER_MAIL_COMPONENT(MailKingdomWarTitlesComponent, "details_slot_throne_titles");
