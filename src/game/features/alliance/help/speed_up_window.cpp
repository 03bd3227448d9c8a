// AllianceSpeedUIMediator: the speed-ups that the player holds, and the tasks whose points earn more.
#include "data/config/alliance_level.h"
#include "data/db/city_tile.h"
#include "data/db/user_info_ext.h"
#include "game/base/goto_constant.h"
#include "game/base/item_constant.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/help/speed_up_kinds.h"
#include "game/features/alliance/parts/alliance_name_input.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/widgets/row_groups.h"
#include "net/requests/alliance_speedup.h"
#include "util/localization/day_marks.h"

// Shows the stock of both kinds of speed-ups, what came in today, the progress towards the next
// full charge and the tasks that give points. SpeedUpTasks joins the configured tasks with the
// player's saved progress, and AllianceSpeedItem draws one of them per row. On opening, the window
// draws what the local database holds, then sends a request and draws again when the answer comes.
// Later changes to the extended user data redraw it too, and UpdateUI works out each figure anew.
struct SpeedUpTask {
  std::string discription;
  int32_t cur = 0;
  int32_t max = 0;  // no limit below 1

  // A task without a limit doesn't count as finished: 40 points against a max of 0 stay open,
  // while 40 against 40 are done.
  bool IsFinished() const { return max > 0 && cur >= max; }
};

namespace {

/// The unfinished ones first, and among those the ones with a limit.
std::vector<SpeedUpTask> SpeedUpTasks() {
  std::vector<SpeedUpTask> tasks;
  for (const auto* task : ConfigRefer::AllianceSpeedupTaskConfig().Rows()) {
    const auto done =
        DBRefer::AllianceSpeedupDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), task->InternalId);
    // Whole numbers are divided first, so only complete steps of Value score: progress 35 with a
    // Value of 10 and a Score of 5 gives 3 * 5 = 15. A task without a progress row, or with a
    // Value below 1, is still listed, with 0 points.
    tasks.push_back({.discription = Utils::I18N(task->Description, "0", AmountFormat::Whole(task->Value), "1",
                                                task->Score),
                     .cur = done && task->Value > 0 ? done->progress / task->Value * task->Score : 0,
                     .max = task->MaxScore});
  }
  // False sorts before true, so the keys run from (false, false), open with a limit, over (false,
  // true), open without one, to (true, false), finished. The stable sort keeps the order of the
  // config within each group.
  std::ranges::stable_sort(
      tasks, {}, [](const SpeedUpTask& task) { return std::pair(task.IsFinished(), task.max < 1); });
  return tasks;
}

/// Red at the limit.
std::string GetColorText(int64_t cur, int64_t max) {
  // The test is at or above, so 5 of 5 is already red, and so is 0 of 0.
  const std::string share = AllianceTexts::Share(cur, max);
  return cur >= max ? BrimGUIUtils::GetColoredText(RefusedColor, share) : share;
}

}  // namespace

class AllianceSpeedItem : public ListCell<SpeedUpTask>, public IColorItem {
 public:
  using Self = AllianceSpeedItem;
  static void Describe(WindowDescription<Self>& cell) {
    Pane row = cell.Size(0, 60).CardRow().On("sp_card_dark");
    row.Cover(BIND(colorItemComponent, "zebra_stripe_component"), "sp_card");
    row.Text(BIND(TextPoints, "p_text_points"));
    row.Text(BIND(TextValuePoints, "p_value_points")).Fit().Bold();
  }

  ColorItemComponent* GetColorComponent() override { return colorItemComponent.Get(); }

 private:
  void OnBound() override { colorItemComponent->sprite_state_1 = {1, 1, 1, 1}; }
  void OnFeed(const SpeedUpTask& task) override {
    TextPoints->SetText(task.discription);
    TextValuePoints->SetText(GetColorText(task));
  }

  // Inside this class the name hides the free GetColorText, which takes two numbers. Reaching the
  // limit is a success here, so the points take AcceptedColor instead of RefusedColor. A task
  // without a limit reads like 40/∞.
  static std::string GetColorText(const SpeedUpTask& task) {
    const std::string points =
        AmountFormat::Whole(task.cur) + "/" + (task.max > 0 ? AmountFormat::Whole(task.max) : "∞");
    return task.IsFinished() ? BrimGUIUtils::GetColoredText(AcceptedColor, points) : points;
  }

  Ref<ColorItemComponent> colorItemComponent;
  Ref<engine::Text> TextPoints;
  Ref<engine::Text> TextValuePoints;
};

REGISTER_PART(AllianceSpeedItem);

class AllianceSpeedUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceSpeedUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void UpdateUser();
  void ButtonInfoCallBack() { Open<AllianceSpeedInfoUIMediator>(); }
  void OnBuildSpeedGotoClick();
  void OnResearchSpeedGotoClick() {
    ModuleRefer::GuideModule().ExecuteByType(GotoConstant::TYPE_RESEARCH_SPEED_UP);
  }

  // Held, and received today.
  Ref<engine::Text> TextValueBuildspeedup1;
  Ref<engine::Text> TextValueBuildspeedup2;
  Ref<engine::Text> TextValueResearchspeedup1;
  Ref<engine::Text> TextValueResearchspeedup2;

  Ref<engine::Text> TextTitle;
  Ref<engine::Slider> SliderProgressBar;
  Ref<engine::Text> TextValueTimes;
  Ref<TableView> TableviewItemTable;
};

