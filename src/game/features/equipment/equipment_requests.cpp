// What the module asks of the server, and what it does with the answers.
#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/db/city_tile.h"
#include "data/db/lord.h"
#include "data/db/package.h"
#include "data/db/user_info.h"
#include "data/db/user_job.h"
#include "framework/service/send_request.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/player/own_rows.h"
#include "game/ui/kit.h"
#include "game/ui/marquee_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/item.h"
#include "net/requests/player.h"

namespace {

using InBuilding = std::shared_ptr<OrderedMap<std::string, int64_t>>;

// Shared by the forge, upgrade and collection answers, so a new piece is shown in the same window
// whichever way it came. The pointer goes into the window's parameter as it is, so it must point
// to a config row and not to a temporary.
void Announce(const EquipmentMainConfigCell* piece) {
  ModuleRefer::GamePopupModule().ShowAwaited(UINameConstant::EquipmentMediator,
                                             UINameConstant::ForgeSuccessfullyMediator,
                                             AsParameter(ForgeSuccessfullyParameter{.Item = piece}));
}

}  // namespace

// Ties the server's answers, pushes and row changes to this module. Most of them lead to
// RaiseItemStateChange, which merges them into one OnItemStateChange for the windows; the others
// also have something to show to the player.
void EquipmentModule::OnRegister() {
  using Self = EquipmentModule;
  InitSuitData();
  Listen().Success<PlayerCollectEquipmentParameter>(&Self::OnEquipmentCollectionCallBack);
  Listen().Success<PlayerForgeEquipmentParameter>(&Self::OnPlayerForgeEquipmentCallBack);
  Listen().Success<PlayerEquipEquipmentParameter>(&Self::RaiseItemStateChange);
  Listen().Success<PlayerUnEquipEquipmentParameter>(&Self::RaiseItemStateChange);
  Listen().Success<PlayerDecomposeEquipmentParameter>(&Self::RaiseItemStateChange);
  Listen().Success<PlayerCancelForgetParameter>(&Self::RaiseItemStateChange);
  Listen().Success<PlayerUpgradeEquipmentParameter>(&Self::OnPlyaerEquipmentUpgradeCallBack);
  Listen().Success<ItemComposeParameter>(&Self::RaiseItemStateChange);
  Listen().Push(EQUIPMENT_DECOMPOSED, [] { Toast("toast_forge_duplicate_equipment"); });
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::RaiseItemStateChange);
  // A second listener for the same answer: the one above refreshes the windows, this one shows
  // what the dismantled piece gave back.
  Listen().Success<PlayerDecomposeEquipmentParameter>(&Self::OnEquipmentDecomposedCallBack);
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::RaiseItemStateChange);
  Listen().Event<SuitMarqueeEvent>(EventConstant::USER_EQUIPMENT_CHANGE_SUIT,
                                   &Self::OnPlyaerEquipmentSuitEvent);
  // The table also reports rows that are not the player's, so the change is filtered before
  // anything is read or refreshed.
  Listen().On(DBRefer::UserInfoDatabase().OnModify, [this](const auto& lord) {
    if (IsOwnRow(lord)) {
      OnOwnLordChanged();
    }
  });
  Listen().On(DBRefer::UserEquipmentDatabase().OnChanged, &Self::RaiseItemStateChange);
  Listen().On(DBRefer::UserJobDatabase().OnChanged, &Self::RaiseItemStateChange);
}

/// One answer changes many rows, and the windows build their lists anew each time.
void EquipmentModule::RaiseItemStateChange() {
  // The exchange returns the old flag, so only the first call of a burst schedules the signal:
  // three row changes from one answer give one OnItemStateChange, not three.
  if (!std::exchange(_isChangePending, true)) {
    Listen().After(0, [this] {
      // Cleared before the signal goes out, so that a change raised by one of its listeners
      // schedules another round instead of being swallowed.
      _isChangePending = false;
      OnItemStateChange();
    });
  }
}

/// The lord's row tells of a changed suit when its equipment is next read. That must not be in the middle of
/// a window's refresh.
void EquipmentModule::OnOwnLordChanged() {
  // The map is read for its side effect and the result is dropped. It has to happen before the
  // refresh is raised, so that the windows later read a row which has already reported its suit
  // change.
  if (const auto& lord = ModuleRefer::PlayerModule().UserInfo()) {
    lord->EquipmentMap();
  }
  RaiseItemStateChange();
}

// The user data comes back with the answer. If it holds a pointer to a const piece,
// OnPlayerForgeEquipmentCallBack announces that piece; with anything else, or nothing, the answer
// only refreshes the windows.
void EquipmentModule::SendForgeEquipment(int64_t i_slot, int64_t i_equipment, int64_t diamond, bool instant,
                                         const Lockable& lockable, std::any userdata) const {
  PlayWhenDone(PrefabPathConstant::SFX_CITY_CONSTRUCTION_PLANT_MANUFACTURE,
               SendRequest(PlayerForgeEquipmentParameter(i_slot, i_equipment, diamond, instant), lockable,
                           std::move(userdata)));
}

