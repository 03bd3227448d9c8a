// The leaders of the player's kingdom (LeaderBoardKindomUIMediator) and of all kingdoms
// (LeaderBoardWorldUIMediator): a tile for each category, which opens its ranking.
#include "framework/assets/custom_icon_loader.h"
#include "game/base/economy_events.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/throne/leaderboards/parameters.h"
#include "game/ui/kit.h"
#include "net/requests/rank.h"

// Shows the leading alliance or player of each category as tiles, on one board for the player's
// kingdom and one for all kingdoms. On opening, a board first listens for the answer and for the
// module's event, then sends its request. The answer passes through OnOverview into the module,
// whose event leads back to ShowTiles, which reads the leaders from the module's maps and feeds
// the grid. Both boards share that one module state, so a flag marks the answer a board has asked
// for itself. A tile with a leader opens the full ranking of its category; one without ignores
// clicks.
struct BoardItemComponentData {
  LeaderBoardType type = LeaderBoardType::Kingdom;
  std::string title;
  std::string category;
  // Needed besides the two pointers: when both are null, it alone decides which of the two empty
  // pictures is shown.
  bool isOfAlliances = false;
  // The leader; neither when nobody has a place.
  std::shared_ptr<AllianceBoardData> allianceData;
  std::shared_ptr<UserBoardData> userData;
};

class LeaderBoardItemComponent : public Part<BoardItemComponentData> {
 public:
  using Self = LeaderBoardItemComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  // In the order of the four stacks that Describe adds to the pictures pane; keep the two in step.
  enum class Picture { Banner, Avatar, NoAlliance, NoPlayer };

  void OnFeed(const BoardItemComponentData& tile) override;
  void OnSlotClicked();
  // Reads Item(), so there must be one: OnSlotClicked checks HasItem() first, and OnFeed relies on
  // Item() already being the tile that it is fed.
  bool HasLeader() const { return Item().allianceData || Item().userData; }

  Ref<engine::Text> categoryTitle;
  Ref<StateSwitch> _picture;
  Ref<AllianceSymbol> allianceBanner;
  Ref<engine::Image> playerAvatar;
  Ref<engine::Text> itemName;
  Ref<engine::Text> noRankYet;
  Ref<engine::Text> kingdomName;
};

class LeaderBoardBaseUIMediator : public Window<> {
 public:
  using Self = LeaderBoardBaseUIMediator;
  static void Describe(WindowDescription<Self>& window);

 protected:
  explicit LeaderBoardBaseUIMediator(LeaderBoardType type) : leaderBoardType(type) {}

  void OnOpen() override;
  // The two boards override this and RequestData; OnOpen calls both once the event is subscribed
  // to.
  virtual void UpdateTitle() {}
  virtual void RequestData() {}

  /// For the answer to the board's own request.
  void OnOverview(bool ok, const BaseServiceResponse& response);
  static LeaderBoardModule& Boards() { return ModuleManager::Instance().RetrieveModule<LeaderBoardModule>(); }

  Ref<engine::Text> title;
  Ref<PartList> grid;

 private:
  void ShowTiles();

  LeaderBoardType leaderBoardType;
  // True only while OnOverview has the module read the answer, so that ShowTiles can tell its own
  // event from one caused by the other board.
  bool _isOwnAnswer = false;
};

