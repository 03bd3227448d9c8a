// AllianceHospitalInfoUIMediator: how many wounded lie in the hospital on the map. The leader can take it
// back.
#include <set>

#include "data/db/alliance_hospital.h"
#include "data/db/alliance_roster.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/tile_type.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/scene_contracts.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/sample_tile.h"
#include "game/features/march/details/troop_parts.h"
#include "game/features/march/march_utils.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/alliance_building.h"

struct AllianceHospitalInfoSlotData {
  AllianceHospitalTroopData troopData;
  int32_t index = 0;  // from 1
  // Handed over from the member's former slot, because the window's Refresh throws the slots away
  // and makes new ones.
  bool isUnfolded = false;
};

/// A member. A tap unfolds his wounded.
class AllianceHospitalInfoSlot : public Part<AllianceHospitalInfoSlotData> {
 public:
  using Self = AllianceHospitalInfoSlot;
  static void Describe(WindowDescription<Self>& part);

  /// The member whose wounded are unfolded; 0 while nobody's are.
  int64_t UnfoldedMember() const { return _isExpand ? Item().troopData.uid : 0; }

 private:
  void OnFeed(const AllianceHospitalInfoSlotData& slot) override;
  void ShowPlayer(const std::shared_ptr<UserInfoDatabaseCell>& user);
  void Expand(bool isExpanded);
  void OnHeaderClick() { Expand(!_isExpand); }

  Ref<engine::Text> _indexLbl;
  Ref<engine::Image> _avatar;
  Ref<engine::Text> _playerName;
  Ref<engine::Text> _injuredTroops;
  Ref<engine::SceneObject> _collapseIcon;
  Ref<engine::SceneObject> _expandIcon;
  Ref<engine::SceneObject> _expandGo;
  Ref<MarchDetailLayout> _troops;
  bool _isExpand = false;
};
REGISTER_PART(AllianceHospitalInfoSlot);

void AllianceHospitalInfoSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  // The whole head row takes the tap, not just the arrow.
  Pane head = card.Row().Name("p_expand_area").OnClick(&Self::OnHeaderClick);
  head.Text(BIND(_indexLbl, "p_value_index")).Fit();
  head.Image(BIND(_avatar, "p_icon_avater")).Size(72, 72);
  Pane texts = head.Column().Grow();
  texts.Text(BIND(_playerName, "p_text_player_name")).Bold();
  texts.Text(BIND(_injuredTroops, "p_text_troops")).Small();
  Pane arrow = head.Stack().Size(32, 32);
  arrow.Image(BIND(_collapseIcon, "p_icon_chevron_collapsed"), "sp_sign_right").Size(32, 32);
  // Starts hidden like the unfolded part, to match _isExpand being false until the first feed.
  arrow.Image(BIND(_expandIcon, "p_icon_chevron_expanded"), "sp_sign_down").Size(32, 32).Hidden();
  card.Column(BIND(_expandGo, "p_slot_expand")).Hidden().Part(BIND(_troops));
}

void AllianceHospitalInfoSlot::OnFeed(const AllianceHospitalInfoSlotData& slot) {
  const AllianceHospitalTroopData& wounded = slot.troopData;
  _indexLbl->SetText(std::to_string(slot.index));
  _injuredTroops->SetText(Utils::I18N("alliance_hospital_wounded_num") + ": " +
                          AmountFormat::Whole(wounded.TotalWounded()));
  Troops troops;
  // The full count of each unit, including those who are being healed.
  for (const AllianceHospitalTroopSub& unit : wounded.troopDetails) troops[unit.troopId] = unit.total;
  _troops->SetData(MarchDetailLayout::UnitsOf(troops));
  // Blanks the name of whoever had the slot before. It has to come before the request, or an
  // answer that arrived at once would be wiped out again.
  ShowPlayer(nullptr);
  // The answer may come after the slot was given to somebody else.
  ModuleRefer::PlayerModule().GetPlayerInfo(
      wounded.uid, Weakly<const std::shared_ptr<UserInfoDatabaseCell>&>(
                       this, [this, uid = wounded.uid](const std::shared_ptr<UserInfoDatabaseCell>& user) {
                         if (Item().troopData.uid == uid) ShowPlayer(user);
                       }));
  // Also sets _isExpand, so a slot fed with a new member doesn't keep the state of the former one.
  Expand(slot.isUnfolded);
}

// Null means that the player isn't known yet: the name is emptied and the avatar stays as it is.
void AllianceHospitalInfoSlot::ShowPlayer(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  _playerName->SetText(user ? user->name : "");
  if (user) CustomIconLoader::Instance().RequestCustomIcon(_avatar.Get(), user->ImagePath(), user->icon);
}

// Sets all that depends on the state in one place, so that the two arrows can't both be visible
// and UnfoldedMember agrees with what is shown.
void AllianceHospitalInfoSlot::Expand(bool isExpanded) {
  _isExpand = isExpanded;
  SetVisible(_expandGo, isExpanded);
  SetVisible(_expandIcon, isExpanded);
  SetVisible(_collapseIcon, !isExpanded);
}

