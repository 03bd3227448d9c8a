// PowerUpUIMediator: compares the player with others, and shows the ways to grow stronger.
#include <algorithm>

#include "data/config/power_advice.h"
#include "framework/core/n_logger.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/player/power_up/power_up_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/ui/kit.h"
#include "sdk/pl_bi.h"
#include "util/ui/ui_utils.h"

namespace {

// Shows how the player compares with others, with two lists of advice on the left and a table of
// scored attributes on the right. Opening the window only asks PowerUpModule for scores; the event
// raised by the answer then runs UpdateUI, which fills the verdict and all the lists. The rows
// take their texts and states from the configuration, and the cells on the right look up their
// scores in the module. The buttons of both kinds of row end in FollowAdvice, which records the
// click and starts the guide.
void FollowAdvice(const BeStrongerConfigCell& advice, const char* location) {
  // Recording is a side matter: an exception from it is logged and swallowed, so that the guide
  // below still starts.
  try {
    PLBI::GetInstance().traceEvent("powerup", Json::Object({{"id", advice.Id},
                                                            {"type", advice.Type},
                                                            {"group", advice.Group},
                                                            {"name", advice.Name},
                                                            {"goto", advice.Goto},
                                                            {"location", location},
                                                            {"statistic_type", "goto"}}));
  } catch (const std::exception& error) {
    NLogger::Error("[PowerUpLeftRow] trace powerup custom event exception = {0}", error.what());
  }
  ModuleRefer::GuideModule().Execute(advice.Goto);
}

}  // namespace

// One line of advice, used by both lists on the left. It ends either in a button or in the word
// that the advice is used up, depending on IsMaximum.
class PowerUpLeftRow : public Part<BeStrongerConfigCell> {
 public:
  using Self = PowerUpLeftRow;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const BeStrongerConfigCell& advice) override;
  void OnGotoClicked() { FollowAdvice(Item(), "left"); }

  Ref<engine::Text> _desc;
  Ref<engine::Button> _gotoBtn;
  Ref<engine::Text> _maxLbl;
};

REGISTER_PART(PowerUpLeftRow);

void PowerUpLeftRow::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row().Size(0, 52);
  row.Text(BIND(_desc));
  // The button and the label below are equally wide and never shown together, so the description
  // keeps its width in both states.
  row.Button(BIND(_gotoBtn), "id_uppercase_go_to", &Self::OnGotoClicked).Size(110, 48);
  row.Text(BIND(_maxLbl), "id_uppercase_maxed").Size(110, 0).Centered().Bold();
}

void PowerUpLeftRow::OnFeed(const BeStrongerConfigCell& advice) {
  _desc->SetText(advice.LocName());
  SetVisible(_gotoBtn, !advice.IsMaximum());
  SetVisible(_maxLbl, advice.IsMaximum());
}

// An attribute with its score, a bar and the way to improve it. While its function is closed, a
// hint takes the place of the button.
class PowerUpAttributeCell : public ListCell<BeStrongerConfigCell> {
 public:
  using Self = PowerUpAttributeCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BeStrongerConfigCell& advice) override;
  void OnGotoClicked() { FollowAdvice(Item(), "right"); }

  Ref<engine::Text> _name;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _rateValue;
  Ref<engine::Button> _gotoBtn;
  Ref<engine::Text> _tips;
};

REGISTER_PART(PowerUpAttributeCell);

void PowerUpAttributeCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.CardRow();
  Pane score = card.Column().Spacing(4);
  Pane heading = score.Row().Bold();
  heading.Text(BIND(_name));
  heading.Text(BIND(_rateValue)).Fit();
  score.Bar(BIND(_slider)).On("sp_bar_blue");
  // The button and the hint lie on top of each other in this stack, so OnFeed must show exactly
  // one of them.
  Pane way = card.Stack().Size(170, 72);
  way.Button(BIND(_gotoBtn), "id_uppercase_go_to", &Self::OnGotoClicked).Size(150, 56).At(Edge::Middle);
  way.Paragraph(BIND(_tips)).Lines(2).Small().Centered();
}

