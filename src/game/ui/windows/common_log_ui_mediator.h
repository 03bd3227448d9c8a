// CommonLogUIMediator: a window that lists what has happened, for any feature.
//
//   CommonLogUIMediator::Show(grants, _logTitle, CommonLogItemStyle::Text);
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/ui_mediator.h"
#include "game/ui/base_icon.h"

// Defines what a feature supplies to have its history listed, and the window that lists it. A
// feature implements a line interface for its entries and, if it wants a title, a delegate, then
// passes both to Show. They travel as shared pointers in the Parameter, so they stay alive while
// the window holds it. Each cell asks its line for a style and then for the texts and the icon
// that belong to it.
enum class CommonLogItemStyle { None = 0, Text = 1, SimpleIcon = 2, BaseIcon = 3 };

class ICommonLogItemCellData {
 public:
  virtual ~ICommonLogItemCellData() = default;
  virtual CommonLogItemStyle GetStyle() const = 0;
  virtual std::string GetDisplayTitle() const = 0;
  virtual std::string GetDisplayContent() const = 0;
};

// Virtual inheritance lets one class implement both icon interfaces and still have a single
// ICommonLogItemCellData base, so GetStyle and the texts are overridden once.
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

class CommonLogItemCell : public TableViewCellBase {
 public:
  using Self = CommonLogItemCell;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  Ref<engine::SceneObject> _textLayout;
  Ref<engine::Text> _textTime;
  Ref<engine::Text> _textContent;
  Ref<engine::SceneObject> _iconLayout;
  Ref<engine::Text> _iconTime;
  Ref<engine::Text> _iconContent;
  Ref<engine::SceneObject> _baseIconHolder;
  // Parent for the BaseIcon that the cell creates while it is fed; it lies inside _baseIconHolder.
  Ref<engine::Transform> _baseIconRoot;
  Ref<engine::SceneObject> _simpleIconHolder;
  Ref<engine::Image> _simpleIcon;
};

class CommonLogUIMediator : public UIMediator {
 public:
  using Self = CommonLogUIMediator;
  using Items = std::vector<std::shared_ptr<ICommonLogItemCellData>>;
  class Parameter : public UIParameter {
   public:
    Items logItems;
    CommonLogItemStyle LogStyle = CommonLogItemStyle::None;
    // May be null, in which case the title is empty.
    std::shared_ptr<ICommonLogDelegate> logDelegate;
  };

  // Accepts a list of a feature's own line type. Vectors of different pointer types do not convert
  // into each other, so a new one is built from the range, which requires that shared_ptr<T>
  // converts to a pointer to the base.
  template <class T>
  static void Show(const std::vector<std::shared_ptr<T>>& list,
                   std::shared_ptr<ICommonLogDelegate> logDelegate, CommonLogItemStyle logStyle) {
    // This does not call itself: for an Items argument both overloads match equally well, and C++
    // then prefers the one that is not a template.
    Show(Items(list.begin(), list.end()), std::move(logDelegate), logStyle);
  }
  static void Show(Items items, std::shared_ptr<ICommonLogDelegate> logDelegate, CommonLogItemStyle logStyle);

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override { CallBaseComponentsRelease(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  Ref<engine::Text> _title;
  Ref<engine::Text> _emptyText;
  Ref<engine::SceneObject> _emptyGroup;
  Ref<engine::SceneObject> _listGroup;
  Ref<TableView> _list;
};
