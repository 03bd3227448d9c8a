/*
 * Fills the card of one reinforcing march from its table row and decides who may send it home.
 * OnFeed writes owner, beast and troops, then calls UpdateTroopRecallButton, which sets caption
 * and visibility; a click ends in OnMarchRecall. Both are virtual, so the embassy's card changes
 * the rule and the request and shares the rest.
 */
#include "game/features/march/reinforcement/troop_detail_cell.h"

#include "data/config/troops.h"
#include "data/db/alliance_roster.h"
#include "data/db/user_info.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"

REGISTER_PART(TroopDetailCell);
REGISTER_PART(EmbassyTroopDetailCell);

namespace {

constexpr int32_t OfficerRank = 4;

// Anyone missing from the roster ranks 0, below the officers.
int32_t RankOf(int64_t allianceId, int64_t uid) {
  const auto member = DBRefer::AllianceRosterDatabase().FindCell(allianceId, uid);
  return member ? member->title : 0;
}

}  // namespace

void TroopDetailCell::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane top = card.Row();
  top.Part(BIND(_owner)).Grow();
  top.Button(BIND(_buttonCallback, "p_btn_action"), "id_uppercase_recall", &Self::OnMarchRecall)
      .Size(190, 56)
      .Caption(BIND(_textCallback, "p_text_action"));
  card.Line();
  card.Part(BIND(_beast));
  card.Part(BIND(_marchDetailLayout));
}

void TroopDetailCell::OnFeed(const MarchDatabaseCell& march) {
  const auto owner = march.UserInfo();
  _owner->SetData(owner ? owner->name : "", owner ? Utils::I18N("id_lv") + std::to_string(owner->level) : "",
                  Utils::I18N("id_troops") + " " + AmountFormat::Whole(march.GetTroopCount()));
  _beast->SetData(march.uid, march.i_beast);
  _marchDetailLayout->SetData(MarchDetailLayout::StrongestFirst(march.CurrentTroops()));
  UpdateTroopRecallButton();
}

void TroopDetailCell::ShowButton(std::string_view caption, bool isShown) {
  _textCallback->SetText(Utils::I18N(caption));
  SetVisible(_buttonCallback, isShown);
}

void TroopDetailCell::UpdateTroopRecallButton() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (Item().uid == player.Uid()) {
    return ShowButton("id_uppercase_recall", true);
  }
  const int32_t rank = RankOf(player.AllianceID(), player.Uid());
  // A rank above 4 may send back anybody, rank 4 only those below it: 4 against 3 passes, 4
  // against 4 does not.
  const bool outranks = rank > OfficerRank ||
                        (rank == OfficerRank && RankOf(Item().OwnerAllianceID(), Item().uid) < OfficerRank);
  // Both must hold, and the flag is off by default, so a list has to opt in before officers see
  // the button.
  ShowButton("id_uppercase_send_back", IsTroopSendBackByTitle && outranks);
}

void TroopDetailCell::OnMarchRecall() {
  // The event makes the open reinforcement lists redraw.
  ModuleRefer::MarchModule().RecallMarch(Item().kid, Item().march_id, _buttonCallback,
                                         [] { RaiseEvent(EventConstant::MARCH_TROOP_RECALL); });
}

void EmbassyTroopDetailCell::UpdateTroopRecallButton() {
  // The test is on the march's target, not on its owner or any rank.
  ShowButton("id_uppercase_send_back", Item().opp_uid == ModuleRefer::PlayerModule().Uid());
}

void EmbassyTroopDetailCell::OnMarchRecall() {
  ModuleRefer::MarchModule().SendEmbassyTroopBack(Item().uid, _buttonCallback);
}
