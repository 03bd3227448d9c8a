// The practice window and its rows.
#include "driver/practice_window.h"

namespace {

struct PracticeRow {
  int number;
  Delegate<void(int number)> onChosen;
};

class PracticeCell : public TableViewCellBase {
 public:
  using Self = PracticeCell;

  static void Describe(WindowDescription<Self>& part) {
    part.Horizontal();
    part.Bind(FIELD(_name), "p_text_name");
    part.Child<engine::Button>("p_btn_choose").Click(&Self::OnChooseClicked);
    part.Child<engine::Text>("p_text_choose").Text("Choose");
  }

  void OnFeedData(const DataObject& data) override {
    _name->SetText(Format("Row {0}", data.As<PracticeRow>()->number));
  }

 private:
  void OnChooseClicked() {
    const auto* row = cellData().As<PracticeRow>();
    row->onChosen(row->number);
  }

  Ref<engine::Text> _name;
};

REGISTER_PART(PracticeCell);

}  // namespace

REGISTER_WINDOW(PracticeWindow);

void PracticeWindow::Describe(WindowDescription<Self>& window) {
  window.Title("Practice");
  window.Bind(FIELD(icon), "p_icon").Sprite("sp_icon_power").Size(48, 48);
  window.Bind(FIELD(status), "p_text_status").Text("Ready");
  window.Bind(FIELD(input), "p_input_name").TextEntered(&Self::OnNameEntered);
  window.Bind(FIELD(slider), "p_slider");
  window.Bind(FIELD(table), "p_table").Cells<PracticeCell>();
  window.Bind(FIELD(button), "p_btn_go").Click(&Self::OnGoClicked);
  window.Bind(FIELD(caption), "p_text_go").Text("Go");
}

void PracticeWindow::OnOpen(const std::shared_ptr<UIParameter>&) {
  std::vector<std::shared_ptr<PracticeRow>> rows;
  for (int number = 1; number <= Rows; ++number) {
    rows.push_back(std::make_shared<PracticeRow>(number, To<&Self::OnChosen>(this)));
  }
  table->SetDataList(rows);
  if (spoil) {
    spoil(*this);
  }
}
