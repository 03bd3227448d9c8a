// ThroneStatusUIMediator: who rules, how long the throne is safe or has to be held, its battles and its
// chiefs.
#include <algorithm>

#include "data/config/lord.h"
#include "data/db/alliance.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/tile_type.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/throne/parameters.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/ui/kit.h"
#include "net/requests/kingdom_war.h"
#include "util/ui/ui_utils.h"

/// A line of the throne's log.
struct WarHistroyData {
  int64_t time = 0;  // server seconds
  std::string key;   // what has happened
  // Filled into the log text by position: the first value replaces placeholder 0, the second
  // placeholder 1.
  std::vector<std::string> param;

  static WarHistroyData Of(const Json& entry);
};

/// A chief as he was when he was crowned.
struct ChiefHistroyData {
  std::string king_name;
  std::string king_alliance_tag;
  // Running number of the reign; the list is sorted by it, highest first.
  int32_t king_index = 0;
  std::string king_portrait;  // a row of LordProfileConfig
  std::string king_icon;      // his own picture
  int64_t time = 0;           // server seconds
  // Not part of the server's answer: ShowChiefs sets it on the first entry after sorting.
  bool isCurrent = false;

  static ChiefHistroyData Of(const Json& entry);
  std::string ImagePath() const;
};

// One row of the battle list: the time above a coloured sentence chosen by the entry's key.
class ThroneWarRecordItemCell : public ListCell<WarHistroyData> {
 public:
  using Self = ThroneWarRecordItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const WarHistroyData& entry) override;

  Ref<engine::Text> _time;
  Ref<engine::Text> _description;
};

// One row of the chief list, with an extra frame laid over the card of the current chief.
class ThroneChiefRecordItemCell : public ListCell<ChiefHistroyData> {
 public:
  using Self = ThroneChiefRecordItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ChiefHistroyData& chief) override;

  Ref<engine::Image> _currentSlot;
  Ref<engine::Image> _portrait;
  Ref<engine::Text> _number;
  Ref<engine::Text> _date;
  Ref<engine::Text> _alliance;
};

class ThroneStatusUIMediator : public Window<ThroneStatusParameter> {
 public:
  using Self = ThroneStatusUIMediator;
  // The values double as tab indexes and travel as plain ints in the window's parameter, so they
  // must follow the order in which Describe adds the pages.
  enum class ThroneStatusPage { Occupant = 0, WarHistory = 1, ChiefHistory = 2 };
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ThroneStatusParameter& given) override;
  void OnShow() override;
  void OnPageSelected(int index);
  void ShowOccupant();
  void ShowBattles(const BaseServiceResponse& response);
  void ShowChiefs(const BaseServiceResponse& response);
  // Refreshes the state and countdown on the left; runs on opening, every second and whenever the
  // wonder table changes.
  void Tick();
  // Looks the throne up anew on each call, by the kingdom of the tapped tile, so no stale object
  // is kept. May be null, and needs a tile in the parameter.
  std::shared_ptr<WonderData> Wonder() const {
    return ModuleRefer::WonderModule().GetWonder(Given().Tile->kid);
  }

  Ref<engine::Image> _picture;
  Ref<engine::Text> _status;
  Ref<engine::Text> _time;
  // Read from the label itself on opening, because Tick recolours that label during a fight.
  engine::Color _peaceColor;  // of the time, while nobody fights
  Ref<TabPages> _tabs;
  Ref<engine::SceneObject> _occupant;
  Ref<engine::SceneObject> _noOccupant;
  Ref<engine::Image> _portrait;
  Ref<engine::Text> _playerName;
  Ref<AllianceSymbol> _banner;
  Ref<engine::Text> _allianceName;
  Ref<engine::SceneObject> _warHistory;
  Ref<TableView> _battles;
  Ref<engine::SceneObject> _chiefHistory;
  Ref<TableView> _chiefs;
};

REGISTER_PART(ThroneWarRecordItemCell);
REGISTER_PART(ThroneChiefRecordItemCell);
REGISTER_WINDOW(ThroneStatusUIMediator);

// ---- What the server tells ----

WarHistroyData WarHistroyData::Of(const Json& entry) {
  WarHistroyData data{.time = entry["time"].AsLong(), .key = entry["key"].AsText()};
  // Keeps the server's order, since the values are later picked by position.
  for (const Json& value : entry["param"].Items()) {
    data.param.push_back(value.AsText());
  }
  return data;
}

