// IapPrizePoolLogUIMediator: the past cycles of the prize pool.
#include "game/features/shop/prize_pool/parameters.h"
#include "game/ui/kit.h"

// Shows one row for each past cycle, under a line of headings. The window hands its items to the
// table in OnOpen, and the table feeds them to cells, which format the values into five texts.
// Cells hold no state of their own beyond those texts. The headings are built apart from the
// cells, so the two layouts have to be kept in step by hand.
class IapPrizePoolLogCell : public ListCell<IapPrizePoolLogItemData> {
 public:
  using Self = IapPrizePoolLogCell;

  static void Describe(WindowDescription<Self>& cell) {
    Pane row = cell.Size(0, 84).CardRow().Grow().Centered();
    // Two lines, because OnFeed puts a line break between the date and the hour.
    row.Paragraph(BIND(_time)).Lines(2).Share(1).Small();
    row.Text(BIND(_jackpot)).Share(1);
    row.Text(BIND(_contribution)).Share(1);
    row.Text(BIND(_myContribution)).Share(1);
    row.Text(BIND(_reward, "p_value_reward")).Share(1).Bold();
  }

 private:
  void OnFeed(const IapPrizePoolLogItemData& cycle) override {
    _time->SetText(Utils::UnixTimeStmapToFormattedTime(cycle.time, "yyyy.MM.dd \nHH:mm:ss"));
    _jackpot->SetText(AmountFormat::Whole(cycle.jackpot));
    _contribution->SetText(AmountFormat::Whole(cycle.contribution));
    _myContribution->SetText(AmountFormat::Whole(cycle.myContribution));
    _reward->SetText(AmountFormat::Whole(cycle.reward));
  }

  Ref<engine::Text> _time;
  Ref<engine::Text> _jackpot;
  Ref<engine::Text> _contribution;
  Ref<engine::Text> _myContribution;
  Ref<engine::Text> _reward;
};

REGISTER_PART(IapPrizePoolLogCell);

class IapPrizePoolLogUIMediator : public Window<IapPrizePoolLogParameter> {
 public:
  using Self = IapPrizePoolLogUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IapPrizePoolLogParameter& given) override { _table->SetItems(given.data.items); }

  Ref<TableView> _table;
};

REGISTER_WINDOW(IapPrizePoolLogUIMediator);

void IapPrizePoolLogUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("prize_pool_history_title").Sample([] {
    // The values follow the field order of IapPrizePoolLogItemData. The first reward fits a
    // proportional share of the jackpot: 9200 * 1999 / 21000 is about 875.8, cut to 875. The
    // second shows a cycle without a contribution.
    return IapPrizePoolLogParameter{
        {{{1'893'970'800, 9200, 21000, 1999, 875}, {1'893'366'000, 11400, 32000, 0, 0}}}};
  });
  Pane heads = window.CardRow().On("sp_panel_dark").Light().Bold().Centered();
  heads.Space().Size(2, 2);  // the list's edges
  // The order must match the texts in IapPrizePoolLogCell::Describe, and both sides give every
  // column a share of 1; otherwise headings and values drift apart.
  for (const char* title :
       {"prize_pool_history_time", "prize_pool_history_current_pool", "prize_pool_history_contribution_all",
        "prize_pool_history_contribution_player", "prize_pool_history_prize"}) {
    heads.Text(title).Share(1);
  }
  heads.Space().Size(2, 2);
  window.List<IapPrizePoolLogCell>(BIND(_table)).Empty("id_no_history_yet");
}
