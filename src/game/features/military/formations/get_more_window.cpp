// TroopFormationGetMoreUIMediator: three ways to a further saved formation.
#include "data/config/game_configs.h"
#include "data/db/rewards.h"
#include "game/base/economy_events.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/military/formations/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/kit.h"

// The number of an enumerator plus 1 is shown in the cell's title, so their order matters:
// TroopFormation1 is 0 and reads as 1.
enum class TroopFormationGetMoreType { TroopFormation1, TroopFormation2, TroopFormation3 };

struct TroopFormationGetMoreCellData {
  TroopFormationGetMoreType type{};
  const char* localization = "";
  // The level that has to be reached, which also goes into the requirement text. It stays 0 for
  // the month card, where no level is compared.
  int32_t value = 0;
};

// One way to a formation, shown either with a button that leads there or as unlocked. It checks
// its condition when it is fed and doesn't listen to events itself.
class TroopFormationGetMoreCell : public Part<TroopFormationGetMoreCellData> {
 public:
  using Self = TroopFormationGetMoreCell;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const TroopFormationGetMoreCellData& way) override;
  bool IsCellUnlocked() const;
  void OnGoToClicked();

  Ref<engine::Text> _troopLevelText;
  Ref<engine::Text> _troopReqText;
  Ref<StateSwitch> _states;
};

REGISTER_PART(TroopFormationGetMoreCell);

void TroopFormationGetMoreCell::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  Pane texts = card.Column();
  texts.Text(BIND(_troopLevelText)).Bold();
  texts.Paragraph(BIND(_troopReqText));
  // The button has to come before the text, since OnFeed picks them by position: 0 while locked, 1
  // once unlocked.
  Pane states = card.States(BIND(_states)).Size(170, 56);
  states.Button("id_uppercase_goto", &Self::OnGoToClicked).Name("p_btn_goto");
  states.Text("id_unlocked").Centered().Bold();
}

void TroopFormationGetMoreCell::OnFeed(const TroopFormationGetMoreCellData& way) {
  _troopLevelText->SetText(Utils::I18N("troop_formation_num_title", "0", static_cast<int>(way.type) + 1));
  _troopReqText->SetText(Utils::I18N(way.localization, "0", way.value));
  SetVisible(_troopReqText, !IsCellUnlocked());
  _states->Show(IsCellUnlocked() ? 1 : 0);
}

// Reaching the level exactly is enough for the first two ways. The second also needs VIP to be
// active, so a player with a high enough level whose VIP has run out still sees it locked.
bool TroopFormationGetMoreCell::IsCellUnlocked() const {
  const VipModule& vip = ModuleRefer::VipModule();
  switch (Item().type) {
    case TroopFormationGetMoreType::TroopFormation1:
      return ModuleRefer::PlayerModule().StrongholdLevel() >= Item().value;
    case TroopFormationGetMoreType::TroopFormation2:
      return vip.IsVipActive() && vip.UserVipLevel() >= Item().value;
    case TroopFormationGetMoreType::TroopFormation3:
      return DBRefer::UserMonthCardDatabase().HaveValidMonthCard();
  }
  // Reached only by a value outside the enumerators, which counts as locked.
  return false;
}

void TroopFormationGetMoreCell::OnGoToClicked() {
  // The stronghold way hands over to the guide and returns here. The other two open a window of
  // their own and then close this one.
  if (Item().type == TroopFormationGetMoreType::TroopFormation1) {
    return ModuleRefer::GuideModule().Execute("goto_next_castle");
  }
  UIManager::Instance().Open(Item().type == TroopFormationGetMoreType::TroopFormation2
                                 ? UINameConstant::VipUIMediator
                                 : UINameConstant::DailyMonthUIMediator);
  CloseWindow<TroopFormationGetMoreUIMediator>();
}

class TroopFormationGetMoreUIMediator : public Window<> {
 public:
  using Self = TroopFormationGetMoreUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowWays();

  Ref<PartList> _getMoreCells;
};

REGISTER_WINDOW(TroopFormationGetMoreUIMediator);

void TroopFormationGetMoreUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("troop_formation_get_more");
  window.Repeat<TroopFormationGetMoreCell>(BIND(_getMoreCells));
}

void TroopFormationGetMoreUIMediator::OnOpen() {
  ShowWays();
  // A condition may be met while the window is open, for instance when VIP becomes active, and the
  // list is then built again.
  Listen().Event<BenefitsChangedEvent>(&Self::ShowWays);
}

void TroopFormationGetMoreUIMediator::ShowWays() {
  using enum TroopFormationGetMoreType;
  const auto& constants = ConfigRefer::GameConfigsConfig();
  // Setting new items is what brings the cells up to date. The order here is the order in which
  // the ways are listed.
  _getMoreCells->SetItems(std::vector<TroopFormationGetMoreCellData>{
      {TroopFormation1, "troop_formation_unlock_method_1",
       constants.GetIntValue(GameConfigNameConstant::ARMY_FORMATION_NEED_BUILDING_LEVEL, 0)},
      {TroopFormation2, "troop_formation_unlock_method_2",
       constants.GetIntValue(GameConfigNameConstant::ARMY_FORMATION_NEED_VIP_LEVEL, 0)},
      {TroopFormation3, "troop_formation_unlock_method_3", 0}});
}