class LeaderBoardKindomUIMediator : public LeaderBoardBaseUIMediator {
 public:
  using Self = LeaderBoardKindomUIMediator;
  LeaderBoardKindomUIMediator() : LeaderBoardBaseUIMediator(LeaderBoardType::Kingdom) {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateTitle() override { title->SetText(Utils::I18N("id_uppercase_leaderboards")); }
  void RequestData() override { Boards().SendGetAllRankRequest(grid); }
  void OnWorldBoardClicked() { Open<LeaderBoardWorldUIMediator>(); }

  Ref<engine::Button> worldBoardBtn;
  Ref<engine::Text> buttonLabel;
};

class LeaderBoardWorldUIMediator : public LeaderBoardBaseUIMediator {
 public:
  using Self = LeaderBoardWorldUIMediator;
  LeaderBoardWorldUIMediator() : LeaderBoardBaseUIMediator(LeaderBoardType::World) {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateTitle() override { title->SetText(Utils::I18N("id_uppercase_all_kingdoms")); }
  void RequestData() override { Boards().SendGetAllRankForGlobalRequest(grid); }

  Ref<engine::Text> refreshTime;
};

REGISTER_PART(LeaderBoardItemComponent);
REGISTER_WINDOW(LeaderBoardKindomUIMediator);
REGISTER_WINDOW(LeaderBoardWorldUIMediator);

// ---- A tile ----

void LeaderBoardItemComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card().OnClick(&Self::OnSlotClicked).Centered();
  card.Text(BIND(categoryTitle, "p_text_title")).Bold();
  // All four pictures fit into the height of 108, the tallest being 104, whichever of them is
  // shown.
  Pane pictures = card.States(BIND(_picture)).Size(0, 108);
  pictures.Stack().Part(BIND(allianceBanner, "p_alliance_banner")).Size(78, 104).At(Edge::Middle, {});
  pictures.Stack().Image(BIND(playerAvatar, "p_player_avatar")).Size(104, 104).At(Edge::Middle, {});
  pictures.Stack().Image("sp_board_no_alliance").Size(104, 104).At(Edge::Middle, {});
  pictures.Stack().Image("sp_portrait_no_chief").Size(104, 104).At(Edge::Middle, {});
  // The name and the text for an unranked category lie in the same place; OnFeed makes exactly one
  // of them visible.
  Pane names = card.Stack().Size(0, 28);
  names.Text(BIND(itemName, "p_text_name"));
  names.Text(BIND(noRankYet, "p_text_no_rank"), "id_not_ranked");
  card.Text(BIND(kingdomName, "p_text_kingdom")).Small();
}

void LeaderBoardItemComponent::OnFeed(const BoardItemComponentData& tile) {
  categoryTitle->SetText(tile.title);
  SetVisible(itemName, HasLeader());
  SetVisible(noRankYet, !HasLeader());
  // Stays 0 without a leader, but is not shown then, as the text below becomes empty.
  int32_t kid = 0;
  if (const auto& alliance = tile.allianceData) {
    _picture->Show(Picture::Banner);
    allianceBanner->SetSymbol(alliance->symbol_code);
    // The tag RTB and the name Round Table give "[RTB]Round Table".
    itemName->SetText("[" + alliance->tag + "]" + alliance->name);
    kid = alliance->kid;
  } else if (const auto& player = tile.userData) {
    _picture->Show(Picture::Avatar);
    CustomIconLoader::Instance().RequestCustomIcon(playerAvatar.Get(), player->ImagePath(), player->icon);
    itemName->SetText(player->DisplayName());
    kid = player->kid;
  } else {
    _picture->Show(tile.isOfAlliances ? Picture::NoAlliance : Picture::NoPlayer);
  }
  SetVisible(kingdomName, tile.type == LeaderBoardType::World);
  // A leader from kingdom 12 gives "Z12". The text is also set without a leader, so that nothing
  // from an earlier feed stays on the tile.
  kingdomName->SetText(HasLeader() ? "Z" + std::to_string(kid) : "");
}

void LeaderBoardItemComponent::OnSlotClicked() {
  // HasItem() has to come first, since HasLeader() reads the item.
  if (HasItem() && HasLeader()) {
    // Hands on the category's key and not its wire key: "battle_power" stands for both alliances
    // and players, while the key names one category. The type keeps the ranking within the same
    // kingdom or world scope as the board.
    Open<RankDetailUIMediator>({.title = Item().title, .category = Item().category, .type = Item().type});
  }
}

// ---- The boards ----

void LeaderBoardBaseUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(title, "p_text_title")).Size(1080, 0);
  window.Repeat<LeaderBoardItemComponent>(BIND(grid, "p_grid"), 4);
}

