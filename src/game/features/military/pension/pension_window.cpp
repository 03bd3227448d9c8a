// PensionUIMediator: the gold that fights have earned the player, fight by fight.
#include "data/db/city_ext.h"
#include "framework/core/time_utils.h"
#include "framework/service/send_request.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/military/pension/pension_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/windows/help_box.h"
#include "net/requests/blood_money.h"

// A record together with its row number, since the cell can't tell from the record alone whether
// its row is to be shaded.
struct PensionCellData {
  PensionRecord record;
  int32_t index = 0;  // from 0
};

class PensionItemCell : public ListCell<PensionCellData> {
 public:
  using Self = PensionItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const PensionCellData& line) override;

  Ref<engine::SceneObject> _zebra1;
  Ref<engine::Text> _dateVauleText;
  Ref<engine::Text> _pensionValueText;
};

REGISTER_PART(PensionItemCell);

void PensionItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 56).CardRow();
  card.Cover(BIND(_zebra1), "sp_card_dark");
  card.Text(BIND(_dateVauleText));
  card.Text(BIND(_pensionValueText)).AlignRight();
}

void PensionItemCell::OnFeed(const PensionCellData& line) {
  // Rows 1, 3, 5 and so on get the dark cover; the first row, 0, stays light.
  SetVisible(_zebra1, line.index % 2 == 1);
  _dateVauleText->SetText(TimeUtils::UnixTimeStmapToLocalDateTime(line.record.timestamp));
  // The text numbers its arguments from 0. The empty one fills {0}, so that the rewards for kills
  // and losses arrive as {1} and {2}.
  _pensionValueText->SetText(Format(Utils::I18N("marketplace_salvage"), "",
                                    AmountFormat::Shortest(line.record.killing_reward),
                                    AmountFormat::Shortest(line.record.lose_reward)));
}

// Works from two sources: the two sums and the gold of a claim come from the city data, the rows
// and the state of the claim button from the module's log. A change of the sums makes it ask for
// the log again.
class PensionUIMediator : public Window<> {
 public:
  using Self = PensionUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void RefreshPensionLog(const std::vector<PensionRecord>& logs);
  void SetPensionValue();
  /// Another fight may bring more.
  void OnCityChanged();
  void OnGetPensionClick();

  Ref<engine::Text> _killsVauleText;
  Ref<engine::Text> _woundValueText;
  Ref<TableView> _logTable;
  Ref<engine::Button> _claimBtn;
  Ref<HelpButton> _helpButton;
  // Both sums together as last shown; OnCityChanged compares with it.
  int64_t _gold = 0;
};

REGISTER_WINDOW(PensionUIMediator);

void PensionUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_pension").Size(800, 600);
  window.Header().IconButton({}, "sp_icon_help").Also(BIND(_helpButton));
  window.Paragraph("pension_slogan");
  auto [kills, losses] = window.Columns(1, 1);
  kills.Card().Figure("pension_for_kills", BIND(_killsVauleText, "p_value_kills"), "sp_icon_resource_gold");
  losses.Card().Figure("pension_for_losses", BIND(_woundValueText, "p_value_wound"), "sp_icon_resource_gold");
  window.List<PensionItemCell>(BIND(_logTable)).Empty("pension_no_gold").Awaited();
  window.Foot().Button(BIND(_claimBtn, "p_btn_claim"), "id_uppercase_claim", &Self::OnGetPensionClick);
}

void PensionUIMediator::OnOpen() {
  PensionModule& pension = ModuleRefer::PensionModule();
  // Connected before the request goes out, because the answer reaches this window only through
  // this signal.
  Listen().On(pension.pensionLogChanged, [this, &pension] { RefreshPensionLog(pension.Logs()); });
  Listen().On(DBRefer::CityExtDatabase().OnModify, &Self::OnCityChanged);
  pension.SendGetPensionLogs();
  _helpButton->SetHelpId("help_salvage_team");
  SetPensionValue();
  BrimGUIUtils::ButtonEnable(*_claimBtn, false);  // nothing can be claimed before the log has come
}

// Shows both sums as the city data has them and remembers their total. Without city data all three
// are 0.
void PensionUIMediator::SetPensionValue() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  _killsVauleText->SetText(AmountFormat::Shortest(city ? city->killing_reward : 0));
  _woundValueText->SetText(AmountFormat::Shortest(city ? city->lose_reward : 0));
  _gold = city ? city->killing_reward + city->lose_reward : 0;
}

void PensionUIMediator::OnCityChanged() {
  // The city data can change without touching the pension, so the log is asked for only when the
  // total differs. Going from 300 + 200 to 350 + 200 turns 500 into 550 and loads; an unchanged
  // 500 sends nothing.
  const int64_t before = _gold;
  SetPensionValue();
  if (_gold != before) {
    ModuleRefer::PensionModule().SendGetPensionLogs();
  }
}

void PensionUIMediator::RefreshPensionLog(const std::vector<PensionRecord>& logs) {
  std::vector<PensionCellData> lines;
  for (const PensionRecord& record : logs) {
    // The size before the new row is added is that row's index, so the rows count 0, 1, 2 in the
    // order of the log.
    lines.push_back({record, static_cast<int32_t>(lines.size())});
  }
  _logTable->SetItems(lines);
  // An empty log disables the button again. That also happens after a claim, when the module
  // clears its log and raises the signal.
  BrimGUIUtils::ButtonEnable(*_claimBtn, !lines.empty());
}

void PensionUIMediator::OnGetPensionClick() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // Needs both the city's sums and a loaded log; otherwise the tap does nothing.
  if (city && !ModuleRefer::PensionModule().Logs().empty()) {
    // The gold is added up before the request and copied into the callback, as the city's sums may
    // already be reset when the answer comes.
    HudItemCollectionParameter gains;
    gains.AddResource(ResourceConstant::GOLD, city->killing_reward + city->lose_reward);
    SendRequest(BloodMoneyClaimParameter(), _claimBtn).Then(this, [gains] {
      Open<HudItemCollectionMediator>(gains);
    });
  }
}
