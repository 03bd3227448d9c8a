// Who has hurt the alliance's boss most, and what that brings.
#include "data/config/items.h"
#include "data/config/lord.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/alliance_territory/portal/boss_parts.h"
#include "game/ui/widgets/ranking_component.h"
#include "net/requests/alliance_boss.h"

// One row of the ranking. Of fills the members by position, so the values in its braces must stay
// in the order of the fields. The ids are all int64_t and the texts all strings, so two swapped
// fields of one type would still compile and show wrong data.
struct AllianceBossRankData {
  int64_t uid = 0;
  int64_t rank = 0;
  std::string name;
  std::string portrait;  // a row of the table lord_profile
  std::string icon;      // the player's own picture
  int64_t score = 0;     // the damage

  static AllianceBossRankData Of(const Json& entry) {
    return {entry["uid"].AsLong(),      entry["rank"].AsLong(), entry["name"].AsText(),
            entry["portrait"].AsText(), entry["icon"].AsText(), entry["score"].AsLong()};
  }
};

class AllianceBossItemComponent : public ListCell<AllianceBossRankData> {
 public:
  using Self = AllianceBossItemComponent;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 96).CardRow();
    card.Part(BIND(_ranking));
    card.Image(BIND(_playerIcon, "p_icon_avater")).Size(72, 72);
    card.Text(BIND(_playerName, "p_text_player_name")).Bold();
    card.Text(BIND(_donation, "p_text_donation")).AlignRight();
  }

 private:
  void OnFeed(const AllianceBossRankData& entry) override {
    // The portrait names a row of the profile table. When no such row is found, the missing-icon
    // sprite is passed in its place, together with the player's own picture.
    const auto* profile = ConfigRefer::LordProfileConfig().Find(entry.portrait);
    _ranking->SetRank(static_cast<int>(entry.rank));
    CustomIconLoader::Instance().RequestCustomIcon(_playerIcon.Get(),
                                                   profile ? profile->Image : "sp_icon_missing", entry.icon);
    _playerName->SetText(entry.name);
    _donation->SetText(AmountFormat::Whole(entry.score));
  }

  Ref<RankingComponent> _ranking;
  Ref<engine::Image> _playerIcon;
  Ref<engine::Text> _playerName;
  Ref<engine::Text> _donation;
};
REGISTER_PART(AllianceBossItemComponent);

// Shows the ranking and leads on to the rewards. It takes no parameter: which boss the ranking
// belongs to is learned only from the server's answer, and that id is kept because the reward
// window can't be opened without it.
class AllianceBossRankUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceBossRankUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Dialog("id_uppercase_leaderboard").Size(760, 620);
    Pane titles = window.Row();
    titles.Text("id_rank").Name("text_rank").Size(100, 0).Centered();
    titles.Text("id_commander").Name("text_name");
    titles.Text("id_damage").Name("text_point").AlignRight();
    window.List<AllianceBossItemComponent>(BIND(table_view)).Empty("alliance_portal_no_damage_yet").Awaited();
    window.Text(BIND(ui_rank_text)).Bold().Centered();
    window.Foot().Button(BIND(show_reward_button), "id_uppercase_rewards", &Self::OnShowRewardClick);
  }

 private:
  // The own rank and the reward button depend on the answer, so both stay hidden until OnRankData
  // has it. The id is set back as well, so that an earlier opening of the same window can't leave
  // its boss behind.
  void OnOpen() override {
    rank_boss_id = 0;
    SetVisible(ui_rank_text, false);
    SetVisible(show_reward_button, false);
    ModuleRefer::AlliancePortalModule().SendGetRankData().Then(this, &Self::OnRankData);
  }
  void OnRankData(const BaseServiceResponse& response);
  void OnShowRewardClick() {
    // 0 means that no boss is known yet. The check matches the condition under which OnRankData
    // shows the button.
    if (rank_boss_id > 0) Open<AllianceBossRankRewardUIMediator>({.i_boss_id = rank_boss_id});
  }

  Ref<engine::Text> ui_rank_text;
  Ref<TableView> table_view;
  Ref<engine::Button> show_reward_button;
  int64_t rank_boss_id = 0;  // 0 until the ranking has come
};
REGISTER_WINDOW(AllianceBossRankUIMediator);

