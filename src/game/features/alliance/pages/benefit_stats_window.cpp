// AllianceBenefitStatsUIMediator: the benefits that the alliance gives, and where each comes from.
#include "data/config/benefits.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/parts/unfolding.h"
#include "game/features/economy/benefits/benefit_text.h"

namespace {

// Lists the alliance's benefits with their totals, each of which can be unfolded into the shares
// of its sources. The window reads the ids from the alliance record, sorts their config cells and
// rebuilds a list of slots on opening and after each batch of changes. A slot fetches its own
// total and shares from that record and fills its sub-items, whether or not they are visible at
// that moment. Unfolding therefore just switches visibility and needs no new data.
struct BenefitSource {
  const char* name;
  const char* label;
};
// The first string is the key given to GetBenefitValue, the second the text key of the label. The
// order here is the order of the unfolded rows.
constexpr BenefitSource SOURCES[] = {
    {"level", "id_alliance_level"}, {"tech", "id_alliance_tech"}, {"mini_wonder", "id_government_facility"}};

// Totals and shares both pass through here, so that they are written in the same way and can be
// compared by eye.
std::string SignedBenefit(int32_t benefitId, double value) {
  return BenefitExtension::GetBenefitDescription(benefitId, value, true, true);
}

}  // namespace

/// The share of one source.
class AllianceBenefitSubItem : public BaseComponent {
 public:
  using Self = AllianceBenefitSubItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row();
    row.Text(BIND(_benefitSource, "p_text_benefit_detaills"));
    row.Text(BIND(_benefitValue, "p_value_benefit_detaills")).AlignRight();
  }

  void Show(const BenefitSource& source, const std::string& value) {
    _benefitSource->SetText(Utils::I18N(source.label));
    _benefitValue->SetText(value);
  }

 private:
  Ref<engine::Text> _benefitSource;
  Ref<engine::Text> _benefitValue;
};

REGISTER_PART(AllianceBenefitSubItem);

/// A benefit's total; a tap unfolds its sources.
class AllianceBenefitSlot : public BaseComponent {
 public:
  using Self = AllianceBenefitSlot;
  static void Describe(WindowDescription<Self>& part);

  void Show(const BenefitsConfigCell& benefit, const AllianceExtDatabaseCell& alliance);

 private:
  void OnClick();
  void UpdateExpand(bool expand);

  Ref<engine::Text> _benefitName;
  Ref<engine::Text> _benefitValue;
  Ref<StateSwitch> _chevron;
  Ref<PartList> _expandSlot;
  // The benefit shown last. Show compares it with the new one to decide whether the slot may stay
  // unfolded.
  int32_t _benefit = 0;
  bool _expand = false;
};

REGISTER_PART(AllianceBenefitSlot);

void AllianceBenefitSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane header = card.Row().Name("p_slot_header").Size(0, 44).OnClick(&Self::OnClick);
  Pane chevron = header.States(BIND(_chevron)).Size(28, 28);
  // Collapsed comes first and expanded second, in step with the false and true that UpdateExpand
  // passes to the switch.
  chevron.Image("sp_sign_right").Name("p_icon_chevron_collapsed").Size(28, 28);
  chevron.Image("sp_sign_down").Name("p_icon_chevron_expanded").Size(28, 28);
  header.Text(BIND(_benefitName, "p_text_total_benefit")).Share(4);
  header.Text(BIND(_benefitValue, "p_value_total_benefit")).AlignRight().Share(1);
  card.Repeat<AllianceBenefitSubItem>(BIND(_expandSlot, "p_slot_expand")).On("sp_inset");
}

void AllianceBenefitSlot::Show(const BenefitsConfigCell& benefit, const AllianceExtDatabaseCell& alliance) {
  const int32_t id = benefit.InternalId;
  // Stays unfolded only if the same benefit is shown again. An open slot with benefit 12 remains
  // open when it is given 12, but folds when it is given 15. The exchange stores the new id in the
  // same step, also when the slot was folded already.
  _expand &= std::exchange(_benefit, id) == id;
  _benefitName->SetText(benefit.LocName());
  _benefitValue->SetText(SignedBenefit(id, alliance.GetBenefitValue(id)));
  _expandSlot->Clear();
  for (const BenefitSource& source : SOURCES) {
    // Sources that add nothing get no row. A negative share is not zero and is listed.
    if (const double share = alliance.GetBenefitValue(id, source.name); share != 0) {
      _expandSlot->Add<AllianceBenefitSubItem>().Show(source, SignedBenefit(id, share));
    }
  }
  // Applies the state even if it has not changed, because the chevron and the list's visibility
  // must agree with what was decided above.
  UpdateExpand(_expand);
}

void AllianceBenefitSlot::OnClick() {
  UpdateExpand(!_expand);
  // UpdateExpand has already stored the new state, so this is true just after unfolding. Folding
  // needs no request to bring the slot into view.
  if (_expand) {
    ShowUnfolded(Object());
  }
}

// The one place that changes the flag, the chevron and the list together. Setting _expand
// elsewhere without coming through here would leave the picture behind.
void AllianceBenefitSlot::UpdateExpand(bool expand) {
  _expand = expand;
  _chevron->Show(expand);
  SetVisible(_expandSlot, expand);
}

class AllianceBenefitStatsUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceBenefitStatsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();

  Ref<PartList> _slots;
};

REGISTER_WINDOW(AllianceBenefitStatsUIMediator);

void AllianceBenefitStatsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_benefit_stats").Size(720, 540);
  window.Scroll().Repeat<AllianceBenefitSlot>(BIND(_slots)).Empty("alliance_no_benefits_yet");
}

void AllianceBenefitStatsUIMediator::OnOpen() {
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &Self::UpdateUI);
  UpdateUI();
}

void AllianceBenefitStatsUIMediator::UpdateUI() {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  // Rows already on the list stay there when the record is absent.
  if (!alliance) {
    return;
  }
  std::vector<const BenefitsConfigCell*> benefits;
  for (const int32_t id : alliance->GetBenefitIds()) {
    // An id without a config cell is dropped here, so the sort and the loop below never meet a
    // null pointer.
    if (const auto* benefit = ConfigRefer::BenefitsConfig().Find(id)) {
      benefits.push_back(benefit);
    }
  }
  // Lower priority values come first. Benefits of equal priority keep the order of GetBenefitIds,
  // so they do not change places between refreshes for the sort's sake.
  std::ranges::stable_sort(benefits, {}, &BenefitsConfigCell::Priority);
  _slots->Clear();
  for (const BenefitsConfigCell* benefit : benefits) {
    _slots->Add<AllianceBenefitSlot>().Show(*benefit, *alliance);
  }
}
