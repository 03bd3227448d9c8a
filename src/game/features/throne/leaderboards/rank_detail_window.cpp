// RankDetailUIMediator: all places of one leaderboard, and the player's own.
#include "framework/ui/waiting_popups.h"
#include "game/base/economy_events.h"
#include "game/features/alliance/parameters.h"
#include "game/features/throne/leaderboards/parameters.h"
#include "game/features/throne/leaderboards/rank_detail_cell.h"

// Lists every place that the server returns for one category, with the player's own rank below.
// Opening subscribes to the module's events and then sends one of four requests, chosen by the
// kind of the category and by kingdom or world. The answer is handed to the module, whose event
// calls OnAllianceData or OnUserData; both pass the module's data to Show, which builds the rows.
// A click on a row opens the alliance or the player's card.
class RankDetailUIMediator : public Window<RankDetailParameter> {
 public:
  using Self = RankDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static LeaderBoardModule& Boards() { return ModuleManager::Instance().RetrieveModule<LeaderBoardModule>(); }

  void OnOpen(const RankDetailParameter& given) override;
  void Request();
  SentRequest SendQuestion(const LeaderBoardCategory& category);
  void OnAllianceData();
  void OnUserData();
  template <class Data>
  void Show(const std::shared_ptr<Data>& own, const std::vector<Data>& ranking,
            std::shared_ptr<Data> RankComponentData::*member);
  // Static, as it needs only the row: the handlers stored in the rows hold no pointer to this
  // window.
  static void OnRowClicked(const RankComponentData& row);

  Ref<engine::Text> title;
  Ref<engine::Text> kingdom;
  Ref<engine::Text> key1;
  Ref<engine::Text> myRank;
  Ref<TableView> itemTable;
};

REGISTER_WINDOW(RankDetailUIMediator);

void RankDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(title, "p_text_title")).Size(900, 640).Sample([] {
    return RankDetailParameter{.title = Utils::I18N("leaderboard_solo_battle"),
                               .category = LeaderBoardModule::USER_BATTLE_POWER,
                               .type = LeaderBoardType::World};
  });
  Pane titles = window.Row();
  titles.Column().Size(4, 0);  // the list's frame
  titles.Text("id_rank").Name("p_text_rank").Size(100, 0).Centered();
  titles.Text(BIND(kingdom, "p_text_zone"), "id_zone").Size(110, 0).Centered();
  titles.Text("id_name").Name("p_text_info");
  titles.Text(BIND(key1, "p_text_key_1")).Size(210, 0).AlignRight();
  titles.Column().Size(20, 0);
  window.List<RankDetailItemComponent>(BIND(itemTable, "p_item_table"))
      .Empty("id_no_rankings_yet_tip")
      .Awaited();
  window.CardRow().Text(BIND(myRank, "p_text_my_rank")).Bold().Centered();
}

void RankDetailUIMediator::OnOpen(const RankDetailParameter& given) {
  // Both events are subscribed to, because it depends on the category which of them follows the
  // answer. This has to happen before Request().
  Listen().Event(LeaderBoardEvent::ALLIANCE_RANK_DATA_READY, &Self::OnAllianceData);
  Listen().Event(LeaderBoardEvent::USER_RANK_DATA_READY, &Self::OnUserData);
  title->SetText(given.title);
  SetVisible(kingdom, given.type == LeaderBoardType::World);
  const LeaderBoardCategory* category = LeaderBoardModule::FindCategory(given.category);
  // An unknown category leaves this heading empty, and Request() then sends nothing.
  key1->SetText(category ? Utils::I18N(category->valueKey) : "");
  // Empty until the answer is read, so that the window does not call the player unranked too
  // early.
  myRank->SetText("");
  Request();
}

/// The answer to a ranking that was closed again may still be on its way: it is none of this one's.
void RankDetailUIMediator::Request() {
  if (const LeaderBoardCategory* category = LeaderBoardModule::FindCategory(Given().category)) {
    // The kind is captured by value, as the lambda runs only when the answer arrives. Reading the
    // answer in the module raises the event that fills the list.
    SendQuestion(*category).Then(
        this, [isOfAlliances = category->isOfAlliances](const BaseServiceResponse& response) {
          isOfAlliances ? Boards().OnAllianceRequestResponse(true, response)
                        : Boards().OnUserRequestResponse(true, response);
        });
  }
}

SentRequest RankDetailUIMediator::SendQuestion(const LeaderBoardCategory& category) {
  const bool isOfKingdom = Given().type == LeaderBoardType::Kingdom;
  // Alliances and players share wire keys, so the key alone does not tell the server which is
  // meant; the choice of request does. USER_BATTLE_POWER for the world becomes
  // SendGetUserRankForGlobalRequest with "battle_power", and ALLIANCE_BATTLE_POWER sends the same
  // key through the alliance request.
  if (category.isOfAlliances) {
    return isOfKingdom ? Boards().SendGetAllianceRankRequest(category.wireKey, itemTable)
                       : Boards().SendGetAllianceRankForGlobalRequest(category.wireKey, itemTable);
  }
  return isOfKingdom ? Boards().SendGetUserRankRequest(category.wireKey, itemTable)
                     : Boards().SendGetUserRankForGlobalRequest(category.wireKey, itemTable);
}

void RankDetailUIMediator::OnAllianceData() {
  Show(Boards().MyAllianceData(), Boards().AllianceDataList(), &RankComponentData::alliancData);
}

void RankDetailUIMediator::OnUserData() {
  Show(Boards().MyRankData(), Boards().UserDataList(), &RankComponentData::userData);
}

// The pointer to member names the field of the row that receives the data. The other one stays
// null, and by this the cell and OnRowClicked tell alliances from players.
template <class Data>
void RankDetailUIMediator::Show(const std::shared_ptr<Data>& own, const std::vector<Data>& ranking,
                                std::shared_ptr<Data> RankComponentData::*member) {
  // Without an own place the pointer is null, which is a normal case and shown as not ranked. An
  // empty ranking still sets this text.
  myRank->SetText(own ? Utils::I18N("id_your_rank_num", "0", own->rank) : Utils::I18N("id_not_ranked"));
  std::vector<RankComponentData> rows;
  for (const Data& place : ranking) {
    RankComponentData& row = rows.emplace_back();
    // Each row gets its own copy, so it stays valid when the module replaces its list with the
    // next ranking.
    row.*member = std::make_shared<Data>(place);
    row.type = Given().type;
    row.category = Given().category;
    // The row is already in the list at this point, hence the minus one: the first gets 0, the
    // third 2.
    row.order = static_cast<int32_t>(rows.size()) - 1;
    row.OnItemClickedHandler = &Self::OnRowClicked;
  }
  itemTable->SetItems(rows);
}

void RankDetailUIMediator::OnRowClicked(const RankComponentData& row) {
  if (row.alliancData) {
    // The lambda holds the row by reference, so it must run before this handler returns.
    ComeBackAfter([&row] { Open<ViewAllianceUIMediator>({.AllianceId = row.alliancData->alliance_id}); });
  } else if (row.userData) {
    // Copies the player into the card's parameter, so the card does not depend on the row. The
    // category goes along to give the card the same caption and score as the ranking.
    Open<LeaderBoardPlayerDetailsUIMediator>({.userData = *row.userData, .category = row.category});
  }
}
