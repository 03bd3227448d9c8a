// The windows about one research group: its next level, the running or finished one, and what each level
// brings.
#include "data/config/benefits.h"
#include "data/config/research.h"
#include "data/db/city_ext.h"
#include "data/job.h"
#include "game/base/city_events.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/economy/research/config_require_content.h"
#include "game/features/economy/research/parameters.h"
#include "game/features/economy/research/research_item_renderer.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/shop/currencies.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/costs/currency_bar.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/kit.h"

namespace {

ResearchModule& Research() {
  return ModuleRefer::ResearchModule();
}

/// To the tree, or wherever the player has come from. What lies above stays.
void GoBackFrom(const UIMediator& window) {
  UIManager::Instance().Close(window.RuntimeId, nullptr, false);
}

// Gives the windows' samples a group to show: the first one in the config, as the predicate
// accepts each cell, or id 0 when the config is empty.
ResearchGroupParameter SampleGroup() {
  const auto* first = ConfigRefer::ResearchGroupConfig().First([](const auto&) { return true; });
  return {.GroupId = first == nullptr ? 0 : first->InternalId};
}

}  // namespace

/// Its node, its texts and what its benefit is and will be.
class ResearchGroupWindow : public Window<ResearchGroupParameter> {
 public:
  using Self = ResearchGroupWindow;
  // The common top of the two windows derived from this class. They take it over through Base and
  // add their own size, rows and buttons below it.
  static void Describe(WindowDescription<Self>& window) {
    window.Dialog("").Title(BIND(_name, "p_text_title")).Sample([] { return SampleGroup(); });
    Pane top = window.Row();
    top.Part(BIND(_node, "p_node"));
    Pane texts = top.Column();
    texts.Paragraph(BIND(_desc, "p_text_desc"));
    Pane values = texts.CardRow().Spacing(28);
    values.Figure("id_current_level", BIND(_current, "p_value_current"));
    // Besides the value text, the figure as a whole is bound, so that ResearchingMediator can hide
    // it when there is no running research to show a gain for.
    values.Figure("id_next_level", BIND(_next, "p_value_next")).Also(BIND(_nextFigure, "p_group_next"));
    values.IconButton({}, "sp_icon_info", &Self::OnInfoClicked).Name("p_btn_info").Size(48, 48);
  }

 protected:
  int32_t Group() const { return Given().GroupId; }

  // Fills the common top from the group id the window was opened with. It keeps no state of its
  // own, so it can run again after each data change, as UpdateUI of ResearchDetailMediator does.
  void ShowGroup() {
    // The node would otherwise answer a tap with OpenGroup for the very group whose window is
    // already open.
    _node->StopViewDetail();
    _node->Feed(Group());
    const auto* group = ConfigRefer::ResearchGroupConfig().Find(Group());
    // An id without a config cell gives empty texts instead of those of an earlier feed.
    _name->SetText(group ? group->LocName() : "");
    _desc->SetText(group ? group->LocDesc() : "");
    const int32_t benefit = Research().GetBenefitId(Group());
    const double value = Research().GetBenefitValue(Group());
    _current->SetText(BenefitExtension::GetBenefitDescription(benefit, value, false, false));
    // This figure is the gain, not the new total: with 10 now and 15 at the next level, the text
    // is made from 5.
    _next->SetText(BenefitExtension::GetBenefitDescription(
        benefit, Research().GetNextBenefitValue(Group()) - value, true, true));
  }
  // Releasing the node stops its endless tweens and its refresh on every frame. A derived window
  // that overrides OnClose has to call this one as well.
  void OnClose() override { _node->Release(); }

  Ref<ResearchItemRenderer> _node;
  Ref<engine::SceneObject> _nextFigure;

 private:
  void OnInfoClicked() { Open<ResearchBonusMediator>({.GroupId = Group()}); }

  Ref<engine::Text> _name;
  Ref<engine::Text> _desc;
  Ref<engine::Text> _current;
  Ref<engine::Text> _next;
};

// Offers a group's next level, either for resources and time or at once for diamonds. UpdateUI
// redraws the top, the requirements and the buttons; some events redraw just a part of that. Both
// buttons work through Order, which holds on to the level shown at the click and compares it again
// when the player has agreed.
class ResearchDetailMediator : public ResearchGroupWindow {
 public:
  using Self = ResearchDetailMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void UpdateUI();
  void ShowRequirements();
  void Refresh();
  /// The order for what the window shows now. By the time the player has agreed, that may be under way.
  Delegate<void(int64_t diamond)> Order(bool isInstant);
  void OnResearchClicked();
  void OnInstantClicked();

