// The list of a building's garrison, and what the player may do with each march.
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/tile_type.h"
#include "framework/core/scene_contracts.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/map_actions/garrison/building_details.h"
#include "game/features/map_actions/garrison/guard_troop_list_item.h"
#include "game/features/map_actions/monsters/monster_window.h"
#include "game/features/march/details/march_samples.h"
#include "game/features/march/march_utils.h"
#include "util/ui/ui_utils.h"

// The window is also the delegate of its own rows: a click on a row's button arrives here and is
// passed on to the module through House(). As an IFocusable it pairs a point in the scene with an
// object in the UI.
class KingdomBuildingDetailsUIMediator : public Window<KingdomBuildingDetailsParameter>,
                                         public IFocusable,
                                         public IGuardTroopListItemDelegate {
 public:
  using Self = KingdomBuildingDetailsUIMediator;
  static void Describe(WindowDescription<Self>& window);

  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }

 private:
  void OnOpen(const KingdomBuildingDetailsParameter& given) override;
  void UpdateUI();
  void RefreshList();

  void OnRecall(TroopSlotData& slot) override {
    // The window closes only when the module reports that it is done. The callback goes through
    // Weakly because that may happen after the player has closed the window himself.
    House().OnRecall(slot, Weakly(this, [this] { UIManager::Instance().Close(RuntimeId, nullptr, false); }));
  }
  void OnRepatriate(TroopSlotData& slot) override {
    House().OnRepatriate(slot,
                         Weakly(this, [this] { UIManager::Instance().Close(RuntimeId, nullptr, false); }));
  }
  // The module is given the tile and not the slot, since a free place holds no march. The callback
  // is empty, so joining doesn't close this window.
  void OnJoin(TroopSlotData&) override { House().OnJoin(*Given().tile, {}); }

  // Dereferences without a test, so it may be used only once OnOpen has checked the parameter. The
  // window holds a bare pointer, and the module has to outlive it.
  IKingdomBuildingDetailsDelegate& House() const { return *Given().Delegate; }

  Ref<engine::SceneObject> _objInUI;
  Ref<engine::Text> _title;
  Ref<engine::Text> _troops;
  Ref<PartList> _list;
  Ref<engine::SceneObject> _bottomButtons;
  // Zero until OnOpen has worked it out.
  engine::Vector3 _objInScenePosition{0};
};
REGISTER_WINDOW(KingdomBuildingDetailsUIMediator);

namespace {

/// A garrison of one, for the gallery and tests.
struct SampleHouse : IKingdomBuildingDetailsDelegate {
  // Answers within the call itself, which works because OnOpen listens for the event before it
  // calls LoadInfo.
  void LoadInfo(const KingdomMapDatabaseCell&) override {
    RaiseEvent(EventConstant::KINGDOM_BUILDING_INFO_UPDATED);
  }
  int64_t GetCurrentTroopNumber(const KingdomMapDatabaseCell&) override { return 1200; }
  int64_t GetMaxTroopNumber(const KingdomMapDatabaseCell&) override { return 5000; }
  std::vector<std::shared_ptr<TroopSlotData>> GetTroops(const KingdomMapDatabaseCell&) override {
    const auto own = std::make_shared<TroopSlotData>();
    own->SetMarch(SampleMarch());
    own->displayIndex = "1";
    // One taken place and one free one, so that both forms of a row can be seen.
    return {own, std::make_shared<TroopSlotData>(TroopSlotStatus::Empty)};
  }
  bool CanRemoveBuilding() override { return false; }
  void OnRecall(TroopSlotData&, Delegate<void()>) override {}
  void OnRepatriate(TroopSlotData&, Delegate<void()>) override {}
  void OnJoin(const KingdomMapDatabaseCell&, Delegate<void()>) override {}
  std::string GetDisplayTitle(const KingdomMapDatabaseCell&) override { return Utils::I18N("id_garrison"); }
  bool IsHeldByAllies(const KingdomMapDatabaseCell&) const override { return true; }
};

}  // namespace

void KingdomBuildingDetailsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog()
      .Title(BIND(_title, "p_full_screen_title_text"))
      .Size(900, 640)
      .Scene("KingdomScene")
      .Sample([] {
        // Static, because the parameter keeps a bare pointer to it after this function has
        // returned.
        static SampleHouse house;
        return KingdomBuildingDetailsParameter{
            MonsterWindow::SampleTile(static_cast<int32_t>(TileType::WonderTower)).tile, &house};
      });
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  Pane card = window.Card();
  card.Figure("id_troops", BIND(_troops, "p_value_troops"), "sp_icon_troops");
  card.Text("id_uppercase_garrisoned").Name("p_text_status").Small();
  card.Paragraph("event_facility_send_troops_tip").Name("p_text_feature_hint").Small();
  window.Scroll().Name("p_viewport").Repeat<GuardTroopListItem>(BIND(_list, "p_list"));
  // What can be done with the building itself: nothing yet, whoever holds it.
  window.Row(BIND(_bottomButtons, "p_bottom_btn"));
}

void KingdomBuildingDetailsUIMediator::OnOpen(const KingdomBuildingDetailsParameter& given) {
  // Everything below, and UpdateUI later, dereferences both, so the window closes before it
  // listens to anything.
  if (!given.tile || !given.Delegate) return CloseSelf();
  const KingdomMapDatabaseCell& tile = *given.tile;
  // Worked out once for the building's place and kind; later updates leave it as it is.
  _objInScenePosition = MarchUtils::CenterOfThing(tile.Location(), static_cast<TileType>(tile.resource_type),
                                                  tile.resource_id);
  SetVisible(_bottomButtons, House().CanRemoveBuilding());
  _title->SetText(House().GetDisplayTitle(tile));
  // The listeners have to be in place before LoadInfo at the end, as a module may raise the event
  // during that call. The title and the buttons are shown at once, while the troop count and the
  // rows wait for an update.
  Listen().Event(EventConstant::KINGDOM_BUILDING_INFO_UPDATED, &Self::UpdateUI);
  // More of a player's troops join his march there, and a fight costs some of them.
  Listen().On(DBRefer::MarchDatabase().OnModify, [this](const auto& march) {
    // Marches that end elsewhere are skipped, so the rows aren't rebuilt for changes that don't
    // concern this building.
    if (march->endLocation == Given().tile->Location()) UpdateUI();
  });
  House().LoadInfo(tile);
}

void KingdomBuildingDetailsUIMediator::UpdateUI() {
  const KingdomMapDatabaseCell& tile = *Given().tile;
  // Tested on each update, since the building can change hands while the window is open. The
  // return keeps a closing window from being filled.
  if (!House().IsHeldByAllies(tile)) return CloseSelf();
  _troops->SetText(
      UIUtils::GetSimpleDisplayText(House().GetCurrentTroopNumber(tile), House().GetMaxTroopNumber(tile)));
  RefreshList();
}

void KingdomBuildingDetailsUIMediator::RefreshList() {
  // Clearing and adding both happen inside the callback, because Refill has to read which rows are
  // unfolded before they are removed. A Clear before this call would leave it nothing to restore.
  GuardTroopListItem::Refill(*_list, [this] {
    _list->Clear();
    for (const auto& slot : House().GetTroops(*Given().tile)) {
      auto& row = _list->Add<GuardTroopListItem>();
      // Without a delegate the row ignores clicks on its buttons.
      row.SetDelegate(this);
      row.Feed(slot);
    }
  });
}
