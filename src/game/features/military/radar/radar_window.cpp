// RadarMainUIMediator: whoever marches on the player's city, the most dangerous first.
#include "data/config/fallen_knight.h"
#include "data/config/lord.h"
#include "data/config/npc.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/data_utils.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/activity/rebels/rebel_module.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/military/radar/parameters.h"
#include "game/features/military/radar/radar_module.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/pvp.h"

namespace {

using Entries = std::vector<std::shared_ptr<RadarInfoItemData>>;

// The order is shared by the table in StyleOf and the bars in RadarInfoTableCell::Describe, which
// are both picked by this value. A new look needs its place in all three.
enum class Look { Attack, ResourceHelp, Reinforcement };

// Folds the many kinds of march into the three looks of a row. A kind without a look gives
// nullopt, and its row then has no action text and neither button.
std::optional<Look> LookOf(MarchDatabaseCell::EnumType type) {
  switch (type) {
    case MarchDatabaseCell::EnumType::attack:
    case MarchDatabaseCell::EnumType::scout:
    case MarchDatabaseCell::EnumType::rally:
    case MarchDatabaseCell::EnumType::rally_attack:
      return Look::Attack;
    case MarchDatabaseCell::EnumType::trade:
      return Look::ResourceHelp;
    case MarchDatabaseCell::EnumType::reinforce:
    case MarchDatabaseCell::EnumType::build:
      return Look::Reinforcement;
    default:
      return std::nullopt;
  }
}

struct LookStyle {
  // Key of a text, translated when shown.
  const char* action;
  engine::Color color;
};

const LookStyle& StyleOf(Look look) {
  static const LookStyle styles[] = {{"id_attacking", {0.8f, 0, 0, 1}},
                                     {"id_resource_support", {0, 0.5f, 0, 1}},
                                     {"id_reinforcements", {0.05f, 0.35f, 0.8f, 1}}};
  return styles[static_cast<size_t>(look)];
}

// The sub type refines attacks only: one of sub type rally reads "id_rally", while a reinforcement
// of the same sub type keeps "id_reinforcements".
const char* ActionOf(const RadarInfoItemData& entry, Look look) {
  if (look == Look::Attack && entry.sub_type == MarchDatabaseCell::EnumSubType::scout) {
    return "id_recon";
  }
  const bool isRally = entry.sub_type == MarchDatabaseCell::EnumSubType::rally;
  return look == Look::Attack && isRally ? "id_rally" : StyleOf(look).action;
}

/// The highest wave of rebels among the entries; -1 without any.
int64_t GetNPCMonster(const Entries& entries) {
  int64_t wave = -1;
  for (const auto& entry : entries) {
    if (RebelUtils::IsRebel(entry->uid)) {
      wave = std::max(wave, entry->uid - UserInfoDatabaseCell::NPC_BASE_UID);
    }
  }
  return wave;
}

}  // namespace

// One row of the list. OnFeed fills in what stays fixed for an entry; UpdateProgress repeats every
// second for the bar and the remaining time.
class RadarInfoTableCell : public ListCell<RadarInfoItemData> {
 public:
  using Self = RadarInfoTableCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const RadarInfoItemData& entry) override;
  void ShowSender(const RadarInfoItemData& entry);
  void ShowAction(const RadarInfoItemData& entry);
  void UpdateProgress();
  void OnSlotClick();
  void OnRepatriateClick();
  void OnIngoreClick();

  Ref<engine::Image> _iconAvatar;
  Ref<engine::Text> _nameText;
  Ref<engine::Text> _actionText;
  Ref<engine::SceneObject> _target;
  Ref<engine::Text> _coordText;
  Ref<StateSwitch> _bars;  // in the order of Look
  Ref<engine::Slider> _attackProgress;
  Ref<engine::Slider> _resProgress;
  Ref<engine::Slider> _reinforceProgress;
  Ref<engine::Text> _progressText;
  Ref<engine::Button> _repatriateButton;
  Ref<engine::Button> _ignoreButton;
};