void PowerUpAttributeCell::OnFeed(const BeStrongerConfigCell& advice) {
  const bool isOpen = advice.IsFunctionOpen();
  // A closed function counts as 0, whatever the server has sent for it, and is written in red.
  const int32_t score = isOpen ? ModuleRefer::PowerUpModule().GetScore(advice.Id) : 0;
  _name->SetText(advice.LocName());
  _rateValue->SetText(UIUtils::Colorful(AmountFormat::Whole(score),
                                        isOpen ? ColorConstant::TEXT_GREEN : ColorConstant::TEXT_RED));
  // The bar takes a share from 0 to 1: a score of 30 out of 120 gives 0.25, and one above the
  // maximum fills it. Testing the score first avoids dividing 0 by a maximum of 0, which would
  // give no number.
  _slider->SetValue(score > 0 ? static_cast<float>(std::clamp(score / advice.GetMaxScore(), 0.0, 1.0)) : 0);
  _tips->SetText(isOpen ? "" : advice.LocDesc());
  SetVisible(_gotoBtn, isOpen);
  SetVisible(_tips, !isOpen);
}

class PowerUpUIMediator : public Window<> {
 public:
  using Self = PowerUpUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();

  Ref<engine::Text> _tips;
  Ref<PartList> _permanentPool;
  Ref<PartList> _limitPool;
  Ref<TableView> _tableView;
};

REGISTER_WINDOW(PowerUpUIMediator);

void PowerUpUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_power_up");
  Pane verdict = window.CardRow();
  verdict.Image("sp_icon_statistics").Size(48, 48);
  verdict.Text(BIND(_tips)).Bold();
  auto [left, right] = window.Columns(2, 3);
  Pane ways = left.Scroll();
  Pane permanent = ways.Card();
  permanent.Heading("power_up_permanent_title");
  permanent.Repeat<PowerUpLeftRow>(BIND(_permanentPool)).Spacing(2);
  Pane limited = ways.Card();
  limited.Heading("power_up_limited_title");
  limited.Repeat<PowerUpLeftRow>(BIND(_limitPool)).Spacing(2);
  right.Heading("power_up_attributes_title");
  right.List<PowerUpAttributeCell>(BIND(_tableView));
}

void PowerUpUIMediator::OnOpen() {
  // Listening comes before asking, so that the answer can't be missed. Until it arrives the texts
  // and lists stay unfilled, even if the module still holds scores from an earlier visit.
  Listen().Event(EventConstant::POWER_UP_DATA_UPDATE, &Self::UpdateUI);
  ModuleRefer::PowerUpModule().LoadBeStrongerScores();
}

void PowerUpUIMediator::UpdateUI() {
  const auto& data = ModuleRefer::PowerUpModule().PowerUpData();
  if (!data) {
    return;
  }
  // The share of weaker players never reads as a full hundred: 99 is shown as "99", while 100
  // becomes "99.99".
  _tips->SetText(Utils::I18N("base_power_monitor_comparison", "0", AmountFormat::Whole(data->score), "1",
                             data->percent > 99 ? "99.99" : std::to_string(data->percent)));
  const BeStrongerConfig& advice = ConfigRefer::BeStrongerConfig();
  _permanentPool->SetItems(advice.PermanentImprovements());
  _limitPool->SetItems(advice.LimitImprovements());
  // What is still locked leads the table. Either lookup may find nothing, and the null it returns
  // must be removed before the list is fed, because a cell reads its item without a test.
  std::vector attributes{advice.GetLockedByStronghold(), advice.GetLockedByDungeonDiff()};
  std::erase(attributes, nullptr);
  std::ranges::copy(advice.GetUnlockedAttributes(), std::back_inserter(attributes));
  _tableView->SetItems(attributes);
}