  Ref<CurrencyBar> _currencyBar;
  Ref<ConfigRequireContent> _panel;
  Ref<engine::Text> _upgradeHint;
  Ref<engine::Text> _time;
  Ref<engine::Button> _researchButton;
  Ref<engine::Button> _instantButton;
  Ref<PriceTag> _price;
};
REGISTER_WINDOW(ResearchDetailMediator);

void ResearchDetailMediator::Describe(WindowDescription<Self>& window) {
  window.Base<ResearchGroupWindow>().Size(1000, 0);
  window.Header().Part(BIND(_currencyBar, "p_currency_bar"));
  window.Paragraph(BIND(_upgradeHint), "research_university_upgraded").Centered().Bold();
  window.Part(BIND(_panel, "p_panel"));
  Pane buttons = window.Foot();
  buttons.Button(BIND(_instantButton, "p_btn_instant"), "id_uppercase_instant", &Self::OnInstantClicked)
      .Yellow()
      .Price(BIND(_price));
  buttons.Button(BIND(_researchButton, "p_btn_research"), "id_uppercase_research", &Self::OnResearchClicked)
      .Detail("sp_icon_time", BIND(_time, "p_value_time"));
}

void ResearchDetailMediator::OnOpen() {
  _currencyBar->FeedData(CurrencyUtils::Diamond());
  UpdateUI();
  // When a research job goes, the answer of IsResearching can change, so the requirements and the
  // buttons are redone. The group's texts and benefit values are left to the two listeners below,
  // which run the full UpdateUI.
  Listen().Event<JobDeleteEvent>([this](const JobDeleteEvent& event) {
    if (event.Job && event.Job->JobType() == UserJobConstant::RESEARCH) {
      ShowRequirements();
      Refresh();
    }
  });
  Listen().On(DBRefer::CityExtDatabase().OnChanged, &Self::UpdateUI);
  Listen().Event<BenefitsChangedEvent>(&Self::UpdateUI);
  // Refresh is enough here: it asks IsUniversityUpgraded again and so redoes the hint and both
  // buttons, without feeding the node or the requirements anew.
  Listen().Event(EventConstant::CITY_TILE_BATCH_MODIFY, &Self::Refresh);
}

// Releasing the panel also clears its close handler, which leads back to this window. The base
// then releases the node.
void ResearchDetailMediator::OnClose() {
  _panel->Release();
  ResearchGroupWindow::OnClose();
}

void ResearchDetailMediator::UpdateUI() {
  ShowGroup();
  ShowRequirements();
  Refresh();
}

void ResearchDetailMediator::ShowRequirements() {
  // When there is no record for a next level, the panel is left as it is.
  if (const auto* next = Research().GetRequireData(Group())) {
    _panel->SetData(*next);
    // SetData does not touch this handler and the panel's Release clears it, so it is set together
    // with the data.
    _panel->OnCloseHandler = Weakly(this, &Self::CloseSelf);
  }
}

void ResearchDetailMediator::Refresh() {
  const bool isUpgraded = Research().IsUniversityUpgraded();
  // What both buttons need: the group can be researched, the university is not being upgraded, and
  // this group is not the one already running.
  const bool isOpen =
      Research().GroupCanResearch(Group()) && !isUpgraded && Research().GetResearchingGroupId() != Group();
  SetVisible(_upgradeHint, isUpgraded);
  BrimGUIUtils::ButtonEnable(*_instantButton, isOpen);
  // A normal start also needs that nothing else is researched, while the instant one does not. If
  // group 7 is running and this window shows group 8, the instant button stays on and this one is
  // off.
  BrimGUIUtils::ButtonEnable(*_researchButton, isOpen && !Research().IsResearching());
  _price->ShowDiamonds(Research().GetResearchCost(Group(), true));
  _time->SetText(Utils::FormatSimpleTime(Research().GetResearchTime(Group())));
}

