// Windows that the tests open.
#include "tests/ui/sample_windows.h"

REGISTER_WINDOW(SampleWindow);
REGISTER_WINDOW(MemberListWindow);
REGISTER_PART(MemberCell);
REGISTER_PART(GoodsCell);
REGISTER_PART(RankPanel);
REGISTER_WINDOW(FullWindow);

void SampleWindow::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup);
  window.Bind(FIELD(_textTitle), "p_text_title").Label("id_title");
  window.Bind(FIELD(_textName), "p_text_name");
  window.Bind(FIELD(_btnSend), "p_btn_send").Click(&Self::OnSendClicked);
}

void SampleWindow::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  if (const auto given = std::dynamic_pointer_cast<Parameter>(parameter)) {
    _textName->SetText(given->text);
  }
  Note("open");
}

void SampleWindow::Note(const std::string& hook) {
  journal.push_back(hook);
  if (hook == closesAt) {
    CloseSelf();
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

void GoodsCell::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_icon), "p_icon");
  part.Bind(FIELD(_count), "p_text_count");
  part.Bind(FIELD(_buy), "p_btn_buy");
}

void GoodsCell::OnFeedData(const DataObject& data) {
  _count->SetText(std::to_string(data.Value<int>()) + " pieces");
}

void RankPanel::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_iconRank), "p_icon_rank");
  part.Bind(FIELD(_textRank), "p_text_rank");
  part.Bind(FIELD(_textScore), "p_text_score");
  part.Bind(FIELD(_btnRewards), "p_btn_rewards");
}

void FullWindow::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Bind(FIELD(_title), "p_text_title");
  window.Bind(FIELD(_tabs), "p_tabs").Cells<ToggleTitleButton>(3);
  window.Bind(FIELD(_textLevel), "p_text_level");
  window.Bind(FIELD(_textPower), "p_text_power");
  window.Bind(FIELD(_textTime), "p_text_time");
  window.Bind(FIELD(_textCost), "p_text_cost");
  window.Bind(FIELD(_iconGold), "p_icon_gold");
  window.Bind(FIELD(_textGold), "p_text_gold");
  window.Bind(FIELD(_amount), "p_slider_amount");
  window.Bind(FIELD(_name), "p_input_name");
  window.Bind(FIELD(_remember), "p_toggle_remember");
  window.Bind(FIELD(_rank), "p_panel_rank");
  window.Bind(FIELD(_goods), "p_table_goods").Cells<GoodsCell>(6);
  window.Bind(FIELD(_btnUpgrade), "p_btn_upgrade");
  window.Bind(FIELD(_textUpgrade), "p_text_upgrade");
  window.Bind(FIELD(_btnCancel), "p_btn_cancel");
  window.Bind(FIELD(_btnHelp), "p_btn_help");
}

void FullWindow::OnOpen(const std::shared_ptr<UIParameter>&) {
  _title->SetText("Market");
  _tabs->SetDataList(std::vector{std::make_shared<ToggleTitleData>("Goods"),
                                 std::make_shared<ToggleTitleData>("Heroes"),
                                 std::make_shared<ToggleTitleData>("Beasts")});
  _tabs->SelectToggle(0);
  _textLevel->SetText("Level 12");
  _textPower->SetText("Power 1,204,300");
  _textTime->SetText("Closes in 02:14:33");
  _textCost->SetText("Cost 40 diamonds");
  _textGold->SetText("12,400");
  _textUpgrade->SetText("Upgrade");
  _amount->SetValue(0.4f);
  _rank->_textRank->SetText("Rank 3");
  _rank->_textScore->SetText("Score 14,200");
  _goods->SetDataList(std::vector<int>{1, 2, 5, 10, 20, 50, 100, 200, 500});
}
