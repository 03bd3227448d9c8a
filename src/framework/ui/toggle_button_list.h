// ToggleButtonList: tabs and filter rows. Each button shows one item of a list, and one item is the selected
// one.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/base_component.h"

namespace engine {
class Text;
class ToggleGroup;
}  // namespace engine

namespace Brimwork {

struct IToggleName {
  virtual ~IToggleName() = default;
  virtual void SetButtonLabel(std::string_view label) = 0;
};

/// Where windows put their tabs.
enum class ToggleButtonType : int { Left = 0, Middle = 1, Right = 2 };

class ToggleButton : public BaseComponent, public IToggleName {
 public:
  using ClickListener = Delegate<void(const DataObject&)>;
  Signal<const DataObject&> OnToogleClicked;

  void Bind() override;
  void Init() { Bind(); }
  void Release() override;
  void FeedData(const DataObject& data) override;
  void OnFeedData(const DataObject& data) override { _toogleData = data; }

  void AddToggleClickListener(const ClickListener& action) { OnToogleClicked.AddOnce(action); }
  void RemoveToogleClickListener(const ClickListener& action) { OnToogleClicked.Remove(action); }
  bool IsThisData(const DataObject& data) const { return data && data == _toogleData; }

  void SetButtonLabel(std::string_view /*label*/) override {}
  virtual void SetSelected(bool /*selected*/) {}

  void OnButtonClicked();
  void OnToggleClicked(bool on);

 protected:
  DataObject _toogleData;

 private:
  void ListenToControl();
};

/// What the standard tab button shows.
class ToggleTitleData : public BrimObject {
 public:
  ToggleTitleData() = default;
  explicit ToggleTitleData(std::string key) : localizationKey(std::move(key)) {}
  std::string localizationKey;
};

class ToggleTitleButton : public ToggleButton {
 public:
  using Self = ToggleTitleButton;
  void FeedData(const DataObject& data) override;
  void SetSelected(bool selected) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> normaltext;
  Ref<engine::Text> _selectedText;
  Ref<engine::Text> _normalText;
};

class ToggleButtonList : public BaseComponent {
 public:
  using DataListener = Delegate<void(const DataObject&)>;
  using IndexListener = Delegate<void(int)>;

  Signal<const DataObject&> OnDataToggle;
  Signal<int> OnDataIndexToggle;

  void Bind() override;
  void Release() override;
  /// The list takes its data through SetDataList.
  void FeedData(const DataObject&) override {}

  /// Keeps the list itself: what is added to it later appears with the next refresh.
  void SetDataList(std::shared_ptr<std::vector<DataObject>> list);
  template <class T>
  void SetDataList(const std::vector<T>& list, bool reloadAllButtons = false) {
    SwitchAllOff();
    if (!allDatas) {
      allDatas = std::make_shared<std::vector<DataObject>>();
    }
    allDatas->assign(list.begin(), list.end());
    if (reloadAllButtons) {
      ForceSearchButtons();
    }
    Refresh();
  }

  /// A click on that index runs the action instead of selecting.
  void AddLock(int index, Delegate<void()> action) { lockHandlers.try_emplace(index, std::move(action)); }
  void AddDataToggleListener(const DataListener& action) { OnDataToggle.AddOnce(action); }
  void RemoveDataToggleListener(const DataListener& action) { OnDataToggle.Remove(action); }
  void AddDataIndexToggleListener(const IndexListener& action) { OnDataIndexToggle.AddOnce(action); }
  void RemoveDataIndexToggleListener(const IndexListener& action) { OnDataIndexToggle.Remove(action); }

  void SelectToggle(int index);
  /// Selects an item as if its button had been clicked.
  void SetDefaultData(const DataObject& item);
  DataObject GetToggleData(int index) const;
  /// Marks an item as the selected one and tells nobody.
  void ToggleData(const DataObject& item);
  /// Shows changed data of an item.
  void UpdateData(const DataObject& item);
  void SetButtonLabel(const std::vector<std::string>& names);
  const std::vector<Ref<ToggleButton>>& allButtons();
  void ForceSearchButtons();

 private:
  void SearchButtons();
  void Refresh();
  void SwitchAllOff();
  int IndexOf(const DataObject& item) const;
  void OnToggleDataClick(const DataObject& item);

  std::shared_ptr<std::vector<DataObject>> allDatas;
  DataObject selectedData;
  std::vector<Ref<ToggleButton>> _allButtons;
  std::map<int, Delegate<void()>> lockHandlers;
  Ref<engine::ToggleGroup> toggleGrp;
};

}  // namespace Brimwork
