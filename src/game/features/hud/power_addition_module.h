// PowerAdditionModule: gains and losses of power that wait to be shown, one of each kind at a time.
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>

#include "base/delegate.h"
#include "framework/core/module_manager.h"

class PowerAdditionModule : public BaseModule {
 public:
  enum class PowerType { Battle, Economic };

  class Data {
   public:
    Data(PowerType type, int64_t value, Delegate<void()> callBack)
        : type(type), value(value), callBack(std::move(callBack)) {}

    PowerType Type() const { return type; }
    int64_t Value() const { return value; }
    bool IsRunning() const { return isRunning; }
    void SetIsRunning(bool running) { isRunning = running; }
    void ExecuteCallBack() const { callBack(); }

   private:
    PowerType type;
    int64_t value;  // below 0 for a loss
    Delegate<void()> callBack;
    bool isRunning = false;
  };
  using DataPointer = std::shared_ptr<Data>;

  /// Shows the change as soon as its kind is free, then runs its callback.
  void ShowEffect(const DataPointer& data);
  bool DataIsNull() const { return run.empty() && wait.empty(); }
  /// The change of that kind whose turn it is, or null.
  DataPointer GetRunData(PowerType type) const;
  /// The change has been shown: the next one of its kind may follow.
  void RemoveFromRun(PowerType type);

  bool AddToRun(const DataPointer& data);
  void AddToWait(const DataPointer& data) { wait[data->Type()].push_back(data); }
  DataPointer GetFromWait(PowerType type);
  bool GetTypeNeedRuning(PowerType type) const;
  const std::map<PowerType, DataPointer>& Run() const { return run; }

  /// While set, nothing is shown and callbacks run at once.
  bool QuickMode() const { return _quickMode; }
  void SetQuickMode(bool quickMode) { _quickMode = quickMode; }

 private:
  std::map<PowerType, DataPointer> run;
  std::map<PowerType, std::deque<DataPointer>> wait;  // only kinds for which something waits
  bool _quickMode = false;
};
