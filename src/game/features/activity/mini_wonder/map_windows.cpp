// What a mini wonder on the map shows: the troops in it, its benefits, and who has held it.
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/db/alliance.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/mini_wonder/mini_wonder_module.h"
#include "game/features/activity/mini_wonder/parameters.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/map_actions/garrison/guard_troop_list_item.h"
#include "game/features/march/march_module.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/kit.h"
#include "game/ui/scene/scene_ui_mediator.h"
#include "net/requests/map.h"

// Lists the marches that stand in one mini wonder and lets the player recall, send home or add
// troops. The rows come from the local databases and the capacity from the server's answer.
// Changes to the wonder or to marches bound for it rebuild the list through UpdateUI.
class MiniWonderDetailUIMediator : public Window<MiniWonderDetailParameter>,
                                   public IFocusable,
                                   public IGuardTroopListItemDelegate {
 public:
  using Self = MiniWonderDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

  engine::Vector3 ObjInScenePosition() const override { return Given().center; }
  // Tied to the small marker that Describe places to the left of the window, not to the window's
  // own frame.
  engine::SceneObject* ObjInUI() const override { return _focus.Get(); }

 private:
  void OnOpen(const MiniWonderDetailParameter& given) override;
  void UpdateUI();
  void OnRecall(TroopSlotData& slot) override;
  void OnRepatriate(TroopSlotData& slot) override;
  void OnJoin(TroopSlotData& slot) override;

  Ref<engine::SceneObject> _focus;
  Ref<engine::Text> _title;
  Ref<engine::Text> _troopsValue;
  Ref<PartList> _troopContent;
  // Comes only with the server's answer. If a database change calls UpdateUI earlier, the total is
  // shown against 0.
  int64_t _capacity = 0;
};

REGISTER_WINDOW(MiniWonderDetailUIMediator);

namespace {

// Gives the windows something to show as a sample: preferably a wonder with an owner, otherwise
// any. The result is never null, which the callers rely on; with no wonder at all it is a tile
// with its default fields.
std::shared_ptr<KingdomMapDatabaseCell> SampleMiniWonder() {
  const auto wonder = DBRefer::MiniWonderDatabase().First([](const auto& row) { return row.owner_uid > 0; });
  const auto shown = wonder ? wonder : DBRefer::MiniWonderDatabase().First([](const auto&) { return true; });
  const auto tile = std::make_shared<KingdomMapDatabaseCell>();
  if (shown) {
    tile->kid = shown->kid;
    tile->map_x = shown->map_x;
    tile->map_y = shown->map_y;
    tile->resource_id = shown->i_mini_wonder_id;
    tile->resource_type = static_cast<int32_t>(TileType::MiniWonder);
  }
  return tile;
}

// A tile of a mini wonder carries the wonder's id in resource_id, and together with the kingdom's
// id that is the key of the database. Null if there is no such row.
std::shared_ptr<MiniWonderDatabaseCell> WonderOn(const KingdomMapDatabaseCell& tile) {
  return DBRefer::MiniWonderDatabase().FindCell(tile.kid, static_cast<int32_t>(tile.resource_id));
}

// Membership is tested first, so a player without an alliance never counts as a holder, whatever
// the two ids are.
bool IsHeldByAllies(const MiniWonderDatabaseCell& wonder) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  return player.IsInAllince() && wonder.owner_alliance_id == player.AllianceID();
}

}  // namespace

void MiniWonderDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title)).Size(760, 640).Scene("KingdomScene").Sample([] {
    return MiniWonderDetailParameter{SampleMiniWonder()};
  });
  window.Column(BIND(_focus, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  window.Card().Figure("id_troops", BIND(_troopsValue, "p_value_troops"), "sp_icon_troops");
  window.Paragraph("event_facility_send_troops_tip").Name("p_text_feature_hint").Small();
  window.Scroll().Repeat<GuardTroopListItem>(BIND(_troopContent, "p_item_content"));
}

void MiniWonderDetailUIMediator::OnOpen(const MiniWonderDetailParameter& given) {
  // The tile, the wonder's row and its config may each be missing; all three cases end in the one
  // return below.
  const auto wonder = given.mapTile ? WonderOn(*given.mapTile) : nullptr;
  const auto* row = wonder ? ConfigRefer::MiniWonderConfigConfig().Find(wonder->i_mini_wonder_id) : nullptr;
  // Returns before anything is listened to. The callbacks and UpdateUI can therefore use
  // Given().mapTile without a check, and a new listener that does so must also stay below this
  // point.
  if (row == nullptr) {
    return;
  }
  _title->SetText(row->LocName());
  Listen().Success<MapGetMiniWonderInfoParameter>([this](const BaseServiceResponse& response) {
    // The capacity is taken from the raw payload and kept, because the later redraws are set off
    // by database changes that do not bring it.
    _capacity = response.payload["capacity"].AsLong();
    UpdateUI();
  });
  Listen().On(DBRefer::MiniWonderDatabase().OnBatchChanged, &Self::UpdateUI);
  Listen().On(DBRefer::MiniWonderDatabase().OnModify, [this](const auto& changed) {
    // Closes the window once the wonder is no longer held by the player's alliance. The pointers
    // are compared, so only a change to this wonder's own cell counts, not one to another mini
    // wonder.
    if (changed == WonderOn(*Given().mapTile) && !IsHeldByAllies(*changed)) CloseSelf();
  });
  // More of a player's troops join his march there, and a fight costs some of them.
  Listen().On(DBRefer::MarchDatabase().OnModify, [this](const auto& march) {
    // Only marches that end on this tile matter here; redrawing for every march on the map would
    // rebuild the list for nothing.
    if (march->endLocation == Given().mapTile->Location()) UpdateUI();
  });
  // Sent last, when the listeners for its answer are in place.
  ModuleRefer::MiniWonderModule().LoadMiniWonderInfo(wonder->kid, wonder->i_mini_wonder_id);
}

/// The last place is free for more troops.
void MiniWonderDetailUIMediator::UpdateUI() {
  // Looked up afresh on every call, as the row may have gone since the window opened; then the
  // last view stays.
  const auto wonder = WonderOn(*Given().mapTile);
  if (!wonder) {
    return;
  }
  _troopsValue->SetText(AmountFormat::Whole(wonder->TroopTotalCount()) + "/" +
                        AmountFormat::Whole(_capacity));
  const auto add = [this](const std::shared_ptr<MarchDatabaseCell>& march) {
    const auto slot = std::make_shared<TroopSlotData>();
    slot->SetMarch(march);
    // Must be read before Add, which raises the count: the first item gets "1", the second "2".
    slot->displayIndex = std::to_string(_troopContent->Count() + 1);
    auto& item = _troopContent->Add<GuardTroopListItem>();
    // The item's recall, repatriate and join actions come back to this window through its three
    // delegate methods.
    item.SetDelegate(this);
    item.Feed(slot);
  };
  // The callback refers to wonder and add, which are locals of this method, so it must be run
  // before UpdateUI returns and not be stored for later.
  GuardTroopListItem::Refill(*_troopContent, [&] {
    _troopContent->Clear();
    for (const auto& [uid, id] : wonder->GetAllMarches()) {
      // A march whose row is not in the database is skipped. The numbers stay without gaps, as
      // they follow the items added and not the marches listed.
      if (const auto march = DBRefer::MarchDatabase().GetMarch(id)) {
        add(march);
      }
    }
    // A slot without a march stands for the free place. After three marches it carries the number
    // 4.
    add(nullptr);
  });
}

// Needs a slot with a march, as marchInfo is used unchecked; the free place has none.
void MiniWonderDetailUIMediator::OnRecall(TroopSlotData& slot) {
  ModuleRefer::MarchModule().RecallMarch(slot.marchInfo()->kid, slot.marchInfo()->march_id);
}

void MiniWonderDetailUIMediator::OnRepatriate(TroopSlotData& slot) {
  const MarchDatabaseCell& march = *slot.marchInfo();
  // The place is built from the march's end point, which is the wonder it stands in, and uid says
  // whose troops are sent home.
  ModuleRefer::RallyModule().RepatriatedBuildingTroops(
      Coordinate(static_cast<int32_t>(march.kid), march.end_x, march.end_y), march.uid, {});
}

// The slot is left unused on purpose: the free place has no march, so the target is the window's
// own tile.
void MiniWonderDetailUIMediator::OnJoin(TroopSlotData&) {
  ModuleRefer::MiniWonderModule().Reinforce(*Given().mapTile);
}

// The index travels with the entry because a row cannot tell its own place, which it needs for the
// stripe.
struct MiniWonderOccupyHistoryItemData {
  MiniWonderHistory history;
  int32_t index = 0;
};

class MiniWonderOccupyHistoryItem : public Part<MiniWonderOccupyHistoryItemData> {
 public:
  using Self = MiniWonderOccupyHistoryItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Size(0, 76).Row();
    row.Cover(BIND(_bg1, "p_zebra_stripe_1"), "sp_rounded").Tinted({0.45f, 0.3f, 0.1f, 0.12f});
    row.Part(BIND(_allianceSymbol, "p_alliance_banner")).Size(48, 64);
    row.Text(BIND(_name, "p_text_alliance_name")).Bold();
    row.Text(BIND(_when, "p_value_time")).AlignRight();
    row.Stack().Size(2, 0);  // keeps the date off the stripe's end
  }

 private:
  void OnFeed(const MiniWonderOccupyHistoryItemData& data) override {
    // Every second row is striped: index 0 is plain, 1 striped, 2 plain.
    SetVisible(_bg1, data.index % 2 == 1);
    _allianceSymbol->SetSymbol(data.history.symbol_code);
    _name->SetText(data.history.user_name);
    _when->SetText(Utils::UnixTimeStmapToFormattedTime(data.history.time, Utils::FORMAT_YYYYMMDD));
  }

  Ref<engine::Image> _bg1;
  Ref<AllianceSymbol> _allianceSymbol;
  Ref<engine::Text> _name;
  Ref<engine::Text> _when;
};