REGISTER_PART(RadarInfoTableCell);

void RadarInfoTableCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 116).CardRow().Name("p_btn_slot").OnClick(&Self::OnSlotClick);
  card.Image(BIND(_iconAvatar, "p_icon_avater")).Size(84, 84);
  Pane who = card.Column().Share(3);
  who.Text(BIND(_nameText, "p_text_player_name")).Bold();
  who.Text(BIND(_actionText, "p_text_action")).Bold();
  Pane way = card.Column().Share(4);
  Pane target = way.Row(BIND(_target));
  target.Text("id_target").Fit();
  target.Text(BIND(_coordText, "p_value_coord"));
  Pane progress = way.Stack().Size(0, 36);
  // Just one of the three bars shows at a time. They must be added in the order of Look, because
  // ShowAction picks one by that value.
  Pane bars = progress.States(BIND(_bars));
  bars.Bar(BIND(_attackProgress)).On("sp_bar_red");
  bars.Bar(BIND(_resProgress)).On("sp_bar_green");
  bars.Bar(BIND(_reinforceProgress)).On("sp_bar_blue");
  progress.Text(BIND(_progressText, "p_progress_bar_value")).Centered().Light();
  card.Button(BIND(_repatriateButton, "p_btn_repatriate"), "id_uppercase_send_back",
              &Self::OnRepatriateClick);
  card.Button(BIND(_ignoreButton, "p_btn_ignore"), "id_uppercase_ignore", &Self::OnIngoreClick);
}

void RadarInfoTableCell::OnFeed(const RadarInfoItemData& entry) {
  ShowSender(entry);
  ShowAction(entry);
  // Either coordinate below 0 means that the target isn't given, and its whole line is hidden.
  const bool hasTarget = entry.to_x >= 0 && entry.to_y >= 0;
  SetVisible(_target, hasTarget);
  _coordText->SetText(Format("X:{0} Y:{1}", entry.to_x, entry.to_y));
  // Called once directly, so that a new row doesn't stand without its time until the first tick.
  UpdateProgress();
  Listen().EverySecond(&Self::UpdateProgress);
}

void RadarInfoTableCell::ShowSender(const RadarInfoItemData& entry) {
  const auto* wave = RebelUtils::GetRebelConfigCell(entry.uid);
  // A sender counts as a rebel only if both his wave and the wave's npc are in the config. If one
  // is missing, he is shown like a player.
  if (const auto* npc = wave ? wave->NpcId2Cell() : nullptr) {
    CustomIconLoader::Instance().RequestCustomIcon(_iconAvatar.Get(), npc->Image, entry.icon);
    _nameText->SetText(Utils::I18N(npc->Name, "0", wave->Level));
    return;
  }
  // The config's keys are texts, so the portrait's number is converted. An unknown portrait gives
  // an empty image name, with the entry's own icon still passed along.
  const auto* profile = ConfigRefer::LordProfileConfig().Find(std::to_string(entry.portrait));
  CustomIconLoader::Instance().RequestCustomIcon(_iconAvatar.Get(), profile ? profile->Image : "",
                                                 entry.icon);
  // With the acronym ABC and the name Rook this shows "[ABC]Rook"; without an alliance acronym the
  // brackets are left out.
  _nameText->SetText(entry.acronym.empty() ? entry.name : Format("[{0}]{1}", entry.acronym, entry.name));
}

void RadarInfoTableCell::ShowAction(const RadarInfoItemData& entry) {
  const auto look = LookOf(entry.type);
  _actionText->SetText(look ? Utils::I18N(ActionOf(entry, *look)) : "");
  if (look) {
    _bars->Show(*look);
    _actionText->SetColor(StyleOf(*look).color);
  }
  // An empty look equals none of the values, so a kind without a look hides both buttons. Once
  // ignored, an attack loses its button as well.
  SetVisible(_ignoreButton, look == Look::Attack && !entry.mark_ignore);
  // Marches of the kind build share the look of reinforcements, so the sub type decides too
  // whether there are troops to send back.
  SetVisible(_repatriateButton,
             look == Look::Reinforcement && entry.sub_type == MarchDatabaseCell::EnumSubType::reinforce);
}

