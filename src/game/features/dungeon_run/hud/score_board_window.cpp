// BeastDungeonScoreBoardUIMediator: what the run is worth so far.
#include "data/config/dungeon.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "framework/core/data_utils.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/entry/sweep_texts.h"
#include "game/features/dungeon_run/hud/score_row.h"
#include "game/features/dungeon_run/parameters.h"

// Lists what each kind of score has earned in the current run and adds it up in the heading.
// Opening the window writes the difficulty ratio and the text on the next level once, then fills
// the rows; after that, each change in the dungeon or package data runs UpdateScore, which
// rebuilds all rows and the total from the run's stats. The rows are
// BeastDungeonInGameScoreRenderer parts, which get points and units and multiply them for display.
// Closing is all the confirm button does.
class BeastDungeonScoreBoardUIMediator : public Window<> {
 public:
  using Self = BeastDungeonScoreBoardUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateScore();
  void OnConfirmClick() { CloseSelf(); }

  Ref<engine::Text> _scoreText;
  Ref<engine::Text> _difficultyRatioText;
  Ref<PartList> _items;
  Ref<engine::Text> _unlockNextLevelText;
  Ref<engine::Button> _confirmButton;
};

REGISTER_PART(BeastDungeonInGameScoreRenderer);
REGISTER_WINDOW(BeastDungeonScoreBoardUIMediator);

void BeastDungeonInGameScoreRenderer::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow();
  // Hidden by default; UpdateScore decides for each row whether its stripe shows.
  row.Cover(BIND(_stripe), "sp_rounded").Tinted({0.4f, 0.2f, 0, 0.12f}).Hidden();
  row.Text(BIND(_textScoreTitle, "p_text_score_title")).Share(4);
  row.Text(BIND(_textScoreBase, "p_text_score_base")).Share(1).AlignRight();
  row.Text("dungeon_score_times").Fit();
  row.Text(BIND(_textScoreNum, "p_text_score_num")).Share(1).AlignRight();
  row.Text(BIND(_textScoreTotal, "p_text_score_total")).Share(2).AlignRight().Bold();
}

void BeastDungeonInGameScoreRenderer::SetData(const std::string& type, int64_t score, int64_t num) {
  _textScoreTitle->SetText(Utils::I18N(type));
  _textScoreBase->SetText(AmountFormat::Whole(score));
  _textScoreNum->SetText(AmountFormat::Whole(num));
  // The score is per unit, so 50 points and 3 units give 150. UpdateScore adds up the same
  // product, which keeps the heading equal to the sum of the rows.
  _textScoreTotal->SetText(AmountFormat::Whole(score * num));
}

void BeastDungeonScoreBoardUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_score_details");
  window.Heading(BIND(_scoreText, "p_panel_title_text")).Centered();
  window.Text(BIND(_difficultyRatioText, "p_text_current_ratio")).Centered();
  window.Repeat<BeastDungeonInGameScoreRenderer>(BIND(_items, "p_item_content"));
  window.Paragraph(BIND(_unlockNextLevelText, "p_text_description")).Small().Centered();
  window.Foot().Button(BIND(_confirmButton, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnConfirmClick);
}

void BeastDungeonScoreBoardUIMediator::OnOpen() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  Listen().On(DBRefer::BeastDungeonDatabase().OnChanged, &Self::UpdateScore);
  Listen().On(DBRefer::DungeonPackageDatabase().OnBatchChanged, &Self::UpdateScore);  // as the backpack does
  // Rounded up for display only; UpdateScore fetches the ratio again and calculates with the
  // unrounded value. Multiplying by the figure on screen can therefore give a slightly different
  // score.
  _difficultyRatioText->SetText(
      Utils::I18N("dungeon_reward_factor") + " " +
      AmountFormat::Shortest(dungeon.GetScoreRatio(dungeon.Difficulty()), RoundOffType::ROUND_UP));
  _unlockNextLevelText->SetText(NextSweepText(dungeon.PlunderableMaxDifficulty()));
  // The listeners above react only to later changes, so the first fill has to be asked for.
  UpdateScore();
}

void BeastDungeonScoreBoardUIMediator::UpdateScore() {
  const auto& dungeon = ModuleRefer::BeastDungeonModule();
  const auto run = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(dungeon.IsSecret());
  OrderedMap<std::string, int64_t> stats;
  // Leaves before anything is cleared: without a run, or with stats that can't be parsed, the rows
  // and total shown last remain.
  if (!run || !DataUtils::TryParse(run->stats, stats)) {
    return;
  }
  const double ratio = dungeon.GetScoreRatio(dungeon.Difficulty());
  int64_t total = 0;
  // Rows are built anew on each update; without this, every change in the data would append
  // another full set.
  _items->Clear();
  for (const std::string& type : BeastDungeonModule::TypeList()) {
    // The ratio goes in here and whole points come out, so fractions are settled per unit, before
    // multiplying. The total must not be multiplied by the ratio again.
    const int64_t points = dungeon.PointsOf(type, ratio);
    const int64_t units = dungeon.GetScoreNumByType(type, stats.Get(type));
    // Added before the check below, which is harmless for a row that is left out, as its 0 units
    // add nothing.
    total += units * points;
    if (units > 0 || type != "dungeon_score_type_6_name") {  // hidden places stay a secret until one is found
      auto& row = _items->Add<BeastDungeonInGameScoreRenderer>();
      row.SetData(type, points, units);
      // The count already includes the new row, so the second, fourth and so on get a stripe.
      // Counting rows instead of types keeps the pattern regular when a type is left out.
      row.SetStripe(_items->Count() % 2 == 0);
    }
  }
  _scoreText->SetText(Utils::I18N("id_score") + ": " + AmountFormat::Whole(total));
}