REGISTER_WINDOW(AllianceSpeedUIMediator);

void AllianceSpeedUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_speedups");
  auto [stocks, points] = window.Columns(2, 3);
  // Builds the card of one kind and returns its button, so that the caller can name it. The
  // capture has an initializer because stocks is a structured binding, not a plain variable.
  const auto stock = [&stocks = stocks](const char* sprite, const char* name, Binding held, Binding received,
                                        void (Self::*onGoTo)()) {
    Pane card = stocks.Card().Grow();
    Pane head = card.Row();
    head.Image(sprite).Size(88, 88);
    head.Heading(name);
    Pane figures = card.Column().Spacing(2);
    figures.Figure("alliance_speedups_currently_available", std::move(held));
    figures.Figure("alliance_speedups_received_today", std::move(received));
    card.Space();
    return card.Row().Centered().Button("id_uppercase_go_to", onGoTo);
  };
  stock("sp_icon_item_speed_up_build", "id_construction_speedups",
        BIND(TextValueBuildspeedup1, "p_text_value_buildspeedup1"),
        BIND(TextValueBuildspeedup2, "p_text_value_buildspeedup2"), &Self::OnBuildSpeedGotoClick)
      .Name("p_btn_goto_buildspeedup");
  stock("sp_icon_item_speed_up_research", "id_research_speedups",
        BIND(TextValueResearchspeedup1, "p_text_value_researchspeedup1"),
        BIND(TextValueResearchspeedup2, "p_text_value_researchspeedup2"), &Self::OnResearchSpeedGotoClick)
      .Name("p_btn_goto_researchspeedup");

  Pane charge = points.Card();
  charge.Paragraph(BIND(TextTitle, "p_text_title"));
  Pane bar = charge.Row();
  bar.Text("alliance_speedups_points_current").Bold().Fit();
  bar.Bar(BIND(SliderProgressBar, "p_slider_progress_bar"))
      .Caption(BIND(TextValueTimes, "p_text_value_times"));
  bar.IconButton({}, "sp_icon_info", &Self::ButtonInfoCallBack).Name("p_button_info");
  points.Heading("alliance_speedups_points_tasks").Name("p_text_how");
  points.List<AllianceSpeedItem>(BIND(TableviewItemTable, "p_tableview_item_table"));
}

void AllianceSpeedUIMediator::OnOpen() {
  // The time is saved before the red points are refreshed, so that whatever reads it then sees
  // this opening.
  Utils::SetCacheToday(CahceOpenTime);
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
  ColorItemComponent::SetTableView(*TableviewItemTable);
  UpdateUI();
  Listen().On(DBRefer::UserInfoExtDatabase().OnBatchChanged, [this] { Listen().After(0, &Self::UpdateUI); });
  // Listening starts before the request is sent, so the answer can't come too early to be heard.
  Listen().Answer<AllianceSpeedupGetListParameter>(&Self::UpdateUI);
  SendRequest(AllianceSpeedupGetListParameter());
}

void AllianceSpeedUIMediator::UpdateUI() {
  UpdateUser();
  TableviewItemTable->SetItems(SpeedUpTasks());
}

void AllianceSpeedUIMediator::UpdateUser() {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // Without a user row or its speed-up data, today's figures come from a default AllianceSpeedUP,
  // and no null pointer is followed.
  const AllianceSpeedUP today =
      user && user->AllianceSpeedUP() ? *user->AllianceSpeedUP() : AllianceSpeedUP();
  TextValueBuildspeedup1->SetText(GetColorText(BuildingSpeedUps.Held(), BuildingSpeedUps.MostHeld()));
  TextValueResearchspeedup1->SetText(GetColorText(ResearchSpeedUps.Held(), ResearchSpeedUps.MostHeld()));
  TextValueBuildspeedup2->SetText(GetColorText(today.receive_building, BuildingSpeedUps.MostPerDay()));
  TextValueResearchspeedup2->SetText(GetColorText(today.receive_research, ResearchSpeedUps.MostPerDay()));

  const int64_t charge = AllianceConstant(GameConfigNameConstant::ALLIANCE_SPEEDUP_CHARGE);
  // The score runs on across settled charges, so those are taken off: a score of 250 with a charge
  // of 100 and 2 settlements leaves 50, shown as 50 of 100 with the bar at 0.5.
  const int64_t points = today.score - charge * today.settlement_num;
  // A charge of 0 is replaced by 1, as the bar divides by it.
  const int64_t shownCharge = charge != 0 ? charge : 1;
  SliderProgressBar->SetValue(static_cast<float>(points) / static_cast<float>(shownCharge));
  TextValueTimes->SetText(AllianceTexts::Share(points, shownCharge));
  TextTitle->SetText(Utils::I18N("alliance_speedups_points_description", "0", shownCharge));
}

void AllianceSpeedUIMediator::OnBuildSpeedGotoClick() {
  // The guide starts only if at least one building can be sped up or upgraded. Otherwise the
  // player gets a message and stays in this window.
  const bool hasWork = DBRefer::CityTileDatabase().Any([](const CityTileDatabaseCell& building) {
    return building.CanSpeedup(ItemType::ITEM_TYPE_BUILDING_SPEEDUP) || building.CanUpgrade();
  });
  hasWork ? ModuleRefer::GuideModule().ExecuteByType(GotoConstant::TYPE_BUILD_SPEED_UP)
          : Toast("full level no key");
}
