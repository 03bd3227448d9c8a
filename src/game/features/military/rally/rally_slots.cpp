/*
 * Draws the numbered rows of a rally and handles the clicks on them. A RallySlotData is fed to
 * RallySlot, which shows one of three rows by its kind and passes on either the member or the
 * whole rally. Below a member's row it can unfold a second part with his beast and troops, which
 * is fed only on opening. The member's row renews its march time every second, while the other
 * rows change only when fed. Clicks end in the rally's own methods, in the march and radar
 * modules, or in a message that tells why nothing happens.
 */
#include "game/features/military/rally/rally_slots.h"

#include "data/config/game_configs.h"
#include "data/config/troops.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/economy/stamina/stamina_module.h"
#include "game/features/march/details/troop_parts.h"
#include "game/features/march/march_module.h"
#include "game/features/military/radar/radar_module.h"
#include "game/features/military/wars/rally_data.h"
#include "game/features/military/wars/war_member_picture.h"
#include "game/features/player/player_module.h"

REGISTER_PART(RallyMemberSlot);
REGISTER_PART(RallyMemberSlotEx);
REGISTER_PART(RallyEmptySlot);
REGISTER_PART(RallyLockSlot);
REGISTER_PART(RallySlot);

void RallyMemberSlot::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Part(BIND(_playerIcon, "p_icon_avater")).Size(64, 64);
  Pane texts = row.Column();
  texts.Text(BIND(_playerName, "p_text_player_name")).Bold();
  texts.Amount("sp_icon_troop_amount", BIND(_troopCounts, "p_text_troops_donated"));
  row.Image(BIND(_beastIcon, "p_icon_beast"), "sp_icon_beasts").Size(36, 36);
  // The panes follow the order of Way: first the bar for Marching, then the text for Arrived.
  // Whoever adds a state has to extend both in step.
  Pane way = row.States(BIND(_way)).Size(0, 44).Share(1);
  way.Bar(BIND(_marchProgress, "p_progress_bar_marching_time"))
      .Caption(BIND(_remainTime, "p_progress_bar_marching_time_value"));
  way.Text("id_troops_arrived").Name("p_text_troops_arrived").Centered();
  row.Button(BIND(_speedButton, "p_btn_speed_up"), "id_uppercase_speedup", &Self::OnSpeedUp);
  // The first image stands for folded, the second for unfolded; SetOpen picks them by 0 and 1.
  Pane chevron = row.States(BIND(_chevron)).Size(28, 28);
  chevron.Image("sp_sign_right").Size(28, 28);
  chevron.Image("sp_sign_down").Size(28, 28);
}

void RallyMemberSlot::SetOpen(bool isOpen) {
  _chevron->Show(isOpen ? 1 : 0);
}

void RallyMemberSlot::OnFeed(const WarMember& member) {
  WarMember face = member;
  // The prefab is cleared on a copy, because the member that was fed must keep his own.
  face.Prefab.clear();
  _playerIcon->Feed(face);
  _playerName->SetText(member.Name);
  // A member without a march is still listed, with 0 troops and no beast.
  _troopCounts->SetText(AmountFormat::Short(member.MarchCell ? member.MarchCell->GetTroopCount() : 0));
  SetVisible(_beastIcon, member.MarchCell && member.MarchCell->i_beast > 0);
  // Each feed folds the chevron. RallySlot sets the real state afterwards, so its own SetOpen has
  // to follow the feed.
  SetOpen(false);
  RefreshTime();
  Listen().EverySecond(&Self::RefreshTime);
}

// Runs once on feeding, so that the row is right before the first second has passed, and then
// every second. A member without a march counts as arrived.
void RallyMemberSlot::RefreshTime() {
  const auto& march = Item().MarchCell;
  const int64_t remaining = march ? march->RemainingMarchingTime() : 0;
  _way->Show(remaining > 0 ? Way::Marching : Way::Arrived);
  // `march` may be null, but then `remaining` is 0 and the && stops before the pointer is used.
  // The block below relies on the same.
  SetVisible(_speedButton, remaining > 0 && march->CanSpeedUp());
  if (remaining > 0) {
    _marchProgress->SetValue(march->Progress());
    _remainTime->SetText(march->GetStateDescription() + " " + Utils::FormatSimpleTime(remaining));
  }
}

void RallyMemberSlot::OnSpeedUp() {
  Open<MarchSpeedUpMediator>({.march = Item().MarchCell});
}

void RallyMemberSlotEx::Describe(WindowDescription<Self>& part) {
  part.Line();
  part.Part(BIND(_beastSlot));
  part.Part(BIND(_content));
  part.Button(BIND(_repatriateButton, "p_btn_repatriate"), "id_uppercase_send_back", &Self::OnRepatriated)
      .Red();
}

void RallyMemberSlotEx::OnFeed(const RallySlotData& slot) {
  const auto& march = slot.member.MarchCell;
  if (!march) {
    return;
  }
  _beastSlot->SetData(march->uid, march->i_beast);
  _content->SetData(MarchDetailLayout::StrongestFirst(march->CurrentTroops()));
  SetVisible(_repatriateButton, march->CanRepatriate());
}

