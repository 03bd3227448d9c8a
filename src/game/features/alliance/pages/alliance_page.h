// BaseAllianceUIMediatorPage: a page of the alliance window. Its owner opens and closes it, shown or not.
#pragma once

#include <cstdint>

#include "framework/ui/attribute_helper.h"

class BaseAllianceUIMediatorPage : public AttributeHelper {
 public:
  void Initialize(int64_t allianceId) { _allianceId = allianceId; }
  virtual void Show() { Object().SetActive(true); }
  virtual void Hide() { Object().SetActive(false); }
  virtual void OnOpen() = 0;
  virtual void OnClose() { Listen().End(); }

  virtual void UpdateUI() = 0;
  /// The page is redrawn in the next frame in which it is shown, once for any number of changes.
  void SetDirty() { _dirty = true; }
  void OnFrame() override {
    if (std::exchange(_dirty, false)) {
      UpdateUI();
    }
  }

 protected:
  /// Follows the rows of the page's alliance in these databases.
  template <class... Databases>
  void RedrawWith(Databases&... databases) {
    const auto onChanged = [this](const auto& row) { _dirty |= row->alliance_id == _allianceId; };
    (Listen().On(databases.OnChanged, onChanged), ...);
  }

  int64_t _allianceId = 0;

 private:
  bool _dirty = false;
};
