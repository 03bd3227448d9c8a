// AllianceSpeedUIMediator: the speed-ups that the player holds, and the tasks whose points earn more.
#include "data/config/alliance_level.h"
#include "data/db/city_tile.h"
#include "data/db/user_info_ext.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/help/speed_up_kinds.h"
#include "game/features/alliance/parts/alliance_name_input.h"
#include "game/features/guidance/guide/guide_module.h"
#include "net/requests/alliance_speedup.h"
#include "util/localization/day_marks.h"

struct SpeedUpTask {
  std::string discription;
  int32_t cur = 0;
  int32_t max = 0;  // no limit below 1

  bool IsFinished() const { return max > 0 && cur >= max; }
};

namespace {

/// The unfinished ones first, and among those the ones with a limit.
std::vector<SpeedUpTask> SpeedUpTasks() {
  std::vector<SpeedUpTask> tasks;
  for (const auto* task : ConfigRefer::AllianceSpeedupTaskConfig().Rows()) {
    const auto done =
        DBRefer::AllianceSpeedupDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), task->InternalId);
    tasks.push_back({.discription = Utils::I18N(task->Description, "0", AmountFormat::Whole(task->Value), "1",
                                                task->Score),
                     .cur = done && task->Value > 0 ? done->progress / task->Value * task->Score : 0,
                     .max = task->MaxScore});
  }
  std::ranges::stable_sort(
      tasks, {}, [](const SpeedUpTask& task) { return std::pair(task.IsFinished(), task.max < 1); });
  return tasks;
}

}  // namespace

class AllianceSpeedItem : public ListCell<SpeedUpTask> {
 public:
  using Self = AllianceSpeedItem;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 56).CardRow();
    card.Text(BIND(_textTask, "p_text_points"));
    card.Text(BIND(_textPoints, "p_value_points")).Size(120, 0).AlignRight().Bold();
  }

 private:
  void OnFeed(const SpeedUpTask& task) override {
    const std::string points = Format("{0}/{1}", task.cur, task.max > 0 ? std::to_string(task.max) : "∞");
    _textTask->SetText(task.discription);
    _textPoints->SetText(task.IsFinished() ? BrimGUIUtils::GetColoredText(AcceptedColor, points) : points);
  }

  Ref<engine::Text> _textTask;
  Ref<engine::Text> _textPoints;
};

REGISTER_PART(AllianceSpeedItem);

/// How many of one kind the player holds and has received today; red at their limits.
class SpeedUpStock : public BaseComponent {
 public:
  using Self = SpeedUpStock;
  static void Describe(WindowDescription<Self>& part) {
    Pane figures = part.Column().Spacing(2);
    figures.Figure("alliance_speedups_currently_available", BIND(_textHeld));
    figures.Figure("alliance_speedups_received_today", BIND(_textReceived));
  }

  void Show(const SpeedUpKind& kind, int64_t receivedToday) {
    _textHeld->SetText(GetColorText(kind.Held(), kind.MostHeld()));
    _textReceived->SetText(GetColorText(receivedToday, kind.MostPerDay()));
  }

 private:
  static std::string GetColorText(int64_t cur, int64_t max) {
    const std::string share = AllianceTexts::Share(cur, max);
    return cur >= max ? BrimGUIUtils::GetColoredText(RefusedColor, share) : share;
  }

  Ref<engine::Text> _textHeld;
  Ref<engine::Text> _textReceived;
};

REGISTER_PART(SpeedUpStock);

class AllianceSpeedUIMediator : public Window<> {
 public:
  using Self = AllianceSpeedUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void UpdateUser();
  void ButtonInfoCallBack() { Open<AllianceSpeedInfoUIMediator>(); }
  void OnBuildSpeedGotoClick();
  void OnResearchSpeedGotoClick() { ModuleRefer::GuideModule().ExecuteByType("research_speed_up"); }

  Ref<SpeedUpStock> _building;
  Ref<SpeedUpStock> _research;
  Ref<engine::Text> _textExplanation;
  Ref<engine::Slider> _sliderCharge;
  Ref<engine::Text> _textCharge;
  Ref<TableView> _tasks;
};

REGISTER_WINDOW(AllianceSpeedUIMediator);

void AllianceSpeedUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_speedups");
  auto [stocks, points] = window.Columns(2, 3);
  const auto stock = [&stocks = stocks](Binding part, const char* sprite, const char* name,
                                        void (Self::*onGoTo)()) {
    Pane card = stocks.Card().Grow();
    Pane head = card.Row();
    head.Image(sprite).Size(88, 88);
    head.Heading(name);
    card.Part(std::move(part));
    card.Space();
    return card.Row().Centered().Button("id_uppercase_go_to", onGoTo);
  };
  stock(BIND(_building), "sp_icon_item_speed_up_build", "id_construction_speedups",
        &Self::OnBuildSpeedGotoClick)
      .Name("p_btn_goto_buildspeedup");
  stock(BIND(_research), "sp_icon_item_speed_up_research", "id_research_speedups",
        &Self::OnResearchSpeedGotoClick)
      .Name("p_btn_goto_researchspeedup");

  Pane charge = points.Card();
  charge.Paragraph(BIND(_textExplanation, "p_text_title"));
  Pane bar = charge.Row();
  bar.Text("alliance_speedups_points_current").Bold().Fit();
  bar.Bar(BIND(_sliderCharge, "p_slider_progress_bar")).Caption(BIND(_textCharge, "p_text_value_times"));
  bar.IconButton({}, "sp_icon_info", &Self::ButtonInfoCallBack).Name("p_button_info");
  points.Heading("alliance_speedups_points_tasks");
  points.List<AllianceSpeedItem>(BIND(_tasks, "p_tableview_item_table"));
}

void AllianceSpeedUIMediator::OnOpen() {
  Utils::SetCacheToday(SpeedUpsLastSeen);
  UpdateUI();
  Listen().On(DBRefer::UserInfoExtDatabase().OnBatchChanged, [this] { Listen().After(0, &Self::UpdateUI); });
  Listen().Answer<AllianceSpeedupGetListParameter>(&Self::UpdateUI);
  SendRequest(AllianceSpeedupGetListParameter());
}

void AllianceSpeedUIMediator::UpdateUI() {
  UpdateUser();
  _tasks->SetItems(SpeedUpTasks());
}

void AllianceSpeedUIMediator::UpdateUser() {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  const AllianceSpeedUP today =
      user && user->AllianceSpeedUP() ? *user->AllianceSpeedUP() : AllianceSpeedUP();
  _building->Show(BuildingSpeedUps, today.receive_building);
  _research->Show(ResearchSpeedUps, today.receive_research);

  const int64_t charge = AllianceConstant(GameConfigNameConstant::ALLIANCE_SPEEDUP_CHARGE);
  const int64_t points = today.score - charge * today.settlement_num;
  const int64_t shownCharge = charge != 0 ? charge : 1;
  _sliderCharge->SetValue(static_cast<float>(points) / static_cast<float>(shownCharge));
  _textCharge->SetText(AllianceTexts::Share(points, shownCharge));
  _textExplanation->SetText(Utils::I18N("alliance_speedups_points_description", "0", shownCharge));
}

void AllianceSpeedUIMediator::OnBuildSpeedGotoClick() {
  const bool hasWork = DBRefer::CityTileDatabase().Any([](const CityTileDatabaseCell& building) {
    return building.CanSpeedup("building_speedup") || building.CanUpgrade();
  });
  hasWork ? ModuleRefer::GuideModule().ExecuteByType("build_speed_up") : Toast("full level no key");
}
