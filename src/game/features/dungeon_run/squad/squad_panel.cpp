// The places of the squad.
#include "game/features/dungeon_run/squad/squad_panel.h"

#include "data/db/beast_dungeon.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/player/player_module.h"

// Draws the squad's places and adds up the power of the beasts in them. Show reads the player's
// row for one dungeon and hands each place its beast id, from which the slot decides which of its
// three faces is visible. Tapping a slot that isn't locked opens the assign window with the slot's
// number and the dungeon's secret value. The recommended power comes from the caller, separately
// from Show.
REGISTER_PART(BeastDungeonTeamSlotRenderer);
REGISTER_PART(BeastDungeonSquadPanel);

void BeastDungeonTeamSlotRenderer::Describe(WindowDescription<Self>& part) {
  part.Size(132, 132);
  // The three faces lie on top of each other inside one button; SetData leaves one of them visible
  // for locked, empty or a beast.
  Pane slot = part.Stack(BIND(_btnSlot, "p_btn_slot")).On("sp_inset").Grow().OnClick(&Self::OnSlotClick);
  Pane locked = slot.Column(BIND(_locked, "p_slot_locked")).Centered().Small();
  locked.Image("sp_icon_lock").Size(48, 48);
  locked.Paragraph(BIND(_textUnlockHint, "p_text_unlock_hint"));
  slot.Column(BIND(_unlocked, "p_slot_unlocked")).Centered().Image("sp_sign_plus").Size(56, 56);
  slot.Column(BIND(_assigned, "p_slot_assigned")).Centered().Part(BIND(_beastIcon));
}

void BeastDungeonTeamSlotRenderer::SetData(int64_t beastId, int32_t slot, int32_t secret) {
  Bind();
  _beastId = beastId;
  _slot = slot;
  _secret = secret;
  SetVisible(_locked, beastId == Locked);
  SetVisible(_unlocked, beastId == Empty);
  SetVisible(_assigned, beastId != Locked && beastId != Empty);
  _textUnlockHint->SetText(Utils::I18N("dungeon_level_unlock_tip", "0",
                                       ModuleRefer::BeastDungeonModule().GetUnlockDifficulty(slot)));
  if (beastId > 0) {
    // The icon gets the same handler as the button beneath it, so a tap on the beast opens the
    // window too.
    _beastIcon->SetDungeonData(Beasts::Own(static_cast<int32_t>(beastId)),
                               Weakly<const BeastPointer&>(this, &Self::OnSlotClick));
  }
}

void BeastDungeonTeamSlotRenderer::OnSlotClick() {
  // An empty place and a filled one both open the window; only a locked one ignores the tap.
  if (_beastId != Locked) {
    Open<BeastDungeonAssignUIMediator>(
        {.slot = _slot, .title = Utils::I18N("id_uppercase_beast_squad"), .secret = _secret});
  }
}

void BeastDungeonSquadPanel::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading("id_beast_squad").Name("p_panel_title_text").Centered();
  Pane slots = card.Row();
  slots.Space();
  slots.Part(BIND(_beastSlot1, "p_item_slot1"));
  slots.Part(BIND(_beastSlot2, "p_item_slot2"));
  slots.Part(BIND(_beastSlot3, "p_item_slot3"));
  slots.Space();
  card.Figure("id_battle_power", BIND(_currentPowerValueText, "p_value_current_power"));
  card.Figure("id_recommended_battle_power", BIND(_recommendPowerValueText, "p_value_recommend_power"));
}

void BeastDungeonSquadPanel::Show(int32_t secret) {
  const auto progress = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(secret);
  if (!progress) {
    return;
  }
  const Ref<BeastDungeonTeamSlotRenderer> slots[] = {_beastSlot1, _beastSlot2, _beastSlot3};
  const auto& squad = progress->GetSlot2BeastMap();
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  int64_t power = 0;
  // Starts as true and turns false at the first beast, so that a second Show doesn't inherit the
  // earlier answer.
  _isEmpty = true;
  // Bounded by both the squad's map and the three slots, so neither is overrun.
  for (size_t place = 0; place < std::min(squad.size(), std::size(slots)); ++place) {
    // The map counts its places from 1, the array from 0.
    const auto number = static_cast<int32_t>(place) + 1;
    const int64_t beast = squad.Get(number);
    slots[place]->SetData(beast, number, secret);
    // Locked (-1) and empty (0) places both count as no beast. With 7, 0 and -1 the squad isn't
    // empty, and its power is that of beast 7 alone.
    _isEmpty = _isEmpty && beast <= 0;
    power +=
        beast > 0 ? ModuleRefer::BeastModule().CalculateDungeonPower(uid, static_cast<int32_t>(beast)) : 0;
  }
  _currentPowerValueText->SetText(AmountFormat::Whole(power));
}

void BeastDungeonSquadPanel::ShowRecommendedPower(int64_t power) {
  _recommendPowerValueText->SetText(AmountFormat::Whole(power));
}
