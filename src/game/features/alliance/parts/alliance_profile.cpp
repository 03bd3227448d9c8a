// Shows who an alliance is.
#include "game/features/alliance/parts/alliance_profile.h"

#include "game/features/alliance/alliance_texts.h"

// Lays out a card of four labelled figures and fills it from two database rows: leader, member
// count and language come from the alliance's own row, power from the extended one. Show
// subscribes to nothing, so its caller has to call it again when either row changes.
REGISTER_PART(AllianceProfile);

void AllianceProfile::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Figure("id_leader", BIND(_textLeaderName, "p_text_leader_value"));
  card.Figure("id_power", BIND(_textAlliancePower, "p_text_power_value"));
  card.Figure("id_members", BIND(_textAllianceMember, "p_text_members_value"));
  card.Figure("id_language", BIND(_textAllianceLanguage, "p_text_language_value"));
}

void AllianceProfile::Show(const AllianceDatabaseCell& alliance, const AllianceExtDatabaseCell& figures) {
  _textLeaderName->SetText(AllianceTexts::NameOfPlayer(alliance.alliance_creator_id));
  _textAlliancePower->SetText(AmountFormat::Short(figures.Power()));
  _textAllianceMember->SetText(AllianceTexts::Share(alliance.member_count, alliance.member_max));
  _textAllianceLanguage->SetText(alliance.Language());
}
