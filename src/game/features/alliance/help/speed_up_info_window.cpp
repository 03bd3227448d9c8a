// AllianceSpeedInfoUIMediator: what a full charge of points brings the player and the other members.
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/help/speed_up_kinds.h"

class AllianceSpeedInfoUIMediator : public Window<> {
 public:
  using Self = AllianceSpeedInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;

  Ref<engine::Text> _textDescription;
  Ref<engine::Text> _textOwnBuilding;
  Ref<engine::Text> _textOwnResearch;
  Ref<engine::Text> _textMembersBuilding;
  Ref<engine::Text> _textMembersResearch;
};

REGISTER_WINDOW(AllianceSpeedInfoUIMediator);

void AllianceSpeedInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_alliance_speedups");
  window.Paragraph(BIND(_textDescription, "p_text_description"));
  const auto share = [&window](const char* heading, Binding building, Binding research) {
    Pane card = window.Card();
    card.Heading(heading);
    card.Figure("id_construction_speedups", std::move(building), "sp_icon_build");
    card.Figure("id_research_speedups", std::move(research), "sp_icon_research");
  };
  share("alliance_speedups_points_available_player", BIND(_textOwnBuilding), BIND(_textOwnResearch));
  share("alliance_speedups_points_available_alliance", BIND(_textMembersBuilding),
        BIND(_textMembersResearch));
}

void AllianceSpeedInfoUIMediator::OnOpen() {
  _textDescription->SetText(Utils::I18N("alliance_speedups_points_rewards_tip", "0",
                                        AllianceConstant(GameConfigNameConstant::ALLIANCE_SPEEDUP_CHARGE)));
  _textOwnBuilding->SetText(std::to_string(BuildingSpeedUps.OwnShare()));
  _textOwnResearch->SetText(std::to_string(ResearchSpeedUps.OwnShare()));
  _textMembersBuilding->SetText(std::to_string(BuildingSpeedUps.MembersShare()));
  _textMembersResearch->SetText(std::to_string(ResearchSpeedUps.MembersShare()));
}
