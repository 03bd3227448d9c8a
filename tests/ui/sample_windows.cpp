// Windows that the tests open.
#include "tests/ui/sample_windows.h"

REGISTER_WINDOW(SampleWindow);
REGISTER_WINDOW(MemberListWindow);
REGISTER_PART(MemberCell);

void SampleWindow::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup);
  window.Bind(FIELD(_textTitle), "p_text_title").Label("id_title");
  window.Bind(FIELD(_textName), "p_text_name");
  window.Bind(FIELD(_btnSend), "p_btn_send").Click(&Self::OnSendClicked);
}

void SampleWindow::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  journal.push_back("open");
  if (const auto given = std::dynamic_pointer_cast<Parameter>(parameter)) {
    _textName->SetText(given->text);
    if (given->closesItself) {
      CloseSelf();
    }
  }
}

void MemberCell::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_icon), "p_icon");
  part.Bind(FIELD(_name), "p_text_name");
  part.Bind(FIELD(_power), "p_text_power");
  part.Bind(FIELD(_visit), "p_btn_visit");
}

void MemberCell::OnFeedData(const DataObject& data) {
  const auto* item = data.As<MemberItem>();
  _name->SetText("Member " + std::to_string(item->number));
  _power->SetText("Power " + std::to_string(item->number * 137 % 1000));
}

void MemberListWindow::Describe(WindowDescription<Self>& window) {
  window.Bind(FIELD(_count), "p_text_count");
  window.Bind(FIELD(_table), "p_table_members").Cells<MemberCell>();
}

void MemberListWindow::OnOpen(const std::shared_ptr<UIParameter>&) {
  std::vector<std::shared_ptr<MemberItem>> members;
  for (int i = 0; i < 10000; ++i) {
    members.push_back(std::make_shared<MemberItem>(i));
  }
  _table->SetDataList(members);
  _count->SetText("10,000 members");
}