// For an attack the rally itself sends the member back, and nothing is asked here. For a defence
// the player has to confirm first, and the request depends on where the troops are.
void RallyMemberSlotEx::OnRepatriated() {
  const int64_t uid = Item().member.Uid;
  if (!Item().rally->IsDefense()) {
    return Item().rally->Repatriate(uid);
  }
  // By then this row may show another defender.
  Ask("id_uppercase_send_back", "sendback_rally_tip")
      .Risky()
      .OnYes(this, [this, uid, march = Item().member.MarchCell] {
        // The state is read when the player says yes, not when he clicks the button. Troops still
        // on their way are called back through the radar module, all others through the embassy
        // request.
        if (march->state == MarchDatabaseCell::EnumState::marching) {
          ModuleRefer::RadarModule().SendRepatriateRequest(uid, march->march_id, _repatriateButton);
        } else {
          ModuleRefer::MarchModule().SendEmbassyTroopBack(uid, _repatriateButton);
        }
      });
}

void RallyEmptySlot::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Text("id_vacant");
  row.Button(BIND(_onJoinButton, "p_btn_tap_to_join"), "id_uppercase_send_troops", &Self::OnJoin)
      .Green()
      .Price(BIND(_stamina));
}

/// Only camps cost stamina.
void RallyEmptySlot::OnFeed(const IRallyData& rally) {
  SetVisible(_onJoinButton, rally.CanJoin());
  SetVisible(_stamina, dynamic_cast<const RallyDataGveCamp*>(&rally) != nullptr);
  // The price is set for every rally, even where the tag is hidden. That is why OnJoin checks for
  // a camp again before it asks whether stamina is lacking.
  _stamina->Show(
      "sp_icon_resource_lord_stamina",
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::GVE_BOSS_STAMINA_COST, 0),
      [] { return ModuleRefer::StaminaModule().GetCurrentStamina(); });
}

// The button's visibility dates from the last feed, so the conditions are checked again on the
// click. The first that fails decides the message: for a full camp rally, a player who also lacks
// stamina is told about the stamina. Only when none fails does the rally's Join run.
void RallyEmptySlot::OnJoin() {
  const IRallyData& rally = Item();
  if (dynamic_cast<const RallyDataGveCamp*>(&rally) && _stamina->IsLacking()) {
    Toast("monster_attack_not_enough_stamina_description");
  } else if (rally.IsJoin(ModuleRefer::PlayerModule().Uid())) {
    ShowMessage("", "rally_alway_join");
  } else if (rally.IsFull()) {
    ShowMessage("", "rally_full_tip");
  } else if (!rally.HasTimes()) {
    Toast("toast_throne_first_insufficient_attacks");
  } else {
    rally.Join();
  }
}

void RallyLockSlot::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row().Name("p_lock_button").OnClick(&Self::OnLockClickHandler);
  row.Image("sp_icon_lock").Size(36, 36);
  row.Text("id_locked");
}

void RallyLockSlot::OnLockClickHandler() {
  // The type of the defending leader picks the tip: a City gives the PvP text, a GveCamp the GvE
  // one.
  const TileType target = Item().GetDefendLeader().Type;
  const bool isHeldByPlayers =
      target == TileType::City || target == TileType::MiniWonder || target == TileType::SuperMine;
  Toast(isHeldByPlayers ? "toast_pvp_rally_slots_unlock_tip" : "toast_gve_rally_max_slots");
}

void RallySlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane header = card.Row().Name("p_slot_header").OnClick(&Self::OnExpandItem);
  header.Text(BIND(_index, "p_value_index")).Bold().Size(28, 0);
  // The parts are added in the order of RallySlotData::Kind: Member, Empty, Lock.
  Pane kinds = header.States(BIND(_kinds)).Size(0, 68).Share(1);
  kinds.Part(BIND(_memberSlot, "p_slot_joined"));
  kinds.Part(BIND(_emptySlot, "p_slot_empty"));
  kinds.Part(BIND(_lockSlot, "p_slot_locked"));
  card.Part(BIND(_memberExSlot, "p_slot_expand")).Hidden();
}

void RallySlot::OnFeed(const RallySlotData& slot) {
  _index->SetText(std::to_string(slot.index));
  _kinds->Show(slot.kind);
  switch (slot.kind) {
    case RallySlotData::Kind::Member:
      _memberSlot->Feed(slot.member);
      break;
    case RallySlotData::Kind::Empty:
      _emptySlot->Feed(slot.rally);
      break;
    case RallySlotData::Kind::Lock:
      _lockSlot->Feed(slot.rally);
      break;
  }
  // Has to come after the switch, since feeding the member's row folds its chevron again.
  SetOpen(slot.isOpen);
}

// Only a member has troops to unfold; a click on the header of a free or locked place changes
// nothing.
void RallySlot::OnExpandItem() {
  if (Item().kind == RallySlotData::Kind::Member) {
    SetOpen(!_isOpen);
  }
}

// Keeps three things in step: the flag that OpenMember reads, the unfolded part and the chevron.
// The details are fed before they are shown and not at all while folded, so reopening a row also
// brings them up to date.
void RallySlot::SetOpen(bool isOpen) {
  _isOpen = isOpen;
  if (isOpen) {
    _memberExSlot->Feed(Item());
  }
  SetVisible(_memberExSlot, isOpen);
  _memberSlot->SetOpen(isOpen);
}