Delegate<void(int64_t)> ResearchDetailMediator::Order(bool isInstant) {
  // The level is captured when the order is built, not when it is carried out, because a question
  // to the player may stand open in between.
  return Weakly<int64_t>(
      this, [this, isInstant, level = Research().GetNextResearchId(Group())](int64_t diamond) {
        // If level id 31 was captured and the next id is 32 by now, that level is done; if the
        // group itself is running, it has been started. In both cases nothing is requested and the
        // player gets a toast.
        const bool isSame =
            Research().GetNextResearchId(Group()) == level && Research().GetResearchingGroupId() != Group();
        if (!isSame) {
          Toast("toast_offer_changed");  // an order before has begun or finished this level
        } else if (Research().RequestResearchStart(Group(), isInstant ? _instantButton : _researchButton,
                                                   isInstant, diamond)) {
          // Reached just when the request was accepted; after a refusal the window stays open and
          // the player can try again.
          GoBackFrom(*this);
        }
      });
}

void ResearchDetailMediator::OnResearchClicked() {
  const Amounts lacking = Research().GetLackResources(Group());
  if (lacking.empty()) {
    // Nothing is lacking, so no question is needed: the order is built and carried out in one go,
    // with 0 diamonds.
    Order(false)(0);
    return;
  }
  ResourceNotEnoughParameter shortage;
  for (const auto& [resource, amount] : lacking) {
    shortage.AddLackResource(resource, amount);
  }
  shortage.LocTitle = Utils::I18N("id_uppercase_lacking_resource");
  shortage.LocDescription = Utils::I18N("research_resource_not_enough");
  shortage.LocSecondryTitle = Utils::I18N("id_lacking_resource");
  shortage.LocBtnText = Utils::I18N("id_uppercase_research");
  // The order is built before the offer is shown, so it stands for the level the player saw. The
  // diamonds come with the answer, and a refusal drops the order without any request.
  shortage.callback2 = [order = Order(false)](bool isAgreed, int64_t diamond) {
    if (isAgreed) {
      order(diamond);
    }
  };
  OfferWhenFree(_researchButton, std::move(shortage));
}

void ResearchDetailMediator::OnInstantClicked() {
  // Read once and used for both the question and the order, so the player pays the amount agreed
  // to even if the cost changes while the question is open.
  const int64_t price = Research().GetResearchCost(Group(), true);
  AskForDiamonds("id_uppercase_confirm", Utils::I18N("confirm_gold_spend_cooldown_instant_description"),
                 price, [order = Order(true), price] { order(price); });
}

// Shows either the bar of a running research or a notice that all is researched. OnOpen decides
// between them once. In the first case the figures are renewed every second, and the window goes
// away when its group is no longer the one being researched.
class ResearchingMediator : public ResearchGroupWindow {
 public:
  using Self = ResearchingMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void RefreshTime();
  void OnCancelClicked() { Research().CancelResearch(Group(), _cancel); }
  void OnInstantClicked() { Research().SpeedUp(_instant); }

  Ref<StateSwitch> _states;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _time;
  Ref<engine::Button> _cancel;
  Ref<engine::Button> _instant;
  Ref<PriceTag> _price;
};
REGISTER_WINDOW(ResearchingMediator);