void RadarInfoTableCell::UpdateProgress() {
  const RadarInfoItemData& entry = Item();
  // All three get the same value, which saves asking which of them is shown.
  for (const auto& bar : {_attackProgress, _resProgress, _reinforceProgress}) {
    // When the arrival time is to stay hidden the bar must not betray it either: it stays at 0,
    // and a general tip replaces the countdown.
    bar->SetValue(entry.IsShowTime() ? entry.PastPercent() : 0);
  }
  _progressText->SetText(
      entry.IsShowTime() ? Utils::I18N("id_arriving_in_num", "0", Utils::FormatSimpleTime(entry.LeftTime()))
                         : Utils::I18N("watchtower_incoming_tip"));
}

void RadarInfoTableCell::OnSlotClick() {
  // Hands over a copy, so the details keep their entry even when the list is reloaded or the entry
  // removed.
  Open<RadarDetailUIMediator>({.data = std::make_shared<RadarInfoItemData>(Item())});
}

void RadarInfoTableCell::OnRepatriateClick() {
  // The row may just have passed to another march, which MarkMoved has marked. Unless IsSeen
  // agrees, no troops are sent back on this tap.
  if (Item().moved.IsSeen("toast_radar_list_changed")) {
    ModuleRefer::RadarModule().SendRepatriateRequest(Item().uid, Item().entity_id, _repatriateButton);
  }
}

void RadarInfoTableCell::OnIngoreClick() {
  const RadarInfoItemData& entry = Item();
  // A rally belongs to an alliance and is named by the alliance's id and its own; every other
  // kind, rally_attack included, is named by its sender and march.
  if (entry.type == MarchDatabaseCell::EnumType::rally) {
    ModuleRefer::RadarModule().SendIgnoreIncommingRally(entry.alliance_id, entry.entity_id, _ignoreButton);
  } else {
    ModuleRefer::RadarModule().SendIgnoreIncommingMarch(entry.uid, entry.entity_id, _ignoreButton);
  }
}

/// The waves of rebels, while some are on their way.
class RadarRebelInfo : public BaseComponent {
 public:
  using Self = RadarRebelInfo;
  static void Describe(WindowDescription<Self>& part);

  void UpdateTime();

 private:
  // Ticks from the moment of binding, independent of the list's events.
  void OnBound() override { Listen().EverySecond(&Self::UpdateTime); }
  void OnHelpAllyClick() { ModuleRefer::WarListModule().OpenWarList(); }

  Ref<engine::Text> _waveInfo;
  Ref<engine::Text> _nextWaveInfo;
};

REGISTER_PART(RadarRebelInfo);

void RadarRebelInfo::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading("event_fallen_knight_name");
  card.Text(BIND(_waveInfo, "p_text_rebel_wave")).Bold();
  card.Text(BIND(_nextWaveInfo, "p_text_next_wave"));
  card.Paragraph("event_fallen_knight_reinforce_tip");
  card.Button("id_uppercase_reinforce", &Self::OnHelpAllyClick).Name("p_btn_help_ally").Green();
}

void RadarRebelInfo::UpdateTime() {
  const int32_t wave = ModuleRefer::RebelModule().CurrentWave();
  // Without a current wave the texts stay as they were.
  if (wave == 0) {
    return;
  }
  // The number shown is one below the module's: a CurrentWave of 4 reads as wave 3.
  _waveInfo->SetText(Utils::I18N("event_fallen_knight_wave_num", "0", wave - 1));
  const int64_t left = ModuleRefer::RebelModule().WaveLeftTime();
  // A negative time hides the line about the next wave; at exactly 0 it still shows.
  SetVisible(_nextWaveInfo, left >= 0);
  _nextWaveInfo->SetText(Utils::I18N("event_fallen_knight_wave_timer_num", "0", left));
}

