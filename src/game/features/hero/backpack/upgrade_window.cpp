// HeroUpgradeUIMediator: raises a hero by one level, by five or to his last one, and shows what that has
// changed.
#include "data/config/hero_recruit.h"
#include "data/config/resources.h"
#include "data/db/research.h"
#include "framework/core/n_logger.h"
#include "framework/ui/widget_utils.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/features/buildings/construction/construction_lists.h"
#include "game/features/hero/hero_links.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/hero_samples.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/parts/hero_benefits.h"
#include "game/features/hero/parts/hero_preview.h"
#include "game/ui/do_when_free.h"
#include "game/ui/goods_name.h"
#include "util/ui/ui_utils.h"

namespace {

// Raises a hero's level for experience and then compares his old level with the new one. When the
// window opens or a result is confirmed, ShowUpgrade feeds the choices part, which works out up to
// three targets, shows cost and gain of the chosen one and sends the order through HeroModule.
// HeroicEvent_UpgradeLevel then switches the window to the result part, whose onConfirm signal
// leads back to the choices, or out of the window at the last level. Both parts read the hero from
// the shared item given to the window.
constexpr int32_t AllLevels = INT32_MAX;
constexpr int32_t FewLevels = 5;
constexpr const char* Before = ColorConstant::TEXT_WHITE;
constexpr const char* After = ColorConstant::TEXT_GREEN;

}  // namespace

/// The choices, what the chosen one costs and what it brings.
class HeroUpgradeComponent : public Part<HeroicItemData> {
 public:
  using Self = HeroUpgradeComponent;
  // The LV_ strings go to UpgradeHero as the kind of upgrade and also let OnFeed find the former
  // choice again; the ID_ ones are text keys.
  static constexpr const char* LV_1 = "one_level";
  static constexpr const char* LV_5 = "five_level";
  static constexpr const char* LV_M = "full_level";
  static constexpr const char* ID_LV_1 = "hero_upgrade_1_level";
  static constexpr const char* ID_LV_5 = "hero_upgrade_5_levels";
  static constexpr const char* ID_LV_M = "hero_upgrade_num_levels";

  /// One way to raise the hero.
  struct OptionData {
    std::string type;  // as the server knows it
    std::string text;
    const HeroMainConfigCell* targetLevelConfigCell = nullptr;
    const HeroMainConfigCell* currentLevelConfigCell = nullptr;

    // Exp is a running total per level, so the price is a difference: from a level with 1000 to
    // one with 2500 costs 1500. The first operand is widened so that the subtraction is done in 64
    // bits.
    int64_t Price() const { return int64_t{targetLevelConfigCell->Exp} - currentLevelConfigCell->Exp; }
    bool IsAffordable() const { return ModuleRefer::HeroModule().Exp() >= Price(); }
    std::shared_ptr<ConstructionRequireComponentData> RequireData() const;
  };

  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const HeroicItemData& hero) override;
  void AddOption(const char* type, std::string text, const HeroMainConfigCell* target);
  void OnOptionChosen(int index);
  void ShowRequirement();
  bool CanUpgrade() const;
  void OnLevelUp();

  Ref<TabPages> _radios;
  Ref<ConstructionRequireComponent> _requireComponent;
  Ref<engine::Button> _btnLevelUp;
  Ref<CompareBenefitListComponent> _benefitsComponent;
  Ref<CompareInfoComponent> _levelInfo;
  Ref<engine::ScrollView> _scrollRect;
  std::vector<OptionData> _options;
  // Points into _options, so it has to be null while that vector is cleared or grows.
  const OptionData* _selectOption = nullptr;
};

REGISTER_PART(HeroUpgradeComponent);

auto HeroUpgradeComponent::OptionData::RequireData() const
    -> std::shared_ptr<ConstructionRequireComponentData> {
  const auto need = std::make_shared<ConstructionRequireComponentData>();
  need->image = "sp_icon_resource_hero_exp";
  need->name = GoodsName::OfResource(ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::HERO_EXP));
  need->description = UIUtils::GetRequirementDisplayText(ModuleRefer::HeroModule().Exp(), Price());
  need->isConditionSatisfied = IsAffordable();
  need->btnText = Utils::I18N("id_uppercase_get_more");
  need->callBack = [] { HeroLinks::OpenMoreExperience(); };
  return need;
}

void HeroUpgradeComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Column().On("sp_hero_panel").Light().Grow();
  card.Tabs(BIND(_radios, "p_radios"), &Self::OnOptionChosen)
      .Tab(ID_LV_1)
      .Tab(ID_LV_5)
      .Tab("hero_upgrade_max_level");
  Pane gains = card.Scroll(BIND(_scrollRect)).On("sp_hero_clear");
  gains.Part(BIND(_levelInfo));
  gains.Line();
  gains.Part(BIND(_benefitsComponent));
  card.Part(BIND(_requireComponent));
  card.Foot().Button(BIND(_btnLevelUp, "p_btn_level_up"), "id_uppercase_level_up", &Self::OnLevelUp);
}

