/*
 * Lays out one benefit as a row, its name at the left and its value at the right, and fills it
 * from the data that a list feeds in. Rows with an even index get a tinted background, so a list
 * that counts from 0 stripes itself.
 */
#include "game/features/equipment/suits/striped_benefit.h"

#include "data/config/benefits.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/ui/kit.h"

REGISTER_PART(EquipmentStoneBenefitComponent);

void EquipmentStoneBenefitComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row().Size(0, 38);
  row.Cover(BIND(item_bg), "sp_rounded").Tinted({0.45f, 0.3f, 0.1f, 0.12f});
  row.Space().Size(4, 0);
  row.Text(BIND(item_name));
  row.Text(BIND(item_value)).Bold().AlignRight().Fit();
  row.Space().Size(4, 0);
}

void EquipmentStoneBenefitComponent::OnFeed(const Data& data) {
  SetVisible(item_bg, data.index % 2 == 0);
  if (!ConfigRefer::BenefitsConfig().Find(data.benefit.benefit_id)) {
    return;
  }
  // Without a colour the text passes through unchanged, which lets the value keep whatever
  // colouring GetValueStrColor has given it.
  const auto colored = [&](const std::string& text) {
    return data.color_nul ? BrimGUIUtils::GetColoredText(*data.color_nul, text) : text;
  };
  item_name->SetText(colored(data.namehead + data.benefit.LocName()));
  item_value->SetText(colored(data.UseBenefitStringColor
                                  ? BenefitExtension::GetValueStrColor(data.benefit)
                                  : BenefitExtension::GetValueStrAddtion(data.benefit)));
}
