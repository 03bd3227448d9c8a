// The small windows about one potential: the one that a beast has learned, and the news of a new level.
#include "game/base/module_refer.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/beast/potential/potential_info.h"

// Holds two popups about one potential: the one a beast has learned, with its upgrade and
// break-down, and the news of a level just reached. The detail window hands the beast and the item
// to its content part, whose upgrade requests name the beast, not the item. When an upgrade is
// answered, the detail window closes and the base class opens the news. That window is given the
// former level and finds the reached one itself.
class BeastPotentialDetailItemInfo : public BeastPotentialItemUpgradeInfo {
 public:
  using Self = BeastPotentialDetailItemInfo;
  static void Describe(WindowDescription<Self>& part) {
    DescribeWith(part, "p_btn_break_down", "beast_potential_breakdown_button",
                 &Self::OnBreakDownPotentialClick);
  }

  // Set by the window when it opens; the upgrade and the break-down both act on this beast.
  int32_t beastInternalId = 0;

 private:
  // The potential goes unused, since the beast is enough to tell which one is meant. The store's
  // version sends the item instead.
  SentRequest SendUpgrade(const BeastStudyMainConfigCell&, int64_t diamond, Lockable lockable) override {
    return ModuleRefer::BeastStudyModule().SendBeastStudyUpgradeByBeast(beastInternalId, diamond, lockable);
  }
  void OnUpgraded(const BeastStudyMainConfigCell& former) override {
    // The window was fed the item of the former level and isn't fed the new one, so it closes.
    // What follows uses only the row, none of this part's fields.
    CloseWindow<BeastPotentialDetailUIMediator>();
    BeastPotentialItemUpgradeInfo::OnUpgraded(former);
  }
  void OnBreakDownPotentialClick() {
    // Opened before the other closes, because both ids are read from this part, which belongs to
    // the closing window.
    Open<BeastPotentialBreakDownConfirmUIMediator>({beastInternalId, _active->InternalId});
    CloseWindow<BeastPotentialDetailUIMediator>();
  }
};

REGISTER_PART(BeastPotentialDetailItemInfo);

class BeastPotentialDetailUIMediator : public Window<BeastPotentialDetailParameter> {
 public:
  using Self = BeastPotentialDetailUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_beast_potential").Size(720, 600).Sample([] {
      return BeastPotentialDetailParameter{BeastSamples::Studied(),
                                           BeastSamples::Item("item_potential_defense_instinct_1")};
    });
    window.Part(BIND(_content, "p_content")).Grow();
  }

 private:
  void OnOpen(const BeastPotentialDetailParameter& given) override {
    // Needed before a button can be clicked, or a request would go out for beast 0.
    _content->beastInternalId = given.beastInternalId;
    _content->SetActiveSkillItem(given.itemInternalId);
  }

  Ref<BeastPotentialDetailItemInfo> _content;
};

REGISTER_WINDOW(BeastPotentialDetailUIMediator);

// Reads only beastStudyInternalId of its parameter; beastInternalId may stay 0.
class BeastPotentialUpgradeUIMediator : public Window<BeastPotentialParameter> {
 public:
  using Self = BeastPotentialUpgradeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastPotentialParameter& given) override;

  Ref<engine::Text> _title;
  Ref<BeastPotentialItemInfo> _info;
  Ref<PartList> _benefits;
};

REGISTER_WINDOW(BeastPotentialUpgradeUIMediator);

void BeastPotentialUpgradeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_popup_title_text")).Sample([] {
    return BeastPotentialParameter{.beastStudyInternalId =
                                       BeastSamples::Potential("item_potential_attack_mastery_0").InternalId};
  });
  window.Part(BIND(_info, "p_beast_potential_item"));
  Pane card = BeastLooks::DarkCard(window);
  card.Heading("id_benefits");
  card.Repeat<BeastBenefitValueComponent>(BIND(_benefits));
  window.Foot().Button("id_uppercase_ok", &Self::CloseSelf).Name("p_btn_confirm");
}

void BeastPotentialUpgradeUIMediator::OnOpen(const BeastPotentialParameter& given) {
  const auto* former = ConfigRefer::BeastStudyMainConfig().Find(given.beastStudyInternalId);
  const auto* reached = former ? former->Next2StudyCell() : nullptr;
  // Nothing is reached if the id has no row or names a last level. The window then closes before
  // its content is touched.
  if (!reached) {
    return CloseSelf();
  }
  _title->SetText(
      Utils::I18N(former->HasWake() ? "beast_potential_upgraded_title" : "beast_potential_awakened_title"));
  _info->Feed(reached);
  // Lists the full benefits of the reached level, not the gain over the former one.
  BeastBenefitValueComponent::ListAll(*_benefits, reached->Benefits);
}
