// CommonLogUIMediator: a window that lists what has happened, for any feature.
//
//   CommonLogUIMediator::Show(grants, _logTitle, CommonLogItemStyle::Text);
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/kit/window.h"
#include "framework/ui/table_view.h"
#include "game/ui/base_icon.h"

// Defines the lines a feature can supply and the window that shows them. A feature passes its
// lines, a title delegate and a style to Show, which puts them into a CommonLogParameter and opens
// the window. Lines and delegate are shared pointers, so the parameter keeps them alive.
enum class CommonLogItemStyle { None = 0, Text = 1, SimpleIcon = 2, BaseIcon = 3 };

class ICommonLogItemCellData {
 public:
  virtual ~ICommonLogItemCellData() = default;
  virtual CommonLogItemStyle GetStyle() const = 0;
  virtual std::string GetDisplayTitle() const = 0;
  virtual std::string GetDisplayContent() const = 0;
};

// The virtual base keeps a single ICommonLogItemCellData in a class that implements both icon
// interfaces.
class ICommonIconLogItemCellData : public virtual ICommonLogItemCellData {
 public:
  virtual std::string GetIcon() const = 0;  // a sprite
};

class ICommonBaseIconLogItemCellData : public virtual ICommonLogItemCellData {
 public:
  virtual std::shared_ptr<BaseIcon::BaseIconData> GetData() const = 0;
};

class ICommonLogDelegate {
 public:
  virtual ~ICommonLogDelegate() = default;
  /// Of the window.
  virtual std::string GetDisplayTitle() const = 0;
};

struct CommonLogParameter {
  std::vector<std::shared_ptr<ICommonLogItemCellData>> logItems;
  CommonLogItemStyle LogStyle = CommonLogItemStyle::None;
  std::shared_ptr<ICommonLogDelegate> logDelegate;
};

class CommonLogUIMediator : public Window<CommonLogParameter> {
 public:
  using Self = CommonLogUIMediator;
  static void Describe(WindowDescription<Self>& window);

  template <class T>
  static void Show(const std::vector<std::shared_ptr<T>>& list,
                   std::shared_ptr<ICommonLogDelegate> logDelegate, CommonLogItemStyle logStyle) {
    // The braces fill CommonLogParameter by position, so its fields must stay in the order items,
    // style, delegate. The inner pair builds a new vector and converts each shared_ptr<T> to a
    // pointer to the base.
    Open<Self>({{list.begin(), list.end()}, logStyle, std::move(logDelegate)});
  }

 private:
  void OnOpen(const CommonLogParameter& given) override;

  Ref<engine::Text> _title;
  Ref<TableView> _list;
};