ChiefHistroyData ChiefHistroyData::Of(const Json& entry) {
  return {.king_name = entry["king_name"].AsText(),
          .king_alliance_tag = entry["king_alliance_tag"].AsText(),
          .king_index = entry["king_index"].AsInt(),
          .king_portrait = entry["king_portrait"].AsText(),
          .king_icon = entry["king_icon"].AsText(),
          .time = entry["time"].AsLong()};
}

std::string ChiefHistroyData::ImagePath() const {
  // A portrait id without a config row yields an empty path; the icon loader still gets the
  // chief's own picture beside it.
  const auto* profile = ConfigRefer::LordProfileConfig().Find(king_portrait);
  return profile ? profile->Image : "";
}

// ---- The lists ----

void ThroneWarRecordItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 84).Card().On("sp_card_dark").Spacing(0);
  card.Text(BIND(_time, "p_text_time")).Small();
  card.Text(BIND(_description, "p_text_description"));
}

void ThroneWarRecordItemCell::OnFeed(const WarHistroyData& entry) {
  struct Kind {
    const char* key;
    const char* text;
    const char* color;
  };
  // Each known key brings its sentence and colour: green for wins, reinforcements and taking hold,
  // red for defeats and leaving. A new kind of entry needs a row here to show any text.
  static constexpr Kind kinds[] = {{"battle_win", "throne_log_attack_success", ColorConstant::TEXT_GREEN},
                                   {"battle_lost", "throne_log_attack_fail", ColorConstant::TEXT_RED},
                                   {"reinforce", "throne_log_reinforce", ColorConstant::TEXT_GREEN},
                                   {"hold", "throne_log_first", ColorConstant::TEXT_GREEN},
                                   {"leave", "throne_log_abandon", ColorConstant::TEXT_RED}};
  // Entries carry differing numbers of values. With a single one, place 1 gives an empty string
  // instead of reading past the end.
  const auto param = [&entry](size_t place) { return place < entry.param.size() ? entry.param[place] : ""; };
  _time->SetText(Utils::UnixTimeStmapToFormattedTime(entry.time, Utils::FORMAT_YYYYMMDD_HHMMSS));
  // The keys are C strings but the one searched for is a std::string, so the comparison is by
  // content and not by address. An unknown key reaches the end of the table and leaves the
  // description blank, with the time still shown.
  const auto* kind = std::ranges::find(kinds, entry.key, &Kind::key);
  _description->SetText(
      kind == std::end(kinds)
          ? ""
          : UIUtils::Colorful(Utils::I18N(kind->text, "0", param(0), "1", param(1)), kind->color));
}

void ThroneChiefRecordItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 92).CardRow();
  card.Cover(BIND(_currentSlot, "p_slot_current"), "sp_card_on");
  card.Image(BIND(_portrait, "p_icon_portrait")).Size(72, 72);
  Pane names = card.Column().Spacing(0);
  names.Text(BIND(_alliance, "p_text_alliance")).Bold();
  names.Text(BIND(_date, "p_text_date")).Small();
  card.Text(BIND(_number, "p_text_number")).AlignRight();
}

void ThroneChiefRecordItemCell::OnFeed(const ChiefHistroyData& chief) {
  // Set for every chief, on or off, so a cell fed a second time does not keep the frame of an
  // earlier one.
  SetVisible(_currentSlot, chief.isCurrent);
  CustomIconLoader::Instance().RequestCustomIcon(_portrait.Get(), chief.ImagePath(), chief.king_icon);
  _number->SetText(Utils::I18N("throne_log_chief_num", "0", chief.king_index));
  _date->SetText(Utils::I18N("throne_log_chief_date") +
                 Utils::UnixTimeStmapToFormattedTime(chief.time, Utils::FORMAT_YYYYMMDD));
  // Tag WLF and name Rook read as "[WLF] Rook".
  _alliance->SetText("[" + chief.king_alliance_tag + "] " + chief.king_name);
}

// ---- The window ----

