// A list of 10,000 rows, to try scrolling by hand: `game --window LongListWindow`.
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"
#include "game/ui/amount_format.h"

namespace {

// Fills a table with numbered rows and shows which one was chosen last. OnOpen makes the data of
// all rows at once and gives it to the table, which shows them through LongListCell. A press goes
// from the cell to the callback in its row, and from there to the window's OnChosen.
constexpr int Rows = 10'000;

struct LongListRow {
  int rank;
  // Leads back to the window, so that the cell doesn't have to know it.
  Delegate<void(int rank)> onChosen;
};

class LongListCell : public TableViewCellBase {
 public:
  using Self = LongListCell;

  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.CardRow();
    row.Image("sp_icon_power").Size(48, 48);
    row.Text(BIND(_name));
    row.Text(BIND(_power));
    row.Button("Choose", &Self::OnChooseClick);
  }

  void OnFeedData(const DataObject& data) override {
    const int rank = data.As<LongListRow>()->rank;
    _name->SetText("Lord no. " + std::to_string(rank));
    // Falls with the rank: rank 1 has 10,000 * 37 = 370,000, and rank 10,000 has 1 * 37 = 37.
    _power->SetText("Power " + AmountFormat::Whole((Rows + 1 - rank) * 37));
  }

 private:
  void OnChooseClick() {
    // Asks for the row at the moment of the press instead of keeping the rank from OnFeedData, so
    // the choice fits the data the cell has then.
    const auto* row = cellData().As<LongListRow>();
    row->onChosen(row->rank);
  }

  Ref<engine::Text> _name;
  Ref<engine::Text> _power;
};

class LongListWindow : public UIMediator {
 public:
  using Self = LongListWindow;

  static void Describe(WindowDescription<Self>& window) {
    window.Title("10,000 rows");
    window.List<LongListCell>(BIND(_table));
    window.Text(BIND(_chosen), "Nobody is chosen").Centered();
  }

  void OnOpen(const std::shared_ptr<UIParameter>&) override {
    std::vector<std::shared_ptr<LongListRow>> rows;
    for (int rank = 1; rank <= Rows; ++rank) {
      rows.push_back(std::make_shared<LongListRow>(rank, To<&Self::OnChosen>(this)));
    }
    _table->SetDataList(rows);
  }
  void OnClose(const std::shared_ptr<UIParameter>&) override { CallBaseComponentsRelease(); }

 private:
  void OnChosen(int rank) { _chosen->SetText("Chosen: lord no. " + std::to_string(rank)); }

  Ref<TableView> _table;
  Ref<engine::Text> _chosen;
};

REGISTER_PART(LongListCell);
REGISTER_WINDOW(LongListWindow);

}  // namespace
