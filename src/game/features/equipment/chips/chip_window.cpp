// EQChipUIMediator: slot by slot, the chips that the player owns and those that he can compose.
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/chips/chip_pages.h"
#include "game/features/equipment/chips/chip_selection.h"
#include "game/features/equipment/equipment_currency.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/equipment/gems/parameters.h"
#include "game/ui/kit.h"

// The chip selection is kept by the EquipmentStoneModule and not here, so it outlives the window;
// that is why OnOpen and OnClose both reset it. Describe binds the three pages, and OnOpen fills
// them.
class EQChipUIMediator : public Window<std::optional<EQChipParameter>> {
 public:
  using Self = EQChipUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const EQChipParameter& given) override;
  void OnClose() override;
  void buttonHandbookCallBack() { Open<EquipmentStoneHandbookUIMediator>(); }
  void OnDepotClicked() { Open<EquipmentsStoneUIMediator>(); }
  static EQChipSelectData& Selection() { return *ModuleRefer::EquipmentStoneModule().EQChipSelectedData(); }

  Ref<EquipmentCurrencyBar> gameobjectCurrencyBar;
  Ref<EQChipLeftPage> eqchipleftpageContentLeft;
  Ref<EQChipCenterPage> eqchipcenterpageContentCenter;
  Ref<EQChipRightPage> eqchiprightpageContentRight;
};

REGISTER_WINDOW(EQChipUIMediator);

void EQChipUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_microchip_library").Sample([] { return EQChipParameter(); });
  window.Header().Part(BIND(gameobjectCurrencyBar, "p_currency_bar")).Size(150, 48);
  window.Header()
      .Button("id_uppercase_microchip_depot", &Self::OnDepotClicked)
      .Name("p_btn_depot")
      .Size(150, 48);
  window.Header()
      .Button("id_uppercase_showcase", &Self::buttonHandbookCallBack)
      .Name("p_btn_handbook")
      .Size(150, 48);
  // The shares of the three pages weigh against each other and are no percentages: they add up to
  // 120, so the left page takes 32 of 120 parts, a little over a quarter.
  Pane pages = window.Row().Grow();
  pages.Part(BIND(eqchipleftpageContentLeft, "p_content_left")).Share(32);
  pages.Part(BIND(eqchipcenterpageContentCenter, "p_content_center")).Share(43);
  pages.Part(BIND(eqchiprightpageContentRight, "p_content_right")).Share(45);
  window.Text("microchip_insert_to_gain_tip").Name("p_text_discription").Centered().Small();
}

void EQChipUIMediator::OnOpen(const EQChipParameter& given) {
  // The reset comes before the calls to the pages, so that none of them starts with a choice left
  // over from an earlier opening. Only the left page is told of the equipment in the parameter.
  Selection().ReSet();
  gameobjectCurrencyBar->Show(GameConfigNameConstant::GEM_EXP_DISPLAY);
  eqchipleftpageContentLeft->SetTableView(given.i_equipment);
  eqchipcenterpageContentCenter->Open();
  eqchiprightpageContentRight->Open();
}

// The centre and right pages are closed to match their Open in OnOpen. The left page was only
// given its table there.
void EQChipUIMediator::OnClose() {
  Selection().ReSet();
  eqchipcenterpageContentCenter->Close();
  eqchiprightpageContentRight->Close();
}