void ResearchingMediator::Describe(WindowDescription<Self>& window) {
  window.Base<ResearchGroupWindow>().Size(860, 0);
  // The order of the two columns matters: OnOpen shows them by number, 0 for the running research
  // and 1 for the notice.
  Pane states = window.States(BIND(_states, "p_states"));
  Pane running = states.Column();
  running.Bar(BIND(_progress, "p_progress_bar")).Caption(BIND(_time, "p_text_time"));
  Pane buttons = running.Foot();
  buttons.Button(BIND(_cancel, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelClicked).Red();
  buttons.Button(BIND(_instant, "p_btn_instant"), "id_uppercase_speed_up", &Self::OnInstantClicked)
      .Price(BIND(_price));
  states.Column().Centered().Paragraph("id_all_researched");
}

void ResearchingMediator::OnOpen() {
  // Has to come before ShowGroup, because feeding the node is what would start its own bar and
  // rings. This window has a bar of its own.
  _node->StopShowProgress();
  ShowGroup();
  const bool isRunning = Research().GetResearchingGroupId() == Group();
  _states->Show(isRunning ? 0 : 1);
  // Without a running research there is no next value worth showing, so the figure goes and the
  // current value stands alone.
  SetVisible(_nextFigure, isRunning);
  if (isRunning) {
    Listen().EverySecond(&Self::RefreshTime);
    // Called once by hand so that bar, time and price are filled before the first tick.
    RefreshTime();
    Listen().Event(ResearchEvent::RESEARCH_CHANGED, [this] {
      // Asks which group is running instead of trusting the event alone, so a change that leaves
      // this group running does not close the window.
      if (Research().GetResearchingGroupId() != Group()) {
        GoBackFrom(*this);
      }
    });
  }
}

void ResearchingMediator::RefreshTime() {
  // Without a job the last figures stay; closing is left to the listener for RESEARCH_CHANGED.
  if (const auto job = Research().GetJob()) {
    _progress->SetValue(job->PastPercent());
    _time->SetText(Utils::FormatSimpleTime(job->LeftTime()));
    // Worked out again on each tick from the time that is left, so that price and time belong
    // together.
    _price->ShowDiamonds(
        FormulaHelper::Time2Diamond(static_cast<float>(job->LeftTime()), TimeCategory::Research));
  }
}

// One row of the bonus table. The config cell is borrowed, not owned, and must not be null,
// because OnFeed reads it without a check.
struct ResearchBonusData {
  const ResearchMainConfigCell* research = nullptr;
  bool isCurrent = false;
  bool isStriped = false;
};

class ResearchBonusItem : public Part<ResearchBonusData> {
 public:
  using Self = ResearchBonusItem;
  static void Describe(WindowDescription<Self>& part) {
    part.Size(0, 48);
    Pane row = part.Stack().Grow();
    row.Cover(BIND(_stripe, "p_stripe"), "sp_card_dark");
    row.Cover(BIND(_currentMark, "p_current"), "sp_card_on");
    auto [level, value] = row.Columns(1, 1);
    level.Centered().Text(BIND(_level, "p_value_level")).Bold();
    value.Centered().Text(BIND(_value, "p_value_benefit"));
  }

 private:
  void OnFeed(const ResearchBonusData& row) override {
    const Benefit& benefit = row.research->Benefits;
    _level->SetText(std::to_string(row.research->Level));
    _value->SetText(BenefitExtension::GetValueStr(benefit));
    SetVisible(_currentMark, row.isCurrent);
    // A row that is both striped and current shows just the current mark, so at most one of the
    // two covers is visible.
    SetVisible(_stripe, row.isStriped && !row.isCurrent);
  }

  Ref<engine::Image> _stripe;
  Ref<engine::Image> _currentMark;
  Ref<engine::Text> _level;
  Ref<engine::Text> _value;
};
REGISTER_PART(ResearchBonusItem);

// Lists a group's levels with the value each brings, under the name of the benefit. The rows are
// built once on opening and nothing is listened to, so the mark on the current level does not move
// while the window is open.
class ResearchBonusMediator : public Window<ResearchGroupParameter> {
 public:
  using Self = ResearchBonusMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("").Title(BIND(_title, "p_text_title")).Size(720, 600).Sample([] { return SampleGroup(); });
    auto [level, benefit] = window.Columns(1, 1);
    level.Centered().Text("id_level").Bold();
    benefit.Centered().Text(BIND(_column, "p_text_column")).Bold();
    window.Scroll().Repeat<ResearchBonusItem>(BIND(_rows, "p_rows")).Spacing(0);
  }

 private:
  void OnOpen(const ResearchGroupParameter& given) override;

  Ref<engine::Text> _title;
  Ref<engine::Text> _column;
  Ref<PartList> _rows;
};
REGISTER_WINDOW(ResearchBonusMediator);

void ResearchBonusMediator::OnOpen(const ResearchGroupParameter& given) {
  const auto* group = ConfigRefer::ResearchGroupConfig().Find(given.GroupId);
  const auto* benefit = ConfigRefer::BenefitsConfig().Find(Research().GetBenefitId(given.GroupId));
  _title->SetText(group ? group->LocName() : "");
  _column->SetText(benefit ? benefit->LocName() : "");
  // If this id is not among the group's levels, no row is marked.
  const int32_t current = Research().GetCurrentResearchId(given.GroupId);
  std::vector<ResearchBonusData> rows;
  for (const int32_t id : Research().GetAllResarchIds(given.GroupId)) {
    if (const auto* research = ConfigRefer::ResearchMainConfig().Find(id)) {
      // The size is read before the row is added, so it is the row's own index: 0, 1, 2 give
      // striped, plain, striped. Ids without a config cell are left out before counting, which
      // keeps the stripes alternating.
      rows.push_back({.research = research, .isCurrent = id == current, .isStriped = rows.size() % 2 == 0});
    }
  }
  _rows->SetItems(rows);
}
