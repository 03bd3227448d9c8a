// HeroMainUIMediator: the player's heroes and chips, one of them alive in the middle.
#include "framework/core/n_logger.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/hero/backpack/backpack_component.h"
#include "game/features/hero/backpack/hero_detail.h"
#include "game/features/hero/hero_links.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parts/hero_preview.h"
#include "game/features/hero/parts/hero_reveal.h"
#include "game/ui/windows/help_box.h"

// Lets the player look through his heroes and chips, level a hero up or compose a new one.
// UpdateUI feeds the backpack, which reports the chosen cell to OnSelectItem; that remembers the
// item and passes it to the preview and the detail panel. After a hero is composed, the content
// gives way to his reveal until OnContinue brings it back and selects him. _selectData and
// _defaultSelectType carry the choice from one feed to the next.
class HeroMainUIMediator : public Window<std::optional<HeroMainParameter>>,
                           public IHeroBackpack,
                           public IHeroPreviewPlay {
 public:
  using Self = HeroMainUIMediator;
  static constexpr const char* HELP_ID = "help_hero";
  static void Describe(WindowDescription<Self>& window);

  void OnSelectItem(const Cell& cell) override;
  // The backpack is fed for single selection, so OnSelectItem alone steers the window and the
  // other three callbacks do nothing.
  void OnCancelSelectItem(const Cell&) override {}
  void OnSelectItems(const std::vector<Cell>&) override {}
  void OnCancelSelectItems(const std::vector<Cell>&) override {}
  void CheckEmpty(bool isEmpty) override { SetVisible(_noHeroHintGO, isEmpty); }
  // Looking changes nothing, so heroes at work can be chosen here, unlike in the decompose window.
  bool CanSelect(const HeroBackpackCellData&) override { return true; }
  void OnContinue(const std::shared_ptr<BaseHeroicItemData>& item) override;

 private:
  void OnOpen(const HeroMainParameter& given) override;
  // OnOpen only prepares the window and feeds no heroes; that is left to this call.
  void OnShow() override { UpdateUI(); }
  void OnClose() override;
  void UpdateUI();
  void ShowExperience();
  void ShowHero(const std::shared_ptr<HeroicItemData>& hero);
  void ShowContent(bool isShown);
  void OnCompose(const HeroicEvent_Compose& event);
  void OnGotoSummon();
  void OnAddRes() { HeroLinks::OpenMoreExperience(); }
  void OnHandbook() { Open<HeroHandbookUIMediator>(); }
  void OnRecruit() { Open<HeroicSummonMainUIMediator>(); }
  void OnLevelUp();

  Ref<HelpButton> _helpBtn;
  Ref<engine::Text> _textCurrencyValue;
  Ref<engine::SceneObject> _contentGO;
  Ref<HeroPreviewPlayComponent> _resultPreviewPlayComponent;
  Ref<HeroBackpackDetailComponent> _detail;
  Ref<HeroPreviewComponent> _previewComponent;
  Ref<HeroBackpackComponent> _backpack;
  Ref<engine::SceneObject> _noHeroHintGO;
  // Outlives a feed: UpdateUI hands it back to the backpack as the item to select. It keeps its
  // value when no cell is chosen.
  std::shared_ptr<BaseHeroicItemData> _selectData;
  HeroDefaultSelectType _defaultSelectType = HeroDefaultSelectType::None;
  bool _isFollowing = false;  // of what the player owns: the figure of the chosen hero lives on
};

REGISTER_WINDOW(HeroMainUIMediator);

void HeroMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_heroes");
  HeroLinks::DescribeExperience(window.Header(), BIND(_textCurrencyValue), &Self::OnAddRes);
  window.Header().Button("hero_handbook", &Self::OnHandbook).Name("p_btn_handbook").Size(160, 48);
  window.Header().IconButton(BIND(_helpBtn, "p_comp_btn_help"), "sp_icon_help");

  Pane layers = window.Stack().Grow();
  Pane content = layers.Row(BIND(_contentGO)).Grow();
  Pane backpack = content.Stack().Share(14);
  backpack.Part(BIND(_backpack)).Grow();
  Pane hint = backpack.Column(BIND(_noHeroHintGO)).Size(320, 190).At(Edge::Right, {64, 0}).Centered();
  hint.Paragraph("hero_none_yet");
  hint.Button("id_uppercase_summon", &Self::OnRecruit).Name("p_btn_recruit").Green();
  content.Column().Share(6).Part(BIND(_previewComponent)).Grow();
  content.Part(BIND(_detail)).Share(8).Grow();
  layers.Part(BIND(_resultPreviewPlayComponent)).Grow();
}

