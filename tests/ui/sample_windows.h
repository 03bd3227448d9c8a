// Windows that the tests open.
#pragma once

#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

/// Writes down what happens to it.
class SampleWindow : public UIMediator {
 public:
  using Self = SampleWindow;
  class Parameter : public UIParameter {
   public:
    std::string text;
    bool closesItself = false;
  };

  static inline std::vector<std::string> journal;

  void OnCreate() override { journal.push_back("create"); }
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override { journal.push_back("close"); }
  void OnShow() override { journal.push_back("show"); }
  void OnHide() override { journal.push_back("hide"); }
  void OnUnCover() override { journal.push_back("uncover"); }
  void OnFinalize() override { journal.push_back("finalize"); }

  static void Describe(WindowDescription<Self>& window);

  Ref<engine::Text> _textTitle;
  Ref<engine::Text> _textName;
  Ref<engine::Button> _btnSend;

 private:
  void OnSendClicked() { journal.push_back("send"); }
};

class MemberItem : public BrimObject {
 public:
  explicit MemberItem(int number) : number(number) {}
  int number;
};

class MemberCell : public TableViewCellBase {
 public:
  using Self = MemberCell;
  void OnFeedData(const DataObject& data) override;
  void Release() override { ++releases; }
  static void Describe(WindowDescription<Self>& part);
  static inline int releases = 0;

  Ref<engine::Text> _name;
  Ref<engine::Text> _power;
  Ref<engine::Image> _icon;
  Ref<engine::Button> _visit;
};

class MemberListWindow : public UIMediator {
 public:
  using Self = MemberListWindow;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

  Ref<TableView> _table;
  Ref<engine::Text> _count;
};
