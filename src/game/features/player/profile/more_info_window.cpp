// PlayerProfileMoreInfoUIMediator: all figures of the player, and the way to another portrait.
#include "data/db/user_info.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/profile/profile_statistics.h"

// Shows a portrait beside a scrolling list of sections. The statistics come from the Json that the
// window was opened with, while the benefit sections are built without it. OnOpen fills the list
// and sets up the listeners; the portrait is drawn by OnShow. After that, a change of benefits
// rebuilds the whole list, and a changed user row redraws the portrait.
class PlayerProfileMoreInfoUIMediator : public Window<std::optional<PlayerProfileMoreInfoParameter>> {
 public:
  using Self = PlayerProfileMoreInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const PlayerProfileMoreInfoParameter& given) override;
  // OnOpen does not draw the portrait itself, so this call is what first fills it, and it
  // refreshes it at each later showing.
  void OnShow() override { ShowPortrait(); }
  void ShowFigures();
  void ShowPortrait();
  void OnChangePortraitClicked();

  Ref<engine::Image> _2DPreview;
  Ref<engine::Button> _changePortraitButton;
  Ref<PartList> _sections;
};

REGISTER_WINDOW(PlayerProfileMoreInfoUIMediator);

void PlayerProfileMoreInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_more_info").Sample([] {
    return PlayerProfileMoreInfoParameter{Json::Parse(
        R"({"battle_power": 1225140, "economic_power": 686640, "battles_won": 12, "win_ratio": 0.75})")};
  });
  auto [left, right] = window.Columns(2, 3);
  left.Stage().On("sp_card").Image(BIND(_2DPreview));
  left.Foot().Button(BIND(_changePortraitButton), "id_uppercase_change_portrait",
                     &Self::OnChangePortraitClicked);
  right.Scroll().Repeat<ProfileSectionComponent>(BIND(_sections));
}

void PlayerProfileMoreInfoUIMediator::OnOpen(const PlayerProfileMoreInfoParameter&) {
  Listen().Event<BenefitsChangedEvent>(&Self::ShowFigures);
  // The order for another portrait may be answered after the player has come back here.
  Listen().On(DBRefer::UserInfoDatabase().OnModify, &Self::ShowPortrait);
  ShowFigures();
}

void PlayerProfileMoreInfoUIMediator::ShowFigures() {
  // Stays the same while the window is open, so a rebuild after BenefitsChangedEvent can only
  // bring new values to the OfBenefits sections.
  const Json& statistics = Given().data;
  _sections->SetItems(std::vector{
      ProfileSection::OfStatistics("battle_power", "id_battle_power", statistics),
      ProfileSection::OfStatistics("economic_power", "id_economic_power", statistics),
      ProfileSection::OfStatistics("combat_stats", "id_combat_stats", statistics),
      ProfileSection::OfBenefits("military", "id_military"),
      ProfileSection::OfBenefits("city_defense", "id_base_defense"),
      ProfileSection::OfBenefits("resource", "id_resources"),
      ProfileSection::OfBenefits("city_development", "id_base_development"),
  });
}

void PlayerProfileMoreInfoUIMediator::ShowPortrait() {
  // Takes no row from the event but reads the player's own, so a change to somebody else's row
  // merely draws the same portrait again. Without a row, the picture stays as it was.
  if (const auto& lord = ModuleRefer::PlayerModule().UserInfo()) {
    ShowSprite(_2DPreview, lord->PortraitPath());
  }
}

void PlayerProfileMoreInfoUIMediator::OnChangePortraitClicked() {
  // While the newbie module is running, the button stays visible but a click does nothing.
  if (!ModuleRefer::NewbieModule().IsRunning()) {
    Open<PlayerChangePortraitUIMediator>();
  }
}