REGISTER_PART(MiniWonderOccupyHistoryItem);

// Shows the benefits, the present occupant and the latest list of holders. Benefits come from the
// config and the occupant from the database, so both are drawn on opening; the history follows
// when its event arrives.
class MiniWonderFeatureUIMediator : public Window<MiniWonderFeatureParameter> {
 public:
  using Self = MiniWonderFeatureUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MiniWonderFeatureParameter& given) override;
  void UpdateUI();
  void ShowOccupant(const MiniWonderDatabaseCell& wonder);

  Ref<engine::Text> _title;
  Ref<PartList> _benefits;
  Ref<AllianceSymbol> _allianceSymbol;
  Ref<engine::SceneObject> _occupyAllianceBannerNone;
  Ref<engine::Text> _occupyNameLabel;
  Ref<PartList> _history;
};

REGISTER_WINDOW(MiniWonderFeatureUIMediator);

void MiniWonderFeatureUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_dlg_title_text")).Size(960, 0).Scene("KingdomScene").Sample([] {
    const auto tile = SampleMiniWonder();
    return MiniWonderFeatureParameter{static_cast<int32_t>(tile->resource_id), tile->kid};
  });
  auto [left, right] = window.Columns(1, 1);
  Pane benefits = left.Card();
  benefits.Paragraph("event_facility_benefits_tip").Name("p_text_discription").Small();
  benefits.Repeat<EquipmentBenefitItem>(BIND(_benefits, "p_content_benefit"));
  Pane occupant = right.CardRow();
  Pane banner = occupant.Stack().Size(94, 126);
  banner.Part(BIND(_allianceSymbol, "p_alliance_banner_occupy")).Grow();
  // Shares the stack with the alliance's banner as a faint substitute; ShowOccupant makes exactly
  // one of the two visible.
  banner.Image(BIND(_occupyAllianceBannerNone, "p_alliance_banner_none"), "sp_alliance_banner_background_01")
      .Tinted({1, 1, 1, 0.4f})
      .Size(94, 126)
      .At(Edge::Middle);
  Pane names = occupant.Column();
  names.Text("id_occupant").Name("p_text_occupant_name").Small();
  names.Heading(BIND(_occupyNameLabel, "p_value_occupant_name"));
  window.Heading("id_occupation_history").Name("p_panel_title_text");
  window.Repeat<MiniWonderOccupyHistoryItem>(BIND(_history, "p_scroll_view"))
      .Empty("id_no_history_yet")
      .Awaited();
}