void ThroneStatusUIMediator::Describe(WindowDescription<Self>& window) {
  // The sample parameter stands on the throne of the player's own kingdom. If that row is absent,
  // the tile is still a valid object with default values, so the window does not close itself over
  // a null tile.
  window.Popup("id_uppercase_institute").Size(1060, 640).Sample([] {
    const auto tile = std::make_shared<KingdomMapDatabaseCell>();
    if (const auto throne = ModuleRefer::WonderModule().OwnnerDBConfig()) {
      tile->kid = throne->kid;
      tile->map_x = throne->map_x;
      tile->map_y = throne->map_y;
      tile->resource_type = static_cast<int32_t>(TileType::Wonder);
    }
    return ThroneStatusParameter{.Tile = tile};
  });
  auto [left, right] = window.Columns(2, 3);
  left.Stage().Grow().Image(BIND(_picture, "p_picture"));
  Pane state = left.Card();
  state.Heading(BIND(_status, "p_text_status")).Centered();
  state.Text(BIND(_time, "p_value_time")).Bold().Centered();
  // Pages are numbered in the order they are added below, and OnPageSelected casts that number to
  // ThroneStatusPage.
  Pane tabs = right.Tabs(BIND(_tabs, "p_toggle_group"), &Self::OnPageSelected);
  Pane occupant = tabs.Page("id_uppercase_occupant");
  Pane ruler = occupant.Column(BIND(_occupant, "p_occupant"));
  ruler.Space();
  ruler.Row().Centered().Image(BIND(_portrait, "p_icon_portrait")).Size(180, 180);
  ruler.Heading(BIND(_playerName, "p_text_player_name")).Centered();
  Pane alliance = ruler.CardRow();
  alliance.Part(BIND(_banner, "child_alliance_banner")).Size(60, 80);
  alliance.Text(BIND(_allianceName, "p_text_alliance")).Bold();
  ruler.Space();
  // Shares the page with the ruler's column; ShowOccupant switches on exactly one of the two.
  occupant.Text(BIND(_noOccupant, "p_text_no_occupant"), "throne_no_chief").Centered();
  Pane battles = tabs.Page("id_uppercase_war_history").Column(BIND(_warHistory, "p_page_war_history")).Grow();
  battles.List<ThroneWarRecordItemCell>(BIND(_battles, "p_war_table")).Empty("throne_log_no_battles");
  Pane chiefs =
      tabs.Page("id_uppercase_chief_history").Column(BIND(_chiefHistory, "p_page_chief_history")).Grow();
  chiefs.List<ThroneChiefRecordItemCell>(BIND(_chiefs, "p_chief_table")).Empty("throne_log_no_chiefs");
}

void ThroneStatusUIMediator::OnOpen(const ThroneStatusParameter& given) {
  if (!given.Tile) {
    // Nothing here works without a tile, since the throne is found through its kingdom. OnShow
    // repeats the check in case it still runs for a window that is closing.
    return CloseSelf();
  }
  ShowSprite(_picture, "sp_tile_throne");
  // Must precede the first Tick, which may already paint the label in the colour of a fight.
  _peaceColor = _time->GetColor();
  Listen().EverySecond(&Self::Tick);
  // Fills the labels at once instead of leaving them bare for the first second.
  Tick();
}

/// The throne tells its king, but not always his picture.
void ThroneStatusUIMediator::OnShow() {
  if (!Given().Tile) {
    return;
  }
  // The handlers are in place before a tab is selected, because selecting a history page sends the
  // request that they answer.
  ListenWhileShown().Success<KingdomWarGetBattleLogParameter>(&Self::ShowBattles);
  ListenWhileShown().Success<KingdomWarGetKingHistoryParameter>(&Self::ShowChiefs);
  ListenWhileShown().Answer<KingdomWarGetTitlesInfoParameter>([this] {
    // The answer may come after the player has turned to another page, so the occupant is redrawn
    // only while its tab is selected.
    if (_tabs->Selected<ThroneStatusPage>() == ThroneStatusPage::Occupant) ShowOccupant();
  });
  ListenWhileShown().On(DBRefer::WonderDatabase().OnChanged, [this] {
    if (_tabs->Selected<ThroneStatusPage>() == ThroneStatusPage::Occupant) ShowOccupant();
    // The state card stands beside the tabs and is visible with any of them, so it is refreshed
    // whichever page is open.
    Tick();
  });
  // OnPageSelected writes the chosen page back into this parameter, so showing the window again
  // returns to the page last viewed.
  _tabs->Select(Given().ThroneStatusPageIndex);
  const auto wonder = Wonder();
  const auto king = wonder ? DBRefer::UserInfoDatabase().FindCell(wonder->KingUid()) : nullptr;
  // Asked only when the king's row is there but lacks a portrait; the answer leads back to
  // ShowOccupant through the handler above.
  if (king && !king->HasPortraitIcon()) {
    SendRequest(KingdomWarGetTitlesInfoParameter(Given().Tile->kid), Lockable::Screen());
  }
}

