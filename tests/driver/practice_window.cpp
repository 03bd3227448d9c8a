// The practice window and its rows.
#include "driver/practice_window.h"

namespace {

// The data of one row: its number, and whom to tell when it is chosen.
struct PracticeRow {
  int number;
  Delegate<void(int number)> onChosen;
};

class PracticeCell : public TableViewCellBase {
 public:
  using Self = PracticeCell;

  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.CardRow();
    row.Text(BIND(_name, "p_text_name"));
    row.Button("Choose", &Self::OnChooseClicked).Name("p_btn_choose");
  }

  // Fills the cell from the row it is given; the click handler later reads the same row through
  // cellData().
  void OnFeedData(const DataObject& data) override {
    _name->SetText(Format("Row {0}", data.As<PracticeRow>()->number));
  }

 private:
  void OnChooseClicked() {
    // The row is looked up at the click and not kept from the feeding, so the number sent is that
    // of the row the cell shows now.
    const auto* row = cellData().As<PracticeRow>();
    row->onChosen(row->number);
  }

  Ref<engine::Text> _name;
};

REGISTER_PART(PracticeCell);

}  // namespace

REGISTER_WINDOW(PracticeWindow);

// The names given here are the ones that the fault patterns of the inspection test look for, such
// as p_text_status, so a new name has to be changed there too.
void PracticeWindow::Describe(WindowDescription<Self>& window) {
  window.Title("Practice");
  window.Image(BIND(icon, "p_icon"), "sp_icon_power").Size(48, 48);
  window.Text(BIND(status, "p_text_status"), "Ready");
  window.Input(BIND(input, "p_input_name")).Field().TextEntered(&Self::OnNameEntered);
  window.Slider(BIND(slider, "p_slider"));
  window.List<PracticeCell>(BIND(table, "p_table"));
  window.Foot()
      .Button(BIND(button, "p_btn_go"), "Go", &Self::OnGoClicked)
      .Caption(BIND(caption, "p_text_go"));
}

void PracticeWindow::OnOpen(const std::shared_ptr<UIParameter>&) {
  std::vector<std::shared_ptr<PracticeRow>> rows;
  // Numbers run from 1 to Rows inclusive, so the last row reads "Row 60".
  for (int number = 1; number <= Rows; ++number) {
    rows.push_back(std::make_shared<PracticeRow>(number, To<&Self::OnChosen>(this)));
  }
  table->SetDataList(rows);
  // Calling an empty std::function throws, hence the test. The hook comes last so that it can
  // spoil the rows as well.
  if (spoil) {
    spoil(*this);
  }
}