void HeroUpgradeComponent::OnFeed(const HeroicItemData& hero) {
  // The type is copied before the options go, because _selectOption points at one of them.
  const std::string before = _selectOption ? _selectOption->type : "";
  _selectOption = nullptr;
  _options.clear();
  const auto* current = hero.HeroMainCongfigCell();
  if (!current || hero.IsMaxLevel()) {
    // Leaves no options and no selection, so CanUpgrade stays false for a hero without a level row
    // or at his last level.
    return BrimGUIUtils::ButtonEnable(*_btnLevelUp, false);
  }
  const HeroModule& heroes = ModuleRefer::HeroModule();
  const auto* five = heroes.GetUpgardeTarget(current->InternalId, FewLevels);
  const auto* last = heroes.GetUpgardeTarget(current->InternalId, AllLevels);
  // Near the end the target can be less than five levels away. From level 12 with a target of 15
  // the difference is 3, so LV_5 is left out and LV_M appears instead, with 3 in its text.
  const bool hasFive = five->Level - current->Level >= FewLevels;
  AddOption(LV_1, Utils::I18N(ID_LV_1), heroes.GetUpgardeTarget(current->InternalId, 1));
  if (hasFive) {
    AddOption(LV_5, Utils::I18N(ID_LV_5), five);
  }
  // Without LV_5 the last level is offered in any case; beside it, CanShowUpgradeMax decides.
  if (!hasFive || heroes.CanShowUpgradeMax()) {
    AddOption(LV_M, Utils::I18N(ID_LV_M, "0", last->Level - current->Level), last);
  }
  // Tabs are filled by place, not by kind: with LV_1 and LV_M alone, the second tab carries the
  // text of LV_M and the third is hidden.
  for (int i = 0; i < 3; ++i) {
    const bool isThere = i < std::ssize(_options);
    _radios->SetTabVisible(i, isThere);
    if (isThere) {
      _radios->SetCaption(i, _options[static_cast<size_t>(i)].text);
    }
  }
  Listen().Event<HeroicEvent_ExpChanged>(&Self::ShowRequirement);
  const auto same = std::ranges::find(_options, before, &OptionData::type);
  // Keeps the former kind of choice if it is still there, and takes the first option if nothing
  // was chosen before. A former LV_5 that has dropped out gives the last option: of LV_1 and LV_M
  // that is place 1, LV_M.
  _radios->Select(same != _options.end() ? static_cast<int>(same - _options.begin())
                  : before.empty()       ? 0
                                         : static_cast<int>(_options.size()) - 1);
}

void HeroUpgradeComponent::AddOption(const char* type, std::string text, const HeroMainConfigCell* target) {
  // The current level is stored with the option, so that price and order refer to the level on
  // which the choice was based.
  _options.push_back({type, std::move(text), target, Item().HeroMainCongfigCell()});
}

void HeroUpgradeComponent::OnOptionChosen(int index) {
  // There are three tabs, but there may be fewer options or none.
  if (index >= std::ssize(_options)) {
    return;
  }
  _selectOption = &_options[static_cast<size_t>(index)];
  const HeroMainConfigCell& current = *_selectOption->currentLevelConfigCell;
  const HeroMainConfigCell& target = *_selectOption->targetLevelConfigCell;
  _levelInfo->FeedData(DataObject::Of(HeroicDataUtils::CreateCompareInfoData(&current, &target)));
  _benefitsComponent->FeedData(DataObject::Of(CompareBenefitListData{
      .data1 = current.Benefits, .data2 = target.Benefits, .color1 = Before, .color2 = After}));
  ShowRequirement();
  WidgetUtils::MoveToTop(_scrollRect.Get());
}

// Runs on a new choice and on HeroicEvent_ExpChanged; without a choice it just disables the
// button.
void HeroUpgradeComponent::ShowRequirement() {
  if (_selectOption) {
    _requireComponent->FeedData(_selectOption->RequireData());
  }
  BrimGUIUtils::ButtonEnable(*_btnLevelUp, CanUpgrade());
}

bool HeroUpgradeComponent::CanUpgrade() const {
  return _selectOption && _selectOption->IsAffordable() && !Item().IsMaxLevel();
}

// The order may wait until the button is free, so the lambda takes copies of the row pointer,
// level, type and button. By then OnFeed may have rebuilt _options, and the option chosen at the
// click would be gone.
void HeroUpgradeComponent::OnLevelUp() {
  if (CanUpgrade()) {
    // He may have been raised by an order of before the window opened: the same levels would cost more now.
    DoWhenFree(_btnLevelUp, [row = Item().DBCell, level = _selectOption->currentLevelConfigCell->InternalId,
                             type = _selectOption->type, button = _btnLevelUp] {
      if (row->i_hero_main == level) {
        ModuleRefer::HeroModule().UpgradeHero(row->hero_id, level, type, button);
      }
    });
  }
}

struct HeroUpgradeResultData {
  std::shared_ptr<HeroicItemData> data;
  int32_t fromMainId = 0;
};

/// What the last upgrade has changed.
class HeroUpgradeResultComponent : public Part<HeroUpgradeResultData> {
 public:
  using Self = HeroUpgradeResultComponent;
  static void Describe(WindowDescription<Self>& part);

  Signal<> onConfirm;