// Holds the list of entries and redraws it through UpdateUI whenever something changes. The
// server's list replaces everything; between two loads, entries are only marked as ignored or
// removed, when they arrive or are sent back.
class RadarMainUIMediator : public Window<> {
 public:
  using Self = RadarMainUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void Load();
  void Reload();
  void OnMarchChanged(const std::shared_ptr<MarchDatabaseCell>& march);
  void OnRallyChanged(const std::shared_ptr<RallyDatabaseCell>& rally);
  void OnListLoaded(const BaseServiceResponse& response);
  void OnRadarInfoIgnore(const RadarInfoIgnoreEvent& event);
  void OnSentBack(const BaseServiceResponse& response);
  template <class Test>
  void RemoveEntries(Test isGone);
  void RemoveArrived();
  void MarkMoved(const Entries& former);
  void UpdateUI();
  void OnIgnoreAllClick() { ModuleRefer::RadarModule().SendIgnoreAllIncommingMarch(_ignoreAllButton); }

  Ref<engine::SceneObject> _incoming;  // hidden until the server has said who comes
  Ref<TableView> _tableView;
  Ref<RadarRebelInfo> _rebelInfo;
  Ref<engine::Button> _ignoreAllButton;

  // Sorted by rank and arrival. The entries are shared pointers, so a copy of the list still
  // refers to the same entries.
  Entries _radarInfoList;
};

REGISTER_WINDOW(RadarMainUIMediator);

void RadarMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("watchtower_name");
  Pane row = window.Row().Grow();
  Pane incoming = row.Column(BIND(_incoming, "p_incoming")).Hidden().Share(3);
  incoming.List<RadarInfoTableCell>(BIND(_tableView, "p_item_table"))
      .Empty("watchtower_no_incoming_description");
  row.Part(BIND(_rebelInfo, "p_rebel_invasion_slot")).Hidden().Share(1);
  window.Foot().Button(BIND(_ignoreAllButton, "p_btn_ignore_all"), "id_uppercase_ignore_all",
                       &Self::OnIgnoreAllClick);
}

// All listeners are set before the first request, so a change that comes while it is under way
// leads to a reload.
void RadarMainUIMediator::OnOpen() {
  Listen().Event<RadarInfoIgnoreEvent>(&Self::OnRadarInfoIgnore);
  Listen().Event(EventConstant::ACTIVITY_REBEL_WAVE_CHAGNE, &Self::Reload);
  Listen().Success<PvpSendIncomingReinforceBackParameter>(&Self::OnSentBack);
  Listen().On(DBRefer::MarchDatabase().OnChanged, &Self::OnMarchChanged);
  Listen().On(DBRefer::RallyDatabase().OnChanged, &Self::OnRallyChanged);
  Listen().EverySecond(&Self::RemoveArrived);
  // Stays hidden until UpdateUI knows that there is something to ignore.
  SetVisible(_ignoreAllButton, false);
  Load();
}

// For the opening only: this request locks the screen, while later changes go through Reload. Both
// end in OnListLoaded.
void RadarMainUIMediator::Load() {
  ModuleRefer::RadarModule().SendGetIncomingMarchListRequest().Then(this, &Self::OnListLoaded);
}

/// By itself, so it locks nothing: the player may be sending back one after the other.
void RadarMainUIMediator::Reload() {
  SendQuietly(PvpGetIncomingMarchListParameter()).Then(this, &Self::OnListLoaded);
}

/// Somebody sets out for the city, or turns back.
void RadarMainUIMediator::OnMarchChanged(const std::shared_ptr<MarchDatabaseCell>& march) {
  const int64_t own = ModuleRefer::PlayerModule().Uid();
  // The player's marches to places of his own have him on both sides and are no reason to reload.
  if (march->opp_uid == own && march->uid != own) {
    Reload();
  }
}

