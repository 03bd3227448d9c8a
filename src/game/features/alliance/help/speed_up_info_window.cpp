// AllianceSpeedInfoUIMediator: what a full charge of points brings the player and the other members.
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/help/speed_up_kinds.h"

// Explains in a popup what a full charge pays out. Describe builds two cards of the same shape,
// one for the player and one for the members, and OnOpen then fills their figures from
// BuildingSpeedUps and ResearchSpeedUps. The values are read once, on opening, and no request is
// sent from here.
class AllianceSpeedInfoUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceSpeedInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;

  Ref<engine::Text> TextDescription;
  Ref<engine::Text> TextValueBuildspeedup1;
  Ref<engine::Text> TextValueResearchspeedup1;
  Ref<engine::Text> TextValueBuildspeedup2;
  Ref<engine::Text> TextValueResearchspeedup2;
};

REGISTER_WINDOW(AllianceSpeedInfoUIMediator);

void AllianceSpeedInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_alliance_speedups");
  window.Paragraph(BIND(TextDescription, "p_text_description"));
  // Both cards list building before research. The bindings are taken by value and moved on, since
  // each belongs to just one figure.
  const auto share = [&window](const char* heading, Binding building, Binding research) {
    Pane card = window.Card();
    card.Heading(heading);
    card.Figure("id_construction_speedups", std::move(building), "sp_icon_build");
    card.Figure("id_research_speedups", std::move(research), "sp_icon_research");
  };
  share("alliance_speedups_points_available_player",
        BIND(TextValueBuildspeedup1, "p_text_value_buildspeedup1"),
        BIND(TextValueResearchspeedup1, "p_text_value_researchspeedup1"));
  share("alliance_speedups_points_available_alliance",
        BIND(TextValueBuildspeedup2, "p_text_value_buildspeedup2"),
        BIND(TextValueResearchspeedup2, "p_text_value_researchspeedup2"));
}

void AllianceSpeedInfoUIMediator::OnOpen() {
  TextDescription->SetText(Utils::I18N("alliance_speedups_points_rewards_tip", "0",
                                       AllianceConstant(GameConfigNameConstant::ALLIANCE_SPEEDUP_CHARGE)));
  // Fields ending in 1 sit on the player's card and take OwnShare; those ending in 2 sit on the
  // members' card and take MembersShare. Swapping them would still compile, as all are plain
  // texts.
  TextValueBuildspeedup1->SetText(std::to_string(BuildingSpeedUps.OwnShare()));
  TextValueResearchspeedup1->SetText(std::to_string(ResearchSpeedUps.OwnShare()));
  TextValueBuildspeedup2->SetText(std::to_string(BuildingSpeedUps.MembersShare()));
  TextValueResearchspeedup2->SetText(std::to_string(ResearchSpeedUps.MembersShare()));
}
