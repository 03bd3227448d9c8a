// Rows of benefits.
#include "game/ui/widgets/benefit_list_component.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(BenefitRowComponent);
REGISTER_PART(BenefitListComponent);

void BenefitRowComponent::Describe(WindowDescription<Self>& part) {
  part.Plain().Horizontal();
  part.Bind(FIELD(_name), "p_text_benefit");
  part.Bind(FIELD(_value), "p_text_benefit_value");
}

void BenefitRowComponent::OnFeedData(const DataObject& data) {
  // Data of another type leaves the texts as they were.
  if (const auto* benefit = data.As<Benefit>()) {
    _name->SetText(benefit->LocName());
    _value->SetText(BenefitExtension::GetValueStrColor(*benefit));
  }
}

void BenefitListComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  // Stays hidden as the pattern from which the list makes further rows.
  part.Bind(FIELD(_row), "p_benefit_row").Hidden();
}

void BenefitListComponent::OnFeedData(const DataObject& data) {
  const auto* benefits = data.As<std::vector<Benefit>>();
  const bool hasAny = benefits && !benefits->empty();
  Object().SetActive(hasAny);
  // Frees the rows of the last feed for reuse. After five benefits, a feed of three shows three
  // rows again and leaves two hidden.
  BrimGUIUtils::HideAllChild(Place());
  for (size_t i = 0; hasAny && i < benefits->size(); ++i) {
    engine::Transform& row = BrimGUIUtils::GetFirstInvisiableChildOrCreated(Place(), _row->Object());
    // Must happen before the next round, which looks for the first invisible child and would
    // otherwise take this same row again.
    row.Object().SetActive(true);
    row.Get<BenefitRowComponent>()->FeedData(&(*benefits)[i]);
  }
}
