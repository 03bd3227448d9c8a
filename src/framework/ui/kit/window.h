// Window, Part, ListCell: the bases that take their data typed.
#pragma once

#include <memory>
#include <typeinfo>

#include "framework/ui/kit/window_parameter.h"
#include "framework/ui/table_view_cell_base.h"

namespace Brimwork {

/// Logs that a window or a part was handed something else than it takes.
void ReportWrongData(const AttributeHelper& receiver, const std::type_info& wanted);

/// `Window<P>` needs a P, `Window<std::optional<P>>` gets a default P when it is opened without one, and
/// `Window<>` takes none. It overrides `OnOpen(const P&)` or `OnOpen()`, and `OnClose()` if it has more to
/// undo than its listeners. `Base` is another root of windows, such as that of those in a scene.
template <class Taken = void, class Base = UIMediator>
class Window : public Base {
 public:
  using Takes = Taken;
  using Parameter = typename ParameterRule<Takes>::Type;

  void OnOpen(const UIManager::Parameter& parameter) final {
    _given = std::dynamic_pointer_cast<Parameter>(parameter);
    _wasGiven = _given != nullptr;
    if constexpr (!ParameterRule<Takes>::IsRequired) {
      _given = _given ? _given : std::make_shared<Parameter>();
    } else if (!_given) {
      ReportWrongData(*this, typeid(Parameter));
      this->CloseSelf();
      return;
    }
    if constexpr (!std::is_same_v<Base, UIMediator>) {
      Base::OnOpen(parameter);
    }
    OnOpen(*_given);
  }
  /// A window that reads what it is closed with overrides this one.
  void OnClose([[maybe_unused]] const UIManager::Parameter& parameter) override {
    if (!_given) {
      return;  // it has never opened
    }
    OnClose();
    if constexpr (!std::is_same_v<Base, UIMediator>) {
      Base::OnClose(parameter);
    }
  }

 protected:
  virtual void OnOpen(const Parameter& /*given*/) { OnOpen(); }
  virtual void OnOpen() {}
  virtual void OnClose() {}

  Parameter& Given() const { return *_given; }
  /// False when an optional parameter was left out.
  bool WasGiven() const { return _wasGiven; }

 private:
  std::shared_ptr<Parameter> _given;
  bool _wasGiven = false;
};

/// A part that shows one `Data`: a struct, a row of a table or a database, a number. It overrides `OnFeed`.
template <class Data, class Base = BaseComponent>
class Part : public Base {
  static_assert(!std::is_pointer_v<Data>,
                "Write the class without *: Part<ItemlistConfigCell>. It is fed with pointers to rows, too.");

 public:
  /// Takes a value, a shared pointer, or a pointer to something that outlives the part.
  template <class T = Data>
  void Feed(T data) {
    static_assert(std::is_convertible_v<T, Data> || requires { [](const Data&) {}(*data); });
    if constexpr (std::is_arithmetic_v<Data>) {
      this->FeedData(static_cast<Data>(data));
    } else {
      this->FeedData(DataObject::Of(std::move(data)));
    }
  }

  void OnFeedData(const DataObject& data) final {
    _item = data.Shared<Data>();
    if (const auto held = _item) {  // the part may be fed again meanwhile
      OnFeed(*held);
    } else {
      ReportWrongData(*this, typeid(Data));
    }
  }

 protected:
  virtual void OnFeed(const Data& item) = 0;

  /// What the part was last fed with. Only handlers that run before the first feeding need to ask HasItem.
  Data& Item() const { return *_item; }
  bool HasItem() const { return _item != nullptr; }

 private:
  std::shared_ptr<Data> _item;
};

/// The cell of a list. What it listens to ends when it gets another item or leaves the view, so it listens
/// in `OnFeed`.
template <class Data, class Base = TableViewCellBase>
class ListCell : public Part<Data, Base> {
 public:
  void FeedData(const DataObject& data) override {
    this->Listen().End();
    Base::FeedData(data);
  }
  void Release() override {
    this->Listen().End();
    Base::Release();
  }
};

}  // namespace Brimwork
