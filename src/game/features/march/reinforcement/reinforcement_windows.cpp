// The reinforcements that stay in a city: those of any player, and those in the player's own embassy.
#include "data/db/beast.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "game/base/event_constant.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/reinforcement/troop_detail_cell.h"
#include "game/features/player/player_module.h"

/// The list of both windows, with a bar of how full the embassy is. It follows the table of marches.
template <class Cell>
class ReinforcementList : public BaseComponent {
 public:
  using Self = ReinforcementList;
  // Sent at every UpdateUI, the first time from within Follow, so whoever wants it has to listen
  // before that.
  Signal<bool> filled;  // whether there is any

  static void Describe(WindowDescription<Self>& part) {
    Pane room = part.CardRow();
    room.Image("sp_icon_march_queue_reinforcing").Size(48, 48);
    room.Text("id_reinforcement_capacity").Share(1);
    room.Bar(BIND(_bar)).Share(2).Caption(BIND(_textTotalTroops, "p_text_total_troops"));
    part.Scroll()
        .template Repeat<Cell>(BIND(_cells, "p_troop_container"))
        .Empty(BIND(_textNoTroopHint, "p_text_no_content_hint"));
  }

  // Listening starts before the request and the first drawing, which uses what the game already
  // knows; the answer then redraws it with the real capacity.
  void Follow(int64_t host, int64_t capacity) {
    _host = host;
    // Zero or less from the caller means unknown, as the embassy window passes it.
    _troopCapacity = capacity > 0 ? std::optional(capacity) : std::nullopt;
    _textNoTroopHint->SetText(Utils::I18N("id_uppercase_no_reinforcements") + "\n" +
                              Utils::I18N("embassy_only_one_reinforcement"));
    Listen().Event(EventConstant::MARCH_TROOP_RECALL, &Self::UpdateUI);
    Listen().template Event<MarchChangedEvent>(&Self::OnMarchesChanged);
    Listen().On(DBRefer::BeastDatabase().OnChanged, &Self::UpdateUI);
    ModuleRefer::MarchModule().RequestReinforceList(host, _textTotalTroops,
                                                    Weakly<int64_t, int64_t>(this, &Self::OnCapacity));
    UpdateUI();
  }

 private:
  // The server's capacity counts as known even at zero, unlike the caller's. Its troop amount is
  // passed over, because UpdateUI adds up the marches itself and so keeps the sum current as they
  // change.
  void OnCapacity(int64_t /*troopsAmount*/, int64_t capacity) {
    _troopCapacity = capacity;
    UpdateUI();
  }

  void OnMarchesChanged(const MarchChangedEvent& event) {
    // One changed march that has this host as its target is enough to redraw; other changes are
    // ignored.
    if (std::ranges::any_of(event.Data, [this](const MarchRow& march) { return march->opp_uid == _host; })) {
      UpdateUI();
    }
  }

  void UpdateUI() {
    const MarchModule& module = ModuleRefer::MarchModule();
    // The cards and the sum come from two different lists, so the number above may be larger than
    // what the cards add up to.
    std::vector<MarchRow> marches = module.GetReinforceByUid(_host);
    // Those on their way have their room already, so guests may be told that there is none left.
    const int64_t troops = MarchUtils::GetTroopsTotal(module.GetReinforceList(_host));
    const int64_t room = _troopCapacity.value_or(0);
    // With 1200 troops and room for 1000, both text and bar stop at 1000. Without a known capacity
    // the text is the bare sum and the bar stays empty.
    const int64_t shown = _troopCapacity ? std::min(troops, room) : troops;
    _textTotalTroops->SetText(AmountFormat::Whole(shown) +
                              (_troopCapacity ? "/" + AmountFormat::Whole(room) : ""));
    _bar->SetValue(room > 0 ? static_cast<float>(shown) / static_cast<float>(room) : 0);
    // Counted before the embassy's list drops its empty marches.
    filled(!marches.empty());
    if constexpr (std::is_same_v<Cell, EmbassyTroopDetailCell>) {
      NLogger::Trace("EmbassyUIMediator March Count = {0}", marches.size());
      // A march without any troops gets no card in the embassy; a city's list keeps it.
      std::erase_if(marches, [](const MarchRow& march) { return march->GetTroopCount() <= 0; });
    }
    _cells->SetItems(marches);
  }

  Ref<engine::Slider> _bar;
  Ref<engine::Text> _textTotalTroops;
  Ref<engine::Text> _textNoTroopHint;
  Ref<PartList> _cells;
  int64_t _host = 0;
  std::optional<int64_t> _troopCapacity;  // none before the server has told it
};

// A class of its own, since a part is registered by class and the template has to be fixed to one
// kind of card.
class CityReinforcements : public ReinforcementList<TroopDetailCell> {
 public:
  static void Describe(WindowDescription<CityReinforcements>& part) { part.Base<ReinforcementList>(); }
};
class EmbassyReinforcements : public ReinforcementList<EmbassyTroopDetailCell> {
 public:
  static void Describe(WindowDescription<EmbassyReinforcements>& part) { part.Base<ReinforcementList>(); }
};

REGISTER_PART(CityReinforcements);
REGISTER_PART(EmbassyReinforcements);

class MarchReinforceDetailMediator : public Window<MarchReinforceDetailParameter> {
 public:
  using Self = MarchReinforceDetailMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MarchReinforceDetailParameter& given) override;

  Ref<engine::Text> _textTitle;
  Ref<CityReinforcements> _list;
};

REGISTER_WINDOW(MarchReinforceDetailMediator);

void MarchReinforceDetailMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Size(960, 640).Title(BIND(_textTitle)).Sample([] {
    auto city = std::make_shared<KingdomMapDatabaseCell>();
    city->owner_id = ModuleRefer::PlayerModule().Uid();
    return MarchReinforceDetailParameter{.mapDataCell = city};
  });
  window.Part(BIND(_list)).Grow();
}

void MarchReinforceDetailMediator::OnOpen(const MarchReinforceDetailParameter& given) {
  _textTitle->SetText(Utils::I18N(given.titleKey.empty() ? "id_uppercase_troop_details" : given.titleKey));
  // Without a city there is no host: the window then shows its title over a list that was never
  // told to follow anyone.
  if (given.mapDataCell) {
    _list->Follow(given.mapDataCell->owner_id, given.troopCapacity);
  }
}

class EmbassyUIMediator : public Window<> {
 public:
  using Self = EmbassyUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnSendAllTroopBackClick() { ModuleRefer::MarchModule().SendEmbassyAllTroopBack(_buttonSendAll); }

  Ref<EmbassyReinforcements> _list;
  Ref<engine::Button> _buttonSendAll;
};

REGISTER_WINDOW(EmbassyUIMediator);

void EmbassyUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("embassy_name");
  auto [picture, guests] = window.Columns(1, 3);
  picture.Stage().Image("buildings/sp_building_embassy");
  guests.Part(BIND(_list)).Grow();
  guests.Foot()
      .Button(BIND(_buttonSendAll, "p_btn_send_all"), "id_uppercase_send_all_back",
              &Self::OnSendAllTroopBackClick)
      .Red();
}

void EmbassyUIMediator::OnOpen() {
  // Connected before Follow, whose first UpdateUI already tells whether there are guests; the
  // other way round, the button would keep its initial state until the next change.
  Listen().On(_list->filled, [this](bool hasGuests) { SetVisible(_buttonSendAll, hasGuests); });
  // The player is the host here, and 0 leaves the capacity open until the server answers.
  _list->Follow(ModuleRefer::PlayerModule().Uid(), 0);
}