void MiniWonderFeatureUIMediator::OnOpen(const MiniWonderFeatureParameter& given) {
  const auto* row = ConfigRefer::MiniWonderConfigConfig().Find(given.i_resource);
  const auto wonder = DBRefer::MiniWonderDatabase().FindCell(given.kid, given.i_resource);
  // Both the config row and the database row are needed. If either is missing the window stays
  // empty, and neither listens nor asks for the history.
  if (row == nullptr || !wonder) {
    return;
  }
  _title->SetText(row->LocName());
  _benefits->SetItems(row->Benefit);
  ShowOccupant(*wonder);
  // Listening comes before the request, so that the answer finds its listener.
  Listen().Event(EventConstant::MINI_WONDER_OWNER_LIST_UPDATE, &Self::UpdateUI);
  ModuleRefer::MiniWonderModule().LoadMiniWonderOwnerList(given.kid, given.i_resource);
}

void MiniWonderFeatureUIMediator::UpdateUI() {
  // The occupant is drawn again too, since the wonder may have changed hands between opening and
  // the arrival of the list.
  if (const auto wonder = DBRefer::MiniWonderDatabase().FindCell(Given().kid, Given().i_resource)) {
    ShowOccupant(*wonder);
  }
  // Only the first three entries are shown, in the order the module holds them. Of five entries,
  // those with index 0, 1 and 2 become rows and the rest are passed over.
  constexpr int32_t Shown = 3;
  std::vector<MiniWonderOccupyHistoryItemData> items;
  if (const auto* owners = ModuleRefer::MiniWonderModule().GetFeatureData(Given().i_resource)) {
    for (const MiniWonderHistory& entry : owners->history) {
      if (const auto index = static_cast<int32_t>(items.size()); index < Shown) {
        items.push_back({entry, index});
      }
    }
  }
  // Also called with an empty list when there is no data for this wonder, so no rows of an earlier
  // list remain.
  _history->SetItems(items);
}

/// The player who has won it, unless he has left the alliance since; then that alliance.
void MiniWonderFeatureUIMediator::ShowOccupant(const MiniWonderDatabaseCell& wonder) {
  // Nothing is looked up unless somebody has won, so without a winner both pointers are null and
  // the name falls through to "id_none".
  const auto alliance =
      wonder.win_uid > 0 ? DBRefer::AllianceDatabase().FindCell(wonder.win_alliance_id) : nullptr;
  const auto winner = wonder.win_uid > 0 ? wonder.WinerUserInfo() : nullptr;
  // Compares the winner's present alliance with the one he won for. If he won for alliance 7 and
  // is now in 9, the name shown is that of alliance 7.
  const bool isMember = winner && winner->alliance_id == wonder.win_alliance_id;
  // The banner follows the alliance of the victory alone, whether or not the winner is still in
  // it. If that alliance is not in the database, the substitute appears, even when a player's name
  // stands beside it.
  SetVisible(_allianceSymbol, alliance != nullptr);
  SetVisible(_occupyAllianceBannerNone, alliance == nullptr);
  if (alliance) {
    _allianceSymbol->SetSymbol(alliance->symbol_code);
  }
  _occupyNameLabel->SetText(isMember   ? winner->FullNameWithAllianceAcronym()
                            : alliance ? alliance->NameWithAcronym()
                                       : Utils::I18N("id_none"));
}
