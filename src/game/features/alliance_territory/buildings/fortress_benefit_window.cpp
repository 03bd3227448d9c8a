// AllianceFortressBenefitUIMediator: what an alliance's level gives its members.
#include "base/parse_number.h"
#include "data/config/alliance_level.h"
#include "data/db/alliance.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

// Both strings are shown as they stand, so whoever feeds the card has to translate them and fill
// in the numbers first, as Refresh does.
struct AllianceLevelBenefit {
  std::string title;
  std::string content;
};

class AllianceFortressBenefitRenderer : public Part<AllianceLevelBenefit> {
 public:
  using Self = AllianceFortressBenefitRenderer;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Text(BIND(_title, "p_text_title")).Bold().Grow();
    card.Text(BIND(_content, "p_text_content")).Fit();
  }

 private:
  void OnFeed(const AllianceLevelBenefit& benefit) override {
    _title->SetText(benefit.title);
    _content->SetText(benefit.content);
  }

  Ref<engine::Text> _title;
  Ref<engine::Text> _content;
};
REGISTER_PART(AllianceFortressBenefitRenderer);

class AllianceFortressBenefitUIMediator : public Window<AllianceFortressBenefitParameter> {
 public:
  using Self = AllianceFortressBenefitUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Dialog("alliance_uppercase_level_benefits").Sample([] {
      return AllianceFortressBenefitParameter{ModuleRefer::PlayerModule().AllianceID()};
    });
    window.Paragraph("alliance_level_benefits_description").Name("p_text_function");
    window.Repeat<AllianceFortressBenefitRenderer>(BIND(_benefits, "p_item_root"))
        .Empty("alliance_no_benefits_yet");
  }

 private:
  void OnOpen() override;
  void Refresh();

  Ref<PartList> _benefits;
};
REGISTER_WINDOW(AllianceFortressBenefitUIMediator);

void AllianceFortressBenefitUIMediator::OnOpen() {
  // The listener only hears later changes, so the call below fills the window the first time. It
  // is told of a change to any alliance; Refresh simply reads the given one again.
  Listen().On(DBRefer::AllianceDatabase().OnBatchChanged, &Self::Refresh);
  Refresh();
}

// Rebuilds the whole list each time. Clearing comes before the look-ups, so an alliance without a
// row, or a level without a config row, leaves no cards from an earlier state behind.
void AllianceFortressBenefitUIMediator::Refresh() {
  _benefits->Clear();
  const auto alliance = DBRefer::AllianceDatabase().FindCell(Given().allianceId);
  const auto* level =
      alliance ? ConfigRefer::AllianceLevelsConfig().GetByAllianceLevel(alliance->level) : nullptr;
  if (!level) return;
  // The display columns are parallel arrays read with one index, and the shortest sets the count:
  // sizes 5, 5, 4 and 5 give four cards, and no index runs past an end. Benefits only limits the
  // count; its entries are not read here.
  const size_t count = std::min({level->Benefits.size(), level->BenefitsDisplay_1.size(),
                                 level->BenefitsDisplay_2.size(), level->BenefitsDisplay_3.size()});
  for (size_t i = 0; i < count; ++i) {
    const std::string& value = level->BenefitsDisplay_3[i];
    // Empty when the text cannot be read as a number; the raw text then goes into placeholder 0
    // instead of a formatted amount. The test below is for presence, so a value of 0 is still
    // formatted.
    const auto amount = ToLong(value);
    _benefits->Add<AllianceFortressBenefitRenderer>().Feed(AllianceLevelBenefit{
        Utils::I18N(level->BenefitsDisplay_1[i]),
        Utils::I18N(level->BenefitsDisplay_2[i], "0", amount ? AmountFormat::Whole(*amount) : value)});
  }
}
