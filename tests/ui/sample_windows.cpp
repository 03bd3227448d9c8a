// How they look, and a journal of what happens to them.
#include "tests/ui/sample_windows.h"

// The windows and parts are laid out in code: each static Describe creates the widgets and binds
// them to the Ref fields, and OnOpen or OnFeedData later fills those fields with text and data.
// Binding therefore has to come first, as the fields are used without a check. SampleWindow also
// records its hooks in a journal shared by all its instances, and can close itself or throw in a
// chosen hook.
REGISTER_WINDOW(SampleWindow);
REGISTER_WINDOW(MemberListWindow);
REGISTER_PART(MemberCell);
REGISTER_PART(GoodsCell);
REGISTER_PART(RankPanel);
REGISTER_WINDOW(FullWindow);

void SampleWindow::Describe(WindowDescription<Self>& window) {
  // The names given to BIND are what tests look widgets up by, "p_btn_send" for one, so renaming
  // one here breaks them.
  window.Popup("id_title").Title(BIND(_textTitle, "p_text_title"));
  window.Text(BIND(_textName, "p_text_name"));
  window.Foot().Button(BIND(_btnSend, "p_btn_send"), "Send", &Self::OnSendClicked);
}

void SampleWindow::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // The cast gives null for no parameter as well as for one of another type. The text then stays
  // as it is, and the hook is still noted.
  if (const auto given = std::dynamic_pointer_cast<Parameter>(parameter)) {
    _textName->SetText(given->text);
  }
  Note("open");
}

// The hook is written down before anything else, so the journal has it even when the window then
// closes or throws. The two checks are independent: a hook named in both closes the window first
// and throws afterwards.
void SampleWindow::Note(const std::string& hook) {
  journal.push_back(hook);
  if (hook == closesAt) {
    CloseSelf();
  }
  if (hook == failsAt) {
    throw std::runtime_error("a fault in " + hook);
  }
}

void MemberCell::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow();
  row.Image(BIND(_icon));
  row.Text(BIND(_name));
  row.Text(BIND(_power));
  row.Button(BIND(_visit), "Visit");
}

void MemberCell::OnFeedData(const DataObject& data) {
  // The item is used without a check, so a list of these cells must hold MemberItems.
  const auto* item = data.As<MemberItem>();
  _name->SetText("Member " + std::to_string(item->number));
  // Gives neighbouring rows different numbers that are the same in each run: member 8 gets 1096 %
  // 1000 = 96.
  _power->SetText("Power " + std::to_string(item->number * 137 % 1000));
}

void MemberListWindow::Describe(WindowDescription<Self>& window) {
  window.Text(BIND(_count));
  window.List<MemberCell>(BIND(_table, "p_table_members"));
}

void MemberListWindow::OnOpen(const std::shared_ptr<UIParameter>&) {
  std::vector<std::shared_ptr<MemberItem>> members;
  // Only the items are made here, 10,000 small objects. Tests rely on this count and on each
  // number being the row's index.
  for (int i = 0; i < 10000; ++i) {
    members.push_back(std::make_shared<MemberItem>(i));
  }
  _table->SetDataList(members);
  // A fixed text, to be changed together with the loop above.
  _count->SetText("10,000 members");
}

void GoodsCell::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card().Centered();
  card.Image(BIND(_icon));
  card.Text(BIND(_count));
  card.Button(BIND(_buy), "Buy");
}

void GoodsCell::OnFeedData(const DataObject& data) {
  // The list holds plain ints, not objects, so the value is read straight from the data.
  _count->SetText(std::to_string(data.Value<int>()) + " pieces");
}

void RankPanel::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow();
  row.Image(BIND(_iconRank));
  row.Text(BIND(_textRank));
  row.Text(BIND(_textScore));
  row.Button(BIND(_btnRewards), "Rewards");
}

void FullWindow::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_title));
  window.ToggleList<ToggleTitleButton>(BIND(_tabs, "p_tabs"), 3);
  Pane figures = window.Row();
  figures.Text(BIND(_textLevel));
  figures.Text(BIND(_textPower));
  figures.Text(BIND(_textTime));
  figures.Text(BIND(_textCost));
  figures.Amount(BIND(_iconGold), BIND(_textGold));
  Pane controls = window.Row();
  controls.Slider(BIND(_amount));
  controls.Input(BIND(_name));
  controls.Toggle(BIND(_remember), "Remember");
  // RankPanel brings its own description and fields, which is why OnOpen reaches its texts through
  // _rank.
  window.Part(BIND(_rank));
  window.List<GoodsCell>(BIND(_goods, "p_table_goods"), 6);
  Pane foot = window.Foot();
  foot.Button(BIND(_btnHelp), "Help");
  foot.Button(BIND(_btnCancel), "Cancel").Red();
  // The caption is bound to a field of its own instead of being fixed here, and OnOpen sets it.
  foot.Button(BIND(_btnUpgrade), "").Caption(BIND(_textUpgrade));
}

void FullWindow::OnOpen(const std::shared_ptr<UIParameter>&) {
  _title->SetText("Market");
  // The tabs get their data before one is selected, since index 0 needs a toggle to refer to.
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