/// The histories show when their answers come.
void ThroneStatusUIMediator::OnPageSelected(int index) {
  const KingdomMapDatabaseCell& tile = *Given().Tile;
  Given().ThroneStatusPageIndex = index;
  // Both histories are hidden first, so an earlier list does not pass for the new one while its
  // request is under way. ShowBattles and ShowChiefs switch their own page on again.
  _warHistory->SetActive(false);
  _chiefHistory->SetActive(false);
  switch (static_cast<ThroneStatusPage>(index)) {
    case ThroneStatusPage::Occupant:
      return ShowOccupant();
    case ThroneStatusPage::WarHistory:
      // The battle log is asked for by the exact position of the tile, the history of kings by
      // kingdom alone.
      SendRequest(KingdomWarGetBattleLogParameter(tile.kid, tile.map_x, tile.map_y), Lockable::Screen());
      return;
    case ThroneStatusPage::ChiefHistory:
      SendRequest(KingdomWarGetKingHistoryParameter(tile.kid), Lockable::Screen());
      return;
  }
}

void ThroneStatusUIMediator::ShowOccupant() {
  const auto wonder = Wonder();
  // A throne that is not loaded and one whose king uid is 0 look the same here: the text for no
  // chief is shown.
  const bool hasKing = wonder && wonder->KingUid() > 0;
  _occupant->SetActive(hasKing);
  _noOccupant->SetActive(!hasKing);
  if (!hasKing) {
    return;
  }
  _playerName->SetText(ModuleRefer::WonderModule().GetKingDisplayText(wonder.get(), true).value_or(""));
  // The name above does not depend on this row, so it can show before the king's user data has
  // come.
  if (const auto king = DBRefer::UserInfoDatabase().FindCell(wonder->KingUid())) {
    CustomIconLoader::Instance().RequestCustomIcon(_portrait.Get(), king->ImagePath(), king->icon);
  }
  const auto alliance = DBRefer::AllianceDatabase().FindCell(wonder->KingAllianceId());
  // A king may have no alliance, or one whose row is not loaded; banner and name are then hidden
  // together.
  SetVisible(_banner, alliance != nullptr);
  SetVisible(_allianceName, alliance != nullptr);
  if (alliance) {
    _banner->SetSymbol(alliance->symbol_code);
    _allianceName->SetText(alliance->NameWithAcronym());
  }
}

void ThroneStatusUIMediator::ShowBattles(const BaseServiceResponse& response) {
  std::vector<WarHistroyData> entries;
  for (const Json& entry : response.payload["list"].Items()) {
    entries.push_back(WarHistroyData::Of(entry));
  }
  // Newest first. The sort is stable, so battles of the same second stay in the order in which the
  // server listed them.
  std::ranges::stable_sort(entries, std::greater(), &WarHistroyData::time);
  _warHistory->SetActive(true);
  _battles->SetItems(entries);
}

void ThroneStatusUIMediator::ShowChiefs(const BaseServiceResponse& response) {
  std::vector<ChiefHistroyData> chiefs;
  for (const Json& entry : response.payload["list"].Items()) {
    chiefs.push_back(ChiefHistroyData::Of(entry));
  }
  // Compares the reign's number first and the time only between equal numbers: (3, 100), (4, 50),
  // (4, 80) become (4, 80), (4, 50), (3, 100).
  std::ranges::stable_sort(chiefs, std::greater(), [](const ChiefHistroyData& chief) {
    return std::pair(chief.king_index, chief.time);
  });
  // The highest reign now stands first and is taken for the ruling chief. The check matters
  // because front() on an empty vector is undefined.
  if (!chiefs.empty()) {
    chiefs.front().isCurrent = true;
  }
  _chiefHistory->SetActive(true);
  _chiefs->SetItems(chiefs);
}

void ThroneStatusUIMediator::Tick() {
  const WonderModule& module = ModuleRefer::WonderModule();
  const auto wonder = Wonder();
  if (!wonder) {
    return;
  }
  if (wonder->state() == ContestedSite::State::protecte) {
    _status->SetText(Utils::I18N("id_protected_status"));
    // Undoes the colour that a preceding fight may have left on the label.
    _time->SetColor(_peaceColor);
    _time->SetText(module.GetProtectedTimeDisplayText(wonder.get()));
    SetVisible(_time, true);
  } else if (wonder->state() == ContestedSite::State::fighting) {
    // Possession is judged by the alliance, not by the player. Without a holder there is nothing
    // to count down, so the time is hidden until someone takes the throne or protection begins.
    const bool isHeld = wonder->OwnerAllianceId() > 0;
    _status->SetText(Utils::I18N(isHeld ? "id_challenge_status" : "id_unoccupied"));
    SetVisible(_time, isHeld);
    if (isHeld) {
      _time->SetText(module.GetOccupyRemainTimeDisplayText(wonder.get()));
      _time->SetColor(module.GetOccupyTimeDisplayColor(wonder.get()));
    }
  }
}
