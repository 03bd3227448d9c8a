// Windows that the tests open.
#pragma once

#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

/// Writes down what happens to it.
class SampleWindow : public UIMediator {
 public:
  using Self = SampleWindow;
  // Carries the text for _textName. OnOpen recognises it by a dynamic cast, so it has to derive
  // from UIParameter.
  class Parameter : public UIParameter {
   public:
    std::string text;
  };

  // Static, so it can be read after the window is gone. It also keeps growing over all instances
  // and tests until someone clears it.
  static inline std::vector<std::string> journal;

  /// The hook in which a window closes itself.
  static inline std::string closesAt;
  /// The hook that throws.
  static inline std::string failsAt;

  void OnCreate() override { Note("create"); }
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override { Note("close"); }
  // Written straight to the journal and not through Note, so closesAt and failsAt have no effect
  // for "show". The same goes for "uncover" below.
  void OnShow() override { journal.push_back("show"); }
  void OnHide() override { Note("hide"); }
  void OnUnCover() override { journal.push_back("uncover"); }
  void OnFinalize() override { Note("finalize"); }

  static void Describe(WindowDescription<Self>& window);

  // Describe binds these fields, and they are public so that tests can reach the widgets directly.
  Ref<engine::Text> _textTitle;
  Ref<engine::Text> _textName;
  Ref<engine::Button> _btnSend;

 private:
  void Note(const std::string& hook);
  void OnSendClicked() { journal.push_back("send"); }
};

// The base class lets the table hold it as shared data, and a cell gets it back with
// As<MemberItem>.
class MemberItem : public BrimObject {
 public:
  explicit MemberItem(int number) : number(number) {}
  // Need not be a row's index: a test puts an item with -1 at the top.
  int number;
};

class MemberCell : public TableViewCellBase {
 public:
  using Self = MemberCell;
  void OnFeedData(const DataObject& data) override;
  // Counts instead of cleaning up. The bound texts keep their old content until OnFeedData writes
  // the next item into them.
  void Release() override { ++releases; }
  static void Describe(WindowDescription<Self>& part);
  // One count for all cells together, so a test has to compare it with an earlier value or reset
  // it.
  static inline int releases = 0;

  Ref<engine::Text> _name;
  Ref<engine::Text> _power;
  Ref<engine::Image> _icon;
  Ref<engine::Button> _visit;
};

/// A card with a picture, for lists with several side by side.
class GoodsCell : public TableViewCellBase {
 public:
  using Self = GoodsCell;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

  Ref<engine::Image> _icon;
  Ref<engine::Text> _count;
  Ref<engine::Button> _buy;
};

// A part without data of its own: it only lays out its widgets, and the window that contains it
// writes the texts.
class RankPanel : public BaseComponent {
 public:
  using Self = RankPanel;
  static void Describe(WindowDescription<Self>& part);

  Ref<engine::Text> _textRank;
  Ref<engine::Text> _textScore;
  Ref<engine::Image> _iconRank;
  Ref<engine::Button> _btnRewards;
};

/// One of everything.
class FullWindow : public UIMediator {
 public:
  using Self = FullWindow;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

  Ref<engine::Text> _title;
  // Has to get its data before a toggle is selected, as OnOpen does.
  Ref<ToggleButtonList> _tabs;
  Ref<engine::Text> _textLevel;
  Ref<engine::Text> _textPower;
  Ref<engine::Text> _textTime;
  Ref<engine::Text> _textCost;
  Ref<engine::Image> _iconGold;
  Ref<engine::Text> _textGold;
  Ref<engine::Slider> _amount;
  Ref<engine::InputField> _name;
  Ref<engine::Toggle> _remember;
  // Bound as a whole part. Its widgets are reached through its own fields, such as
  // _rank->_textRank.
  Ref<RankPanel> _rank;
  Ref<TableView> _goods;
  Ref<engine::Button> _btnUpgrade;
  Ref<engine::Text> _textUpgrade;
  Ref<engine::Button> _btnCancel;
  Ref<engine::Button> _btnHelp;
};

// A long list whose cells are MemberCells. The table tests open it under a name of their own and
// work on _table directly.
class MemberListWindow : public UIMediator {
 public:
  using Self = MemberListWindow;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

  Ref<TableView> _table;
  Ref<engine::Text> _count;
};