/// A rally gathers against the player, or is called off.
void RadarMainUIMediator::OnRallyChanged(const std::shared_ptr<RallyDatabaseCell>& rally) {
  if (rally->opp_uid == ModuleRefer::PlayerModule().Uid()) {
    Reload();
  }
}

void RadarMainUIMediator::OnListLoaded(const BaseServiceResponse& response) {
  // An answer of another form leaves the list as it was. UpdateUI runs all the same, as it is what
  // makes the hidden column appear.
  if (response.payload.IsArray()) {
    // The former list is kept aside for MarkMoved, which compares the two row by row.
    const Entries former = std::exchange(_radarInfoList, DataUtils::ToObject<Entries>(response.payload));
    // Stable, so entries of equal rank and arrival keep the order in which the server sent them
    // and don't swap places by chance.
    std::ranges::stable_sort(_radarInfoList, [](const auto& a, const auto& b) { return *a < *b; });
    // Comes after sorting, since it compares final places, and before UpdateUI, so that the rows
    // are set with their marks.
    MarkMoved(former);
  }
  UpdateUI();
}

void RadarMainUIMediator::OnRadarInfoIgnore(const RadarInfoIgnoreEvent& event) {
  for (const auto& entry : _radarInfoList) {
    // Only ever sets the mark: an entry ignored earlier stays so when an event names others. The
    // entry itself stays in the list and merely loses its ignore button.
    entry->mark_ignore |= std::ranges::count(event.march_ids, entry->entity_id) > 0;
  }
  UpdateUI();
}

void RadarMainUIMediator::OnSentBack(const BaseServiceResponse& response) {
  // The id is read from the answer once and kept as a number for the comparison with each entry.
  RemoveEntries([id = response.payload["march_id"].AsLong()](const RadarInfoItemData& entry) {
    return entry.entity_id == id;
  });
}

template <class Test>
void RadarMainUIMediator::RemoveEntries(Test isGone) {
  // Redraws only if something was really removed. RemoveArrived comes here every second, and
  // mostly there would be nothing new to show.
  if (std::erase_if(_radarInfoList, [&](const auto& entry) { return isGone(*entry); }) > 0) {
    UpdateUI();
  }
}

void RadarMainUIMediator::RemoveArrived() {
  // Copies the pointers before the removal shortens the list; without the copy the former places
  // would be lost.
  const Entries former = _radarInfoList;
  RemoveEntries([](const RadarInfoItemData& entry) { return entry.LeftTime() <= 0; });
  MarkMoved(former);
}

/// Whoever arrives or sets out moves others up or down. Right then, a tap means whom the player saw there before.
void RadarMainUIMediator::MarkMoved(const Entries& former) {
  // Rows beyond the shorter list have no counterpart and are left alone. If A leaves A, B, C, then
  // B now stands where A was and C where B was, so both are marked, and the comparison ends after
  // two rows.
  for (size_t i = 0; i < std::min(former.size(), _radarInfoList.size()); ++i) {
    RadarInfoItemData& entry = *_radarInfoList[i];
    if (entry.entity_id != former[i]->entity_id) {
      entry.moved.Mark();
    } else {
      // After a reload the entry is a new object even if the march is the same, so a mark that is
      // still fresh must be carried over. Without a reload both are the same object and this
      // changes nothing.
      entry.moved = former[i]->moved;
    }
  }
}

void RadarMainUIMediator::UpdateUI() {
  // Needed for the first list, as Describe hides the column; later calls find it active already.
  _incoming->SetActive(true);
  _tableView->SetItems(_radarInfoList);
  SetVisible(_rebelInfo, GetNPCMonster(_radarInfoList) != -1);
  // Fills in the wave at once, so that the part doesn't appear with old texts until its next tick.
  _rebelInfo->UpdateTime();
  SetVisible(_ignoreAllButton,
             std::ranges::any_of(_radarInfoList, [](const auto& entry) { return !entry->mark_ignore; }));
}