// The request names the line's DefaultEquipment, while the address of the line itself travels as
// user data, so the line must outlive the request. The sent request is returned for the caller to
// follow.
SentRequest EquipmentModule::SendEquipEquipment(const Line& group_config, Lockable lockable) const {
  return SendRequest(PlayerEquipEquipmentParameter(group_config.DefaultEquipment), lockable, &group_config);
}

void EquipmentModule::SendUnEquipEquipment(const Line& group_config, Lockable lockable) const {
  SendRequest(PlayerUnEquipEquipmentParameter(group_config.DefaultEquipment), lockable, &group_config);
}

// Does nothing without a forge tile, or when its map of pieces is null or empty, so callers may
// try it at any time.
void EquipmentModule::DoCollectEquipment(Lockable lockable) const {
  const auto forge = CityTile();
  const InBuilding pieces = forge ? forge->GetForgeInBuilding() : nullptr;
  if (pieces && !pieces->empty()) {
    // The map goes along as user data because OnEquipmentCollectionCallBack learns from it, and
    // not from the answer, which piece to announce. Sharing the pointer keeps the map alive until
    // then.
    SendRequest(PlayerCollectEquipmentParameter(forge->i_slot), lockable, pieces);
  }
}

void EquipmentModule::OnPlayerForgeEquipmentCallBack(const BaseServiceResponse& response) {
  // UserDataAs gives a pointer to the stored value, and that value is itself a pointer, hence the
  // dereference when announcing.
  if (const auto* piece = response.UserDataAs<const Piece*>()) {
    Announce(*piece);
  }
  RaiseItemStateChange();
}

// The enhance window attaches the next piece only if its line was not owned before. So a piece in
// the user data means a new line and gets the full window, while its absence means a plain success
// and gets a toast.
void EquipmentModule::OnPlyaerEquipmentUpgradeCallBack(const BaseServiceResponse& response) {
  if (const auto* piece = response.UserDataAs<const Piece*>()) {
    Announce(*piece);
  } else {
    Toast("toast_equipment_enhance_success");
  }
  RaiseItemStateChange();
}

void EquipmentModule::OnEquipmentCollectionCallBack(const BaseServiceResponse& response) {
  const auto* pieces = response.UserDataAs<InBuilding>();
  // Three separate cases of having nothing: no user data of this type, a null shared pointer, and
  // an empty map. All must be ruled out before front() is called below.
  if (pieces == nullptr || !*pieces || (*pieces)->empty()) {
    return;
  }
  // Only the first entry is announced, however many were collected. The entry's value, not its
  // key, is the id of the piece, and it is narrowed from 64 bits for the config lookup.
  const auto id = static_cast<int32_t>((*pieces)->front().second);
  if (const Piece* piece = ConfigRefer::EquipmentMainConfig().Find(id)) {
    Announce(piece);
    RaiseItemStateChange();
  }
}

// The dismantle window sends its own parameter as user data. The items and resources in it are
// joined into one list here; an answer without that parameter shows nothing.
void EquipmentModule::OnEquipmentDecomposedCallBack(const BaseServiceResponse& response) {
  if (const auto* dismantled = response.UserDataAs<EquipmentDismantleParameter>()) {
    HudItemCollectionParameter returned;
    returned.AddRewards(dismantled->dismantleItem);
    returned.AddRewards(dismantled->dismantleResource);
    Open<HudItemCollectionMediator>(std::move(returned));
  }
}

void EquipmentModule::OnPlyaerEquipmentSuitEvent(const SuitMarqueeEvent& event) {
  // The way from piece to line to suit may end at any link. Each null passes on to the next step,
  // so a piece outside a suit ends at the single check below.
  const auto* line = event.equip_config ? event.equip_config->EquipmentGroup2Cell() : nullptr;
  const auto* suit = line ? line->SuitGroup2Cell() : nullptr;
  // The boosts of fewer pieces stay as they are.
  const auto* changed = suit ? suit->GetBenefitsByCount(event.suit_count) : nullptr;
  if (changed == nullptr) {
    return;
  }
  // One marquee line per benefit. The isAdd flag picks the value text, the phrase and the colour
  // together: green for a gained benefit, red for a lost one.
  for (const Benefit& benefit : *changed) {
    const std::string text = benefit.LocName() + " " +
                             (event.isAdd ? BenefitExtension::GetValueStrAddtion(benefit)
                                          : BenefitExtension::GetValueOpposite(benefit));
    ModuleRefer::MarqueeModule().AddMarqueeVertical(
        {Utils::I18N(event.isAdd ? "equipment_set_gain_num" : "equipment_set_loss_num", "0", text),
         event.isAdd ? engine::Color{0, 1, 0} : engine::Color{1, 0, 0}});
  }
}
