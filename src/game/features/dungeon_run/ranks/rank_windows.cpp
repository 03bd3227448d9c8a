// The dungeon's weekly ranking, and the window in which a rank's rewards are claimed.
#include "data/config/beast.h"
#include "data/config/items.h"
#include "data/config/lord.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/module_refer.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/icons/reward_icons.h"
#include "game/ui/widgets/ranking_component.h"
#include "game/ui/windows/common_rewards_window.h"
#include "util/ui/ui_utils.h"

// Builds two windows: the leaderboard with the player's own place below it, and the one that shows
// a rank's rewards for claiming. The leaderboard hands its entries to a table, whose cells each
// draw one player with up to three beasts. The reward window turns fixed and random rewards into
// the same kind of icon cell and leaves the claim itself to a delegate from its opener. Both fill
// their widgets in OnOpen from the given parameter, and both describe a sample of it.
class BeastDungeonRankCell : public ListCell<BeastDungeonRankItemData> {
 public:
  using Self = BeastDungeonRankCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BeastDungeonRankItemData& item) override;
  // Only adds; OnFeed clears the list beforehand and keeps to the limit of three.
  void CreateBeastIcon(const BeastDungeonRankItemBeastData& beast) {
    _beasts->Add<BeastIconComponent>().SetDungeonData(beast.i_beast, beast.rank, beast.star);
  }

  Ref<RankingComponent> _rankingComponent;
  Ref<engine::Image> _iconAvater;
  Ref<engine::Text> _textPlayerName;
  Ref<engine::Text> _textPlayerPoints;
  Ref<PartList> _beasts;
};

class BeastDungeonRankUIMediator : public Window<BeastDungeonRankParameter> {
 public:
  using Self = BeastDungeonRankUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastDungeonRankParameter& given) override;
  void OnClick_btn_view_rewards() {
    // The rewards come from the module, not from the ranking this window was opened with, so the
    // button works without ranking data too.
    Open<CommonRewardsUIMediator>(ModuleRefer::BeastDungeonModule().RankRewards());
  }

  Ref<TableView> _table;
  Ref<engine::Text> _valueCurrentRank;
  Ref<engine::Text> _valueCurrentPoints;
  Ref<engine::Button> _btnViewRewards;
};

class BeastDungeonRankRewardUIMediator : public Window<BeastDungeonRankRewardParameter> {
 public:
  using Self = BeastDungeonRankRewardUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastDungeonRankRewardParameter& given) override;
  void OnClick_btn_claim();

  Ref<engine::Text> _textDiscription;
  Ref<TableView> _tableView;
  Ref<engine::Button> _btnClaim;
};

REGISTER_PART(BeastDungeonRankCell);
REGISTER_WINDOW(BeastDungeonRankUIMediator);
REGISTER_WINDOW(BeastDungeonRankRewardUIMediator);

void BeastDungeonRankCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 112).CardRow();
  card.Part(BIND(_rankingComponent));
  card.Image(BIND(_iconAvater, "p_icon_avater")).Size(80, 80);
  Pane player = card.Column().Spacing(0);
  player.Heading(BIND(_textPlayerName, "p_text_player_name"));
  player.Text(BIND(_textPlayerPoints, "p_text_player_points"));
  card.Repeat<BeastIconComponent>(BIND(_beasts)).Sideways().AlignLeft().Size(316, 100);
}

void BeastDungeonRankCell::OnFeed(const BeastDungeonRankItemData& item) {
  _rankingComponent->SetRank(item.rank);
  // A missing name is passed on as empty text, together with the tag.
  _textPlayerName->SetText(UIUtils::GetPlayerDisplayName(item.tag, item.name.value_or("")));
  _textPlayerPoints->SetText(Utils::I18N("id_score") + ": " + AmountFormat::Whole(item.score));
  // The portrait is text that serves as the key of a profile row. Without such a row the image
  // name is empty, but the player's own picture is still passed along.
  const auto* profile = ConfigRefer::LordProfileConfig().Find(item.portrait);
  CustomIconLoader::Instance().RequestCustomIcon(_iconAvater.Get(), profile ? profile->Image : "", item.icon);
  // A cell that is fed again would otherwise keep the beasts of the player before.
  _beasts->Clear();
  // The squad gives the order, the map only the details. An id without details is skipped and
  // takes up no place: of five ids with the second unknown, the first, third and fourth are shown.
  for (const int32_t id : item.squad) {
    if (const auto* beast = item.beast.Find(id); beast && _beasts->Count() < 3) {
      CreateBeastIcon(*beast);
    }
  }
}

void BeastDungeonRankUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_leaderboard").Size(960, 700).Sample([] {
    constexpr std::pair<const char*, const char*> Lords[] = {
        {"Merlin", "7"}, {"Morgana", "14"}, {"Arwen", "18"}, {"Bors", "5"}, {"Percival", "13"}};
    const auto& beasts = ConfigRefer::BeastConfig().Rows();
    Json ranks = Json::Array();
    for (int rank = 0; const auto& [name, portrait] : Lords) {
      // The index uses the rank before it is raised, and the entry below uses it afterwards. The
      // first lord thus gets beast row 0, rank 1 and 1270 - 137 = 1133 points; the fifth gets rank
      // 5 and 585 points. The remainder starts over at the first row when the table has fewer
      // beasts than there are lords.
      const int32_t beast = beasts[static_cast<size_t>(rank++) % beasts.size()]->InternalId;
      const Json grown = Json::Object({{"i_beast", beast}, {"rank", 3}, {"star", 2}});
      ranks.Add(Json::Object({{"rank", rank},
                              {"name", name},
                              {"portrait", portrait},
                              {"score", 1270 - 137 * rank},
                              {"squad", Json::Array({beast})},
                              {"beast", Json::Object({{std::to_string(beast), grown}})}}));
    }
    const Json mine = Json::Object({{"rank", 6}, {"score", 215}});
    // The sample is built as JSON and goes through the same constructor as an answer, so its keys
    // must match those read there.
    return BeastDungeonRankParameter{
        std::make_shared<BeastDungeonRankData>(Json::Object({{"ranks", ranks}, {"mine", mine}}))};
  });
  Pane titles = window.Row();
  titles.Text("id_rank").Name("p_text_rank").Size(100, 0).Centered();
  titles.Text("id_commander").Name("p_text_name");
  titles.Text("id_beast_squad").Name("p_text_beast").Size(330, 0);
  window.List<BeastDungeonRankCell>(BIND(_table, "p_item_table")).Empty("id_no_rankings_yet_tip");
  auto [ownRank, ownPoints] = window.Columns(1, 1);
  ownRank.Card().Figure("id_my_ranking", BIND(_valueCurrentRank, "p_value_current_rank"));
  ownPoints.Card().Figure("id_score", BIND(_valueCurrentPoints, "p_value_current_points"));
  window.Foot().Button(BIND(_btnViewRewards, "p_btn_view_rewards"), "id_uppercase_view_rewards",
                       &Self::OnClick_btn_view_rewards);
}

void BeastDungeonRankUIMediator::OnOpen(const BeastDungeonRankParameter& given) {
  const auto& ranks = given.rankData;
  // A rank of 0 or less counts as unranked and shows a dash. The score below needs only the data
  // to be there, so an unranked player still sees a number.
  _valueCurrentRank->SetText(ranks && ranks->mine.rank > 0 ? AmountFormat::Whole(ranks->mine.rank) : "-");
  _valueCurrentPoints->SetText(ranks ? AmountFormat::Whole(ranks->mine.score) : "-");
  using Ranks = std::vector<BeastDungeonRankItemData>;
  // Missing data and a missing list both end as an empty table. The entries appear in the order
  // they have in the data; nothing is sorted here.
  _table->SetItems(ranks ? ranks->ranks.value_or(Ranks()) : Ranks());
}

void BeastDungeonRankRewardUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_awesome").Sample([] {
    const auto* rewards = ModuleRefer::BeastDungeonModule().GetWeeklyRankRewards(1);
    return BeastDungeonRankRewardParameter{
        .rank = 1, .desc = Utils::I18N("dungeon_rewards_claim_tip", "0", 1), .rewards = *rewards};
  });
  window.Paragraph(BIND(_textDiscription, "p_text_discription")).Bold().Centered();
  window.List<RewardsCell>(BIND(_tableView, "p_item_table"), 4).Centered().Size(0, 170);
  window.Foot().Button(BIND(_btnClaim, "p_btn_claim"), "id_uppercase_collect", &Self::OnClick_btn_claim);
}

void BeastDungeonRankRewardUIMediator::OnOpen(const BeastDungeonRankRewardParameter& given) {
  _textDiscription->SetText(given.desc);
  std::vector<RewardsCell::Parameter> cells;
  // Random rewards are read only inside this branch, so they appear only when `rewards` is set,
  // even if that vector is empty. Without it the table is filled with no cells.
  if (given.rewards) {
    for (const Reward& reward : *given.rewards) {
      std::shared_ptr<BaseIcon::BaseIconData> icon;
      // The page decides which kind of icon data the id is given to: a dungeon item or a resource.
      // The base pointer lets the lines below fill either one alike.
      if (given.page == BeastDungeonRankRewardParameter::RewardPage::BeastDungeon) {
        icon = std::make_shared<BaseIcon::BeastDungeonItemIconData>();
      } else {
        icon = std::make_shared<BaseIcon::ResourceIconData>();
      }
      icon->ItemId = reward.i_id;
      icon->ItemCount = reward.num;
      icon->IsShowCount = true;
      cells.push_back({IconOf::Named(icon)});
    }
    // These come after the fixed rewards, with their count as ready text in place of a number.
    for (const RandomReward& reward : given.randomRewards) {
      cells.push_back({IconOf::Named(RewardIcons::Chance(reward.i_id, reward.CountStr()))});
    }
  }
  _tableView->SetItems(cells);
}

void BeastDungeonRankRewardUIMediator::OnClick_btn_claim() {
  // The delegate may be unset, and then the click does nothing. It gets the rank the window was
  // opened with, and closing the window isn't done here.
  if (Given().OnClaimClick) {
    Given().OnClaimClick(Given().rank);
  }
}