// Fills the table, then the parts that need at least one entry. With an empty list it stops early:
// the button and the own rank stay hidden and rank_boss_id stays 0, even if the answer names a
// boss.
void AllianceBossRankUIMediator::OnRankData(const BaseServiceResponse& response) {
  const Json& ranking = response.payload;
  std::vector<AllianceBossRankData> entries;
  for (const Json& entry : ranking["list"].Items()) entries.push_back(AllianceBossRankData::Of(entry));
  // An empty list is handed over too, before the return below, because the table has its own text
  // for having nothing to show.
  table_view->SetItems(entries);
  if (entries.empty()) return;
  rank_boss_id = ranking["i_boss_id"].AsLong();
  SetVisible(show_reward_button, rank_boss_id > 0);
  const int64_t own = ranking["self_rank"].AsLong();
  // Ranks start at 1, so a self_rank of 0 means the player has none and the line stays hidden. The
  // text is set in either case but is seen only with a rank: 7 gives the label followed by ": 7".
  SetVisible(ui_rank_text, own >= 1);
  ui_rank_text->SetText(Utils::I18N("id_my_ranking") + ": " + std::to_string(own));
}

class AllianceBossRewardItem : public Part<BaseIcon::BaseIconData> {
 public:
  using Self = AllianceBossRewardItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.CardRow();
    row.Part(BIND(base_icon, "base_icon_root")).Size(64, 64);
    row.Text(BIND(item_name)).Bold();
    row.Text(BIND(item_value)).Fit();
  }

 private:
  void OnFeed(const BaseIcon::BaseIconData& reward) override {
    // The reward arrives const while Clone needs a mutable object, hence the cast. The icon is fed
    // the copy, so whatever it does with its data doesn't reach the reward held by the list.
    const auto icon = const_cast<BaseIcon::BaseIconData&>(reward).Clone();
    base_icon->FeedData(icon);
    item_name->SetText(icon->GetName());
    item_value->SetText("X " + AmountFormat::Whole(reward.ItemCount));
  }

  Ref<BaseIcon> base_icon;
  Ref<engine::Text> item_name;
  Ref<engine::Text> item_value;
};
REGISTER_PART(AllianceBossRewardItem);

/// The rewards of some ranks.
class AllianceBossRewardComponent : public Part<AllianceBossRankSectionTypeConfigCell> {
 public:
  using Self = AllianceBossRewardComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading(BIND(com_title));
    card.Repeat<AllianceBossRewardItem>(BIND(item_root), 2);
  }

 private:
  void OnFeed(const AllianceBossRankSectionTypeConfigCell& section) override;

  Ref<engine::Text> com_title;
  Ref<PartList> item_root;
};
REGISTER_PART(AllianceBossRewardComponent);

// Titles the card with its ranks and lists what they earn, joining the section's two kinds of
// reward in one list.
void AllianceBossRewardComponent::OnFeed(const AllianceBossRankSectionTypeConfigCell& section) {
  // A section for a single rank names it once, a wider one names both ends: RankMin 1 and RankMax
  // 1 give the text with 1 alone, 4 and 10 give the text with 4 and 10. The "0" and "1" are the
  // names of the placeholders in the translated text.
  com_title->SetText(section.RankMin == section.RankMax
                         ? Utils::I18N("id_rank_num", "0", section.RankMin)
                         : Utils::I18N("id_rank_num_num", "0", section.RankMin, "1", section.RankMax));
  RewardIcons::Icons rewards;
  RewardIcons::AddResources(rewards, section.RankResource);
  RewardIcons::AddItems(rewards, section.RankReward);
  item_root->SetItems(rewards);
}

// Shows the rewards by rank for one boss. They come entirely from the config tables, so nothing is
// asked of the server and the window is complete as soon as OnOpen ends.
class AllianceBossRankRewardUIMediator : public Window<AllianceBossParameter, MembersOnly> {
 public:
  using Self = AllianceBossRankRewardUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_ranking_rewards").Size(760, 620).Sample([] {
      return AllianceBossParameter{ConfigRefer::AllianceBossMainConfig().s2i("alliance_boss_1")};
    });
    window.Paragraph("alliance_portal_rank_rewards_description").Name("ui_title_vice").Small();
    window.Scroll().Repeat<AllianceBossRewardComponent>(BIND(table_cell_home)).Empty("id_no_rewards");
  }

 private:
  // Bosses point to their rewards through AttackRankRewardGroup, so every section is compared with
  // the boss's group and gets a card if it matches, in the order of the table. Bosses with the
  // same group therefore show the same cards.
  void OnOpen(const AllianceBossParameter& given) override {
    // Cards are added one by one below, so without this a second opening would put them after the
    // old ones.
    table_cell_home->Clear();
    const auto* boss = ConfigRefer::AllianceBossMainConfig().Find(static_cast<int32_t>(given.i_boss_id));
    for (const auto* section : ConfigRefer::AllianceBossRankSectionTypeConfig().Rows()) {
      // A boss that isn't in the table matches no section, which leaves the list empty and its
      // no-rewards text to show.
      if (boss && section->AttackRankRewardGroup == boss->AttackRankRewardGroup) {
        table_cell_home->Add<AllianceBossRewardComponent>().Feed(section);
      }
    }
  }

  Ref<PartList> table_cell_home;
};
REGISTER_WINDOW(AllianceBossRankRewardUIMediator);