 private:
  void OnFeed(const HeroUpgradeResultData& result) override;
  void OnConfirmClicked() { onConfirm(); }

  Ref<CompareBenefitListComponent> _benefitsComponent;
  Ref<CompareInfoComponent> _levelInfo;
};

REGISTER_PART(HeroUpgradeResultComponent);

void HeroUpgradeResultComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Column().On("sp_hero_panel").Light().Grow();
  card.Heading("hero_level_up_success").Large();
  card.Part(BIND(_levelInfo));
  card.Line();
  card.Part(BIND(_benefitsComponent));
  card.Space();
  card.Foot().Button("id_uppercase_confirm", &Self::OnConfirmClicked).Name("p_btn_confirm");
}

void HeroUpgradeResultComponent::OnFeed(const HeroUpgradeResultData& result) {
  // An id that is not in the table gives null, and that side of the comparison then has an empty
  // benefit list.
  const auto* from = ConfigRefer::HeroMainConfig().Find(result.fromMainId);
  const auto* now = result.data->HeroMainCongfigCell();
  _levelInfo->FeedData(DataObject::Of(HeroicDataUtils::CreateCompareInfoData(from, now)));
  _benefitsComponent->FeedData(
      DataObject::Of(CompareBenefitListData{.data1 = from ? from->Benefits : std::vector<Benefit>(),
                                            .data2 = now ? now->Benefits : std::vector<Benefit>(),
                                            .color1 = Before,
                                            .color2 = After}));
}

class HeroUpgradeUIMediator : public Window<HeroUpgradeParameter> {
 public:
  using Self = HeroUpgradeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  enum class Panel { Choices, Result };

  void OnOpen(const HeroUpgradeParameter& given) override;
  void OnShow() override;
  void OnClose() override { _previewComponent->Release(); }
  void ShowUpgrade();
  void LeaveOnceDismissed();
  void OnUpgraded(const HeroicEvent_UpgradeLevel& event);
  void OnConfirm();

  Ref<HeroPreviewComponent> _previewComponent;
  Ref<StateSwitch> _panels;
  Ref<HeroUpgradeComponent> _heroUpgradeComponent;
  Ref<HeroUpgradeResultComponent> _heroUpgradeResultComponent;
};

REGISTER_WINDOW(HeroUpgradeUIMediator);

void HeroUpgradeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("hero_level_up_title").Sample(&HeroSamples::Upgrade);
  auto [left, right] = window.Columns(1, 1);
  left.Part(BIND(_previewComponent)).Grow();
  Pane panels = right.States(BIND(_panels)).Grow();
  panels.Part(BIND(_heroUpgradeComponent));
  panels.Part(BIND(_heroUpgradeResultComponent));
}

void HeroUpgradeUIMediator::OnOpen(const HeroUpgradeParameter& given) {
  // Returns before any subscription, so OnUpgraded and OnConfirm can rely on Given().data being
  // there. LeaveOnceDismissed is also reached from OnShow, which is why it tests the pointer
  // itself.
  if (!given.data) {
    NLogger::Error("Open param invalid.");
    return;
  }
  _previewComponent->FeedData(given.data);
  ShowUpgrade();
  Listen().Event<HeroicEvent_UpgradeLevel>(&Self::OnUpgraded);
  Listen().On(_heroUpgradeResultComponent->onConfirm, &Self::OnConfirm);
}

// Feeding the same item again makes the choices part read his present level and offer new targets.
void HeroUpgradeUIMediator::ShowUpgrade() {
  _panels->Show(Panel::Choices);
  _heroUpgradeComponent->FeedData(Given().data);
}

void HeroUpgradeUIMediator::OnShow() {
  ListenWhileShown().Event<HeroicEvent_HeroDatabaseChanged>(&Self::LeaveOnceDismissed);
  // The listener works while the window is shown; a dismissal that happened while it was hidden is
  // caught by this call.
  LeaveOnceDismissed();
}

/// The way to more experience leads past the dismissal of heroes.
void HeroUpgradeUIMediator::LeaveOnceDismissed() {
  if (Given().data && !ModuleRefer::HeroModule().Backpack().GetHeroData(Given().data->HeroId())) {
    // Put off rather than done on the spot, so the window does not leave in the middle of OnShow
    // or of the event that called this.
    Listen().After(0, [] { UIManager::Instance().BackToPrevious(); });
  }
}

void HeroUpgradeUIMediator::OnUpgraded(const HeroicEvent_UpgradeLevel& event) {
  if (event.heroId != Given().data->HeroId()) {
    return;  // the player has gone on to another hero before the answer came
  }
  _previewComponent->UpdateInfo(*Given().data);
  _previewComponent->PlayClickAnimation();
  _panels->Show(Panel::Result);
  _heroUpgradeResultComponent->Feed(
      HeroUpgradeResultData{.data = Given().data, .fromMainId = event.fromMainId});
}

void HeroUpgradeUIMediator::OnConfirm() {
  // At the last level there would be no option left to show.
  if (Given().data->IsMaxLevel()) {
    UIManager::Instance().BackToPrevious();
  } else {
    ShowUpgrade();
  }
}