// As IFocusable it names a point in the scene and an element of the window that belong together.
// The point is worked out once in OnOpen, from the tile.
class AllianceHospitalInfoUIMediator : public Window<AllianceHospitalInfoParameter, MembersOnly>,
                                       public IFocusable {
 public:
  using Self = AllianceHospitalInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _focus.Get(); }

 private:
  void OnOpen(const AllianceHospitalInfoParameter& given) override;
  void Refresh();
  void OnDemolishClick();
  void OnGotoHealClick() { Open<AllianceHospitalUIMediator>(); }

  Ref<engine::SceneObject> _focus;
  Ref<engine::Text> _troopsValue;
  Ref<engine::Text> _membersValue;
  Ref<PartList> _slots;
  Ref<engine::Button> _demolishBtn;
  engine::Vector3 _objInScenePosition{0};
};
REGISTER_WINDOW(AllianceHospitalInfoUIMediator);

void AllianceHospitalInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_alliance_hospital").Size(760, 640).Scene("KingdomScene").Sample([] {
    return AllianceHospitalInfoParameter{SampleTileOnMap(TileType::AllianceHospital)};
  });
  // Has no content: it only gives ObjInUI an element at a fixed place to the left.
  window.Column(BIND(_focus, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  Pane card = window.Card();
  card.Figure("id_wounded_troops", BIND(_troopsValue, "p_value_troops"), "sp_icon_troops");
  card.Figure("id_members", BIND(_membersValue, "p_value_members"), "sp_icon_friends");
  window.Paragraph("alliance_hospital_info_tip").Name("p_text_top_hint").Small();
  window.Scroll()
      .Repeat<AllianceHospitalInfoSlot>(BIND(_slots, "p_slots"))
      .Empty("alliance_hospital_no_wounded");
  Pane foot = window.Foot();
  foot.Button(BIND(_demolishBtn, "p_btn_demolish"), "id_uppercase_demolish", &Self::OnDemolishClick).Red();
  foot.Button("id_uppercase_heal", &Self::OnGotoHealClick).Name("p_btn_goto_heal");
}

void AllianceHospitalInfoUIMediator::OnOpen(const AllianceHospitalInfoParameter& given) {
  // Without a tile the window closes before anything is registered. The delete listener and the
  // demolition below read the tile without checking it again.
  if (!given.mapTile) return CloseSelf();
  _objInScenePosition = MarchUtils::CenterOfThing(given.mapTile->Location(), TileType::AllianceHospital,
                                                  given.mapTile->resource_id);
  Refresh();
  Listen().On(DBRefer::AllianceHospitalDatabase().OnBatchChanged, &Self::Refresh);
  Listen().On(DBRefer::AllianceRosterDatabase().OnBatchChanged, &Self::Refresh);
  // Other alliances' hospitals may be deleted too, so the id is compared with the tile's alliance
  // before the window closes.
  Listen().On(DBRefer::AllianceHospitalDatabase().OnDelete, [this](const auto& hospital) {
    if (hospital->alliance_id == Given().mapTile->AllianceID()) CloseSelf();
  });
}

// Builds the whole list anew from the hospital of the player's own alliance. Without a hospital,
// or without troop data in it, the list is empty and both figures are 0.
void AllianceHospitalInfoUIMediator::Refresh() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto hospital = DBRefer::AllianceHospitalDatabase().FindCell(player.AllianceID());
  const auto members = hospital ? hospital->GetAllianceHospitalTroopsData() : std::nullopt;
  int64_t wounded = 0;
  std::set<int64_t> unfolded;
  // Has to run before Clear, as the slots themselves are the only record of who is unfolded. A
  // folded slot adds 0, the value for nobody.
  for (size_t i = 0; i < _slots->Count(); ++i) {
    unfolded.insert(_slots->At<AllianceHospitalInfoSlot>(i).UnfoldedMember());
  }
  _slots->Clear();
  // The vector from value_or is a temporary, which the loop keeps alive until it ends.
  for (const AllianceHospitalTroopData& member : members.value_or(std::vector<AllianceHospitalTroopData>())) {
    wounded += member.TotalWounded();
    // Counted before the slot is added, so the first member gets 0 + 1 = 1.
    const auto index = static_cast<int32_t>(_slots->Count()) + 1;
    _slots->Add<AllianceHospitalInfoSlot>().Feed(
        AllianceHospitalInfoSlotData{member, index, unfolded.contains(member.uid)});
  }
  _troopsValue->SetText(AmountFormat::Whole(wounded));
  // Counts the members listed in the hospital, not those of the whole alliance.
  _membersValue->SetText(std::to_string(_slots->Count()));
  // Decided on each refresh, so the button follows a change of the player's rank while the window
  // is open.
  SetVisible(_demolishBtn, player.IsR5orAbove());
}

void AllianceHospitalInfoUIMediator::OnDemolishClick() {
  // Nothing is sent until the player agrees. The place comes from the tile the window was opened
  // with, and the window closes by way of Then; a hospital deleted in another way closes it
  // through the listener in OnOpen.
  Ask("id_uppercase_warning", "alliance_hospital_remove_warning").Risky().OnYes(this, [this] {
    ModuleRefer::AllianceHospitalModule()
        .Demolish(Given().mapTile->map_x, Given().mapTile->map_y)
        .Then(this, &Self::CloseSelf);
  });
}
