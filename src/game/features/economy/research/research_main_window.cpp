// ResearchMainMediator: the trees, and what is researched now or could be next.
#include "data/config/research.h"
#include "data/job.h"
#include "framework/core/event_manager.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/features/economy/research/parameters.h"
#include "game/features/economy/research/research_category.h"
#include "game/features/economy/research/research_item_renderer.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/kit.h"

/// A research that the player should do next.
class ResearchRecommendItem : public Part<ResearchMainConfigCell> {
 public:
  using Self = ResearchRecommendItem;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const ResearchMainConfigCell& research) override;
  void OnClick() { ModuleRefer::ResearchModule().OpenGroup(Item().Group); }

  Ref<ResearchItemRenderer> _node;
  Ref<engine::Text> _name;
  Ref<engine::Text> _type;
  Ref<engine::Text> _level;
  Ref<engine::Text> _description;
};

// RefreshResearching chooses which of the three cases is shown and fills it. The tree cards above
// are built once on opening; afterwards a research event refreshes just the cards of its tree,
// while the case below is chosen anew each time.
class ResearchMainMediator : public Window<std::optional<BuildingTileParameter>> {
 public:
  using Self = ResearchMainMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // LevelLimit stands for the case that nothing is running and nothing can be recommended either.
  enum class Case { Researching, Suggestions, LevelLimit };

  void OnOpen() override;
  void OnShow() override;
  void ShowTrees();
  void RefreshResearching();
  void RefreshTime();
  void OnResearchChanged(const ResearchEvent& event);
  void OnCancelClicked();
  void OnSpeedUpClicked();

  Ref<PartList> _categories;
  Ref<StateSwitch> _cases;
  Ref<ResearchItemRenderer> _node;
  Ref<engine::Text> _name;
  Ref<engine::Text> _description;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _time;
  Ref<engine::Button> _cancel;
  Ref<engine::Button> _speedUp;
  Ref<PriceTag> _price;
  Ref<ResearchRecommendItem> _first;
  Ref<ResearchRecommendItem> _second;
};

REGISTER_PART(ResearchCategory);
REGISTER_PART(ResearchRecommendItem);
REGISTER_WINDOW(ResearchMainMediator);

void ResearchCategory::Describe(WindowDescription<Self>& part) {
  part.Size(0, 230);
  Pane card = part.CardRow().Grow().OnClick(&Self::OnClick).Name("p_btn_tree");
  card.Image(BIND(_icon, "p_icon_tree")).Size(190, 190);
  Pane texts = card.Column();
  texts.Heading(BIND(_title, "p_text_tree")).Large();
  texts.Paragraph(BIND(_desc, "p_text_tree_desc"));
  card.Image(BIND(_status, "p_icon_status"), "sp_icon_time").Size(44, 44).At(Edge::TopRight).Hidden();
}

void ResearchCategory::OnFeed(const CategoryData& category) {
  _title->SetText(category.Title);
  _desc->SetText(category.Desc);
  ShowSprite(_icon, category.Image);
  Refresh();
}

void ResearchCategory::Refresh() {
  const bool isRunning = ModuleRefer::ResearchModule().IsTreeResearching(Item().Tree);
  SetVisible(_status, isRunning);
  // Stopped in both cases: when nothing runs, the endless fade would go on unseen, and when
  // something does, a second Refresh would put a new fade on top of the old one.
  _fade.Stop();
  if (isRunning) {
    // A fade stopped halfway leaves the icon with some alpha in between. Resetting the colour
    // gives each new fade the same start.
    _status->SetColor({});
    _fade = engine::TweenAlpha(*_status, 0.5f, 2).SetLoops(-1, engine::Tween::Loop::Yoyo);
  }
}

void ResearchCategory::Release() {
  // The fade has no end of its own, so it must be stopped before the card is given up.
  _fade.Stop();
  Part::Release();
}

void ResearchCategory::OnClick() {
  RaiseEvent(ResearchTreeClickEvent(Item().Tree));
  Open<ResearchMediator>({.TreeId = Item().Tree, .Title = Item().Title});
}

void ResearchRecommendItem::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow().OnClick(&Self::OnClick).Name("p_btn_recommend");
  card.Part(BIND(_node, "p_node"));
  Pane texts = card.Column();
  texts.Heading(BIND(_name, "p_text_recommend_name"));
  Pane facts = texts.Row();
  facts.Text(BIND(_type, "p_text_recommend_type"));
  facts.Text(BIND(_level, "p_text_recommend_level")).Bold().AlignRight();
  texts.Paragraph(BIND(_description, "p_text_recommend_description")).Small();
}

void ResearchRecommendItem::OnFeed(const ResearchMainConfigCell& research) {
  const auto* group = research.Group2Cell();
  // A research without a group cell changes nothing, so the item keeps what it showed before.
  if (group == nullptr) {
    return;
  }
  _node->Feed(research.Group);
  // Level and name stand in the texts beside the node, so the tile hides its own. This lasts,
  // because a Refresh of the tile sets these texts but does not change whether they are visible.
  _node->ShowLevel(false);
  _node->ShowName(false);
  _name->SetText(group->LocName());
  _description->SetText(group->LocDesc());
  const auto* tree = group->Tree2Cell();
  // A group without a tree gets an empty text here, so that the type of an earlier feed does not
  // remain.
  _type->SetText(tree ? tree->LocName() : "");
  _level->SetText(ModuleRefer::ResearchModule().GetLevelDesc(research.Group));
}

void ResearchMainMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_research");
  window.Repeat<ResearchCategory>(BIND(_categories, "p_grid_trees"), 2);
  Pane cases = window.States(BIND(_cases, "p_cases")).Grow();  // in the order of Case

  Pane running = cases.CardRow();
  running.Part(BIND(_node, "p_node"));
  Pane figures = running.Column();
  figures.Heading(BIND(_name, "p_text_research_name"));
  figures.Paragraph(BIND(_description, "p_text_research_description"));
  figures.Bar(BIND(_progress, "p_progress_bar")).Caption(BIND(_time, "p_text_time"));
  Pane buttons = figures.Foot();
  buttons.Button(BIND(_cancel, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelClicked).Red();
  buttons.Button(BIND(_speedUp, "p_btn_speed_up"), "id_uppercase_speed_up", &Self::OnSpeedUpClicked)
      .Price(BIND(_price));

  Pane suggestions = cases.Column();
  suggestions.Heading("id_recommended");
  auto [left, right] = suggestions.Columns(1, 1);
  left.Part(BIND(_first, "p_suggestion_1"));
  right.Part(BIND(_second, "p_suggestion_2"));

  cases.Column().Centered().Paragraph("research_level_limit_tip");
}

void ResearchMainMediator::OnOpen() {
  ShowTrees();
  RefreshResearching();
  Listen().Event<ResearchEvent>(ResearchEvent::RESEARCH_CHANGED, &Self::OnResearchChanged);
}

void ResearchMainMediator::ShowTrees() {
  GuideModule& guide = ModuleRefer::GuideModule();
  // Turns what the guide is aiming at into a tree position, the same number that the cards carry
  // as Tree.
  const int32_t advised = ConfigRefer::ResearchMainConfig().GetResearchTreePosition(guide.TargetType);
  _categories->Clear();
  for (const auto& category : ModuleRefer::ResearchModule().GetCategoryData()) {
    auto& card = _categories->Add<ResearchCategory>();
    card.Feed(category);
    // Gives the guide the card it can point to. If no card matches, CacheTarget keeps the value it
    // had.
    if (category.Tree == advised) {
      guide.CacheTarget = &card.Object();
    }
  }
}

void ResearchMainMediator::OnShow() {
  // Set up at each showing and not in OnOpen, because the tick is needed just while the window can
  // be seen. The listener for research changes is added once, on opening.
  ListenWhileShown().EverySecond(&Self::RefreshTime);
}

void ResearchMainMediator::RefreshResearching() {
  ResearchModule& research = ModuleRefer::ResearchModule();
  if (research.IsResearching()) {
    const int32_t running = research.GetResearchingGroupId();
    _cases->Show(Case::Researching);
    _node->StopShowProgress();  // the bar beside it says the same
    // Fed after StopShowProgress, since the feed ends in a Refresh that would otherwise start the
    // tile's own bar.
    _node->Feed(running);
    if (const auto* group = ConfigRefer::ResearchGroupConfig().Find(running)) {
      _name->SetText(group->LocName());
      _description->SetText(group->LocDesc());
    }
    // Needs the case to be set already: RefreshTime returns at once unless Researching is shown.
    // Calling it here fills the bar without waiting for a tick.
    RefreshTime();
    return;
  }
  const auto suggested = research.GetRecommendResearches();
  // No suggestion leads to LevelLimit. With one, the second item is hidden; with two or more, the
  // first two are shown and the rest are ignored.
  _cases->Show(suggested.empty() ? Case::LevelLimit : Case::Suggestions);
  SetVisible(_second, suggested.size() > 1);
  if (!suggested.empty()) {
    _first->Feed(suggested[0]);
  }
  if (suggested.size() > 1) {
    _second->Feed(suggested[1]);
  }
}

void ResearchMainMediator::RefreshTime() {
  // The tick comes in each of the three cases, but only this one has a bar, a time and a price to
  // renew.
  if (_cases->Shown<Case>() != Case::Researching) {
    return;
  }
  const auto job = ModuleRefer::ResearchModule().GetJob();
  if (!job || job->LeftTime() <= 0) {
    RefreshResearching();
    return;
  }
  _progress->SetValue(job->PastPercent());
  _time->SetText(Utils::FormatSimpleTime(job->LeftTime()));
  // Follows the time left, so the price belongs to the same moment as the bar and the text.
  _price->ShowDiamonds(
      FormulaHelper::Time2Diamond(static_cast<float>(job->LeftTime()), TimeCategory::Research));
}

void ResearchMainMediator::OnResearchChanged(const ResearchEvent& event) {
  for (size_t i = 0; i < _categories->Count(); ++i) {
    // Looks for the cards of the event's tree instead of building the list again, so the other
    // cards and the object handed to the guide stay as they are.
    if (auto& category = _categories->At<ResearchCategory>(i); category.Tree() == event.TreeId) {
      category.Refresh();
    }
  }
  // Runs even if no card matched, because the lower part depends on the running research and not
  // on the trees shown.
  RefreshResearching();
}

void ResearchMainMediator::OnCancelClicked() {
  ResearchModule& research = ModuleRefer::ResearchModule();
  // The group is asked for at the click and not remembered from the last refresh, so the request
  // names the one that is running now.
  research.CancelResearch(research.GetResearchingGroupId(), _cancel);
}

void ResearchMainMediator::OnSpeedUpClicked() {
  ModuleRefer::ResearchModule().SpeedUp(_speedUp);
}