void HeroMainUIMediator::OnOpen(const HeroMainParameter& given) {
  _helpBtn->SetHelpId(HELP_ID);
  _defaultSelectType = given.defaultSelectType;
  ShowContent(true);
  _resultPreviewPlayComponent->SetMediator(this);
  Listen().On(_detail->onLevelUp, &Self::OnLevelUp);
  Listen().Event<HeroicEvent_TitleChanged>(&Self::UpdateUI);
  Listen().Event<HeroicEvent_Compose>(&Self::OnCompose);
  // The flag is up only while UpdateUI runs, so it works only for a selection that the backpack
  // reports during the feed itself.
  Listen().Event<GoodsChangedEvent>([this] {
    _isFollowing = true;
    UpdateUI();
    _isFollowing = false;
  });
  Listen().Event(EventConstant::HEROIC_GOTO_SUMMON, &Self::OnGotoSummon);
}

void HeroMainUIMediator::OnClose() {
  _previewComponent->Release();
  _resultPreviewPlayComponent->Release();
}

void HeroMainUIMediator::ShowExperience() {
  _textCurrencyValue->SetText(AmountFormat::Whole(ModuleRefer::HeroModule().Exp()));
}

void HeroMainUIMediator::UpdateUI() {
  ShowExperience();
  // The wish for a certain selection holds for one feed: std::exchange hands it over and leaves an
  // empty value. Otherwise every later refresh would pull the player away from his own choice.
  _backpack->Feed(HeroBackpackData{.items = ModuleRefer::HeroModule().Backpack().AllItems(),
                                   .IsSingleSelection = true,
                                   .handler = this,
                                   .defaultSelectType = std::exchange(_defaultSelectType, {}),
                                   .defaultSelectData = _selectData});
}

// Content and reveal take turns; exactly one of them is visible.
void HeroMainUIMediator::ShowContent(bool isShown) {
  SetVisible(_contentGO, isShown);
  SetVisible(_resultPreviewPlayComponent, !isShown);
}

void HeroMainUIMediator::OnCompose(const HeroicEvent_Compose& event) {
  ShowHero(ModuleRefer::HeroModule().Backpack().GetHeroData(event.HeroId));
}

void HeroMainUIMediator::ShowHero(const std::shared_ptr<HeroicItemData>& hero) {
  // Comes before the reveal, so that the backpack already holds the new hero when OnContinue
  // selects him.
  UpdateUI();
  // If the hero can't be found, the content simply stays, already refreshed.
  if (hero) {
    ShowContent(false);
    _resultPreviewPlayComponent->FeedData(hero);
  }
}

void HeroMainUIMediator::OnContinue(const std::shared_ptr<BaseHeroicItemData>& item) {
  ShowContent(true);
  _backpack->SelectItem(item);
}

void HeroMainUIMediator::OnGotoSummon() {
  CloseSelf();
  Open<HeroicSummonMainUIMediator>();
}

void HeroMainUIMediator::OnLevelUp() {
  // Gives null for a chip, which has no level to raise.
  const auto hero = std::dynamic_pointer_cast<HeroicItemData>(_selectData);
  if (hero && !hero->IsMaxLevel()) {
    // Set before the other window opens, so that the next UpdateUI here picks it up.
    _defaultSelectType = HeroDefaultSelectType::UpgradeHero;
    Open<HeroUpgradeUIMediator>({.data = hero});
  } else if (_selectData) {
    NLogger::Error("can't level up non-HeroicItemData-type data: ");
  }
}

void HeroMainUIMediator::OnSelectItem(const Cell& cell) {
  // Has to be worked out before _selectData is overwritten below, or every cell would look like
  // the same one.
  const bool isSame = _isFollowing && cell && cell->data == _selectData;
  if (cell) {
    _selectData = cell->data;
  }
  const DataObject item = cell ? DataObject(cell->data) : DataObject();
  // When goods change and the same item stays chosen, the preview isn't fed again, so the figure
  // isn't started anew.
  if (!isSame) {
    _previewComponent->FeedData(item);
  }
  // Fed even for the same item, since its numbers may have changed: the chip that takes 39 of 40
  // to 40 makes composing possible. Without a cell the panel gets nothing and hides.
  _detail->FeedData(item);
}