void LeaderBoardBaseUIMediator::OnOpen() {
  // Subscribed before RequestData, so the listener is in place whenever the answer comes.
  Listen().Event(LeaderBoardEvent::ALL_RANK_DATA_READY, &Self::ShowTiles);
  UpdateTitle();
  RequestData();
}

void LeaderBoardBaseUIMediator::OnOverview(bool ok, const BaseServiceResponse& response) {
  // The flag has an effect only because the module raises its event within OnResponse; were the
  // event to come later, ShowTiles would return early and the board would stay without tiles.
  _isOwnAnswer = true;
  Boards().OnResponse(ok, response);
  _isOwnAnswer = false;
}

/// The module keeps one overview for both boards, and both may be open.
void LeaderBoardBaseUIMediator::ShowTiles() {
  // With the world board open above the kingdom board, the world's answer raises the event for
  // both. The kingdom board finds its flag unset here and keeps its tiles instead of showing the
  // world's leaders.
  if (!_isOwnAnswer) {
    return;
  }
  LeaderBoardModule& boards = Boards();
  // These two calls are made for their effect on the maps that are read below; the lists they
  // return are dropped.
  boards.GetAllianceBoardList();
  boards.GetUserBoardList();
  std::vector<BoardItemComponentData> tiles;
  for (size_t i = 0; i < LeaderBoardModule::Categories.size(); ++i) {
    const LeaderBoardCategory& category = LeaderBoardModule::Categories[i];
    BoardItemComponentData& tile = tiles.emplace_back();
    tile.type = leaderBoardType;
    // Titles are found by index, so the module's title list must have the length and order of
    // Categories.
    tile.title = boards.CategoryTitleList()[i];
    tile.category = category.key;
    tile.isOfAlliances = category.isOfAlliances;
    if (category.isOfAlliances) {
      // Alliances and players share wire keys such as "battle_power", so the kind of the category
      // has to choose the map. A null leader is passed on as it is and makes the tile show that
      // nobody is ranked.
      tile.allianceData = boards.AlliancDataMap().Get(category.wireKey);
    } else {
      tile.userData = boards.UserDataMap().Get(category.wireKey);
    }
  }
  grid->SetItems(tiles);
}

void LeaderBoardKindomUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<LeaderBoardBaseUIMediator>();
  window.In("p_grid").Size(0, 420);  // also while the server is asked
  window.Foot()
      .Button(BIND(worldBoardBtn, "p_btn_world"), "id_uppercase_all_kingdoms", &Self::OnWorldBoardClicked)
      .Caption(BIND(buttonLabel, "p_text_world"));
}

void LeaderBoardKindomUIMediator::OnOpen() {
  // Each board listens for its own type of answer, and does so before the base's OnOpen, which
  // sends the request.
  Listen().Answer<RankGetAllRankParameter>(&Self::OnOverview);
  LeaderBoardBaseUIMediator::OnOpen();
}

void LeaderBoardWorldUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<LeaderBoardBaseUIMediator>();
  window.In("p_grid").Size(0, 484);
  window.Text(BIND(refreshTime, "p_text_refresh_time")).Small().Centered();
}

void LeaderBoardWorldUIMediator::OnOpen() {
  const int64_t now = ServerTime::Now();
  // Cuts the time down to midnight and adds half a day. With a day of 86400 seconds, 200000
  // becomes 172800 and then 216000. This noon may already have passed, which does not matter, as
  // only hour and minute are shown.
  const int64_t noon = now - now % Utils::ONE_DAY_IN_SECONDS + Utils::ONE_DAY_IN_SECONDS / 2;  // UTC
  refreshTime->SetText(
      Utils::I18N("id_refreshes_daily_12", "0", Utils::UnixTimeStmapToFormattedTime(noon, "HH:mm")));
  Listen().Answer<RankGetAllRankForGlobalParameter>(&Self::OnOverview);
  LeaderBoardBaseUIMediator::OnOpen();
}
